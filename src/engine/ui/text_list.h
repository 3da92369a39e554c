#pragma once
// TextList: a text of any length in a window that the player scrolls: terms, stories, descriptions.
//
// It sits on the object of a clipping panel, beside that panel's scroll view. Its label lies below, takes the
// height of the text, and shows the added paragraphs under each other.

#include <string>

#include "engine/object/component.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"

namespace engine {

class TextList : public Component {
  CLASS(TextList, Component)

  Ref<Label> label;
  FIELDS(label)

  void clear();
  void add(std::string paragraph);  // shows the list from its top again

  float scrollValue() const;  // 0 at the top, 1 at the end
  void setScrollValue(float value);

  void onCreated() override;

 private:
  // What the contents exceed the window by, and how much of it lies above the window.
  struct Excess {
    float all = 0, above = 0;
  };
  Excess excess() const;

  std::string text_;
};

}  // namespace engine
