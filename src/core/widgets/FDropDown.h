#pragma once
// FDropDown: the game's drop-down. Its list is as wide as it needs, opens toward the free half of the screen
// and stays inside of it; in a battle it lies above everything.

#include "core/prelude.h"
#include "engine/ui/drop_down.h"
#include "engine/ui/panel.h"

class FDropDown : public DropDown {
  CLASS(FDropDown, DropDown)

  void show() override;

 protected:
  std::string textOf(const std::string& item) const override;

 private:
  // What a list is built from; places are in the space of the drop-down's panel.
  struct Opening {
    engine::Panel* panel;
    SceneObject* list;
    SceneObject* holder;  // what the list lies below in the end
    Vec3 min, max;        // of the drop-down, later of the list
    float scale;
    int32_t depth;
    bool above = false;
    Vec4 border;  // of the background: left, bottom, right, top
    Vec4 highlightBorder;
    float width = 0;  // of the widest text
    float height = 0;
    float nextLine = 0;  // where a further text would stand
  };
  void addPanel(Opening& o) const;
  void findPlace(Opening& o, const SceneObject* selection) const;
  bool opensAbove(const Opening& o, const SceneObject* selection) const;
  bool addPictures(Opening& o, const SceneObject* selection);
  void addLabels(Opening& o);
  void fitSizes(Opening& o);
  void animate(const Opening& o);
  void keepOnScreen(Opening& o) const;
};
