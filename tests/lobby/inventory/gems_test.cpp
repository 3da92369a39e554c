// Gems, with the program's own content and a game server beside it: what is done with them lasts, and a drawn
// option waits for its choice, also after the program has ended.

#include "requests/gems.h"
#include "lobby/inventory/gems/UIGemOptChangePopup.h"
#include "lobby/inventory/gems/UIWeaponGemSeletePopup.h"
#include "lobby/inventory/growth/UILevelUpPopups.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"
#include "support/whole_program.h"

namespace {

// Gems are levelled, placed in a weapon, awakened, given a new option, locked and sold through the
// program and a server beside it. Each step sends a request and waits for the account to change,
// since the later steps build on the earlier answers. Changes made by hand go to the server's
// record first and are then copied to the account, so that both sides agree. A restart in the
// middle shows what the server has really kept.
class Gems : public WholeProgramTest {
 protected:
  Account& onServer() { return *server.world.accounts.begin()->second; }
  template <class Popup = LevelUpPopup>
  static Popup* shown(const char* name) {
    return LobbyUIManager::Instance()->GetActiveUI<Popup>(name);
  }
  template <class Popup>
  Popup* open(const char* name) {
    LobbyUIManager::Instance()->ShowUI(name);
    // Being active isn't enough: the popup also has to be open before it is used. If that never
    // happens the caller gets null.
    return until([&] { return shown<Popup>(name) && shown<Popup>(name)->isOpen(); }) ? shown<Popup>(name)
                                                                                     : nullptr;
  }
  // Ready to awaken, here and on the server.
  void ripen(GemData& gem) {
    for (auto& kept : onServer().gems_.infos_)
      if (kept.gemUID_ == static_cast<uint64_t>(gem.GemUID)) {
        kept.lv_ = 20;
        // The account takes the server's own record, with its new level, so client and server
        // don't differ about whether the gem may awaken.
        gem.SetPktData(kept);
      }
  }
};

TEST_F(Gems, GrowAndStayWhereTheyArePut) {
  ASSERT_TRUE(goHome());
  // One gem is used up as material and two more have to fill the weapon's places, so three are
  // needed.
  ASSERT_GT(account().GemList.size(), 2u);
  const Shared<GemData> gem = account().GemList.front();
  const int64_t uid = gem->GemUID;
  UIValue::Instance()->SetValue<EParamType::GemUID>(uid);
  auto* growth = open<LevelUpPopup>("GemLevelUpPopup");
  ASSERT_TRUE(growth && !growth->Growth().List().empty());
  const int64_t used = growth->Growth().List()[0];
  ASSERT_TRUE(growth->Choose(used, true));
  growth->OnClick_LevelUpBtn();
  ASSERT_TRUE(until([&] { return gem->Exp > 0; }));
  EXPECT_FALSE(account().GetGemData(used));
  // The material must also have left the popup's choice before the popup is closed.
  ASSERT_TRUE(until([&] { return growth->Growth().Count() == 0; }));
  growth->OnClickClose();
  ASSERT_TRUE(until([] { return !shown("GemLevelUpPopup"); }));

  // A weapon with two places.
  constexpr uint32_t kTwoPlaces = 1002;
  auto& kept = onServer().weapons_.infos_.front();
  kept.tableID_ = kTwoPlaces;
  const auto weapon = account().GetWeaponData(static_cast<int64_t>(kept.weaponUID_));
  // The weapon's kind is changed on the server first and copied from there, as for the gems.
  weapon->SetPktData(kept);
  UIValue::Instance()->SetValue<EParamType::WeaponUID>(weapon->WeaponUID);
  auto* places = open<UIWeaponGemSeletePopup>("WeaponGemSeletePopup");
  ASSERT_TRUE(places);
  // This only fills the places on the screen; the change button sends them.
  places->OnClick_GemAutoEpuipBtn();
  EXPECT_EQ(weapon->SlotGemUID[0], 0) << "the weapon changes with the answer";
  places->OnClick_ChangeBtn();
  ASSERT_TRUE(until([] { return !shown<UIWeaponGemSeletePopup>("WeaponGemSeletePopup"); }));
  // This is a copy, kept to be compared with the weapon after the restart.
  const auto gems = weapon->SlotGemUID;
  EXPECT_TRUE(gems[0] != 0 && gems[1] != 0);

  ripen(*gem);
  Send_ReqWakeGem(uid, {});
  ASSERT_TRUE(until([&] { return gem->Wake == 1; }));
  // Awakening starts the level again from 1 and gives the first random option.
  EXPECT_EQ(gem->Level, 1);
  EXPECT_NE(gem->RandOptID[0], 0);
  auto* options = open<UIGemOptChangePopup>("GemOptChangePopup");
  ASSERT_TRUE(options);
  options->OnClick_OptBtn(0);
  options->OnClick_LevelUpBtn();
  // TempOptIndex names the option a draw is waiting for: 0 is the first, and -1 means that none
  // waits.
  ASSERT_TRUE(until([&] { return gem->TempOptIndex == 0; }));
  const std::pair drawn(gem->TempOptID, gem->TempOptValue);

  ASSERT_TRUE(restart());
  EXPECT_EQ(account().GetWeaponData(static_cast<int64_t>(kept.weaponUID_))->SlotGemUID, gems);
  // The account is loaded anew by the restart, so the gem has to be fetched again; the earlier
  // pointer would still show the old object.
  const Shared<GemData> again = account().GetGemData(uid);
  ASSERT_TRUE(again);
  EXPECT_EQ(std::pair(again->TempOptID, again->TempOptValue), drawn);
  UIValue::Instance()->SetValue<EParamType::GemUID>(uid);
  options = open<UIGemOptChangePopup>("GemOptChangePopup");
  ASSERT_TRUE(options);
  // This accepts the drawn option, which then moves from the temporary fields into place 0.
  options->OnClick_NextSeletBtn();
  ASSERT_TRUE(until([&] { return again->TempOptIndex == -1; }));
  EXPECT_EQ(std::pair(again->RandOptID[0], again->RandOptValue[0]), drawn);
}

TEST_F(Gems, AreSoldUnlessTheyAreLocked) {
  ASSERT_TRUE(goHome());
  const int64_t uid = account().GemList.front()->GemUID;
  const int64_t gold = account().UserData->GetGoods(eGOODSTYPE::GOLD);
  Send_ReqSetLockGemList({uid}, {true}, {});
  ASSERT_TRUE(until([&] { return account().GetGemData(uid)->Lock; }));
  // The request goes out although the gem is locked, so it is the server's refusal that is tested.
  Send_ReqSellGemList({uid}, {});
  ASSERT_TRUE(until(isAsked)) << "the server refuses";
  answer();
  EXPECT_TRUE(account().GetGemData(uid));
  Send_ReqSetLockGemList({uid}, {false}, {});
  ASSERT_TRUE(until([&] { return !account().GetGemData(uid)->Lock; }));
  Send_ReqSellGemList({uid}, {});
  ASSERT_TRUE(until([&] { return !account().GetGemData(uid); }));
  // The refused sale must have paid nothing: the gold is compared with the amount from before both
  // tries and is up by one price.
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::GOLD), gold + 200);
}

}  // namespace
