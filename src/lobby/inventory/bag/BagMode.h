#pragma once
// BagMode: what a touch on a thing means while the player sells, locks or takes apart: it is chosen, or not
// any more. Each is a component of its bar in the inventory, which takes the place of the menu.

#include <cstdint>
#include <optional>
#include <vector>

#include "core/prelude.h"
#include "core/widgets/FList.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "lobby/inventory/ItemCellHost.h"
#include "requests/Request.h"
#include "screens/UIGoodsUnit.h"
#include "state/records/server.h"

class UIItemPanel;

class BagMode : public Component {
  CLASS(BagMode, Component)

  Ref<SceneObject> kEmpty, kSelete;  // while nothing is chosen, and then
  Ref<Label> kCountLabel;
  Ref<SceneObject> kAutoMatBtn;
  FIELDS(kEmpty, kSelete, kCountLabel, kAutoMatBtn)

  void Enter(UIItemPanel& panel);  // with nothing chosen
  void Leave();
  void Choose(int64_t uid);
  const std::vector<int64_t>& Chosen() const { return chosen_; }
  virtual ItemCellMarks MarksOf(int64_t uid) const;

  void OnClick_AutoMatBtn();  // those that nobody will miss
  void OnClick_Cancel();
  virtual void OnClick_OK() {}
  OPERATIONS(OnClick_AutoMatBtn, OnClick_Cancel, OnClick_OK)

 protected:
  virtual bool CanChoose(int64_t uid) const = 0;
  virtual void OnChosen(int64_t /*uid*/, bool /*isChosen*/) {}
  virtual void TellFull() const;
  virtual void ShowResult();
  Ref<UIItemPanel> panel_;
  std::vector<int64_t> chosen_;
};

// Things for gold; one stack of items, as much of it as the player wants.
class BagSale : public BagMode {
  CLASS(BagSale, BagMode)

  Ref<UIGoodsUnit> kGoldGoodsUnit, kSpGoodsUnit;
  Ref<SceneObject> kCountSlide;
  Ref<Slider> kSellSlider;
  Ref<Label> kSellSlideCountLabel;
  FIELDS(kGoldGoodsUnit, kSpGoodsUnit, kCountSlide, kSellSlider, kSellSlideCountLabel)

  int32_t SellCount() const { return sellcount_; }
  void OnClick_SellMinus() { SetCount(sellcount_ - 1); }
  void OnClick_SellPlus() { SetCount(sellcount_ + 1); }
  void OnClick_SellMax();
  void OnChange_SellSlide();
  void OnClick_OK() override;
  OPERATIONS(OnClick_SellMinus, OnClick_SellPlus, OnClick_SellMax, OnChange_SellSlide)

 protected:
  bool CanChoose(int64_t uid) const override;
  void OnChosen(int64_t uid, bool isChosen) override;
  void ShowResult() override;

 private:
  void SetCount(int32_t count);
  int32_t sellcount_ = 1;
};

// What is chosen shows the lock that it gets when the player agrees.
class BagLock : public BagMode {
  CLASS(BagLock, BagMode)
  void OnClick_OK() override;
  ItemCellMarks MarksOf(int64_t uid) const override { return {.isLocked = LockOf(uid)}; }

 protected:
  bool CanChoose(int64_t uid) const override { return LockOf(uid).has_value(); }
  void TellFull() const override {}

 private:
  std::optional<bool> LockOf(int64_t uid) const;  // none for what can't be locked
  void OnNetLock(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
};

// Shows all that could come of them.
class BagDecomposition : public BagMode {
  CLASS(BagDecomposition, BagMode)
  Ref<FList> kDecompoList;
  FIELDS(kDecompoList)

  void onCreated() override;
  void OnClick_OK() override;

 protected:
  bool CanChoose(int64_t uid) const override;
  void ShowResult() override;

 private:
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(parts_.size()); }
  SharedList<RewardData> parts_;
};
