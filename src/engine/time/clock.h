#pragma once
// The one source of time of day. Everything that asks what time it is asks here, so that tests and scripted
// play can set it; under a script it moves by the fixed frame step only.

#include "engine/time/date_time.h"

namespace engine::clock {

DateTime utcNow();
DateTime localNow();       // as the device shows it, daylight saving included
TimeSpan baseUtcOffset();  // of the device's zone, daylight saving never included
TimeSpan monotonic();      // since an arbitrary start; goes on while the device sleeps, never jumps

// From here on time stands where it is set and moves by advance() only.
struct Zone {
  TimeSpan baseOffset;
  TimeSpan daylightSaving;
};
void setManual(DateTime utc, Zone zone = {});
void advance(TimeSpan span);  // nothing unless manual
bool isManual();
void useDevice();  // back to the device's clock

}  // namespace engine::clock
