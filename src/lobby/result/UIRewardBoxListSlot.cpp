/*
 * Shows a reward either open or still in its box. UpdateSlot sets the cell from the reward's bNew
 * flag, and Open later turns a boxed one over. The item and its bonus marks then appear at once,
 * while OpenBox plays the tweens and CloseBox hides the box after Opendelay.
 */
#include "lobby/result/UIRewardBoxListSlot.h"

REGISTER_CLASS(UIRewardBoxListSlot)
REGISTER_CLASS(UIRewardBoxOpen)

// --- The box

void UIRewardBoxOpen::onShown() {
  // A close still due from an earlier opening would hide the box that has just come back.
  cancelLater(&UIRewardBoxOpen::CloseBox);
  for (Tween* tween : {boxScale.get(), slotScale.get()})
    if (tween) tween->rewind();
}

void UIRewardBoxOpen::OpenBox() {
  for (Tween* tween : {boxScale.get(), slotScale.get()})
    if (tween) tween->restart();
  callLater(&UIRewardBoxOpen::CloseBox, Opendelay);
}

void UIRewardBoxOpen::CloseBox() { object()->setActive(false); }

// --- The cell

void UIRewardBoxListSlot::UpdateSlot(int32_t index, int32_t boxtype, const Shared<RewardData>& rewarddata) {
  reward_ = rewarddata;
  isOpen_ = rewarddata->bNew;
  if (kOpen) kOpen->object()->setActive(!isOpen_);
  setActive(kBoxSpr, !isOpen_);
  if (kBoxSpr) kBoxSpr->setSpriteName(boxtype != 0 ? "icon_box2" : "icon_box");
  ShowBonus();
  if (!kItemListSlot) return;
  kItemListSlot->ParentGO = ParentGO;
  kItemListSlot->UpdateSlot(UIItemListSlot::ePosType::Result, index, *rewarddata);
  kItemListSlot->SetActive(isOpen_);
  // An item shown without the opening tween needs its full size set here.
  if (isOpen_) kItemListSlot->object()->setScale({1, 1, 1});
}

void UIRewardBoxListSlot::ShowBonus() {
  setActive(kHeartSpr, isOpen_ && reward_->ChangeGrade);
  setActive(kMonthSpr, isOpen_ && reward_->MonthGrade);
  setActive(kFavorSpr, isOpen_ && reward_->FavorGrade);
}

void UIRewardBoxListSlot::Open() {
  isOpen_ = true;
  ShowBonus();
  if (kItemListSlot) kItemListSlot->SetActive(true);
  if (kOpen) kOpen->OpenBox();
}
