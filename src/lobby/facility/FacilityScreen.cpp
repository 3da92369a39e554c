/*
 * Shows the room that a facility belongs to: name, level, effect or lock, the ways to other rooms
 * and the way to an upgrade. Several facilities can share a parent, and level, rank and texts are
 * read from that head, found by Head. InitComponent picks the facility on opening; Renewal then
 * draws from the account's records, which it looks up each time, so it can be called whenever they
 * change.
 */
#include "lobby/facility/FacilityScreen.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/widgets/holders.h"
#include "core/widgets/label_places.h"
#include "lobby/facility/UIFacilityUpGradePopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/facility_times.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(FacilityScreen)

Shared<FacilityData> FacilityScreen::Facility() const {
  const auto facility = account().GetFacilityData(mFacilityId);
  // A record without its table row counts as none, so whoever gets one from here or from Head may
  // read TableData untested.
  return facility && facility->TableData ? facility : nullptr;
}

Shared<FacilityData> FacilityScreen::Head() const {
  const auto facility = Facility();
  const auto head = facility ? account().GetFacilityData(facility->TableData->ParentsID) : nullptr;
  // A facility whose parent cannot be found is its own head.
  return head && head->TableData ? head : facility;
}

bool FacilityScreen::IsBuilt() const {
  const auto head = Head();
  return head && head->Level > 0;
}

void FacilityScreen::onShown() {
  // Goes first, so that whatever the base class does on showing finds the new facility.
  InitComponent();
  Super::onShown();
}

void FacilityScreen::InitComponent() {
  // Without a value from UIValue the screen stays with the facility of the last time.
  mFacilityId = UIValue::Instance()->GetValue<EParamType::FacilityID>().value_or(mFacilityId);
  const auto head = Head();
  if (!head) return;
  // Both exchanges remember this opening for the next one. Room 2 seen at level 3 and opened again
  // at level 4 shows the effect; going on to room 5 does not, whatever its level. A level below 0
  // stands for nothing seen yet.
  const bool isSameRoom = std::exchange(shownHead_, head->TableID) == head->TableID;
  const int32_t before = std::exchange(_prevLv, head->Level);
  Utility::SetActive(kLevelUpEff, isSameRoom && before >= 0 && before != head->Level);
}

void FacilityScreen::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto head = Head();
  if (!head) return;
  const bool isBuilt = IsBuilt();
  FLocalizeString::SetLabel(kNameLabel, head->TableData->Name);
  FLocalizeString::SetLabel(kEffectDescLabel, head->TableData->Desc);
  if (isBuilt)
    FLocalizeString::SetLabel(kLevelLabel, eTEXTID::LEVEL_TEXT, head->Level);
  else
    FLocalizeString::SetLabel(kLevelLabel, "");
  PlaceBehind(kLevelLabel, kNameLabel);
  setActive(kUpgradeBtn, isBuilt && head->Level < head->TableData->MaxLevel);
  Utility::SetActive(kInfo, isBuilt);
  Utility::SetActive(kLock, !isBuilt);
  for (const Label* label : {kInfoEffectTitleLabel.get(), kInfoEffectDescLabel.get()})
    setActive(label, isBuilt);
  ShowEffect(GameSupport::GetFacilityEffectValue(*head));
  ShowWaysToRooms(*head);
  if (!isBuilt) ShowLock(*head);
}

void FacilityScreen::ShowEffect(int32_t value) {
  if (const auto head = Head()) FLocalizeString::SetLabel(kInfoEffectTitleLabel, head->TableData->EffectDesc);
  // Groups the thousands: 12500 reads 12,500.
  FLocalizeString::SetLabel(kInfoEffectDescLabel, "{0:#,##0}", value);
  PlaceBehind(kInfoEffectDescLabel, kInfoEffectTitleLabel);
}

void FacilityScreen::ShowLock(const FacilityData& head) {
  constexpr int32_t kFromRank = 210;
  const int32_t rank = head.TableData->FacilityOpenUserRank;
  // A room not built yet has two looks: from rank 10, say, level 9 sees the lock with the rank on
  // it, level 10 the button that opens the upgrade.
  const bool isAllowed = account().UserData->Level >= rank;
  setActive(kActiveBtn, isAllowed);
  setActive(kLockSpr, !isAllowed);
  setActive(kLockLevelLabel, !isAllowed);
  FLocalizeString::SetLabel(kLockLevelLabel, kFromRank, rank);
}

// --- The other rooms

void FacilityScreen::ShowWaysToRooms(const FacilityData& head) {
  for (const SceneObject* way : kFacilityBtns) {
    const FIndex* place = way ? way->get<FIndex>() : nullptr;
    // Indices start at 0 and table IDs at 1, so the button with index 2 is marked while room 3 is
    // shown.
    if (place) Utility::SetActive(way->find("dis"), place->kIndex + 1 == head.TableID);
  }
}

void FacilityScreen::OnClick_MoveFacility(int32_t idx) {
  const auto head = Head();
  const auto& all = account().FacilityList;
  // The index serves both as ID less one and as a place in FacilityList, so the two must agree:
  // place 2 has to hold facility 3.
  if (!head || head->TableID == idx + 1 || idx < 0 || idx >= std::ssize(all)) return;
  const auto* row = all[static_cast<size_t>(idx)]->TableData;
  if (row) LobbyUIManager::Instance()->ChangeFacility(row->EffectType);
}

// --- Building and improving

void FacilityScreen::OnClick_Upgrade() {
  constexpr int32_t kBusy = 3024;
  const auto head = Head();
  if (!head) return;
  if (head->Level >= head->TableData->MaxLevel) return MessageToastPopup::Show(eTEXTID::IS_HIGHEST_GRADE);
  // The level belongs to the head, so work in any facility under it blocks the upgrade. A job that
  // is over but not collected still counts, as its state is not WAIT yet.
  const bool isBusy = std::ranges::any_of(account().FacilityList, [&head](const auto& other) {
    return other->TableData && other->TableData->ParentsID == head->TableID &&
           other->Stats != toNumber(eFACILITYSTATS::WAIT);
  });
  if (isBusy) return MessageToastPopup::Show(kBusy);
  OpenUpgrade();
}

void FacilityScreen::OnClick_Active() {
  const auto head = Head();
  if (!head) return;
  const int32_t rank = head->TableData->FacilityOpenUserRank;
  // Tested again on the click, because the button shows the rank as it was at the last Renewal.
  if (account().UserData->Level < rank)
    return MessageToastPopup::Show(FLocalizeString::Instance()->GetText(eTEXTID::OPENS_LATER, rank));
  OpenUpgrade();
}

void FacilityScreen::OpenUpgrade() {
  auto* popup = LobbyUIManager::Instance()->GetUI<UIFacilityUpGradePopup>("FacilityUpGradePopup");
  if (!popup) return;
  // Hands over the screen's own facility, not its head, and does so before the popup is shown.
  popup->FacilityId = mFacilityId;
  popup->SetUIActive(true);
}
