#pragma once
// CostumeBody: dresses the model of a costume. The number of the colour picks one of the costume's own
// colours; one behind the last of them stands for the player's dye. Bits of eCostumeStateFlag choose between
// the character's own hair and the costume's, and take off what can be taken off.
//
// Each model's materials are its own, so two characters in one costume never colour each other.

#include "core/prelude.h"
#include "engine/model/renderer.h"
#include "engine/model/spring_bones.h"
#include "state/records/characters.h"

class CostumeBody : public Component {
  CLASS(CostumeBody, Component)

  using PartsColors = std::array<Color, 3>;  // of the regions that can be dyed

  // --- Set in its template
  struct CostumeResMaterial {
    Ref<SkinnedRenderer> kMesh;
    int32_t kMaterialIndex = 0;                // the slot that changes with the colour; outside of them none
    std::vector<Ref<Material>> kMaterialList;  // one for each colour
    FIELDS(kMesh, kMaterialIndex, kMaterialList)
  };
  std::vector<CostumeResMaterial> kCostumeResMaterialList;
  std::vector<Ref<SceneObject>> kAttachList;       // accessories
  Ref<SceneObject> kBaseHair;                      // the character's own
  std::vector<Ref<SpringCollider>> kColliderList;  // what the costume's hair keeps clear of
  Ref<Material> MtrlEyeNormal, MtrlEyeSurprise;
  Ref<SceneObject> BaseOtherParts, AttachOtherParts;  // one of them is shown
  Ref<Texture> TexPartsColor;                         // where pictures can be dyed
  FIELDS(kCostumeResMaterialList, kAttachList, kBaseHair, kColliderList, MtrlEyeNormal, MtrlEyeSurprise,
         BaseOtherParts, AttachOtherParts, TexPartsColor)

  // --- Dressing. Without dye data those of the account count. An unknown costume changes nothing.
  void InitCostumeBody(const CharData& chardata);
  void SetCostumeBody(int32_t costumeid, int32_t costumecolor, int32_t costumestateflag,
                      const DyeingData* dyeingData);
  void SetCostumeBody(int32_t costumeid, int32_t costumecolor, int32_t costumestateflag,
                      const PartsColors& partsColors);
  SceneObject* AttachHair(const std::string& strmodel);  // none when it is missing

  // --- Figures of the figure room
  struct FigureDress {
    int32_t CostumeId = 0;
    int32_t CostumeColor = 0;
    int32_t CostumeStateFlag = 0;
    std::optional<PartsColors> OwnPartsColors;  // those saved before figures had their own take the account's
  };
  void InitCostumeBody(const FigureDress& data);
  void SetNormalEye() { SetEye(MtrlEyeNormal); }
  void SetSurpriseEye() { SetEye(MtrlEyeSurprise); }

  // --- What can be changed
  bool HasHair() const { return _costumehair; }
  bool HasAccessory() const { return !kAttachList.empty(); }
  bool HasOtherParts() const { return AttachOtherParts; }
  static bool HasColor(int32_t tableId, int32_t& colorCount);  // the count stays for an unknown costume
  static Color FindCostumeBaseColor(int32_t tableId, int32_t index);  // before anybody dyed it

  SceneObject* CostumeHair() const { return _costumehair; }
  const GameTable::Costume::Param* TableData = nullptr;  // what it wears

  static const SceneObject* FindModel(const std::string& model);  // a template, for this kind of device

  void onStarted() override;  // whom nobody has dressed shows its own colours

 private:
  using Dye = std::optional<PartsColors>;
  static Dye ColorsOf(int32_t costumeId, const DyeingData* dyeingData);
  void Dress(int32_t costumeid, int32_t costumecolor, int32_t costumestateflag, const Dye& dye);
  void Paint(Material* mtrl, bool bDyeing, const Dye& dye) const;
  void ChooseHair(const std::string& model, bool showsOwn);
  void SetEye(Material* eye);

  Ref<SceneObject> _costumehair;
  Ref<Renderer> mFaceMesh;
  size_t mEyeMtrlIndex = 0;
  bool mSettingCostume = false;
};
