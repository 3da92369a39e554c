/*
 * Checks what players type and puts together the texts that screens show. The checks work on the
 * string alone; the others fetch localized texts by id, or a file for the terms in Japan. Coloured
 * texts are built from the inside out: the numbers are formatted first, then put into a text that
 * gives the colour.
 */
#include "rules/texts.h"

#include <algorithm>

#include "assets/ResourceMgr.h"
#include "core/FLocalizeString.h"
#include "engine/asset/assets.h"

namespace GameSupport {

bool CheckSpecialText(std::string_view txt) {
  constexpr std::string_view kSpecial = R"(~!@#$%^&*()=+|\/:;?<>'")";
  // The loop has no step of its own: nextCharacter moves `at` past the character it reads, which
  // may take several bytes.
  for (size_t at = 0; at < txt.size();) {
    const char32_t character = nextCharacter(txt, at);
    // The test for ASCII must come before the cast. U+0140 cut to one byte would be 0x40, the @
    // sign, and be refused.
    const bool isSpecial = character < 0x80 && kSpecial.find(static_cast<char>(character)) != kSpecial.npos;
    if (isSpecial || isBlank(character)) return true;
  }
  return false;
}

bool CheckRegularExpressions(std::string_view inputStr) {
  const auto isPlain = [](char c) {
    return ('0' <= c && c <= '9') || ('a' <= c && c <= 'z') || ('A' <= c && c <= 'Z');
  };
  // The size is in bytes, which equals characters here, since a byte outside ASCII fails the
  // second test.
  return inputStr.size() >= 6 && inputStr.size() <= 14 &&
         std::all_of(inputStr.begin(), inputStr.end(), isPlain);
}

static std::string law(int32_t text, std::string_view japanese) {
  if (!FLocalizeString::IsJapanService()) return FLocalizeString::Instance()->GetText(text);
  const auto* file = ResourceMgr::LoadResourceFromCache<FileAsset>(japanese);
  // A file that can't be loaded gives an empty text, not an error.
  return file ? std::string(file->bytes()) : std::string();
}
std::string TermsOfUse() { return law(200000003, "Text/TermsofUse_JPN"); }
std::string PrivacyPolicy() { return law(200000002, "Text/PrivacyPolicy_JPN"); }

std::string GetLevelText(int32_t text_id, int32_t now_level, int32_t max_level, bool next_now_level,
                         bool next_max_level) {
  constexpr int32_t kMaximum = 214, kMaximumColour = 227;
  constexpr int32_t kRaised = toNumber(eTEXTID::GREEN_TEXT_COLOR);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string now = texts.GetText(next_now_level ? kRaised : toNumber(eTEXTID::COUNT_TEXT_COLOR),
                                        texts.GetText(text_id, now_level));
  // The maximum has a colour of its own, so each part can turn green without the other.
  if (max_level == -1) return now;
  return now + texts.GetText(next_max_level ? kRaised : kMaximumColour, texts.GetText(kMaximum, max_level));
}

std::string OwnedOfNeeded(int64_t owned, int64_t needed) {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // The colour compares the full amounts and only the display is capped. When nothing is needed, 0
  // of 0 counts as enough and is green.
  return texts.GetText(owned >= needed ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::RED_TEXT_COLOR,
                       texts.GetText(eTEXTID::OWNED_OF_NEEDED_TEXT, std::min(owned, needed), needed));
}

}  // namespace GameSupport
