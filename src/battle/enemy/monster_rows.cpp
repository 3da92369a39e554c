#include "battle/enemy/monster_rows.h"

#include "assets/ResourceMgr.h"
#include "battle/unit/AniEvent.h"

void SetMonsterTexture(const sheets::Monster::Param& row, const std::vector<Ref<Renderer>>& meshes,
                       const AniEvent* aniEvent) {
  if (row.Texture.empty()) return;
  auto* texture = ResourceMgr::LoadFromAssetBundle<Texture>("model_monster", format("{0}.png", row.Texture));
  if (!texture) return;
  std::vector<Ref<Material>> materials;
  for (const Renderer* mesh : meshes)
    if (mesh) materials.emplace_back(mesh->material());
  if (meshes.empty() && aniEvent) materials = aniEvent->ListMtrl;
  for (Material* material : materials)
    if (material) material->setTexture("_MainTex", texture);
}
