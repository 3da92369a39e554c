/*
 * Builds a small arena for fights out of code: a floor, a camera, a world with its managers, and
 * units whose assets are packed in memory. Tests first describe animations with clip() and
 * strike(). The first unit, or openHeroes(), then packs them into a bundle through openUnits().
 * After that play() and playUntil() move time on in physics steps.
 */
#include "support/fight_fixture.h"

#include "battle/actions/ActionIdle.h"
#include "battle/actions/ActionSystem.h"
#include "battle/enemy/Enemy.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "core/util/layers.h"
#include "engine/physics/layers.h"
#include "engine/render/camera.h"
#include "support/frames.h"

REGISTER_CLASS(TestCutScene)

// --- The place

void FightTest::SetUp() {
  RulesTest::SetUp();
  // Layer settings outlive a test, so they are reset before and after each one.
  physics::resetLayers();
  SceneObject* camera = create("Camera");
  camera->tag = "MainCamera";
  camera->setPosition({0, 2, -8});
  camera->add<Camera>();
  // The centre lies at -1 and the height is 2, so the surface is at 0, where units stand.
  box(eLayer::Floor, {0, -1, 0}, {60, 2, 60}, "Floor");

  SceneObject* battle = create("World");
  world = battle->add<World>();
  world->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
  world->EnemyMgr = enemies = battle->add<BaseEnemyMgr>();
  world->ProjectileMgr = battle->add<ProjectileMgr>();
  // Defaults that a test may replace by calling clip() with the same state.
  clip(eAnimation::Idle01, 1, {}, 0, true);
  clip(eAnimation::Run, 0.6f, {}, 0, true);
}

void FightTest::TearDown() {
  physics::resetLayers();
  // A test may leave time slowed down, which would carry over into the next.
  time::setScale(1);
  assets::closeAll();
  RulesTest::TearDown();
}

SceneObject* FightTest::box(eLayer layer, const Vec3& center, const Vec3& size, const char* tag) {
  SceneObject* object = create(enumName(layer));
  object->setLayer(toNumber(layer));
  object->tag = tag;
  object->setPosition(center);
  object->add<BoxCollider>()->setSize(size);
  return object;
}

// Times are given in seconds and stored in frames. An earlier clip of the same state is replaced,
// so a state occurs once in the controller. Calls after the first unit was made have no effect, as
// openUnits() packs the clips once.
void FightTest::clip(eAnimation state, float seconds, std::vector<pack::UnitEvent> events, float cutAt,
                     bool loop) {
  Clip clip{{}, seconds, loop};
  clip.events.stateName = clip.events.clipName = enumName(state);
  clip.events.endFrame = seconds * kFrameRate;
  clip.events.cutFrame = cutAt * kFrameRate;
  clip.events.events = std::move(events);
  std::erase_if(clips_, [&](const Clip& c) { return c.events.stateName == clip.events.stateName; });
  clips_.push_back(std::move(clip));
}

pack::UnitEvent FightTest::strike(float at, float range, eBehaviour behaviour) {
  pack::UnitEvent event;
  event.id = 1;
  // Start and end are the same frame, so the strike lasts a single moment.
  event.frame = event.endFrame = at * kFrameRate;
  event.behaviour = behaviour;
  event.atkRange = range;
  return event;
}

// What clones and minions are made of; rows name it as "Test/Fighter" and "Fighter_G".
static constexpr const char* kTemplate = R"({"name": "Fighter_G",
  "components": [{"class": "Fighter"}, {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]},
                 {"class": "CostumeUnit"}],
  "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}]}]})";

// Turns the clips into what the units load: a motion for each, a controller with one state per
// clip, the template, and the event and sound files. Later calls return at once, so body() can
// call it for every unit.
void FightTest::openUnits() {
  if (opened_) return;
  opened_ = true;
  BundleWriter writer;
  std::vector<pack::UnitClip> events;
  std::string states;
  for (const Clip& clip : clips_) {
    Motion* motion = Motion::make();
    motion->length = clip.seconds;
    motion->frameRate = kFrameRate;
    motion->loop = clip.loop;
    const std::string& name = clip.events.stateName;
    writer.add("motion", name, motion->bytes(), false);
    destroy(motion);
    states += (states.empty() ? "" : ",") + fillIn(R"({"name": "{0}", "motion": "{0}"})", name);
    events.push_back(clip.events);
  }
  writer.add("controller", "Fighter_G", R"({"states": [)" + states + "]}", false);
  writer.add("template", "Fighter_G", kTemplate, false);
  writer.add("file", "Fighter_G.bytes", pack::eventBytes(events), false);
  writer.add("file", "Fighter_G_snd.bytes", pack::soundBytes(events), false);
  assets::open("unit", Bundle::openBytes(writer.bytes()));
}

