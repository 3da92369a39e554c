#pragma once
// TestServer: plays the login, lobby and battle server of the game, for tests and for playing on this
// machine. A client that logs in gets an account; all it changes lasts as long as the server.
//
// GameServer.h tells how to teach it an answer.

#include "server/GameServer.h"

class LoginServer : public GameServer {
 public:
  explicit LoginServer(World& world);
  void ReqAccountAuthLogin(Client& client, const std::shared_ptr<PktInfoAuthLogin>& who);
  void ReqMoveToLobby(Client& client);

 protected:
  void Refuse(const Client& client, RmiId message) override;
  LoginC2S::Stub loginRequests;
  LoginS2C::Proxy login;
};

class LobbyServer : public GameServer {
 public:
  explicit LobbyServer(World& world);
  void ReqMoveToLogin(Client& client);
  void ReqMoveToBattle(Client& client);
  void ReqSellWeapon(Client& client, const std::shared_ptr<PktInfoWeaponSell>& sale);

 protected:
  LobbyC2S::Stub lobbyRequests;
  LobbyS2C::Proxy lobby;
  ProductC2S::Stub productRequests;
  ProductS2C::Proxy product;
};

class BattleServer : public GameServer {
 public:
  explicit BattleServer(World& world);
  void ReqMoveToLobby(Client& client);

 protected:
  BattleC2S::Stub battleRequests;
};

struct TestServer {
  bool Listen(const ListenParams& params);  // the login server there, the others at any free port
  void Step();                              // whenever its clients are polled

  World world;
  LoginServer login{world};
  LobbyServer lobby{world};
  BattleServer battle{world};
};
