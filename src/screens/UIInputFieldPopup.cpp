/*
 * Asks for a text and hands it over through a callback. The static class finds the popup in the
 * lobby, and InitInputFieldPopup stores the limits and the callback, fills the field and opens it.
 * OnClickOKBtn runs the checks one after another; the first that fails shows a toast and leaves
 * the popup open for another try. An accepted text only runs the callback, which has to fetch the
 * text and close the popup itself. Closing drops the callback, and hiding releases the word table.
 */
#include "screens/UIInputFieldPopup.h"

#include "assets/tables/load_table.h"
#include "engine/text/text.h"
#include "engine/ui/text_layout.h"
#include "screens/MessageToastPopup.h"
#include "screens/common_screens.h"

REGISTER_CLASS(UIInputFieldPopup)
SCREEN_LAYOUT(UIInputFieldPopup, {.depth = 600, .scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

UIInputFieldPopup* InputFieldPopup::GetInputFieldPopup() {
  return common_screens::Find<UIInputFieldPopup>("InputFieldPopup", {AppMgr::eSceneType::Lobby});
}

void InputFieldPopup::Show(UIText strTitle, UIText strDesc, const std::string& originStr, int32_t strLength,
                           int32_t addLength, bool multiLine, const Callback<void()>& okCallBack) {
  if (UIInputFieldPopup* popup = GetInputFieldPopup())
    popup->InitInputFieldPopup(strTitle, strDesc, originStr, strLength, addLength, multiLine, okCallBack);
}

std::string InputFieldPopup::GetInputText() {
  const UIInputFieldPopup* popup = GetInputFieldPopup();
  return popup ? popup->GetInputText() : std::string();
}

std::string InputFieldPopup::GetInputTextWithClose() {
  // Closing here clears the callback but doesn't touch the field, so the text is read from it
  // afterwards. Outside the lobby there is no popup, and the result is empty.
  if (UIInputFieldPopup* popup = GetInputFieldPopup()) popup->OnClickClose();
  return GetInputText();
}

void UIInputFieldPopup::InitInputFieldPopup(const std::string& strTitle, const std::string& strDesc,
                                            const std::string& originStr, int32_t strLength,
                                            int32_t addLength, bool multiLine,
                                            const OnClickOKCallBack& okCallBack) {
  title_ = strTitle;
  originStr_ = originStr;
  strLength_ = strLength;
  successCallBack = okCallBack;
  FLocalizeString::SetLabel(kTitleLb, strTitle);
  FLocalizeString::SetLabel(kDescLb, strDesc);
  if (kInputFieldLb) kInputFieldLb->setMultiLine(multiLine);
  if (kInputField) {
    kInputField->multiLine = multiLine;
    // With 10 and 5 the field takes 15; a text of 12 can be typed and is then refused by
    // OnClickOKBtn with the limit of 10.
    kInputField->maxLength = strLength + addLength;
    kInputField->set(originStr);
  }
  // onHidden releases the table, so it is loaded once for each opening; a second call while the
  // popup is open uses the one at hand.
  if (!m_keywordTable)
    m_keywordTable = LoadTable<CommandCheckListTable>("System/Table/CommandCheckList.asset");
  SetUIActive(true, true);
}

// Looks for each keyword inside the parts between spaces, with upper and lower case kept apart.
// With the keyword "drop", "raindrop drop" is refused. Without a table nothing is forbidden.
bool UIInputFieldPopup::CheckCommand(const std::string& str) const {
  if (!m_keywordTable) return false;
  for (const std::string& part : split(str, U' '))
    for (const auto& row : m_keywordTable->Keywords)
      if (part.find(row.keyword) != std::string::npos) return true;
  return false;
}

// Whether our typeface lacks a letter, as it does Hebrew ones: everybody would see a box in its place. It
// draws the same box for a character that exists nowhere.
static bool hasMissingLetter(const std::string& text, const Font* font) {
  // U+FFFF is a noncharacter in Unicode, so no typeface has a letter for it.
  constexpr char32_t kNowhere = 0xFFFF;
  constexpr int32_t kAnySize = 24;
  if (!font) return false;
  const Font::Glyph box = font->glyph(kNowhere, false, kAnySize);
  // Markup is off so that brackets and tags in the text are checked as the characters they are.
  const TextLayout layout(text, {.markup = false});
  return std::ranges::any_of(layout.characters(), [&](const TextLayout::Character& c) {
    const Font::Glyph glyph = c.seen ? font->glyph(c.code, false, kAnySize) : Font::Glyph{};
    // The same pixels on the same page mean the same box. Both glyphs are taken at one size, or
    // they could never match. Unseen characters get an empty glyph without a page and so never
    // count as missing.
    return glyph.page && glyph.page == box.page && glyph.pixels == box.pixels;
  });
}

void UIInputFieldPopup::OnClickOKBtn() {
  constexpr int32_t kUnchanged = 3096, kForbidden = 3141, kMissingLetter = 3144;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string text = GetInputText();
  // Comes before the test for empty: if the text was empty at the start and still is, the player
  // is told that nothing changed.
  if (text == originStr_) return MessageToastPopup::Show(kUnchanged);
  if (text.empty()) return MessageToastPopup::Show(eTEXTID::FILL_ALL);
  // The limit itself is allowed: with 10, a length of 10 passes and 11 is refused.
  if (textLength(text) > strLength_)
    return MessageToastPopup::Show(texts.GetText(eTEXTID::WRONG_LENGTH, title_, strLength_));
  if (CheckCommand(text)) return MessageToastPopup::Show(texts.GetText(kForbidden, title_, strLength_));
  if (hasMissingLetter(text, Font::standard())) return MessageToastPopup::Show(kMissingLetter);
  // Without a callback nobody else would close the popup, so it does so itself.
  successCallBack ? successCallBack() : OnClickClose();
}

void UIInputFieldPopup::OnClickClose() {
  // The callback belongs to one opening; the next InitInputFieldPopup sets its own.
  successCallBack = nullptr;
  Super::OnClickClose();
}

void UIInputFieldPopup::onHidden() {
  m_keywordTable = nullptr;
  Super::onHidden();
}
