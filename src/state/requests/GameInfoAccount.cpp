/*
 * Sends the player's account, profile and tutorial requests and stores what the server answers. A
 * Send_ function packs its arguments into a record and hands it with the callback to one of the
 * Ask helpers. The matching RecvAck function later writes the answer into UserData, the lists of
 * this object or the device settings, and then ends the request, mostly through RecvProtocolData.
 * Most values therefore change when the answer arrives, not when the request goes out; the
 * tutorial requests are the exception and touch some state while sending. The two RecvNoti
 * functions at the end take news that answers no request, so they end none.
 */
#include "state/requests/GameInfoAccount.h"

#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "core/platform/Analytics.h"
#include "core/platform/Platforms.h"
#include "engine/device/device.h"
#include "engine/store/settings.h"
#include "net/rmi/NETStatic.h"
#include "state/analytics.h"
#include "state/ask.h"
#include "state/requests/id_lists.h"

namespace {

constexpr const char* kAccountKey = "User_AccountUUID";
// Compared with the state byte alone, so the step plays no part in whether the tutorial is over.
constexpr int32_t kEndOfTutorial = 11;

PktInfoStr Text(const std::string& text) {
  PktInfoStr record;
  record.str_ = text;
  return record;
}

// Falls back to the device's own id when no platform object exists. Both ways of taking over an
// account, by link and by transfer, send this as accountID_.
std::string DeviceID() {
  const Platforms::IBase* platform = Platforms::IBase::Inst();
  return platform ? platform->GetDeviceUniqueID() : device::uniqueId();
}

// Splits the move between services in two: the id and password can be set only where this is true,
// and the move completed only where it is false.
bool IsJapan() { return AppMgr::Instance()->config().m_ServiceType == Config::eServiceType::Japan; }

// Leaves accountID_ unset; the completing request fills it in itself.
PktInfoRelocateUser Relocation(const std::string& id, const std::string& password) {
  PktInfoRelocateUser relocation;
  relocation.id_.str_ = id;
  relocation.pw_.str_ = password;
  return relocation;
}

// This device logs in with that account from now on.
void KeepAccount(uint64_t uuid) {
  // The id is written as decimal text and flushed at once, so it is stored before the callers
  // report their answer. UserData->UUID keeps its old value here.
  settings::setText(kAccountKey, std::to_string(uuid));
  settings::flush();
}

// Expects the state that is being left, not the one being entered. States other than 0, 4 and 8
// log nothing.
void LogSkippedTutorial(int32_t state) {
  switch (state) {
    case 0: return GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::_1_1_Tutorial_Skip);
    case 4: return GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::_1_2_Tutorial_Skip);
    case 8: return GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::_1_3_Tutorial_Skip);
    default: return;
  }
}

}  // namespace

// --- The transfer code and linked accounts

Request GameInfoAccount::Send_ReqAccountCode(const OnReceiveCallBack& callback) {
  return AskForAccount<Requests::ReqAccountCode>({}, callback);
}
void GameInfoAccount::RecvAckAccountCode(const std::shared_ptr<PktInfoStr>& code,
                                         const std::shared_ptr<PktInfoStr>& password) {
  UserData->AccountCode = code->str_;
  // The password itself isn't kept, only whether there is one: an empty text in the answer means
  // none has been set.
  UserData->PasswordSet = !password->str_.empty();
  RecvProtocolData();
}

Request GameInfoAccount::Send_ReqAccountSetPassword(const std::string& password,
                                                    const OnReceiveCallBack& callback) {
  return AskForAccount<Requests::ReqAccountSetPassword>(Text(password), callback);
}
void GameInfoAccount::RecvAckAccountSetPassword() {
  UserData->PasswordSet = true;
  RecvProtocolData();
}

