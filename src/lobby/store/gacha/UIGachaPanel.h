#pragma once
// UIGachaPanel: the pier where people let their wishes go. Its tabs tell what can be wished for now, and each
// has one of four pages: buttons for one wish or many, tickets, a shop for wish points, and gachas that take
// turns.
//
// Every wish is a purchase of one offer (gacha_offers.h): gacha_pull.cpp follows it from the button to the
// scene that shows what came back. The pages are filled in UIGachaPanel.cpp and gacha_rotation.cpp.

#include "core/FComponent.h"
#include "core/widgets/UIGaugeUnit.h"
#include "core/widgets/page_dots.h"
#include "lobby/store/gacha/UIGachaBtnUnit.h"
#include "lobby/store/gacha/UIGachaGuerrilaRewardSlot.h"

struct GaugeReward {  // the rewards of a gauge, for one number of them
  Ref<SceneObject> RewardObj, FrameType1Obj, FrameType2Obj;
  std::vector<Ref<UIGachaGuerrilaRewardSlot>> Slots;
  FIELDS(RewardObj, FrameType1Obj, FrameType2Obj, Slots)
};

class UIGachaPanel : public FComponent {
  CLASS(UIGachaPanel, FComponent)

  Ref<FList> BannerListInstance;  // the tabs
  Ref<SceneObject> TexLoadingObj;
  Ref<SceneObject> BtnPercentage;

  // --- One wish or many
  Ref<SceneObject> kBasciGacha;
  Ref<Picture> kBasicTex;  // of the server, or
  Ref<Sprite> kBasicSpr;   // of the table
  Ref<SceneObject> kDate;
  Ref<Label> kDateLabel;
  Ref<Sprite> kDateSpr;
  Ref<Picture> kGachaTitleTex;
  Ref<Label> kGachaTitleLabel;
  Ref<SceneObject> kGachaDescriptionObj;
  Ref<Label> kGachaDescriptionLabel;
  Ref<Sprite> kGachaFrameType1Spr, kGachaFrameType2Spr;  // the second one of what won't come again
  Ref<Sprite> kLimitedSpr, kRepeatSpr;
  std::vector<Ref<UIGachaBtnUnit>> kGachaBtnUnitList;
  std::vector<Ref<SceneObject>> kTicketTypeOffObjs;
  // --- and what many of them bring
  Ref<SceneObject> kGachaGaugeObj;
  Ref<UIGaugeUnit> kGachaGauge;
  std::vector<GaugeReward> kGuerrillaRewardList;

  // --- Tickets
  Ref<SceneObject> kTicket;
  Ref<FList> TicketGachaListInstance;

  // --- What wish points buy
  Ref<SceneObject> kDesireShopObj;
  Ref<Sprite> kDesireBGSpr;
  Ref<UIGaugeUnit> kDesireGaugeUnit;
  Ref<SceneObject> kDesireGaugeMaxEff;
  Ref<FList> DesireShopListInstance;

  // --- Gachas that take turns
  Ref<SceneObject> kRotationGachaObj, kRotationGachaBottomObj, kRotationGachaPercentObj;
  Ref<FList> RotationGachaList;
  Ref<Sprite> kRotationGachaSlotCircle;         // copied for each of them
  Ref<SceneObject> kRotationGachaResetTimeObj;  // until it opens
  Ref<Label> kRotationRemainTime;
  Ref<SceneObject> kRotationBuyGachaResetTimeObj;  // until it closes
  Ref<Label> kRotationBuyRemainTime;
  std::vector<Ref<UIGachaBtnUnit>> kRotationGachaBtnUnitList;

