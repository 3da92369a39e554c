/*
 * Writes tunes as JSON, packs them and listens to the result: the tests that hear something load
 * the clip from the bundle and read its samples, 16 bits each, left and right by turns at 44100
 * frames a second. Pitch is measured by counting how often the wave rises through 0, loudness by
 * the highest value or by pack::loudnessOf. Other tests cover the calls made from greetings and
 * the problems told about wrong notes.
 */
#include "../../../tools/pack/loudness.h"
#include "engine/audio/audio_clip.h"
#include "engine/audio/samples.h"
#include "packing.h"

namespace engine {
namespace {

TEST_F(Packing, PlaysNotesIntoSounds) {
  // Four steps of 0.5 s make the 2 s expected below. "-" holds the note before it, "." is silence
  // and "+" plays notes together.
  write(
      "sound/Tune.tune.json",
      R"({"volume": 0.5, "loop": true, "voices": [{"notes": "A4 - . A5+A5", "step": 0.5, "release": 0.1}]})");
  EXPECT_EQ(problems(), "");
  const auto packed = bundle("sound");
  const auto* clip = static_cast<AudioClip*>(packed->load("Tune.ogg", AudioClip::kAssetKind));
  ASSERT_TRUE(clip);
  EXPECT_FLOAT_EQ(clip->length(), 2);

  // How often it swings in a stretch of 0.1 s, and how far.
  const auto heard = [&](float from) {
    std::vector<int16_t> values(4410 * 2);
    // read() starts at a frame, not at a value, so the time isn't doubled for the two ears.
    clip->sound()->samples()->read(static_cast<int64_t>(from * 44100), values);
    int32_t swings = 0;
    float peak = 0;
    // Steps by 2 to stay with the left ear, and starts at 2 because each value is compared with
    // the one before it.
    for (size_t i = 2; i < values.size(); i += 2) {
      swings += values[i - 2] < 0 && values[i] >= 0;
      peak = std::max(peak, std::abs(values[i] / 32767.0f));
    }
    return std::pair(swings, peak);
  };
  // A4 swings 440 times a second, so 44 times in 0.1 s. At 0.5 s the "-" begins, so the note must
  // still sound.
  EXPECT_NEAR(heard(0.5f).first, 44, 1) << "it is held";
  // The silence starts at 1 s and the release takes 0.1 s more, so from 1.2 s on there is exactly
  // nothing.
  EXPECT_EQ(heard(1.2f).second, 0);
  EXPECT_NEAR(heard(1.5f).first, 88, 1);
  // Two equal notes can reach up to twice the peak of one; 1.5 leaves some room.
  EXPECT_GT(heard(1.5f).second, heard(0.5f).second * 1.5f) << "two of the same note";
}

// Of the only sound, as it was packed.
pack::Loudness loudnessOf(Bundle& packed, std::string_view name) {
  const auto* clip = static_cast<AudioClip*>(packed.load(name, AudioClip::kAssetKind));
  // Goes back before the missing clip is used; the caller then compares an empty Loudness.
  if (!clip) return {};
  const auto samples = clip->sound()->samples();
  std::vector<int16_t> stored(static_cast<size_t>(samples->frames()) * 2);
  samples->read(0, stored);
  std::vector<float> values;
  for (const int16_t value : stored) values.push_back(value / 32767.0f);
  // Making a tune as loud as it should be mustn't push its peaks to the limit of 1, where they
  // would be cut off.
  EXPECT_LT(*std::max_element(values.begin(), values.end()), 0.9f) << name;
  return pack::loudnessOf(values, samples->rate());
}

TEST_F(Packing, TunesAreAsLoudAsTheirVolumeSays) {
  // The volume of the whole tune decides, not that of a voice: Deep has a voice at 0.1 and still
  // comes out at full loudness.
  write("sound/Deep.tune.json", R"({"volume": 1, "voices": [{"notes": "A2", "step": 1, "volume": 0.1}]})");
  write("sound/Wind.tune.json", R"({"volume": 0.5, "voices": [{"notes": "A6", "step": 0.6, "air": 12}]})");
  write("sound/Song.tune.json", R"({"volume": 0.5, "loop": true, "echo": {"delay": 0.3, "volume": 0.2},
      "voices": [{"notes": "A4 C5 . E5 E5+A5 - . .", "step": 0.3, "pluck": 0.3, "accents": [1, 0.5]}]})");
  EXPECT_EQ(problems(), "");
  const auto packed = bundle("sound");
  // Volume 1 stands for -14, and half of it is 20 * log10(0.5), about 6 dB less, hence the -20 of
  // the other two. Wind varies more because of its air, so it gets more room.
  EXPECT_NEAR(loudnessOf(*packed, "Deep").loudest, -14, 0.3);
  EXPECT_NEAR(loudnessOf(*packed, "Wind").loudest, -20, 1);
  EXPECT_NEAR(loudnessOf(*packed, "Song").whole, -20, 0.3);
}

TEST_F(Packing, WhoGreetsAlsoCalls) {
  // The second voice plays other notes than the first and so is left out of the calls.
  write("voices/C_3_Greetings_1.tune.json",
        R"({"volume": 0.5, "voices": [{"notes": "A4 - B4", "step": 0.2}, {"notes": "D7", "step": 0.2}]})");
  write("voices/All.calls.json", R"({"speed": 2, "calls": [{"name": "Blow", "notes": ["0 - 2", "-5"]}]})");
  EXPECT_EQ(problems(), "");
  const auto packed = bundle("voices");
  const auto* first = static_cast<AudioClip*>(packed->load("C_3_Blow_1", AudioClip::kAssetKind));
  const auto* second = static_cast<AudioClip*>(packed->load("C_3_Blow_2", AudioClip::kAssetKind));
  ASSERT_TRUE(first && second);
  // Speed 2 makes the step 0.2 / 2 = 0.1 s. "0 - 2" has three steps and "-5" one; both are
  // expected to sound 0.05 s beyond them.
  EXPECT_NEAR(first->length(), 0.35f, 0.01f);
  EXPECT_NEAR(second->length(), 0.15f, 0.01f);

  // C isn't on the scale that calls are counted in. The problem is told for the calls, not for the
  // greeting.
  write("voices/C_3_Greetings_1.tune.json", R"({"voices": [{"notes": "C4"}]})");
  EXPECT_EQ(problems(),
            "content/voices/All.calls.json: C_3_Greetings_1 doesn't begin with D, E, F#, A or B\n");
}

TEST_F(Packing, PlaysPhrasesInARoomThatSoundsOn) {
  // The phrase has four steps and is played twice: 8 * 0.25 = 2 s, after which the room sounds on
  // for up to 1 s.
  write("sound/Tune.tune.json", R"({"phrases": [{"name": "twice", "notes": "A4 . A4 ."}],
      "room": {"seconds": 1, "volume": 0.5}, "voices": [{"notes": "twice twice", "step": 0.25}]})");
  EXPECT_EQ(problems(), "");
  const auto packed = bundle("sound");
  const auto* clip = static_cast<AudioClip*>(packed->load("Tune.ogg", AudioClip::kAssetKind));
  ASSERT_TRUE(clip);
  EXPECT_GT(clip->length(), 2.5f);
  EXPECT_LT(clip->length(), 3.05f) << "what can't be heard is left out";
  const auto loudness = [&](float from) {
    std::vector<int16_t> values(4410 * 2);
    clip->sound()->samples()->read(static_cast<int64_t>(from * 44100), values);
    return *std::max_element(values.begin(), values.end()) / 32767.0f;
  };
  // A note starts at 6 * 0.25 = 1.5 s, while 1.35 s is in the rest before it, where only the room
  // is heard.
  EXPECT_GT(loudness(1.55f), loudness(1.35f) * 2) << "the third note";
  EXPECT_GT(loudness(2.1f), loudness(2.5f));
  // That is at least 4 of 32767: very quiet, but there, half a second after the last step.
  EXPECT_GT(loudness(2.5f), 0.0001f);
}

