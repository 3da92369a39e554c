/*
 * Leads the session through the servers: login, lobby, battle, reconnecting after a loss, and back
 * to the title. SvrConnect_Login() joins the login server, the answers to Send_ReqLogin() lead to
 * EnterAfterLogin(), and the join of the lobby then completes the login. Steps are linked by
 * callbacks kept under fixed names, so a name must be registered before the join or answer that
 * calls it. The fields bautologin_, reconnect_ and CharSelete tell a completed join what it was
 * for. With the network off the device answers the login, and the move to the lobby completes at
 * once.
 */
#include "state/GameInfoSession.h"

#include "core/FGlobalTimer.h"
#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "core/platform/Analytics.h"
#include "core/platform/Platforms.h"
#include "engine/device/device.h"
#include "engine/engine.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "net/rmi/NETStatic.h"
#include "state/analytics.h"
#include "state/ask.h"
#include "state/bind_answers.h"
#include "state/times.h"

namespace {

constexpr const char* kAccountKey = "User_AccountUUID";
constexpr float kPingSeconds = 60;
constexpr int32_t kJoinFailedOnTitleText = 3068;
constexpr int32_t kJoinFailedText = 3069;
constexpr int32_t kBlockedText = 3150;
constexpr int32_t kLoadingTitle = 3;

const Config& Build() { return AppMgr::Instance()->config(); }

PktInfoVersion ProtocolVersion() {
  PktInfoVersion version;
  version.verMain_ = static_cast<uint32_t>(Build().m_serverversionmain);
  version.verSub_ = static_cast<uint32_t>(Build().m_serverversionsub);
  return version;
}

// By which the server knows the account's owner.
std::string DeviceID() {
  if (Build().m_NetworkTest) return Build().m_TestDeviceUniqueIdentifier;
  const Platforms::IBase* platform = Platforms::IBase::Inst();
  return platform ? platform->GetDeviceUniqueID() : device::uniqueId();
}

// 0 for a new account.
uint64_t AccountUUID() {
  if (Build().m_NetworkTest) return static_cast<uint64_t>(Build().m_TestAccountUUID);
  // A stored id that can't be read as a number counts as 0, like a new account. The login event is
  // logged here only when no account is stored.
  if (GameInfo::IsAccount()) return parseUint64(settings::getText(kAccountKey)).value_or(0);
  GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::Login);
  return 0;
}

ePlatformKind PlatformKind() {
  if (Build().m_ServiceType == Config::eServiceType::Steam) return ePlatformKind::STEAM;
  // The kinds are numbered one above the load platform types, so type 0 becomes kind 1. Steam is
  // told by the service type instead.
  return static_cast<ePlatformKind>(toNumber(Build().ResLoadPlatformType) + 1);
}

}  // namespace

void GameInfoSession::onCreated() {
  GameInfo* self = static_cast<GameInfo*>(this);
  NetMgr::JoinServerComplete = {this, &GameInfoSession::DoOnJoinServerComplete};
  // A loss is only noted. A request already sent is left to its time-out, and the next Ask() or
  // CheckConnect() takes the connection up again.
  NetMgr::LeaveServer = {this, [this](eServerType, const ErrorInfo&) { SetConnectValue(false); }};
  NetMgr::ServerOffline = {this, [this](eServerType) { SetConnectValue(false); }};
  AppMgr::ToTitle = {self, &GameInfo::OnMsg_ToTitle};
  AppMgr::ShowMessage = {this, [](int32_t title, int32_t text, Callback<void()> onOK) {
                           Screens::Instance().ShowOK({.title = static_cast<eTEXTID>(title),
                                                       .text = FLocalizeString::Instance()->GetText(text),
                                                       .onOK = onOK});
                         }};
}

void GameInfoSession::onQuit() {
  timeServer_.close();
  if (netFlag && NETStatic::Mgr()) NETStatic::Mgr()->DoRelease(eConnectKind::DISCONNECT_LOGOUT);
  GameInfoRequests::onQuit();
}

void GameInfoSession::DoInitGame(bool netflag) {
  // Decides for all that follows whether servers or the device answer, so it has to be set before
  // any login.
  netFlag = netflag;
  if (netFlag) NETStatic::DoInitNetwork(true);
  reconnect_ = false;
  CharSelete = false;
  timeServer_.open(Build().TimeServer);
}

