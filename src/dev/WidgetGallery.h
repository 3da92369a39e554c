/*
 * Declares a screen that pairs each input with a label showing its value. The handlers are named
 * in OPERATIONS and read the widgets themselves, so most need no argument and can also be called
 * just to refresh a text.
 */
#pragma once
// The place to look at every widget.

#include "core/prelude.h"
#include "engine/ui/button.h"
#include "engine/ui/grid.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui_screen.h"

class UIWidgetGallery : public UIScreen {
  CLASS(UIWidgetGallery, UIScreen)

  Ref<ScrollView> kList;
  // Its parent must hold a Grid, and its children Icon, Name and Number are looked up by name.
  Ref<SceneObject> kRow;  // copied for every row
  Ref<Label> kPicked;

  Ref<TextInput> kName;
  Ref<Label> kGreeting;
  Ref<Toggle> kMusic;
  Ref<Label> kMusicState;
  // From 0 to 1, shown as a percentage.
  Ref<Slider> kVolume;
  Ref<Label> kVolumeValue;
  Ref<ProgressBar> kProgress;
  Ref<Label> kCount;
  FIELDS(kList, kRow, kPicked, kName, kGreeting, kMusic, kMusicState, kVolume, kVolumeValue, kProgress,
         kCount)

  void onCreated() override;
  void onShown() override;

  // Counts from 0, unlike the number in the row.
  void OnClick_Row(int32_t index);
  void OnClick_Count();
  void OnClick_Reset();
  void OnClick_Generated();
  void OnChange_Name();
  void OnChange_Music();
  void OnChange_Volume();
  OPERATIONS(OnClick_Row, OnClick_Count, OnClick_Reset, OnClick_Generated, OnChange_Name, OnChange_Music,
             OnChange_Volume)

 private:
  void fillList();
  void showCount();
};
