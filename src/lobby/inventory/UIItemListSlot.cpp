/*
 * Draws one cell of a list for whatever it is given: an owned thing, a table row or a reward. Most
 * UpdateSlot versions work out a look and call Fill, which resets the cell, stores the thing and
 * draws the look; rewards go through ShowReward instead. Marks come after that, because the reset
 * hides them. Owned things ask the host last. The stored thing later gives the cell its unique id
 * and its sort label.
 */
#include "lobby/inventory/UIItemListSlot.h"

#include <algorithm>

#include "assets/ResourceMgr.h"
#include "assets/config/battle_config.h"
#include "core/FLocalizeAtlas.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "lobby/shell/reward_slots.h"
#include "rules/card_growth.h"
#include "rules/combat_stats.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIItemListSlot)

using enum UIItemListSlot::ePosType;

// The first pointer that is set gives the id. Cells filled from a table row alone have none of
// them and answer -1.
int64_t ItemCellThing::uid() const {
  return weapon  ? weapon->WeaponUID
         : gem   ? gem->GemUID
         : card  ? card->CardUID
         : item  ? item->ItemUID
         : badge ? badge->BadgeUID
                 : -1;
}

// --- From nothing

void UIItemListSlot::Init(ePosType postype, int32_t index) {
  postype_ = postype;
  index_ = index;
  thing_ = {};
  // A cell can be filled again with something else, and the code below often only switches marks
  // on, so the old ones must go first.
  for (const Widget* mark : std::initializer_list<const Widget*>{
           kSelSpr, kNewSpr, kLockSpr, kTypeSpr, kWakeSpr, kInactiveSpr, kSortLabel, kItemGoodsSpr,
           kCardTypeSpr, kShortFallSpr, kEnchantLvLabel, kCardTypeChangeSpr})
    setActive(mark, false);
  SetActiveItemStateUnit(false);
  Utility::SetActive(consumable_, false);
  Utility::SetActive(glow_, false);
  SetCountLabel("");
}

void UIItemListSlot::SetBinSlot() {
  // The look of an empty cell: its own background, without icon, frame, grade or number.
  if (kBGSpr) kBGSpr->setSpriteName("itembgSlot_binitem");
  for (const Widget* part : std::initializer_list<const Widget*>{kIconSpr, kFrmGradeSpr, kGradeSpr})
    setActive(part, false);
  SetCountLabel("");
}

// The names cross over here: the cell's kIconSpr takes the reward's texture, while the reward's
// kIconSpr is the cell's kItemGoodsSpr.
static GameSupport::RewardSlot widgetsOf(const UIItemListSlot& cell) {
  return {.kFrmGradeSpr = cell.kFrmGradeSpr,
          .kGradeSpr = cell.kGradeSpr,
          .kTypeSpr = cell.kTypeSpr,
          .kBGSpr = cell.kBGSpr,
          .kCountLabel = cell.kCountLabel,
          .kIconTex = cell.kIconSpr,
          .kIconSpr = cell.kItemGoodsSpr,
          .kInactiveSpr = cell.kInactiveSpr};
}

void UIItemListSlot::Show(const ThingLookOrNone& look) {
  if (!look) return SetBinSlot();
  GameSupport::ShowLook(look, widgetsOf(*this));
  if (kGradeSpr) kGradeSpr->makeNaturalSize();
  // The glow hangs on the frame's name, so any thing whose look has this frame gets it, weapon or
  // not.
  ShowPart(glow_, "ItemListSlotGradeEFF", look->frame == "itemfrm_weapon_4");
}

void UIItemListSlot::Fill(ePosType postype, int32_t index, ItemCellThing thing, const ThingLookOrNone& look) {
  // Must come before thing_ is set, since Init empties it.
  Init(postype, index);
  thing_ = std::move(thing);
  Show(look);
}

// --- Something owned

template <class Data>
void UIItemListSlot::ShowState(const Data& data) {
  SetLockSprite(data.Lock);
  // Only the inventory marks new things; elsewhere the flag has no effect on the cell.
  if (postype_ == Item_Inven && data.New) SetActiveNew(true);
  ShowPlaces();
  // Asked last, so that what the screen says about locks and holders comes after the thing's own
  // state.
  AskHost();
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const Shared<::WeaponData>& weapon) {
  Fill(postype, index, {.weapon = weapon},
       weapon ? LookOf(weapon->TableData, weapon->Level) : ThingLookOrNone());
  // Grade and stats come from the table row, so without one the cell stays as Fill left it.
  if (!weapon || !weapon->TableData) return;
  ShowWake(weapon->Wake, false);
  ShowEnchant(weapon->EnchantLv, weapon->TableData->Grade);
  ShowState(*weapon);
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const Shared<::CardData>& card) {
  Fill(postype, index, {.card = card}, card ? LookOf(card->TableData, card->Level) : ThingLookOrNone());
  if (!card || !card->TableData) return;
  // The card's own type goes in, as it can differ from the one in its row.
  ShowCardType(*card->TableData, card->Type);
  ShowWake(card->Wake, false);
  ShowEnchant(card->EnchantLv, card->TableData->Grade);
  ShowState(*card);
}

