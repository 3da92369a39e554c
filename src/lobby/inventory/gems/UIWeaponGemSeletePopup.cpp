/*
 * Lets the player arrange a weapon's gems on a copy, tried_, and sends them when he agrees.
 * InitComponent finds the weapon, copies it, notes its gem stats in statusAry_ and lists the gems.
 * Taps on places and cells change tried_, equipslot_ (the chosen place, or -1) and gemdata_ (the
 * gem looked at), and Renewal redraws the screen from these. OnClick_ChangeBtn compares the copy
 * with the weapon, then closes or sends.
 */
#include "lobby/inventory/gems/UIWeaponGemSeletePopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/inventory/weapon_details.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/weapons.h"
#include "rules/gem_growth.h"
#include "rules/texts.h"
#include "rules/weapon_growth.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIWeaponGemSeletePopup)
SCREEN_LAYOUT(UIWeaponGemSeletePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UIWeaponGemSeletePopup::onCreated() {
  Super::onCreated();
  if (!ItemListInstance) return;
  // Bound once here; ListGems and Renewal later only tell the list to refresh.
  ItemListInstance->EventUpdate = {this, &UIWeaponGemSeletePopup::UpdateCell};
  ItemListInstance->EventGetItemCount = {this, &UIWeaponGemSeletePopup::Count};
  ItemListInstance->InitBottomFixing();
}

void UIWeaponGemSeletePopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIWeaponGemSeletePopup::InitComponent() {
  const auto weapon = UIValue::Instance()->GetValue<EParamType::WeaponUID>();
  weapondata_ = weapon ? account().GetWeaponData(*weapon) : nullptr;
  // Cleared before the weapon is checked, so that nothing of an earlier one stays if this one
  // isn't found.
  gemdata_ = nullptr;
  equipslot_ = -1;
  statusAry_ = {};
  if (!weapondata_) return callLater(&UIWeaponGemSeletePopup::OnClickClose, 0);
  // SlotGemUID is an array held by value, so changes to the copy don't reach the weapon.
  tried_ = *weapondata_;
  GameSupport::GetGemTotalStat(tried_.SlotGemUID, statusAry_);
  // Must come before SetEquipSlot, which looks up the row of the place's gem in gems_.
  ListGems();
  SetEquipSlot(UIValue::Instance()->GetValue<EParamType::WeaponGemIndex>().value_or(-1));
}

// --- The gems that it can have: those of other weapons stay there

void UIWeaponGemSeletePopup::ListGems() {
  const auto weapons = GameSupport::WeaponsOfGems();
  gems_.clear();
  for (const Shared<GemData>& gem : account().GemList) {
    // The map leads from a gem to the weapon that holds it; a gem without an entry is free.
    const auto weapon = weapons.find(gem->GemUID);
    if (weapon == weapons.end() || weapon->second == weapondata_->WeaponUID) gems_.push_back(gem);
  }
  // A static, shared by all who sort gems, so it is set again before use and not relied on.
  GemData::SortUp = true;
  std::ranges::stable_sort(
      gems_, [](const auto& a, const auto& b) { return GemData::CompareFuncGradeLevel(*a, *b) < 0; });
  if (ItemListInstance) ItemListInstance->UpdateList();
}

void UIWeaponGemSeletePopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIItemListSlot>();
  if (!slot) return;
  slot->ParentGO = object();
  slot->UpdateSlot(UIItemListSlot::ePosType::Gem_SeleteList, index,
                   index >= 0 && index < Count() ? gems_[static_cast<size_t>(index)] : nullptr);
}

ItemCellMarks UIWeaponGemSeletePopup::MarksOf(const UIItemListSlot& cell) const {
  const int64_t uid = cell.Thing().uid();
  // The mark follows the tried places, not the stored ones, so a gem taken out loses it before
  // anything is sent.
  return {.isFramed = uid == SeleteGemUID(),
          .weapon = std::ranges::count(tried_.SlotGemUID, uid) > 0 ? &tried_ : nullptr};
}

