// Skills and cards that a character takes along: what opens a place, and what may go into it.

#include "assets/config/game_config.h"
#include "engine/store/settings.h"
#include "lobby/characters/pickers/UICharCardSeletePopup.h"
#include "lobby/characters/skills/UICharSkillSeletePopup.h"
#include "lobby/characters/skills/UISkillListSlot.h"
#include "requests/IOfflineServer.h"
#include "rules/character_growth.h"
#include "screens/UISkillUnit.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

// Says yes or no, and keeps what it agreed to.
struct SkillServer : IOfflineServer {
  // Static, so that a test can switch it without a pointer to the server. It also outlasts a test,
  // so whoever sets it to false has to set it back.
  static inline bool agrees = true;
  void Proc_CharSkillUpdate(int64_t uid, const Ids& skills, const Done& done) override {
    if (!agrees) return done(1, nullptr);
    // The skills are stored before done is called, so that the popup finds them in place when it
    // hears of success. The list must not be longer than the hero's four places.
    std::ranges::copy(skills, account().GetCharData(uid)->EquipSkill.begin());
    done(0, nullptr);
  }
};

class CharacterPlaces : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    account().GameTable = table;
    account().GameConfig = config;
    account().netFlag = false;
    IOfflineServer::Use(std::make_unique<SkillServer>());
    // The level that opens each place: at level 5 the hero has the first two, while 10 and 999
    // keep the others locked.
    config->CharSkillSlotLimitLevel = {1, 5, 10, 999};
    table->Characters.fill({{.ID = 7}});
    // Skills 11 and 12 share group 3 and so can't be carried together, while 13 has no group and
    // goes with either.
    table->CharacterSkillPassives.fill(
        {{.ID = 11, .CharacterID = 7, .Slot = 1, .Type = 2, .ParentsID = -1, .GroupID = 3},
         {.ID = 12, .CharacterID = 7, .Slot = 2, .Type = 2, .ParentsID = -1, .GroupID = 3},
         {.ID = 13, .CharacterID = 7, .Slot = 3, .Type = 2, .ParentsID = -1}});
    hero = account().CharList.emplace_back(std::make_shared<CharData>());
    hero->Init(70, 7);
    hero->Level = 5;
    for (const int32_t id : {11, 12, 13}) hero->PassvieList.push_back(std::make_shared<PassiveData>(id, 1));
    // Skill 11 is in the first place from the start, which makes the later refusals of 11 and 12
    // possible.
    hero->EquipSkill = {11, 0, 0, 0};
    UIValue::Instance()->SetValue<EParamType::CharSelUID>(hero->CUID);
  }
  void TearDown() override {
    IOfflineServer::Use(nullptr);
    LobbyTest::TearDown();
  }
  template <class Popup>
  Popup& open(const char* name) {
    // The name goes in twice, for the object and, with UI before it, for the class:
    // CharSkillSeletePopup gets the component UICharSkillSeletePopup.
    const std::string popup = R"({"name": "{0}", "active": false, "components": [{"class": "Panel"},)"
                              R"( {"class": "UI{0}", "Type": "Popup"}]})";
    FManager* lobby = start(AppMgr::eSceneType::Lobby, "LobbyUIManager", fillIn(popup, name));
    lobby->ShowUI(name, false);
    // Popup has to be the class that belongs to the name; otherwise there is no such component to
    // give back.
    return *lobby->GetUI<Popup>(name);
  }

  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  std::shared_ptr<::GameConfig> config = std::make_shared<::GameConfig>();
  Shared<CharData> hero;
};

TEST_F(CharacterPlaces, ForSkillsOpenWithLevels) {
  using enum UISkillListSlot::ePOS;
  auto* slot = create("Slot", panel->object())->add<UISkillListSlot>();
  const auto isLocked = [&](UISkillListSlot::ePOS pos, int32_t index, int32_t skill) {
    // Skill 0 stands for an empty place. Whether it is locked depends on the hero's level and the
    // index, not on there being a skill.
    slot->UpdateSlot(pos, index, GameSupport::LearnedSkill(*hero, skill), hero, {}, true);
    return slot->IsLocked();
  };
  // Marks the opening of all four places as not yet celebrated. Showing an open place uses up its
  // mark, so 0 and 1 lose theirs while 2 and 3 keep them until they open.
  for (int32_t i = 0; i < 4; ++i) settings::setInt(GameSupport::SlotEffectKey(7, i), 1);
  EXPECT_FALSE(isLocked(EQUIPED, 0, 11));
  EXPECT_FALSE(isLocked(EQUIPED, 1, 0));
  EXPECT_TRUE(isLocked(EQUIPED, 2, 0));
  EXPECT_TRUE(isLocked(EQUIPED, 3, 0));
  EXPECT_TRUE(isLocked(RANKING, 3, 0));
  for (int32_t i = 0; i < 4; ++i)
    EXPECT_EQ(settings::has(GameSupport::SlotEffectKey(7, i)), i >= 2)
        << "a locked one is still to be celebrated";
}

