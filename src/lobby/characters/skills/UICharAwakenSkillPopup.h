#pragma once
// UICharAwakenSkillPopup: the skills that awakened heroes share with all others, and the way to get back what
// was put into them.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/effect/particle_system.h"
#include "engine/ui/label.h"
#include "rules/character_skills.h"

using AwakenSkillRow = GameTable::AwakeSkill::Param;

// What all its screens tell.
namespace awaken_skills {
int32_t LevelOf(const AwakenSkillRow& skill);                       // 0: not learned
std::string Effect(const AwakenSkillRow& skill, int32_t level);     // in words
std::string LevelText(const AwakenSkillRow& skill, int32_t level);  // "MAX" for the last one
void ShowIcon(Picture* picture, const AwakenSkillRow& skill);
}  // namespace awaken_skills

class UICharAwakenSkillListSlot : public FSlot {
  CLASS(UICharAwakenSkillListSlot, FSlot)

  Ref<Picture> TexIcon;
  Ref<Label> LbName, LbDesc, LbLevel;
  Ref<ParticleSystem> PsUpgrade;
  FIELDS(TexIcon, LbName, LbDesc, LbLevel, PsUpgrade)

  void UpdateSlot(int32_t index, const AwakenSkillRow& skill, bool isUpgrade);
  void OnBtnClick();
  OPERATIONS(OnBtnClick)

 private:
  int32_t index_ = -1;
  const AwakenSkillRow* skill_ = nullptr;
};

class UICharAwakenSkillPopup : public FComponent {
  CLASS(UICharAwakenSkillPopup, FComponent)

  Ref<FList> SkillSlotList;
  Ref<SceneObject> DisableResetObj;  // over the button while nothing was learned
  FIELDS(SkillSlotList, DisableResetObj)

  int32_t UpgradeSlotIndex = -1;  // the cell that celebrates when it is filled next
  void SaveListFocus();           // the next refresh comes back to where the list is now

  void OnBtnReset();
  OPERATIONS(OnBtnReset)

  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  void onCreated() override;

 private:
  void UpdateAwakenSkillListSlot(int32_t index, SceneObject* cell);
  int32_t GetAwakenSkillElementCount() { return static_cast<int32_t>(Rows().AwakeSkills.size()); }

  bool isFocusSaved_ = false;
};
