// News that close by themselves, one after the other.

#include "screens/MessageEventPopup.h"
#include "screens/UIAniEvent.h"
#include "support/lobby_fixture.h"

namespace {

using enum AppMgr::eSceneType;

class News : public LobbyTest {
 protected:
  // Starts a scene that has the news popup, inactive at first, and a screen "Other". The manager
  // of the scene before is destroyed first, so a test changes scenes by calling this again.
  void open(AppMgr::eSceneType scene) {
    constexpr std::string_view kNews =
        R"({"name": "MessageEventPopup", "active": false, "components": [{"class": "Panel"},
            {"class": "UIMessageEventPopup", "Type": "Loading", "kTextLabel": "Text"}],
            "children": [{"name": "Text", "components": [{"class": "Label"}]}]})";
    if (manager) destroy(manager->object());
    manager = start(scene, "FManager", std::string(kNews) + ", " + screen("Other", "Fixed"));
  }
  // Empty while the popup isn't among the active screens.
  std::string shown() const {
    const auto* popup = manager->GetActiveUI<UIMessageEventPopup>("MessageEventPopup");
    return popup ? popup->kTextLabel->text() : "";
  }
  Ref<FManager> manager;
};

TEST_F(News, FollowEachOtherIntoTheNextScene) {
  open(Lobby);
  for (const char* text : {"first", "second", "third"}) MessageEventPopup::AddMessageEventText(text);
  EXPECT_EQ(shown(), "first");
  wait(1.5f);
  MessageEventPopup::Show("at once");
  EXPECT_EQ(shown(), "at once");
  wait(1.5f);
  EXPECT_EQ(shown(), "at once") << "it has a time of its own";
  // That makes 2.2 seconds since "at once" came, enough for it to end. "first", which it pushed
  // aside, doesn't come back.
  wait(0.7f);
  EXPECT_EQ(shown(), "second");

  open(Title);
  MessageEventPopup::AddMessageEventText("fourth");
  // "third" and "fourth" are still waiting, as the queue outlives the manager. The new scene shows
  // nothing by itself; the next text added sets the queue going from its oldest entry.
  open(Stage);
  EXPECT_EQ(shown(), "");
  MessageEventPopup::AddMessageEventText("fifth");
  EXPECT_EQ(shown(), "third");
  for (const char* text : {"fourth", "fifth", ""}) {
    wait(2.1f);
    EXPECT_EQ(shown(), text);
  }
}

TEST_F(News, ClipsOpenAndCloseScreens) {
  open(Lobby);
  auto* clips = manager->object()->add<UIAniEvent>();
  clips->UIEventHideUI("Other");
  EXPECT_FALSE(manager->IsActiveUI("Other"));
  clips->UIEventShowUI("Other");
  EXPECT_TRUE(manager->IsActiveUI("Other"));
  // This comes last, since it switches off the object that the clips were added to, which is the
  // manager's own.
  clips->SelfHide();
  EXPECT_FALSE(manager->object()->activeSelf());
}

}  // namespace
