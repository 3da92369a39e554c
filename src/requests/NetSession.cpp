/*
 * Carries the player from the title through the login server into the lobby, and takes up a lost
 * connection. Online, a login is a chain: DoOnJoinServerComplete() ends the join, the Recv
 * functions fill the account, EnterAfterLogin() asks for the lobby, and joining that calls what
 * was kept under "Send_ReqLogin". Offline, the device answers the login without a join. reconnect_
 * tells a joined lobby whether a login or move is done, or a waiting request has to be sent.
 * DoInitGame() comes first, as netFlag chooses between the two ways.
 */
#include "requests/NetSession.h"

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
#include "requests/ask.h"
#include "requests/bind_answers.h"
#include "requests/offline/account.h"
#include "state/analytics.h"
#include "state/server_time.h"
#include "state/times.h"

namespace {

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
std::string LoginDeviceID() {
  // A network test logs in as the configured device, whatever this one is. Without a platform
  // object the engine's own ID is used.
  if (Build().m_NetworkTest) return Build().m_TestDeviceUniqueIdentifier;
  const Platforms::IBase* platform = Platforms::IBase::Inst();
  return platform ? platform->GetDeviceUniqueID() : device::uniqueId();
}

// 0 for a new account.
uint64_t AccountUUID() {
  if (Build().m_NetworkTest) return static_cast<uint64_t>(Build().m_TestAccountUUID);
  // A kept text that is no number counts as 0 as well, and so logs in as a new account.
  if (NetSession::IsAccount()) return parseUint64(settings::getText(NetSession::kAccountKey)).value_or(0);
  GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::Login);
  return 0;
}

ePlatformKind PlatformKind() {
  if (Build().m_ServiceType == Config::eServiceType::Steam) return ePlatformKind::STEAM;
  // The protocol's kinds are one ahead of the setting: 0 there is sent as 1. Steam is told by the
  // service type and never gets here.
  return static_cast<ePlatformKind>(toNumber(Build().ResLoadPlatformType) + 1);
}

}  // namespace

REGISTER_CLASS(NetSession)

void NetSession::onCreated() {
  RequestQueue::onCreated();
  // The handlers set below point to this object, so it has to outlive the scene it was created in.
  DontDestroyOnLoad();
  NetMgr::JoinServerComplete = {this, &NetSession::DoOnJoinServerComplete};
  NetMgr::LeaveServer = {this, [this](eServerType, const ErrorInfo&) { SetConnectValue(false); }};
  NetMgr::ServerOffline = {this, [this](eServerType) { SetConnectValue(false); }};
  NetMgr::ServerOnline = {this, [this](eServerType) { SetConnectValue(true); }};
  AppMgr::ToTitle = {this, &NetSession::OnMsg_ToTitle};
}

void NetSession::onQuit() {
  if (NETStatic::Mgr()) NETStatic::Mgr()->DoRelease(eConnectKind::DISCONNECT_LOGOUT);
  RequestQueue::onQuit();
}

void NetSession::DoInitGame(bool netflag) {
  // Set before all else, because the login, the moves and the request queue read it to choose
  // between server and device.
  account().netFlag = netflag;
  GameSupport::ForgetServerTime();  // the device answers by its own clock
  if (account().netFlag) NETStatic::DoInitNetwork(true);
  reconnect_ = false;
  account().CharSelete = false;
  account().TimeServer.open(Build().TimeServer);
}

bool NetSession::IsAccount() { return settings::has(kAccountKey); }

// --- Login

void NetSession::SvrConnect_Login(bool bautologin, const OnReceiveCallBack& callback) {
  // Kept for DoOnJoinServerComplete_Login(), which runs only once the server is joined. Offline
  // there is no join, and the login is asked at once either way.
  bautologin_ = bautologin;
  SetCallBackList("SvrConnect_Login", callback);
  if (!account().netFlag) {
    Send_ReqLogin(callback);
    return;
  }
  StartTimeOutConnect();
  const NetConnectInfo server{AppMgr::Instance()->GetServerAddr(),
                              static_cast<uint16_t>(AppMgr::Instance()->GetServerPort())};
  NETStatic::Mgr()->DoAllInOneConnect(eServerType::LOGIN, server, true);
}

