#include "battle/enemy/ai/BTCondition.h"

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/enemy/EnemyParts.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/scenery/OtherObject.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "engine/math/random.h"
#include "state/GameInfo.h"

using Reference = BTCondition::eOwnerReferenceValue;
using Kind = BTCondition::Kind;

// --- What the questions read

struct Question {
  BTCondition& node;
  BTRoot& root;
  Unit& owner;
  const std::string& param() const { return node.m_param; }
  const std::string& value() const { return node.m_value; }

  ActionBase* current() const { return owner.actionSystem ? owner.actionSystem->peek() : nullptr; }
  Unit* target() const {
    const UnitCollider* collider = owner.GetMainTargetCollider(false);
    return collider ? collider->Owner.get() : nullptr;
  }
  const Unit& body() const { return owner.parent ? *owner.parent : owner; }
  eActionCommand command(const std::string& name) const { return enumValue(name, eActionCommand::None); }

  bool compare(float value) const { return node.Compare(value); }
  bool compare(bool value) const { return node.CompareBool(value); }
  bool inReach(eActionCommand command, float times) const { return owner.CheckTargetDist(command, times); }

  bool isCommand(const Unit* unit, eActionCommand wanted) const {
    const ActionBase* action = unit && unit->actionSystem ? unit->actionSystem->peek() : nullptr;
    return action && action->isPlaying && action->actionCommand == wanted;
  }
  template <size_t N>
  bool shares() const {
    auto& roll = root.RandomValues[N];
    roll.Check += parseInt32(value()).value_or(0);
    return roll.Value <= roll.Check;
  }
  // A skill that it may use now, and that reaches.
  template <eActionCommand C>
  bool hasSkill() const {
    auto* skill = owner.actionSystem ? owner.actionSystem->GetAction<ActionSelectSkillBase>(C) : nullptr;
    return skill && compare(skill->PossibleToUseInAI() && inReach(C, 1.2f));
  }
  bool rolls() const {
    const double now = time::unscaledNow();
    auto& last = node.mCheckLocalValueTime_;
    if (!last) last = now;
    if (static_cast<int64_t>(now - *last) % 60 < 1) return false;
    last = now;
    return compare(static_cast<float>(random::inclusive(1, 100)));
  }
  bool isTarget() const {
    const World* world = World::Instance();
    const Unit* wanted = nullptr;
    if (world && value() == "Player") wanted = world->Player;
    if (world && value() == "OtherObject" && world->EnemyMgr) wanted = world->EnemyMgr->otherObject;
    if (!wanted) return false;
    const bool is = target() == wanted;
    return node.m_eCompareType == eCompareType::Equal ? is
                                                      : node.m_eCompareType == eCompareType::NotEqual && !is;
  }
  bool hasTarget() const {
    const Unit* unit = target();
    if (!unit) return compare(false);
    return !unit->actionSystem ||
           !(unit->actionSystem->IsCurrentQTEAction() || unit->actionSystem->IsCurrentUSkillAction());
  }
  float groundDistance(const Unit& unit) const {
    const Vec3 way = unit.object()->worldPosition() - owner.object()->worldPosition();
    return length(Vec3{way.x, 0, way.z});
  }
  bool isSlow(const Unit* unit) const {
    return unit && unit->aniEvent && owner.aniEvent && compare(unit->aniEvent->aniSpeed() < 1);
  }
  const Enemy* enemy() const { return dynamic_cast<const Enemy*>(&owner); }
  const Player* player() const { return dynamic_cast<const Player*>(&owner); }
};

// --- The questions

struct Row {
  Kind kind;  // of the file's value
  bool (*holds)(const Question&);
};

