// Who is offered for which purpose, and what happens with the one who was chosen.

#include "lobby/characters/pickers/UICharSeletePopup.h"
#include "lobby/characters/pickers/UIUserCharListSlot.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/IOfflineServer.h"
#include "rules/lobby_places.h"
#include "rules/type_chart.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

// Waits for a character, as the panel of a facility does.
class WaitingScreen : public FComponent, public CharacterTaker {
  CLASS(WaitingScreen, FComponent)
  void TakeCharacter(const Shared<CharData>& character) override { taken = character->CUID; }
  // Stays 0 until somebody is handed over, which can't be mistaken for a hero, as their uids begin
  // at 10.
  int64_t taken = 0;
};
REGISTER_CLASS(WaitingScreen)

struct Answers : IOfflineServer {
  std::vector<int64_t> started;
  // Notes the uid and then refuses, so a test can see that a start was asked for without a battle
  // beginning.
  void Proc_ReqStageStart(int32_t, int64_t charuid, bool, const Done& done) override {
    started.push_back(charuid);
    done(1, nullptr);
  }
  // Refuses as well, which is what keeps a skill from being taken out in the quest test.
  void Proc_CharSkillUpdate(int64_t, const Ids&, const Done& done) override { done(1, nullptr); }
};

class Pickers : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    account().GameTable = table;
    table->Characters.fill({{.ID = 1}, {.ID = 2}, {.ID = 3}, {.ID = 4}});
    // Read these by column: hero 10 has level 5, grade 1 and no tries, hero 20 has 9, 3 and 0,
    // hero 30 has 1, 2 and 2, hero 40 has 9, 1 and 1. Heroes 20 and 40 share a level on purpose,
    // to show how equal ones are ordered.
    const int32_t levels[] = {5, 9, 1, 9}, grades[] = {1, 3, 2, 1}, tries[] = {0, 0, 2, 1};
    for (int32_t i = 0; i < 4; ++i) {
      auto& hero = account().CharList.emplace_back(std::make_shared<CharData>());
      hero->Init((i + 1) * 10, i + 1);
      hero->Level = levels[i];
      hero->Grade = grades[i];
      hero->SecretQuestCount = tries[i];
    }
    // The main character is the third hero and the arena team holds the second one in its middle
    // place, so the two rules for whom to choose first give different answers.
    account().UserData->MainCharUID = 30;
    account().TeamcharList = {0, 20, 0};
    start(AppMgr::eSceneType::Lobby, "LobbyUIManager",
          R"({"name": "CharSeletePopup", "active": false,
              "components": [{"class": "Panel", "depth": 400}, {"class": "UICharSeletePopup", "Type": "Popup"}]},
             {"name": "ItemInfoPopup", "active": false,
              "components": [{"class": "Panel", "depth": 500}, {"class": "WaitingScreen", "Type": "Popup"}]})");
  }
  void TearDown() override {
    IOfflineServer::Use(nullptr);
    LobbyTest::TearDown();
  }
  static UIValue& board() { return *UIValue::Instance(); }

  // Sets the purpose first, then hides and shows the popup, so that the list is built again even
  // if the picker was already open.
  UICharSeletePopup& open(eCharSelectFlag purpose) {
    board().SetValue<EParamType::CharSeletePopupType>(toNumber(purpose));
    LobbyUIManager::Instance()->HideUI("CharSeletePopup", false);
    LobbyUIManager::Instance()->ShowUI("CharSeletePopup", false);
    return *LobbyUIManager::Instance()->GetUI<UICharSeletePopup>("CharSeletePopup");
  }
  // Their ids in order, the chosen one in brackets.
  static std::string listed(const UICharSeletePopup& picker) {
    std::string text;
    for (int32_t i = 0; i < std::ssize(picker.Characters()); ++i)
      text += fillIn(i == picker.SeleteIndex() ? "[{0}]" : "{0}",
                     picker.Characters()[static_cast<size_t>(i)]->TableID);
    return text;
  }
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
};

TEST_F(Pickers, OfferWhoSuitsThePurpose) {
  // Place 1 of the team belongs to hero 2, who is therefore the chosen one for the arena.
  board().SetValue<EParamType::ArenaTeamCharSlot>(1);
  // For the grade item this is the limit: grades below 3 are offered, so hero 2 with grade 3 is
  // left out.
  board().SetValue<EParamType::GradeUpValue>(3);
  EXPECT_EQ(listed(open(eCharSelectFlag::STAGE)), "[3]124") << "the main character first";
  EXPECT_EQ(listed(open(eCharSelectFlag::ARENA)), "31[2]4") << "who stands there already";
  EXPECT_EQ(listed(open(eCharSelectFlag::USE_CHAR_GRADE_UP_ITEM)), "[1]34");
  EXPECT_EQ(listed(open(eCharSelectFlag::SECRET_QUEST)), "12[3]4") << "the first with a try left";
  EXPECT_EQ(listed(open(eCharSelectFlag::FACILITY)), "") << "there is no such facility";
  // This is a place in the list, counted from 0, and not an id: place 2 of 3, 1, 2, 4 is hero 2.
  LobbyUIManager::Instance()->JoinCharSeleteIndex = 2;
  EXPECT_EQ(listed(open(eCharSelectFlag::STAGE)), "31[2]4") << "back from a look at a character";
}

