// Skill points, the supporter's cool time, summoned minions and clones.
#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/buffs/effects/sExecute.h"
#include "battle/player/Player.h"
#include "battle/player/PlayerMinion.h"
#include "battle/world/World.h"
#include "engine/math/random.h"
#include "state/GameInfo.h"

namespace {

using enum eEventType;

// Without a time of its own it ends when the points come faster than they go.
struct SpDrain : sExecute {
  void Begin() override {
    if (battleConfig().USSPRegenSpeedTime > 0)
      charge_ = battleConfig().USMaxSP / battleConfig().USSPRegenSpeedTime;
    if (const auto* player = dynamic_cast<const Player*>(owner.get()))
      charge_ += charge_ * player->SPRegenIncRate;
  }
  bool Lasts() override { return sExecute::Lasts() && (buffEvt->duration > 0 || owner->curSp > charge_); }
  void Step() override {
    if (Tick(buffEvt->tick) > 0) owner->UseSp(value, true);
  }

 private:
  float charge_ = 0;  // points a second
};

struct SpRegenBoost : sExecute {
  void Begin() override { owner->SpRegenIncRate(value); }
  bool Lasts() override {
    return IsAlive() && !World::Instance()->IsOver() && owner->curSp < battleConfig().USMaxSP &&
           (buffEvt->duration <= -1 || IsInTime(BuffTime::Fixed));
  }
  void Undo() override { owner->SpRegenIncRate(-value); }
};

struct SupporterHold : sExecute {
  void Begin() override {
    owner->HoldSupporterSkillCoolTime = true;
    PlayEffect(option().effId1);
  }
  void Undo() override { owner->HoldSupporterSkillCoolTime = Remaining() != nullptr; }
};

// Its minion dies when its time is over, and is gone at once when the summon is taken away.
struct Summon : sExecute {
  void Begin() override {
    PlayEffect(option().effId1);
    owner->DeactivatePlayerMinionByIds(option().MinionIds);
    minion_ = owner->GetMinionOrNullByIds(option().MinionIds);
    if (!minion_) return;
    minion_->SummonedBy = id;
    const SceneObject& place = *owner->object();
    minion_->SetInitialPosition(place.worldPosition(), place.worldRotation(), 1);
    minion_->SetMinionAttackPower(place.layer(), owner->attackPower);
    minion_->AggroValue = toInt(buffEvt->value);
    minion_->Activate();
    minion_->Appear();
    minion_->ResetBT();
  }
  bool Lasts() override {
    if (!IsMine() || World::Instance()->IsOver()) return false;
    if (!vanishing_ && IsAlive() && IsInTime(BuffTime::Fixed)) return true;
    if (!vanishing_) vanishing_ = minion_->Vanish();
    *vanishing_ -= time::kPhysicsStep;
    return *vanishing_ > 0;
  }
  void Undo() override {
    if (!IsMine()) return;
    minion_->StopBT();
    minion_->Deactivate();
  }

 private:
  bool IsMine() const { return minion_ && minion_->SummonedBy == id; }  // and no later summon has taken it
  Ref<PlayerMinion> minion_;
  std::optional<float> vanishing_;  // seconds that are left of its death
};

// Every value2 seconds, with a chance of so many percent, the clone does its other attack.
struct CloneAttack : sExecute {
  bool CanRun() const override { return Command(); }
  bool Lasts() override { return IsAlive() && Command(); }
  void Step() override {
    Unit* clone = Command()->owner()->GetActiveClone();
    if (!clone || clone->UseAttack02 || Tick(buffEvt->value2) == 0) return;
    if (buffEvt->value <= static_cast<float>(random::below(0, 100))) return;
    clone->UseAttack02 = true;
    clone->IncreaseSkillAtkValue = buffEvt->value3;
    if (clone->actionSystem) clone->actionSystem->CancelCurrentAction();
    clone->ResetBT();
  }

 private:
  const ActionBase* Command() const {
    if (owner->actionSystem)
      for (const ActionBase* action : owner->actionSystem->ListAction)
        if (action && action->IsCommandCloneAttack2) return action;
    return nullptr;
  }
};

constexpr BuffKind kSkillBuffs[] = {
    {EVENT_DEBUFF_DECREASE_SP, makeBuff<SpDrain>},
    {EVENT_SP_REGEN_INC_RATE, makeBuff<SpRegenBoost>},
    {EVENT_DEBUFF_HOLD_SUPPORTER_SKILL_COOLTIME, makeBuff<SupporterHold>, UnitBuffStats::eBuffStatType::None,
     UnitBuffStats::eIncreaseType::None, BuffTime::WithSkill},
    {EVENT_SUMMON_PLAYER_MINION, makeBuff<Summon>},
    {EVENT_BUFF_COMMAND_CLONE_ATTACK02, makeBuff<CloneAttack>},
};

}  // namespace

std::span<const BuffKind> SkillBuffs() { return kSkillBuffs; }
