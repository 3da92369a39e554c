// How the battle's camera follows in each of its modes.

#include "battle/player/Player.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/util/scene_objects.h"
#include "engine/model/clear_view.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "screens/Director.h"

static constexpr Vec3 up(float metres) { return {0, metres, 0}; }
static bool isOver() { return World::Instance() && World::Instance()->IsEndGame; }

// The modes here glide to their goal in steps of fixed length. Those in onLateFrame set the place
// outright, and so can follow each frame.
void InGameCamera::onPhysicsStep() {
  if (!mPlayer || isOver()) return;
  switch (Mode) {
    case EMode::DEFAULT: FollowDefault(); break;
    case EMode::SIDE: FollowSide(); break;
    case EMode::FIXED: FollowFixed(); break;
    case EMode::FOLLOW_PLAYER: FollowPlayer(); break;
    default: break;
  }
  UpdateClip(mPlayer->fixedDeltaTime());
}

void InGameCamera::onLateFrame() {
  // Stands before the checks, so the rig stays with its carrier even without a player or after the
  // end.
  FollowCarrier();
  if (auto* view = getInChildren<ClearView>())
    view->of = mPlayer && !Director::IsPlaying() ? mPlayer->object() : nullptr;
  if (!mPlayer || isOver()) return;
  switch (Mode) {
    case EMode::FOCUS: LookFocused(); break;
    case EMode::SIMPLE: LookSimple(); break;
    case EMode::PVP: LookAtFighters(); break;
    default: break;
  }
}

void InGameCamera::Approach(const Vec3& goal, float smoothTime) {
  // Counts one physics step for each call, so it belongs in onPhysicsStep only.
  object()->setWorldPosition(follower_.next(object()->worldPosition(), goal, smoothTime, time::kPhysicsStep));
}

void InGameCamera::CheckCollisionWall(const Vec3& startPos) {
  if (SkipCollisionWall) return;
  // Looks from the player's side towards the camera, so the first wall met is the one that hides
  // the player. It has to run after Approach and before lookAt, which must aim from the corrected
  // place.
  const auto hit = physics::line(startPos, object()->worldPosition(), 1u << toNumber(eLayer::Wall_Inside));
  if (hit) object()->setWorldPosition(hit->point);
}

// --- Behind the player

static bool isTallBoss(const Unit& unit) {
  constexpr float kTall = 2.4f;  // metres
  // The scale counts: a collider 1.2 high on a boss scaled by 2 just reaches the limit.
  return unit.grade == Unit::eGrade::Boss && unit.curHp > 0 && unit.MainCollider &&
         unit.MainCollider->height() * unit.object()->scale().y >= kTall;
}

void InGameCamera::UpdateStepBack() {
  constexpr float kSeconds = 1.2f;
  BaseEnemyMgr* enemies = BattleEnemies();
  const auto there = enemies ? enemies->GetActiveEnemies(mPlayer) : BaseEnemyMgr::Units{};
  const bool isFaced = std::ranges::any_of(there, [](const Ref<Unit>& unit) { return isTallBoss(*unit); });
  // Moves evenly between 0 and 1, up while a tall boss is there and down otherwise: after 0.6
  // seconds it is at 0.5. If the boss falls then, it turns round from there without a jump.
  stepBack_ = clamp01(stepBack_ + (isFaced ? 1.0f : -1.0f) * time::kPhysicsStep / kSeconds);
}

