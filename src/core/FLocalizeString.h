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
#include "engine/ui/label.h"

ENUM(eLANGUAGE, int32_t, KOR = 0, JPN = 1, ENG = 2, CHS = 3, CHT = 4, ESP = 5)
// Keys of the settings store that are named by their member.
ENUM(SAVETYPE, int32_t, VERSION = 0, LANGUAGE = 1, TERMSOFUSE = 2, ADULTCERTIFICATION = 3)

class FLocalizeString : public FSingleton<FLocalizeString> {
 public:
  FLocalizeString();

  static eLANGUAGE Language() { return eLanguage; }
  void InitLocalize(eLANGUAGE e);  // from now on, with the texts that are there
  void SaveLanguage();

  std::string GetText(int32_t id) const;
  std::string GetText(eTEXTID id) const { return GetText(toNumber(id)); }
  template <class First, class... Rest>
  std::string GetText(int32_t formatID, const First& first, const Rest&... rest) const {
    return format(GetText(formatID), first, rest...);
  }

  static void SetLabel(Label* label, std::string_view text);
  static void SetLabel(Label* label, int32_t id) { SetLabel(label, Instance()->GetText(id)); }
  template <class First, class... Rest>
  static void SetLabel(Label* label, int32_t formatID, const First& first, const Rest&... rest) {
    SetLabel(label, Instance()->GetText(formatID, first, rest...));
  }
  template <class First, class... Rest>
  static void SetLabel(Label* label, std::string_view text, const First& first, const Rest&... rest) {
    SetLabel(label, format(text, first, rest...));
  }

 private:
  friend class FSingleton<FLocalizeString>;
  static inline eLANGUAGE eLanguage = eLANGUAGE::KOR;
  std::unordered_map<int32_t, std::string> StringDic;
};
