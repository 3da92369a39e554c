/*
 * Tests the effect manager and the damage numbers against a small fake battle. The Effects fixture
 * opens a bundle of particle templates and points the manager's static table finder at its own
 * table; load() fills that table and has the pool built from it. The tests then change fields of
 * battle, play effects, run frames with wait() and look at the pooled instances. Numbers builds on
 * this with a second bundle and a panel, whose texts record what they are told to show.
 */
#include "assets/effects/EffectManager.h"
#include "assets/effects/HUDResMgr.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "engine/asset/assets.h"
#include "support/battle.h"
#include "support/frames.h"
#include "support/game_fixture.h"

namespace {

using eType = EffectManager::eType;
using Row = GameClientTable::CommonEffect::Param;

class Effects : public GameTest {
 protected:
  // The templates last 1 second, stand at height 1, and only Glow loops. The times and positions
  // expected below follow from these values.
  void SetUp() override {
    GameTest::SetUp();
    BundleWriter writer;
    for (const char* name : {"Hit", "Glow", "Spark", "prf_fx_monster_ondrel_hit_01"})
      writer.add("template", name,
                 fillIn(R"({"name": "{0}", "position": [0, 1, 0], "components": [
                        {"class": "ParticleSystem", "duration": 1, "loop": {1}}]})",
                        name, name == std::string_view("Glow") ? "true" : "false"),
                 false);
    assets::open("effect", Bundle::openBytes(writer.bytes()));
    EffectManager::FindClientTable =
        Callback<const GameClientTable*()>::unowned([this]() -> const GameClientTable* { return &table; });
    effects = EffectManager::Instance();
  }
  void TearDown() override {
    // The callback holds this fixture's address, which would dangle in the next test.
    EffectManager::FindClientTable = nullptr;
    GameTest::TearDown();
    assets::closeAll();
  }

  // The rows must be in place before LoadEffs, which builds the pool from them. The former pool is
  // replaced, so one test can load several times and still count exactly.
  void load(std::vector<Row> rows) {
    table.CommonEffects.fill(std::move(rows));
    effects->LoadEffs();
  }
  static Row row(int32_t id, eType type, const char* effect) {
    Row row;
    row.ID = id;
    row.Type = toNumber(type);
    row.EffectPrefab = effect;
    return row;
  }
  static TestUnit* unit(const Vec3& position = {}) {
    SceneObject* object = create("Unit");
    object->setPosition(position);
    return object->add<TestUnit>();
  }
  size_t pooled(std::string_view name) const {
    size_t count = 0;
    for (const ParticleSystem* particle : scenes::findAll<ParticleSystem>())
      count += particle->object()->name == std::string(name) + "(Clone)";
    return count;
  }
  // Rounds up to whole physics steps, so the last frame may run past the given time by part of a
  // step.
  static void wait(float seconds) {
    for (; seconds > 0; seconds -= time::kPhysicsStep) playFrame(time::kPhysicsStep);
  }

  TestBattle battle;
  GameClientTable table;
  Ref<EffectManager> effects;
};

