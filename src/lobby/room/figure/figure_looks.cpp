// How a posable figure looks: its costume, its face, and whether it steps back for another one.

#include "assets/ResourceMgr.h"
#include "core/util/scene_objects.h"
#include "lobby/room/figure/PosableFigure.h"
#include "state/GameInfo.h"

// --- Its costume

void PosableFigure::Dress(const FigureData& data) {
  const sSaveData& saved = data.saveData;
  Utility::SetLayer(object(), eLayer::Figure, true, eLayer::Pick);
  shy_ = object()->findInTree("emotion_shy");
  Utility::SetActive(shy_, false);
  face_ = getInChildren<Animator>();
  costume_ = getInChildren<CostumeBody>();
  // Monsters and weapons end here, with whatever face and costume were found but without costume
  // colours.
  if (!costume_ || data.Kind() != eContentsPosKind::COSTUME) return;

  costumeId_ = data.tableData->ContentsIndex;
  isDyed_ = saved.UseDye;
  CostumeBody::FigureDress dress{costumeId_, data.CostumeColor, data.CostumeStateFlag};
  // Older poses were stored without dye colours, so there are none to hand on.
  if (saved.Version >= sSaveData::VERSION) dress.OwnPartsColors = saved.PartsColors;
  costume_->InitCostumeBody(dress);
  if (!face_) return;
  // The name up to its first underscore: "Abc_01" loads Unit/Character/Abc_L/Abc_H. Without an
  // underscore the whole name counts.
  const std::string hero = object()->name.substr(0, object()->name.find('_'));
  face_->controller =
      ResourceMgr::LoadFromAssetBundle<Controller>("unit", fillIn("Unit/Character/{0}_L/{0}_H", hero));
}

const DyeingData* PosableFigure::OwnDye() const {
  const auto costume = costume_ ? account().GetDyeingData(costumeId_) : nullptr;
  // A costume whose IsFirstDyeing is still set counts as not dyed. The data stays the account's;
  // callers here copy from it at once.
  return costume && costume->DyeingData && !costume->DyeingData->IsFirstDyeing ? costume->DyeingData.get()
                                                                               : nullptr;
}

PosableFigure::Choices PosableFigure::GetAttachObjectsInfo() const {
  Choices choices;
  if (!costume_) return choices;
  choices.HasHair = costume_->HasHair();
  choices.HasAccessory = costume_->HasAccessory();
  choices.HasOtherParts = costume_->HasOtherParts();
  choices.HasColor = CostumeBody::HasColor(costumeId_, choices.ColorCount);
  choices.UseDye = costume_->TableData && costume_->TableData->UseDyeing > 0 && OwnDye();
  // The dye counts as one more colour, behind the costume's own.
  choices.ColorCount += choices.UseDye;
  return choices;
}

void PosableFigure::SetCostumeBody(int32_t colorIndex, int32_t flag) {
  if (!costume_) return;
  CostumeBody::PartsColors colors;
  if (const DyeingData* dye = OwnDye())
    std::copy_n(dye->PartsColorList.begin(), colors.size(), colors.begin());
  const Choices choices = GetAttachObjectsInfo();
  // With three colours and a dye the count is 4, so index 3 means the dye. Without a dye no index
  // does.
  isDyed_ = choices.UseDye && colorIndex >= choices.ColorCount - 1;
  // From now on Save writes the dye anew instead of keeping what was stored.
  mChangeCostumeFigure = true;
  costume_->SetCostumeBody(costumeId_, colorIndex, flag, colors);
}

void PosableFigure::SetColor(float value) {
  // Own colours come back first, or a second dimming would remember the dark ones as the figure's
  // own. A value of 1 or more does only this.
  for (const auto& [material, color] : dimmed_)
    if (material) material->setColor("_Color", color);
  dimmed_.clear();
  if (value >= 1) return;
  for (const Renderer* mesh : object()->getAllInChildren<Renderer>()) {
    // What lies on the Pick layer keeps its brightness.
    if (mesh->object()->layer() == toNumber(eLayer::Pick)) continue;
    for (Material* material : mesh->materials) {
      if (!material || !material->has("_Color")) continue;
      const Color own = material->color("_Color");
      dimmed_.emplace_back(material, own);
      material->setColor("_Color", {value, value, value, own.a});
    }
  }
}

// --- Its face

void PosableFigure::PlayFigureFaceAni(const GameTable::RoomAction::Param* action) {
  using enum eFaceAnimation;
  const eFaceAnimation face = action ? enumValue(action->Action, FaceIdle) : FaceIdle;
  const eFaceAnimation mouth = action ? enumValue(action->Action2, None) : None;
  const auto isOne = [&](auto... of) { return ((face == of || mouth == of) || ...); };
  Utility::SetActive(shy_, isOne(FaceShy, MouthShy));
  if (costume_ && isOne(FaceSurprise, FaceSurprise02, MouthSurprise, MouthSurprise02))
    costume_->SetSurpriseEye();
  else if (costume_)
    costume_->SetNormalEye();

  if (!face_) return;
  // A mouth other than None can only come from an action, so action isn't null where its weight is
  // read.
  face_->setLayerWeight(1, mouth == None ? 0 : action->Weight2);
  face_->play(enumName(face), 0);
  face_->play(enumName(mouth == None ? MouthIdle : mouth), 1);
  // Stops both layers, so face and mouth are held instead of played.
  face_->speed = 0;
}