static const std::map<Reference, Row>& rows() {
  using enum Reference;
  using Q = const Question&;
  static const std::map<Reference, Row> kRows = {
      {CurHp, {Kind::Float, [](Q q) { return q.compare(q.body().curHp); }}},
      {CurHpPercentage,
       {Kind::Float,
        [](Q q) { return q.body().maxHp > 0 && q.compare(q.body().curHp / q.body().maxHp * 100); }}},
      {CurSpPercentage,
       {Kind::Float,
        [](Q q) { return q.compare(q.body().curSp / GameInfo::Instance()->BattleConfig->USMaxSP * 100); }}},
      {AniSpeed,
       {Kind::Float, [](Q q) { return q.owner.aniEvent && q.compare(q.owner.aniEvent->aniSpeed()); }}},
      {HasTarget, {Kind::Bool, [](Q q) { return q.hasTarget(); }}},
      {HasHitTarget, {Kind::Bool, [](Q q) { return q.compare(q.owner.HasHitTarget()); }}},
      {IsTarget, {Kind::Unit, [](Q q) { return q.isTarget(); }}},
      {InAttackRange, {Kind::Bool, [](Q q) { return q.compare(q.inReach(q.command(q.param()), 1.2f)); }}},
      {InDoubleAttackRange,
       {Kind::Bool, [](Q q) { return q.compare(q.inReach(q.command(q.param()), 1.8f)); }}},
      {IsNoAttack, {Kind::Bool, [](Q q) { return q.compare(q.owner.isNoAttack); }}},
      {IsReachTarget,
       {Kind::Bool,
        [](Q q) {
          const auto reach = parseNumber(q.param());
          return reach && q.target() &&
                 q.compare(q.owner.GetDistance(q.target()) <= static_cast<float>(*reach));
        }}},
      {IsState, {Kind::Text, [](Q) { return false; }}},
      {IsAttacking,
       {Kind::None,
        [](Q q) { return q.owner.actionSystem && q.owner.actionSystem->IsCurrentAnyAttackAction(); }}},
      {HasParts,
       {Kind::Bool,
        [](Q q) {
          const auto* body = dynamic_cast<const EnemyParts*>(&q.owner);
          return body && q.compare(body->hasParts());
        }}},
      {HasAction,
       {Kind::Command,
        [](Q q) { return q.owner.actionSystem && q.owner.actionSystem->HasAction(q.command(q.value())); }}},
      {CheckDistance,
       {Kind::Float, [](Q q) { return q.target() && q.compare(q.groundDistance(*q.target())); }}},
      {CheckCurrentAction,
       {Kind::Command,
        [](Q q) {
          return q.owner.actionSystem && q.owner.actionSystem->BeforeActionCommand == q.command(q.value());
        }}},
      {GlobalRandomValue1, {Kind::Int, [](Q q) { return q.shares<0>(); }}},
      {GlobalRandomValue2, {Kind::Int, [](Q q) { return q.shares<1>(); }}},
      {GlobalRandomValue3, {Kind::Int, [](Q q) { return q.shares<2>(); }}},
      {GlobalRandomValue4, {Kind::Int, [](Q q) { return q.shares<3>(); }}},
      {GlobalRandomValue5, {Kind::Int, [](Q q) { return q.shares<4>(); }}},
      {LocalRandomValue, {Kind::Int, [](Q q) { return q.rolls(); }}},
      {IsAttack, {Kind::Bool, [](Q q) { return q.compare(q.owner.curSuccessAttack); }}},
      {HasMesh, {Kind::Text, [](Q q) { return q.owner.aniEvent && q.owner.aniEvent->HasMesh(q.value()); }}},
      {HasMinion, {Kind::None, [](Q q) { return q.enemy() && !q.enemy()->ListMinion.empty(); }}},
      {IsSummoningMinion,
       {Kind::Bool, [](Q q) { return q.enemy() && q.compare(q.enemy()->SummoningMinion); }}},
      {IsAllMinionDead, {Kind::None, [](Q q) { return q.enemy() && q.enemy()->IsAllMinionDead(); }}},
      {IsHit,
       {Kind::Bool,
        [](Q q) {
          const auto* hit = dynamic_cast<const ActionHit*>(q.current());
          return q.compare((q.owner.actionSystem && q.owner.actionSystem->IsCurrentHitAction()) ||
                           (hit && hit->State == ActionHit::eState::None));
        }}},
      {IsActionPlaying,
       {Kind::Bool, [](Q q) { return q.compare(q.isCommand(&q.owner, q.command(q.param()))); }}},
      {IsContinuingDash,
       {Kind::Bool, [](Q q) { return q.player() && q.compare(q.player()->ContinuingDash); }}},
      {IsTargetActionPlaying,
       {Kind::Bool,
        [](Q q) {
          const Unit* target = q.owner.mainTarget;
          return target && q.compare(q.isCommand(target, q.command(q.param())));
        }}},
      {IsTargetAnyAttacking,
       {Kind::None,
        [](Q q) {
          const Unit* target = q.owner.mainTarget;
          const ActionBase* action = target && target->actionSystem ? target->actionSystem->peek() : nullptr;
          return action && ActionSystem::IsAnyAttackAction(action->actionCommand);
        }}},
      {IsSlow, {Kind::Bool, [](Q q) { return q.isSlow(&q.owner); }}},
      {IsTargetSlow, {Kind::Bool, [](Q q) { return q.isSlow(q.owner.mainTarget); }}},
      {HasChargingAttack, {Kind::Bool, [](Q q) { return q.hasSkill<eActionCommand::ChargingAttack>(); }}},
      {HasHoldingDefBtnAttack,
       {Kind::Bool, [](Q q) { return q.hasSkill<eActionCommand::HoldingDefBtnAttack>(); }}},
      {HasRushAttack, {Kind::Bool, [](Q q) { return q.hasSkill<eActionCommand::RushAttack>(); }}},
      {HasTeleport, {Kind::Bool, [](Q q) { return q.hasSkill<eActionCommand::Teleport>(); }}},
      {HasAttackDuringAttack,
       {Kind::Bool, [](Q q) { return q.hasSkill<eActionCommand::AttackDuringAttack>(); }}},
      // Her combo goes on with each press until its last blow.
      {IsQuenraChargeComboAttack,
       {Kind::None,
        [](Q q) {
          const auto* skill = dynamic_cast<const ActionSelectSkillBase*>(q.current());
          return skill && skill->HasNextChargedBlow();
        }}},
      {HasActiveWeaponSkill,
       {Kind::Bool,
        [](Q q) {
          return q.player() &&
                 q.compare(q.player()->HasWeaponActiveSkill() && q.player()->IsActiveWeaponSkill());
        }}},
      {HasSupporterActiveSkill,
       {Kind::Bool,
        [](Q q) {
          const Player* player = q.player();
          const World* world = World::Instance();
          if (!player) return false;
          const float left = world && world->IsArena() ? player->CurSupporterCoolTime
                             : world && world->UIPlay  ? world->UIPlay->GetSupporterCoolTime()
                                                       : 0;
          return q.compare(player->boSupporter && player->boSupporter->HasActiveSkill() && left <= 0);
        }}},
      {IsRepeatSkill,
       {Kind::Bool,
        [](Q q) {
          const auto* skill = dynamic_cast<const ActionSelectSkillBase*>(q.current());
          return skill && q.compare(skill->IsRepeatSkill);
        }}},
      {CheckTimingHoldFrame,
       {Kind::None,
        [](Q q) {
          const AniEvent* animations = q.owner.aniEvent;
          const sAniInfo* info = animations ? animations->GetAniInfo(animations->curAniType) : nullptr;
          return info && info->timingHoldFrame > 0 && animations->GetCurrentFrame() >= info->timingHoldFrame;
        }}},
      {UseAttack02, {Kind::Bool, [](Q q) { return q.compare(q.owner.UseAttack02); }}},
  };
  return kRows;
}

