#pragma once
// What the red dot of a character tells: that something can be done for it now.

#include <optional>

#include "rules/growth_checks.h"
#include "state/records/characters.h"

namespace GameSupport {

// Whoever asks for many characters keeps one of these.
class CharacterWork {
 public:
  bool IsThereFor(const CharData& character);  // it, its weapon or cards can grow, or it takes a gift
  bool TakesGift(const CharData& character);   // that the account has; today, and it still means something

 private:
  GrowthChecks checks_;
  std::optional<bool> hasGift_;
};

}  // namespace GameSupport
