#pragma once
// GameServer: what the servers that the test server plays have in common.
//
// A server answers every message that its class has a function for. Such a function bears the message's name
// and gets the client and the message's values; those for messages that all servers know stand in this class.
//
//   void LobbyServer::ReqSellWeapon(Client& client, const std::shared_ptr<PktInfoWeaponSell>& sale) {
//     ...                                      // what the sale changes in client.account
//     product.AckSellWeapon(client.host, answer);
//   }
//
// It is the model for whoever writes a real one, but trusts what a real one must ask: whether the name of a
// linked service is true (the service itself says so), and from which address somebody guesses passwords.

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "assets/tables/game_table.h"
#include "engine/kit/kit_server.h"
#include "net/rmi/NetMgr.h"
#include "net/rmi_server/proxies.h"
#include "net/rmi_server/stubs.h"

using Account = PktInfoDetailUser;

struct Client {
  HostId host;
  std::shared_ptr<Account> account;  // none until the client has logged in; few messages are answered before
  int32_t session = 0;               // that of the account's keys, or else it has ended
};

// What a client gets in place of the proper answer.
enum class Trouble {
  Delay,   // the answer, but late
  Cut,     // the end of the connection
  Refuse,  // an error
  Garble,  // half the answer
  Away,    // the proper answer, but over a line that breaks now; see ServerWorld::lineIsBackAt
};

// Who may play an account.
struct AccountKeys {
  std::string device;       // the one that it belongs to
  bool isLoggedIn = false;  // from there, so that a lost connection can be taken up again
  int32_t session = 0;      // each login begins a new one, and whoever takes the account over ends it

  // With what another device can take it over:
  std::string password;  // of its transfer code
  std::vector<PktInfoAccountLinkInfo> links;
  PktInfoRelocateUser move;  // to another edition of the game
  // Since somebody did, these two help nobody else. His own device may ask again: the answer may be lost.
  bool isPasswordSpent = false, isMoveSpent = false;
  int32_t wrongGuesses = 0;
  DateTime closedUntil;  // after too many of them; UTC
};

// By which a client on its way to another server is known there.
struct CreditKey {
  std::shared_ptr<Account> account;
  int32_t session;
  DateTime end;  // UTC
};

// A match of the arena.
struct Match {
  Guid key;  // that its end brings back
  bool hasCoinBuff = false;
};

// What the servers share.
struct ServerWorld {
  std::map<uint64_t, std::shared_ptr<Account>> accounts;  // by uuid
  std::map<uint64_t, AccountKeys> keys;                   // by uuid
  std::map<Guid, CreditKey> creditKeys;
  std::map<eServerType, PktInfoSimpleSvr> servers;      // where they are sent
  std::map<uint64_t, PktInfoStageGameStartReq> stages;  // that are being played, by uuid
  std::map<uint64_t, uint32_t> floors;                  // of the tower, likewise
  std::map<uint64_t, Match> matches;                    // likewise
  std::map<uint64_t, PktInfoCommunity> communities;     // friends and others, likewise
  std::map<uint64_t, PktInfoUserCostumeColor> dyes;     // to choose from, likewise
  PktInfoUserReflash announced;                         // to everybody who logs in: sales, categories
  std::function<void(PktInfoUserReflash&)> announce;    // anew with each login, since offers end
  PktInfoTime settledSeason;                            // of the arena: its end; see SettleSeasons
  int64_t changes = 0;                                  // that requests may have made so far
  uint64_t lastUid = 1000;                              // of the things given so far
  // Of new players, who have plenty to try everything with, and from 2 on some heroes; 0 for newcomers, who
  // begin with what the game gives everybody.
  uint8_t rank = 1;
  std::multimap<RmiId, Trouble> troubles;  // one for each such message that will come
  double delay = 3;                        // seconds of game time
  double lineIsBackAt = 0;                 // in game time; for whoever plays the line
};

PktInfoTime ServerTime(TimeSpan later = {});

// The game's, when this process has opened them. Asking makes no GameInfo, which would take over the hooks of
// a client beside this server.
const GameTable& Tables();

