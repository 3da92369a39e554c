/*
 * Remembers which colliders meet and tells their components when a meeting begins, lasts and ends.
 * found() and foundTrigger() mark a meeting with the current step; tell() has to follow once a
 * step and takes a mark from an earlier step as the end. Hiding a collider drops its meetings and
 * queues the ends for the other side, which tell() or tellGone() delivers. Handlers may change
 * this state, so what they could touch is copied, erased or looked up again around the calls.
 */
#include "engine/physics/contacts.h"

#include <array>
#include <deque>
#include <map>
#include <tuple>

#include "engine/object/scenes.h"
#include "engine/physics/layers.h"

namespace engine {

struct Contacts::Meeting {
  std::array<Collider*, 2> who;  // in the order in which they were made
  std::array<bool, 2> told{};    // that it has begun
  int64_t step = 0;              // the last one that found it
  Gap gap;
};

struct Contacts::State {
  using Key = std::tuple<int64_t, int64_t, bool>;  // both colliders, and whether one of them is a trigger
  // Ordered by collider number, so handlers are called in an order that doesn't depend on
  // addresses. A pair whose trigger flag changes gets another key: the old meeting ends and a new
  // one begins.
  std::map<Key, Meeting> meetings;
  std::vector<Key> order;  // of those that are told in this step
  int64_t step = 1;

