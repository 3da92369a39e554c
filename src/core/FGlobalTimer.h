#pragma once
// FGlobalTimer: repeating timers, addressed by id, that no scene switch ends.
//
//   timer_ = FGlobalTimer::Instance()->AddTimer(1.0f, {this, &TopPanel::OnSecond}, true);
//
// Whoever adds a timer removes it when it is hidden or destroyed. A timer fires at most once a frame, and
// what it was late by is dropped, so that the average period is slightly longer than its rate.

#include <cstdint>
#include <memory>
#include <vector>

#include "core/Singleton.h"

class FGlobalTimer : public FMonoSingleton<FGlobalTimer> {
  CLASS(FGlobalTimer, FMonoSingleton<FGlobalTimer>)

  // Seconds between two calls; real time goes on during a pause and at any speed of the game. Gives the id,
  // from 1 on.
  int32_t AddTimer(float rate, Callback<void()> callBack, bool isRealTime);
  int32_t AddTimer(float rate, int32_t ticks, Callback<void()> callBack, bool isRealTime);  // 0: endless
  void ResetTimer(int32_t id);  // its interval starts again
  bool GetIsLiveTimer(int32_t id) const;
  void RemoveTimer(int32_t timerId);  // from the next frame on
  void RemoveAllTimer();              // at once

  void onCreated() override { DontDestroyOnLoad(); }
  void onEarlyFrame() override;

 private:
  struct Timer {
    int32_t id = 0;
    bool isActive = true;
    float rate = 0;
    int32_t ticks = 0;
    int32_t ticksElapsed = 0;
    float last = 0;  // seconds since it fired
    Callback<void()> callBack;
    bool isRealTime = false;
  };
  void tick(Timer& timer);

  std::vector<std::shared_ptr<Timer>> timers_;
  std::vector<int32_t> removalPending_;
  int32_t idCounter_ = 0;
};
