// The player's options, the keys that he chooses, and the pictures that he shares.

#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "engine/render/screen.h"
#include "engine/store/settings.h"
#include "lobby/shell/UIOptionPopup.h"
#include "lobby/shell/UIScreenShotListSlot.h"
#include "lobby/shell/UIScreenShotPopup.h"
#include "lobby/shell/key_setup.h"
#include "screens/MessageTimerPopup.h"
#include "support/lobby_fixture.h"
#include "support/offline.h"

namespace {

// Builds an option popup from the few controls that a test touches, together with the popup that
// asks about a new window size. The tests press the controls as a player would and then read the
// save, the screen or the settings.
class OptionPopup : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    // Under this service closing goes by the PC tabs, which the first test relies on when it sets
    // a mobile tab that must be ignored.
    GameTest::configure(R"({"m_resLoadType": "Resources", "m_ServiceType": "Steam"})");
  }

  void open() {
    std::string fields, children;
    // Each name is used twice: as the name of a child and as the text of the field that points to
    // it. The fields begin with a comma because they follow Type; the children get one from the
    // second on.
    const auto add = [&](const char* type, std::initializer_list<const char*> names) {
      for (const char* name : names) {
        fields += fillIn(R"(, "{0}": "{0}")", name);
        children += fillIn(R"({2}{"name": "{0}", "components": [{"class": "{1}"}]})", name, type,
                           children.empty() ? "" : ", ");
      }
    };
    add("FTab", {"kPCGraphicTab", "kPCFrameTab", "kMobileGraphicTab"});
    add("FToggle", {"kAutoTargetingToggle", "kPCFullScreenToggle", "kPCCameraUpDownToggle", "kPushAllToggle",
                    "kPushEventToggle", "kPushAPToggle", "kPushNightToggle"});
    add("UIGaugeBtnUnit", {"kSoundMasterUnit", "kSoundBGMUnit", "GaugeBtnCameraSensitivity"});
    add("FDropDown", {"kPCResolutionPopupList"});
    const std::string popup = fillIn(
        R"({"name": "OptionPopup", "active": false, "components": [{"class": "Panel"},
            {"class": "UIOptionPopup", "Type": "Popup"{0}}], "children": [{1}]})",
        fields, children);
    const char* timer = R"({"name": "MessageTimerPopup", "active": false, "components": [{"class": "Panel"},
                            {"class": "UIMessageTimerPopup", "Type": "Popup"}]})";
    manager = start(AppMgr::eSceneType::Lobby, "FManager", popup + ", " + timer);
    manager->ShowUI("OptionPopup");
    options = manager->GetUI<UIOptionPopup>("OptionPopup");
  }

  Ref<FManager> manager;
  Ref<UIOptionPopup> options;
};

TEST_F(OptionPopup, ClosingKeepsAndAppliesThem) {
  open();
  options->kPCGraphicTab->OnClickTab(0);
  options->kPCFrameTab->OnClickTab(1);
  options->kMobileGraphicTab->kSelectTab = 2;  // of the other layout
  options->kAutoTargetingToggle->OnClickToggle(0);
  // The gauge's buttons count from 0 and the save from 1, so button 6 is kept as 7.
  options->kSoundBGMUnit->OnClick_GaugeBtnBtn(6);
  options->OnClickClose();
  // Drops the instance in memory, so the values below come from what closing wrote and not from
  // what the popup had set.
  FSaveData::Release();
  const FSaveData& kept = *FSaveData::Instance();
  EXPECT_EQ(kept.Graphic, 0);
  EXPECT_EQ(screen::qualityLevel(), 0);
  EXPECT_EQ(screen::targetFrameRate(), 45);
  EXPECT_EQ(kept.SoundBG, 7);
  // One toggle stands for both settings, so both must be off.
  EXPECT_FALSE(kept.AutoTargeting || kept.AutoTargetingSkill);
}

