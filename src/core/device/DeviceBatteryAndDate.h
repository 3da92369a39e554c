#pragma once
// DeviceBatteryAndDate: the device's time and battery on a screen, every half a minute.

#include "core/widgets/UIGaugeUnit.h"

class DeviceBatteryAndDate : public Component {
  CLASS(DeviceBatteryAndDate, Component)

  Ref<Label> kTimeLabel;
  Ref<UIGaugeUnit> kBatteryGauge;
  Ref<Sprite> kChargingSprite;
  FIELDS(kTimeLabel, kBatteryGauge, kChargingSprite)

  void onFrame() override;

 private:
  static constexpr float kRefresh = 30;  // seconds
  float mTime = kRefresh;                // since the last one
};
