/*
 * Checks and clears typed texts; Refuse shows one message at most, so callers list the most basic
 * reason first.
 */
#include "title/account/typed_texts.h"

#include "engine/text/text.h"
#include "screens/MessagePopup.h"
#include "title/account/account_texts.h"

namespace typed_texts {

bool HasLength(const std::string& text) {
  const int32_t length = textLength(text);
  // Both ends count: 6 and 14 pass, 5 and 15 don't. kLength shows players the same range and must
  // change with it.
  return length >= 6 && length <= 14;
}

bool Refuse(std::initializer_list<Reason> reasons) {
  for (const Reason& reason : reasons) {
    if (!reason.holds) continue;
    MessagePopup::OK(eTEXTID::TITLE_NOTICE, reason.text);
    return true;
  }
  return false;
}

void Clear(TextInput* input) {
  if (input) input->set("");
}

}  // namespace typed_texts
