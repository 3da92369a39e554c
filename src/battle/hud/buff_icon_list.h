#pragma once
// BuffIconList: the icons of what acts on a unit, one for each kind, and how long each is still shown. The
// longest of a kind stays. In its last seconds an icon blinks.
//
// Their pictures are called like the members of eBuffIconType.

#include "battle/hud/battle_panel.h"
#include "engine/ui/atlas.h"

class BuffIconList {
 public:
  struct Icon {
    eBuffIconType type;
    bool flashes;
    std::shared_ptr<sActiveIconInfo> info;
    Ref<Unit> owner;           // others; whose it is
    Ref<SceneObject> picture;  // others
    float alpha() const;
  };

  // Null for effects without end, and while one of its kind is shown for longer.
  Icon* Add(eBuffIconType type, float duration, bool flash, Unit* owner);
  void Remove(const sActiveIconInfo& info);
  void Clear();
  bool Count();  // what has passed since the last time, hidden or not; true when some have gone

  std::vector<Icon>& icons() { return icons_; }
  static std::string PictureOf(const Atlas* atlas, eBuffIconType type);

 private:
  void RemoveAt(size_t index);
  std::vector<Icon> icons_;
  double counted_ = 0;  // game time
};
