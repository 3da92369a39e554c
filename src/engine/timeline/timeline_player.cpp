#include "engine/timeline/timeline_player.h"

#include "engine/audio/audio_source.h"
#include "engine/math/space.h"
#include "engine/model/animator.h"
#include "engine/time/time.h"
#include "engine/timeline/virtual_camera.h"

namespace engine {

REGISTER_CLASS(TimelinePlayer)

static std::vector<Ref<TimelinePlayer>> playingOnes;

// --- Playing

void TimelinePlayer::play() {
  if (playing_ || !timeline || !isShown()) return;
  playing_ = true;
  begun_ = false;
  time_ = soundedUpTo_ = 0;
  ends_ = 0;
  ++run_;
  playingOnes.push_back(this);
}

void TimelinePlayer::stop() {
  if (!std::exchange(playing_, false)) return;
  time_ = 0;
  ++run_;
  std::erase_if(playingOnes, [this](const Ref<TimelinePlayer>& p) { return !p || p == this; });
  const std::vector<Binding> taken = bindings();
  for (Binding& b : bindings_) b.taken = false;
  for (const Binding& b : taken)
    if (b.taken && b.target) b.target->setActive(b.wasActive);
}

void TimelinePlayer::setTime(float seconds) {
  time_ = soundedUpTo_ = clamp(seconds, 0, duration());
  ++run_;
}

void TimelinePlayer::stepAll() {
  CameraShot::set(std::nullopt);
  const std::vector<Ref<TimelinePlayer>> all = playingOnes;
  for (const Ref<TimelinePlayer>& player : all)
    if (player && player->playing_) player->step(time::delta());
}

void TimelinePlayer::step(float seconds) {
  if (!timeline) return stop();
  if (std::exchange(begun_, true)) time_ += seconds * speed;
  const double length = timeline->length;
  if (time_ < length - time::kRounding) return evaluate();

  const uint32_t run = run_;
  const double over = time_ - length;
  time_ = length;
  evaluate();  // its last picture, with all that begins on the way
  if (!isAlive() || run_ != run || !playing_) return;
  if (wrap() == TimelineWrap::Hold) {
    ends_ = 1;
    return;
  }
  ++ends_;
  if (wrap() == TimelineWrap::None) return stop();
  time_ = length > 0 ? std::fmod(over, length) : 0;
  soundedUpTo_ = 0;
  evaluate();
}

// --- What holds at a time

void TimelinePlayer::evaluate() {
  const uint32_t run = run_;
  const Ref<Timeline> shown = timeline;
  const auto at = static_cast<float>(time_);
  // Showing and hiding runs hooks, which may do anything to this player.
  const auto goesOn = [&] { return isAlive() && shown && shown == timeline && run_ == run; };
  for (size_t i = 0; goesOn() && i < shown->tracks.size(); ++i) {
    const TimelineTrack& track = shown->tracks[i];
    if (track.kind == TrackKind::Camera) {
      chooseCamera(track);
      continue;
    }
    Binding& binding = bindings()[i];
    const Ref<SceneObject> target = binding.target;
    if (!target) continue;
    switch (track.kind) {
      case TrackKind::Animation: pose(track, *target); break;
      case TrackKind::Audio: sound(track, *target); break;
      case TrackKind::Activation: {
        if (!std::exchange(binding.taken, true)) binding.wasActive = target->activeSelf();
        const TimelineClip* clip = track.at(at);
        target->setActive(clip && at < clip->end());
        break;
      }
      case TrackKind::Camera: break;
    }
  }
  if (goesOn()) soundedUpTo_ = std::max(soundedUpTo_, time_ + time::kRounding);
}

// How much of a clip has taken over from the one before.
static float takenOver(const TimelineClip& clip, float time) {
  return clip.blend > 0 ? clamp01((time - clip.start) / clip.blend) : 1;
}

static void show(const Clip& clip, SceneObject& root, float time) {
  for (const Clip::Track& track : clip.tracks) {
    SceneObject* target = root.find(track.path);
    if (!target) continue;
    if (track.active)
      target->setActive(track.at(time).x > 0);
    else
      setProperty(*target, track.property, track.at(time));
  }
}

void TimelinePlayer::pose(const TimelineTrack& track, SceneObject& target) const {
  const float at = time();
  const TimelineClip* now = track.at(at);
  if (!now) return;
  const auto secondsOf = [at](const TimelineClip& clip) {
    return clip.from + (std::min(at, clip.end()) - clip.start) * clip.speed;
  };
  if (now->clip) return show(*now->clip, target, secondsOf(*now));
  auto* animator = target.getInChildren<Animator>();
  if (!animator || !now->motion) return;
  const auto drive = [&](const TimelineClip& clip, float weight) {
    float seconds = secondsOf(clip);
    if (clip.motion->loop && clip.motion->length > 0) seconds = std::fmod(seconds, clip.motion->length);
    animator->drive(*clip.motion, seconds, weight);
  };
  const float share = takenOver(*now, at);
  if (share < 1 && now != &track.clips.front() && (now - 1)->motion) drive(*(now - 1), 1 - share);
  drive(*now, share);
}

void TimelinePlayer::chooseCamera(const TimelineTrack& track) const {
  const float at = time();
  const auto shotOf = [this](const TimelineClip& clip) -> std::optional<CameraShot> {
    const SceneObject* place = object()->find(clip.object);
    const auto* lens = place ? place->get<VirtualCamera>() : nullptr;
    if (!lens) return std::nullopt;
    return CameraShot{place->worldPosition(), place->worldRotation(), lens->fieldOfView};
  };
  const TimelineClip* now = track.at(at);
  std::optional<CameraShot> shot = now ? shotOf(*now) : std::nullopt;
  if (!shot) return;
  const float share = takenOver(*now, at);
  if (share < 1 && now != &track.clips.front())
    if (const auto before = shotOf(*(now - 1))) {
      const float part = smoothStep(0, 1, share);
      shot = {lerp(before->position, shot->position, part), slerp(before->rotation, shot->rotation, part),
              lerp(before->fieldOfView, shot->fieldOfView, part)};
    }
  CameraShot::set(shot);
}

void TimelinePlayer::sound(const TimelineTrack& track, SceneObject& target) const {
  auto* source = target.get<AudioSource>();
  if (!source || speed <= 0) return;
  for (const TimelineClip& clip : track.clips)
    if (clip.sound && clip.start >= soundedUpTo_ && clip.start <= time_)
      source->playOneShot(clip.sound, clip.volume);
}

// --- The cast

std::vector<TimelinePlayer::Binding>& TimelinePlayer::bindings() {
  if (bound_ == timeline) return bindings_;
  bound_ = timeline;
  bindings_.clear();
  for (const TimelineTrack& track : timeline ? timeline->tracks : std::vector<TimelineTrack>())
    bindings_.push_back({track.object.empty() ? nullptr : object()->find(track.object)});
  return bindings_;
}

void TimelinePlayer::bind(std::string_view name, SceneObject* target) {
  std::vector<Binding>& all = bindings();
  for (size_t i = 0; i < all.size(); ++i)
    if (timeline->tracks[i].name == name) all[i] = {target};
}

SceneObject* TimelinePlayer::boundTo(std::string_view name) const {
  const std::vector<Binding>& all = const_cast<TimelinePlayer*>(this)->bindings();
  for (size_t i = 0; i < all.size(); ++i)
    if (timeline->tracks[i].name == name) return all[i].target;
  return nullptr;
}

}  // namespace engine
