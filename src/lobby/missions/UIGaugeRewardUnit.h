#pragma once
// UIGaugeRewardUnit: a reward at its place on a gauge, with the amount that it waits for. Once that is
// reached, a touch takes it; before and after, a touch tells about it.

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIGaugeRewardUnit : public FUnit {
  CLASS(UIGaugeRewardUnit, FUnit)

  using OnRewardByteCallBack = Callback<void(const GameTable::Random::Param* reward, uint8_t bit)>;

  Ref<Sprite> IconSpr;       // of goods
  Ref<Picture> IconTexture;  // of an item
  Ref<Sprite> CheckSpr;      // it was taken
  Ref<Label> IconTextLabel;  // how much it is
  Ref<Label> RewardTextLabel;
  Ref<Sprite> BGSpr, EffectSpr;  // it can be taken
  FIELDS(IconSpr, IconTexture, CheckSpr, IconTextLabel, RewardTextLabel, BGSpr, EffectSpr)

  // Its bit in `bitflag` says whether it was taken. Drops the callback.
  void SetData(const GameTable::Random::Param& reward, uint32_t bitflag, uint8_t choicebit, bool isReached);
  void SetCallBack(OnRewardByteCallBack callback) { callBack_ = std::move(callback); }
  bool CanBeTaken() const { return isReached_ && !isTaken_; }

  void OnClick();
  OPERATIONS(OnClick)

 private:
  void SetIcon();

  const GameTable::Random::Param* reward_ = nullptr;
  uint8_t choiceBit_ = 0;
  bool isReached_ = false, isTaken_ = false;
  OnRewardByteCallBack callBack_;
};
