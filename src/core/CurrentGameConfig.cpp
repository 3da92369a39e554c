/*
 * Gives the loaded constants, or default ones while there are none.
 */
#include "core/CurrentGameConfig.h"

const GameConfig& CurrentGameConfig() {
  static const GameConfig first;
  const GameConfig* loaded = FindGameConfig();
  return loaded ? *loaded : first;
}
