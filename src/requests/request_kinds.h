#pragma once
// Every request that waits in the queue for its answer, as a type that knows what it carries:
//
//   Ask<Requests::ReqUserSetMark>(mark, callback, &IAccountOffline::Proc_ReqUserSetMark, mark);
//
// They come from the table of messages. What a request tells the analytics service, and what else is special
// about it, is a line in requests.cpp.

#include <concepts>

#include "core/AppMgr.h"
#include "net/rmi/facades.h"
#include "requests/Request.h"

struct RequestKind;

// One request in the queue.
struct ProtocolData {
  const RequestKind* Kind = nullptr;
  std::shared_ptr<PktMsgType> PktMsgData;  // null when it carries a number or nothing
  int64_t PktNumData = -1;                 // -1 when it carries a record or nothing
  OnReceiveCallBack ReceiveCallBack;
  std::shared_ptr<Request::Course> Course = std::make_shared<Request::Course>();
  bool IsSent = false;
};

struct RequestKind {
  ePacketType PacketType;
  RmiId PacketID;
  void (*Send)(const ProtocolData&);
  void (*Log)(const ProtocolData&);  // its event for the analytics service
  eContentType Gate;                 // the content switch without which it isn't sent
  bool IsAnswered;                   // else it is done when it has left
  bool IsDoneOffline;  // with the network off and nobody to answer, its screen can go on; else it is refused
};

namespace Requests {

struct Nothing {};
template <class... Values>
struct CarriedBy;
template <>
struct CarriedBy<> {
  using Type = Nothing;
};
template <class Value>
struct CarriedBy<Value> {
  using Type = Value;
};

#define REQUEST_TYPE(id, name, context, ...)    \
  struct name {                                 \
    using Value = CarriedBy<__VA_ARGS__>::Type; \
    static const RequestKind Kind;              \
  };
GlobalC2S_MESSAGES(REQUEST_TYPE) LobbyC2S_MESSAGES(REQUEST_TYPE) ProductC2S_MESSAGES(REQUEST_TYPE)
#undef REQUEST_TYPE

}  // namespace Requests

template <class R>
ProtocolData MakeProtocolData(const typename R::Value& value, const OnReceiveCallBack& callback) {
  using Value = typename R::Value;
  ProtocolData data{.Kind = &R::Kind, .ReceiveCallBack = callback};
  if constexpr (std::derived_from<Value, PktMsgType>)
    data.PktMsgData = std::make_shared<Value>(value);
  else if constexpr (std::integral<Value>)
    data.PktNumData = static_cast<int64_t>(value);
  return data;
}
