// The popups that every scene has: boxes, toasts, notices, and the cover while the player waits.

#include "core/CurrentGameConfig.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NoticePopup.h"
#include "screens/MessagePopup.h"
#include "screens/MessageTimerPopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "screens/WaitPopup.h"
#include "support/lobby_fixture.h"

namespace {

using enum AppMgr::eSceneType;

class Popups : public LobbyTest {
 protected:
  // Both boxes come from one template whose capital words are replaced. CLIPS becomes the
  // animations or nothing; with them, a box takes a moment to close. FIELDS gives kOKBtn to the
  // plain box alone, and the timed box is the same text under its own name.
  FManager* startBoxes(AppMgr::eSceneType scene, bool hasClips) {
    const std::string box = replaceAll(replaceAll(R"({"name": "NAME", "components": [{"class": "Panel"}, CLIPS
        {"class": "UINAME", "Type": "Popup", "kPopupGoodsType": "EXCEPT", "kText": "Text", FIELDS
         "kYesBtn": "Yes", "kNoBtn": "No"}], "children": [
        {"name": "OK", "components": [{"class": "Widget"}, {"class": "Button"}]},
        {"name": "Yes", "components": [{"class": "Widget"}, {"class": "Button"}]},
        {"name": "No", "components": [{"class": "Widget"}, {"class": "Button"}]},
        {"name": "Text", "components": [{"class": "Label"}]}]})",
                                                  "CLIPS", hasClips ? kClips : ""),
                                       "NAME", "MessagePopup");
    return start(scene, "FManager",
                 replaceAll(box, "FIELDS", R"("kOKBtn": "OK",)") + ", " +
                     replaceAll(replaceAll(box, "FIELDS", ""), "MessagePopup", "MessageTimerPopup"));
  }
  // The callback keeps the pointer and not a copy of the text, so pass literals, which live long
  // enough.
  Callback<void()> note(const char* answer) {
    return Callback<void()>::unowned([this, answer] { answers += std::string(answer) + " "; });
  }
  // Empties the record as it reads it, so each check sees just the answers given since the one
  // before.
  std::string told() { return std::exchange(answers, {}); }
  static std::string shownText() {
    const UIMessagePopup* box = MessagePopup::GetMessagePopup();
    return box && box->object()->activeSelf() ? box->kText->text() : "";
  }

  std::string answers;
};

TEST_F(Popups, BoxesComeOneAfterTheOther) {
  // Without clips a box makes way for the next within the click; with them it stays up while it
  // closes. The order of boxes and answers must be the same both ways.
  for (const bool hasClips : {false, true}) {
    startBoxes(Lobby, hasClips);
    UIMessagePopup& box = *MessagePopup::GetMessagePopup();
    // What an answer asks waits behind those that were there.
    const auto askAgain = Callback<void()>::unowned([this] {
      answers += "first ";
      MessagePopup::OK("", "last");
    });
    MessagePopup::OK("", "one", askAgain, true, /*ignoreBGBtn=*/true);
    MessagePopup::YN("", "two", note("yes"), note("no"));
    MessagePopup::OK("", "three", note("three"));
    EXPECT_EQ(shownText(), "one");
    EXPECT_EQ(box.MsgResultType(), UIMessagePopup::eMsgResultType::NONE);
    // This box was opened with ignoreBGBtn, so the tap neither answers nor closes it. On "two",
    // opened without it, the same tap means no.
    box.OnClickBG();
    EXPECT_EQ(told(), "") << "taps beside it don't count";
    box.OnClickOK();
    EXPECT_EQ(shownText(), hasClips ? "one" : "two");
    // The box is still visible here, so a second click can reach it; its callback must not run
    // again.
    if (hasClips) box.OnClickOK();
    EXPECT_EQ(told(), "first ") << "and no second answer while it closes";
    wait(0.15f);
    EXPECT_EQ(shownText(), "two");
    EXPECT_TRUE(MessagePopup::IsActive);
    box.OnClickBG();
    EXPECT_EQ(told(), "no ");
    wait(0.15f);
    // The next box is up right after this call, even with clips, so no wait stands before the
    // check of "last".
    MessagePopup::ClosePopup();
    EXPECT_EQ(told(), "") << "closed from outside, it calls nobody";
    EXPECT_EQ(shownText(), "last");
    box.OnClickBG();
    wait(0.15f);
    EXPECT_EQ(shownText(), "");
    EXPECT_FALSE(MessagePopup::IsActive);
    frame();
    // The second pass needs a fresh fixture. SetUp follows TearDown so that the framework's own
    // TearDown, after the test, finds something to take down.
    TearDown();
    SetUp();
  }
}

