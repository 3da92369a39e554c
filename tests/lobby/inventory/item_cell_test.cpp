// The cell that shows one thing: how each kind looks, what its place adds, and what a touch does.

#include "lobby/inventory/UIItemListSlot.h"

#include "lobby/inventory/UIStatusUnit.h"
#include "lobby/inventory/rewards/UITradableListSlot.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"
#include "support/texts.h"

namespace {

using Cell = UIItemListSlot;
using enum UIItemListSlot::ePosType;

// Has chosen some of its things.
class Chooser : public Component, public ItemCellHost {
  CLASS(Chooser, Component)
  ItemCellMarks marks;
  // The uid of the last thing touched. Tests set it back to 0 to tell a new touch from an old one.
  int64_t touched = 0;
  // The same marks go to whichever cell asks, so a test sets them before it calls UpdateSlot.
  ItemCellMarks MarksOf(const Cell&) const override { return marks; }
  void OnClick_Item(Cell& cell) override { touched = cell.Thing().uid(); }
};
REGISTER_CLASS(Chooser)

class ItemCells : public LobbyTest {
 protected:
  // The weapon and the card are put into the account, but the gem and the item are not: cells draw
  // them from the pointer they are given, and a count looked up in the account finds none of the
  // item.
  void SetUp() override {
    LobbyTest::SetUp();
    // Cells and status lines take their wording from here by number, with {0} replaced: 211 and
    // level 9 give "Lv.9", 224 and 225 wrap a gain and a loss.
    texts.emplace(std::vector<std::pair<int32_t, const char*>>{{211, "Lv.{0}"},
                                                               {215, "Skill {0}"},
                                                               {216, "No. {0}"},
                                                               {224, "+[{0}]"},
                                                               {225, "-[{0}]"},
                                                               {270, "{0}"},
                                                               {7, "Power"}});
    account().GameTable = table;
    table->Characters.fill({{.ID = 1, .Icon = "1"}});
    table->Weapons.fill({{.ID = 3, .Grade = 3}, {.ID = 4, .Grade = 1}});
    table->Cards.fill({{.ID = 4, .Type = 2, .Grade = 4, .Changeable = 1}});
    table->Gems.fill({{.ID = 5, .Grade = 2}});
    table->Items.fill({{.ID = 6, .Type = 1, .Grade = 1, .Value = 12}});
    weapon = std::make_shared<WeaponData>(70, 3);
    card = std::make_shared<CardData>(80, 4);
    gem = std::make_shared<GemData>(90, 5);
    item = std::make_shared<ItemData>(60, 6);
    // One level for all three, so each of them must read "Lv.9", unlike a bare table row, which
    // reads "Lv.1".
    for (auto* level : {&weapon->Level, &card->Level, &gem->Level}) *level = 9;
    item->Count = 30;
    account().WeaponList = {weapon};
    account().CardList = {card};
    account().UserData->TutorialNum = 11;  // it is over
  }
  // The texts were opened after the base was set up, so they go before it is taken down.
  void TearDown() override {
    texts.reset();
    LobbyTest::TearDown();
  }

