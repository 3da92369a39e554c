#pragma once
// Unit: whoever can be hit in a battle: heroes, enemies, minions, drones, scenery.
//
// A unit is made of its template and set up once with Init. Activate brings it into play, as new; Deactivate
// takes it out, and with it every routine that it runs. So a routine that must outlive it runs on the World.
// A kind overrides what it does otherwise and calls the base's operation where it adds to it.
//
// The road of a hit: a frame of an animation calls OnAttack, which tells the world. The world finds who
// stands in the way and calls OnHit of each; that one loses life and shield, and its kind makes it react.
// Then the world tells the attacker with OnSuccessAttack. A projectile takes the same road by OnFire and
// OnProjectileHit. A hit may kill, hide or destroy anybody: look again after each call.
//
// All may read the fields; those marked "others" are also written from outside. Speeds are metres a second.
// Defence and critical rates are ten-thousandths, shares are fractions of 1.

#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "assets/effects/battle.h"
#include "battle/actions/action_params.h"
#include "core/enums/actions.h"
#include "core/enums/animation.h"
#include "core/enums/attacks.h"
#include "core/enums/battle.h"
#include "core/enums/battle_events.h"
#include "core/enums/battle_options.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"

namespace engine {
class Look;
class ParticleSystem;
}  // namespace engine
class ActionBase;
class ActionSystem;
class AfterImageComponent;
class AniEvent;
class BTBase;
class CharData;
class CmptBuffDebuff;
class CmptJump;
class CmptMovement;
class CmptRotateByDirection;
class CostumeUnit;
class Director;
class InputController;
class PlayerMinion;
class Projectile;
class UI3DBuffDebuffIcon;
class UIHpBar;
class Unit2ndStatsTable;
class UnitBuffStats;
class UnitCollider;
class WeaponData;
struct BaseEvent;
struct BuffEvent;
struct sAniEvent;
using AniEventPtr = std::shared_ptr<sAniEvent>;

class Unit : public BattleUnit {
  CLASS(Unit, BattleUnit)

  // --- Who it is; set up from its row
  NESTED_ENUM(eMonType, int32_t, None = 0, Human = 1, Machine = 2, Devil = 3)
  NESTED_ENUM(eGrade, int32_t, None = 0, Normal = 1, Epic = 2, Boss = 3)
  int32_t tableId = 0;
  std::string folder;  // of its files in the bundle "unit"
  eCharacterType charType{};
  eMonType monType = eMonType::None;
  eGrade grade = eGrade::None;
  std::string tableName;  // as the player reads it
  std::string IconName;
  float scale = 0;
  Ref<Unit> parent;            // the body that it is a part of
  Ref<Unit> child;             // a second body that does as this one
  Ref<Unit> beforeChangeUnit;  // whose place it took

