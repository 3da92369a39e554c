/*
 * Checks that a button shows its key as a picture, as a name on a background, or not at all, by
 * giving it key codes and describing what can then be seen.
 */
#include "core/widgets/UIButton.h"

#include "engine/input/input.h"
#include "support/ui_fixture.h"

namespace {

using KeyHints = UITest;

TEST_F(KeyHints, ShowTheKeyAsPictureOrName) {
  auto* button = addWidget("Button", 100, 100)->object()->add<UIButton>();
  button->SprKeyLabel = add<Sprite>("Back");
  button->LbKey = add<Label>("Name");
  button->SprKey = add<Sprite>("Key");
  const auto shown = [&](int32_t keyCode) -> std::string {
    button->ShowKeyMapping(keyCode);
    const bool hasName = button->LbKey->object()->activeSelf();
    // The name and its background must come and go together, whichever way the key is shown.
    EXPECT_EQ(button->SprKeyLabel->object()->activeSelf(), hasName);
    if (hasName) return fillIn("{0} {1}", button->LbKey->text(), button->SprKeyLabel->width());
    if (!button->SprKey->object()->activeSelf()) return "";
    return fillIn("{0} {1}x{2}", button->SprKey->spriteName(), button->SprKey->width(),
                  button->SprKey->height());
  };
  EXPECT_EQ(shown(key::kMouse0 + 1), "ico_mouse_right 20x28");
  EXPECT_EQ(shown(key::kPad0 + 2), "ico_Xbox_X 30x29");
  EXPECT_EQ(shown('j'), "J 26");
  EXPECT_EQ(shown(key::kEscape), "ESC 53");
  EXPECT_EQ(shown(key::kPad0 + 7), "Menu 62");
  // Limits the name to 80, and the background then comes to 92, 12 more than the name.
  button->LbKey->setWidth(80);
  EXPECT_EQ(shown(key::kLeftControl), "Left Ctrl 92") << "no wider than its name may be";
  EXPECT_EQ(shown(key::kNone), "");
}

}  // namespace
