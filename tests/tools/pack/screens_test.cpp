/*
 * Checks that the packer builds screen templates from classes: fields become widgets, operations
 * become buttons, and the notes in SCREEN_LAYOUT settle what the class can't say. The fixture
 * writes the parts such a template is put together from and registers the classes in screens_.
 * Tests first pack through problems(), then open the bundle "ui" and look at the instantiated
 * result. Other tests cover where screens land in scenes and what happens to a class without
 * notes.
 */
#include "engine/object/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/clip_player.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/slider.h"
#include "engine/ui/ui_screen.h"
#include "packing.h"

namespace engine {
namespace {

// The part of this name sets row to its child "Row". The note "rows" of a screen then says which
// class each row carries.
class ShipList : public Component {
  CLASS(ShipList, Component)
  Ref<SceneObject> row;
  FIELDS(row)
};
REGISTER_CLASS(ShipList)

class DockTabs : public Component {
  CLASS(DockTabs, Component)
  std::vector<Ref<SceneObject>> buttons;
  std::vector<Ref<UIScreen>> pages;
  FIELDS(buttons, pages)
  int32_t chosen = -1;
  // The index comes from the button that was clicked, counted from 0; -1 means that no tab was
  // clicked yet.
  void OnClickTab(int32_t index) { chosen = index; }
  OPERATIONS(OnClickTab)
};
REGISTER_CLASS(DockTabs)

class UIShipSlot : public Component {
  CLASS(UIShipSlot, Component)
  Ref<Label> kName;
  FIELDS(kName)
  void OnClick_Board() {}
  OPERATIONS(OnClick_Board)
};
REGISTER_CLASS(UIShipSlot)

class UIHarborScreen : public UIScreen {
  CLASS(UIHarborScreen, UIScreen)
  int32_t kind = 0;
  // Derived screens get a widget for this field too, although they don't list it in their own
  // FIELDS.
  Ref<Label> kTitleLabel;
  FIELDS(kind, kTitleLabel)
  void OnClickClose() { closed = true; }
  OPERATIONS(OnClickClose)
  bool closed = false;
};
REGISTER_CLASS(UIHarborScreen)

class UIHarborPanel : public UIHarborScreen {
  CLASS(UIHarborPanel, UIHarborScreen)
  struct Crane {
    // An element of a list with several fields: each of the two cranes asked for under "counts"
    // gets a button of its own.
    Ref<Button> kBtn;
    int32_t load = 0;
    FIELDS(kBtn, load)
  };
  Ref<Button> kSailBtn;
  Ref<Slider> kWind;
  // Hidden and left out differ: kFogMark is made but inactive, while kUnused stays null.
  Ref<SceneObject> kFogMark;
  Ref<Label> kUnused;
  Ref<UIShipSlot> kFlagship;
  Ref<ShipList> kShips;
  Ref<DockTabs> kDocks;
  Ref<ClipPlayer> kWaves;
  std::vector<Ref<Label>> kBerths;
  std::vector<Crane> kCranes;
  FIELDS(kSailBtn, kWind, kFogMark, kUnused, kFlagship, kShips, kDocks, kWaves, kBerths, kCranes)
  std::string done;
  void OnClick_Sail() { done += "sail "; }
  // Buttons are named from 1 and call with an index from 0, so "Berth2Btn" leads to "berth1".
  void OnClick_Berth(int32_t index) { done += "berth" + std::to_string(index) + " "; }
  void OnBlow() { done += "blow "; }
  // Called by the event in clip 3 of the notes, which is why it must not get a button.
  void OnAniEvent_Horn() { done += "horn "; }
  OPERATIONS(OnClick_Sail, OnClick_Berth, OnBlow, OnAniEvent_Horn)
};
REGISTER_CLASS(UIHarborPanel)
SCREEN_LAYOUT(UIHarborPanel, {.depth = 7,
                              .scenes = {"Harbor"},
                              .values = {{"kind", 3}},
                              .rows = {{"kShips", "UIShipSlot"}},
                              .counts = {{"kBerths", 2}, {"kCranes", 2}, {"OnClick_Berth", 2}},
                              .tabs = {{"kDocks", {{"East", "West"}, {"DockTab", ""}}}},
                              .controls = {{"OnBlow", "kWind"}},
                              .clips = {{3, {.length = 0.5f, .events = {{0.1f, "OnAniEvent_Horn", {}}}}}},
                              .hidden = {"kFogMark"},
                              .leftOut = {"kUnused"}})

class UIDockTab : public UIHarborScreen {
  // Empty notes are enough to get a template, here with just the fields and operations of the base
  // class. It serves as the first page of kDocks.
  CLASS(UIDockTab, UIHarborScreen)
};
REGISTER_CLASS(UIDockTab)
SCREEN_LAYOUT(UIDockTab, {})

class UIWharfPopup : public UIHarborScreen {
  // Has no notes and isn't in the screens_ of the fixture, so that one test can add it and see the
  // fault.
  CLASS(UIWharfPopup, UIHarborScreen)
};
REGISTER_CLASS(UIWharfPopup)

class GeneratedScreens : public Packing {
 protected:
  GeneratedScreens() {
    const auto part = [this](const std::string& name, const std::string& rest) {
      write("ui/parts/" + name + ".template.json", "{\"name\": \"" + name + "\", " + rest + "}");
    };
    // The finished screen keeps these paths, such as "Root/Fields", and the tests find widgets by
    // them. The two windows meet without overlapping: Fields reaches from -488 to 488, Buttons
    // from 610 - 122 = 488 to 732.
    part("UIScreen",
         R"("components": [{"class": "Panel"}, {"class": "ClipPlayer", "clips": ["Open", "Close"]}],
      "children": [{"name": "Root", "children": [
        {"name": "Title", "components": [{"class": "Label"}]},
        {"name": "Fields", "components": [{"class": "Panel", "baseClip": {"width": 976, "height": 600}}]},
        {"name": "Buttons", "components": [{"class": "Panel", "baseClip": {"x": 610, "width": 244, "height": 600}}]}]}])");
    const std::string widget = R"({"class": "Widget", "width": 224, "height": 40})";
    part("Label", R"("components": [{"class": "Label", "width": 224, "height": 40}])");
    part("SceneObject", "\"components\": [" + widget + "]");
    part("Card", "\"components\": [" + widget + "]");
    part("Slider", "\"components\": [" + widget + R"(, {"class": "Slider"}])");
    part("Button", "\"components\": [" + widget + R"(, {"class": "Button"}],
      "children": [{"name": "Caption", "components": [{"class": "Label"}]}])");
    part("ShipList", "\"components\": [" + widget + R"(, {"class": "ShipList", "row": "Row"}],
      "children": [{"name": "Row", "components": [{"class": "Widget", "width": 224, "height": 20}]}])");
    // The note tells which fields take the tab buttons and pages, and which operation a click on a
    // tab calls.
    part("DockTabs", R"("note": {"buttons": "buttons", "pages": "pages", "select": "OnClickTab"},
      "components": [)" + widget +
                         R"(, {"class": "DockTabs"}],
      "children": [{"name": "Tab", "components": [{"class": "Widget", "width": 100, "height": 40}, {"class": "Button"}],
        "children": [{"name": "Text", "components": [{"class": "Label"}]}]}])");
    write("ui/parts/Open.clip.json", R"({"length": 0.2})");
    write("ui/parts/Close.clip.json", R"({"length": 0.2})");
    // UIHarborScreen has no notes either and draws no fault; the other two derive from it.
    screens_ = {&UIHarborScreen::staticClass(), &UIHarborPanel::staticClass(), &UIDockTab::staticClass()};
  }
  // Runs before the destructor of Packing, so objects are gone before assets are closed and the
  // folder is removed.
  ~GeneratedScreens() override { Lifecycle::reset(); }

