#pragma once
// WeaponModel: the weapons of one hero without the hero: what each hand holds, the smaller pieces on it, and
// what flies beside the hero. Their places decide where they are seen; they end with them.

#include <string_view>

#include "assets/tables/game_table.h"
#include "battle/player/costume/AttachObject.h"
#include "battle/unit/Unit.h"
#include "lobby/shell/shell_widgets.h"

class WeaponModel {
 public:
  using Row = GameTable::Weapon::Param;

  // `places`: of the right hand and of the left one. Only those that are fully grown shine.
  void Build(const Row& row, const PositionList& places, std::string_view layer, bool isFullyGrown);
  void MoveTo(const PositionList& places);
  void Clear();

  AttachObject* Right() const { return right_; }
  AttachObject* Left() const { return left_; }
  Unit* Added() const { return added_; }

 private:
  Ref<AttachObject> right_, left_;
  Ref<Unit> added_;
};
