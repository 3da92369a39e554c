#pragma once
// DropDown: shows one of several texts and opens a list to choose another.
//
// This is what every drop-down shares. A derived class builds and places the list in its show(): it puts the
// list's object into openList(), a label for each item through addLabel(), and calls watch(). From there on
// the list highlights, chooses and closes by itself: a press anywhere else closes it. One list is open at a
// time in the whole program. Lists move in unscaled time, so they open in a paused game.

#include <any>
#include <string>
#include <vector>

#include "engine/object/component.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

namespace engine {

ENUM(DropPlacement, int32_t, Automatic, Above, Below)
ENUM(DropOpening, int32_t, Click, Manual)  // Manual: only when code calls show()

class DropDown : public Component {
  CLASS(DropDown, Component)

  // --- Items. A text stands for an item; each may carry a value of any kind.
  void clear();
  void addItem(std::string text, std::any value = {});
  const std::vector<std::string>& items() const { return items_; }

  // --- Selection. It may be a text that is no item.
  const std::string& value() const { return value_; }
  const std::any& data() const;  // the value of the selected item, or none
  void set(std::string text, bool notify = true);
  Event<> changed;

  // --- The list
  virtual void show() = 0;  // or closes the one that is open
  void close();
  static void closeOpenOne();
  bool isOpen() const { return openOwner() == this; }
  static Ref<SceneObject>& openList();
  static Ref<DropDown>& openOwner();

  // --- How it looks
  Ref<Label> label;  // shows the selection
  Ref<Atlas> atlas;
  std::string backgroundSprite;
  std::string highlightSprite;
  Ref<Texture> backgroundPicture;  // in place of the sprites
  Ref<Texture> highlightPicture;
  Color backgroundColor;
  Color highlightColor;
  Ref<Font> font;  // none: the standard one
  int32_t fontSize = 24;
  bool bold = false;
  Color textColor;
  TextEffect effect = TextEffect::None;
  Alignment alignment = Alignment::Left;
  bool localized = false;  // items are keys of texts
  Vec2 spacing{4, 4};      // UI units, left of the texts and between them
  int32_t overlap = 0;     // UI units, of the list over the drop-down
  DropPlacement placement = DropPlacement::Automatic;
  bool separatePanel = true;
  bool animated = true;
  DropOpening opening = DropOpening::Click;

  void onCreated() override;
  void onHidden() override;
  void onClick() override;

 protected:
  bool isValid() const;                                                       // it has what a list needs
  virtual std::string textOf(const std::string& item) const { return item; }  // as the player reads it

  // For each item in their order, once the label lies at its place; gives it a TouchArea.
  void addLabel(Label& label, const std::string& item);
  // Starts the routine that closes the list once neither `selection` nor anything in the list is selected.
  void watch(SceneObject* selection);
  static constexpr std::string_view kWatching = "CloseIfUnselected";

  virtual void onItemHover(Label& label, const std::string& item, bool over);
  virtual void onItemPress(Label& label, const std::string& item, bool pressed);
  virtual void onItemClick(Label& label, const std::string& item);
  void highlight(Label& label, bool atOnce);

  // While it opens: fades in; glides to its place, from the list's upper end or, above the drop-down, from
  // `bottom`; unrolls from one line.
  void animateColor(Widget& widget);
  void animatePosition(Widget& widget, bool above, float bottom);
  void animateScale(Widget& widget, bool above, float bottom);

  std::vector<std::string> items_;
  std::string value_;
  std::vector<Ref<Label>> labels_;  // of the open list
  Ref<Widget> background_;
  Ref<Widget> highlight_;

 private:
  friend class DropDownItem;
  Routine closeWhenUnselected(Ref<SceneObject> selection);
  void stepKeys();
  std::vector<std::any> values_;
  size_t highlighted_ = 0;

 public:
  FIELDS(changed, label, atlas, backgroundSprite, highlightSprite, backgroundPicture, highlightPicture,
         backgroundColor, highlightColor, font, fontSize, bold, textColor, effect, alignment, localized,
         spacing, overlap, placement, separatePanel, animated, opening, (items_, "items"), (value_, "value"))
};

}  // namespace engine
