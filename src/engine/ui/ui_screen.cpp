/*
 * Tells which screens are open and in what order they lie, and turns layouts that are written as
 * constants into containers that own their data. LayoutNotes::add() stores just a function under a
 * class name. The first find() for that name runs it; the function calls keep(), and the keepAs()
 * overloads copy the layout field by field.
 */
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
  // The place of a screen's panel in drawing order. A panel that isn't in the list gets the index
  // past its end, so its screens come first in the result.
  const auto height = [&panels](const UIScreen* screen) {
    return std::find(panels.begin(), panels.end(), Panel::of(*screen->object())) - panels.begin();
  };
  std::vector<UIScreen*> screens = scenes::findAll<UIScreen>(/*activeOnly=*/true);
  std::erase_if(screens, [](const UIScreen* screen) { return !screen->isShown(); });
  std::reverse(screens.begin(), screens.end());  // of one panel, the last in the tree lies on top
  // Stable, so that screens of one panel stay in the reversed order of the tree.
  std::stable_sort(screens.begin(), screens.end(),
                   [&](const UIScreen* a, const UIScreen* b) { return height(a) > height(b); });
  return screens;
}

Json WrittenLayout::Value::json() const {
  switch (kind) {
    case Text: return text;
    case Bool: return number != 0;
    case Integer: return toInt(number);
    case Number: return number;
    case None: break;
  }
  return {};
}

// From what is written to what is kept.
template <class T>
static void keepAs(T& to, const T& from) {
  to = from;
}
static void keepAs(std::string& to, std::string_view from) { to = from; }
static void keepAs(Json& to, const WrittenLayout::Value& from) { to = from.json(); }
template <class T, class From>
static void keepAs(std::set<T>& to, const std::initializer_list<From>& from) {
  to = {from.begin(), from.end()};
}
template <HasFields T, HasFields From>
static void keepAs(T& to, const From& from);
template <class T, class From>
static void keepAs(std::vector<T>& to, const std::initializer_list<From>& from) {
  for (const From& item : from) keepAs(to.emplace_back(), item);
}
template <class Key, class T, class From>
static void keepAs(std::map<Key, T>& to, const std::initializer_list<From>& from) {
  // A key that is written twice shares one entry: a later plain value replaces the earlier one,
  // while lists grow.
  for (const From& entry : from) keepAs(to[Key(entry.first)], entry.second);
}
template <HasFields T, HasFields From>
static void keepAs(T& to, const From& from) {
  T::visitFields([](std::string_view, auto& kept, const auto& written) { keepAs(kept, written); }, to, from);
}

void LayoutNotes::keep(const ScreenLayout<WrittenLayout>& layout) {
  keepAs<ScreenLayout<KeptLayout>>(*this, layout);
}

namespace {
struct Notes {
  void (*write)(LayoutNotes& into);
  std::optional<LayoutNotes> kept;  // once somebody asked for it
};
}  // namespace

// Made on first use, because SCREEN_LAYOUT calls add() while the statics of other files are still
// being set up.
static auto& allNotes() {
  static std::map<std::string, Notes, std::less<>> notes;
  return notes;
}

const LayoutNotes* LayoutNotes::find(std::string_view className) {
  const auto found = allNotes().find(className);
  if (found == allNotes().end()) return nullptr;
  auto& [write, kept] = found->second;
  // Filled in place: entries of a map don't move, so the pointer stays good when more classes are
  // added.
  if (!kept) write(kept.emplace());
  return &*kept;
}

bool LayoutNotes::add(std::string_view className, void (*write)(LayoutNotes& into)) {
  return allNotes().emplace(className, Notes{write, std::nullopt}).second;
}

}  // namespace engine
