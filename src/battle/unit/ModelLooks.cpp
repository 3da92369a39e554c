/*
 * Collects the bones, meshes, materials and effects of a model, and answers questions about them
 * by name or index. GetBones builds the lists anew and must run again after parts were exchanged,
 * or they describe the old model. Since it leaves out what is switched off, a hidden model is
 * shown while it searches.
 */
#include "battle/unit/ModelLooks.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"
#include "engine/effect/particle_system.h"

REGISTER_CLASS(ModelLooks)

// --- Finding them

void ModelLooks::GetBones() {
  // Both change materials over time, and the lists of these are about to be replaced.
  stop("Flash");
  stop("Dissolve");
  const bool shown = mIsShowMesh;
  if (!shown) ShowMesh(true);  // a mesh that is off belongs to a part that isn't worn
  FindBones();
  FindMeshes();
  // Hides the new lists, so that parts added meanwhile are hidden as well.
  if (!shown) ShowMesh(false);
}

void ModelLooks::FindBones() {
  m_dicBone_.clear();
  listBoneName_.clear();
  if (!root) return;
  const auto add = [this](const auto& self, SceneObject& bone) -> void {
    // The first bone of a name wins, and the name is listed only then, so both collections agree.
    // A bone that is off is left out, but its children are still visited.
    if (bone.activeSelf() && m_dicBone_.try_emplace(bone.name, &bone).second)
      listBoneName_.push_back(bone.name);
    for (size_t i = 0; i < bone.childCount(); ++i) self(self, *bone.childAt(i));
  };
  add(add, *root);
}

void ModelLooks::FindMeshes() {
  listMesh.clear();
  meshMaterials_.clear();
  ListMtrl.clear();
  ListFaceMtrl.clear();
  originalLooks_.clear();
  particles_.clear();

  std::vector<Renderer*> stiff;
  for (Renderer* mesh : object()->getAllInChildren<Renderer>()) {
    if (!mesh->enabled()) continue;
    const bool byBones = mesh->classInfo().isA(SkinnedRenderer::staticClass());
    if (byBones)
      listMesh.push_back(mesh);
    else if (!m_owner || mesh->object()->layer() == m_owner->object()->layer())
      stiff.push_back(mesh);
  }
  // Marks where the meshes moved by bones end: with 3 of them and 2 stiff ones, indices 3 and 4
  // are never taken for a face.
  const size_t moved = listMesh.size();
  listMesh.insert(listMesh.end(), stiff.begin(), stiff.end());

  for (size_t i = 0; i < listMesh.size(); ++i) {
    Renderer* mesh = listMesh[i];
    const std::string& name = mesh->object()->name;
    if (name == "emotion_shy") {
      shyFaceMeshObj = mesh->object();
      shyFaceMeshObj->setActive(false);
    }
    mesh->castsShadow = false;  // the unit throws one for all
    // Stored in the order of listMesh, so the same index serves both.
    meshMaterials_.push_back(mesh->materials);
    const bool isFace =
        i < moved && (name.find("face") != std::string::npos || name.find("Face") != std::string::npos);
    for (const Ref<Material>& material : mesh->materials) {
      // No backup for the single material, as they are backed up together below, once ListMtrl is
      // complete.
      AddMtrl(material, false);
      if (isFace && material) ListFaceMtrl.push_back(material);
    }
  }
  for (const Ref<Material>& material : ListMtrl) originalLooks_.emplace_back(material, material->look());
  BackupOriginalShaderProperties(true);
  // Only effects that are on now: ShowMesh(true) switches on whatever is listed, and would wake
  // one that was meant to be off.
  for (ParticleSystem* effect : object()->getAllInChildren<ParticleSystem>())
    if (effect->object()->active()) particles_.push_back(effect);
}

// --- Bones

SceneObject* ModelLooks::GetBoneByName(std::string_view boneName) const {
  const auto found = m_dicBone_.find(boneName);
  return found == m_dicBone_.end() ? nullptr : found->second.get();
}

std::string ModelLooks::GetBoneName(int32_t index) const {
  return index >= 0 && static_cast<size_t>(index) < listBoneName_.size()
             ? listBoneName_[static_cast<size_t>(index)]
             : std::string();
}

SceneObject* ModelLooks::GetBone(int32_t index) const { return GetBoneByName(GetBoneName(index)); }

// The reverse of GetBoneName, with -1 for a name that isn't listed. Indices hold only until the
// next GetBones.
int32_t ModelLooks::GetBoneIndex(std::string_view name) const {
  const auto found = std::find(listBoneName_.begin(), listBoneName_.end(), name);
  return found == listBoneName_.end() ? -1 : static_cast<int32_t>(found - listBoneName_.begin());
}

// --- Meshes

void ModelLooks::ShowMesh(bool enable) {
  mIsShowMesh = enable;
  for (const Ref<Renderer>& mesh : listMesh)
    if (mesh) mesh->setEnabled(enable);
  // The loop runs over a copy, so it isn't disturbed if switching an effect changes the list.
  for (const auto* effects : {&particles_, &ListAttachedParticle})
    for (const Ref<ParticleSystem>& effect : std::vector(*effects))
      if (effect) effect->object()->setActive(enable);
}

bool ModelLooks::HasMesh(std::string_view name) const {
  return std::any_of(listMesh.begin(), listMesh.end(), [&](const Ref<Renderer>& mesh) {
    // Asks whether the object is active. ShowMesh switches the renderer instead, so hiding the
    // model that way doesn't change the answer.
    return mesh && mesh->object()->active() && mesh->object()->name == name;
  });
}

Renderer* ModelLooks::GetMeshByName(std::string_view name) const {
  // Finds inactive meshes, too: "emotion_shy" is found here while it is hidden, but not by
  // HasMesh.
  const auto found = std::find_if(listMesh.begin(), listMesh.end(), [&](const Ref<Renderer>& mesh) {
    return mesh && mesh->object()->name == name;
  });
  return found == listMesh.end() ? nullptr : found->get();
}
