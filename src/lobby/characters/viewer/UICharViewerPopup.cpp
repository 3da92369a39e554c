/*
 * Takes a picture widget away from the screen that shows it, hangs it under this popup at a larger
 * size, and steers the camera and the model behind it. Borrow notes in before_ how everything
 * stood and in stage_ what a drag acts on; the openers adjust the camera after that and show the
 * popup. While before_.picture is set, a picture is on loan and further openings are refused.
 * Input counts once ActionFlagDelay has set isOpen_, and GiveBack ends the loan, from OnClickClose
 * or else from onHidden. Motions go from the table rows through the list into slots, whose clicks
 * come back to PlayAnimation.
 */
#include "lobby/characters/viewer/UICharViewerPopup.h"

#include <algorithm>

#include "battle/unit/AniEvent.h"
#include "core/AppMgr.h"
#include "core/FLocalizeAtlas.h"
#include "core/FLocalizeString.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "engine/ui/pointer.h"
#include "engine/ui/tween.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/inventory/RenderTargetWeapon.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharViewerPopup)
REGISTER_CLASS(UICharViewerListSlot)
SCREEN_LAYOUT(UICharViewerPopup, {.scenes = {"Lobby"},
                                  .values = {{"Type", "Popup"}},
                                  .rows = {{"kScrollList", "UICharViewerListSlot"}}})

namespace {

constexpr float kTween = 0.4f;  // seconds
constexpr int32_t kPictureSize = 1024;
// Where a character's camera starts. Move changes x and y within limits that contain this point,
// while z stays as it is, because zooming alters the camera's size and not its distance.
constexpr Vec3 kCameraPlace{0, 0.825f, 3.7f};

void toIdle(LobbyPlayer* character) {
  if (character) character->PlayAniImmediate(eAnimation::Idle01, eFaceAnimation::Idle01, 0);
}

// Takes back what DrawWeapon has done to the stage, so that other motions and the next screen find
// the character without a weapon.
void disarm() {
  auto* stage = RenderTargetChar::Instance();
  if (!stage) return;
  stage->ShowAttachedObject(false);
  stage->DressFor(false);
}

bool endsInIdle(eAnimation body) {
  using enum eAnimation;
  // The range goes by the order of the enum: a value inserted between Accept01 and
  // LobbyTouchMotion06 gets the return to idle as well.
  return body == Idle02 || body == Idle03 || body == LobbyTouchMotion01 || body == LobbyTouchMotion02 ||
         (body >= Accept01 && body <= LobbyTouchMotion06);
}

}  // namespace

void UICharViewerPopup::onCreated() {
  Super::onCreated();
  if (!kScrollList) return;
  kScrollList->EventUpdate = {this, &UICharViewerPopup::UpdateMotion};
  kScrollList->EventGetItemCount = {this, &UICharViewerPopup::MotionCount};
}

// --- Opening

void UICharViewerPopup::InitViewer(const std::string&, SceneObject* originTexObj,
                                   SceneObject* originTexParent) {
  constexpr float kHeroSize = 1.6f, kFigureSize = 1.05f, kFigureDown = 0.25f;
  const auto* stage = RenderTargetChar::Instance();
  const Unit* model = stage ? stage->Model() : nullptr;
  // A second loan would write the viewer's own layout over before_, and the place that the picture
  // came from would be lost.
  if (before_.picture || !originTexObj) return;
  isWeapon_ = false;
  Borrow(*originTexObj, originTexParent,
         {stage ? stage->kRenderTargetCharCamera : nullptr, model ? model->object() : nullptr});
  // Must follow Borrow, which notes the camera's old place and size; set earlier, these values
  // would be what GiveBack restores. Both sizes lie within the zoom limits of onFrame, so the
  // first pinch starts from them without a jump.
  if (stage_.camera) {
    stage_.camera->object()->setPosition(kCameraPlace);
    stage_.camera->size = stage->Figure() ? kFigureSize : kHeroSize;
  }
  // Lowers the model from its noted height, say from 0 to -0.25, and centres it. GiveBack undoes
  // this from before_.modelPlace.
  if (stage && stage->Figure()) stage_.model->setPosition({0, before_.modelPlace.y - kFigureDown, 0});
  SetUIActive(true, true);
}

