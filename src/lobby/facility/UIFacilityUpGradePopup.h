#pragma once
// UIFacilityUpGradePopup: what it takes to build a facility or to improve it, and what that brings. When it
// is done, all screens make way for the room, which shows it and brings them back.

#include "core/FComponent.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "screens/UIGoodsUnit.h"
#include "state/records/places.h"

class UIFacilityUpGradePopup : public FComponent {
  CLASS(UIFacilityUpGradePopup, FComponent)

  struct FacilityUpgradeInfo {  // something that changes: now, and after it
    Ref<SceneObject> bgSprObj;
    Ref<Label> textLabel, nowLabel, nextLabel;
    FIELDS(bgSprObj, textLabel, nowLabel, nextLabel)
  };
  Ref<Label> kNameLabel, kLevelLabel;
  std::vector<FacilityUpgradeInfo> kInfoList;  // the level; what its work brings
  Ref<UIGoodsUnit> kGoodsUnit;
  std::vector<Ref<UIItemListSlot>> kMatList;
  FIELDS(kNameLabel, kLevelLabel, kInfoList, kGoodsUnit, kMatList)

  int32_t FacilityId = 0;  // set by who opens it; all of its room improve together

  void OnClick_SeleteBtn();
  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_SeleteBtn, OnClick_CloseBtn)

  void OnClickClose() override;
  void Renewal(bool bChildren = false) override;

 private:
  Shared<FacilityData> Facility() const;  // the one that heads the room
  static const GameTable::ItemReqList::Param* Cost(const FacilityData& facility);
  void ShowChange(size_t row, int32_t text, int32_t now, int32_t next, bool isShown);
  void OnNetFacilityLevelUp(int32_t result, std::shared_ptr<PktMsgType> msg);

  bool _bmat = false;  // the account has the materials
};
