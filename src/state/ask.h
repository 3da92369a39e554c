/*
 * Turns a typed request R into protocol data with MakeProtocolData and hands it to the queue's
 * untyped Ask, AskConnected or AskForAccount, which return the Request. R must be named by the
 * caller, since it appears only as R::Value and cannot be deduced.
 */
#pragma once
// The templates by which request operations ask, see GameInfoRequests.h. They know every message, so only the
// files that ask include them.

#include "state/GameInfo.h"
#include "state/IOfflineServer.h"
#include "state/requests.h"

template <class R, class... Parameters, class... Arguments>
Request GameInfoRequests::Ask(const typename R::Value& value, const OnReceiveCallBack& callback,
                              void (IOfflineServer::*answer)(Parameters...), const Arguments&... arguments) {
  // The lambda holds the arguments by reference, so it may run only while this call lasts. The
  // answer's last parameter takes done.
  return Ask(MakeProtocolData<R>(value, callback), [&](const OnReceiveCallBack& done) {
    (IOfflineServer::Instance().*answer)(arguments..., done);
  });
}

template <class R>
Request GameInfoRequests::Ask(const typename R::Value& value, const OnReceiveCallBack& callback) {
  // The empty braces mean that no IOfflineServer operation is given for this request.
  return Ask(MakeProtocolData<R>(value, callback), {});
}

template <class R>
Request GameInfoRequests::AskConnected(const typename R::Value& value, const OnReceiveCallBack& callback) {
  return AskConnected(MakeProtocolData<R>(value, callback));
}

// The same, but with the network off the device answers.
template <class R, class... Parameters, class... Arguments>
Request AskConnectedOrDevice(GameInfoRequests& queue, const typename R::Value& value,
                             const OnReceiveCallBack& callback, void (IOfflineServer::*answer)(Parameters...),
                             const Arguments&... arguments) {
  // netFlag is read at the moment of asking; with it set, answer and arguments go unused.
  return GameInfo::Instance()->netFlag ? queue.AskConnected<R>(value, callback)
                                       : queue.Ask<R>(value, callback, answer, arguments...);
}

template <class R>
Request GameInfoRequests::AskForAccount(const typename R::Value& value, const OnReceiveCallBack& callback) {
  return AskForAccount(MakeProtocolData<R>(value, callback));
}
