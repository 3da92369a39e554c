// What the player buys, wishes for and begins, while the line to the server is slow or breaks: it happens
// once, and whoever comes back can go on.

#include "battle/hud/GameUIManager.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/stages/UIStageDetailPopup.h"
#include "lobby/store/BuyPopup.h"
#include "lobby/store/StoreBuyPopup.h"
#include "lobby/store/UIStorePanel.h"
#include "lobby/store/gacha/UIGachaPanel.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "screens/UIValue.h"
#include "server/accounts.h"
#include "support/whole_program.h"

namespace {

// Each helper takes the way through the screens that a player would take, up to the button that
// sends the request.
class LostAnswers : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }

  template <class Screen>
  Screen& shown(const char* name) {
    EXPECT_TRUE(until([name] { return lobby().IsActiveUI(name); })) << name;
    frames(30);
    return *lobby().GetActiveUI<Screen>(name);
  }
  void buyWhetstone() {
    // The row in the store, not the item: the test counts the stones by the item's own number,
    // 10001.
    constexpr int32_t kWhetstone = 1401;
    lobby().SetPanelType(ePANELTYPE::STORE);
    shown<UIStorePanel>("StorePanel")
        .OnClickSlot(*account().GameClientTable->FindStoreDisplayGoods(
            [](const auto& row) { return row.StoreID == kWhetstone; }));
    pressTwice(shown<UIStoreBuyPopup>("StoreBuyPopup"), &UIStoreBuyPopup::OnClick_BuyBtn);
  }
  void wish() {
    // The tab is chosen on the board before the panel is shown.
    UIValue::Instance()->SetValue<EParamType::GachaTab>("GOLD");
    lobby().SetPanelType(ePANELTYPE::GACHA);
    shown<UIGachaPanel>("GachaPanel").OnClick_GachaBtnUnit(0);
    pressTwice(shown<UIBuyPopup>("BuyPopup"), &UIBuyPopup::OnClick_BuyBtn);
  }
  void startStage() {
    UIValue::Instance()->SetValue<EParamType::StageID>(1);
    lobby().ShowUI("StageDetailPopup");
    pressTwice(shown<UIStageDetailPopup>("StageDetailPopup"), &UIStageDetailPopup::OnClick_StartBtn);
  }
  template <class Screen>
  void pressTwice(Screen& screen, void (Screen::*button)()) {
    (screen.*button)();
    // The second press comes while the first request may still be under way, and must not send
    // another one.
    frames(10);
    (screen.*button)();
  }
  // After a cut the player gets a message, answers it and has to start again up to the home
  // screen. The server runs on meanwhile and keeps its accounts.
  void comeBack() {
    ASSERT_TRUE(until(isAsked));
    answer();
    ASSERT_TRUE(start() && until(isHome));
    frames(60);
  }
};

TEST_F(LostAnswers, LetThePlayerGoOn) {
  constexpr int32_t kWhetstone = 10001;
  ASSERT_TRUE(goHome());
  Account& onServer = *server.world.accounts.begin()->second;
  // Reads the server's gold at each call. The client's own figure is compared with it separately.
  const auto gold = [&onServer] { return static_cast<int64_t>(Goods(onServer, eGOODSTYPE::GOLD)); };
  const auto stones = [] { return account().GetItemIDCount(kWhetstone); };
  for (const Trouble trouble : {Trouble::Cut, Trouble::Delay}) {
    SCOPED_TRACE(trouble == Trouble::Cut ? "cut" : "delay");
    // A planned trouble meets one request and is then used up, so buying again after the return
    // succeeds.
    const auto plan = [&](RmiId request) { server.world.troubles.emplace(request, trouble); };
    const int64_t goldBefore = gold();
    const int32_t stonesBefore = stones();
    plan(LobbyC2S::Common::ReqStorePurchase);
    buyWhetstone();
    if (trouble == Trouble::Cut) {
      comeBack();
      // The cut purchase must have brought nothing, otherwise the second one would make it two.
      EXPECT_EQ(stones(), stonesBefore);
      buyWhetstone();
    }
    ASSERT_TRUE(until([&] { return stones() > stonesBefore; }));
    // Gives a second purchase, if one was sent by mistake, time to arrive before anything is
    // counted.
    frames(120);
    EXPECT_EQ(stones(), stonesBefore + 1);
    EXPECT_EQ(gold(), goldBefore - 300);
    EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::GOLD), gold());

    // A wish travels as the same kind of request as a purchase. It costs 1000, so with the 300 for
    // the whetstone the round takes 1300.
    plan(LobbyC2S::Common::ReqStorePurchase);
    // The list serves as the sign that the wish came true, so what earlier purchases or the return
    // left in it has to go first.
    account().RewardList.clear();
    wish();
    if (trouble == Trouble::Cut) {
      comeBack();
      account().RewardList.clear();
      wish();
    }
    ASSERT_TRUE(until([] { return !account().RewardList.empty(); }));
    EXPECT_EQ(gold(), goldBefore - 1300);
    // Skips the presentation and hides the popups, so that the next round starts from a free
    // lobby.
    DirectorUIManager::Instance()->SkipGacha();
    frames(300);
    lobby().HideAll(FComponent::TYPE::Popup, false);
    frames(30);
  }

  const auto tickets = [&onServer] { return Goods(onServer, eGOODSTYPE::AP); };
  const uint64_t before = tickets();
  server.world.troubles.emplace(GlobalC2S::Common::ReqStageStart, Trouble::Cut);
  startStage();
  comeBack();
  server.world.troubles.emplace(GlobalC2S::Common::ReqStageStart, Trouble::Delay);
  startStage();
  EXPECT_TRUE(until([] { return GameUIManager::Instance() != nullptr; }));
  // The button was pressed four times over two tries, but the ticket is paid once.
  EXPECT_EQ(tickets(), before - static_cast<uint64_t>(Rows().FindStage(1)->Ticket));
  // A trouble left over would mean that its request was never sent and the test had proved nothing
  // about it.
  EXPECT_TRUE(server.world.troubles.empty());
}

}  // namespace
