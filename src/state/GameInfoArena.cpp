#include "state/GameInfoArena.h"

#include "state/GameInfo.h"
