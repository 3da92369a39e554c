#pragma once
// The server tells its time with the login and with each ping. The device's own clock may be wrong: what
// GameSupport takes for now, see state/times.h, is the device's time and this difference.

#include "net/records/common.h"

namespace GameSupport {

void KeepServerTime(const PktInfoTime& told);
void ForgetServerTime();  // the device's clock counts

}  // namespace GameSupport
