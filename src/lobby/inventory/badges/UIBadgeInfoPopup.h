#pragma once
// UIBadgeInfoPopup: all about an owned badge, and the way to raise it, to begin anew with it and to sell it.

#include "core/FComponent.h"
#include "core/widgets/FToggle.h"
#include "core/widgets/UIGaugeUnit.h"
#include "lobby/inventory/UIAcquisitionInfoUnit.h"
#include "requests/Request.h"
#include "state/records/equipment.h"

class UIBadgeInfoPopup : public FComponent {
  CLASS(UIBadgeInfoPopup, FComponent)

  Ref<Label> kNameLabel, kBadgeLvLabel;
  Ref<Picture> kBadgeTex;
  std::vector<Ref<UIGaugeUnit>> kBadgeOptGaugeUnitList;
  Ref<Label> kLevelupLabel;  // attempts that are left
  Ref<Button> kLevelUpBtn, kLevelUpResetBtn;
  Ref<FToggle> kLockToggle;
  Ref<SceneObject> kEquipBtn;  // marks one that is in a team
  Ref<SceneObject> kInfo, kAcquisition;
  Ref<Button> kInfoBtn, kAcquisitionTabBtn;
  Ref<UIAcquisitionInfoUnit> kAcquisitionInfoUnit;
  FIELDS(kNameLabel, kBadgeLvLabel, kBadgeTex, kBadgeOptGaugeUnitList, kLevelupLabel, kLevelUpBtn,
         kLevelUpResetBtn, kLockToggle, kEquipBtn, kInfo, kAcquisition, kInfoBtn, kAcquisitionTabBtn,
         kAcquisitionInfoUnit)

  void SetToggleInfo(bool info);  // or where to get it

  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_InfoTabBtn() { SetToggleInfo(true); }
  void OnClick_AcquisitionTabBtn() { SetToggleInfo(false); }
  void OnClick_SellBtn();
  void OnClick_EquipBtn() {}
  void OnClick_LevelUpBtn() { Open("BadgeLevelUpPopup"); }
  void OnClick_LevelUpResetBtn() { Open("BadgeOptionResetPopup"); }
  OPERATIONS(OnClick_BackBtn, OnClick_InfoTabBtn, OnClick_AcquisitionTabBtn, OnClick_SellBtn,
             OnClick_EquipBtn, OnClick_LevelUpBtn, OnClick_LevelUpResetBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void Open(std::string_view screen);
  bool OnLockToggleSelect(int32_t nSelect, SelectEvent type);
  void OnNetGemLock(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  Shared<BadgeData> badge_;
};