TEST_F(Effects, ArePooledForWhatTheBattleNeeds) {
  // These two rows depend on who takes part: Spark is made for the character 7, and this Glow when
  // 70 is in a character's list.
  Row velsa = row(4, eType::Common, "Spark"), supporter = row(5, eType::Common, "Glow");
  velsa.UnitType = 1;
  velsa.UnitTableId = 7;
  supporter.UnitType = 3;
  supporter.UnitTableId = 70;
  const std::vector<Row> rows = {row(0, eType::Common, "Glow"), row(1, eType::Each_Monster_Normal_Hit, "Hit"),
                                 row(2, eType::Common, "Hit"), velsa, supporter};
  struct Case {
    const char* what;
    eSTAGETYPE stage;
    BattleWorld::EnemyCounts enemies;
    std::vector<BattleWorld::Character> characters;
    size_t hits, sparks, glows;
  };
  // {4} gives four of Hit but {4, 2} only two, as the second number caps how many live at once.
  // With {0} the monster row needs none, so the Common row with the same effect decides and asks
  // for one. In the arena a single 7 and a single 70 give two instances each.
  const Case cases[] = {
      {"one for each monster", eSTAGETYPE::STAGE_DAILY, {4}, {{7, {}}}, 4, 1, 0},
      {"no more than can live", eSTAGETYPE::STAGE_DAILY, {4, 2}, {{1, {}}}, 2, 0, 0},
      {"the first row that needs any counts", eSTAGETYPE::STAGE_DAILY, {0}, {{1, {70}}}, 1, 0, 1},
      {"both sides of the arena", eSTAGETYPE::STAGE_PVP, {1}, {{1, {}}, {7, {70}}}, 2, 2, 2},
      {"without a player the first three", eSTAGETYPE::STAGE_DAILY, {1}, {}, 1, 0, 0},
  };
  for (const Case& c : cases) {
    battle.stage = c.stage;
    battle.enemies = c.enemies;
    battle.characters = c.characters;
    load(rows);
    EXPECT_EQ(pooled("Hit"), c.hits) << c.what;
    EXPECT_EQ(pooled("Spark"), c.sparks) << c.what;
    EXPECT_EQ(pooled("Glow"), c.glows) << c.what;
  }
  // The last case left a single Hit, yet row 2 finds its info. The row with ID 0 gets neither info
  // nor an instance, which is why Glow is 0 in the first case.
  EXPECT_TRUE(effects->GetEffectInfoOrNull(2, eType::Common)) << "rows may share instances";
  EXPECT_FALSE(effects->GetEffectInfoOrNull(0, eType::Common));

  // This stage uses its own list in place of the table. The template is found by the bare file
  // name of the path, 10 is the number of instances, and here ID 0 is a valid key.
  battle.stage = eSTAGETYPE::STAGE_SPECIAL;
  battle.ownEffects = {{0, "Effect/Monster/prf_fx_monster_ondrel_hit_01.prefab", 10}};
  effects->LoadEffs();
  EXPECT_EQ(pooled("prf_fx_monster_ondrel_hit_01"), 10u);
  EXPECT_EQ(pooled("Hit"), 0u) << "a game has only its own";
  EXPECT_TRUE(effects->GetEffectInfoOrNull(0, eType::Each_Monster_Normal_Hit));

  AppMgr::SceneSwitching();
  EXPECT_TRUE(scenes::findAll<ParticleSystem>().empty());
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Lobby;
  load(rows);
  EXPECT_EQ(pooled("Hit"), 0u);
}

// The rows share ID 1, so a lookup needs the type as well. At graphic 0 both finer types fall back
// to the normal Hit, at 1 damage only falls back to the critical Spark, and at 2 each plays its
// own effect.
TEST_F(Effects, FineHitsPlayAsPlainOnesAtLowGraphics) {
  const std::vector<Row> rows = {row(1, eType::Each_Monster_Normal_Hit, "Hit"),
                                 row(1, eType::Each_Monster_Critical_Hit, "Spark"),
                                 row(1, eType::Each_Monster_DamageOnly_Hit, "Glow")};
  const char* shown[3][2] = {{"Hit", "Hit"}, {"Spark", "Hit"}, {"Spark", "Glow"}};  // critical, damage only
  for (int32_t graphic = 0; graphic < 3; ++graphic) {
    // Set before load, because the setting already decides what is pooled: Glow is made at 2 only.
    FSaveData::Instance()->Graphic = graphic;
    load(rows);
    for (const auto& [type, name] : {std::pair(eType::Each_Monster_Critical_Hit, shown[graphic][0]),
                                     std::pair(eType::Each_Monster_DamageOnly_Hit, shown[graphic][1])}) {
      EXPECT_GT(effects->Play(Vec3(), 1, type), 0);
      EXPECT_TRUE(effects->GetParticleInfoOrNull(name, EffectManager::eParticleFindType::Active)) << graphic;
      // Otherwise an instance left active could satisfy the next check; at graphic 0 both types
      // look for Hit.
      effects->StopAll("");
    }
    EXPECT_EQ(pooled("Glow") > 0, graphic == 2);
  }
}

