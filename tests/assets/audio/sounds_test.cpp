/*
 * Checks what SoundManager and VoiceMgr play, with generated clips and an audio engine that runs
 * silently. The Sounds fixture starts the engine, opens clips and a small table and sets the
 * options before it fetches the manager; Voices adds bundles whose clip names tell who speaks and
 * when. The tests then look at the list of playing voices, at the source of a kind or at the name
 * that a call returned. Loudness comes in two parts, the volume of the source and the scale of the
 * single sound, and only their product is what is heard. Time moves on through wait(), frame by
 * frame.
 */
#include "../../../tools/pack/tune_maker.h"
#include "assets/audio/SoundManager.h"
#include "assets/audio/VoiceMgr.h"
#include "core/AppMgr.h"
#include "core/FComponent.h"
#include "core/FSaveData.h"
#include "core/widgets/FSound.h"
#include "engine/asset/assets.h"
#include "engine/audio/audio.h"
#include "engine/audio/seek.h"
#include "engine/audio/voices.h"
#include "support/battle.h"
#include "support/frames.h"
#include "support/game_fixture.h"
#include "support/stored_table.h"

namespace {

using eSoundType = SoundManager::eSoundType;
using eVoiceType = SoundManager::eVoiceType;

// Song 8 names a clip that no bundle here holds, and number 9 has no row at all, so the tests can
// ask for both kinds of missing sound. Rows 1 and 7 have the volume 0.5, which shows in a result
// each time it is multiplied in.
constexpr const char* kTable = R"({
  "Sounds": [{"ID": 1, "Type": 3, "Path": "UI/Click.ogg", "Volume": 0.5},
             {"ID": 7, "Type": 1, "Path": "BGM/Title.ogg", "Volume": 0.5},
             {"ID": 8, "Type": 1, "Path": "BGM/Lost.ogg", "Volume": 1}],
  "VoiceRndCounts": [{"Group": 1, "ID": 5, "Count": 4}, {"Group": 1, "ID": 28, "Count": 2},
                     {"Group": 1, "ID": 32, "Count": 1}, {"Group": 2, "ID": 1, "Count": 1},
                     {"Group": 3, "ID": 1, "Count": 0}],
  "VoiceArenaTypes": []})";

class Sounds : public GameTest {
 protected:
  void SetUp() override {
    GameTest::SetUp();
    audio::start(/*silent=*/true);
    open("sound", {"Click", "Title", "Wind", "Rain"});
    openTable();
    FSaveData* options = FSaveData::Instance();
    // The options count in tenths: SoundBG 5 shows up as 0.5 in the tests and SoundSE 8 as 0.8,
    // with SoundMaster at its full 10.
    options->SoundMaster = 10;
    options->SoundBG = 5;
    options->SoundSE = 8;
    options->SoundVoice = 8;
    sounds = SoundManager::Instance();
  }
  // The clips are closed last, when the engine that might still be playing them has stopped.
  void TearDown() override {
    GameTest::TearDown();
    audio::stop();
    assets::closeAll();
  }

  // Stands apart from SetUp because one test closes every bundle and lets the table arrive later.
  static void openTable() {
    BundleWriter writer;
    writer.add("table", "Sound", storedTable<SoundTable>(kTable), false);
    assets::open("system", Bundle::openBytes(writer.bytes()));
  }
  // A bundle with clips that last so long.
  static void open(const std::string& bundle, const std::vector<std::string>& clips, int32_t seconds = 1) {
    pack::Problems problems;
    // The number of seconds becomes the step of the only note, so that one note fills the whole
    // clip.
    const std::string text = fillIn(R"({"loop": true, "voices": [{"notes": "A4", "step": {0}}]})", seconds);
    const std::string sound = pack::makeTune(Json::parse(text), "", problems);
    BundleWriter writer;
    // The same sound goes in under each name, so clips differ by name and pointer but not by what
    // is heard.
    for (const std::string& clip : clips) writer.add("sound", clip + ".flac", sound, false);
    assets::open(bundle, Bundle::openBytes(writer.bytes()));
  }
  static AudioClip* clip(std::string_view name) { return assets::load<AudioClip>("sound", name); }
  static size_t playing() { return voices::all().size(); }
  // Of the sound that began last: what its source plays is as loud as the source, times this.
  static float scale() { return voices::all().back().scale; }
  static void wait(float seconds) {
    // Many short frames instead of a long one, so that delays and ends of clips fall between
    // frames as in play. Rounding of the float can add one more frame, so times are good to about
    // 0.05 seconds.
    for (; seconds > 0; seconds -= 0.05f) playFrame(0.05f);
  }

