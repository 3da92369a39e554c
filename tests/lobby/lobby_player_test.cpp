/*
 * Plays a character of the lobby, built from bare scene objects, and checks which motion it is in
 * after taps, after idling, on entering and while a screen poses it. The fixture supplies short
 * clips, an empty table of lobby motions and a face with a layer for the mouth; each test adds the
 * rows it needs, builds the player with hero() and lets time pass. Init(Idle01) makes the player
 * return to idling, while Init(None) leaves the pose to a screen. LobbyPlayer::Main and the voice
 * source are shared between tests, so they are cleared again.
 */
#include "lobby/characters/LobbyPlayer.h"

#include "assets/audio/VoiceMgr.h"
#include "engine/asset/bundle.h"
#include "support/fight_fixture.h"
#include "support/sound_files.h"

namespace {

using enum eAnimation;

class LobbyPlayers : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    // Empties the table, so that a tap can only choose among rows that the test adds.
    table->LobbyAnimations.fill({});
    row(table->Characters, 7).Model = "Test/Fighter";
    // These clips last 0.4 seconds, so a play(0.2f) stops halfway. LobbyTouchMotion05 gets none,
    // which a test below relies on.
    for (const eAnimation motion :
         {Idle02, Idle03, LobbyTouchMotion01, LobbyTouchMotion02, Enter01, Lobby_Weapon})
      clip(motion, 0.4f);
    clip(Lobby_Weapon_Idle, 1, {}, 0, true);
    BundleWriter writer;
    // Two layers with the weights 1 and 0: layer 1 is the mouth, and it starts closed.
    writer.add("controller", "Faces", R"({"layers": [1, 0], "states": []})", false);
    assets::open("item", Bundle::openBytes(writer.bytes()));
  }
  void TearDown() override {
    // Main is static and would point to a destroyed player in the next test.
    LobbyPlayer::Main = nullptr;
    FightTest::TearDown();
  }

  // fill() replaces the whole table, so the rows are copied, extended and put back. A lockType of
  // 1 makes the motion depend on bit "number" of CharAniFlag.
  void addMotion(eAnimation motion, const char* face, int32_t lockType = 0, int32_t number = 0) {
    auto rows = table->LobbyAnimations.rows();
    rows.push_back(
        {.Character = 7, .No = number, .Animation = enumName(motion), .Face = face, .LockType = lockType});
    table->LobbyAnimations.fill(std::move(rows));
  }

  LobbyPlayer* hero() {
    fighter(eLayer::Enemy, {0, 0, 50});  // brings the motions along
    SceneObject* object = create("Fighter_G");
    SceneObject* model = create("Model", object);
    model->add<Animator>();
    model->add<AniEvent>();
    create("root", model);
    face = create("face", model)->add<Animator>();
    face->controller = assets::load<Controller>("item", "Faces");
    auto* player = object->add<LobbyPlayer>();
    // Least and greatest are equal, which takes the chance out of the idle time: it is 2 seconds.
    player->IDLE_INIT_TIME = player->IDLE_TIME_RAND_MIN = player->IDLE_TIME_RAND_MAX = 2;
    player->Init(7, eCharacterType::Character, "");
    player->Init(Idle01);
    return player;
  }
  bool ends(LobbyPlayer* player) {
    return playUntil([&] { return player->aniEvent->curAniType == Idle01; });
  }

  Ref<Animator> face;
};

TEST_F(LobbyPlayers, AnswerTapsAndIdleAgain) {
  addMotion(LobbyTouchMotion01, "Touch01");
  addMotion(LobbyTouchMotion02, "Touch02", 1, 3);  // not learned
  LobbyPlayer* player = hero();
  EXPECT_FALSE(player->cmptBuffDebuff) << "nobody fights here";
  // The second motion is locked and no character has learned it, so each round must choose the
  // first. Three rounds show that a tap works again after the motion has ended.
  for (int32_t i = 0; i < 3; ++i) {
    player->Touch();
    ASSERT_EQ(player->aniEvent->curAniType, LobbyTouchMotion01);
    play(0.2f);
    player->Touch();  // isn't interrupted
    ASSERT_TRUE(ends(player));
  }
  player->Init(None);
  player->Touch();
  EXPECT_EQ(player->aniEvent->curAniType, Idle01) << "a screen poses it";
}

