/*
 * Draws a reward into the widgets of a list slot. lookOf turns the reward into a ThingLook by its
 * kind and table row, and ShowLook brings the slot back to its plain state before it lays the look
 * over it, so that nothing stays from a reward shown there earlier. Goods and lobby animations get
 * a last touch afterwards, which has to come after that reset.
 */
#include "lobby/shell/reward_slots.h"

#include "core/FLocalizeAtlas.h"
#include "core/FLocalizeString.h"
#include "rules/goods_icons.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

ThingLookOrNone lookOf(const RewardData& reward) {
  using enum eREWARDTYPE;
  const GameTable& rows = Rows();
  const int32_t id = reward.Index;
  // For GOODS the Index is a kind of goods, for the others the id of a table row. The reward's
  // Value is used for goods, items and lobby animations only. A kind without a case gives no look,
  // and the slot then stays as reset leaves it.
  switch (static_cast<eREWARDTYPE>(reward.Type)) {
    case GOODS:
      return ThingLook{.frame = "goodsfrm_1",
                       .background = "goodsbgSlot_1",
                       .count = CountText(reward.Value),
                       .iconSprite = GetGoodsIconName(static_cast<eGOODSTYPE>(id), false)};
    case CHAR: return LookOf(rows.FindCharacter(id));
    case COSTUME: return LookOf(rows.FindCostume(id));
    case WEAPON: return LookOf(rows.FindWeapon(id));
    case CARD: return LookOf(rows.FindCard(id));
    case GEM: return LookOf(rows.FindGem(id));
    case ITEM: return LookOf(rows.FindItem(id), reward.Value);
    case USERMARK: return LookOf(rows.FindUserMark(id));
    case BADGE: return LookOf(rows.FindBadgeOpt(id));
    case LOBBYTHEME: return LookOf(rows.FindLobbyTheme(id));
    case LOBBYANIMATION: return LookOf(rows.FindLobbyAnimation(id), reward.Value);
    default: return {};
  }
}

void showSprite(Sprite* sprite, const std::string& name) {
  setActive(sprite, true);
  if (sprite) sprite->setSpriteName(name);
}

// Sets all nine widgets to the state from which each look starts, so showLook only has to deal
// with what differs.
void reset(const RewardSlot& slot) {
  for (const Widget* shown :
       std::initializer_list<const Widget*>{slot.kFrmGradeSpr, slot.kBGSpr, slot.kCountLabel, slot.kIconTex})
    setActive(shown, true);
  for (const Sprite* hidden : {slot.kGradeSpr, slot.kTypeSpr, slot.kIconSpr, slot.kInactiveSpr})
    setActive(hidden, false);
  setActive(slot.kGoodsUnit, false);
}

void showLook(const ThingLook& look, const RewardSlot& slot) {
  // An empty name leaves the sprite shown with the picture it had. A grade or card type of 0
  // leaves its sprite hidden, while grade 3 shows "itemgrade_S_3".
  if (!look.frame.empty()) showSprite(slot.kFrmGradeSpr, look.frame);
  if (!look.background.empty()) showSprite(slot.kBGSpr, look.background);
  if (look.grade > 0) showSprite(slot.kGradeSpr, fillIn("itemgrade_S_{0}", look.grade));
  if (look.cardType > 0) showSprite(slot.kTypeSpr, fillIn("SupporterType_{0}", look.cardType));
  if (!look.iconSprite.empty()) showSprite(slot.kIconSpr, look.iconSprite);
  if (slot.kIconTex) slot.kIconTex->setTexture(look.icon);
  // The icon sprite and the picture share one place, so the picture is shown only when the look
  // names no icon sprite.
  setActive(slot.kIconTex, look.iconSprite.empty());
  setActive(slot.kInactiveSpr, look.isInactive);
  FLocalizeString::SetLabel(slot.kCountLabel, look.count);
}

// Beside an icon of the same goods its own amount would stand there twice.
void showGoods(UIGoodsUnit& unit, const RewardData& reward) {
  const auto goods = static_cast<eGOODSTYPE>(reward.Index);
  setActive(&unit, true);
  // Must come before the next two steps, so that the sprite name and the hidden label set there
  // have the last word.
  unit.InitGoodsUnit(goods, reward.Value, false, false);
  if (unit.kIconSpr) unit.kIconSpr->setSpriteName(GetGoodsIconName(goods, false));
  setActive(unit.kTextLabel, false);
}

}  // namespace

void ShowLook(const ThingLookOrNone& look, const RewardSlot& slot) {
  reset(slot);
  if (look) showLook(*look, slot);
}

void UpdateSlotByRewardData(const RewardData& rewardData, const RewardSlot& slot) {
  ShowLook(lookOf(rewardData), slot);
  // ShowLook has just hidden the goods unit, so it can be switched on only now.
  if (rewardData.Type == toNumber(eREWARDTYPE::GOODS) && slot.kGoodsUnit)
    showGoods(*slot.kGoodsUnit, rewardData);
  if (rewardData.Type == toNumber(eREWARDTYPE::LOBBYANIMATION) && slot.kIconSpr)
    if (Atlas* atlas = FLocalizeAtlas::Instance()->GetUIAtlas("Lobby")) slot.kIconSpr->setAtlas(atlas);
}

}  // namespace GameSupport
