/*
 * Registers the class Director and defines no methods of its own.
 */
#include "battle/world/Director.h"

REGISTER_CLASS(Director)
