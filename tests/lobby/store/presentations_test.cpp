// What the lobby celebrates: each scene leads on, with or without its template, and leaves the lobby as it
// was.

#include "assets/config/game_config.h"
#include "engine/asset/assets.h"
#include "engine/asset/bundle.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "lobby/store/presentation/GachaItem.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

// Outlives each test, which is why SetUp empties it.
std::string played;  // scenes, in their order

// A second long. One that waits for the player stays at its end.
class ShortScene : public Director {
  CLASS(ShortScene, Director)
  bool waits = false;
  // Lets the template text written in openScenes set this field by its name.
  FIELDS(waits)
  void Play() override {
    // Cuts off whatever an instance's name carries from the first bracket on. Without a bracket
    // find gives npos, and substr keeps the whole name.
    played += object()->name.substr(0, object()->name.find('(')) + " ";
    // The templates are stored inactive, and an inactive scene would not get its frames.
    object()->setActive(true);
    Begun(false);
    begun_ = time::now();
  }
  void Resume() override {}
  void SetTime(float) override {}
  // Quitting a scene that has already ended must not end it a second time, or whoever follows it
  // would be told twice.
  void ForceQuit(bool) override {
    if (!isEnd) Ended();
  }
  float GetDuration() const override { return 1; }
  // The end is measured from the moment Play ran. A waiting scene doesn't end here however long it
  // runs; ForceQuit still ends it.
  void onFrame() override {
    if (!waits && !isEnd && time::now() >= begun_ + 1) Ended();
  }

 private:
  double begun_ = 0;
};
REGISTER_CLASS(ShortScene)

class Presentations : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    played.clear();
    // Both cards have greetings but differ in grade, 2 and 4, as the two gems do. Character 1
    // names a scene and character 2 has none, so both ways can be tried.
    table->Cards.fill({{.ID = 1, .Greetings = 5, .Grade = 2}, {.ID = 2, .Greetings = 5, .Grade = 4}});
    table->Gems.fill({{.ID = 1, .Grade = 2}, {.ID = 2, .Grade = 4}});
    table->Characters.fill({{.ID = 1, .BuyDrt = "Comes"}, {.ID = 2}});
    account().GameTable = table;
    account().GameConfig = std::make_shared<::GameConfig>();
    std::string screens = screen("GachaPanel", "Panel", true);
    for (const char* popup : {"GachaConfirmPopup", "GachaGreetingsPopup", "GachaResultPopup",
                              "ResultWeaponGradeUpPopup", "GoodsPopup"})
      screens += ", " + screen(popup, "Popup");
    // These two popups are used through their own classes, so the plain FComponent in their
    // description is replaced by UIRewardListPopup and UIDirectorCommonPopup.
    for (const char* popup : {"RewardListPopup", "DirectorCommonPopup"})
      screens += ", " + replaceAll(screen(popup, "Popup"), "FComponent", std::string("UI") + popup);
    lobby = static_cast<LobbyUIManager*>(start(AppMgr::eSceneType::Lobby, "LobbyUIManager", screens));
    lobby->SetPanelType(ePANELTYPE::GACHA, true);
    wait(0.3f);
  }

  static DirectorUIManager& scenes() { return *DirectorUIManager::Instance(); }

  // Packs the eight scene templates into a bundle in memory and opens it as "director". A test
  // that doesn't call this runs without templates, and the presentations then have to lead on by
  // themselves.
  static void openScenes() {
    BundleWriter writer;
    for (const char* name : {"drt_gacha_01s", "drt_gacha_10s", "drt_gacha_open_n", "drt_gacha_open_sr",
                             "drt_gacha_open_ur", "drt_gacha_gold", "Comes", "drt_item_gradeup"}) {
      // The arrival of a character and the upgrade of an item stay until the player goes on; the
      // other scenes end after their second.
      const bool waits = std::string_view(name) == "Comes" || std::string_view(name) == "drt_item_gradeup";
      writer.add(
          "template", name,
          fillIn(R"({"name": "{0}", "active": false, "components": [{"class": "ShortScene", "waits": {1}}]})",
                 name, waits ? "true" : "false"),
          false);
    }
    assets::open("director", Bundle::openBytes(writer.bytes()));
  }

  // Adds a prize as if it had just been won. The uid grows with the reward list, 100, 101 and so
  // on, so copies of one card stay apart. A card is also put among the player's cards under the
  // same uid and marked as new; a gem is in the reward list alone.
  void bring(eREWARDTYPE type, int32_t id) {
    const auto uid = static_cast<int64_t>(account().RewardList.size()) + 100;
    if (type == eREWARDTYPE::CARD) account().CardList.push_back(std::make_shared<CardData>(uid, id));
    account().RewardList.push_back(
        std::make_shared<RewardData>(uid, toNumber(type), id, 1, false, false, false));
    account().RewardList.back()->bNew = type == eREWARDTYPE::CARD;
  }
  // The panel opened in SetUp stands for the whole lobby: it is disabled while a scene covers it.
  bool isHidden() const { return !lobby->GetUI("GachaPanel")->get<Panel>()->enabled(); }
  bool isShown(const char* screen) const { return lobby->IsActiveUI(screen); }

  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  LobbyUIManager* lobby = nullptr;
};

