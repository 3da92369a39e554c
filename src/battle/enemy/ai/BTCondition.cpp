/*
 * Answers the questions that a behaviour tree puts to its unit. Invoke finds the row of the node's
 * question in kRows, hands it the node, the root and the owner as a Question, and turns its yes or
 * no into Success or Fail. Many rows read a number or a flag and leave the verdict to Compare or
 * CompareBool, which set it against m_value by m_eCompareType. The random questions also keep
 * state: shares add up in the root, so their order matters, and a local roll notes its time in the
 * node. ValueOf, ParamOf and IsCompared read the same table to tell what has to be written with a
 * question.
 */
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
#include "core/util/geometry.h"
#include "core/util/texts.h"
#include "engine/math/random.h"
#include "state/GameInfo.h"

using Reference = BTCondition::eOwnerReferenceValue;
using Kind = BTCondition::Kind;

// --- What the questions read

struct Question {
  // These are references to things that must outlive the question, so one is built for a single
  // call. They aren't const: shares() and rolls() are const methods, yet write to the root and the
  // node through them.
  BTCondition& node;
  BTRoot& root;
  Unit& owner;
  const std::string& param() const { return node.m_param; }
  const std::string& value() const { return node.m_value; }
  bool compare(float own) const { return node.Compare(own); }
  bool compare(bool own) const { return node.CompareBool(own); }

  // --- Who is asked about
  const Unit& body() const { return owner.parent ? *owner.parent : owner; }  // whose life it shares
  // Null for a unit of another class, so a question that only an enemy can answer fails for it,
  // even when the file asks for "false".
  const Enemy* enemy() const { return dynamic_cast<const Enemy*>(&owner); }
  const Player* player() const { return dynamic_cast<const Player*>(&owner); }
  // Null without a collider and also when the collider has no owner, so a caller has to check
  // before using it.
  Unit* target() const {
    const UnitCollider* collider = owner.GetMainTargetCollider(false);
    return collider ? collider->Owner.get() : nullptr;
  }

  // --- What somebody does. Only looking at it leaves an idle as it is.
  static const ActionBase* actionOf(const Unit* unit) {
    return unit && unit->actionSystem ? unit->actionSystem->peek() : nullptr;
  }
  // None stands for no unit, no action system and no action alike, so callers may pass a
  // mainTarget that is null.
  static eActionCommand commandOf(const Unit* unit) {
    const ActionBase* action = actionOf(unit);
    return action ? action->actionCommand : eActionCommand::None;
  }
  template <class Action>
  const Action* current() const {
    // Null when nothing is being done or when the current action is of another class.
    return dynamic_cast<const Action*>(actionOf(&owner));
  }
  // Asks whether the unit is busy with the command named in m_param, and compares that with "true"
  // or "false" in m_value. Without a unit it fails whichever of the two is asked for.
  bool does(const Unit* unit) const {
    const eActionCommand asked = enumValue(param(), eActionCommand::None);
    // The check for None is needed because commandOf gives None for an idle unit, which would
    // otherwise match a name that couldn't be read.
    return unit && compare(asked != eActionCommand::None && commandOf(unit) == asked);
  }

  // --- The target
  bool hasTarget() const {
    const Unit* unit = target();
    if (!unit) return compare(false);
    const eActionCommand command = commandOf(unit);
    return !ActionSystem::IsQTEAction(command) && !ActionSystem::IsUSkillAction(command);
  }
  bool isTarget() const {
    const World* world = World::Instance();
    const Unit* asked = nullptr;
    if (world && value() == "Player") asked = world->Player;
    if (world && value() == "OtherObject" && world->EnemyMgr) asked = world->EnemyMgr->otherObject;
    // Without anybody to compare with it fails, for NotEqual as well.
    if (!asked) return false;
    // Equal holds when the target is the one asked about, NotEqual when it is somebody else or
    // nobody. Other compare types fail.
    return node.m_eCompareType == (target() == asked ? eCompareType::Equal : eCompareType::NotEqual);
  }
  // The command whose reach counts stands in m_param, the expected "true" or "false" in m_value. A
  // command that can't be read fails.
  bool inReach(float times) const {
    const auto command = Utility::ParseEnum<eActionCommand>(param());
    return command && compare(owner.CheckTargetDist(*command, times));
  }
  // The limit stands in m_param and belongs to the reach. With "3" there, "true" in m_value and
  // Equal, it holds at 2.5 and at 3, but not at 3.1.
  bool isNear() const {
    const auto distance = parseNumber(param());
    Unit* unit = target();
    return distance && unit && compare(owner.GetDistance(unit) <= static_cast<float>(*distance));
  }
  // Hands the distance itself to Compare, so the node's compare type decides whether near or far
  // is asked for.
  bool isFar() const {
    const Unit* unit = target();
    return unit && compare(Utility::GetDistanceWithoutY(unit->object()->worldPosition(),
                                                        owner.object()->worldPosition()));
  }
  // Slow means an animation speed below 1. The owner needs an aniEvent too, even when the question
  // is about its target.
  bool isSlow(const Unit* unit) const {
    return owner.aniEvent && unit && unit->aniEvent && compare(unit->aniEvent->aniSpeed() < 1);
  }