TEST_F(Effects, ShowWhereTheirRowSays) {
  Row free = row(1, eType::Common, "Hit"), bound = row(2, eType::Common, "Spark"),
      ui = row(3, eType::Common, "Glow");
  free.PosX = 3;
  free.RotY = 90;
  bound.Attach = "Hand";
  bound.Follow = 1;
  bound.PosX = 2;
  ui.Attach = "UI";
  ui.Follow = 1;
  load({free, bound, ui});
  TestUnit* owner = unit({10, 0, 0});
  create("Hand", owner->object())->setPosition({0, 5, 0});
  battle.panel = create("Panel");

  // Takes the instance before it is played, which works because the pool has one for each of these
  // rows. The returned 1 is the template's own duration, as the end time passed is 0.
  const auto play = [&](int32_t id) {
    const SceneObject* object = effects->GetEffectOrNull(id, eType::Common)->object();
    EXPECT_FLOAT_EQ(effects->Play(owner, id, eType::Common, 0, false, false), 1);
    EXPECT_TRUE(object->active());
    return object;
  };
  const SceneObject* placed = play(1);
  // x is the unit's 10 plus the row's 3, and y is the template's height.
  EXPECT_EQ(placed->worldPosition(), Vec3(13, 1, 0));
  EXPECT_NEAR(placed->forward().x, 1, 1e-5);
  const SceneObject* following = play(2);
  owner->object()->setPosition({20, 0, 0});
  // The unit's new 20 plus PosX 2 gives 22. y is the hand's 5 alone: a bound effect does not add
  // the template's height.
  EXPECT_EQ(following->worldPosition(), Vec3(22, 5, 0));
  EXPECT_EQ(play(3)->parent(), battle.panel);
  EXPECT_EQ(battle.told, "screen 1 screen 2 screen 3 ");
  EXPECT_EQ(effects->Play(owner, 9, eType::Common, 0, false, false), 0);
}

// All cases share one instance but get a new unit, as some of them kill or destroy theirs. The
// event comes at 0.5 seconds, the first look at about 0.6 and the second at about 1.2, when an
// undisturbed effect of 1 second is over too.
TEST_F(Effects, EndInTimeWithTheirUnitOrWithTheBattle) {
  struct Case {
    const char* what;
    float endTime;
    bool keepOnDie;
    std::function<void(TestUnit&)> event;  // after half a second
    bool playsAfterwards;
  };
  // keepOnDie covers the death of the unit only: the last case sets it as well, and the end of the
  // battle still stops the effect.
  const Case cases[] = {
      {"nothing happens", 0, false, [](TestUnit&) {}, true},
      {"the unit dies", 0, false, [](TestUnit& u) { u.hp = 0; }, false},
      {"the unit is gone", 0, false, [](TestUnit& u) { destroy(u.object()); }, false},
      {"the unit dies, but it stays", 0, true, [](TestUnit& u) { u.hp = 0; }, true},
      {"the time is up", 0.3f, false, [](TestUnit&) {}, false},
      {"the battle ends", 0, true, [this](TestUnit&) { battle.hasEnded = true; }, false},
  };
  load({row(1, eType::Common, "Hit")});
  ParticleSystem* particle = effects->GetEffectOrNull(1, eType::Common);
  for (const Case& c : cases) {
    battle.hasEnded = false;
    TestUnit* owner = unit();
    effects->Play(owner, 1, eType::Common, c.endTime, false, c.keepOnDie);
    wait(0.5f);
    c.event(*owner);
    wait(0.1f);
    EXPECT_EQ(particle->object()->activeSelf(), c.playsAfterwards) << c.what;
    wait(0.6f);
    EXPECT_FALSE(particle->object()->activeSelf()) << c.what;
    // An end time must not stick to the pooled instance, or the next play without one would last
    // 0.3 seconds instead of 1.
    EXPECT_FLOAT_EQ(particle->duration, 1) << c.what;
  }
}

