// The player's profile, achievements and new ranks, with the program's own content.

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/input/BaseCustomInput.h"
#include "engine/asset/assets.h"
#include "engine/input/input.h"
#include "engine/ui/font.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/missions/profile/UIUserIconSeletePopup.h"
#include "lobby/missions/profile/UIUserInfoPopup.h"
#include "lobby/missions/profile/UIUserRankUpPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NoticePopup.h"
#include "screens/UIInputFieldPopup.h"
#include "screens/UIValue.h"
#include "server/accounts.h"
#include "support/tables.h"
#include "support/whole_program.h"

namespace {

// Tests the profile popup, its achievements and the popup for a new rank. Screens take their
// arguments from UIValue, so a page or rank is stored before ShowUI. Tests that begin with goHome
// go through the server and wait for replies with until, while those with beginAtHome expect
// results at once or after some frames. Where achievements are tested with a server, both records
// and a small table are replaced first, so that the numbers are known.
class Profile : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  // Takes the first account, which is the player's as long as the server knows no other. One has
  // to exist, so call it after goHome.
  Account& onServer() { return *server.world.accounts.begin()->second; }

  // Waits for the screen and some frames more. What it returns has to be checked, as the wait may
  // have run out.
  template <class Screen>
  Screen* shown(const char* name) {
    until([name] { return lobby().IsActiveUI(name); });
    frames(30);
    return lobby().GetActiveUI<Screen>(name);
  }
  UIUserInfoPopup* open(int32_t page) {
    UIValue::Instance()->SetValue<EParamType::UserInfoPopup>(page);
    lobby().ShowUI("UserInfoPopup");
    return shown<UIUserInfoPopup>("UserInfoPopup");
  }
  // Confirms the text but doesn't expect the field to close, because a refused text leaves it open
  // for another try.
  void write(const char* text) {
    auto* field = shown<UIInputFieldPopup>("InputFieldPopup");
    ASSERT_TRUE(field);
    field->kInputField->set(text);
    field->OnClickOKBtn();
    frames(30);
  }
  // Names each visible row by the amount of its reward, read from the label after its first
  // character. Rows that are switched off are skipped, since the list keeps them for later use.
  static std::vector<int32_t> listed(const UIUserInfoPopup& profile) {
    std::vector<int32_t> gauges;  // by the reward, which is another one for each
    for (const CListViewItem& row : profile.AchievementListInstance->ListItem())
      if (row.mGameObject->activeSelf())
        gauges.push_back(
            std::stoi(row.mGameObject->get<UIAchievementListSlot>()->kRewardCountLabel->text().substr(1)));
    return gauges;
  }
  // Presses and releases the key that is mapped to Select, with a frame for each, so that the
  // input sees both changes.
  void tapAnywhere() {
    const int32_t key =
        AppMgr::Instance()->CustomInput->GetKeyMapping(BaseCustomInput::eKeyKind::Select)->GetPCKey();
    for (const bool down : {true, false}) {
      inputSource::key(key, down);
      frames(1);
    }
  }
};

TEST_F(Profile, IsChangedForGood) {
  constexpr int32_t kOwned = 11, kNotYet = 5;
  ASSERT_TRUE(goHome());
  GiveMark(onServer(), kOwned);
  UIUserInfoPopup* profile = open(0);
  ASSERT_TRUE(profile);
  profile->OnClick_NameEditBtn();
  // Makes a font without Hebrew letters the standard one, so the name can't be drawn and is
  // refused. The field stays open, and the next write uses it again.
  Font::setStandard(assets::loadBuiltIn<Font>("ENG"));
  write("חנה");  // all others would see boxes
  EXPECT_TRUE(lobby().IsActiveUI("InputFieldPopup"));
  // Has to be undone before the next name, as the standard font is shared by the whole program.
  Font::setStandard(nullptr);
  write("Ann");
  EXPECT_EQ(profile->kNameLabel->text(), "Ann");
  profile->OnClick_WordEditBtn();
  // Colour marks are kept as they were typed, in the label and in the record.
  write("[FF0000]Good night");
  EXPECT_EQ(profile->kWordLabel->text(), "[FF0000]Good night");

  profile->OnClick_IconEditBtn();
  auto* icons = shown<UIUserIconSeletePopup>("UserIconSeletePopup");
  ASSERT_TRUE(icons);
  icons->SetSeleteID(kNotYet);
  EXPECT_FALSE(icons->kChangeBtn->enabled());
  EXPECT_NE(icons->kConceptDescLabel->text(), "") << "how to get it can be read";
  // The handler is called although its button is disabled, and must not take the mark. The popup
  // stays open for the choice of an owned one.
  icons->OnClick_ChangeBtn();
  icons->SetSeleteID(kOwned);
  icons->OnClick_ChangeBtn();
  EXPECT_TRUE(until([] { return !lobby().IsActiveUI("UserIconSeletePopup"); }));

  // Begins again, so what is read below must have outlived the screens that changed it.
  ASSERT_TRUE(restart());
  const UserData& user = *account().UserData;
  EXPECT_EQ(user.NickName, "Ann");
  EXPECT_EQ(user.UserWord, "[FF0000]Good night");
  EXPECT_EQ(user.UserMarkID, kOwned);
}

