/*
 * Runs the editing of one posed figure: taps in the room arrive through onFrame, and buttons,
 * sliders and keys through their own handlers, and nearly all end in a call on the
 * FigureRoomScene. Sliders and held keys share one path, in which Step moves a slider and Turn
 * passes on the change since the last value in applied_. The action list is drawn from actions_,
 * which GetActions must refill whenever the figure or aniType_ changes. The scene is looked up
 * anew in each step and may have no posed figure, so handlers ask editedRoom() first.
 */
#include "lobby/room/UIFigureRoomEditModePanel.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "lobby/room/UIFigureRoomAniListSlot.h"
#include "lobby/room/room_ways.h"
#include "lobby/shell/LobbyUIManager.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFigureRoomEditModePanel)
SCREEN_LAYOUT(UIFigureRoomEditModePanel, {.scenes = {"Lobby"},
                                          .values = {{"Type", "Panel"}},
                                          .rows = {{"listAni", "UIFigureRoomAniListSlot"}}})

using eKeyKind = BaseCustomInput::eKeyKind;

// Somebody is posed; the panel isn't open otherwise.
static FigureRoomScene* editedRoom() {
  FigureRoomScene* scene = FigureRoomScene::Instance();
  return scene && scene->SelectedFigureInfo && scene->SelectedFigureInfo->figure ? scene : nullptr;
}
// Dereferences editedRoom() without a check, so call it only after editedRoom() was found not to
// be null.
static FigureData& posed() { return editedRoom()->SelectedFigureInfo->data; }

void UIFigureRoomEditModePanel::onCreated() {
  Super::onCreated();
  tabAni->EventCallBack = {this, &UIFigureRoomEditModePanel::OnTabAni};
  listAni->EventGetItemCount = {this, &UIFigureRoomEditModePanel::ActionCount};
  listAni->EventUpdate = {this, &UIFigureRoomEditModePanel::UpdateAniSlot};
  // There is no view to return to until OnBtnSaveCamera has kept one.
  setActive(BtnLoadCamera, false);
}

void UIFigureRoomEditModePanel::onShown() {
  InitComponent();
  Super::onShown();
}

void UIFigureRoomEditModePanel::InitComponent() {
  if (!editedRoom()) return;
  aniType_ = eAniType::Expression;
  SelectedJoinHoldSlot = nullptr;
  // Only a figure of the costume kind is offered faces and motions.
  tabAni->object()->setActive(posed().Kind() == eContentsPosKind::COSTUME);
  DisableAniUIs();
  ShowRotateSlideBar(true);
}

void UIFigureRoomEditModePanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!editedRoom()) return;
  GetActions();
  // actions_ was just refilled, so a list that is open must redraw its rows from the new pointers.
  if (listAni->object()->activeSelf()) listAni->RefreshNotMove();
  ShowClothes();
}

// --- What the player takes hold of in the room

void UIFigureRoomEditModePanel::onFrame() {
  if (!editedRoom()) return;
  Utility::SetActive(kTools, !LobbyUIManager::Instance()->IsActiveUI("BuyRoomPopup"));
  if (IsRoomTapped()) Follow(editedRoom()->Take());
  // The room is asked for again, since handling the tap can change what is selected.
  if (editedRoom()) TurnByKeys();
}

// Sorts a tap by what it took hold of. The steps aren't exclusive: OtherFigure passes the first
// ones by and rebuilds the panel for the new figure, while Other also puts the sliders back in the
// middle.
void UIFigureRoomEditModePanel::Follow(FigureRoomScene::eTaken taken) {
  using enum FigureRoomScene::eTaken;
  if (taken == Nothing || editedRoom()->SelectedLight) DisableAniUIs();
  // A bone that was selected already brings the sliders back with their values kept; anything else
  // taken again only gets its rings, and only if the sliders are closed.
  if (taken == Other || (taken == Same && editedRoom()->SelectedBone))
    ShowRotateSlideBar(taken == Other);
  else if (taken == Same)
    editedRoom()->ShowRotAxis(!areSlidersOpen_);
  if (taken != OtherFigure) return;
  InitComponent();
  Renewal();
}

// --- Turning

Slider* UIFigureRoomEditModePanel::SliderOf(size_t axis) const {
  return axis == 0 ? SliderXRotate : axis == 1 ? SliderYRotate : SliderZRotate;
}

void UIFigureRoomEditModePanel::ShowRotateSlideBar(bool resetSliderValue) {
  if (resetSliderValue) OnBtnRotate();
  // OnBtnOpenSlider toggles, so the flag is cleared first to make sure that the sliders end up
  // open, whatever their state was.
  areSlidersOpen_ = false;
  OnBtnOpenSlider();
  setActive(BtnRotate, false);
  setActive(BtnCloseRotate, false);
}

