/*
 * Adds up frame time and, once 30 seconds are reached, writes the local time to the label and the
 * battery's state to the gauge and the charging sprite. The timer starts full, so the first frame
 * already fills them.
 */
#include "core/device/DeviceBatteryAndDate.h"

#include "core/FLocalizeString.h"
#include "engine/device/device.h"
#include "engine/time/clock.h"
#include "engine/time/time.h"

REGISTER_CLASS(DeviceBatteryAndDate)

void DeviceBatteryAndDate::onFrame() {
  mTime += engine::time::delta();
  if (mTime < kRefresh) return;
  mTime = 0;
  const DateTime now = clock::localNow();
  FLocalizeString::SetLabel(kTimeLabel, fillIn("{0:D2}:{1:D2}", now.hour(), now.minute()));
  // Without a gauge the charging sprite stays as it is too.
  if (!kBatteryGauge) return;
  const bool isCharging = device::batteryState() == BatteryState::Charging;
  kBatteryGauge->InitGaugeUnit(device::batteryLevel(), 0);
  if (kBatteryGauge->kGaugeSpr) kBatteryGauge->kGaugeSpr->setColor(isCharging ? Color{0, 1, 0} : Color{});
  setActive(kChargingSprite, isCharging);
}
