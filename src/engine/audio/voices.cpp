#include "engine/audio/voices.h"

#include <cmath>

#include "engine/audio/audio.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"

namespace engine {

namespace {

constexpr int32_t kMostChannels = 32;
constexpr float kLowestPitch = 0.01f;
constexpr double kRounding = 1e-4;  // seconds; sums of frame times fall short by less than this

std::vector<Voice> playing;
// Channels of voices that are over by the game's clock, while the device, a little behind, plays their end.
std::vector<std::unique_ptr<Channel>> tails;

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

// Makes the channel sound as the source is set now.
void update(Voice& voice) {
  if (!voice.channel) return;
  const AudioSource& source = *voice.source;
  const Place place = placeOf(source);
  const float volume = source.mute ? 0 : clamp01(source.volume) * voice.scale * source.output.volume();
  voice.channel->set(std::max(volume, 0.0f) * place.volume, voice.pitch, place.direction);
  if (voice.paused)
    voice.channel->pause();
  else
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
    victim->channel.reset();
  }
  std::shared_ptr<Samples> samples = voice.sound->samples();
  const auto frame = static_cast<int64_t>(voice.positionNow() * samples->rate());
  voice.channel = std::make_unique<Channel>(std::move(samples), frame, voice.source->placed);
}

void dropChannels() {
  for (Voice& voice : playing) voice.channel.reset();
  tails.clear();
}

// Whether the voice is over and can go.
bool finish(Voice& voice) {
  if (!voice.source) return true;
  voice.settle();
  if (!voice.isOver()) return false;
  if (voice.channel && !voice.channel->hasLooped()) tails.push_back(std::move(voice.channel));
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
  pitch = std::max(source->pitch, kLowestPitch);
}

void Voice::setPaused(bool to) {
  settle();
  paused = to;
  if (paused && channel) channel->pause();
}

namespace voices {

std::vector<Voice>& all() { return playing; }

uint64_t start(Voice voice) {
  static uint64_t started = 0;
  voice.number = ++started;
  voice.settledAt = time::unscaledNow();
  voice.settle();
  if (loudspeaker::isReady()) giveChannel(voice, true);
  update(voice);
  playing.push_back(std::move(voice));
  return started;
}

Voice* find(uint64_t number) {
  const auto found = std::find_if(playing.begin(), playing.end(),
                                  [number](const Voice& voice) { return voice.number == number; });
  return found == playing.end() ? nullptr : &*found;
}

void end(uint64_t number) {
  std::erase_if(playing, [number](const Voice& voice) { return voice.number == number; });
}

}  // namespace voices

namespace audio {

void start(bool silent) {
  if (!silent) loudspeaker::open();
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
    if (ready && !voice.channel && !voice.oneShot) giveChannel(voice, false);
    update(voice);
  }
  std::erase_if(tails, [](const std::unique_ptr<Channel>& tail) {
    tail->feed(false);
    return tail->isOver();
  });
}

void setPaused(bool paused) { loudspeaker::setPaused(paused); }

void stop() {
  dropChannels();
  playing.clear();
  loudspeaker::close();
}

}  // namespace audio
}  // namespace engine
