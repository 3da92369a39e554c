#pragma once
// HiddenLobby: while one lives, the lobby's screens run on, but are neither drawn nor touched, and no key
// leads back. They may overlap: the last one brings the screens back. What is opened meanwhile is seen. Made
// inside a routine, it ends with it, however that ends.

#include "lobby/shell/ResultScope.h"

class HiddenLobby {
 public:
  HiddenLobby();
  ~HiddenLobby();
  HiddenLobby(const HiddenLobby&) = delete;

 private:
  static inline int living_ = 0;
  const ResultScope noWayBack_;
};
