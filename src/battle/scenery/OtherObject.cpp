/*
 * Runs a unit that has to be defended, from its table row to its death. OnHit lets the base class
 * judge the blow, then either reports the death to the world or updates the gauge and starts the
 * Hit action, whose end leads back to an idle animation. The physics step watches for enemies and
 * keeps the result in mbFear_, from which Rest picks the animation. PassPortal adds an effect that
 * stays hidden until OnPassed.
 */
#include "battle/scenery/OtherObject.h"

#include "assets/ResourceMgr.h"
#include "assets/config/game_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/World.h"
#include "core/FLocalizeString.h"
#include "core/util/layers.h"
#include "core/util/texts.h"
#include "engine/physics/physics.h"
#include "state/GameInfo.h"

REGISTER_CLASS(OtherObject)
REGISTER_CLASS(PassPortal)

void OtherObject::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  Deactivate();
  Super::Init(id, type, faceAniControllerPath);
  // Without this callback, only a change of mbFear_ would bring the idle animation back after a
  // blow.
  if (ActionBase* hit = actionSystem->GetAction(eActionCommand::Hit))
    hit->OnEndCallback.set({this, &OtherObject::OnHitEnd});
  Activate();
  SetKinematicRigidBody(true, false);
  const World* world = World::Instance();
  if (world && world->Player) world->Player->SetOtherObjectNavigator(this);
  if (world && world->UIPlay) world->UIPlay->ActiveNPCGauge(true, this);
  mbFear_ = false;
}

void OtherObject::SetData(int32_t id) {
  Data = account().GetMonsterData(id);
  // An unknown id leaves all earlier values as they were.
  if (!Data) return;
  tableId = id;
  tableName = TextOf(Data->Name);
  maxHp = curHp = static_cast<float>(Data->MaxHP);
  SetSpeed(Data->MoveSpeed);
  attackPower = Data->AttackPower;
  folder = Utility::GetFolderFromPath(Data->ModelPb);
  Portrait = ResourceMgr::LoadFromAssetBundle<Texture>("icon", "icon/monster/" + Data->Portrait);
  HitCount = 0;
}

bool OtherObject::OnHit(Unit* from, eToExecuteType toExecuteType, AniEventPtr blow, float damage,
                        bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) {
  const Ref<Unit> striker = from;
  // Its return value is dropped; hitState, filled by reference, tells whether the blow counts.
  // This method itself returns false on every path.
  Super::OnHit(from, toExecuteType, blow, damage, isCritical, hitState, projectile, isUltimateSkill);
  if (hitState != eHitState::Success || !striker) return false;
  ++HitCount;

  const World* world = World::Instance();
  BattlePanel* panel = world ? world->UIPlay : nullptr;
  constexpr int32_t kIsAttacked = 1518;
  if (panel && !isVisible)
    panel->ShowNotice(TextOf(kIsAttacked), account().GameConfig->DefenceModeWarningNoticeDuration);
  if (curHp <= 0) {
    PlayAniImmediate(eAnimation::Die);
    // The comma drops what SendEvent returns. A deadly blow ends here, so no Hit action replaces
    // the Die animation.
    return EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_OTHER_OBJECT_DEAD,
                                           this),
           false;
  }
  if (panel) panel->UpdateNPCGauge(curHp, maxHp);
  // One parameter object is refilled for every blow, so whoever still holds the pointer sees the
  // new values.
  mActionParamHit_->Set(
      striker, eBehaviour::Attack, striker->GetAirAttackJumpPower() * floatingJumpPowerRatio, blow->hitDir,
      blow->hitEffectId, isCritical, striker->aniEvent ? striker->aniEvent->GetCurCutFrameLength() : 0,
      hitState, blow->atkAttr);
  CommandAction(eActionCommand::Hit, mActionParamHit_);
  return false;
}

void OtherObject::Rest() { PlayAni(mbFear_ ? eAnimation::Idle02 : eAnimation::Idle01); }

void OtherObject::OnHitEnd() {
  RemoveHitTarget();
  // A dead unit must not rest, or the idle animation would replace Die.
  if (curHp > 0) Rest();
}

void OtherObject::onPhysicsStep() {
  Super::onPhysicsStep();
  const bool isNear =
      !physics::inSphere(object()->worldPosition(), FearDistance, Utility::bit(eLayer::Enemy)).empty();
  // Acts only when the answer changes; otherwise Rest would ask for the animation at every physics
  // step.
  if (isNear == mbFear_ || curHp <= 0) return;
  mbFear_ = isNear;
  Rest();
}

// --- A way out

void PassPortal::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  Super::Init(id, type, faceAniControllerPath);
  if (psPass) psPass->object()->setActive(false);
}

void PassPortal::OnPassed() {
  if (!psPass) return;
  // Init switched the effect's object off, so it is switched on before it plays.
  psPass->object()->setActive(true);
  psPass->play();
}
