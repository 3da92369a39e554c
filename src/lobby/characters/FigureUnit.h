#pragma once
// FigureUnit: somebody to look at, who lives by his animations alone: the monsters of the collection book,
// figures in stories and rooms.

#include <string>

#include "battle/unit/Unit.h"

class FigureUnit : public Unit {
  CLASS(FigureUnit, Unit)

  const GameTable::RoomFigure::Param* Data = nullptr;  // none for one of a story

  void SetData(int32_t tableId) override;

 protected:
  bool InBattle() const override { return false; }
};

namespace GameSupport {

FigureUnit* CreateFigure(int32_t tableId);  // of a row of RoomFigure; null when it or its model is missing

}  // namespace GameSupport
