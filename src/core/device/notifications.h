#pragma once
// What shows notices of the game while it doesn't run: the device's own reminders, and the service that sends
// pushes to everyone who subscribed a topic.

#include <set>
#include <string>
#include <vector>

#include "core/platform/Service.h"
#include "core/prelude.h"

class LocalNotifications : public Service<LocalNotifications> {
 public:
  NESTED_ENUM(Importance, int32_t, None = 0, Low = 2, Default = 3, High = 4)
  struct Channel {
    std::string id;
    std::string name;
    Importance importance = Importance::Default;
    std::string description;
  };
  struct Notification {
    std::string channel;
    std::string title;
    std::string text;
    DateTime time;  // of the device
  };

  virtual void Register(const Channel& channel) { channels.push_back(channel); }
  virtual void Schedule(const Notification& notification) { scheduled.push_back(notification); }
  virtual void CancelAll() { scheduled.clear(); }

  std::vector<Channel> channels;
  std::vector<Notification> scheduled;
};

// All calls come and all answers go on the main thread.
class PushMessaging : public Service<PushMessaging> {
 public:
  using TokenHandler = Callback<void(const std::string& token)>;
  // Gives the device's token whenever there is a new one. Where the device can't receive pushes it tells its
  // state instead.
  virtual void Start(const TokenHandler& onToken, const Callback<void(const std::string& state)>&) {
    handler = onToken;
  }
  // "/topics/news" is another way to write "news".
  virtual void Subscribe(const std::string& topic) { topics.insert(topic.substr(topic.rfind('/') + 1)); }
  virtual void Unsubscribe(const std::string& topic) { topics.erase(topic.substr(topic.rfind('/') + 1)); }

  TokenHandler handler;
  std::set<std::string> topics;
};
