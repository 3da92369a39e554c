#pragma once
// What the moves of several heroes have in common. Each hero's own stand in the file of that name; the rows
// of skills and the heroes' templates name them by their class. Most are a few numbers for one of these.
//
// mValue1 to mValue3 are those of the skill's row. What an action changes about the blows of an animation
// stays so for all who play it. It is done at the first start: a unit has no animations yet when it is set
// up.

#include "battle/actions/ActionCounterAttack.h"
#include "battle/actions/attack/ActionAirDownAttack.h"
#include "battle/actions/attack/ActionChargeAttack.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/actions/attack/ActionJumpComboAttack.h"
#include "battle/actions/attack/upper_attacks.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/actions/move/ActionExtreamEvade.h"
#include "battle/actions/move/ActionTeleport.h"
#include "battle/actions/skills/ActionUSkillBase.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "core/FSaveData.h"

class Player;
class UIButtonPressing;

namespace heroes {

using Clips = std::vector<eAnimation>;

void strengthen(Unit& unit, const Clips& clips, float percent);
void react(Unit& unit, eAnimation clip, eBehaviour behaviour, bool meleeOnly = false);
void reactToShots(const Unit& unit, const Clips& clips, Projectile::EProjectileAtkAttr reaction);
float reachOf(const Unit& unit, eAnimation clip);
Vec3 atHeight(Vec3 place, float y);

// What goes on for as long as there are skill points to spend ends when only what comes back in a second is
// left.
float pointsPerSecond(const Player& player);
void endSpending(Unit& unit);

// At whoever is near, within `dist` metres or 0 for any, or where the stick leads.
void aim(Unit& unit, float dist = 0, float angle = 180);

// Draws those to one place who don't stand too firm for it: first their actions end, then each step pulls.
bool isFirm(const Unit& unit);
void beginPull(const Unit::Units& units);
void pull(const Unit::Units& units, const Vec3& center);

}  // namespace heroes

// However the move ends, it sets right what it has changed.
template <class Move>
class Restoring : public Move {
 public:
  using Move::Move;
  void OnEnd() override {
    Move::OnEnd();
    Restore();
  }
  void OnCancel() override {
    Move::OnCancel();
    Restore();
  }

 protected:
  virtual void Restore() = 0;
};

// Goes unseen through enemies and walls of air, and is there again at the end.
template <class Move>
class Vanishing : public Restoring<Move> {
 public:
  using Restoring<Move>::Restoring;

 protected:
  void Vanish() { Show(false); }
  void Restore() override { Show(true); }

 private:
  void Show(bool isThere) {
    this->PassEnemies(!isThere);
    this->m_owner->ShowMesh(isThere);
    this->m_owner->checkRayCollision = isThere;
  }
};

// --- On the ground

class HeroCombo : public ActionComboAttack {
  CLASS(HeroCombo, ActionComboAttack)
  explicit HeroCombo(heroes::Clips blows = {}) : blows_(std::move(blows)) {}
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;

 private:
  heroes::Clips blows_;
  bool isPrepared_ = false;
};

// Faster from the first blow on, by so many percent as the row's first value says, until it stops.
class HeroFastCombo : public HeroCombo {
  CLASS(HeroFastCombo, HeroCombo)
  explicit HeroFastCombo(heroes::Clips blows = {}) : Super(std::move(blows)) {}
  void OnStart(ActionParamPtr param) override { ActionComboAttack::OnStart(std::move(param)); }
  void OnEnd() override;
  void OnCancel() override;

 protected:
  void StartAttack() override;

 private:
  void SlowDown();  // to what other buffs make of it
  bool isFaster_ = false;
};

struct StrikeRules {
  eActionCommand command = eActionCommand::RushAttack;
  eAnimation clip = eAnimation::RushAttack;
  eAnimation strongClip = eAnimation::None;  // of a row with a first value
  float dist = 0;                            // metres within which it finds somebody; 0 for any
  bool isSkill = false;                      // begins on the ground alone, and after no other skill
  bool fromDash = false;                     // begins on the ground, out of a dash
  bool yields = false;                       // any skill may replace it
  bool follows = false;                      // turns with whom it is meant for, until the first blow
};

// One animation to its end, at whoever is near, or where the stick leads. What answers a blow follows the
// dash that breaks free from it, and stands as firm as its cool time makes it.
class HeroStrike : public ActionSelectSkillBase {
  CLASS(HeroStrike, ActionSelectSkillBase)
  explicit HeroStrike(const StrikeRules& rules = {}) : dist(rules.dist), rules_(rules) {}

  float dist;
  float lookAtTargetAngle = 180;
  FIELDS(dist, lookAtTargetAngle)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnCancel() override;
  float GetAtkRange() override;

 protected:
  virtual eAnimation Choose();  // and prepares its blows
  void PlayAndFace();
  eAnimation mCurAni = eAnimation::None;

 private:
  StrikeRules rules_;
};

