#pragma once
// The screens of the training yard: which skill is tried out, how its buttons are pressed, and the menu of
// all that the hero can learn.

#include "core/FComponent.h"
#include "core/enums/actions.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "screens/UISkillUnit.h"

class CharData;

// How a skill is called, as a picture and in words. Its pictures are called "input_" and the command.
class SkillCommand : public Component {
  CLASS(SkillCommand, Component)

  Ref<Sprite> kPicture;
  Ref<Label> kText;
  FIELDS(kPicture, kText)

  void Show(eActionCommand command);
};

// A skill with its sign, its name, and how it is called.
class SkillCard : public UISkillUnit {
  CLASS(SkillCard, UISkillUnit)

  Ref<Label> kNameLabel, kDescLabel;
  Ref<SkillCommand> kSkillCommand;
  FIELDS(kNameLabel, kDescLabel, kSkillCommand)

  void UpdateSlot(const sheets::CharacterSkillPassive::Param& skill) override;
};

// With keys the pointer is hidden, so Tab, or Back on a pad, opens the menu, too.
class UISkillTrainingPanel : public FComponent {
  CLASS(UISkillTrainingPanel, FComponent)

  Ref<SkillCard> kCard;
  Ref<SceneObject> kMenuBtn;
  Ref<SceneObject> PCObject;  // names the key
  FIELDS(kCard, kMenuBtn, PCObject)

  void SetSkill(int32_t skillSlotIdx);
  void OnClick_SkillTrainingBtn();
  OPERATIONS(OnClick_SkillTrainingBtn)

  void Renewal(bool bChildren) override;
  void onFrame() override;

 private:
  int32_t m_skillSlotIdx = 1;
};

class UISkillTrainingMenuSlot : public FSlot {
  CLASS(UISkillTrainingMenuSlot, FSlot)

  int32_t kSlotIdx = 0;
  Ref<SkillCard> kCard;
  Ref<SceneObject> kSelSpr;
  FIELDS(kSlotIdx, kCard, kSelSpr)

  void UpdateSlot(int32_t selectIdx);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  std::shared_ptr<const GameTable> table_;  // that the row lies in
  const sheets::CharacterSkillPassive::Param* m_skillInfo = nullptr;
};

// Meanwhile the hero and the camera wait.
class UISkillTrainingMenuPopup : public FComponent {
  CLASS(UISkillTrainingMenuPopup, FComponent)

  std::vector<Ref<UISkillTrainingMenuSlot>> kTrainingSkillSlot;
  FIELDS(kTrainingSkillSlot)

  void OnClick_SkillTrainingBtn(int32_t skillIdx);
  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_CloseBtn)

  void Renewal(bool bChildren) override;
  void onShown() override;
  void onHidden() override;

 private:
  static void Hold(bool hold);
  int32_t m_selectId = 1;
};