  struct End {
    Ref<Collider> who;
    Ref<Collider> other;
    bool isTrigger;
  };
  std::deque<End> ends;  // of meetings with one that was hidden
};

Contacts::State& Contacts::state() {
  static State& state = *new State;
  return state;
}

bool Contacts::mayMeet(const Placed& a, const Placed& b) {
  if (!a.body ? !b.body : a.body.get() == b.body.get()) return false;
  return physics::layersCollide(a.layer(), b.layer());
}

bool Contacts::mayPush(const Placed& a, const Placed& b) {
  if (a.collider.trigger || b.collider.trigger || !mayMeet(a, b)) return false;
  if (!a.body || !b.body) return true;
  return !a.body->object()->isBelow(b.body->object()) && !b.body->object()->isBelow(a.body->object());
}

// --- Finding

void Contacts::add(const Placed& a, const Placed& b, bool isTrigger, const Gap& gap) {
  // The lower number goes first, so 7 and 4 share the entry of 4 and 7. The gap isn't turned here;
  // found() does that before it calls.
  if (a.number > b.number) {
    add(b, a, isTrigger, gap);
    return;
  }
  Meeting& meeting = state().meetings[{a.number, b.number, isTrigger}];
  meeting.who = {&a.collider, &b.collider};
  meeting.step = state().step;
  meeting.gap = gap;
}

void Contacts::found(const Placed& a, const Placed& b, const Gap& gap) {
  if (a.number < b.number) return add(a, b, false, gap);
  Gap turned = gap;
  turned.normal = -gap.normal;
  add(b, a, false, turned);
}

void Contacts::foundTrigger(const Placed& a, const Placed& b) { add(a, b, true, {}); }

// Solid ones that met while one of them was free touch until they part, whatever has become of it since.
void Contacts::keepResting() {
  for (auto& [key, meeting] : state().meetings) {
    if (meeting.step == state().step || std::get<bool>(key)) continue;
    // placed_ is there for both, because forget() drops the meetings of a collider before it is
    // removed.
    const Placed &a = *meeting.who[0]->placed_, &b = *meeting.who[1]->placed_;
    const auto isFree = [](const Placed& p) { return p.body && !p.body->isKinematic; };
    // A pair with a free body that wasn't found in this step counts as parted, so it is left to
    // end.
    if (isFree(a) || isFree(b) || !mayPush(a, b)) continue;
    const Gap now = gapBetween(a.shape, b.shape, kReach);
    if (now.count > 0) add(a, b, false, now);
  }
}

// --- Telling

namespace {

enum class Moment { Begin, Stay, End };

void call(Component& hearer, Moment moment, const Contact& contact) {
  switch (moment) {
    case Moment::Begin: return hearer.onContactBegin(contact);
    case Moment::Stay: return hearer.onContactStay(contact);
    case Moment::End: return hearer.onContactEnd(contact);
  }
}
void call(Component& hearer, Moment moment, Collider& other) {
  switch (moment) {
    case Moment::Begin: return hearer.onTriggerBegin(other);
    case Moment::Stay: return hearer.onTriggerStay(other);
    case Moment::End: return hearer.onTriggerEnd(other);
  }
}

// Those on the object with the body, then those on the collider's own.
std::vector<Ref<Component>> hearersOf(const Collider& collider) {
  std::vector<Ref<Component>> hearers;
  const auto gather = [&](const SceneObject& object) {
    for (const auto& c : object.components())
      if (c->classInfo().uses(Hook::Contact) && c->isAlive()) hearers.push_back(c.get());
  };
  const RigidBody* body = collider.body();
  // Without the second test a collider on the body's own object would have its hearers told twice.
  if (body && body->object() != collider.object()) gather(*body->object());
  gather(*collider.object());
  return hearers;
}

// Whoever is told may hide, destroy and switch everything, so this is asked before each call.
bool holds(const Ref<Collider>& who, const Ref<Collider>& other, Moment moment) {
  // An end needs only the hearer to be shown; the other may be hidden but must still exist.
  if (!who || !who->isShown() || !other) return false;
  return moment == Moment::End ||
         (other->isShown() && physics::layersCollide(who->object()->layer(), other->object()->layer()));
}

void tellOne(const Ref<Collider>& who, const Ref<Collider>& other, bool isTrigger, Moment moment,
             const Gap& gap = {}, float side = 1) {
  if (!holds(who, other, moment)) return;
  const std::vector<Ref<Component>> hearers = hearersOf(*who);
  if (hearers.empty()) return;
  Contact contact{*who, *other, {}};
  // The stored normal points toward the first collider, so the second is given side -1.
  for (int32_t i = 0; i < gap.count && moment != Moment::End; ++i)
    contact.points.push_back({gap.points[i].position, gap.normal * side});
  for (const Ref<Component>& hearer : hearers) {
    if (!holds(who, other, moment)) return;
    if (!hearer || !hearer->isShown()) continue;
    if (isTrigger)
      call(*hearer, moment, *other);
    else
      call(*hearer, moment, contact);
  }
}

}  // namespace

void Contacts::tell() {
  State& s = state();
  keepResting();
  Lifecycle::startDue();
  while (!s.ends.empty()) {
    // Copied and taken off before the call, since a handler may hide colliders and so change the
    // queue. Ends added meanwhile are still told in this loop.
    const State::End end = s.ends.front();
    s.ends.pop_front();
    tellOne(end.who, end.other, end.isTrigger, Moment::End);
  }
  s.order.clear();
  // Handlers may erase meetings, so the loop goes over copied keys and looks each one up again.
  for (const auto& [key, meeting] : s.meetings) s.order.push_back(key);
  for (const State::Key& key : s.order) {
    const auto found = s.meetings.find(key);
    if (found == s.meetings.end()) continue;
    const Meeting meeting = found->second;
    // Last found in step 5, a meeting has 5 against 6 in the next step and ends.
    const bool lasts = meeting.step == s.step;
    // Erased before anyone is told, or hiding a collider in the handler would queue the same end
    // again.
    if (!lasts) s.meetings.erase(found);
    const std::array<Ref<Collider>, 2> who{meeting.who[0], meeting.who[1]};
    for (const size_t i : {0, 1}) {
      if (!lasts && !meeting.told[i]) continue;
      const Moment moment = !lasts ? Moment::End : meeting.told[i] ? Moment::Stay : Moment::Begin;
      const auto still = s.meetings.find(key);
      if (lasts && still == s.meetings.end()) break;  // the first one has hidden one of them, if only for now
      // Set before the call: if the handler hides the other collider, forget() sees it and queues
      // the matching end.
      if (moment == Moment::Begin && holds(who[i], who[1 - i], moment)) still->second.told[i] = true;
      tellOne(who[i], who[1 - i], std::get<bool>(key), moment, meeting.gap, i == 0 ? 1.0f : -1.0f);
    }
  }
  ++s.step;
}

void Contacts::forget(Collider& hidden) {
  State& s = state();
  std::erase_if(s.ends, [&](const State::End& end) { return end.who.get() == &hidden; });
  std::erase_if(s.meetings, [&](const auto& entry) {
    const auto& [key, meeting] = entry;
    const size_t side = meeting.who[1] == &hidden;
    if (meeting.who[side] != &hidden) return false;
    // A side that never heard of the beginning gets no end.
    if (meeting.told[1 - side]) s.ends.push_back({meeting.who[1 - side], &hidden, std::get<bool>(key)});
    return true;
  });
}

void Contacts::tellGone(Collider& destroyed) {
  State& s = state();
  for (size_t i = 0; i < s.ends.size();) {
    const State::End end = s.ends[i];
    if (end.other.get() != &destroyed) {
      ++i;
      continue;
    }
    // Told now and not in tell(), because holds() refuses an end once the reference to the
    // destroyed collider is null.
    s.ends.erase(s.ends.begin() + static_cast<ptrdiff_t>(i));
    tellOne(end.who, end.other, end.isTrigger, Moment::End);
    i = 0;  // whoever was told may have hidden others
  }
}

}  // namespace engine