TEST_F(Effects, ABusyInstanceEndsWhatItPlayedBeforeItPlaysAgain) {
  Row following = row(1, eType::Common, "Hit");
  following.Follow = 1;
  load({following, row(2, eType::Common, "Hit"), row(3, eType::Common, "Glow")});
  TestUnit* first = unit();
  effects->Play(first, 1, eType::Common, 2.5f, false, false);
  // Row 2 has to take the one Hit instance from row 1. The result is 1 and not 2.5, so the end
  // time of the interrupted play is undone first.
  EXPECT_FLOAT_EQ(effects->Play(unit({5, 0, 0}), 2, eType::Common, 0, false, false), 1);
  const ParticleSystem* particle = effects->GetEffectOrNull(1, eType::Common);
  EXPECT_FALSE(particle->object()->parent()) << "or it would vanish with the first unit";
  destroy(first->object());
  EXPECT_TRUE(particle->isAlive());

  // So do those that are stopped together.
  TestUnit* owner = unit();
  // The first way stops what hangs on this owner, the second everything but the named effect. Glow
  // was played at a point without a unit, so it survives both.
  for (const bool byParent : {true, false}) {
    effects->Play(owner, 1, eType::Common, 2.5f, false, false);
    effects->Play(Vec3(), 3, eType::Common);
    if (byParent)
      effects->StopAllByParent(owner->object());
    else
      effects->StopAll("Glow");
    EXPECT_FALSE(particle->object()->activeSelf());
    EXPECT_FALSE(particle->object()->parent());
    EXPECT_FLOAT_EQ(particle->duration, 1);
    wait(3);
    EXPECT_TRUE(effects->GetEffectOrNull(3, eType::Common)->object()->activeSelf()) << "it loops";
  }
  effects->StopEffImmediate(3, eType::Common, nullptr);
  EXPECT_FALSE(effects->GetEffectOrNull(3, eType::Common)->object()->activeSelf());
}

TEST_F(Effects, FlyToTheirTarget) {
  load({row(1, eType::Common, "Spark"), row(2, eType::Each_Monster_Normal_Hit, "Hit")});
  const SceneObject* spark = effects->GetEffectOrNull(1, eType::Common)->object();
  const SceneObject* hit = effects->GetEffectOrNull(2, eType::Each_Monster_Normal_Hit)->object();
  TestUnit* from = unit();
  TestUnit* to = unit({8, 0, 0});
  const auto fly = [&] {
    EXPECT_FLOAT_EQ(effects->Play(from, to, 1, eType::Common, 2, eType::Each_Monster_Normal_Hit), 0.5f);
  };
  fly();
  wait(0.1f);
  EXPECT_LT(spark->worldPosition().x, 0) << "it leaves backward";
  // This also lets the hit of the first flight end. Were it still active, the loop below would
  // stop at 0 seconds.
  wait(2);
  EXPECT_FALSE(spark->activeSelf());
  fly();
  float seconds = 0;
  // The limit of 3 seconds keeps the loop finite if no hit comes; the upper bound below then
  // fails.
  for (; !hit->activeSelf() && seconds < 3; seconds += time::kPhysicsStep) wait(time::kPhysicsStep);
  EXPECT_GT(seconds, 0.45f);
  EXPECT_LT(seconds, 1.5f);

  wait(2);
  fly();
  destroy(to->object());
  wait(0.1f);
  EXPECT_FALSE(spark->activeSelf()) << "nothing is left to fly to";
  EXPECT_FALSE(hit->activeSelf());
  EXPECT_EQ(effects->Play(from, nullptr, 1, eType::Common, 2, eType::Common), 0);
}

