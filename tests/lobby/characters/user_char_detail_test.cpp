// Other players' characters: whose they are, and what isn't told about opponents.

#include "assets/config/game_config.h"
#include "lobby/characters/pickers/UIUserCharDetailPopup.h"
#include "lobby/characters/pickers/UIUserCharListSlot.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

// Opens the popup for another player's character on hand-made teams and checks what it reveals for
// each kind of owner. SetUp puts a team on the account for the match opponent, the arena ranker
// and the tower friend, alike except for rank and character id. open() writes the kind of owner,
// the place and the friend's character id to the UIValue board before it shows the popup, so the
// board must be right first. The tests then read the popup's own widgets.
class UserCharDetail : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    const auto table = std::make_shared<::GameTable>();
    table->Characters.fill({{.ID = 1}, {.ID = 2}});
    // Passive 12 hangs on 11 through ParentsID and carries a condition with CondValue 1. The skill
    // test meets it with a card whose row has Type 1, so these numbers and the card row below
    // belong together.
    table->CharacterSkillPassives.fill(
        {{.ID = 11, .CharacterID = 1, .Type = 2, .ParentsID = -1},
         {.ID = 12, .CharacterID = 1, .Type = 4, .ParentsID = 11, .CondType = 1, .CondValue = 1},
         {.ID = 1301, .CharacterID = 1, .Type = 3, .ParentsID = -1}});
    table->Cards.fill({{.ID = 1, .Type = 1}});
    table->Weapons.fill({{.ID = 1, .Grade = 1}, {.ID = 2}});
    table->Gems.fill({{.ID = 1, .MainType = 1, .SubType = 1}, {.ID = 2, .MainType = 1, .SubType = 2}});
    const auto config = std::make_shared<::GameConfig>();
    // Entry 1 of both lists gives one place. A weapon of Grade 1 has one for its grade and one
    // more for each awakening, so the three that the gem test expects are 1 + 2 x 1.
    config->WeaponGradeSlot = {0, 1};
    config->WeaponGradeSlotWakeInc = {0, 1};
    account().GameTable = table;
    account().GameConfig = config;
    account().MatchTeam = team(0);
    account().ArenaRankerDetialData = team(1);
    account().TowerFriendTeamData = {team(5)};
    // The popup starts inactive and has its widgets bound by child name or by path, such as
    // Rank/First. Skill1 alone has On and Off sprites, so a skill's condition can be read from the
    // first slot only.
    start(AppMgr::eSceneType::Lobby, "LobbyUIManager",
          R"({"name": "UserCharDetailPopup", "active": false, "components": [{"class": "Panel"},
               {"class": "UIUserCharDetailPopup", "Type": "Popup", "kRank": "Rank", "kIcon_1Spr": "Rank/First", "kGem_Tooltip": "Tip", "kGemStatusUnit_01": "Tip/Second",
                "kSkillList": ["Skill1", "Skill2", "Skill3", "Skill4"],
                "kGemList": [{"kButton": "Gem1"}, {"kButton": "Gem2"}, {"kButton": "Gem3"}]}],
              "children": [{"name": "Skill1", "components": [{"class": "UISkillListSlot", "kOpenOnList": ["On"], "kOpenOffList": ["Off"]}],
                  "children": [{"name": "On", "components": [{"class": "Sprite"}]}, {"name": "Off", "components": [{"class": "Sprite"}]}]},
                {"name": "Skill2", "components": [{"class": "UISkillListSlot"}]}, {"name": "Skill3", "components": [{"class": "UISkillListSlot"}]},
                {"name": "Skill4", "components": [{"class": "UISkillListSlot"}]}, {"name": "Rank", "children": [{"name": "First", "components": [{"class": "Sprite"}]}]},
                {"name": "Tip", "children": [{"name": "Second", "components": [{"class": "UIStatusUnit"}]}]},
                {"name": "Gem1", "components": [{"class": "UIButton"}]}, {"name": "Gem2", "components": [{"class": "UIButton"}]}, {"name": "Gem3", "components": [{"class": "UIButton"}]}]})");
  }
  // Place 0 stays null and the single member stands at 1, the default place of open(). The
  // character id is 90 + rank, so team(5) gets 95, the id open() asks for as the tower friend's.
  // Two gems for three places leave the last one empty.
  static Shared<TeamData> team(int32_t rank) {
    const auto made = std::make_shared<TeamData>();
    made->Rank = rank;
    made->charlist = {nullptr, std::make_shared<TeamCharData>()};
    TeamCharData& member = *made->charlist[1];
    member.CharData = std::make_shared<CharData>();
    member.CharData->Init(90 + rank, 1);
    member.MainWeaponData = std::make_shared<WeaponData>(1, 1);
    member.MainGemList = {std::make_shared<GemData>(1, 1), std::make_shared<GemData>(2, 2)};
    return made;
  }
  UIUserCharDetailPopup& open(eRankUserType kind, int32_t place = 1) {
    UIValue& board = *UIValue::Instance();
    board.SetValue<EParamType::RankUserType>(toNumber(kind));
    board.SetValue<EParamType::ArenaTeamCharSlot>(place);
    board.SetValue<EParamType::ArenaTowerFriendCUID>(95);
    // A test may open the popup several times, so it is hidden first and then shown again with the
    // new values on the board.
    LobbyUIManager::Instance()->HideUI("UserCharDetailPopup", false);
    LobbyUIManager::Instance()->ShowUI("UserCharDetailPopup", false);
    return *LobbyUIManager::Instance()->GetUI<UIUserCharDetailPopup>("UserCharDetailPopup");
  }
  // Reads each button's own active flag, so the count doesn't depend on whether the parents are
  // shown.
  static size_t gems(const UIUserCharDetailPopup& popup) {
    return static_cast<size_t>(std::ranges::count_if(
        popup.kGemList, [](const auto& place) { return place.kButton->object()->activeSelf(); }));
  }
};

