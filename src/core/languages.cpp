/*
 * Matches the device's language code against kLanguages, and has the compiler check that each
 * row's index equals its id, since LanguageOf indexes the table by id.
 */
#include "core/languages.h"

#include "engine/device/device.h"

constexpr bool isInOrder() {
  for (size_t i = 0; i < kLanguageCount; ++i)
    if (static_cast<size_t>(kLanguages[i].id) != i) return false;
  return true;
}
static_assert(isInOrder(), "LANGUAGES has a row for each eLANGUAGE, in its order");

std::optional<eLANGUAGE> LanguageOfDevice() {
  const std::string code = engine::device::language();
  if (code == "zh") return eLANGUAGE::CHT;  // without a script
  for (const Language& language : kLanguages)
    if (language.deviceCode == code) return language.id;
  return std::nullopt;
}
