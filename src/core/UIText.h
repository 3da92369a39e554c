#pragma once
// UIText: a text for the player, by its number or as it stands. Operations that take one are called either
// way: Show(3046), Show(eTEXTID::OK), Show(name + "!").

#include <concepts>
#include <string>
#include <string_view>

#include "core/FLocalizeString.h"

class UIText {
 public:
  UIText(std::string text) : text_(std::move(text)) {}
  UIText(std::string_view text) : text_(text) {}
  UIText(const char* text) : text_(text) {}
  UIText(std::nullptr_t) = delete;
  UIText(eTEXTID id) : UIText(toNumber(id)) {}
  template <std::same_as<int32_t> Id>  // no flag, letter or amount that happens to convert
  UIText(Id id) : text_(FLocalizeString::Instance()->GetText(id)) {}

  operator const std::string&() const { return text_; }

 private:
  std::string text_;
};
