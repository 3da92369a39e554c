/*
 * Registers TestUnit in one source file, since several may include its header.
 */
#include "support/battle.h"

REGISTER_CLASS(TestUnit)
