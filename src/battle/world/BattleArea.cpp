/*
 * Takes one part of the stage from hidden to opened, entered and won. The manager prepares and
 * switches the area from outside; the area calls back when the player's touch starts Enter, which
 * moves the manager on and so brings the first wave. _activearea guards that call, so an area is
 * entered once. Barricades, path light and portals are switched through show, which puts up with a
 * missing one. A second component here tells a story or plays a cut-scene at the player's touch.
 */
#include "battle/world/BattleArea.h"

#include "battle/cutscene/PlayOr.h"
#include "battle/player/Player.h"
#include "battle/scenery/GimmickObject.h"
#include "battle/world/BattleAreaManager.h"
#include "battle/world/BattleSpawnGroup.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/PortalEntry.h"
#include "battle/world/WorldStage.h"
#include "battle/world/factory.h"
#include "engine/effect/particle_system.h"

REGISTER_CLASS(BattleArea)
REGISTER_CLASS(BattleAreaScenario)

template <class T>
static void show(T* thing, bool isShown) {
  if (!thing) return;
  if constexpr (std::is_same_v<T, SceneObject>)
    thing->setActive(isShown);
  else
    thing->object()->setActive(isShown);
}

static bool isPlayer(const Collider& other) {
  // The tag alone would let an object on the PlayerClone layer start an area or a story.
  return other.object()->tag == "Player" && other.object()->layer() != toNumber(eLayer::PlayerClone);
}

// --- Set-up

void BattleArea::Init(BattleAreaManager* manager, int32_t index) {
  manager_ = manager;
  Index = index;
  for (BattleSpawnGroup* group : kSpawnGroupList)
    if (group) group->Init(this);
  // The last wave of a place is over when its last one has gone, not while it still falls.
  if (!kSpawnGroupList.empty() && kSpawnGroupList.back())
    kSpawnGroupList.back()->spawnTimingType = BattleSpawnGroup::eSpawnTimingType::Deactivate;
  if (portalEntry && portalExit) {
    portalEntry->Init(this, portalExit);
    portalExit->Init(this, portalEntry);
    ShowPortal(false);
  }
  show(kPathEffect.get(), true);
  show(m_psPathEnd.get(), false);
}

// --- Its course

void BattleArea::OnBattleArea() {
  if (BattlePlayer()) {
    BattlePlayer()->SetAutoMove(false);
    BattlePlayer()->HideBattleAreaNavigator();
  }
  // The path is asked for here, before the end of the method hides it. If it is off already, as
  // after ActiveArea in a continued run, the area isn't activated again and PathEnds isn't sent.
  if (!kPathEffect || IsPathShown()) {
    if (kPathEffect) {
      show(m_psPathEnd.get(), true);
      if (World* world = World::Instance()) world->Moments(World::eMoment::PathEnds);
    }
    Activate();
  }
  show(kPathEffect.get(), false);
}

void BattleArea::Activate() {
  show(kEnterBarricade.get(), true);
  show(kExitBarricade.get(), true);
  object()->setActive(true);
  if (!m_psPathEnd) return;
  const auto* effect = m_psPathEnd->get<ParticleSystem>();
  callLater(&BattleArea::DeactivePathEnd, effect ? effect->duration : 1);
}

void BattleArea::DeactivePathEnd() { show(m_psPathEnd.get(), false); }

void BattleArea::ActiveArea() {
  _activearea = true;
  show(kPathEffect.get(), false);
}

void BattleArea::OffBattleArea() {
  // With a portal the area stays on after the victory. IsLeft depends on this: it takes an area
  // that has a portal but is switched off for one the player has left.
  if (!portalEntry) object()->setActive(false);
  show(kExitBarricade.get(), false);
  ShowPortal(true);
  if (BattlePlayer()) BattlePlayer()->HideAllClone();
}

void BattleArea::Deactivate() {
  OffBattleArea();
  for (BattleSpawnGroup* group : kSpawnGroupList)
    if (group) group->Deactivate();
  show(kPathEffect.get(), false);
}

void BattleArea::ShowPortal(bool isShown) {
  show(portalEntry.get(), isShown);
  show(portalExit.get(), isShown);
}

void BattleArea::onTriggerBegin(Collider& other) {
  if (!manager_ || _activearea || !isPlayer(other)) return;
  _activearea = true;  // here already: a second touch in this frame would skip a place
  const World* world = World::Instance();
  if (world && world->InGameCamera)
    Camera.Apply(*world->InGameCamera, Camera.CameraMode == eCameraMode::SIDE ? 0.2f : 0, true);
  // Who comes from a place that is seen from the side isn't bound to its line any more.
  if (BattlePlayer() && Camera.UseCameraSetting && Camera.CameraMode != eCameraMode::SIDE)
    BattlePlayer()->SetLockAxis(Unit::eAxisType::None);
  start(Enter());
}

Routine BattleArea::Enter() {
  co_await nextFrame();
  if (World* world = World::Instance()) {
    // Must be set before NextBattleArea, which spawns the first wave within the same call.
    world->BossSpawnPosition = object()->worldPosition();
    world->BossSpawnRotation = object()->worldRotation();
  }
  manager_->NextBattleArea();
}

// --- What it has

BattleSpawnGroup* BattleArea::GetBattleSpawnGroup(int32_t index) const {
  const auto place = static_cast<size_t>(index);
  // A negative index or one past the end gives null, and the manager reads that as no wave: with 3
  // waves, index 3 means that the area is won.
  return index >= 0 && place < kSpawnGroupList.size() ? kSpawnGroupList[place].get() : nullptr;
}

std::vector<Ref<Unit>> BattleArea::GetActiveEnvObjects() const {
  std::vector<Ref<Unit>> found;
  for (EnvObject* thing : EnvObjects)
    if (thing && thing->IsActivate() && thing->curHp > 0 && !dynamic_cast<GimmickObject*>(thing))
      found.emplace_back(thing);
  return found;
}

Vec3 BattleArea::GetCenterPos() const { return (center ? center.get() : object())->worldPosition(); }
bool BattleArea::HasOpenPortal() const { return portalEntry && portalEntry->object()->activeSelf(); }

// --- Stories on the way

void BattleAreaScenario::onTriggerBegin(Collider& other) {
  if (isPlaying_ || !isPlayer(other) || (ScenarioId < 1 && DirectorPath.empty())) return;
  isPlaying_ = true;
  const Callback<void()> onEnd(this, &BattleAreaScenario::OnEnd);
  auto* stage = dynamic_cast<WorldStage*>(World::Instance());
  // A story goes before a cut-scene if both are set. Without a WorldStage there is nobody to tell
  // it, so onEnd runs at once and this trigger is still switched off.
  if (ScenarioId > 0) return stage ? stage->ShowScenario(ScenarioId, onEnd) : onEnd();
  Director* director = GameSupport::CreateDirector("cinematic_cutscene/" + DirectorPath);
  if (director) director->Init(nullptr);
  PlayOr(director, onEnd);
}