  // Builds a cell whose parts are named after the fields that point to them, so a part without a
  // picture or text of its own can still be told by its name in what seen() returns.
  Cell* makeCell() {
    std::string children, fields;
    for (const char* sprite : {"kSelSpr", "kBGSpr", "kFrmGradeSpr", "kLockSpr", "kNewSpr", "kGradeSpr",
                               "kTypeSpr", "kWakeSpr", "kInactiveSpr", "kCardTypeChangeSpr"}) {
      children += fillIn(R"({"name": "{0}", "components": [{"class": "Sprite"}]}, )", sprite);
      fields += fillIn(R"(, "{0}": "{0}")", sprite);
    }
    for (const char* label : {"kCountLabel", "kSortLabel", "kEnchantLvLabel"}) {
      children += fillIn(R"({"name": "{0}", "components": [{"class": "Label"}]}, )", label);
      fields += fillIn(R"(, "{0}": "{0}")", label);
    }
    // Each part before it ends in a comma, so "End" closes the list and keeps the JSON valid. The
    // two other templates are there for the cell to clone.
    openTemplates({R"({"name": "Cell", "components": [{"class": "UIItemListSlot")" + fields +
                       R"(}], "children": [)" + children + R"({"name": "End"}]})",
                   R"({"name": "ItemListSlotGradeEFF"})",
                   R"({"name": "ItemStateUnit", "components": [{"class": "UIItemStateUnit"}]})"});
    return place("Cell")->get<Cell>();
  }
  // Everything that can be seen, in the order of the template.
  static std::string seen(const Cell& cell) {
    std::string all;
    for (const SceneObject* part : cell.object()->children()) {
      // Only the part's own switch counts, so hidden parts are left out while the rest keep the
      // template's order, with clones after them.
      if (!part->activeSelf()) continue;
      const auto* sprite = part->get<Sprite>();
      const auto* label = part->get<Label>();
      // A sprite with a picture gives the picture's name and a label gives its text. Anything else
      // gives its own name, which is how "kLockSpr" gets into the result.
      const std::string what = sprite && !sprite->spriteName().empty() ? sprite->spriteName()
                               : label                                 ? label->text()
                                                                       : part->name;
      if (part->name != "End") all += (all.empty() ? "" : " ") + what;
    }
    return all;
  }

  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  std::optional<OpenTexts> texts;
  Shared<WeaponData> weapon;
  Shared<CardData> card;
  Shared<GemData> gem;
  Shared<ItemData> item;
};

TEST_F(ItemCells, ShowEachKindOfThing) {
  Cell& cell = *makeCell();
  // Each value has its trace in the result: wake 2 gives "itemwake_02", enchant level 3 gives
  // "+3", and the two flags bring the lock and "item_new".
  card->Wake = 2, card->EnchantLv = 3, card->Lock = card->New = true;
  cell.UpdateSlot(Item_Inven, -1, card);
  EXPECT_EQ(
      seen(cell),
      "itembgSlot_weapon_4 itemfrm_weapon_4 kLockSpr item_new itemgrade_S_4 SupporterType_2 itemwake_02 "
      "kCardTypeChangeSpr Lv.9 +3 ItemListSlotGradeEFF(Clone)");
  // The same cell is used again on purpose: the lock, wake, type and cloned effect of the card
  // must all be gone.
  cell.UpdateSlot(Info, -1, gem);
  EXPECT_EQ(seen(cell), "itembgSlot_2 itemfrm_2 itemgrade_S_2 Lv.9") << "nothing of the card is left";
  cell.UpdateSlot(Info, -1, item);
  EXPECT_EQ(seen(cell), "itembgSlot_1 itemfrm_1 30");
  // A count that is passed in wins over the item's own 30.
  cell.UpdateSlot(Info, -1, item, 5);
  EXPECT_EQ(seen(cell), "itembgSlot_1 itemfrm_1 5");
  cell.UpdateSlot(Info, -1, table->FindWeapon(3));
  EXPECT_EQ(seen(cell), "itembgSlot_weapon_3 itemfrm_weapon_3 itemgrade_S_3 Lv.1");
  // A row has no count of its own, so here the cell shows how many the account holds. That is 0,
  // and the cell is greyed.
  cell.UpdateSlot(Facility_Function_Select, 0, table->FindItem(6));
  EXPECT_EQ(seen(cell), "itembgSlot_1 itemfrm_1 kInactiveSpr 0") << "none of it is there";
  // An empty pointer still needs its type to pick the overload. Only the background of an empty
  // slot remains.
  cell.UpdateSlot(Info, -1, Shared<WeaponData>());
  EXPECT_EQ(seen(cell), "itembgSlot_binitem");
}

TEST_F(ItemCells, GetMarksFromTheirScreenAndTheirPlace) {
  Cell& cell = *makeCell();
  auto* chooser = create("Chooser", panel->object())->add<Chooser>();
  // The cell asks the host on this object for its marks, so it must be set before UpdateSlot.
  cell.ParentGO = chooser->object();
  const std::string gradeThree = "itembgSlot_weapon_3 itemfrm_weapon_3 itemgrade_S_3 ";

  chooser->marks = ItemCellMarks::Chosen(true);
  cell.UpdateSlot(Weapon_SeleteList, 0, weapon);
  EXPECT_EQ(seen(cell), "kSelSpr " + gradeThree + "kInactiveSpr Lv.9");
  // Four of the 30 are taken, so the cell shows 26 left and "+4" beside it.
  chooser->marks = ItemCellMarks::Taken(4);
  cell.UpdateSlot(Char_FavorLevelUpMatList, 0, item);
  EXPECT_EQ(seen(cell), "kSelSpr itembgSlot_1 itemfrm_1 kInactiveSpr 26 +4") << "so many are left";
  // Without clearing them, the marks of the item would be drawn on the weapon too.
  chooser->marks = {};
  weapon->SkillLv = 2;
  cell.UpdateSlot(Weapon_LevelUpMatList, 0, weapon);
  EXPECT_EQ(seen(cell), gradeThree + "Lv.9 Skill 2");

  auto& hero = account().CharList.emplace_back(std::make_shared<CharData>());
  hero->Init(1, 1);
  // The hero names the weapon by uid and the weapon is left untouched, so the cell has to be
  // updated again to find out.
  hero->EquipWeaponUID = weapon->WeaponUID;
  cell.UpdateSlot(Info, 0, weapon);
  EXPECT_EQ(seen(cell), gradeThree + "Lv.9 ItemStateUnit(Clone)") << "a hero has it";
  cell.UpdateSlot(EquipWeapon, 0, weapon);
  EXPECT_EQ(seen(cell), gradeThree + "Lv.9") << "there one knows who";
}

TEST_F(ItemCells, AreTouchedAsTheirPlaceSays) {
  FManager* manager = start(AppMgr::eSceneType::Lobby, "FManager",
                            screen("CardInfoPopup", "Popup") + ", " + screen("WeaponInfoPopup", "Popup") +
                                ", " + screen("ItemInfoPopup", "Popup"));
  // This cell has no sprites or labels at all: only its touches matter here, and UpdateSlot has to
  // do without them.
  Cell& cell = *create("Cell")->add<Cell>();
  auto* chooser = create("Chooser")->add<Chooser>();
  cell.ParentGO = chooser->object();

  cell.UpdateSlot(Weapon_SeleteList, 0, weapon);
  cell.OnClick_Slot();
  EXPECT_EQ(chooser->touched, 70);
  // Back to 0, so that the 70 from the first touch can't be taken for a new one.
  chooser->touched = 0;
  cell.OnPressing_Slot();
  EXPECT_TRUE(manager->IsActiveUI("WeaponInfoPopup")) << "held, it tells more";
  // Letting go after a long press arrives as a click too, and the cell has to swallow it.
  cell.OnClick_Slot();
  EXPECT_EQ(chooser->touched, 0) << "letting go chooses nothing";

  // In this place a click goes straight to the card's own popup, with the uid handed over through
  // UIValue.
  cell.UpdateSlot(EquipCard, 0, card);
  cell.OnClick_Slot();
  EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::CardUID>(), 80);
  EXPECT_TRUE(manager->IsActiveUI("CardInfoPopup"));
  cell.UpdateSlot(Char_FavorPanelSelectItem, 0, table->FindItem(6));
  cell.OnClick_Slot();
  // The item is known by its row only, and 12 is the Value of that row.
  EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::ItemTableCount>(), 12);
  EXPECT_TRUE(manager->IsActiveUI("ItemInfoPopup"));
  cell.ParentGO = nullptr;
  cell.UpdateSlot(Weapon_SeleteList, 0, weapon);
  cell.OnClick_Slot();
  // Still 0 since it was reset, so none of the clicks after the long press reached the chooser,
  // not just this last one.
  EXPECT_EQ(chooser->touched, 0) << "a cell of nobody";
}

