/*
 * Shows the bonuses of a card team and of the weapons in the armory, and lets the player fill the
 * armory's places or open new ones. Each row pairs a requirement from the item table with the
 * weapon UID at the same index. ArmorySlotCnt decides which places are open; only the next one can
 * be added, once enough weapons are collected. A click on it leads through a popup of requirements
 * to a request, and success renews this popup with the new state.
 */
#include "lobby/armory/UIArmoryPopup.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/rewards/UIItemReqListPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/weapons.h"
#include "rules/collection_bonuses.h"
#include "rules/requirements.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArmoryPopup)
REGISTER_CLASS(UIArmoryListSlot)
SCREEN_LAYOUT(UIArmoryPopup, {.depth = 410,
                              .scenes = {"Lobby"},
                              .values = {{"Type", "Popup"}},
                              .rows = {{"_ArmoryListInstance", "UIArmoryListSlot"}}})

static void renew(std::initializer_list<const char*> screens) {
  for (const char* screen : screens) LobbyUIManager::Instance()->Renewal(screen);
}

// --- The popup

void UIArmoryPopup::onCreated() {
  Super::onCreated();
  if (!ArmoryListInstance) return;
  ArmoryListInstance->EventUpdate = {this, &UIArmoryPopup::UpdateArmoryListSlot};
  ArmoryListInstance->EventGetItemCount = {this, &UIArmoryPopup::GetArmoryElementCount};
}

void UIArmoryPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIArmoryPopup::InitComponent() {
  // Without a value on the board the popup falls back to USER_INFO. content_ keeps the choice, and
  // OnClick_ChangeBtn writes it back for CardFormationPopup, whatever the board holds by then.
  content_ =
      UIValue::Instance()->GetValue<EParamType::CardFormationType>().value_or(eCharSelectFlag::USER_INFO);
  const int32_t group = CurrentGameConfig().WpnDepotItemReqGroup;
  // The number of rows found is the number of places. Weapons are matched to them by index, so the
  // table has to list the group in order of Level.
  places_ = Rows().FindAllItemReqList([group](const auto& row) { return row.Group == group; });
  if (ArmoryListInstance) ArmoryListInstance->UpdateList();
}

void UIArmoryPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  SetCardTeam();
  SetWeaponArmory();
}

static void showPercent(Label* label, float percent) {
  FLocalizeString::SetLabel(label, eTEXTID::PERCENT_TEXT, fillIn("{0:F2}", percent));
}

void UIArmoryPopup::SetCardTeam() {
  // An ID of 0 means that no card team is chosen; kCardTeamNoneObj then takes the slot's place.
  // The percentage is written in either case, as it does not come from the slot.
  const bool hasTeam = GameSupport::GetSelectCardFormationID(content_) != 0;
  Utility::SetActive(kCardTeamNoneObj, !hasTeam);
  setActive(kCardArmoryTeamSlot, hasTeam);
  if (hasTeam && kCardArmoryTeamSlot) kCardArmoryTeamSlot->UpdateSlot(content_);
  showPercent(kHPLabel, GameSupport::GetTotalCardFormationEffectValue());
}

void UIArmoryPopup::SetWeaponArmory() {
  // The places are fixed since InitComponent, so the rows only need to be redrawn and not counted
  // anew.
  if (ArmoryListInstance) ArmoryListInstance->RefreshNotMove();
  showPercent(kATKLabel, GameSupport::GetTotalWeaponDepotEffectValue());
}

void UIArmoryPopup::UpdateArmoryListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIArmoryListSlot>();
  if (!slot || index < 0 || index >= GetArmoryElementCount()) return;
  const std::vector<int64_t>& weapons = account().WeaponArmoryData->ArmoryWeaponUIDList;
  const auto place = static_cast<size_t>(index);
  slot->ParentGO = object();
  // The weapon list may be shorter than the places: with 3 weapons and 5 places, rows 3 and 4 get
  // UID 0.
  slot->UpdateSlot(place < weapons.size() ? weapons[place] : 0, *places_[place]);
}

void UIArmoryPopup::OnClick_ChangeBtn() {
  UIValue::Instance()->SetValue<EParamType::CardFormationType>(content_);
  LobbyUIManager::Instance()->ShowUI("CardFormationPopup");
}
void UIArmoryPopup::OnClick_HelpBtn() { LobbyUIManager::Instance()->ShowUI("WeaponDepotSetPopup"); }

