/*
 * Holds small components that work independently: a sound zone, a one-time change of scenery, a
 * rising column of blocks and a meter of ground movement. The two triggers share the isPlayer
 * check and ignore everything else that enters.
 */
#include "battle/scenery/level_objects.h"

#include "core/FSaveData.h"

REGISTER_CLASS(Barricade)
REGISTER_CLASS(EnvSndTrigger)
REGISTER_CLASS(EnvironmentOnTrigger)
REGISTER_CLASS(LoopBlock)
REGISTER_CLASS(Obstacle)

static bool isPlayer(const Collider& other) { return other.object()->tag == "Player"; }

// --- Sounds

void EnvSndTrigger::onCreated() {
  m_audioSrc_ = object()->add<AudioSource>();
  m_audioSrc_->loop = true;
}

void EnvSndTrigger::onTriggerBegin(Collider& other) {
  if (!isPlayer(other)) return;
  // Stops a fade still under way, which would go on lowering the volume set below.
  stopRoutines();
  m_audioSrc_->setClip(clip);
  m_audioSrc_->volume = FSaveData::Instance()->GetSEVolume();
  m_audioSrc_->play();
}

void EnvSndTrigger::onTriggerEnd(Collider& other) {
  if (isPlayer(other)) restart("FadeOut", FadeOut());
}

Routine EnvSndTrigger::FadeOut() {
  while (m_audioSrc_->volume > 0) {
    // Loses 0.6 a second: a volume of 0.3 is silent after half a second.
    m_audioSrc_->volume -= 0.6f * time::kPhysicsStep;
    co_await nextPhysicsStep();
  }
  m_audioSrc_->stop();
}

// --- Changes of the scenery

void EnvironmentOnTrigger::onCreated() {
  for (SceneObject* effect : Effects)
    if (effect) effect->setActive(false);
}

void EnvironmentOnTrigger::onTriggerBegin(Collider& other) {
  if (!isPlayer(other)) return;
  // With the box off, coming back doesn't start the change again.
  if (auto* trigger = get<BoxCollider>()) trigger->setEnabled(false);
  float length = 0;
  if (Ani && AniClip) {
    Ani->remove(AniClip);
    Ani->play(Ani->add(AniClip));
    length = AniClip->length;
  }
  // A clip of 2 seconds delays the change by 2.1; without one it comes after 0.1.
  callLater(&EnvironmentOnTrigger::OnTrigger, length + 0.1f);
}

void EnvironmentOnTrigger::OnTrigger() {
  for (const sChangeMaterialObject& change : ChangeMtrlObjects) {
    if (!change.Mesh) continue;
    if (auto* player = change.Mesh->get<ClipPlayer>()) player->play(0);
    Material* material = change.Mesh->material();
    if (!material) continue;
    material->setColor("_Color", change.Color);
    material->setNumber("_Emission_power", change.Emission);
  }
  for (SceneObject* effect : Effects)
    if (effect) effect->setActive(On);
}

// --- Moving things

void LoopBlock::onFrame() {
  if (blocks.empty()) return;
  const float way = speed * time::delta();
  checkDistance_ += way;
  if (checkDistance_ < reassemblyDistance) {
    for (SceneObject* block : blocks)
      if (block) block->setWorldPosition(block->worldPosition() + block->up() * way);
    return;
  }
  // At speed 10 and reassemblyDistance 15 this is reached every 1.5 seconds. The blocks don't rise
  // in this frame.
  checkDistance_ = 0;
  if (blocks.front() && blocks.back())
    blocks.front()->setWorldPosition(blocks.back()->worldPosition() - Vec3{0, blockInterval, 0});
  // Keeps the uppermost block in front: a, b, c becomes b, c, a, just as a went below c.
  std::rotate(blocks.begin(), blocks.begin() + 1, blocks.end());
}

void Obstacle::onPhysicsStep() {
  const Vec3 here = object()->worldPosition();
  // Height is left out: from (1, 0, 2) to (1.5, 3, 2) gives (0.5, 0, 0). onStarted stores the
  // first position, so the first step doesn't measure from the origin.
  deltaPos = {here.x - m_beforePos_.x, 0, here.z - m_beforePos_.z};
  m_beforePos_ = here;
}
