#pragma once
// CardTeamToolTipPopup::Show tells about a card team beside the button that names it, until the next touch.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "lobby/inventory/UIItemListSlot.h"

class CardTeamToolTipPopup {
 public:
  // The side of the tooltip that the button is on; without one it stands above the button.
  NESTED_ENUM(eCardToolTipDir, int32_t, LEFT = 0, RIGHT = 1, NONE = 2)

  static void Show(int32_t cardFormationTID, SceneObject* target, eCardToolTipDir dir);  // in the lobby alone
};

class UICardTeamTooltipPopup : public FComponent {
  CLASS(UICardTeamTooltipPopup, FComponent)

  Ref<UIItemListSlot> kCardTeamSlot00, kCardTeamSlot01, kCardTeamSlot02;
  Ref<Label> kCardTeamNameLabel, kValueLabel;
  Ref<SceneObject> kRootObj;  // has a widget as large as the tooltip
  Ref<SceneObject> kArrow_L, kArrow_R;
  FIELDS(kCardTeamSlot00, kCardTeamSlot01, kCardTeamSlot02, kCardTeamNameLabel, kValueLabel, kRootObj,
         kArrow_L, kArrow_R)

  void InitCardTeamToolTip(int32_t cardFormationTID, SceneObject* target,
                           CardTeamToolTipPopup::eCardToolTipDir dir);
  void OnClick() { OnClickClose(); }
  OPERATIONS(OnClick)

 private:
  void PutBeside(SceneObject& target, CardTeamToolTipPopup::eCardToolTipDir dir);
};