  Ref<SoundManager> sounds;
};

TEST_F(Sounds, AreAsLoudAsTheirKindAndTheOptionsSay) {
  // Changes FX alone: DirectorFX, Monster and Player stay at 0.8 in the list below.
  sounds->SetFxVolume(0.3f);
  // A 1 means that GetVolume leaves the option out, not that the kind ignores it. For UI the
  // option turns up in the scale further down, and for Story, SupporterVoice and PassiveVoice the
  // next test finds it in the product.
  const std::pair<eSoundType, float> volumes[] = {
      {eSoundType::Primary, 0.5f}, {eSoundType::Ambience, 0.5f},    {eSoundType::FX, 0.3f},
      {eSoundType::Voice, 0.8f},   {eSoundType::Story, 1},          {eSoundType::SupporterVoice, 1},
      {eSoundType::Monster, 0.8f}, {eSoundType::Player, 0.8f},      {eSoundType::PassiveVoice, 1},
      {eSoundType::UI, 1},         {eSoundType::DirectorBGM, 0.5f}, {eSoundType::DirectorFX, 0.8f},
  };
  for (const auto& [type, volume] : volumes) {
    EXPECT_FLOAT_EQ(sounds->GetVolume(type, 1), volume) << enumMember(type);
  }
  EXPECT_FLOAT_EQ(sounds->GetAudioSource(eSoundType::Player)->volume, 0.4f);
  // A number that is no kind gives null.
  EXPECT_FALSE(sounds->GetAudioSource(static_cast<eSoundType>(12)));

  // scale() reads the newest voice, so it must follow directly on the sound it is meant for; with
  // nothing playing, back() would be undefined. Here it is 0.5 of the row times 0.8 of the option.
  sounds->PlayUISnd(1);
  EXPECT_FLOAT_EQ(scale(), 0.4f);  // of the row and the option
  EXPECT_FLOAT_EQ(sounds->PlaySnd(eSoundType::FX, 1, 1)->volume, 0.5f);
  // The row's 0.5 times the FX volume of 0.3.
  EXPECT_FLOAT_EQ(scale(), 0.15f);
}

// Every volume in play is set to 0.5, so the product tells how often it was applied: 1 would mean
// not at all, 0.5 once and 0.25 twice. That catches an option that is put into both the source and
// the scale.
TEST_F(Sounds, FollowEachOptionOnce) {
  using enum eSoundType;
  sounds->SetFxVolume(0.5f);
  sounds->SetVoiceVolume(0.5f);
  sounds->SetBgmVolme(0.5f);
  FSaveData::Instance()->SoundSE = 5;
  sounds->AddAudioClip("hit", "Fx/Click.ogg", 1);
  // The source of the given kind times the newest voice, so it is valid only right after a sound
  // of that kind.
  const auto heard = [this](eSoundType type) { return sounds->GetAudioSource(type)->volume * scale(); };
  for (const eSoundType type :
       {Primary, FX, Voice, Story, SupporterVoice, Monster, PassiveVoice, DirectorBGM, DirectorFX}) {
    sounds->PlaySnd(type, "hit");
    EXPECT_FLOAT_EQ(heard(type), 0.5f) << enumMember(type);
    // A requested volume of 0.5 comes on top of the option: 0.5 * 0.5 = 0.25.
    sounds->PlaySnd(type, clip("Click"), 0.5f);
    EXPECT_FLOAT_EQ(heard(type), 0.25f) << enumMember(type);
  }
  sounds->PlayVoice(1, 1);
  EXPECT_FLOAT_EQ(heard(Voice), 0.25f) << "of the row and the option";
}

TEST_F(Sounds, BlowsOfAKindDifferInPitch) {
  open("sound", {"Click", "BladeHit"});
  // About 1.0595, so a blow may lie between roughly 0.944 and 1.0595 of its normal pitch.
  const float halftone = std::exp2(1 / 12.0f);
  std::set<float> pitches;
  for (int32_t i = 0; i < 20; ++i) {
    sounds->PlaySnd(eSoundType::FX, clip("BladeHit"), 1);
    const float pitch = voices::all().back().ownPitch;
    EXPECT_GE(pitch, 1 / halftone);
    EXPECT_LE(pitch, halftone);
    pitches.insert(pitch);
    sounds->PlaySnd(eSoundType::FX, clip("Click"), 1);
    EXPECT_EQ(voices::all().back().ownPitch, 1) << "all else is in tune with the music";
  }
  // More than half of the twenty must differ. Asking for twenty different ones would be too strict
  // for random pitches.
  EXPECT_GT(pitches.size(), 10u);
}

