/*
 * Turns the number of a colour, a set of flags and optional dye colours into what the model shows.
 * The public ways of dressing all end in Dress, which finds the costume's row, copies the material
 * of the chosen colour into its slot, paints or clears the dye and then switches accessories, hair
 * and other parts. ColorsOf settles whose dye counts before that. Figures are dressed the same way
 * first; then their layers are set and the eye material is looked up, which SetEye needs.
 */
#include "battle/player/costume/CostumeBody.h"

#include "assets/ResourceMgr.h"
#include "core/AppMgr.h"
#include "core/util/scene_objects.h"
#include "state/GameInfo.h"

REGISTER_CLASS(CostumeBody)

namespace {

constexpr std::array<std::string_view, 3> kPartsColors = {"_PartsColorR", "_PartsColorG", "_PartsColorB"};
constexpr std::string_view kMask = "_PartsColorMask";

// Materials that fail this test are left alone by Paint, whether the costume is dyed or not.
bool takesDye(const Material& material) {
  return material.number("_UsePartsColor") >= 1 && material.has("_UsePartsColor") && material.has(kMask);
}

// The enum holds bit positions, not masks: for a flag with number 2, flags of 4 give 4 >> 2 & 1 =
// 1.
constexpr bool isSet(int32_t flags, eCostumeStateFlag flag) { return flags >> toNumber(flag) & 1; }

}  // namespace

// Few models have a form of their own for Android.
const SceneObject* CostumeBody::FindModel(const std::string& model) {
  const bool isAos = AppMgr::Instance()->ResPlatform == AppMgr::eResPlatform::aos;
  // A missing Android model is no error: the common one is taken instead.
  const auto* own =
      isAos ? ResourceMgr::LoadFromAssetBundle<SceneObject>("item", "Item/" + model + "_aos") : nullptr;
  return own ? own : ResourceMgr::LoadFromAssetBundle<SceneObject>("item", "Item/" + model);
}

// --- Dressing

void CostumeBody::onStarted() {
  // Dress may have run before the start. Painting without dye now would take the mask off again.
  if (mSettingCostume) return;
  for (const CostumeResMaterial& part : kCostumeResMaterialList)
    if (part.kMesh)
      for (Material* material : part.kMesh->materials) Paint(material, false, {});
}

void CostumeBody::InitCostumeBody(const CharData& chardata) {
  SetCostumeBody(chardata.EquipCostumeID, chardata.CostumeColor, chardata.CostumeStateFlag,
                 chardata.DyeingData.get());
}

void CostumeBody::SetCostumeBody(int32_t costumeid, int32_t costumecolor, int32_t costumestateflag,
                                 const DyeingData* dyeingData) {
  Dress(costumeid, costumecolor, costumestateflag, ColorsOf(costumeid, dyeingData));
}

void CostumeBody::SetCostumeBody(int32_t costumeid, int32_t costumecolor, int32_t costumestateflag,
                                 const PartsColors& partsColors) {
  Dress(costumeid, costumecolor, costumestateflag, partsColors);
}

CostumeBody::Dye CostumeBody::ColorsOf(int32_t costumeId, const DyeingData* dyeingData) {
  // The account is asked only if the caller brought no dye data. What it returns is held in own to
  // the end of the function, because dyeingData points into it.
  const auto own = dyeingData ? nullptr : account().GetDyeingData(costumeId);
  if (own) dyeingData = own->DyeingData.get();
  if (!dyeingData) return {};
  PartsColors colors;
  // Until the first dyeing is over, the regions show the base colours from the costume's row
  // instead of the saved list.
  for (size_t i = 0; i < colors.size(); ++i)
    colors[i] = dyeingData->IsFirstDyeing ? FindCostumeBaseColor(costumeId, static_cast<int32_t>(i))
                                          : dyeingData->PartsColorList[i];
  return colors;
}

void CostumeBody::Dress(int32_t costumeid, int32_t costumecolor, int32_t costumestateflag, const Dye& dye) {
  // For an unknown costume TableData becomes null and the model keeps its look.
  TableData = Rows().FindCostume(costumeid);
  if (!TableData) return;
  mSettingCostume = true;
  // With a ColorCnt of 3, the numbers 0 to 2 are the costume's own colours and 3 is the dye.
  const bool isDyed = costumecolor >= TableData->ColorCnt;

  for (const CostumeResMaterial& part : kCostumeResMaterialList) {
    if (!part.kMesh) continue;
    const std::vector<Ref<Material>>& materials = part.kMesh->materials;
    // As unsigned numbers, negative values become huge. Such a slot fails the bound below and
    // changes nothing, while such a colour falls back to material 0. The dye does so too: colour 3
    // with three materials starts from the first one and is painted over it.
    const auto slot = static_cast<size_t>(part.kMaterialIndex), color = static_cast<size_t>(costumecolor);
    if (slot < materials.size() && materials[slot] && !part.kMaterialList.empty())
      if (const Material* own = part.kMaterialList[color < part.kMaterialList.size() ? color : 0])
        materials[slot]->takeFrom(*own);
    // Every material of the mesh is painted, not just the one in the slot, and only after the
    // copy, so that mask and colours land on the material that will be seen.
    for (Material* material : materials) Paint(material, isDyed, dye);
  }
  for (SceneObject* accessory : kAttachList) {
    if (!accessory) continue;
    if (const auto* mesh = accessory->get<SkinnedRenderer>())
      for (Material* material : mesh->materials) Paint(material, isDyed, dye);
    // A set bit takes the accessories off.
    accessory->setActive(!isSet(costumestateflag, eCostumeStateFlag::CSF_ATTACH_1));
  }
  ChooseHair(TableData->HairModel, isSet(costumestateflag, eCostumeStateFlag::CSF_HAIR));
  // Without a replacement the base parts stay as they are, whatever the flag says.
  if (!AttachOtherParts) return;
  const bool showsOthers = isSet(costumestateflag, eCostumeStateFlag::CSF_ATTACH_2);
  Utility::SetActive(BaseOtherParts, !showsOthers);
  AttachOtherParts->setActive(showsOthers);
}

