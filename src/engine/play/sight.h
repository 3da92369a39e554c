#pragma once
// What a person in front of the screen sees and can press, for the scripted player.
//
// A target names a widget of an open screen: "MailPopup.kTitle" by the field that holds it, "Lobby.kTabs[2]"
// by its place in a list, "MailPopup/Root/Title" by its path below the screen. Screens go by the names of
// their objects. Everything that can't be found or pressed is answered with a reason.

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/math.h"

namespace engine {

class SceneObject;
class UIScreen;

namespace sight {

std::vector<std::string> openScreens();  // the uppermost first
UIScreen* openScreen(std::string_view name);
std::string noScreen(std::string_view name);  // why there is none

// A widget that can be pressed. It goes by the operation that it calls, "MailPopup.OnClick_Close", which may
// be one of a row, and by its path when that has no name.
struct Control {
  SceneObject* object;
  std::string target;
  bool enabled = true;
};
std::vector<Control> controls(const UIScreen& screen);  // the visible ones, as one reads them
std::vector<std::string> texts(const UIScreen& screen);
std::vector<std::string> smallTexts();  // those that can be seen but hardly read, with their size and place

struct Found {
  SceneObject* object = nullptr;
  std::string problem;  // when there is none
};
Found find(std::string_view target);
Found findControl(std::string_view target, int32_t index);  // the INDEXth visible one, from 0

std::string textOf(const SceneObject& widget);  // as players read it

// Where to press the widget, in pixels; or why nobody could.
struct Place {
  Vec2 point;
  std::string problem;
};
Place placeOf(SceneObject& widget);
Vec2 pixelAt(Vec2 units);  // UI units from the middle of the screen

}  // namespace sight
}  // namespace engine
