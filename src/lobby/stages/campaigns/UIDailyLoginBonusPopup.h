#pragma once
// UIDailyLoginBonusPopup: what today's login brings, as a new stamp on a board: that of the days in a row,
// one of a login mission, or the thirty days of a login event. The server has given the reward already.
//
// The first touch shows at once what the stamp's fall takes its time for, the next one closes.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/inventory/rewards/UIRewardListSlot.h"

// Opens it after a login, when there is something to show.
class DailyLoginBonusPopup {
 public:
  static void Connect();  // lets the lobby's start open it
};

class UIDailyLoginBonusPopup : public FComponent {
  CLASS(UIDailyLoginBonusPopup, FComponent)

  Ref<Picture> kloginbonusTex;
  Ref<Label> kloginbonusLabel;  // names today's reward
  Ref<SceneObject> kEFF;        // around today's cell
  // Each has a UIRewardListSlot for every day, the first day first. The smallest board comes first.
  std::vector<Ref<SceneObject>> kBoards;
  Ref<SceneObject> kDate;  // until when a mission runs
  Ref<Label> kDateLabel;
  Ref<SceneObject> ThirtyDaysItemObj;
  Ref<FList> ThirtyDaysItemSlotList;
  FIELDS(kloginbonusTex, kloginbonusLabel, kEFF, kBoards, kDate, kDateLabel,
         (ThirtyDaysItemObj, "_30DaysItemObj"), (ThirtyDaysItemSlotList, "_30DaysItemSlotList"))

  // --- Each shows it, unless there is nothing to show.
  void InitDailyLoginPopup();
  void InitGuerrillaLoginPopup(int32_t groupId);
  void InitLoginEventPopup(int32_t loginEventInfoIndex);  // in UserData.ListLoginEventInfo

  void OnClick_BGBtn();
  OPERATIONS(OnClick_BGBtn)

  void onCreated() override;
  void onFrame() override;

  bool IsClickClose() const { return isClickClose_; }  // the next touch closes

 private:
  static constexpr int32_t kMostDays = 30;

  void Begin(SharedList<RewardData> rewards, int32_t today, const Shared<RewardData>& todaysReward);
  void ShowBoard(size_t days);
  void ShowPicture(const std::string& name);
  Routine StartDirection();
  void StampToday();

  int32_t Count() { return std::min(static_cast<int32_t>(rewards_.size()), kMostDays); }
  void Update30DaysItemSlotList(int32_t index, SceneObject* cell);

  SharedList<RewardData> rewards_;  // of the days, in their order
  uint64_t stamps_ = 0;             // days that were rewarded, a bit each
  int32_t today_ = 0;               // from 1
  Ref<UIRewardListSlot> todaysCell_;
  bool isStamped_ = false;  // today, too
  bool isClickClose_ = false;
};
