/*
 * Plays sound through OpenAL. One shared state holds the device and its context: open() has
 * another thread open them, and recover() takes over the result, drops a lost device and tries
 * again. Each Channel owns an OpenAL source, and every feed() takes back the buffers that were
 * heard, decodes the next stretches and queues them. A Channel needs the current context from its
 * constructor to its destructor, so all must be gone before recover() or close() drops it.
 */
#include "engine/audio/loudspeaker.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <chrono>
#include <future>

#include "engine/audio/samples.h"
#include "engine/base/log.h"
#include "engine/time/time.h"

namespace engine {

namespace {

constexpr int32_t kStretchesPerSecond = 10;  // each buffer holds one stretch
// 30 stretches of a tenth of a second are 3 seconds at pitch 1, and half of that at pitch 2.
constexpr int32_t kMostQueued = 30;          // so long may a frame last before music breaks off
// Two stretches are 0.2 seconds of sound, so at pitch 1 the queue grows as long as frames are
// shorter than that.
constexpr int32_t kStretchesPerFeed = 2;     // spreads the decoding over frames
constexpr double kRetrySeconds = 5;

struct Device {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
};

struct State {
  Device speaker;
  std::future<Device> opening;
  bool inMemory = false;
  // Only the loss of a working device sets this. When the first opening finds none, no further
  // search follows.
  bool wasLost = false;
  double retryAt = 0;
} state;

void closeDevice(Device& device) {
  if (device.context) alcDestroyContext(device.context);
  if (device.device) alcCloseDevice(device.device);
  device = {};
}

// Runs on a thread of its own and therefore leaves the shared state alone. The result has both
// device and context or neither.
Device openDevice() {
  Device opened{alcOpenDevice(nullptr), nullptr};
  constexpr ALCint kForm[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE,
                              0};  // what is too loud gives way, not breaks
  if (opened.device) opened.context = alcCreateContext(opened.device, kForm);
  if (!opened.context) closeDevice(opened);
  return opened;
}

void use(Device device) {
  state.speaker = device;
  alcMakeContextCurrent(device.context);
}

void drop() {
  if (!state.speaker.context) return;
  // OpenAL wants a context to be current no more before it is destroyed.
  alcMakeContextCurrent(nullptr);
  closeDevice(state.speaker);
}

void finishOpening() {
  // get() empties the future, by which recover() knows that no opening is under way. A failure is
  // logged only before any loss, or each retry would add a line.
  const Device opened = state.opening.get();
  if (opened.context)
    use(opened);
  else if (!state.wasLost)
    log::info("no sound device: the game plays silently");
}

bool isConnected() {
  // The preset value stands when the query gives no answer. A device in memory can't be unplugged
  // and isn't asked.
  ALCint connected = ALC_TRUE;
  if (!state.inMemory) alcGetIntegerv(state.speaker.device, ALC_CONNECTED, 1, &connected);
  return connected;
}

// One value a frame for a placed sound, two for any other.
std::vector<int16_t> mixed(std::span<const int16_t> values, int32_t channels, bool placed) {
  std::vector<int16_t> result;
  result.reserve(values.size() * 2);
  for (size_t i = 0; i < values.size(); i += channels) {
    const int16_t left = values[i];
    // With one channel this is the same value as left, so a mono sound comes out equal on both
    // sides.
    const int16_t right = values[i + channels - 1];
    if (placed) {
      // OpenAL gives a direction only to mono buffers, hence the mean: 1000 and 500 become 750.
      // The sum is an int and can't overflow.
      result.push_back(static_cast<int16_t>((left + right) / 2));
    } else {
      result.push_back(left);
      result.push_back(right);
    }
  }
  return result;
}

}  // namespace

namespace loudspeaker {

// Replacing a future of std::async waits for its thread, so recover() gets here only when none is
// pending.
void open() { state.opening = std::async(std::launch::async, openDevice); }

bool isReady() { return state.speaker.context && isConnected(); }

void recover() {
  if (state.opening.valid()) {
    // A wait of zero seconds only asks, so a slow driver doesn't hold up the frame.
    if (state.opening.wait_for(std::chrono::seconds(0)) == std::future_status::ready) finishOpening();
    return;
  }
  // As the caller found the speaker not ready, a context that is still here belongs to a lost
  // device.
  if (state.speaker.context) {
    drop();
    state.wasLost = true;
  }
  // retryAt starts at 0, so a first loss at second 12 is followed by a try at once and the next
  // from second 17 on.
  if (!state.wasLost || time::unscaledNow() < state.retryAt) return;
  state.retryAt = time::unscaledNow() + kRetrySeconds;
  open();
}

void close() {
  // Waits for the opening thread, so that a device which arrives late is closed by drop() too.
  if (state.opening.valid()) finishOpening();
  drop();
  state = {};
}

void setPaused(bool paused) {
  if (!state.speaker.device || state.inMemory) return;
  // These functions are an extension. Where the driver lacks it, nothing happens.
  const auto call = reinterpret_cast<LPALCDEVICEPAUSESOFT>(
      alcGetProcAddress(state.speaker.device, paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT"));
  if (call) call(state.speaker.device);
}

void openInMemory(int32_t rate) {
  const auto openLoopback =
      reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
  const ALCint form[] = {ALC_FORMAT_CHANNELS_SOFT,
                         ALC_STEREO_SOFT,
                         ALC_FORMAT_TYPE_SOFT,
                         ALC_FLOAT_SOFT,
                         ALC_FREQUENCY,
                         rate,
                         0};
  ALCdevice* device = openLoopback(nullptr);
  use({device, alcCreateContext(device, form)});
  state.inMemory = true;
}

std::vector<float> render(size_t frames) {
  const auto renderSamples =
      reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
  // Two floats a frame, left and right. The device in memory moves on only by the frames asked for
  // here, so the caller is its clock.
  std::vector<float> heard(frames * 2);
  renderSamples(state.speaker.device, heard.data(), static_cast<ALCsizei>(frames));
  return heard;
}

}  // namespace loudspeaker

Channel::Channel(std::shared_ptr<Samples> samples, int64_t frame, bool placed)
    : samples_(std::move(samples)), placed_(placed), next_(frame) {
  alGenSources(1, &source_);
  // The position counts from the listener and distance takes nothing away: it gives only the
  // direction, loudness comes from set(). Sounds that aren't placed go straight to the output
  // channels.
  alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcef(source_, AL_ROLLOFF_FACTOR, 0);
  alSourcei(source_, AL_DIRECT_CHANNELS_SOFT, !placed);
}

Channel::~Channel() {
  // The source goes first, as OpenAL doesn't delete buffers that are still queued on one.
  alDeleteSources(1, &source_);
  alDeleteBuffers(static_cast<ALsizei>(buffers_.size()), buffers_.data());
}

void Channel::set(float volume, float pitch, const Vec3& direction) {
  setVolume(volume);
  alSourcef(source_, AL_PITCH, pitch);
  alSource3f(source_, AL_POSITION, direction.x, direction.y, -direction.z);  // there z points backward
}

void Channel::setVolume(float volume) { alSourcef(source_, AL_GAIN, volume); }

void Channel::feed(bool loop) {
  // Must come before the restart below: a stopped source starts again at its first queued buffer
  // and would repeat what was heard.
  takeBack();
  // Lets a sound whose end is queued already go on from its start when loop is switched on late.
  if (loop) ended_ = false;
  std::vector<int16_t> stretch(samples_->rate() / kStretchesPerSecond * samples_->channels());
  // Buffers less the free ones are those queued. The last read of a sound may be shorter and makes
  // a shorter buffer.
  for (int32_t i = 0; i < kStretchesPerFeed && !ended_ && buffers_.size() - free_.size() < kMostQueued; ++i)
    queue(std::span(stretch).first(read(stretch, loop) * samples_->channels()));

  ALint playing = 0;
  alGetSourcei(source_, AL_SOURCE_STATE, &playing);
  // A source stops by itself when its queue runs dry, as in a very long frame, and has to be
  // started again.
  if (playing != AL_PLAYING && !isOver()) alSourcePlay(source_);
}

bool Channel::isOver() const { return ended_ && free_.size() == buffers_.size(); }

void Channel::takeBack() {
  ALint played = 0;
  alGetSourcei(source_, AL_BUFFERS_PROCESSED, &played);
  const size_t before = free_.size();
  // Makes room at the end, into which OpenAL writes the names of the buffers it gives back.
  free_.resize(before + played);
  alSourceUnqueueBuffers(source_, played, free_.data() + before);
}

size_t Channel::read(std::span<int16_t> to, bool loop) {
  const size_t wanted = to.size() / samples_->channels();
  size_t got = 0;
  // A looping sound fills the stretch across its end: with 1000 frames and 4410 wanted it is read
  // four times in full, then up to frame 410. An empty sound ends even when looping, or this would
  // never return.
  while (!ended_) {
    const size_t count = samples_->read(next_, to.subspan(got * samples_->channels()));
    next_ += count;
    got += count;
    if (got == wanted) break;
    ended_ = !loop || samples_->frames() == 0;
    if (ended_) break;
    next_ = 0;
    hasLooped_ = true;
  }
  return got;
}

void Channel::queue(std::span<const int16_t> values) {
  // A sound that ends exactly with a stretch notices it only at the next read, which yields
  // nothing.
  if (values.empty()) return;
  // Buffers are made only when none is free. buffers_ keeps them all for the destructor.
  if (free_.empty()) {
    alGenBuffers(1, &free_.emplace_back());
    buffers_.push_back(free_.back());
  }
  const ALuint buffer = free_.back();
  free_.pop_back();
  const std::vector<int16_t> stretch = mixed(values, samples_->channels(), placed_);
  // OpenAL copies the values, so the stretch may go once this returns.
  alBufferData(buffer, placed_ ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, stretch.data(),
               static_cast<ALsizei>(stretch.size() * sizeof(int16_t)), samples_->rate());
  alSourceQueueBuffers(source_, 1, &buffer);
}

}  // namespace engine
