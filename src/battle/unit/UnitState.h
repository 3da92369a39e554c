#pragma once
// UnitState: what a unit is, has and remembers. A unit is whoever can be hit: heroes, enemies, minions,
// drones, scenery.
//
// The class is told in six headers, one for each side of it. Everybody uses the last one alone:
//   UnitState    its numbers, its flags and whom it knows
//   UnitBody     how it stands and falls, and what moves it
//   UnitLooks    what is seen of it: meshes, shadow, animations
//   UnitCombat   whom it strikes, and what a hit does to it
//   UnitCompany  its clones and minions
//   Unit         how it is set up, comes into play and leaves it, and what events do to it
//
// All may read the fields; those marked "others" are also written from outside. Speeds are metres a second.
// Defence and critical rates are ten-thousandths, shares are fractions of 1.

#include <array>
#include <map>
#include <string>
#include <vector>

#include "assets/effects/battle.h"
#include "core/enums/actions.h"
#include "core/enums/animation.h"
#include "core/enums/attacks.h"
#include "core/enums/battle.h"
#include "core/enums/battle_events.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"

class ActionBase;
class ActionSystem;
class AfterImageComponent;
class AniEvent;
class BTBase;
class CmptBuffDebuff;
class CmptJump;
class CmptMovement;
class CmptRotateByDirection;
class CostumeUnit;
class Director;
class InputController;
class Projectile;
class Unit;
class Unit2ndStatsTable;
class UnitBuffStats;
class UIHpBar;
class UI3DBuffDebuffIcon;
class UnitCollider;
struct sAniEvent;
using AniEventPtr = std::shared_ptr<sAniEvent>;

class UnitState : public BattleUnit {
  CLASS(UnitState, BattleUnit)

  NESTED_ENUM(eMonType, int32_t, None = 0, Human = 1, Machine = 2, Devil = 3)
  NESTED_ENUM(eGrade, int32_t, None = 0, Normal = 1, Epic = 2, Boss = 3)
  NESTED_ENUM(eSuperArmor, int32_t, None = 0, Lv1 = 1, Lv2 = 2, Invincible = 3)
  NESTED_ENUM(eKnockBackType, int32_t, None = 0, Normal = 1, KnockDown = 2)
  NESTED_ENUM(ESuperArmorConditionType, int32_t, NONE = 0, GRADE = 1, MON_TYPE = 2)
  NESTED_ENUM(eAxisType, int32_t, Z = 0, X = 1, None = 2)
  NESTED_ENUM(eMarkingType, int32_t, None = 0, ConnectingAttack = 1, GiveHp = 2, AccumDamageDown = 3,
              EndOfMarkingAttack = 4, EndOfMarkingRangeAttack = 5)
  NESTED_ENUM(eAllowAction, int32_t, None = 0, MoveAndDash = 1, Attack = 2, All = 3)

  // --- Who it is; set up from its row
  int32_t tableId = 0;
  std::string folder;  // of its files in the bundle "unit"
  eCharacterType charType{};
  eMonType monType = eMonType::None;
  eGrade grade = eGrade::None;
  std::string tableName;  // as the player reads it
  std::string IconName;
  float scale = 0;
  bool isGroggy = false;                 // a broken shield leaves it groggy, not only stunned
  std::vector<eAnimation> m_listAniHit;  // by eHitDirection, from Left on

  // --- Life and strength
  float maxHp = 0;
  float curHp = 0;  // 0 or less: dead
  float curSp = 0;
  float curShield = 0;  // above 0 it holds super armour Lv2
  float maxShield = 0;
  float attackPower = 0;
  float defenceRate = 0;
  float criticalRate = 0;
  float fixCriticalRate = 1;  // times the chance
  float mAddMaxHpRate = 0;
  int32_t comboCount = 0;
  float IncreaseSkillAtkValue = 0;                  // others
  float IncreaseSummonsAttackPowerRate = 0;         // others
  float lastAttackPower = 0;                        // damage of its last hit
  int32_t AggroValue = 0;                           // others; the higher, the more enemies go for it
  std::unique_ptr<Unit2ndStatsTable> unit2ndStats;  // options of weapons and skills
  std::unique_ptr<UnitBuffStats> unitBuffStats;     // changes by buffs; none before Init

  // --- Speed
  float originalSpeed = 0;
  float backwardSpeed = 0;
  float speed = 0;  // now; see Unit::SetSpeedRate
  float SpeedRateByBuff = 0;
  float SpeedRateBySprint = 0;
  float TemporarySpeedRate = 0;
  float sprintStartTimeRate = 0;     // others
  float floatingJumpPowerRatio = 0;  // others; how high a launch throws it

