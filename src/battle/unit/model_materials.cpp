// What the materials of a unit's model go through in a battle.

#include "assets/ResourceMgr.h"
#include "battle/unit/ModelLooks.h"

namespace {

void set(Material& material, std::string_view name, const MaterialValue& value) {
  if (const auto* color = std::get_if<Color>(&value))
    material.setColor(name, *color);
  else if (const auto* number = std::get_if<float>(&value))
    material.setNumber(name, *number);
}

// Without a name every saved value is given back, with one only the property of that name.
template <class Originals>
void giveBack(const Originals& originals, std::string_view name = {}) {
  for (const auto& original : originals)
    if (original.material && (name.empty() || original.name == name))
      set(*original.material, original.name, original.value);
}

// Does something when a routine ends, however it does.
template <class Work>
struct AtEnd {
  Work work;
  explicit AtEnd(Work w) : work(std::move(w)) {}
  // When a coroutine is destroyed while it waits, its locals are destroyed too, so the work is
  // done even if the routine never reaches its last line. Copies are forbidden, or it would be
  // done twice.
  ~AtEnd() { work(); }
  AtEnd(const AtEnd&) = delete;
  AtEnd& operator=(const AtEnd&) = delete;
};

}  // namespace

// --- Which ones

void ModelLooks::AddMtrl(Material* mtrl, bool backup) {
  if (!mtrl || std::find(ListMtrl.begin(), ListMtrl.end(), mtrl) != ListMtrl.end()) return;
  ListMtrl.push_back(mtrl);
  // This takes the backup of all materials anew, so the colours they have now become the
  // originals. Add with backup only while the others wear their own colours.
  if (backup) BackupOriginalShaderProperties(true);
}

void ModelLooks::RemoveMtrl(Material* mtrl) {
  if (!mtrl) return;
  // Rim values of 1 are set before the material is forgotten. Its saved values go as well, so no
  // later restore touches it.
  mtrl->setNumber("_RimMax", 1);
  mtrl->setNumber("_RimMin", 1);
  std::erase_if(ListMtrl, [&](const Ref<Material>& m) { return m == mtrl; });
  for (auto* originals : {&originals_, &rims_})
    std::erase_if(*originals, [&](const Original& o) { return o.material == mtrl; });
}

// What the meshes wear now, unlike ListMtrl: null entries and repeated ones are kept, and during a
// dissolve it is the burning material.
std::vector<Ref<Material>> ModelLooks::GetAllMtrl() const {
  std::vector<Ref<Material>> all;
  for (const Ref<Renderer>& mesh : listMesh)
    if (mesh) all.insert(all.end(), mesh->materials.begin(), mesh->materials.end());
  return all;
}

// --- Their values

void ModelLooks::SetShaderColor(std::string_view propertyName, const Color& color) {
  for (const Ref<Material>& material : ListMtrl)
    if (material) material->setColor(propertyName, color);
}

Color ModelLooks::GetShaderColor(std::string_view propertyName, int32_t mtrlIndex) const {
  const auto index = static_cast<size_t>(mtrlIndex);
  return mtrlIndex >= 0 && index < ListMtrl.size() && ListMtrl[index] ? ListMtrl[index]->color(propertyName)
                                                                      : Color();
}

void ModelLooks::SetShaderAlpha(std::string_view propertyName, float alpha) {
  for (const Ref<Material>& material : ListMtrl)
    if (material) material->setColor(propertyName, material->color(propertyName).withAlpha(alpha));
}

void ModelLooks::SetShaderFloat(std::string_view propertyName, float value) {
  for (const Ref<Material>& material : ListMtrl)
    if (material) material->setNumber(propertyName, value);
}

// --- What they were before

void ModelLooks::Save(std::vector<Original>& into, std::initializer_list<std::string_view> names) const {
  // The earlier backup is dropped first. Only properties that a material has are saved, so giving
  // back never adds one.
  into.clear();
  for (const auto* materials : {&ListMtrl, &ListFaceMtrl})
    for (const Ref<Material>& material : *materials)
      for (const std::string_view name : names)
        if (const MaterialValue* value = material ? material->find(name) : nullptr)
          into.push_back({material, name, *value});
}

void ModelLooks::BackupOriginalShaderProperties(bool backupOriginalColor) {
  stop("Flash");  // or its colours would be taken for the unit's own
  // SetFlash passes false: the rims are saved anew for each flash, while the base colours keep
  // their older backup.
  if (backupOriginalColor) Save(originals_, {"_Color", "_HColor", "_SColor", "_Outline", "_OutlineColor"});
  Save(rims_, {"_RimColor", "_RimMin", "_RimMax"});
}

void ModelLooks::RestoreOriginalColor() {
  giveBack(originals_);
  giveBack(rims_);
}

void ModelLooks::RestoreOriginalColor(std::string_view propertyName) { giveBack(originals_, propertyName); }
void ModelLooks::SetOriginalShaderColor() { giveBack(rims_); }

