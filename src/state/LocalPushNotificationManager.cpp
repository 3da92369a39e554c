/*
 * Turns the account and the saved options into scheduled reminders and topic subscriptions. Init
 * prepares the channel and starts the push service, whose token arrives later in OnTokenReceived
 * and brings the first subscriptions. From then on onPause does the work: going to the background
 * cancels, subscribes and schedules anew, while coming back only cancels. All reminders end in
 * Schedule, which needs the channel name that Init sets. The token held in m_fcmToken gates both
 * SendPushToken and the web requests of OnSetSubscribe.
 */
#include "state/LocalPushNotificationManager.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/FSaveData.h"
#include "engine/math/random.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "engine/web/web.h"

REGISTER_CLASS(LocalPushNotificationManager)

namespace {

constexpr const char* kChannel = "Vorhal";
std::string zoneTopic(int32_t hours) { return fillIn("gmt_{0}", hours); }

// Takes the bare name, such as "lang_en", and adds the prefixed form itself, so callers must not
// pass a name that already begins with "/topics/".
void subscribe(const std::string& topic) {
  PushMessaging::Instance().Subscribe(topic);
  PushMessaging::Instance().Subscribe("/topics/" + topic);
}
void unsubscribe(const std::string& topic) { PushMessaging::Instance().Unsubscribe(topic); }
void unsubscribeWithTest(const std::string& topic) {
  unsubscribe(topic);
  unsubscribe(topic + "_dev");
}

}  // namespace

// Runs from both onCreated and onStarted. A second instance destroys itself before it touches
// anything shared, and the flag makes the later call on the real one do nothing.
void LocalPushNotificationManager::Init() {
  if (Instance() != this) return destroy(object());
  if (std::exchange(m_bIsInit, true)) return;
  DontDestroyOnLoad();
  RemoveAllNotification();
  m_androidDefaultChannelName = kChannel;
  // The channel has to exist before the first reminder: Android 8 and later drop notifications
  // that name an unknown one.
  AddNotificationChannel(kChannel, "Vorhal_Local_Notification", LocalNotifications::Importance::High,
                         "Defailt Vorhal Local Notification Channel");
  PushMessaging::Instance().Start(
      {this, &LocalPushNotificationManager::OnTokenReceived},
      [](const std::string& state) { log::error("There are no pushes on this device: {0}", state); });
}

// --- Reminders

void LocalPushNotificationManager::RemoveAllNotification() { LocalNotifications::Instance().CancelAll(); }

void LocalPushNotificationManager::AddNotificationChannel(const std::string& channelId,
                                                          const std::string& channelName,
                                                          LocalNotifications::Importance importance,
                                                          const std::string& channelDesc) {
  LocalNotifications::Instance().Register({channelId, channelName, importance, channelDesc});
}

void LocalPushNotificationManager::AddScheduleNotification(int32_t, const std::string& title,
                                                           const std::string& desc, int32_t addHour,
                                                           int32_t addMin, int32_t addSec) {
  // Adds up in double, so large hours can't overflow an int32_t: 1 hour, 30 minutes and 15 seconds
  // give 5415 seconds. The id is ignored, as reminders are only cancelled together.
  Schedule(title, desc, TimeSpan::fromSeconds(addHour * 3600.0 + addMin * 60.0 + addSec));
}

void LocalPushNotificationManager::AddLocalNotificationGoods(int32_t, const std::string& title,
                                                             int32_t txtIndex, int32_t ticketNow,
                                                             int32_t ticketMax, int32_t updateTimeSec) {
  // A full or overfull stock gets no reminder, which also keeps the delay below from being zero or
  // negative.
  if (ticketNow >= ticketMax) return;
  // The leading double makes the subtraction and the later product floating point, so neither
  // overflows. With 3 of 10 and 300 seconds each, 7 are missing and the reminder comes after 2100
  // seconds.
  const double missing = double{1} * ticketMax - ticketNow;
  Schedule(title, TextOf(txtIndex), TimeSpan::fromSeconds(missing * updateTimeSec));
}

