/*
 * Turns the subject bits of an event into calls of OnEvent. SendEvent walks a fixed table, and
 * each entry's function finds its receivers through the sender, the world or the record itself.
 * All this happens inside the call, and receivers may send further events before it goes on, so
 * groups are gathered first and then told one by one. SendEventLater only waits in a coroutine and
 * then takes the same way.
 */
#include "battle/events/EventMgr.h"

#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/player/Player.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/World.h"
#include "core/util/layers.h"

REGISTER_CLASS(EventMgr)

namespace {

using Units = Unit::Units;

void tell(BaseEvent& evt, Unit* receiver) {
  if (receiver) receiver->OnEvent(evt);
}
// Receivers change every list there is, so this one is a copy.
void tellAll(BaseEvent& evt, Units receivers) {
  for (Unit* receiver : receivers) tell(evt, receiver);
}

Units hitTargets(const Unit& sender, bool alive) {
  Units found = sender.listHitTarget;
  // Drops null entries and those in the other state; a life of exactly 0 counts as dead.
  std::erase_if(found, [&](const Unit* unit) { return !unit || (unit->curHp > 0) != alive; });
  return found;
}

// Up to so many of the candidates. A hostile main target comes first and counts.
Units choose(const Unit& sender, const Units& candidates, int32_t limit, bool withMainTarget) {
  Units chosen;
  const Unit* main = sender.mainTarget;
  const uint32_t hostile = Utility::GetEnemyLayer(sender.object()->layer());
  // Moves the bit of the target's layer to the lowest place: for layer 9 the mask is shifted by 9
  // and its last bit tested.
  if (withMainTarget && main && (hostile >> main->object()->layer() & 1) != 0)
    chosen.push_back(sender.mainTarget);
  for (const Ref<Unit>& unit : candidates) {
    // Skipped in any case: it is either in front already or not wanted.
    if (unit == main) continue;
    // Checked before each addition, with the main target counted: a limit of 3 gives the main
    // target and two others. The main target itself goes in without a look at the limit.
    if (std::ssize(chosen) >= limit) break;
    chosen.push_back(unit);
  }
  return chosen;
}

// --- Each subject's receivers

void tellPlayer(BaseEvent& evt, Unit* /*sender*/) {
  if (const World* world = World::Instance()) tell(evt, world->Player);
}

// In the arena both sides have some.
void tellSummons(BaseEvent& evt, Unit* sender) {
  const World* world = World::Instance();
  if (!world) return;
  Units summons = world->ListPlayerSummons;
  // Without a sender there is no side to compare, so the summons of both sides stay.
  std::erase_if(summons, [&](const Unit* unit) {
    return !unit || (sender && !Utility::IsMySideLayer(sender->object()->layer(), unit->object()->layer()));
  });
  tellAll(evt, std::move(summons));
}

void tellMainTarget(BaseEvent& evt, Unit* sender) {
  // A target found here is stored, so the sender keeps it after the event.
  if (!sender->mainTarget)
    if (const UnitCollider* found = sender->GetMainTargetCollider(true)) sender->SetMainTarget(found->Owner);
  tell(evt, sender->mainTarget);
}

void tellSelectTarget(BaseEvent& evt, Unit* /*sender*/) { tell(evt, evt.SelectTarget); }

void tellHitTargets(BaseEvent& evt, Unit* sender) {
  // Looks at life again before each delivery, since an earlier receiver may have killed this one.
  for (Unit* target : hitTargets(*sender, true))
    if (target && target->IsActivate() && target->curHp > 0) tell(evt, target);
}
void tellDeadTargets(BaseEvent& evt, Unit* sender) {
  for (Unit* target : hitTargets(*sender, false))
    if (target && target->IsActivate()) tell(evt, target);
}
void tellForDeadTargets(BaseEvent& evt, Unit* sender) {
  const Ref<Unit> receiver = sender;
  // The sender hears of each dead target separately: three dead make three calls.
  for (const Unit* target : hitTargets(*sender, false))
    if (target && target->IsActivate()) tell(evt, receiver);
}

void tellEnemies(BaseEvent& evt, Unit* sender) {
  const Units enemies = sender->GetEnemyList(true);
  const sBattleOptionData* option = evt.battleOptionData.get();
  const bool isLimited = option && option->targetValue > 0;
  // An option value of 2 reaches two units; 0 or less sets the limit to the length of the list.
  const int32_t limit = isLimited ? toInt(option->targetValue) : static_cast<int32_t>(enemies.size());
  tellAll(evt, choose(*sender, enemies, limit, true));
}

// One who is reached in two places hears it twice.
void tellEnemiesInRange(BaseEvent& evt, Unit* sender) {
  const sBattleOptionData* option = evt.battleOptionData.get();
  // The option's radius goes before the event's: 5 and 3 give 5, but 0 and 3 give 3.
  const float radius = option && option->targetValue > 0 ? option->targetValue : evt.value2;
  const Unit* center = evt.CompareUnit ? evt.CompareUnit.get() : sender;
  Units inRange;
  for (const UnitCollider* collider :
       sender->GetTargetColliderListByAround(center->object()->worldPosition(), radius, false))
    if (collider && collider->Owner) inRange.push_back(collider->Owner);
  // The main target is added later without a test of its distance, so this return keeps it from
  // hearing an event that finds nobody in range.
  if (inRange.empty()) return;

  // Again the option goes first, then the event; 0 from both means no limit beyond the number
  // found.
  int32_t limit = toInt(option && option->value3 > 0 ? option->value3 : evt.value3);
  if (limit == 0) limit = static_cast<int32_t>(inRange.size());
  // Only a BuffEvent can leave out the main target; other kinds of events include it.
  const auto* buff = dynamic_cast<const BuffEvent*>(&evt);
  tellAll(evt, choose(*sender, inRange, limit, !buff || buff->ExtraValue2 < 1));
}

void tellHitEnemies(BaseEvent& evt, Unit* sender) {
  for (Unit* enemy : sender->GetEnemyList(true))
    if (enemy && enemy->actionSystem && enemy->actionSystem->GetCurrentAction<ActionHit>()) tell(evt, enemy);
}

void tellAttacker(BaseEvent& evt, Unit* sender) { tell(evt, sender->attacker); }

void tellWorld(BaseEvent& evt, Unit* /*sender*/) {
  if (World* world = World::Instance()) world->OnEvent(evt);
}

// In this order. Where somebody is missing whom a subject can't do without, the event ends.
enum class Needs { Nobody, Sender, SelectTarget };
// One row of the table. A function that uses the sender without checking it must be listed with
// Needs::Sender, because the others can be called with null.
struct Subject {
  eEventSubject bit;
  Needs needs;
  void (*deliver)(BaseEvent& evt, Unit* sender);
};
// Self, Caster and Action all go to the sender, so an event that carries all three bits reaches it
// three times.
constexpr Subject kSubjects[] = {
    {eEventSubject::Self, Needs::Sender, tell},
    {eEventSubject::Player, Needs::Nobody, tellPlayer},
    {eEventSubject::PlayerSummons, Needs::Nobody, tellSummons},
    {eEventSubject::MainTarget, Needs::Sender, tellMainTarget},
    {eEventSubject::SelectTarget, Needs::SelectTarget, tellSelectTarget},
    {eEventSubject::HitTargetList, Needs::Sender, tellHitTargets},
    {eEventSubject::HitTargetDie, Needs::Sender, tellDeadTargets},
    {eEventSubject::OnHitTargetDie, Needs::Sender, tellForDeadTargets},
    {eEventSubject::ActiveEnemies, Needs::Sender, tellEnemies},
    {eEventSubject::ActiveEnemiesInRange, Needs::Sender, tellEnemiesInRange},
    {eEventSubject::OnHitActionEnemies, Needs::Sender, tellHitEnemies},
    {eEventSubject::Caster, Needs::Sender, tell},
    {eEventSubject::Attacker, Needs::Sender, tellAttacker},
    {eEventSubject::Action, Needs::Sender, tell},
    {eEventSubject::World, Needs::Nobody, tellWorld},
};

}  // namespace

