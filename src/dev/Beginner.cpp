/*
 * Plays the game one step with each call of play(), which looks at the world and hands over to one
 * branch: a finished stage, a pause, the race, the gallery or a fight. The branches act through
 * Walk and Press, or drop everything with LetGo. nextPress_ spaces out the presses, pressed_ says
 * when a key comes up again, and held_ mirrors what the device was told. Since keys are released
 * in play(), it has to be called again and again.
 */
#include "dev/Beginner.h"

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/enemy/ActionEnemyBase.h"
#include "battle/enemy/Enemy.h"
#include "battle/hud/battle_panel.h"
#include "battle/hud/unit_bars.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/BattleLessons.h"
#include "battle/world/World.h"
#include "engine/object/scenes.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"
#include "minigames/gallery/ThrowScope.h"
#include "minigames/gallery/WorldThrowShooting.h"
#include "minigames/race/RaceRider.h"
#include "state/GameInfo.h"

static Vec3 flat(Vec3 way) { return {way.x, 0, way.z}; }

void Beginner::play() {
  // Keys whose time is over come up first, whichever branch follows. Hold changes held_ but not
  // pressed_, so it may run while entries of pressed_ are being erased.
  std::erase_if(pressed_, [this](const auto& press) {
    if (time::now() <= press.second) return false;
    Hold(press.first, false);
    return true;
  });
  const World* world = World::Instance();
  // Comes before the pause, so that a stage both over and paused still gets its key press instead
  // of LetGo.
  if (world && world->IsOver()) return PutAway();
  if (!world || world->IsPause) return LetGo();
  if (const RaceRider* rider = RaceRider::Current()) return Ride(*rider);
  if (dynamic_cast<const WorldThrowShooting*>(world)) return Shoot();
  if (world->Player && world->EnemyMgr) Fight(*world);
}

// What lies over the end, such as a reward that only good fighters get.
void Beginner::PutAway() {
  if (time::now() >= nextPress_) Press(eKeyKind::Pause, 1);
}

// --- Fights

// Who knows what the stage asks for goes first for those who make for what is defended, or for the way out.
static const Enemy* nearestEnemy(const BaseEnemyMgr& level, const Vec3& here, bool knowsGoal) {
  // Counts as extra metres for those who aren't urgent: one of them 5 m away weighs 105 and loses
  // to an urgent one at 90 m. From 1000 on nobody is chosen.
  constexpr float kLater = 100;
  const Enemy* nearest = nullptr;
  float distance = 1000;
  for (const Unit* unit : level.listEnemy) {
    const auto* enemy = dynamic_cast<const Enemy*>(unit);
    if (!enemy || !enemy->IsActivate() || enemy->curHp <= 0) continue;
    const bool isUrgent = enemy->GetTargetOnStart() == BTBase::eTargetOnStart::OtherObject;
    const float away =
        length(enemy->object()->worldPosition() - here) + (knowsGoal && !isUrgent ? kLater : 0);
    if (away < distance) {
      distance = away;
      nearest = enemy;
    }
  }
  return nearest;
}

void Beginner::Fight(const World& world) {
  const Player& hero = *world.Player;
  const BaseEnemyMgr& level = *world.EnemyMgr;
  if (hero.curHp <= 0) return LetGo();
  const Vec3 here = hero.object()->worldPosition();
  const Enemy* foe = nearestEnemy(level, here, evades_);
  if (!foe) return GoOn(level, here);

  // Doesn't ask for nextPress_, so a dash can come within the pause after an attack. It returns
  // before Walk, so the last direction stays as it was.
  if (evades_ && SeesABlow(level, here)) return Press(eKeyKind::Dash, 0.4);
  if (evades_ && !world.OnlySkills && !scenes::findAll<TutorialBarricade>(true).empty()) {
    Walk({});
    if (time::now() >= nextPress_) Press(eKeyKind::SupporterSkill, 1);  // as the lesson says
    return;
  }
  const Vec3 way = flat(foe->object()->worldPosition() - here);
  // At 2.5 m it walks and strikes, at 1.9 m or less it stands and strikes, from 3 m on it only
  // walks.
  Walk(length(way) > 1.9f ? way : Vec3{});
  if (length(way) >= 3 || !IsTime(nextPress_)) return;
  if (evades_ && HelpsItself(world)) return;
  Press(eKeyKind::Attack, Between(0.22, 0.36));
}

// Presses each button as soon as it lights up; skills only where nothing else counts.
bool Beginner::HelpsItself(const World& world) {
  if (world.OnlySkills) {
    // exchange gives the old value, so dash and attack take turns, the dash first.
    const bool isDash = std::exchange(triesDash_, !triesDash_);  // skills are called by either, held
    Press(isDash ? eKeyKind::Dash : eKeyKind::Attack, 3.5,
          isDash ? 0.4 : 1);  // the next press would cut it short
    return true;
  }
  const bool isUltimateReady = world.Player->curSp >= battleConfig().USUseSP;
  const bool isFriendReady =
      world.Player->boSupporter && world.UIPlay && world.UIPlay->GetSupporterCoolTime() <= 0;
  // When both are ready the ultimate goes first and the friend waits for a later call. The result
  // tells Fight to leave out the attack this time.
  if (isUltimateReady || isFriendReady)
    Press(isUltimateReady ? eKeyKind::USkill : eKeyKind::SupporterSkill, 1);
  return isUltimateReady || isFriendReady;
}

