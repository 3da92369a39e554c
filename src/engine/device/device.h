#pragma once
// What the system tells of the device that the program runs on. Whether its screen stays awake is set in
// render/screen.h.

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/text/enum_names.h"

namespace engine {

ENUM(Platform, int32_t, Other, Windows, Linux, Mac, Android, IPhone)
ENUM(BatteryState, int32_t, Unknown, Charging, Discharging, NotCharging, Full)

namespace device {

constexpr const char* kApplicationId = "game";  // by which the system knows the program and its files

Platform platform();
std::string model();        // as its maker calls it: "iPhone10,3"
int32_t memoryMegabytes();  // of the whole device
std::string language();  // the first that the player chose in the system: "ko", "zh-Hans", "zh-Hant"; may be
                         // empty, and "zh" when the system doesn't say which script
std::string country();   // two letters: "KR"; empty when the system doesn't say
BatteryState batteryState();   // Full without a battery
float batteryLevel();          // 0 to 1; 1 without a battery
std::string picturesFolder();  // where players keep their pictures; it may not be there yet

// Names this installation to the server, like a password: never log or show it unasked. Random, made once,
// and kept in a file of the data folder that only its owner can read.
std::string uniqueId();
std::string uniqueId(const std::string& folder);

}  // namespace device
}  // namespace engine
