#pragma once
// What servers tell the program, as they send it.

#include "net/records/all.h"
#include "net/rmi/RmiProxy.h"

RMI_PROXY(LoginS2C)
RMI_PROXY(LobbyS2C)
RMI_PROXY(ProductS2C)
RMI_PROXY(BattleS2C)
RMI_PROXY(RankingS2C)
RMI_PROXY(GlobalS2C)
