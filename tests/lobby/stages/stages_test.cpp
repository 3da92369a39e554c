// The way through the lists of stages, with the program's own content; where it matters, with a server.

#include <set>

#include "battle/hud/GameUIManager.h"
#include "core/CurrentGameConfig.h"
#include "lobby/characters/pickers/UICharSeletePopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/stages/UIDailyPanel.h"
#include "lobby/stages/UISpecialModePopup.h"
#include "lobby/stages/UIStageDetailPopup.h"
#include "lobby/stages/UIStoryMainPanel.h"
#include "lobby/stages/UIStoryPanel.h"
#include "lobby/stages/UISubjugationConfirmPopup.h"
#include "lobby/stages/UITimeAttackPanel.h"
#include "requests/stages.h"
#include "rules/stage_checks.h"
#include "rules/stage_suggestions.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIEnemyInfoPopup.h"
#include "screens/UIValue.h"
#include "state/times.h"
#include "support/whole_program.h"

namespace {

// Goes the way from the lists of stages into a battle: chapters and their difficulties, daily and
// secret stages, fast quests, time attack and the special mode. A stage is chosen by leaving its
// id in UIValue and showing the detail popup, whose buttons send the requests. Tests that only
// read lists begin with beginAtHome and write wins straight into the client's account; those that
// need the server's answers begin with goHome. An open screen doesn't follow such written wins by
// itself, so it is opened after them or initialized again.
class StageLists : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }

  // Reports nothing itself when the screen stays away; the caller's check of the pointer does
  // that.
  template <class Screen>
  Screen* shown(const char* name) {
    until([name] { return lobby().IsActiveUI(name); });
    frames(30);
    return lobby().GetActiveUI<Screen>(name);
  }
  template <class Panel>
  Panel* openPanel(ePANELTYPE type, const char* name) {
    lobby().SetPanelType(type);
    return shown<Panel>(name);
  }
  // The id has to be in UIValue before the popup is shown, since ShowUI is given only the name.
  UIStageDetailPopup* openStage(int32_t id) {
    UIValue::Instance()->SetValue<EParamType::StageID>(id);
    lobby().ShowUI("StageDetailPopup");
    return shown<UIStageDetailPopup>("StageDetailPopup");
  }
  // Both ends are included: clear(1, 3) adds the stages 1, 2 and 3, and clear(3, 3) just the
  // third. The server learns nothing of it.
  static void clear(int32_t first, int32_t last) {
    for (int32_t id = first; id <= last; ++id)
      account().StageClearList.push_back(std::make_shared<StageClearData>(id));
  }
  // Passes the press to the enabled components of the object, so a disabled button stays silent as
  // it would for a player.
  static void click(const SceneObject& button) {
    for (const auto& component : button.components())
      if (component->enabled()) component->onClick();
  }
  static std::string toast() { return MessageToastPopup::GetMessageToastPopup()->kTextLabel->text(); }
  void agree() {
    ASSERT_TRUE(until(isAsked));
    MessagePopup::GetMessagePopup()->OnClickYes();
    frames(30);
  }
};

// With stages 1 to 3 won, chapter 1 opens at difficulty 2, while chapter 2, which begins with
// stage 4, still opens at 1.
TEST_F(StageLists, AChapterOpensInTheHardestNightThatIsOpen) {
  ASSERT_TRUE(beginAtHome());
  clear(1, 3);
  UIValue::Instance()->SetValue<EParamType::StoryStageID>(1);
  auto* story = openPanel<UIStoryPanel>(ePANELTYPE::STORY, "StoryPanel");
  ASSERT_TRUE(story);
  EXPECT_EQ(story->Difficulty(), 2);
  ASSERT_GE(story->kStoryUnitList.size(), 2u);
  EXPECT_TRUE(story->kStoryUnitList[0]->IsActive());
  EXPECT_FALSE(story->kStoryUnitList[1]->IsActive());
  // A closed stage can be pressed too: it answers with the name of the stage to clear first and
  // doesn't open the popup.
  story->kStoryUnitList[1]->OnClick_Slot();
  EXPECT_FALSE(lobby().IsActiveUI("StageDetailPopup")) << "its lamp waits for the one before";
  EXPECT_EQ(toast(), "Clear “The dark lighthouse” (Night) first.");
  // The buttons count from 0 and the difficulties from 1, so this one asks for the third. It is
  // refused with a toast, and the panel stays at 2.
  click(*story->kDifficultyTab->kBtnList[2]);
  EXPECT_EQ(toast(), "Clear “The keeper of the light” (Night) first.");
  EXPECT_EQ(story->Difficulty(), 2);

  story->OnChapterSelect(2);
  EXPECT_EQ(story->Difficulty(), 1) << "there the night is still closed";
  EXPECT_EQ(story->kStoryUnitList[0]->TableData()->ID, 4);
}

