#pragma once
// FDropDown: the game's drop-down. Its list is as wide as it needs, opens toward the free half of the screen
// and stays inside of it; in a battle it lies above everything.

#include "core/prelude.h"
#include "engine/ui/drop_down.h"

class FDropDown : public DropDown {
  CLASS(FDropDown, DropDown)

  void show() override;

 protected:
  std::string textOf(const std::string& item) const override;

 private:
  struct Opening;  // what a list is built from
  void addPanel(Opening& o) const;
  void findPlace(Opening& o, const SceneObject* selection) const;
  bool opensAbove(const Opening& o, const SceneObject* selection) const;
  bool addPictures(Opening& o, const SceneObject* selection);
  void addLabels(Opening& o);
  void fitSizes(Opening& o);
  void animate(const Opening& o);
  void keepOnScreen(Opening& o) const;
};
