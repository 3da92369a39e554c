#pragma once
// What stands beside a label of the game and keeps it in step with the language.
//
// Each language has its font and a size that is added to the label's own. FLocalizeText is for labels whose
// text comes from code, through FLocalizeString::SetLabel; FLocalizeLabel shows one fixed text by itself.

#include "core/FLocalizeString.h"

// Gives a label the font and size of the language. `ownSize` remembers the label's own, 0 for not yet.
void FitToLanguage(Label& label, int32_t& ownSize, bool keepsFont = false);

class FLocalizeText : public Component {
  CLASS(FLocalizeText, Component)

  bool kFixedFont = false;  // keep the label's own font
  int32_t FontSize = 0;     // the label's own, once it is known
  FIELDS(kFixedFont, FontSize)

  void SetLabel(std::string_view text);
  template <class... Args>
  void SetLabel(int32_t id, const Args&... args) {
    SetLabel(FLocalizeString::Instance()->GetText(id, args...));
  }
  int32_t GetTextLength() const;  // in UTF-16 units; -1 without a label
};

class FLocalizeLabel : public Component {
  CLASS(FLocalizeLabel, Component)

  bool IsInfiniteFind = false;  // waits for a text that isn't there yet
  int32_t Key = -1;             // -1: the label keeps its own text
  int32_t KeyOnPC = -1;         // in its place where a mouse and a keyboard are used; -1 for the same
  int32_t FontSize = 0;
  FIELDS(IsInfiniteFind, Key, KeyOnPC, FontSize)

  void OnLocalize();

  void onStarted() override { OnLocalize(); }
  void onFrame() override;

 private:
  std::string text() const;
  void show(const std::string& text);
  bool bSet_ = false;
};
