/*
 * Declares a screen whose clicks either write into a shared answer label, load another scene or
 * close it; the widgets are held as references and listed again in FIELDS.
 */
#pragma once
// A screen that nobody has drawn, to see what the packer makes of it.

#include "core/prelude.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui_screen.h"

class UIGeneratedGallery : public UIScreen {
  CLASS(UIGeneratedGallery, UIScreen)

  Ref<Label> kTitle;
  Ref<Label> kAnswer;
  Ref<TextInput> kName;
  Ref<Toggle> kAgreed;
  Ref<Slider> kAmount;
  std::vector<Ref<Label>> kNotes;
  FIELDS(kTitle, kAnswer, kName, kAgreed, kAmount, kNotes)

  void onShown() override;

  void OnClick_Greet();
  // The number goes into the answer as it comes: 2 gives "Choice 2".
  void OnClick_Choose(int32_t choice);
  void OnClick_Input();
  void OnClick_Screens();
  void OnClick_Sounds();
  void OnClick_Bodies();
  void OnClick_Close();
  OPERATIONS(OnClick_Greet, OnClick_Choose, OnClick_Input, OnClick_Screens, OnClick_Sounds, OnClick_Bodies,
             OnClick_Close)
};
