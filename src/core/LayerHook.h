#pragma once
// LayerHook: what a layer asks of one above it. That one sets it; until then it does nothing and answers
// nothing, in silence. So tests/title/road_to_lobby_test.cpp lists those that wait for what isn't built yet:
// whoever builds it sets them and takes them off that list.
//
//   static inline HOOK(bool(), IsBattlePaused);        // its signature and its name
//   UIOptionPopup::IsBattlePaused = [] { return ...; };

#include <functional>
#include <string_view>
#include <vector>

#include "engine/object/callback.h"

struct KnownHook {
  std::string_view name;
  std::function<bool()> isSet;
  std::function<void()> clear;
};
inline std::vector<KnownHook>& KnownHooks() {
  static std::vector<KnownHook> all;
  return all;
}

template <class Signature>
class LayerHook : public engine::Callback<Signature> {
 public:
  explicit LayerHook(std::string_view name) {
    KnownHooks().push_back({name, [this] { return bool(*this); }, [this] { *this = nullptr; }});
  }
  LayerHook(const LayerHook&) = delete;
  using engine::Callback<Signature>::operator=;
};

#define HOOK(signature, name) \
  LayerHook<signature> name { #name }