TEST_F(Presentations, LeadOnAtOnceWithoutAScene) {
  bring(eREWARDTYPE::CARD, 1);
  scenes().PlayGacha(3);
  EXPECT_TRUE(isShown("GachaResultPopup"));
  int32_t calls = 0;
  const auto done = Callback<void()>::unowned([&calls] { ++calls; });
  // Character 1 has a scene that isn't loaded, 2 has none and 9 doesn't exist. Each call must
  // still report back at once, or the player would be stuck after buying.
  scenes().PlayCharBuy(1, done);
  scenes().PlayCharBuy(2, done);
  scenes().PlayCharBuy(9, done);
  EXPECT_EQ(calls, 3);
  scenes().PlayRewardOpen("A", "B", account().RewardList, done);
  EXPECT_TRUE(isShown("RewardListPopup"));
  // False tells the caller that no scene took over and that it has to go on by itself.
  EXPECT_FALSE(scenes().PlayWeaponWakeUp(WeaponData()) || scenes().PlayMaxLevel() ||
               scenes().PlayCharGradeUp(1));
  EXPECT_FALSE(scenes().OnClick_Next());
  EXPECT_FALSE(isHidden());
}

TEST_F(Presentations, ShowEachPrizeByItsGrade) {
  openScenes();
  // Grade 2 opens differently for a card and a gem, one with the n scene and one with the sr
  // scene, while grade 4 opens ur for both.
  for (const auto& [type, id] : {std::pair(eREWARDTYPE::CARD, 1),
                                 {eREWARDTYPE::GEM, 1},
                                 {eREWARDTYPE::GEM, 2},
                                 {eREWARDTYPE::CARD, 2}})
    bring(type, id);
  scenes().PlayGacha(3);
  EXPECT_TRUE(isHidden() && isShown("GachaConfirmPopup"));
  // The opening scene takes the first second, so the first prize, index 0, is on show now. Four
  // prizes of a second each end at 5.0, within the 5.3 seconds waited in all.
  wait(1.1f);
  EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::GachaRewardIndex>(), 0);
  wait(4.2f);
  EXPECT_EQ(played, "drt_gacha_10s drt_gacha_open_n drt_gacha_open_sr drt_gacha_open_ur drt_gacha_open_ur ");
  EXPECT_TRUE(isShown("GachaResultPopup"));
  EXPECT_FALSE(isHidden() || isShown("GachaConfirmPopup"));
}

TEST_F(Presentations, CanBeSkippedAtAnyPrize) {
  openScenes();
  for (int32_t i = 0; i < 10; ++i) bring(eREWARDTYPE::CARD, 2);
  scenes().PlayGacha(3);
  // One second of opening and one of the first prize have passed, so this stops in the middle of
  // the second.
  wait(2.5f);
  EXPECT_FALSE(isShown("GachaResultPopup"));
  scenes().SkipGacha();
  EXPECT_TRUE(isShown("GachaResultPopup"));
  EXPECT_FALSE(isHidden() || isShown("GachaConfirmPopup"));
  const std::string before = played;
  // The result is put away by hand, so that a second skip bringing it back would be noticed.
  lobby->GetUI("GachaResultPopup")->SetUIActive(false, false);
  scenes().SkipGacha();
  wait(2);
  EXPECT_EQ(played, before);
  EXPECT_FALSE(isShown("GachaResultPopup")) << "there was nothing left to skip";
}

