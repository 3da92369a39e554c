#pragma once
// What players type into the account screens: codes, IDs and passwords, and why one isn't taken.
//
//   if (typed_texts::Refuse({{ID.empty(), text(kFillAll)}, {!typed_texts::HasLength(ID), ...}})) return;

#include <initializer_list>
#include <string>

#include "engine/ui/text_input.h"

namespace typed_texts {

constexpr const char* kLength = "6~14";  // of passwords and IDs, as players read it
bool HasLength(const std::string& text);

struct Reason {
  bool holds;
  std::string text;
};
// Shows the first reason that holds; false when there is none.
bool Refuse(std::initializer_list<Reason> reasons);

// Labels show stars or a hint, so only the input knows what was typed.
inline std::string Of(const engine::TextInput* input) { return input ? input->value() : std::string(); }
void Clear(engine::TextInput* input);

}  // namespace typed_texts
