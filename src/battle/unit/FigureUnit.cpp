/*
 * Builds figures and weapons for show from asset bundles. Figures are made from a model path,
 * given directly or by a table row, and then initialised; a weapon only gets the data of its row.
 * In the private room a figure first loses its animation player, after Idle01 was started on it.
 */
#include "battle/unit/FigureUnit.h"

#include "assets/ResourceMgr.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "core/FSaveData.h"
#include "core/util/texts.h"
#include "state/GameInfo.h"

REGISTER_CLASS(FigureUnit)

void FigureUnit::SetData(int32_t id) {
  // For an unknown id Data becomes null, while tableId, health and folder keep what they had.
  Data = Rows().FindRoomFigure(id);
  if (!Data) return;
  tableId = id;
  maxHp = curHp = 1;
  folder = Utility::GetFolderFromPath(Data->Model);
}

static FigureUnit* make(const std::string& model) {
  auto* figure = ResourceMgr::CreateFromAssetBundle<FigureUnit>(
      "unit", fillIn("Unit/{0}_F/{1}_F", model, Utility::GetNameFromPath(model)));
  // The lowest graphics setting goes without shadows.
  if (figure && FSaveData::Instance()->Graphic < 1) figure->RemoveShadow();
  return figure;
}

Controller* GameSupport::FigureMotions(const std::string& model) {
  return ResourceMgr::LoadFromAssetBundle<Controller>("unit", Utility::GetNameFromPath(model) + "_F");
}

// As it stands about. Players pose it from there on.
static void holdStill(AniEvent& animations, const std::string& model) {
  if (auto* animator = animations.get<Animator>()) {
    animator->controller = GameSupport::FigureMotions(model);
    animator->play("Idle01");
    // Idle01 has to be started before the animator goes, and the controller set before that, since
    // the state belongs to it.
    destroy(animator);
  }
  destroy(&animations);
}

FigureUnit* GameSupport::CreateFigure(int32_t tableId, const std::string& faceAnimatorPath,
                                      bool inPrivateRoom) {
  const auto* row = Rows().FindRoomFigure(tableId);
  // A figure exists only if its row does, so row needs no further test below.
  FigureUnit* figure = row ? make(row->Model) : nullptr;
  if (!figure) return nullptr;
  if (inPrivateRoom && row->ContentsType == toNumber(eContentsPosKind::COSTUME))
    figure->object()->add<CostumeUnit>()->InitCostumeChar(row->ContentsIndex);
  if (auto* animations = inPrivateRoom ? figure->getInChildren<AniEvent>() : nullptr)
    holdStill(*animations, row->Model);
  figure->Init(tableId, eCharacterType::Figure, faceAnimatorPath);
  return figure;
}

FigureUnit* GameSupport::CreateFigure(const std::string& figurePath, const std::string& faceAnimatorPath) {
  // A story names a path and has no row, but Init wants an id.
  constexpr int32_t kOfNoRow = 101001;
  FigureUnit* figure = make(figurePath);
  if (figure) figure->Init(kOfNoRow, eCharacterType::Figure, faceAnimatorPath);
  return figure;
}

FigureUnit* GameSupport::CreateFigureWeapon(int32_t tableId) {
  const auto* row = Rows().FindRoomFigure(tableId);
  if (!row) return nullptr;
  auto* weapon = ResourceMgr::CreateFromAssetBundle<FigureUnit>("item", "Item/Weapon/" + row->Model);
  // Init isn't called here: a weapon has no character type and no face.
  if (weapon) weapon->SetData(tableId);
  return weapon;
}
