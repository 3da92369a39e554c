// How players pose the figures of a room: they take hold of a ring, a bone, a figure or a light, and drag it.

#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"
#include "lobby/room/figure/FigureRoomScene.h"

static constexpr float kAside = 0.45f;  // how dark those are who aren't posed
static constexpr float kDegreesForPixel = 0.35f;

// --- Beginning and end

bool FigureRoomScene::SetEditMode(const FigureInfo& info) {
  // For a figure that isn't placed in this room the answer is false, and an edit under way goes on
  // untouched.
  if (std::ranges::find(ListFigureInfo, info) == ListFigureInfo.end() || !info->data.placement) return false;
  // Must come before SelectedFigureInfo changes, because it saves the pose into the data of the
  // figure that is still selected.
  EndEditMode();
  SelectedFigureInfo = info;
  ShowAids(true);
  SetEditType(eEditType::EditWaiting);
  return true;
}

// Does nothing when no edit is on, so calling it twice is fine. SelectedFigureInfo stays set
// afterwards; EditType tells whether an edit is on.
void FigureRoomScene::EndEditMode() {
  if (EditType == eEditType::None) return;
  SaveSelectedFigureJoints();
  Select(nullptr, nullptr);
  ShowAids(false);
  EditType = eEditType::None;
}

// Needs a SelectedFigureInfo. Pictures call it as well, in the middle of an edit, which is why a
// bone that is still selected gets its mark back here.
void FigureRoomScene::ShowAids(bool show) {
  SelectedFigureInfo->figure->ShowAllSelectObject(show);
  if (show && SelectedBone) SelectedBone->Show(EditableBone::eMark::TakenHandle);
  for (RoomLight* light : mListLightObj) light->Show(show);
  for (const FigureInfo& info : PlacedFigures())
    info->figure->SetColor(show && info != SelectedFigureInfo ? kAside : 1);
}

// The camera stands still while something is held, and else turns about the figure.
void FigureRoomScene::SetEditType(eEditType type) {
  EditType = type;
  if (!RoomCamera) return;
  if (type == eEditType::EditWaiting)
    RoomCamera->SetCameraType(LobbyCamera::eType::LookAtTarget, SelectedFigureInfo->figure->object(), false);
  else
    RoomCamera->SetCameraType(LobbyCamera::eType::FixedTarget, nullptr, false);
}

// --- Taking hold

SceneObject* FigureRoomScene::Touched(eLayer layer) const {
  BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  const Camera* camera = RoomCamera ? RoomCamera->camera.get() : nullptr;
  if (!input || !camera) return nullptr;
  const Vec3 eye = camera->object()->worldPosition();
  // A point under the finger, away from the eye, gives the ray its direction. The mask holds one
  // layer, so things of other layers don't stand in the way.
  const Vec3 to = camera->screenToWorld(Vec3(input->GetTouchPos().xy(), 1));
  const auto hit = physics::ray(eye, to - eye, physics::kEndless, Utility::bit(layer));
  return hit ? hit->collider->object() : nullptr;
}

FigureRoomScene::FigureInfo FigureRoomScene::GetPickingFigureInfo() const {
  const SceneObject* touched = Touched(eLayer::Figure);
  const auto* figure = touched ? touched->getInParents<PosableFigure>() : nullptr;
  for (const FigureInfo& info : ListFigureInfo)
    if (figure && info->figure == figure) return info;
  return nullptr;
}

