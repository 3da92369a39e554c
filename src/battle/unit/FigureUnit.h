#pragma once
// FigureUnit: somebody to look at, who lives by his animations alone: the monsters of the collection book,
// figures in stories and rooms.

#include <string>

#include "battle/unit/Unit.h"
#include "engine/model/motion.h"

class FigureUnit : public Unit {
  CLASS(FigureUnit, Unit)

  const GameTable::RoomFigure::Param* Data = nullptr;  // none for one of a story

  void SetData(int32_t tableId) override;

 protected:
  bool InBattle() const override { return false; }
};

namespace GameSupport {

// Null when the row of RoomFigure or its model is missing. In the private room figures are posed, not moved.
FigureUnit* CreateFigure(int32_t tableId, const std::string& faceAnimatorPath = "",
                         bool inPrivateRoom = false);
FigureUnit* CreateFigure(const std::string& figurePath, const std::string& faceAnimatorPath);  // of a story
FigureUnit* CreateFigureWeapon(int32_t tableId);                                               // on its stand
Controller* FigureMotions(const std::string& model);  // by the Model of its row; null when they are missing

}  // namespace GameSupport
