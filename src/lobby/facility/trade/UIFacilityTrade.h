#pragma once
// UIFacilityTrade: the half of the facility screen that trades cards or weapons for others. UIFacilityPanel
// shows it for the trading post, and tells it when to begin anew and what time it is.
//
// A trade brings its things at once; what takes time is until the post is open again.

#include "core/widgets/FSlot.h"
#include "core/widgets/FToggle.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/label.h"
#include "lobby/facility/FacilityJob.h"
#include "lobby/facility/trade/TradeMaterials.h"
#include "rules/facility_trades.h"
#include "state/records/server.h"

class UIFacilityTrade : public FUnit {
  CLASS(UIFacilityTrade, FUnit)

  // --- What is given away
  Ref<Label> kTradeTypeLabel;  // cards or weapons
  Ref<TradeMaterials> kTradeItemMaterialObj;
  Ref<Label> kTradePercentLabel;
  Ref<FToggle> kFunctionSelectToggle;  // its second one is shown with an add-on
  Ref<Label> kFunctionLabel;

  // --- When the post is open
  Ref<Label> kTradeTimeTitleLabel, kTradeTimeDescLabel;
  Ref<UIGaugeUnit> kTradeTimeGauge;
  Ref<SceneObject> kTradeReadyObj;     // to trade
  Ref<SceneObject> kTradeCompleteObj;  // or else to open it
  Ref<Label> kTradeTimeResetLabel;
  FIELDS(kTradeTypeLabel, kTradeItemMaterialObj, kTradePercentLabel, kFunctionSelectToggle, kFunctionLabel,
         kTradeTimeTitleLabel, kTradeTimeDescLabel, kTradeTimeGauge, kTradeReadyObj, kTradeCompleteObj,
         kTradeTimeResetLabel)

  // --- For the panel
  void InitComponent(const Shared<FacilityData>& facility);  // it was opened: nothing is chosen yet
  void Renewal();                                            // everything, for a facility that is built
  void ShowTime();                                           // in each step
  bool IsTrading() const { return isTrading_; }              // the scales still move, and nobody leaves

  // --- The choice of add-ons
  eFacilityTradeType TradeType() const { return type_; }
  const economy::TradeAddOn* AddOn() const;
  void SetAddOnItem(const economy::TradeAddOn* param);  // null for none

  void OnClick_TradeTypeChange();
  void OnClick_TradeGuide();
  void OnClick_TradeStart();
  void OnClick_SpeedUpBtn() { Job().SpeedUp(); }  // opens the post
  OPERATIONS(OnClick_TradeTypeChange, OnClick_TradeGuide, OnClick_TradeStart, OnClick_SpeedUpBtn)

  void onCreated() override;
  void onHidden() override;

 private:
  FacilityJob Job() const { return FacilityJob(facility_); }
  bool OnEventTabSelect(int32_t nSelect, SelectEvent type);
  void OnClick_TradeMaterial(int32_t place);

  void OnNet_AckFacilityOperation_Trade(int32_t result, std::shared_ptr<PktMsgType> answer);
  Routine MoveScales();
  void ShowRewards();
  void GreetCards();

  Shared<FacilityData> facility_;
  eFacilityTradeType type_ = eFacilityTradeType::CARD;
  int32_t addOn_ = 0;  // its row, 0 for none
  bool isTrading_ = false;
  SharedList<RewardData> rewards_;
  SharedList<CardBookData> cardsBefore_;
};