TEST_F(StageLists, TheStoryLeadsFromItsFirstLampThroughAllHours) {
  ASSERT_TRUE(beginAtHome());
  std::set<int32_t> played;
  // The set also ends the loop: insert says false as soon as a stage is suggested for the second
  // time, which means that nothing new is left. The id moves on in the body, not in the loop's
  // head.
  for (int32_t id = 1; played.insert(id).second;) {
    // Asked before the stage is cleared, so each suggestion has to be one that can be played at
    // that moment.
    EXPECT_TRUE(GameSupport::IsStageOpen(*Rows().FindStage(id))) << id;
    clear(id, id);
    // The suggestion starts from the stage played last, so this is set before asking for the next
    // one.
    UIValue::Instance()->SetValue<EParamType::LastPlayStageID>(id);
    id = GameSupport::GetStorySuitableStageID(eSTAGETYPE::STAGE_MAIN_STORY);
  }
  // As many different stages as the main story has: the way neither stops early nor leaves one
  // out.
  EXPECT_EQ(played.size(), Rows()
                               .FindAllStage([](const auto& stage) {
                                 return GameSupport::IsOf(stage, eSTAGETYPE::STAGE_MAIN_STORY);
                               })
                               .size());
}

TEST_F(StageLists, DailyOnesAreCheaperOnTheirDays) {  // it is a Tuesday
  ASSERT_TRUE(beginAtHome());
  auto* daily = openPanel<UIDailyPanel>(ePANELTYPE::DAILY, "DailyPanel");
  ASSERT_TRUE(daily);
  std::string today;
  // One digit for each board in the order of the panel, so that 0010 lights the third board alone.
  for (const auto& board : daily->kDailyUnitList) today += board->IsToday() ? "1" : "0";
  EXPECT_EQ(today, "0010");
  EXPECT_FALSE(daily->kSecretQuestBtn->enabled());
  clear(3, 3);
  // The panel is already open and reads the new win when it is initialized again.
  daily->InitComponent();
  EXPECT_TRUE(daily->kSecretQuestBtn->enabled());

  // Stage 303 belongs to today and costs 4; 302 doesn't and costs twice as much.
  for (const auto& [stage, cost] : {std::pair{303, "4"}, {302, "8"}}) {
    auto* popup = openStage(stage);
    ASSERT_TRUE(popup);
    // The brackets close the number on both sides, so that a 4 isn't found inside 14 or 40.
    EXPECT_NE(popup->kTicketLabel->text().find(std::string("]") + cost + "["), std::string::npos) << stage;
    EXPECT_EQ(popup->kDailyMark->activeSelf(), stage == 303);
    popup->OnClickClose();
    frames(60);
  }
}

TEST_F(StageLists, TheirEnemiesAreTold) {
  ASSERT_TRUE(beginAtHome());
  UIStageDetailPopup* popup = openStage(3);
  ASSERT_TRUE(popup);
  popup->OnClick_EnemyInfoBtn();
  auto* enemies = shown<UIEnemyInfoPopup>("EnemyInfoPopup");
  ASSERT_TRUE(enemies);
  EXPECT_EQ(enemies->EnemyInfoListInstance->TotalItemCount(), 5);
  // The stage id is still 3, but the kind now makes the popup look for it among the secret stages.
  // The kind is used up by the next InitComponent, so the one after it lists the enemies of the
  // ordinary stage 3 again.
  UIValue::Instance()->SetValue<EParamType::StageType>(UIEnemyInfoPopup::kOfSecretStage);
  enemies->InitComponent();
  EXPECT_EQ(enemies->EnemyInfoListInstance->TotalItemCount(), 0) << "no such secret stage";
  enemies->InitComponent();
  EXPECT_EQ(enemies->EnemyInfoListInstance->TotalItemCount(), 5) << "the kind is asked for once";
}