TEST_F(ItemCells, AreLinesWhereThingsAreTraded) {
  FManager* manager = start(AppMgr::eSceneType::Lobby, "FManager", screen("CardInfoPopup", "Popup"));
  openTemplates({R"({"name": "Line", "components": [{"class": "UITradableListSlot", "kGradeIconSpr": "Grade",
                     "kNameLabel": "Name", "kWeaponCharTex": "Hero", "kCardTypeSpr": "Type"}], "children": [
                     {"name": "Grade", "components": [{"class": "Sprite"}]}, {"name": "Name", "components": [{"class": "Label"}]},
                     {"name": "Hero", "components": [{"class": "Picture"}]}, {"name": "Type", "components": [{"class": "Sprite"}]}]})"});
  auto& line = *place("Line")->get<UITradableListSlot>();
  // Names of the parts that are switched on, each followed by a space, so an empty line gives an
  // empty string.
  const auto shown = [&line] {
    std::string all;
    for (const SceneObject* part : line.object()->children())
      all += part->activeSelf() ? part->name + " " : "";
    return all;
  };
  // Replaces the weapons of SetUp. Character 1 has a row and character 9 has none, which decides
  // whether the hero's picture is shown.
  table->Weapons.fill({{.ID = 3, .CharacterID = 1, .Grade = 3}, {.ID = 4, .CharacterID = 9, .Grade = 1}});
  line.UpdateSlot(table->FindWeapon(3));
  EXPECT_EQ(shown(), "Grade Name Hero ");
  line.UpdateSlot(table->FindWeapon(4));
  EXPECT_EQ(shown(), "Grade Name ") << "nobody's weapon";
  line.UpdateSlot(table->FindCard(4));
  EXPECT_EQ(shown(), "Grade Name Type ");
  EXPECT_EQ(line.kCardTypeSpr->spriteName(), "SupporterType_2");
  // There is no card 99, so the line gets an empty pointer: it hides every part and afterwards has
  // no details to open.
  line.UpdateSlot(table->FindCard(99));
  EXPECT_EQ(shown(), "");
  line.OnClick_DetailInfo();
  EXPECT_FALSE(manager->IsActiveUI("CardInfoPopup"));
  line.UpdateSlot(table->FindCard(4));
  line.OnClick_DetailInfo();
  EXPECT_TRUE(manager->IsActiveUI("CardInfoPopup"));
}

