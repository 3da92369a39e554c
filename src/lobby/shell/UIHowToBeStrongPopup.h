#pragma once
// UIHowToBeStrongPopup: the growth guide with twelve buttons on its main page and the topics of a group as
// tabs. What the character can act on is found out once, when it opens. Nothing opens it yet but its name.

#include "core/widgets/FTab.h"
#include "lobby/shell/GrowthGuide.h"

class UIHowToBeStrongPopup : public GrowthGuide {
  CLASS(UIHowToBeStrongPopup, GrowthGuide)

  // The three topics that it knows of each group, group after group.
  NESTED_ENUM(eNOTICETYPE, int32_t, NONE = -1, CharLevelUp = 0, CharGradeUp = 1, CharSkillGet = 2,
              SupporterLevelGradeUp = 3, SupporterSkillLevelUp = 4, SupporterDeploy = 5, WeaponLevelUp = 6,
              WeaponGradeUp = 7, WeaponSkillLevelUp = 8, GemLevelUp = 9, GemGradeUp = 10, GemOptChange = 11)

  Ref<FTab> kHelpTab;
  std::vector<Ref<Sprite>> kNoticeList;      // by eNOTICETYPE, on the main page
  std::vector<Ref<Sprite>> kBTabNoticeList;  // one for each tab
  FIELDS(kHelpTab, kNoticeList, kBTabNoticeList)

  void OnClick_HelpCharLevelUpBtn() { Show(eNOTICETYPE::CharLevelUp); }
  void OnClick_HelpCharGradeUpBtn() { Show(eNOTICETYPE::CharGradeUp); }
  void OnClick_HelpCharSkillGetBtn() { Show(eNOTICETYPE::CharSkillGet); }
  void OnClick_HelpSupporterLevelUpBtn() { Show(eNOTICETYPE::SupporterLevelGradeUp); }
  void OnClick_HelpSupporterGradeUpBtn() { Show(eNOTICETYPE::SupporterSkillLevelUp); }
  void OnClick_HelpSupporterSkillLevelUpBtn() { Show(eNOTICETYPE::SupporterDeploy); }
  void OnClick_HelpWeaponLevelUpBtn() { Show(eNOTICETYPE::WeaponLevelUp); }
  void OnClick_HelpWeaponGradeUpBtn() { Show(eNOTICETYPE::WeaponGradeUp); }
  void OnClick_HelpWeaponSkillLevelUpBtn() { Show(eNOTICETYPE::WeaponSkillLevelUp); }
  void OnClick_HelpGemLevelUpBtn() { Show(eNOTICETYPE::GemLevelUp); }
  void OnClick_HelpGemGradeUpBtn() { Show(eNOTICETYPE::GemGradeUp); }
  void OnClick_HelpGemOptChangeBtn() { Show(eNOTICETYPE::GemOptChange); }
  OPERATIONS(OnClick_HelpCharLevelUpBtn, OnClick_HelpCharGradeUpBtn, OnClick_HelpCharSkillGetBtn,
             OnClick_HelpSupporterLevelUpBtn, OnClick_HelpSupporterGradeUpBtn,
             OnClick_HelpSupporterSkillLevelUpBtn, OnClick_HelpWeaponLevelUpBtn, OnClick_HelpWeaponGradeUpBtn,
             OnClick_HelpWeaponSkillLevelUpBtn, OnClick_HelpGemLevelUpBtn, OnClick_HelpGemGradeUpBtn,
             OnClick_HelpGemOptChangeBtn)
  bool OnHelpTabSelect(int32_t nSelect, SelectEvent type);

  void SetState(eSTATE e, int32_t selete) override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 protected:
  bool CanAct(const Topic& topic) const override;

 private:
  static constexpr int32_t kTopics = 3;  // of each group
  void Show(eNOTICETYPE topic) {
    SetState(static_cast<eSTATE>(toNumber(topic) / kTopics + 1), toNumber(topic) % kTopics);
  }

  std::array<bool, 12> notices_{};
};
