#pragma once
// DeviceOrientationManager: takes objects of older scenes away that once followed the turning of the device.

#include "core/Singleton.h"

class DeviceOrientationManager : public MonoSingleton<DeviceOrientationManager> {
  CLASS(DeviceOrientationManager, MonoSingleton<DeviceOrientationManager>)
  void onCreated() override { destroy(object()); }
};
