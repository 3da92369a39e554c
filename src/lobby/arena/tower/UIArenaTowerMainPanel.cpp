/*
 * Draws the tower as a list with the highest floor on top and leads the player to the next floor
 * to win. A floor's state follows from account().TowerClearID alone, so nothing about progress is
 * stored here. Renewal rebuilds the rows, scrolls to the current floor and redraws the team.
 * Entering a floor and asking after friends both leave a floor number in UIValue before the next
 * screen opens.
 */
#include "lobby/arena/tower/UIArenaTowerMainPanel.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaTowerListSlot)
REGISTER_CLASS(UIArenaTowerMainPanel)
SCREEN_LAYOUT(UIArenaTowerMainPanel, {.scenes = {"Lobby"},
                                      .values = {{"Type", "Panel"}},
                                      .rows = {{"kArenaTowerList", "UIArenaTowerListSlot"}}})

// --- A floor

void UIArenaTowerListSlot::TowerFloor::Show(const GameTable::ArenaTower::Param* floor, eState state,
                                            SceneObject* row) const {
  // A null floor switches off every part of the window, so nothing of an earlier floor stays
  // visible when the row is drawn again.
  const bool isThere = floor != nullptr;
  const bool isLocked = isThere && state == eState::LOCK, isNext = isThere && state == eState::UNLOCK;
  const bool isCleared = isThere && state == eState::CLEAR;
  // A cleared floor shows both backgrounds but neither name plate, and kCompleteObj marks it. A
  // locked floor has the lock background with the disabled plate, the next one the unlocked
  // background with the enabled plate.
  const std::pair<SceneObject*, bool> parts[] = {{kFirendObj, isThere},
                                                 {kBossSpr, isThere && floor->Type == 1},
                                                 {kFloorLockBGSpr, isLocked || isCleared},
                                                 {kFloorNameDisableSpr, isLocked},
                                                 {kLockObj, isLocked},
                                                 {kFloorUnLockBGSpr, isNext || isCleared},
                                                 {kFloorNameEnableSpr, isNext},
                                                 {kSelectObj, isNext},
                                                 {kCompleteObj, isCleared}};
  for (const auto& [part, isShown] : parts) Utility::SetActive(part, isShown);
  setActive(kFloorNameLbl, isThere);
  setActive(kItemSlot, isThere);
  if (!isThere) return;
  FLocalizeString::SetLabel(kFloorNameLbl, "F{0}", floor->ID);
  if (!kItemSlot) return;
  kItemSlot->ParentGO = row;
  kItemSlot->UpdateSlot(floor);
}

void UIArenaTowerListSlot::UpdateSlot(int32_t index, int32_t floor) {
  const auto* row = Rows().FindArenaTower(floor);
  const int32_t cleared = account().TowerClearID;
  // With TowerClearID 4, floors 1 to 4 are cleared, 5 is the one to win, and 6 and above are
  // locked.
  const eState state = floor <= cleared       ? eState::CLEAR
                       : floor == cleared + 1 ? eState::UNLOCK
                                              : eState::LOCK;
  // Odd floors use the left window and even ones the right, so the tower winds upwards. The other
  // window is given a null floor, which empties it.
  const bool isLeft = floor % 2 != 0;
  floor_ = row ? floor : 0;
  kTowerLeft.Show(isLeft ? row : nullptr, state, object());
  kTowerRight.Show(isLeft ? nullptr : row, state, object());
  // A cleared floor 3 picks sprite 0 + 1 = 1, an open floor 4 picks 2 + 0 = 2. Only that sprite
  // shows, and none in the top row (index 0), as no floor follows above it.
  const size_t stairs = (isLeft ? 0 : 2) + (state == eState::CLEAR ? 1 : 0);
  for (size_t i = 0; i < kStairSprs.size(); ++i)
    Utility::SetActive(kStairSprs[i], row && index > 0 && i == stairs);
}

void UIArenaTowerListSlot::OnClick_FriendInfo() {
  if (account().CommunityData->FriendList.empty()) return MessageToastPopup::Show(eTEXTID::NO_FRIENDS);
  UIValue::Instance()->SetValue<EParamType::ArenaTowerChoiceStage>(floor_);
  lobby_panels::ShowPopup("FriendTooltipPopup");
}

// --- The tower

void UIArenaTowerMainPanel::onCreated() {
  Super::onCreated();
  if (!kArenaTowerList) return;
  kArenaTowerList->EventUpdate = {this, &UIArenaTowerMainPanel::UpdateListSlot};
  kArenaTowerList->EventGetItemCount = {this, &UIArenaTowerMainPanel::Count};
  kArenaTowerList->InitBottomFixing();
}

void UIArenaTowerMainPanel::OnUIOpen() {
  Super::OnUIOpen();
  if (const LobbyUIManager* lobby = LobbyUIManager::Instance()) Utility::SetActive(lobby->kBlackScene, false);
}

// The next one to win; the last one when all are.
static int32_t currentFloor(int32_t floors) { return std::min(account().TowerClearID + 1, floors); }

// The highest floor comes first, as towers stand.
void UIArenaTowerMainPanel::UpdateListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIArenaTowerListSlot>();
  if (!slot) return;
  slot->ParentGO = object();
  // With 50 floors, index 0 is floor 50 and index 49 is floor 1. Rows are counted by table size
  // but looked up by ID, so the IDs have to run from 1 without gaps.
  slot->UpdateSlot(index, FloorCount() - index);
}

void UIArenaTowerMainPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (kArenaTowerList) {
    const int32_t floors = FloorCount();
    kArenaTowerList->UpdateList();
    // The top floor is row 0, so the current floor's row is the count minus its number: with 50
    // floors and 9 cleared, 50 - 10 = 40. The cap at floors - 2 makes floor 1, in row 49, focus
    // row 48 instead.
    kArenaTowerList->SetFocus(std::min(floors - currentFloor(floors), floors - 2), true, 0.5f);
  }
  if (kUserSlot) kUserSlot->Update_TowerMainPanel(eCharSelectFlag::ARENATOWER);
}

void UIArenaTowerMainPanel::OnBtnEnter() {
  constexpr int32_t kClosed = 101033, kAllWon = 3235;
  const auto& floors = Rows().ArenaTowers.rows();
  if (floors.empty()) return MessagePopup::OK(eTEXTID::TITLE_NOTICE, kClosed);
  // The last row's ID is taken as the top floor, so the table has to be sorted by ID. The empty
  // table is ruled out first, because back() needs a row.
  if (account().TowerClearID >= floors.back().ID) return MessagePopup::OK(eTEXTID::TITLE_NOTICE, kAllWon);
  // Set before the panel is shown, because the stage panel's Renewal reads its floor from here.
  UIValue::Instance()->SetValue<EParamType::ArenaTowerChoiceStage>(currentFloor(FloorCount()));
  lobby_panels::Show(ePANELTYPE::ARENATOWER_STAGE);
}
