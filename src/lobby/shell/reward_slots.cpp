#include "lobby/shell/reward_slots.h"

#include "core/FLocalizeAtlas.h"
#include "core/FLocalizeString.h"
#include "lobby/icons.h"
#include "rules/goods_icons.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

constexpr const char* kPlainFrame = "goodsfrm_1";
constexpr const char* kPlainBackground = "goodsbgSlot_1";

// What differs between rewards.
struct Look {
  std::string frame, background;  // sprites; empty: as the slot has it
  std::string count;
  Texture* icon = nullptr;
  std::string iconSprite;  // in place of the icon
  int32_t grade = 0;       // 0: not shown
  int32_t cardType = 0;
  bool isInactive = false;
};

std::string amount(const RewardData& reward) {
  return FLocalizeString::Instance()->GetText(eTEXTID::GOODSTEXT, reward.Value);
}

std::string level(int32_t level) {
  constexpr int32_t kLevel = 211;
  return FLocalizeString::Instance()->GetText(kLevel, level);
}

Texture* characterIcon(const GameTable::Character::Param& character, int32_t costume) {
  return LoadIcon(format("Icon/Char/MainSlot/MainSlot_{0}_{1}.png", character.Icon, costume));
}

// --- By kind. Without a row in the tables there is nothing to show.

std::optional<Look> lookOf(const GameTable::Character::Param* character) {
  constexpr int32_t kGrade = 4;
  if (!character) return {};
  return Look{.frame = kPlainFrame,
              .background = format("itembgSlot_weapon_{0}", kGrade),
              .icon = characterIcon(*character, character->InitCostume),
              .isInactive = GameInfo::Instance()->GetCharDataByTableID(character->ID) != nullptr};
}

std::optional<Look> lookOf(const GameTable::Costume::Param* costume) {
  if (!costume) return {};
  const GameInfo& account = *GameInfo::Instance();
  const auto* character = Rows().FindCharacter(costume->CharacterID);
  return Look{
      .frame = kPlainFrame,
      .background = format("itembgSlot_{0}", costume->Grade),
      .icon = character ? characterIcon(*character, costume->ID) : nullptr,
      .isInactive = !account.GetCharDataByTableID(costume->CharacterID) || account.HasCostume(costume->ID)};
}

Look equipment(int32_t grade, const std::string& icon) {
  return {.frame = format("itemfrm_weapon_{0}", grade),
          .background = format("itembgSlot_weapon_{0}", grade),
          .count = level(1),
          .icon = LoadIcon("Icon/Item/" + icon),
          .grade = grade};
}

std::optional<Look> lookOf(const GameTable::Weapon::Param* weapon) {
  if (!weapon) return {};
  return equipment(weapon->Grade, weapon->Icon);
}

std::optional<Look> lookOf(const GameTable::Card::Param* card) {
  if (!card) return {};
  Look look = equipment(card->Grade, card->Icon + ".png");
  look.cardType = card->Type;
  return look;
}

template <class Row>
std::optional<Look> lookOf(const Row* gemOrItem, const std::string& count) {
  if (!gemOrItem) return {};
  return Look{.frame = format("itemfrm_{0}", gemOrItem->Grade),
              .background = format("itembgSlot_{0}", gemOrItem->Grade),
              .count = count,
              .icon = LoadIcon("Icon/Item/" + gemOrItem->Icon)};
}

std::optional<Look> lookOf(const GameTable::UserMark::Param* mark) {
  if (!mark) return {};
  return Look{.frame = kPlainFrame,
              .background = kPlainBackground,
              .icon = GetUserMarkIconTexture(mark->ID),
              .isInactive = GameInfo::Instance()->IsUserMark(mark->ID)};
}

std::optional<Look> lookOf(const GameTable::BadgeOpt::Param* badge) {
  if (!badge) return {};
  return Look{
      .frame = kPlainFrame, .background = kPlainBackground, .count = level(0), .icon = GetBadgeIcon(badge)};
}

std::optional<Look> lookOf(const GameTable::LobbyTheme::Param* theme) {
  if (!theme) return {};
  const auto& owned = GameInfo::Instance()->UserLobbyThemeList;
  return Look{.frame = kPlainFrame,
              .icon = LoadIcon("Icon/" + theme->Icon),
              .isInactive = std::find(owned.begin(), owned.end(), theme->ID) != owned.end()};
}

