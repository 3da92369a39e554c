/*
 * Answers questions about the device from SDL, from files of the system and from the environment,
 * mostly with a fallback where these tell nothing. Language and country both come from the first
 * locale that SDL lists. The id is read from a file, or made and written there when the file holds
 * none; uniqueId() without a folder does so once and keeps the answer for the run.
 */
#include "engine/device/device.h"

#include <SDL2/SDL.h>

#include <fstream>
#include <random>

#include "engine/engine.h"
#include "engine/store/files.h"
#include "engine/text/text.h"

namespace engine::device {

namespace {

constexpr size_t kIdLength = 32;

// Empty when the file can't be opened, which model() and uniqueId() take for nothing found.
std::string firstLine(const std::string& file) {
  std::ifstream in(file);
  std::string line;
  std::getline(in, line);
  return line;
}

struct Locale {
  std::string language;
  std::string country;
};
Locale locale() {
  // SDL gives the list as one block, so a single SDL_free releases all of it; an entry without a
  // language ends it.
  const std::unique_ptr<SDL_Locale, void (*)(void*)> all(SDL_GetPreferredLocales(), SDL_free);
  if (!all || !all->language) return {};
  return {all->language, all->country ? all->country : ""};
}

// The country may carry the script too, as in "Hant-TW", so it is searched and not compared.
std::string chineseOf(const std::string& country) {
  for (const char* place : {"TW", "HK", "MO", "Hant"})
    if (country.find(place) != std::string::npos) return "zh-Hant";
  for (const char* place : {"CN", "SG", "Hans"})
    if (country.find(place) != std::string::npos) return "zh-Hans";
  return "zh";
}

std::string newId() {
  std::random_device random;
  std::string id;
  while (id.size() < kIdLength) id += "0123456789abcdef"[random() % 16];
  return id;
}

bool isId(const std::string& text) {
  return text.size() == kIdLength && text.find_first_not_of("0123456789abcdef") == std::string::npos;
}

}  // namespace

Platform platform() {
  const std::string_view name = SDL_GetPlatform();
  // SDL spells these two differently from the enum; other names are looked up in it as they are.
  if (name == "Mac OS X") return Platform::Mac;
  if (name == "iOS") return Platform::IPhone;
  return enumValue(name, Platform::Other);
}

std::string model() {
  const std::string name = firstLine("/sys/class/dmi/id/product_name");
  return name.empty() ? SDL_GetPlatform() : name;
}

int32_t memoryMegabytes() { return SDL_GetSystemRAM(); }

std::string language() {
  const auto [language, country] = locale();
  return language == "zh" ? chineseOf(country) : language;
}

std::string country() {
  const std::string country = locale().country;
  // Without a hyphen rfind gives npos, and npos + 1 is 0, so "KR" stays whole.
  return country.substr(country.rfind('-') + 1);  // "Hant-TW"
}

BatteryState batteryState() {
  switch (SDL_GetPowerInfo(nullptr, nullptr)) {
    case SDL_POWERSTATE_ON_BATTERY: return BatteryState::Discharging;
    case SDL_POWERSTATE_CHARGING: return BatteryState::Charging;
    case SDL_POWERSTATE_NO_BATTERY:
    case SDL_POWERSTATE_CHARGED: return BatteryState::Full;
    default: return BatteryState::Unknown;
  }
}

float batteryLevel() {
  int percent = -1;
  SDL_GetPowerInfo(nullptr, &percent);
  return percent < 0 ? 1 : percent / 100.0f;
}

// Desktops name it in a file, with "$HOME" for the player's folder.
std::string picturesFolder() {
  const char* home = std::getenv("HOME");
  const std::string own = home ? home : "";
  const char* configuration = std::getenv("XDG_CONFIG_HOME");
  std::ifstream in((configuration ? configuration : own + "/.config") + "/user-dirs.dirs");
  constexpr std::string_view kEntry = "XDG_PICTURES_DIR=\"";
  // With the home /home/me, the entry "$HOME/Images" gives /home/me/Images; the closing quote is
  // cut off.
  for (std::string line; std::getline(in, line);)
    if (line.starts_with(kEntry) && line.ends_with('"'))
      return replaceAll(line.substr(kEntry.size(), line.size() - kEntry.size() - 1), "$HOME", own);
  return own + "/Pictures";
}

std::string uniqueId() {
  static const std::string id = uniqueId(program::dataFolder());
  return id;
}

std::string uniqueId(const std::string& folder) {
  // The name is appended as it is, so the folder has to end with a slash.
  const std::string file = folder + "device";
  std::string id = firstLine(file);
  if (isId(id)) return id;
  id = newId();
  files::write(file, id, files::Readers::Owner);
  return id;
}

}  // namespace engine::device