bool GameInfoSession::IsAccount() { return settings::has(kAccountKey); }

// --- Login

void GameInfoSession::SvrConnect_Login(bool bautologin, const OnReceiveCallBack& callback) {
  bautologin_ = bautologin;
  // Kept by name because the join completes later. DoOnJoinServerComplete_Login() then either logs
  // in with this callback or, without bautologin, just calls it. With the network off the login
  // follows at once, whatever bautologin says.
  SetCallBackList("SvrConnect_Login", callback);
  if (!netFlag) {
    Send_ReqLogin(callback);
    return;
  }
  StartTimeOutConnect();
  const NetConnectInfo server{AppMgr::Instance()->GetServerAddr(),
                              static_cast<uint16_t>(AppMgr::Instance()->GetServerPort())};
  NETStatic::Mgr()->DoAllInOneConnect(eServerType::LOGIN, server, true);
}

Request GameInfoSession::Send_ReqLogin(const OnReceiveCallBack& callback) {
  // Whatever was queued before is dropped, so nothing from an earlier session is sent after this
  // login.
  ClearProtocolData();
  const Request login = SetCallBackList("Send_ReqLogin", callback);
  if (!netFlag) {
    const OnReceiveCallBack done(
        this, [this, isAnswered = false](int32_t result, std::shared_ptr<PktMsgType>) mutable {
          if (!std::exchange(isAnswered, true)) CallBack("Send_ReqLogin", result);
        });
    // Offline the login is over before this function returns: if Proc_Login gave no answer by
    // then, it ends with result 1.
    IOfflineServer::Instance().Proc_Login(done);
    done(1, nullptr);  // nothing when it was answered
    return login;
  }

  PktInfoAuthLogin who;
  who.ver_ = ProtocolVersion();
  who.accountID_.str_ = DeviceID();
  who.country_.str_ = device::country();
  // The Japanese service reports Japanese, whatever language the player has set.
  who.lang_.str_ = enumName(FLocalizeString::IsJapanService() ? eLANGUAGE::JPN : FLocalizeString::Language());
  who.uuid_ = AccountUUID();
  who.platform_ = PlatformKind();
  StartTimeOutConnect();
  NETStatic::PktLgn().ReqAccountAuthLogin(who);
  Analytics::Instance().LogEvent("login");
  return login;
}

void GameInfoSession::RecvAckLoginAndUserInfo(const std::shared_ptr<PktInfoLoginCommon>& common,
                                              const std::shared_ptr<PktInfoDetailUser>& user) {
  // The login doesn't go on from here. RecvNotiFirstLogin() or RecvNotiUserLoginChangeData()
  // applies its changes and then calls EnterAfterLogin(), which looks at the characters of the
  // account.
  static_cast<GameInfo*>(this)->ApplyLogin(*common, *user);
}

void GameInfoSession::RecvNotiFirstLogin(const std::shared_ptr<PktInfoUserDataChange>& change) {
  SetPktUserDataChange(*change);
  SetPktInfluenceData(change->mission_.influ_);
  ApplyPktMissionDailyData(change->mission_.daily_);
  EnterAfterLogin();
}

void GameInfoSession::RecvNotiUserLoginChangeData(const std::shared_ptr<PktInfoUserDataChange>& change) {
  SetPktUserDataChange(*change);
  EnterAfterLogin();
}

void GameInfoSession::EnterAfterLogin() {
  // Without a login callback nobody waits for this login, and it goes no further.
  if (!GetCallBackList("Send_ReqLogin")) return;
  // An account with characters goes straight on, and its callback runs only when the lobby is
  // joined. One without any gets its callback now, while still on the login server, and moves
  // later through SvrConnect_TitleToLobby().
  if (!CharList.empty()) return SvrConnect_LoginToLobby();
  StopTimeOut();  // the player chooses the first character now, and may take any time
  CallBack("Send_ReqLogin");
}

void GameInfoSession::RecvAckErrLoginUserBlock(const std::shared_ptr<PktInfoTime>& blockTime) {
  StopTimeOut();
  // Ends everything without running callbacks, as OK in the message below quits the program. The
  // month, day and time are padded to two digits: month 3 reads 03.
  EndRequests(RequestState::Refused);
  const DateTime end = blockTime->GetTime();
  const std::string text = format("{0}/{1:D2}/{2:D2} {3:D2}:{4:D2}:{5:D2}", end.year(), end.month(),
                                  end.day(), end.hour(), end.minute(), end.second());
  Screens::Instance().ShowOK({.title = eTEXTID::TITLE_NOTICE,
                              .text = FLocalizeString::Instance()->GetText(kBlockedText, text),
                              .onOK = [] { program::quit(); }});
}