TEST_F(CharacterPlaces, TakeASkillOnceTheServerAgrees) {
  // This is the second place, which is open at level 5 and still empty.
  UIValue::Instance()->SetValue<EParamType::CharEquipSkillSlot>(1);
  auto& popup = open<UICharSkillSeletePopup>("CharSkillSeletePopup");
  // Gives back a copy of the hero's skills after the press, so that one line shows whether
  // anything changed.
  const auto equip = [&](int32_t skill) {
    popup.SetSeleteSkill(skill, nullptr);
    popup.OnClick_EquipBtn();
    return hero->EquipSkill;
  };
  using Skills = std::array<int32_t, 4>;
  EXPECT_EQ(popup.SeleteSkillID(), 11) << "the first one for an empty place";
  EXPECT_EQ(equip(11), (Skills{11, 0, 0, 0})) << "it is in another place";
  EXPECT_EQ(equip(12), (Skills{11, 0, 0, 0})) << "it answers the same command";
  // 13 is allowed by the rules, so now only the server's answer can stop it. The popup must stay
  // open for another try.
  SkillServer::agrees = false;
  EXPECT_EQ(equip(13), (Skills{11, 0, 0, 0})) << "refused";
  EXPECT_TRUE(popup.object()->activeSelf());
  SkillServer::agrees = true;
  EXPECT_EQ(equip(13), (Skills{11, 13, 0, 0}));
  EXPECT_TRUE(popup.bClose());
}

TEST_F(CharacterPlaces, ForCardsListFirstWhatIsCarried) {
  table->Cards.fill(
      {{.ID = 1, .Type = 1, .Grade = 1}, {.ID = 2, .Type = 2, .Grade = 4}, {.ID = 3, .Type = 1, .Grade = 3}});
  for (const auto& [uid, id] : {std::pair{101, 1}, {102, 1}, {103, 2}, {104, 3}, {105, 2}})
    account().CardList.push_back(std::make_shared<CardData>(uid, id));
  // 101 and 102 are the same card with different uids, so the list has to tell them apart by uid.
  hero->EquipCard = {101, 102, 103};
  // Place 1 holds card 102, which is therefore listed first and selected.
  UIValue::Instance()->SetValue<EParamType::CharEquipCardSlot>(1);
  const auto& popup = open<UICharCardSeletePopup>("CharCardSeletePopup");
  std::vector<int64_t> listed;
  for (const auto& card : popup.Cards()) listed.push_back(card->CardUID);
  // After 102 come the other carried ones, grade 4 before grade 1: 103, 101. The rest follow in
  // the same way, 105 with grade 4 and then 104 with grade 3.
  EXPECT_EQ(listed, (std::vector<int64_t>{102, 103, 101, 105, 104}));
  EXPECT_EQ(popup.SeleteCardUID(), 102);
}

TEST_F(CharacterPlaces, BadgesShowTheInputOfASkill) {
  auto* badge = create("Badge", panel->object())->add<UISkillUnit>();
  badge->kTitleSpr = create("Plate", badge->object())->add<Sprite>();
  // The index of a command is its place in this list, so 1 means Hold.
  for (const char* input : {"Tap", "Hold", "Flick"})
    badge->kCommands.emplace_back(create(input, badge->object()));
  badge->UpdateSlot({.Icon = "icon_box", .CommandIndex = 1});
  EXPECT_EQ(badge->kTitleSpr->spriteName(), "icon_box");
  // Exactly one of the three signs may remain visible after the update.
  for (size_t i = 0; i < 3; ++i) EXPECT_EQ(badge->kCommands[i]->activeSelf(), i == 1);
}

}  // namespace