TEST_F(LobbyPlayers, IdleAgainAfterAMotionThatTheyLack) {
  LobbyPlayer* player = hero();
  player->Touch();  // nothing to choose from, and no usual motion either
  EXPECT_TRUE(ends(player));
  // This row names a motion without a clip. The player must still come back to Idle01, or it would
  // take no further tap.
  addMotion(LobbyTouchMotion05, "Touch05");
  player->SetData(7);
  player->Touch();
  EXPECT_TRUE(ends(player));
  play(0.2f);
  addMotion(LobbyTouchMotion01, "Touch01");
  // Keeps only the row added last, so that the next tap can't choose the motion without a clip
  // again.
  table->LobbyAnimations.fill({table->LobbyAnimations.rows().back()});
  player->SetData(7);
  player->Touch();
  EXPECT_EQ(player->aniEvent->curAniType, LobbyTouchMotion01) << "the next tap works";
}

TEST_F(LobbyPlayers, AreLivelyOnlyInTheMiddleOfTheLobby) {
  LobbyPlayer* player = hero();
  const auto moves = [&] { return playUntil([&] { return player->aniEvent->curAniType != Idle01; }); };
  // Nothing moves while Main is unset, however long it idles. Once it is Main, the idle time runs
  // out and a motion begins.
  EXPECT_FALSE(moves());
  LobbyPlayer::Main = player;
  EXPECT_TRUE(moves());
  EXPECT_TRUE(ends(player));

  addMotion(Enter01, "Selete", 1, 4);
  EXPECT_FALSE(player->EnterAnimation()) << "not learned";
  // Bit 4 belongs to the row with the No 4, so a flag of 16 unlocks Enter01.
  addChar(1, 7)->CharAniFlag = 1 << 4;
  EXPECT_TRUE(player->EnterAnimation());
  EXPECT_EQ(player->aniEvent->curAniType, Enter01);
  EXPECT_TRUE(ends(player));
}

TEST_F(LobbyPlayers, HoldThePosesOfScreens) {
  LobbyPlayer* player = hero();
  player->Init(None);
  player->PlayAni(Lobby_Weapon);
  EXPECT_TRUE(playUntil([&] { return player->aniEvent->curAniType == Lobby_Weapon_Idle; }));
  // Longer than the 2 seconds of idle time, so a player that still idled by itself would have left
  // the pose.
  play(3);
  EXPECT_EQ(player->aniEvent->curAniType, Lobby_Weapon_Idle);
}

TEST_F(LobbyPlayers, MoveTheirMouthsToTheirOwnVoices) {
  LobbyPlayer* player = hero();
  // The source gets a bare pointer to this clip, so it is taken away again below before the clip
  // goes out of scope.
  const auto clip = makeClip(1);
  VoiceMgr::Instance()->CurVoicePlayingCharTableId = 7;
  AudioSource* voice = SoundManager::Instance()->GetAudioSource(SoundManager::eSoundType::Voice);
  voice->setClip(clip.get());
  voice->play();
  play(0.3f);
  const float open = face->layerWeight(1);
  EXPECT_GT(open, 0.3f);
  VoiceMgr::Instance()->CurVoicePlayingCharTableId = 8;
  // With another speaker the mouth closes gradually, not at once: a weight of 0.5 would be about
  // 0.45 by now.
  play(0.02f);
  EXPECT_NEAR(face->layerWeight(1), open * 0.9f, 0.01f) << "somebody else speaks";
  VoiceMgr::Instance()->CurVoicePlayingCharTableId = 7;
  play(0.2f);
  // The voice stops while this character still counts as the speaker, so the silence alone has to
  // close the mouth.
  voice->stop();
  play(1);
  EXPECT_LT(face->layerWeight(1), 0.05f) << "nobody is left with an open mouth";
  voice->setClip(nullptr);
  player->Init(None);
}

}  // namespace
