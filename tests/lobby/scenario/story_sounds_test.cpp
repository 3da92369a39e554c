// The music and the effects of a story, on sources of their own.

#include "lobby/scenario/StorySounds.h"

#include "assets/ResourceMgr.h"
#include "core/FSaveData.h"
#include "engine/audio/seek.h"
#include "support/whole_program.h"

namespace {

class StoryMusic : public WholeProgramTest {
 protected:
  // The volume options and the effect volume are set here, so that the levels in the tests are
  // those a source really gets. Begin() silences the music of the place, and the screen's first
  // source is then taken as that of the story's music.
  void SetUp() override {
    WholeProgramTest::SetUp();
    ASSERT_TRUE(beginAtHome());
    FSaveData& options = *FSaveData::Instance();
    options.SoundMaster = options.SoundBG = options.SoundSE = 10;
    SoundManager::Instance()->SetFxVolume(1);
    SceneObject* screen = create("Story");
    sounds = screen->add<StorySounds>();
    // The fades are changes of volume per second, not durations: from 0 to 0.6 at 0.3 takes 2 s.
    sounds->style = {.musicFade = 0.3f, .effectFade = 0.2f, .fadeOutStops = true};
    sounds->Begin();
    music = screen->get<AudioSource>();
  }
  static AudioClip* clip(const char* name) {
    return ResourceMgr::LoadFromAssetBundle<AudioClip>("sound", name);
  }
  // Packs a row as the sounds read it: key, file, loop, kind of fade, and the level in Pos.
  static ScenarioParam effect(const char* key, const char* file, const char* how, float level) {
    ScenarioParam row;
    row.Value1 = key;
    row.Value2 = file;
    row.Value3 = "LOOP";
    row.Value4 = how;
    row.Pos = level;
    return row;
  }
  AudioSource* place() { return SoundManager::Instance()->GetAudioSource(SoundManager::eSoundType::Primary); }

  Ref<StorySounds> sounds;
  Ref<AudioSource> music;
};

TEST_F(StoryMusic, TakesThePlaceOfThatOfTheTown) {
  EXPECT_FALSE(place()->isPlaying());
  sounds->PlayBGM(clip("StoryNight"), 0.6f, true);
  EXPECT_EQ(music->volume, 0);
  frames(60);
  // 60 frames are one second, so the volume is 0.3. After 126 frames, 2.1 s, it has reached 0.6
  // and stays there.
  EXPECT_NEAR(music->volume, 0.3f, 0.02f);
  frames(66);
  EXPECT_FLOAT_EQ(music->volume, 0.6f);
  EXPECT_GT(placeIn(*music), 1.9) << "it began once, and not anew when it was loud";

  sounds->LowerMusic(0.2f);
  EXPECT_FLOAT_EQ(music->volume, 0.2f);
  sounds->LowerMusic(0.4f);
  EXPECT_FLOAT_EQ(music->volume, 0.2f) << "it is quieter already";
  sounds->RaiseMusic(0.6f);
  EXPECT_FLOAT_EQ(music->volume, 0.6f);

  // Fades from 0.6 at 0.3 a second: still audible after 60 frames, silent after 120. Because of
  // fadeOutStops the source then stops.
  sounds->StopBGM(0, true);
  frames(60);
  EXPECT_TRUE(music->isPlaying());
  frames(60);
  EXPECT_FALSE(music->isPlaying());
  sounds->End();
  EXPECT_TRUE(place()->isPlaying());
}

TEST_F(StoryMusic, GoesOnInTheTuneOfThePlace) {
  constexpr int32_t kStoryNight = 2003;
  // SetUp has already begun the sounds; they are ended so that the place can have its music first.
  sounds->End();
  SoundManager::Instance()->PlayBgm(kStoryNight, 1, true);
  frames(300);
  sounds->Begin(0.5f);
  EXPECT_TRUE(place()->isPlaying()) << "until the story is there";
  frames(15);
  sounds->PlayBGM(clip("StoryNight"), 0.6f, true);
  EXPECT_FALSE(place()->isPlaying());
  // 300 frames and 15 more are 5.25 s. The story has the same tune, so it takes over at that point
  // instead of starting anew.
  EXPECT_NEAR(placeIn(*music), 5.25, 0.05);
}

TEST_F(StoryMusic, LetsEffectsGoOnQuietly) {
  sounds->PlaySE(effect("sea", "HarbourWater", "FADE_IN", 0.4f));
  const std::vector<AudioSource*> sources = sounds->object()->getAll<AudioSource>();
  ASSERT_EQ(sources.size(), 2u);
  frames(60);
  // After one second at 0.2 the volume is halfway to 0.4. Source 0 is the music, source 1 the
  // effect.
  EXPECT_NEAR(sources[1]->volume, 0.2f, 0.02f);
  sounds->PlaySE(effect("wind", "HarbourWater", "", 1));
  EXPECT_EQ(sounds->object()->getAll<AudioSource>().size(), 2u) << "the same sound has one source";
  // A fade-out to a level above 0 only lowers the effect, in spite of fadeOutStops. It takes a
  // stop without a fade to end it, and an unknown key is ignored.
  sounds->StopSE(effect("sea", "", "FADE_OUT", 0.1f));
  frames(60);
  EXPECT_FLOAT_EQ(sources[1]->volume, 0.1f);
  EXPECT_TRUE(sources[1]->isPlaying());
  sounds->StopSE(effect("nobody", "", "", 0));
  sounds->StopSE(effect("sea", "", "", 0));
  EXPECT_FALSE(sources[1]->isPlaying());
}

}  // namespace
