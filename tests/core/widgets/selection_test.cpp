/*
 * Builds tab bars, a toggle and a check group from templates, clicks them, and checks which
 * buttons and pages are shown. The tab tests share one kind of bar: its events are written to a
 * story and answered with a flag, which lets a test refuse a selection, and its look is boiled
 * down to a short string to compare. The toggle and the group get answers of their own.
 */
#include "core/widgets/FGroupCheck.h"
#include "core/widgets/FTab.h"
#include "core/widgets/FToggle.h"
#include "support/screen_fixture.h"

namespace {

class Selections : public ScreenTest {
 protected:
  // The names of the children must agree with look(), which finds them by name: SelSpr and
  // SelLabel show when selected, Spr and Label when not.
  static std::string button(std::string_view name) {
    return replaceAll(
        R"({"name": "NAME", "components": [{"class": "Widget"}, {"class": "Button"}], "children": [
        {"name": "SelSpr"}, {"name": "SelLabel", "components": [{"class": "Label"}]}, {"name": "Spr"},
        {"name": "Label", "components": [{"class": "Label"}]}, {"name": "LockSpr"},
        {"name": "CheckSpr", "components": [{"class": "Sprite"}]}]})",
        "NAME", name);
  }
  // The bar starts inactive and is switched on after the callback is set, so the event of its
  // first selection is heard as well. There are three buttons but two pages, which leaves C
  // without one. Extra fields are pasted after a list, so they must begin with a comma.
  FTab* makeTabs(std::string_view fields = "") {
    openTemplates({fillIn(R"({"name": "Bar", "active": false, "components": [{"class": "FTab",
        "kBtnList": ["A", "B", "C"], "kTabList": ["PageA", "PageB"]{0}}], "children": [
          {1}, {2}, {3}, {"name": "PageA", "components": [{"class": "FComponent", "Type": "Tab"}]},
          {"name": "PageB", "components": [{"class": "FComponent", "Type": "Tab"}]}]})",
                          fields, button("A"), button("B"), button("C"))});
    auto* tabs = place("Bar")->get<FTab>();
    tabs->EventCallBack = OnEventTabSelect::unowned([this](int32_t select, SelectEvent type) {
      story += fillIn("{0} {1}, ", type, select);
      return accepts;
    });
    tabs->object()->setActive(true);
    return tabs;
  }
  // The buttons that look selected, then the pages that are shown, then the locks.
  static std::string look(const FTab* tabs) {
    // "B/B/" means that button B looks selected, PageB is shown and nothing is locked.
    std::string selected, pages, locks;
    for (const char* name : {"A", "B", "C"}) {
      const SceneObject* button = tabs->object()->child(name);
      const bool isSelected = button->child("SelSpr")->activeSelf();
      EXPECT_EQ(button->child("SelLabel")->activeSelf(), isSelected);
      EXPECT_EQ(button->child("Spr")->activeSelf(), !isSelected);
      EXPECT_EQ(button->child("Label")->activeSelf(), !isSelected);
      if (isSelected) selected += name;
      // C has no page, so this may be null.
      const SceneObject* page = tabs->object()->child(fillIn("Page{0}", name));
      if (page && page->activeSelf()) pages += name;
      if (button->child("LockSpr")->activeSelf()) locks += name;
    }
    return fillIn("{0}/{1}/{2}", selected, pages, locks);
  }
  std::string told() { return std::exchange(story, {}); }

  std::string story;
  bool accepts = true;
};

TEST_F(Selections, OfATabShowItsButtonAndItsPage) {
  FTab* tabs = makeTabs(R"(, "kSelectTab": 1)");
  EXPECT_EQ(told(), "Enable 1, ");
  EXPECT_EQ(look(tabs), "B/B/");
  tabs->OnClickTab(0);
  EXPECT_EQ(told(), "Click 0, ");
  EXPECT_EQ(look(tabs), "A/A/");
  tabs->SetTab(2, SelectEvent::Code);
  EXPECT_EQ(look(tabs), "C//") << "a tab may have no page";

  accepts = false;
  // A refused click leaves both the look and kSelectTab as they were.
  tabs->OnClickTab(1);
  EXPECT_EQ(look(tabs), "C//");
  EXPECT_EQ(tabs->kSelectTab, 2);
  accepts = true;
  // There is no button 7, so nothing stays selected.
  tabs->SetTab(7, SelectEvent::Code);
  EXPECT_EQ(look(tabs), "//");
}