void UIFigureRoomEditModePanel::OnBtnRotate() {
  constexpr float kMiddle = 0.5f;
  setActive(BtnRotate, false);
  Utility::SetActive(RotateSliderObject, true);
  // The remembered values move to the middle along with the sliders. Otherwise the next Turn would
  // count the jump back, say from 0.8 to 0.5, as a turn of -0.3.
  applied_.fill(kMiddle);
  for (size_t axis = 0; axis < applied_.size(); ++axis) SliderOf(axis)->set(kMiddle, false);
  if (editedRoom()) editedRoom()->ShowRotAxis(true);
}

void UIFigureRoomEditModePanel::OnBtnOpenSlider() {
  areSlidersOpen_ = !areSlidersOpen_;
  TweenPositionSlider->object()->setActive(true);
  TweenPositionSlider->play(areSlidersOpen_);
  // Rings show exactly when the sliders don't, which overrides the rings that OnBtnRotate has just
  // turned on when both run in a row.
  if (editedRoom()) editedRoom()->ShowRotAxis(!areSlidersOpen_);
}

void UIFigureRoomEditModePanel::CloseRotateMode() {
  setActive(BtnRotate, true);
  setActive(BtnCloseRotate, false);
  Utility::SetActive(RotateSliderObject, false);
  TweenPositionSlider->rewind();
  areSlidersOpen_ = false;
}

// Sliders hold a position but the scene wants a change, so the last value is swapped out and
// subtracted. Moving from 0.5 to 0.75 turns the selection by 0.25, a quarter turn, and a second
// call with the same value turns it by 0.
void UIFigureRoomEditModePanel::Turn(size_t axis) {
  constexpr std::array kAxes{RotateAxis::eType::X, RotateAxis::eType::Y, RotateAxis::eType::Z};
  const float value = SliderOf(axis)->value(), before = std::exchange(applied_[axis], value);
  if (editedRoom()) editedRoom()->RotateSelected(kAxes[axis], value - before);
}

// Moves the slider only; the figure follows when the slider reports its change to Turn. One step
// of 0.01 is 3.6 degrees.
void UIFigureRoomEditModePanel::Step(size_t axis, int32_t direction) {
  Slider& slider = *SliderOf(axis);
  slider.set(slider.value() + static_cast<float>(direction) * SLIDER_VALUE_INTERVAL_BY_BTN);
}

// Held, one of three keys lets up and down turn the figure.
void UIFigureRoomEditModePanel::TurnByKeys() {
  BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  if (!input) return;
  // Released at the start of each frame, before the early returns, so the cursor doesn't stay
  // locked once the keys are let go.
  input->LockCursor = false;
  const float way = input->GetYAxis();
  if (way == 0 || input->IsOverUI()) return;
  constexpr std::array kKeys{eKeyKind::FigureRotX, eKeyKind::FigureRotY, eKeyKind::FigureRotZ};
  // The first key held wins, in the order X, Y, Z. Its place in kKeys is also the axis number that
  // Step takes, so the two orders must agree.
  const auto key = std::ranges::find_if(kKeys, [&](eKeyKind kind) { return input->GetButton(kind); });
  if (key == kKeys.end()) return;
  input->LockCursor = true;
  Step(static_cast<size_t>(key - kKeys.begin()), way > 0 ? -1 : 1);
}

// --- The view and the pose

void UIFigureRoomEditModePanel::OnBtnSaveCamera() {
  if (!editedRoom() || !editedRoom()->RoomCamera) return;
  const SceneObject& camera = *editedRoom()->RoomCamera->object();
  // Place and rotation are copied in world space. Nothing in the panel clears them, so the view
  // can still be loaded after another figure is selected.
  view_ = {camera.worldPosition(), camera.worldRotation()};
  setActive(BtnLoadCamera, true);
}
void UIFigureRoomEditModePanel::OnBtnLoadCamera() {
  if (!view_ || !editedRoom() || !editedRoom()->RoomCamera) return;
  SceneObject& camera = *editedRoom()->RoomCamera->object();
  camera.setWorldPosition(view_->place);
  camera.setWorldRotation(view_->rotation);
}

void UIFigureRoomEditModePanel::OnBtnSave() {
  if (editedRoom()) editedRoom()->SaveSelectedFigureJoints();
}
void UIFigureRoomEditModePanel::OnBtnLoad() {
  if (editedRoom()) editedRoom()->LoadSelectedFigureJoints();
}

void UIFigureRoomEditModePanel::OnBtnReset() {
  if (!editedRoom()) return;
  editedRoom()->ResetSelectedFigure();
  DisableAniUIs();
  // The sliders' old values no longer describe the pose after a reset, so they start from the
  // middle again.
  ShowRotateSlideBar(true);
}

void UIFigureRoomEditModePanel::OnBtnScreenShot() {
  DisableAniUIs();
  if (editedRoom()) editedRoom()->ScreenShot();
}

// --- Faces and motions

void UIFigureRoomEditModePanel::DisableAniUIs() {
  tabAni->DisableTab();
  listAni->object()->setActive(false);
}

