/*
 * Moves the running timelines on by one frame and brings their objects to the picture of the new
 * time. stepAll() steps the busy players; step() walks the time forward in goTo(), which shows and
 * hides on the way, then starts sounds, deals with the end and poses. Values set on objects pass
 * through set(), which keeps the earlier ones for letGo() to put back. Hooks may call play(),
 * stop() or setTime() in the middle of this, so jumps_ counts such calls and the loops compare it.
 */
#include "engine/timeline/timeline_player.h"

#include "engine/audio/voices.h"
#include "engine/math/space.h"
#include "engine/model/animator.h"
#include "engine/model/spring_bones.h"
#include "engine/time/time.h"
#include "engine/time/time_control.h"
#include "engine/timeline/virtual_camera.h"

namespace engine {

REGISTER_CLASS(TimelinePlayer)

static std::vector<Ref<TimelinePlayer>> busyOnes;  // those with a picture

constexpr int32_t kMostJumps = 8;  // in a frame: steps that lead to each other don't stop the game

// --- Playing

void TimelinePlayer::play() {
  if (playing_ || !timeline || !isShown()) return;
  playing_ = true;
  begun_ = false;
  time_ = soundedUpTo_ = 0;
  ends_ = 0;
  ++jumps_;
  if (std::find(busyOnes.begin(), busyOnes.end(), this) == busyOnes.end()) busyOnes.push_back(this);
}

void TimelinePlayer::stop() {
  if (!std::exchange(playing_, false)) return;
  overSince_ = time::stepCount();
  ++jumps_;
  // With playing_ already false, sound() starts nothing and ends every voice in sounds_.
  sound();
  resumeSounds();
}

void TimelinePlayer::onHidden() {
  stop();
  letGo();
}

// Sounds that start before the new time count as past: a jump from 2 to 10 skips an effect at 5.
// The raised count tells a running goTo() to end its way here.
void TimelinePlayer::setTime(float seconds) {
  time_ = soundedUpTo_ = clamp(seconds, 0, duration());
  ++jumps_;
}

void TimelinePlayer::stepAll() {
  CameraShot::set(nullptr);
  // A copy, because letGo() takes players off the list and hooks may add others while this runs.
  const std::vector<Ref<TimelinePlayer>> all = busyOnes;
  for (const Ref<TimelinePlayer>& player : all)
    if (player) player->step(time::delta());
}

void TimelinePlayer::step(float seconds) {
  if (!timeline) stop();
  // After a stop the last picture is performed anew while the physics step is the same; the first
  // call after that gives everything back.
  if (!playing_) return timeline && overSince_ == time::stepCount() ? perform() : letGo();
  if (speed > 0) resumeSounds();

  const double length = timeline->length;
  // The first step adds no time, so the opening picture is seen however long the frame was.
  const double to = time_ + (std::exchange(begun_, true) ? seconds * std::max(speed, 0.0f) : 0);
  goTo(time_, std::min(to, length));
  if (!isAlive() || !isShown() || !timeline) return;
  if (playing_) sound();
  if (playing_ && time_ >= length - time::kRounding) end(std::max(to - length, 0.0));
  if (!isAlive() || !isShown() || !timeline) return;
  perform();
  if (isAlive() && playing_ && speed <= 0) hold();
}

// `over` is how far the frame went past the end. In a loop of 2 seconds, 5 over make 1 + 2 = 3
// ends, and it goes on at 1. Hold sets the count in place of raising it, as it comes here in each
// frame.
void TimelinePlayer::end(double over) {
  time_ = timeline->length;
  if (wrap() == TimelineWrap::Hold) {
    ends_ = 1;
    return;
  }
  ++ends_;
  if (wrap() == TimelineWrap::None) return stop();
  ends_ += static_cast<uint32_t>(over / time_);
  soundedUpTo_ = 0;
  // From -1, so that clips starting at 0 are beginnings again and show even when shorter than the
  // frame.
  goTo(-1, std::fmod(over, time_));
  if (isAlive() && playing_) sound();
}

// Back to how all of it was.
void TimelinePlayer::letGo() {
  std::erase_if(busyOnes, [this](const Ref<TimelinePlayer>& p) { return !p || p == this; });
  // Emptied before anything is set, since a hook may start the scene again and keep values anew.
  const std::vector<Kept> kept = std::exchange(kept_, {});
  for (size_t i = kept.size(); i-- > 0;)
    if (kept[i].object) kept[i].value.set(*kept[i].object, kept[i].before);
}

// --- Who is there

// Shows everybody who comes and goes on the way, also those of less than a frame. Their hooks may jump, pause
// or end the scene: the way ends there.
void TimelinePlayer::goTo(double from, double to) {
  // The way stops at each start of an activation clip: from 1 to 1.1 with starts at 1.03 and 1.07
  // it shows 1.03, 1.07 and 1.1.
  const auto nextBeginning = [&](double after) {
    double next = to;
    for (const TimelineTrack& track : timeline->tracks)
      for (const TimelineClip& clip : track.clips)
        if (track.kind == TrackKind::Activation && clip.start > after)
          next = std::min<double>(next, clip.start);
    return next;
  };
  time_ = nextBeginning(from);
  for (int32_t jumps = 0; jumps < kMostJumps;) {
    const uint32_t before = jumps_;
    showAndHide();
    if (!isAlive() || !playing_ || !timeline) return;
    // A hook has jumped, and time_ is already the new place: the way now ends there, and another
    // round shows it.
    if (jumps_ != before) {
      to = time_;
      ++jumps;
    } else if (time_ >= to || speed <= 0) {
      return;
    } else {
      time_ = nextBeginning(time_);
    }
  }
}

void TimelinePlayer::showAndHide() {
  const Ref<Timeline> shown = timeline;
  const uint32_t jumps = jumps_;
  const auto at = static_cast<float>(time_);
  for (size_t i = 0; isAlive() && shown == timeline && jumps == jumps_ && i < shown->tracks.size(); ++i) {
    const TimelineTrack& track = shown->tracks[i];
    SceneObject* target = track.kind == TrackKind::Activation ? boundTo(i) : nullptr;
    if (!target) continue;
    // Before its first clip the target is hidden. One with a clip from 4 to 4.5 is gone at 4.5,
    // unless the timeline ends there.
    const TimelineClip* clip = track.at(at);
    // Who is there to the end belongs into the last picture, too.
    const bool isThere = clip && (at < clip->end() || clip->end() >= shown->length - 1e-3f);
    set(*target, {.active = true}, {isThere ? 1.0f : 0.0f});
  }
}

void TimelinePlayer::set(SceneObject& object, const Clip::Value& value, const Vec4& to) {
  // Only the first change of a value is recorded, before it is made; a later record would take the
  // scene's own value for the original.
  if (std::none_of(kept_.begin(), kept_.end(),
                   [&](const Kept& kept) { return kept.object == &object && kept.value == value; }))
    kept_.push_back({&object, value, value.of(object)});
  value.set(object, to);
}

// --- How it looks

void TimelinePlayer::perform() {
  const Ref<Timeline> shown = timeline;
  for (size_t i = 0; isAlive() && shown && shown == timeline && i < shown->tracks.size(); ++i) {
    const TimelineTrack& track = shown->tracks[i];
    if (track.kind == TrackKind::Camera) chooseCamera(track);
    SceneObject* target = track.kind == TrackKind::Animation ? boundTo(i) : nullptr;
    if (target) pose(track, *target);
  }
}

// How much of a clip has taken over from the one before.
static float takenOver(const TimelineClip& clip, double time) {
  return clip.blend > 0 ? clamp01(static_cast<float>(time - clip.start) / clip.blend) : 1;
}

// A state counts only where the actor has a controller. If that lacks the state, the result is
// null and the actor isn't driven.
static const Motion* motionOf(const TimelineClip& clip, const Animator& actor) {
  if (clip.state.empty() || !actor.controller) return clip.motion;
  const Controller::State* state = actor.controller->state(clip.state);
  return state ? state->motion.get() : nullptr;
}

void TimelinePlayer::pose(const TimelineTrack& track, SceneObject& target) {
  const auto at = static_cast<float>(time_);
  const TimelineClip* now = track.at(at);
  if (!now) return;
  const auto secondsOf = [at](const TimelineClip& clip) {
    // Past its end a clip stands at its last moment. With start 2, length 3, from 0.5 and speed 2,
    // time 4 gives 4.5, and 5 or later gives 6.5.
    return clip.from + (std::min(at, clip.end()) - clip.start) * clip.speed;
  };
  if (const Ref<Clip> clip = now->clip) {
    const float seconds = secondsOf(*now);
    for (size_t i = 0; clip && i < clip->tracks.size(); ++i)
      if (SceneObject* object = target.find(clip->tracks[i].path))
        set(*object, clip->tracks[i].value, clip->tracks[i].at(seconds));
    return;
  }
  auto* animator = target.getInChildren<Animator>();
  if (!animator || !motionOf(*now, *animator)) return;
  const auto drive = [&](const TimelineClip& clip, float weight) {
    const Motion* motion = motionOf(clip, *animator);
    if (!motion) return;
    float seconds = secondsOf(clip);
    if (motion->loop && motion->length > 0) seconds = std::fmod(seconds, motion->length);
    animator->drive(*motion, seconds, weight);
  };
  const float share = takenOver(*now, time_);
  // Clips lie in the order of time, so the neighbour in the array is the one replaced. Both
  // weights add up to 1.
  if (share < 1 && now != &track.clips.front()) drive(*(now - 1), 1 - share);
  drive(*now, share);
}

void TimelinePlayer::chooseCamera(const TimelineTrack& track) const {
  const auto cameraOf = [this](const TimelineClip& clip) {
    const SceneObject* place = object()->find(clip.object);
    return place ? place->get<VirtualCamera>() : nullptr;
  };
  // at() still returns a clip past its end, so a camera looks until the next one begins.
  const TimelineClip* now = track.at(static_cast<float>(time_));
  const VirtualCamera* camera = now ? cameraOf(*now) : nullptr;
  if (camera)
    CameraShot::set(camera, takenOver(*now, time_),
                    now == &track.clips.front() ? nullptr : cameraOf(*(now - 1)));
}

// --- How it sounds

// A sound lasts as long as its clip. After a jump into the middle of one, music sounds from there on, and an
// effect that has begun before goes on.
void TimelinePlayer::sound() {
  // Has to come first: sounds_ points into the timeline's clips, and if the timeline was
  // exchanged, bindings() ends those voices and empties the list before a pointer is read.
  bindings();
  std::erase_if(sounds_, [this](const Sound& s) {
    const bool goesOn = playing_ && time_ >= s.clip->start && time_ < s.clip->end();
    if (!goesOn) voices::end(s.voice);
    return !goesOn;
  });
  if (!playing_ || speed <= 0) return;
  for (size_t i = 0; i < timeline->tracks.size(); ++i) {
    AudioSource* source = timeline->tracks[i].kind == TrackKind::Audio ? sourceOf(i) : nullptr;
    if (!source || !source->isShown()) continue;
    for (const TimelineClip& clip : timeline->tracks[i].clips) {
      // What started since the last call sounds from its beginning, even if it is over by now.
      // Otherwise only a long sound joins in: at 10, with start 4 and from 1, it plays from 1 + 6
      // = 7.
      const bool begins = clip.start >= soundedUpTo_ && clip.start <= time_;
      const bool isInside = clip.start <= time_ && time_ < clip.end();
      const bool sounds =
          std::any_of(sounds_.begin(), sounds_.end(), [&](const Sound& s) { return s.clip == &clip; });
      if (!clip.sound || sounds || !(begins || (isInside && clip.sound->isLong()))) continue;
      const double into = begins ? 0 : time_ - clip.start;
      sounds_.push_back({&clip, voices::start({.source = source,
                                               .sound = clip.sound->sound(),
                                               .oneShot = true,
                                               .scale = clip.volume,
                                               .position = clip.from + into})});
    }
  }
  soundedUpTo_ = std::max(soundedUpTo_, time_ + time::kRounding);
}

// --- Standing still

// All that moves by itself waits for this frame, and what sounds until time goes on.
void TimelinePlayer::hold() {
  const auto holdBelow = [](const SceneObject& object) {
    for (Animator* animator : object.getAllInChildren<Animator>()) animator->hold();
    for (SpringBones* springs : object.getAllInChildren<SpringBones>()) springs->hold();
  };
  holdBelow(*object());
  for (const Binding& binding : bindings())
    if (binding.target) holdBelow(*binding.target);
  for (Voice& voice : voices::all()) {
    const bool isOurs =
        std::any_of(sounds_.begin(), sounds_.end(), [&](const Sound& s) { return s.voice == voice.number; });
    // Voices already paused are left out, so that resumeSounds() doesn't wake what others have
    // paused.
    if (voice.paused || !voice.source || !(isOurs || voice.source->object()->isBelow(object()))) continue;
    voice.setPaused(true);
    silenced_.push_back(voice.number);
  }
}

void TimelinePlayer::resumeSounds() {
  for (const uint64_t number : std::exchange(silenced_, {}))
    if (Voice* voice = voices::find(number)) voice->setPaused(false);
}

// --- The cast

std::vector<TimelinePlayer::Binding>& TimelinePlayer::bindings() {
  // Built on first use, so rules can bind before the first step. Another timeline looks up its
  // paths anew and drops what rules had bound.
  if (bound_ == timeline) return bindings_;
  bound_ = timeline;
  for (const Sound& s : std::exchange(sounds_, {})) voices::end(s.voice);
  bindings_.clear();
  for (const TimelineTrack& track : timeline ? timeline->tracks : std::vector<TimelineTrack>())
    bindings_.push_back({track.object.empty() ? nullptr : object()->find(track.object), {}});
  return bindings_;
}

void TimelinePlayer::bind(size_t track, SceneObject* target) {
  if (track < bindings().size()) bindings()[track] = {target, {}};
}

void TimelinePlayer::bind(TrackKind kind, std::string_view name, SceneObject* target) {
  for (size_t i = 0; i < bindings().size(); ++i)
    if (timeline->tracks[i].kind == kind && timeline->tracks[i].name == name) bind(i, target);
}

void TimelinePlayer::bindSound(size_t track, AudioSource* source) {
  if (track < bindings().size()) bindings()[track] = {source ? source->object() : nullptr, source};
}

SceneObject* TimelinePlayer::boundTo(size_t track) {
  return track < bindings().size() ? bindings()[track].target.get() : nullptr;
}

// Needs a valid index. A source bound by bindSound() goes before the one on the target.
AudioSource* TimelinePlayer::sourceOf(size_t track) {
  if (AudioSource* source = bindings()[track].source) return source;
  const SceneObject* target = boundTo(track);
  return target ? target->get<AudioSource>() : nullptr;
}

}  // namespace engine
