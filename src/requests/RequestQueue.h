#pragma once
// The queue of requests: at most one waits for its answer.
//
// While one is pending, whatever else is asked is dropped. An answer names no request: it completes the one
// that was sent. Those who write requests ask by the templates of requests/ask.h; docs/account.md tells how.
//
// Callbacks run inside these calls and may ask anew, change the scene or close their own screen.

#include <functional>
#include <map>

#include "core/Singleton.h"
#include "requests/Request.h"

class NetSession;
struct ProtocolData;

class RequestQueue : public FMonoSingleton<NetSession> {
 public:
  // --- Asking, see requests/ask.h
  using OfflineAnswer = std::function<void(const OnReceiveCallBack& done)>;
  Request Ask(ProtocolData data, const OfflineAnswer& answer);
  Request AskConnected(ProtocolData data);
  Request AskForAccount(ProtocolData data);

  // --- The queue
  bool IsProtocolData() const;  // one waits
  void SendProtocolData();      // the first one, unless it has left already
  void RecvProtocolData(const std::shared_ptr<PktMsgType>& answer = nullptr, int32_t result = 0);
  void ClearProtocolData(RequestState how = RequestState::Dropped);

  // --- Time-outs, of which one runs at the most. The first two lead back to the title.
  void StartTimeOutSend();
  void StartTimeOutConnect();
  void StartTimeoutCheckSend(const Callback<void()>& timeoutCallback);
  void StopTimeOut() { stop("TimeOut"); }
  bool IsAnswerAwaited() const { return bool(timeOut_); }

  // --- Callbacks of what is asked outside the queue, by the name of its operation. They stay after their
  // use.
  Request SetCallBackList(const std::string& key, const OnReceiveCallBack& value);
  OnReceiveCallBack GetCallBackList(const std::string& key, bool isRemove = false);
  bool ContainsCallBackListKey(const std::string& key) const;
  void ClearCallBackList();
  bool CallBack(const std::string& key, int32_t result = 0);  // false when there is none
  bool IsPending(const std::string& key) const;               // neither answered nor ended

  bool CheckConnect();                 // false, and the connection is taken up again, when it was lost
  void EndRequests(RequestState how);  // all that was asked in and outside the queue

 protected:
  // A message whose OK leads back to the title; false in scenes that go on without.
  bool ShowWayToTitle(int32_t text);

 private:
  using Data = std::shared_ptr<ProtocolData>;
  Data Queue(ProtocolData data);
  void AnswerOffline(const Data& data, const OfflineAnswer& answer);
  void TakeOff(const Data& data);
  Routine TimeOut(int32_t text);
  Routine TimeOutOfCaller(Callback<void()> callback);

  RoutineHandle timeOut_;
  std::vector<Data> protocolList_;
  struct NamedCallBack {
    OnReceiveCallBack callback;
    std::shared_ptr<Request::Course> course;
  };
  std::map<std::string, NamedCallBack> callbackList_;
};
