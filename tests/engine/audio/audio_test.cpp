/*
 * Plays made-up sounds through an AudioSource and checks how long they last and how loud they are.
 * Time moves only through frame(), which advances the game by a fiftieth of a second and then
 * steps the audio, so lengths can be counted in frames. Tests that have to listen first open the
 * loudspeaker in memory and take its samples with hear() or render(). The device changes volumes
 * smoothly, so many of them call hear() once and throw the result away before they measure.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/asset/bundle.h"
#include "engine/audio/audio.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/loudspeaker.h"
#include "engine/audio/recorder.h"
#include "engine/audio/seek.h"
#include "engine/object/scenes.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"
#include "engine/time/time_control.h"
#include "support/sound_files.h"

namespace engine {
namespace {

// As long as the 0.02 seconds of frame(), so that what is rendered keeps step with the clock.
constexpr int32_t kFrame = kRate / 50;  // samples
constexpr float kSilence = 0.001f;      // the device adds a little noise

class AudioTest : public testing::Test {
 protected:
  // OpenAL reads the variable when it opens a device, so it must be set before the first start.
  static void SetUpTestSuite() { setenv("ALSOFT_DRIVERS", "null", 1); }  // a device that nobody hears
  // Objects, clock and audio are global, so each test starts them anew. The source comes last, as
  // the reset would take it away.
  void SetUp() override {
    Lifecycle::reset();
    time::reset();
    audio::start(true);
    source = create("Speaker")->add<AudioSource>();
  }
  void TearDown() override {
    Lifecycle::reset();
    audio::stop();
    time::reset();
  }

  // The clock goes first, so the audio step works with the time of this frame.
  static void frame() {
    time::beginFrame(0.02f);
    audio::step();
  }
  // Counts the frames that were stepped before the source stopped; a clip of one second gives 50.
  // If it is still playing after the most allowed, that number comes back.
  int32_t framesUntilSilent(int32_t most = 500) const {
    for (int32_t i = 0; i < most; ++i, frame())
      if (!source->isPlaying()) return i;
    return most;
  }

  // How loud it is over the next frames, 1 being a tone at full scale.
  static float hear(int32_t frames = 5) {
    double sum = 0;
    for (int32_t i = 0; i < frames; ++i) {
      frame();
      for (const float v : loudspeaker::render(kFrame)) sum += std::pow(v, 2);
    }
    // The mean square of a tone at full scale is one half, hence the 2 in front. The 2 below it is
    // for the two channels. A tone of height 0.8 played at half volume gives 0.4.
    return static_cast<float>(std::sqrt(2 * sum / (frames * kFrame * 2)));
  }

  Ref<AudioSource> source;
};

TEST_F(AudioTest, SilentSoundsTakeTheirTime) {
  const auto clip = makeClip(1);
  EXPECT_FLOAT_EQ(clip->length(), 1);
  source->setClip(clip.get());
  source->play();
  EXPECT_EQ(framesUntilSilent(), 50);

  // At pitch 2 the same second takes 25 frames, although the scaled time of the game doesn't move.
  time::setScale(0);  // the game stands still, sound doesn't
  source->pitch = 2;
  source->play();
  EXPECT_EQ(framesUntilSilent(), 25);
  source->pitch = 1;
  source->playOneShot(clip.get());
  for (int32_t i = 0; i < 10; ++i) frame();
  source->pause();
  EXPECT_FALSE(source->isPlaying());
  for (int32_t i = 0; i < 100; ++i) frame();
  source->resume();
  // 10 of the 50 frames were heard before the pause. The 100 paused ones don't count, so 40
  // remain.
  EXPECT_EQ(framesUntilSilent(), 40);

  source->loop = true;
  source->play();
  // The loop doesn't end, so this is the limit of framesUntilSilent.
  EXPECT_EQ(framesUntilSilent(), 500);
  source->loop = false;  // ends with the round that plays
  EXPECT_LE(framesUntilSilent(), 50);
}

TEST_F(AudioTest, PlayGoesOnAfterAPauseAndElseStartsAnew) {
  const auto clip = makeClip(1);
  source->setClip(clip.get());
  source->play();
  for (int32_t i = 0; i < 30; ++i) frame();
  source->pause();
  source->play();
  // The pause came after 30 frames, so 20 are left. Without a pause, the second play below begins
  // at the start and takes all 50.
  EXPECT_EQ(framesUntilSilent(), 20);
  source->play();
  for (int32_t i = 0; i < 30; ++i) frame();
  source->play();
  EXPECT_EQ(framesUntilSilent(), 50);
}

TEST_F(AudioTest, FallsSilentWhenHiddenOrGivenAnotherClip) {
  const auto clip = makeClip(1);
  const auto other = makeClip(1);
  source->setClip(clip.get());
  source->play();
  // Setting the clip it already has doesn't interrupt the sound; another clip does.
  source->setClip(clip.get());
  EXPECT_TRUE(source->isPlaying());
  source->setClip(other.get());
  EXPECT_FALSE(source->isPlaying());
  source->play();
  source->object()->setActive(false);
  EXPECT_FALSE(source->isPlaying());
  // Play on a hidden object is lost: showing the object afterwards doesn't start it.
  source->play();
  source->object()->setActive(true);
  EXPECT_FALSE(source->isPlaying());
  // Having no clip must do no harm, nor must destroying the object while it plays, with a step of
  // the audio after it.
  source->playOneShot(nullptr);
  source->play();
  destroy(source->object());
  frame();
}

TEST_F(AudioTest, VolumesMultiplyAndAreLive) {
  // -6.0206 decibels is a factor of 10^(-6.0206 / 20), one half. The group BGM lies below Master,
  // so both halves apply to it.
  const std::string json = R"({"name": "Master", "volume": -6.0206, "groups": [
      {"name": "DirectorBGM"}, {"name": "BGM", "volume": -6.0206, "exposed": "MusicVol"}]})";
  const auto mixer = AudioMixer::open({"Master", json, nullptr, nullptr});
  ASSERT_TRUE(mixer);
  EXPECT_FALSE(mixer->group("FX"));
  // Values are set by their exposed name, "MusicVol", not by the name of the group. An empty name
  // is refused too, although DirectorBGM exposes none.
  EXPECT_FALSE(mixer->setValue("BGM", 0));
  EXPECT_FALSE(mixer->setValue("", 0));

  loudspeaker::openInMemory(kRate);
  // Long enough not to end during the test.
  const auto clip = makeClip(100, 0.8f);
  source->playOneShot(clip.get(), 0.5f);
  hear();
  const float full = hear();
  EXPECT_NEAR(full, 0.4f, 0.01f);
  const auto expectPart = [&](float part) {
    hear();  // the device changes volumes smoothly
    EXPECT_NEAR(hear() / full, part, 0.01f);
  };
  source->volume = 0.5f;
  expectPart(0.5f);
  source->output = mixer->group("Master/BGM");
  // One half each for source, Master and BGM. At 0 decibels BGM no longer counts, which leaves a
  // quarter.
  expectPart(0.125f);
  mixer->setValue("MusicVol", 0);
  expectPart(0.25f);
  source->output = mixer->group("DirectorBGM");
  expectPart(0.25f);
  mixer->setValue("MusicVol", -80);
  // DirectorBGM has only Master above it, so MusicVol doesn't reach it.
  expectPart(0.25f);
  source->output = mixer->group("BGM");
  // -80 decibels is a factor of 0.0001, below what the comparison can tell from nothing.
  expectPart(0);
  source->output = {};
  source->volume = 1;
  // Without an output no group counts, and the first loudness is back.
  expectPart(1);
  source->mute = true;
  expectPart(0);
}

TEST_F(AudioTest, LongSoundsAreHeardToTheirEndWithoutTheirClip) {
  loudspeaker::openInMemory(kRate);
  for (int format : {SF_FORMAT_WAV | SF_FORMAT_PCM_16, SF_FORMAT_OGG | SF_FORMAT_VORBIS}) {
    for (float seconds : {0.5f, 7.0f}) {
      auto clip = AudioClip::open(soundFile(seconds, tone(500), format));
      ASSERT_TRUE(clip);
      source->playOneShot(clip.get());
      // The clip gives up its memory and is destroyed right after the start, so the playing sound
      // must hold on to what it still needs.
      clip->releaseMemory();
      clip.reset();
      const int32_t frames = static_cast<int32_t>(seconds * 50);
      hear(2);
      // Stops listening before the last few frames, so no measurement reaches past the end. The 10
      // frames after the loop do, for 0.5 seconds as for 7.
      for (int32_t i = 2; i + 5 < frames; i += 5) ASSERT_GT(hear(5), 0.3f) << format << " at " << i;
      hear(10);
      EXPECT_FALSE(source->isPlaying());
      EXPECT_LT(hear(), kSilence);
    }
  }
}

TEST_F(AudioTest, SoundsOutliveTheirBundle) {
  BundleWriter writer;
  writer.add("sound", "Bell.wav", std::string(soundFile(1, tone(500)).bytes), false);
  writer.add("mixer", "Master", R"({"name": "Master", "groups": [{"name": "FX"}]})", true);
  std::unique_ptr<Bundle> bundle = Bundle::openBytes(writer.bytes());
  ASSERT_TRUE(bundle);
  auto* clip = static_cast<AudioClip*>(bundle->load("Sound/UI/bell.wav", AudioClip::kAssetKind));
  auto* mixer = static_cast<AudioMixer*>(bundle->load("Sound/Mixer/Master.mixer", AudioMixer::kAssetKind));
  ASSERT_TRUE(clip && mixer);
  loudspeaker::openInMemory(kRate);
  source->output = mixer->group("FX");
  source->setClip(clip);
  source->play();
  frame();
  // The clip and the mixer go with the bundle. The source then has no clip, but what is already
  // playing goes on.
  bundle.reset();
  EXPECT_EQ(source->clip(), nullptr);
  hear();
  EXPECT_GT(hear(), 0.3f);
  // 50 frames less the 1 and the two times 5 stepped since play.
  EXPECT_EQ(framesUntilSilent(), 39);
}

TEST_F(AudioTest, LoopsHaveNoGap) {
  loudspeaker::openInMemory(kRate);
  // 0.03 seconds is one and a half frames, so each pair of frames holds the point where the clip
  // starts again.
  const auto clip = makeClip(0.03f);  // shorter than what is queued at once
  source->setClip(clip.get());
  source->loop = true;
  source->play();
  hear();
  // Compares one frame with the next; a gap would make one of them quieter.
  for (int32_t i = 0; i < 100; ++i) ASSERT_NEAR(hear(1), hear(1), 0.02f);
  source->stop();
  hear();
  EXPECT_LT(hear(), kSilence);
}

TEST_F(AudioTest, ImportantSoundsAreHeardWhenTooManyPlay) {
  loudspeaker::openInMemory(kRate);
  const auto music = makeClip(100);
  std::vector<std::unique_ptr<AudioClip>> nothing;
  // Silent, so that only the music can be heard, and each a clip of its own, as one clip played
  // many times at one moment would count once. 20 seconds outlast the test.
  for (int32_t i = 0; i < 40; ++i)
    nothing.push_back(AudioClip::open(soundFile(20, [](float) { return 0.0f; })));
  source->setClip(music.get());
  source->play();
  AudioSource* effects = create("Effects")->add<AudioSource>();
  for (const auto& clip : nothing) effects->playOneShot(clip.get());
  hear();
  EXPECT_GT(hear(), 0.3f);  // a source's own clip outlives one-shots

  // Priority 0 puts these sounds before the music.
  effects->priority = 0;
  for (const auto& clip : nothing) effects->playOneShot(clip.get());
  hear(30);  // it dies away
  EXPECT_LT(hear(), kSilence);
  // A sound that had to give way still counts as playing, which is why it can return after the
  // stop.
  EXPECT_TRUE(source->isPlaying());
  effects->stop();
  hear();
  EXPECT_GT(hear(), 0.3f);  // it comes back
}

TEST_F(AudioTest, ManyOfOneMomentAreHeardOnce) {
  loudspeaker::openInMemory(kRate);
  const auto blow = makeClip(1, 0.2f);
  source->playOneShot(blow.get(), 0.5f);
  // Eleven starts in the same frame sound like one: 0.2 * 0.5 makes 0.1.
  for (int32_t i = 0; i < 10; ++i) source->playOneShot(blow.get(), 0.5f);
  hear(1);
  const float one = hear(2);
  EXPECT_NEAR(one, 0.1f, 0.01f);
  source->playOneShot(blow.get());  // no longer the same moment
  hear(1);
  // Three frames later the clip starts again at its full 0.2, on top of the 0.1 that still plays,
  // so more than double is heard.
  EXPECT_GT(hear(1), one * 2);
}

TEST_F(AudioTest, NothingClicks) {
  loudspeaker::openInMemory(kRate);
  // A cosine begins at its highest value, so a start without a fade would jump from 0 to 0.8 in
  // one sample.
  const auto deep = AudioClip::open(soundFile(8, [](float t) { return 0.8f * std::cos(100 * t); }));
  float last = 0, steepest = 0;
  const auto listen = [&](int32_t frames) {
    for (int32_t i = 0; i < frames; ++i) {
      frame();
      const std::vector<float> heard = loudspeaker::render(kFrame);
      // The samples alternate between left and right; this follows the left ones. The last value
      // is kept from one call to the next, so jumps around a pause or a stop are seen as well.
      for (size_t at = 0; at < heard.size(); at += 2) {
        steepest = std::max(steepest, std::abs(heard[at] - last));
        last = heard[at];
      }
    }
  };
  source->setClip(deep.get());
  source->loop = true;
  source->play();
  listen(20);
  source->pause();
  listen(40);
  EXPECT_LT(std::abs(last), kSilence);
  source->resume();
  listen(20);
  playFrom(*source, 3);
  listen(40);
  // 40 frames are 0.8 seconds, counted from place 3.
  EXPECT_NEAR(placeIn(*source), 3.8, 0.05);
  source->stop();
  listen(40);
  EXPECT_LT(std::abs(last), kSilence);
  EXPECT_LT(steepest, 0.06f) << "a sound that began or broke off at once would jump by up to 0.8";
}

TEST_F(AudioTest, IsRecordedByTheClockOfTheGame) {
  const std::string file = testing::TempDir() + "recorder_test.wav";
  // The recorder goes on in a file that exists, so one left by an earlier run would make the
  // length wrong.
  std::filesystem::remove(file);
  std::filesystem::remove(file + ".txt");
  const auto clip = makeClip(1);
  for (int32_t run = 0; run < 2; ++run) {  // a program that began anew goes on in the same file
    // The wish has to come before the start that is to be recorded.
    recorder::askFor(file);
    audio::start(true);
    source->playOneShot(clip.get());
    for (int32_t i = 0; i < 50; ++i) frame();
    audio::stop();
    time::reset();
  }
  SF_INFO info{};
  SNDFILE* stored = sf_open(file.c_str(), SFM_READ, &info);
  ASSERT_TRUE(stored);
  // Two runs of 50 frames are 2 seconds of game time, however quickly the test steps through them.
  EXPECT_NEAR(static_cast<double>(info.frames) / info.samplerate, 2, 0.01);
  // Two values for each frame, as the recording is in stereo and sf_readf_float counts frames.
  std::vector<float> values(static_cast<size_t>(info.frames) * 2);
  sf_readf_float(stored, values.data(), info.frames);
  sf_close(stored);
  EXPECT_NEAR(*std::max_element(values.begin() + info.samplerate, values.end()), 0.5f, 0.02f);
  std::ifstream notes(file + ".txt");
  const std::string text{std::istreambuf_iterator<char>(notes), {}};
  EXPECT_NE(text.find("0.000  Test.wav at 1.00"), std::string::npos) << text;
  // The clock was reset between the runs, but the notes count on from the end of the first.
  EXPECT_NE(text.find("1.000  Test.wav at 1.00"), std::string::npos) << text;
}

TEST_F(AudioTest, MusicIsHeardOnceThereIsADevice) {
  const auto clip = makeClip(100);
  source->setClip(clip.get());
  source->play();
  // The sound is under way before the loudspeaker in memory is opened, and must be taken over by
  // it.
  frame();
  loudspeaker::openInMemory(kRate);
  hear();
  EXPECT_GT(hear(), 0.3f);
}

TEST_F(AudioTest, PlacedSoundsComeFromTheirObject) {
  loudspeaker::openInMemory(kRate);
  SceneObject* ear = create("Camera");
  ear->tag = "MainCamera";
  ear->add<Camera>();
  // The ear is 2 away from the source, just the near distance.
  ear->setPosition({0, 0, -2});
  const auto clip = makeClip(100, 0.8f);
  source->placed = true;
  source->nearDistance = 2;
  source->playOneShot(clip.get());
  hear();
  const float near = hear();
  // Seen from the ear at z = -2 this is 6 to the side and 8 ahead, hence 10.
  source->object()->setPosition({6, 0, 6});  // 10 away, to the right and ahead
  hear();
  EXPECT_LT(hear(), near / 3);
  frame();
  const std::vector<float> heard = loudspeaker::render(kFrame);
  float left = 0;
  float right = 0;
  for (size_t i = 0; i < heard.size(); i += 2) {
    left = std::max(left, heard[i]);
    right = std::max(right, heard[i + 1]);
  }
  // The right channel follows the left in each pair, and the sound lies to the right.
  EXPECT_GT(right, left * 2);
}

TEST_F(AudioTest, NobodyWaitsForTheDevice) {
  audio::start(false);
  const auto clip = makeClip(1);
  source->setClip(clip.get());
  source->play();
  // The length follows the clock of the game even if the device isn't ready.
  EXPECT_EQ(framesUntilSilent(), 50);
}

TEST_F(AudioTest, SpectrumShowsWhereASoundLies) {
  // The 128 bands reach up to half the rate, so an eighth of the rate lies a quarter of the way
  // up, in band 32.
  const auto clip = AudioClip::open(soundFile(1, tone(kRate / 8)));
  source->setClip(clip.get());
  std::array<float, 128> bands;
  // The array starts with no defined values; the call must fill it with zeros even if nothing
  // plays.
  source->spectrum(bands);
  EXPECT_EQ(bands[32], 0);
  source->play();
  frame();
  source->spectrum(bands);
  EXPECT_NEAR(bands[32], 0.5f, 0.01f);
  EXPECT_LT(bands[20], 0.01f);
  source->spectrum(bands, AudioSource::Window::BlackmanHarris);
  // This window spreads a tone over more bands, so only the place of the highest is compared.
  EXPECT_EQ(std::max_element(bands.begin(), bands.end()) - bands.begin(), 32);
}

TEST_F(AudioTest, BrokenFilesAreNoClipsOrEndInSilence) {
  EXPECT_EQ(AudioClip::open({"Text.wav", "RIFF of something else", nullptr, nullptr}), nullptr);
  EXPECT_EQ(AudioClip::open({"Empty.ogg", "", nullptr, nullptr}), nullptr);
  // Sound JSON, but a list where an object is needed.
  EXPECT_EQ(AudioMixer::open({"Master", "[1, 2]", nullptr, nullptr}), nullptr);

  std::string damaged(soundFile(10, tone(500), SF_FORMAT_OGG | SF_FORMAT_VORBIS).bytes);
  // The damage lies three quarters in, so the file opens like a good one, if at all, and the
  // trouble comes while it plays.
  std::fill_n(damaged.begin() + damaged.size() * 3 / 4, 500, 'x');
  AssetData cut = soundFile(10, tone(500));
  cut.bytes = cut.bytes.substr(0, cut.bytes.size() / 2);
  loudspeaker::openInMemory(kRate);
  for (const AssetData& data : {AssetData{"Damaged.ogg", damaged, nullptr, nullptr}, cut}) {
    const auto clip = AudioClip::open(data);
    if (!clip) continue;  // some versions of the library refuse it
    source->playOneShot(clip.get());
    // 510 frames are 10.2 seconds, just past the length the clip should have.
    hear(510);
    EXPECT_FALSE(source->isPlaying()) << data.name;
  }
}

}  // namespace
}  // namespace engine
