/*
 * Runs the queue of requests, the callbacks kept by name and the one time-out that guards both. A
 * request enters protocolList_, leaves from its front through SendProtocolData(), and is completed
 * by RecvProtocolData() or, with the network off, by AnswerOffline(). The caller holds a Request
 * on its Course, so whatever takes a request off the list also ends that course. Lists are changed
 * before courses end or callbacks run, because a callback may ask anew at once.
 */
#include "state/GameInfoRequests.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "net/rmi/NETStatic.h"
#include "state/ask.h"

namespace {

constexpr int32_t kNoAnswerText = 3131;
constexpr int32_t kNoConnectionText = 3132;

}  // namespace

// --- Asking

Request GameInfoRequests::Ask(ProtocolData data, const OfflineAnswer& answer) {
  if (IsProtocolData()) return {};
  const Data queued = Queue(std::move(data));
  const Request request(queued->Course);
  // On a lost connection the request stays queued unsent, and OnNetReLogin() sends it once the
  // lobby is joined again. If reconnecting can't even begin, nothing would ever send it, so it is
  // dropped.
  if (!netFlag)
    AnswerOffline(queued, answer);
  else if (bconnect_)
    SendProtocolData();
  else if (!GameInfo::Instance()->ReSvrConnect())
    ClearProtocolData();
  return request;
}

Request GameInfoRequests::AskConnected(ProtocolData data) {
  constexpr int32_t kNeedsServer = 1041706;
  if (!netFlag) Screens::Instance().ShowToast(FLocalizeString::Instance()->GetText(kNeedsServer));
  // CheckConnect() comes last because it starts a reconnect, which a request that is dropped
  // anyway shouldn't cause. It returns true with the network off, so netFlag is tested on its own.
  if (IsProtocolData() || !netFlag || !CheckConnect()) return {};
  const Request request(Queue(std::move(data))->Course);
  SendProtocolData();
  return request;
}

Request GameInfoRequests::AskForAccount(ProtocolData data) {
  if (IsProtocolData() || (!netFlag && !data.Kind->IsDoneOffline)) return {};
  const Data queued = Queue(std::move(data));
  const Request request(queued->Course);
  if (netFlag)
    SendProtocolData();
  else
    AnswerOffline(queued, {});
  return request;
}

GameInfoRequests::Data GameInfoRequests::Queue(ProtocolData data) {
  return protocolList_.emplace_back(std::make_shared<ProtocolData>(std::move(data)));
}

void GameInfoRequests::AnswerOffline(const Data& data, const OfflineAnswer& answer) {
  // The operation of the offline server has to call this before it returns. The call below comes
  // right after it and would otherwise end the request first, with 0 or 1 and no record.
  const auto done = OnReceiveCallBack(this, [this, data](int32_t result, std::shared_ptr<PktMsgType> record) {
    TakeOff(data);
    if (data->Course->End(RequestState::Answered)) data->ReceiveCallBack(result, record);
  });
  if (answer) answer(done);
  done(data->Kind->IsDoneOffline ? 0 : 1, nullptr);  // nothing when it was answered
}

// --- The queue

bool GameInfoRequests::IsProtocolData() const { return !protocolList_.empty(); }

void GameInfoRequests::TakeOff(const Data& data) { std::erase(protocolList_, data); }

void GameInfoRequests::SendProtocolData() {
  if (!IsProtocolData()) return;
  // A copy, since the list may let go of the request while it is still used below.
  const Data data = protocolList_.front();
  Screens::Instance().ShowWait(false);
  if (data->IsSent) return;
  const RequestKind& kind = *data->Kind;
  if (!AppMgr::Instance()->HasContentFlag(kind.Gate)) {
    Screens::Instance().HideWait();
    // The callback isn't called for a refused request; only its course tells the caller.
    ClearProtocolData(RequestState::Refused);
    return;
  }

  // Set before sending, as RecvProtocolData() ignores answers while the front request is unsent.
  data->IsSent = true;
  kind.Send(*data);
  kind.Log(*data);
  // A kind without an answer is over as soon as it is sent. Its course ends as Answered, but its
  // callback never runs.
  if (kind.IsAnswered) return StartTimeOutSend();
  Screens::Instance().HideWait();
  TakeOff(data);
  data->Course->End(RequestState::Answered);
}

void GameInfoRequests::RecvProtocolData(const std::shared_ptr<PktMsgType>& answer, int32_t result) {
  // What still waits for a connection can't be meant, and its time-out runs on.
  if (IsProtocolData() && !protocolList_.front()->IsSent) return;
  Screens::Instance().HideWait();
  StopTimeOut();
  if (!IsProtocolData()) return;
  const Data data = protocolList_.front();
  // Off the list before the callback runs, or a request made in the callback would find this one
  // pending and be dropped.
  TakeOff(data);
  data->Course->End(RequestState::Answered);
  data->ReceiveCallBack(result, answer);
}

