#pragma once
// How players choose the keys of a battle: a list with a row for each key, the popup that waits for the new
// one, and the two screens of their own. The options popup has such a list, too.

#include "core/FComponent.h"
#include "core/input/BaseCustomInput.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "core/widgets/FTab.h"
#include "engine/ui/label.h"

// One key of the list.
class UIKeySetupListSlot : public FSlot {
  CLASS(UIKeySetupListSlot, FSlot)

  using eKeyKind = BaseCustomInput::eKeyKind;

  Ref<Label> kOperationLabel;  // what it does
  Ref<Label> kKeyLabel;        // which it is
  FIELDS(kOperationLabel, kKeyLabel)

  static void FillList(FList* list);          // once, when the screen of the list is created
  static void SaveKeySettings(FList* shown);  // and shows what has changed

  void SetData(eKeyKind key) { eKeyKind_ = key; }
  void UpdateSlot();
  void OnClick_KeyBtn();
  OPERATIONS(OnClick_KeyBtn)

 private:
  void OnYes();
  eKeyKind eKeyKind_ = eKeyKind::None;
};

// Waits for a key or mouse button. All of them are its own until then, the back key too.
class UIKeyConfirmPopup : public FComponent {
  CLASS(UIKeyConfirmPopup, FComponent)

  using CallBack = Callback<void()>;
  using eKeyKind = BaseCustomInput::eKeyKind;
  NESTED_ENUM(eKeyMappinMode, int32_t, None = 0, Input = 1)

  Ref<Label> kTitleLabel, kTextLabel;
  Ref<Label> kKeyUnitTextLabel;     // the action and its key
  Ref<SceneObject> kKeyUnitObject;  // shown while it waits
  Ref<SceneObject> kConfirmObject;  // shown when another action has the key
  Ref<Label> kBeforeKeyLabel;       // that action
  Ref<Label> kAfterKeyLabel;        // the one that wants it
  Ref<Button> kYesBtn, kNoBtn;
  FIELDS(kTitleLabel, kTextLabel, kKeyUnitTextLabel, kKeyUnitObject, kConfirmObject, kBeforeKeyLabel,
         kAfterKeyLabel, kYesBtn, kNoBtn)

  void SetData(eKeyKind key, CallBack yescb);  // once it is shown; called after a change

  void OnClick_YesBtn();  // the two actions exchange their keys
  void OnClick_NoBtn() { OnClickClose(); }
  OPERATIONS(OnClick_YesBtn, OnClick_NoBtn)

  void InitComponent() override;
  void OnClickClose() override;
  void onShown() override;
  void onHidden() override;
  void onFrame() override;

 private:
  void SetMode(eKeyMappinMode mode);
  void OnKeyEvent(const KeyEvent& event);
  void AskToSwap();
  void Finish();

  CallBack CompleteCallBack;
  eKeyMappinMode eKeyMappinMode_ = eKeyMappinMode::None;
  eKeyKind eKeyKind_ = eKeyKind::None;
  int32_t InputkeyCode_ = 0;
};

// The list of keys as a screen.
class UIKeySetupPopup : public FComponent {
  CLASS(UIKeySetupPopup, FComponent)

  Ref<FList> KeySetupListInstance;
  FIELDS((KeySetupListInstance, "_KeySetupListInstance"))

  void Refresh() { UIKeySetupListSlot::SaveKeySettings(KeySetupListInstance); }
  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_InitSetBtn();
  OPERATIONS(OnClick_BackBtn, OnClick_InitSetBtn)

  void InitComponent() override;
  void onCreated() override;
  void onShown() override;
};

// What the buttons of a game pad do.
class UIGamePadPopup : public FComponent {
  CLASS(UIGamePadPopup, FComponent)

  Ref<FTab> kGamePadTab;
  Ref<SceneObject> kGame;        // in a battle
  Ref<SceneObject> kFigureRoom;  // in the room of figures
  FIELDS(kGamePadTab, kGame, kFigureRoom)

  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_BackBtn)

  void onCreated() override;
  void onShown() override;

 private:
  bool OnGamePadTabSelect(int32_t nSelect, SelectEvent type);
};
