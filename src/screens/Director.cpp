#include "screens/Director.h"

REGISTER_CLASS(Director)
