#pragma once
// StageBoard: what a stage counts: its time, what was picked up, who has fallen, and the life of whom the
// hero defends, or how many are still to be kept from fleeing.

#include "battle/hud/UIHPGaugeUnit.h"
#include "battle/hud/hero_part.h"

class StageBoard : public HeroPart {
  CLASS(StageBoard, HeroPart)

  Ref<Label> lbTime, LbGold;
  Ref<Label> LbDieMobCount;
  Ref<Widget> kDefended;  // all of it
  Ref<Picture> TexDefenceObj;
  Ref<UIHPGaugeUnit> DefenceObjHp;
  Ref<Label> kFleeingLabel;
  FIELDS(lbTime, LbGold, LbDieMobCount, kDefended, TexDefenceObj, DefenceObjHp, kFleeingLabel)

  void UpdateTime(float seconds, bool withMilliseconds, bool isTimeLimit);
  void ShowGold(int32_t count);
  void UpdateMonsterCount(int32_t count, int32_t goal);
  void ShowDefended(Unit* defended);

  void onFrame() override;

 private:
  Ref<Unit> defended_;
  bool hasHurried_ = false;  // the supporter has said so
};
