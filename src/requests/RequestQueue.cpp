/*
 * Sends requests one at a time and brings each to its end, by an answer, a refusal or a drop. The
 * Ask functions queue a request and either send it or have the device answer it;
 * RecvProtocolData() matches an answer to the front of the queue. Logins and moves go beside the
 * queue, as callbacks kept by name. The two share the wait screen and one time-out, so a new wait
 * replaces the old. Entries are taken off before their callbacks run, which lets a callback ask
 * for the next thing.
 */
#include "requests/RequestQueue.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "engine/time/real_time.h"
#include "net/rmi/NETStatic.h"
#include "requests/ask.h"

namespace {

constexpr int32_t kNoConnectionText = 3132;

void TellItNeedsPeople() {
  Screens::Instance().ShowToast(FLocalizeString::Instance()->GetText(eTEXTID::NEEDS_SERVER));
}

}  // namespace

// --- Asking

Request RequestQueue::Ask(ProtocolData data, const OfflineAnswer& answer) {
  // While another request is pending, the new one isn't queued: the caller gets an empty Request,
  // which is Dropped, and its callback is never called.
  if (IsProtocolData()) return {};
  const Data queued = Queue(std::move(data));
  const Request request(queued->Course);
  // Without a connection the request stays queued and unsent while ReSvrConnect() works, and
  // OnNetReLogin() sends it later. If no reconnect can begin, it ends at once.
  if (!account().netFlag)
    AnswerOffline(queued, answer);
  else if (account().IsConnected)
    SendProtocolData();
  else if (!NetSession::Instance()->ReSvrConnect())
    ClearProtocolData();
  return request;
}

Request RequestQueue::AskConnected(ProtocolData data) {
  if (!account().netFlag) TellItNeedsPeople();
  // Unlike Ask(), this keeps nothing for later: CheckConnect() may start a reconnect but still
  // returns false, so the player has to ask again.
  if (IsProtocolData() || !account().netFlag || !CheckConnect()) return {};
  const Request request(Queue(std::move(data))->Course);
  SendProtocolData();
  return request;
}

Request RequestQueue::AskForAccount(ProtocolData data) {
  // The connection isn't tested here, so online the request is sent right away. Offline, kinds the
  // device can't do are dropped without a message.
  if (IsProtocolData() || (!account().netFlag && !data.Kind->IsDoneOffline)) return {};
  const Data queued = Queue(std::move(data));
  const Request request(queued->Course);
  if (account().netFlag)
    SendProtocolData();
  else
    AnswerOffline(queued, {});
  return request;
}

RequestQueue::Data RequestQueue::Queue(ProtocolData data) {
  return protocolList_.emplace_back(std::make_shared<ProtocolData>(std::move(data)));
}

void RequestQueue::AnswerOffline(const Data& data, const OfflineAnswer& answer) {
  // Whoever calls first ends the course, and later calls find it ended and do nothing. That makes
  // the closing call below harmless after a real answer.
  const auto done = OnReceiveCallBack(this, [this, data](int32_t result, std::shared_ptr<PktMsgType> record) {
    TakeOff(data);
    if (data->Course->End(RequestState::Answered)) data->ReceiveCallBack(result, record);
  });
  if (answer)
    answer(done);
  else if (!data->Kind->IsDoneOffline)
    TellItNeedsPeople();
  // Heard only if no answer came before: 0 for a kind that counts as done offline, 1 for others.
  done(data->Kind->IsDoneOffline ? 0 : 1, nullptr);  // nothing when it was answered
}

// --- The queue

bool RequestQueue::IsProtocolData() const { return !protocolList_.empty(); }

void RequestQueue::TakeOff(const Data& data) { std::erase(protocolList_, data); }

void RequestQueue::SendProtocolData() {
  if (!IsProtocolData()) return;
  const Data data = protocolList_.front();
  Screens::Instance().ShowWait(false);
  // An entry already on its way brings the wait screen back but isn't sent twice.
  if (data->IsSent) return;
  const RequestKind& kind = *data->Kind;
  // A closed gate refuses the whole queue, so nothing is left to block later requests.
  if (!AppMgr::Instance()->HasContentFlag(kind.Gate)) {
    Screens::Instance().HideWait();
    ClearProtocolData(RequestState::Refused);
    return;
  }

  // Set before sending, because RecvProtocolData() ignores answers while the front is unsent.
  data->IsSent = true;
  kind.Send(*data);
  kind.Log(*data);
  if (kind.IsAnswered) return StartTimeOutSend();
  Screens::Instance().HideWait();
  TakeOff(data);
  // A kind without an answer is over once it is sent. It ends as Answered, but its ReceiveCallBack
  // isn't called.
  data->Course->End(RequestState::Answered);
}

void RequestQueue::RecvProtocolData(const std::shared_ptr<PktMsgType>& answer, int32_t result) {
  // What still waits for a connection can't be meant, and its time-out runs on.
  if (IsProtocolData() && !protocolList_.front()->IsSent) return;
  Screens::Instance().HideWait();
  StopTimeOut();
  if (!IsProtocolData()) return;
  const Data data = protocolList_.front();
  TakeOff(data);
  data->Course->End(RequestState::Answered);
  data->ReceiveCallBack(result, answer);
}

