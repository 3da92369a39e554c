#pragma once
// UIMailBoxPopup: the mails of the account. Each brings one product, which goes into the account when the
// player takes it; the box shows those that the account has, in its order.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "lobby/inventory/rewards/UIRewardListSlot.h"
#include "requests/Request.h"
#include "state/records/equipment.h"
#include "state/records/server.h"

class UIMailBoxPopup : public FComponent {
  CLASS(UIMailBoxPopup, FComponent)

  Ref<FList> MailListInstance;
  Ref<Label> kDescLabel;  // how many there are, and how many can be
  Ref<Label> kNoneLabel;
  Ref<Button> kAllConfirmBtn;  // only while there is something to take
  FIELDS((MailListInstance, "_MailListInstance"), kDescLabel, kNoneLabel, kAllConfirmBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  bool IsBackButton() override { return !rewardVisible_ && !request_.IsPending(); }
  void onCreated() override;
  void onShown() override;

  void ReciveMailStart(uint64_t mailUID);
  void OnClick_AllConfirmBtn();
  OPERATIONS(OnClick_AllConfirmBtn)

 private:
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count();
  void Take(const std::vector<uint64_t>& mails);
  void OnNetMailTakeProductList(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnMessageRewardCallBack();

  Request request_;
  bool tutorial_ = false, rewardVisible_ = false;
  SharedList<CardBookData> precardbooklist_;  // as it was before: new cards greet the player
};

class UIMailListSlot : public FSlot {
  CLASS(UIMailListSlot, FSlot)

  Ref<UIRewardListSlot> kRewardListSlot;
  Ref<Label> kItemNameLabel, ktextLabel, kTimeLabel;
  FIELDS(kRewardListSlot, kItemNameLabel, ktextLabel, kTimeLabel)

  void UpdateSlot(const MailData& mailData);
  void OnClick_ConfirmBtn();
  OPERATIONS(OnClick_ConfirmBtn)

 private:
  uint64_t mailUID_ = 0;
};
