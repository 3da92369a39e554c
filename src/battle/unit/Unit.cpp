/*
 * Sets up a battle unit, brings it into play and out again, and handles its commands, speed and
 * cut-scenes. Init gathers the components and builds actions, body and animation callbacks; buff
 * speeds can't be worked out before it, as it makes unitBuffStats. Activate clears the fighting
 * state through Reborn, and Deactivate ends what the unit shows and runs, so one object can be
 * used again. The speed methods store their rates in shared fields, from which SetSpeedRate works
 * out the speed anew. The animation speed set there also governs the unit's own time, which
 * deltaTime and fixedDeltaTime give.
 */
#include "battle/unit/Unit.h"

#include "assets/ResourceMgr.h"
#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/actions/hit/ActionImmune.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/enemy/BTBase.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/clip_relays.h"
#include "battle/unit/movement.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/World.h"
#include "core/util/scene_objects.h"
#include "core/util/texts.h"
#include "screens/Director.h"
#include "state/GameInfo.h"

REGISTER_CLASS(Unit)

// --- Set-up

Unit::Unit() : unit2ndStats(std::make_unique<Unit2ndStatsTable>()) {}
Unit::~Unit() = default;

void Unit::onCreated() { costumeUnit = get<CostumeUnit>(); }

void Unit::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  beforeChangeUnit = nullptr;
  if (InBattle()) {
    cmptBuffDebuff = object()->getOrAdd<CmptBuffDebuff>();
    cmptBuffDebuff->Unused = false;
  }
  unitBuffStats = std::make_unique<UnitBuffStats>(this);
  for (CmptBase* part : object()->getAllInChildren<CmptBase>()) part->ResetOwner();
  cmptMovement = get<CmptMovement>();
  cmptRotate = get<CmptRotateByDirection>();
  cmptJump = get<CmptJump>();
  InitActions();
  mListMinion.clear();
  unit2ndStats->Clear();
  // A kind's SetData has to run before the steps below: they read curShield to choose the super
  // armour and folder to find the animation files.
  SetData(id);

  BeforeSuperArmor = CurrentSuperArmor = eSuperArmor::None;
  mCreatedSuperArmorId_ = 0;
  SetSuperArmor(curShield > 0 ? eSuperArmor::Lv2 : eSuperArmor::None);
  m_crRestoreShield_ = {};
  curSp = battleConfig().USInitSP;
  InitBody();
  InitAnimations(faceAniControllerPath);

  scale = 1;
  mAddMaxHpRate = 0;
  holdPositionRef = 0;
  attacker = mainTarget = evadedTarget = nullptr;
  AttackerActionOnHit = nullptr;
  isFloating = isPause = isPauseFrame = false;
  // Until here charType holds its former value, or what SetData gave it, so the steps above can't
  // count on the new type.
  charType = type;
  LoadShieldEffects();
  const World* world = World::Instance();
  if (world && world->UIPlay) LoadHUDUI();

  isDying = isVisible = decideCritical = skipAttack = onlyLastAttack = lastAttackKnockBack = false;
  m_checkRayCastCol_ = true;
  sprintStartTimeRate = 1;
  floatingJumpPowerRatio = FLOATING_JUMP_POWER_RATIO;
  SetShadow();
  ListImmuneAtkAttr.clear();
  ListImmuneDebuffType.clear();
  Height = GetHeight();
}

void Unit::InitActions() {
  actionSystem = object()->getOrAdd<ActionSystem>();
  actionSystem->Init(this);
  actionSystem->AddAction(object()->getAllInChildren<ActionBase>());
  // The check comes after the object's own actions were added. A unit that brings none gets no
  // ActionHit or ActionImmune either, so HasNoAction stays true for it and Leave has nothing to
  // cancel.
  if (!InBattle() || actionSystem->HasNoAction()) return;
  actionSystem->AddAction(object()->getOrAdd<ActionHit>());
  actionSystem->AddAction(object()->getOrAdd<ActionImmune>());
}

