#pragma once
// UIScreen: base of everything that opens and closes as a whole and is addressed by its object's name:
// panels, popups, tabs. And LayoutNotes: what the packer must know to make a template for a screen that
// nobody has drawn yet.

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/component.h"
#include "engine/text/json.h"

namespace engine {

class UIScreen : public Component {
  CLASS(UIScreen, Component)

  // Shown, and its opening clip, the first of its clip player, has ended.
  bool isOpen() const;
  static std::vector<UIScreen*> shown();  // the uppermost first
};

// A screen without a hand-made template gets a generated one: its labels, pictures, lists and a captioned
// button for every operation. Rules read what templates set, so each screen class states that here, in its
// .cpp file; a class whose objects are rows or parts of a screen may do the same:
//
//   SCREEN_LAYOUT(UIMailPopup, {.scenes = {"Lobby"},
//                               .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}},
//                               .rows = {{"kMailList", "UIMailListSlot"}},
//                               .counts = {{"kStarList", 5}, {"OnClick_Star", 5}},
//                               .hidden = {"kEmptyMark"}})
//
// An operation is bound to the button, slider or toggle of a field that is called like it: OnClick_Start goes
// to kStartBtn. What is called differently stands in `controls`; every other operation gets its own button.
struct LayoutNotes {
  struct Tabs {
    std::vector<std::string> buttons;  // captions
    std::vector<std::string> pages;    // screen names, one a button; "" for none
  };
  struct ClipEvent {
    float time;  // seconds from the clip's start
    std::string operation;
    Json argument;
  };
  struct Clip {
    float length = 0.2f;
    std::vector<ClipEvent> events;
  };

  std::string frame;  // the part it is laid out in; empty: the one called like its Type, or that of its class
  int32_t depth = 0;  // of its panels: higher ones lie on top
  std::vector<std::string> scenes;          // that hold it from their start; the others make it on first use
  std::map<std::string, Json> values;       // fields as content writes them
  std::map<std::string, std::string> rows;  // field of a list -> class of its rows
  // Field that lists widgets -> how many. Operation with a number -> how many buttons, from 0.
  std::map<std::string, int32_t> counts;
  std::map<std::string, Tabs> tabs;             // field of a tab bar
  std::map<std::string, std::string> controls;  // operation -> field of the widget that calls it
  std::map<size_t, Clip> clips;                 // besides opening (0) and closing (1), or with events
  std::set<std::string> hidden;                 // fields whose widgets start hidden
  std::set<std::string> leftOut;                // optional widgets and operations that it does without

  static const LayoutNotes* find(std::string_view className);
  static bool add(std::string_view className, const LayoutNotes& (*notes)());
};

#define SCREEN_LAYOUT(Class, ...)                                               \
  [[maybe_unused]] static const bool ENGINE_JOIN(layoutNotes, __LINE__) =       \
      ::engine::LayoutNotes::add(#Class, []() -> const ::engine::LayoutNotes& { \
        static const ::engine::LayoutNotes notes = __VA_ARGS__;                 \
        return notes;                                                           \
      });

}  // namespace engine
