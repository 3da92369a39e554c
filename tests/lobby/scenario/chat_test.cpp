// Chats, with the game's own content: who speaks on which side, what stays to be read, and each way out.

#include "assets/audio/SoundManager.h"
#include "core/FManager.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/scenario/UIStoryCommunicationPopup.h"
#include "support/whole_program.h"

namespace {

constexpr int32_t kEachCommand = 1950;

class Chats : public WholeProgramTest {
 protected:
  void SetUp() override {
    WholeProgramTest::SetUp();
    ASSERT_TRUE(beginAtHome());
    ASSERT_TRUE(tell());
  }
  static bool tell() {
    ended = 0;
    return ScenarioMgr::Instance()->Open(kEachCommand, Callback<void()>([] { ++ended; }));
  }
  static UIStoryCommunicationPopup& chat() {
    return *FManager::Current()->GetUI<UIStoryCommunicationPopup>("StoryCommunicationPopup");
  }
  bool waits() {
    return until([] { return chat().kNextBtn->object()->activeSelf(); });
  }
  void press() {  // completes the line, and leads to the next one
    chat().OnClick_NextBtn();
    chat().OnClick_NextBtn();
  }
  static std::string text() { return chat().kMainTalk->kTextLabel->kLabel->text(); }
  static const UIStoryCommunicationTalkFrameUnit& frame(const Ref<UIStoryCommunicationTalkUnit>& side) {
    return *side->kSoloTalk;
  }
  static int32_t linesBefore() { return chat().kStoryCommunicationLogList->TotalItemCount(); }

  static inline int32_t ended = 0;
};

TEST_F(Chats, ShowWhoSpeaksAndWhatWasSaid) {
  ASSERT_TRUE(waits());
  EXPECT_EQ(chat().kCharRoot->childCount(), 1u) << "somebody listens";
  const auto& others = chat().kMainTalk->kNPCTalk;
  EXPECT_TRUE(frame(others).kVoiceOnlyObj->activeSelf()) << "nobody knows that face";
  chat().OnClick_NextBtn();
  const std::string line = text();
  EXPECT_FALSE(line.empty());
  EXPECT_EQ(linesBefore(), 0);

  chat().OnClick_NextBtn();
  ASSERT_TRUE(waits());
  EXPECT_TRUE(frame(others).kCharTex->texture());
  EXPECT_FALSE(frame(others).kVoiceOnlyObj->activeSelf());
  EXPECT_TRUE(others->kVoicePlayers[0]->isPlaying());
  EXPECT_EQ(linesBefore(), 1);

  press();
  ASSERT_TRUE(waits());
  EXPECT_TRUE(frame(chat().kMainTalk->kPlayerTalk).object()->active()) << "the hero answers";
  EXPECT_FALSE(frame(others).object()->active());
  EXPECT_FALSE(others->kVoicePlayers[0]->isPlaying());

  press();
  EXPECT_TRUE(others->kMultiTalks[0]->object()->active());
  EXPECT_TRUE(others->kMultiTalks[1]->object()->active());
  EXPECT_TRUE(others->kVoicePlayers[1]->isPlaying()) << "both at once";
  EXPECT_EQ(linesBefore(), 3);
  EXPECT_EQ(ended, 0);
  EXPECT_TRUE(until([] { return ended > 0; })) << "it goes on by itself";
  frames(10);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(chat().object()->activeSelf());
  EXPECT_EQ(chat().kCharRoot->childCount(), 0u);
}

TEST_F(Chats, CanBeSkippedOnceAndToldAgain) {
  ASSERT_TRUE(waits());
  AudioSource* water = SoundManager::Instance()->GetFxLoopSndSrc("ChatWater");
  ASSERT_TRUE(water && water->isPlaying());
  chat().OnClick_SkipBtn();
  chat().OnClick_SkipBtn();
  press();
  EXPECT_TRUE(until([] { return ended > 0; }));
  frames(10);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(water->isPlaying());

  ASSERT_TRUE(tell());
  ASSERT_TRUE(waits());
  EXPECT_EQ(linesBefore(), 0);
  chat().OnClickClose();  // the back key
  EXPECT_TRUE(until([] { return ended > 0; }));
}

}  // namespace