void Unit::InitBody() {
  rigidBody = get<RigidBody>();
  // The constraints are bit flags: rotation is frozen everywhere, and in the arena the height as
  // well.
  mDefaultRigidbodyConstraints = RigidBody::Rotation;
  if (InArena()) mDefaultRigidbodyConstraints |= RigidBody::PositionY;
  Freeze(mDefaultRigidbodyConstraints);

  // The main collider is added when missing, while rigidBody may stay null. ListCollider is
  // emptied first, so a second Init doesn't list the same colliders twice.
  MainCollider = object()->getOrAdd<UnitCollider>();
  ListCollider.clear();
  auto* wall = ResourceMgr::LoadFromAssetBundle<Surface>("etc", "Etc/PhysicMaterial/PM_Wall");
  for (UnitCollider* collider : object()->getAllInChildren<UnitCollider>()) {
    collider->Init();  // the object may have got another unit
    if (collider->HitCollider) collider->HitCollider->surface = wall;
    if (collider != MainCollider) ListCollider.push_back(collider);
  }
  // Lowers the centre of mass by half the capsule's height: a height of 1.8 puts it at y = -0.9.
  if (rigidBody) rigidBody->centerOfMass = {0, -MainCollider->height() * 0.5f, 0};
}

void Unit::InitAnimations(const std::string& faceAniControllerPath) {
  afterImg = get<AfterImageComponent>();
  if (afterImg) afterImg->SetParent(this);
  if (!costumeUnit) costumeUnit = get<CostumeUnit>();
  // The flag works both ways: set in the template it prevents the search, and a search that finds
  // nothing sets it. Once set, a later Init doesn't search again.
  aniEvent = withoutAniEvent ? nullptr : getInChildren<AniEvent>();
  withoutAniEvent = !aniEvent;
  if (!aniEvent) return;

  aniEvent->Init(this, folder, faceAniControllerPath);
  aniEvent->GetBones();
  const std::string model = AniEvent::ModelName(*object());
  // The model's name serves as both directory and file name: folder "A" and model "B" give
  // Unit/A/B/B.bytes for the events and Unit/A/B/B_snd.bytes for the sounds.
  const auto file = [&](const char* ending) {
    return ResourceMgr::LoadFromAssetBundle<FileAsset>("unit",
                                                       fillIn("Unit/{0}/{1}/{1}{2}", folder, model, ending));
  };
  aniEvent->LoadEvent(file(".bytes"), file("_snd.bytes"));
  ListenToFrames();
  // isClone must be set before Init for this to work. A clone still gets the frame callbacks
  // above, so it attacks and steps by its own animation.
  if (isClone) return;  // the camera is its owner's
  aniEvent->OnUseCameraSetting.add(this, &Unit::OnUseCameraSetting);
  aniEvent->OnEndCameraSetting.add(this, &Unit::OnEndCameraSetting);
  aniEvent->OnCameraShake.add(this, &Unit::OnCameraShake);
}

// The callbacks are assigned, not added, so after a second Init each still calls this unit once.
// The methods are virtual: a kind's override is called although the base's is named here.
void Unit::ListenToFrames() {
  aniEvent->OnAttack = {this, &Unit::OnAttack};
  aniEvent->OnFire = {this, &Unit::OnFire};
  aniEvent->OnStepForward = {this, &Unit::OnStepForward};
  aniEvent->OnChangeColor = {this, &Unit::OnChangeColor};
  aniEvent->OnJump = {this, &Unit::OnJump};
}

void Unit::LoadHUDUI() {
  if (grade == eGrade::Boss) return;
  // The icon is made once and kept for later calls of Init; if it can't be made, the unit goes on
  // without one.
  if (!uiBuffDebuffIcon)
    uiBuffDebuffIcon = ResourceMgr::CreateFromAssetBundle<UI3DBuffDebuffIcon>("ui", "UI/BuffDebuff");
  if (!uiBuffDebuffIcon) return;
  uiBuffDebuffIcon->object()->name = "BuffDebuffIcon_" + object()->name;
  uiBuffDebuffIcon->object()->setParent(object());
  Utility::InitTransform(uiBuffDebuffIcon->object());
  uiBuffDebuffIcon->Init(this);
}