void LocalPushNotificationManager::Schedule(const std::string& title, const std::string& text,
                                            TimeSpan after) {
  LocalNotifications::Instance().Schedule(
      {m_androidDefaultChannelName, title, text, clock::localNow() + after});
}

void LocalPushNotificationManager::onPause(bool paused) {
  const AppMgr::eSceneType scene = AppMgr::Instance()->SceneType;
  // Before the game proper neither direction does anything, so reminders from an earlier run
  // aren't touched here.
  if (scene == AppMgr::eSceneType::None || scene == AppMgr::eSceneType::Title) return;
  if (!paused) return RemoveAllNotification();
  const std::optional<Account> account = GetAccount();
  if (!account) return;
  // Cancelling first keeps two pauses without a return between them from scheduling everything
  // twice.
  RemoveAllNotification();
  if (FSaveData::Instance()->bPushAll) {
    SetFCMSubscribe();
    ScheduleReminders(*account);
  } else {
    // With bPushAll off this drops the player's own language too, since the method reads that
    // option itself.
    UnSubscribeLanguage();
    UnSubscribeNightPush();
    UnSubscribeGlobalPush();
  }
}

void LocalPushNotificationManager::ScheduleReminders(const Account& account) {
  // Titles and texts lie at a fixed distance in the text table: message 25012 has its title at
  // 23012. For facilities the type is added to both bases, so type 1 uses 23007 and 25007.
  constexpr int32_t kTitleOfMessage = -2000;                        // from its text
  constexpr int32_t kFacilityTitle = 23006, kFacilityText = 25006;  // and the facility's type
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const GameConfig& config = CurrentGameConfig();

  // One message is picked at random at each pause; an empty list has to be skipped, as there would
  // be no element to index.
  if (const auto& messages = config.CharLoginMsgStringIdx; !messages.empty()) {
    const int32_t text =
        messages[static_cast<size_t>(random::below(0, static_cast<int32_t>(messages.size())))];
    Schedule(texts.GetText(text + kTitleOfMessage), texts.GetText(text),
             TimeSpan::fromHours(config.CharLoginMsgAddHour));
  }
  // Each unfinished job gets its own reminder. One with no time left is passed over, for its
  // moment is not in the future.
  for (const Account::Job& job : account.jobs)
    if (job.left > TimeSpan())
      Schedule(texts.GetText(kFacilityTitle + job.facilityType),
               texts.GetText(kFacilityText + job.facilityType), job.left);
  // This option governs both refill reminders below, but not the login message or the facilities
  // above.
  if (!FSaveData::Instance()->bPushAP) return;
  AddLocalNotificationGoods(0, texts.GetText(23101), 25012, account.ap, account.maxAP,
                            config.APUpdateTimeSec);
  AddLocalNotificationGoods(0, texts.GetText(23102), 25013, account.bp, config.BPMaxCount,
                            config.BPUpdateTimeSec);
}

// --- Topics

void LocalPushNotificationManager::SubscribePlatform() { subscribe("aos"); }

void LocalPushNotificationManager::SetPlatformFCMSubscribe() {
  SubscribePlatform();
  SetFCMSubscribe();
}

void LocalPushNotificationManager::SetFCMSubscribe() {
  const FSaveData& options = *FSaveData::Instance();
  if (!options.bPushAll) return;
  subscribe(fillIn("lang_{0}", LanguageOf(FLocalizeString::Language()).pushCode));
  // Clears the topics of all time zones, so that after a journey the old zone doesn't linger. It
  // must come before the zone is subscribed below, or the loop would take that one away again.
  UnSubscribeNightPush();
  // "gmt_all" needs both options. Without night pushes the topic of the player's own zone is used
  // instead, as "gmt_9" at an offset of 9 hours. With night pushes but no event pushes, neither is
  // subscribed.
  if (options.bPushNigth && options.bPushEvent)
    subscribe("gmt_all");
  else
    UnSubscribeGlobalPush();
  if (!options.bPushNigth) PushMessaging::Instance().Subscribe(zoneTopic(clock::baseUtcOffset().hours()));
  const auto& config = AppMgr::Instance()->configData;
  // A configuration that hasn't arrived counts like one without live pushes.
  if (!config || !config->m_LivePush) subscribe("dev");
}

