// What a client asks for when it arrives in the lobby.

#include "server/TestServer.h"
#include "state/GameInfo.h"

void LobbyServer::ReqReflashLoginBonus(Client& client) {
  PktInfoUser& user = client.account->userInfo_;
  user.lastLoginBonusTM_ = ServerTime();
  PktInfoLoginBonus bonus;
  bonus.lastBonusLgnTM_ = user.lastLoginBonusTM_;
  bonus.lgnGID_ = 1;
  bonus.lgnGroupCnt_ = 1;
  bonus.totalLgnCnt_ = 1;
  bonus.continueLgnCnt_ = 1;
  global.AckReflashLoginBonus(client.host, bonus);
}

void LobbyServer::ReqUserLobbyThemeList(Client& client) {
  PktInfoTIDList themes;
  for (const auto& theme : Tables().LobbyThemes) themes.tids_.push_back(static_cast<uint32_t>(theme.ID));
  lobby.AckUserLobbyThemeList(client.host, themes);
}

void LobbyServer::ReqUserSetCountryAndLangCode(Client& client,
                                               const std::shared_ptr<PktInfoCountryLangCode>& codes) {
  lobby.AckUserSetCountryAndLangCode(client.host, *codes);
}

void LobbyServer::ReqPushNotifiTokenSet(Client& client,
                                        const std::shared_ptr<PktInfoPushNotiSetToken>& token) {
  global.AckPushNotifiTokenSet(client.host, *token);
}

void LobbyServer::ReqUserPkgShowOff(Client& client) {
  client.account->userInfo_.pkgShow_ = 0;
  lobby.AckUserPkgShowOff(client.host);
}