  // --- What goes on; all of this is as new after Reborn
  bool IsShow = false;
  bool IsShowMesh = true;
  bool isGrounded = false;
  bool isFalling = false;
  bool isFloating = false;  // knocked into the air
  bool isDying = false;     // until it is reborn
  bool isVisible = false;   // the camera sees it
  bool isPause = false;
  bool isPauseFrame = false;  // a hit holds it for some frames
  bool isLockDie = false;     // at 0 life it doesn't die yet
  bool isNoAttack = true;     // asked by behaviour trees
  bool curSuccessAttack = false;
  eHitState curHitState = eHitState::Success;

  // --- What others do to it
  bool decideCritical = false;       // its hits are critical, without a roll
  bool onlyLastAttack = false;       // only the last blow of a combo counts
  bool lastAttackKnockBack = false;  // and knocks back
  bool skipAttack = false;           // it can't attack
  bool reserveStun = false;
  bool TemporaryInvincible = false;
  bool HoldSupporterSkillCoolTime = false;
  bool checkRayCollision = false;  // walls stop it, however fast it is
  int32_t holdPositionRef = 0;     // how many effects hold it where it is
  eAllowAction AllowAction = eAllowAction::All;
  eActionCommand IgnoreAction = eActionCommand::None;  // it refuses this one
  eAxisType LockAxis = eAxisType::None;
  std::vector<EAttackAttr> ListImmuneAtkAttr;
  std::vector<eEventType> ListImmuneDebuffType;

  // A debuff's mark; hits on the marked one have the effect that its type names.
  struct sMarkingInfo {
    eMarkingType MarkingType = eMarkingType::None;
    float Value1 = 0, Value2 = 0, Value3 = 0;
    float AccumValue = 0;
    float DmgRatio = 1;
    int32_t EffId = 0;
    void Init() { *this = {}; }
  } MarkingInfo;

  // Hits of such attackers only do damage.
  struct sConditionalSuperArmor {
    ESuperArmorConditionType conditionType = ESuperArmorConditionType::NONE;
    int32_t compareValue = 0;
    eSuperArmor superArmor = eSuperArmor::None;
  } ConditionalSuperArmor;

  // --- Whom and what it knows
  Ref<Unit> mainTarget;
  Ref<Unit> lastHitTarget;               // its main target before
  Ref<Unit> evadedTarget;                // whose attack it evaded last
  std::vector<Ref<Unit>> listHitTarget;  // of its present attack
  AniEventPtr onAtkAniEvt;               // that attack
  eAttackDirection currentAtkDir = eAttackDirection::Front;
  Ref<Unit> attacker;  // who hit it last, with what and in which action
  AniEventPtr attackerAniEvt;
  Ref<ActionBase> AttackerActionOnHit;
  Ref<Projectile> LastProjectile;      // of its last hit
  Ref<Projectile> StayOnProjectile;    // others; the area it stands in
  Ref<BoxCollider> StayOnBoxCollider;  // others
  Ref<Unit> parent;                    // the body that it is a part of
  Ref<Unit> child;                     // a second body that does as this one
  Ref<Unit> beforeChangeUnit;          // whose place it took

  // --- Its parts. Those that a model lacks are none.
  Ref<AniEvent> aniEvent;
  Ref<ActionSystem> actionSystem;
  Ref<ActionSystem> actionSystem2;  // a player's supporter acts beside it
  Ref<ActionSystem> ActionSystem3;  // and so do some battle options
  Ref<CmptMovement> cmptMovement;
  Ref<CmptRotateByDirection> cmptRotate;
  Ref<CmptJump> cmptJump;
  Ref<CmptBuffDebuff> cmptBuffDebuff;
  Ref<InputController> Input;
  Ref<BTBase> AI;
  Ref<RigidBody> rigidBody;
  Ref<UnitCollider> MainCollider;
  std::vector<Ref<UnitCollider>> ListCollider;  // the others
  Ref<AfterImageComponent> afterImg;
  Ref<CostumeUnit> costumeUnit;
  Ref<UIHpBar> hpBar;
  Ref<UI3DBuffDebuffIcon> uiBuffDebuffIcon;  // a boss has none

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
  FIELDS(withoutAniEvent, lookTargetOnHit, ignoreHit, alwaysKinematic, IgnoreCheckRaycastCol, noBack,
         BaseVorhalTableId, stunDuration, DownDuration, shakeDuration, shakeSpeed, rimColorOnHit, rimMinOnHit,
         rimMaxOnHit, addIconPos, addIconLyingPos)

  // --- Its own time: as fast as its animations, and none while a cut-scene holds the battle. Each rule says
  // whether it counts this, plain physics steps, frames or seconds.
  float deltaTime() const;       // of this frame
  float fixedDeltaTime() const;  // of a physics step

  float GetHp() const override { return curHp; }
  bool IsActivate() const override;  // shown, and in play
  bool IsMeshShown() const override { return IsShowMesh; }
  float GetStep() const override { return fixedDeltaTime(); }

  UnitState();
  ~UnitState() override;

 protected:
  Unit* self();
  const Unit* self() const;
};