Request GameInfoAccount::Send_ReqAccountCodeReward(const OnReceiveCallBack& callback) {
  return AskConnected<Requests::ReqAccountCodeReward>({}, callback);
}
void GameInfoAccount::RecvAckAccountCodeReward(const std::shared_ptr<PktInfoGoods>& goods) {
  // The flag and the cash are stored before RecvProtocolData, so whoever hears of the answer
  // already finds the new values.
  UserData->AccountCodeReward = true;
  SetCash(*goods);
  RecvProtocolData(goods);
}

Request GameInfoAccount::Send_ReqAccountLinkReward(const OnReceiveCallBack& callback) {
  return AskConnected<Requests::ReqAccountLinkReward>({}, callback);
}
void GameInfoAccount::RecvAckAccountLinkReward(const std::shared_ptr<PktInfoGoods>& goods) {
  UserData->AccountLinkReward = true;
  SetCash(*goods);
  RecvProtocolData(goods);
}

// Takes the first entry as the new balance, not as a gain: with 500 owned and 800 in the answer,
// the player has 800, not 1300. An answer without entries leaves the cash as it was.
void GameInfoAccount::SetCash(const PktInfoGoods& goods) {
  if (!goods.infos_.empty())
    UserData->SetGoods(eGOODSTYPE::CASH, static_cast<int64_t>(goods.infos_[0].value_));
}

Request GameInfoAccount::Send_ReqLinkAccountList(const OnReceiveCallBack& callback) {
  return AskForAccount<Requests::ReqLinkAccountList>({}, callback);
}
void GameInfoAccount::RecvAckLinkAccountList(const std::shared_ptr<PktInfoAccountLinkList>& links) {
  // The answer is the full list, so the old one goes first; without this, links would double with
  // each request. An empty answer leaves no links.
  UserData->AccountLinkList.clear();
  for (const PktInfoAccountLinkInfo& link : links->infos_)
    UserData->AccountLinkList.push_back(
        std::make_shared<AccounLinkData>(AccounLinkData{link.type_, link.linkID_.str_}));
  RecvProtocolData(links);
}

Request GameInfoAccount::Send_ReqAddLinkAccountAuth(eAccountType type, const std::string& linkid,
                                                    const OnReceiveCallBack& callback) {
  PktInfoAccountLinkInfo link;
  link.linkID_.str_ = linkid;
  link.type_ = type;
  return AskForAccount<Requests::ReqAddLinkAccountAuth>(link, callback);
}
void GameInfoAccount::RecvAckAddLinkAccountAuth(const std::shared_ptr<PktInfoAccountLinkInfo>& link) {
  // A Steam link is made in the course of a login, so the callback filed under the login's name is
  // called instead of ending this request the usual way. In neither case is the link added to
  // AccountLinkList; that takes a new Send_ReqLinkAccountList.
  if (link->type_ == eAccountType::STEAM)
    CallBack("Send_ReqLogin");  // the login goes on with it
  else
    RecvProtocolData();
}

Request GameInfoAccount::Send_ReqGetUserInfoFromAccountLink(eAccountType type, const std::string& linkid,
                                                            const std::string& password,
                                                            const OnReceiveCallBack& callback) {
  // Without the network nothing is sent and the callback isn't filed, so it won't be called; the
  // caller can tell by the empty handle.
  if (!netFlag) return {};
  // The callback is filed by this text before the request goes out. The answer looks it up by the
  // same text, so the two must be changed together.
  const Request request = SetCallBackList("Send_ReqGetUserInfoFromAccountLink", callback);
  PktInfoUserInfoFromLinkReq who;
  who.linkID_.str_ = linkid;
  who.password_.str_ = password;
  who.accountID_.str_ = DeviceID();
  who.type_ = type;
  NETStatic::PktGbl().ReqGetUserInfoFromAccountLink(who);
  // Remembered when asking, because the answer's handler reads nothing but the account's id from
  // the record.
  UsedAccountTypeInGetLink = type;
  Analytics::Instance().LogEvent("GetUserInfoFromAccountLink", {{"AccountType", enumName(type)}});
  return request;
}
void GameInfoAccount::RecvAckGetUserInfoFromAccountLink(
    const std::shared_ptr<PktInfoUserInfoFromLinkAck>& user) {
  // This answer ends through CallBack, not RecvProtocolData, and hides the wait screen itself. The
  // account is saved before the callback, so a login started from there can already use the new
  // one.
  Screens::Instance().HideWait();
  ClearScreenValues();
  KeepAccount(user->uuid_);
  CallBack("Send_ReqGetUserInfoFromAccountLink");
}

