#include "battle/enemy/ActionEnemyBase.h"

REGISTER_CLASS(ActionEnemyBase)
