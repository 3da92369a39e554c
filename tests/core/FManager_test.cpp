/*
 * Tests how FManager finds, makes, shows, hides and refreshes the screens below it, and how
 * FComponent opens and closes with clips. The usual path is that start builds a scene from JSON,
 * the test acts on the manager and, where the order of calls matters, compares story, into which
 * the telling subclasses write. Since they share story, told empties it as it reads, and a
 * comparison covers just what happened since the last one. Clips run on game time, so tests wait
 * past their lengths: 0.2 seconds for ui:In and 0.1 for ui:Out.
 */
#include "core/FManager.h"

#include "core/AppMgr.h"
#include "core/input/CustomPCInput.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"
#include "support/screen_fixture.h"

namespace {

std::string story;  // what screens and their manager were told

void tell(std::string_view what, const Component* who) {
  story += std::string(what) + " " + who->object()->name + ", ";
}

class TellingScreen : public FComponent {
  CLASS(TellingScreen, FComponent)
  std::string kAsksFor;  // a screen, while it is refreshed
  FIELDS(kAsksFor)
  void Renewal(bool bChildren) override {
    // The base goes first and refreshes the shown tabs, so a panel is told after its tabs.
    FComponent::Renewal(bChildren);
    tell(bChildren ? "renew all" : "renew", this);
    // Asks for a screen in the middle of the manager's pass, which may make a new one and so
    // change the list being gone through.
    if (!kAsksFor.empty()) getInParents<FManager>()->GetUI(kAsksFor);
  }
};
REGISTER_CLASS(TellingScreen)

class StoryManager : public FManager {
  CLASS(StoryManager, FManager)
  void ShowComponent(FComponent* screen) override { tell("show", screen); }
  void HideComponent(FComponent* screen) override { tell("hide", screen); }
  void OnUIOpen(FComponent* screen) override { tell("opened", screen); }
  void OnUIClose(FComponent* screen) override { tell("closed", screen); }
  void OnEscape() override { story += "escape, "; }
};
REGISTER_CLASS(StoryManager)

class Screens : public ScreenTest {
 protected:
  // A scene with a manager; `screens` lie below it.
  FManager* start(std::string_view screens, std::vector<std::string> templates = {}) {
    std::string list;
    for (const std::string& json : templates)
      list += fillIn("{0}\"ui:{1}\"", list.empty() ? "" : ", ", Json::parse(json)["name"].string());
    // LIST is filled in first, so the text of the screens is not searched for it.
    const std::string scene = replaceAll(
        replaceAll(R"({"name": "UI", "components": [{"class": "StoryManager", "PrefabLoadList": [LIST]}],
                       "children": [SCREENS]})",
                   "LIST", list),
        "SCREENS", screens);
    templates.push_back(scene);
    openTemplates(templates);
    auto* manager = place("UI")->get<FManager>();
    // One frame lets the scene start up; what it tells meanwhile is dropped, so tests begin with
    // an empty story.
    frame();
    story.clear();
    return manager;
  }
  std::string told() { return std::exchange(story, {}); }
};

// One tab has the same name as its panel, so a refresh by name must tell them apart.
constexpr std::string_view kPanel = R"({"name": "Main", "components": [{"class": "Panel"},
    {"class": "TellingScreen", "Type": "Panel"}], "children": [
      {"name": "TabA", "components": [{"class": "TellingScreen", "Type": "Tab"}]},
      {"name": "TabB", "components": [{"class": "TellingScreen", "Type": "Tab"}]},
      {"name": "Main", "components": [{"class": "TellingScreen", "Type": "Tab"}]}]})";

// Root starts at height 30, so a test can see whether an opening has put it at 0.
std::string popup(std::string_view name, std::string_view clips) {
  return replaceAll(replaceAll(R"({"name": "NAME", "components": [{"class": "Panel"},
      {"class": "ClipPlayer", "clips": [CLIPS]}, {"class": "TellingScreen", "Type": "Popup"}],
      "children": [{"name": "Root", "position": [0, 30]}]})",
                               "NAME", name),
                    "CLIPS", clips);
}

