/*
 * Registers both base components; their few methods stand in the header.
 */
#include "core/widgets/FSlot.h"

REGISTER_CLASS(FSlot)
REGISTER_CLASS(FUnit)
