/*
 * Turns table rows and account records into textures by building a path from the row's icon name
 * and loading it from a bundle. Most go through LoadIcon; large card pictures have a bundle of
 * their own.
 */
#include "lobby/icons.h"

#include "assets/ResourceMgr.h"
#include "state/GameInfo.h"

namespace GameSupport {

Texture* LoadIcon(const std::string& path) { return ResourceMgr::LoadFromAssetBundle<Texture>("icon", path); }

Texture* GetCardPicture(const GameTable::Card::Param& card, bool isFullyGrown) {
  // The suffix picks the stage: 1 for a fully grown card, 0 for one that isn't.
  auto* whole = ResourceMgr::LoadFromAssetBundle<Texture>(
      "card", fillIn("Card/{0}_{1}.png", card.Icon, isFullyGrown ? 1 : 0));
  return whole ? whole : LoadIcon("Icon/Item/" + card.Icon);
}

void ShowCardIn(Picture* picture, Sprite* grade, const GameTable::Card::Param* card) {
  // Hiding comes first, so a null card leaves nothing of the former one in sight.
  setActive(picture, card != nullptr);
  setActive(grade, card != nullptr);
  if (card && picture) picture->setTexture(LoadIcon(fillIn("Icon/Item/{0}.png", card->Icon)));
  if (card && grade) grade->setSpriteName(fillIn("itembgSlot_weapon_{0}", card->Grade));
}

Texture* GetUserMarkIconTexture(int32_t markTID) {
  const auto* mark = Rows().FindUserMark(markTID);
  return mark ? LoadIcon("Icon/User/" + mark->Icon + ".png") : nullptr;
}

Texture* GetUserMarkIconTexture() { return GetUserMarkIconTexture(account().UserData->UserMarkID); }

Texture* GetBadgeIcon(const GameTable::BadgeOpt::Param* badge) {
  return badge ? LoadIcon("Icon/Item/" + badge->Icon) : nullptr;
}

Texture* GetBadgeIcon(const Shared<BadgeData>& badge) {
  // Needs at least one option, as front() of an empty list is undefined.
  return badge ? GetBadgeIcon(Rows().FindBadgeOpt(badge->OptID.front())) : nullptr;
}

}  // namespace GameSupport