// Handles go before figures and figures before lights, whichever is nearer to the eye. Rings are
// looked for in each of the layers.
FigureRoomScene::eTaken FigureRoomScene::Take() {
  if (EditType != eEditType::EditWaiting) return eTaken::Nothing;
  const auto take = [this](EditableBone* bone, RoomLight* light) {
    // Compared before Select replaces both. Two nulls stand for the figure itself, so touching it
    // again counts as Same, too.
    const bool isSame = bone == SelectedBone && light == SelectedLight;
    Select(bone, light);
    Hold(eEditType::Moving);
    return isSame ? eTaken::Same : eTaken::Other;
  };
  for (const eLayer layer : {eLayer::Pick, eLayer::Figure, eLayer::HitBox}) {
    const SceneObject* touched = Touched(layer);
    if (!touched) continue;
    if (auto* rings = touched->getInParents<RotateAxis>()) {
      rings->SelectAxis(touched);
      heldRings_ = rings;
      Hold(eEditType::Turning);
      return eTaken::Ring;
    }
    if (layer == eLayer::Pick) return take(touched->getInParents<EditableBone>(), nullptr);
    if (layer == eLayer::HitBox) return take(nullptr, touched->getInParents<RoomLight>());
    const FigureInfo info = GetPickingFigureInfo();
    if (info == SelectedFigureInfo) return take(nullptr, nullptr);
    // This touch only selects the other figure: SetEditMode leaves EditWaiting, so dragging it
    // takes another touch. If it refuses, the lights are tried next.
    if (SetEditMode(info)) return eTaken::OtherFigure;
  }
  return eTaken::Nothing;
}

void FigureRoomScene::Select(EditableBone* bone, RoomLight* light) {
  // The rings belong to the old selection and must go before the fields change, since ShowRotAxis
  // finds its target through them.
  ShowRotAxis(false);
  if (SelectedBone) SelectedBone->Show(EditableBone::eMark::Handle);
  if (SelectedLight) SelectedLight->Select(false);
  SelectedBone = bone;
  SelectedLight = light;
  if (bone) bone->Show(EditableBone::eMark::TakenHandle);
  if (light) light->Select(true);
}

SceneObject* FigureRoomScene::Selected() const {
  if (SelectedLight) return SelectedLight->object();
  if (SelectedBone) return SelectedBone->object();
  return SelectedFigureInfo && SelectedFigureInfo->figure ? SelectedFigureInfo->figure->object() : nullptr;
}

void FigureRoomScene::ShowRotAxis(bool show) {
  if (SelectedLight)
    SelectedLight->ShowRotAxis(show);
  else if (SelectedBone)
    SelectedBone->Show(show ? EditableBone::eMark::Rings : EditableBone::eMark::TakenHandle);
  else if (SelectedFigureInfo)
    SelectedFigureInfo->figure->ShowBodyRotateAxis(show);
}

// --- Moving and turning it

void FigureRoomScene::Hold(eEditType how) {
  const Vec3 touch = AppMgr::Instance()->CustomInput->GetTouchPos();
  // The depth of the held thing goes with the touch, so that Drag turns pixels into distances at
  // that depth. Take comes here after a hit, which Touched can't give without input and camera.
  heldAt_ = Vec3(touch.xy(), RoomCamera->camera->worldToScreen(Selected()->worldPosition()).z);
  SetEditType(how);
}

void FigureRoomScene::onFrame() {
  if (EditType != eEditType::Moving && EditType != eEditType::Turning) return;
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  // Letting go ends the drag but keeps the selection, and the camera may turn about the figure
  // again.
  if (!input || !input->GetButton(BaseCustomInput::eKeyKind::Select))
    return SetEditType(eEditType::EditWaiting);
  Drag();
}

void FigureRoomScene::onLateFrame() {
  if (EditType != eEditType::None && RoomCamera)
    SelectedFigureInfo->figure->UpdateSelectObj(*RoomCamera->object());
}

static void turn(SceneObject& thing, const Vec3& ownAxis, float degrees) {
  // Multiplied on the right, the turn is about the thing's own axis as it stands now; on the left
  // it would be about its parent's.
  thing.setRotation(thing.rotation() * Quat::angleAxis(degrees, ownAxis));
}