std::optional<Look> lookOf(const GameTable::LobbyAnimation::Param* animation, const std::string& count) {
  if (!animation) return {};
  return Look{
      .frame = kPlainFrame, .background = kPlainBackground, .count = count, .iconSprite = animation->Icon};
}

std::optional<Look> lookOf(const RewardData& reward) {
  using enum eREWARDTYPE;
  const GameTable& rows = Rows();
  const int32_t id = reward.Index;
  switch (static_cast<eREWARDTYPE>(reward.Type)) {
    case GOODS:
      return Look{.frame = kPlainFrame,
                  .background = kPlainBackground,
                  .count = amount(reward),
                  .iconSprite = GetGoodsIconName(static_cast<eGOODSTYPE>(id), false)};
    case CHAR: return lookOf(rows.FindCharacter(id));
    case COSTUME: return lookOf(rows.FindCostume(id));
    case WEAPON: return lookOf(rows.FindWeapon(id));
    case CARD: return lookOf(rows.FindCard(id));
    case GEM: return lookOf(rows.FindGem(id), level(1));
    case ITEM: return lookOf(rows.FindItem(id), amount(reward));
    case USERMARK: return lookOf(rows.FindUserMark(id));
    case BADGE: return lookOf(rows.FindBadgeOpt(id));
    case LOBBYTHEME: return lookOf(rows.FindLobbyTheme(id));
    case LOBBYANIMATION: return lookOf(rows.FindLobbyAnimation(id), amount(reward));
    default: return {};
  }
}

// --- Into the widgets

void showSprite(Sprite* sprite, const std::string& name) {
  setActive(sprite, true);
  if (sprite) sprite->setSpriteName(name);
}

void reset(const RewardSlot& slot) {
  for (const Widget* shown :
       std::initializer_list<const Widget*>{slot.kFrmGradeSpr, slot.kBGSpr, slot.kCountLabel, slot.kIconTex})
    setActive(shown, true);
  for (const Sprite* hidden : {slot.kGradeSpr, slot.kTypeSpr, slot.kIconSpr, slot.kInactiveSpr})
    setActive(hidden, false);
  setActive(slot.kGoodsUnit, false);
}

void show(const Look& look, const RewardSlot& slot) {
  if (!look.frame.empty()) showSprite(slot.kFrmGradeSpr, look.frame);
  if (!look.background.empty()) showSprite(slot.kBGSpr, look.background);
  if (look.grade > 0) showSprite(slot.kGradeSpr, format("itemgrade_S_{0}", look.grade));
  if (look.cardType > 0) showSprite(slot.kTypeSpr, format("SupporterType_{0}", look.cardType));
  if (!look.iconSprite.empty()) showSprite(slot.kIconSpr, look.iconSprite);
  if (slot.kIconTex) slot.kIconTex->setTexture(look.icon);
  setActive(slot.kIconTex, look.iconSprite.empty());
  setActive(slot.kInactiveSpr, look.isInactive);
  FLocalizeString::SetLabel(slot.kCountLabel, look.count);
}

// Beside an icon of the same goods its own amount would stand there twice.
void showGoods(UIGoodsUnit& unit, const RewardData& reward) {
  const auto goods = static_cast<eGOODSTYPE>(reward.Index);
  setActive(&unit, true);
  unit.InitGoodsUnit(goods, reward.Value, false, false);
  if (unit.kIconSpr) unit.kIconSpr->setSpriteName(GetGoodsIconName(goods, false));
  setActive(unit.kTextLabel, false);
}

}  // namespace

void UpdateSlotByRewardData(const RewardData& rewardData, const RewardSlot& slot) {
  reset(slot);
  if (const std::optional<Look> look = lookOf(rewardData)) show(*look, slot);
  if (rewardData.Type == toNumber(eREWARDTYPE::GOODS) && slot.kGoodsUnit)
    showGoods(*slot.kGoodsUnit, rewardData);
  if (rewardData.Type == toNumber(eREWARDTYPE::LOBBYANIMATION) && slot.kIconSpr)
    if (Atlas* atlas = FLocalizeAtlas::Instance()->GetUIAtlas("Lobby")) slot.kIconSpr->setAtlas(atlas);
}

}  // namespace GameSupport
