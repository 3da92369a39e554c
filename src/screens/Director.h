#pragma once
// Director: plays a cut-scene along its timeline. Who starts, skips or resumes one knows only this class; the
// player of timelines derives from it and tells when a cut-scene begins and ends.

#include "core/prelude.h"

class Director : public Component {
  CLASS(Director, Component)

  static Director* CurrentPlaying() { return s_playing; }  // null while none plays
  static bool IsPlaying() { return CurrentPlaying() != nullptr; }

  virtual void Init(Component* /*owner*/) {}  // whose cut-scene it is
  virtual void Play() = 0;
  virtual void Resume() = 0;
  virtual void SetTime(float seconds) = 0;
  // Ends it as its last frame does, whether the player skipped it or something else broke it off.
  virtual void ForceQuit(bool isSkipBtn = false) = 0;
  virtual float GetDuration() const { return 0; }
  bool isEnd = false;  // since its last Play

  // --- Called once a play, in this order at its end; also when it was skipped or broken off
  void SetCallbackOnEnd2(Callback<void()> action) { onEnd2_ = std::move(action); }
  void SetCallbackOnEnd3(Callback<void()> action) { onEnd3_ = std::move(action); }
  void SetCallbackOnEndLoopOnce(Callback<void()> action) { onLoopedOnce_ = std::move(action); }
  void SetHoldCallbackOnHoldCallback(Callback<void()> action) { onHeld_ = std::move(action); }

  bool isPause = false;

 protected:
  void Begun() {
    isEnd = false;
    s_playing = this;
  }
  void Ended() {
    if (s_playing == this) s_playing = nullptr;
    isEnd = true;
    const auto onEnd3 = onEnd3_;  // the first one may set others, or end this one
    onEnd2_();
    onEnd3();
  }

  // Used up by their call.
  Callback<void()> onLoopedOnce_;
  Callback<void()> onHeld_;

 private:
  static inline Ref<Director> s_playing;
  Callback<void()> onEnd2_;
  Callback<void()> onEnd3_;
};
