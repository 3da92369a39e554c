#include "state/GameInfoLookups.h"

#include "state/GameInfo.h"
