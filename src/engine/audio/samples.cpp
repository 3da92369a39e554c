/*
 * Decodes stored sound files with libsndfile into 16-bit values. Samples reads from any frame on,
 * in one of two ways: it keeps all it decodes and drops the decoder at the end, or keeps nothing
 * and decodes as it is read. Sound chooses by length: short ones share one kept Samples, long ones
 * get a new one for each request.
 */
#include "engine/audio/samples.h"

#include <sndfile.h>

#include <cstring>

#include "engine/base/log.h"
#include "engine/math/math.h"

namespace engine {

namespace {

constexpr double kLongestKept = 5;  // seconds; longer sounds are decoded anew by everyone who plays them
constexpr int64_t kStretch = 2048;  // frames that are decoded at once
constexpr float kFullScale = 32767;

}  // namespace

// libsndfile reads the stored bytes in place.
struct Samples::Decoder {
  AssetData data;
  sf_count_t at = 0;
  SF_INFO info{};
  SNDFILE* file = nullptr;

  explicit Decoder(const AssetData& d) : data(d) {
    // One table serves all decoders, as each call gets its own through the user pointer. That
    // pointer is this, so a Decoder must stay where it was made.
    static SF_VIRTUAL_IO io{size, seek, read, nullptr, tell};
    file = sf_open_virtual(&io, SFM_READ, &info, this);
  }
  ~Decoder() {
    if (file) sf_close(file);
  }

  static Decoder& of(void* user) { return *static_cast<Decoder*>(user); }
  static sf_count_t size(void* user) { return static_cast<sf_count_t>(of(user).data.bytes.size()); }
  static sf_count_t tell(void* user) { return of(user).at; }
  static sf_count_t seek(sf_count_t offset, int whence, void* user) {
    const sf_count_t start = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? tell(user) : size(user);
    // Held within the stored bytes, so that read() can rely on a valid place.
    return of(user).at = std::clamp<sf_count_t>(start + offset, 0, size(user));
  }
  static sf_count_t read(void* to, sf_count_t count, void* user) {
    Decoder& self = of(user);
    count = std::clamp<sf_count_t>(count, 0, size(user) - self.at);
    std::memcpy(to, self.data.bytes.data() + self.at, count);
    self.at += count;
    return count;
  }
};

Samples::Samples(const AssetData& data, bool keep) : decoder_(std::make_unique<Decoder>(data)), keep_(keep) {
  const SF_INFO& info = decoder_->info;
  const bool hasLength = info.frames >= 0 && info.frames < SF_COUNT_MAX;  // a damaged file may have none
  // Later code divides by the channels and the rate, so neither may be 0.
  if (!decoder_->file || !hasLength || info.channels < 1 || info.channels > 2 || info.samplerate < 1) {
    decoder_.reset();
    return;
  }
  channels_ = info.channels;
  rate_ = info.samplerate;
  frames_ = info.frames;
}

Samples::~Samples() = default;

void Samples::decode(std::span<int16_t> to) {
  std::vector<float> values(to.size());
  const sf_count_t got = sf_readf_float(decoder_->file, values.data(), to.size() / channels_);
  // A damaged file may yield fewer frames than it announced, or a negative count. The rest becomes
  // silence, and callers still get the length they counted on.
  std::fill(values.begin() + std::max<sf_count_t>(got, 0) * channels_, values.end(), 0.0f);
  // Without the clamp, values beyond full scale wouldn't fit: 1.2 becomes 32767.
  for (size_t i = 0; i < to.size(); ++i) to[i] = static_cast<int16_t>(clamp(values[i], -1, 1) * kFullScale);
}

size_t Samples::read(int64_t frame, std::span<int16_t> to) {
  // Frames up to the end, at most as many as fit: from frame 9000 of 10000 with room for 2048 it
  // is 1000, past the end 0.
  const int64_t count = std::clamp<int64_t>(frames_ - frame, 0, to.size() / channels_);
  to = to.first(count * channels_);
  if (to.empty()) return 0;
  if (!keep_) {
    // Reading on needs no seek; only a jump does.
    if (frame != next_) sf_seek(decoder_->file, frame, SEEK_SET);
    decode(to);
    next_ = frame + count;
    return count;
  }
  // Decodes just as far as this read needs, in whole stretches: the first 4410 frames take three,
  // 6144 frames, unless the sound ends before.
  while (next_ < frame + count) {
    const int64_t stretch = std::min(kStretch, frames_ - next_);
    kept_.resize((next_ + stretch) * channels_);
    decode(std::span(kept_).last(stretch * channels_));
    next_ += stretch;
  }
  // All is kept now, and as no read goes beyond frames_, the loop above won't need the decoder
  // again.
  if (next_ == frames_) decoder_.reset();
  std::copy_n(kept_.begin() + frame * channels_, to.size(), to.begin());
  return count;
}

std::shared_ptr<Sound> Sound::open(const AssetData& data) {
  // Only opened to check the form and learn the length; no frame is decoded.
  const Samples samples(data, false);
  if (!samples.isSound()) {
    log::warn("{0} is no sound with one or two channels", data.name);
    return nullptr;
  }
  auto sound = std::make_shared<Sound>();
  sound->data_ = data;
  sound->length_ = static_cast<double>(samples.frames()) / samples.rate();
  return sound;
}

bool Sound::isLong() const { return length_ > kLongestKept; }

std::shared_ptr<Samples> Sound::samples() {
  // Each reader of a long sound has its own place in it, so each gets its own decoder.
  if (isLong()) return std::make_shared<Samples>(data_, false);
  if (!shared_) shared_ = std::make_shared<Samples>(data_, true);
  return shared_;
}

}  // namespace engine