  // --- Skills
  template <eActionCommand Command>
  bool hasSkill() const {
    // A unit that doesn't have the skill fails here whatever m_value says. For one that has it,
    // being usable and being in reach are compared as one flag, so "false" with Equal holds when
    // either is missing.
    auto* skill =
        owner.actionSystem ? owner.actionSystem->GetAction<ActionSelectSkillBase>(Command) : nullptr;
    return skill && compare(skill->PossibleToUseInAI() && owner.CheckTargetDist(Command, 1.2f));
  }
  bool hasSupporterSkill() const {
    const World* world = World::Instance();
    if (!player()) return false;
    // The arena keeps the cool time with the player, other battles with their panel. With neither
    // at hand it counts as 0, which means ready.
    const float coolTime = world && world->IsArena() ? player()->CurSupporterCoolTime
                           : world && world->UIPlay  ? world->UIPlay->GetSupporterCoolTime()
                                                     : 0;
    return compare(player()->boSupporter && player()->boSupporter->HasActiveSkill() && coolTime <= 0);
  }

  // --- Chance
  template <size_t N>
  bool shares() const {
    // Nodes that ask about the same N split one roll between them, each adding its share to Check.
    // With Check at 0, Value at 60 and shares of 30 and 50, the first node sees 60 <= 30 and
    // fails, the second sees 60 <= 80 and holds. The compare type plays no part.
    const auto share = parseInt32(value());
    if (!share) return false;
    auto& roll = root.RandomValues[N];
    // Check grows even if the answer is yes, so asking a node twice counts its share twice.
    roll.Check += *share;
    return roll.Value <= roll.Check;
  }
  bool rolls() const {
    const DateTime now = clock::utcNow();
    // The time starts at the node's creation, so a question within the first second fails as well,
    // without a roll.
    if ((now - node.mCheckLocalValueTime_).seconds() < 1) return false;  // also after a full minute
    node.mCheckLocalValueTime_ = now;
    // Both ends can be drawn, so LessEqual with "30" holds for 30 of the 100 numbers.
    return compare(static_cast<float>(random::inclusive(1, 100)));
  }
};

// --- The questions, in their order

