// The armory with the program's own content and a game server beside it, which keeps it.

#include "lobby/armory/UIArmoryPopup.h"
#include "lobby/armory/UIWeaponDepotSetPopup.h"
#include "lobby/facility/workshop/UIFacilityWeaponSeletePopup.h"
#include "lobby/inventory/rewards/UIItemReqListPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"
#include "server/accounts.h"
#include "support/whole_program.h"

namespace {

// Opens the places of the armory and hangs weapons in them through its own popups, then checks the
// locks, the price and the attack bonus shown. Weapons and items are given on the server and
// applied to the program's account, so that both sides know them. The helpers expect the armory
// popup to be open already, since they look it up by name and use it without asking.
constexpr int32_t kDew = 10021;  // what opens a place

// The program's count of places and the server's are separate values; a test that presets one
// presets the other too.
class Armory : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static bool isOpen(const char* screen) { return lobby().IsActiveUI(screen); }
  static int32_t places() { return account().WeaponArmoryData->ArmorySlotCnt; }

  // The server's gift reaches the account as any other does.
  uint64_t give(eREWARDTYPE kind, int32_t id, int32_t count = 1) {
    Gift gift(server.world, *server.world.accounts.begin()->second);
    // The uid comes from the server's side and names the same weapon in the program after the
    // product is applied. Tests pass it on to hang.
    const uint64_t uid = gift.Add(kind, id, count);
    account().ApplyProduct(gift.Pack(), false, false);
    return uid;
  }
  UIArmoryPopup& open() {
    lobby().ShowUI("ArmoryPopup");
    frames(5);
    return *lobby().GetActiveUI<UIArmoryPopup>("ArmoryPopup");
  }
  // Places count from 1 and rows from 0, so place 1 is row 0. The slot is looked up at each call
  // instead of being kept.
  static UIArmoryListSlot& place(int32_t number) {
    FList& list = *lobby().GetActiveUI<UIArmoryPopup>("ArmoryPopup")->ArmoryListInstance;
    return *list.ListItem()[static_cast<size_t>(number - 1)].mGameObject->get<UIArmoryListSlot>();
  }
  // Waits for the popup to go as well as to come, so the next step can't meet the old one. A
  // failed assertion leaves this helper only; the test itself runs on.
  void agree() {
    ASSERT_TRUE(until([] { return isOpen("ItemReqListPopup"); }));
    lobby().GetActiveUI<UIItemReqListPopup>("ItemReqListPopup")->OnClick_YesBtn();
    ASSERT_TRUE(until([] { return !isOpen("ItemReqListPopup"); }));
  }
  // Or takes it out again.
  void hang(int32_t number, uint64_t uid) {
    const char* const kChoice = "FacilityWeaponSeletePopup";
    place(number).OnClick_Slot();
    ASSERT_TRUE(until([&] { return isOpen(kChoice); }));
    auto* choice = lobby().GetActiveUI<UIFacilityWeaponSeletePopup>(kChoice);
    choice->SetPick(static_cast<int64_t>(uid));
    choice->OnClick_ChangeBtn();
    ASSERT_TRUE(until([&] { return !isOpen(kChoice); }));
  }
};

