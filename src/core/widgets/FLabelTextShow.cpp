/*
 * Shows a growing beginning of a text. SetText() sets the count of shown units and the gathered
 * time back to zero, and onFrame() lets the count grow by a step when kCharSpeed is reached, until
 * EndScroll() puts up the whole text.
 */
#include "core/widgets/FLabelTextShow.h"

#include "core/FLocalizeString.h"

REGISTER_CLASS(FLabelTextShow)

void FLabelTextShow::SetText(std::string text, bool b) {
  text_ = std::move(text);
  textscroll_ = b;
  textshowcount_ = 0;
  waittime_ = 0;
  Show(b ? "" : text_);
}

// The form without bbCode keeps the markup setting of the last call that gave one.
void FLabelTextShow::SetText(std::string text, bool b, bool bbCode) {
  bbCode_ = bbCode;
  SetText(std::move(text), b);
}

void FLabelTextShow::EndScroll() {
  textscroll_ = false;
  Show(text_);
}

void FLabelTextShow::ResetText() {
  textscroll_ = false;
  Show("");
}

void FLabelTextShow::onFrame() {
  if (!textscroll_ || text_.empty()) return;
  waittime_ += time::delta();
  if (waittime_ < kCharSpeed) return;
  waittime_ = kCharSpeed - waittime_;
  textshowcount_ = EndOfStep();
  if (textshowcount_ >= textLength(text_)) return EndScroll();
  Show(textBefore(text_, textshowcount_));
}

// A letter, or a whole tag. A bracket that nothing closes is a letter.
int32_t FLabelTextShow::EndOfStep() const {
  const std::u16string units = toUtf16(text_);
  // In "[b]Hi" the first step goes from 0 to 3, past the whole tag, and the next one to 4.
  if (bbCode_ && units[textshowcount_] == u'[')
    if (const size_t end = units.find(u']', textshowcount_); end != std::u16string::npos)
      return static_cast<int32_t>(end) + 1;
  return textshowcount_ + 1;
}

void FLabelTextShow::Show(std::string_view text) { FLocalizeString::SetLabel(kLabel, text); }