void UICharViewerPopup::InitWeaponViewer(const std::string&, SceneObject* originTexObj,
                                         SceneObject* originTexParent) {
  const auto* stage = RenderTargetWeapon::Instance();
  if (before_.picture || !originTexObj) return;
  isWeapon_ = true;
  // The weapon's camera keeps the place and size that it has. Without a stage the picture is shown
  // all the same, but onFrame then has no camera and ignores drags and pinches.
  Borrow(*originTexObj, originTexParent,
         stage ? ViewedStage{stage->camDefault, stage->kWeaponPosistionObj} : ViewedStage());
  SetUIActive(true, true);
}

void UICharViewerPopup::CreateCharViewer(const RewardData& reward) {
  const auto* costume = Rows().FindCostume(reward.Index);
  const auto* wearer = costume ? Rows().FindCharacter(costume->CharacterID) : nullptr;
  auto* stage = RenderTargetChar::Instance();
  if (before_.picture || !wearer || !stage || !kRewardTex) return;
  // Has to come before InitRenderTargetChar puts the wearer there. If the stage is empty,
  // replaced_ stays empty too, and ClearStage later destroys the target instead of refilling it.
  if (stage->RenderPlayer()) replaced_ = {stage->RenderPlayerTableID(), stage->RenderPlayerUID()};
  // A record made up for a character whom the player need not own: just the ID, the table row and
  // the costume. The stage is handed a pointer to it, and as a member it outlives this call. Its
  // TableID, when not 0, also tells onHidden that the stage must be cleared.
  rewardWearer_ = {};
  rewardWearer_.TableID = wearer->ID;
  rewardWearer_.TableData = wearer;
  rewardWearer_.EquipCostumeID = costume->ID;
  stage->object()->setActive(true);
  stage->InitRenderTargetChar(wearer->ID, -1, &rewardWearer_);
  toIdle(stage->RenderPlayer());
  setActive(kRewardTex, true);
  InitViewer("Reward", kRewardTex->object(), kRewardTex->object()->parent());
}

void UICharViewerPopup::Borrow(SceneObject& picture, SceneObject* parent, const ViewedStage& stage) {
  stage_ = stage;
  before_ = {.picture = picture.get<Widget>(), .parent = parent, .place = picture.position()};
  // Counts the siblings before the picture, which works only while it still hangs under its old
  // parent: for the third child the loop stops at 2. Without a parent the order stays 0.
  while (parent && before_.order < parent->childCount() && parent->childAt(before_.order) != &picture)
    ++before_.order;
  if (stage_.camera) {
    before_.cameraSize = stage_.camera->size;
    before_.cameraPlace = stage_.camera->object()->position();
  }
  if (stage_.model) {
    before_.modelPlace = stage_.model->position();
    before_.modelRotation = stage_.model->rotation();
  }
  if (kCharTexRoot) picture.setParent(kCharTexRoot);
  Utility::InitTransform(&picture);
  if (!before_.picture) return;
  before_.width = before_.picture->width();
  before_.height = before_.picture->height();
  // A square covers the same area after a quarter turn, so ChangeViewerType need not change width
  // and height.
  before_.picture->setSize(kPictureSize, kPictureSize);
}

void UICharViewerPopup::onShown() {
  constexpr float kDelay = 0.1f;
  // Comes first because it may set showsMotions_ back to false, which the lines below read.
  FindMotions();
  PlaceButtons();
  if (kBackBtn) kBackBtn->setEnabled(false);
  Utility::SetActive(kScrolObj, showsMotions_);
  // Forgets the motion of the last time, so that the first tap plays whichever motion it is on.
  current_ = eAnimation::None;
  Super::onShown();
  if (kScrollList && showsMotions_) kScrollList->UpdateList();
  callLater(&UICharViewerPopup::ActionFlagDelay, kDelay);
}