TEST_F(UserCharDetail, ShowsRanksOfThoseWhoHaveOne) {
  EXPECT_FALSE(open(eRankUserType::ARENA_ENEMY).kRank->activeSelf());
  UIUserCharDetailPopup& popup = open(eRankUserType::ARENA);
  EXPECT_TRUE(popup.kRank->activeSelf());
  EXPECT_TRUE(popup.kIcon_1Spr->object()->activeSelf());
  // The friend's team has Rank 5, so the rank is hidden because of the kind of owner and not
  // because a number is missing.
  EXPECT_FALSE(open(eRankUserType::ARENATOWER_FRIEND).kRank->activeSelf());
  EXPECT_FALSE(open(eRankUserType::TIMEATTACK).kRank->activeSelf()) << "nobody is there";
}

TEST_F(UserCharDetail, MeasuresSkillsByTheCardsOfTheirOwner) {
  TeamCharData& member = *account().ArenaRankerDetialData->charlist[1];
  CharData& hero = *member.CharData;
  hero.PassvieList = {std::make_shared<PassiveData>(11, 1), std::make_shared<PassiveData>(1301, 1)};
  hero.EquipSkill = {11, 0, 0, 1301};
  // Gives the owner these cards, opens the popup anew and tells whether the first skill's
  // condition shows as met. On and Off must differ each time, or the answer would mean nothing.
  const auto isMet = [&](const SharedList<CardData>& cards) {
    member.CardList = cards;
    const UISkillListSlot& skill = *open(eRankUserType::ARENA).kSkillList[0];
    EXPECT_NE(skill.kOpenOnList[0]->object()->activeSelf(), skill.kOpenOffList[0]->object()->activeSelf());
    return skill.kOpenOnList[0]->object()->activeSelf();
  };
  EXPECT_FALSE(isMet({nullptr, nullptr, nullptr}));
  // The fitting card stands between two empty places, so null entries have to be passed over and
  // not end the search.
  EXPECT_TRUE(isMet({nullptr, std::make_shared<CardData>(1, 1), nullptr}));
  EXPECT_TRUE(open(eRankUserType::ARENA).kSkillList[3]->IsLocked()) << "its ultimate isn't for others to see";
}

TEST_F(UserCharDetail, KeepsGemsOfOpponentsSecret) {
  EXPECT_EQ(gems(open(eRankUserType::ARENA)), 3u) << "one for the grade, one for each awakening";
  EXPECT_EQ(gems(open(eRankUserType::ARENATOWER_FRIEND)), 3u);
  // The opponent wears the same weapon and gems as the other two, so zero comes from secrecy
  // alone. A friendly match, set on the board below, lifts it.
  EXPECT_EQ(gems(open(eRankUserType::ARENA_ENEMY)), 0u);
  UIValue::Instance()->SetValue<EParamType::IsFriendPVP>(true);
  UIUserCharDetailPopup& popup = open(eRankUserType::ARENA_ENEMY);
  EXPECT_EQ(gems(popup), 3u);

  // Gem 1 has the same MainType and SubType, so one line tells both. Gem 2 has 1 and 2 and needs
  // the second line.
  popup.OnClick_GemChangeBtn(0);
  EXPECT_TRUE(popup.kGem_Tooltip->activeSelf());
  EXPECT_FALSE(popup.kGemStatusUnit_01->object()->activeSelf()) << "both its stats are one";
  popup.OnClick_GemChangeBtn(1);
  EXPECT_TRUE(popup.kGemStatusUnit_01->object()->activeSelf());
  popup.OnClick_GemChangeBtn(2);
  popup.Renewal();
  EXPECT_TRUE(popup.kGem_Tooltip->activeSelf()) << "an empty place changes nothing, nor does drawing anew";
  popup.OnClick_HideToolTip();
  EXPECT_FALSE(popup.kGem_Tooltip->activeSelf());
}

}  // namespace
