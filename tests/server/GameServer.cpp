/*
 * Keeps the clients of one server and brings their messages to the functions that answer them.
 * Messages go through Take, which checks the client's account and session and plays any trouble
 * planned for that message; answers leave through the proxy `global` and Mouth, which can spoil
 * one. Step has to be called again and again: it moves the connection, sends away clients whose
 * session has ended and gives the answers that were put off. Servers share accounts, sessions and
 * addresses in ServerWorld, through which Move hands a client on to another server.
 */
#include "server/GameServer.h"

#include <random>

#include "engine/object/scenes.h"
#include "engine/time/clock.h"
#include "engine/time/time.h"
#include "server/accounts.h"
#include "state/GameInfo.h"
#include "state/packet_time.h"

PktInfoTime ServerTime(TimeSpan later) { return ToPktTime(clock::utcNow() + later); }

// Looks for GameInfo on each call, so the empty table gives way to the real one once the game is
// there. Until then, callers must be ready to find no rows.
const GameTable& Tables() {
  static const GameTable none;
  return scenes::findOfType<GameInfo>() ? Rows() : none;
}

// These lead to an account; all others are about the one that the client has.
static bool IsForStrangers(RmiId message) {
  using Global = GlobalC2S::Common;
  // Functions for messages not listed here may use client.account without asking, since Take
  // refuses those messages when there is none. One that is listed must cope with null, as ReqPing
  // does.
  constexpr RmiId kMessages[] = {LoginC2S::Common::ReqAccountAuthLogin,
                                 Global::ReqPing,
                                 Global::ReqLogOnCreditKey,
                                 Global::ReqReConnectUserInfo,
                                 Global::ReqGetUserInfoFromAccountLink,
                                 Global::ReqRelocateUserComplate};
  return std::find(std::begin(kMessages), std::end(kMessages), message) != std::end(kMessages);
}

// An account without keys gets an entry here, with session 0.
static int32_t SessionOf(ServerWorld& world, const Account& account) {
  return world.keys[account.userInfo_.uuid_].session;
}

GameServer::GameServer(ServerWorld& w, eServerType t) : world(w), type(t) {
  // The proxy sends through mouth and not straight through the connection, or Trouble::Garble
  // would have no effect.
  mouth.attach(global);
  connection.onClientJoin = [this](HostId host) { clients_[host] = {host, nullptr}; };
  connection.onClientLeave = [this](HostId host, const ErrorInfo&, std::span<const uint8_t> comment) {
    farewells.insert(farewells.end(), comment.begin(), comment.end());
    clients_.erase(host);
  };
}

bool GameServer::Listen(const ListenParams& params) {
  ListenParams own = params;
  // The last byte of the version is the server's type, so it differs from one type to the next.
  own.version.bytes.back() = toNumber(type);
  // The login server alone keeps the port asked for. The others take any free one, which is read
  // back below and stored in world.servers, where Move finds it.
  if (type != eServerType::LOGIN) own.port = 0;
  if (!connection.listen(own)) return false;
  PktInfoSimpleSvr& address = world.servers[type];
  address.svrTP_ = toNumber(type);
  address.addr_ = own.address;
  address.startPort_ = connection.port();
  return true;
}

void GameServer::Step() {
  // Take drops an outdated account too, but with another error, and SendAway then passes the
  // client over.
  SendAway();
  connection.frameMove();
  // Answers not yet due stay in front, and the due ones gather behind them in the order they were
  // put off. With the delay of 3, a message taken at 10 is answered in the first step at 13 or
  // later.
  const auto firstDue = std::stable_partition(
      late_.begin(), late_.end(), [](const Late& late) { return late.due > engine::time::now(); });
  // Copied out and erased before the first answer runs, so no answer meets a list that is being
  // walked through.
  const std::vector<Late> due(firstDue, late_.end());
  late_.erase(firstDue, late_.end());
  for (const Late& late : due)
    if (const auto client = clients_.find(late.host); client != clients_.end()) late.answer(client->second);
}

// Whose account is played by somebody who has logged in since then.
void GameServer::SendAway() {
  for (auto& [host, client] : clients_) {
    if (!client.account || client.session == SessionOf(world, *client.account)) continue;
    // Without an account the client is skipped in the next step, so it hears this once.
    client.account = nullptr;
    Refuse(client, eQornErrNum::SVR_USER_ERR_USER_SHIFT_SESSION_ABOUT_RECONNECT);
  }
}

void GameServer::Take(HostId host, const RmiContext& context, RmiId message,
                      std::function<void(Client&)> function) {
  const auto client = clients_.find(host);
  // Dropped without an answer: the client has gone, or the message didn't arrive whole.
  if (client == clients_.end() || context.isCutShort) return;
  // Gets the client when it runs instead of keeping a reference, because a delayed answer may run
  // after the client has left; Step looks it up again by host.
  std::function<void(Client&)> answer = [this, message, function = std::move(function)](Client& who) {
    if (message != GlobalC2S::Common::ReqPing) ++world.changes;
    // Asked again at this point, because the session may have ended since SendAway ran or while
    // the answer was put off.
    if (who.account && who.session != SessionOf(world, *who.account)) who.account = nullptr;
    if (who.account || IsForStrangers(message)) return function(who);
    Refuse(who, eQornErrNum::SVR_USER_ERR_EMPTY_USER_SHIFT_SESSION);
  };
  const auto planned = world.troubles.find(message);
  if (planned == world.troubles.end()) return answer(client->second);

  constexpr double kAway = 10;  // seconds
  const Trouble trouble = planned->second;
  // Each planned trouble strikes one message. The iterator is dead after this, hence the copy
  // above.
  world.troubles.erase(planned);
  switch (trouble) {
    case Trouble::Delay: late_.push_back({engine::time::now() + world.delay, host, std::move(answer)}); break;
    // With Cut and Refuse the request's function never runs, so it changes nothing in the account.
    // With Delay, Away and Garble it does run.
    case Trouble::Cut: connection.disconnect(host); break;
    case Trouble::Refuse: Refuse(client->second, message); break;
    case Trouble::Away: world.lineIsBackAt = engine::time::now() + kAway; return answer(client->second);
    case Trouble::Garble: mouth.isGarbling = true; return answer(client->second);
  }
}