TEST_F(OptionPopup, ShowsTestsToDevelopersAlone) {
  open();
  // Any object will do to be shown or hidden, so the one of a tab is borrowed.
  options->kTestObj = options->kPCFrameTab->object();
  AppMgr& app = *AppMgr::Instance();
  app.configData->m_Network = false;
  for (const bool isDeveloper : {false, true}) {
    app.DebugInfo = isDeveloper;
    // The popup looks at the developer flag here, so it has to be called again after each change.
    options->InitComponent();
    EXPECT_EQ(options->kTestObj->activeSelf(), isDeveloper);
  }
}

TEST_F(OptionPopup, AllNoticesGoWithTheOthers) {
  open();
  const std::vector<FToggle*> toggles = {options->kPushAllToggle, options->kPushEventToggle,
                                         options->kPushAPToggle, options->kPushNightToggle};
  // Each step goes on from the state that the last one left. Night alone pulls the main toggle on
  // (1001) and takes it along when it goes (0000). The main toggle brings events and tickets but
  // not night (1110). It stays while one of them is left (1010) and goes with the last (0000).
  const struct {
    size_t pressed;
    const char* after;  // all, events, tickets, at night
  } steps[] = {{3, "1111"}, {0, "0000"}, {3, "1001"}, {3, "0000"}, {0, "1110"}, {1, "1010"}, {2, "0000"}};
  for (const auto& [pressed, after] : steps) {
    // Pressing the side that is already selected flips the toggle, and side 0 is on.
    toggles[pressed]->OnClickToggle(toggles[pressed]->kSelect);
    std::string now;
    for (const FToggle* toggle : toggles) now += toggle->kSelect == 0 ? '1' : '0';
    EXPECT_EQ(now, after) << "after " << pressed;
  }
}

TEST_F(OptionPopup, AWindowsNewSizeMustBeConfirmed) {
  open();
  const auto size = [] { return fillIn("{0}x{1}", screen::width(), screen::height()); };
  auto* question = manager->GetUI<UIMessageTimerPopup>("MessageTimerPopup");
  FDropDown& choice = *options->kPCResolutionPopupList;
  // A new size applies at once and the question comes after it, so a no has to bring the old size
  // back.
  choice.set("800x450");
  EXPECT_EQ(size(), "800x450");
  EXPECT_EQ(screen::mode(), screen::Mode::Borderless);
  question->OnClickNo();
  EXPECT_EQ(size(), "1280x720");
  wait(0.3f);

  options->kPCFullScreenToggle->OnClickToggle(1);
  EXPECT_EQ(screen::mode(), screen::Mode::Windowed);
  EXPECT_EQ(size(), "1200x675") << "a window leaves room around it";
  choice.set("1600x900");
  EXPECT_EQ(size(), "1600x900");
  // No answer within about ten seconds counts as a no, and both the window and the list return to
  // 1200x675.
  wait(10.5f);
  EXPECT_EQ(size(), "1200x675");
  EXPECT_EQ(choice.value(), "1200x675");
  EXPECT_FALSE(question->object()->activeSelf()) << "going back isn't a choice";

  // A yes is what writes the size into the settings.
  choice.set("1600x900");
  question->OnClickYes();
  EXPECT_EQ(settings::getInt("Screen.width"), 1600);

  // The settings are changed behind the popup's back and read again by OnClick_InitSet. The list
  // must take the new value without treating it as the player's choice, which would open the
  // question.
  settings::setInt("Screen.width", 1024);
  settings::setInt("Screen.height", 576);
  options->OnClick_InitSet();
  EXPECT_EQ(choice.value(), "1024x576");
  EXPECT_FALSE(question->object()->activeSelf()) << "nobody chose a size";
}

