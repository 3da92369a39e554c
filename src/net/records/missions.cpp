/*
 * Writes the weekly missions out as text: common data, rewards taken and what is left to do.
 */
#include "net/records/missions.h"

#include "engine/text/format.h"
#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(MISSIONS_RECORDS)

std::string PktInfoMission::Weekly::GetRewardFlagStr() const {
  std::string text = "Reward - ";
  // Runs over all ten rewards, the three extra ones included, whereas condiVal_ has only seven
  // entries.
  for (uint32_t i = 0; i < toNumber(ENUM::MAX_); ++i)
    if (IsOnReward(i)) text += fillIn("Get_{0} ", i);
  return text;
}

std::string PktInfoMission::Weekly::GetCondiValStr() const {
  std::string text = "Condi - ";
  for (size_t i = 0; i < condiVal_.size(); ++i) text += fillIn("Val_{0}:{1} ", i, condiVal_[i]);
  return text;
}

std::string PktInfoMission::Weekly::GetStr() const {
  return fillIn("{0} {1} {2}", comInfo_.GetStr(), GetRewardFlagStr(), GetCondiValStr());
}