// --- Joining servers

void GameInfoSession::DoOnJoinServerComplete(eServerType type, const ErrorInfo& info) {
  Screens::Instance().HideWait();
  StopTimeOut();
  if (info.type != ErrorType::None) {
    const bool isOnTitle = AppMgr::Instance()->SceneType == AppMgr::eSceneType::Title;
    // Where the message is shown, requests stay pending until its OK leads to the title. In other
    // scenes they are dropped here, and reconnect_ is cleared so that a later join isn't taken for
    // the end of this attempt.
    if (!ShowWayToTitle(isOnTitle ? kJoinFailedOnTitleText : kJoinFailedText)) {
      reconnect_ = false;
      EndRequests(RequestState::Dropped);
    }
    return;
  }

  // Kept for ReSvrConnect(), which goes back to the server joined last.
  servertype_ = type;
  SetConnectValue(true);
  // The handlers have to be bound before the steps below send anything, or its answers would find
  // none.
  BindAnswers(static_cast<GameInfo*>(this), type);
  if (type == eServerType::LOGIN) DoOnJoinServerComplete_Login();
  if (type == eServerType::LOBBY) DoOnJoinServerComplete_Lobby();
  if (type == eServerType::BATTLE) NETStatic::PktGbl().ReqLogOnCreditKey(NETStatic::creditKey());
}

void GameInfoSession::DoOnJoinServerComplete_Login() {
  reconnect_ = false;  // a login begins anew
  if (bautologin_)
    Send_ReqLogin(GetCallBackList("SvrConnect_Login"));
  else
    CallBack("SvrConnect_Login");
}

void GameInfoSession::DoOnJoinServerComplete_Lobby() {
  // Each join of the lobby adds a ping timer, so the former one goes first; -1 means there was
  // none.
  if (timeping_ != -1) FGlobalTimer::Instance()->RemoveTimer(timeping_);
  timeping_ = FGlobalTimer::Instance()->AddTimer(kPingSeconds, {this, &GameInfoSession::Send_ReqPing}, false);

  // A reconnect skips the logon by credit key and the login callbacks. It asks for the user's
  // state, and OnNetReLogin() then sends what is waiting. The flag is cleared at once, so the next
  // join counts as an ordinary one.
  if (std::exchange(reconnect_, false)) {
    Send_ReqReConnectUserInfo({this, &GameInfoSession::OnNetReLogin});
    return;
  }
  NETStatic::PktGbl().ReqLogOnCreditKey(NETStatic::creditKey());
  // Read before the callbacks run, as they may change it. With the first character just chosen,
  // the callbacks for adding it and for the move from the title run; otherwise the one of the
  // login does.
  const bool isFirstCharacter = CharSelete;
  if (isFirstCharacter) CallBack("Send_ReqAddCharacter");
  CallBack(isFirstCharacter ? "Send_TitleToLobby" : "Send_ReqLogin");
}

// --- Moves

void GameInfoSession::SvrConnect_LoginToLobby() {
  StartTimeOutConnect();
  NETStatic::PktLgn().ReqMoveToLobby();
}

Request GameInfoSession::SvrConnect_TitleToLobby(const OnReceiveCallBack& callback) {
  // Over the network the join of the lobby calls this name only while CharSelete is set; otherwise
  // it calls that of the login.
  const Request move = SetCallBackList("Send_TitleToLobby", callback);
  if (netFlag)
    SvrConnect_LoginToLobby();
  else
    CallBack("Send_TitleToLobby");  // the device is all servers in one
  return move;
}

void GameInfoSession::SvrConnect_BattleToLobby() { NETStatic::PktBtl().ReqMoveToLobby(); }
void GameInfoSession::SvrConnect_LobbyToBattle() { NETStatic::PktLby().ReqMoveToBattle(); }

// --- Lost and found