TEST_F(Profile, ShowsTheMainHeroAndGivesTheStageBack) {
  server.world.rank = 20;  // has some heroes
  ASSERT_TRUE(goHome());
  // The stage and the popup want a hero's CUID, which belongs to the account, and not the ID in
  // the table.
  const auto heroOf = [](int32_t tableId) { return account().GetCharDataByTableID(tableId)->CUID; };
  auto& stage = *RenderTargetChar::Instance();
  stage.object()->setActive(true);
  // Hero 2 stands on the stage before the popup opens. The popup borrows the stage for the main
  // hero, 1, then for 3, and has to put 2 back when it closes.
  stage.InitRenderTargetChar(2, heroOf(2));
  UIUserInfoPopup* profile = open(1);
  ASSERT_TRUE(profile);
  EXPECT_EQ(stage.RenderPlayerTableID(), 1);
  profile->SeleteMainChar(heroOf(3));
  EXPECT_TRUE(until([&] { return stage.RenderPlayerTableID() == 3; }));
  profile->OnClickClose();
  EXPECT_EQ(stage.RenderPlayerTableID(), 2);
}

TEST_F(Profile, ShowsTheTeamOfCards) {
  ASSERT_TRUE(beginAtHome());
  UIUserInfoPopup* profile = open(0);
  EXPECT_TRUE(profile->kCardTeamNoneObj->activeSelf());
  // Changed behind the popup's back, so Renewal is needed to show it.
  account().UserData->CardFormationID = 1;
  profile->Renewal();
  EXPECT_FALSE(profile->kCardTeamNoneObj->activeSelf());
  EXPECT_EQ(profile->kCardTeamSlot->kCardTeamNameLabel->text(), "The way home");
}

TEST_F(Profile, AchievementsAreTakenAlsoAfterARefusal) {
  constexpr int32_t kScore = 9;
  ASSERT_TRUE(goHome());
  const auto table = CopyOf(*account().GameTable);
  // Each group has a single step that needs 10 and pays 5 points. The amounts of crystals differ,
  // so listed can tell the rows apart and a sum shows which were taken.
  const auto row = [](int32_t group, int32_t kind, int32_t cash) {
    return GameTable::Achieve::Param{.GroupID = group,
                                     .GroupOrder = 1,
                                     .AchieveKind = kind,
                                     .AchieveType = "AM_Test",
                                     .AchieveValue = 10,
                                     .RewardGoods = toNumber(eGOODSTYPE::CASH),
                                     .RewardValue = cash,
                                     .RewardAchievePoint = 5};
  };
  table->Achieves.fill({row(1, 0, 1), row(2, 0, 2), row(3, 0, 3), row(4, 0, 4), row(kScore, 3, 90)});
  account().GameTable = table;
  const auto config = std::make_shared<GameConfig>(*account().GameConfig);
  config->AchieveContributionGroupID = kScore;
  account().GameConfig = config;
  auto& known = onServer().achieves_.infos_;
  known.assign(5, {});
  // Group 1 has 10 of 10, group 2 has 12, group 3 has 4. Group 4 stands at step 2 of a single one,
  // so it is finished. The last entry is kScore, which counts the points.
  const uint32_t progress[] = {10, 12, 4, 0, 0};
  for (size_t i = 0; i < known.size(); ++i) {
    known[i].groupID_ = static_cast<uint32_t>(i == 4 ? kScore : static_cast<int32_t>(i) + 1);
    known[i].condiVal_ = progress[i];
    known[i].nowStep_ = i == 3 ? 2 : 1;
  }
  // Gives the client the same progress, because claims are checked on both sides.
  account().SetPktAchieves(onServer().achieves_);

  UIUserInfoPopup* profile = open(1);
  ASSERT_TRUE(profile);
  // Groups 2 and 1 can be claimed, and the one with more progress comes first. Group 3 is still
  // under way.
  EXPECT_EQ(listed(*profile), (std::vector<int32_t>{2, 1, 3, 4}))
      << "rewards that wait first, finished ones last";
  const int64_t before = account().UserData->GetGoods(eGOODSTYPE::CASH);
  const auto gained = [before] { return account().UserData->GetGoods(eGOODSTYPE::CASH) - before; };

  server.world.troubles.emplace(GlobalC2S::Common::ReqRewardTakeAchieve, Trouble::Refuse);
  profile->OnClick_GetBtn(2);
  frames(60);
  if (isAsked()) answer();
  EXPECT_EQ(gained(), 0);
  EXPECT_FALSE(lobby().IsActiveUI("RewardListPopup"));
  profile->OnClick_GetBtn(3);  // isn't reached
  // The only claim of the three that counts. Group 3 has 4 of 10 and group 1 comes while a request
  // is open, so the gain is 2 and not 3.
  profile->OnClick_GetBtn(2);
  profile->OnClick_GetBtn(1);  // the other one is on its way
  EXPECT_TRUE(until([&] { return gained() == 2; }));
  shown<FComponent>("RewardListPopup")->OnClickClose();
  // Group 2 is finished now and sinks below group 3. Its 5 points aren't enough for kScore, which
  // needs 10, so that tab shows no notice yet.
  EXPECT_EQ(listed(*profile), (std::vector<int32_t>{1, 3, 2, 4}));
  EXPECT_FALSE(profile->AchievementTabNoticeList[3]->object()->activeSelf());

  // Takes group 1, which adds 1 crystal to the 2 and brings the points to 5 + 5 = 10. The score's
  // reward isn't part of this claim and needs another one: 3 + 90 = 93.
  profile->OnClick_AllGetBtn();
  EXPECT_TRUE(until([&] { return gained() == 3; }));
  EXPECT_TRUE(profile->AchievementTabNoticeList[3]->object()->activeSelf())
      << "the points of both are enough";
  profile->OnClick_AllGetBtn();
  EXPECT_TRUE(until([&] { return gained() == 93; }));
  EXPECT_TRUE(profile->kDisAllGet->activeSelf());
}

