/*
 * Gives each C2S stub that servers take its code, with HandedOn throughout.
 */
#include "net/rmi_server/stubs.h"

RMI_STUB_CODE(LoginC2S, HandedOn)
RMI_STUB_CODE(LobbyC2S, HandedOn)
RMI_STUB_CODE(ProductC2S, HandedOn)
RMI_STUB_CODE(BattleC2S, HandedOn)
RMI_STUB_CODE(RankingC2S, HandedOn)
RMI_STUB_CODE(GlobalC2S, HandedOn)
