#pragma once
// UIWeeklyMissionPopup: the seven missions of the week. Each brings a reward when it is done, and those who
// have taken two, five and all seven of them get one more each time. Rewards come as mails.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "requests/Request.h"
#include "state/records/server.h"

class UIWeeklyMissionPopup : public FComponent {
  CLASS(UIWeeklyMissionPopup, FComponent)

  NESTED_ENUM(ReceiveType, int32_t, None = 0 /*too few missions*/, Recive = 1, Get = 2 /*taken*/)

  struct MissionCountReward {
    Ref<Button> m_btn;
    Ref<SceneObject> m_goOn, m_goOff, m_goDis;  // can be taken, was taken, can't be yet
    Ref<Label> m_rewardCountOnLabel, m_rewardCountOffLabel, m_rewardCountDisLabel;
    FIELDS(m_btn, m_goOn, m_goOff, m_goDis, m_rewardCountOnLabel, m_rewardCountOffLabel,
           m_rewardCountDisLabel)
  };

  Ref<Label> kWeeklyMissionDescLabel;  // when the week ends
  std::vector<MissionCountReward> m_misstionCountRewards;
  Ref<Sprite> kgaugeSpr;  // rewards of missions that were taken
  Ref<Label> kcountLabel;
  Ref<SceneObject> kAllreciveDisSpr;  // nothing can be taken
  Ref<FList> MissionListInstance;
  FIELDS(kWeeklyMissionDescLabel, m_misstionCountRewards, kgaugeSpr, kcountLabel, kAllreciveDisSpr,
         (MissionListInstance, "_MissionListInstance"))

  void OnClick_ComplateReward(int32_t num);  // from 1
  void OnClick_ComplateAllreciveBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ComplateReward, OnClick_ComplateAllreciveBtn, OnClick_BackBtn)

  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onFrame() override;

 private:
  void SetWeeklyMissionProgress();
  void SetMissionCountReward();
  static void Show(const MissionCountReward& mark, const RewardData& reward, ReceiveType type);
  void UpdateMissionListSlot(int32_t index, SceneObject* row);

  void ReciveWeekQuestReward(int32_t reward);
  void Take(const std::vector<int32_t>& rewards);
  void OnRefreshPopup(int32_t result, std::shared_ptr<PktMsgType> msg);

  SharedList<RewardData> rewards_;  // of the week, by their numbers
  std::vector<int32_t> waiting_;    // numbers of those that can be taken
};
