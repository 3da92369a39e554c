/*
 * Creates figures from rows of RoomFigure and gives them their data: the factory loads the model,
 * adapts it to the graphics setting and initialises it.
 */
#include "lobby/characters/FigureUnit.h"

#include "assets/ResourceMgr.h"
#include "core/FSaveData.h"
#include "core/util/texts.h"
#include "state/GameInfo.h"

REGISTER_CLASS(FigureUnit)

void FigureUnit::SetData(int32_t id) {
  Data = Rows().FindRoomFigure(id);
  // An unknown id leaves Data null and the other members untouched.
  if (!Data) return;
  tableId = id;
  maxHp = curHp = 1;
  folder = Utility::GetFolderFromPath(Data->Model);
}

FigureUnit* GameSupport::CreateFigure(int32_t tableId) {
  const auto* row = Rows().FindRoomFigure(tableId);
  if (!row) return nullptr;
  const std::string path = format("Unit/{0}_F/{1}_F", row->Model, Utility::GetNameFromPath(row->Model));
  auto* figure = ResourceMgr::CreateFromAssetBundle<FigureUnit>("unit", path);
  if (!figure) return nullptr;
  // Shadows are dropped at graphics settings below 1.
  if (FSaveData::Instance()->Graphic < 1) figure->RemoveShadow();
  figure->Init(tableId, eCharacterType::Figure, "");
  return figure;
}