Request GameInfoAccount::Send_ReqPushNotifiTokenSet(const std::string& token,
                                                    const OnReceiveCallBack& callback) {
  PktInfoPushNotiSetToken record;
  record.token_.str_ = token;
  return Ask<Requests::ReqPushNotifiTokenSet>(record, callback);
}
void GameInfoAccount::RecvAckPushNotifiTokenSet(const std::shared_ptr<PktInfoPushNotiSetToken>& token) {
  // Stored on the answer, not when sending, so the setting holds the token that the server has
  // confirmed.
  settings::setText("FCM_PUSH_TOKEN_SERVER", token->token_.str_);
  RecvProtocolData(token);
}

// --- Moving to another service

Request GameInfoAccount::Send_ReqGetTotalRelocateCntToNotComplete(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqGetTotlaRelocateCntToNotComplete>({}, callback);
}
void GameInfoAccount::RecvAckGetTotlaRelocateCntToNotComplete(uint32_t count) {
  ServerMigrationCountOnWeek = static_cast<int32_t>(count);
  RecvProtocolData();
}

Request GameInfoAccount::Send_ReqRelocateUserInfoSet(const std::string& MoveID, const std::string& MovePW,
                                                     const OnReceiveCallBack& callback) {
  // Elsewhere than in Japan this returns an empty handle and drops the callback unheard.
  if (!IsJapan()) return {};
  return AskConnected<Requests::ReqRelocateUserInfoSet>(Relocation(MoveID, MovePW), callback);
}
void GameInfoAccount::RecvAckRelocateUserInfoSet(const std::shared_ptr<PktInfoRelocateUser>& relocation) {
  SetPktInfoRelocateUserInfo(*relocation);
  RecvProtocolData(relocation);
}

Request GameInfoAccount::Send_ReqRelocateUserComplate(const std::string& MoveID, const std::string& MovePW,
                                                      const OnReceiveCallBack& callback) {
  // The reverse of Send_ReqRelocateUserInfoSet: in Japan nothing is sent and the callback stays
  // unheard.
  if (IsJapan()) return {};
  PktInfoRelocateUser relocation = Relocation(MoveID, MovePW);
  relocation.accountID_.str_ = DeviceID();
  return AskConnected<Requests::ReqRelocateUserComplate>(relocation, callback);
}
void GameInfoAccount::RecvAckRelocateUserComplate(const std::shared_ptr<PktInfoRelocateUser>& relocation) {
  // The id comes from the answer, since the request knows the account just by its transfer id and
  // password. The record isn't passed on to RecvProtocolData.
  KeepAccount(relocation->uuid_);
  RecvProtocolData();
}

// --- Profile

Request GameInfoAccount::Send_ReqUserMarkList(const OnReceiveCallBack& callback) {
  // Requests that also name an IOfflineServer function have a counterpart for play without a
  // server; arguments after it are meant for that function.
  return Ask<Requests::ReqUserMarkList>({}, callback, &IOfflineServer::Proc_ReqUserMarkList);
}
void GameInfoAccount::RecvAckUserMarkList(const std::shared_ptr<PktInfoTIDList>& marks) {
  // AddPktUserMarkList is also used for newly won marks and adds to what is there, so a full list
  // has to start from empty.
  UserMarkList.clear();
  AddPktUserMarkList(*marks);
  RecvProtocolData(marks);
}

