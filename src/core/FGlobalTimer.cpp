/*
 * Adds up the passing seconds of each timer once a frame and calls its callback when the rate is
 * reached. New timers join the list at once, but a single removal waits until the next early
 * frame, which works off the pending ids before it ticks, so that a callback can ask for one while
 * the list is being walked.
 */
#include "core/FGlobalTimer.h"

#include <algorithm>

REGISTER_CLASS(FGlobalTimer)

int32_t FGlobalTimer::AddTimer(float rate, Callback<void()> callBack, bool isRealTime) {
  return AddTimer(rate, 0, std::move(callBack), isRealTime);
}

int32_t FGlobalTimer::AddTimer(float rate, int32_t ticks, Callback<void()> callBack, bool isRealTime) {
  // A rate below 0 becomes 0 and fires each frame; negative ticks become 0, which is endless.
  timers_.push_back(std::make_shared<Timer>(Timer{.id = ++idCounter_,
                                                  .rate = std::max(rate, 0.0f),
                                                  .ticks = std::max(ticks, 0),
                                                  .callBack = std::move(callBack),
                                                  .isRealTime = isRealTime}));
  return idCounter_;
}

void FGlobalTimer::ResetTimer(int32_t id) {
  for (const auto& timer : timers_)
    if (timer->id == id) timer->last = 0;
}

bool FGlobalTimer::GetIsLiveTimer(int32_t id) const {
  return std::any_of(timers_.begin(), timers_.end(), [id](const auto& timer) { return timer->id == id; });
}

void FGlobalTimer::RemoveTimer(int32_t timerId) { removalPending_.push_back(timerId); }

void FGlobalTimer::RemoveAllTimer() {
  timers_.clear();
  removalPending_.clear();
}

void FGlobalTimer::onEarlyFrame() {
  for (const int32_t id : std::exchange(removalPending_, {}))
    std::erase_if(timers_, [id](const auto& timer) { return timer->id == id; });

  // A callback may add timers, which fire in this frame too, or take all away.
  for (size_t i = 0; i < timers_.size(); ++i) {
    // This copy keeps the timer alive while its own callback clears the list or makes it grow.
    const std::shared_ptr<Timer> timer = timers_[i];
    tick(*timer);
  }
}

void FGlobalTimer::tick(Timer& timer) {
  timer.last += timer.isRealTime ? time::unscaledDelta() : time::delta();
  if (!timer.isActive || timer.last < timer.rate) return;
  ++timer.ticksElapsed;
  timer.last = 0;
  timer.callBack();
  // With ticks at 3, the third call makes both numbers equal and the timer queues its own removal.
  if (timer.ticks == 0 || timer.ticksElapsed != timer.ticks) return;
  timer.isActive = false;
  RemoveTimer(timer.id);
}