  // Every widget lies in the window of its panel, next to the others and not on them.
  static void expectInOrder(const SceneObject& area) {
    // x and y are the middle of the window, hence the halves below.
    const Panel::Region region = area.get<Panel>()->baseClip();
    std::vector<Bounds> boxes;
    for (size_t i = 0; i < area.childCount(); ++i) {
      const Bounds box = widgetBounds(*area.childAt(i), area, true);
      EXPECT_GE(box.min.x, region.x - region.width / 2) << area.childAt(i)->name;
      EXPECT_LE(box.max.x, region.x + region.width / 2) << area.childAt(i)->name;
      // Only the upper edge is checked, so a long list may run on below the window.
      EXPECT_LE(box.max.y, region.y + region.height / 2) << area.childAt(i)->name;
      // Each box is compared with those before it, which covers every pair once. Boxes that share
      // an edge count as apart.
      for (const Bounds& other : boxes)
        EXPECT_TRUE(box.min.x >= other.max.x || box.max.x <= other.min.x || box.min.y >= other.max.y ||
                    box.max.y <= other.min.y)
            << area.childAt(i)->name;
      boxes.push_back(box);
    }
  }
};

TEST_F(GeneratedScreens, GetATemplateFromTheirFieldsOperationsAndNotes) {
  // This call also writes the bundle opened next, so it has to come first.
  ASSERT_EQ(problems(), "");
  assets::open("ui", bundle("ui"));
  const SceneObject* original = assets::loadTemplate("ui", "HarborPanel");
  ASSERT_TRUE(original);
  SceneObject* screen = instantiate(original);
  auto* panel = screen->get<UIHarborPanel>();
  ASSERT_TRUE(panel);
  EXPECT_EQ(screen->find("Root/Title")->get<Label>()->text(), "Harbor");
  EXPECT_EQ(screen->get<Panel>()->depth(), 7);
  expectInOrder(*screen->find("Root/Fields"));
  expectInOrder(*screen->find("Root/Buttons"));

  // --- Fields
  EXPECT_EQ(panel->kind, 3);
  EXPECT_TRUE(panel->kTitleLabel) << "of the base class";
  EXPECT_FALSE(panel->kFogMark->activeSelf());
  EXPECT_FALSE(panel->kUnused);
  EXPECT_TRUE(panel->kFlagship->kName) << "a card with what its class refers to";
  EXPECT_TRUE(panel->kWaves);
  EXPECT_EQ(panel->kBerths.size(), 2u);
  ASSERT_EQ(panel->kCranes.size(), 2u);
  EXPECT_NE(panel->kCranes[0].kBtn, panel->kCranes[1].kBtn);
  // The slot sits on the row inside the list, put there by the note "rows", and its own reference
  // is filled as well.
  const auto* slot = panel->kShips->row->get<UIShipSlot>();
  ASSERT_TRUE(slot);
  EXPECT_TRUE(slot->kName);

  // --- Operations
  panel->kSailBtn->clicked();
  panel->kWind->changed();
  screen->find("Root/Buttons/Berth2Btn")->get<Button>()->clicked();
  screen->find("Root/Buttons/CloseBtn")->get<Button>()->clicked();
  EXPECT_EQ(panel->done, "sail blow berth1 ");
  EXPECT_TRUE(panel->closed);
  // kSailBtn already calls OnClick_Sail, and a second button would do the same.
  EXPECT_FALSE(screen->find("Root/Buttons/SailBtn")) << "that operation has its button";
  EXPECT_FALSE(screen->find("Root/Buttons/AnieventhornBtn")) << "a clip calls that one";

  // --- Tabs
  DockTabs& tabs = *panel->kDocks;
  ASSERT_EQ(tabs.buttons.size(), 2u);
  EXPECT_EQ(tabs.buttons[1]->getInChildren<Label>()->text(), "West");
  tabs.buttons[1]->get<Button>()->clicked();
  EXPECT_EQ(tabs.chosen, 1);
  ASSERT_EQ(tabs.pages.size(), 2u);
  // The page named "DockTab" is an inactive instance of UIDockTab; the tab with an empty name has
  // no page.
  EXPECT_TRUE(tabs.pages[0]->get<UIDockTab>());
  EXPECT_FALSE(tabs.pages[0]->object()->activeSelf());
  EXPECT_FALSE(tabs.pages[1]);

  // --- Clips
  const auto* clips = screen->get<ClipPlayer>();
  // Clips 0 and 1 come from the part and 3 from the notes. Number 2 is named by neither, but still
  // has to be a clip with some length.
  ASSERT_EQ(clips->count(), 4u);
  EXPECT_FLOAT_EQ(clips->length(1), 0.2f);
  EXPECT_GT(clips->length(2), 0);
  EXPECT_FLOAT_EQ(clips->length(3), 0.5f);
  EXPECT_EQ(clips->clips[3]->events[0].operation, "OnAniEvent_Horn");
}

// The entry "screens" gives way to the screens whose notes name that scene. In Harbor this puts an
// inactive HarborPanel before Last, two children in all. In Placed the panel is there by hand, so
// the entry adds nothing, and the one child keeps its own active state.
TEST_F(GeneratedScreens, StandInTheirScenesUnlessPlacedByHand) {
  write("ui/Harbor.scene.json",
        R"({"objects": [{"name": "UI", "children": [{"screens": "Harbor"}, {"name": "Last"}]}]})");
  write("ui/Placed.scene.json", R"({"objects": [{"name": "UI", "children": [
    {"screens": "Harbor"}, {"template": "ui:HarborPanel", "name": "HarborPanel", "active": true}]}]})");
  ASSERT_EQ(problems(), "");
  assets::open("ui", bundle("ui"));
  for (const auto& [scene, active] : {std::pair("Harbor", false), std::pair("Placed", true)}) {
    const auto objects = assets::buildScene(scene);
    ASSERT_EQ((*objects)[0]->childCount(), active ? 1u : 2u) << scene;
    EXPECT_EQ((*objects)[0]->childAt(0)->name, "HarborPanel");
    EXPECT_EQ((*objects)[0]->childAt(0)->activeSelf(), active);
    dropTemplate((*objects)[0]);
  }
}

TEST_F(GeneratedScreens, WithoutNotesNeedATemplateMadeByHand) {
  // Added before the first pack, as screens_ is handed over at each call.
  screens_.push_back(&UIWharfPopup::staticClass());
  EXPECT_EQ(problems(), "UIWharfPopup: has neither a template \"WharfPopup\" nor layout notes\n");
  write("ui/WharfPopup.template.json",
        R"({"name": "WharfPopup", "components": [{"class": "UIWharfPopup"}]})");
  EXPECT_EQ(problems(), "");
}

}  // namespace
}  // namespace engine
