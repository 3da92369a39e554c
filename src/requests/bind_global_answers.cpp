/*
 * Leads GlobalS2C messages to their Recv functions, as isWanted allows.
 */
#include "requests/bind_answers.h"

BIND_ALL(GlobalS2C)

void BindGlobalAnswers(NetSession* session, IsWanted isWanted) {
  Bind(session, NETStatic::PktGbl().Recv(), isWanted);
}