TEST_F(Effects, OfOthersAreStoppedForThem) {
  TestUnit* owner = unit();
  // The holder is no unit itself, so the slow time has to be found through its parent.
  SceneObject* holder = create("Holder", owner->object());
  ParticleSystem* particle = create("Effect")->add<ParticleSystem>();

  // In the owner's slow motion.
  EffectManager::sAniEffect effect{particle, {}};
  // At half speed an effect of 1 second takes about 2: it still shows after 1.8 and is gone by
  // 2.1. cr is set for as long as the stop is pending.
  owner->step = time::kPhysicsStep / 2;
  effects->RegisterStopEff(effect, holder);
  wait(1.8f);
  EXPECT_TRUE(effect.cr);
  EXPECT_TRUE(particle->object()->activeSelf());
  wait(0.3f);
  EXPECT_FALSE(effect.cr);
  EXPECT_FALSE(particle->object()->activeSelf());
  EXPECT_EQ(particle->object()->parent(), holder);

  int32_t ended = 0;
  particle->object()->setActive(true);
  effects->RegisterStopEff(particle, nullptr, Callback<void()>::unowned([&ended] { ++ended; }));
  wait(0.9f);
  EXPECT_EQ(ended, 0);
  wait(0.2f);
  EXPECT_EQ(ended, 1);

  // It is seen with its owner, and ends with it.
  for (const bool dies : {true, false}) {
    // Death comes first in the loop because setting hp undoes it; a destroyed owner could not
    // serve a second round.
    owner->hp = 1;
    owner->meshShown = true;
    effects->RegisterStopEffAtOwnerDie(particle, owner);
    wait(0.1f);
    EXPECT_TRUE(particle->object()->activeSelf());
    // Hiding the owner hides the effect without ending it, as its return below shows.
    owner->meshShown = false;
    wait(0.1f);
    EXPECT_FALSE(particle->object()->activeSelf());
    owner->meshShown = true;
    wait(0.1f);
    EXPECT_TRUE(particle->object()->activeSelf());
    if (dies)
      owner->hp = 0;
    else
      destroy(owner->object());
    wait(0.1f);
    EXPECT_FALSE(particle->object()->activeSelf());
  }
}

// --- Numbers over units

class TestDamageText : public DamageText {
  CLASS(TestDamageText, DamageText)
  int32_t value = 0;
  void ShowDamage(BattleUnit* parent, bool, bool, int32_t damage) override {
    Parent = parent;
    IsHide = false;
    value = damage;
  }
  void HideDamage() override {
    Parent = nullptr;
    IsHide = true;
  }
};
// The template in the bundle names its component as text, so the class must be registered to be
// found.
REGISTER_CLASS(TestDamageText)

class Numbers : public Effects {
 protected:
  void SetUp() override {
    Effects::SetUp();
    BundleWriter writer;
    writer.add("template", "DamageText", R"({"name": "Any", "components": [{"class": "TestDamageText"}]})",
               false);
    assets::open("ui", Bundle::openBytes(writer.bytes()));
    battle.panel = create("Panel");
  }
  std::vector<TestDamageText*> texts() const { return battle.panel->getAllInChildren<TestDamageText>(); }
};

// Enemies of 4 and 2 and one more unit make 7, and five texts each make 35, numbered from 0 to 34.
// The arena's 40 are enough for 8 units.
TEST_F(Numbers, AreFiveForEveryUnit) {
  HUDResMgr* numbers = HUDResMgr::Instance();
  numbers->ShowDamage(nullptr, true, true, 1);
  battle.enemies = {4, 0, 2};
  numbers->LoadHUD();
  EXPECT_EQ(texts().size(), 35u);
  EXPECT_EQ(texts().back()->object()->name, "DamageText_34");
  destroy(battle.panel);
  battle.panel = create("Panel");
  battle.stage = eSTAGETYPE::STAGE_PVP;
  numbers->LoadHUD();
  EXPECT_EQ(texts().size(), 40u);
}

// Without enemies there are five texts. The busy unit fills them with 1 to 5, and its 6 takes the
// first one again. Another unit then finds none free, and its 7 is dropped rather than pushing out
// a number of the busy unit.
TEST_F(Numbers, AreUsedAgainForTheSameUnit) {
  HUDResMgr* numbers = HUDResMgr::Instance();
  battle.enemies = {0, 0, 0};
  numbers->LoadHUD();
  TestUnit* busy = unit();
  for (int32_t i = 1; i <= 6; ++i) numbers->ShowDamage(busy, true, false, i);
  EXPECT_EQ(texts().front()->value, 6);
  numbers->ShowDamage(unit(), true, false, 7);
  for (const TestDamageText* text : texts()) EXPECT_NE(text->value, 7);
  numbers->HideAllDamageText(busy);
  for (const TestDamageText* text : texts()) EXPECT_TRUE(text->IsHide);
}

}  // namespace