void CostumeBody::Paint(Material* mtrl, bool bDyeing, const Dye& dye) const {
  if (!mtrl || !takesDye(*mtrl)) return;
  // Without dye the mask is removed, so a material that was dyed earlier shows its own colours
  // again.
  mtrl->setTexture(kMask, bDyeing ? TexPartsColor.get() : nullptr);
  // If dye is wanted but there are no colours for it, the mask is set and the colours already in
  // the material stay.
  if (!bDyeing || !TexPartsColor || !dye) return;
  for (size_t i = 0; i < kPartsColors.size(); ++i) mtrl->setColor(kPartsColors[i], (*dye)[i]);
}

// --- Hair

// Nobody is bald because the costume's hair is missing.
void CostumeBody::ChooseHair(const std::string& model, bool showsOwn) {
  if (model.empty()) return;
  // The hair is made once and used again by later calls. If it could not be made, the next call
  // tries again.
  if (!_costumehair) _costumehair = AttachHair(model);
  Utility::SetActive(kBaseHair, showsOwn || !_costumehair);
  Utility::SetActive(_costumehair, !showsOwn);
}

SceneObject* CostumeBody::AttachHair(const std::string& strmodel) {
  const SceneObject* model = FindModel(strmodel);
  SceneObject* hair = model ? ResourceMgr::Instantiate(model) : nullptr;
  if (!hair) return nullptr;
  // Models spell the socket in two ways. Without either one the hair hangs on the body's own
  // object.
  SceneObject* head = object()->findInTree("Socket_head");
  if (!head) head = object()->findInTree("socket_head");
  hair->setParent(head ? head : object());
  Utility::InitTransform(hair);
  Utility::SetLayer(hair, object()->layer(), true);
  // The colliders are replaced only where the number matches; other springs keep those of their
  // template.
  for (SpringBones* springs : hair->getAll<SpringBones>())
    if (springs->colliders.size() == kColliderList.size()) springs->colliders = kColliderList;
  return hair;
}

// --- Figures

void CostumeBody::InitCostumeBody(const FigureDress& data) {
  Dress(data.CostumeId, data.CostumeColor, data.CostumeStateFlag,
        data.OwnPartsColors ? data.OwnPartsColors : ColorsOf(data.CostumeId, nullptr));
  // Collected after Dress, since the costume's hair may not exist before it.
  std::vector<Ref<SceneObject>> parts = kAttachList;
  parts.insert(parts.end(), {kBaseHair, _costumehair, BaseOtherParts, AttachOtherParts});
  for (SceneObject* part : parts)
    if (part) Utility::SetLayer(part, eLayer::Figure, true);

  // Cleared first, so that SetEye does nothing if no face with an eye material is found.
  mFaceMesh = nullptr;
  for (Renderer* mesh : object()->getAllInChildren<Renderer>()) {
    const std::string& name = mesh->object()->name;
    if (name.find("face") == std::string::npos && name.find("Face") == std::string::npos) continue;
    const auto eye = std::find_if(mesh->materials.begin(), mesh->materials.end(), [](const Material* m) {
      return m && m->name.find("eye") != std::string::npos;
    });
    if (eye == mesh->materials.end()) continue;
    mFaceMesh = mesh;
    mEyeMtrlIndex = static_cast<size_t>(eye - mesh->materials.begin());
    return;
  }
}

void CostumeBody::SetEye(Material* eye) {
  // Both materials must be there: with only one of them, a changed eye could not be changed back.
  if (mFaceMesh && MtrlEyeNormal && MtrlEyeSurprise) mFaceMesh->materials[mEyeMtrlIndex] = eye;
}

// --- What can be changed

bool CostumeBody::HasColor(int32_t tableId, int32_t& colorCount) {
  const auto* row = Rows().FindCostume(tableId);
  if (!row) return false;
  colorCount = row->ColorCnt;
  // A single colour leaves nothing to choose, unless the costume can be dyed as well.
  return row->ColorCnt > 1 || (row->ColorCnt == 1 && row->UseDyeing == 1);
}

Color CostumeBody::FindCostumeBaseColor(int32_t tableId, int32_t index) {
  using Row = GameTable::Costume::Param;
  constexpr std::array kColumns = {&Row::BaseColor1, &Row::BaseColor2, &Row::BaseColor3};
  const Row* row = Rows().FindCostume(tableId);
  // A negative index becomes huge here and fails the bound, just like one past the last column.
  const auto column = static_cast<size_t>(index);
  const std::vector<std::string> parts =
      row && column < kColumns.size() ? split(row->*kColumns[column], U',') : std::vector<std::string>();
  // An unknown costume, a bad index or fewer than three numbers gives opaque black. "255,128,0"
  // gives 1, about 0.5 and 0; a part that is not a number counts as 0.
  if (parts.size() < 3) return {0, 0, 0, 1};
  const auto share = [&](size_t i) { return static_cast<float>(parseInt32(parts[i]).value_or(0)) / 255; };
  return {share(0), share(1), share(2), 1};
}
