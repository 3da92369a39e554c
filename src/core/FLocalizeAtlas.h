#pragma once
// Pictures that hold text exist once per language, as variants of an atlas: "Icon" is the Japanese one,
// "Icon-KOR", "Icon-ENG" and so on are the others.

#include <string>
#include <string_view>
#include <vector>

#include "core/Singleton.h"
#include "engine/ui/sprite.h"

class FLocalizeAtlas : public FSingleton<FLocalizeAtlas> {
 public:
  Atlas* GetLocalizeAtlas(std::string_view name);  // of exactly that name; null when there is none
  Atlas* GetUIAtlas(std::string_view name);        // the current language's variant of it
  void ClearAtlas() { atlaslist_.clear(); }

  static std::string VariantName(std::string_view name);  // "Icon-KOR" and "Icon" may become "Icon-ENG"

 private:
  std::vector<Ref<Atlas>> atlaslist_;
};

// Beside a sprite: gives it the atlas of the language, where there is one.
class FLocalizeSprite : public Component {
  CLASS(FLocalizeSprite, Component)

  void OnLocalize();
  void onStarted() override { OnLocalize(); }
};
