/*
 * Gathers what a new account begins with, as gains to be credited and letters to be sent.
 * BeginAccount takes the amounts and ids from the config, except for the stamina and the gifts in
 * the letters, which come from the tables. Nothing is stored here; the caller carries out the
 * lists.
 */
#include "economy/new_accounts.h"

#include "assets/config/game_config.h"

namespace economy {
namespace {

// The amount is Value1 in the row for level 1 of the account's own level-up group. Without that
// row the account begins with 0.
int32_t StaminaAtFirstRank(const GameTable& tables, const GameConfig& config) {
  const auto* rank = tables.FindLevelUp(
      [&](const auto& row) { return row.Group == config.AccountLevelUpGroup && row.Level == 1; });
  return rank ? rank->Value1 : 0;
}

}  // namespace

NewAccount BeginAccount(const GameTable& tables, const GameConfig& config) {
  NewAccount account;
  // Each id brings one piece, so an id that is listed twice is given twice.
  const auto give = [&account](eREWARDTYPE type, const std::vector<int32_t>& ids) {
    for (const int32_t id : ids) account.gains.push_back({type, id, 1});
  };
  const std::pair<eGOODSTYPE, int32_t> goods[] = {{eGOODSTYPE::GOLD, config.InitGold},
                                                  {eGOODSTYPE::CASH, config.InitCash},
                                                  {eGOODSTYPE::SUPPORTERPOINT, config.InitSupporterPoint},
                                                  {eGOODSTYPE::ROOMPOINT, config.InitRoomPoint},
                                                  {eGOODSTYPE::AP, StaminaAtFirstRank(tables, config)},
                                                  {eGOODSTYPE::BP, config.BPMaxCount}};
  for (const auto& [type, value] : goods)
    account.gains.push_back({eREWARDTYPE::GOODS, toNumber(type), value});
  give(eREWARDTYPE::ROOMTHEME, {config.InitRoomID});
  give(eREWARDTYPE::WEAPON, config.InitWeaponList);
  give(eREWARDTYPE::GEM, config.InitGemList);
  give(eREWARDTYPE::CARD, config.InitCardList);
  // Ids and counts belong together by place, and the shorter list ends the loop: of 5 ids with 4
  // counts the fifth is left out. A count of 0 skips its item without moving the others.
  for (size_t i = 0; i < std::min(config.InitItemList.size(), config.InitItemCountList.size()); ++i)
    if (config.InitItemCountList[i] != 0)
      account.gains.push_back({eREWARDTYPE::ITEM, config.InitItemList[i], config.InitItemCountList[i]});
  give(eREWARDTYPE::COSTUME, config.InitCostumeList);
  give(eREWARDTYPE::ROOMFIGURE, config.InitFigureList);
  give(eREWARDTYPE::USERMARK, config.InitUserMarkList);

  // Three rows in the group make three letters, each with one gift.
  for (const auto& row : tables.Randoms)
    if (row.GroupID == config.InitTutorialItemGroupID)
      account.letters.push_back({config.InitItemMailTypeID, 0, GainOf(row)});
  return account;
}

}  // namespace economy
