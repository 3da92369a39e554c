#include "battle/unit/ModelLooks.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(ModelLooks)
void ModelLooks::GetBones() {}
auto ModelLooks::GetBoneByName(std::string_view boneName) const -> SceneObject* { return {}; }
auto ModelLooks::GetBoneName(int32_t index) const -> std::string { return {}; }
auto ModelLooks::GetBone(int32_t index) const -> SceneObject* { return {}; }
auto ModelLooks::GetBoneIndex(std::string_view name) const -> int32_t { return {}; }
void ModelLooks::ShowMesh(bool enable) {}
auto ModelLooks::HasMesh(std::string_view name) const -> bool { return {}; }
auto ModelLooks::GetMeshByName(std::string_view name) const -> MeshRenderer* { return {}; }
void ModelLooks::AddMtrl(Material* mtrl, bool backup) {}
void ModelLooks::RemoveMtrl(Material* mtrl) {}
void ModelLooks::SetShaderColor(std::string_view propertyName, const Color& color) {}
auto ModelLooks::GetShaderColor(std::string_view propertyName, int32_t mtrlIndex) const -> Color {
  return {};
}
void ModelLooks::SetShaderAlpha(std::string_view propertyName, float alpha) {}
void ModelLooks::SetShaderFloat(std::string_view propertyName, float value) {}
void ModelLooks::BackupOriginalShaderProperties(bool backupOriginalColor) {}
void ModelLooks::RestoreOriginalColor() {}
void ModelLooks::RestoreOriginalColor(std::string_view propertyName) {
  for (const Original& original : originals_)
    if (original.material && original.value == propertyName)
      original.material->setColor(propertyName,
                                  {original.was.x, original.was.y, original.was.z, original.was.w});
}
void ModelLooks::SetOriginalShaderColor() {}
void ModelLooks::SetFlash(const Color& color, float min, float max, float duration,
                          Callback<void()> callbackOnEnd) {}
void ModelLooks::SetShader(Look* shader) {}
void ModelLooks::ChangeShader(Look* compareShader, Look* changeShader) {}
void ModelLooks::RestoreOriginalShader() {}
auto ModelLooks::GetAllMtrl() const -> std::vector<Ref<Material>> { return {}; }
void ModelLooks::SetMtrl(Material* mtrl, Texture* mainTex, std::string_view mainTextName) {}
void ModelLooks::RestoreMtrl() {}
void ModelLooks::SetMaskTexture(Texture* texMask) {}
void ModelLooks::SetPartsColor(int32_t index, const Color& color) {}