static ThingLookOrNone lookOfGem(const GameTable::Gem::Param* gem, int32_t level) {
  ThingLookOrNone look = LookOf(gem, level);
  if (look) look->grade = gem->Grade;  // in rewards it has no such mark
  return look;
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const Shared<::GemData>& gem) {
  Fill(postype, index, {.gem = gem}, gem ? lookOfGem(gem->TableData, gem->Level) : ThingLookOrNone());
  if (!gem || !gem->TableData) return;
  // True picks the gem's sprites and their place in the cell.
  ShowWake(gem->Wake, true);
  ShowState(*gem);
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const Shared<::ItemData>& item,
                                int32_t count) {
  // A negative count stands for the whole stack: of 30 items, -1 shows 30, 5 shows 5 and 0 shows
  // 0.
  Fill(postype, index, {.item = item},
       item ? LookOf(item->TableData, count < 0 ? item->Count : count) : ThingLookOrNone());
  if (!item || !item->TableData) return;
  ShowPart(consumable_, "ItemListSlotBatch", item->TableData->Type == toNumber(eITEMTYPE::USE));
  // Items don't go through ShowState, so the mark for new ones is set here, under the same rule.
  if (postype == Item_Inven && item->New) SetActiveNew(true);
  AskHost();
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const Shared<::BadgeData>& badge) {
  // Badges have no row of their own to take a look from, so it is put together here, with the icon
  // of the first option.
  Fill(postype, index, {.badge = badge},
       badge ? ThingLook{.frame = "goodsfrm_1",
                         .background = "goodsbgSlot_1",
                         .count = LevelText(badge->Level),
                         .icon = GameSupport::GetBadgeIcon(badge)}
             : ThingLookOrNone());
  if (badge) ShowState(*badge);
}

// --- Something that can be owned

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const GameTable::Weapon::Param* weapon) {
  Fill(postype, index, {}, LookOf(weapon));
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const GameTable::Card::Param* card,
                                bool isCovered) {
  // The row is kept, but no owned card, so uid() stays -1.
  Fill(postype, index, {.cardRow = card}, LookOf(card));
  if (!card) return;
  ShowCardType(*card, card->Type);
  setActive(kInactiveSpr, isCovered);
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const GameTable::Gem::Param* gem) {
  Fill(postype, index, {}, lookOfGem(gem, 1));
}

// In the choice of a facility's function the number is what the player has of it.
void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const GameTable::Item::Param* item) {
  Fill(postype, index, {.itemRow = item}, LookOf(item, 1));
  if (!item) return;
  ShowPart(consumable_, "ItemListSlotBatch", item->Type == toNumber(eITEMTYPE::USE));
  if (postype != Facility_Function_Select) return;
  // From here the cell stands for the player's own stack, and uid() gives its id. Without one the
  // number is 0 and the cell is covered.
  thing_.item = account().GetItemData(item->ID);
  SetCountLabel(CountText(thing_.item ? thing_.item->Count : 0));
  setActive(kInactiveSpr, !thing_.item);
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const GameTable::UserMark::Param* mark) {
  ThingLookOrNone look = LookOf(mark);
  if (look) look->count = LevelText(1);
  Fill(postype, index, {}, look);
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, int32_t productIndex,
                                const GameTable::BadgeOpt::Param* badge) {
  ThingLookOrNone look = LookOf(badge);
  // Index 0 without a row stands for a badge whose option isn't named, with a picture of its own.
  // Any other index without a row leaves the look empty, and so the cell.
  if (!badge && productIndex == 0) {
    look.emplace();
    look->frame = "goodsfrm_1";
    look->icon = GameSupport::LoadIcon("Icon/Item/Badge_0.png");
  }
  if (look) {
    look->background = "itembgSlot";
    look->count = LevelText(1);
  }
  Fill(postype, index, {}, look);
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index,
                                const GameClientTable::BookMonster::Param* monster) {
  ThingLookOrNone look;
  if (monster)
    look = ThingLook{.frame = fillIn("itemfrm_{0}", monster->Grade),
                     .background = "itembgSlot",
                     .count = FLocalizeString::Instance()->GetText(eTEXTID::GRAY_TEXT_COLOR, 1),
                     .icon = GameSupport::LoadIcon("Icon/Monster/" + monster->Icon)};
  Fill(postype, index, {}, look);
}

