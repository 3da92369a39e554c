/*
 * Registers the class; its state and defaults stand in the header.
 */
#include "battle/player/Player.h"

REGISTER_CLASS(PlayerState)