// As one moves a puppet's arm by its hand.
static void swing(SceneObject& joint, const Vec3& from, const Vec3& to) {
  const Vec3 place = joint.worldPosition();
  const Vec3 before = normalized(from - place), now = normalized(to - place);
  // The cross product is the axis, its length the sine and the dot product the cosine: from (1, 0,
  // 0) to (0, 1, 0) gives atan2(1, 0), 90 degrees. Directions in one line give no axis, and the
  // joint stays.
  const Vec3 axis = cross(before, now);
  if (length(axis) > 0)
    joint.turnAround(place, normalized(axis), std::atan2(length(axis), dot(before, now)) * 180 / kPi);
}

void FigureRoomScene::Drag() {
  const Vec3 now(AppMgr::Instance()->CustomInput->GetTouchPos().xy(), heldAt_.z);
  const Vec3 before = std::exchange(heldAt_, now);
  SceneObject* thing = Selected();
  if (!thing || now == before) return;
  if (EditType == eEditType::Turning) {
    // A step of (100, 20) pixels turns the thing by 120 * 0.35 = 42 degrees.
    const Vec3 way = now - before;
    if (heldRings_)
      turn(*thing, RotateAxis::AxisOf(heldRings_->CurrentType), (way.x + way.y) * kDegreesForPixel);
    return;
  }
  const Camera& camera = *RoomCamera->camera;
  const Vec3 from = camera.screenToWorld(before), to = camera.screenToWorld(now);
  // Adding the step keeps the distance between finger and thing. A bone isn't moved itself: its
  // parent joint swings after the finger, and a bone without Parent stays.
  if (SelectedLight || !SelectedBone)
    thing->setWorldPosition(thing->worldPosition() + to - from);
  else if (SelectedBone->Parent)
    swing(*SelectedBone->Parent->object(), from, to);
}

void FigureRoomScene::RotateSelected(RotateAxis::eType slider, float turns) {
  SceneObject* thing = Selected();
  if (!thing) return;
  Vec3 axis = RotateAxis::AxisOf(slider);
  if (!SelectedLight && !SelectedBone)
    std::swap(axis.x, axis.y);  // figures mostly turn by the slider in the middle
  // Added to the present rotation: 0.25 turns give 90 degrees, or -90 on the Y slider. The sign
  // goes by the slider, even where the axis was swapped.
  turn(*thing, axis, slider == RotateAxis::eType::Y ? -360 * turns : 360 * turns);
}

// --- What else is done to the figure

void FigureRoomScene::SaveSelectedFigureJoints() {
  if (SelectedFigureInfo) SelectedFigureInfo->figure->Save(SelectedFigureInfo->data.saveData);
}
void FigureRoomScene::LoadSelectedFigureJoints() {
  if (SelectedFigureInfo) SelectedFigureInfo->figure->Load(SelectedFigureInfo->data.saveData);
}

// More than the figure goes back: the camera and the lights of the room do, too.
void FigureRoomScene::ResetSelectedFigure() {
  if (!SelectedFigureInfo) return;
  Select(nullptr, nullptr);
  Reset(*SelectedFigureInfo);
  SelectedFigureInfo->figure->object()->setWorldPosition(FreePlace(*SelectedFigureInfo));
  ResetRoomCamera();
  for (RoomLight* light : mListLightObj) light->Reset();
}

void FigureRoomScene::ChangeAction(int32_t tableId) {
  constexpr int32_t kMotion = 2;
  if (!SelectedFigureInfo) return;
  const auto* action = Rows().FindRoomAction(tableId);
  // A motion poses the bones and leaves the action in the data as it was. Anything else, an id
  // without a row included, is recorded and handed to the face.
  if (action && action->Type == kMotion) return SelectedFigureInfo->figure->StrikePose(action->Action);
  SelectedFigureInfo->data.ChangeFigureActionData(tableId);
  SelectedFigureInfo->figure->PlayFigureFaceAni(action);
}

void FigureRoomScene::SetCostumeBody(int32_t colorIndex, int32_t flag) {
  if (!SelectedFigureInfo) return;
  SelectedFigureInfo->data.CostumeColor = colorIndex;
  SelectedFigureInfo->data.CostumeStateFlag = flag;
  SelectedFigureInfo->figure->SetCostumeBody(colorIndex, flag);
}
