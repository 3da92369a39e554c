#include "lobby/inventory/growth/growing_thing.h"

#include "assets/ResourceMgr.h"
#include "lobby/inventory/thing_looks.h"
#include "rules/card_growth.h"

static void show(Picture* picture, const ThingLookOrNone& look) {
  if (picture) picture->setTexture(look ? look->icon : nullptr);
}

void ShowPicture(Picture* picture, const WeaponData& weapon) { show(picture, LookOf(weapon.TableData)); }
void ShowPicture(Picture* picture, const GemData& gem) { show(picture, LookOf(gem.TableData)); }
void ShowPicture(Picture* picture, const CardData& card) {
  auto* large = ResourceMgr::LoadFromAssetBundle<Texture>(
      "card", format("Card/{0}_{1}", card.TableData->Icon, GameSupport::GetCardImageNum(card)));
  if (!large) return show(picture, LookOf(card.TableData));
  if (picture) picture->setTexture(large);
}

std::string WakeSprite(const WeaponData& weapon) { return format("itemwake_0{0}", weapon.Wake); }
std::string WakeSprite(const CardData& card) { return format("itemwake_0{0}", card.Wake); }
std::string WakeSprite(const GemData& gem) { return format("itemGemwake_0{0}", gem.Wake); }