TEST_F(StageLists, ARefusedStartKeepsTheFourthSkillAndCanBeTriedAgain) {
  ASSERT_TRUE(goHome());
  UIStageDetailPopup* popup = openStage(1);
  ASSERT_TRUE(popup);
  const auto hero = account().GetMainChar();
  // The skill is set at the client alone, so the start has something to send to the server first.
  hero->EquipSkill.back() = 1301;
  // A start makes two requests, first for the skills and then for the stage. Each is refused once,
  // and the popup must stay open both times for the third press to succeed.
  server.world.troubles.emplace(GlobalC2S::Common::ReqApplySkillInChar, Trouble::Refuse);
  popup->OnClick_StartBtn();
  frames(60);
  if (isAsked()) answer();
  // The refusal must not clear the skill that the player has put into the last slot.
  EXPECT_EQ(hero->EquipSkill.back(), 1301);
  EXPECT_TRUE(lobby().IsActiveUI("StageDetailPopup"));

  server.world.troubles.emplace(GlobalC2S::Common::ReqStageStart, Trouble::Refuse);
  popup->OnClick_StartBtn();
  frames(60);
  if (isAsked()) answer();
  EXPECT_TRUE(lobby().IsActiveUI("StageDetailPopup"));
  popup->OnClick_StartBtn();
  // The manager of the battle's screens exists once the battle has been loaded, which makes it the
  // sign that the stage began.
  EXPECT_TRUE(until([] { return GameUIManager::Instance() != nullptr; }));
  EXPECT_EQ(account().SelecteStageTableId, 1);
}

TEST_F(StageLists, ASecretStageBeginsWithWhoeverIsChosen) {
  ASSERT_TRUE(goHome());
  UIStageDetailPopup::ShowSecretStages();
  auto* doors = shown<UIStageDetailPopup>("StageDetailPopup");
  ASSERT_TRUE(doors);
  EXPECT_EQ(doors->SecretListInstance->TotalItemCount(), 3);
  EXPECT_TRUE(doors->kEnemyInfoBtn->object()->activeSelf());
  // The second door can be selected, but the button that leads on is disabled while the first is
  // not done.
  doors->SetSelectSecretSlot(1);
  EXPECT_FALSE(doors->kSecretQuestChangeBtn->enabled()) << "the first door comes first";
  // Back to the first door, where the button works and leads to the choice of a character.
  doors->SetSelectSecretSlot(0);
  doors->OnClick_SecretQuestChangeBtn();
  auto* choice = shown<UICharSeletePopup>("CharSeletePopup");
  ASSERT_TRUE(choice);
  choice->OnClick_StartBtn();
  EXPECT_TRUE(until([] { return GameUIManager::Instance() != nullptr; }));
}

