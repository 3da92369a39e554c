#pragma once
// What came of awakening a weapon, a card or a gem. The thing is the one that the board names, already with
// its new step. They lie over the scene of that step, if there is one: then the button lets it go on to its
// end, which closes them.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/inventory/UIGemOptUnit.h"

class GradeUpResultPopup : public FComponent {
  CLASS(GradeUpResultPopup, FComponent)

  Ref<Label> kNameLabel, kLevelLabel;
  FIELDS(kNameLabel, kLevelLabel)

  void OnClick_ConfirmBtn();
  virtual void UIAniEventChangeIcon() { ShowWake(Wake()); }  // the clip has come to the new mark
  OPERATIONS(OnClick_ConfirmBtn, UIAniEventChangeIcon)

  bool IsBackButton() override { return false; }
  void onCreated() override;
  void onShown() override;

 protected:
  // Content knows them by the names that the screens of each kind give them.
  Ref<Sprite> grade_, wake_;
  Ref<SceneObject> wakeEff_;  // shines where the new mark will be

  virtual int32_t Wake() const { return 0; }
  void ShowStep();  // as it was before, until the clip changes it

 private:
  void ShowWake(int32_t wake);
  Vec3 firstMark_;
};

class UIResultWeaponGradeUpPopup : public GradeUpResultPopup {
  CLASS(UIResultWeaponGradeUpPopup, GradeUpResultPopup)

  Ref<Picture> kWeaponTex;
  Ref<SceneObject> kWeaponInfo;
  std::vector<Ref<Sprite>> kGemSlotLockList;
  std::vector<Ref<Picture>> kGemTexList;
  std::vector<Ref<Button>> kGemSlotList;
  FIELDS(kWeaponTex, kWeaponInfo, (grade_, "kWaeponGradeSpr"), (wake_, "kWeaponWakeSpr"),
         (wakeEff_, "kWeaponWakeEff"), kGemSlotLockList, kGemTexList, kGemSlotList)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;

 protected:
  int32_t Wake() const override { return weapondata_ ? weapondata_->Wake : 0; }

 private:
  Shared<WeaponData> weapondata_;
};

class UIResultCardGradeUpPopup : public GradeUpResultPopup {
  CLASS(UIResultCardGradeUpPopup, GradeUpResultPopup)

  Ref<Picture> kCardTex;
  Ref<SceneObject> kCardInfo, kMainSkill;
  Ref<Label> kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel, kMainSkillDescLabel;
  FIELDS(kCardTex, kCardInfo, kMainSkill, (grade_, "kCardGradeSpr"), (wake_, "kCardWakeSpr"),
         (wakeEff_, "kCardWakeEff"), kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel,
         kMainSkillDescLabel)

  void UIAniEventChangeIcon() override;  // and the card says something about it
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;

 protected:
  int32_t Wake() const override { return carddata_ ? carddata_->Wake : 0; }

 private:
  Shared<CardData> carddata_;
};

// A gem opens one more of its options with each step.
class UIResultGemGradeUpPopup : public GradeUpResultPopup {
  CLASS(UIResultGemGradeUpPopup, GradeUpResultPopup)

  Ref<Picture> kGemTex;
  Ref<SceneObject> kGemView, kGemInfo;
  std::vector<Ref<UIGemOptUnit>> kGemOptList;
  std::vector<Ref<SceneObject>> kEffGemOptList;  // one each for an option
  FIELDS(kGemTex, kGemView, kGemInfo, kGemOptList, kEffGemOptList)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;

 private:
  Routine ResultCoroutine();
  Shared<GemData> gemdata_;
};