TEST_F(Screens, OpenAndCloseWithTheClipsTheyHave) {
  struct Case {
    std::string_view clips;
    bool animated;
    std::string_view opening, open, closing, closed;
  };
  constexpr std::string_view now = "hide Mail, closed Mail, ", later = "hide Mail, ";
  // The first clip opens and the second closes. Without a closing clip, hide and closed come
  // together at once; with one, closed waits for its end, even if the screen was opened without
  // animation. opened is told only after an opening clip has run.
  const Case cases[] = {
      {"", true, "renew Mail, show Mail, ", "", now, ""},
      {R"("ui:In", "ui:Out")", false, "renew Mail, show Mail, ", "", later, "closed Mail, "},
      {R"("ui:In")", true, "renew Mail, show Mail, ", "opened Mail, ", now, ""},
      {R"("ui:In", "ui:Out")", true, "renew Mail, show Mail, ", "opened Mail, ", later, "closed Mail, "},
  };
  for (const Case& c : cases) {
    FManager* manager = start(popup("Mail", c.clips));
    EXPECT_FALSE(manager->IsActiveUI("Mail")) << "only what is fixed shows from the start";
    FComponent* mail = manager->ShowUI("Mail", c.animated);
    EXPECT_EQ(told(), c.opening) << c.clips;
    // Read before any time passes: opening without animation moves Root to 0 at once, while an
    // animated opening leaves it at 30, even with no clips.
    EXPECT_EQ(mail->object()->child("Root")->position().y, c.animated ? 30 : 0);
    wait(0.25f);
    EXPECT_EQ(told(), c.open) << c.clips;
    mail->OnClickClose();
    EXPECT_EQ(told(), c.closing) << c.clips;
    EXPECT_TRUE(mail->bClose());
    wait(0.15f);
    EXPECT_EQ(told(), c.closed) << c.clips;
    EXPECT_FALSE(mail->object()->activeSelf());
  }
}

TEST_F(Screens, WhatIsAskedLastWins) {
  FManager* manager = start(popup("Mail", R"("ui:In", "ui:Out")"));
  FComponent* mail = manager->ShowUI("Mail");
  wait(0.25f);
  mail->SetUIActive(false);
  // Half of the closing clip, so its end is still due when the screen is asked to open again.
  wait(0.05f);
  mail->SetUIActive(true);
  wait(0.3f);
  EXPECT_TRUE(mail->object()->activeSelf()) << "the old closing clip's end no longer counts";
  EXPECT_FALSE(mail->bClose());
  // Three requests follow without a frame between them. The opening clip is cut off before its
  // end, so opened is missing from the story.
  mail->SetUIActive(false);
  mail->SetUIActive(true);
  told();
  mail->SetUIActive(false);
  wait(0.3f);
  EXPECT_EQ(told(), "hide Mail, closed Mail, ") << "it never opened";

  // Faded out by its last clip, it is there again at once without one.
  manager->ShowUI("Mail", false);
  EXPECT_EQ(mail->get<Panel>()->alpha(), 1);
  EXPECT_FALSE(mail->IsPlayAnimtion());

  engine::time::setScale(0);
  mail->SetUIActive(false);
  EXPECT_FALSE(mail->object()->activeSelf()) << "no clip would end while time stands";
  engine::time::setScale(1);
}

TEST_F(Screens, RefreshTheirShownTabs) {
  FManager* manager = start(kPanel);
  auto* main = manager->ShowUI("Main");
  ASSERT_EQ(main->TabList().size(), 3u);
  for (const Ref<FComponent>& tab : main->TabList()) EXPECT_FALSE(tab->object()->activeSelf());
  EXPECT_FALSE(manager->GetUI("TabA")) << "tabs belong to their panel";

  told();
  // With bgo the object is merely switched: the tab is refreshed but the manager hears no show.
  // The next call finds it shown already and refreshes it with its children instead.
  main->SetTabActive("TabB", true, /*bgo=*/true);
  EXPECT_EQ(told(), "renew TabB, ");
  main->SetTabActive("TabB", true, true);
  EXPECT_EQ(told(), "renew all TabB, ") << "it was there already";
  main->SetTabActive("TabA", true, /*bgo=*/false);
  EXPECT_EQ(told(), "renew TabA, show TabA, ");
  main->SetTabActive("TabA", false, false);
  main->SetTabActive("TabC", true, false);
  // Switched on past the manager, the tab called Main is visible and still left out of the refresh
  // below.
  main->TabList()[2]->object()->setActive(true);
  told();
  manager->Renewal("Main");
  EXPECT_EQ(told(), "renew all TabB, renew all Main, ")
      << "neither hidden ones nor one called like the panel";
}

