/*
 * Checks which topics the notification manager subscribes to, which reminders it schedules when
 * the game goes away, and how it hands its token to servers. SetUp freezes the clock, picks a
 * language and points the account callback at the fixture; a test then changes options or the
 * account, drives the manager and reads the lists that the messaging and reminder services keep.
 * The callbacks are global and capture the fixture or a test's locals, so TearDown empties them
 * before those objects go.
 */
#include "state/LocalPushNotificationManager.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/FSaveData.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "support/frames.h"
#include "support/game_fixture.h"
#include "support/http_server.h"

namespace {

class Notifications : public GameTest {
 protected:
  using Account = LocalPushNotificationManager::Account;

  void SetUp() override {
    GameTest::SetUp();
    PushMessaging::Use(nullptr);
    LocalNotifications::Use(nullptr);
    // A clock that stands still makes the seconds until a reminder exact enough to compare with
    // EXPECT_EQ. The offset of -3.5 hours gives the topic gmt_-3: it is cut toward zero, not
    // rounded down to -4.
    clock::setManual(DateTime(2024, 5, 31, 12), {.baseOffset = TimeSpan::fromHours(-3.5)});
    FLocalizeString::Instance()->InitLocalize(eLANGUAGE::CHS);
    manager = LocalPushNotificationManager::Instance();
    LocalPushNotificationManager::GetAccount =
        Callback<std::optional<Account>()>::unowned([this] { return account; });
  }
  void TearDown() override {
    LocalPushNotificationManager::GetAccount = {};
    LocalPushNotificationManager::SendToken = {};
    FindGameConfig = {};
    clock::useDevice();
    FLocalizeString::Release();
    GameTest::TearDown();
  }

  static std::string topics() {
    std::string all;
    for (const std::string& topic : PushMessaging::Instance().topics) all += topic + " ";
    return all;
  }
  // Seconds until each reminder.
  static std::vector<double> scheduled() {
    std::vector<double> all;
    for (const auto& reminder : LocalNotifications::Instance().scheduled)
      all.push_back((reminder.time - clock::localNow()).totalSeconds());
    return all;
  }
  // The scene has to be set before the pause, because the pause reads it to decide what to
  // schedule.
  static void pause(AppMgr::eSceneType scene) {
    AppMgr::Instance()->SceneType = scene;
    Lifecycle::applicationPaused(true);
  }

  LocalPushNotificationManager* manager = nullptr;
  std::optional<Account> account;
};

TEST_F(Notifications, FollowTheOptions) {
  struct Case {
    bool all, event, night;
    std::string_view topics;
  };
  // The rows build on each other, since the manager keeps its topics between them. Row two must
  // take off gmt_all from row one, and row three must put a gmt topic back, this time the one for
  // the player's own offset because night pushes are off.
  const Case cases[] = {
      {true, true, true, "aos dev gmt_all lang_zhs "},
      {true, false, true, "aos dev lang_zhs "},
      {true, true, false, "aos dev gmt_-3 lang_zhs "},
      {false, true, true, "aos dev gmt_-3 lang_zhs "},  // nothing was taken off yet
  };
  for (const Case& c : cases) {
    FSaveData& options = *FSaveData::Instance();
    options.bPushAll = c.all;
    options.bPushEvent = c.event;
    options.bPushNigth = c.night;
    manager->SetPlatformFCMSubscribe();
    EXPECT_EQ(topics(), c.topics);
  }
  // Together these take off the language, gmt and dev topics; the platform topic aos stays.
  manager->UnSubscribeLanguage();
  manager->UnSubscribeNightPush();
  manager->UnSubscribeGlobalPush();
  EXPECT_EQ(topics(), "aos ");
}

TEST_F(Notifications, FollowTheLanguage) {
  manager->SetFCMSubscribe();
  FLocalizeString::Instance()->InitLocalize(eLANGUAGE::ESP);
  // The language has already changed to ESP here, yet lang_zhs must still go, so the topic to drop
  // can't be derived from the current language alone.
  manager->UnSubscribeLanguage();
  manager->UnSubscribeNightPush();
  manager->SetFCMSubscribe();
  EXPECT_EQ(topics(), "dev gmt_-3 lang_es ");
}

TEST_F(Notifications, RemindOfWhatIsDoneWhileTheGameIsAway) {
  GameConfig config;
  config.CharLoginMsgStringIdx = {25501};
  FindGameConfig = Callback<const GameConfig*()>::unowned([&config] { return &config; });
  constexpr double kHour = 3600;
  // Job 2 ended an hour ago and must not yield a reminder. With ap at 7 of 10, three points are
  // missing.
  account = Account{
      .jobs = {{1, TimeSpan::fromHours(26)}, {2, TimeSpan::fromHours(-1)}}, .ap = 7, .maxAP = 10, .bp = 5};

  manager->AddScheduleNotification(0, "old", "", 1, 0, 0);
  pause(AppMgr::eSceneType::Title);
  // In the title scene the pause adds nothing and leaves the reminder set by hand, one hour ahead,
  // in place.
  EXPECT_EQ(scheduled(), (std::vector<double>{kHour}));
  pause(AppMgr::eSceneType::Lobby);
  // The lobby pause drops the old reminder and sets its own: the login message after a day, job 1
  // after 26 hours, and 540 seconds, which is 180 for each of the three missing points.
  EXPECT_EQ(scheduled(), (std::vector<double>{24 * kHour, 26 * kHour, 540}));
  Lifecycle::applicationPaused(false);
  EXPECT_TRUE(scheduled().empty());

  FSaveData::Instance()->bPushAll = false;
  pause(AppMgr::eSceneType::Lobby);
  EXPECT_TRUE(scheduled().empty());
  EXPECT_EQ(topics(), "");
}

TEST_F(Notifications, SendATokenUntilTheServerHasIt) {
  std::string sent;
  LocalPushNotificationManager::SendToken =
      Callback<void(const std::string&)>::unowned([&](const std::string& token) { sent += token; });
  manager->SendPushToken();
  PushMessaging::Instance().handler("");
  PushMessaging::Instance().handler("abc");
  EXPECT_EQ(manager->FcmToken(), "abc");
  manager->SendPushToken();
  settings::setText("FCM_PUSH_TOKEN_SERVER", "abc");  // as its answer does
  manager->SendPushToken();
  // One copy of the token proves that the call before a token arrived and the one after the
  // server's copy matched both sent nothing.
  EXPECT_EQ(sent, "abc");
}

TEST_F(Notifications, RegisterTopicsOverTheWeb) {
  HttpServer server;
  Config& config = *AppMgr::Instance()->configData;
  config.PushServiceAddr = server.address();
  PushMessaging::Instance().handler("a/b");
  manager->OnSetSubscribe({"news"});  // without a key nothing is sent
  config.PushServerKey = "secret";
  manager->OnSetSubscribe({"news", "sale"});
  ASSERT_TRUE(stepWebUntil([&] {
    playFrame();
    return server.questions().size() >= 2;
  }));
  EXPECT_EQ(server.questions()[0].address, "/iid/v1/a%2Fb/rel/topics/news");
  // Had the call without a key sent its topic, the second request would be news again and not
  // sale. The slash in the token must be escaped, or it would split the path.
  EXPECT_EQ(server.questions()[1].address, "/iid/v1/a%2Fb/rel/topics/sale");
  EXPECT_NE(server.questions()[1].headers.find("key=secret"), std::string::npos);
}

}  // namespace
