/*
 * Runs a character who fights through a drone: she plays attack animations and walks while the
 * drone shoots. IsDroneDefaultAttack is the shared switch; OnEventAtkPressStart turns it on,
 * EndDroneAttack turns it off, and the physics step decides between them from target, button and
 * remaining shot time. CheckCorveyAttack must run before OnAfterChangeWeapon, which works out the
 * drone's power from its ratios. With a certain skill, or in the arena, the drone shoots without
 * the button, and the skill may also let her walk by herself until a target turns up.
 */
#include "battle/player/characters/Corvey.h"

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/actions/move/ActionMoveByDirection.h"
#include "battle/player/DroneUnit.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/util/geometry.h"
#include "screens/Director.h"
#include "state/GameInfo.h"

REGISTER_CLASS(Corvey)

using enum eActionCommand;

// --- Set-up

void Corvey::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  Super::Init(id, type, faceAniControllerPath);
  if (auto* dash = actionSystem->GetAction<ActionDash>(Defence)) dash->cancelDuringSameActionCount = 0;
}

void Corvey::CheckCorveyAttack() {
  const auto* skill = actionSystem->GetAction<ActionSelectSkillBase>(Attack01);
  const bool hasSkill = isA(skill, "ActionCorveyAttack");
  mDroneAttackRatio_ = hasSkill ? 0.5f : 1;
  // The skill's value is a percentage: 20 becomes 0.2 and is added to the configured share, while
  // the drone's power as a whole is halved.
  if (hasSkill) mDroneAddedAttackRatio_ = skill->GetValue1() / 100;
  mbHasAutoMove_ = hasSkill && skill->GetValue2() > 0 && !InArena();
  mbDroneAutoAttack_ = hasSkill || InArena();
  if (!mbDroneAutoAttack_) EndDroneAttack();
}

void Corvey::OnGameStart() {
  Super::OnGameStart();
  CheckCorveyAttack();
  OnAfterChangeWeapon();
  MakeWeaponClones();
  mActionMove_ = actionSystem->GetAction<ActionMoveByDirection>(MoveByDirection);
  if (!isA(mActionMove_, "ActionCorveyMoveByDirection")) mActionMove_ = nullptr;
  if (mActionMove_) mActionMove_->SkipStopAni = mbHasAutoMove_;
}

// They look as the weapon does.
void Corvey::MakeWeaponClones() {
  // The list is emptied as it is read, so a second call replaces the old clones and no pointer to
  // a destroyed one stays behind.
  for (const auto& clones : std::exchange(ListUnitWeaponClone, {}))
    for (Unit* clone : clones)
      if (clone) destroy(clone->object());
  if (!costumeUnit || !charData) return;
  for (const int32_t slot : {0, 1}) {
    const sWeaponItem* item = costumeUnit->GetWeaponItemOrNull(slot);
    if (!item) continue;
    auto& clones = ListUnitWeaponClone.emplace_back();
    const auto owned = account().GetWeaponData(item->UID);
    // The account's own weapon goes first; the item's data stands in when the account has none or
    // its table row is missing.
    const WeaponData* weapon = owned && owned->TableData ? owned.get() : item->Data;
    const auto* row = weapon ? weapon->TableData : nullptr;
    if (!row) continue;
    const int32_t skin = slot == 0 ? charData->EquipWeaponSkinTID : charData->EquipWeapon2SkinTID;
    // A skin replaces the row just for choosing the model. An unknown skin leaves the weapon's own
    // row in place.
    if (const auto* look = skin != 0 ? Rows().FindWeapon(skin) : nullptr) row = look;
    for (int32_t i = 0; i < UnitWeaponCloneCount; ++i)
      if (Unit* clone = GameSupport::CreateUnitWeapon(row->AddedUnitWeapon, true)) {
        clone->SetClone();
        clones.emplace_back(clone);
      }
  }
}