class GameServer {
 public:
  GameServer(ServerWorld& world, eServerType type);
  virtual ~GameServer() = default;

  bool Listen(const ListenParams& params);  // its version is that of the login server
  void Step();

  void ReqPing(Client& client);
  void ReqLogOnCreditKey(Client& client, const Guid& creditKey);
  void ReqLogOut(Client& client);
  void ReqAddCharacter(Client& client, uint32_t hero);  // the first one
  void ReqReConnectUserInfo(Client& client, const std::shared_ptr<PktInfoReconnectUserInfoReq>& who);
  void ReqRefrashUserInfo(Client& client);

  void ReqAccountCode(Client& client);
  void ReqAccountSetPassword(Client& client, const std::shared_ptr<PktInfoStr>& password);
  void ReqAccountCodeReward(Client& client);
  void ReqAccountLinkReward(Client& client);
  void ReqLinkAccountList(Client& client);
  void ReqAddLinkAccountAuth(Client& client, const std::shared_ptr<PktInfoAccountLinkInfo>& link);
  void ReqGetUserInfoFromAccountLink(Client& client, const std::shared_ptr<PktInfoUserInfoFromLinkReq>& who);
  void ReqGetTotlaRelocateCntToNotComplete(Client& client);
  void ReqRelocateUserInfoSet(Client& client, const std::shared_ptr<PktInfoRelocateUser>& move);
  void ReqRelocateUserComplate(Client& client, const std::shared_ptr<PktInfoRelocateUser>& move);

  // What every message goes through on its way to its function.
  void Take(HostId host, const RmiContext& context, RmiId message, std::function<void(Client&)> answer);

  KitServer connection;
  std::vector<uint8_t> farewells;  // what clients said when they left

 protected:
  void Move(const Client& client, eServerType target);
  void Enter(Client& client, uint64_t uuid);  // its present session
  virtual void Refuse(const Client& client, RmiId message);
  void Refuse(const Client& client, eQornErrNum why);

  ServerWorld& world;
  const eServerType type;

  // Answers leave through it.
  struct Mouth final : KitHost {
    explicit Mouth(KitServer& c) : connection(c) {}
    bool send(std::span<const HostId> to, const RmiContext& context, const Message& message) override;
    void move() override {}
    KitServer& connection;
    bool isGarbling = false;  // the next one
  } mouth{connection};
  GlobalC2S::Stub globalRequests;
  GlobalS2C::Proxy global;

 private:
  void SendAway();
  void TellTickets(const Client& client);
  struct Late {
    double due;
    HostId host;
    std::function<void(Client&)> answer;
  };
  std::map<HostId, Client> clients_;
  std::vector<Late> late_;
};

// Many requests of a new player tell how far the tutorial is.
template <class Value>
void NoteTutorial(const Client& client, const Value& value) {
  if constexpr (requires { value->tutoVal_; })
    if (client.account && value->tutoVal_ != 0) client.account->userInfo_.tutoValue_ = value->tutoVal_;
}

// AnswerAll(server, stub) gives the messages of an interface to the server's functions of the same names.
#define ANSWER(id, name, context, ...)                                                                      \
  if constexpr (requires { &Server::name; })                                                                \
    stub.name = decltype(stub.name)::unowned([server](HostId host, const RmiContext& how, auto... values) { \
      server->Take(host, how, id, [=](Client& client) {                                                     \
        (NoteTutorial(client, values), ...);                                                                \
        server->name(client, values...);                                                                    \
      });                                                                                                   \
      return true;                                                                                          \
    });
#define ANSWER_ALL(Interface)                             \
  template <class Server>                                 \
  void AnswerAll(Server* server, Interface::Stub& stub) { \
    server->connection.attach(stub);                      \
    Interface##_MESSAGES(ANSWER)                          \
  }
ANSWER_ALL(LoginC2S)
ANSWER_ALL(LobbyC2S)
ANSWER_ALL(ProductC2S)
ANSWER_ALL(BattleC2S)
ANSWER_ALL(GlobalC2S)
