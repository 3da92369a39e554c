#include "engine/audio/voices.h"

#include <cmath>

#include "engine/audio/audio.h"
#include "engine/audio/recorder.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"

namespace engine {

namespace {

constexpr int32_t kMostChannels = 32;
constexpr float kLowestPitch = 0.01f;
constexpr double kFades = 0.05, kMusicFades = 0.5;  // seconds
constexpr double kRounding = 1e-4;  // seconds; sums of frame times fall short by less than this

std::vector<Voice> playing;

// The channel of a voice that is over: by the game's clock, while the device, a little behind, plays its end;
// or it was cut off and dies away, so that nothing clicks.
struct Tail {
  std::unique_ptr<Channel> channel;
  float volume = 1;
  float fade = 0;  // a second
};
std::vector<Tail> tails;

void cutOff(Voice& voice) {
  if (!voice.channel) return;
  const double seconds = voice.sound->isLong() ? kMusicFades : kFades;
  tails.push_back({std::move(voice.channel), voice.heard, voice.heard / static_cast<float>(seconds)});
}

struct Place {
  float volume = 1;
  Vec3 direction;
};

Place placeOf(const AudioSource& source) {
  const Camera* ear = source.placed ? Camera::main() : nullptr;
  if (!ear) return {};
  const Vec3 position = ear->object()->toWorld().inverse() * source.object()->worldPosition();
  const float distance = length(position);
  return {distance > source.nearDistance ? source.nearDistance / distance : 1, position};
}

// What begins in the middle of a sound would click: a loop, whose beginning holds what sounds on from its
// end.
float swellOf(const Voice& voice) {
  constexpr double kSwells = 0.05;  // seconds
  if (!voice.loops()) return 1;
  return clamp01(static_cast<float>((time::unscaledNow() - voice.startedAt) / kSwells));
}

float volumeOf(const Voice& voice, const Place& place) {
  const AudioSource& source = *voice.source;
  const float volume = source.mute ? 0 : clamp01(source.volume) * voice.scale * source.output.volume();
  return std::max(volume, 0.0f) * place.volume * swellOf(voice);
}

// Makes the channel sound as the source is set now.
void update(Voice& voice) {
  if (!voice.channel) return;
  const Place place = placeOf(*voice.source);
  // Nothing was heard before this frame.
  const double swell = (time::unscaledNow() - time::unscaledDelta() - voice.swellsAt) / kFades;
  voice.heard = volumeOf(voice, place) * clamp01(static_cast<float>(swell));
  voice.channel->set(voice.heard, voice.pitch, place.direction);
  voice.channel->feed(voice.loops());
}

// What goes first when channels run out: the highest priority number, one-shots before a source's own clip.
std::pair<int32_t, bool> expendability(const Voice& voice) { return {voice.source->priority, voice.oneShot}; }

// Takes a channel from another voice when there are too many. A new voice may take it from its like.
void giveChannel(Voice& voice, bool isNew) {
  int32_t used = 0;
  Voice* victim = nullptr;
  for (Voice& other : playing) {
    if (!other.channel || !other.source) continue;
    ++used;
    if (!victim || expendability(other) > expendability(*victim)) victim = &other;
  }
  if (used >= kMostChannels) {
    const auto own = expendability(voice);
    if (expendability(*victim) < own || (!isNew && expendability(*victim) == own)) return;
    cutOff(*victim);
  }
  std::shared_ptr<Samples> samples = voice.sound->samples();
  const auto frame = static_cast<int64_t>(voice.positionNow() * samples->rate());
  voice.channel = std::make_unique<Channel>(std::move(samples), frame, voice.source->placed);
  // The beginning of a loop holds what sounds on from its end.
  voice.swellsAt = frame > 0 || voice.loops() ? time::unscaledNow() : -1;
}

// Ten blows of one moment are one sound, and not ten times as loud.
bool isHeardAlready(const Voice& voice) {
  constexpr double kMoment = 0.045;  // seconds
  if (!voice.oneShot) return false;
  const float volume = volumeOf(voice, placeOf(*voice.source));
  return std::any_of(playing.begin(), playing.end(), [&](const Voice& other) {
    return other.oneShot && other.channel && other.sound == voice.sound &&
           time::unscaledNow() - other.startedAt < kMoment && other.heard >= volume;
  });
}

void dropChannels() {
  for (Voice& voice : playing) voice.channel.reset();
  tails.clear();
}

// Whether the voice is over and can go.
bool finish(Voice& voice) {
  if (!voice.source) {
    cutOff(voice);
    return true;
  }
  voice.settle();
  if (!voice.isOver()) return false;
  if (voice.channel && !voice.channel->hasLooped()) tails.push_back({std::move(voice.channel)});
  return true;
}

}  // namespace

double Voice::positionNow() const {
  return paused ? position : position + (time::unscaledNow() - settledAt) * pitch;
}

bool Voice::isOver() const {
  const double length = sound->length();
  return positionNow() >= length - kRounding && (length <= 0 || !loops());
}

void Voice::settle() {
  position = positionNow();
  if (loops() && sound->length() > 0) position = std::fmod(position, sound->length());
  settledAt = time::unscaledNow();
  pitch = std::max(source->pitch * ownPitch, kLowestPitch);
}

void Voice::setPaused(bool to) {
  if (paused == to) return;
  settle();
  paused = to;
  if (paused)
    cutOff(*this);
  else if (heard > 0 && loudspeaker::isReady())
    giveChannel(*this, true);
}

namespace voices {

std::vector<Voice>& all() { return playing; }

uint64_t start(Voice voice) {
  static uint64_t started = 0;
  voice.number = ++started;
  voice.startedAt = voice.settledAt = time::unscaledNow();
  voice.settle();
  if (loudspeaker::isReady() && !isHeardAlready(voice)) giveChannel(voice, true);
  update(voice);
  if (recorder::isOn())
    recorder::note(fillIn("{0} {1} at {2:0.00}{3}{4}", voice.source->output.name, voice.sound->name(),
                          volumeOf(voice, placeOf(*voice.source)),
                          voice.ownPitch == 1 ? "" : fillIn(", pitch {0:0.00}", voice.ownPitch),
                          voice.channel ? "" : ", unheard"));
  playing.push_back(std::move(voice));
  return started;
}

Voice* find(uint64_t number) {
  const auto found = std::find_if(playing.begin(), playing.end(),
                                  [number](const Voice& voice) { return voice.number == number; });
  return found == playing.end() ? nullptr : &*found;
}

void end(uint64_t number) {
  endIf([number](const Voice& voice) { return voice.number == number; });
}

void endIf(const std::function<bool(const Voice&)>& isMeant) {
  std::erase_if(playing, [&isMeant](Voice& voice) {
    if (!isMeant(voice)) return false;
    cutOff(voice);
    return true;
  });
}

}  // namespace voices

namespace audio {

void start(bool silent) {
  if (!recorder::start() && !silent) loudspeaker::open();
}

void step() {
  const bool ready = loudspeaker::isReady();
  if (!ready) {
    dropChannels();
    loudspeaker::recover();
  }
  std::erase_if(playing, finish);
  for (Voice& voice : playing) {
    // One-shots that lost theirs, or began before the device, stay silent: nobody wants them from the middle.
    if (ready && !voice.channel && !voice.oneShot && !voice.paused) giveChannel(voice, false);
    update(voice);
  }
  std::erase_if(tails, [](Tail& tail) {
    if (tail.volume <= 0) return true;  // and was heard to be silent
    tail.volume -= tail.fade * time::unscaledDelta();
    if (tail.fade > 0) tail.channel->setVolume(std::max(tail.volume, 0.0f));
    tail.channel->feed(false);
    return tail.channel->isOver();
  });
  recorder::step();
}

void setPaused(bool paused) { loudspeaker::setPaused(paused); }

void stop() {
  dropChannels();
  playing.clear();
  recorder::stop();
  loudspeaker::close();
}

}  // namespace audio
}  // namespace engine