// Where one has to walk first, so that no wall lies between.
static Vec3 nextCorner(const BaseEnemyMgr& level, const Vec3& here, const Vec3& goal) {
  constexpr float kThere = 1;  // metres
  std::vector<Vec3> way = level.PathFrom(here);
  way.push_back(goal);
  // The first corner is behind when here lies beyond it towards the second: with corners at z 0
  // and 10 and here at z 3 the product is 30, so the search starts at index 1. Otherwise it would
  // turn back.
  const bool isPast = way.size() > 1 && dot(flat(way[1] - way[0]), flat(here - way[0])) > 0;
  for (size_t i = isPast; i < way.size(); ++i)
    if (length(flat(way[i] - here)) > kThere) return way[i];
  return goal;
}

void Beginner::GoOn(const BaseEnemyMgr& level, const Vec3& here) {
  Vec3 goal = here;
  if (level.FindWayOn(goal)) goal = nextCorner(level, here, goal);
  const Vec3 way = flat(goal - here);
  Walk(length(way) > 0.15f ? way : Vec3{});
}

// Waits for the moment before it falls, and misses four in ten.
bool Beginner::SeesABlow(const BaseEnemyMgr& level, const Vec3& here) {
  for (const Unit* enemy : level.listEnemy) {
    const ActionBase* deed = enemy && enemy->IsActivate() ? enemy->actionSystem->peek() : nullptr;
    if (!deed || !deed->isPlaying || !dynamic_cast<const ActionEnemyAttackBase*>(deed)) {
      // Forgets the attack once it is over, so that the next one gets a moment of its own.
      evadeAt_.erase(enemy);
      continue;
    }
    if (length(enemy->object()->worldPosition() - here) > 5) continue;
    const double falls = enemy->aniEvent->GetFirstAttackEventLength(enemy->aniEvent->curAniType);
    const auto [moment, isNew] = evadeAt_.try_emplace(enemy, 0);
    const double left = StrikeSign::SecondsToBlow(*enemy), since = left > 0 ? falls - left : 0;
    // With the blow 1 s after the start, 0.7 s left and 0.1 drawn, this is now - 0.3 + 0.9, thus
    // 0.1 s before the blow. A quick attack is evaded no sooner than 0.25 s after its start, as
    // people need time to react.
    if (isNew) moment->second = time::now() - since + std::max(0.25, falls - Between(0.04, 0.26));
    if (!IsTime(moment->second)) continue;
    // A moment that doesn't come, so each attack is decided once, be it evaded or missed.
    moment->second = 1e9;
    if (Between(0, 1) < 0.6) return true;
  }
  return false;
}

// --- Mini-games

// How far the next wall of a lane is.
static float freeWay(const RaceRider& rider, int32_t lane) {
  constexpr float kSeen = 90;
  // Starts 1 m behind the rider, so the distance is 1 m more than what lies ahead.
  const Vec3 from{rider.ride._horizontalMoveDelta * static_cast<float>(lane), 0.7f,
                  rider.object()->worldPosition().z - 1};
  for (const physics::Hit& hit : physics::rayAll(from, {0, 0, 1}, kSeen))
    if (hit.collider->object()->tag == "Wall") return hit.distance;
  return kSeen;
}

void Beginner::Ride(const RaceRider& rider) {
  if (time::now() < nextPress_) return;
  const int32_t lane = rider.ride.Lane();
  int32_t best = lane;
  // Another lane has to be freer by more than 5 m, which keeps it from swaying between equals.
  // With 30 m here, 33 m on the left and 80 m on the right, only the right one wins.
  for (const int32_t other : {-1, 0, 1})
    if (freeWay(rider, other) > freeWay(rider, best) + 5) best = other;
  if (best == lane || freeWay(rider, lane) > 60) return;
  // One lane at a time: from -1 to 1 the way leads through 0, which needs more than 8 m free
  // itself.
  const int32_t next = best < lane ? lane - 1 : lane + 1;
  if (freeWay(rider, next) > 8) Press(next < lane ? eKeyKind::Left : eKeyKind::Right, 0.2);
}

// A ring lights up when a shot would hit.
void Beginner::Shoot() {
  if (time::now() < nextPress_) return;
  for (const UIThrowScope* ring : scenes::findAll<UIThrowScope>())
    if (ring->kThrowScope && ring->kThrowScope->IsTrigger())
      return Press(ring->kScoprDir == eScopeDir::Left ? eKeyKind::Left : eKeyKind::Right, 0.1);
}

// --- Keys

void Beginner::Walk(const Vec3& way) {
  const Camera* camera = Camera::main();
  const Vec3 ahead = camera ? normalized(flat(camera->object()->forward())) : Vec3{0, 0, 1};
  const Vec3 to = way == Vec3{} ? way : normalized(way);
  // Parts of the way to the camera's right and ahead. If the camera looks along x, a way along x
  // becomes {0, 1}. The way has to be flat, or the result is shorter than 1.
  device_->Walk({to.x * ahead.z - to.z * ahead.x, to.x * ahead.x + to.z * ahead.z});
}

void Beginner::Hold(eKeyKind key, bool down) {
  // Tells the device about changes only; a second press of a held key just moves its end in Press.
  if (down == held_.contains(key)) return;
  device_->Hold(key, down);
  if (down)
    held_.insert(key);
  else
    held_.erase(key);
}

void Beginner::Press(eKeyKind key, double pause, double seconds) {
  nextPress_ = time::now() + pause;
  Hold(key, true);
  // At 0.1 s a frame, a press of 0.06 s would last too long if it waited for play(), so it goes
  // down and up at once.
  if (seconds <= static_cast<double>(time::delta())) return Hold(key, false);  // before the next frame
  pressed_[key] = time::now() + seconds;
}

void Beginner::LetGo() {
  device_->Walk({});
  // Goes to the device directly, as Hold would erase from held_ during the loop.
  for (const eKeyKind key : held_) device_->Hold(key, false);
  held_.clear();
  pressed_.clear();
}