namespace {

using Q = const Question&;
// One question: the kind of text expected in m_value and in m_param, and the test itself. The test
// is a plain function pointer, so a lambda put there can't capture anything and has to get all it
// needs from the Question.
struct Row {
  Reference reference;
  Kind value;
  bool (*holds)(Q);
  Kind param = Kind::None;
};

using enum BTCondition::eOwnerReferenceValue;
// A row's place is its question's number minus one, and rowOf relies on that. A new question needs
// its number in the enum and its row at the same place here.
constexpr Row kRows[] = {
    {CurHp, Kind::Float, [](Q q) { return q.compare(q.body().curHp); }},
    {CurHpPercentage, Kind::Float,
     [](Q q) { return q.body().maxHp > 0 && q.compare(q.body().curHp / q.body().maxHp * 100); }},
    {CurSpPercentage, Kind::Float,
     [](Q q) { return q.compare(q.body().curSp / battleConfig().USMaxSP * 100); }},
    {AniSpeed, Kind::Float, [](Q q) { return q.owner.aniEvent && q.compare(q.owner.aniEvent->aniSpeed()); }},
    {HasTarget, Kind::Bool, [](Q q) { return q.hasTarget(); }},
    {HasHitTarget, Kind::Bool, [](Q q) { return q.compare(q.owner.HasHitTarget()); }},
    {IsTarget, Kind::Unit, [](Q q) { return q.isTarget(); }},
    {InAttackRange, Kind::Bool, [](Q q) { return q.inReach(1.2f); }, Kind::Command},
    {InDoubleAttackRange, Kind::Bool, [](Q q) { return q.inReach(1.8f); }, Kind::Command},
    {IsNoAttack, Kind::Bool, [](Q q) { return q.compare(q.owner.isNoAttack); }},
    {IsReachTarget, Kind::Bool, [](Q q) { return q.isNear(); }, Kind::Float},
    {IsState, Kind::Text, [](Q) { return false; }},
    {IsAttacking, Kind::None,
     [](Q q) { return q.owner.actionSystem && q.owner.actionSystem->IsCurrentAnyAttackAction(); }},
    {HasParts, Kind::Bool,
     [](Q q) {
       // Only an EnemyParts can answer; other units fail, even when "false" is asked for.
       const auto* body = dynamic_cast<const EnemyParts*>(&q.owner);
       return body && q.compare(body->hasParts());
     }},
    {HasAction, Kind::Command,
     [](Q q) {
       // Here the command stands in m_value, not in m_param as with IsActionPlaying, and the
       // compare type is not looked at.
       const auto command = Utility::ParseEnum<eActionCommand>(q.value());
       return command && q.owner.actionSystem && q.owner.actionSystem->HasAction(*command);
     }},
    {CheckDistance, Kind::Float, [](Q q) { return q.isFar(); }},
    {CheckCurrentAction, Kind::Command,
     [](Q q) {
       const auto command = Utility::ParseEnum<eActionCommand>(q.value());
       // This looks at BeforeActionCommand, not at the action that peek() gives.
       return command && q.owner.actionSystem && q.owner.actionSystem->BeforeActionCommand == *command;
     }},
    {GlobalRandomValue1, Kind::Int, [](Q q) { return q.shares<0>(); }},
    {GlobalRandomValue2, Kind::Int, [](Q q) { return q.shares<1>(); }},
    {GlobalRandomValue3, Kind::Int, [](Q q) { return q.shares<2>(); }},
    {GlobalRandomValue4, Kind::Int, [](Q q) { return q.shares<3>(); }},
    {GlobalRandomValue5, Kind::Int, [](Q q) { return q.shares<4>(); }},
    {LocalRandomValue, Kind::Int, [](Q q) { return q.rolls(); }},
    {IsAttack, Kind::Bool, [](Q q) { return q.compare(q.owner.curSuccessAttack); }},
    {HasMesh, Kind::Text, [](Q q) { return q.owner.aniEvent && q.owner.aniEvent->HasMesh(q.value()); }},
    {HasMinion, Kind::None, [](Q q) { return q.enemy() && !q.enemy()->ListMinion.empty(); }},
    {IsSummoningMinion, Kind::Bool, [](Q q) { return q.enemy() && q.compare(q.enemy()->SummoningMinion); }},
    {IsAllMinionDead, Kind::None, [](Q q) { return q.enemy() && q.enemy()->IsAllMinionDead(); }},
    {IsHit, Kind::Bool,
     [](Q q) {
       const auto* hit = q.current<ActionHit>();
       // An ActionHit whose state is None counts as a hit too, whatever its command is.
       return q.compare(ActionSystem::IsHitAction(q.commandOf(&q.owner)) ||
                        (hit && hit->State == ActionHit::eState::None));
     }},
    {IsActionPlaying, Kind::Bool, [](Q q) { return q.does(&q.owner); }, Kind::Command},
    {IsContinuingDash, Kind::Bool, [](Q q) { return q.player() && q.compare(q.player()->ContinuingDash); }},
    {IsTargetActionPlaying, Kind::Bool, [](Q q) { return q.does(q.owner.mainTarget); }, Kind::Command},
    {IsTargetAnyAttacking, Kind::None,
     [](Q q) { return ActionSystem::IsAnyAttackAction(q.commandOf(q.owner.mainTarget)); }},
    {IsSlow, Kind::Bool, [](Q q) { return q.isSlow(&q.owner); }},
    {IsTargetSlow, Kind::Bool, [](Q q) { return q.isSlow(q.owner.mainTarget); }},
    {HasChargingAttack, Kind::Bool, [](Q q) { return q.hasSkill<eActionCommand::ChargingAttack>(); }},
    {HasHoldingDefBtnAttack, Kind::Bool,
     [](Q q) { return q.hasSkill<eActionCommand::HoldingDefBtnAttack>(); }},
    {HasRushAttack, Kind::Bool, [](Q q) { return q.hasSkill<eActionCommand::RushAttack>(); }},
    {HasTeleport, Kind::Bool, [](Q q) { return q.hasSkill<eActionCommand::Teleport>(); }},
    {HasAttackDuringAttack, Kind::Bool, [](Q q) { return q.hasSkill<eActionCommand::AttackDuringAttack>(); }},
    {IsQuenraChargeComboAttack, Kind::None,
     [](Q q) {
       const auto* skill = q.current<ActionSelectSkillBase>();
       return skill && skill->HasNextChargedBlow();
     }},
    {HasActiveWeaponSkill, Kind::Bool,
     [](Q q) {
       return q.player() &&
              q.compare(q.player()->HasWeaponActiveSkill() && q.player()->IsActiveWeaponSkill());
     }},
    {HasSupporterActiveSkill, Kind::Bool, [](Q q) { return q.hasSupporterSkill(); }},
    {IsRepeatSkill, Kind::Bool,
     [](Q q) {
       // Fails unless a select skill action is current, even if "false" is asked for.
       const auto* skill = q.current<ActionSelectSkillBase>();
       return skill && q.compare(skill->IsRepeatSkill);
     }},
    {CheckTimingHoldFrame, Kind::None,
     [](Q q) {
       const AniEvent* animations = q.owner.aniEvent;
       const sAniInfo* info = animations ? animations->GetAniInfo(animations->curAniType) : nullptr;
       // A hold frame of 0 or less means there is none. With 12 it fails at frame 11 and holds
       // from 12 on.
       return info && info->timingHoldFrame > 0 && animations->GetCurrentFrame() >= info->timingHoldFrame;
     }},
    {UseAttack02, Kind::Bool, [](Q q) { return q.compare(q.owner.UseAttack02); }}};

// The one is added because None is 0 and has no row: kRows[0] has to be CurHp, which is 1.
constexpr bool isInOrder() {
  for (size_t i = 0; i < std::size(kRows); ++i)
    if (toNumber(kRows[i].reference) != static_cast<int32_t>(i) + 1) return false;
  return true;
}
// A row that is misplaced, doubled or left out in the middle stops the build, instead of letting
// rowOf answer another question.
static_assert(isInOrder());

// Null for None and for numbers that no question has.
const Row* rowOf(Reference reference) {
  // The number may come from outside the enum's range, so both ends are checked: 46 gives
  // kRows[45], while 0 and 47 give null.
  const int32_t number = toNumber(reference);
  return number >= 1 && number <= std::ssize(kRows) ? &kRows[number - 1] : nullptr;
}

}  // namespace