// --- For a moment

void ModelLooks::SetFlash(const Color& color, float min, float max, float duration,
                          Callback<void()> callbackOnEnd) {
  BackupOriginalShaderProperties(false);
  restart("Flash", Flash(color, min, max, duration, std::move(callbackOnEnd)));
}

Routine ModelLooks::Flash(Color color, float min, float max, float duration, Callback<void()> callbackOnEnd) {
  {
    // Stands before the first change, so a flash that is cut short also gives the rims back.
    const AtEnd restored([this] { SetOriginalShaderColor(); });
    SetShaderColor("_RimColor", color);
    SetShaderFloat("_RimMin", min);
    SetShaderFloat("_RimMax", max);
    float passed = 0;
    do {
      // At m_aniSpeed_ 2 a flash of 0.2 seconds is over in 0.1. The loop checks at its end, so
      // even a duration of 0 shows for one step.
      passed += time::kPhysicsStep * m_aniSpeed_;
      co_await nextPhysicsStep();
    } while (passed < duration);
  }
  // Outside the block, so the rims are back before the callback runs. A flash that is stopped
  // early never gets here and calls nothing.
  callbackOnEnd();
}

void ModelLooks::Dissolve(float duration, bool backward, const Color& color) {
  stop("Dissolve");
  // A duration of 0 only ends a running dissolve; Burn divides by it.
  if (duration > 0) restart("Dissolve", Burn(duration, backward, color));
}

// All of it wears one material that burns away, and its own ones again at the end.
Routine ModelLooks::Burn(float duration, bool backward, Color color) {
  const auto* look =
      ResourceMgr::LoadFromAssetBundle<Material>("etc", "Etc/Material/mat_fx_graxul_die_dissolve");
  if (!look) co_return;
  // A copy, because its numbers change in each step and the loaded asset must keep its own.
  const Ref<Material> burning = Material::copyOf(*look);
  const AtEnd restored([this, burning] {
    // The meshes must let go of the copy before it is destroyed.
    RestoreMtrl();
    destroy(static_cast<Asset*>(burning.get()));
  });
  burning->setColor("_Main_Tex_Color", color);
  // Read before SetMtrl, after which the meshes wear only the burning one and the unit's main
  // texture could not be found through them.
  const std::vector<Ref<Material>> own = GetAllMtrl();
  SetMtrl(burning, own.empty() || !own[0] ? nullptr : own[0]->texture("_MainTex"), "_Main_Tex");
  for (float passed = 0; passed < duration; passed += time::kPhysicsStep) {
    const float share = passed / duration;
    // After a quarter of the time the power is 0.75, or 0.25 backward: it runs from 1 down towards
    // 0, or from 0 up.
    burning->setNumber("_Dissolve_power", backward ? share : 1 - share);
    co_await nextPhysicsStep();
  }
}

// --- Another look, or one material for everything

void ModelLooks::SetShader(Look* shader) {
  for (const Ref<Material>& material : ListMtrl)
    if (material) material->setLook(shader);
}

void ModelLooks::ChangeShader(Look* compareShader, Look* changeShader) {
  for (const Ref<Material>& material : ListMtrl)
    if (material && material->look() == compareShader) material->setLook(changeShader);
}

void ModelLooks::RestoreOriginalShader() {
  for (const auto& [material, look] : originalLooks_)
    if (material) material->setLook(look);
}

void ModelLooks::SetMtrl(Material* mtrl, Texture* mainTex, std::string_view mainTextName) {
  if (mtrl && mainTex) mtrl->setTexture(mainTextName, mainTex);
  for (const Ref<Renderer>& mesh : listMesh)
    if (mesh) mesh->materials.assign(mesh->materials.size(), mtrl);
}

void ModelLooks::RestoreMtrl() {
  // meshMaterials_ goes by the same index as listMesh, so a mesh added to or taken from one must
  // be in step with the other.
  for (size_t i = 0; i < listMesh.size(); ++i)
    if (listMesh[i]) listMesh[i]->materials = meshMaterials_[i];
}

// --- Dye

void ModelLooks::SetMaskTexture(Texture* texMask) {
  for (const Ref<Material>& material : ListMtrl)
    if (material && material->number("_UsePartsColor") >= 1) material->setTexture("_PartsColorMask", texMask);
}

void ModelLooks::SetPartsColor(int32_t index, const Color& color) {
  constexpr std::array<std::string_view, 3> kParts = {"_PartsColorR", "_PartsColorG", "_PartsColorB"};
  // Any index but 0, 1 and 2 is ignored, as is a material without a mask texture, so the mask has
  // to be set first.
  if (index < 0 || static_cast<size_t>(index) >= kParts.size()) return;
  for (const Ref<Material>& material : GetAllMtrl())
    if (material && material->texture("_PartsColorMask"))
      material->setColor(kParts[static_cast<size_t>(index)], color);
}
