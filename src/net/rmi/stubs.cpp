/*
 * Gives each S2C stub that stubs.h declares its code, with Dropped.
 */
#include "net/rmi/stubs.h"

RMI_STUB_CODE(LoginS2C, Dropped)
RMI_STUB_CODE(LobbyS2C, Dropped)
RMI_STUB_CODE(ProductS2C, Dropped)
RMI_STUB_CODE(BattleS2C, Dropped)
RMI_STUB_CODE(RankingS2C, Dropped)
RMI_STUB_CODE(GlobalS2C, Dropped)