  FIELDS((BannerListInstance, "_BannerListInstance"), TexLoadingObj, BtnPercentage, kBasciGacha, kBasicTex,
         kBasicSpr, kDate, kDateLabel, kDateSpr, kGachaTitleTex, kGachaTitleLabel, kGachaDescriptionObj,
         kGachaDescriptionLabel, kGachaFrameType1Spr, kGachaFrameType2Spr, kLimitedSpr, kRepeatSpr,
         kGachaBtnUnitList, kTicketTypeOffObjs, kGachaGaugeObj, kGachaGauge, kGuerrillaRewardList, kTicket,
         (TicketGachaListInstance, "_TicketGachaListInstance"), kDesireShopObj, kDesireBGSpr,
         kDesireGaugeUnit, kDesireGaugeMaxEff, (DesireShopListInstance, "_DesireShopListInstance"),
         kRotationGachaObj, kRotationGachaBottomObj, kRotationGachaPercentObj,
         (RotationGachaList, "_RotationGachaList"), kRotationGachaSlotCircle, kRotationGachaResetTimeObj,
         kRotationRemainTime, kRotationBuyGachaResetTimeObj, kRotationBuyRemainTime,
         kRotationGachaBtnUnitList)

  // --- Tabs
  int32_t SeleteTab() const { return selectTab_; }
  void SetSeleteTab(int32_t tab);
  void OnClick_PercentageBtn();

  // --- Wishes
  void OnClick_GachaBtnUnit(int32_t index);
  void OnClick_GachaBtnUnit_00() { OnClick_GachaBtnUnit(0); }
  void OnClick_GachaBtnUnit_01() { OnClick_GachaBtnUnit(1); }
  void SendStoreDisplayID(int32_t displayid);  // asks, pays and shows what came of it
  void ReGacha();                              // the same once more
  bool CanReGacha();

  // --- Gachas that take turns
  void OnClick_RotationLeftArrowBtn() { ViewRotation(curRotationGachaID_ - 1); }
  void OnClick_RotationRightArrowBtn() { ViewRotation(curRotationGachaID_ + 1); }
  void OnClick_Purchase_RotationGachaTime();  // opens one before its turn
  OPERATIONS(OnClick_PercentageBtn, OnClick_GachaBtnUnit_00, OnClick_GachaBtnUnit_01,
             OnClick_RotationLeftArrowBtn, OnClick_RotationRightArrowBtn, OnClick_Purchase_RotationGachaTime)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onPhysicsStep() override;

 private:
  const GachaTabParam* Tab() const;
  bool IsOnRotationPage() const;

  void UpdateBannerListSlot(int32_t index, SceneObject* slot);
  int32_t GetBannerElementCount() { return static_cast<int32_t>(gachatablist_.size()); }
  void UpdateTicketGachaListSlot(int32_t index, SceneObject* slot);
  int32_t GetTicketGachaElementCount() { return static_cast<int32_t>(ticketgachalist_.size() / 2); }
  void UpdateDesireShopListSlot(int32_t index, SceneObject* slot);
  int32_t GetDesireShopElementCount() { return static_cast<int32_t>(desireshoplist_.size()); }

  void ShowBasicPage(const GachaTabParam& tab);
  void ShowTitle(const GachaTabParam& tab);
  void ShowBackground(const GachaTabParam& tab);
  void ShowButtons(const GachaTabParam& tab);
  void SetGachaGuerrillaMission(const GachaTabParam& tab);
  void ShowDesirePage(const GachaTabParam& tab);

  void OnMsg_Purchase();
  void OnNetPurchase(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  void ShowRotationPage(const GachaTabParam& tab, bool bChildren);
  void UpdateRotationGachaListSlot(int32_t index, SceneObject* slot);
  int32_t GetRotationGachaElementCount();
  void ShowRotationDots();
  void ViewRotation(int32_t id);
  void OnPressMoving_RotationGacha();
  void OnDragFinished_RotationGacha() { Renewal(); }
  void AskToOpenRotation(TimeSpan left);
  void OnCallBack_BuyPopup_PurchaseRotationGachaTime();
  void OnNetPurchase_RotationGachaTime(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  GachaTabs gachatablist_;
  int32_t selectTab_ = 0;
  std::vector<GachaOffer> ticketgachalist_;  // two a ticket
  std::vector<const GachaOffer::Store*> desireshoplist_;

  int32_t sendstoreid_ = -1;  // of the last wish; -1 after the panel was shown anew
  bool bsendfree_ = false;
  Ref<UIGachaBtnUnit> curClickedGachaBtn_;

  int32_t curRotationGachaID_ = 1;
  PageDots rotationDots_;
  struct Countdown {
    DateTime end;  // none: it stands still
    Ref<Label> label;
    int32_t text = 0;
  } countdown_;
};
