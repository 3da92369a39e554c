// Badges are raised, chosen for a team, and told about.

#include "economy/badges.h"
#include "assets/config/game_config.h"
#include "lobby/inventory/badges/UIBadgeSelectPopup.h"
#include "lobby/inventory/badges/UIBadgeTooltipPopup.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"
#include "support/texts.h"

namespace {

using enum eContentsPosKind;

// A small account with hand-made badges, options and rates is used to check three things: the
// figures behind a badge's growth, the choice of a badge for one place in a team, and the text of
// its options. The selection popup takes its place, team and badge from the shared UIValue board,
// so the board is filled before the popup is made or initialised again. The expected numbers
// follow from the config and table rows written in SetUp.
class Badges : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    // The index is how many badges share the main option: two of them add a tenth, three add a
    // quarter.
    config->BadgeSetAddRate = {0, 0, 0.1f, 0.25f};
    config->BadgeLvUpCostByLv = {5, 6, 7};
    config->BadgeLvCnt = 3;
    // A percentage comes out as (option value + badge level) * IncEffectValue / 10 in the results
    // below.
    table->BadgeOpts.fill({{.OptionID = 1, .Desc = 11, .IncEffectValue = 5},
                           {.OptionID = 2, .Desc = 12, .IncEffectValue = 50}});
    account().GameConfig = config;
    account().GameTable = table;
  }
  // The account's list owns the badge through a shared pointer, so the returned reference stays
  // good when more are added. Without a team the badge is free to be chosen.
  static BadgeData& add(int64_t uid, int32_t mainOption, int32_t level, eContentsPosKind team = NONE_,
                        int32_t place = 0) {
    auto& badge = *account().BadgeList.emplace_back(std::make_shared<BadgeData>());
    badge.BadgeUID = uid;
    // The middle option is left at 0, which makes it an empty one; the first is the main option.
    badge.OptID = {mainOption, 0, 2};
    badge.OptVal = {4, 4, 5};
    badge.Level = level;
    badge.PosKind = toNumber(team);
    badge.PosSlotNum = place;
    return badge;
  }
  std::shared_ptr<::GameConfig> config = std::make_shared<::GameConfig>();
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
};

TEST_F(Badges, GrowByStepsThatEndWithTheLastLevel) {
  const auto& option = *Rows().FindBadgeOpt(1);
  // Value 4 at level 3 with a step of 5: (4 + 3) * 5 / 10 = 3.5.
  EXPECT_FLOAT_EQ(economy::BadgeOptionPercent(option, 4, 3), 3.5f);
  EXPECT_EQ(economy::BadgeRaisePrice(Rows(), 1).Gold, 6);
  // The cost list has three entries, so level 3 lies past its end and takes the last price, 7,
  // where level 1 takes entry 1.
  EXPECT_EQ(economy::BadgeRaisePrice(Rows(), 3).Gold, 7);
}

TEST_F(Badges, AreOfferedForOnePlace) {
  add(1, 2, 0);
  add(2, 1, 1);
  add(3, 1, 2);
  add(4, 1, 5, ARENA, 0);
  add(5, 2, 0, ARENA, 1);
  add(6, 1, 9, ARENA_TOWER, 1);
  UIValue& board = *UIValue::Instance();
  // The board counts places from 1 and PosSlotNum from 0, so 2 means the place that badge 5 holds.
  board.SetValue<EParamType::BadgeSlotIndex>(2);
  board.SetValue<EParamType::BadgeUID>(5);
  board.SetValue<EParamType::BadgeType>(ARENA);
  openTemplates(
      {R"({"name": "BadgeSelectPopup", "components": [{"class": "UIBadgeSelectPopup", "Type": "Popup", "kChangeBtnLabel": "Change"}],
                     "children": [{"name": "Change", "components": [{"class": "Label"}]}]})"});
  const OpenTexts texts(std::vector<std::pair<int32_t, const char*>>{{13, "put in"}, {14, "take out"}});
  auto* popup = place("BadgeSelectPopup")->get<UIBadgeSelectPopup>();
  EXPECT_EQ(popup->SelectBadgeUID(), 5);
  // The selected badge already sits in this very place, so the button offers to remove it.
  EXPECT_EQ(popup->kChangeBtnLabel->text(), "take out");

  // Those in other places can't be chosen.
  for (const int64_t other : {4, 6}) popup->OnClick_BadgeSlot(other);
  EXPECT_EQ(popup->SelectBadgeUID(), 5);

  // Another badge was looked at from here, and raised: it isn't in the place for that.
  board.SetValue<EParamType::BadgeUID>(2);
  popup->InitComponent();
  popup->Renewal(true);
  EXPECT_EQ(popup->SelectBadgeUID(), 2);
  EXPECT_EQ(popup->kChangeBtnLabel->text(), "put in");

  // An empty place: the first one by main option and level.
  board.SetValue<EParamType::BadgeSlotIndex>(3);
  board.SetValue<EParamType::BadgeUID>(0);
  popup->InitComponent();
  // Badges 2 and 3 come before 1 by their lower main option, and 3 beats 2 by its higher level.
  // Badges 4 and 6 have higher levels still, but are taken elsewhere.
  EXPECT_EQ(popup->SelectBadgeUID(), 3);
}

TEST_F(Badges, ThatShareTheMainOptionRaiseIt) {
  const OpenTexts texts(std::vector<std::pair<int32_t, const char*>>{{11, "Attack {0}"},
                                                                     {12, "Life {0}"},
                                                                     {224, "{0}"},
                                                                     {274, "{0:0.#}%"},
                                                                     {1494, "{0}"},
                                                                     {1495, "<{0}>"},
                                                                     {1496, "{0:0.##}%"},
                                                                     {220, "{0} {1}"}});
  const BadgeData& badge = add(1, 1, 4);
  // Each case is option index, number of sharing badges and text. The main option is (4 + 4) * 5 /
  // 10 = 4%; two badges add 4 * 0.1 = 0.4, three add 4 * 0.25 = 1, and eight stay at the last
  // rate. The bonus belongs to the main option alone: the third is plainly (5 + 4) * 50 / 10 =
  // 45%.
  const std::tuple<size_t, int32_t, const char*> cases[] = {{0, 2, "<Attack 4% (+0.4%)>"},
                                                            {0, 3, "<Attack 4% (+1%)>"},
                                                            {0, 8, "<Attack 4% (+1%)>"},
                                                            {1, 2, ""},
                                                            {2, 2, "Life 45%"}};
  for (const auto& [option, count, text] : cases)
    EXPECT_EQ(UIBadgeTooltipPopup::GetBadgeOptDesc(badge, option, 1, count), text) << option << " " << count;
}

}  // namespace
