#pragma once
// Reads the text of a behaviour tree. The packer reads it, too, so that a misspelling is told with its line.
//
// An error spoils the whole file. Slips are what the game reads on over, though their writer surely meant
// something else: an unknown key or type, or a value that a condition can never meet. Only the packer tells
// them.

#include <memory>

#include "battle/enemy/BTBase.h"
#include "battle/enemy/ai/BTNode.h"
#include "engine/object/content.h"
#include "engine/text/json.h"

struct TreeFile {
  std::unique_ptr<BTRoot> root;  // null without root settings, or when anything is wrong
  BTBase::eTargetOnStart targetOnStart = BTBase::eTargetOnStart::None;
  float attackImpossibleTime = 0;
  float attackImpossibleTimeMin = 0;  // chance decides between the two, in tenths
  float attackImpossibleTimeMax = 0;
  bool CheckAggro = false;
  float AggroHpPercentage = 0.6f;
  float AggroEndTime = 3;

  std::vector<ContentError> errors;
  std::vector<ContentError> slips;
};

TreeFile readTree(const Json& json);