Request NetSession::Send_ReqLogin(const OnReceiveCallBack& callback) {
  // Requests still queued are ended first, so that none of them is sent into the new login or
  // takes its answer.
  ClearProtocolData();
  const Request login = SetCallBackList("Send_ReqLogin", callback);
  if (!account().netFlag) {
    // This may be called twice, by the device and by the line after it, and only the first call
    // counts. If Proc_Login() answers 0 before it returns, the 1 that follows is ignored; if it
    // returns without an answer, the caller hears 1.
    const OnReceiveCallBack done(
        this, [this, isAnswered = false](int32_t result, std::shared_ptr<PktMsgType>) mutable {
          if (!std::exchange(isAnswered, true)) CallBack("Send_ReqLogin", result);
        });
    OnDevice<IAccountOffline>().Proc_Login(done);
    done(1, nullptr);  // nothing when it was answered
    return login;
  }

  PktInfoAuthLogin who;
  who.ver_ = ProtocolVersion();
  who.accountID_.str_ = LoginDeviceID();
  who.country_.str_ = device::country();
  who.lang_.str_ = enumName(FLocalizeString::IsJapanService() ? eLANGUAGE::JPN : FLocalizeString::Language());
  who.uuid_ = AccountUUID();
  who.platform_ = PlatformKind();
  // The join stopped its own time-out, so the wait for the account needs a new one. It runs until
  // the lobby is asked for, which restarts it, or until the player has to choose a character.
  StartTimeOutConnect();
  NETStatic::PktLgn().ReqAccountAuthLogin(who);
  Analytics::Instance().LogEvent("login");
  return login;
}

void RecvAckLoginAndUserInfo(const std::shared_ptr<PktInfoLoginCommon>& common,
                             const std::shared_ptr<PktInfoDetailUser>& user) {
  // This only fills the account. The login goes on with one of the two notices below, which call
  // EnterAfterLogin().
  account().ApplyLogin(*common, *user);
}

void RecvNotiFirstLogin(const std::shared_ptr<PktInfoUserDataChange>& change) {
  // The changes go in before EnterAfterLogin(), which looks at the characters to decide where the
  // player goes.
  account().SetPktUserDataChange(*change);
  account().SetPktInfluenceData(change->mission_.influ_);
  account().ApplyPktMissionDailyData(change->mission_.daily_);
  NetSession::Instance()->EnterAfterLogin();
}

void RecvNotiUserLoginChangeData(const std::shared_ptr<PktInfoUserDataChange>& change) {
  account().SetPktUserDataChange(*change);
  NetSession::Instance()->EnterAfterLogin();
}

void NetSession::EnterAfterLogin() {
  // Without a login that waits under this name, the notice updates the account but moves nobody.
  if (!GetCallBackList("Send_ReqLogin")) return;
  // The callback isn't called on this path: DoOnJoinServerComplete_Lobby() does so when the lobby
  // is joined.
  if (!account().CharList.empty()) return SvrConnect_LoginToLobby();
  StopTimeOut();  // the player chooses the first character now, and may take any time
  CallBack("Send_ReqLogin");
}

void RecvAckErrLoginUserBlock(const std::shared_ptr<PktInfoTime>& blockTime) {
  // The time-out has to stop first, or its own message and disconnect would follow while the
  // player reads this one.
  NetSession::Instance()->StopTimeOut();
  NetSession::Instance()->EndRequests(RequestState::Refused);
  const DateTime end = blockTime->GetTime();
  // Parts other than the year are padded to two digits, so month 3 reads 03.
  const std::string text = fillIn("{0}/{1:D2}/{2:D2} {3:D2}:{4:D2}:{5:D2}", end.year(), end.month(),
                                  end.day(), end.hour(), end.minute(), end.second());
  Screens::Instance().ShowOK({.title = eTEXTID::TITLE_NOTICE,
                              .text = FLocalizeString::Instance()->GetText(kBlockedText, text),
                              .onOK = [] { program::quit(); }});
}

