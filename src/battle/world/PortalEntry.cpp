#include "battle/world/PortalEntry.h"

REGISTER_CLASS(PortalEntry)
