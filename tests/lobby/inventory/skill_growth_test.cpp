// Raising the skill of a weapon: what can be used up for it, what that would bring, and what becomes of it.

#include "assets/config/game_config.h"
#include "lobby/inventory/skill_growth/UISkillLevelUpPopups.h"
#include "requests/IOfflineServer.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

// Plays the server for skill requests. The members are static because IOfflineServer::Use takes
// the object over, and the tests still have to set the result and read what was asked.
struct Answers : IOfflineServer {
  static inline std::string asked;
  static inline int32_t result = 0;
  void Proc_ReqSkillLvUpWeapon(int64_t weapon, int32_t type, int64_t material, const Done& done) override {
    // Weapon 10 raised with weapon 11 is logged as "10+1:11 ", and with item 15 as "10+0:15 ".
    asked += fillIn("{0}+{1}:{2} ", weapon, type, material);
    // An accepted request changes the account as the popup expects to find it afterwards. Only
    // weapons are taken away: for an item no WeaponUID matches, so the stack stays in ItemList.
    if (result == 0) {
      std::erase_if(GameInfo::Instance()->WeaponList,
                    [&](auto& owned) { return owned->WeaponUID == material; });
      ++GameInfo::Instance()->GetWeaponData(weapon)->SkillLv;
    }
    // The answer comes within the request itself and after the account has changed, so a test can
    // check the outcome right after the click.
    done(result, nullptr);
  }
};

class SkillGrowth : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    account().GameTable = table;
    account().GameConfig = config;
    account().netFlag = false;
    // Static members outlive a test, so each one starts them afresh.
    Answers::asked.clear();
    Answers::result = 0;
    IOfflineServer::Use(std::make_unique<Answers>());
    // The index is the grade: a weapon of grade 2 costs 200, which the 250 gold below covers.
    config->WeaponSkillLevelupCostByGrade = {0, 100, 200};
    config->WeaponMaxSkillLevel = 3;
    table->Weapons.fill({{.ID = 1, .Grade = 2}, {.ID = 2, .Grade = 2}});
    constexpr int32_t kForWeapons = 12, kForCards = 11;
    // Only item 5 fits a weapon of grade 2: item 6 has the wrong grade and item 7 the wrong
    // SubType.
    table->Items.fill({{.ID = 5, .Type = 0, .SubType = kForWeapons, .Grade = 2, .Value = 1},
                       {.ID = 6, .Type = 0, .SubType = kForWeapons, .Grade = 1, .Value = 1},
                       {.ID = 7, .Type = 0, .SubType = kForCards, .Grade = 2, .Value = 1}});
    // Weapon 10 is the one to raise. Of the others, 11 is a free copy, 12 gets locked, 13 is worn
    // by a character and 14 comes from another table row, so 11 alone may be offered.
    for (const auto& [uid, id] : {std::pair{10, 1}, {11, 1}, {12, 1}, {13, 1}, {14, 2}})
      account().WeaponList.push_back(std::make_shared<WeaponData>(uid, id));
    for (const auto& weapon : account().WeaponList) weapon->SkillLv = 1;
    // Items get the UIDs 15, 16 and 17, clear of the weapons' 10 to 14, so that a UID in the log
    // or in offered() names one thing.
    for (const int32_t id : {5, 6, 7}) account().ItemList.push_back(std::make_shared<ItemData>(10 + id, id));
    account().GetWeaponData(12)->Lock = true;
    account().CharList.emplace_back(std::make_shared<CharData>())->EquipWeaponUID = 13;
    account().UserData->TutorialNum = 11;  // it is over
    account().UserData->SetGoods(eGOODSTYPE::GOLD, 250);
    UIValue::Instance()->SetValue<EParamType::WeaponUID>(10);
  }
  void TearDown() override {
    IOfflineServer::Use(nullptr);
    LobbyTest::TearDown();
  }
  // The popup begins inactive and is opened by ShowUI, so a test can still change WeaponUID before
  // it calls this.
  UIWeaponSkillLevelUpPopup& open() {
    const std::string popup =
        R"({"name": "WeaponSkillLevelUpPopup", "active": false, "components":)"
        R"( [{"class": "Panel"}, {"class": "UIWeaponSkillLevelUpPopup", "Type": "Popup"}]})";
    FManager* lobby = start(AppMgr::eSceneType::Lobby, "LobbyUIManager", popup);
    lobby->ShowUI("WeaponSkillLevelUpPopup", false);
    return *lobby->GetUI<UIWeaponSkillLevelUpPopup>("WeaponSkillLevelUpPopup");
  }
  // Clicks a cell of the material list. The cell is given weapon 11 whatever the index, so it is
  // the index into Materials() that decides: index 1 chooses item 15.
  void choose(UIWeaponSkillLevelUpPopup& popup, int32_t index) {
    auto* cell = create("Cell", panel->object())->add<UIItemListSlot>();
    cell->ParentGO = popup.object();
    cell->UpdateSlot(UIItemListSlot::ePosType::Weapon_SkillLevelUpMatList, index,
                     account().GetWeaponData(11));
    cell->OnClick_Slot();
  }
  static std::vector<int64_t> offered(const UIWeaponSkillLevelUpPopup& popup) {
    std::vector<int64_t> uids;
    for (const MatSkillData& material : popup.Materials()) uids.push_back(GameSupport::UidOf(material));
    return uids;
  }

  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  std::shared_ptr<::GameConfig> config = std::make_shared<::GameConfig>();
};

TEST_F(SkillGrowth, UsesUpFreeCopiesAndItemsOfTheSameGrade) {
  auto& popup = open();
  EXPECT_EQ(offered(popup), (std::vector<int64_t>{11, 15}));
  popup.OnClick_LevelUpBtn();
  EXPECT_EQ(Answers::asked, "") << "nothing is chosen";

  choose(popup, 0);
  // The refused request leaves the copy chosen, so the second click sends the same request again
  // and the log holds it twice.
  Answers::result = 1;
  popup.OnClick_LevelUpBtn();
  Answers::result = 0;
  popup.OnClick_LevelUpBtn();
  EXPECT_EQ(Answers::asked, "10+1:11 10+1:11 ") << "a refusal leaves the choice and the button";
  EXPECT_EQ(offered(popup), (std::vector<int64_t>{15})) << "the copy is gone";
  EXPECT_EQ(popup.Chosen(), nullptr);
}

TEST_F(SkillGrowth, AsksForGoldAndEndsAtTheHighestLevel) {
  auto& popup = open();
  choose(popup, 1);
  // One gold short of the cost of 200 sends nothing, and exactly 200 is enough.
  account().UserData->SetGoods(eGOODSTYPE::GOLD, 199);
  popup.OnClick_LevelUpBtn();
  EXPECT_EQ(Answers::asked, "");
  account().UserData->SetGoods(eGOODSTYPE::GOLD, 200);
  popup.OnClick_LevelUpBtn();
  EXPECT_EQ(Answers::asked, "10+0:15 ") << "an item";
  // 3 is WeaponMaxSkillLevel, so a click on a material no longer chooses it.
  account().GetWeaponData(10)->SkillLv = 3;
  choose(popup, 0);
  EXPECT_EQ(popup.Chosen(), nullptr);
}

TEST_F(SkillGrowth, ClosesWithoutTheWeapon) {
  // No weapon has the UID 99. The popup still opens and then closes by itself, hence the short
  // wait.
  UIValue::Instance()->SetValue<EParamType::WeaponUID>(99);
  auto& popup = open();
  wait(0.1f);
  EXPECT_TRUE(popup.bClose());
}

}  // namespace
