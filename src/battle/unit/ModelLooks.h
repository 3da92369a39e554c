#pragma once
// ModelLooks: the meshes, materials and bones of a unit's model, and the colours that battle gives them and
// takes back. GetBones finds them all; it is called again whenever parts of the model were exchanged.
//
// Values are named as in the look's file: "_Color", "_RimColor", "_Outline" … A material that lacks one is
// left alone.

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/prelude.h"
#include "engine/model/material.h"
#include "engine/model/renderer.h"

namespace engine {
class ParticleSystem;
}
class Unit;

class ModelLooks : public Component {
  CLASS(ModelLooks, Component)

  virtual void GetBones();

  // --- Bones; the first of a name counts. None for one that the model lacks.
  SceneObject* GetBoneByName(std::string_view boneName) const;
  std::string GetBoneName(int32_t index) const;
  SceneObject* GetBone(int32_t index) const;
  int32_t GetBoneIndex(std::string_view name) const;
  Ref<SceneObject> root;  // "root", else "Bip001"

  // --- Meshes
  void ShowMesh(bool enable);
  bool HasMesh(std::string_view name) const;  // and it is shown
  Renderer* GetMeshByName(std::string_view name) const;
  std::vector<Ref<Renderer>> listMesh;                    // those that bones move come first
  std::vector<Ref<ParticleSystem>> ListAttachedParticle;  // hidden with the meshes
  Ref<SceneObject> shyFaceMeshObj;                        // a blush, hidden until somebody shows it

  // --- Values of all its materials
  std::vector<Ref<Material>> ListMtrl;
  std::vector<Ref<Material>> ListFaceMtrl;
  void AddMtrl(Material* mtrl, bool backup);
  void RemoveMtrl(Material* mtrl);
  void SetShaderColor(std::string_view propertyName, const Color& color);
  Color GetShaderColor(std::string_view propertyName, int32_t mtrlIndex) const;  // white for none
  void SetShaderAlpha(std::string_view propertyName, float alpha);
  void SetShaderFloat(std::string_view propertyName, float value);

  // --- What they were before
  void BackupOriginalShaderProperties(bool backupOriginalColor);  // else only the rim
  void RestoreOriginalColor();
  void RestoreOriginalColor(std::string_view propertyName);  // this one alone
  void SetOriginalShaderColor();                             // the rim alone

  // --- For a moment; a new one ends the old one, and so does whatever exchanges parts of the model
  void SetFlash(const Color& color, float min, float max, float duration,
                Callback<void()> callbackOnEnd = {});  // of the rim
  void Dissolve(float duration, bool backward, const Color& color);

  // --- Another look, or one material for everything
  void SetShader(Look* shader);
  void ChangeShader(Look* compareShader, Look* changeShader);
  void RestoreOriginalShader();
  std::vector<Ref<Material>> GetAllMtrl() const;
  void SetMtrl(Material* mtrl, Texture* mainTex, std::string_view mainTextName);
  void RestoreMtrl();

  // --- Dye
  void SetMaskTexture(Texture* texMask);
  void SetPartsColor(int32_t index, const Color& color);  // 0 to 2

  FIELDS(ListAttachedParticle)

 protected:
  Ref<Unit> m_owner;
  bool mIsShowMesh = true;
  float m_aniSpeed_ = 1;  // that its animations were given; it stays the same while they are held

 private:
  struct Original {  // a value of a material, as it was
    Ref<Material> material;
    std::string_view name;
    MaterialValue value;
  };
  void FindBones();
  void FindMeshes();
  void Save(std::vector<Original>& into, std::initializer_list<std::string_view> names) const;
  Routine Flash(Color color, float min, float max, float duration, Callback<void()> callbackOnEnd);
  Routine Burn(float duration, bool backward, Color color);

  std::map<std::string, Ref<SceneObject>, std::less<>> m_dicBone_;
  std::vector<std::string> listBoneName_;
  std::vector<std::vector<Ref<Material>>> meshMaterials_;  // of each mesh, as they were found
  std::vector<std::pair<Ref<Material>, Ref<Look>>> originalLooks_;
  std::vector<Ref<ParticleSystem>> particles_;
  std::vector<Original> originals_;
  std::vector<Original> rims_;
};
