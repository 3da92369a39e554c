/*
 * Asks the server to read or change account settings, links, transfers and tutorial progress, and
 * copies the answers into the shared account() state. Requests carry a value for the server and,
 * where the device can answer with the network off, an offline operation as well. The receiver
 * updates account() first and calls RecvProtocolData last, because the callback of the asking
 * screen runs inside that call and must find the new state. The lookup of a linked account goes
 * past the queue and finds its callback by name. The notices answer no request, so they leave the
 * queue alone.
 */
#include "requests/account.h"

#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "core/platform/Analytics.h"
#include "core/platform/Platforms.h"
#include "engine/device/device.h"
#include "engine/store/settings.h"
#include "net/rmi/NETStatic.h"
#include "requests/ask.h"
#include "requests/id_lists.h"
#include "requests/offline/account.h"
#include "requests/offline/cards.h"
#include "rules/tutorial.h"
#include "state/analytics.h"

namespace {

PktInfoStr TextRecord(const std::string& text) {
  PktInfoStr record;
  record.str_ = text;
  return record;
}

// Without a platform instance the device's own id is used. The link lookup and the completed move
// both send this id as accountID_.
std::string DeviceID() {
  const Platforms::IBase* platform = Platforms::IBase::Inst();
  return platform ? platform->GetDeviceUniqueID() : device::uniqueId();
}

// Splits the two halves of a move: the id and password are set where this is true, and the move is
// completed where it is false.
bool IsJapan() { return AppMgr::Instance()->config().m_ServiceType == Config::eServiceType::Japan; }

// Leaves accountID_ unset; the request that completes a move adds it.
PktInfoRelocateUser Relocation(const std::string& id, const std::string& password) {
  PktInfoRelocateUser relocation;
  relocation.id_.str_ = id;
  relocation.pw_.str_ = password;
  return relocation;
}

// This device logs in with that account from now on.
void KeepAccount(uint64_t uuid) {
  // Kept as decimal text, so 42 becomes "42", and flushed at once rather than left to a later
  // save.
  settings::setText(NetSession::kAccountKey, std::to_string(uuid));
  settings::flush();
}

// Takes the first entry as the cash, so the answer must carry it in front. An empty list leaves
// the cash as it was.
void SetCash(const PktInfoGoods& goods) {
  if (!goods.infos_.empty())
    account().UserData->SetGoods(eGOODSTYPE::CASH, static_cast<int64_t>(goods.infos_[0].value_));
}

// States 0, 4 and 8 have an event of their own; another state, such as 5, logs nothing.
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

Request Send_ReqAccountCode(const OnReceiveCallBack& callback) {
  return AskForAccount<Requests::ReqAccountCode>({}, callback);
}
void RecvAckAccountCode(const std::shared_ptr<PktInfoStr>& code,
                        const std::shared_ptr<PktInfoStr>& password) {
  account().UserData->AccountCode = code->str_;
  // The password itself is not kept, just whether there is one: an empty text means that none is
  // set.
  account().UserData->PasswordSet = !password->str_.empty();
  RecvProtocolData();
}

Request Send_ReqAccountSetPassword(const std::string& password, const OnReceiveCallBack& callback) {
  return AskForAccount<Requests::ReqAccountSetPassword>(TextRecord(password), callback);
}
// The answer carries no value, so its arrival alone marks the password as set.
void RecvAckAccountSetPassword() {
  account().UserData->PasswordSet = true;
  RecvProtocolData();
}

Request Send_ReqAccountCodeReward(const OnReceiveCallBack& callback) {
  return AskConnected<Requests::ReqAccountCodeReward>({}, callback);
}
// The reward is marked as taken and the cash is set before the request completes, so a callback
// that redraws its screen sees both.
void RecvAckAccountCodeReward(const std::shared_ptr<PktInfoGoods>& goods) {
  account().UserData->AccountCodeReward = true;
  SetCash(*goods);
  RecvProtocolData(goods);
}

Request Send_ReqAccountLinkReward(const OnReceiveCallBack& callback) {
  return AskConnected<Requests::ReqAccountLinkReward>({}, callback);
}
void RecvAckAccountLinkReward(const std::shared_ptr<PktInfoGoods>& goods) {
  account().UserData->AccountLinkReward = true;
  SetCash(*goods);
  RecvProtocolData(goods);
}

Request Send_ReqLinkAccountList(const OnReceiveCallBack& callback) {
  return AskForAccount<Requests::ReqLinkAccountList>({}, callback);
}
void RecvAckLinkAccountList(const std::shared_ptr<PktInfoAccountLinkList>& links) {
  // The answer holds the whole list, so the old one goes first; otherwise links would be doubled
  // by a second answer.
  account().UserData->AccountLinkList.clear();
  for (const PktInfoAccountLinkInfo& link : links->infos_)
    account().UserData->AccountLinkList.push_back(
        std::make_shared<AccounLinkData>(AccounLinkData{link.type_, link.linkID_.str_}));
  RecvProtocolData(links);
}

Request Send_ReqAddLinkAccountAuth(eAccountType type, const std::string& linkid,
                                   const OnReceiveCallBack& callback) {
  PktInfoAccountLinkInfo link;
  link.linkID_.str_ = linkid;
  link.type_ = type;
  return AskForAccount<Requests::ReqAddLinkAccountAuth>(link, callback);
}
void RecvAckAddLinkAccountAuth(const std::shared_ptr<PktInfoAccountLinkInfo>& link) {
  // A STEAM link resumes the callback kept under the login's name instead of completing the queue.
  // The other types were asked through the queue and complete it.
  if (link->type_ == eAccountType::STEAM)
    NetSession::Instance()->CallBack("Send_ReqLogin");  // the login goes on with it
  else
    RecvProtocolData();
}

// Sent directly, whether or not a queued request is pending. With the network off it returns an
// empty handle, and the callback is neither kept nor called.
Request Send_ReqGetUserInfoFromAccountLink(eAccountType type, const std::string& linkid,
                                           const std::string& password, const OnReceiveCallBack& callback) {
  if (!account().netFlag) return {};
  // The callback is stored before anything is sent; the receiver looks it up by exactly this text,
  // so the two must stay the same.
  const Request request =
      NetSession::Instance()->SetCallBackList("Send_ReqGetUserInfoFromAccountLink", callback);
  PktInfoUserInfoFromLinkReq who;
  who.linkID_.str_ = linkid;
  who.password_.str_ = password;
  who.accountID_.str_ = DeviceID();
  who.type_ = type;
  NETStatic::PktGbl().ReqGetUserInfoFromAccountLink(who);
  account().UsedAccountTypeInGetLink = type;
  Analytics::Instance().LogEvent("GetUserInfoFromAccountLink", {{"AccountType", enumName(type)}});
  return request;
}
// Doesn't call RecvProtocolData, which would complete whatever unrelated request is pending in the
// queue. The callback comes last, when the screen values are cleared and the new account is
// already stored for the next login.
void RecvAckGetUserInfoFromAccountLink(const std::shared_ptr<PktInfoUserInfoFromLinkAck>& user) {
  Screens::Instance().HideWait();
  GameInfo::ClearScreenValues();
  KeepAccount(user->uuid_);
  NetSession::Instance()->CallBack("Send_ReqGetUserInfoFromAccountLink");
}

Request Send_ReqPushNotifiTokenSet(const std::string& token, const OnReceiveCallBack& callback) {
  PktInfoPushNotiSetToken record;
  record.token_.str_ = token;
  return Ask<Requests::ReqPushNotifiTokenSet>(record, callback);
}
void RecvAckPushNotifiTokenSet(const std::shared_ptr<PktInfoPushNotiSetToken>& token) {
  // Written from the answer and not when asking, so the setting holds the token that the server
  // confirmed, even if a later request gets no answer.
  settings::setText("FCM_PUSH_TOKEN_SERVER", token->token_.str_);
  RecvProtocolData(token);
}

// --- Moving to another service

Request Send_ReqGetTotalRelocateCntToNotComplete(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqGetTotlaRelocateCntToNotComplete>({}, callback);
}
// The spelling follows the message's name in the table, from which the declaration is made;
// changed here alone, it would no longer link.
void RecvAckGetTotlaRelocateCntToNotComplete(uint32_t count) {
  account().ServerMigrationCountOnWeek = static_cast<int32_t>(count);
  RecvProtocolData();
}

Request Send_ReqRelocateUserInfoSet(const std::string& MoveID, const std::string& MovePW,
                                    const OnReceiveCallBack& callback) {
  // Elsewhere nothing is asked: the handle is empty and the callback is not called.
  if (!IsJapan()) return {};
  return AskConnected<Requests::ReqRelocateUserInfoSet>(Relocation(MoveID, MovePW), callback);
}
void RecvAckRelocateUserInfoSet(const std::shared_ptr<PktInfoRelocateUser>& relocation) {
  account().SetPktInfoRelocateUserInfo(*relocation);
  RecvProtocolData(relocation);
}

Request Send_ReqRelocateUserComplate(const std::string& MoveID, const std::string& MovePW,
                                     const OnReceiveCallBack& callback) {
  // The reverse of the condition for setting the id and password, with the same empty handle.
  if (IsJapan()) return {};
  PktInfoRelocateUser relocation = Relocation(MoveID, MovePW);
  relocation.accountID_.str_ = DeviceID();
  return AskConnected<Requests::ReqRelocateUserComplate>(relocation, callback);
}
// The account that was moved becomes that of this device before the callback hears of it, so a
// callback that starts a login finds the new uuid.
void RecvAckRelocateUserComplate(const std::shared_ptr<PktInfoRelocateUser>& relocation) {
  KeepAccount(relocation->uuid_);
  RecvProtocolData();
}

// --- Profile

Request Send_ReqUserMarkList(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUserMarkList>({}, callback, &IAccountOffline::Proc_ReqUserMarkList);
}
void RecvAckUserMarkList(const std::shared_ptr<PktInfoTIDList>& marks) {
  // AddPktUserMarkList also serves the notice of newly taken marks, where the old ones must stay,
  // so the full list has to be cleared here.
  account().UserMarkList.clear();
  account().AddPktUserMarkList(*marks);
  RecvProtocolData(marks);
}

// The mark is passed twice: unsigned in the record for the server, and as it is to the offline
// operation. The account changes with the answer, not before.
Request Send_ReqUserSetMark(int32_t mark, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUserSetMark>(static_cast<uint32_t>(mark), callback,
                                       &IAccountOffline::Proc_ReqUserSetMark, mark);
}
void RecvAckUserSetMark(uint32_t mark) {
  account().UserData->UserMarkID = static_cast<int32_t>(mark);
  RecvProtocolData();
}

// With the network on, a lost connection drops the request; with it off, the device answers.
Request Send_ReqUserLobbyThemeList(const OnReceiveCallBack& callback) {
  return AskConnectedOrDevice<Requests::ReqUserLobbyThemeList>({}, callback,
                                                               &IAccountOffline::Proc_ReqUserLobbyThemeList);
}
void RecvAckUserLobbyThemeList(const std::shared_ptr<PktInfoTIDList>& themes) {
  account().UserLobbyThemeList.clear();
  account().AddUserLobbyThemeList(*themes);
  RecvProtocolData(themes);
}

Request Send_ReqUserSetLobbyTheme(int32_t tableid, const OnReceiveCallBack& callback) {
  return AskConnectedOrDevice<Requests::ReqUserSetLobbyTheme>(
      static_cast<uint32_t>(tableid), callback, &IAccountOffline::Proc_ReqUserSetLobbyTheme, tableid);
}
void RecvAckUserSetLobbyTheme(uint32_t theme) {
  account().UserData->UserLobbyThemeID = static_cast<int32_t>(theme);
  RecvProtocolData();
}

// Although it is part of the profile, the device's answer comes from the cards family.
Request Send_ReqUserSetMainCardFormation(int32_t tableid, const OnReceiveCallBack& callback) {
  return AskConnectedOrDevice<Requests::ReqUserSetMainCardFormation>(
      static_cast<uint32_t>(tableid), callback, &ICardsOffline::Proc_ReqUserSetMainCardFormation, tableid);
}
void RecvAckUserSetMainCardFormation(uint32_t formation) {
  account().UserData->CardFormationID = static_cast<int32_t>(formation);
  RecvProtocolData();
}

Request Send_ReqUserCardFormationFavi(int32_t tableId, const OnReceiveCallBack& callback) {
  std::vector<int32_t> favourites = account().CardFormationFavorList;
  // Switches the favourite on or off in a copy: with {3, 7}, asking for 7 gives {3}, and asking
  // for 5 gives {3, 7, 5}. The whole list is sent, and the account's own list stays as it is until
  // the answer arrives.
  if (std::erase(favourites, tableId) == 0) favourites.push_back(tableId);
  return AskConnectedOrDevice<Requests::ReqUserCardFormationFavi>(
      TIDList(favourites), callback, &ICardsOffline::Proc_ReqUserCardFormationFavi, favourites);
}
void RecvAckUserCardFormationFavi(const std::shared_ptr<PktInfoCardFormaFavi>& favourites) {
  account().SetCardFormationFavor(*favourites);
  RecvProtocolData(favourites);
}

Request Send_ReqUserSetName(const std::string& nickname, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUserSetName>(TextRecord(nickname), callback, &IAccountOffline::Proc_ReqUserSetName,
                                       nickname);
}
// Takes the name from the answer and not the one that was typed, so the account shows what the
// server returned.
void RecvAckUserSetName(const std::shared_ptr<PktInfoStr>& name) {
  account().UserData->NickName = name->str_;
  RecvProtocolData(name);
}

Request Send_ReqUserSetCommentMsg(const std::string& word, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUserSetCommentMsg>(TextRecord(word), callback,
                                             &IAccountOffline::Proc_ReqUserSetCommentMsg, word);
}
void RecvAckUserSetCommentMsg(const std::shared_ptr<PktInfoStr>& word) {
  account().UserData->UserWord = word->str_;
  RecvProtocolData(word);
}

Request Send_ReqUserSetCountryAndLangCode(const OnReceiveCallBack& callback) {
  PktInfoCountryLangCode codes;
  // The country is read from the device, but the language is the one that FLocalizeString reports,
  // sent by its enum name.
  codes.country_.str_ = device::country();
  codes.lang_.str_ = enumName(FLocalizeString::Language());
  return Ask<Requests::ReqUserSetCountryAndLangCode>(codes, callback);
}
// Nothing of it is kept in the account; the answer is just passed on to complete the request.
void RecvAckUserSetCountryAndLangCode(const std::shared_ptr<PktInfoCountryLangCode>& codes) {
  RecvProtocolData(codes);
}

Request Send_ReqUserPkgShowOff(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUserPkgShowOff>({}, callback);
}
// The popup is switched off with the answer, so a request that ends without one leaves it on.
void RecvAckUserPkgShowOff() {
  account().UserData->ShowPkgPopup = false;
  RecvProtocolData();
}

// --- Tutorials

Request Send_ReqSetTutorialVal(int32_t state, int32_t step, const OnReceiveCallBack& callback) {
  // Must stay in front: the log event and the change to CharSelete below would otherwise happen
  // for a request that is then dropped.
  if (IsProtocolData()) return {};
  // Logs the state stored so far, not the one being set, since TutorialNum changes with the
  // answer.
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::Stage)
    LogSkippedTutorial(account().UserData->GetTutorialState());
  if (state == toNumber(eTutorialState::TUTORIAL_STATE_EndTutorial)) account().CharSelete = false;
  // Packs both into one number, the state in the low byte and the step in the next: state 4 and
  // step 2 give 4 + 2 * 256 = 516. Each must fit into 0 to 255, as higher bits are cut off. The
  // offline operation gets them apart.
  const uint32_t value = static_cast<uint8_t>(state) | static_cast<uint32_t>(static_cast<uint8_t>(step)) << 8;
  return Ask<Requests::ReqSetTutorialVal>(value, callback, &IAccountOffline::Proc_ReqSetTutorialVal, state,
                                          step);
}
void RecvAckSetTutorialVal(uint32_t value) {
  account().UserData->TutorialNum = static_cast<int32_t>(value);
  RecvProtocolData();
}