void InGameCamera::FollowDefault() {
  constexpr Vec3 kFartherBack{0, 0.4f, -1.6f};
  constexpr float kLookHigher = 0.65f;
  if (IsAnimationPlayingInPlayer()) {
    // Dragging during the clip is thrown away, or the view would jump by it afterwards.
    dragged_.x = 0;
    return;
  }
  TurnAsDragged();
  UpdateStepBack();
  const float stepBack = usesUserSetting_ ? 0 : smoothStep(0, 1, stepBack_);
  sDefaultSetting& setting = usesUserSetting_ ? userSetting_ : DefaultSetting;
  const Vec3 player = PlayerPos(), right = object()->right();
  const Unit* target = setting.Target.get();
  Vec3 base = player, center;
  float yaw = 0;
  if (target) {
    // Written into the setting itself, so a LookAt.x given with a target doesn't last.
    setting.LookAt.x = setting.isTargetBoss ? 1 : 0;
    const Vec3 chest = player + up(setting.LookAt.y * 0.3f), other = target->GetColliderCenter();
    base = chest + right * setting.LookAt.x;
    center = lerp(chest, other, 0.5f);
    // The direction from player to target puts the camera behind the player with the target ahead.
    yaw = Quat::lookRotation(other - chest).toEuler().y;
  } else {
    center = player + right * setting.LookAt.x + up(setting.LookAt.y + kLookHigher * stepBack);
    // Taken from where the camera already is, so it trails the player and doesn't swing round when
    // the player merely turns.
    yaw = Quat::lookRotation(player - object()->worldPosition()).toEuler().y;
  }

  float turned = 0;
  if (turn_) {
    // A turn to a target wins over a swing behind the player and cancels it for good.
    setting.LookAtPlayerBack = false;
    turned = TurnFrom(yaw);
  } else if (setting.LookAtPlayerBack) {
    yaw = SwingBack(setting, yaw);
  }

  // A larger player is seen from further away.
  const float size = (mPlayer->object()->scale().x - 1) * -1.11f;
  // For example, the usual distance of 3.6 up and -4.7 back becomes 4 and -6.3 at a full step
  // back, and a player of scale 2 adds another -1.11 to the back.
  const Vec3 distance = setting.Distance + kFartherBack * stepBack + Vec3{0, 0, size};
  Approach(base + Quat::euler({dragged_.y, yaw + turned, 0}) * distance,
           kSmoothTime * setting.SmoothTimeRatio);
  CheckCollisionWall(player + up(setting.Distance.y));
  // The shake shifts only the point looked at, not the camera's place.
  object()->lookAt(center + shake());
}

float InGameCamera::SwingBack(sDefaultSetting& setting, float yaw) const {
  float& passed = setting.LookAtPlayerBackCheckTime;
  // Checked before the division below, so a duration of 0 simply ends the swing.
  if (passed >= setting.LookAtPlayerBackDuration) {
    setting.LookAtPlayerBack = false;
    return yaw;
  }
  passed += time::kPhysicsStep;
  // Starts from the present angle at each step, not from the first one, so it closes in faster
  // than evenly: at half the time it covers half of what is left.
  return lerpAngle(object()->worldRotation().toEuler().y, setting.LookAtPlayerBackAngle,
                   passed / setting.LookAtPlayerBackDuration);
}

// --- Turning to what matters

void InGameCamera::TurnToTarget(const Vec3& targetPos, float duration, bool reset) {
  // Without a reset a turn that is under way goes on, and BeginTurn refuses the new one.
  if (reset) StopTurnToTarget();
  BeginTurn(targetPos, duration);
}

void InGameCamera::TurnToTarget(const Vec3& targetPos, float duration, Unit* untilSeen) {
  if (BeginTurn(targetPos, duration)) turn_->untilSeen = untilSeen;
}

void InGameCamera::TurnToTarget(const Vec3& targetPos, float duration, const Vec3& untilSeen) {
  // A zero vector stands for no point, so the world's origin itself can't be waited for.
  if (BeginTurn(targetPos, duration) && untilSeen != Vec3{}) turn_->untilPointSeen = untilSeen;
}

bool InGameCamera::BeginTurn(const Vec3& targetPos, float duration) {
  if (!mPlayer || Mode != EMode::DEFAULT || turn_) return false;
  turn_ = Turn{.from = object()->worldRotation().toEuler().y,
               .to = Quat::lookRotation(targetPos - PlayerPos()).toEuler().y,
               .duration = duration};
  return true;
}

// Needs a turn that runs. It ends when its time is up, when the unit is dead or within the middle
// of the picture, from 0.2 to 0.8, or when the point is anywhere in the picture.
bool InGameCamera::IsTurnOver() const {
  if (turn_->part >= 1) return true;
  if (const Unit* unit = turn_->untilSeen.get()) {
    const Camera* camera = Camera::main();
    if (unit->curHp <= 0 ||
        (camera && Utility::IsInViewPort(camera->worldToViewport(unit->GetColliderCenter()), 0.2f, 0.8f)))
      return true;
  }
  return turn_->untilPointSeen && MainCamera &&
         Utility::IsInViewPort(MainCamera->worldToViewport(*turn_->untilPointSeen), 0, 1);
}

