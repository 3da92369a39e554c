/*
 * Offers weapons for training, for a place in the armory or for a trade, and carries out the
 * choice. The state decides it all: which list Offer builds, which look a cell takes, what the
 * button says, and whether Place starts a facility job or hands over to Keep. Keep refuses a
 * second weapon of one kind, then sends the request whose answer closes the popup.
 */
#include "lobby/facility/workshop/UIFacilityWeaponSeletePopup.h"

#include "core/FLocalizeString.h"
#include "lobby/facility/FacilityJob.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/weapons.h"
#include "rules/collection_bonuses.h"
#include "rules/facility_choices.h"
#include "rules/growth_checks.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityWeaponSeletePopup)
SCREEN_LAYOUT(UIFacilityWeaponSeletePopup, {.scenes = {"Lobby"},
                                            .values = {{"Type", "Popup"}},
                                            .rows = {{"_ItemListInstance", "UIItemListSlot"}}})

// --- What it is for

UIFacilityWeaponSeletePopup::eSelectState UIFacilityWeaponSeletePopup::StateWithoutTrade() const {
  // An open armory goes before a facility, so with both at hand the choice is for the armory.
  if (LobbyUIManager::Instance()->IsActiveUI("ArmoryPopup")) return eSelectState::ARMORY;
  return Facilitydata() ? eSelectState::FACILITY : eSelectState::NONE;
}

void UIFacilityWeaponSeletePopup::onShown() {
  // 0 stands for a free place; ShowPlace reads it that way too.
  armoryWeaponUID_ = UIValue::Instance()->GetValue<EParamType::ArmoryWeaponUID>().value_or(0);
  Super::onShown();
  // The value goes only after the base has run, so that it is still there during its onShown.
  UIValue::Instance()->RemoveValue(EParamType::FacilityID);
}

// --- Which weapons

std::vector<int64_t> UIFacilityWeaponSeletePopup::Offer() {
  std::vector<int64_t> weapons;
  if (State() == eSelectState::NONE) return weapons;
  // The place's own weapon leads the list, so that it can be taken out; a uid that isn't owned
  // adds nothing.
  if (State() == eSelectState::ARMORY && IsOwned(armoryWeaponUID_)) weapons.push_back(armoryWeaponUID_);
  for (const auto& weapon : State() == eSelectState::TRADE_MATERIAL ? GameSupport::GetTradeWeapons()
                                                                    : GameSupport::GetFreeWeapons())
    weapons.push_back(weapon->WeaponUID);
  return weapons;
}

bool UIFacilityWeaponSeletePopup::IsOwned(int64_t uid) const {
  return account().GetWeaponData(uid) != nullptr;
}

void UIFacilityWeaponSeletePopup::Fill(UIItemListSlot& cell, int32_t index, int64_t uid) {
  using enum UIItemListSlot::ePosType;
  const auto place = State() == eSelectState::TRADE_MATERIAL ? FacilityMaterial_Weapon
                     : State() == eSelectState::ARMORY       ? ArmoryWeapon_SeleteList
                                                             : FacilityWeapon_SeleteList;
  cell.UpdateSlot(place, index, account().GetWeaponData(uid));
}

void UIFacilityWeaponSeletePopup::ShowPlace(int64_t uid) {
  constexpr int32_t kTrain = 1118, kExchange = 6, kPutIn = 1030111;
  setActive(kChangeBtn, uid != kNothing);
  setActive(kRemoveBtn, false);
  // The first match wins. A weapon that is in the armory can be taken out, even though its place
  // is then occupied too; one from outside is exchanged for the place's weapon or, with
  // armoryWeaponUID_ at 0, put in.
  FLocalizeString::SetLabel(kChangeBtnLabel, State() != eSelectState::ARMORY ? kTrain
                                             : GameSupport::GetEquipWeaponDepot(uid)
                                                 ? toNumber(eTEXTID::TAKE_OUT)
                                             : armoryWeaponUID_ != 0 ? kExchange
                                                                     : kPutIn);
}

void UIFacilityWeaponSeletePopup::Place(int64_t uid) {
  if (State() == eSelectState::ARMORY) return Keep(uid);
  FacilityJob(Facilitydata()).StartItemJob(uid, 1, {this, &UIFacilityWeaponSeletePopup::OnClickClose});
}

// The armory keeps one of each kind. Its own weapon is taken out.
void UIFacilityWeaponSeletePopup::Keep(int64_t uid) {
  const auto weapon = account().GetWeaponData(uid), kept = account().GetWeaponData(armoryWeaponUID_);
  // If the place holds a weapon of table row 7, another of row 7 may replace it, as the old one
  // leaves. One of row 9 is refused while the armory has a row 9.
  const bool isExchangedForItsKind = weapon && kept && weapon->TableID == kept->TableID;
  if (weapon && !isExchangedForItsKind && GameSupport::GetEquipWeaponDepotTableID(weapon->TableID))
    return MessageToastPopup::Show(eTEXTID::SAME_WEAPON_TWICE);
  Send_ReqApplySlotInWpnDepot(armoryWeaponUID_, uid,
                              {this, &UIFacilityWeaponSeletePopup::OnNet_AckApplySlotInWpnDepot});
}

void UIFacilityWeaponSeletePopup::OnNet_AckApplySlotInWpnDepot(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure the popup stays open with its list, and the armory isn't redrawn.
  if (result != 0) return;
  LobbyUIManager::Instance()->Renewal("ArmoryPopup");
  OnClickClose();
}
