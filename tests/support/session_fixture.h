#pragma once
// A session with the game server whose screens are a list of what was shown.

#include "core/Screens.h"
#include "core/platform/Analytics.h"
#include "net/rmi/NETStatic.h"
#include "requests/NetSession.h"
#include "state/GameInfo.h"
#include "support/game_fixture.h"

class SessionTest : public GameTest {
 protected:
  void SetUp() override;
  void TearDown() override;
  virtual std::string configuration() const { return kMounted; }

  GameInfo& session() { return *GameInfo::Instance(); }
  static void enter(AppMgr::eSceneType scene) { AppMgr::Instance()->SceneType = scene; }

  struct Shown : Screens {
    std::vector<Message> messages;
    std::vector<Answer> noAnswers;
    std::vector<std::string> notices;
    std::string told;  // what else it was asked to do
    bool isWaiting = false;

    void ShowWait(bool) override { isWaiting = true; }
    void HideWait() override { isWaiting = false; }
    void ShowOK(const Message& message) override { messages.push_back(message); }
    void ShowYN(const Message& message, const Answer& onNo) override {
      messages.push_back(message);
      noAnswers.push_back(onNo);
    }
    void ShowNotify(const std::string& text, float seconds) override {
      notices.push_back(format("{0} {1}", text, seconds));
    }
    void Renewal(const std::string& name) override { told += "renew " + name + " "; }
    void Close(const std::string& name) override { told += "close " + name + " "; }
    void ShowLoading(int32_t type, int32_t stage) override {
      told += format("loading {0} {1} ", type, stage);
    }
    void ResetTitle() override { told += "reset "; }
    void ShowDisableCreateNewUserPopup() override { told += "closed "; }
  };
  struct Events : Analytics {
    std::vector<std::string> events;
    void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) override;
  };
  Shown* shown = nullptr;
  Events* analytics = nullptr;
};

// Hears how requests end: "answer 0 refused".
struct Outcome {
  std::string heard;
  std::function<void()> onAnswer;

  OnReceiveCallBack answered() {
    return OnReceiveCallBack::unowned([this](int32_t result, std::shared_ptr<PktMsgType>) {
      heard += format("answer {0} ", result);
      if (onAnswer) std::exchange(onAnswer, nullptr)();
    });
  }
  Request::FailedCallBack failed() {
    return Request::FailedCallBack::unowned([this](RequestState state) {
      heard += state == RequestState::Refused ? "refused " : "dropped ";
      if (onAnswer) std::exchange(onAnswer, nullptr)();
    });
  }
};
