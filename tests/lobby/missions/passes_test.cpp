// The passes with the program's own content.

#include "lobby/missions/passes/UIPassMissionListSlot.h"
#include "lobby/missions/passes/UIPassMissionPopup.h"
#include "lobby/missions/passes/UIPassRewardListSlot.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/screen_links.h"
#include "screens/MessagePopup.h"
#include "state/times.h"
#include "support/tables.h"
#include "support/whole_program.h"

namespace {

// Opens the popup of passes through the link that names a pass and tests buying, expiry and
// claiming. The first two tests begin with beginAtHome and look at the result after a few frames.
// The last goes through the server with goHome, so there the client's and the server's records are
// prepared alike. What was claimed is read from the account's PassSetDataList, where index 0 is
// pass 1 and index 1 is pass 2.
class PassPopup : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  // The pass is given as text, as links have it. The popup must be active after the frames,
  // because the pointer is dereferenced at once.
  UIPassMissionPopup& open(const char* pass) {
    GameSupport::MoveUI("UIPOPUP", "Pass", pass);
    frames(40);
    return *lobby().GetActiveUI<UIPassMissionPopup>("PassMissionPopup");
  }
  static UIPassRewardListSlot& step(UIPassMissionPopup& popup, size_t place) {
    return *popup.kPassRewardList->ListItem()[place].mGameObject->get<UIPassRewardListSlot>();
  }
  // ASSERT in a helper ends only the helper. A test goes on after it, but is marked as failed.
  void closeRewards() {
    ASSERT_TRUE(until([] { return lobby().IsActiveUI("RewardListPopup"); }));
    lobby().GetActiveUI<FComponent>("RewardListPopup")->OnClickClose();
    frames(30);
  }
  static bool holdsRankPass() { return GameSupport::GetUseSPItem(toNumber(ePassSystemType::Rank)); }
};

TEST_F(PassPopup, AsksBeforeTheSpecialPassIsPaid) {
  ASSERT_TRUE(beginAtHome());
  // Rank 4 decides how far the pass can be claimed: after buying it, the paid rewards reach step 4
  // and the free ones step 3.
  account().UserData->Level = 4;
  UIPassMissionPopup& popup = open("2");
  EXPECT_TRUE(step(popup, 0).kSPLocked->activeSelf());
  const int64_t crystals = account().UserData->GetGoods(eGOODSTYPE::CASH);
  // No, a tap beside the question and the close button are three handlers, and each must leave the
  // pass unbought. The crystals are compared after all three.
  for (const auto decline :
       {&UIMessagePopup::OnClickNo, &UIMessagePopup::OnClickBG, &UIMessagePopup::OnClickClose}) {
    popup.OnClick_BuyBtn();
    frames(30);
    ASSERT_TRUE(isAsked());
    (MessagePopup::GetMessagePopup()->*decline)();
    frames(30);
    EXPECT_FALSE(holdsRankPass());
  }
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::CASH), crystals);

  popup.OnClick_BuyBtn();
  frames(30);
  // The price in the question has to be the amount that is taken below, 40.
  EXPECT_EQ(MessagePopup::GetMessagePopup()->kGoodsUnit->kTextLabel->text(), "40");
  MessagePopup::GetMessagePopup()->OnClickYes();
  frames(30);
  EXPECT_TRUE(holdsRankPass());
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::CASH), crystals - 40);
  EXPECT_FALSE(step(popup, 0).kSPLocked->activeSelf());
  EXPECT_FALSE(popup.kPassTypeDataList[1].buyBtn->object()->activeSelf());
  popup.OnClick_AllReceiveBtn();
  closeRewards();
  EXPECT_EQ(account().UserData->PassSetDataList[1]->Pass_NormalReward, 3);
  EXPECT_EQ(account().UserData->PassSetDataList[1]->Pass_SPReward, 4);
  EXPECT_FALSE(popup.kPassTypeDataList[1].allReceiveBtn->enabled());
}

TEST_F(PassPopup, LeavesOutPassesThatAreOver) {
  ASSERT_TRUE(beginAtHome());
  const auto before = account().GameTable;  // the account's records name its rows
  // Works on a copy, so the rows shared with other tests keep their dates.
  const auto table = CopyOf(Rows());
  auto passes = table->PassSets.rows();
  passes[0].EndTime = "2001010100";
  table->PassSets.fill(std::move(passes));
  account().GameTable = table;
  // A text that names no pass leaves the choice to the popup. Pass 1 ended long ago, so it has to
  // pick the one at index 1.
  UIPassMissionPopup& popup = open("no number");
  EXPECT_FALSE(popup.kPassTypeDataList[0].slot->object()->activeSelf());
  EXPECT_TRUE(popup.kPassTypeDataList[1].header->activeSelf()) << "the first that runs";
  EXPECT_FALSE(popup.kPassMissionTab->object()->activeSelf());
}

TEST_F(PassPopup, ClaimsCanBeRepeatedAfterARefusal) {
  ASSERT_TRUE(goHome());
  auto& known = server.world.accounts.at(static_cast<uint64_t>(account().UserData->UUID))->mission_.pass_;
  // A value of 0 stands for a finished mission. It is set on both sides, so that the client offers
  // the claim and the server grants it.
  known.infos_[0].value_ = 0;
  account().PassMissionData[0]->PassMissionValue = 0;
  UIPassMissionPopup& popup = open("1");
  popup.kPassMissionTab->OnClickTab(1);
  auto* mission = popup.kPassMissionList->ListItem()[0].mGameObject->get<UIPassMissionListSlot>();
  ASSERT_TRUE(mission->kGetBtn->object()->activeSelf());
  server.world.troubles.emplace(GlobalC2S::Common::ReqRewardPassMission, Trouble::Refuse);
  mission->OnClick_GetBtn();
  frames(60);
  if (isAsked()) answer();
  EXPECT_EQ(popup.kPassGaugeUnit->kTextLabel->text(), "[FFC857]0[-]/220");
  mission->OnClick_GetBtn();
  // The state changes only when the reply has arrived. The gauge then gains the mission's 10
  // points, which also reach the first step of the pass.
  ASSERT_TRUE(until([] { return account().PassMissionData[0]->PassMissionState != 0; }));
  frames(30);
  EXPECT_EQ(popup.kPassGaugeUnit->kTextLabel->text(), "[FFC857]10[-]/220");

  popup.kPassMissionTab->OnClickTab(0);
  UIPassRewardListSlot& first = step(popup, 0);
  // The first claim is refused and the second merely answered late. Each trouble is spent by its
  // claim, and closeRewards waits for the late answer.
  for (const auto trouble : {Trouble::Refuse, Trouble::Delay}) {
    server.world.troubles.emplace(GlobalC2S::Common::ReqRewardPass, trouble);
    first.kRewardListSlot->OnClick_Slot();
    frames(60);
    if (isAsked()) answer();
  }
  closeRewards();
  EXPECT_TRUE(first.kReward1GetStampSpr->object()->activeSelf());
  EXPECT_EQ(account().UserData->PassSetDataList[0]->Pass_NormalReward, 10);
}

}  // namespace