void Corvey::OnAfterChangeWeapon() {
  IsDroneDefaultAttack = false;
  mActionHomingAtk_ = actionSystem->GetAction<ActionSelectSkillBase>(AttackDuringAttack);
  // The action in this slot may be of another kind, and then there is no homing attack to fire in
  // the physics step.
  if (!isA(mActionHomingAtk_, "ActionCorveyHomingAttack")) mActionHomingAtk_ = nullptr;

  const sWeaponItem* item = costumeUnit ? costumeUnit->GetWeaponItemOrNull(curWeaponIndex) : nullptr;
  if (!item) return;
  Drone = dynamic_cast<DroneUnit*>(item->AddedUnitWeapon.get());
  if (!Drone) return;
  SetDroneInitialPos();
  Drone->SetDroneUnit(DroneUnit::eDroneType::ByCharacter, this, -1, 0, 0.3f);
  const float share = battleConfig().CorveyDroneAttackRatio + mDroneAddedAttackRatio_;
  // With the skill, an attack power of 1000, a configured share of 0.4 and 0.2 added, the drone
  // gets 0.5 * 1000 * 0.6 = 300. The power is fixed here, so later changes of attackPower don't
  // reach it until this runs again.
  Drone->SetDroneAttackPower(mDroneAttackRatio_ * attackPower * share);
  LetDroneFollow();
  // On the enemy side the drone gets a layer of its own kind, apart from the enemy it belongs to.
  if (object()->layer() == toNumber(eLayer::Enemy)) Drone->object()->setLayer(toNumber(eLayer::EnemyClone));
}

// --- Into play and out of it

void Corvey::OnMissionStart() {
  Super::OnMissionStart();
  if (!Drone) return;
  // Must come before the command to follow; LetDroneFollow, too, leaves an inactive drone alone.
  if (!Drone->IsActivate()) Drone->Activate();
  SetDroneInitialPos();
  Drone->CommandAction(DroneFollowOwner);
  if (mbDroneAutoAttack_) OnEventAtkPressStart();
}

void Corvey::DeactivateDrone() {
  if (Drone) Drone->Deactivate();
}
void Corvey::OnAfterCreateInPVP() {
  Super::OnAfterCreateInPVP();
  if (!InArena()) return;
  // The drone has to be known before it can be put away. It then rests until OnMissionStart wakes
  // it.
  if (!Drone) OnAfterChangeWeapon();
  DeactivateDrone();
}
void Corvey::OnAfterPVPBattle() {
  Super::OnAfterPVPBattle();
  DeactivateDrone();
}
void Corvey::OnEndGame() {
  Super::OnEndGame();
  DeactivateDrone();
}

bool Corvey::ShowMesh(bool show, bool isLock) {
  const bool changed = Super::ShowMesh(show, isLock);
  if (Drone) Drone->ShowMesh(show, isLock);
  return changed;
}
void Corvey::ReleaseLockShowMesh() {
  Super::ReleaseLockShowMesh();
  if (Drone) Drone->ReleaseLockShowMesh();
}
void Corvey::Retarget() {
  Super::Retarget();
  if (Drone) Drone->Retarget();
}

// --- The drone

void Corvey::SetDroneInitialPos() {
  if (!Drone) return;
  const SceneObject& self = *object();
  const float height = MainCollider ? MainCollider->height() * 1.2f : 0;
  // The drone starts half a unit ahead, one to the right and 1.2 times the collider's height up:
  // 2.4 for a height of 2.
  Drone->SetInitialPosition(self.worldPosition() + Vec3{0, height, 0} + self.forward() * 0.5f + self.right(),
                            self.worldRotation(), 1);
}

void Corvey::LetDroneFollow() {
  if (Drone && Drone->IsActivate() && !Drone->actionSystem->IsCurrentAction(DroneFollowOwner))
    Drone->CommandAction(DroneFollowOwner);
}