TEST_F(Popups, ClosingABoxLeavesNobodyWaiting) {
  // One way of closing a box and the answer it must give. A box with just an OK answers "ok"
  // however it is closed. A question closed by OnClickClose answers no in the title scene but
  // nothing in the lobby, where it takes OnClickNo to say no.
  struct Case {
    AppMgr::eSceneType scene;
    bool isQuestion;
    void (UIMessagePopup::*close)();
    std::string_view answer;
  };
  const Case cases[] = {{Lobby, false, &UIMessagePopup::OnClickClose, "ok "},
                        {Lobby, false, &UIMessagePopup::OnClickNo, "ok "},
                        {Title, false, &UIMessagePopup::OnClickClose, "ok "},
                        {Title, true, &UIMessagePopup::OnClickClose, "no "},
                        {Lobby, true, &UIMessagePopup::OnClickClose, ""},
                        {Lobby, true, &UIMessagePopup::OnClickNo, "no "}};
  startBoxes(Lobby, false);
  for (const Case& c : cases) {
    // Only the scene type changes; the boxes opened above serve for all the cases. They have no
    // clips, so each is gone as soon as it is closed.
    AppMgr::Instance()->SceneType = c.scene;
    if (c.isQuestion)
      MessagePopup::YN("", "?", note("yes"), note("no"));
    else
      MessagePopup::OK("", "!", note("ok"));
    (MessagePopup::GetMessagePopup()->*c.close)();
    // The difference of the addresses is the index of the case, which a failure then prints.
    EXPECT_EQ(told(), c.answer) << &c - cases;
    EXPECT_EQ(shownText(), "");
  }
  MessagePopup::TextLong("", "long", false, note("read"));
  MessagePopup::GetMessagePopup()->OnClickBG();
  EXPECT_EQ(told(), "read ");
}

TEST_F(Popups, WithoutASceneNothingHappens) {
  // The type says lobby, but no manager has been started, so the calls below find no popup to
  // show.
  AppMgr::Instance()->SceneType = Lobby;
  MessagePopup::OK(1, 2, note("ok"));
  MessagePopup::ClosePopup();
  MessageTimerPopup::YN(1, 2, note("yes"), note("no"), 0.1f);
  MessageToastPopup::Show("");
  NoticePopup::ShowText(UINoticePopup::eTYPE::TEXT, "");
  WaitPopup::Show();
  WaitPopup::Hide();
  // Longer than the 0.1 seconds of the timed question, which must not answer either when it was
  // never shown.
  wait(0.2f);
  EXPECT_EQ(told(), "");
}

TEST_F(Popups, TimedQuestionsAnswerNoByThemselves) {
  startBoxes(Lobby, true);
  // All three are asked at once, but "b" and "c" wait. If time ran from the asking, "a" and "b"
  // would both say no after one second.
  MessageTimerPopup::YN("", "a", note("a+"), note("a-"), 1);
  MessageTimerPopup::YN("", "b", note("b+"), note("b-"), 1);
  MessageTimerPopup::YN("", "c", note("c+"), note("c-"));
  wait(0.9f);
  EXPECT_EQ(told(), "");
  // 1.05 seconds in all, just past the limit of "a".
  wait(0.15f);
  EXPECT_EQ(told(), "a- ");
  wait(0.9f);
  EXPECT_EQ(told(), "") << "the next one counts from its opening";
  // "b" has been open for less than its second, so this is still in time. The wait that follows
  // goes well beyond it and would bring out a late "b-".
  MessageTimerPopup::GetMessagePopup()->OnClickYes();
  wait(1.5f);
  EXPECT_EQ(told(), "b+ ") << "once answered, its time no longer counts; the last one has none";
}

TEST_F(Popups, ANewToastTakesThePlaceOfTheLast) {
  start(Lobby, "FManager", R"({"name": "MessageToastPopup", "components": [{"class": "Panel"},
      {"class": "UIMessageToastPopup", "Type": "Popup", "kTextLabel": "Text"}],
      "children": [{"name": "Text", "components": [{"class": "Label"}]}]})");
  const UIMessageToastPopup& toast = *MessageToastPopup::GetMessageToastPopup();
  const float duration = CurrentGameConfig().MessageToastDuration;
  MessageToastPopup::Show("first");
  wait(duration - 0.5f);
  MessageToastPopup::Show("second");
  EXPECT_EQ(toast.kTextLabel->text(), "second");
  // The first toast's time ran out half a second after the second one came. The toast is still up,
  // so Show started the time anew; 0.3 seconds later, 0.1 past the second one's full time, it is
  // gone.
  wait(duration - 0.2f);
  EXPECT_TRUE(toast.object()->activeSelf());
  wait(0.3f);
  EXPECT_FALSE(toast.object()->activeSelf());
  // With false it has no end: it is still there half a second after a usual toast would have
  // closed.
  MessageToastPopup::Show("stays", false);
  wait(duration + 0.5f);
  EXPECT_TRUE(toast.object()->activeSelf());
}