// Out of a hit. With a first value it takes the others' balance.
class HeroBreakFree : public HeroStrike {
  CLASS(HeroBreakFree, HeroStrike)
  HeroBreakFree() : Super({.command = eActionCommand::EmergencyAttack, .clip = eAnimation::EvadeCounter}) {}

 protected:
  eAnimation Choose() override;
};

// Walks on while the button is held, and does its work when it is let go.
class HeroCharge : public ActionChargeAttack {
  CLASS(HeroCharge, ActionChargeAttack)
  explicit HeroCharge(std::string hero = {}, int32_t levels = 1) : hero_(std::move(hero)), levels_(levels) {}

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  void OnUpdating(ActionParamPtr param) override;  // let go, or the game pauses
  Routine UpdateAction() final;

 protected:
  virtual Routine Release() { co_return; }
  virtual bool AimsAtStart() const { return true; }
  Routine Play(eAnimation clip);  // to its end
  void FaceMainTarget(bool anyway = false);
  void FaceForRelease();  // the same, or where the stick leads
  // Turns to any enemy and steps two metres beyond it, while that animation can't be cut. No target, no step.
  void LungeAtAnybody(eAnimation clip, bool staysLevel = false);
  void UpdateMoveOnAttack(float speed);  // as the stick leads, whatever it plays
  // At the edge of its target at once, unless it is near; at the next one when that has fallen. False when
  // nobody is left.
  bool GoToNext();
  Ref<Unit> target_;
  static UIButtonPressing* attackButton();

 private:
  void Gather(float held);
  void GoToTarget(Unit& target);
  std::string hero_;  // as its effects are called
  int32_t levels_;
  bool isReleased_ = false;
};

// A charge that ends with one blow, at a target that players may leave to it.
template <class Charge>
class HeroChargeBlow : public Charge {
 public:
  float GetAtkRange() override { return heroes::reachOf(*this->m_owner, Clip()); }

 protected:
  bool AimsAtStart() const override { return FSaveData::Instance()->AutoTargetingSkill; }
  Routine Release() override {
    if (AimsAtStart())
      this->FaceMainTarget(true);
    else
      heroes::aim(*this->m_owner);
    co_await this->Play(Clip());
  }

 private:
  eAnimation Clip() const {
    return this->mValue1 >= 1 ? eAnimation::AttackCharge_1 : eAnimation::AttackCharge;
  }
};

// Waits for a blow, and answers the first one: a hit calls OnUpdating.
class HeroCounter : public ActionCounterAttack {
  CLASS(HeroCounter, ActionCounterAttack)
  explicit HeroCounter(std::vector<eActionCommand> cancel = {}) : cancel_(std::move(cancel)) {}
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  void OnEnd() override;
  void OnCancel() override;

 protected:
  bool mAttack = false;  // it has answered

 private:
  void EndOptions();
  std::vector<eActionCommand> cancel_;
};

// --- In the air

class HeroJumpCombo : public ActionJumpComboAttack {
  CLASS(HeroJumpCombo, ActionJumpComboAttack)
  explicit HeroJumpCombo(int32_t blows = 4) : blows_(blows) {}
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;

 protected:
  bool ChangeAttackState(bool changeAni) override;
  virtual void Land();

 private:
  int32_t blows_;
};

// Vanishes upward and comes down on its target.
class HeroJumpDown : public ActionSelectSkillBase {
  CLASS(HeroJumpDown, ActionSelectSkillBase)
  NESTED_ENUM(eState, int32_t, Jump = 0, DownAttackStart = 1, DownAttackDoing = 2, DownAttackEnd = 3, End = 4)
  explicit HeroJumpDown(std::string hero = {}, eAnimation blow = eAnimation::GestureSkill03)
      : hero_(std::move(hero)), blow_(blow) {}

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;
  float GetAtkRange() override;

 protected:
  virtual bool Homes() const { return true; }

 private:
  void ShowAgain();
  void Home(Unit& target);
  void Flash(const Ref<ParticleSystem>& effect);
  std::string hero_;
  eAnimation blow_;
  State mState;
  Ref<ParticleSystem> mEffJumpStart, mEffJumpEnd;
};

// Leaps, and throws while it hangs in the air.
class HeroJumpThrow : public ActionSelectSkillBase {
  CLASS(HeroJumpThrow, ActionSelectSkillBase)
  NESTED_ENUM(eState, int32_t, Jump = 0, AttackStart = 1, Falling = 2, EndFall = 3)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  float GetAtkRange() override;

 protected:
  virtual void Aim() { heroes::aim(*m_owner); }
  eAnimation clip() const { return mValue1 > 0 ? eAnimation::JumpAttack2 : eAnimation::JumpAttack; }

 private:
  State mState;
};

// --- Away from a blow, and back

// A dash that doesn't break off a charge.
class HeroDash : public ActionDash {
  CLASS(HeroDash, ActionDash)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
};

// Behind its target, and gone on the way. Without a target it does nothing.
class HeroTeleport : public ActionTeleport {
  CLASS(HeroTeleport, ActionTeleport)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  bool hasTarget_ = false;
};

