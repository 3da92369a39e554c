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
// .cpp file:
//
//   SCREEN_LAYOUT(UIMailPopup, {.scenes = {"Lobby"},
//                               .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}},
//                               .rows = {{"kMailList", "UIMailListSlot"}},
//                               .counts = {{"kStarList", 5}},
//                               .hidden = {"kEmptyMark"}})
struct LayoutNotes {
  struct Tabs {
    std::vector<std::string> buttons;  // captions
    std::vector<std::string> pages;    // screen names, one a button; "" for none
  };
  std::vector<std::string> scenes;          // that hold it from their start; the others make it on first use
  std::map<std::string, Json> values;       // fields as content writes them
  std::map<std::string, std::string> rows;  // field of a list -> class of its rows
  std::map<std::string, int32_t> counts;    // field that lists widgets -> how many
  std::map<std::string, Tabs> tabs;         // field of a tab bar
  std::set<std::string> hidden;             // fields whose widgets start hidden
  std::set<std::string> leftOut;            // optional widgets that this screen does without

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