TEST_F(Screens, AreMadeFromTheirTemplatesOnFirstUse) {
  const std::string mail = popup("Mail", R"("ui:In")"), shop = popup("Shop", "");
  FManager* manager = start("", {mail, shop});
  EXPECT_FALSE(manager->ShowUI("Nowhere"));
  EXPECT_FALSE(manager->GetUI<FComponent>("Mail")) << "asking by class makes nothing";
  EXPECT_FALSE(manager->GetActiveUI("Mail"));
  // Even hiding makes the screen on first use, so the next lookup by class can find Shop.
  manager->HideUI("Shop");
  EXPECT_EQ(told(), "") << "made, but neither shown nor hidden";
  ASSERT_TRUE(manager->GetUI<TellingScreen>("Shop"));
  // Without a name the class alone decides, and Shop is the one made so far; Mail comes later.
  EXPECT_EQ(manager->GetUI<TellingScreen>()->object()->name, "Shop");

  FComponent* shown = manager->ShowUI("Mail");
  EXPECT_EQ(shown->object()->name, "Mail");
  EXPECT_EQ(shown->object()->parent(), manager->object());
  EXPECT_EQ(manager->ShowUI("Mail"), shown);
  wait(0.3f);
  EXPECT_EQ(told(), "renew Mail, ") << "the manager hears only of screens that lie in the scene";
}

TEST_F(Screens, MayMakeOthersWhileAllAreRefreshed) {
  const std::string late = popup("Late", "");
  std::string screens;
  // Only A asks for Late; in B and C the word is replaced by nothing, so kAsksFor stays empty.
  for (const char* name : {"A", "B", "C"})
    screens += fillIn("{0}{1}", screens.empty() ? "" : ", ",
                      replaceAll(replaceAll(R"({"name": "NAME", "components": [{"class": "TellingScreen",
                                                "Type": "Fixed", "kAsksFor": "Late"}]})",
                                            "NAME", name),
                                 "Late", name == std::string_view("A") ? "Late" : ""));
  FManager* manager = start(screens, {late});
  manager->Renewal();
  EXPECT_EQ(told(), "renew all A, renew all B, renew all C, ");
  // Late exists by now but is a Popup, so hiding by the type Fixed passes it by.
  manager->HideAll(FComponent::TYPE::Fixed, true);
  EXPECT_EQ(told(), "hide A, closed A, hide B, closed B, hide C, closed C, ");
}

TEST_F(Screens, StepAsideAndComeBackAsTheyWere) {
  FManager* manager = start(
      R"({"name": "Home", "components": [{"class": "Panel"}, {"class": "TellingScreen"}], "children": [
            {"name": "Play", "components": [{"class": "Widget"}, {"class": "Button"}]},
            {"name": "Locked", "components": [{"class": "Widget"}, {"class": "Button"}]},
            {"name": "Inner", "components": [{"class": "Panel"}]}]},
         {"name": "Gift", "components": [{"class": "Panel"}, {"class": "TellingScreen"}]},
         {"name": "Wait", "components": [{"class": "Panel"}, {"class": "TellingScreen", "Type": "Loading"}]})");
  SceneObject* home = manager->GetUI("Home")->object();
  SceneObject* background = create("Background");
  manager->PanelBGList = {create("Unused"), background};
  manager->PanelBGList[0]->setActive(false);
  manager->ShowUI("Wait");
  home->child("Locked")->get<Button>()->setEnabled(false);

  const auto on = [home] {
    return std::array{home->get<Panel>()->enabled(), home->child("Inner")->get<Panel>()->enabled(),
                      home->child("Play")->get<Button>()->enabled(),
                      home->child("Locked")->get<Button>()->enabled()};
  };
  manager->HideTemporaryActiveUI(manager->GetUI("Gift")->object());
  // The second call finds the screens already aside and must not take that for the state to return
  // to.
  manager->HideTemporaryActiveUI(manager->GetUI("Gift")->object());
  // The panels are off, the inner one included; the buttons keep their own state, so Play is still
  // enabled.
  EXPECT_EQ(on(), (std::array{false, false, true, false}));
  home->child("Play")->get<Button>()->setEnabled(false);
  EXPECT_TRUE(home->active()) << "it goes on running";
  EXPECT_TRUE(manager->GetUI("Gift")->get<Panel>()->enabled());
  EXPECT_TRUE(manager->GetUI("Wait")->get<Panel>()->enabled());
  EXPECT_FALSE(background->activeSelf());
  manager->ShowTemporaryActiveUI();
  EXPECT_EQ(on(), (std::array{true, true, false, false})) << "one that was locked meanwhile stays locked";
  EXPECT_TRUE(background->activeSelf());
  EXPECT_FALSE(manager->GetPanelBG(0)->activeSelf());
  EXPECT_FALSE(manager->GetPanelBG(-1) || manager->GetPanelBG(2));
}

