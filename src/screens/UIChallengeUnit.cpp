/*
 * Writes a mission's text with its condition value into the label and shows the icon when the
 * mission is cleared.
 */
#include "screens/UIChallengeUnit.h"

#include "core/FLocalizeString.h"

REGISTER_CLASS(UIChallengeUnit)

void UIChallengeUnit::InitChallengeUnit(const GameClientTable::StageMission::Param& missiondata, bool clear) {
  FLocalizeString::SetLabel(kTitleLabel, missiondata.Desc, missiondata.ConditionValue);
  setActive(kIconSpr, clear);
}