TEST_F(Popups, ANoticeLeadsToItsCharacter) {
  auto* lobby =
      static_cast<LobbyUIManager*>(start(Lobby, "LobbyUIManager", R"({"name": "NoticePopup", "components": [
      {"class": "Panel"}, {"class": "UINoticePopup", "Type": "Popup", "kPopupGoodsType": "EXCEPT", "kTextLabel": "Text"}],
      "children": [{"name": "Text", "components": [{"class": "Label"}]}]})"));
  account().UserData->SetTutorial(11, 1);
  UINoticePopup& notice = *NoticePopup::GetNoticePopup();
  // Too big for 32 bits, so the check of CharSelUID below fails if the uid is cut short on its
  // way.
  constexpr int64_t kUid = 0x1234567890;
  using enum UINoticePopup::eRUNTYPE;
  NoticePopup::ShowText(UINoticePopup::eTYPE::TEXT, "plain");
  NoticePopup::ShowText(UINoticePopup::eTYPE::TEXT, "skill", "", CHARSKILL, kUid, 7);
  // This closes "plain", which was shown without a run type and so opens no panel; "skill" was
  // waiting behind it and comes up.
  notice.OnClick_BG();
  EXPECT_EQ(lobby->PanelType, ePANELTYPE::NULL_);
  EXPECT_EQ(notice.kTextLabel->text(), "skill");
  notice.OnClick_BG();
  EXPECT_EQ(lobby->PanelType, ePANELTYPE::CHARINFO);
  EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::CharSelUID>(), kUid);
  EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::CharSelTableID>(), 7);
  // Reading with true also takes the value out, as the next line checks, so it can be read this
  // way just once.
  EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::CharInfoTab>(true), 2);
  EXPECT_FALSE(UIValue::Instance()->ContainsKey(EParamType::CharInfoTab));
}

TEST_F(Popups, TheWaitCoversAtOnceAndShowsSlowly) {
  start(Lobby, "FManager", R"({"name": "WaitPopup", "components": [{"class": "Panel"},
      {"class": "UIWaitPopup", "Type": "Loading", "kRootWidget": "Fade", "kLoading": "Loading"}],
      "children": [{"name": "Fade", "components": [{"class": "Widget"}]}, {"name": "Loading"}]})");
  UIWaitPopup& cover = *WaitPopup::GetWaitPopup();
  WaitPopup::Show();
  EXPECT_FALSE(cover.object()->activeSelf()) << "the device answers at once";
  // From here on requests count as going over the network, and Show really opens the cover.
  account().netFlag = true;

  WaitPopup::Show();
  EXPECT_TRUE(cover.object()->activeSelf());
  wait(0.4f);
  // The cover gains 0.5 of alpha a second: 0.4 seconds make 0.2.
  EXPECT_NEAR(cover.kRootWidget->alpha(), 0.2f, 0.02f);
  WaitPopup::Hide();
  wait(0.2f);
  WaitPopup::Show();  // the next request, while it still fades
  wait(1);
  // Fading out goes at the same pace, and the second Show continues from where it was: 0.2 less
  // 0.1 for the 0.2 seconds of fading, plus 0.5 for this second, makes 0.6.
  EXPECT_NEAR(cover.kRootWidget->alpha(), 0.6f, 0.03f);
  // 4.7 seconds after the second Show the loading sign is still off; at 5 seconds it is on.
  wait(3.7f);
  EXPECT_FALSE(cover.kLoading->activeSelf());
  wait(0.3f);
  EXPECT_TRUE(cover.kLoading->activeSelf());
  WaitPopup::Hide();
  // By now alpha has reached 1, so fading out takes two seconds, and the cover stays active until
  // it is through.
  wait(1.9f);
  EXPECT_TRUE(cover.object()->activeSelf());
  wait(0.2f);
  EXPECT_FALSE(cover.object()->activeSelf());

  // With true there is no fading: the cover is opaque at once, and Hide closes it at once.
  WaitPopup::Show(true);
  EXPECT_EQ(cover.kRootWidget->alpha(), 1);
  WaitPopup::Hide();
  EXPECT_FALSE(cover.object()->activeSelf());
  account().netFlag = false;
}

}  // namespace
