#pragma once
// WWWHelper: asks a web server and tells every registered handler how it ended.
//
// Each request reports for itself; `www` is the one that was started last. A slow one is never given up here.

#include <string>
#include <utility>
#include <vector>

#include "core/Singleton.h"
#include "engine/web/web.h"

class WWWHelper : public MonoSingleton<WWWHelper> {
  CLASS(WWWHelper, MonoSingleton<WWWHelper>)

  NESTED_ENUM(RequestState, int32_t, Waiting = 0, Reading = 1, Done = 2)
  static constexpr float TIME_OUT = 15;  // seconds

  Event<WebRequestPtr, bool> OnHttpRequest;  // true when it succeeded
  WebRequestPtr www;

  void get(const std::string& url);
  void post(const std::string& url, const std::vector<std::pair<std::string, std::string>>& data);  // a form
  RequestState GetState() const { return state_; }

  void onCreated() override { DontDestroyOnLoad(); }

 private:
  Routine WaitForRequest(WebRequestPtr request);

  float waitingTime_ = 0;  // starts again after TIME_OUT
  RequestState state_ = RequestState::Waiting;
};
