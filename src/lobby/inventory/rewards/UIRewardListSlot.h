#pragma once
// UIRewardListSlot: the cell of something that the player gets or has got. In the calendar of logins it also
// carries the day and its stamp.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "screens/UIGoodsUnit.h"
#include "state/records/server.h"

class UIRewardListSlot;

// Takes the touches of its cells, when it wants them: a component of the object that a cell's ParentGO names.
class RewardCellHost {
 public:
  virtual ~RewardCellHost() = default;
  virtual bool OnClick_Reward(UIRewardListSlot& cell) = 0;  // whether it was for it
};

class UIRewardListSlot : public FSlot {
  CLASS(UIRewardListSlot, FSlot)

  NESTED_ENUM(eDay, int32_t, Missed = 0, Attended = 1, Coming = 2)

  Ref<Sprite> kBGSpr;
  Ref<Picture> kIconTex;
  Ref<Sprite> kFrmGradeSpr, kSelSpr, kGradeSpr;
  Ref<Label> kCountLabel;
  Ref<UIGoodsUnit> kGoodsUnit;
  Ref<Sprite> kInactiveSpr, kTypeSpr;
  Ref<Label> LbDay;
  Ref<Sprite> SprAttendance, SprAbsence;
  FIELDS(kBGSpr, kIconTex, kFrmGradeSpr, kSelSpr, kGradeSpr, kCountLabel, kGoodsUnit, kInactiveSpr, kTypeSpr,
         LbDay, SprAttendance, SprAbsence)

  // A touch tells about the reward only if it may.
  void UpdateSlot(const Shared<RewardData>& rewardData, bool bshowpopup, bool binactive);
  void UpdateSlot(int32_t index, const Shared<RewardData>& data, eDay attendance, bool isStampedSoon);
  void IsInActive(bool binactive);
  void ShowAttendance(bool show);
  bool IsVisible() const;
  const Shared<RewardData>& rewarddata() const { return rewarddata_; }
  bool showpopup() const { return showpopup_; }

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  void Fill(const Shared<RewardData>& reward);
  Shared<RewardData> rewarddata_;
  bool showpopup_ = false;
};
