#pragma once
// The queue of requests: at most one waits for its answer.
//
// A request operation builds its record from the account and asks with one of the functions below. While
// another request is pending the new one is dropped, so whatever an operation changes before it asks comes
// behind `if (IsProtocolData()) return {};`. The handler of the answer applies it and ends with
// RecvProtocolData(). An answer names no request: it completes the one that was sent.
//
// Callbacks run inside these calls and may ask anew, change the scene or close their own screen.

#include <functional>
#include <map>

#include "state/GameInfoProducts.h"
#include "state/Request.h"

class IOfflineServer;
struct ProtocolData;

class GameInfoRequests : public GameInfoProducts {
 public:
  // --- For request operations, which include state/ask.h. What the request carries comes first: a record, a
  // number, or {}.

  // Waits for a lost connection to come back. With the network off the device answers, by the operation of
  // IOfflineServer that is named behind the callback with its arguments, or the request ends at once.
  template <class R, class... Parameters, class... Arguments>
  Request Ask(const typename R::Value& value, const OnReceiveCallBack& callback,
              void (IOfflineServer::*answer)(Parameters...), const Arguments&... arguments);
  template <class R>
  Request Ask(const typename R::Value& value, const OnReceiveCallBack& callback);
  // Only over a living connection: a lost one is taken up again, but the request is dropped.
  template <class R>
  Request AskConnected(const typename R::Value& value, const OnReceiveCallBack& callback);
  // Also on the title, where a lost connection is not taken up again.
  template <class R>
  Request AskForAccount(const typename R::Value& value, const OnReceiveCallBack& callback);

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

  // --- Callbacks of what is asked outside the queue, by the name of its operation. They stay after their
  // use.
  Request SetCallBackList(const std::string& key, const OnReceiveCallBack& value);
  OnReceiveCallBack GetCallBackList(const std::string& key, bool isRemove = false);
  bool ContainsCallBackListKey(const std::string& key) const;
  void ClearCallBackList();
  bool CallBack(const std::string& key, int32_t result = 0);  // false when there is none

  bool IsConnect() const { return bconnect_; }
  bool CheckConnect();  // false, and the connection is taken up again, when it was lost

 protected:
  // Ends all that was asked in and outside the queue.
  void EndRequests(RequestState how);
  // A message whose OK leads back to the title; false in scenes that go on without.
  bool ShowWayToTitle(int32_t text);

  bool bconnect_ = false;  // to the active server

 private:
  using Data = std::shared_ptr<ProtocolData>;
  using OfflineAnswer = std::function<void(const OnReceiveCallBack& done)>;
  Request Ask(ProtocolData data, const OfflineAnswer& answer);
  Request AskConnected(ProtocolData data);
  Request AskForAccount(ProtocolData data);
  Data Queue(ProtocolData data);
  void AnswerOffline(const Data& data, const OfflineAnswer& answer);
  void TakeOff(const Data& data);
  Routine TimeOut(int32_t text);
  Routine TimeOutOfCaller(Callback<void()> callback);

  std::vector<Data> protocolList_;
  struct NamedCallBack {
    OnReceiveCallBack callback;
    std::shared_ptr<Request::Course> course;
  };
  std::map<std::string, NamedCallBack> callbackList_;
};