// Covered: one that the player never had.
void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const GameClientTable::Book::Param* weapon,
                                bool isSelected) {
  // The book's entry only names the weapon; look and grade come from the weapon's own row.
  const auto* row = weapon ? Rows().FindWeapon(weapon->ItemID) : nullptr;
  Fill(postype, index, {.book = weapon}, LookOf(row));
  if (!row) return;
  // Takes away the number that came with the look.
  SetCountLabel("");
  SetSelectActive(isSelected);
  // The test setting uncovers them all, whether the player has had them or not.
  setActive(kInactiveSpr, !battleConfig().TestWeaponMaxWakeView && !account().GetWeaponBookData(row->ID));
}

// --- Rewards

void UIItemListSlot::ShowReward(ePosType postype, int32_t index, const RewardData& reward, bool isSelected) {
  Init(postype, index);
  // A copy, because callers below pass rewards built on the spot from a table row, which are gone
  // after the call.
  thing_.reward = std::make_shared<RewardData>(reward);
  GameSupport::UpdateSlotByRewardData(reward, widgetsOf(*this));
  SetSelectActive(isSelected);
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const RewardData& reward, bool isSelected) {
  ShowReward(postype, index, reward, isSelected);
}

void UIItemListSlot::UpdateSlot(ePosType postype, int32_t index, const GameTable::Random::Param* reward,
                                bool isSelected) {
  if (!reward) return Fill(postype, index, {}, {});
  // The atlas is set before ShowReward, which hands this sprite on to be filled.
  if (Atlas* atlas = FLocalizeAtlas::Instance()->GetLocalizeAtlas("Common"); atlas && kItemGoodsSpr)
    kItemGoodsSpr->setAtlas(atlas);
  ShowReward(postype, index, {reward->ProductType, reward->ProductIndex, reward->ProductValue}, isSelected);
  // Has to follow ShowReward, whose Init would clear it again.
  thing_.random = reward;
}

void UIItemListSlot::UpdateSlot(const GameTable::CardDispatchMission::Param* mission) {
  if (!mission) return Init(DispatchCard_RewardItem, -1);
  // The reward stands alone and not in a list, hence the index -1.
  ShowReward(DispatchCard_RewardItem, -1, {mission->RewardType, mission->RewardIndex, mission->RewardValue},
             false);
  setActive(kInactiveSpr, false);  // it can be earned again and again
}

void UIItemListSlot::UpdateSlot(const GameTable::ArenaTower::Param* floor) {
  if (!floor) return Init(ArenaTower_RewardItem, -1);
  ShowReward(ArenaTower_RewardItem, -1, {floor->RewardType, floor->RewardIndex, floor->RewardValue}, false);
  // Drawing the reward may have covered the cell, so this comes after it.
  setActive(kInactiveSpr, false);
}

// --- Marks

void UIItemListSlot::SetCountLabel(std::string_view text) {
  FLocalizeString::SetLabel(kCountLabel, text);
  // An empty text hides the label as well, which is how callers remove the number.
  setActive(kCountLabel, !text.empty());
}

void UIItemListSlot::ShowNew(bool active, const char* sprite) {
  setActive(kNewSpr, active);
  if (!kNewSpr || !active) return;
  kNewSpr->setSpriteName(sprite);
  // Sprites can differ in size, so the widget is fitted to the one just set.
  kNewSpr->makeNaturalSize();
}

void UIItemListSlot::SetSelectActive(bool active) { setActive(kSelSpr, active); }
void UIItemListSlot::SetLockSprite(bool isActive) { setActive(kLockSpr, isActive); }
void UIItemListSlot::SetActiveItemStateUnit(bool active) { setActive(state_, active); }
// The widget itself is the only record, so whatever switches kInactiveSpr also changes this
// answer. The same goes for kSelSpr below.
bool UIItemListSlot::IsCovered() const { return kInactiveSpr && kInactiveSpr->object()->activeSelf(); }
bool UIItemListSlot::IsSelected() const { return kSelSpr && kSelSpr->object()->activeSelf(); }

void UIItemListSlot::SetCardTypeFlag(eSTAGE_CONDI cardCondiType, bool isMet) {
  setActive(kCardTypeSpr, true);
  if (kCardTypeSpr)
    kCardTypeSpr->setSpriteName(std::string(GameSupport::GetCardTypeSpriteName(cardCondiType)));
  setActive(kShortFallSpr, !isMet);
  // A condition that is met also lifts a cover set earlier, so other covers have to be set after
  // this call.
  setActive(kInactiveSpr, !isMet);
}

void UIItemListSlot::SetHeart(int32_t number, bool isShown) {
  setActive(kHeartSpr, isShown);
  FLocalizeString::SetLabel(kHeartLabel, fillIn("{0}", number));
}

