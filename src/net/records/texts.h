#pragma once
// For the diagnostic texts of records.

#include <string>
#include <string_view>
#include <vector>

#include "engine/text/format.h"

// The texts of all pieces, each with the ending behind it.
template <class Piece>
std::string textOfAll(const std::vector<Piece>& pieces, std::string_view ending = {}) {
  std::string text;
  for (const Piece& piece : pieces) text.append(piece.GetStr()).append(ending);
  return text;
}