TEST_F(Sounds, SongsGoOnWhereTheyWereLeft) {
  // Longer than the test waits. A looping clip of one second would be back near 0 after five
  // seconds, just like a song that had begun anew.
  open("sound", {"Click", "Title", "Wind"}, /*seconds=*/61);
  const AudioSource& music = *sounds->GetAudioSource(eSoundType::Primary);
  sounds->PlayBgm(7, 1, true);
  wait(5);
  sounds->PlayBgm(clip("Wind"), 1, true);  // a fight
  EXPECT_NEAR(placeIn(music), 0, 0.01);
  wait(2);
  sounds->StopBgm();
  sounds->PlayBgm(7, 1, true);
  // Song 7 was left after 5 seconds. The 2 seconds of the other music don't count, so it is
  // neither at 7 nor at 0.
  EXPECT_NEAR(placeIn(music), 5, 0.1);
}

TEST_F(Sounds, MusicKnowsItsNumber) {
  const AudioSource& music = *sounds->GetAudioSource(eSoundType::Primary);
  // Music given as a clip has no number, so BGMID must not keep or invent one.
  sounds->PlayBgm(clip("Wind"), 1, false);
  EXPECT_EQ(sounds->BGMID, SoundManager::kNoBgm);
  sounds->PlayBgm(7, 1, true);
  EXPECT_EQ(sounds->BGMID, 7);
  EXPECT_EQ(sounds->GetBgm(), clip("Title"));
  EXPECT_FLOAT_EQ(music.volume, 0.5f) << "whatever the row says";
  sounds->PlayBgm(7, "LobbyBGM", true);
  // 0.5 of the option times 0.5 times 0.5 of the row is 0.125.
  EXPECT_FLOAT_EQ(music.volume, 0.125f) << "the row's volume counts twice here";

  // Number 8 has a row without a clip and 9 has no row. Neither request may displace the song that
  // is playing or its number.
  for (const int32_t missing : {8, 9}) sounds->PlayBgm(missing, 1, true);
  EXPECT_EQ(sounds->BGMID, 7);
  // Longer than the clip of one second, so the music is still on only because it loops. It is then
  // about halfway through its third round, well away from 0.
  wait(2.5f);
  EXPECT_TRUE(music.isPlaying());
  const double place = placeIn(music);
  EXPECT_GT(place, 0);
  sounds->PlayBgm(7, 1, true);
  // An exact comparison is possible because no frame runs between the two readings.
  EXPECT_EQ(placeIn(music), place) << "it doesn't begin anew";
  sounds->PauseBgm();
  EXPECT_FALSE(music.isPlaying());
  sounds->ResumeBgm();
  EXPECT_TRUE(music.isPlaying());
  sounds->StopBgm();
  EXPECT_EQ(sounds->BGMID, SoundManager::kNoBgm);
  EXPECT_FALSE(music.isPlaying());
}

TEST_F(Sounds, AreCachedOncePerNameUntilTheSceneChanges) {
  sounds->AddAudioClip("hit", "Fx/Click.ogg", 1);
  // The name is taken already, so the first clip stays, and it doesn't become a second entry
  // either, as index 1 shows below.
  sounds->AddAudioClip("hit", "Fx/Wind.ogg", 1);
  // This clip is in no bundle and number 9 has no row. Such requests are harmless: the name simply
  // finds nothing, and playing it adds no voice.
  sounds->AddAudioClip("lost", "Fx/Lost.ogg", 1);
  sounds->AddAudioClip("row", 9, 1);
  EXPECT_EQ(sounds->GetSnd("hit", 0), clip("Click"));
  EXPECT_FALSE(sounds->GetSnd("hit", 1));
  EXPECT_FALSE(sounds->GetSnd("lost", 0));
  sounds->PlaySnd(eSoundType::FX, "hit");
  sounds->PlaySnd(eSoundType::FX, "lost");
  EXPECT_EQ(playing(), 1u);

  // Empties the names but leaves the voices alone.
  AppMgr::SceneSwitching();
  EXPECT_FALSE(sounds->GetSnd("hit", 0));
  EXPECT_EQ(playing(), 1u) << "what plays is heard to its end";
}