TEST_F(StageLists, AFastQuestTakesItsTicketsAndTellsWhatItBrought) {
  constexpr int32_t kStage = 2;
  ASSERT_TRUE(goHome());
  const int64_t hero = account().GetMainCharUID();
  // A fast quest is for a stage that has been won, so the stage is first played through by
  // requests alone. The end is sent after the start has been answered, because the server must
  // know of a stage that is under way.
  const Request started = Send_ReqStageStart(kStage, hero, 0, false, false, nullptr);
  ASSERT_TRUE(until([&] { return !started.IsPending(); }));
  const Request ended = Send_ReqStageEnd(kStage, hero, 90'000, 5, 2, true, true, true, nullptr);
  ASSERT_TRUE(until([&] { return !ended.IsPending(); }));
  // Below this rank the fast quest would stay hidden, and the ASSERT on kSubjugationObj would
  // fail.
  account().UserData->Level = CurrentGameConfig().FastQuestUnlockRank;

  UIStageDetailPopup* popup = openStage(kStage);
  ASSERT_TRUE(popup);
  ASSERT_TRUE(popup->kSubjugationObj->activeSelf());
  const int32_t ticket = CurrentGameConfig().FastQuestTicketID, owned = account().GetItemIDCount(ticket);
  // Raises the number of runs from one to two, which is why two tickets are gone at the end.
  popup->OnClick_PlusBtn();
  popup->OnClick_SubjugationBtn();
  auto* question = shown<UISubjugationConfirmPopup>("SubjugationConfirmPopup");
  ASSERT_TRUE(question);
  question->OnClick_YesBtn();
  // The result comes up over the lobby, without a battle being loaded.
  ASSERT_TRUE(until([] { return lobby().IsActiveUI("BattleResultPopup"); }));
  EXPECT_EQ(account().GetItemIDCount(ticket), owned - 2);
  EXPECT_TRUE(until([] { return !lobby().IsActiveUI("SubjugationConfirmPopup"); }));
}

TEST_F(StageLists, TimeAttackHasARanking) {
  ASSERT_TRUE(goHome());
  auto* hub = openPanel<UIStoryMainPanel>(ePANELTYPE::STORYMAIN, "StoryMainPanel");
  ASSERT_TRUE(hub);
  hub->OnClick_TimeAttackBtn();
  auto* panel = shown<UITimeAttackPanel>("TimeAttackPanel");
  ASSERT_TRUE(panel);
  EXPECT_EQ(panel->RankingListInstance->TotalItemCount(), 3);
  EXPECT_TRUE(panel->kRecord->kNoRecordObj->activeSelf());
  // An index past the end of the ranking must do nothing; the valid one right after it opens the
  // details.
  panel->ClickRankUser(99);
  panel->ClickRankUser(0);
  EXPECT_TRUE(shown<FComponent>("UserCharDetailPopup"));
  // The entry remembers that its details have arrived.
  EXPECT_TRUE(account().TimeAttackRankList[0]->RankUserList[0]->bDetail);

  auto& ranks = account().TimeAttackRankList[0]->RankUserList;
  // The added entries point to the same first user, which is enough to count rows.
  ranks.resize(1000, ranks[0]);
  panel->Renewal(true);
  EXPECT_EQ(panel->RankingListInstance->TotalItemCount(), 1000);
  // The list builds rows for the visible part and reuses them, so fewer than 20 stand for 1000
  // entries.
  EXPECT_LT(panel->RankingListInstance->ListItem().size(), 20u) << "only what can be seen";
}

TEST_F(StageLists, TheSpecialModeIsOpenedAndChangedWithItems) {
  ASSERT_TRUE(goHome());
  // Puts the time in the account an hour and more ahead, so the mode is closed and the button asks
  // before it opens.
  account().UserData->LastPlaySpecialModeTime = GameSupport::GetCurrentServerTime().addSeconds(3725);
  auto* hub = openPanel<UIStoryMainPanel>(ePANELTYPE::STORYMAIN, "StoryMainPanel");
  ASSERT_TRUE(hub);
  // 3725 seconds are 1 × 3600 + 2 × 60 + 5, with each part filled up to two digits.
  EXPECT_EQ(UIStoryMainPanel::GetStringReOpenTime(3725), "01:02:05");
  hub->OnClick_SpecialBtn();
  agree();
  // The mode counts as open when the time in the account is no longer in the future; this waits
  // for the server's answer to bring that about.
  ASSERT_TRUE(until(
      [] { return account().UserData->LastPlaySpecialModeTime <= GameSupport::GetCurrentServerTime(); }));
  frames(60);
  // The same button asks no question now and goes on to the popup.
  hub->OnClick_SpecialBtn();
  auto* next = shown<UISpecialModePopup>("SpecialModePopup");
  ASSERT_TRUE(next);
  next->OnClick_ChangeBtn();
  auto* choice = shown<UISpecialModeChangePopup>("SpecialModeChangePopup");
  ASSERT_TRUE(choice);
  choice->OnClick_Slot(1);
  choice->OnClick_ChangeBtn();
  agree();
  // The new stage shows in the account when the server has granted the change; the popup closes on
  // its own after that.
  EXPECT_TRUE(until([] { return account().UserData->NextPlaySpecialModeTableID == 502; }));
  EXPECT_TRUE(until([] { return !lobby().IsActiveUI("SpecialModeChangePopup"); }));
}

}  // namespace
