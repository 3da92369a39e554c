#include "engine/ui/ui_screen.h"

#include "engine/object/scenes.h"
#include "engine/ui/clip_player.h"
#include "engine/ui/panel.h"

namespace engine {

REGISTER_CLASS(UIScreen)

bool UIScreen::isOpen() const {
  const auto* clips = get<ClipPlayer>();
  return isShown() && !(clips && clips->isPlaying(0));
}

std::vector<UIScreen*> UIScreen::shown() {
  const std::vector<Panel*> panels = Panel::inOrder();
  const auto height = [&panels](const UIScreen* screen) {
    return std::find(panels.begin(), panels.end(), Panel::of(*screen->object())) - panels.begin();
  };
  std::vector<UIScreen*> screens = scenes::findAll<UIScreen>(/*activeOnly=*/true);
  std::erase_if(screens, [](const UIScreen* screen) { return !screen->isShown(); });
  std::reverse(screens.begin(), screens.end());  // of one panel, the last in the tree lies on top
  std::stable_sort(screens.begin(), screens.end(),
                   [&](const UIScreen* a, const UIScreen* b) { return height(a) > height(b); });
  return screens;
}

static auto& allNotes() {
  static std::map<std::string, const LayoutNotes& (*)(), std::less<>> notes;
  return notes;
}

const LayoutNotes* LayoutNotes::find(std::string_view className) {
  const auto found = allNotes().find(className);
  return found == allNotes().end() ? nullptr : &found->second();
}

bool LayoutNotes::add(std::string_view className, const LayoutNotes& (*notes)()) {
  return allNotes().emplace(className, notes).second;
}

}  // namespace engine
