#pragma once
// What servers tell the program.

#include "net/records/all.h"
#include "net/rmi/RmiStub.h"

RMI_STUB(LoginS2C)
RMI_STUB(LobbyS2C)
RMI_STUB(ProductS2C)
RMI_STUB(BattleS2C)
RMI_STUB(RankingS2C)
RMI_STUB(GlobalS2C)
