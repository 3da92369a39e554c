#pragma once
// SkillCoolTimes: the equipped skills, and how long each has to wait.

#include "battle/hud/hero_part.h"

class ActionSelectSkillBase;

class UICoolTimeSprite : public Component {
  CLASS(UICoolTimeSprite, Component)

  Ref<Sprite> SkillUpSpr;        // its sign
  Ref<ImageWidget> SprCoolTime;  // covers what it still waits for
  Ref<Label> LbCoolTime;
  FIELDS(SkillUpSpr, SprCoolTime, LbCoolTime)

  void Init(ActionSelectSkillBase* skill, const std::string& icon);  // null hides it

  void onFrame() override;

 private:
  Ref<ActionSelectSkillBase> skill_;
};

class SkillCoolTimes : public HeroPart {
  CLASS(SkillCoolTimes, HeroPart)

  std::vector<Ref<UICoolTimeSprite>> SkillCoolTimeSprite;  // one for each slot
  FIELDS(SkillCoolTimeSprite)

  void SetPlayer(Player* player) override;
};
