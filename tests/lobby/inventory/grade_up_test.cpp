// A weapon that is to be awakened: what stands in the way is told, the first thing first.

#include "lobby/inventory/growth/UIGradeUpPopups.h"

#include "assets/config/game_config.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessageToastPopup.h"
#include "support/lobby_fixture.h"
#include "support/texts.h"

namespace {

// Several weapons are brought in turn before the awakening popup, its button is pressed, and the
// toast that appears is compared with the expected one. The cases share one small config and table
// and differ in weapon row, level, Wake and gold. Several have more than one thing missing, so
// they also fix the order of the checks: possible at all, fully awake, level, a known step, gold,
// materials.
class Awakening : public LobbyTest {};

TEST_F(Awakening, TellsWhatIsMissing) {
  const OpenTexts texts(std::vector<std::pair<int32_t, const char*>>{{100, "gold"},
                                                                     {3002, "no way"},
                                                                     {3003, "materials"},
                                                                     {3012, "level {0}"},
                                                                     {3014, "awake"},
                                                                     {3015, "never"}});
  const auto table = std::make_shared<::GameTable>();
  const auto config = std::make_shared<::GameConfig>();
  account().GameTable = table;
  account().GameConfig = config;
  // These lists are indexed by grade. Grade 2 can reach level 10 and 5 more for each Wake, up to
  // Wake 3; grade 1 has a Wake maximum of 0.
  config->WeaponMaxLevel = {0, 10, 10};
  config->WeaponWakeIncLevel = {0, 0, 5};
  config->WeaponWakeMax = {0, 0, 3};
  config->WeaponGradeSlot = config->WeaponGradeSlotWakeInc = {0, 0, 0};
  table->Weapons.fill({{.ID = 1, .Grade = 1}, {.ID = 2, .Grade = 2, .WakeReqGroup = 5}});
  // Only the step from Wake 0 has a price, 90 gold and two of item 8; -1 marks the unused item
  // places. There is no row for Wake 1, which one of the cases relies on.
  const GameTable::ItemReqList::Param first{.Group = 5,
                                            .Level = 0,
                                            .ItemID1 = 8,
                                            .Count1 = 2,
                                            .ItemID2 = -1,
                                            .ItemID3 = -1,
                                            .ItemID4 = -1,
                                            .Gold = 90};
  table->ItemReqLists.fill({first});
  // Item 8 exists, but the player is never given any, so the materials are always short.
  table->Items.fill({{.ID = 8}});
  start(AppMgr::eSceneType::Lobby, "LobbyUIManager",
        R"({"name": "MessageToastPopup", "components": [{"class": "Panel"},
             {"class": "UIMessageToastPopup", "Type": "Popup", "kPopupGoodsType": "EXCEPT", "kTextLabel": "Text"}],
             "children": [{"name": "Text", "components": [{"class": "Label"}]}]},
           {"name": "WeaponGradeUpPopup", "components": [{"class": "Panel"},
             {"class": "UIWeaponGradeUpPopup", "Type": "Popup", "kMatItemList": ["Material"]}],
             "children": [{"name": "Material", "components": [{"class": "UIItemListSlot"}]}]})");

  struct Case {
    int32_t row, level, wake;
    int64_t gold;
    const char* toast;
  };
  // At Wake 1 the highest level is 10 + 5 = 15, so 14 is told about the level, while 15 gets past
  // that and finds no step. At Wake 0, 89 gold fails by one; with 90 only the materials are left
  // to miss. The 89 case lacks those too, which shows that gold is asked for first.
  const Case cases[] = {{1, 1, 0, 0, "never"},    {2, 20, 3, 0, "awake"}, {2, 14, 1, 90, "level 15"},
                        {2, 15, 1, 90, "no way"}, {2, 10, 0, 89, "gold"}, {2, 10, 0, 90, "materials"}};
  for (const auto& [row, level, wake, gold, toast] : cases) {
    const auto weapon = std::make_shared<WeaponData>(7, row);
    weapon->Level = level;
    weapon->Wake = wake;
    // The list is replaced, so UID 7 means just this case's weapon.
    account().WeaponList = {weapon};
    account().UserData->SetGoods(eGOODSTYPE::GOLD, gold);
    UIValue::Instance()->SetValue<EParamType::WeaponUID>(7);
    LobbyUIManager& lobby = *LobbyUIManager::Instance();
    lobby.ShowUI("WeaponGradeUpPopup");
    lobby.GetActiveUI<UIWeaponGradeUpPopup>("WeaponGradeUpPopup")->OnClick_LevelUpBtn();
    const auto* shown = lobby.GetActiveUI<UIMessageToastPopup>("MessageToastPopup");
    // An absent toast becomes an empty text, which fails the comparison instead of reading through
    // null.
    EXPECT_EQ(shown ? shown->kTextLabel->text() : "", toast);
    // The popup is put away so that the next case opens it with its own weapon.
    lobby.HideUI("WeaponGradeUpPopup", false);
  }
}

}  // namespace