void LocalPushNotificationManager::UnSubscribeLanguage() {
  const bool wantsPushes = FSaveData::Instance()->bPushAll;
  // The current language keeps its "lang_" topic only while pushes are wanted; the "all_" and
  // "aos_" topics go for every language, the current one included.
  for (const Language& language : kLanguages) {
    const std::string code(language.pushCode);
    if (!wantsPushes || language.id != FLocalizeString::Language()) unsubscribe("lang_" + code);
    unsubscribeWithTest("all_" + code);
    unsubscribeWithTest("aos_" + code);
  }
  unsubscribe("dev");
}

void LocalPushNotificationManager::UnSubscribeNightPush() {
  // Whole-hour offsets from UTC range from -12 to 14, so the loop reaches any zone the device may
  // have been in before.
  for (int32_t hours = -12; hours <= 14; ++hours) {
    for (const Language& language : kLanguages)
      unsubscribeWithTest(fillIn("all_night_{0}_{1}", hours, language.pushCode));
    unsubscribe(zoneTopic(hours));
  }
}

void LocalPushNotificationManager::UnSubscribeGlobalPush() { unsubscribe("gmt_all"); }

// --- The device's token

void LocalPushNotificationManager::OnTokenReceived(const std::string& token) {
  // An empty token leaves the previous one, its setting and the topics as they are.
  if (token.empty()) return;
  RemoveAllNotification();
  SetFCMSubscribe();
  settings::setText("FCM_PUSH_TOKEN_ORIGIN", token);
  m_fcmToken = token;
}

void LocalPushNotificationManager::SendPushToken() {
  // Compares with the token stored under the server's key, not the one OnTokenReceived writes.
  // Nothing is noted here, so until that key holds the current token each call sends it again.
  if (!m_fcmToken.empty() && m_fcmToken != settings::getText("FCM_PUSH_TOKEN_SERVER")) SendToken(m_fcmToken);
}

void LocalPushNotificationManager::OnSetSubscribe(const std::vector<std::string>& topics) {
  if (!topics.empty() && !m_fcmToken.empty()) start(Register(topics));
}

// The topics are taken by value because the routine lives on across its waits, when the caller's
// vector may be gone.
Routine LocalPushNotificationManager::Register(std::vector<std::string> topics) {
  for (const std::string& topic : topics) {
    // Read anew for each topic, since it may change while the previous request is awaited. Without
    // an address or key the remaining topics are given up.
    const auto config = AppMgr::Instance()->configData;
    if (!config || config->PushServiceAddr.empty() || config->GetPushServerKey().empty()) co_return;
    // Token and topic are escaped because either may hold characters, such as a slash or colon,
    // that have a meaning in an address.
    const std::string address = fillIn("{0}/iid/v1/{1}/rel/topics/{2}", config->PushServiceAddr,
                                       web::escaped(m_fcmToken), web::escaped(topic));
    WebOptions options;
    options.headers.emplace_back("authorization", "key=" + config->GetPushServerKey());
    // One request ends before the next begins. Its answer isn't looked at, so a refused topic
    // doesn't hold up those after it.
    co_await finished(web::post(address, {}, options));
  }
}

// --- Requests

void LocalPushNotificationManager::OnNet_RefrashUserInfo(int32_t result, const PktMsgType*) {
  // A failed request changes nothing on screen, and the answer may arrive after the player has
  // left the lobby, where these panels belong.
  if (result != 0 || AppMgr::Instance()->SceneType != AppMgr::eSceneType::Lobby) return;
  auto* lobby = scenes::findOfType<FManager>();
  if (!lobby) return;
  lobby->Renewal("TopPanel");
  lobby->Renewal("GoodsPopup");
}