// --- Joining servers

void NetSession::DoOnJoinServerComplete(eServerType type, const ErrorInfo& info) {
  Screens::Instance().HideWait();
  StopTimeOut();
  if (info.type != ErrorType::None) {
    const bool isOnTitle = AppMgr::Instance()->SceneType == AppMgr::eSceneType::Title;
    // When a message is shown, its OK button ends the requests. In a scene without such a way back
    // nobody would, so they are dropped here.
    if (!ShowWayToTitle(isOnTitle ? kJoinFailedOnTitleText : kJoinFailedText)) {
      reconnect_ = false;
      EndRequests(RequestState::Dropped);
    }
    return;
  }

  // ReSvrConnect() goes back to this server. The answers are bound before the steps below, since
  // those already send requests whose answers need a receiver.
  servertype_ = type;
  SetConnectValue(true);
  BindAnswers(this, type);
  if (type == eServerType::LOGIN) DoOnJoinServerComplete_Login();
  if (type == eServerType::LOBBY) DoOnJoinServerComplete_Lobby();
  if (type == eServerType::BATTLE) NETStatic::PktGbl().ReqLogOnCreditKey(NETStatic::creditKey());
}

void NetSession::DoOnJoinServerComplete_Login() {
  reconnect_ = false;  // a login begins anew
  // With the automatic login, the callback passes on to Send_ReqLogin() and is heard at its end.
  // Otherwise it is called now, and the caller asks for the login when it is ready.
  if (bautologin_)
    Send_ReqLogin(GetCallBackList("SvrConnect_Login"));
  else
    CallBack("SvrConnect_Login");
}

void NetSession::DoOnJoinServerComplete_Lobby() {
  // The lobby is joined again after battles and reconnects. Without removing the old timer, each
  // return would add another ping per minute.
  if (timeping_ != -1) FGlobalTimer::Instance()->RemoveTimer(timeping_);
  timeping_ = FGlobalTimer::Instance()->AddTimer(kPingSeconds, {this, &NetSession::Send_ReqPing}, false);

  // A reconnect calls no login or move callback. It fetches the goods first, and then
  // OnNetReLogin() sends the request that waited.
  if (std::exchange(reconnect_, false)) {
    Send_ReqReConnectUserInfo({this, &NetSession::OnNetReLogin});
    return;
  }
  NETStatic::PktGbl().ReqLogOnCreditKey(NETStatic::creditKey());
  // Read once before the callbacks, so that both choices agree even if the first callback changes
  // the account.
  const bool isFirstCharacter = account().CharSelete;
  if (isFirstCharacter) CallBack("Send_ReqAddCharacter");
  CallBack(isFirstCharacter ? "Send_TitleToLobby" : "Send_ReqLogin");
}

// --- Moves

void NetSession::SvrConnect_LoginToLobby() {
  StartTimeOutConnect();
  NETStatic::PktLgn().ReqMoveToLobby();
}

Request NetSession::SvrConnect_TitleToLobby(const OnReceiveCallBack& callback) {
  // Registered before the branch, as CallBack() finds it by name. Offline the callback has run,
  // and the request is Answered, before the caller receives it.
  const Request move = SetCallBackList("Send_TitleToLobby", callback);
  if (account().netFlag)
    SvrConnect_LoginToLobby();
  else
    CallBack("Send_TitleToLobby");  // the device is all servers in one
  return move;
}

void NetSession::SvrConnect_BattleToLobby() { NETStatic::PktBtl().ReqMoveToLobby(); }
void NetSession::SvrConnect_LobbyToBattle() { NETStatic::PktLby().ReqMoveToBattle(); }

// --- Lost and found

void NetSession::SetConnectValue(bool b) {
  account().IsConnected = b;
  // What was asked is still on its way, and buttons would do nothing.
  if (!IsProtocolData() && !IsAnswerAwaited()) Screens::Instance().HideWait();
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::Lobby) Screens::Instance().Renewal("TopPanel");
}

// Tells of a reconnect once: the flag is cleared by asking, so a second call returns false.
bool NetSession::EndReconnect() { return std::exchange(reconnect_, false); }

