#pragma once
// UICardDispatchListSlot: a row of the quay: a place from which cards leave on missions, and how it stands
// with the one that it has.
//
// What it shows follows from the place, its record and the time. What the player agreed to, the panel does:
// by the time of an answer the row may show another place.

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/tween.h"
#include "lobby/facility/dispatch/UICardDispatchUnit.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "screens/UIGoodsUnit.h"

class UICardDispatchPanel;

class UICardDispatchListSlot : public FSlot {
  CLASS(UICardDispatchListSlot, FSlot)

  // The player hasn't opened it; a mission waits for cards; they are away; they are back.
  NESTED_ENUM(eState, int32_t, CLOSE = 1, OPEN = 2, DISPATCHING = 3, COMPLETE = 4)

  // --- Set by the template
  Ref<SceneObject> goLock;
  Ref<Label> lblLockLv;
  Ref<UIGoodsUnit> GoodsUnit;
  Ref<SceneObject> goRedTitleBG, goYellowTitleBG;  // the second when they are back
  Ref<Label> lblMissionName, lblTime;
  Ref<Sprite> sprDifficulty;
  Ref<SceneObject> goCondition;  // the best cards that it needs
  Ref<Label> lblDispatchCondition;
  std::vector<Ref<UICardDispatchUnit>> listCardDispatchUnit;
  Ref<UIItemListSlot> itemSlot;  // what they bring
  Ref<UIGaugeUnit> gaugeTime;
  Ref<SceneObject> goProgress;  // may have a clip
  Ref<SceneObject> goBoat;      // sails along the gauge; may be missing
  Ref<SceneObject> goCompleteEffect, goOpenEffect;
  Ref<Tween> twAlphaOpen;
  Ref<Button> btnOpen, btnMissionChange, btnAuto, btnConfirm, btnCancel, btnComplete;
  FIELDS(goLock, lblLockLv, GoodsUnit, goRedTitleBG, goYellowTitleBG, lblMissionName, lblTime, sprDifficulty,
         goCondition, lblDispatchCondition, listCardDispatchUnit, itemSlot, gaugeTime, goProgress, goBoat,
         goCompleteEffect, goOpenEffect, twAlphaOpen, btnOpen, btnMissionChange, btnAuto, btnConfirm,
         btnCancel, btnComplete)

  void UpdateSlot(int32_t index, const GameTable::CardDispatchSlot::Param& place);
  void SelfUpdate() { UpdateSlot(index_, *place_); }
  void ShowOpening();  // the place has just been opened
  eState State() const { return state_; }

  void OnClick_Open();
  void OnClick_Change();
  void OnClick_Auto();
  void OnClick_Confirm();
  void OnClick_Cancel();
  void OnClick_Complete();
  OPERATIONS(OnClick_Open, OnClick_Change, OnClick_Auto, OnClick_Confirm, OnClick_Cancel, OnClick_Complete)

  void onPhysicsStep() override;

 private:
  eState GetState() const;
  bool IsFull() const;  // a card for each position
  void ShowButtons();
  void ShowPrice();
  void ShowMission();
  void ShowTimeLeft(TimeSpan left);
  Routine CoOpenDirection();
  UICardDispatchPanel* Panel() const;
  void AskToPay(int32_t goods, int32_t price, int32_t question, void (UICardDispatchPanel::*agreed)(int32_t));

  int32_t index_ = 0;
  eState state_ = eState::CLOSE;
  const GameTable::CardDispatchSlot::Param* place_ = nullptr;
  Shared<Dispatch> dispatch_;  // once the place is open
};
