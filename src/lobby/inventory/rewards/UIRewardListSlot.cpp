/*
 * Draws one reward into a cell and decides what a touch on it does. Both UpdateSlot overloads go
 * through Fill, which keeps the reward for OnClick_Slot as well as drawing it. They differ in what
 * surrounds the icon: the plain one hides the day and its stamps, the calendar one sets them from
 * the attendance.
 */
#include "lobby/inventory/rewards/UIRewardListSlot.h"

#include "core/FLocalizeString.h"
#include "lobby/shell/reward_popups.h"
#include "lobby/shell/reward_slots.h"

REGISTER_CLASS(UIRewardListSlot)

void UIRewardListSlot::Fill(const Shared<RewardData>& reward) {
  // Kept even when it is null, so a touch after an empty fill can't open the details of the reward
  // before it.
  rewarddata_ = reward;
  if (!reward) return;
  GameSupport::UpdateSlotByRewardData(*reward, {.kFrmGradeSpr = kFrmGradeSpr,
                                                .kGradeSpr = kGradeSpr,
                                                .kTypeSpr = kTypeSpr,
                                                .kBGSpr = kBGSpr,
                                                .kCountLabel = kCountLabel,
                                                .kIconTex = kIconTex,
                                                .kGoodsUnit = kGoodsUnit});
}

void UIRewardListSlot::UpdateSlot(const Shared<RewardData>& rewardData, bool bshowpopup, bool binactive) {
  setActive(LbDay, false);
  setActive(SprAttendance, false);
  setActive(SprAbsence, false);
  showpopup_ = bshowpopup;
  Fill(rewardData);
  IsInActive(binactive);
}

void UIRewardListSlot::UpdateSlot(int32_t index, const Shared<RewardData>& data, eDay attendance,
                                  bool isStampedSoon) {
  showpopup_ = true;
  Fill(data);
  // An attended day whose stamp is due soon starts without it; ShowAttendance can bring it in
  // later.
  setActive(SprAttendance, attendance == eDay::Attended && !isStampedSoon);
  setActive(SprAbsence, attendance == eDay::Missed);
  setActive(LbDay, true);
  // The index counts from zero and the days from one, with two digits: index 0 reads "01", index
  // 11 reads "12".
  FLocalizeString::SetLabel(LbDay, fillIn("{0:D2}", index + 1));
}

void UIRewardListSlot::IsInActive(bool binactive) { setActive(kInactiveSpr, binactive); }

void UIRewardListSlot::ShowAttendance(bool show) {
  if (show && SprAttendance) SprAttendance->makeNaturalSize();
  setActive(SprAttendance, show);
}

bool UIRewardListSlot::IsVisible() const {
  const auto* widget = get<Widget>();
  return widget && widget->isVisible();
}

// The components of ParentGO are asked first, and the first host that answers true ends the touch.
// Otherwise the details open, unless the cell was filled without leave for it, holds no reward, or
// holds one of type GOODS.
void UIRewardListSlot::OnClick_Slot() {
  if (ParentGO)
    for (const auto& component : ParentGO->components())
      if (auto* host = dynamic_cast<RewardCellHost*>(component.get()); host && host->OnClick_Reward(*this))
        return;
  if (!showpopup_ || !rewarddata_ || rewarddata_->Type == toNumber(eREWARDTYPE::GOODS)) return;
  GameSupport::OpenRewardTableDataInfoPopup(*rewarddata_);
}
