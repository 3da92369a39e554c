/*
 * Works out the rewards of a won stage from its table row and from what was done in it, and picks
 * the mini-game that comes next. EndStage multiplies experience, points, gold and draws by the
 * rewards of the run, while crystals come once, however many rewards it counts for. Nothing is
 * stored here: the caller says which missions were done before and learns which are new.
 */
#include "economy/stage_ends.h"

#include "assets/config/game_config.h"
#include "core/enums/battle.h"
#include "core/enums/stages.h"
#include "core/util/numbers.h"

namespace economy {
namespace {

// Each piece adds a share of the stage's gold, up to a cap, but without any piece even the base is
// lost. With a rate of 0.25, a cap of 0.5 and 200 gold, one piece gives 250 and nine give 300.
int32_t GoldOf(const GameConfig& config, const Stage& stage, int32_t pieces) {
  if (pieces <= 0) return 0;
  const float bonus =
      std::min(config.StageGoldDropAddRate * static_cast<float>(pieces), config.StageGoldDropAddMaxRate);
  const auto gold = static_cast<float>(stage.RewardGold);
  return toInt(bonus * gold + gold);
}

bool HasTeam(const Stage& stage, const WonStage& won) {
  // Condi_Type is also the card type to count. That holds only after AsksForCards has ruled out
  // the conditions that ask for something else.
  return AsksForCards(stage) && std::ranges::count(won.cardTypes, stage.Condi_Type) >= stage.Condi_Value;
}

bool IsGame(const Stage& stage) { return stage.StageType == toNumber(eSTAGETYPE::STAGE_SPECIAL); }

}  // namespace

bool AsksForCards(const Stage& stage) {
  const auto condition = static_cast<eSTAGE_CONDI>(stage.Condi_Type);
  return condition != eSTAGE_CONDI::NONE && condition != eSTAGE_CONDI::INFLUENCE_CONDI &&
         condition != eSTAGE_CONDI::NOT_CHECK_CONDI;
}

StageReward EndStage(const GameTable& tables, const GameConfig& config, const Stage& stage,
                     const WonStage& won) {
  StageReward reward;
  reward.exp = won.rewards * stage.RewardEXP;
  reward.heroExp = won.rewards * stage.RewardCharEXP;
  reward.skillPoints = won.rewards * stage.RewardSkillPoint;
  reward.favour = won.rewards * stage.RewardCardFavor;

  const std::array<int32_t, 3> missions{stage.Mission_00, stage.Mission_01, stage.Mission_02};
  bool isAnyNew = false, isAllDone = true;
  for (size_t i = 0; i < missions.size(); ++i) {
    if (missions[i] <= 0) continue;
    reward.newMissions[i] = won.missions[i] && !won.doneBefore[i];
    isAnyNew |= reward.newMissions[i];
    isAllDone &= won.missions[i] || won.doneBefore[i];
  }

  // The clear bonus goes to the win that completes the set: missions done earlier count, but at
  // least one must be new, so a repeat doesn't pay again. A stage without missions gets none, as
  // isAnyNew stays false.
  const int32_t crystals = (IsGame(stage) ? config.SpecialModeRewardCash : 0) +
                           (isAnyNew && isAllDone ? config.StageMissionClearCash : 0);
  // Follows the ticket price of the table, not what a reduced run has cost.
  const int32_t roomPoints = toInt(config.RPRatePerTicket * static_cast<float>(stage.Ticket));
  const std::pair<eGOODSTYPE, int32_t> goods[] = {
      {eGOODSTYPE::GOLD, won.rewards * GoldOf(config, stage, won.goldPieces)},
      {eGOODSTYPE::ROOMPOINT, won.rewards * roomPoints},
      {eGOODSTYPE::CASH, crystals}};
  for (const auto& [type, value] : goods)
    if (value > 0) reward.goods.push_back({eREWARDTYPE::GOODS, toNumber(type), value});

  if (HasTeam(stage, won)) reward.team = Draw(tables, stage.Condi_DropID, won.rewards);
  // The cap applies to the boxes before they are multiplied: five boxes with a cap of 3 and two
  // rewards make 6 draws.
  reward.boxes = Draw(tables, stage.N_DropID, won.rewards * std::min(stage.N_DropMaxCnt, won.boxes));
  // Only the first card place decides about this draw; the other two don't matter.
  if (won.cardTypes[0] != 0) reward.luck = Draw(tables, stage.Luck_DropID, won.rewards);
  for (const int32_t monster :
       {stage.Monster1, stage.Monster2, stage.Monster3, stage.Monster4, stage.Monster5})
    if (monster > 0) reward.monsters.push_back(monster);
  return reward;
}

// After the last game, or one that isn't in the list, the first follows: of 7, 8 and 9, 9 leads to
// 7. Without any games it is 0.
int32_t NextGame(const GameTable& tables, int32_t played) {
  const auto games = tables.Stages.findAll(IsGame);
  auto next = std::ranges::find(games, played, &Stage::ID);
  if (next != games.end()) ++next;
  if (next == games.end()) next = games.begin();
  return next == games.end() ? 0 : (*next)->ID;
}

}  // namespace economy