TEST_F(ItemCells, StandBesideLinesThatTellWhatGrowingBrings) {
  auto* line = add<UIStatusUnit>("Line");
  line->kTextLabel = add<Label>("Text"), line->kValueLabel = add<Label>("Value"),
  line->kAddLabel = add<Label>("Add");
  // Value now, value when grown, percent, and the text expected. Equal values show just the
  // number, 1500 to 1620 shows the difference +120, and a percent other than zero takes the place
  // of the difference: "+2.5%" and not "+2".
  const std::tuple<int32_t, int32_t, float, const char*> cases[] = {{1500, 1500, 0.0f, "1,500"},
                                                                    {1500, 1620, 0.0f, "+[1,620 (+120)]"},
                                                                    {1500, 1400, 0.0f, "-[1,400 (-100)]"},
                                                                    {10, 12, 2.5f, "+[12 (+2.5%)]"}};
  for (const auto& [now, grown, percent, text] : cases) {
    line->InitStatusUnit(7, now, grown, percent);
    EXPECT_EQ(line->kAddLabel->text(), text);
  }
  // The label for the gain is optional. Without it the value label still shows what there is now,
  // 1,500, and not the 1,620 to come.
  line->kAddLabel = nullptr;
  line->InitStatusUnit(7, 1500, 1620, 0);
  EXPECT_EQ(line->kTextLabel->text() + " " + line->kValueLabel->text(), "Power 1,500");
}

}  // namespace
