/*
 * Puts table data on monsters that already exist: a texture on their materials, and a stage's
 * options on the enemies among them. A missing texture, table or group leaves them as they are.
 */
#include "battle/enemy/monster_rows.h"

#include "assets/ResourceMgr.h"
#include "battle/enemy/Enemy.h"
#include "battle/unit/AniEvent.h"
#include "core/util/texts.h"
#include "state/GameInfo.h"

void SetMonsterTexture(const sheets::Monster::Param& row, const std::vector<Ref<Renderer>>& meshes,
                       const AniEvent* aniEvent) {
  if (row.Texture.empty()) return;
  auto* texture = ResourceMgr::LoadFromAssetBundle<Texture>("model_monster", fillIn("{0}.png", row.Texture));
  if (!texture) return;
  std::vector<Ref<Material>> materials;
  for (const Renderer* mesh : meshes)
    if (mesh) materials.emplace_back(mesh->material());
  // The event's materials stand in only for an empty list; a list of nothing but null meshes
  // changes nothing.
  if (meshes.empty() && aniEvent) materials = aniEvent->ListMtrl;
  for (Material* material : materials)
    if (material) material->setTexture("_MainTex", texture);
}

void AddStageOptions(const std::vector<Ref<Unit>>& monsters, int32_t stageBOSetGroupId) {
  const auto table = account().GameClientTable;
  if (stageBOSetGroupId < 1 || !table) return;
  for (const auto& row : table->StageBOSets) {
    if (row.Group != stageBOSetGroupId) continue;
    for (const int32_t set : Utility::SplitToInts(replaceAll(row.StageBOSetList, " ", "")))
      for (Unit* unit : std::vector(monsters))
        for (auto* enemy = dynamic_cast<Enemy*>(unit); enemy; enemy = enemy->ChangeEnemy)  // and second forms
          enemy->AddBOSet(set);
  }
}
