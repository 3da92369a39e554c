#pragma once
// The languages of the game. A new one needs a member and a row here, a member in Config::eInitLanguage,
// which names them in build configurations, and its texts in content/; tables have a column for each row.

#include <iterator>
#include <optional>
#include <string_view>

#include "engine/text/enum_names.h"

ENUM(eLANGUAGE, int32_t, KOR = 0, JPN = 1, ENG = 2, CHS = 3, CHT = 4, ESP = 5)

// M(member, how its speakers call it, how devices do, its code in the topics of pushes)
#define LANGUAGES(M)                   \
  M(KOR, "한국어", "ko", "ko")         \
  M(JPN, "日本語", "ja", "ja")         \
  M(ENG, "English", "en", "en")        \
  M(CHS, "简体中文", "zh-Hans", "zhs") \
  M(CHT, "繁體中文", "zh-Hant", "zht") \
  M(ESP, "Español", "es", "es")

struct Language {
  eLANGUAGE id;
  std::string_view name;
  std::string_view deviceCode;
  std::string_view pushCode;
};
#define LANGUAGE_ROW(member, ...) Language{eLANGUAGE::member, __VA_ARGS__},
inline constexpr Language kLanguages[] = {LANGUAGES(LANGUAGE_ROW)};
#undef LANGUAGE_ROW
inline constexpr size_t kLanguageCount = std::size(kLanguages);

// English for a number that names none, as a stored setting may.
constexpr const Language& LanguageOf(eLANGUAGE id) {
  const auto place = static_cast<size_t>(id);
  return kLanguages[place < kLanguageCount ? place : static_cast<size_t>(eLANGUAGE::ENG)];
}

std::optional<eLANGUAGE> LanguageOfDevice();  // none when the game doesn't speak it
