#pragma once
// A small fight without pictures: a floor, a camera, a world, and fighters whose animations a test makes up.
//
//   clip(eAnimation::Attack01, 0.5f, {strike(0.1f)}, 0.3f);  // strikes after 0.1 s and may go on after 0.3 s
//   Fighter* hero = fighter(eLayer::Player, {0, 0, 0});
//   hero->PlayAniImmediate(eAnimation::Attack01);
//   play(0.5f);

#include <map>

#include "../tools/pack/event_file.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "dev/Fighter.h"
#include "screens/Director.h"
#include "support/rules.h"

class Enemy;

inline const Color kRed{1, 0, 0}, kGreen{0, 1, 0}, kBlue{0, 0, 1};

// Plays until somebody ends it.
class TestCutScene : public Director {
  CLASS(TestCutScene, Director)
  int32_t plays = 0;
  void Play() override { Begun(), ++plays; }
  void Resume() override {}
  void SetTime(float) override {}
  void ForceQuit(bool) override { Ended(); }
};

class FightTest : public RulesTest {
 protected:
  void SetUp() override;
  void TearDown() override;

  // --- Before the first fighter: what all of them can play. Idle01 and Run are there already.
  void clip(eAnimation state, float seconds, std::vector<pack::UnitEvent> events = {}, float cutAt = 0,
            bool loop = false);
  static constexpr float kFrameRate = 30;
  static pack::UnitEvent strike(float at, float range = 2, eBehaviour behaviour = eBehaviour::Attack);

  // A hero on layer Player, an enemy on layer Enemy; set up and in play.
  Fighter* fighter(eLayer layer, const Vec3& position, const ClassInfo& kind = Fighter::staticClass());
  // A monster of that row, set up and in play. All rows stand in the table before the first one is made.
  // `equip` gives its body what a template would, such as actions.
  Enemy* monster(int32_t tableId, const Vec3& position);
  Enemy* monster(int32_t tableId, const Vec3& position, const ClassInfo& kind,
                 const std::function<void(SceneObject&)>& equip);
  SceneObject* box(eLayer layer, const Vec3& center, const Vec3& size, const char* tag = "");

  // Heroes as the game makes them, of the row kHero; the account has three, 1 to 3. The test's own world is
  // gone then. `templates` are further ones, by name.
  static constexpr int32_t kHero = 7;
  void openHeroes(const std::vector<std::pair<const char*, const char*>>& templates = {});

  void play(float seconds);                                // in frames of one physics step
  bool playUntil(const std::function<bool()>& condition);  // false when it hasn't come after 10 seconds
  static size_t things();  // components and routines: more each time means that something is left behind

  Ref<World> world;
  Ref<BaseEnemyMgr> enemies;

 private:
  void openUnits();
  SceneObject* body(eLayer layer, const Vec3& position);  // that a unit is put on
  struct Clip {
    pack::UnitClip events;
    float seconds;
    bool loop;
  };
  std::vector<Clip> clips_;
  bool opened_ = false;
};