Request GameInfoAccount::Send_ReqUserSetMark(int32_t mark, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUserSetMark>(static_cast<uint32_t>(mark), callback,
                                       &IOfflineServer::Proc_ReqUserSetMark, mark);
}
void GameInfoAccount::RecvAckUserSetMark(uint32_t mark) {
  // The mark is taken from the answer, not from what was asked, so the server has the last word.
  // The theme, formation, name and word below follow the same rule.
  UserData->UserMarkID = static_cast<int32_t>(mark);
  RecvProtocolData();
}

Request GameInfoAccount::Send_ReqUserLobbyThemeList(const OnReceiveCallBack& callback) {
  return AskConnected<Requests::ReqUserLobbyThemeList>({}, callback);
}
void GameInfoAccount::RecvAckUserLobbyThemeList(const std::shared_ptr<PktInfoTIDList>& themes) {
  UserLobbyThemeList.clear();
  AddUserLobbyThemeList(*themes);
  RecvProtocolData(themes);
}

Request GameInfoAccount::Send_ReqUserSetLobbyTheme(int32_t tableid, const OnReceiveCallBack& callback) {
  return AskConnected<Requests::ReqUserSetLobbyTheme>(static_cast<uint32_t>(tableid), callback);
}
void GameInfoAccount::RecvAckUserSetLobbyTheme(uint32_t theme) {
  UserData->UserLobbyThemeID = static_cast<int32_t>(theme);
  RecvProtocolData();
}

Request GameInfoAccount::Send_ReqUserSetMainCardFormation(int32_t tableid,
                                                          const OnReceiveCallBack& callback) {
  return AskConnected<Requests::ReqUserSetMainCardFormation>(static_cast<uint32_t>(tableid), callback);
}
void GameInfoAccount::RecvAckUserSetMainCardFormation(uint32_t formation) {
  UserData->CardFormationID = static_cast<int32_t>(formation);
  RecvProtocolData();
}

Request GameInfoAccount::Send_ReqUserCardFormationFavi(int32_t tableId, const OnReceiveCallBack& callback) {
  // Works on a copy; CardFormationFavorList itself changes when the answer arrives.
  std::vector<int32_t> favourites = CardFormationFavorList;
  // Erasing nothing means the formation wasn't a favourite yet, so it is added. From 3 and 7,
  // asking for 7 sends 3 alone, and asking for 9 sends 3, 7 and 9. The whole list is sent, not the
  // single change.
  if (std::erase(favourites, tableId) == 0) favourites.push_back(tableId);
  return AskConnected<Requests::ReqUserCardFormationFavi>(TIDList(favourites), callback);
}
void GameInfoAccount::RecvAckUserCardFormationFavi(const std::shared_ptr<PktInfoCardFormaFavi>& favourites) {
  SetCardFormationFavor(*favourites);
  RecvProtocolData(favourites);
}

Request GameInfoAccount::Send_ReqUserSetName(const std::string& nickname, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUserSetName>(Text(nickname), callback, &IOfflineServer::Proc_ReqUserSetName,
                                       nickname);
}
void GameInfoAccount::RecvAckUserSetName(const std::shared_ptr<PktInfoStr>& name) {
  UserData->NickName = name->str_;
  RecvProtocolData(name);
}

Request GameInfoAccount::Send_ReqUserSetCommentMsg(const std::string& word,
                                                   const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUserSetCommentMsg>(Text(word), callback, &IOfflineServer::Proc_ReqUserSetCommentMsg,
                                             word);
}
void GameInfoAccount::RecvAckUserSetCommentMsg(const std::shared_ptr<PktInfoStr>& word) {
  UserData->UserWord = word->str_;
  RecvProtocolData(word);
}

Request GameInfoAccount::Send_ReqUserSetCountryAndLangCode(const OnReceiveCallBack& callback) {
  PktInfoCountryLangCode codes;
  codes.country_.str_ = device::country();
  codes.lang_.str_ = enumName(FLocalizeString::Language());
  return Ask<Requests::ReqUserSetCountryAndLangCode>(codes, callback);
}
void GameInfoAccount::RecvAckUserSetCountryAndLangCode(const std::shared_ptr<PktInfoCountryLangCode>& codes) {
  // Nothing is stored: the codes are read anew from the device and the game's language for each
  // request.
  RecvProtocolData(codes);
}

