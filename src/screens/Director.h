#pragma once
// Director: plays a cut-scene along its timeline. Who starts, skips or resumes one knows only this class; the
// player of timelines derives from it and tells when a cut-scene begins and ends.

#include "core/prelude.h"

class Director : public Component {
  CLASS(Director, Component)

  // --- Whether the battle waits for one. Those that loop or stay at their end don't hold it.
  static Director* CurrentPlaying() { return s_playing; }  // null while none plays
  static bool IsPlaying() { return CurrentPlaying() || s_presentations > 0; }
  static void ForgetPlaying() { s_playing = nullptr; }  // the battle is left or won: nobody waits any more

  // For whatever is shown in the way of a cut-scene, without being one: counts as playing while it lives.
  class Presentation {
   public:
    Presentation() { ++s_presentations; }
    ~Presentation() { --s_presentations; }
    Presentation(const Presentation&) = delete;
    Presentation& operator=(const Presentation&) = delete;
  };

  virtual void Init(Component* /*owner*/) {}  // whose cut-scene it is; null for one of the place
  virtual void Play() = 0;                    // nothing while it plays
  virtual void Pause() {}
  virtual void Resume() = 0;
  virtual void SetTime(float seconds) = 0;  // only ahead
  // Ends it as its last frame does, whether the player skipped it or something else broke it off.
  virtual void ForceQuit(bool isSkipBtn = false) = 0;
  virtual float GetTime() const { return 0; }
  virtual float GetDuration() const { return 0; }
  bool isEnd = false;  // since its last Play
  bool isPause = false;

  // --- While a story runs over it
  virtual void LockInput(bool /*lockInput*/) {}  // taps lead out of no loop
  virtual void SetLoop(float /*startTime*/, float /*endTime*/) {}
  virtual void EndLoop() {}
  virtual void ActiveCanvas(bool /*active*/) {}  // its own interface

  // --- Called in this order; also when it was skipped or broken off. They stay for the next play until
  // others take their place; only those of a hold and of a loop are used up.
  void SetCallbackOnStart(Callback<bool(bool)> callback, bool param) { onStart_ = {callback, param}; }
  void SetCallbackOnEnd(Callback<bool(bool)> callback, bool param) { onEnd_ = {callback, param}; }
  void SetCallbackOnEnd2(Callback<void()> action) { onEnd2_ = std::move(action); }
  void SetCallbackOnEnd3(Callback<void()> action) { onEnd3_ = std::move(action); }
  // With one it also ends on the last picture that it would hold.
  void SetHoldCallbackOnHoldCallback(Callback<void()> action) { onHeld_ = std::move(action); }
  void SetSkipBtnCallback(Callback<void()> action) { onSkipped_ = std::move(action); }
  void SetCallbackOnEndLoopOnce(Callback<void()> action) { onLoopedOnce_ = std::move(action); }

 protected:
  void Begun(bool isAwaited = true);
  void Release();  // the battle no longer waits for it
  void Ended(bool isSkipped = false);
  void Started() { onStart_.call(); }  // its cast is in place

  Callback<void()> onLoopedOnce_;
  Callback<void()> onHeld_;

 private:
  struct WithParam {
    Callback<bool(bool)> callback;
    bool param = false;
    void call() const { callback(param); }
  };
  static inline Ref<Director> s_playing;
  static inline int32_t s_presentations = 0;
  WithParam onStart_, onEnd_;
  Callback<void()> onEnd2_, onEnd3_, onSkipped_;
};
