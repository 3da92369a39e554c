#pragma once
// Passes: ladders of rewards. A step waits for points, of which each pass has its own kind: those of
// missions, the player's rank, or the last stage of the story that was won.
//
// A pass has two tracks. Everybody takes from the normal one; the special one must be bought and ends with
// its time. Each track is taken from the lowest step up.

#include <cstdint>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/prelude.h"
#include "state/records/missions.h"

// What can be done with a step.
ENUM(ePassRewardState, int32_t, NONE = 0, Reward_Complete = 1, Reward_Use = 2, Reward_After = 3)

// One track as it stands now.
struct PassTrack {
  using Steps = std::vector<const GameTable::Random::Param*>;

  int32_t Taken = 0;    // up to these points
  int32_t Value = 0;    // the points that the player has
  bool IsOpen = false;  // something can be taken at all
  Steps Rows;           // in the order of the table

  Steps Waiting() const;            // reached, and not taken yet
  Steps UpTo(int32_t point) const;  // what taking that step brings, with those below; none while it can't be
  int32_t NextPoint() const;        // of the only step that can be taken alone; 0 for none
  ePassRewardState StateOf(int32_t point) const;
};

// A step as screens show it, with what each track has there.
struct PassRewardData {
  int32_t PassPoint = 0;
  const GameTable::Random::Param* NormalRewardTableData = nullptr;
  const GameTable::Random::Param* SpecialRewardTableData = nullptr;
};

namespace GameSupport {

// --- One pass
bool IsPassOver(ePassSystemType pass);
int32_t GetPassValue(ePassSystemType pass);  // the player's points
PassTrack GetPassTrack(ePassSystemType pass, bool isSpecial);
PassTrack::Steps GetPassRows(ePassSystemType pass, bool isSpecial);  // none once it is over
std::vector<PassRewardData> GetPassSteps(ePassSystemType pass);  // the same of both tracks, by their points

// --- Its missions
bool HasPassMissionBegun(const PassMissionData& mission);
bool CanTakePassMission(const PassMissionData& mission);  // it is done, and its points weren't taken

// --- As the account holds them
int32_t GetActivePassMission();                  // the PassID that runs now; 0 for none
bool GetUseSPItem(int32_t passSetId);            // the special track is held
int32_t GetPassMissionPoint(int32_t passSetId);  // its points; 0 for a pass that the account doesn't have
bool GetPassRewardFlag(int32_t passSetId);       // a reward waits on a track
bool GetPassMissionFlag();                       // a mission of the running pass waits for its reward

}  // namespace GameSupport
