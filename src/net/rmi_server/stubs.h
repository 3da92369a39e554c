#pragma once
// What the program tells servers, as they take it.

#include "net/records/all.h"
#include "net/rmi/RmiStub.h"

RMI_STUB(LoginC2S)
RMI_STUB(LobbyC2S)
RMI_STUB(ProductC2S)
RMI_STUB(BattleC2S)
RMI_STUB(RankingC2S)
RMI_STUB(GlobalC2S)
