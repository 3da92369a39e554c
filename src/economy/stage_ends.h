#pragma once
// What a won stage brings.

#include <array>

#include "economy/gifts.h"
#include "economy/stage_runs.h"

namespace economy {

struct WonStage {
  int32_t goldPieces = 0, boxes = 0;   // that were picked up
  std::array<int32_t, 3> cardTypes{};  // of those that the hero carries, by their places; 0 for none
  std::array<bool, 3> missions{};      // done now
  std::array<bool, 3> doneBefore{};
  int32_t rewards = 1;  // of RunChoice
};

struct StageReward {
  int32_t exp = 0, heroExp = 0, skillPoints = 0, favour = 0;  // favour of each card that the hero carries
  std::array<bool, 3> newMissions{};
  std::vector<Gain> goods;
  std::vector<Gain> team, boxes, luck;  // drawn, and shown in this order
  std::vector<int32_t> monsters;        // that were met
};

bool AsksForCards(const Stage& stage);  // of one type, for what it gives to them alone
StageReward EndStage(const GameTable& tables, const GameConfig& config, const Stage& stage,
                     const WonStage& won);

// The mini-games take turns: the one after this.
int32_t NextGame(const GameTable& tables, int32_t played);

}  // namespace economy