// Seconds until its shot has come; none for a model without animations.
static float shotLength(const DroneUnit& drone) {
  return drone.aniEvent ? drone.aniEvent->GetCutFrameLength(eAnimation::Attack01) : 0;
}
static float aimLength(const DroneUnit& drone) {
  return drone.aniEvent ? drone.aniEvent->GetAniLength(eAnimation::AttackIdle01) : 0;
}

void Corvey::OnEventAtk() {
  // A press makes sure of one more full shot but doesn't add up: with 0.2 left and a shot of 0.5
  // the time becomes 0.5, however often the button is pressed.
  if (IsDroneDefaultAttack && Drone) shotLeft_ = std::max(shotLeft_, shotLength(*Drone));
  AttackFromDash();
}

void Corvey::OnEventAtkPressStart() {
  isHeld_ = true;
  // Without a target the press is still remembered in isHeld_, but no attack starts. One that runs
  // already isn't started twice.
  if (IsDroneDefaultAttack || !Drone || !Drone->mainTarget || skipAttack) return;
  IsDroneDefaultAttack = true;
  // The first shot needs time to aim as well, so a short tap still lets it come.
  shotLeft_ = aimLength(*Drone) + shotLength(*Drone);
  if (!Drone->actionSystem->IsCurrentAction(Attack01)) Drone->CommandAction(Attack01);
}

void Corvey::OnEventAtkTouchEnd() { isHeld_ = false; }

void Corvey::EndShot() {
  if (!IsDroneDefaultAttack) return;
  // The time runs on below zero while the button is held, so after a long hold the attack ends in
  // the first step after release.
  shotLeft_ -= fixedDeltaTime();
  if (!isHeld_ && !mbDroneAutoAttack_ && shotLeft_ <= 0) EndDroneAttack();
}

void Corvey::EndDroneAttack() {
  // The physics step may call this again and again; without this test the idle animation would
  // start anew each time.
  if (!IsDroneDefaultAttack) return;
  mAniLength_ = 0;
  IsDroneDefaultAttack = false;
  CurAtkAniIndex = 0;
  CheckTime = 0;
  IgnoreAction = None;
  SetSpeedRateBySprint(0);
  LetDroneFollow();
  const ActionBase* action = current();
  // Another action, such as a dash, keeps its own animation, and the fallen don't get up to idle.
  // After a homing attack, or with nothing running, she idles and walks on if the stick is held.
  if ((action && action->actionCommand != AttackDuringAttack) || curHp <= 0) return;
  PlayAni(eAnimation::Idle01);
  WalkOn();
}

// --- Each step

bool Corvey::CanFight() const {
  const World* world = World::Instance();
  // An arena fight that hasn't begun or is already decided counts as over. Drone is used unchecked
  // below, so the caller tests it first.
  const bool isOver = world && (world->IsEndGame || (world->IsArena() && !world->IsFighting()));
  return !isOver && curHp > 0 && Drone->IsShowMesh;
}

void Corvey::onPhysicsStep() {
  Super::onPhysicsStep();
  if (!Drone) return;
  const bool inCutScene = Director::IsPlaying();
  // A drone left more than 5 units behind is set back beside her. Cut scenes place it themselves,
  // so they are left out.
  if (!inCutScene && length(Drone->object()->worldPosition() - object()->worldPosition()) > 5)
    SetDroneInitialPos();
  if (!CanFight()) return EndDroneAttack();
  // A pause resets the animation but lets the drone's attack stand. A cut scene ends it as well,
  // unless the drone attacks by itself.
  if (!IsMissionStart || inCutScene || (Input && Input->isPause)) {
    if (inCutScene && !mbDroneAutoAttack_) EndDroneAttack();
    CurAtkAniIndex = 0;
    CheckTime = 0;
    return;
  }
  if (mbHasAutoMove_ && !IsAutoMove && !current())
    SetAutoMove(true);
  else if (mbHasAutoMove_ && IsAutoMove && Drone->mainTarget)
    SetAutoMove(false);

  EndShot();
  ChooseAttack();
  const World* world = World::Instance();
  // Tested after EndShot and ChooseAttack, since both may have ended the attack. It also makes
  // sure of the target that UpdateAttackAni turns to.
  if (!IsDroneDefaultAttack || !Drone->mainTarget || !world || !world->EnemyMgr ||
      world->EnemyMgr->IsAllMonsterDeactive())
    return;
  if (!current()) UpdateAttackAni();  // its walk does this itself
  if (mActionHomingAtk_ && mActionHomingAtk_->PossibleToUse) CommandAction(AttackDuringAttack);
}

