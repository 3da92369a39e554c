#pragma once
// Passes: two tracks of rewards, each with the points that it asks for. The special track must be bought and
// ends with its time.

#include <cstdint>

namespace GameSupport {

int32_t GetActivePassMission();                  // the PassID that runs now; 0 for none
bool GetUseSPItem(int32_t passSetId);            // the special track is held
int32_t GetPassMissionPoint(int32_t passSetId);  // by ePassSystemType: mission points, rank, last story stage
bool GetPassRewardFlag(int32_t passSetId);       // a reward waits on a track
bool GetPassMissionFlag();                       // a mission of the running pass waits for its reward

}  // namespace GameSupport