TEST_F(OptionPopup, AKeyIsWaitedFor) {
  start(AppMgr::eSceneType::Lobby, "FManager",
        R"({"name": "KeyConfirmPopup", "active": false, "components": [{"class": "Panel"},
            {"class": "UIKeyConfirmPopup", "Type": "Popup"}]})");
  using eKeyKind = BaseCustomInput::eKeyKind;
  auto& popup = *FManager::Current()->GetUI<UIKeyConfirmPopup>("KeyConfirmPopup");
  BaseCustomInput& keys = *AppMgr::Instance()->CustomInput;
  int32_t changes = 0;
  // Every case starts from the keys that the last one left. Escape and the pad's key leave the
  // popup open and change nothing. The last key, e, belongs to the skill: the popup asks, and
  // after a yes the two actions swap, so the skill gets the mouse button that Dash had.
  const struct {
    int32_t pressed;
    bool closes;
    int32_t dash, skill;  // their keys, after a yes to what is asked
  } cases[] = {{'k', true, 'k', 'e'},
               {'k', true, 'k', 'e'},
               {key::kEscape, false, 'k', 'e'},
               {key::kPad0, false, 'k', 'e'},
               {key::kMouse0 + 2, true, key::kMouse0 + 2, 'e'},
               {'e', false, 'e', key::kMouse0 + 2}};
  for (const auto& c : cases) {
    // Opened anew each time, with the callback set again, whether or not the last key closed it.
    popup.SetUIActive(true);
    popup.SetData(eKeyKind::Dash, Callback<void()>::unowned([&changes] { ++changes; }));
    inputSource::key(c.pressed, true);
    frame();
    EXPECT_FALSE(input::keyDown(c.pressed)) << "nobody else hears of it";
    inputSource::key(c.pressed, false);
    frame();
    EXPECT_EQ(popup.object()->activeSelf(), !c.closes) << c.pressed;
    if (c.pressed == 'e') popup.OnClick_YesBtn();
    EXPECT_EQ(keys.GetKeyMapping(eKeyKind::Dash)->GetPCKey(), c.dash) << c.pressed;
    EXPECT_EQ(keys.GetKeyMapping(eKeyKind::SupporterSkill)->GetPCKey(), c.skill) << c.pressed;
  }
  // The four are both presses of k, the mouse button and the yes after e. Choosing the key that is
  // already set therefore counts too.
  EXPECT_EQ(changes, 4);
  frame();
  inputSource::key('z', true);
  frame();
  // With the popup gone, keys reach the rest of the program again.
  EXPECT_TRUE(input::keyDown('z'));
}

TEST_F(OptionPopup, APictureEndsWithItsPopup) {
  // These handles turn empty once their texture is destroyed, which is how the test sees that a
  // picture has ended. Each has 2 by 2 pixels of 4 bytes, hence the 16.
  const Ref<Texture> lost = Texture::make({2, 2, std::vector<uint8_t>(16)}),
                     shown = Texture::make({2, 2, std::vector<uint8_t>(16)});
  // In this scene there is no lobby to open the popup, so the picture has to be freed right away.
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Training;
  ScreenShotPopup::ShowScreenShotPopup(lost, "a.png");
  EXPECT_FALSE(lost) << "nobody can show it";

  start(AppMgr::eSceneType::Lobby, "FManager",
        R"({"name": "ScreenShotPopup", "active": false, "components": [{"class": "Panel"},
            {"class": "UIScreenShotPopup", "Type": "Popup", "kSrcTexture": "Picture"}], "children": [
            {"name": "Picture", "components": [{"class": "Picture"}]}]})");
  ScreenShotPopup::ShowScreenShotPopup(shown, "a.png");
  UIScreenShotPopup& popup = *ScreenShotPopup::GetScreenShotPopup();
  EXPECT_EQ(popup.kSrcTexture->texture(), shown.get());
  // The popup ends the picture that it was given; whoever handed it over must not use it after
  // closing.
  popup.OnClickClose();
  EXPECT_FALSE(shown);
}

// Takes two pictures at the most.
class SmallAlbum : public PictureAlbum {
  CLASS(SmallAlbum, PictureAlbum)
  std::vector<Entry> entries;
  // Gives the place of the picture among the selected ones, counted from 0, and -1 once two are
  // taken. The assignment inside the return stores the same number in the entry, which is what the
  // next count goes by.
  int32_t SelectTexture(int32_t index) override {
    const auto count = std::count_if(entries.begin(), entries.end(),
                                     [](const Entry& entry) { return entry->SelectedNumber >= 0; });
    return count == 2 ? -1 : entries[index]->SelectedNumber = static_cast<int32_t>(count);
  }
};
REGISTER_CLASS(SmallAlbum)