// Collects pointers to the table rows that fit the figure's character and the chosen tab. Types in
// the table count from 1 and eAniType from 0, so Motion (1) matches Type 2. A figure without table
// data gets an empty list. Needs a posed figure.
void UIFigureRoomEditModePanel::GetActions() {
  actions_.clear();
  const auto* figure = posed().tableData;
  for (const auto& action : Rows().RoomActions)
    if (figure && action.CharacterID == figure->CharacterID && action.Type == toNumber(aniType_) + 1)
      actions_.push_back(&action);
}

bool UIFigureRoomEditModePanel::OnTabAni(int32_t select, SelectEvent) {
  // A figure that the player doesn't own can't be given an action, so the tab is refused and the
  // list stays as it was.
  if (!editedRoom() || !account().HasFigure(posed().tableId)) return false;
  aniType_ = static_cast<eAniType>(select);
  GetActions();
  listAni->object()->setActive(true);
  listAni->UpdateList();
  return true;
}

void UIFigureRoomEditModePanel::UpdateAniSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIFigureRoomAniListSlot>();
  if (!slot || index < 0 || index >= ActionCount()) return;
  // Must come before UpdateSlot, which looks up this panel through ParentGO to tell whether the
  // action is the current one.
  slot->ParentGO = object();
  slot->UpdateSlot(*actions_[static_cast<size_t>(index)]);
}

int32_t UIFigureRoomEditModePanel::CurrentAction() const {
  return editedRoom() ? posed().actionData.tableId : 0;
}

void UIFigureRoomEditModePanel::ChangeAction(int32_t action) {
  if (!editedRoom()) return;
  editedRoom()->ChangeAction(action);
  // The mark of the current action is set when a row is updated, so the rows are redrawn without
  // scrolling the list.
  listAni->RefreshNotMove();
}

// --- Clothes

static bool has(const FigureData& figure, eCostumeStateFlag part) {
  // The enumerator is a bit's position and not a mask: for position 2 and flags 5 (binary 101), 5
  // >> 2 is 1, so the bit is set.
  return (figure.CostumeStateFlag >> toNumber(part) & 1) != 0;
}

void UIFigureRoomEditModePanel::ShowClothes() {
  const PosableFigure::Choices choices = editedRoom()->SelectedFigureInfo->figure->GetAttachObjectsInfo();
  const FigureData& figure = posed();
  setActive(BtnHair, choices.HasHair);
  setActive(BtnAccessory, choices.HasAccessory);
  setActive(BtnOtherParts, choices.HasOtherParts);
  setActive(BtnColor, choices.HasColor);
  // The bits don't all mean the same: a set bit puts out the hair and first attachment sprites,
  // but lights the one of the second attachment.
  setActive(SprHairOn, !has(figure, eCostumeStateFlag::CSF_HAIR));
  setActive(SprAccessoryOn, !has(figure, eCostumeStateFlag::CSF_ATTACH_1));
  setActive(SprOtherPartsOn, has(figure, eCostumeStateFlag::CSF_ATTACH_2));
  FLocalizeString::SetLabel(LbColorCount, toText(figure.CostumeColor + 1));
  // With dye in use, the last colour is the dyed one: of 4 colours, numbered 0 to 3, that is
  // number 3, which the label shows as 4.
  const bool isDyed = choices.UseDye && figure.CostumeColor >= choices.ColorCount - 1;
  setActive(SprColorIcon, !isDyed);
  Utility::SetActive(DyeObj, isDyed);
  if (GridCostume) GridCostume->reposition();
}

// Flips one part and keeps the other two. The comparison works as an exclusive or: the changed
// part gets its bit only if it was clear, the others only if theirs was set. Bits outside these
// three are dropped, because flags starts from 0.
void UIFigureRoomEditModePanel::Dress(eCostumeStateFlag changed) {
  using enum eCostumeStateFlag;
  if (!editedRoom()) return;
  int32_t flags = 0;
  for (const eCostumeStateFlag part : {CSF_HAIR, CSF_ATTACH_1, CSF_ATTACH_2})
    if (has(posed(), part) != (part == changed)) flags |= 1 << toNumber(part);
  editedRoom()->SetCostumeBody(posed().CostumeColor, flags);
  ShowClothes();
}

void UIFigureRoomEditModePanel::OnBtnColor() {
  if (!editedRoom()) return;
  const int32_t count = editedRoom()->SelectedFigureInfo->figure->GetAttachObjectsInfo().ColorCount;
  const int32_t next = posed().CostumeColor + 1;
  // Wraps round after the last colour: with 3 colours, 0, 1 and 2 are followed by 0. The clothing
  // flags are handed over unchanged, as the call sets both at once.
  editedRoom()->SetCostumeBody(next < count ? next : 0, posed().CostumeStateFlag);
  ShowClothes();
}

// --- Leaving

void UIFigureRoomEditModePanel::GoBack(bool isHome) {
  // Editing ends before the screen changes, while the scene can still be reached; without a scene
  // the player leaves all the same.
  if (FigureRoomScene* scene = FigureRoomScene::Instance()) scene->EndEditMode();
  RoomWays::Furnish(isHome);
}
