// The way from the title to home with the program's own content: while the game servers end the connection at
// each of its steps, and after the program was killed on it.

#include <set>

#include "battle/hud/GameUIManager.h"
#include "core/LayerHook.h"
#include "core/device/notifications.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "lobby/shell/LobbyUIManager.h"
#include "net/rmi/NETStatic.h"
#include "net/rmi/NetMgrRmi.h"
#include "offline/NetLocalSvr.h"
#include "requests/stages.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"
#include "support/shell.h"
#include "support/whole_program.h"
#include "title/TitleUIManager.h"

namespace {

class RoadToLobby : public WholeProgramTest {};

TEST_F(RoadToLobby, EveryCutHasItsMessageAndAWayOn) {
  begin("true");
  ASSERT_TRUE(server.Listen({.address = std::string(kInsideProcess),
                             .version = NetMgrRmi::ProtocolVersion("", eServerType::LOGIN)}));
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
  EXPECT_TRUE(account().IsConnect());
}

// What the layers below ask of those above, once all of the program is there.
TEST_F(RoadToLobby, HooksAreAnsweredOrWaitForTheTitle) {
  begin("true");
  ASSERT_TRUE(server.Listen({.address = std::string(kInsideProcess),
                             .version = NetMgrRmi::ProtocolVersion("", eServerType::LOGIN)}));
  reach(server.login.connection.port());
  ASSERT_TRUE(start());
  ASSERT_TRUE(until(isHome));
  frames(60);

  std::set<std::string_view> waiting;
  for (const KnownHook& hook : KnownHooks())
    if (!hook.isSet()) waiting.insert(hook.name);
  EXPECT_EQ(waiting, (std::set<std::string_view>{// a popup of advertisements, which never comes
                                                 "ShowBannerPopup",
                                                 // the title answers these while it is there
                                                 "IsUpdateSystemBundle", "PlayTitleClick",
                                                 "ShowDisableCreateNewUser", "ToTouchToStart"}));

  // A stage that is started can go on after the program has ended.
  Send_ReqStageStart(Rows().Stages.rows()[0].ID, account().GetMainCharUID(), 0, false, false, nullptr);
  EXPECT_TRUE(settings::has("SAVE_STAGE_ID_"));

  // Tickets are missing now, which the player will be told when they are there.
  frames(60);
  LocalNotifications::Instance().CancelAll();
  Lifecycle::applicationPaused(true);
  EXPECT_FALSE(LocalNotifications::Instance().scheduled.empty());
}

// By hundredths of a second; a first start takes about half a second.
class KilledFirstStart : public RoadToLobby, public testing::WithParamInterface<int> {};

TEST_P(KilledFirstStart, IsFollowedByANormalOne) {
  files::write(folder / "first.play",
               "until LawPopup\ntap LawPopup.OnClick_OKBtn\nuntil MessagePopup 3000\n"
               "tap MessagePopup.OnClickYes\nuntil TitlePanel.OnClick_StartBtn 9000\n"
               "tap TitlePanel.OnClick_StartBtn\nuntil MainPanel\nwait 90000\n");
  const std::string first =
      fillIn("timeout -s KILL 0.{0} {1} --headless --fast --data {2} --script {3} >{4} 2>&1; [ $? = 137 ]",
             GetParam(), shellWord(besideTests("play")), shellWord(folder / "data"),
             shellWord(folder / "first.play"), shellWord(folder / "log"));
  EXPECT_EQ(std::system(first.c_str()), 0) << "it wasn't killed";

  begin("false");
  NetLocalSvr::Instance();
  ASSERT_TRUE(start());
  EXPECT_TRUE(until([] { return isHome() || GameUIManager::Instance(); })) << "new players begin in a stage";
}
INSTANTIATE_TEST_SUITE_P(Moments, KilledFirstStart, testing::Values(13, 21, 28, 34, 39, 45, 52, 60, 71, 88));

}  // namespace
