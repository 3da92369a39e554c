#pragma once
// For the .cpp files of requests: how they ask, and how they end. docs/account.md shows one whole request.
//
//   Ask<Requests::ReqSellCard>(sale, callback, &ICardsOffline::Proc_CardSell, uids);
//
// What the request carries comes first: a record, a number, or {}. While another request is pending the new
// one is dropped, so whatever an operation changes before it asks comes behind `if (IsProtocolData()) return
// {};`. The handler of the answer applies it to the account and ends with RecvProtocolData(), which tells the
// asking screen.

#include "requests/NetSession.h"
#include "requests/answers.h"
#include "requests/offline/OfflineFamily.h"
#include "requests/request_kinds.h"

inline bool IsProtocolData() { return NetSession::Instance()->IsProtocolData(); }
inline void RecvProtocolData(const std::shared_ptr<PktMsgType>& answer = nullptr, int32_t result = 0) {
  NetSession::Instance()->RecvProtocolData(answer, result);
}

// Waits for a lost connection to come back. With the network off the device answers, by the operation that is
// named behind the callback with its arguments.
template <class R, class Family, class... Parameters, class... Arguments>
Request Ask(const typename R::Value& value, const OnReceiveCallBack& callback,
            void (Family::*answer)(Parameters...), const Arguments&... arguments) {
  return NetSession::Instance()->Ask(
      MakeProtocolData<R>(value, callback),
      [&](const OnReceiveCallBack& done) { (OnDevice<Family>().*answer)(arguments..., done); });
}

// The same for what needs other people: with the network off the player is told so, and the request ends at
// once.
template <class R>
Request Ask(const typename R::Value& value, const OnReceiveCallBack& callback) {
  return NetSession::Instance()->Ask(MakeProtocolData<R>(value, callback), {});
}

// Only over a living connection: a lost one is taken up again, but the request is dropped.
template <class R>
Request AskConnected(const typename R::Value& value, const OnReceiveCallBack& callback) {
  return NetSession::Instance()->AskConnected(MakeProtocolData<R>(value, callback));
}

// The same, but with the network off the device answers.
template <class R, class Family, class... Parameters, class... Arguments>
Request AskConnectedOrDevice(const typename R::Value& value, const OnReceiveCallBack& callback,
                             void (Family::*answer)(Parameters...), const Arguments&... arguments) {
  return account().netFlag ? AskConnected<R>(value, callback) : Ask<R>(value, callback, answer, arguments...);
}

// Also on the title, where a lost connection is not taken up again.
template <class R>
Request AskForAccount(const typename R::Value& value, const OnReceiveCallBack& callback) {
  return NetSession::Instance()->AskForAccount(MakeProtocolData<R>(value, callback));
}
