// What a client asks for when it arrives in the lobby.

#include "core/CurrentGameConfig.h"
#include "economy/days.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/packet_time.h"

// Begins a new day for the player. economy::BeginDay works it out from the stored calendar and the
// memberships, and until it has given a day nothing in the account changes, so a refusal leaves
// everything as it was.
void LobbyServer::ReqReflashLoginBonus(Client& client) {
  Account& account = *client.account;
  PktInfoUser& user = account.userInfo_;
  std::vector<economy::Membership> memberships;
  // A membership that ends at this very second no longer counts.
  for (const auto& fee : account.monFees_.infos_)
    if (fee.endTM_.time_ > ServerTime().time_)
      memberships.push_back({static_cast<int32_t>(fee.tableID_), fee.endTM_.GetTime()});
  const auto day = economy::BeginDay(Tables(),
                                     {.group = static_cast<int32_t>(user.loginGroupID_),
                                      .day = user.loginGroupCnt_,
                                      .last = user.lastLoginBonusTM_.GetTime(),
                                      .days = user.totalLoginCnt_,
                                      .daysInARow = user.continueLoginCnt_},
                                     memberships, ServerTime().GetTime());
  if (!day) return Refuse(client, GlobalC2S::Common::ReqReflashLoginBonus);
  PktInfoLoginBonus bonus;
  // Each of these lines sets the account and the answer together, so the client and the next call
  // of BeginDay start from the same calendar.
  bonus.lgnGID_ = user.loginGroupID_ = static_cast<uint32_t>(day->calendar.group);
  bonus.lgnGroupCnt_ = user.loginGroupCnt_ = static_cast<uint8_t>(day->calendar.day);
  bonus.lastBonusLgnTM_ = user.lastLoginBonusTM_ = ToPktTime(day->calendar.last);
  bonus.totalLgnCnt_ = user.totalLoginCnt_ = static_cast<uint16_t>(day->calendar.days);
  bonus.continueLgnCnt_ = user.continueLoginCnt_ = static_cast<uint16_t>(day->calendar.daysInARow);
  bonus.preCnt_ = static_cast<uint8_t>(CurrentGameConfig().DayPresentCount);
  bonus.scrCnt_ = static_cast<uint8_t>(CurrentGameConfig().SecretQuestEntranceCount);
  // The daily counts of every hero are set back to the configured numbers, not added to, so unused
  // ones from the day before don't pile up.
  for (PktInfoChar& hero : account.charInfo_) {
    hero.preCnt_ = bonus.preCnt_;
    hero.secretCnt_ = bonus.scrCnt_;
  }
  // The client hears of new weekly missions, and the letters go out, before the login is counted
  // and the bonus acknowledged. Counting after BeginWeek puts this login into the new week.
  if (BeginWeek(account)) global.NotiResetWeekMission(client.host, account.mission_.weekly_);
  SendLetters(client, day->letters);
  Count(client, eMISSIONTYPE::WM_Con_DailyLogin);
  global.AckReflashLoginBonus(client.host, bonus);
}

void LobbyServer::ReqUserLobbyThemeList(Client& client) {
  PktInfoTIDList themes;
  for (const auto& theme : Tables().LobbyThemes) themes.tids_.push_back(static_cast<uint32_t>(theme.ID));
  lobby.AckUserLobbyThemeList(client.host, themes);
}

void LobbyServer::ReqUserSetCountryAndLangCode(Client& client,
                                               const std::shared_ptr<PktInfoCountryLangCode>& codes) {
  // The codes go back as they came and nothing is stored.
  lobby.AckUserSetCountryAndLangCode(client.host, *codes);
}

void LobbyServer::ReqPushNotifiTokenSet(Client& client,
                                        const std::shared_ptr<PktInfoPushNotiSetToken>& token) {
  global.AckPushNotifiTokenSet(client.host, *token);
}

void LobbyServer::ReqUserPkgShowOff(Client& client) {
  // Cleared in the account, so it outlasts this session's answer.
  client.account->userInfo_.pkgShow_ = 0;
  lobby.AckUserPkgShowOff(client.host);
}
