#pragma once
// FLabelTextShow: writes a text letter by letter.

#include <string>

#include "core/prelude.h"
#include "engine/ui/label.h"

class FLabelTextShow : public Component {
  CLASS(FLabelTextShow, Component)

  Ref<Label> kLabel;
  float kCharSpeed = 0;  // seconds a letter
  FIELDS(kLabel, kCharSpeed)

  void SetText(std::string text, bool b);               // letter by letter, or at once
  void SetText(std::string text, bool b, bool bbCode);  // with markup, whose tags appear whole
  void EndScroll();                                     // all of it, now
  void ResetText();
  bool TextScroll() const { return textscroll_; }  // letters are still to come

  void onFrame() override;

 private:
  void Show(std::string_view text);
  int32_t EndOfStep() const;

  std::string text_;
  bool bbCode_ = false;
  bool textscroll_ = false;
  int32_t textshowcount_ = 0;  // UTF-16 units
  float waittime_ = 0;         // gathered for the next letter
};
