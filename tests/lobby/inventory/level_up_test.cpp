// A weapon grows, with the program's own content and a game server beside it: the screen stays usable
// whatever becomes of the request, and nobody leaves before its result is seen.

#include "lobby/inventory/growth/UILevelUpPopups.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"
#include "support/whole_program.h"

namespace {

class Growing : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  void giveSharpeners() {  // as if a mail had brought them
    constexpr uint32_t kSharpener = 10001;
    PktInfoItem::Piece stack;
    stack.itemUID_ = 900;
    stack.tableID_ = kSharpener;
    stack.cnt_ = 20;
    server.world.accounts.begin()->second->items_.infos_.push_back(stack);
    account().ItemList.emplace_back(std::make_shared<ItemData>())->SetPktData(stack);
  }
  static LevelUpPopup* popup() { return lobby().GetActiveUI<LevelUpPopup>("WeaponLevelUpPopup"); }
};

TEST_F(Growing, WaitsForItsResult) {
  ASSERT_TRUE(goHome());
  giveSharpeners();
  const auto weapon = account().WeaponList.front();
  UIValue::Instance()->SetValue<EParamType::WeaponUID>(weapon->WeaponUID);
  lobby().ShowUI("WeaponLevelUpPopup");
  ASSERT_TRUE(until([] { return popup() && popup()->isOpen(); }));
  ASSERT_FALSE(popup()->Growth().List().empty());
  ASSERT_TRUE(popup()->Choose(popup()->Growth().List()[0], true));

  server.world.troubles.emplace(ProductC2S::Common::ReqLvUpWeapon, Trouble::Refuse);
  popup()->OnClick_LevelUpBtn();
  popup()->OnClick_ResetBtn();
  ASSERT_TRUE(until(isAsked));
  answer();
  EXPECT_EQ(popup()->Growth().Count(), 1) << "nothing changes meanwhile, nor by the refusal";

  popup()->OnClick_LevelUpBtn();
  ASSERT_TRUE(until([&] { return weapon->Exp > 0; }));
  popup()->OnClickClose();
  lobby().OnEscape();
  EXPECT_TRUE(popup() && !popup()->bClose());
  ASSERT_TRUE(until([] { return popup()->Growth().Count() == 0; }));
  popup()->OnClickClose();
  EXPECT_TRUE(until([] { return !popup(); }));

  UIValue::Instance()->SetValue<EParamType::WeaponUID>(-5);
  lobby().ShowUI("WeaponLevelUpPopup");
  EXPECT_TRUE(until([] { return !popup(); })) << "nothing to raise";
}

}  // namespace
