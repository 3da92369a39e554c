// The way from the title to home with the program's own content, while the game servers end the connection at
// each of its steps.

#include <filesystem>

#include "engine/asset/bundle_cache.h"
#include "engine/engine.h"
#include "engine/object/scenes.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "lobby/shell/GameScreens.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/MessagePopup.h"
#include "net/rmi/NETStatic.h"
#include "net/rmi/NetMgrRmi.h"
#include "server/TestServer.h"
#include "state/GameInfo.h"
#include "support/game_fixture.h"
#include "support/temp_folder.h"
#include "title/TitleUIManager.h"

namespace {

class RoadToLobby : public GameTest {
 protected:
  void SetUp() override {
    GameTest::SetUp();
    settings::close();
    ASSERT_TRUE(server.Listen({.address = std::string(kInsideProcess),
                               .version = NetMgrRmi::ProtocolVersion("", eServerType::LOGIN)}));
    const std::filesystem::path builtIn =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/builtin";
    ASSERT_TRUE(program::start({.builtInBundle = builtIn,
                                .dataFolder = folder / "data",
                                .headless = true,
                                .scripted = true,
                                .now = DateTime(2024, 3, 5, 21, 7, 9),
                                .configuration = {{"m_Network", "true"}}}));
    bundleCache::setFolder({});
    GameScreens::Connect();
    settings::setInt("TERMSOFUSE", 1);
    scenes::load("Title");
    reach(server.login.connection.port());
  }
  void TearDown() override {
    program::stop();
    Screens::Use(nullptr);
    FLocalizeString::Release();
    clock::useDevice();
    GameTest::TearDown();
  }

  // Where the program looks for the login server.
  static void reach(uint16_t port) {
    Config& build = *AppMgr::Instance()->configData;
    build.m_TestAddr.fill(std::string(kInsideProcess));
    build.m_TestPort.fill(port);
  }
  void frames(int32_t count) {
    for (; count > 0; --count) {
      program::frame(kFixedFrame);
      server.Step();
    }
  }
  template <class Condition>
  bool until(Condition condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    for (; !condition(); frames(1))
      if (std::chrono::steady_clock::now() > end) return false;
    return true;
  }

  static bool isAsked() { return MessagePopup::IsActive; }
  static bool isHome() {
    const LobbyUIManager* lobby = LobbyUIManager::Instance();
    return lobby && lobby->IsActiveUI("MainPanel");
  }
  static bool canStart() {
    const TitleUIManager* title = TitleUIManager::Instance();
    return title && title->TitleProgress == TITLEPROGRESS::WAIT && !title->bloadingscene;
  }
  void answer() {
    MessagePopup::GetMessagePopup()->OnClickOK();
    frames(30);
  }
  // Over the question about a download, if there is one.
  bool start() {
    if (!until([] { return isAsked() || canStart(); })) return false;
    if (isAsked()) MessagePopup::GetMessagePopup()->OnClickYes();
    if (!until(canStart)) return false;
    TitleUIManager::Instance()->OnClick_Start();
    return true;
  }

  TempFolder folder;
  TestServer server;
};

TEST_F(RoadToLobby, EveryCutHasItsMessageAndAWayOn) {
  struct Case {
    std::optional<RmiId> cut;  // none: nobody listens
    int32_t text;
  };
  const Case cases[] = {
      {{}, 3068}, {LoginC2S::Common::ReqAccountAuthLogin, 3132}, {LoginC2S::Common::ReqMoveToLobby, 3132}};
  for (const Case& c : cases) {
    SCOPED_TRACE(c.text);
    reach(c.cut ? server.login.connection.port() : 999);
    if (c.cut) server.world.troubles.emplace(*c.cut, Trouble::Cut);
    ASSERT_TRUE(start());
    ASSERT_TRUE(until(isAsked));
    EXPECT_EQ(MessagePopup::GetMessagePopup()->kText->text(), FLocalizeString::Instance()->GetText(c.text));
    answer();
    EXPECT_FALSE(isAsked());
    ASSERT_EQ(TitleUIManager::Instance()->TitleProgress, TITLEPROGRESS::NONE);
    TitleUIManager::Instance()->OnClick_Progress();
  }

  server.world.troubles.emplace(GlobalC2S::Common::ReqReflashLoginBonus, Trouble::Cut);
  ASSERT_TRUE(start());
  ASSERT_TRUE(until(isHome));
  ASSERT_TRUE(until(isAsked));
  EXPECT_EQ(MessagePopup::GetMessagePopup()->kText->text(), FLocalizeString::Instance()->GetText(3131));
  answer();
  ASSERT_TRUE(start());
  ASSERT_TRUE(until(isHome));
  frames(20 * 60);
  EXPECT_FALSE(isAsked());
  EXPECT_TRUE(GameInfo::Instance()->IsConnect());
}

}  // namespace
