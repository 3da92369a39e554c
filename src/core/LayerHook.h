#pragma once
// LayerHook: what a layer asks of one above it; everything else is a call. The upper one sets it; until
// then it does nothing and answers nothing, in silence. So tests/title/road_to_lobby_test.cpp lists those
// that nobody has set at home.
//
//   static inline HOOK(bool(), IsInGameTutorial);       // its signature and its name
//   FSaveData::IsInGameTutorial = [] { return ...; };

#include <string_view>
#include <vector>

#include "engine/object/callback.h"

struct KnownHook {
  std::string_view name;
  engine::detail::CallbackBase* hook;
  bool isSet() const { return bool(*hook); }
  void clear() const { *hook = engine::detail::CallbackBase(); }
};
const std::vector<KnownHook>& KnownHooks();
void RememberHook(std::string_view name, engine::detail::CallbackBase& hook);

template <class Signature>
class LayerHook : public engine::Callback<Signature> {
 public:
  explicit LayerHook(std::string_view name) { RememberHook(name, *this); }
  LayerHook(const LayerHook&) = delete;
  using engine::Callback<Signature>::operator=;
};

#define HOOK(signature, name) \
  LayerHook<signature> name { #name }
