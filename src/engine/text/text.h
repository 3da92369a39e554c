#pragma once
// Text is UTF-8. Lengths, cuts and positions that players or the server see count UTF-16 units, and a cut
// never splits a character. Parsing knows no locale: a point is the decimal separator everywhere.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// --- Characters
// Reads the character at `at` and moves `at` behind it; broken bytes read as U+FFFD one by one.
char32_t nextCharacter(std::string_view text, size_t& at);
void appendCharacter(std::string& text, char32_t character);
int32_t textLength(std::string_view text);                                // UTF-16 units
std::string cutText(std::string_view text, int32_t from, int32_t count);  // UTF-16 units
std::string textBefore(std::string_view text, int32_t count);             // the first `count` units
std::u16string toUtf16(std::string_view text);
std::string fromUtf16(std::u16string_view text);
bool isBlank(char32_t character);  // white space of any script, the ideographic space too

// --- Pieces
// Every piece between separators, the empty ones too: n separators give n + 1 pieces.
std::vector<std::string> split(std::string_view text, char32_t separator);
std::string_view trimmed(std::string_view text);
std::string lowerCase(std::string_view text);  // ASCII letters; others stay
std::string upperCase(std::string_view text);
bool equalIgnoringCase(std::string_view a, std::string_view b);
std::string replaceAll(std::string_view text, std::string_view what, std::string_view with);

// --- Numbers. The whole text must be one, but for blanks around it and a sign.
std::optional<int32_t> parseInt32(std::string_view text);
std::optional<int64_t> parseInt64(std::string_view text);
std::optional<uint64_t> parseUint64(std::string_view text);
std::optional<double> parseNumber(std::string_view text);  // "12", "-0.5", "1e3"

// --- Bytes
std::string base64Encode(std::string_view bytes);
std::optional<std::string> base64Decode(std::string_view text);

}  // namespace engine
