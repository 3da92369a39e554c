#pragma once
// PosableFigure: a FigureUnit that players pose, dress and take pictures of. The figures of stories and books
// need none of this.
//
// A pose is matched by the order of its bones: a model has to keep those that it has for as long as there are
// rooms with it.

#include "battle/player/costume/CostumeBody.h"
#include "battle/unit/FigureUnit.h"
#include "engine/model/animator.h"
#include "lobby/room/figure/EditableBone.h"
#include "lobby/room/figure/FigureData.h"

class PosableFigure : public Component {
  CLASS(PosableFigure, Component)

  // --- Set in its template
  std::vector<eEditableBoneType> ListExceptEditableBone;  // that nobody may turn, nor those that hang on them
  FIELDS(ListExceptEditableBone)

  // Dressed and in its pose; null when its row or its model is missing.
  static PosableFigure* Make(const FigureData& data, SceneObject* room);

  // --- Its pose
  void Save(sSaveData& into) const;  // the dye stays as it was saved, unless somebody has dressed it since
  void Load(const sSaveData& pose);
  void ResetFigure();                          // as it was made, in the middle of the room
  void StrikePose(const std::string& motion);  // in which that one begins, on the ground where it stands
  bool SaveToFile(const std::string& path) const;
  bool LoadFromFile(const std::string& path);
  std::vector<Ref<EditableBone>> Bones;

  // --- What the player takes hold of
  void ShowAllSelectObject(bool show);              // the handles of all bones, none of them taken
  void ShowBodyRotateAxis(bool show);               // one without a pelvis has none
  void UpdateSelectObj(const SceneObject& camera);  // once a frame: they follow it and face the camera

  // --- Its looks (figure_looks.cpp)
  void SetColor(float value);  // below 1 it steps back into the dark
  // The face that the action names, held still. Null, and names that no face has: it rests.
  void PlayFigureFaceAni(const GameTable::RoomAction::Param* action);
  void SetCostumeBody(int32_t colorIndex, int32_t flag);

  // What its costume lets one change.
  struct Choices {
    bool HasHair = false, HasAccessory = false, HasOtherParts = false, HasColor = false;
    int32_t ColorCount = 1;
    bool UseDye = false;  // the last colour is the player's own dye
  };
  Choices GetAttachObjectsInfo() const;

 private:
  SceneObject* FindBone(std::string_view name) const;  // without the skeleton's name in front
  float Ground() const;                                // that its lowest foot touches
  void AddBones();
  void AddBone(eEditableBoneType type, std::string_view name, std::string_view joint);
  void AddColliders();
  Bounds Space() const;  // that it takes in the world
  void FitIntoRoom();
  void Dress(const FigureData& data);
  const DyeingData* OwnDye() const;  // null when the player hasn't dyed this costume

  Ref<RotateAxis> bodyRings_;
  Ref<CostumeBody> costume_;
  int32_t costumeId_ = 0;
  bool mChangeCostumeFigure = false;  // somebody has dressed it since it was saved
  bool isDyed_ = false;
  Ref<Animator> face_;
  Ref<SceneObject> shy_;                                 // red cheeks
  std::vector<std::pair<Ref<Material>, Color>> dimmed_;  // with their own colours
};
