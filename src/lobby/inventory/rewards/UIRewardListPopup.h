#pragma once
// What the player has just got: several things in UIRewardListPopup, a single one in UIRewardSpecialPopup.
//
//   MessageRewardListPopup::RewardListMessage(1262, 1263, account.RewardList, {this, &UIX::OnRewardsSeen});

#include "core/FComponent.h"
#include "core/UIText.h"
#include "core/widgets/FList.h"
#include "lobby/inventory/rewards/UIRewardListSlot.h"

class MessageRewardListPopup {
 public:
  // `callback` is called when the player closes it, and may show the next rewards.
  static void RewardListMessage(UIText title, UIText text, SharedList<RewardData> rewards,
                                Callback<void()> callback = {});
};

class MessageRewardSpecialPopup {
 public:
  static void RewardSpecialMessage(UIText title, UIText text, const Shared<RewardData>& reward);
};

class UIRewardListPopup : public FComponent {
  CLASS(UIRewardListPopup, FComponent)

  Ref<Label> kTitleLabel, kTextLabel;
  Ref<FList> RewardListInstance;
  FIELDS(kTitleLabel, kTextLabel, (RewardListInstance, "_RewardListInstance"))

  // Rewards that come while others are still shown are added to them.
  void InitPopup(const std::string& title, const std::string& text, const SharedList<RewardData>& rewards,
                 Callback<void()> callback);

  void OnClickClose() override;
  void onCreated() override;

 private:
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(rewardList_.size()); }
  SharedList<RewardData> rewardList_;
  std::vector<Callback<void()>> callbacks_;
};

class UIRewardSpecialPopup : public FComponent {
  CLASS(UIRewardSpecialPopup, FComponent)

  Ref<Label> kTitleLabel, kTextLabel;
  Ref<UIRewardListSlot> kRewardListSlot;
  FIELDS(kTitleLabel, kTextLabel, kRewardListSlot)

  void InitPopup(const std::string& title, const std::string& text, const Shared<RewardData>& reward);
  void OnClickClose() override;
};