void UIItemListSlot::ShowCardType(const GameTable::Card::Param& card, int32_t type) {
  setActive(kTypeSpr, true);
  // Type 0 means that the card has none of its own, and the row's type is used.
  if (kTypeSpr) kTypeSpr->setSpriteName(fillIn("SupporterType_{0}", type != 0 ? type : card.Type));
  setActive(kCardTypeChangeSpr, card.Changeable > 0);
}

void UIItemListSlot::ShowWake(int32_t wake, bool isGem) {
  setActive(kWakeSpr, wake > 0);
  if (!kWakeSpr || wake <= 0) return;
  // Gems carry the mark at the bottom centre, other things to the upper left.
  kWakeSpr->object()->setPosition(isGem ? Vec3{0, -37, 0} : Vec3{-30, 25, 0});
  // The name has a fixed 0 before the number: 3 gives itemwake_03, or itemGemwake_03 for a gem.
  // This fits one digit only.
  kWakeSpr->setSpriteName(fillIn(isGem ? "itemGemwake_0{0}" : "itemwake_0{0}", wake));
  kWakeSpr->makeNaturalSize();
}

// Beside the grade's mark, which is longer for the lower ones.
void UIItemListSlot::ShowEnchant(int32_t level, int32_t grade) {
  setActive(kEnchantLvLabel, level > 0);
  if (!kEnchantLvLabel || level <= 0) return;
  FLocalizeString::SetLabel(kEnchantLvLabel, fillIn("+{0}", level));
  // Grades 1 and 2 put the label at -22, grades 3 and 4 at 6. Any other grade leaves it where it
  // was.
  if (grade >= 1 && grade <= 4) kEnchantLvLabel->object()->setPosition({grade <= 2 ? -22.0f : 6.0f, 64, 0});
}

void UIItemListSlot::ShowPart(Ref<SceneObject>& part, const char* name, bool isShown) {
  // The part is made when it is first to be seen and then kept, so later calls only switch it. If
  // loading fails, part stays null and the next call that shows it tries again.
  if (!part && isShown) {
    part = ResourceMgr::CreateFromAssetBundle("ui", fillIn("UI/Prefab/{0}.prefab", name));
    if (!part) return;
    part->setParent(object());
    Utility::InitTransform(part);
    Utility::SetLayer(part, object()->layer(), true);
  }
  Utility::SetActive(part, isShown);
}

// --- By what the list is sorted

void UIItemListSlot::SetSortLabelString(std::string_view text) {
  setActive(kSortLabel, !text.empty());
  if (!kSortLabel) return;
  kSortLabel->setPivot(Pivot::Center);
  // Set each time, because SetSortLabelMatCount moves the same label.
  kSortLabel->object()->setPosition({0, -36, 0});
  FLocalizeString::SetLabel(kSortLabel, text);
}

void UIItemListSlot::SetSortLabelMatCount(int32_t count) {
  SetSortLabelString(fillIn("+{0}", count));
  // Must follow the call above, which puts the label back at -36.
  if (kSortLabel) kSortLabel->object()->setPosition({0, 0, 0});
}

template <class Data, class Main, class Sub>
static std::string valueOf(const Data& data, eItemSort sort, Main main, Sub sub) {
  // The rules for main and sub stat take the same five values, so weapons and cards can share this
  // function and differ only in the rules passed in.
  const auto stat = [&](auto rule) {
    return CountText(rule(data.Level, data.Wake, data.SkillLv, data.EnchantLv, *data.TableData));
  };
  switch (sort) {
    case eItemSort::Wake: return fillIn("+{0}", data.Wake);
    case eItemSort::SkillLevel:
      return FLocalizeString::Instance()->GetText(eTEXTID::SKILL_LEVEL_TEXT, data.SkillLv);
    case eItemSort::MainStat: return stat(main);
    case eItemSort::SubStat: return stat(sub);
    // Any other sort gives an empty text, which hides the label.
    default: return {};
  }
}

void UIItemListSlot::SetSortLabel(eItemSort sort) {
  using namespace GameSupport;
  // Stays empty for items, badges and bare table rows, so their label is hidden.
  std::string text;
  if (thing_.weapon) text = valueOf(*thing_.weapon, sort, GetWeaponATK, GetWeaponCRI);
  if (thing_.card) text = valueOf(*thing_.card, sort, GetCardHP, GetCardDEF);
  // Gems have only the wake to show here; they don't go through valueOf, which also reads an
  // enchant level and the stat rules.
  if (thing_.gem && sort == eItemSort::Wake) text = fillIn("+{0}", thing_.gem->Wake);
  SetSortLabelString(text);
}