TEST_F(Armory, OpensItsPlacesToWhoCollectsWeapons) {
  ASSERT_TRUE(goHome());
  // Leaves one known weapon where the first place asks for two, so that it starts out locked.
  account().WeaponBookList.resize(1);
  open();
  EXPECT_TRUE(place(1).kLockObj->active());
  EXPECT_NE(place(1).kMissingLabel->text().find('1'), std::string::npos) << "of two";
  EXPECT_FALSE(place(1).kOpenObj->active());
  place(1).OnClick_Slot();
  EXPECT_TRUE(isOpen("MessageToastPopup"));

  for (const int32_t weapon : {2, 1002, 1003}) give(eREWARDTYPE::WEAPON, weapon);
  lobby().Renewal("ArmoryPopup");
  EXPECT_TRUE(place(1).kOpenObj->active());
  EXPECT_FALSE(place(2).kOpenObj->active()) << "one after the other";

  give(eREWARDTYPE::ITEM, kDew, 10);
  // Takes the dew out of the program's account and remembers the amount, while the server still
  // has it. The item must exist by then, which is why it is given just before.
  const int32_t dew = std::exchange(account().GetItemData(kDew)->Count, 0);
  place(1).OnClick_Slot();
  agree();
  frames(30);
  EXPECT_EQ(places(), 0) << "nothing to pay with";
  account().GetItemData(kDew)->Count = dew;

  server.world.troubles.emplace(ProductC2S::Common::ReqAddSlotInWpnDepot, Trouble::Refuse);
  // The refusal meets the first try, so the count stays 0; the second goes through and makes it 1.
  for (const int32_t now : {0, 1}) {
    place(1).OnClick_Slot();
    agree();
    frames(30);
    EXPECT_EQ(places(), now);
  }
  EXPECT_FALSE(place(1).kLockObj->active());
  EXPECT_TRUE(place(2).kLockObj->active());
  place(1).OnClick_Slot();
  EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::ArmoryWeaponUID>(), 0);
}

TEST_F(Armory, MakesHeroesStrongerWithWeaponsOfOneSet) {
  constexpr int32_t kOfTheSea = 1;  // in the list of sets
  ASSERT_TRUE(goHome());
  // Both sides get four places, because the server keeps the armory while the screen reads the
  // account.
  server.world.accounts.begin()->second->wnpDepot_.value_.maxCnt_ = 4;
  account().WeaponArmoryData->ArmorySlotCnt = 4;
  UIArmoryPopup& armory = open();
  EXPECT_EQ(armory.kATKLabel->text(), "0.00%");
  EXPECT_FALSE(place(1).kLightObj->active());

  const uint64_t pole = give(eREWARDTYPE::WEAPON, 7002), propeller = give(eREWARDTYPE::WEAPON, 2003);
  hang(1, pole);
  EXPECT_TRUE(place(1).kLightObj->active());
  const std::string one = armory.kATKLabel->text();
  EXPECT_EQ(one, "0.10%");
  hang(2, propeller);
  // The two weapons bring 0.31% and the pair 1.00%. With 0.10% from the pole, 0.21% is left for
  // the propeller.
  EXPECT_EQ(armory.kATKLabel->text(), "1.31%") << "1% for two of a set";

  armory.OnClick_HelpBtn();
  frames(5);
  auto* sets = lobby().GetActiveUI<UIWeaponDepotSetPopup>("WeaponDepotSetPopup");
  ASSERT_TRUE(sets);
  const auto rowOf = [](FList& list, size_t index) { return list.ListItem()[index].mGameObject; };
  // Clicking a set fills the text and the lower list. Two of its weapons hang, so the line for two
  // is coloured and the line for three stays white.
  rowOf(*sets->EquippedWeaponListInstance, kOfTheSea)->get<UIArmorySetEffectSlot>()->OnClick_Slot();
  EXPECT_EQ(sets->kValueText->text(),
            "[7FE0A0]2 together: attack +1.00%[-]\n[FFFFFF]3 together: attack +2.00%[-]\n");
  const auto* gull = rowOf(*sets->ArsenalListInstance, 0)->get<UIArmoryNeedItemSlot>();
  const auto* half = rowOf(*sets->ArsenalListInstance, 1)->get<UIArmoryNeedItemSlot>();
  EXPECT_TRUE(gull->kEmptyObj->active()) << "never seen";
  EXPECT_FALSE(half->kWeaponSlot->IsCovered());
  sets->OnClick_closeBtn();

  hang(1, pole);  // out again
  // The propeller was hung in the second place but is taken out through the first, after the pole
  // has left it.
  hang(1, propeller);
  EXPECT_EQ(armory.kATKLabel->text(), "0.00%");
}

}  // namespace