TEST_F(Packing, MakesWindOfNotes) {
  write("sound/Wind.tune.json", R"({"voices": [{"notes": "A5", "step": 1, "air": 6, "decay": 100}]})");
  EXPECT_EQ(problems(), "");
  const auto packed = bundle("sound");
  const auto* clip = static_cast<AudioClip*>(packed->load("Wind", AudioClip::kAssetKind));
  ASSERT_TRUE(clip);
  std::vector<int16_t> values(44100 * 2);
  clip->sound()->samples()->read(0, values);
  std::vector<size_t> swings;  // where the left ear's sound goes up through 0
  for (size_t i = 2; i < values.size(); i += 2)
    if (values[i - 2] < 0 && values[i] >= 0) swings.push_back(i / 2);
  // A5 alone would swing 880 times in this second. With air in it the count wanders, so anything
  // from 810 to 990 will do.
  EXPECT_NEAR(static_cast<float>(swings.size()), 900, 90);
  // Distances in frames. The shortest starts at a whole second, so that the first one measured
  // replaces it.
  size_t shortest = 44100, longest = 0;
  for (size_t i = 1; i < swings.size(); ++i) {
    shortest = std::min(shortest, swings[i] - swings[i - 1]);
    longest = std::max(longest, swings[i] - swings[i - 1]);
  }
  // A plain A5 rises every 44100 / 880, about 50 frames, with hardly a difference between shortest
  // and longest. Wind must differ by more than half.
  EXPECT_GT(longest, shortest * 3 / 2) << "a tone swings evenly";
}

TEST_F(Packing, TellsWhichNoteIsWrong) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"voices": [
            {"notes": "A4 H4"}]})",
       ":2: there is no note \"H4\"\n"},
      {R"({"voices": [{"notes": "A4", "step": 0}]})", ":1: a step must be longer than 0\n"},
      {R"({"voices": []})", ":1: has no notes\n"},
      {R"({"voice": []})", ":1: unknown field \"voice\"\n"},
  };
  for (const auto& [json, problem] : cases) {
    // Every case writes the same file, so the one before is gone and its problem can't be told
    // again. The whole text is compared: a misspelt "voice" isn't told as missing notes, too.
    write("sound/Tune.tune.json", json);
    EXPECT_EQ(problems(), std::string("content/sound/Tune.tune.json") + problem);
  }
}

}  // namespace
}  // namespace engine
