/*
 * Registers the class, whose one action is destroying its own object on creation.
 */
#include "core/device/DeviceOrientationManager.h"

REGISTER_CLASS(DeviceOrientationManager)
