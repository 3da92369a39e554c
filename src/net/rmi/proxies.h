#pragma once
// What the program tells servers.

#include "net/records/all.h"
#include "net/rmi/RmiProxy.h"

RMI_PROXY(LoginC2S)
RMI_PROXY(LobbyC2S)
RMI_PROXY(ProductC2S)
RMI_PROXY(BattleC2S)
RMI_PROXY(RankingC2S)
RMI_PROXY(GlobalC2S)