void UICharViewerPopup::ActionFlagDelay() {
  // The popup may have been hidden again during the delay; isOpen_ then stays false.
  isOpen_ = isShown();
  if (kBackBtn) kBackBtn->setEnabled(true);
}

// --- Closing

void UICharViewerPopup::OnClickClose() {
  // Drops clicks during the opening delay, and also a second click on closing, since GiveBack has
  // cleared isOpen_ by then.
  if (!isOpen_) return;
  GiveBack();
  Super::OnClickClose();
}

void UICharViewerPopup::GiveBack() {
  isOpen_ = false;
  if (Widget* picture = before_.picture) {
    SceneObject& lent = *picture->object();
    // The parent goes first, because the index counts among the children of the parent that the
    // picture hangs under.
    lent.setParent(before_.parent);
    lent.setSiblingIndex(before_.order);
    picture->setSize(before_.width, before_.height);
    if (lent.get<Tween>()) {
      // Before holds neither angle nor scale of the picture, so these go to fixed values: no
      // rotation and a scale of 1.
      Tween::start(lent, TweenProperty::Rotation, kTween, {});
      Tween::start(lent, TweenProperty::Scale, kTween, {1, 1, 1, 0});
    }
    Tween::start(lent, TweenProperty::Position, kTween,
                 {before_.place.x, before_.place.y, before_.place.z, 0});
  }
  if (stage_.camera) {
    stage_.camera->size = before_.cameraSize;
    stage_.camera->object()->setPosition(before_.cameraPlace);
  }
  if (stage_.model) {
    stage_.model->setPosition(before_.modelPlace);
    stage_.model->setRotation(isWeapon_ ? Quat() : before_.modelRotation);
  }
  // Emptying before_ lets the next picture in and keeps onHidden from giving this one back twice.
  before_ = {};
  stage_ = {};
}

void UICharViewerPopup::onHidden() {
  Super::onHidden();
  if (before_.picture) GiveBack();  // somebody else has closed it
  type_ = eViewerType::Horizontal;
  setActive(kRewardTex, false);
  // Follows GiveBack, so the camera and the model are restored before the stage changes its
  // character. The exchange also resets the mark, so a later opening with a lent picture leaves
  // the stage alone.
  if (std::exchange(rewardWearer_.TableID, 0) != 0) ClearStage();
  // The wish for motions lasts for one opening; SetVorhal has to be called again before the next.
  if (std::exchange(showsMotions_, false)) {
    toIdle(RenderTargetChar::Character());
    disarm();
  }
}

// After a reward. Who stood there before comes back.
void UICharViewerPopup::ClearStage() {
  auto* stage = RenderTargetChar::Instance();
  // Emptied even when there is no stage, or a later reward could bring back somebody from long
  // ago.
  const auto before = std::exchange(replaced_, std::nullopt);
  if (!stage) return;
  if (!before) return stage->DestroyRenderTarget();
  stage->InitRenderTargetChar(before->first, before->second);
  toIdle(stage->RenderPlayer());
}

// --- The picture's direction

void UICharViewerPopup::ChangeViewerType() {
  constexpr float kLarger = 1.5f;
  // Describes the new direction, not the old one. From Horizontal it is true: the picture turns to
  // 90 and grows by 1.5, from 1024 to 1536 on each side. The next click brings it back to 0 and 1.
  const bool isUpright = type_ == eViewerType::Horizontal;
  type_ = isUpright ? eViewerType::Vertical : eViewerType::Horizontal;
  PlaceButtons();
  if (!before_.picture) return;
  const float scale = isUpright ? kLarger : 1;
  Tween::start(*before_.picture->object(), TweenProperty::Rotation, kTween, {0, 0, isUpright ? 90.0f : 0, 0});
  Tween::start(*before_.picture->object(), TweenProperty::Scale, kTween, {scale, scale, scale, 0});
}