void RequestQueue::ClearProtocolData(RequestState how) {
  // The list is emptied before the ends are told, so a listener may ask again without disturbing
  // this loop or having its new request ended by it.
  for (const Data& data : std::exchange(protocolList_, {})) data->Course->End(how);
}

void RequestQueue::EndRequests(RequestState how) {
  // The courses are gathered first, since a listener may add a name to callbackList_ during the
  // ends. What it asks anew isn't ended here, and courses that ended earlier stay as they are.
  std::vector<std::shared_ptr<Request::Course>> courses;
  for (const auto& [key, named] : callbackList_) courses.push_back(named.course);
  ClearProtocolData(how);
  for (const auto& course : courses) course->End(how);
}

bool RequestQueue::CheckConnect() {
  if (!account().netFlag || account().IsConnected) return true;
  NetSession::Instance()->ReSvrConnect();
  return false;
}

// --- Time-outs

void RequestQueue::StartTimeOutSend() {
  timeOut_ = restart("TimeOut", TimeOut(toNumber(eTEXTID::SERVER_SILENT)));
}
void RequestQueue::StartTimeOutConnect() { timeOut_ = restart("TimeOut", TimeOut(kNoConnectionText)); }
void RequestQueue::StartTimeoutCheckSend(const Callback<void()>& timeoutCallback) {
  restart("TimeOut", TimeOutOfCaller(timeoutCallback));
}

Routine RequestQueue::TimeOut(int32_t text) {
  const time::RealTime counted;
  co_await unscaledSeconds(CurrentGameConfig().NetTimeOutSend);
  Screens::Instance().HideWait();
  // A late answer would play below the message, or be taken for that of a later request: none may come any
  // more. Where the game goes on, the next request takes the connection up again.
  if (NETStatic::Mgr()) NETStatic::Mgr()->DoDisConnectByActiveNet(true);
  NetSession::Instance()->SetConnectValue(false);
  // With a message on screen the requests stay pending until OK is pressed, and its handler ends
  // them. Where no message is possible, they are dropped now.
  if (!ShowWayToTitle(text)) EndRequests(RequestState::Dropped);
}

Routine RequestQueue::TimeOutOfCaller(Callback<void()> callback) {
  const time::RealTime counted;
  co_await unscaledSeconds(CurrentGameConfig().NetTimeOutSend);
  // Here the caller decides what a silence means: the connection stays and no request is ended.
  callback();
  Screens::Instance().HideWait();
}

bool RequestQueue::ShowWayToTitle(int32_t text) {
  NetSession* session = NetSession::Instance();
  Screens::Message message{.title = eTEXTID::TITLE_NOTICE,
                           .text = FLocalizeString::Instance()->GetText(text),
                           .ignoreBGBtn = true};
  switch (AppMgr::Instance()->SceneType) {
    case AppMgr::eSceneType::Title: message.onOK = {session, &NetSession::OnMsg_TitleReset}; break;
    case AppMgr::eSceneType::Lobby:
    case AppMgr::eSceneType::Stage: message.onOK = {session, &NetSession::OnMsg_ToTitle}; break;
    // False tells the caller that no button will end the requests, so it has to do that itself.
    default: return false;
  }
  Screens::Instance().ShowOK(message);
  return true;
}

// --- Callbacks by name

Request RequestQueue::SetCallBackList(const std::string& key, const OnReceiveCallBack& value) {
  const auto course = std::make_shared<Request::Course>();
  // The new entry is in place before the old course ends, so a listener of the old one already
  // finds its successor. Asking twice under one name drops the first, whose callback isn't called.
  const NamedCallBack replaced = std::exchange(callbackList_[key], {value, course});
  if (replaced.course) replaced.course->End(RequestState::Dropped);
  return Request(course);
}

OnReceiveCallBack RequestQueue::GetCallBackList(const std::string& key, bool isRemove) {
  const auto found = callbackList_.find(key);
  if (found == callbackList_.end()) return nullptr;
  const OnReceiveCallBack callback = found->second.callback;
  if (isRemove) callbackList_.erase(found);
  return callback;
}

bool RequestQueue::ContainsCallBackListKey(const std::string& key) const {
  return callbackList_.contains(key);
}

void RequestQueue::ClearCallBackList() {
  for (const auto& [key, named] : std::exchange(callbackList_, {})) named.course->End(RequestState::Dropped);
}

bool RequestQueue::IsPending(const std::string& key) const {
  const auto found = callbackList_.find(key);
  return found != callbackList_.end() && found->second.course->state == RequestState::Pending;
}

bool RequestQueue::CallBack(const std::string& key, int32_t result) {
  const auto found = callbackList_.find(key);
  if (found == callbackList_.end()) return false;
  // Taken as a copy, because the callback may replace or remove the entry while it runs. The
  // course ends even where no callback was left, though the result is then false.
  const NamedCallBack named = found->second;
  named.course->End(RequestState::Answered);
  if (!named.callback) return false;
  named.callback(result, nullptr);
  return true;
}