TEST_F(OptionPopup, CellsOfTheAlbumCountFromOne) {
  auto* album = add<SmallAlbum>("Album");
  std::vector<UIScreenShotListSlot*> cells;
  for (int32_t i = 0; i < 3; ++i) {
    auto* cell = cells.emplace_back(add<UIScreenShotListSlot>("Cell"));
    cell->ParentGO = album->object();
    cell->LbSelNumber = add<Label>("Number", cell);
    // The album and the cell share this entry, so what the album selects is seen by the cell.
    cell->UpdateSlot(i, album->entries.emplace_back(std::make_shared<PictureAlbum::sImgInfo>()));
  }
  // The pictures get 0, 1 and -1 in the order of the presses, not of the cells. The labels show
  // one more, so cell 2 reads 1 and cell 0 reads 2.
  for (const int32_t pressed : {2, 0, 1}) cells[pressed]->OnBtnSelect();
  EXPECT_EQ(cells[2]->LbSelNumber->text(), "1");
  EXPECT_EQ(cells[0]->LbSelNumber->text(), "2");
  EXPECT_EQ(cells[1]->SelectNumber, -1) << "there are too many";
  // A refresh moves this cell up by one place, from 2 to 1.
  cells[0]->RefreshSelectNumber();
  EXPECT_EQ(cells[0]->LbSelNumber->text(), "1");
}

class Developers : public OfflineTest {
 protected:
  // Every call makes a new popup, so what carries over from press to press is in the account and
  // not in the popup.
  UIOptionPopup& options() { return *create("OptionPopup")->add<UIOptionPopup>(); }
};

TEST_F(Developers, LevelsEndAtTheLast) {
  config->AccountLevelUpGroup = 70;
  config->AccountMaxLevel = 3;
  // Each press goes to the next level and sets the points where that level begins: 100 for level 2
  // and 300 for level 3. Level 3 is the last, so the third press changes nothing and 600 is never
  // reached.
  addCurve(70, 1, {100, 300, 600});
  UserData& user = *store().UserData;
  user.Level = 1;
  const struct { int32_t level, exp; } presses[] = {{2, 100}, {3, 300}, {3, 300}};
  for (const auto& [level, exp] : presses) {
    options().OnClick_UserLevelUp();
    EXPECT_EQ(user.Level, level);
    EXPECT_EQ(user.Exp, exp);
  }
  // Set back in memory alone, so that a 3 after loading can have come from nowhere but the saved
  // data.
  user.Level = 1;
  server().LoadLocalData();
  EXPECT_EQ(store().UserData->Level, 3) << "it was saved";
}

TEST_F(Developers, StagesAreClearedOnce) {
  using enum eSTAGETYPE;
  // The client knows chapter 1 and no other, which is what keeps stage 3 from being cleared.
  client->Chapters.fill({{.ID = 1}});
  const auto stage = [this](int32_t id, eSTAGETYPE type, int32_t chapter, int32_t next) {
    auto& changed = row(table->Stages, id);
    changed.StageType = toNumber(type);
    changed.Chapter = chapter;
    changed.NextStage = next;
  };
  stage(1, STAGE_MAIN_STORY, 1, 2);
  stage(2, STAGE_MAIN_STORY, 1, -1);
  stage(3, STAGE_MAIN_STORY, 2, -1);  // of a chapter that isn't there yet
  stage(4, STAGE_EVENT, 5, -1);
  stage(5, STAGE_TIMEATTACK, 1, -1);
  // Lists the records in the order in which they were added, so a second record of the same stage
  // would show up as a repeated number.
  const auto cleared = [this] {
    std::string ids;
    for (const auto& record : store().StageClearList) ids += toText(record->TableID) + " ";
    return ids;
  };
  // More presses than there are stages to clear, so a press with nothing left to do must add no
  // record.
  for (int32_t i = 0; i < 3; ++i) options().OnClick_MissionClear();
  EXPECT_EQ(cleared(), "1 2 ");
  // The event stage is cleared although its chapter 5 isn't in the table either, and the time
  // attack is left alone by both buttons.
  for (int32_t i = 0; i < 2; ++i) options().OnClick_StoryClear();
  EXPECT_EQ(cleared(), "1 2 4 ");
}

}  // namespace
