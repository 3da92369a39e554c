/*
 * Registers the components, which have fields but no methods of their own.
 */
#include "core/widgets/holders.h"

REGISTER_CLASS(FIndex)
REGISTER_CLASS(FCheck)
REGISTER_CLASS(FMemberVariable)
