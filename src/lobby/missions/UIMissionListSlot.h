#pragma once
// UIMissionListSlot: a mission in a list: how far it is, then a button that takes its reward, then a mark
// that it was taken. The screen says which reward the button is for.

#include "lobby/inventory/rewards/UIRewardListSlot.h"

class UIMissionListSlot : public FSlot {
  CLASS(UIMissionListSlot, FSlot)

  struct Mission {
    std::string title;
    Shared<RewardData> reward;
    int32_t left = 0, count = 0;  // to do
    bool isTaken = false;
    bool isComing = false;  // its day hasn't begun
  };

  Ref<UIRewardListSlot> kRewardListSlot;
  Ref<Label> kTitleLabel, kDescLabel;  // the mission's and its reward's
  Ref<SceneObject> kReciveBtn;
  Ref<Label> kcountLabel;
  Ref<SceneObject> m_goComplate;
  FIELDS(kRewardListSlot, kTitleLabel, kDescLabel, kReciveBtn, kcountLabel, m_goComplate)

  Callback<void(int32_t reward)> OnReceive;
  void UpdateSlot(int32_t reward, const Mission& mission);

  void OnClick_ReciveBtn();
  OPERATIONS(OnClick_ReciveBtn)

 private:
  int32_t reward_ = 0;
};