TEST_F(Sounds, AtMostThreeEffectsGoOn) {
  for (const char* name : {"Click", "Title", "Wind", "Rain"}) {
    sounds->AddAudioClip(name, name, 1);
    sounds->PlayFxLoopSnd(clip(name), 1);
  }
  // The fourth is refused; it doesn't push out the oldest of the three.
  EXPECT_EQ(playing(), 3u);
  EXPECT_FALSE(sounds->GetFxLoopSndSrc("Rain"));
  AudioSource* wind = sounds->GetFxLoopSndSrc("Wind");
  EXPECT_FLOAT_EQ(wind->volume, 0.8f);
  // Acts on the source that already plays this name, so the pointer taken above remains the right
  // one and its volume survives the pause.
  sounds->PlayFxLoopSnd("Wind", 1, /*pause=*/true);
  EXPECT_FALSE(wind->isPlaying());
  sounds->PlayFxLoopSnd("Wind", 1, /*pause=*/false);
  EXPECT_TRUE(wind->isPlaying());
  EXPECT_FLOAT_EQ(wind->volume, 0.8f);
}

TEST_F(Sounds, DelayedOnesFollowGameTime) {
  sounds->PlayDelayedSnd(eSoundType::FX, 0.5f, 1, 1);
  // With game time halted, a whole second passes without the delay of 0.5 running down.
  engine::time::setScale(0);
  wait(1);
  EXPECT_EQ(playing(), 0u);
  engine::time::setScale(1);
  // Beyond the delay of 0.5 but well before the end of the clip, which would be at 1.5, so the
  // sound is still counted.
  wait(0.7f);
  EXPECT_EQ(playing(), 1u);
  // Without a clip there is nothing to delay, and the result is null.
  EXPECT_FALSE(sounds->PlayDelayedSnd(eSoundType::FX, 0, 8, 1));
}

// No time passes in this test, so no sound ends and playing() counts all that have begun so far.
// An unchanged count means that the last step was silent.
TEST_F(Sounds, ComeFromButtonsAndScreens) {
  SceneObject* object = create("Button");
  auto* button = object->add<Button>();
  auto* sound = object->add<FSound>();
  sound->onClick();
  EXPECT_EQ(playing(), 1u);
  // A click on a disabled button makes no sound.
  button->setEnabled(false);
  sound->onClick();
  sound->kTrigger = FSound::eSOUNDTRIGGER::OnEnable;
  // Key 0 stands for no sound, so switching the object on stays silent until the key is 1.
  sound->kKey = 0;
  object->setActive(false);
  object->setActive(true);
  EXPECT_EQ(playing(), 1u);
  sound->kKey = 1;
  object->setActive(false);
  object->setActive(true);
  EXPECT_EQ(playing(), 2u);

  Clip clip;
  clip.length = 0.2f;
  SceneObject* popup = create("Popup");
  popup->add<ClipPlayer>()->clips = {&clip, &clip};
  auto* screen = popup->add<FComponent>();
  // Silent, as the screen has no kOpenSoundID yet.
  screen->SetUIActive(true, true);
  EXPECT_EQ(playing(), 2u);
  screen->kOpenSoundID = 1;
  screen->SetUIActive(true, false);
  EXPECT_EQ(playing(), 2u) << "without its clip";
  screen->SetUIActive(true, true);
  EXPECT_EQ(playing(), 3u);
}

TEST_F(Sounds, FollowersHearOfTheOptionInTheLobby) {
  std::string told;
  const auto follower =
      Callback<void(float)>::unowned([&told](float volume) { told += fillIn("{0} ", volume); });
  // Added twice but told once: the same follower isn't entered again.
  sounds->AddSeVolumeChangeAction(follower);
  sounds->AddSeVolumeChangeAction(follower);
  // Nobody is told of 0.1, as the scene isn't the Lobby yet. Only 0.2 gets through. Leaving for
  // the Stage drops the followers, so 0.3 reaches nobody although the Lobby is back, and a
  // follower must sign up anew on each visit.
  sounds->SetSeVolumeChange(0.1f);
  AppMgr* app = AppMgr::Instance();
  app->SetSceneType(AppMgr::eSceneType::Lobby);
  sounds->SetSeVolumeChange(0.2f);
  app->SetSceneType(AppMgr::eSceneType::Stage);
  app->SetSceneType(AppMgr::eSceneType::Lobby);
  sounds->SetSeVolumeChange(0.3f);
  EXPECT_EQ(told, "0.2 ");
}