TEST_F(Profile, WithoutAServerAllRewardsAreTakenAtOnce) {
  ASSERT_TRUE(beginAtHome());
  account().UserData->Level = 5;
  const int64_t before = account().UserData->GetGoods(eGOODSTYPE::CASH);
  UIUserInfoPopup* profile = open(1);
  ASSERT_TRUE(profile);
  int32_t due = 0;
  // Added up before the claim, because taking a reward moves the record on to the next step and
  // its TableData with it.
  for (const int32_t group : {1, 2}) due += account().GetAchieveData(group)->TableData->RewardValue;
  profile->OnClick_AllGetBtn();
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::CASH), before + due);
  // Each group has moved on by exactly one step.
  for (const int32_t group : {1, 2}) EXPECT_EQ(account().GetAchieveData(group)->GroupOrder, 2);
}

TEST_F(Profile, ANewRankTellsWhatItOpensUnlessItIsTappedAway) {
  ASSERT_TRUE(beginAtHome());
  // The rank is read when the popup opens. The pointer stays good after closing, and the test uses
  // it again for the last rank.
  const auto reach = [](int32_t rank) {
    UIValue::Instance()->SetValue<EParamType::UserLevel>(rank);
    lobby().ShowUI("UserRankUpPopup");
    return lobby().GetActiveUI<UIUserRankUpPopup>("UserRankUpPopup");
  };
  UIUserRankUpPopup* popup = reach(2);
  ASSERT_TRUE(popup);
  EXPECT_NE(popup->kDesceLabel->text().find("rank [7FE0A0]2[-]!"), std::string::npos);
  EXPECT_TRUE(popup->kGoodsUnit_Now->object()->activeSelf());
  EXPECT_TRUE(until([] { return lobby().IsActiveUI("NoticePopup"); }));
  EXPECT_EQ(NoticePopup::GetNoticePopup()->kTextLabel->text(), "You can build something new: Study");
  EXPECT_EQ(NoticePopup::GetNoticePopup()->kIconSpr->spriteName(), "ico_Skill");
  popup->OnClick_NextBtn();
  EXPECT_FALSE(lobby().IsActiveUI("UserRankUpPopup"));
  // Takes the first notice away, so that one seen at the end could only come from the second rank.
  lobby().HideUI("NoticePopup", false);

  // There is one row for each step between ranks, so the last rank is one more than their number:
  // 9 rows would lead to rank 10.
  ASSERT_TRUE(reach(static_cast<int32_t>(account().GameTable->RankUPRewards.size()) + 1));
  EXPECT_FALSE(popup->kNextObj->activeSelf()) << "the last rank";
  frames(2);
  // The first tap only skips to the end of the presentation and shows the button. The second one
  // closes the popup.
  tapAnywhere();
  EXPECT_TRUE(popup->knextBtn->object()->activeSelf()) << "the presentation is over";
  tapAnywhere();
  EXPECT_FALSE(lobby().IsActiveUI("UserRankUpPopup"));
  // Leaves enough time for a late notice, which must not come after the popup was tapped away.
  frames(120);
  EXPECT_FALSE(lobby().IsActiveUI("NoticePopup"));
}

}  // namespace
