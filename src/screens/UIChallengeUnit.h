#pragma once
// UIChallengeUnit: a line for one of the missions of a stage.

#include "assets/tables/game_client_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIChallengeUnit : public FUnit {
  CLASS(UIChallengeUnit, FUnit)

  Ref<Sprite> kIconSpr;  // it is done
  Ref<Label> kTitleLabel;
  FIELDS(kIconSpr, kTitleLabel)

  void InitChallengeUnit(const GameClientTable::StageMission::Param& missiondata, bool clear);
};