void Corvey::ChooseAttack() {
  // The target is lost: stop shooting and look for the way on. SetAutoMove does nothing here if
  // she lacks the skill for it.
  if (IsDroneDefaultAttack && !Drone->mainTarget) {
    EndDroneAttack();
    SetAutoMove(true);
  } else if (skipAttack) {
    EndDroneAttack();
    Drone->SetMainTarget(nullptr);
  } else if (mbDroneAutoAttack_ && !IsDroneDefaultAttack) {
    // Without a target this step just looks for one; the attack starts in a later step, once the
    // drone has it.
    if (Drone->mainTarget)
      OnEventAtkPressStart();
    else
      Drone->GetMainTargetCollider(true);
  }
}

bool Corvey::IsCurrentAniAttack() const {
  return aniEvent && std::ranges::find(DefaultAttackAnis, aniEvent->curAniType) != DefaultAttackAnis.end();
}

void Corvey::PlayAttackAni(int32_t index) {
  // Stays on the last animation when the index runs past the end: with 3 of them, index 3 becomes
  // 2. The list must not be empty, which UpdateAttackAni checks.
  CurAtkAniIndex = std::min(index, static_cast<int32_t>(DefaultAttackAnis.size()) - 1);
  CheckTime = 0;
  mAniLength_ = PlayAni(DefaultAttackAnis[static_cast<size_t>(CurAtkAniIndex)]);
}

void Corvey::UpdateAttackAni() {
  if (DefaultAttackAnis.empty() || !aniEvent) return;
  // After a hit the row of attack animations starts from the first again, unless one of them is
  // already playing.
  if (actionSystem->BeforeActionCommand == eActionCommand::Hit && !IsCurrentAniAttack())
    return PlayAttackAni(0);
  if (aniEvent->curAniType == eAnimation::Idle01) PlayAttackAni(0);
  CheckTime += time::kPhysicsStep;
  // The small margin takes up rounding in the summed steps, which could otherwise cost one step
  // more.
  if (CheckTime >= mAniLength_ - 0.0001f) PlayAttackAni(CurAtkAniIndex + 1);  // the last one again and again
  if (cmptRotate)
    cmptRotate->UpdateRotation(
        Utility::GetDirWithoutY(Drone->mainTarget->object()->worldPosition(), object()->worldPosition()),
        true, 1);
}

// --- Walking alone

void Corvey::SetAutoMove(bool on) {
  if (!mbHasAutoMove_ || InArena()) return;
  // Stopped before anything else is decided, so a refused start also ends the old search for a
  // path.
  stop("UpdateFindPath");
  const ActionBase* action = on ? current() : nullptr;
  // She doesn't set off while input is paused, the drone has a target, or an action other than her
  // own walk is running.
  const bool isRefused =
      on && ((Input && Input->isPause) || (Drone && Drone->mainTarget) || (action && action != mActionMove_));
  IsAutoMove = on && !isRefused;
  if (IsAutoMove) {
    restart("UpdateFindPath", UpdateFindPath());
  } else if (!on) {
    // Clears the direction and sends it, so that the walk really stops. A refused start doesn't
    // come here and leaves the direction as it was.
    inputDir = {};
    SendInputAutoEvent();
  }
}