  // --- Set-up
  virtual void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath);
  virtual void SetData(int32_t /*tableId*/) {}  // from its row; within Init, while it is still hidden
  virtual void LoadHUDUI();
  virtual void LoadShieldEffects() {}

  // --- Into play and out of it. Reborn makes it as new.
  bool IsShow = false;
  bool isDying = false;              // until it is reborn
  bool isLockDie = false;            // at 0 life it doesn't die yet
  bool IsActivate() const override;  // shown, and in play
  virtual void Activate();
  virtual void Deactivate();
  virtual void Reborn();
  virtual void SetDie();
  virtual void OnDie() { SetDie(); }
  virtual void DropItem() { isDying = true; }
  void SetAlive() { curHp = 1; }
  void LockDie(bool lockDie) { isLockDie = lockDie; }

  virtual void OnGameStart() {}
  virtual void OnMissionStart() {}
  virtual void OnGameEnd() {}
  virtual void OnEndGame() {}

  bool isPause = false;
  virtual void Pause();
  virtual void Resume();

  // --- Its own time: as fast as its animations, and none while a cut-scene holds the battle. Each rule says
  // whether it counts this, plain physics steps, frames or seconds.
  float deltaTime() const;       // of this frame
  float fixedDeltaTime() const;  // of a physics step
  float GetStep() const override { return fixedDeltaTime(); }

  // --- Life, skill points, shield. What changes is shown, too.
  float maxHp = 0;
  float curHp = 0;  // 0 or less: dead
  float mAddMaxHpRate = 0;
  float curSp = 0;
  float maxShield = 0;
  float curShield = 0;    // above 0 it holds super armour Lv2
  bool isGroggy = false;  // a broken shield leaves it groggy, not only stunned
  float GetHp() const override { return curHp; }
  virtual float GetMaxHp() { return 0; }
  virtual void AddHp(eToExecuteType toExecuteType, float add);
  virtual void AddHpPercentage(eToExecuteType toExecuteType, float addPercentage);  // of all life
  virtual void AddHpPerCost(eToExecuteType toExecuteType, float addPercentage);     // of what it has lost
  virtual void SubHp(float damage, bool isCritical);
  virtual void UseSp(float sp, bool decrease);
  virtual void SpRegenIncRate(float /*value*/) {}
  virtual bool SubShield(float sub);
  virtual void EndDotShieldDmg() {}
  virtual void BreakShield();
  virtual void UpdateShieldGauge() {}
  virtual void StunAfterShieldBreak() {}
  void ChargeShield();
  void ChargeShieldImmediate();

  // --- Strength
  float attackPower = 0;
  float defenceRate = 0;
  float criticalRate = 0;
  float fixCriticalRate = 1;                        // times the chance
  float IncreaseSkillAtkValue = 0;                  // others
  float IncreaseSummonsAttackPowerRate = 0;         // others
  std::unique_ptr<Unit2ndStatsTable> unit2ndStats;  // options of weapons and skills
  std::unique_ptr<UnitBuffStats> unitBuffStats;     // changes by buffs; none before Init
  void SetAttackPower(float power) { attackPower = power; }
  virtual float GetUltimateSkillDefaultAtkPower() { return attackPower; }

  // --- Speed. The rates add up: buffs, sprint and the one given here; the temporary one comes on top of
  // them.
  float originalSpeed = 0;
  float backwardSpeed = 0;
  float speed = 0;  // now
  float SpeedRateByBuff = 0;
  float SpeedRateBySprint = 0;
  float TemporarySpeedRate = 0;
  float sprintStartTimeRate = 0;  // others
  void SetSpeed(float speed);
  void SetSpeedRate(float aniSpeedRate, bool withAniSpeed, bool changeEffectSpeed);
  void SetSpeedRateBySprint(float rate);
  void SetTemporarySpeedRate(float rate);
  virtual void SetSpeedRateByBuff(float rate, bool withAniSpeed, bool changeEffectSpeed);
  virtual void SetSpeedRateByCalcBuff(eToExecuteType toExecuteType, bool withAniSpeed,
                                      bool changeEffectSpeed);
  void RestoreSpeed();

  // --- What it does; its ActionSystem holds its actions. CommandAction gives none when it may not, and for
  // those that act beside it.
  NESTED_ENUM(eAllowAction, int32_t, None = 0, MoveAndDash = 1, Attack = 2, All = 3)
  Ref<ActionSystem> actionSystem;
  Ref<ActionSystem> actionSystem2;                     // a player's supporter acts beside it
  Ref<ActionSystem> ActionSystem3;                     // and so do some battle options
  eAllowAction AllowAction = eAllowAction::All;        // others, as the next two
  eActionCommand IgnoreAction = eActionCommand::None;  // it refuses this one
  bool skipAttack = false;                             // it can't attack
  virtual ActionBase* CommandAction(eActionCommand actionCommand, ActionParamPtr param = nullptr);
  virtual void OnEndAction() {}
  virtual float OnBored() { return 0; }  // it has stood about for long; seconds that somebody talks of it
  virtual void ShowWeapon(bool /*show*/) {}

  // --- Who decides that: a person, or a behaviour tree. Those of trees are true when there is one and it
  // obeys.
  static constexpr int32_t DIRECTION_COUNT = 360;  // of the stick
  Ref<InputController> Input;
  Ref<BTBase> AI;
  bool isNoAttack = true;  // asked by behaviour trees
  void AddInputController();
  void ChangeInputController(Unit* beforePlayer);
  void AddAIController(const std::string& aiFileName);
  virtual bool StartBT();
  virtual bool StopBT();
  virtual void ResetBT();

  // --- Whom it may strike. Heroes and enemies answer these; others strike nobody. The lists are the caller's
  // own.
  using Units = std::vector<Ref<Unit>>;
  using Colliders = std::vector<Ref<UnitCollider>>;
  virtual Colliders GetTargetColliderList(bool /*onlyMainCollider*/) { return {}; }
  virtual Colliders GetTargetColliderListByAround(const Vec3& /*pos*/, float /*radius*/,
                                                  bool /*onlyMainCollider*/) {
    return {};
  }
  virtual UnitCollider* GetMainTargetCollider(bool /*onlyEnemy*/, float /*checkDist*/ = 0,
                                              bool /*skipHasShieldTarget*/ = false,
                                              bool /*onlyAir*/ = false) {
    return nullptr;
  }
  virtual UnitCollider* GetRandomTargetCollider(bool /*onlyEnemy*/) { return nullptr; }
  virtual UnitCollider* GetRandomTargetColliderByAround(float /*radius*/) { return nullptr; }
  virtual Units GetEnemyList(bool /*onlyEnemy*/) { return {}; }
  virtual Units GetEnemyListByAbnormalAttr(EAttackAttr /*attr*/) { return {}; }
  virtual Colliders GetEnemyColliderList() { return {}; }

  // --- Its targets
  Ref<Unit> mainTarget;
  Ref<Unit> lastHitTarget;  // its main target before
  Ref<Unit> evadedTarget;   // whose attack it evaded last
  Units listHitTarget;      // of its present attack
  int32_t AggroValue = 0;   // others; the higher, the more enemies go for it
  virtual void SetMainTarget(Unit* target);
  virtual void Retarget();
  void SetEvadedTarget(Unit* target);
  void SetListTarget(const Units& targets);
  void RemoveTarget(Unit* target);
  bool HasHitTarget() const { return !listHitTarget.empty(); }
  Unit* GetAliveHitTarget() const;

  // --- How they stand to each other
  UnitCollider* GetNearestColliderFromPos(const Vec3& pos) const;
  Vec3 GetTargetCapsuleEdgePos(Unit* target) const;  // the point of its surface that faces this unit
  float GetDistance(Unit* target) const;             // to its surface
  bool IsTargetInAttackRange(const UnitCollider* hitCollider, eAttackDirection atkDir, float angle,
                             float atkRange) const;
  bool CheckTargetDist(eActionCommand actionCommand, float f);       // in reach of that action, times f
  void SortTargetColliderListByNearDistance(Colliders& list) const;  // near and ahead come first
  void SortTargetListByNearDistance(Units& list) const;

  // Attackers share out eight places around their target; a place is free again when its holder returns it,
  // dies or leaves.
  Vec3 GetTargetDirection(Unit* target, int32_t* selectedIndex);  // takes one
  Vec3 GetTargetDirection(Unit* target, int32_t index) const;
  void ReturnTargetDirection(Unit* target, int32_t index);

  // --- Striking
  AniEventPtr onAtkAniEvt;  // its present attack
  eAttackDirection currentAtkDir = eAttackDirection::Front;
  bool curSuccessAttack = false;
  eHitState curHitState = eHitState::Success;
  int32_t comboCount = 0;
  float lastAttackPower = 0;         // damage of its last hit
  Ref<Projectile> LastProjectile;    // of its last hit
  bool decideCritical = false;       // others, as the next two: its hits are critical, without a roll
  bool onlyLastAttack = false;       // only the last blow of a combo counts
  bool lastAttackKnockBack = false;  // and knocks back
  virtual bool OnAttack(AniEventPtr evt, float atkRatio, bool notAniEventAtk);
  virtual bool OnAttackOnEndAction(AniEventPtr evt);
  virtual bool OnFire(AniEventPtr evt);
  virtual void OnProjectileHit(Projectile* projectile, UnitCollider* targetCollider, bool notAniEventAtk);
  virtual void OnSuccessAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId,
                               bool isProjectile, bool isCritical, Projectile* projectile);
  virtual void OnOnlyDamageAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId,
                                  bool isProjectile, bool isCritical, Projectile* projectile);
  virtual Unit* GetShooter() { return this; }  // whose shots these are: a drone's are its owner's
  virtual void ClearCombo() {}

  // --- Being hit. OnHit is true when this hit broke the shield.
  NESTED_ENUM(eKnockBackType, int32_t, None = 0, Normal = 1, KnockDown = 2)
  Ref<Unit> attacker;  // who hit it last, with what and in which action
  AniEventPtr attackerAniEvt;
  Ref<ActionBase> AttackerActionOnHit;
  std::vector<eAnimation> m_listAniHit;  // by eHitDirection, from Left on
  virtual bool OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
                     bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill);
  float CalcDamage(Unit* attacker, eToExecuteType toExecuteType, float damage, bool& isCritical,
                   bool isRangeAttack, bool skipCritical, Projectile* projectile, bool isUltimateSkill);
  virtual bool IsMeleeTarget() const { return true; }  // else only projectiles and chosen hits reach it
  virtual bool IsImmuneFloat() const { return false; }
  virtual bool IsImmuneDown() const { return false; }
  virtual bool IsImmuneKnockback() const { return false; }
  virtual bool IsImmunePulling() const { return false; }
  virtual bool IsAttackImpossible() const { return false; }
  virtual eKnockBackType GetKnockBackType() const { return eKnockBackType::Normal; }
  bool HasHitAni() const;
  eAnimation GetHitAni(eHitDirection hitDir) const;
  static eAnimation GetHitValue(std::string_view name);  // of an animation's name; None for others
  void RemoveHitTarget();
  void UpdateTargetHp(Unit* target);

  // A hit holds both for some frames of real time, 30 a second.
  bool isPauseFrame = false;
  void StartPauseFrame(bool isCritical, float pauseFrame, bool isAttacker);
  void StopPauseFrame();

  // --- Super armour: Lv1 and Lv2 take hits without a reaction, Invincible takes none. A raise gives a number
  // that takes it back, once; 0 when nothing was raised. A unit with a shield stays at Lv2.
  NESTED_ENUM(eSuperArmor, int32_t, None = 0, Lv1 = 1, Lv2 = 2, Invincible = 3)
  eSuperArmor CurrentSuperArmor = eSuperArmor::None;  // others
  eSuperArmor BeforeSuperArmor = eSuperArmor::None;   // others
  uint32_t SetSuperArmor(eSuperArmor newSuperArmor);
  void RestoreSuperArmor(uint32_t changedSuperArmorId);
  void ForceSetSuperArmor(eSuperArmor superArmor);

  // Hits of such attackers only do damage.
  NESTED_ENUM(ESuperArmorConditionType, int32_t, NONE = 0, GRADE = 1, MON_TYPE = 2)
  struct sConditionalSuperArmor {
    ESuperArmorConditionType conditionType = ESuperArmorConditionType::NONE;
    int32_t compareValue = 0;
    eSuperArmor superArmor = eSuperArmor::None;
  } ConditionalSuperArmor;

  // --- Buffs, debuffs, marks and other events. OnEvent is true when it was dealt with or refused.
  Ref<CmptBuffDebuff> cmptBuffDebuff;
  virtual bool OnEvent(BaseEvent& evt);
  virtual void ExecuteBattleOption(eBOTimingType /*timingType*/, int32_t /*actionTableId*/,
                                   bool /*isProjectile*/, bool /*skipWeaponBO*/, Projectile* /*projectile*/) {
  }
  virtual void EndBattleOption(int32_t battleOptionSetId);
  bool HasBuff() const;
  bool HasDebuff() const;
  bool HasBuffIcon(eBuffIconType bufficon) const;
  float GetDebuffTimeReduceValue(eToExecuteType toExecuteType) const;
  void SetAtkPowerUpRate(const BuffEvent& evt);  // its weapons glow
  void ClearAtkPowerUpRate();

  bool TemporaryInvincible = false;  // others, as all of these
  bool reserveStun = false;
  bool HoldSupporterSkillCoolTime = false;
  int32_t holdPositionRef = 0;  // how many effects hold it where it is
  std::vector<EAttackAttr> ListImmuneAtkAttr;
  std::vector<eEventType> ListImmuneDebuffType;
  Ref<Projectile> StayOnProjectile;  // the area it stands in
  Ref<BoxCollider> StayOnBoxCollider;

  void AddAbnormalAttr(EAttackAttr attr);  // each one is taken back once
  void RemoveAbnormalAttr(EAttackAttr attr);
  bool IsCurrentAbnormalAttr(EAttackAttr attr) const;

  // A debuff's mark; hits on the marked one have the effect that its type names.
  NESTED_ENUM(eMarkingType, int32_t, None = 0, ConnectingAttack = 1, GiveHp = 2, AccumDamageDown = 3,
              EndOfMarkingAttack = 4, EndOfMarkingRangeAttack = 5)
  struct sMarkingInfo {
    eMarkingType MarkingType = eMarkingType::None;
    float Value1 = 0, Value2 = 0, Value3 = 0;
    float AccumValue = 0;
    float DmgRatio = 1;
    int32_t EffId = 0;
    void Init() { *this = {}; }
  } MarkingInfo;
  void SetMarkingType(eMarkingType type, float value1, float value2, float value3, int32_t effId);

  // --- Its body, with one main capsule; both may be missing, as with scenery. On the ground its weight holds
  // it, in the air it is heavy and nobody pushes it away. A kinematic body goes through everything.
  static constexpr float FLOATING_JUMP_POWER_RATIO = 1.17f;
  Ref<RigidBody> rigidBody;
  Ref<UnitCollider> MainCollider;
  std::vector<Ref<UnitCollider>> ListCollider;  // the others
  bool isGrounded = false;
  bool isFalling = false;
  bool isFloating = false;           // knocked into the air
  float floatingJumpPowerRatio = 0;  // others; how high a launch throws it
  virtual void SetGroundedRigidBody();
  virtual bool SetFloatingRigidBody();  // false without body or capsule
  virtual void SetFallingRigidBody(bool useGravity);
  void SetKinematicRigidBody(bool kinematic, bool ignoreGravity);
  void SetDieRigidbody();

  // --- Its size and place
  float Height = 0;  // others
  Vec3 posOnGround;  // others; where it last stood
  Vec3 GetCenterPos() const override;
  virtual Vec3 GetHeadPos(float heightRatio) const;
  Vec3 GetColliderCenter() const override;
  float GetColliderRadius() const override;

  // --- Moving it. Who is tied to a line, by itself or by a view from the side, never leaves it.
  NESTED_ENUM(eAxisType, int32_t, Z = 0, X = 1, None = 2)
  Ref<CmptMovement> cmptMovement;
  Ref<CmptRotateByDirection> cmptRotate;
  Ref<CmptJump> cmptJump;
  eAxisType LockAxis = eAxisType::None;  // others
  void SetLockAxis(eAxisType axisType);  // ties it to a line
  void AddLockYAxis();
  void MoveTo(const Vec3& place);
  Vec3 OnLine(Vec3 place) const;  // as near as it gets to there
  // These touch nothing on the way and end the speed it had.
  void SetInitialPosition(const Vec3& pos, const Quat& rot, float Scale);
  void SetInitialRigidBodyPos(const Vec3& pos, const Quat& rot);

  virtual void LookAtTarget(const Vec3& targetPos);  // turns, without looking up or down
  void LookAtTargetByCmptRotate(const Vec3& targetPos, float lerpSpeed);

  // --- Walls and whom it walks into. Which layers meet counts for everybody.
  bool checkRayCollision = false;  // others; walls stop it, however fast it is
  void IgnoreCollision();
  void RestoreCollision();
  void EnableRayCastCol(bool enable);
  virtual void CheckRaycastCollision();
  virtual std::optional<Vec3> IsCollisionWall(const Vec3& startPos,
                                              const Vec3& endPos);  // where it would stop
  Vec3 CheckCollisionWall(const Vec3& startPos, const Vec3& endPos) const;
  bool IsBeforeGround(float dist) const;
  bool NeedEscape() const;  // a wall is right behind it

  // --- Steps forward of attacks, pulls and shakes. They run as routines; a new one of its kind ends the old
  // one. OnStepForward stops before its target, or goes through it; false while something holds it.
  virtual bool OnStepForward(float remainTime, float dist, bool ignoreTarget, float cutFrameLength,
                             bool ignoreY);
  void StartStepForward(Unit* target, float remainTime, float dist);  // 0: until they touch
  void StartStepForward(float remainTime, const Vec3& dest, Callback<void()> callbackOnEnd);
  void StartStepForward(float remainTime, const Vec3& dir, float dist, Callback<void()> callbackOnEnd);
  void StopStepForward();
  void SetStepForwardRatio(float distRatio, float speedRatio);  // of this step
  void SetStepForwardDir(const Vec3& dir) { m_stepForwardEvt.dir = dir; }
  virtual void Dragged(Unit* attacker, float speed);
  virtual void EndDragged();
  virtual void Shake();

  // --- What is seen of it. Hidden meshes are for the eye alone: it acts and is hit as before.
  bool IsShowMesh = true;
  bool isVisible = false;  // the camera sees it
  Ref<CostumeUnit> costumeUnit;
  Ref<AfterImageComponent> afterImg;
  Ref<UIHpBar> hpBar;
  Ref<UI3DBuffDebuffIcon> uiBuffDebuffIcon;  // a boss has none
  virtual void Show();
  virtual void Hide();
  // False when nothing changes. With isLock nobody changes it until the lock is released.
  virtual bool ShowMesh(bool show, bool isLock = false);
  virtual void ReleaseLockShowMesh() { mLockShowMesh = false; }
  bool IsMeshShown() const override { return IsShowMesh; }
  virtual void CheckVisible();
  virtual void GetBones();  // again after each change of dress
  SceneObject* GetBone(std::string_view name) const override;
  void StartDissolve(float duration, bool backward, const Color& color);  // or it comes back from nothing

  virtual void SetShadow();  // that of its template, or else one like all others; none at the lowest graphics
  void ShowShadow(bool show);
  void RemoveShadow();  // for good

  // --- Animations. Whoever plays one gets its length in seconds, 0 when there is none, at once and without a
  // picture. PlayAni fades over from another one and leaves the one that plays already alone; the immediate
  // forms begin at once, and anew. The way back to idle or to another one is cancelled by the next one.
  Ref<AniEvent> aniEvent;
  float PlayAni(eAnimation aniType, int32_t layer = 0, bool backToIdle = false);
  float PlayAni(eAnimation aniType, int32_t layer, eFaceAnimation faceAniType, int32_t faceAniLayer);
  float PlayAniImmediate(eAnimation aniType, float normalizeTime = 0, bool backToIdle = false);
  float PlayAniImmediate(eAnimation aniType, eFaceAnimation faceAniType, int32_t faceAniLayer);
  float PlayAniToBackAni(eAnimation aniType, int32_t layer, bool backToAni, eAnimation backAniType);
  float PlayAniImmediateToBackAni(eAnimation aniType, float normalizeTime, bool backToAni,
                                  eAnimation backAniType);
  float PlayAniToBackAniWithAlpha(eAnimation aniType, int32_t layer, float alpha, bool backToAni,
                                  eAnimation backAniType);
  float PlayAniImmediateToBackAniWithAlpha(eAnimation aniType, float normalizeTime, float alpha,
                                           bool backToAni, eAnimation backAniType);
  void SkipCurrentAni();
  void PlayFaceAni(eFaceAnimation faceAni, int32_t layer);

  // What their frames ask for, besides attacks and steps.
  virtual bool OnJump(float jumpPower, bool dirJump, bool fastFall);
  virtual float GetAirAttackJumpPower() const;
  void OnUseCameraSetting(Vec3 distance, Vec2 lookAt, bool lookAtPlayerBack, float smoothTimeRatio, float FOV,
                          bool keepCameraSetting);
  void OnEndCameraSetting();
  void OnCameraShake(float duration, float power, float speed);
  virtual bool OnChangeColor(float duration, Color startColor, Color endColor);

  // --- Its cut-scenes, by name. False when it has none of that name; the callbacks then never come.
  virtual void AddDirector(const std::string& key, Director* director);
  virtual bool PlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2 = {},
                            Callback<void()> CallbackOnEnd3 = {},
                            Callback<void()> CallbackOnEndLoopOnce = {});
  virtual bool HoldPlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2,
                                Callback<void()> CallbackOnEnd3, Callback<void()> HoldCallbackOnEnd);
  virtual bool DeactivateDirector(const std::string& key);
  Director* GetDirector(const std::string& key) const;
  bool HasDirector(const std::string& key) const { return GetDirector(key); }
  float GetDirectorDuration(const std::string& key) const;

  // --- Its clones: copies of its own model that it shows for an attack and hides again. They are named by
  // their place in the list, and what has no place does nothing. Making new ones, those that it had are gone.
  void CreateClone(int32_t count);  // of a character, in its own dress
  void CreateClone(int32_t count, const CharData* charData, const WeaponData* mainWeaponData,
                   const WeaponData* subWeaponData);
  void CreateMonsterClone(int32_t count);
  // For a skill that keeps its own: of any character, in its first dress. None without row or template.
  Unit* CreateSkillClone(int32_t characterId, int32_t weaponId);

  // Those of "Deactivate" reserve what they give.
  Unit* GetClone(int32_t index) const;
  Unit* GetActiveClone() const;
  Unit* GetDeactivateClone(int32_t startIndex = 0);
  int32_t GetDeactivateCloneIndex(int32_t startIndex = 0);  // -1 for none
  int32_t GetActivateCloneCount() const;                    // with the owner

  void ShowClone(int32_t index, const Vec3& pos, const Quat& rot);
  void HideClone(int32_t index);
  virtual void HideAllClone();
  float PlayCloneAni(int32_t index, eAnimation ani,
                     bool immediate);  // seconds to its cut frame, or its length
  float PlayAllCloneAni(eAnimation ani);
  void SetCloneAttackPowerRate(int32_t index, float rate);
  void SetCloneShader(int32_t index, Look* shader);
  void ChangeCloneWeapon(int32_t index, int64_t weaponUID);
  void ChangeCloneWeaponByWeaponIndex(int32_t index, int32_t weaponIndex,
                                      const std::string& changeWeaponName);
  void AddAIToClone(int32_t index, const std::string& aiFileName);

  // --- On a clone
  bool isClone = false;
  Ref<Unit> cloneOwner;
  bool IsUsing = false;  // others; reserved
  int32_t showCloneIndex = 0;
  bool UseAttack02 = false;  // others
  void InitClone(Unit* owner, const std::string& folder);
  void SetClone() { isClone = true; }
  void DeactivateClone();
  void AddCloneDefaultAction();
  void AddAI(const std::string& aiFileName);

  // --- Its minions: monsters of their own that it has summoned
  eLayer SummonsLayer() const;  // where all lie that it calls: it says whom they strike
  void AddPlayerMinion(PlayerMinion* minion);
  std::vector<Ref<PlayerMinion>> GetAllActiveMinion() const;
  void DeactivateAllPlayerMinion();
  void DeactivatePlayerMinionByIds(const std::vector<int32_t>& ids);
  PlayerMinion* GetMinionOrNullByIds(const std::vector<int32_t>& ids) const;  // of one of them, by chance

  // --- Set in its template
  bool withoutAniEvent = false;  // it has no animations
  bool lookTargetOnHit = true;
  bool ignoreHit = false;
  bool alwaysKinematic = false;
  bool IgnoreCheckRaycastCol = false;
  bool noBack = false;            // nobody teleports behind it
  int32_t BaseVorhalTableId = 0;  // of the hero as whom an enemy speaks; the others don't
  float stunDuration = 5;
  float DownDuration = 3;
  float shakeDuration = 0;
  float shakeSpeed = 0.3f;
  Color rimColorOnHit;
  float rimMinOnHit = 0;
  float rimMaxOnHit = 1;
  Vec3 addIconPos{0, 0.5f, 0};  // of the icons above it; the second while it lies
  Vec3 addIconLyingPos{0, 0.5f, 0};
  int32_t CloneCount = 0;  // made when it is set up
  Color CloneColor;
  Color CloneHColor;
  Color CloneSColor{0, 0, 0, 1};
  Color CloneRimColor{1, 1, 1, 0.6f};
  float CloneRimMin = 0.636f;
  Color CloneOutlineColor;
  float CloneOutlineWidth = 0.5f;
  FIELDS(withoutAniEvent, lookTargetOnHit, ignoreHit, alwaysKinematic, IgnoreCheckRaycastCol, noBack,
         BaseVorhalTableId, stunDuration, DownDuration, shakeDuration, shakeSpeed, rimColorOnHit, rimMinOnHit,
         rimMaxOnHit, addIconPos, addIconLyingPos, CloneCount, CloneColor, CloneHColor, CloneSColor,
         CloneRimColor, CloneRimMin, CloneOutlineColor, CloneOutlineWidth)

  Unit();
  ~Unit() override;
  void onCreated() override;
  void onPhysicsStep() override;
  void onContactBegin(const Contact& contact) override;
  void onContactStay(const Contact& contact) override;  // it may land on what it never left
  void onContactEnd(const Contact& contact) override;

 protected:
  // --- For its kinds
  virtual bool InBattle() const { return true; }  // the lobby's character takes no buffs and no hits
  // Those of `layers` that may be hit, without scenery.
  static Colliders CollidersAround(const Vec3& pos, float radius, uint32_t layers, bool onlyMainCollider);

  std::vector<Ref<Unit>> m_listClone;
  std::vector<Ref<PlayerMinion>> mListMinion;
  float m_originalMass = 1;
  float m_massOnFloating = 1;
  Ref<ParticleSystem> m_psHit;  // effects of its own, as the next three
  Ref<ParticleSystem> m_psShieldOnHit;
  Ref<ParticleSystem> m_psShieldBreak;
  Ref<ParticleSystem> m_psShieldAttack;
  RoutineHandle m_crRestoreShield_;  // a broken one comes back

 private:
  // --- Set-up, and out of play
  void InitActions();
  void InitBody();
  void InitAnimations(const std::string& faceAniControllerPath);
  void ListenToFrames();  // of its animations
  void Leave();           // what it does and shows, ends

  // --- Events
  bool OnActionEvent(BaseEvent& evt);
  bool OnBuffEvent(BaseEvent& evt);
  RoutineHandle mCrUpdateFirePjt_;

  // --- Striking
  void ExecuteAttackOptions(const AniEventPtr& evt, bool isSkill, int32_t actionTableId, bool isProjectile,
                            bool isCritical, Projectile* projectile);
  struct Place {  // around this unit
    Ref<Unit> usingUnit;
    bool used = false;
  };
  std::array<Place, 8> m_directions_;

  // --- The steps of OnHit
  struct Hit;
  bool IsBlocked(const Hit& hit) const;
  bool Shatter(const Hit& hit);
  void FreezeBy(const sAniEvent& kind);
  void TakeDamage(const Hit& hit, float damage, bool isCritical);
  void TurnToAttacker();
  void GiveHpToAttacker(const Hit& hit, float damage);
  void ShowHit(eHitState hitState, bool isShaken);
  void Flash(Callback<void()> callbackOnEnd);
  void PlayHitEffect();
  void PlayShieldEffect(ParticleSystem* ps);
  Routine CheckRestoreShild();
  Routine PauseFrame(float frames);
  void EndPauseFrame();
  RoutineHandle m_crPauseFrame_;
  uint32_t mCreatedSuperArmorId_ = 0;
  std::vector<EAttackAttr> mListCurrentAbnormalAttr;

  // Options that fire when it is hit may strike back, at one who does the same. So none fires within another.
  void RunHitOptions(eBOTimingType timingType);
  bool runsHitOptions_ = false;

  // --- Its body
  void UpdateBody();
  void Freeze(int32_t axes);
  float GetHeight() const;
  int32_t mDefaultRigidbodyConstraints = RigidBody::Rotation;
  bool m_checkRayCastCol_ = false;
  Vec3 m_prevPos_;
  float m_sqrMinExtent_ = 0;

  // --- Steps, pulls and shakes
  struct StepForward {
    Vec3 dir;
    float remainTime = 0;  // seconds that the whole step takes
    float dist = 0;
    bool ignoreCollision = false;  // it passes through its target
    bool IgnoreY = false;          // and stays as high as it was
    float PosYOnStart = 0;
  };
  bool CanStep() const;
  void Step(const StepForward& step, Callback<void()> callbackOnEnd);
  UnitCollider* StepCollider();  // of a clone without one, its owner's
  Routine UpdateStepForward(Callback<void()> callbackOnEnd);
  void UpdateStepForwardPosition(float way);
  StepForward m_stepForwardEvt;
  float m_stepForwardDistRatio_ = 1;
  float m_stepForwardSpeedRatio_ = 1;
  Routine UpdateDragging(Vec3 dest, float speed);
  Routine UpdateShake();
  void ShakeTo(const Vec3& place);
  std::optional<Vec3> placeBeforeShake_;

  // --- What is seen of it
  float PlayAnimation(eAnimation aniType, int32_t layer);
  float PlayAnimationImmediate(eAnimation aniType, float normalizeTime);
  void GoBack(float delay, std::optional<eAnimation> to,
              std::optional<float> alpha = {});  // none: no way back
  Routine BackToAni(float delay, eAnimation backAniType, std::optional<float> alpha);
  Routine UpdateJump(bool dirJump);
  std::optional<Vec3> PointToFace(Vec3 target) const;  // none when it stands there
  bool mLockShowMesh = false;
  Ref<SceneObject> shadow_;
  bool withoutShadow_ = false;
  std::map<std::string, Ref<Director>> m_dicDirector_;

  // --- Clones
  void MakeClones(int32_t count, const std::function<Unit*()>& make);
  Unit* MakeClone(const std::string& path, const std::function<void(Unit*)>& init);
  Unit* MakeCharacterClone(int32_t characterId, const CharData* charData, const WeaponData* mainWeaponData,
                           const WeaponData* subWeaponData);
  void PaintClone(Unit& clone) const;
  void AddCloneBody();
  void CheckCloneAI();
  std::shared_ptr<const void> records_;  // of a skill's clone: no account has them
};
