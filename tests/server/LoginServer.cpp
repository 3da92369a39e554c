// The way in: who is asked for, the first hero, and the lobby.

#include "offline/samples.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"

// Answers the requests common to all servers as well as those of the login.
LoginServer::LoginServer(ServerWorld& w) : GameServer(w, eServerType::LOGIN) {
  mouth.attach(login);
  AnswerAll(this, globalRequests);
  AnswerAll(this, loginRequests);
}

void LoginServer::ReqAccountAuthLogin(Client& client, const std::shared_ptr<PktInfoAuthLogin>& who) {
  const std::string& device = who->accountID_.str_;
  if (device.empty()) return Refuse(client, LoginC2S::Common::ReqAccountAuthLogin);
  // A client without a number gets a new account, tied to its device.
  const uint64_t uuid = who->uuid_ ? who->uuid_ : AddAccount(world, device);
  // Whoever names another device's account learns no more than that it isn't theirs.
  const auto keys = world.keys.find(uuid);
  // Goes past the Refuse of this class, because this case is answered with an error number and not
  // as a blocked user.
  if (keys == world.keys.end() || keys->second.device != device)
    return GameServer::Refuse(client, eQornErrNum::SVR_COM_ERR_NOT_FIND_ACCOUNT_UUID);
  // From here on the device is known to fit, so only now is anything in the account renewed.
  RenewOffers(*world.accounts.at(uuid));
  SettleSeasons(world);
  keys->second.isLoggedIn = true;
  ++keys->second.session;  // whoever plays it elsewhere is sent away
  Enter(client, uuid);

  PktInfoLoginCommon common;
  common.svrTime_ = ServerTime();
  common.ver_ = who->ver_;
  common.verNum_ = 1;
  common.sqOpt_ = SampleSecretQuests(Tables());
  // Emptied before every announcement; otherwise a function that appends, as AnnounceWishes does,
  // would double its entries with each login.
  if (world.announce) world.announce(world.announced = {});
  common.reflash_ = world.announced;
  // The banners go into the copy for this client, not into what the world has announced.
  std::ranges::copy(EventBanners().infos_, std::back_inserter(common.reflash_.banner_.infos_));
  common.rgacha_ = ShipOfToday();
  common.arenaSeasonTime_ = SeasonOfThisWeek();
  login.AckLoginAndUserInfo(client.host, common, *client.account);
  login.NotiUserLoginChangeData(client.host, {});
}

void LoginServer::ReqMoveToLobby(Client& client) { Move(client, eServerType::LOBBY); }

// Only a failed login is answered as a block, which ends a day from now; all other messages take
// the usual way.
void LoginServer::Refuse(const Client& client, RmiId message) {
  if (message != LoginC2S::Common::ReqAccountAuthLogin) return GameServer::Refuse(client, message);
  login.AckErrLoginUserBlock(client.host, ServerTime(TimeSpan::fromDays(1)));
}
