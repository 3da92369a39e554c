/*
 * Declares a confirmation popup for a cost and the small static entry through which other screens
 * open it. The entry passes everything on to the popup, which keeps the lines and the callback
 * until it is filled again.
 */
#pragma once
// UIItemReqListPopup: what something asks for, beside what the account has, and whether the player wants it.
// Who asks checks and pays.
//
//   ItemReqListPopup::ShowItemReqListPopup(1618, 1619, *cost, {this, &UIArmoryPopup::OnMsg_AddSlot});

#include "assets/tables/game_table.h"
#include "core/FComponent.h"
#include "core/UIText.h"
#include "core/widgets/FList.h"
#include "engine/ui/label.h"
#include "state/records/server.h"

class ItemReqListPopup {
 public:
  static void ShowItemReqListPopup(UIText title, UIText text, const GameTable::ItemReqList::Param& data,
                                   Callback<void()> okCallBack);
};

class UIItemReqListPopup : public FComponent {
  CLASS(UIItemReqListPopup, FComponent)

  Ref<Label> kTitleLabel, kDescLabel;
  Ref<FList> ItemListInstance;
  // The list is bound under the quoted name, which SCREEN_LAYOUT uses for its row class as well.
  FIELDS(kTitleLabel, kDescLabel, (ItemListInstance, "_ItemListInstance"))

  void InitItemReqListPopup(const std::string& title, const std::string& text,
                            const GameTable::ItemReqList::Param& data, Callback<void()> okCallBack);

  void OnClick_YesBtn();
  // Declining closes without telling the caller, so nothing may depend on hearing a no.
  void OnClick_NoBtn() { OnClickClose(); }
  OPERATIONS(OnClick_YesBtn, OnClick_NoBtn)

  void onCreated() override;

 private:
  void UpdateCell(int32_t index, SceneObject* cell);
  // The list asks this for its length, and the choice between centred and left-aligned lines rests
  // on it.
  int32_t Count() { return static_cast<int32_t>(rewardDataList_.size()); }
  SharedList<RewardData> rewardDataList_;
  Callback<void()> CallBackOK_;
};