void Unit::AddInputController() {
  Input = object()->getOrAdd<InputController>();
  Input->Init(DIRECTION_COUNT, World::Instance() ? World::Instance()->UIPlay : nullptr);
}

// beforePlayer may be null. Its controller is destroyed before this unit gets one, so the input
// passes from one to the other.
void Unit::ChangeInputController(Unit* beforePlayer) {
  if (beforePlayer && beforePlayer->Input) destroy(beforePlayer->Input.get());
  AddInputController();
}

eAnimation Unit::GetHitValue(std::string_view name) {
  // An unknown name falls back to None. Max is a name of the enum too and would be found, so it is
  // turned into None separately.
  const eAnimation value = enumValue(name, eAnimation::None);
  return value == eAnimation::Max ? eAnimation::None : value;
}

// --- Into play and out of it

bool Unit::IsActivate() const { return IsShow && object()->active(); }

// State, body and layer are put right while the object is still inactive, if it was; only then is
// it switched on. Reborn leaves life and shield alone, so whoever reuses a unit has to set them.
void Unit::Activate() {
  IsShow = true;
  Reborn();
  SetGroundedRigidBody();
  RestoreCollision();
  ShowShadow(true);
  if (aniEvent) aniEvent->SetOriginalShaderColor();
  if (isClone && cloneOwner) Utility::SetLayer(object(), cloneOwner->SummonsLayer(), true);
  object()->setActive(true);

  if (MainCollider) {
    // Keeps the square of the smallest half side: bounds of 1 x 2 x 0.8 have halves 0.5, 1 and
    // 0.4, which gives 0.16.
    const Vec3 half = MainCollider->bounds().size() * 0.5f;
    const float extent = std::min({half.x, half.y, half.z});
    m_sqrMinExtent_ = extent * extent;
  }
  // Places taken around this unit in an earlier life are free again.
  for (auto& place : m_directions_) place.used = false;
  // The previous position starts at the present one, so that the jump from where it was last in
  // play doesn't count as movement.
  m_prevPos_ = object()->worldPosition();
  if (child) child->Activate();
  posOnGround = object()->worldPosition();

  if (hpBar) {
    hpBar->Init(this);
    hpBar->object()->setActive(false);
  }
  if (uiBuffDebuffIcon && grade != eGrade::Boss) uiBuffDebuffIcon->Init(this);
  if (World* world = World::Instance(); world && isClone) world->AddPlayerSummons(this);
}

void Unit::Leave() {
  IsShow = IsUsing = false;
  // A clone's action is not cancelled here; Reborn does that when the clone is next activated.
  if (!isClone && actionSystem && !actionSystem->HasNoAction()) actionSystem->CancelCurrentAction();
  if (hpBar) hpBar->object()->setActive(false);
  if (uiBuffDebuffIcon && grade != eGrade::Boss) uiBuffDebuffIcon->End();
}

void Unit::Deactivate() {
  Leave();
  if (aniEvent) aniEvent->Clear(true);
  // Counterpart of AddPlayerSummons in Activate; only clones are entered there.
  if (World* world = World::Instance(); world && isClone) world->RemovePlayerSummons(this);
  stopRoutines();
  object()->setActive(false);
}

void Unit::Reborn() {
  attacker = mainTarget = evadedTarget = nullptr;
  AttackerActionOnHit = nullptr;
  isDying = isFloating = false;
  MarkingInfo.Init();
  if (rigidBody) rigidBody->velocity = {};
  if (actionSystem) actionSystem->CancelCurrentAction();
  // Works the speed out again without a given rate. Rates of buffs and sprint that are still
  // stored count as before.
  SetSpeedRate(0, true, true);
  StopPauseFrame();
  m_stepForwardEvt = {};
  reserveStun = false;
  checkRayCollision = true;
  TemporaryInvincible = false;
  mCreatedSuperArmorId_ = 0;
  if (MainCollider && MainCollider->IsEnable()) SetGroundedRigidBody();
  mListCurrentAbnormalAttr.clear();
  StayOnProjectile = nullptr;
  StayOnBoxCollider = nullptr;
}