void UICharViewerPopup::PlaceButtons() {
  const bool isUpright = type_ == eViewerType::Vertical;
  const auto place = [&](SceneObject* button, SceneObject* upright, SceneObject* flat) {
    SceneObject* parent = isUpright ? upright : flat;
    if (!button || !parent) return;
    button->setParent(parent);
    Utility::InitTransform(button);
  };
  place(kBackBtn ? kBackBtn->object() : nullptr, VerticalBackBtnPos, HorizontalBackBtnPos);
  place(kRefreshBtn ? kRefreshBtn->object() : nullptr, VerticalRefreshBtnPos, HorizontalRefreshBtnPos);
  place(kScrolObj, VerticalScrollBtnPos, HorizontalScrollBtnPos);
  setActive(VerticalRefreshBtnSpr, !isUpright);
  setActive(HorizontalRefreshBtnSpr, isUpright);
}

// --- Turning, moving, zooming

void UICharViewerPopup::onFrame() {
  constexpr float kPinch = 0.1f, kNear = 0.2f, kFar = 2;
  const BaseCustomInput* input = isOpen_ ? AppMgr::Instance()->CustomInput.get() : nullptr;
  if (!input || !stage_.camera) return;
  // A pinch takes the whole frame: the return keeps the same fingers from also turning or moving
  // the model. Smaller movements of Delta count as none.
  if (std::abs(input->Delta) > kPinch) {
    stage_.camera->size =
        clamp(stage_.camera->size - input->Delta * BaseCustomInput::kUsualFrame, kNear, kFar);
    return;
  }
  const SceneObject* pressed = pointer::current().pressed;
  // A press on something else, such as the list of motions, must not turn the model behind it.
  if (pressed && pressed != kTouchObj) return;
  Turn(OnPicture(input->DeltaPos));
  Move(OnPicture(input->MultiTouchDeltaPos) * input->Sensitivity);
}

// A drag as the picture sees it, which may lie on its side.
Vec3 UICharViewerPopup::OnPicture(Vec3 drag) const {
  // With the picture on its side, a drag of (0, 5) becomes (5, 0) and turns the model, and (3, 0)
  // becomes (0, -3).
  return type_ == eViewerType::Horizontal ? drag : Vec3(drag.y, -drag.x, 0);
}

void UICharViewerPopup::Turn(Vec3 drag) {
  constexpr float kSpeed = 10;
  if (!stage_.model || drag.x == 0) return;
  const float yaw = stage_.model->rotation().toEuler().y;
  // Builds the rotation from the yaw alone, so any tilt is gone after the first sideways drag. At
  // 60 frames a second a drag of 6 takes 6 * 10 / 60 = 1 off, from 30 to 29.
  stage_.model->setRotation(Quat::euler({0, yaw - drag.x * kSpeed * time::delta(), 0}));
}

void UICharViewerPopup::Move(Vec3 drag) {
  constexpr float kSpeed = 0.01f, kAside = 0.5f, kDown = -0.5f;
  // Without this the limits below would shift a camera that stands outside them even when nobody
  // drags. The camera itself is not tested here, as onFrame has done so.
  if (drag == Vec3()) return;
  const float up = isWeapon_ ? 0.5f : 2;
  SceneObject& camera = *stage_.camera->object();
  Vec3 place = camera.position() + Vec3(drag.x, -drag.y, 0) * (kSpeed * time::delta());
  place.x = clamp(place.x, -kAside, kAside);
  place.y = clamp(place.y, kDown, up);
  camera.setPosition(place);
}

void UICharViewerPopup::onPhysicsStep() {
  if (LobbyPlayer* character = RenderTargetChar::Character()) character->UpdateLipSync();
}

// --- Motions

