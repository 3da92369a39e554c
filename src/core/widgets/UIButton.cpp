/*
 * Shows the key of a button either as a picture or as a name on a background. ShowKeyMapping hides
 * all three parts first and then turns on those it needs, so nothing of an earlier key stays. A
 * key in the picture table ends the search there; others get their name from shortName.
 */
#include "core/widgets/UIButton.h"

#include "core/FLocalizeString.h"
#include "engine/input/input.h"

REGISTER_CLASS(UIButton)

namespace {

// Keys that are shown as a picture.
struct KeyPicture {
  int32_t key;
  const char* sprite;
  int32_t width;
  int32_t height;
};
constexpr KeyPicture kKeyPictures[] = {
    {key::kMouse0, UIButton::MOUSE_LBTN_SPR_NAME, 20, 28},
    {key::kMouse0 + 1, UIButton::MOUSE_RBTN_SPR_NAME, 20, 28},
    {key::kMouse0 + 2, UIButton::MOUSE_MBTN_SPR_NAME, 20, 28},
    {key::kPad0, UIButton::GAMEPAD_BUTTON_A, 30, 29},
    {key::kPad0 + 1, UIButton::GAMEPAD_BUTTON_B, 30, 29},
    {key::kPad0 + 2, UIButton::GAMEPAD_BUTTON_X, 30, 29},
    {key::kPad0 + 3, UIButton::GAMEPAD_BUTTON_Y, 30, 29},
};

std::string shortName(int32_t keyCode) {
  switch (keyCode) {
    case key::kEscape: return "ESC";
    case key::kPad0 + 4: return "LB";
    case key::kPad0 + 5: return "RB";
    case key::kPad0 + 7: return "Menu";
    default: return input::keyName(keyCode);
  }
}

}  // namespace

void UIButton::HideKeyMapping() {
  setActive(SprKeyLabel, false);
  setActive(LbKey, false);
  setActive(SprKey, false);
}

void UIButton::ShowKeyMapping(int32_t keyCode) {
  HideKeyMapping();
  if (keyCode == key::kNone) return;
  for (const KeyPicture& picture : kKeyPictures) {
    if (picture.key != keyCode) continue;
    // A key with a picture doesn't fall back to its name when the sprite is missing.
    if (!SprKey) return;
    setActive(SprKey, true);
    SprKey->setSize(picture.width, picture.height);
    SprKey->setSpriteName(picture.sprite);
    return;
  }

  constexpr int32_t kOneLetter = 26, kMorePerLetter = 9, kAround = 12;  // width behind the name
  const std::string name = shortName(keyCode);
  const int32_t length = textLength(name);
  setActive(LbKey, true);
  FLocalizeString::SetLabel(LbKey, name);
  setActive(SprKeyLabel, true);
  if (!SprKeyLabel) return;
  // One letter gets 26, and longer names get 9 more for each letter, the first included: two
  // letters give 26 + 18 = 44.
  const int32_t wanted = length < 2 ? kOneLetter : kOneLetter + length * kMorePerLetter;
  // The background reaches at most 12 beyond the label: three letters want 53, but a label 30 wide
  // limits them to 42. Without a label there is no limit.
  const int32_t most = LbKey ? LbKey->width() + kAround : wanted;  // long names shrink to fit
  SprKeyLabel->setWidth(std::min(wanted, most));
}

void UIButton::PlayClickEffect() {
  if (!psOnClick) return;
  // Switching it on alone would change nothing while the effect of the last press is still active.
  psOnClick->setActive(false);  // from its start
  psOnClick->setActive(true);
}
