#pragma once
// LocalPushNotificationManager: reminders and pushes, as the player's options allow them.
//
// Reminders exist only while the game is in the background: they are scheduled when it goes there, from the
// account as it is then, and cancelled when it comes back. Pushes reach whoever subscribed their topic;
// topics follow the player's language, time zone and options.

#include <optional>
#include <string>
#include <vector>

#include "core/LayerHook.h"
#include "core/Singleton.h"
#include "core/device/notifications.h"

struct PktMsgType;

class LocalPushNotificationManager : public MonoSingleton<LocalPushNotificationManager> {
  CLASS(LocalPushNotificationManager, MonoSingleton<LocalPushNotificationManager>)

  void Init();

  // --- Reminders
  void RemoveAllNotification();
  void AddNotificationChannel(const std::string& channelId, const std::string& channelName,
                              LocalNotifications::Importance importance, const std::string& channelDesc);
  void AddScheduleNotification(int32_t notificationId, const std::string& title, const std::string& desc,
                               int32_t addHour, int32_t addMin, int32_t addSec);
  // When a point that comes back every `updateTimeSec` seconds will have filled up.
  void AddLocalNotificationGoods(int32_t notificationId, const std::string& title, int32_t txtIndex,
                                 int32_t ticketNow, int32_t ticketMax, int32_t updateTimeSec);
  // Single ones stay: the next return to the game cancels them all.
  void RemoveNotification(int32_t /*notificationID*/) {}
  void RemoveFacilityNotification(int32_t /*facilityTableId*/) {}

  // --- Topics
  void SetFCMSubscribe();          // those that the options allow; nothing when they allow no pushes at all
  void SetPlatformFCMSubscribe();  // and that of the platform
  void SubscribePlatform();
  void UnSubscribeLanguage();  // of other languages; without pushes that of the player's too
  void UnSubscribeNightPush();
  void UnSubscribeGlobalPush();
  void OnSetSubscribe(
      const std::vector<std::string>& topics);  // over the web, for a device that can't itself

  // --- The device's token, a secret like a password
  const std::string& FcmToken() const { return m_fcmToken; }  // empty until the push service gives one
  void SendPushToken();                                       // to the game server, unless it has it

  void OnNet_RefrashUserInfo(int32_t result, const PktMsgType* msg);  // an answer to a request

  // --- What the account tells
  struct Account {
    struct Job {
      int32_t facilityType = 0;
      TimeSpan left;
    };
    std::vector<Job> jobs;  // that facilities are working at
    int32_t ap = 0;
    int32_t maxAP = 0;
    int32_t bp = 0;
  };
  static inline HOOK(std::optional<Account>(), GetAccount);  // none while no server is connected
  static inline HOOK(void(const std::string& token), SendToken);

  void onCreated() override { Init(); }
  void onStarted() override { Init(); }
  void onPause(bool paused) override;

 private:
  void OnTokenReceived(const std::string& token);
  void Schedule(const std::string& title, const std::string& text, TimeSpan after);
  void ScheduleReminders(const Account& account);
  Routine Register(std::vector<std::string> topics);

  bool m_bIsInit = false;
  std::string m_androidDefaultChannelName;
  std::string m_fcmToken;
};
