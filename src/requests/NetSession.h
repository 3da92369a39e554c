#pragma once
// The session with the game server: the login, the moves from server to server, the reconnect after a loss,
// and the way back to the title.
//
// A login joins the login server, which sends the account and moves the program on to the lobby; there it
// stays, but for battles. A connection that is lost is only taken up again when something is asked.

#include "core/enums/account.h"
#include "net/records/login.h"
#include "requests/RequestQueue.h"

enum class eServerType : uint8_t;
namespace engine {
struct ErrorInfo;
}

class NetSession : public RequestQueue {
  CLASS(NetSession, RequestQueue)

 public:
  static constexpr const char* kAccountKey = "User_AccountUUID";  // the setting that holds the account

  void DoInitGame(bool netflag);  // first of all; without a network the device answers everything
  static bool IsAccount();        // this device has logged in before

  // --- Login. Its callback comes in the lobby, or on the login server when there is no character yet.
  void SvrConnect_Login(bool bautologin, const OnReceiveCallBack& callback);
  Request Send_ReqLogin(const OnReceiveCallBack& callback);  // on the login server

  // --- Moves
  void SvrConnect_LoginToLobby();
  Request SvrConnect_TitleToLobby(const OnReceiveCallBack& callback);
  void SvrConnect_BattleToLobby();
  void SvrConnect_LobbyToBattle();

  // --- Lost and found
  bool ReSvrConnect();  // false when there is nothing to take up again
  void SetConnectValue(bool b);
  Request Send_ReqReConnectUserInfo(const OnReceiveCallBack& callback);
  Request Send_ReqRefrashUserInfo(const OnReceiveCallBack& callback);  // the goods of the account
  bool EndReconnect();                                                 // whether one was under way
  void Send_ReqPing();

  // --- Back to the title
  void MoveLobbyToTitle();
  void OnMsg_TitleReset();  // these three answer messages
  void OnMsg_ToTitle();
  void OnMsg_NewAccountYes();

  void EnterAfterLogin();  // the account is here

  void onCreated() override;
  void onQuit() override;

 private:
  void DoOnJoinServerComplete(eServerType type, const ErrorInfo& info);
  void DoOnJoinServerComplete_Login();
  void DoOnJoinServerComplete_Lobby();
  void OnNetReLogin(int32_t result, std::shared_ptr<PktMsgType> record);

  eServerType servertype_{};  // the one joined last
  bool bautologin_ = false;
  int32_t timeping_ = -1;
  bool reconnect_ = false;  // under way
};