float InGameCamera::TurnFrom(float yaw) {
  if (IsTurnOver()) {
    StopTurnToTarget();
    return 0;
  }
  // The end is tested before this, so the step that reaches 1 still shows the final angle and the
  // next one ends the turn. A duration of 0 gets there in one step.
  turn_->part = turn_->duration > 0 ? turn_->part + mPlayer->fixedDeltaTime() / turn_->duration : 1;
  dragged_.y = lerpAngle(dragged_.y, 0, turn_->part);
  // The caller adds yaw again, so it is taken off here. Halfway from 0 to 90 with a yaw of 30 this
  // gives 15, and the camera stands at 45.
  return lerpAngle(turn_->from, turn_->to, turn_->part) - yaw;
}

// --- The other ways

void InGameCamera::FollowSide() {
  const bool walks = !modeChanging_ && mPlayer->Input && mPlayer->Input->GetRawDirection() != Vec2{};
  // The smoothing serves the change into this view. Once the player walks it is set to 0 in the
  // setting itself, and stays so after the player stops.
  if (walks || mPlayer->IsAutoMove) SideSetting.SmoothTime = 0;
  const Vec3 player = PlayerPos(), lookAt = player + up(SideSetting.LookAt.y);
  Approach(player + SideSetting.Distance, SideSetting.SmoothTime);
  CheckCollisionWall(lookAt);
  object()->lookAt(lookAt);
}

void InGameCamera::FollowFixed() {
  // Only the place glides; angle and field of view hold from the first step.
  Approach(FixedSetting.Position, 0.1f);
  object()->setWorldRotation(Quat::euler(FixedSetting.Rotation));
  if (MainCamera) MainCamera->fieldOfView = FixedSetting.FOV;
}

void InGameCamera::FollowPlayer() {
  const Vec3 player = PlayerPos();
  const sFollowPlayerSetting& setting = FollowPlayerSetting;
  // The distance turns with the player's yaw, unlike in FollowSide, where it counts along the
  // world's axes.
  Approach(player + Quat::euler({0, PlayerYaw(), 0}) * setting.Distance, setting.SmoothTime);
  CheckCollisionWall(player + up(setting.LookAt.y));
  object()->lookAt(player + object()->right() * setting.LookAt.x + up(setting.LookAt.y));
}

void InGameCamera::LookFocused() {
  if (!FocusSetting.Target) return;
  const SceneObject& target = *FocusSetting.Target;
  const Vec3& way = FocusSetting.Position;
  // x and y shift the point looked at, and z sets the camera off from it along the target's
  // forward. With a z of 2 it stands 2 metres ahead and looks back. A z of 0 would leave no
  // direction to look in.
  const Vec3 point = target.worldPosition() + target.right() * way.x + target.up() * way.y;
  const Vec3 place = point + target.forward() * way.z;
  object()->setWorldPosition(place);
  object()->setWorldRotation(Quat::lookRotation(point - place) * Quat::euler(FocusSetting.Rotation));
  if (MainCamera) MainCamera->fieldOfView = FocusSetting.FOV;
}

void InGameCamera::LookSimple() {
  // Where the player should be, given the camera's present place and angle. Moving the camera by
  // the difference brings the player there: seen at x 3 with the player at 5, it moves by 2.
  const Vec3 seen = object()->toWorld() * SimpleSetting.Distance;
  object()->setWorldPosition(object()->worldPosition() + PlayerPos() - seen);
}

void InGameCamera::LookAtFighters() {
  const Vec3 one = mPlayer->GetColliderCenter();
  // Without an opponent both points are the player's, so the camera centres on it at the least
  // distance.
  const Vec3 other = mPlayer->mainTarget ? mPlayer->mainTarget->GetColliderCenter() : one;
  // Fighters 6 metres apart ask for 5; with a least distance of 4 the camera takes 5, and once
  // they are closer than 4.8 it stays at 4.
  const float away = std::max(PVPSetting.FOV, length(other - one) / 1.2f);
  // Has to come before the place, which is measured back along the new forward.
  object()->setWorldRotation(Quat::euler(PVPSetting.Rotation));
  object()->setWorldPosition(lerp(one, other, 0.5f) + PVPSetting.Position - object()->forward() * away);
}
