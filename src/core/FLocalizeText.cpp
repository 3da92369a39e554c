/*
 * Writes text to labels and fits their font and size to the current language. Both components end
 * in FitToLanguage, which takes the language's font and size from the configuration. A label with
 * a fixed text can wait frame by frame until its text and font are there.
 */
#include "core/FLocalizeText.h"

#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"

REGISTER_CLASS(FLocalizeText)
REGISTER_CLASS(FLocalizeLabel)

// The lists of a configuration may be shorter.
template <class List>
static auto ofLanguage(const List& list) {
  // A language beyond the end of the list gets an empty value: no font, or 0 added to the size.
  const auto index = static_cast<size_t>(toNumber(FLocalizeString::Language()));
  return index < list.size() ? list[index] : typename List::value_type{};
}

static std::shared_ptr<Config> config() {
  const AppMgr* app = AppMgr::Instance();
  return app ? app->configData : nullptr;
}

static Font* languageFont() {
  const std::shared_ptr<Config> config = ::config();
  return config ? ofLanguage(config->m_listLocalizeFont).get() : nullptr;
}

void FitToLanguage(Label& label, int32_t& ownSize, bool keepsFont) {
  // The own size is taken only once, as the label's size is overwritten below. With 20 and an
  // addition of -2, each call gives 18; measured anew, the second would give 16.
  if (ownSize == 0) ownSize = label.fontSize();
  // Where the language has no font, the label keeps the one it has.
  if (Font* font = keepsFont ? nullptr : languageFont()) label.setFont(font);
  const std::shared_ptr<Config> config = ::config();
  label.setFontSize(ownSize + (config ? ofLanguage(config->m_listLocalizeFontSize) : 0));
}

// --- FLocalizeText

void FLocalizeText::SetLabel(std::string_view text) {
  Label* label = get<Label>();
  if (!label) return;
  label->setText(std::string(text));
  FitToLanguage(*label, FontSize, kFixedFont);
}

int32_t FLocalizeText::GetTextLength() const {
  const Label* label = get<Label>();
  return label ? textLength(label->text()) : -1;
}

// --- FLocalizeLabel

std::string FLocalizeLabel::text() const {
  const AppMgr* app = AppMgr::Instance();
  const BaseCustomInput* input = app ? app->CustomInput.get() : nullptr;
  const bool isPC = input && input->InputType == BaseCustomInput::eInputType::KMGP;
  return TextOf(isPC && KeyOnPC != -1 ? KeyOnPC : Key);
}

void FLocalizeLabel::OnLocalize() {
  Label* label = get<Label>();
  if (!label) return;
  // The text stays, but font and size still follow the language.
  if (Key == -1) return FitToLanguage(*label, FontSize);
  bSet_ = false;  // one that waits takes the text of the new language with the next frame
  if (!IsInfiniteFind) show(text());
}

void FLocalizeLabel::onFrame() {
  if (!IsInfiniteFind || bSet_) return;
  const std::string text = this->text();
  // Both are needed: a text shown before its font is there would set bSet_ and never be tried
  // again until the next OnLocalize.
  if (!text.empty() && languageFont()) show(text);
}

void FLocalizeLabel::show(const std::string& text) {
  // Set even without a label, so that onFrame stops trying.
  bSet_ = true;
  Label* label = get<Label>();
  if (!label) return;
  label->setText(text);
  FitToLanguage(*label, FontSize);
}