TEST_F(Pickers, SortOnceTheyAreAskedTo) {
  UICharSeletePopup& picker = open(eCharSelectFlag::STAGE);
  // Levels 1, 5, 9, 9 give 3, 1, 2, 4, which happens to be the order with the main character
  // first.
  picker.OnClick_SortBtn();
  EXPECT_EQ(listed(picker), "[3]124") << "by level";
  // Turned round, the levels go 9, 9, 5, 1. Hero 2 stays before 4, because the sort keeps equal
  // ones in their old order and doesn't simply reverse the list.
  picker.OnClick_OrdrtBtn();
  EXPECT_EQ(listed(picker), "[2]413") << "equal ones stay as they were";
  // Two more presses pass over another key and reach the order in which the heroes were met, still
  // turned round.
  picker.OnClick_SortBtn();
  picker.OnClick_SortBtn();
  EXPECT_EQ(listed(picker), "[4]321") << "the last one met";
  // Opening again for a stage goes back to the main character first, though key and direction are
  // remembered. The quest list uses them at once and chooses 4, the first there with a try left.
  EXPECT_EQ(listed(open(eCharSelectFlag::STAGE)), "[3]124") << "the key waits for its button";
  EXPECT_EQ(listed(open(eCharSelectFlag::SECRET_QUEST)), "[4]321") << "quests are always sorted";
}

TEST_F(Pickers, GiveTheChosenOneToWhoAsked) {
  board().SetValue<EParamType::GradeUpValue>(3);
  UICharSeletePopup& picker = open(eCharSelectFlag::USE_CHAR_GRADE_UP_ITEM);
  // The list is 1, 3, 4 for this limit, so place 1 is the hero with uid 30.
  picker.SetSeleteIndex(1);
  picker.OnClick_SeleteBtn();
  // ItemInfoPopup isn't open yet, so there is nobody to take the hero and the picker stays.
  EXPECT_FALSE(picker.bClose()) << "nobody waits";
  LobbyUIManager::Instance()->ShowUI("ItemInfoPopup", false);
  open(eCharSelectFlag::USE_CHAR_GRADE_UP_ITEM);
  // The picker's own depth is 400 and the waiting popup has 500. It must rise above that to be
  // seen, and it falls back to 400 when it closes.
  EXPECT_GT(picker.GetPanelDepth(), 500) << "over the popup of the thing";
  picker.SetSeleteIndex(1);
  picker.OnClick_SeleteBtn();
  EXPECT_EQ(LobbyUIManager::Instance()->GetUI<WaitingScreen>("ItemInfoPopup")->taken, 30);
  // Closing takes effect with the next frame.
  frame();
  EXPECT_FALSE(picker.object()->activeSelf());
  EXPECT_EQ(picker.GetPanelDepth(), 400);
}

TEST_F(Pickers, StartAQuestOnlyIfItCanBegin) {
  IOfflineServer::Use(std::make_unique<Answers>());
  auto& server = static_cast<Answers&>(IOfflineServer::Instance());
  table->Stages.fill({{.ID = 1101, .Ticket = 5}, {.ID = 1102}});
  table->SecretQuestLevels.fill({{.GroupID = 1101, .No = 1}, {.GroupID = 1101, .No = 2}});
  // Exactly the 5 that the stage costs, and with free item slots, so that the missing quest option
  // alone holds back the first start.
  account().UserData->SetGoods(eGOODSTYPE::AP, 5);
  account().UserData->ItemSlotCnt = 10;
  board().SetValue<EParamType::StageID>(1101);
  UICharSeletePopup& picker = open(eCharSelectFlag::SECRET_QUEST);
  picker.OnClick_StartBtn();
  EXPECT_TRUE(server.started.empty()) << "nobody knows its level, and energy would be lost";
  const auto option =
      account().ServerData->SecretQuestOptionList.emplace_back(std::make_shared<SecretQuestOptionData>());
  // Group 1101 with level 2 matches the second row filled in above, so the quest's level is now
  // known.
  option->GroupId = 1101;
  option->LevelId = 2;
  picker.OnClick_StartBtn();
  // Hero 30 is the first with a try left, and therefore the one chosen without a press on the
  // list.
  EXPECT_EQ(server.started, std::vector<int64_t>{30});

  auto& skills = account().GetCharData(30)->EquipSkill;
  // A skill in the fourth place has to be taken out before the quest starts. The server refuses
  // that, so no second start may be sent and the skill must remain.
  skills.back() = 7;
  picker.OnClick_StartBtn();
  EXPECT_EQ(server.started.size(), 1u) << "the fourth skill couldn't be taken out";
  EXPECT_EQ(skills.back(), 7);
}