bool NetSession::ReSvrConnect() {
  // The manager is tested before it is used, and reconnect_ is set only after the attempt has
  // begun. On false nothing has changed, and Ask() clears its queue.
  if (account().IsConnected || !NETStatic::Mgr() || !NETStatic::Mgr()->DoAllInOneReConnect(servertype_, true))
    return false;
  Screens::Instance().ShowWait(false);
  reconnect_ = true;
  StartTimeOutConnect();
  account().TimeServer.reopen();
  return true;
}

Request NetSession::Send_ReqReConnectUserInfo(const OnReceiveCallBack& callback) {
  const Request request = SetCallBackList("Send_ReqReConnectUserInfo", callback);
  if (!account().netFlag) return request;
  PktInfoReconnectUserInfoReq who;
  who.ver_ = ProtocolVersion();
  who.accountID_.str_ = LoginDeviceID();
  who.uuid_ = static_cast<uint64_t>(account().UserData->UUID);
  NETStatic::PktGbl().ReqReConnectUserInfo(who);
  return request;
}

void RecvAckReConnectUserInfo(const std::shared_ptr<PktInfoReconnectUserInfoAck>& user) {
  account().UserData->SetPktData(user->nowGoods_);
  Screens::Instance().HideWait();
  // Answered by name and not through RecvProtocolData(), which would take this for the answer to
  // the request at the front of the queue. That one still has to be sent.
  NetSession::Instance()->CallBack("Send_ReqReConnectUserInfo");
}

void NetSession::OnNetReLogin(int32_t, std::shared_ptr<PktMsgType>) {
  // SendProtocolData() shows the wait again if something is queued. If nothing is, the screen has
  // to be free.
  Screens::Instance().HideWait();
  SendProtocolData();
}

Request NetSession::Send_ReqRefrashUserInfo(const OnReceiveCallBack& callback) {
  return ::Ask<Requests::ReqRefrashUserInfo>({}, callback);
}

void RecvAckRefrashUserInfo(const std::shared_ptr<PktInfoRefreahUserInfo>& user) {
  // The goods are written before the queue calls back, so the callback already sees the new
  // amounts.
  account().UserData->SetPktData(user->nowGoods_);
  RecvProtocolData(user);
}

void NetSession::Send_ReqPing() {
  // The timer isn't removed when the game goes offline, so its ticks have to pass without a
  // message.
  if (account().netFlag) NETStatic::PktGbl().ReqPing();
}
void RecvAckPing(const std::shared_ptr<PktInfoTime>& serverTime) { GameSupport::KeepServerTime(*serverTime); }

// --- Back to the title

void NetSession::OnMsg_TitleReset() {
  // The title is already on screen, so it is reset in place, where OnMsg_ToTitle() loads the
  // scene.
  if (NETStatic::Mgr()) NETStatic::Mgr()->DoDisConnectByActiveNet(false);
  EndRequests(RequestState::Dropped);
  Screens::Instance().ResetTitle();
}

void NetSession::OnMsg_ToTitle() {
  if (NETStatic::Mgr()) NETStatic::Mgr()->DoDisConnectByActiveNet(false);
  MoveLobbyToTitle();
}

void NetSession::MoveLobbyToTitle() {
  if (account().netFlag && NETStatic::Mgr()) NETStatic::Mgr()->DoRelease(eConnectKind::DISCONNECT_LOGOUT);
  // A time-out left running would put its message over the title. The requests end before the
  // scene is loaded, so their listeners hear it ahead of the change.
  StopTimeOut();
  EndRequests(RequestState::Dropped);
  Screens::Instance().ShowLoading(kLoadingTitle, -1);
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Title, "Title");
}

void NetSession::OnMsg_NewAccountYes() {
  // Without the setting, AccountUUID() returns 0 outside a network test, which asks for a new
  // account. The callback of the earlier login is read before the new one replaces it under the
  // same name.
  settings::erase(kAccountKey);
  Send_ReqLogin(GetCallBackList("Send_ReqLogin"));
}