void EventMgr::SendEvent(BaseEvent& evt) {
  const eEventSubject subjects = evt.eventSubject;  // a receiver may use the record again
  // Kept apart from the record for the same reason. SelectTarget is read from the record only when
  // its turn comes.
  const Ref<Unit> sender = evt.sender;
  for (const Subject& subject : kSubjects) {
    if (!(subjects & subject.bit)) continue;
    // Ends the whole walk, not just this subject: with Player, MainTarget and World but no sender,
    // the player hears the event and the world doesn't.
    if (subject.needs == Needs::Sender && !sender) return;
    if (subject.needs == Needs::SelectTarget && !evt.SelectTarget) return;
    subject.deliver(evt, sender);
  }
}

void EventMgr::SendEvent(eEventSubject eventSubject, eEventType eventType, Unit* sender) {
  // Lives only for this call and nobody shares it, so a receiver that keeps it through `shared`
  // gets a copy.
  BaseEvent evt;
  evt.eventSubject = eventSubject;
  evt.eventType = eventType;
  evt.sender = sender;
  SendEvent(evt);
}

void EventMgr::SendEventLater(std::shared_ptr<BaseEvent> evt, float delay) {
  start(SendLater(std::move(evt), delay));
}

// The pointer is taken by value so that the coroutine keeps the record alive while it waits. It
// must not be null. Changes made to the record during the wait are delivered too.
Routine EventMgr::SendLater(std::shared_ptr<BaseEvent> evt, float delay) {
  co_await seconds(delay);
  SendEvent(*evt);
}
