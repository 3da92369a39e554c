/*
 * Lets the player save, load and delete rooms in slots on the device. Renewal fills the slots and
 * gives each the panel's object, through which a tapped slot finds its way to SelectSlot. That
 * sets m_curSlot, on which the buttons and, after the popup, the methods that do the work rely. A
 * slot's index joins the room in LocalRooms to its picture file. Saving and clearing end in
 * Renewal, which drops the selection.
 */
#include "lobby/room/UIFigureRoomSaveLoadPanel.h"

#include <filesystem>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/time/clock.h"
#include "engine/ui/grid.h"
#include "lobby/LobbyView.h"
#include "lobby/room/local_rooms.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/time_texts.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFigureRoomSaveListSlot)
REGISTER_CLASS(UIFigureRoomSaveLoadPanel)
SCREEN_LAYOUT(UIFigureRoomSaveLoadPanel, {.scenes = {"Lobby"},
                                          .values = {{"Type", "Panel"}},
                                          .counts = {{"m_arrSavedSlot", 6}},
                                          .clips = {{2, {}}, {3, {}}}})

namespace fs = std::filesystem;

// --- A slot

// When the file was written, by the device's clock; none for a missing one.
static DateTime dayOf(const std::string& file) {
  // The file clock may count from another epoch than the device's, so only the file's age is taken
  // from it: one written 90 seconds ago gives the local time now less 90 seconds.
  std::error_code error;
  const auto written = fs::last_write_time(file, error);
  if (error) return {};
  const std::chrono::duration<double> age = fs::file_time_type::clock::now() - written;
  return clock::localNow() - TimeSpan::fromSeconds(age.count());
}

void UIFigureRoomSaveListSlot::UpdateFigureRoomSlot(int32_t slot) {
  constexpr int32_t kRoom = 1230;
  index = slot;
  Select(false);
  FLocalizeString::SetLabel(lbName, kRoom, slot + 1);
  const std::string file = FigureRoomScene::ScreenShotFile(slot);
  ShowPicture(Texture::fromFile(file));
  const DateTime day = dayOf(file);
  setActive(lbSavedDay, !day.isNone());
  FLocalizeString::SetLabel(lbSavedDay, GameSupport::GetDateString(day));
}

// The slot owns the texture it shows, so the old one is destroyed before the new one replaces it.
// Without a widget nobody would hold the new picture, so it goes at once. Null empties the slot.
void UIFigureRoomSaveListSlot::ShowPicture(Texture* picture) {
  if (!texSavedPicture) return destroy(picture);
  destroy(texSavedPicture->texture());
  texSavedPicture->setTexture(picture);
  setActive(texSavedPicture, picture != nullptr);
}

void UIFigureRoomSaveListSlot::onHidden() { ShowPicture(nullptr); }

void UIFigureRoomSaveListSlot::OnBtnClick() {
  if (auto* panel = ParentGO ? ParentGO->get<UIFigureRoomSaveLoadPanel>() : nullptr) panel->SelectSlot(*this);
}

// --- The panel

void UIFigureRoomSaveLoadPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  ResetBottomUI();
  for (size_t i = 0; i < m_arrSavedSlot.size(); ++i) {
    m_arrSavedSlot[i]->ParentGO = object();
    m_arrSavedSlot[i]->UpdateFigureRoomSlot(static_cast<int32_t>(i));
  }
}

void UIFigureRoomSaveLoadPanel::onHidden() {
  Super::onHidden();
  m_curSlot = nullptr;
  // Set directly, not through RaiseBar, so no lowering is played on a hidden panel.
  m_isBottomUI = false;
}

void UIFigureRoomSaveLoadPanel::ResetBottomUI() {
  m_curSlot = nullptr;
  RaiseBar(false);
}

void UIFigureRoomSaveLoadPanel::RaiseBar(bool isRaised) {
  constexpr int32_t kRaise = 2, kLower = 3;
  // The clip plays only when the state changes, so ResetBottomUI can run at each Renewal without
  // lowering a bar that is down already.
  if (std::exchange(m_isBottomUI, isRaised) != isRaised) PlayAnimtion(isRaised ? kRaise : kLower);
}

