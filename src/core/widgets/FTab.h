#pragma once
// FTab: a bar of buttons of which one is selected. Each may have a page: a screen of the type Tab, which is
// shown with it.
//
// A button shows its state by the children that it has: "SelSpr" and "SelLabel" while it is selected, "Spr"
// and "Label" while it isn't, "LockSpr" while it is locked, "CheckSpr" for a check mark. With check marks,
// all buttons have one, or the first few.

#include <string>
#include <vector>

#include "core/FComponent.h"
#include "core/widgets/selection.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class FTab : public Component {
  CLASS(FTab, Component)

  std::vector<Ref<SceneObject>> kBtnList;
  std::vector<Ref<FComponent>> kTabList;    // the pages, in the order of the buttons; may be shorter
  std::vector<Ref<SceneObject>> kLockList;  // for the screen's own use
  int32_t kSelectTab = 0;
  bool disableOnStart = false;  // when shown, nothing is selected
  bool multiTab = false;        // every button goes on and off by itself
  FIELDS(kBtnList, kTabList, kLockList, kSelectTab, disableOnStart, multiTab)

  OnEventTabSelect EventCallBack;             // of the screen; without one every selection is fine
  Callback<void(int32_t index)> EventLocked;  // a locked button was touched

  void SetTab(int32_t select, SelectEvent type);
  void OnClickTab(int32_t select);
  void OnClickLocked(int32_t index) { EventLocked(index); }  // by a LockedTouch beside the button
  OPERATIONS(OnClickTab, OnClickLocked)

  // --- Look. Indexes that no button has do nothing.
  bool GetTabButtonSelectCheck(const SceneObject* button) const;
  bool GetTabButtonSelectCheck(int32_t index) const { return GetTabButtonSelectCheck(ButtonAt(index)); }
  void ActiveTabButton(int32_t index, bool active);
  void ActiveTabComponent(int32_t i, bool active);
  void DisableTab();  // deselects every one
  void DisableTab(int32_t index);
  void DisableTabAnotherIndex(int32_t selectIdx);
  void ShowCheck(int32_t index, bool show);
  void SetEnabled(int32_t index, bool b, bool showCheck);  // locks or unlocks it
  void SetTabLabel(int32_t index, const std::string& text);
  void SetTabLabelAlpha(int32_t index, float alpha);

  void onCreated() override;
  void onShown() override;

 private:
  SceneObject* ButtonAt(int32_t index) const;
  void Activate(int32_t index, bool active);
  std::vector<Ref<Sprite>> mListSprCheck;
};
