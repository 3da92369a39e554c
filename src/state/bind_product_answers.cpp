/*
 * Binds each Product message that has a Recv operation.
 */
#include "state/bind_answers_of.h"

namespace {
BIND_ALL(ProductS2C)
}

void BindProductAnswers(GameInfo* session) {
  Bind(session, NETStatic::PktProd().Recv(), [](RmiId) { return true; });
}