void UIFigureRoomSaveLoadPanel::SelectSlot(UIFigureRoomSaveListSlot& slot) {
  if (m_curSlot) m_curSlot->Select(false);
  // The old mark is off by now, so a second tap on the same slot only has to drop the selection.
  if (m_curSlot == &slot) return ResetBottomUI();
  m_curSlot = &slot;
  slot.Select(true);
  RaiseBar(true);
  const bool isUsed = LocalRooms::Has(slot.index);
  Utility::SetActive(goSaveBtn, true);
  Utility::SetActive(goLoadBtn, isUsed);
  Utility::SetActive(goDeleteBtn, isUsed);
  const SceneObject* buttons = goSaveBtn ? goSaveBtn->parent() : nullptr;
  if (Grid* grid = buttons ? buttons->get<Grid>() : nullptr) grid->reposition();
}

// The popup is answered later, so the methods passed as answers check m_curSlot once more.
void UIFigureRoomSaveLoadPanel::Ask(int32_t question, void (UIFigureRoomSaveLoadPanel::*answer)()) {
  if (m_curSlot)
    MessagePopup::CYN(eTEXTID::TITLE_NOTICE, question, eTEXTID::OK, eTEXTID::CANCEL, {this, answer});
}

void UIFigureRoomSaveLoadPanel::OnBtnSave() {
  constexpr int32_t kKeep = 1018168, kReplace = 1018169;
  const bool isUsed = m_curSlot && LocalRooms::Has(m_curSlot->index);
  Ask(isUsed ? kReplace : kKeep, &UIFigureRoomSaveLoadPanel::SaveRoom);
}
void UIFigureRoomSaveLoadPanel::OnBtnLoad() {
  constexpr int32_t kLeaveThisOne = 1018170;
  Ask(kLeaveThisOne, &UIFigureRoomSaveLoadPanel::LoadRoom);
}
void UIFigureRoomSaveLoadPanel::OnBtnClearSlot() {
  constexpr int32_t kClear = 1018164;
  if (m_curSlot)
    MessagePopup::Erase(eTEXTID::TITLE_NOTICE, eTEXTID::FOR_GOOD, kClear,
                        {this, &UIFigureRoomSaveLoadPanel::ClearRoomSlot});
}

void UIFigureRoomSaveLoadPanel::SaveRoom() {
  constexpr int32_t kNoSpace = 1018167;
  FigureRoomScene* room = FigureRoomScene::Instance();
  if (!room || !m_curSlot) return;
  const int32_t slot = m_curSlot->index;
  // The picture is taken only once the room is stored, so a failed save doesn't touch the slot's
  // picture.
  if (!LocalRooms::Save(slot, {room->RoomSlotData->TableID, room->SaveFigures()}))
    return MessageToastPopup::Show(kNoSpace);
  room->SaveScreenShot(slot);
  Renewal();
}

// The lobby opens the room anew, with what is in the account's edit buffers.
void UIFigureRoomSaveLoadPanel::LoadRoom() {
  constexpr int32_t kCannotBeOpened = 1018165;
  if (!m_curSlot) return;
  auto kept = LocalRooms::Load(m_curSlot->index);
  if (!kept) return MessageToastPopup::Show(kCannotBeOpened);
  // Only the figures are moved out of kept, so its theme can still be read for the last call.
  account().UseRoomDataMoveRoom(kept->theme);
  account().UseRoomThemeFigureList = std::move(kept->figures);
  LobbyView::Instance().ForceToRoom(kept->theme);
}

void UIFigureRoomSaveLoadPanel::ClearRoomSlot() {
  if (!m_curSlot) return;
  std::error_code ignored;  // a picture without its room is replaced by the next one
  // Both removals need the index, so they come before Renewal, which sets m_curSlot to null.
  LocalRooms::Erase(m_curSlot->index);
  fs::remove(FigureRoomScene::ScreenShotFile(m_curSlot->index), ignored);
  Renewal();
}

// --- Leaving

void UIFigureRoomSaveLoadPanel::OnBtnBack() {
  LobbyUIManager::Instance()->SetPanelType(ePANELTYPE::FIGUREROOM);
}

void UIFigureRoomSaveLoadPanel::GoBack(bool) {
  // With the bar up, going back only lowers it; the next one leaves the panel.
  if (m_isBottomUI)
    RaiseBar(false);
  else
    OnBtnBack();
}
