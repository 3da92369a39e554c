#pragma once
// The place to look at the game's screens and what they share: a panel with pages, a long list, texts in all
// languages, popups. All its templates are generated.

#include "core/FManager.h"
#include "core/widgets/FDropDown.h"
#include "core/widgets/FLabelTextShow.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "core/widgets/FTab.h"
#include "core/widgets/FToggle.h"

class ScreenGalleryManager : public FManager {
  CLASS(ScreenGalleryManager, FManager)
  void OnEscape() override;
};

class UIScreenGallery : public FComponent {
  CLASS(UIScreenGallery, FComponent)

  Ref<FTab> kTabs;
  FIELDS(kTabs)

  void OnClick_Popup();
  void OnClick_Boxes();
  void OnClick_Widgets();
  OPERATIONS(OnClick_Popup, OnClick_Boxes, OnClick_Widgets)

  void onShown() override;
};

// A row of the long list.
class UIGallerySlot : public FSlot {
  CLASS(UIGallerySlot, FSlot)

  Ref<Label> kNameLabel;
  FIELDS(kNameLabel)

  void Fill(int32_t index);
  void OnClick_Pick();
  OPERATIONS(OnClick_Pick)

 private:
  int32_t index_ = 0;
};

class UIGalleryListTab : public FComponent {
  CLASS(UIGalleryListTab, FComponent)

  Ref<FList> kItemList;
  Ref<Label> kPickedLabel;
  Ref<Label> kRowsLabel;  // how many rows there really are
  FIELDS(kItemList, kPickedLabel, kRowsLabel)

  void Pick(int32_t index);
  void OnClick_First();
  void OnClick_Middle();
  void OnClick_Last();
  OPERATIONS(OnClick_First, OnClick_Middle, OnClick_Last)

  void onCreated() override;
  void onShown() override;

 private:
  static constexpr int32_t kItems = 2000;
};

class UIGalleryTextTab : public FComponent {
  CLASS(UIGalleryTextTab, FComponent)

  Ref<FDropDown> kLanguage;
  Ref<FToggle> kTyping;
  Ref<Label> kGreetingLabel;
  Ref<FLabelTextShow> kStory;
  FIELDS(kLanguage, kTyping, kGreetingLabel, kStory)

  void OnChange_Language();
  void OnClick_Tell();
  OPERATIONS(OnChange_Language, OnClick_Tell)

  void Renewal(bool bChildren = false) override;
  void onCreated() override;
};

class UIGalleryPopup : public FComponent {
  CLASS(UIGalleryPopup, FComponent)

  Ref<Label> kTextLabel;
  FIELDS(kTextLabel)

  void Renewal(bool bChildren = false) override;
};
