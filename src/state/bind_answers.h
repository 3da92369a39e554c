#pragma once
// Leads what servers say to GameInfo: a message named Ack... or Noti... to its operation Recv..., if there is
// one, with the records or numbers that the message carries. An operation that answers a bool tells whether
// it could do something with the message.

#include "net/rmi/NetMgr.h"

class GameInfo;

void BindAnswers(GameInfo* session, eServerType joined);  // at each join
