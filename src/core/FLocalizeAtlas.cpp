/*
 * Finds the atlas variant for the current language, loads it on first use and puts it on sprites.
 * A sprite's atlas name goes through VariantName, and the result is looked up among the atlases
 * loaded so far before the bundle is asked.
 */
#include "core/FLocalizeAtlas.h"

#include "assets/ResourceMgr.h"
#include "core/FLocalizeString.h"

REGISTER_CLASS(FLocalizeSprite)

std::string FLocalizeAtlas::VariantName(std::string_view name) {
  // Only a language is cut off: the Japanese "Icon-Skill" has none.
  const size_t dash = name.rfind('-');
  const bool hasLanguage =
      dash != std::string_view::npos && enumValue<eLANGUAGE>(name.substr(dash + 1)).has_value();
  const std::string base(hasLanguage ? name.substr(0, dash) : name);
  const eLANGUAGE language = FLocalizeString::Language();
  // With Korean chosen, "Icon-ENG" gives "Icon-KOR", but "Icon-Skill" gives "Icon-Skill-KOR",
  // since "Skill" is no language.
  return language == eLANGUAGE::JPN ? base : base + "-" + enumName(language);
}

Atlas* FLocalizeAtlas::GetLocalizeAtlas(std::string_view name) {
  for (const Ref<Atlas>& atlas : atlaslist_)
    if (atlas && equalIgnoringCase(atlas->name, name)) return atlas;
  auto* atlas = ResourceMgr::LoadFromAssetBundle<Atlas>("ui", fillIn("UI/Atlas/{0}.prefab", name));
  // Only a found atlas is kept, so a missing one is looked for again at the next call.
  if (atlas) atlaslist_.push_back(atlas);
  return atlas;
}

Atlas* FLocalizeAtlas::GetUIAtlas(std::string_view name) { return GetLocalizeAtlas(VariantName(name)); }

void FLocalizeSprite::OnLocalize() {
  Sprite* sprite = get<Sprite>();
  if (!sprite || !sprite->atlas() || FLocalizeString::IsJapanService()) return;
  // Without a variant the sprite keeps the atlas it has.
  if (Atlas* atlas = FLocalizeAtlas::Instance()->GetUIAtlas(sprite->atlas()->name)) sprite->setAtlas(atlas);
}
