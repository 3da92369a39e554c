/*
 * Plays one timeline with actors borrowed from the scene. OnClick_Play records where everybody is,
 * switches the player's object on, and Cast puts the actors on their marks and binds the tracks.
 * onFrame then watches the player and calls End once it has stopped; afterwards it keeps comparing
 * the scene with the record. before_ holds the actors first, in the order of kActors, then stage,
 * caption and camera, and End relies on that order.
 */
#include "dev/TimelineGallery.h"

#include "assets/audio/SoundManager.h"
#include "engine/math/space.h"
#include "engine/model/animator.h"
#include "engine/model/material_numbers.h"
#include "engine/model/spring_bones.h"
#include "engine/render/camera.h"

REGISTER_CLASS(TestPause)
REGISTER_CLASS(TestJump)
REGISTER_CLASS(UITimelineGallery)
SCREEN_LAYOUT(UITimelineGallery, {})

// --- Steps

void TestPause::onShown() {
  // Speed 0 holds the timeline at the moment that showed this step; the routine or a button sets
  // it going again.
  getInParents<TimelinePlayer>()->speed = 0;
  start(WaitAndGoOn());
}

Routine TestPause::WaitAndGoOn() {
  auto* player = getInParents<TimelinePlayer>();
  // Any speed above 0 ends the wait early, so OnClick_Hold also lets a pause go on.
  for (float waited = 0; waited < seconds && player->speed <= 0; waited += time::delta())
    co_await nextFrame();
  player->speed = 1;
}

void TestPause::onHidden() {
  // A pause can be hidden before its seconds are over, for example by a skip, and must not leave
  // the timeline standing.
  if (auto* player = getInParents<TimelinePlayer>()) player->speed = 1;
}

void TestJump::onShown() { getInParents<TimelinePlayer>()->setTime(time); }

// --- The scene

void UITimelineGallery::onStarted() {
  for (const Actor& a : kActors) {
    a.actor->get<Animator>()->play("Idle01");
    instantiate(a.weapon, a.actor->findInTree("Bip001 Prop1"));
  }
  kEnding->setText("Ends");
  kState->setText("Ready");
}

void UITimelineGallery::OnClick_Play() {
  if (playing_) return;
  playing_ = true;
  // The record has to be made before Cast, which gives the actors other parents and places.
  before_.clear();
  for (const Actor& a : kActors) before_.push_back(placeOf(a.actor));
  for (SceneObject* object : {kStage.get(), kCaption.get(), kCamera.get()})
    before_.push_back(placeOf(object));
  kPlayer->object()->setActive(true);
  Cast();
}

void UITimelineGallery::Cast() {
  for (const Actor& a : kActors) {
    a.actor->setParent(a.mark, false);
    // Position and rotation are zero relative to the mark; the actor keeps its own scale.
    a.actor->setPlace({}, {}, a.actor->scale());
    // The leap to the mark is no motion of the actor, so its springs start from rest.
    for (SpringBones* springs : a.actor->getAllInChildren<SpringBones>()) springs->rest();
    // An animation track finds its actor by the object's name, so renaming one of them parts the
    // two.
    kPlayer->bind(TrackKind::Animation, a.actor->name, a.actor);
  }
  kPlayer->bind(TrackKind::Animation, "Stage", kStage);
  kPlayer->bind(TrackKind::Activation, "Caption", kCaption);
  const SoundManager* sounds = SoundManager::Instance();
  const std::vector<TimelineTrack>& tracks = kPlayer->timeline->tracks;
  // Sound tracks are bound by their index. Without a SoundManager the loop doesn't run and they
  // stay unbound.
  for (size_t i = 0; sounds && i < tracks.size(); ++i)
    if (tracks[i].kind == TrackKind::Audio)
      kPlayer->bindSound(i, tracks[i].isMusic() ? sounds->DirectorBGMSrc() : sounds->DirectorFXSrc());
}

void UITimelineGallery::End() {
  // Breaking off while nothing plays ends here; before the first play before_ is still empty and
  // couldn't be indexed.
  if (!std::exchange(playing_, false)) return;
  for (size_t i = 0; i < kActors.size(); ++i) {
    SceneObject& actor = *kActors[i].actor;
    // Just the actors are put back by hand. Stage, caption and camera are only compared, in Moved.
    actor.setParent(before_[i].parent, false);
    actor.setPlace(before_[i].position, before_[i].rotation, actor.scale());
    for (SpringBones* springs : actor.getAllInChildren<SpringBones>()) springs->rest();
  }
  kPlayer->object()->setActive(false);
  // Breaking off while held would otherwise leave speed 0 for the next play.
  kPlayer->speed = 1;
}

// --- Whether all is back

UITimelineGallery::Place UITimelineGallery::placeOf(SceneObject* object) const {
  const auto* camera = object->get<Camera>();
  return {object,
          object->parent(),
          object->position(),
          object->rotation(),
          object->activeSelf(),
          camera ? camera->fieldOfView : 0,
          materialNumber(*object, "_Emission_power")};
}

std::string UITimelineGallery::Moved() const {
  std::string moved;
  for (const Place& before : before_) {
    const Place now = placeOf(before.object);
    // Position and rotation may differ by rounding; lens and light must be equal, and the lens is
    // 0 for objects without a camera.
    const bool isBack = now.parent == before.parent && length(now.position - before.position) < 1e-3f &&
                        angleBetween(now.rotation, before.rotation) < 0.1f && now.active == before.active &&
                        now.lens == before.lens && now.light == before.light;
    if (!isBack) moved += (moved.empty() ? "" : ", ") + before.object->name;
  }
  return moved;
}

void UITimelineGallery::onFrame() {
  if (playing_ && !kPlayer->isPlaying()) return End();
  if (playing_) {
    // With Hold the player still counts as playing at its end, so this state lasts until somebody
    // breaks off or changes the ending.
    const bool waits = kPlayer->speed <= 0,
               isOver = kPlayer->endCount() > 0 && kPlayer->wrap() == TimelineWrap::Hold;
    kState->setText(isOver ? "Stays at its end"
                           : fillIn("{0} at {1:0.0} s", waits ? "Held" : "Plays", kPlayer->time()));
  } else if (!before_.empty()) {
    const std::string moved = Moved();
    kState->setText(moved.empty() ? "All is back" : fillIn("Not back: {0}", moved));
  }
}

// --- Buttons

void UITimelineGallery::OnClick_Skip() { kPlayer->setTime(kPlayer->duration()); }
void UITimelineGallery::OnClick_Hold() { kPlayer->speed = kPlayer->speed > 0 ? 0 : 1; }
void UITimelineGallery::OnClick_BreakOff() { End(); }

void UITimelineGallery::OnClick_Ending() {
  switch (kPlayer->wrap()) {
    case TimelineWrap::None: kPlayer->setWrap(TimelineWrap::Loop); return kEnding->setText("Loops");
    case TimelineWrap::Loop: kPlayer->setWrap(TimelineWrap::Hold); return kEnding->setText("Stays");
    case TimelineWrap::Hold: kPlayer->setWrap(TimelineWrap::None); return kEnding->setText("Ends");
  }
}