TEST_F(Presentations, WaitForThePlayerAndCallBackOnce) {
  openScenes();
  int32_t calls = 0;
  scenes().PlayCharBuy(1, Callback<void()>::unowned([&calls] { ++calls; }));
  // Three times the length of the scene, and it still waits: time alone must not call back.
  wait(3);
  EXPECT_TRUE(isHidden());
  EXPECT_EQ(calls, 0);
  auto* buttons = lobby->GetUI<UIDirectorCommonPopup>("DirectorCommonPopup");
  buttons->OnClick_TapToNextBtn();
  // An impatient second tap must neither call back again nor skip anything else.
  buttons->OnClick_TapToNextBtn();
  wait(0.2f);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(isHidden() || isShown("DirectorCommonPopup"));

  EXPECT_TRUE(scenes().PlayWeaponWakeUp(WeaponData()));
  // The result comes up between 0.4 and 0.8 seconds, while the scene is still running.
  wait(0.4f);
  EXPECT_FALSE(isShown("ResultWeaponGradeUpPopup"));
  wait(0.4f);
  EXPECT_TRUE(isShown("ResultWeaponGradeUpPopup"));
  // Going on closes both the waiting scene and the result above it.
  EXPECT_TRUE(scenes().OnClick_Next());
  wait(0.1f);
  EXPECT_FALSE(isHidden() || isShown("ResultWeaponGradeUpPopup"));
}

// The list is closed before the lobby is back, and its cards greet: nothing flashes up in between.
TEST_F(Presentations, OverlapWithoutShowingTheLobby) {
  openScenes();
  // Three cards but two kinds, so two greetings are expected and the loop below runs twice.
  for (const int32_t card : {1, 1, 2}) bring(eREWARDTYPE::CARD, card);
  // The callback starts the greetings, which makes one presentation begin while the other is still
  // ending. That is the moment when the lobby could flash up.
  scenes().PlayRewardOpen("A", "B", account().RewardList,
                          Callback<void()>::unowned([] { scenes().PlayNewCardGreeings({}); }));
  wait(1.05f);
  ASSERT_TRUE(isShown("RewardListPopup"));
  lobby->GetUI("RewardListPopup")->OnClickClose();
  for (int32_t greeted = 0; greeted < 2; ++greeted) {
    wait(0.5f);
    EXPECT_TRUE(isHidden() && isShown("GachaGreetingsPopup")) << greeted;
    scenes().NextGachaNewCardGreeings();
    wait(0.05f);
  }
  EXPECT_FALSE(isHidden() || isShown("GachaGreetingsPopup")) << "the second copy has nothing new to say";
}

TEST_F(Presentations, LightsCanBeRarerThanTheyLook) {
  SceneObject* light = create("Light");
  auto* item = light->add<GachaItem>();
  // From the plainest to the rarest, so band 2 belongs to the card of grade 4 used below.
  for (const char* band : {"Plain", "Rare", "Rarest"}) item->kBands.push_back({create(band, light), nullptr});
  const auto shines = [&](size_t band) { return item->kBands[band].glow->activeSelf(); };
  RewardData prize(1, toNumber(eREWARDTYPE::CARD), 2, 1, false, false, false);
  item->Init(prize);
  EXPECT_TRUE(shines(2) && !shines(0) && !shines(1));
  item->ChangeGrade(1);
  // From here on the prize hides its grade: it must first shine in one of the two lower bands,
  // whichever it is, and in exactly one.
  prize.ChangeGrade = true;
  item->Init(prize);
  EXPECT_TRUE(!shines(2) && shines(0) != shines(1));
  // The true light follows after a delay of between 0.7 and 0.9 seconds.
  item->ChangeGrade(1);
  wait(0.7f);
  EXPECT_FALSE(shines(2));
  wait(0.2f);
  EXPECT_TRUE(shines(2) && !shines(0) && !shines(1));
}

}  // namespace
