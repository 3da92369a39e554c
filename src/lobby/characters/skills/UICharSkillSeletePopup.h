#pragma once
// UICharSkillSeletePopup: all skills of a character for one of its four places. It shows the chosen one in
// use, and offers to learn it, to put it in, or to take it out.

#include "core/FComponent.h"
#include "lobby/characters/skills/SkillMovie.h"
#include "lobby/characters/skills/UISkillSeleteListSlot.h"

// What cards make of the skill; pale while the character doesn't carry them.
class SkillConditionLine : public Component {
  CLASS(SkillConditionLine, Component)

  Ref<Sprite> kTypeSpr;
  Ref<Label> kNameLabel, kEffectLabel;
  FIELDS(kTypeSpr, kNameLabel, kEffectLabel)

  void Show(const GameSupport::SkillRow& condition, const CharData& character);
};

class UICharSkillSeletePopup : public FComponent {
  CLASS(UICharSkillSeletePopup, FComponent)

  Ref<Sprite> kSkillOpenSpr, kSkillTypeSpr;
  Ref<Sprite> kSkillNameSpr, kSkillLargeSpr;  // its sign beside the name, and in place of a movie
  Ref<Label> kSkillNameLabel;
  Ref<SceneObject> kSkilLock;
  Ref<Label> kLockLevelLabel;
  Ref<Sprite> kCommandSpr;  // how it is called
  Ref<Label> kCommandLabel, kSkillTimeLabel, kSkillDescLabel, kSkillSlotNumLabel;
  Ref<Button> kSkillGetBtn, kEquipBtn, kReleaseBtn;
  Ref<SceneObject> kDisableSpr;  // in place of a button
  Ref<Label> kDisableLabel;
  Ref<SkillMovie> kMovie;
  std::vector<Ref<UISkillSeleteListSlot>> kSkillSlotList;
  std::vector<Ref<SkillConditionLine>> kSkillCondList;
  FIELDS(kSkillOpenSpr, kSkillTypeSpr, kSkillNameSpr, kSkillLargeSpr, kSkillNameLabel, kSkilLock,
         kLockLevelLabel, kCommandSpr, kCommandLabel, kSkillTimeLabel, kSkillDescLabel, kSkillSlotNumLabel,
         kSkillGetBtn, kEquipBtn, kReleaseBtn, kDisableSpr, kDisableLabel, kMovie, kSkillSlotList,
         kSkillCondList)

  int32_t SeleteSkillID() const { return skill_ ? skill_->ID : 0; }
  void SetSeleteSkill(int32_t id, UISkillSeleteListSlot* cell);

  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_EquipBtn();
  void OnClick_ReleaseBtn() { Put(0); }
  void OnClick_SkillGet();
  OPERATIONS(OnClick_BackBtn, OnClick_EquipBtn, OnClick_ReleaseBtn, OnClick_SkillGet)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;
  void onHidden() override;

 private:
  void ShowDetails(bool isLearned);
  void ShowCommand();
  void ShowButtons(bool isLearned);
  void Put(int32_t skillId);
  void OnNetCharSkillEquip(int32_t result, std::shared_ptr<PktMsgType> pktmsg, int32_t hero);
  int32_t InSlot() const { return chardata_->EquipSkill[static_cast<size_t>(slot_)]; }

  Shared<CharData> chardata_;
  int32_t slot_ = 0;
  const GameSupport::SkillRow* skill_ = nullptr;
  Ref<UISkillSeleteListSlot> cell_;  // that shows it
};
