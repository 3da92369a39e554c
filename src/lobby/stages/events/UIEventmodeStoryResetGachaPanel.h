#pragma once
// UIEventmodeStoryResetGachaPanel: the boxes of a story event. A box holds a listed number of each reward,
// and every draw takes some out of it for the event's items. Once it is empty, or its rare reward has come,
// the player may go on to the next one.
//
// UIEventmodeStoryResetGachaPopup tells what is in each box.

#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "lobby/stages/events/EventRewardPanel.h"

// A reward, and how many of it there are.
class UIEventGachaRewardListSlot : public FSlot {
  CLASS(UIEventGachaRewardListSlot, FSlot)

  Ref<Label> kNameLabel;
  Ref<Label> kLeftLabel;
  Ref<SceneObject> kNormal, kRare;
  Ref<Sprite> kBGSpr, kIconSpr, kFrmGradeSpr, kGradeSpr, kTypeSpr, kInActiveSpr;
  Ref<Picture> kIconTex;
  Ref<Label> kCountLabel;  // of one such reward
  FIELDS(kNameLabel, (kLeftLabel, "kcountLabel"), kNormal, kRare, kBGSpr, kIconSpr, kFrmGradeSpr, kGradeSpr,
         kTypeSpr, kInActiveSpr, kIconTex, kCountLabel)

  using Row = GameTable::EventResetReward::Param;
  void UpdateSlot(const Row& row, int32_t left);

  void OnClick_ItemSlot();  // tells about it
  OPERATIONS(OnClick_ItemSlot)

 private:
  Shared<RewardData> reward_;
};

class UIEventmodeStoryResetGachaPanel : public EventRewardPanel {
  CLASS(UIEventmodeStoryResetGachaPanel, EventRewardPanel)

  Ref<Label> kcountLabel;  // number of the box
  Ref<Label> kboxLabel;    // rewards in it
  Ref<SceneObject> kDisResetBtn;
  Ref<FList> EventGachaRewardListInstance;
  Ref<Picture> kGoodUnitTex, kOnceGachaTex, kMultiGachaTex;
  Ref<Label> kGoodUnitLb, kOnceGachaLb, kMultiGachaLb;
  Ref<Label> kMultiGachaCnt;
  FIELDS(kcountLabel, kboxLabel, kDisResetBtn,
         (EventGachaRewardListInstance, "_EventGachaRewardListInstance"), kGoodUnitTex, kOnceGachaTex,
         kMultiGachaTex, kGoodUnitLb, kOnceGachaLb, kMultiGachaLb, kMultiGachaCnt)

  void OnEventGacha(int32_t num);
  void OnClick_OnceGachaBtn() { OnEventGacha(1); }
  void OnClick_MultiGachaBtn() { OnEventGacha(multicnt_); }
  void OnClick_resetBtn();
  void OnClick_listBtn();
  OPERATIONS(OnClick_OnceGachaBtn, OnClick_MultiGachaBtn, OnClick_resetBtn, OnClick_listBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 protected:
  void ShowRewards() override;

 private:
  using Row = UIEventGachaRewardListSlot::Row;
  void FindBox();
  void ShowBox();
  void SetMultiGachaBtn();
  void UpdateRow(int32_t index, SceneObject* cell);
  int32_t RowCount() { return static_cast<int32_t>(rows_.size()); }
  void RefuseReset() const;
  void EventRewardReset();
  void OnNetEventRewardReset(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  Shared<EventSetData> record_;
  std::vector<const Row*> rows_;  // of the box
  int32_t rewardnum_ = 0;         // that are left in it
  int32_t eventitemcnt_ = 0;      // that the player has
  int32_t multicnt_ = 2;
  bool canReset_ = false;
};

class UIEventmodeStoryResetGachaPopup : public FComponent {
  CLASS(UIEventmodeStoryResetGachaPopup, FComponent)

  Ref<Label> kTitleLabel;
  Ref<SceneObject> kLeftBtn, kRightBtn;
  Ref<FList> EventGachaRewardListInstance;
  Ref<Label> kDiscLabel;  // the last box comes again and again
  FIELDS(kTitleLabel, kLeftBtn, kRightBtn, (EventGachaRewardListInstance, "_EventGachaRewardListInstance"),
         kDiscLabel)

  void OnClick_LeftBtn() { ShowStep(curstep_ - 1); }
  void OnClick_RightBtn() { ShowStep(curstep_ + 1); }
  OPERATIONS(OnClick_LeftBtn, OnClick_RightBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  using Row = UIEventGachaRewardListSlot::Row;
  void ShowStep(int32_t step);
  void UpdateRow(int32_t index, SceneObject* cell);
  int32_t RowCount() { return static_cast<int32_t>(rows_.size()); }

  int32_t eventID_ = 0;
  int32_t curstep_ = 1, maxstep_ = 1;
  std::vector<const Row*> rows_;
};