// Life is set to 0 first, so all that is called from here on finds the unit dead. isDying is not
// set here; DropItem does that.
void Unit::SetDie() {
  curHp = 0;
  RestoreSpeed();
  if (hpBar) hpBar->object()->setActive(false);
  holdPositionRef = 0;
  skipAttack = false;
  if (cmptBuffDebuff) cmptBuffDebuff->Clear();
  StopStepForward();
  SetDieRigidbody();
  OnEndGame();
}

// --- What it does

ActionBase* Unit::CommandAction(eActionCommand command, ActionParamPtr param) {
  using enum eAllowAction;
  // These limits come before the choice of action system, so they also hold for supporters and
  // independent actions.
  if (AllowAction == None) return nullptr;
  if (AllowAction == Attack && !ActionSystem::IsAnyAttackAction(command)) return nullptr;
  if (AllowAction == MoveAndDash && !ActionSystem::IsMoveAction(command) &&
      !ActionSystem::IsDashAction(command))
    return nullptr;

  // Without a second system a supporter's command goes on to the unit's own one below.
  if (actionSystem2 && ActionSystem::IsSupporterAction(command)) {
    actionSystem2->DoAction(command, std::move(param), false);
    return nullptr;
  }
  // An action found here runs beside the others only if it is marked independent; otherwise param
  // is still untouched and goes to the main system.
  const ActionBase* beside = ActionSystem3 ? ActionSystem3->GetAction(command) : nullptr;
  if (beside && beside->IndependentActionSystem) {
    ActionSystem3->DoAction(command, std::move(param), false);
    return nullptr;
  }
  return actionSystem ? actionSystem->DoAction(command, std::move(param), true) : nullptr;
}

// --- Speed and time

// How fast its own time goes.
static float pace(const Unit& unit) {
  // A paused cut-scene stops the time of every unit. Otherwise time follows the animation: at
  // speed 0.5 a frame of 0.02 seconds counts as 0.01. Units without animations run at 1.
  const Director* playing = Director::CurrentPlaying();
  if (playing && playing->isPause) return 0;
  return unit.aniEvent && !unit.withoutAniEvent ? unit.aniEvent->aniSpeed() : 1;
}

float Unit::deltaTime() const { return pace(*this) * time::delta(); }
float Unit::fixedDeltaTime() const { return pace(*this) * time::kPhysicsStep; }

// Stored rates are not applied here; they count again from the next SetSpeedRate.
void Unit::SetSpeed(float newSpeed) { originalSpeed = speed = newSpeed; }

// With originalSpeed 4, buff 0.5, sprint 0.25 and no given rate, the sum is 0.75 and the speed 7;
// a temporary rate of 0.1 makes it 7.7. A sum of -1 or less gives 0, never a negative speed.
// Sprint is taken out for the animation, which plays at 1.5 here. aniSpeedRate is not stored, so
// the next call drops it.
void Unit::SetSpeedRate(float aniSpeedRate, bool withAniSpeed, bool changeEffectSpeed) {
  const float rate = SpeedRateByBuff + SpeedRateBySprint + aniSpeedRate;
  speed = std::max(0.0f, originalSpeed + rate * originalSpeed);
  speed += speed * TemporarySpeedRate;
  if (withAniSpeed && aniEvent)
    aniEvent->SetAniSpeed(std::max(0.0f, rate - SpeedRateBySprint + 1), changeEffectSpeed);
  // The child receives the whole sum as its given rate and adds its own stored rates to it.
  if (child) child->SetSpeedRate(rate, true, true);
}

void Unit::SetSpeedRateBySprint(float rate) {
  SpeedRateBySprint = rate;
  SetSpeedRate(0, false, true);
}

