#pragma once
// A moment on the server's clock, as packets carry it. times.h has the way back.

#include "engine/time/date_time.h"
#include "net/records/common.h"

PktInfoTime ToPktTime(engine::DateTime serverTime);
