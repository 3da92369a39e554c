#include "state/GameInfoProducts.h"

#include "state/GameInfo.h"