void Unit::SetTemporarySpeedRate(float rate) {
  // The rate is stored before the recalculation below, which would otherwise still use the old
  // one. Rate 0 leaves the present speed as it is, so the speed is worked out anew by setting the
  // sprint rate to 0; this ends a sprint as well.
  TemporarySpeedRate = rate;
  speed += speed * rate;
  if (rate == 0) SetSpeedRateBySprint(0);
}

void Unit::SetSpeedRateByBuff(float rate, bool withAniSpeed, bool changeEffectSpeed) {
  SpeedRateByBuff = rate;
  SetSpeedRate(0, withAniSpeed, changeEffectSpeed);
}

// Needs unitBuffStats, so Init must have run. Only a Player can count as using an ultimate skill;
// for other units the flag is false.
void Unit::SetSpeedRateByCalcBuff(eToExecuteType toExecuteType, bool withAniSpeed, bool changeEffectSpeed) {
  const auto* player = dynamic_cast<const Player*>(this);
  const UnitBuffStats::Use use{.toExecuteType = toExecuteType,
                               .isUltimateSkill = player && player->UsingUltimateSkill,
                               .target = this};
  SetSpeedRateByBuff(unitBuffStats->Calc(use, UnitBuffStats::eBuffStatType::Speed, 0), withAniSpeed,
                     changeEffectSpeed);
}

// Goes down the chain of children and sets speeds directly. The stored rates remain, so the next
// SetSpeedRate applies them again.
void Unit::RestoreSpeed() {
  for (Unit* unit = this; unit; unit = unit->child) {
    unit->speed = unit->originalSpeed;
    if (unit->aniEvent) unit->aniEvent->SetAniSpeed(1, true);
  }
}

// --- Its cut-scenes

void Unit::AddDirector(const std::string& key, Director* director) {
  // The first director under a key stays; a later one is ignored and not initialised.
  if (!director || HasDirector(key)) return;
  director->Init(this);
  m_dicDirector_[key] = director;
}

Director* Unit::GetDirector(const std::string& key) const {
  // Uses find because operator[] would enter an empty director for each unknown key.
  const auto found = m_dicDirector_.find(key);
  return found == m_dicDirector_.end() ? nullptr : found->second.get();
}

float Unit::GetDirectorDuration(const std::string& key) const {
  const Director* director = GetDirector(key);
  return director ? director->GetDuration() : 0;
}

bool Unit::PlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2,
                        Callback<void()> CallbackOnEnd3, Callback<void()> CallbackOnEndLoopOnce) {
  Director* director = GetDirector(key);
  if (!director) return false;
  // An empty callback leaves the one that the director already has. All are set before Play, so
  // that they are in place when it starts.
  if (CallbackOnEnd2) director->SetCallbackOnEnd2(std::move(CallbackOnEnd2));
  if (CallbackOnEnd3) director->SetCallbackOnEnd3(std::move(CallbackOnEnd3));
  if (CallbackOnEndLoopOnce) director->SetCallbackOnEndLoopOnce(std::move(CallbackOnEndLoopOnce));
  director->Play();
  return true;
}

bool Unit::HoldPlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2,
                            Callback<void()> CallbackOnEnd3, Callback<void()> HoldCallbackOnEnd) {
  if (Director* director = GetDirector(key); director && HoldCallbackOnEnd)
    director->SetHoldCallbackOnHoldCallback(std::move(HoldCallbackOnEnd));
  // Naming Unit:: calls the base's version directly, so what a kind adds in its own PlayDirector
  // doesn't happen here. An unknown key gives false there.
  return Unit::PlayDirector(key, std::move(CallbackOnEnd2), std::move(CallbackOnEnd3));
}

bool Unit::DeactivateDirector(const std::string& key) {
  Director* director = GetDirector(key);
  if (director) director->object()->setActive(false);
  // True means that the key is known, not that the cut-scene was playing. The director stays
  // registered.
  return director;
}
