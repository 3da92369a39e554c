#pragma once
// Teams for the arena's scene when a developer starts it by itself: as its data says, or drawn by chance.

#include "state/records/teams.h"

struct sTestPVPCharData {
  int32_t TableId = 1;   // of the character; 0 leaves the place empty
  int32_t WeaponId = 1;  // its weapon is TableId * 1000 + WeaponId
  std::vector<int32_t> SkillIds;
  std::vector<int32_t> SupporterIds;  // cards
  FIELDS(TableId, WeaponId, SkillIds, SupporterIds)
};

namespace arena_test_teams {

// `npcId` is the computer team that they are as strong as.
SharedList<TeamCharData> Create(const std::vector<sTestPVPCharData>& characters, int32_t npcId, bool random);
// What the user's characters fight with lies in the account, so it is put there, but not saved.
SharedList<CharData> Own(const SharedList<TeamCharData>& team);

}  // namespace arena_test_teams
