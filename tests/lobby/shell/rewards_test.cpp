// What rewards are called, how they look in lists, and what a touch on one opens.

#include "rules/rewards.h"

#include "lobby/shell/reward_popups.h"
#include "lobby/shell/reward_slots.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"
#include "support/texts.h"

namespace {

using enum eREWARDTYPE;

// The table rows differ just enough to tell the cases apart. Character 1 has a name and is owned,
// character 2 is neither named nor owned, and each costume belongs to one of them. A test that
// needs another row should add it here without giving the existing ones new grades or types, since
// those numbers appear in the expected sprite names.
class Rewards : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    // The expected names can be put together from these patterns: item 5 with a value of 3 gives
    // "x3" through 213, and 220 joins that to the name as "Name x3".
    texts.emplace(std::vector<std::pair<int32_t, const char*>>{{211, "Lv.{0}"},
                                                               {213, "x{0}"},
                                                               {220, "{0} {1}"},
                                                               {240, "Gold"},
                                                               {241, "Cash"},
                                                               {270, "{0}"},
                                                               {1307, "A package"},
                                                               {9001, "Name"}});
    // The account shares this table, so the rows filled in below reach the code under test without
    // assigning it again.
    account().GameTable = table;
    table->Characters.fill({{.ID = 1, .Name = 9001, .InitCostume = 11}, {.ID = 2, .InitCostume = 21}});
    table->Costumes.fill(
        {{.ID = 11, .CharacterID = 1, .Grade = 2}, {.ID = 21, .CharacterID = 2, .Grade = 2}});
    table->Weapons.fill({{.ID = 3, .Name = 9001, .Grade = 3}});
    table->Cards.fill({{.ID = 4, .Type = 2, .Grade = 4}});
    // The four items take different ways when touched: 5 and 8 open the plain item popup, 6 opens
    // the package popup because of its subtype, and 7 opens nothing.
    table->Items.fill({{.ID = 5, .Name = 9001, .Type = 0, .Grade = 1, .SellPrice = 9},
                       {.ID = 6, .Type = 1, .SubType = 5, .SellPrice = 9},
                       {.ID = 7, .Type = 2},
                       {.ID = 8, .Type = 1, .SubType = 2, .SellPrice = 9}});
    table->BadgeOpts.fill({{.OptionID = 9, .Name = 9001}});
    table->LobbyThemes.fill({{.ID = 10}});
    // Owning character 1 and costume 11 is what makes their slots read "inactive" later, while
    // character 2 stays selectable because it is missing here.
    auto& hero = account().CharList.emplace_back(std::make_shared<CharData>());
    hero->Init(1, 1);
    account().CostumeList = {11};
  }
  void TearDown() override {
    texts.reset();
    LobbyTest::TearDown();
  }
  // No unique id is set here; the popup test writes its own into the returned value.
  static RewardData reward(eREWARDTYPE type, int32_t index, int32_t value = 1) {
    return {toNumber(type), index, value};
  }

  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  // Being optional lets the texts start in SetUp and end in TearDown before the base is torn down,
  // instead of living as long as the fixture object.
  std::optional<OpenTexts> texts;
};

TEST_F(Rewards, HaveNames) {
  // Gold puts the amount before the name and cash puts it after. Ids without a row, such as item
  // 99 or badge 0, must give an empty name, and so must the gacha reward.
  const std::pair<RewardData, const char*> cases[] = {
      {reward(GOODS, 0, 500), "500 Gold"}, {reward(GOODS, 1, 500), "Cash x500"},
      {reward(ITEM, 5, 3), "Name x3"},     {reward(ITEM, 99, 3), ""},
      {reward(WEAPON, 3), "Name"},         {reward(CHAR, 1), "Name"},
      {reward(BADGE, 9), "Name"},          {reward(BADGE, 0), ""},
      {reward(PACKAGE, 0), "A package"},   {reward(GACHA, 1), ""}};
  for (const auto& [data, name] : cases)
    EXPECT_EQ(GameSupport::GetProductName(data), name) << data.Type << " " << data.Index;
}

