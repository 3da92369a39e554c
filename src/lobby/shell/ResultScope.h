#pragma once
// ResultScope: while one lives, a result plays, and neither the back key nor the way home interrupts it. It
// is made inside the routine that shows the result, so it ends with it, also when the screen is hidden. Not
// before the good answer has come: a request that is refused or lost holds nobody.
//
//   Routine UIWeaponLevelUpPopup::Result() {
//     const ResultScope result;
//     co_await seconds(0.6f);

class ResultScope {
 public:
  ResultScope() { ++playing_; }
  ~ResultScope() { --playing_; }
  ResultScope(const ResultScope&) = delete;
  static bool IsPlaying() { return playing_ > 0; }

 private:
  static inline int playing_ = 0;
};