// Puts together by hand what a unit's object needs, apart from the unit component itself, which
// fighter() and monster() add afterwards. The layer is set last, when the model and its root
// exist, because all three parts get it.
SceneObject* FightTest::body(eLayer layer, const Vec3& position) {
  openUnits();
  SceneObject* object = create("Fighter_G");
  object->setPosition(position);
  auto* capsule = object->add<CapsuleCollider>();
  capsule->setRadius(0.4f);
  capsule->setHeight(1.8f);
  capsule->setCenter({0, 0.9f, 0});
  // Collisions would otherwise tip the capsule over.
  object->add<RigidBody>()->frozen = RigidBody::Rotation;
  object->add<CmptMovement>();
  object->add<CmptRotateByDirection>();
  auto* jump = object->add<CmptJump>();
  jump->m_jumpPower = jump->originalJumpPower = 8;
  SceneObject* model = create("Model", object);
  model->add<Animator>();
  model->add<AniEvent>();
  create("root", model);
  for (SceneObject* part : {object, model, model->child("root")}) part->setLayer(toNumber(layer));
  return object;
}

// `kind` has to derive from Fighter, since the cast isn't checked. Init, GetBones and Activate run
// in this order, and a unit on the Enemy layer is then made known to the enemy manager. Any layer
// but Player gives a monster.
Fighter* FightTest::fighter(eLayer layer, const Vec3& position, const ClassInfo& kind) {
  auto* fighter = static_cast<Fighter*>(body(layer, position)->add(kind));
  const bool isHero = layer == eLayer::Player;
  fighter->Init(1, isHero ? eCharacterType::Character : eCharacterType::Monster, "");
  fighter->GetBones();
  fighter->Activate();
  if (layer == eLayer::Enemy) enemies->AddEnemy(fighter);
  return fighter;
}

Enemy* FightTest::monster(int32_t tableId, const Vec3& position) {
  return monster(tableId, position, Enemy::staticClass(), {});
}

Enemy* FightTest::monster(int32_t tableId, const Vec3& position, const ClassInfo& kind,
                          const std::function<void(SceneObject&)>& equip) {
  SceneObject* object = body(eLayer::Enemy, position);
  object->add<ActionIdle>();  // who can do nothing at all can't fall either
  // Runs before the enemy component is added, so whatever it attaches is already there when Init
  // runs.
  if (equip) equip(*object);
  auto* monster = static_cast<Enemy*>(object->add(kind));
  monster->Init(tableId, eCharacterType::Monster, "");
  monster->GetBones();
  monster->Activate();
  enemies->AddEnemy(monster);
  return monster;
}

// Holds what body() adds by hand, since heroes are made from a template, with Player as the unit.
// It has the same name as the template in openUnits() but goes into a bundle opened later.
static constexpr const char* kHeroTemplate =
    R"({"name": "Fighter_G", "layer": 8, "components": [{"class": "Player"},
  {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]}, {"class": "RigidBody"},
  {"class": "CmptMovement"}, {"class": "CmptRotateByDirection"}, {"class": "CmptJump"}, {"class": "ActionIdle"},
  {"class": "ActionPlayerDie"}],
  "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}],
                "children": [{"name": "root"}]}]})";

// Prepares heroes instead of placing them: their template, a character row and three characters
// with UIDs 1 to 3 that share this row. The world from SetUp is destroyed on the way, so tests
// can't go on using it.
void FightTest::openHeroes(const std::vector<std::pair<const char*, const char*>>& templates) {
  openUnits();
  destroy(world);
  BundleWriter writer;
  writer.add("template", "Fighter_G", kHeroTemplate, false);
  for (const auto& [name, text] : templates) writer.add("template", name, text, false);
  assets::open("update", Bundle::openBytes(writer.bytes()));

  // With all rates at 1 the row's 1000 HP and 100 ATK aren't scaled by them.
  config->CharGradeStatRate = {1, 1};
  battle->HPRateMag = battle->ATKRateMag = battle->DEFRateMag = battle->CRIRateMag = 1;
  // The whole row is replaced, which is why its ID has to be given again; columns not named here
  // fall back to their defaults.
  row(table->Characters, kHero) = {
      .ID = kHero, .Model = "Test/Fighter", .MoveSpeed = 4, .HP = 1000, .ATK = 100};
  store().CharList.clear();
  for (const int64_t uid : {1, 2, 3}) addChar(uid, kHero);
}

void FightTest::play(float seconds) {
  // Subtracting steps leaves a rounding error, and without the 0.001 that remainder could cost an
  // extra frame. A larger remainder is played as a full step.
  for (double left = seconds; left > 0.001; left -= time::kPhysicsStep) playFrame(time::kPhysicsStep);
}

// Counts components and running routines together, so comparing it before and after shows whether
// something was left behind.
size_t FightTest::things() {
  return scenes::findAll<Component>().size() + static_cast<size_t>(engine::Routines::running());
}

// The condition is checked before each frame, so nothing is played if it already holds. After 500
// frames it gets one last check, which covers the final frame.
bool FightTest::playUntil(const std::function<bool()>& condition) {
  for (int32_t i = 0; i < 500; ++i) {
    if (condition()) return true;
    playFrame(time::kPhysicsStep);
  }
  return condition();
}
