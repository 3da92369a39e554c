#pragma once
// PassingNotice: what a screen also is that comes and goes by itself while the player goes on. Others keep
// touches away in the lobby as long as they open or close.

class PassingNotice {
 public:
  virtual ~PassingNotice() = default;
};
