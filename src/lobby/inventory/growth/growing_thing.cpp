/*
 * Chooses the picture and the awakening mark for a weapon, card or gem. A weapon is rendered on a
 * stage, a card gets its large texture from a bundle and a gem its icon; the first two fall back
 * on the icon when the stage or the texture is missing.
 */
#include "lobby/inventory/growth/growing_thing.h"

#include "assets/ResourceMgr.h"
#include "lobby/inventory/RenderTargetWeapon.h"
#include "lobby/inventory/thing_looks.h"
#include "rules/card_growth.h"
#include "rules/weapon_growth.h"

static void showIcon(Picture* picture, const ThingLookOrNone& look) {
  // Without a look the texture is cleared, so no earlier picture stays.
  if (picture) picture->setTexture(look ? look->icon : nullptr);
}

// On its stage; where there is none, its icon.
void ShowPicture(Picture* picture, const WeaponData& weapon) {
  auto* stage = RenderTargetWeapon::Instance();
  if (!stage || !stage->camDefault) return showIcon(picture, LookOf(weapon.TableData));
  stage->object()->setActive(true);
  stage->InitRenderTargetWeapon(weapon.TableID, weapon.WeaponUID, true);
  stage->ShowWeaponEffect(GameSupport::IsWeaponOpenTerms_Effect(weapon));
  if (picture) picture->setTexture(stage->camDefault->target);
}
void ShowPicture(Picture* picture, const GemData& gem) { showIcon(picture, LookOf(gem.TableData)); }
void ShowPicture(Picture* picture, const CardData& card) {
  // The image number picks the variant: icon X with number 1 loads Card/X_1.
  auto* large = ResourceMgr::LoadFromAssetBundle<Texture>(
      "card", fillIn("Card/{0}_{1}", card.TableData->Icon, GameSupport::GetCardImageNum(card)));
  if (!large) return showIcon(picture, LookOf(card.TableData));
  if (picture) picture->setTexture(large);
}

// The 0 is fixed text: Wake 2 gives itemwake_02.
std::string WakeSprite(const WeaponData& weapon) { return fillIn("itemwake_0{0}", weapon.Wake); }
std::string WakeSprite(const CardData& card) { return fillIn("itemwake_0{0}", card.Wake); }
std::string WakeSprite(const GemData& gem) { return fillIn("itemGemwake_0{0}", gem.Wake); }