TEST_F(Screens, HearTheBackKeyOnceAndOnlyWhenNobodyUsedIt) {
  start("");
  inputSource::key(key::kEscape, true);
  frame();
  frame();
  EXPECT_EQ(told(), "escape, ");
}

TEST_F(Screens, LightUpWhereTheyAreTouchedButNotAtBlows) {
  auto* input = create("Input")->add<CustomPCInput>();
  input->Init(/*useCustomCursor=*/false);
  AppMgr::Instance()->CustomInput = input;
  SceneObject* eye = create("Eye");
  eye->tag = "MainCamera";
  eye->add<Camera>();
  FManager* manager = start("");
  manager->kTouchObj = create("Spark");
  // Hidden goes first: a spark left from the visible round could still be found and spoil the
  // check.
  for (const bool isCursorHidden : {true, false}) {
    input::lockCursor(isCursorHidden);
    inputSource::key(key::kMouse0, true);
    frame();
    // Let go, or the next round would not be a new press.
    inputSource::key(key::kMouse0, false);
    frame();
    EXPECT_EQ(manager->object()->findInTree("Spark(Clone)") == nullptr, isCursorHidden);
  }
}

TEST_F(Screens, GetAHomeButtonBesideTheBackButton) {
  openTemplates(
      {R"({"name": "HomeBtnUnit", "components": [{"class": "Widget", "depth": 1}, {"class": "Button"}],
                     "children": [{"name": "Icon", "components": [{"class": "Widget", "depth": 3}]}]})",
       R"({"name": "Room", "layer": 5, "components": [{"class": "FComponent", "kVisibleHome": true}], "children": [
                     {"name": "Help", "components": [{"class": "Button"}]},
                     {"name": "Top", "children": [{"name": "CloseBtn", "position": [-500, 300], "scale": [0.8, 0.8, 1],
                       "components": [{"class": "Widget", "depth": 5}, {"class": "Button"}]}]}]})",
       R"({"name": "Hall", "components": [{"class": "FComponent", "kVisibleHome": true}]})"});
  const SceneObject* top = place("Room")->child("Top");
  ASSERT_EQ(top->childCount(), 2u);
  const SceneObject* home = top->childAt(1);
  // This is 200 to the right of the back button at -500, with its height and scale taken over.
  EXPECT_EQ(home->position(), Vec3(-300, 300));
  EXPECT_EQ(home->scale(), Vec3(0.8f, 0.8f, 1));
  // The unit comes with depths 1 and 3 and has 15 and 17 here: both rise by 14, which keeps their
  // order.
  EXPECT_EQ(home->get<Widget>()->depth(), 15);
  EXPECT_EQ(home->child("Icon")->get<Widget>()->depth(), 17) << "still above its background";
  EXPECT_EQ(home->child("Icon")->layer(), 5) << "the interface's camera draws it";
  EXPECT_EQ(place("Hall")->childCount(), 0u) << "there is no back button";
}

TEST_F(Screens, PlayClipsOfAnyObjectByPlaceOrName) {
  openTemplates({R"({"name": "Lamp", "components": [{"class": "Panel"}, {"class": "FAniPlay"},
      {"class": "ClipPlayer", "clips": ["ui:In", "ui:Out"]}]})",
                 R"({"name": "Stone", "components": [{"class": "FAniPlay"}]})"});
  auto* lamp = place("Lamp")->get<FAniPlay>();
  // Play returns the length of the clip: 0.1 seconds for ui:Out at place 1, and 0.2 for ui:In,
  // found by the part after the colon.
  EXPECT_FLOAT_EQ(lamp->Play(1), 0.1f);
  EXPECT_TRUE(lamp->IsPlay(1));
  EXPECT_FLOAT_EQ(lamp->Play("In"), 0.2f);
  EXPECT_EQ(lamp->kIndex, 0);
  EXPECT_FALSE(lamp->IsPlay(1));
  EXPECT_EQ(lamp->Play("X"), 0);
  // A name without a clip clears the index but doesn't stop ui:In, which is still playing.
  EXPECT_EQ(lamp->kIndex, -1);
  EXPECT_TRUE(lamp->IsPlay());

  auto* stone = place("Stone")->get<FAniPlay>();
  // Stone has no ClipPlayer, so there is nothing to play and the length is 0.
  EXPECT_EQ(stone->Play(0), 0);
  EXPECT_FALSE(stone->IsPlay());
}

}  // namespace
