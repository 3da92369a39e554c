#pragma once
// UIBadgeSelectPopup: puts a badge into one of a team's three places, or takes it out. It offers the one that
// is there and all that are in no team.

#include "core/FComponent.h"
#include "core/enums/items.h"
#include "core/widgets/FList.h"
#include "core/widgets/UIGaugeUnit.h"
#include "requests/Request.h"
#include "state/records/equipment.h"

class UIBadgeSelectPopup : public FComponent {
  CLASS(UIBadgeSelectPopup, FComponent)

  Ref<Label> kSelectSlotLabel;
  Ref<Picture> kBatchTex;  // the chosen badge
  Ref<Label> kBatchNameLabel, kSelectBadgeNameLabel;
  Ref<Label> kBadgeLevelLabel, kLevelupLabel;
  std::vector<Ref<UIGaugeUnit>> kBadgeOptGaugeUnitList;
  Ref<Label> kChangeBtnLabel;
  Ref<FList> BatchListInstance;
  FIELDS(kSelectSlotLabel, kBatchTex, kBatchNameLabel, kSelectBadgeNameLabel, kBadgeLevelLabel, kLevelupLabel,
         kBadgeOptGaugeUnitList, kChangeBtnLabel, (BatchListInstance, "_BatchListInstance"))

  const Shared<BadgeData>& SelectBadgeData() const { return pick_; }
  int64_t SelectBadgeUID() const { return pick_ ? pick_->BadgeUID : 0; }

  void OnClick_BadgeSlot(int64_t uid);
  void OnClick_ChangeBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ChangeBtn, OnClick_BackBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  void onCreated() override;
  void onShown() override;

 private:
  void ListBadges();
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(badges_.size()); }
  void OnNet_AckApplyPosBadge(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  int32_t place_ = 1;  // 1 to 3
  eContentsPosKind team_ = eContentsPosKind::ARENA;
  SharedList<BadgeData> badges_;
  Shared<BadgeData> placed_;  // the one that is there
  Shared<BadgeData> pick_;
};
