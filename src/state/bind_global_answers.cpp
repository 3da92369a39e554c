/*
 * Binds the Global messages that isWanted accepts by their id.
 */
#include "state/bind_answers_of.h"

namespace {
BIND_ALL(GlobalS2C)
}

void BindGlobalAnswers(GameInfo* session, IsWanted isWanted) {
  Bind(session, NETStatic::PktGbl().Recv(), isWanted);
}
