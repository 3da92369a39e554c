#pragma once
// UIScreen: base of everything that opens and closes as a whole and is addressed by its object's name:
// panels, popups, tabs. And LayoutNotes: what the packer must know to make a template for a screen that
// nobody has drawn yet.

#include <cstdint>
#include <initializer_list>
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
template <class Form>
struct ScreenLayout {
  using Text = typename Form::Text;
  using Value = typename Form::Value;
  template <class T>
  using List = typename Form::template List<T>;
  template <class T>
  using Set = typename Form::template Set<T>;
  template <class Key, class T>
  using Map = typename Form::template Map<Key, T>;

  struct Tabs {
    List<Text> buttons;  // captions
    List<Text> pages;    // screen names, one a button; "" for none
    FIELDS(buttons, pages)
  };
  struct ClipEvent {
    float time;  // seconds from the clip's start
    Text operation;
    Value argument;
    FIELDS(time, operation, argument)
  };
  struct Clip {
    float length = 0.2f;
    List<ClipEvent> events;
    FIELDS(length, events)
  };

  Text frame;         // the part it is laid out in; empty: the one called like its Type, or that of its class
  int32_t depth = 0;  // of its panels: higher ones lie on top
  List<Text> scenes;  // that hold it from their start; the others make it on first use
  Map<Text, Value> values;  // fields as content writes them
  Map<Text, Text> rows;     // field of a list -> class of its rows
  // Field that lists widgets -> how many. Operation with a number -> how many buttons, from 0.
  Map<Text, int32_t> counts;
  Map<Text, Tabs> tabs;      // field of a tab bar
  Map<Text, Text> controls;  // operation -> field of the widget that calls it
  Map<size_t, Clip> clips;   // besides opening (0) and closing (1), or with events
  Set<Text> hidden;          // fields whose widgets start hidden
  Set<Text> leftOut;         // optional widgets and operations that it does without
  FIELDS(frame, depth, scenes, values, rows, counts, tabs, controls, clips, hidden, leftOut)
};

// As SCREEN_LAYOUT has it: nothing but constants, since there are hundreds and each map or text would cost
// its file a tenth of a second to compile.
struct WrittenLayout {
  using Text = std::string_view;
  struct Value {
    constexpr Value() = default;
    constexpr Value(const char* t) : kind(Text), text(t) {}
    constexpr Value(bool b) : kind(Bool), number(b) {}
    constexpr Value(int32_t n) : kind(Integer), number(n) {}
    constexpr Value(double n) : kind(Number), number(n) {}
    Json json() const;

    enum { None, Text, Bool, Integer, Number } kind = None;
    std::string_view text;
    double number = 0;
  };
  template <class Key, class T>
  struct Entry {
    Key first;
    T second;
  };
  template <class T>
  using List = std::initializer_list<T>;
  template <class T>
  using Set = std::initializer_list<T>;
  template <class Key, class T>
  using Map = std::initializer_list<Entry<Key, T>>;
};

// As it is asked for.
struct KeptLayout {
  using Text = std::string;
  using Value = Json;
  template <class T>
  using List = std::vector<T>;
  template <class T>
  using Set = std::set<T>;
  template <class Key, class T>
  using Map = std::map<Key, T>;
};

struct LayoutNotes : ScreenLayout<KeptLayout> {
  void keep(const ScreenLayout<WrittenLayout>& layout);

  static const LayoutNotes* find(std::string_view className);
  static bool add(std::string_view className, void (*write)(LayoutNotes& into));
};

#define SCREEN_LAYOUT(Class, ...)                                            \
  [[maybe_unused]] static const bool ENGINE_JOIN(layoutNotes, __COUNTER__) = \
      ::engine::LayoutNotes::add(#Class, [](::engine::LayoutNotes& into) { into.keep(__VA_ARGS__); });

}  // namespace engine
