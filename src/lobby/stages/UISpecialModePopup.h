/*
 * Declares the popup that offers the next special game, the popup that swaps it, and the row the
 * latter lists. A row only reports its index through OnSelect, while the change popup owns the
 * selection and redraws the rows from it. The two popups share no members: the swap reaches the
 * first one through the user data and a Renewal.
 */
#pragma once
// UISpecialModePopup: the game that the special mode has next. It is played with the main character.
// UISpecialModeChangePopup: another one in its place, for an item.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "lobby/inventory/rewards/UIRewardListSlot.h"
#include "requests/Request.h"

class UISpecialModePopup : public FComponent {
  CLASS(UISpecialModePopup, FComponent)

  Ref<Picture> kModeTex;
  Ref<Label> kModeNameLabel, kModeInfoLabel, kInfoLabel;
  Ref<UIRewardListSlot> kRewardListSlot;
  // Hidden when the stage costs no ticket.
  Ref<SceneObject> kTicketObj;
  Ref<Label> kTicketLabel;
  FIELDS(kModeTex, kModeNameLabel, kModeInfoLabel, kInfoLabel, kRewardListSlot, kTicketObj, kTicketLabel)

  void OnClick_StartBtn();
  void OnClick_ChangeBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_CancleBtn() { OnClickClose(); }
  OPERATIONS(OnClick_StartBtn, OnClick_ChangeBtn, OnClick_BackBtn, OnClick_CancleBtn)

  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  void OnStartSpecialMode(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  // Points into the stage table and isn't owned. It is null until the first Renewal and whenever
  // there is no next stage.
  const GameTable::Stage::Param* m_stageInfo = nullptr;
};

class UISpecialModeChangeListSlot : public FSlot {
  CLASS(UISpecialModeChangeListSlot, FSlot)

  Ref<Label> kNameLabel;
  Ref<Picture> kModeTex;
  Ref<SceneObject> kNowObj;  // comes next anyway
  Ref<SceneObject> kSelectObj;
  FIELDS(kNameLabel, kModeTex, kNowObj, kSelectObj)

  Callback<void(int32_t index)> OnSelect;
  void UpdateSlot(int32_t index, const GameTable::Stage::Param& stagedata, bool bselected);
  // OnSelect must have been set by then, which UpdateRow does before it fills the row.
  void OnClick_Slot() { OnSelect(m_index); }
  OPERATIONS(OnClick_Slot)

 private:
  // The place in the stage list, renewed with each UpdateSlot, so a row used for another stage
  // reports the right one.
  int32_t m_index = 0;
};

class UISpecialModeChangePopup : public FComponent {
  CLASS(UISpecialModeChangePopup, FComponent)

  Ref<FList> ModeListInstance;
  Ref<Label> kItemCountLabel;
  // The list is bound under a name with a leading underscore, the same one the screen layout uses
  // for its rows.
  FIELDS((ModeListInstance, "_ModeListInstance"), kItemCountLabel)

  void OnClick_Slot(int32_t idx);
  void OnClick_ChangeBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ChangeBtn, OnClick_BackBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  // Serves both as the list's item count and as the bound for each index into the stages.
  int32_t Count() { return static_cast<int32_t>(m_specialModeStageList.size()); }
  void UpdateRow(int32_t index, SceneObject* row);
  void UseItem();
  void OnAckUseItemStageSpecial(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  // Pointers to table rows, not copies, which the address comparisons with the next stage rely on.
  std::vector<const GameTable::Stage::Param*> m_specialModeStageList;
  // Only the second follows the player's clicks. While they are equal there is nothing to change.
  int32_t m_originSelectSlotIndex = 0, m_selectSlotIndex = 0;
};