struct BlinkRules {
  eAnimation strike = eAnimation::EvadeDouble_1;
  eAnimation strongStrike = eAnimation::EvadeDouble_1;  // of a row with a first value
  bool landsThere = false;  // exactly where it wanted to, also when something held it back
};

// Out of a dash to the edge of its target, and strikes.
class HeroBlinkStrike : public ActionTeleport {
  CLASS(HeroBlinkStrike, ActionTeleport)
  NESTED_ENUM(eState, int32_t, Start = 0, Attack = 1)
  explicit HeroBlinkStrike(const BlinkRules& rules = {}) : rules_(rules) {}

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnCancel() override;

 private:
  Vec3 GetDestPos() const;
  void EndStartState();
  BlinkRules rules_;
  State mState;
  Ref<UnitCollider> target_;
  float mMoveTime = 0;
  Vec3 mDestPos;
};

// What a perfect evade leaves behind, for a while after the dash has gone on.
class HeroEvade : public ActionExtreamEvade {
  CLASS(HeroEvade, ActionExtreamEvade)
  void OnStart(ActionParamPtr param) override;
  void OnEnd() override;

 protected:
  virtual float Duration() const;
  virtual void Begin(float /*duration*/) {}
  virtual Routine Last(float duration);  // after the dash
  virtual bool BlocksNext() const { return true; }
  void Strike(const AniEventPtr& blow, const Unit::Colliders& targets, float power);
  // Those around a place, the best ones first.
  Unit::Colliders Around(const Vec3& place, float radius) const;

 private:
  Routine EndEvadingBuff(float duration);
};

// Something that goes with the hero for a while, and strikes whoever is near.
class HeroEvadeBlade : public HeroEvade {
  CLASS(HeroEvadeBlade, HeroEvade)
  void onDestroyed() override;

 protected:
  void Make(const std::string& projectile, const char* bone, float ratio);
  bool BlocksNext() const override { return false; }
  Routine Last(float duration) override;

 private:
  Ref<Projectile> mPjtBlade;
  AniEventPtr mAniEvt;
  sProjectileInfo mPjtInfo;
};

struct StaticFieldRules {
  int32_t field = 0, spark = 0;  // their effects
  float ratio = 1;               // of the hero's attack power
  int32_t targets = 0;           // how many sparks at once; 0 for all
};

// Sparks jump over to whoever is near.
class HeroStaticField : public HeroEvade {
  CLASS(HeroStaticField, HeroEvade)
  explicit HeroStaticField(const StaticFieldRules& rules = {})
      : ElectrostaticDamageRatio(rules.ratio), ElectrostaticTargetCount(rules.targets), rules_(rules) {}
  float ElectrostaticInterval = 0.8f, ElectrostaticDamageRatio, ElectrostaticRange = 8;
  int32_t ElectrostaticTargetCount;
  FIELDS(ElectrostaticInterval, ElectrostaticDamageRatio, ElectrostaticRange, ElectrostaticTargetCount)

 protected:
  bool BlocksNext() const override { return false; }
  void Begin(float duration) override;
  Routine Last(float duration) override;

 private:
  StaticFieldRules rules_;
};

// Something on the ground that heals its owner while he stands in it.
class HeroEvadeFloor : public HeroEvade {
  CLASS(HeroEvadeFloor, HeroEvade)
  void OnEnd() override { ActionExtreamEvade::OnEnd(); }
  void RemoveEffect() override {
    Super::RemoveEffect();
    RemoveFloor();
  }

 protected:
  void Make(const std::string& effect);
  // Seconds from one time to the next; by the second value, in percent of all life.
  virtual float HealsEvery() const { return 0.5f; }
  virtual void OnStep() {}
  virtual void RemoveFloor();
  bool BlocksNext() const override { return false; }
  void Begin(float) override { RemoveFloor(); }
  Routine Last(float duration) override;
  Ref<BoxCollider> mBoxFloor;

 private:
  Ref<ParticleSystem> mEffFloor;
};

// --- Ultimate skills: each has its row and two effects, before the camera and on the ground

class HeroUltimate : public ActionUSkillBase {
  CLASS(HeroUltimate, ActionUSkillBase)
  explicit HeroUltimate(int32_t row = 0, int32_t cameraEffect = 0, int32_t groundEffect = 0)
      : row_(row), cameraEffect_(cameraEffect), groundEffect_(groundEffect) {}
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override {
    mTableId = row_;
    Super::Init(tableId, listAddCharSkillParam);
  }
  void LoadEffect() override {
    mCameraEffId = cameraEffect_;
    mGroundEffId = groundEffect_;
  }

 private:
  int32_t row_, cameraEffect_, groundEffect_;
};

// A move that is nothing but numbers for one of those above.
#define HERO_MOVE(Class, Kind, ...) \
  class Class : public Kind {       \
    CLASS(Class, Kind)              \
    Class() : Super(__VA_ARGS__) {} \
  };                                \
  REGISTER_CLASS(Class)