TEST_F(Sounds, TakeTheirTableAndMixerWhenThoseArrive) {
  // The manager from SetUp has its table already. Only a new one, made with all bundles closed,
  // shows how it behaves before they arrive: it has no table and plays nothing.
  Lifecycle::reset();
  assets::closeAll();
  sounds = SoundManager::Instance();
  EXPECT_FALSE(sounds->GetSoundTable());
  sounds->PlayUISnd(1);
  sounds->PlayBgm(7, 1, true);
  EXPECT_EQ(playing(), 0u);

  openTable();
  BundleWriter writer;
  // A volume of -80 dB counts as full silence, exactly 0, while as a plain factor it would be
  // 0.0001. A group without a volume stands at 1.
  writer.add("mixer", "Master", R"({"groups": [{"name": "DirectorBGM"}, {"name": "BGM", "volume": -80},
                                   {"name": "Enemy", "exposed": "EnemyVol"}]})",
             false);
  assets::open("sound", Bundle::openBytes(writer.bytes()));
  // Both bundles must be open by now, since this call picks up the table and the mixer together.
  sounds->LoadTable();
  EXPECT_TRUE(sounds->GetSoundTable()->FindSound(7));
  EXPECT_FLOAT_EQ(sounds->GetAudioSource(eSoundType::Primary)->output.volume(), 0);
  EXPECT_FLOAT_EQ(sounds->DirectorBGMSrc()->output.volume(), 1);
  // Works through the group Enemy, whose volume is exposed; the kind Ambience has no group in this
  // mixer and so gets an empty one.
  sounds->SetMonsterSndMixerdB(-80);
  EXPECT_FLOAT_EQ(sounds->GetAudioMixer(eSoundType::Monster).volume(), 0);
  EXPECT_FALSE(sounds->GetAudioMixer(eSoundType::Ambience));
}

// --- Voices

class Voices : public Sounds {
 protected:
  void SetUp() override {
    Sounds::SetUp();
    // Greetings_7 lies beyond the four that the table counts, so it can be heard only when it is
    // asked for by number.
    std::vector<std::string> characters = {"C_3_Greetings_7", "P_5_1001", "C_12_ArenaEnterS_1"};
    for (int32_t i = 1; i <= 4; ++i) characters.push_back(fillIn("C_3_Greetings_{0}", i));
    open("voicechar01", characters);
    open("voicesupporter01", {"S_2_Greetings_1"});
    open("story01", {"A"});
    speaker = VoiceMgr::Instance();
  }
  static std::string nameOf(const SoundManager::SoundInfo& info) { return info ? info->name : "none"; }

  Ref<VoiceMgr> speaker;
};

TEST_F(Voices, AreFoundByWhoSpeaksAndWhen) {
  // -1 leaves the choice to VoiceMgr. Where nothing is found, the id of the speaker isn't set
  // either.
  EXPECT_EQ(nameOf(speaker->PlayChar(eVOICECHAR::Emotion, 3, -1)), "none");
  EXPECT_EQ(speaker->CurVoicePlayingCharTableId, 0);
  std::set<std::string> heard;
  // With four equally likely clips, a hundred tries miss one of them with a chance of about 4 *
  // 0.75^100, roughly one in 10^12. Exactly four also means that number 7 was never drawn.
  for (int32_t i = 0; i < 100; ++i) heard.insert(nameOf(speaker->PlayChar(eVOICECHAR::Greetings, 3, -1)));
  EXPECT_EQ(heard.size(), 4u);
  // The name keeps the spelling of the path, with capitals and .ogg, although the bundle is
  // voicechar01 and its entry ends in .flac.
  EXPECT_TRUE(heard.contains("VoiceChar01/C_3_Greetings_4.ogg"));
  EXPECT_EQ(speaker->CurVoicePlayingCharTableId, 3);

  EXPECT_EQ(nameOf(speaker->PlayChar(eVOICECHAR::Greetings, 3, 7)), "VoiceChar01/C_3_Greetings_7.ogg");
  EXPECT_FLOAT_EQ(sounds->GetAudioSource(eSoundType::Voice)->volume, 0.8f);
  EXPECT_EQ(
      nameOf(speaker->PlayPVPChar(12, eVOICEARENATYPE::ArenaEnter, eVOICEARENATYPENAME::ArenaEnterS, -1, 1)),
      "VoiceChar01/C_12_ArenaEnterS_1.ogg");
  EXPECT_EQ(nameOf(speaker->PlayPassiveSkill(5, 1001)), "VoiceChar01/P_5_1001.ogg");
  EXPECT_EQ(nameOf(speaker->PlayStory("story01", "A.ogg")), "story01/A.ogg");
  EXPECT_EQ(nameOf(speaker->PlayMonster(eVOICEMONSTER::Test, 1, -1)), "none");
}