TEST_F(Pickers, LeadFromSmallCells) {
  openTemplates(
      {R"({"name": "Cell", "components": [{"class": "Widget"}, {"class": "UIUserCharListSlot", "kArenaSlotPosLabel": "Place",
                     "kSlotSpr": "Number", "kBGSpr": "Own", "kBgFriednSpr": "Lent"}],
                     "children": [{"name": "Place", "components": [{"class": "Label"}]}, {"name": "Number", "components": [{"class": "Sprite"}]},
                       {"name": "Own", "components": [{"class": "Sprite"}]}, {"name": "Lent", "components": [{"class": "Sprite"}]}]})"});
  auto* cell = place("Cell")->get<UIUserCharListSlot>();
  ASSERT_TRUE(cell);
  const auto isShown = [](const Component* widget) { return widget->object()->activeSelf(); };
  // An opponent's cell with nobody in it: pressing it must not open the picker.
  cell->UpdateArenaEnemyDetial(0, nullptr);
  cell->OnClick_Slot();
  EXPECT_FALSE(isShown(cell->kArenaSlotPosLabel));
  EXPECT_FALSE(LobbyUIManager::Instance()->IsActiveUI("CharSeletePopup"));

  // Place 2 of the player's own team is empty too, but here a press opens the picker and leaves
  // the place on the board for it.
  cell->UpdateArenaTeamSlot(2, nullptr, true, false);
  EXPECT_TRUE(isShown(cell->kArenaSlotPosLabel));
  cell->OnClick_Slot();
  EXPECT_TRUE(LobbyUIManager::Instance()->IsActiveUI("CharSeletePopup"));
  EXPECT_EQ(board().GetValue<EParamType::ArenaTeamCharSlot>(), 2);

  // This hero is never added to CharList, so the account doesn't know the uid 99.
  const auto stranger = std::make_shared<CharData>();
  stranger->Init(99, 1);
  for (const auto& [flag, isLent] :
       {std::pair{eCharSelectFlag::ARENA, false}, {eCharSelectFlag::ARENATOWER, true}}) {
    // The same stranger is drawn as lent in the arena tower and as the player's own in the arena,
    // so the flag must be set before the update.
    cell->CharSelectFlag = flag;
    cell->UpdateArenaTeamSlot(0, stranger, true, false);
    EXPECT_EQ(isShown(cell->kBgFriednSpr), isLent);
    EXPECT_EQ(isShown(cell->kBGSpr), !isLent);
  }
}

TEST_F(Pickers, ChangePlacesInTheLobby) {
  using namespace GameSupport;
  using Places = std::vector<int64_t>;
  // Hero 30 already stands in the last place, so the two change over. Whoever comes from outside
  // simply fills the place, and whoever moves to an empty one leaves a 0 behind.
  EXPECT_EQ(WithCharacterAt({10, 20, 30}, 1, 30), (Places{10, 30, 20}));
  EXPECT_EQ(WithCharacterAt({10, 0, 30}, 1, 40), (Places{10, 40, 30}));
  EXPECT_EQ(WithCharacterAt({10, 0, 30}, 1, 30), (Places{10, 30, 0}));
  // The place becomes 0 and the list keeps its length, so the others don't move up.
  EXPECT_EQ(WithoutCharacterAt({10, 20, 30}, 2), (Places{10, 20, 0}));
}

TEST_F(Pickers, KnowWhoHasTheUpperHand) {
  using enum GameSupport::Advantage;
  const auto charts = std::make_shared<::GameClientTable>();
  // The lists are loose text: spaces, an empty entry, a word and an id without a character must be
  // passed over without losing the good ones around them.
  charts->HelpCharInfos.fill({{.CharID = 1, .StrongID = "2, 4,, x, 99", .WeakID = "3,4"}, {.CharID = 3}});
  account().GameClientTable = charts;
  std::string ids;
  // 7 isn't in the table of four characters and x isn't a number, so 1, 4 and 2 remain, in the
  // order of the text.
  for (const auto* row : GameSupport::CharactersIn("1, 4,, 7,x,2")) ids += fillIn("{0}", row->ID);
  EXPECT_EQ(ids, "142");
  EXPECT_EQ(GameSupport::GetAdvantage(1, 2), Strong);
  EXPECT_EQ(GameSupport::GetAdvantage(1, 3), Weak);
  // Character 4 stands in both lists, and the strong one wins.
  EXPECT_EQ(GameSupport::GetAdvantage(1, 4), Strong) << "in both lists";
  // Character 2 has no row of its own. That 1 is strong against 2 isn't turned round into a
  // weakness of 2.
  EXPECT_EQ(GameSupport::GetAdvantage(2, 1), None);
}

}  // namespace
