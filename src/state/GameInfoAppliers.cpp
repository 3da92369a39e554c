#include "state/GameInfoAppliers.h"

#include "state/GameInfo.h"
