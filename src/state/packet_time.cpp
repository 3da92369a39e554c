/*
 * Packs a moment into one decimal number, year first, two digits a part and three for
 * milliseconds: 07:08:09.012 ends as 070809012.
 */
#include "state/packet_time.h"

PktInfoTime ToPktTime(engine::DateTime serverTime) {
  PktInfoTime time;
  time.time_ = static_cast<uint64_t>(serverTime.year());
  for (const int32_t part :
       {serverTime.month(), serverTime.day(), serverTime.hour(), serverTime.minute(), serverTime.second()})
    time.time_ = time.time_ * 100 + static_cast<uint64_t>(part);
  time.time_ = time.time_ * 1000 + static_cast<uint64_t>(serverTime.millisecond());
  return time;
}
