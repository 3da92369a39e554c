#include "state/GameInfoMarkers.h"

#include "state/GameInfo.h"