void UICharViewerPopup::FindMotions() {
  motions_.clear();
  if (!showsMotions_) return;
  if (const auto* stage = RenderTargetChar::Instance(); stage && stage->RenderPlayer())
    chardata_ = account().GetCharDataByTableID(stage->RenderPlayerTableID());
  // What SetVorhal asked for holds only with a character's record, which UpdateMotion needs to
  // tell the locked motions.
  showsMotions_ = chardata_ != nullptr;
  if (!showsMotions_) return;
  // Keeps pointers into the table, so its rows must stay where they are as long as motions_ is in
  // use. The place in motions_ is the index that the list asks for.
  for (const Motion& motion : Rows().LobbyAnimations)
    if (motion.Character == chardata_->TableID) motions_.push_back(&motion);
  toIdle(RenderTargetChar::Character());
}

void UICharViewerPopup::UpdateMotion(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UICharViewerListSlot>();
  // A negative index turns into a huge number here and fails the same test as one past the end.
  const auto place = static_cast<size_t>(index);
  if (!slot || place >= motions_.size()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(!LobbyPlayer::CanDo(chardata_.get(), *motions_[place]), *motions_[place]);
}

void UICharViewerPopup::OnClick_ScrollBtn() {
  if (SceneObject* list = kScrollList ? kScrollList->object() : nullptr) list->setActive(!list->activeSelf());
}

void UICharViewerPopup::PlayAnimation(eAnimation body, eFaceAnimation face) {
  LobbyPlayer* character = RenderTargetChar::Character();
  if (!character || !character->aniEvent) return;
  // A tap on the motion that is still playing does not restart it; once it has ended, the same tap
  // plays it again.
  if (body == current_ && character->aniEvent->IsAniPlaying(body) != AniEvent::eAniPlayingState::End) return;
  current_ = body;
  const float length = character->PlayAniImmediate(body, face, 0);
  // Whatever the last motion left waiting would break into the new one: a weapon would appear or
  // idle would cut it short.
  stop("weapon");
  stop("idle");
  if (body == eAnimation::Lobby_Weapon || body == eAnimation::Lobby_Weapon_Idle) {
    restart("weapon", DrawWeapon(character->aniEvent->GetCutFrameLength(body)));
    return;
  }
  disarm();
  if (endsInIdle(body)) restart("idle", BackToIdle(length));
}

// At the moment when the hand is where the weapon comes to be.
Routine UICharViewerPopup::DrawWeapon(float delay) {
  auto* stage = RenderTargetChar::Instance();
  if (delay > 0) {
    stage->ShowAttachedObject(false);
    co_await seconds(delay);
  }
  // Asked for again, because the stage may have gone during the wait.
  stage = RenderTargetChar::Instance();
  if (!stage) co_return;
  stage->SetCostumeWeapon(chardata_.get(), true);
  stage->DressFor(true);
}

Routine UICharViewerPopup::BackToIdle(float delay) {
  co_await seconds(delay);
  toIdle(RenderTargetChar::Character());
}

// --- One motion

void UICharViewerListSlot::onCreated() {
  Atlas* signs = FLocalizeAtlas::Instance()->GetLocalizeAtlas("Lobby");
  if (kEmotionSpr && signs) kEmotionSpr->setAtlas(signs);
}

void UICharViewerListSlot::UpdateSlot(bool isLocked, const GameTable::LobbyAnimation::Param& motion) {
  // Turns the row into what a click needs, so that OnClick_PlayAni does without the row.
  isLocked_ = isLocked;
  body_ = LobbyPlayer::BodyOf(motion);
  face_ = LobbyPlayer::FaceOf(motion);
  setActive(kLockSpr, isLocked);
  if (kEmotionSpr) kEmotionSpr->setSpriteName(motion.Icon);
  FLocalizeString::SetLabel(kNameLabel, motion.Name);
}

void UICharViewerListSlot::OnClick_PlayAni() {
  auto* viewer = ParentGO ? ParentGO->get<UICharViewerPopup>() : nullptr;
  if (viewer && !isLocked_) viewer->PlayAnimation(body_, face_);
}