// --- What is tried

void UIWeaponGemSeletePopup::SetEquipSlot(int32_t slot) {
  const int32_t open = weapondata_ ? GameSupport::GetWeaponSlotCount(tried_) : 0;
  // A place that isn't open counts as none: with two open, 1 stays 1 and 2 becomes -1.
  equipslot_ = slot >= 0 && slot < open ? slot : -1;
  // If no gem is found for the place, gemdata_ stays on the gem that was looked at before.
  if (equipslot_ >= 0)
    if (const auto gem = account().GetGemData(tried_.SlotGemUID[static_cast<size_t>(slot)])) {
      gemdata_ = gem;
      const auto row = std::ranges::find(gems_, gem) - gems_.begin();
      if (ItemListInstance && ItemListInstance->IsScroll())
        ItemListInstance->SetFocus(static_cast<int32_t>(row), false, 0.5f);
    }
  Renewal(true);
}

void UIWeaponGemSeletePopup::OnClick_SeleteBtn(int32_t index) {
  if (!weapondata_ || index < 0 || index >= GameSupport::GetWeaponSlotCount(tried_)) return;
  if (index != equipslot_) return SetEquipSlot(index);
  // The first tap chose the place; a second one passes its own gem on, which takes that gem out.
  SetSeleteGemUID(tried_.SlotGemUID[static_cast<size_t>(index)]);
}

// A gem that was in another place of the weapon leaves it.
void UIWeaponGemSeletePopup::SetSeleteGemUID(int64_t uid) {
  const auto gem = account().GetGemData(uid);
  if (!gem || !weapondata_) return;
  if (equipslot_ >= 0) {
    auto& slots = tried_.SlotGemUID;
    int64_t& chosen = slots[static_cast<size_t>(equipslot_)];
    // Noted before the replace below, which also clears the chosen place if it holds this gem.
    const bool isOut = chosen == uid;
    // With places {7, 9, 0, 0} and place 1 chosen, gem 7 gives {0, 7, 0, 0}: it moves over and gem
    // 9 drops out. Gem 9 instead gives {7, 0, 0, 0}, as it was in the chosen place already. So no
    // gem stands in two places.
    std::ranges::replace(slots, uid, int64_t{0});
    if (!isOut) chosen = uid;
    gemdata_ = isOut ? nullptr : gem;
  } else {
    // Without a chosen place the gem is only looked at, and tried_ stays as it is.
    gemdata_ = gem;
  }
  Renewal(true);
}

void UIWeaponGemSeletePopup::OnClick_GemAutoEpuipBtn() {
  std::vector<int64_t> gems;
  std::vector<int32_t> slots;
  GemData::SortUp = true;  // the best first
  if (!weapondata_ || GameSupport::GetGemAutoEpuipList(tried_, gems, slots) == 0) return;
  // The two lists run in step: gems[i] goes into place slots[i], and the other places keep what
  // they have.
  for (size_t i = 0; i < gems.size(); ++i) tried_.SlotGemUID[static_cast<size_t>(slots[i])] = gems[i];
  // With no place chosen, max turns -1 into 0 and the gem of the first place is shown.
  gemdata_ = account().GetGemData(tried_.SlotGemUID[static_cast<size_t>(std::max(equipslot_, 0))]);
  Renewal(true);
}

void UIWeaponGemSeletePopup::OnClick_GemRemoveBtn() {
  if (!weapondata_ || GameSupport::IsWeaponGemSlotAllEmpty(tried_)) return;
  tried_.SlotGemUID = {};
  gemdata_ = nullptr;
  Renewal(true);
}

// --- Showing

void UIWeaponGemSeletePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!weapondata_) return;
  GameSupport::StatusAry now{};
  GameSupport::GetGemTotalStat(tried_.SlotGemUID, now);
  for (size_t i = 0; i < kCharStatusUnit.size() && i < now.size(); ++i)
    if (kCharStatusUnit[i])
      kCharStatusUnit[i]->InitStatusUnit(toNumber(eTEXTID::STAT_LIFE) + static_cast<int32_t>(i),
                                         statusAry_[i], now[i], 0);
  // Goes before ShowLocks, which then sets the buttons and locks of all places its own way.
  ShowGemSlots(&tried_, {kLockList, kGemTexList, kGemSeleteBtnList});
  ShowLocks();
  setActive(kSelEquipSpr, equipslot_ >= 0);
  if (equipslot_ >= 0 && equipslot_ < std::ssize(kGemSeleteBtnList) && kSelEquipSpr)
    kSelEquipSpr->object()->setPosition(
        kGemSeleteBtnList[static_cast<size_t>(equipslot_)]->object()->position());
  ShowGem();
  if (ItemListInstance) ItemListInstance->RefreshNotMove();
}

// Here all places are seen, also those that this weapon will never open.
void UIWeaponGemSeletePopup::ShowLocks() {
  const auto open = static_cast<size_t>(GameSupport::GetWeaponSlotCount(tried_));
  for (size_t i = 0; i < kGemSeleteBtnList.size(); ++i) {
    setActive(kGemSeleteBtnList[i], true);
    if (kGemSeleteBtnList[i]) kGemSeleteBtnList[i]->setEnabled(i < open);
    if (i < kLockList.size()) setActive(kLockList[i], i >= open);
  }
}

void UIWeaponGemSeletePopup::ShowGem() {
  Utility::SetActive(kInfo, gemdata_ && gemdata_->TableData);
  if (!gemdata_ || !gemdata_->TableData) return;
  const GameTable::Gem::Param& row = *gemdata_->TableData;
  FLocalizeString::SetLabel(kNameLabel, row.Name);
  FLocalizeString::SetLabel(kLevelLabel,
                            GameSupport::GetLevelText(toNumber(eTEXTID::LEVEL_TEXT), gemdata_->Level,
                                                      GameSupport::GetGemMaxLevel()));
  // The text id is counted on from STAT_POWER, so type 0 gives that id itself and type 1 the next.
  if (kWeaponStatusUnit_00)
    kWeaponStatusUnit_00->InitStatusUnit(row.MainType + toNumber(eTEXTID::STAT_POWER),
                                         gemdata_->GetTypeStatus(row.MainType));
  // When both types are the same, the first line has told it all and the second is hidden.
  setActive(kWeaponStatusUnit_01, row.SubType != row.MainType);
  if (kWeaponStatusUnit_01 && row.SubType != row.MainType)
    kWeaponStatusUnit_01->InitStatusUnit(row.SubType + toNumber(eTEXTID::STAT_POWER),
                                         gemdata_->GetTypeStatus(row.SubType));
  for (size_t i = 0; i < kGemOptList.size(); ++i) {
    if (!kGemOptList[i]) continue;
    if (static_cast<int32_t>(i) < gemdata_->Wake)
      kGemOptList[i]->Opt(*gemdata_, static_cast<int32_t>(i));
    else
      kGemOptList[i]->Lock(static_cast<int32_t>(i));
  }
}

// --- Agreeing

void UIWeaponGemSeletePopup::OnClick_ChangeBtn() {
  if (!weapondata_) return;
  const auto& slots = tried_.SlotGemUID;
  // The order counts too: the same gems in other places are a change and are sent.
  if (slots == weapondata_->SlotGemUID) return OnClickClose();
  Send_ReqApplyGemInWeapon(weapondata_->WeaponUID, {slots.begin(), slots.end()}, {0, 1, 2, 3},
                           {this, &UIWeaponGemSeletePopup::OnNetGemWeaponEquip});
}

void UIWeaponGemSeletePopup::OnNetGemWeaponEquip(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure the popup stays open with tried_ as it was, so the player can agree again.
  if (result != 0) return;
  OnClickClose();
  LobbyUIManager::Instance()->InitComponent("WeaponInfoPopup");
  RefreshAfter(eContentsPosKind::WEAPON);
}
