#pragma once
// What the program does with what servers tell it: for every message of the table in net/rmi/messages.h,
// named Ack... or Noti..., the function Recv... with the values that the message carries.
//
//   M(20267, AckDispatchOperationConfirm, Reliable, PktInfoDispatchOperConfirmAck)
//   void RecvAckDispatchOperationConfirm(const std::shared_ptr<PktInfoDispatchOperConfirmAck>& returned) {
//   ... }
//
// They are declared here by that table, and each stands in the .cpp file of its family, beside the request
// that it answers. One that is missing, misspelt or takes something else doesn't link: the linker tells its
// name.

#include "net/records/all.h"
#include "net/rmi/messages.h"

template <class Value>
using Received =
    std::conditional_t<std::derived_from<Value, PktMsgType>, const std::shared_ptr<Value>&, Value>;
template <class... Values>
struct ReceiverOf {
  using Type = void(Received<Values>...);
};

#define DECLARE_RECEIVER(id, name, context, ...) ReceiverOf<__VA_ARGS__>::Type Recv##name;
LoginS2C_MESSAGES(DECLARE_RECEIVER) LobbyS2C_MESSAGES(DECLARE_RECEIVER) ProductS2C_MESSAGES(DECLARE_RECEIVER)
    GlobalS2C_MESSAGES(DECLARE_RECEIVER)
#undef DECLARE_RECEIVER
