#pragma once
// Director: plays a cut-scene along its timeline. Who starts, skips or resumes one knows only this class; the
// player of timelines derives from it and tells when a cut-scene begins and ends.

#include "core/prelude.h"

class Director : public Component {
  CLASS(Director, Component)

  static Director* CurrentPlaying() { return s_playing; }  // null while none plays
  static bool IsPlaying() { return CurrentPlaying() != nullptr; }

  virtual void Play() = 0;
  virtual void Resume() = 0;
  virtual void SetTime(float seconds) = 0;
  // Ends it as its last frame does, whether the player skipped it or something else broke it off.
  virtual void ForceQuit(bool isSkipBtn = false) = 0;
  void SetCallbackOnEnd2(Callback<void()> action) { onEnd2_ = std::move(action); }

  bool isPause = false;

 protected:
  void Begun() { s_playing = this; }
  void Ended() {
    if (s_playing == this) s_playing = nullptr;
    onEnd2_();
  }

 private:
  static inline Ref<Director> s_playing;
  Callback<void()> onEnd2_;
};