Kind BTCondition::KindOf(Reference reference) {
  const auto row = rows().find(reference);
  return row == rows().end() ? Kind::None : row->second.kind;
}

bool BTCondition::NeedsCommand(Reference reference) {
  using enum Reference;
  return reference == InAttackRange || reference == InDoubleAttackRange || reference == IsActionPlaying ||
         reference == IsTargetActionPlaying;
}

// --- Comparing

bool BTCondition::CompareBool(bool value) const {
  if (m_value != "true" && m_value != "false") return false;
  const bool isEqual = value == (m_value == "true");
  return m_eCompareType == eCompareType::Equal ? isEqual
                                               : m_eCompareType == eCompareType::NotEqual && !isEqual;
}

bool BTCondition::Compare(float value) const {
  const auto wanted = parseNumber(m_value);
  if (!wanted) return false;
  const auto other = static_cast<float>(*wanted);
  using enum eCompareType;
  switch (m_eCompareType) {
    case Equal: return value == other;
    case NotEqual: return value != other;
    case Less: return value < other;
    case LessEqual: return value <= other;
    case Greater: return value > other;
    case GreaterEqual: return value >= other;
    case None: break;
  }
  return false;
}

bool BTCondition::Holds(BTRoot& root) {
  const auto row = rows().find(m_eOwnerRefValue);
  return m_owner->curHp > 0 && row != rows().end() && row->second.holds({*this, root, *m_owner});
}

Routine BTCondition::Invoke(BTRoot& root) {
  const bool holds = Holds(root);
  btState = holds ? eBTState::Success : eBTState::Fail;
  if (holds || m_eOwnerRefValue != Reference::IsAttack || m_owner->curHp <= 0) co_return;
  // A blow that missed begins all of it anew. This run ends here, the new one begins in the next frame.
  m_owner->ResetBT();
  co_await nextFrame();
}
