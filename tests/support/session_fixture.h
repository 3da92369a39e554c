/*
 * Lets a test drive the session and read what came of it: `shown` and `analytics` record the
 * outside, an Outcome records how single requests end. Both pointers are borrowed and are set in
 * SetUp().
 */
#pragma once
// A session with the game server whose screens are a list of what was shown.

#include "core/platform/Analytics.h"
#include "net/rmi/NETStatic.h"
#include "requests/NetSession.h"
#include "state/GameInfo.h"
#include "support/game_fixture.h"
#include "support/shown_screens.h"

class SessionTest : public GameTest {
 protected:
  void SetUp() override;
  void TearDown() override;
  // Asked during SetUp(), so a derived test overrides it rather than configuring later.
  virtual std::string configuration() const { return kMounted; }

  GameInfo& session() { return account(); }
  static void enter(AppMgr::eSceneType scene) { AppMgr::Instance()->SceneType = scene; }

  struct Events : Analytics {
    std::vector<std::string> events;
    void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) override;
  };
  ShownScreens* shown = nullptr;
  Events* analytics = nullptr;
};

// Hears how requests end: "answer 0 refused".
struct Outcome {
  // The callbacks hold a plain pointer to this object, which must stay in place until the request
  // has ended.
  std::string heard;
  std::function<void()> onAnswer;

  OnReceiveCallBack answered() {
    return OnReceiveCallBack::unowned([this](int32_t result, std::shared_ptr<PktMsgType>) {
      heard += fillIn("answer {0} ", result);
      // Emptied before it is called, so it runs once and may itself set the next one.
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