bool GameServer::Mouth::send(std::span<const HostId> to, const RmiContext& context, const Message& message) {
  // The flag falls with the first message sent, so further ones in the same answer go out whole.
  // Of 9 bytes, 4 are sent.
  if (!std::exchange(isGarbling, false)) return connection.send(to, context, message);
  const auto half = message.bytes().first(message.size() / 2);
  return connection.send(to, context, Message({half.begin(), half.end()}));
}

// --- Moves

void GameServer::Move(const Client& client, eServerType target) {
  constexpr float kPatience = 60;  // seconds
  const DateTime now = clock::utcNow();
  // Keys that nobody came back with are cleared away here, at the next move of any client.
  std::erase_if(world.creditKeys, [now](const auto& entry) { return entry.second.end < now; });
  std::random_device random;
  Guid key;
  for (uint8_t& byte : key.bytes) byte = static_cast<uint8_t>(random());
  // The key carries the session as it is now. If somebody else logs in to the account during the
  // move, ReqLogOnCreditKey sees that the two differ and refuses.
  world.creditKeys[key] = {client.account, client.session, now + TimeSpan::fromSeconds(kPatience)};
  global.NotiMoveUserInSvrToSvr(client.host, 0, key, world.servers[target]);
}

// The uuid must be known, as at() throws otherwise. Taking the session along with the account is
// what keeps SendAway from dropping the client in the next step.
void GameServer::Enter(Client& client, uint64_t uuid) {
  client.account = world.accounts.at(uuid);
  client.session = world.keys.at(uuid).session;
}

void GameServer::ReqLogOnCreditKey(Client& client, const Guid& creditKey) {
  // Takes the key out of the map whatever comes of it, so it works once, even when it is refused.
  const auto known = world.creditKeys.extract(creditKey);
  if (known.empty() || known.mapped().end < clock::utcNow() ||
      known.mapped().session != SessionOf(world, *known.mapped().account))
    return Refuse(client, GlobalC2S::Common::ReqLogOnCreditKey);
  client.account = known.mapped().account;
  client.session = known.mapped().session;
  global.AckLogOnCreditKey(client.host, 0);
}

void GameServer::ReqReConnectUserInfo(Client& client,
                                      const std::shared_ptr<PktInfoReconnectUserInfoReq>& who) {
  const auto keys = world.keys.find(who->uuid_);
  // A client that logged out must log in again, since ReqLogOut clears isLoggedIn; the device must
  // also be the one that the account belongs to.
  if (keys == world.keys.end() || !keys->second.isLoggedIn || keys->second.device != who->accountID_.str_)
    return Refuse(client, eQornErrNum::SVR_USER_RELOGIN_ERR_NOT_FIND_INFO);
  Enter(client, who->uuid_);
  PktInfoReconnectUserInfoAck answer;
  answer.nowGoods_ = client.account->goodsInfo_;
  answer.uuid_ = who->uuid_;
  global.AckReConnectUserInfo(client.host, answer);
}

void GameServer::ReqRefrashUserInfo(Client& client) {
  PktInfoRefreahUserInfo now;
  now.nowGoods_ = client.account->goodsInfo_;
  global.AckRefrashUserInfo(client.host, now);
}

void GameServer::ReqLogOut(Client& client) {
  // Before the account is let go, since the uuid comes from it.
  world.keys[client.account->userInfo_.uuid_].isLoggedIn = false;
  client.account = nullptr;
  global.AckLogOut(client.host);
}

// --- Others

void GameServer::ReqPing(Client& client) {
  global.AckPing(client.host, ServerTime());
  // Pings are also answered before the login, when there are no tickets to tell of.
  if (client.account) TellTickets(client);
}

// Those that have come back since then.
void GameServer::TellTickets(const Client& client) {
  Account& account = *client.account;
  // Must be a copy: RecoverTickets changes the account in place, and the loop compares old with
  // new. If just AP has grown, say from 5 to 6, one notice goes out, for AP.
  const auto before = account.goodsInfo_.goodsValues_;
  RecoverTickets(account);
  for (const eGOODSTYPE kind : {eGOODSTYPE::AP, eGOODSTYPE::BP}) {
    if (Goods(account, kind) == before[toNumber(kind)]) continue;
    PktInfoUpdateTicketUserNoti now;
    now.ticketType_ = kind;
    now.resultTicket_ = Goods(account, kind);
    now.nextTime_ = kind == eGOODSTYPE::AP ? account.userInfo_.ticketRemainTM_ : account.userInfo_.BPNextTM_;
    global.NotiUpdateTicket(client.host, now);
  }
}

// A failed credit key is told in that request's own answer, with the error as its result; other
// messages get the common error.
void GameServer::Refuse(const Client& client, RmiId message) {
  constexpr auto kError = eQornErrNum::COM_ERR_NOT_FIND_CONDITION_ABOUT_TARGET;  // the client plays on
  if (message == GlobalC2S::Common::ReqLogOnCreditKey)
    global.AckLogOnCreditKey(client.host, toNumber(kError));
  else
    Refuse(client, kError);
}

void GameServer::Refuse(const Client& client, eQornErrNum why) {
  global.NotiCommonErr(client.host, toNumber(why));
}
