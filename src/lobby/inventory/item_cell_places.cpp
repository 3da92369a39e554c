// What the place of a cell adds to its thing: where it is in use, and what the screen has chosen.

#include <algorithm>

#include "assets/ResourceMgr.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "state/GameInfo.h"

using ePosType = UIItemListSlot::ePosType;
using enum UIItemListSlot::ePosType;

// --- In use

enum Users : uint32_t { kFacility = 1, kDispatch = 2, kDepot = 4, kWeapon = 8, kTeam = 16 };

// Beside the hero who has it, whom every list shows.
static uint32_t usersShownAt(ePosType place) {
  // Each user is one bit, so a place can name several: Card_SeleteList gives 1 | 2 = 3, and
  // ShowPlaces tests that with &. A place that is not listed gets 0 and is left with the hero
  // alone.
  switch (place) {
    case Item_Inven: return kFacility | kDispatch | kDepot | kWeapon | kTeam;
    case Card_SeleteList: return kFacility | kDispatch;
    case FacilityWeapon_SeleteList:
    case ArmoryWeapon_SeleteList: return kFacility | kDepot;
    case Weapon_SeleteList:
    case FacilityCard_SeleteList: return kFacility;
    case DispatchCard_SelectList: return kDispatch;
    default: return 0;
  }
}

UIItemStateUnit& UIItemListSlot::State() {
  // The unit is made on first need and then kept in state_. Where the cell has no such part, a
  // bare child object takes its place, so that getOrAdd has something to work on.
  Ref<SceneObject> part = state_ ? state_->object() : nullptr;
  ShowPart(part, "ItemStateUnit", true);
  if (!part) part = create("", object());
  state_ = part->getOrAdd<UIItemStateUnit>();
  return *state_;
}

void UIItemListSlot::ShowPlaces() {
  // The mask is 0 without a ParentGO, but the marks of heroes do not depend on it: they ask only
  // that index_ is not -1. All the marks go to the one unit that State returns, in the order
  // below.
  const uint32_t users = ParentGO ? usersShownAt(postype_) : 0;
  const auto& [weapon, gem, card, item, badge, cardRow, itemRow, book, random, reward] = thing_;
  const int64_t uid = thing_.uid();
  if (weapon && index_ != -1)
    if (const auto hero = account().GetEquipWeaponCharData(uid)) State().InitItemStateUnit(hero.get());
  if (card && index_ != -1)
    if (const auto hero = account().GetEquiCardCharData(uid)) State().InitItemStateUnit(hero.get());

  if (users & kFacility && (card || weapon))
    if (const auto facility =
            card ? account().GetEquiCardFacilityData(uid) : account().GetEquipWeaponFacilityData(uid))
      State().InitItemStateUnit(*facility);
  // PosValue is read as the TableID of a dispatch, which holds only while PosKind is DISPATCH.
  if (users & kDispatch && card && card->PosKind == toNumber(eContentsPosKind::DISPATCH))
    for (const auto& dispatch : account().Dispatches)
      if (dispatch->TableID == card->PosValue) State().InitItemStateUnit(dispatch.get());
  if (users & kDepot && weapon &&
      std::ranges::count(account().WeaponArmoryData->ArmoryWeaponUIDList, uid) > 0)
    State().InitArmoryStateUnit();
  if (users & kWeapon && gem)
    if (const auto holder = account().GetEquipGemWeaponData(uid)) State().InitItemStateUnit(holder.get());
  if (users & kTeam && badge)
    if (const auto placed = account().GetEquipBadgeData(uid)) State().InitItemStateUnit(*placed);
  // Stays last: the hero's mark may just have been set above, and in this place the unit is
  // switched off again.
  if (postype_ == EquipWeapon) SetActiveItemStateUnit(false);
}

// --- Chosen

ItemCellHost* UIItemListSlot::Host() const {
  // The host is whichever component of ParentGO also implements ItemCellHost, as UIChoiceitemPopup
  // does beside its base. The first one found wins, and null means that nobody answers for this
  // cell.
  if (!ParentGO) return nullptr;
  for (const auto& component : ParentGO->components())
    if (auto* host = dynamic_cast<ItemCellHost*>(component.get())) return host;
  return nullptr;
}

// Materials of a trade are all of one grade, that of the first.
static ItemCellMarks marksForTrade(eFacilityTradeType trade, int32_t grade, int64_t uid) {
  // A grade below 1 means that nothing is chosen yet, so no cell is covered for its grade. Once
  // grade 3 is chosen, a card of grade 4 comes back covered, and one of grade 3 is marked by
  // whether its own uid is among the chosen.
  const int32_t chosen = FacilitySupport::GetCurTradeMaterialGrade(trade);
  if (chosen >= 1 && chosen != grade) return {.isCovered = true};
  return ItemCellMarks::Chosen(FacilitySupport::IsTradeSelectMaterial(uid));
}

void UIItemListSlot::AskHost() {
  constexpr float kCover = 0.69f, kChosenCover = 0.3f;  // one still sees what was chosen
  const ItemCellHost* host = Host();
  if (!host) return;
  // For materials of a trade the host's answer is replaced as a whole, with its note, sort and
  // number taken, not merged with the trade's.
  ItemCellMarks marks = host->MarksOf(*this);
  if (postype_ == FacilityMaterial_Card && thing_.card)
    marks = marksForTrade(eFacilityTradeType::CARD, thing_.card->TableData->Grade, thing_.uid());
  if (postype_ == FacilityMaterial_Weapon && thing_.weapon)
    marks = marksForTrade(eFacilityTradeType::WEAPON, thing_.weapon->TableData->Grade, thing_.uid());
  SetSelectActive(marks.isFramed);
  setActive(kInactiveSpr, marks.isCovered);
  if (kInactiveSpr) kInactiveSpr->setAlpha(marks.isFramed ? kChosenCover : kCover);
  if (marks.isLocked) SetLockSprite(*marks.isLocked);
  if (marks.weapon) State().InitItemStateUnit(marks.weapon);

  // In these four lists the host's sort is ignored: a thing with SkillLv 3 shows its skill level,
  // one with SkillLv 1 shows no sort at all.
  const bool growsSkill = postype_ == Weapon_LevelUpMatList || postype_ == Weapon_SkillLevelUpMatList ||
                          postype_ == Card_LevelUpMatList || postype_ == Card_SkillLevelUpMatList;
  const int32_t skill = thing_.weapon ? thing_.weapon->SkillLv : thing_.card ? thing_.card->SkillLv : 0;
  // A warning, where what the player has practised would be used up.
  SetSortLabel(!growsSkill ? marks.sort : skill > 1 ? eItemSort::SkillLevel : eItemSort::None);
  // A note takes the place of the sort label, so it has to be set after it.
  if (!marks.note.empty()) SetSortLabelString(marks.note);
  if (marks.taken <= 0) return;
  SetSortLabelMatCount(marks.taken);
  // The stack shows what would remain: of 10 with 3 taken, 7.
  if (postype_ == Char_FavorLevelUpMatList && thing_.item)
    SetCountLabel(CountText(thing_.item->Count - marks.taken));
}