void GameInfoRequests::ClearProtocolData(RequestState how) {
  for (const Data& data : std::exchange(protocolList_, {})) data->Course->End(how);
}

void GameInfoRequests::EndRequests(RequestState how) {
  // Collected first, so that the map may change while courses end. The named callbacks themselves
  // stay registered.
  std::vector<std::shared_ptr<Request::Course>> courses;
  for (const auto& [key, named] : callbackList_) courses.push_back(named.course);
  ClearProtocolData(how);
  for (const auto& course : courses) course->End(how);
}

bool GameInfoRequests::CheckConnect() {
  if (!netFlag || bconnect_) return true;
  GameInfo::Instance()->ReSvrConnect();
  return false;
}

// --- Time-outs

void GameInfoRequests::StartTimeOutSend() { restart("TimeOut", TimeOut(kNoAnswerText)); }
void GameInfoRequests::StartTimeOutConnect() { restart("TimeOut", TimeOut(kNoConnectionText)); }
void GameInfoRequests::StartTimeoutCheckSend(const Callback<void()>& timeoutCallback) {
  restart("TimeOut", TimeOutOfCaller(timeoutCallback));
}

// In scenes with a way to the title nothing is ended here: the requests stay until the player
// presses OK, which ends them.
Routine GameInfoRequests::TimeOut(int32_t text) {
  co_await seconds(CurrentGameConfig().NetTimeOutSend);
  Screens::Instance().HideWait();
  if (ShowWayToTitle(text)) co_return;
  // The game goes on here. A late answer would be taken for that of a later request, so none may come any
  // more; the next request takes the connection up again.
  NETStatic::Mgr()->DoDisConnectByActiveNet(true);
  GameInfo::Instance()->SetConnectValue(false);
  EndRequests(RequestState::Dropped);
}

// The callback is taken by value because the routine outlives the call that started it.
Routine GameInfoRequests::TimeOutOfCaller(Callback<void()> callback) {
  co_await seconds(CurrentGameConfig().NetTimeOutSend);
  callback();
  Screens::Instance().HideWait();
}

bool GameInfoRequests::ShowWayToTitle(int32_t text) {
  GameInfo* session = GameInfo::Instance();
  Screens::Message message{.title = eTEXTID::TITLE_NOTICE,
                           .text = FLocalizeString::Instance()->GetText(text),
                           .ignoreBGBtn = true};
  switch (AppMgr::Instance()->SceneType) {
    case AppMgr::eSceneType::Title: message.onOK = {session, &GameInfo::OnMsg_TitleReset}; break;
    case AppMgr::eSceneType::Lobby:
    case AppMgr::eSceneType::Stage: message.onOK = {session, &GameInfo::OnMsg_ToTitle}; break;
    default: return false;
  }
  Screens::Instance().ShowOK(message);
  return true;
}

// --- Callbacks by name

Request GameInfoRequests::SetCallBackList(const std::string& key, const OnReceiveCallBack& value) {
  const auto course = std::make_shared<Request::Course>();
  // A new key yields an empty entry without a course, hence the check below.
  const NamedCallBack replaced = std::exchange(callbackList_[key], {value, course});
  if (replaced.course) replaced.course->End(RequestState::Dropped);
  return Request(course);
}

// Null means either no entry or an entry with an empty callback; ContainsCallBackListKey() tells
// them apart.
OnReceiveCallBack GameInfoRequests::GetCallBackList(const std::string& key, bool isRemove) {
  const auto found = callbackList_.find(key);
  if (found == callbackList_.end()) return nullptr;
  const OnReceiveCallBack callback = found->second.callback;
  if (isRemove) callbackList_.erase(found);
  return callback;
}

bool GameInfoRequests::ContainsCallBackListKey(const std::string& key) const {
  return callbackList_.contains(key);
}

void GameInfoRequests::ClearCallBackList() {
  for (const auto& [key, named] : std::exchange(callbackList_, {})) named.course->End(RequestState::Dropped);
}

bool GameInfoRequests::CallBack(const std::string& key, int32_t result) {
  const auto found = callbackList_.find(key);
  if (found == callbackList_.end()) return false;
  // A copy, because the callback may replace or clear its own entry. With an empty callback the
  // course still ends as Answered, though the result is false.
  const NamedCallBack named = found->second;
  named.course->End(RequestState::Answered);
  if (!named.callback) return false;
  named.callback(result, nullptr);
  return true;
}
