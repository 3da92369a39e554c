/*
 * Places a row of random pieces along z once, and afterwards switches the later ones on and off by
 * the rider's distance. Init fills levels in order of distance; onFrame walks the same list, and
 * does nothing until SetPlayer has given it a rider.
 */
#include "minigames/race/RaceGameManager.h"

#include "battle/world/World.h"
#include "engine/math/random.h"
#include "minigames/race/RaceRider.h"

REGISTER_CLASS(RaceGameManager)

void RaceGameManager::Init() {
  if (std::exchange(bIsInit, true) || kLevel_Prefabs.empty()) return;
  const auto count = static_cast<int32_t>(kLevel_Prefabs.size());
  float distance = kFirstDistance + random::inclusive(50.0f, 100.0f);
  int32_t last = -1;
  for (int32_t i = 0; i < kLevelCnt; ++i) {
    // Any but the last one: those behind it move up by one.
    int32_t drawn = random::below(0, last < 0 || count == 1 ? count : count - 1);
    // With 4 templates and 1 as the last, 0 stays 0, 1 becomes 2 and 2 becomes 3.
    if (last >= 0 && count > 1 && drawn >= last) ++drawn;
    last = drawn;
    SceneObject* piece = instantiate(kLevel_Prefabs[static_cast<size_t>(drawn)], object(),
                                     static_cast<size_t>(i) < kAlwaysShown);
    piece->setPosition({0, 0, distance});
    levels.push_back(piece);
    distance += kLevel_Length + kLevel_Interval;
  }
}

void RaceGameManager::onFrame() {
  const World* world = World::Instance();
  if (!_player || !world || world->IsEndGame) return;
  const Vec3 rider = _player->object()->worldPosition();
  for (size_t i = kAlwaysShown; i < levels.size(); ++i) {
    const Vec3 piece = levels[i]->worldPosition();
    const bool isBehind = piece.z < rider.z - kLevel_Length;
    // A piece still too far ahead is left as it is.
    if (isBehind || length(piece - rider) < 3 * kLevel_Length) levels[i]->setActive(!isBehind);
  }
}
