#pragma once
// UIFacilityResultPopup: what a facility's work has brought, and to whom: GameInfo's FacilityResultData. The
// bars of whoever learned rise, and so does that of the card that helped. From here the same work can begin
// again.

#include "core/FComponent.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/result/ExpBar.h"
#include "state/records/places.h"

class UIFacilityResultPopup : public FComponent {
  CLASS(UIFacilityResultPopup, FComponent)

  NESTED_ENUM(eRestartType, int32_t, NONE = 0, ReStart = 1, GradeUp = 2, AwakenGradeUp = 3)

  Ref<Label> kTitleLabel;

  // --- Who learned
  Ref<SceneObject> kChar;
  Ref<Picture> kCharIconTex;
  Ref<Label> kCharNameLabel, kCharLevelLabel, kCharAddExpLabel;
  Ref<UIGaugeUnit> kCharEXPGaugeUnit;
  Ref<SceneObject> kCharLevelUp;
  Ref<SceneObject> kCharSkillPoint;
  Ref<Picture> kSkillPointCharIconTex;
  Ref<Label> kSkillPointCharNameLabel, kSkillPointLabel;

  // --- What was worked on, or made
  Ref<SceneObject> kWeapon;
  Ref<Picture> kWeaponIconTex;
  Ref<Label> kWeaponNameLabel, kWeaponLevelLabel, kWeaponAddExpLabel;
  Ref<UIGaugeUnit> kWeaponEXPGaugeUnit;
  Ref<SceneObject> kWeaponLevelUp;
  Ref<SceneObject> kItem;
  Ref<UIItemListSlot> kItemListSlot;
  Ref<Label> kItemNameLabel;
  Ref<SceneObject> kGUID;  // the place for a trade is free again

  // --- The card that helped
  Ref<SceneObject> kSupporter, kSupporterLevelUp;
  Ref<Picture> kSupporterTexIcon;
  Ref<Label> kSupporterFavorLv;
  Ref<UIGaugeUnit> kSupporterFavorGauge;

  Ref<Widget> kWindow;  // as high as what it tells
  Ref<Button> kCloseBtn, kReStartBtn, kOkBtn;
  Ref<Label> kReStartLabel;
  FIELDS(kTitleLabel, kChar, kCharIconTex, kCharNameLabel, kCharLevelLabel, kCharAddExpLabel,
         kCharEXPGaugeUnit, kCharLevelUp, kCharSkillPoint, kSkillPointCharIconTex, kSkillPointCharNameLabel,
         kSkillPointLabel, kWeapon, kWeaponIconTex, kWeaponNameLabel, kWeaponLevelLabel, kWeaponAddExpLabel,
         kWeaponEXPGaugeUnit, kWeaponLevelUp, kItem, kItemListSlot, kItemNameLabel, kGUID, kSupporter,
         kSupporterLevelUp, kSupporterTexIcon, kSupporterFavorLv, kSupporterFavorGauge, kWindow, kCloseBtn,
         kReStartBtn, kOkBtn, kReStartLabel)

  void OnClick_ReStartBtn();
  void OnClick_OkBtn() { OnClickClose(); }
  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ReStartBtn, OnClick_OkBtn, OnClick_CloseBtn)

  void onCreated() override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  struct FollowUp {  // what suggests itself next
    eRestartType type = eRestartType::NONE;
    int32_t text = 0;
  };
  FollowUp Next() const;

  void ShowChar();
  void ShowSkillPoints();
  void ShowWeapon();
  void ShowItem();
  void ShowSupporter();
  void FitWindow();
  Routine TellResult();

  Shared<FacilityData> _facilitydata;
  std::string_view kind_;  // its EffectType
  Shared<CharData> _chardata;
  Shared<WeaponData> _weapondata;
  std::vector<ExpBar> bars_;
  int32_t height_ = 0;  // of the window with everything in it
  float besideOk_ = 0;  // the place of kReStartBtn, which closes when nothing can follow
};