Request Send_ReqSetTutorialFlag(int32_t flag, const OnReceiveCallBack& callback) {
  // The flag is set locally before asking, so without this check a dropped request would leave it
  // set here and unknown to the server.
  if (IsProtocolData()) return {};
  account().UserData->DoOnTutorialFlag(flag);
  // Read after the new flag was set: the request carries the whole set of flags, not the single
  // one.
  const int64_t flags = account().UserData->TutorialFlag;
  return Ask<Requests::ReqSetTutorialFlag>(static_cast<uint64_t>(flags), callback,
                                           &IAccountOffline::Proc_ReqSetTutorialFlag, flags);
}
// Replaces the local flags, including the one set ahead of the answer, by those the server
// returned.
void RecvAckSetTutorialFlag(uint64_t flags) {
  account().UserData->TutorialFlag = static_cast<int64_t>(flags);
  RecvProtocolData();
}

// --- Notices

void RecvNotiUpdateTicket(const std::shared_ptr<PktInfoUpdateTicketUserNoti>& ticket) {
  // Ticket types other than AP and BP are ignored. As a notice answers no request,
  // RecvProtocolData must not be called here: it would complete a pending request that is still
  // waiting for its own answer.
  const auto count = static_cast<int64_t>(ticket->resultTicket_);
  if (ticket->ticketType_ == eGOODSTYPE::AP) account().UserData->UpdateAP(count, ticket->nextTime_.GetTime());
  if (ticket->ticketType_ == eGOODSTYPE::BP) account().UserData->UpdateBP(count, ticket->nextTime_.GetTime());
}

// Adds to the marks already known, without clearing them as the full list does.
void RecvNotiUserMarkTake(const std::shared_ptr<PktInfoUserMarkTake>& marks) {
  account().AddPktUserMarkList(marks->tids_);
}
