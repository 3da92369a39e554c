/*
 * Puts a greeting or the number of a choice into one answer label, leaves for other galleries by
 * loading their scene, and closes by making itself inactive.
 */
#include "dev/GeneratedGallery.h"

REGISTER_CLASS(UIGeneratedGallery)
SCREEN_LAYOUT(UIGeneratedGallery, {.scenes = {"WidgetGallery"}, .counts = {{"kNotes", 3}}})

void UIGeneratedGallery::onShown() {
  kTitle->setText("A generated screen");
  // An answer from an earlier showing would otherwise still stand here.
  kAnswer->setText("");
}

void UIGeneratedGallery::OnClick_Greet() { kAnswer->setText(fillIn("Hello, {0}!", kName->value())); }
void UIGeneratedGallery::OnClick_Choose(int32_t choice) { kAnswer->setText(fillIn("Choice {0}", choice)); }
void UIGeneratedGallery::OnClick_Input() { scenes::load("InputGallery"); }
void UIGeneratedGallery::OnClick_Screens() { scenes::load("ScreenGallery"); }
void UIGeneratedGallery::OnClick_Sounds() { scenes::load("SoundGallery"); }
void UIGeneratedGallery::OnClick_Bodies() { scenes::load("BodyGallery"); }
void UIGeneratedGallery::OnClick_Close() { setActive(this, false); }