void UIArmoryPopup::OnClickClose() {
  // These screens are renewed before the popup closes, so that what was changed here reaches them.
  renew({"UserInfoPopup", "ArenaMainPanel", "ArenaBattleConfirmPopup", "StageDetailPopup", "CharMainPanel"});
  Super::OnClickClose();
}

// --- A place

void UIArmoryListSlot::UpdateSlot(int64_t weaponUID, const GameTable::ItemReqList::Param& itemLimitData) {
  // Both values are kept for later clicks. itemLimitData_ points at the caller's row, which
  // therefore has to outlive this call.
  weaponUID_ = weaponUID;
  itemLimitData_ = &itemLimitData;
  // Level counts places from 1: with ArmorySlotCnt 3, levels 1 to 3 are open and 4 is locked. No
  // weapon is looked up for a locked place, so exactly one of the weapon, the empty mark and the
  // lock is shown.
  const bool isLocked = account().WeaponArmoryData->ArmorySlotCnt < itemLimitData.Level;
  const auto weapon = isLocked ? nullptr : account().GetWeaponData(weaponUID);
  using enum UIItemListSlot::ePosType;
  if (kWeaponSlot) kWeaponSlot->UpdateSlot(weapon ? EquipWeapon : None, 0, weapon);
  Utility::SetActive(kLightObj, weapon != nullptr);
  Utility::SetActive(kLockObj, isLocked);
  setActive(kWeaponSlot, weapon != nullptr);
  Utility::SetActive(kEmptyObj, !isLocked && !weapon);
  if (isLocked) ShowLock();
}

static int32_t collectedWeapons() { return static_cast<int32_t>(account().WeaponBookList.size()); }

// Only the next one, and only for somebody who has seen enough weapons.
bool UIArmoryListSlot::CanOpen() const {
  // With 3 places open and a LimitLevel of 20, level 4 can be opened from 20 collected weapons on,
  // while level 5 has to wait however many there are.
  return itemLimitData_->Level == account().WeaponArmoryData->ArmorySlotCnt + 1 &&
         collectedWeapons() >= itemLimitData_->LimitLevel;
}

void UIArmoryListSlot::ShowLock() {
  constexpr int32_t kMore = 1614;
  // With a LimitLevel of 20 and 15 collected, 5 are missing. Exactly one of the three hints shows:
  // a shortage comes first, then the wait for an earlier place, and kOpenObj only if neither
  // applies.
  const int32_t missing = itemLimitData_->LimitLevel - collectedWeapons();
  Utility::SetActive(kTooFewObj, missing > 0);
  Utility::SetActive(kLaterObj, missing <= 0 && !CanOpen());
  Utility::SetActive(kOpenObj, CanOpen());
  FLocalizeString::SetLabel(kCountLabel, eTEXTID::DONE_OF_TEXT, collectedWeapons(),
                            itemLimitData_->LimitLevel);
  FLocalizeString::SetLabel(kMissingLabel, kMore, missing);
}

void UIArmoryListSlot::OnClick_Slot() {
  constexpr int32_t kNotYet = 3232, kTitle = 1618, kOpenIt = 1619;
  if (!itemLimitData_) return;
  if (account().WeaponArmoryData->ArmorySlotCnt >= itemLimitData_->Level) {
    // An open place leads to the choice of a weapon. The UID standing there now is put on the
    // board first, for the popup to read.
    UIValue::Instance()->SetValue<EParamType::ArmoryWeaponUID>(weaponUID_);
    LobbyUIManager::Instance()->ShowUI("FacilityWeaponSeletePopup");
  } else if (CanOpen()) {
    ItemReqListPopup::ShowItemReqListPopup(kTitle, kOpenIt, *itemLimitData_,
                                           {this, &UIArmoryListSlot::OnItemReqCheck});
  } else {
    MessageToastPopup::Show(kNotYet);
  }
}

void UIArmoryListSlot::OnItemReqCheck() {
  // Runs as the callback of the requirements popup. The materials are checked only here, so a
  // place can be clicked and its needs looked at without having them.
  if (!GameSupport::IsItemReqList(itemLimitData_)) return MessageToastPopup::Show(eTEXTID::LACKS_MATERIALS);
  Send_ReqAddSlotInWpnDepot(1, {this, &UIArmoryListSlot::OnNet_AckAddSlotInWpnDepot});
}

void UIArmoryListSlot::OnNet_AckAddSlotInWpnDepot(int32_t result, std::shared_ptr<PktMsgType>) {
  // Renewing ArmoryPopup runs UpdateSlot on its rows again, which compares them with the current
  // ArmorySlotCnt. A failed request renews nothing.
  if (result == 0) renew({"ArmoryPopup", "TopPanel"});
}