Request GameInfoAccount::Send_ReqUserPkgShowOff(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUserPkgShowOff>({}, callback);
}
void GameInfoAccount::RecvAckUserPkgShowOff() {
  UserData->ShowPkgPopup = false;
  RecvProtocolData();
}

// --- Tutorials

bool GameInfoAccount::IsTutorial() const {
  // With a TutorialNum of 523, state 11 and step 2, the tutorial is over. The initial 0 counts as
  // running if the build has a tutorial.
  return AppMgr::Instance()->config().Tutorial && UserData->GetTutorialState() != kEndOfTutorial;
}
uint32_t GameInfoAccount::TutorialStep() const {
  // Despite the name this is state and step packed together, such as 516 for state 4 and step 2. A
  // 0 can also mean the very beginning, state 0 and step 0.
  return IsTutorial() ? static_cast<uint32_t>(UserData->TutorialNum) : 0;
}

Request GameInfoAccount::Send_ReqSetTutorialVal(int32_t state, int32_t step,
                                                const OnReceiveCallBack& callback) {
  // Leaves before anything is logged or changed, so a refused call has no effect.
  if (IsProtocolData()) return {};
  // UserData still holds the old state here, as the new one is stored with the answer; that is the
  // tutorial being skipped.
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::Stage)
    LogSkippedTutorial(UserData->GetTutorialState());
  if (state == kEndOfTutorial) CharSelete = false;
  // State goes in byte 0 and step in byte 1, as GetTutorialByte reads them: state 4 and step 2
  // give 4 + 2 * 256 = 516. The casts to uint8_t keep each in its byte; without them a negative
  // state would overwrite the step with ones.
  const uint32_t value = static_cast<uint8_t>(state) | static_cast<uint32_t>(static_cast<uint8_t>(step)) << 8;
  return Ask<Requests::ReqSetTutorialVal>(value, callback, &IOfflineServer::Proc_ReqSetTutorialVal, state,
                                          step);
}
void GameInfoAccount::RecvAckSetTutorialVal(uint32_t value) {
  UserData->TutorialNum = static_cast<int32_t>(value);
  RecvProtocolData();
}

Request GameInfoAccount::Send_ReqSetTutorialFlag(int32_t flag, const OnReceiveCallBack& callback) {
  if (IsProtocolData()) return {};
  // Must come before the flags are read below, because the request carries the whole set of bits
  // and not just the new one.
  UserData->DoOnTutorialFlag(flag);
  const int64_t flags = UserData->TutorialFlag;
  return Ask<Requests::ReqSetTutorialFlag>(static_cast<uint64_t>(flags), callback,
                                           &IOfflineServer::Proc_ReqSetTutorialFlag, flags);
}
void GameInfoAccount::RecvAckSetTutorialFlag(uint64_t flags) {
  // Replaces the whole set, including the bit set while sending.
  UserData->TutorialFlag = static_cast<int64_t>(flags);
  RecvProtocolData();
}

// --- Notices

void GameInfoAccount::RecvNotiUpdateTicket(const std::shared_ptr<PktInfoUpdateTicketUserNoti>& ticket) {
  const auto count = static_cast<int64_t>(ticket->resultTicket_);
  // Tickets of other types are ignored. The time is passed on as server time, while UserData keeps
  // its recovery times in local time.
  if (ticket->ticketType_ == eGOODSTYPE::AP) UserData->UpdateAP(count, ticket->nextTime_.GetTime());
  if (ticket->ticketType_ == eGOODSTYPE::BP) UserData->UpdateBP(count, ticket->nextTime_.GetTime());
}

void GameInfoAccount::RecvNotiUserMarkTake(const std::shared_ptr<PktInfoUserMarkTake>& marks) {
  // Adds to the marks already listed, without clearing them as the full list does.
  AddPktUserMarkList(marks->tids_);
}
