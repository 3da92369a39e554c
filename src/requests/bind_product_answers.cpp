/*
 * Leads ProductS2C messages to their Recv functions; its filter accepts any id.
 */
#include "requests/bind_answers.h"

BIND_ALL(ProductS2C)

void BindProductAnswers(NetSession* session) {
  Bind(session, NETStatic::PktProd().Recv(), [](RmiId) { return true; });
}
