#pragma once
// FLocalizeString: every visible text by its number, in the chosen language.
//
// A text that is missing is empty, never an error. SetLabel writes to a label through the FLocalizeText
// beside it, which keeps font and size in step with the language; write to labels of the game no other way.

#include <string>
#include <string_view>
#include <unordered_map>

#include "core/Singleton.h"
#include "core/enums/screens.h"
#include "core/languages.h"
#include "engine/ui/label.h"

// Keys of the settings store that are named by their member.
ENUM(SAVETYPE, int32_t, VERSION = 0, LANGUAGE = 1, TERMSOFUSE = 2, ADULTCERTIFICATION = 3)

class FLocalizeString : public FSingleton<FLocalizeString> {
 public:
  static eLANGUAGE Language() { return eLanguage; }
  // A change of the language: these two, then OnLocalize() of every FLocalizeLabel and FLocalizeSprite.
  void InitLocalize(eLANGUAGE e);
  void SaveLanguage();
  static bool IsJapanService();  // a build for Japan: its art is Japanese in every language

  // With further arguments the text is a format for them.
  std::string GetText(int32_t id) const;
  template <class First, class... Rest>
  std::string GetText(int32_t formatID, const First& first, const Rest&... rest) const {
    return fillIn(GetText(formatID), first, rest...);
  }
  template <class... Args>
  std::string GetText(eTEXTID id, const Args&... args) const {
    return GetText(toNumber(id), args...);
  }

  static void SetLabel(Label* label, std::string_view text);
  template <class First, class... Rest>
  static void SetLabel(Label* label, std::string_view text, const First& first, const Rest&... rest) {
    SetLabel(label, fillIn(text, first, rest...));
  }
  template <class... Args>
  static void SetLabel(Label* label, int32_t id, const Args&... args) {
    SetLabel(label, Instance()->GetText(id, args...));
  }
  template <class... Args>
  static void SetLabel(Label* label, eTEXTID id, const Args&... args) {
    SetLabel(label, Instance()->GetText(id, args...));
  }

 protected:
  void onInstance() override;

 private:
  static inline eLANGUAGE eLanguage = eLANGUAGE::KOR;
  std::unordered_map<int32_t, std::string> StringDic;
};

template <class Id, class... Args>
std::string TextOf(Id id, const Args&... args) {
  return FLocalizeString::Instance()->GetText(id, args...);
}