TEST_F(Selections, OfSeveralTabsAreIndependent) {
  FTab* tabs = makeTabs(R"(, "multiTab": true, "disableOnStart": true)");
  EXPECT_EQ(look(tabs), "//");
  // A click flips one tab and leaves the others: B on, A on, B off. There is no tab 9, so that
  // click changes nothing.
  for (const auto& [click, expected] : std::initializer_list<std::pair<int32_t, const char*>>{
           {1, "B/B/"}, {0, "AB/AB/"}, {1, "A/A/"}, {9, "A/A/"}}) {
    tabs->OnClickTab(click);
    EXPECT_EQ(look(tabs), expected) << click;
  }
  EXPECT_EQ(tabs->kSelectTab, 0) << "it doesn't follow";
  tabs->DisableTabAnotherIndex(0);
  EXPECT_EQ(look(tabs), "A/A/");
}

TEST_F(Selections, ShowLocksUnlessThereIsACheckMark) {
  FTab* tabs = makeTabs();
  tabs->SetEnabled(1, false, false);
  EXPECT_EQ(look(tabs), "A/A/B");
  tabs->SetTab(2, SelectEvent::Code);
  EXPECT_EQ(look(tabs), "C//B") << "it stays locked, whatever is selected";
  // Disabled with a check mark: the mark takes the place of the lock.
  tabs->SetEnabled(1, false, true);
  tabs->SetTab(0, SelectEvent::Code);
  EXPECT_EQ(look(tabs), "A/A/");
  EXPECT_TRUE(tabs->kBtnList[1]->child("CheckSpr")->activeSelf());
  tabs->SetEnabled(1, true, false);
  EXPECT_TRUE(tabs->kBtnList[1]->get<Button>()->enabled());

  tabs->SetTabLabel(1, "Cards");
  EXPECT_EQ(tabs->kBtnList[1]->child("Label")->get<Label>()->text(), "Cards");
  // One below the first and one past the last: the calls must do no harm, and the question is
  // answered with false.
  for (const int32_t outside : {-1, 3}) {
    tabs->SetEnabled(outside, true, true);
    tabs->SetTabLabel(outside, "Nowhere");
    EXPECT_FALSE(tabs->GetTabButtonSelectCheck(outside));
  }
}

TEST_F(Selections, OfAToggleFollowTheSecondAnswer) {
  openTemplates(
      {R"({"name": "Switch", "components": [{"class": "FToggle", "kBtnList": ["Off", "On"], "kSelect": 1}],
                     "children": [{"name": "Off"}, {"name": "On"}]})"});
  auto* toggle = place("Switch")->get<FToggle>();
  const auto shown = [toggle] {
    return toggle->kBtnList[0]->activeSelf() ? toggle->kBtnList[1]->activeSelf() ? "both" : "off" : "on";
  };
  EXPECT_STREQ(shown(), "on");
  // The click names the button that is shown, and the switch goes to the other one: 1 leads to
  // "off".
  toggle->OnClickToggle(1);
  EXPECT_STREQ(shown(), "off");
  bool first = false, second = true;
  toggle->EventCallBack = OnEventTabSelect::unowned([&](int32_t, SelectEvent) { return first; });
  toggle->OnClickToggle(0);
  EXPECT_STREQ(shown(), "off");
  toggle->EventCallBackToggle = OnEventTabSelectComponent::unowned(
      [&](int32_t, SelectEvent, FToggle* asked) { return second && asked == toggle; });
  // The first callback still says no, but once there is a second one its answer counts alone.
  toggle->OnClickToggle(0);
  EXPECT_STREQ(shown(), "on");
  first = true;
  second = false;
  toggle->OnClickToggle(1);
  EXPECT_STREQ(shown(), "on");
  EXPECT_EQ(toggle->kSelect, 1);
}

TEST_F(Selections, OfAGroupAreNotedWhenTheScreenAgrees) {
  openTemplates(
      {R"({"name": "Group", "components": [{"class": "FGroupCheck", "kCheckList": ["A", "B"]}], "children": [
      {"name": "A", "components": [{"class": "Widget"}, {"class": "Toggle", "group": 1, "value": true,
        "changed": {"operation": "OnClickCheck", "argument": 0}}]},
      {"name": "B", "position": [200, 0], "components": [{"class": "Widget"}, {"class": "Toggle", "group": 1,
        "changed": {"operation": "OnClickCheck", "argument": 1}}]}]})"});
  auto* group = place("Group")->get<FGroupCheck>();
  // Agrees just to the toggle that is switched on, so A's going off can't be noted in place of B's
  // going on.
  group->EventCallBack = FGroupCheck::OnEventChangeCheck::unowned([](int32_t, bool state) { return state; });
  click(group->kCheckList[1]);
  EXPECT_EQ(group->kSelectIdx, 1);
  EXPECT_TRUE(group->kCheckList[1]->value());
}

}  // namespace