void GameInfoSession::SetConnectValue(bool b) {
  // Queued requests and a running time-out are left alone; only the wait is taken away, whether
  // the connection was lost or gained.
  bconnect_ = b;
  Screens::Instance().HideWait();
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::Lobby) Screens::Instance().Renewal("TopPanel");
}

bool GameInfoSession::ReSvrConnect() {
  // False means that no attempt was started, whether the connection stands, there is no manager,
  // or it declines. Ask() then drops its request.
  if (bconnect_ || !NETStatic::Mgr() || !NETStatic::Mgr()->DoAllInOneReConnect(servertype_, true))
    return false;
  Screens::Instance().ShowWait(false);
  // Tells the join of the lobby to restore the session instead of logging on. The time-out started
  // next replaces the one that may still run for a request.
  reconnect_ = true;
  StartTimeOutConnect();
  timeServer_.reopen();
  return true;
}

Request GameInfoSession::Send_ReqReConnectUserInfo(const OnReceiveCallBack& callback) {
  // Asked by name and not through the queue, because the request waiting for the connection is
  // still in there and would cause this one to be dropped.
  const Request request = SetCallBackList("Send_ReqReConnectUserInfo", callback);
  if (!netFlag) return request;
  PktInfoReconnectUserInfoReq who;
  who.ver_ = ProtocolVersion();
  who.accountID_.str_ = DeviceID();
  who.uuid_ = static_cast<uint64_t>(UserData->UUID);
  NETStatic::PktGbl().ReqReConnectUserInfo(who);
  return request;
}

void GameInfoSession::RecvAckReConnectUserInfo(const std::shared_ptr<PktInfoReconnectUserInfoAck>& user) {
  UserData->SetPktData(user->nowGoods_);
  Screens::Instance().HideWait();
  // Runs OnNetReLogin() after a reconnect, so the goods are up to date before the waiting request
  // leaves.
  CallBack("Send_ReqReConnectUserInfo");
}

void GameInfoSession::OnNetReLogin(int32_t, std::shared_ptr<PktMsgType>) {
  Screens::Instance().HideWait();
  SendProtocolData();
}

Request GameInfoSession::Send_ReqRefrashUserInfo(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqRefrashUserInfo>({}, callback);
}

void GameInfoSession::RecvAckRefrashUserInfo(const std::shared_ptr<PktInfoRefreahUserInfo>& user) {
  UserData->SetPktData(user->nowGoods_);
  // Comes last, since it runs the callback, which may read the goods set above.
  RecvProtocolData(user);
}

void GameInfoSession::Send_ReqPing() {
  if (netFlag) NETStatic::PktGbl().ReqPing();
}

// --- Back to the title

void GameInfoSession::OnMsg_TitleReset() {
  // The title is already the scene here, so it is reset and not loaded again.
  if (NETStatic::Mgr()) NETStatic::Mgr()->DoDisConnectByActiveNet(false);
  EndRequests(RequestState::Dropped);
  Screens::Instance().ResetTitle();
}

void GameInfoSession::OnMsg_ToTitle() {
  if (NETStatic::Mgr()) NETStatic::Mgr()->DoDisConnectByActiveNet(false);
  MoveLobbyToTitle();
}

void GameInfoSession::MoveLobbyToTitle() {
  if (netFlag && NETStatic::Mgr()) NETStatic::Mgr()->DoRelease(eConnectKind::DISCONNECT_LOGOUT);
  // Left running, the time-out would put its message over the title.
  StopTimeOut();
  EndRequests(RequestState::Dropped);
  Screens::Instance().ShowLoading(kLoadingTitle, -1);
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Title, "Title");
}

void GameInfoSession::OnMsg_NewAccountYes() {
  // Erased before the login is repeated: without the key AccountUUID() yields 0, by which the
  // server takes it for a new account. The callback of the first attempt is used again.
  settings::erase(kAccountKey);
  Send_ReqLogin(GetCallBackList("Send_ReqLogin"));
}

// --- Time

DateTime GameInfoSession::GetNetworkTime() {
  // A clock that was set by hand is the time.
  const DateTime utc = clock::isManual() ? DateTime() : timeServer_.now();
  // No time comes from the time server when the clock was set by hand or the server hasn't given
  // one; both fall back to the current server time. Otherwise the UTC value is converted.
  return utc.isNone() ? GameSupport::GetCurrentServerTime() : GameSupport::GetLocalTimeByUTC0(utc);
}