// --- What a file has to say

Kind BTCondition::ValueOf(Reference reference) {
  // A question without a row gives None, the same as one that needs no value.
  const Row* row = rowOf(reference);
  return row ? row->value : Kind::None;
}
Kind BTCondition::ParamOf(Reference reference) {
  const Row* row = rowOf(reference);
  return row ? row->param : Kind::None;
}
bool BTCondition::IsCompared(Reference reference) {
  const Kind value = ValueOf(reference);
  // LocalRandomValue is the one whole number that gets compared. The GlobalRandomValue questions
  // have the same kind, but use theirs as a share.
  return value == Kind::Float || value == Kind::Bool || value == Kind::Unit || reference == LocalRandomValue;
}

// Tells whether a text can be read as the given kind. The match for Bool and Unit is exact, so
// "True" doesn't suit. For None, where nothing is expected, any text passes.
bool BTCondition::Suits(Kind kind, const std::string& text) {
  switch (kind) {
    case Kind::Float: return parseNumber(text).has_value();
    case Kind::Int: return parseInt32(text).has_value();
    case Kind::Bool: return text == "true" || text == "false";
    case Kind::Unit: return text == "Player" || text == "OtherObject";
    case Kind::Command: return enumValue<eActionCommand>(text).has_value();
    case Kind::Text: return !text.empty();
    case Kind::None: break;
  }
  return true;
}

// --- Comparing

bool BTCondition::CompareBool(bool own) const {
  // Anything but "true" or "false" fails here, so that a misspelt value isn't taken for "false"
  // below.
  if (!Suits(Kind::Bool, m_value)) return false;
  // First finds which compare type would be right, then asks whether the node has it. With own
  // true and "false" in the file that is NotEqual, so NotEqual holds and Equal doesn't; Less and
  // the like fail.
  return m_eCompareType == (own == (m_value == "true") ? eCompareType::Equal : eCompareType::NotEqual);
}

bool BTCondition::Compare(float own) const {
  const auto number = parseNumber(m_value);
  // A text that is no number fails for NotEqual too.
  if (!number) return false;
  const auto value = static_cast<float>(*number);
  using enum eCompareType;
  switch (m_eCompareType) {
    // Equality is exact: a share of 49.99 isn't 50.
    case Equal: return own == value;
    case NotEqual: return own != value;
    case Less: return own < value;
    case LessEqual: return own <= value;
    case Greater: return own > value;
    case GreaterEqual: return own >= value;
    case None: break;
  }
  return false;
}

// A question that has no row fails. The owner is dereferenced unchecked, so it must be set before
// the node runs.
bool BTCondition::Holds(BTRoot& root) {
  const Row* row = rowOf(m_eOwnerRefValue);
  return row && row->holds({*this, root, *m_owner});
}

Routine BTCondition::Invoke(BTRoot& root) {
  const bool lives = m_owner->curHp > 0;
  // Holds isn't called for the dead, so they add no share to the root's rolls and don't change the
  // time of a local one.
  btState = lives && Holds(root) ? eBTState::Success : eBTState::Fail;
  // After a blow that missed, all begins anew.
  if (lives && btState == eBTState::Fail && m_eOwnerRefValue == IsAttack) m_owner->ResetBT();
  // Nothing is awaited above; this is what makes the function a coroutine, and it ends in the same
  // frame.
  co_return;
}