TEST_F(Rewards, LookTheSameInEveryList) {
  // Frame and Back start with a sprite called "own", so a reward type that leaves them alone can
  // be told from one that sets them. The buff case expects exactly "own own ", with the other
  // sprites hidden and no count.
  openTemplates({R"({"name": "Slot", "children": [
      {"name": "Frame", "components": [{"class": "Sprite", "spriteName": "own"}]},
      {"name": "Grade", "components": [{"class": "Sprite"}]},
      {"name": "Type", "components": [{"class": "Sprite"}]},
      {"name": "Back", "components": [{"class": "Sprite", "spriteName": "own"}]},
      {"name": "Count", "components": [{"class": "Label"}]},
      {"name": "Icon", "components": [{"class": "Picture"}]},
      {"name": "IconSprite", "components": [{"class": "Sprite"}]},
      {"name": "Inactive", "components": [{"class": "Sprite"}]}]})"});
  SceneObject& object = *place("Slot");
  const auto sprite = [&object](const char* name) { return object.child(name)->get<Sprite>(); };
  const GameSupport::RewardSlot slot = {.kFrmGradeSpr = sprite("Frame"),
                                        .kGradeSpr = sprite("Grade"),
                                        .kTypeSpr = sprite("Type"),
                                        .kBGSpr = sprite("Back"),
                                        .kCountLabel = object.child("Count")->get<Label>(),
                                        .kIconTex = object.child("Icon")->get<Picture>(),
                                        .kIconSpr = sprite("IconSprite"),
                                        .kInactiveSpr = sprite("Inactive")};
  // Flattens the slot into one string: each visible sprite's name and a space, then the count,
  // then "inactive". The background is read before the grade, so weapon 3 gives frame, background,
  // grade and "Lv.1" in that order. Hidden sprites are skipped, but the count is read whether its
  // label is visible or not.
  const auto seen = [&] {
    std::string all;
    for (const Sprite* s : {slot.kFrmGradeSpr, slot.kBGSpr, slot.kGradeSpr, slot.kTypeSpr, slot.kIconSpr})
      if (s->object()->activeSelf()) all += s->spriteName() + " ";
    all += slot.kCountLabel->text();
    if (slot.kInactiveSpr->object()->activeSelf()) all += "inactive";
    return all;
  };
  // The rows run in this order on one and the same slot, so anything left over from the row before
  // shows up as a failure. "Goods_Gold" has to be gone when the character follows, and "Lv.1" when
  // the costume follows the card. Weapon grade 3 appears in three sprite names, and the card adds
  // its type as "SupporterType_2".
  const std::pair<RewardData, const char*> cases[] = {
      {reward(BUFF, 1), "own own "},
      {reward(GOODS, 0, 500), "goodsfrm_1 goodsbgSlot_1 Goods_Gold 500"},
      {reward(CHAR, 1), "goodsfrm_1 itembgSlot_weapon_4 inactive"},
      {reward(CHAR, 2), "goodsfrm_1 itembgSlot_weapon_4 "},
      {reward(WEAPON, 3), "itemfrm_weapon_3 itembgSlot_weapon_3 itemgrade_S_3 Lv.1"},
      {reward(CARD, 4), "itemfrm_weapon_4 itembgSlot_weapon_4 itemgrade_S_4 SupporterType_2 Lv.1"},
      {reward(COSTUME, 11), "goodsfrm_1 itembgSlot_2 inactive"},
      {reward(COSTUME, 21), "goodsfrm_1 itembgSlot_2 inactive"},  // for a character that the player lacks
      {reward(ITEM, 5, 3), "itemfrm_1 itembgSlot_1 3"},
      {reward(BADGE, 9), "goodsfrm_1 goodsbgSlot_1 Lv.0"},
      {reward(LOBBYTHEME, 10), "goodsfrm_1 goodsbgSlot_1 "}};
  for (const auto& [data, look] : cases) {
    GameSupport::UpdateSlotByRewardData(data, slot);
    EXPECT_EQ(seen(), look) << data.Type << " " << data.Index;
  }
  GameSupport::UpdateSlotByRewardData(reward(WEAPON, 3), {});  // a slot may lack anything
}

TEST_F(Rewards, OpenWhatTellsMoreOfThem) {
  const char* const names[] = {"WeaponInfoPopup", "ItemInfoPopup", "ItemPackageInfoPopup"};
  std::string screens;
  for (const char* name : names) screens += (screens.empty() ? "" : ", ") + screen(name, "Popup");
  FManager* manager = start(AppMgr::eSceneType::Lobby, "FManager", screens);
  account().WeaponList = {std::make_shared<WeaponData>(70, 3)};
  account().ItemList = {std::make_shared<ItemData>(71, 5)};

  // The owned column is for OpenRewardDataInfoPopup, which looks for the unique id first and falls
  // back on the table id. The listed column is for OpenRewardTableDataInfoPopup, which goes by the
  // table id alone. An empty string means that no popup may open.
  struct Case {
    eREWARDTYPE type;
    int64_t uid;
    int32_t index;
    const char* owned;  // popup, and the unique and table ids that it is to show
    const char* listed;
  };
  // The player owns weapon 70 and item 71, so these give "70 0" and "71 0": a unique id and no
  // table id. Weapon 77 is not owned and falls back to row 3 as "-1 3"; with index 99 there is no
  // row either, and nothing opens.
  const Case cases[] = {{WEAPON, 70, 3, "WeaponInfoPopup 70 0", "WeaponInfoPopup -1 3"},
                        {WEAPON, 77, 3, "WeaponInfoPopup -1 3", "WeaponInfoPopup -1 3"},  // sold since
                        {WEAPON, 77, 99, "", ""},
                        {ITEM, 71, 5, "ItemInfoPopup 71 0", "ItemInfoPopup -1 5"},
                        {ITEM, 0, 6, "ItemPackageInfoPopup -1 6", "ItemPackageInfoPopup -1 6"},
                        {ITEM, 0, 7, "", ""},
                        {ITEM, 0, 8, "ItemInfoPopup -1 8", "ItemInfoPopup -1 8"}};
  // Clears the board and hides the three popups first, so that only what this call did is read
  // back. An open popup has to come with a unique id on the board, -1 for a mere table row, while
  // a missing table id reads as 0.
  const auto opened = [&](auto&& open, const Case& c) {
    UIValue::Instance()->ClearParameter();
    for (const char* name : names) manager->GetUI(name)->SetUIActive(false, false);
    RewardData data = reward(c.type, c.index);
    data.UID = c.uid;
    open(data);
    UIValue& board = *UIValue::Instance();
    std::string seen;
    for (const char* name : names)
      if (manager->IsActiveUI(name))
        seen += c.type == WEAPON ? fillIn("{0} {1} {2}", name, *board.GetValue<EParamType::WeaponUID>(),
                                          board.GetValue<EParamType::WeaponTableID>().value_or(0))
                                 : fillIn("{0} {1} {2}", name, *board.GetValue<EParamType::ItemUID>(),
                                          board.GetValue<EParamType::ItemTableID>().value_or(0));
    return seen;
  };
  for (const Case& c : cases) {
    EXPECT_EQ(opened(GameSupport::OpenRewardDataInfoPopup, c), c.owned) << c.uid << " " << c.index;
    EXPECT_EQ(opened(GameSupport::OpenRewardTableDataInfoPopup, c), c.listed) << c.uid << " " << c.index;
  }
}

}  // namespace