TEST_F(Voices, AStoryVoiceAtAVolumeWaitsForTheOther) {
  speaker->PlayStory("story01", "A.ogg", 0.5f);
  const AudioSource& story = *sounds->GetAudioSource(eSoundType::Story);
  // The requested 0.5 times 0.8 of the option.
  EXPECT_FLOAT_EQ(story.volume, 0.4f);
  // The first is still playing, so this one isn't let in. Had it begun, the volume would be 0.8.
  speaker->PlayStory("story01", "A.ogg", 1);
  EXPECT_FLOAT_EQ(story.volume, 0.4f);
  sounds->StopVoice();
  EXPECT_FALSE(story.isPlaying());
}

TEST_F(Voices, SupportersShowThatTheyTalkAndKeepSilentAtTheEnd) {
  TestBattle battle;
  const auto speak = [this] { return nameOf(speaker->PlaySupporter(eVOICESUPPORTER::Greetings, 2, -1)); };
  // In the Lobby the battle doesn't count: the supporter speaks although it has ended, and the
  // battle is told nothing.
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Lobby;
  battle.hasEnded = true;
  EXPECT_EQ(speak(), "VoiceSupporter01/S_2_Greetings_1.ogg");
  EXPECT_EQ(battle.told, "");
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Stage;
  EXPECT_EQ(speak(), "none");
  battle.hasEnded = false;
  EXPECT_EQ(speak(), "VoiceSupporter01/S_2_Greetings_1.ogg");
  battle.isCutScene = true;
  EXPECT_EQ(speak(), "none");
  // The text gathers over the whole test, so it covers the three calls in the Stage together.
  EXPECT_EQ(battle.told, "quiet talk 0.7 quiet ");
}

TEST_F(Voices, OnlyOneSpeaksInAFight) {
  using enum eVOICECHAR;
  open("voicechar01",
       {"C_3_AttackStrength_1", "C_3_AttackStrength_2", "C_3_BeAttackedS_1", "C_3_Ultimate_1"});
  TestBattle battle;
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Stage;
  const auto call = [this](eVOICECHAR kind) { return nameOf(speaker->PlayChar(kind, 3, -1)); };
  const AudioSource& supporter = *sounds->GetAudioSource(eSoundType::SupporterVoice);
  EXPECT_TRUE(speaker->PlaySupporter(eVOICESUPPORTER::Greetings, 2, 1));
  // A blow may not cut off a speaker, but Ultimate may, and it silences the supporter's source
  // even though it speaks on another.
  EXPECT_EQ(call(AttackStrength), "none") << "not worth an interruption";
  EXPECT_TRUE(speaker->PlayChar(Ultimate, 3, 1));
  EXPECT_FALSE(supporter.isPlaying());
  // Lets the Ultimate of one second end, so that only the rules for AttackStrength are left to
  // decide.
  wait(1.1f);
  std::string last = call(AttackStrength);
  EXPECT_NE(last, "none");
  // Seven seconds after the last one are too few, and the eight of the loop are enough.
  wait(7);
  EXPECT_EQ(call(AttackStrength), "none") << "not at every blow";
  for (int32_t i = 0; i < 8; ++i) {
    wait(8);
    const std::string next = call(AttackStrength);
    EXPECT_NE(next, "none");
    // exchange hands back the previous name and stores the new one for the next round. With two
    // recordings, never the same twice means that they take turns.
    EXPECT_NE(std::exchange(last, next), next) << "not the same twice in a row";
  }
  wait(8);
  EXPECT_NE(call(BeAttackedS), "none");
  wait(8);
  // The pause is over, but the single recording was also the last one heard, so silence is
  // preferred to a repetition.
  EXPECT_EQ(call(BeAttackedS), "none") << "there is no other";
}

}  // namespace
