#include "battle/world/factory.h"

#include "assets/ResourceMgr.h"
#include "battle/actions/attack/ActionPlayerMinionSummonMinion.h"
#include "battle/player/PlayerMinion.h"
#include "battle/projectiles/Projectile.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "core/util/scene_objects.h"
#include "engine/effect/particle_system.h"
#include "state/GameInfo.h"

// A minion of the player needs no eye for the player: what a monster does to summon others becomes this.
static void letItSummon(PlayerMinion& minion, Unit* owner) {
  const ClassInfo* type = ClassInfo::find("ActionEnemySummonMinion");
  Component* asEnemy = type ? minion.object()->get(*type) : nullptr;
  if (!asEnemy) return;
  auto* summon = minion.object()->add<ActionPlayerMinionSummonMinion>();
  summon->SetSuperPlayer(owner);
  summon->Init(0, {});
  summon->InitAfterOwnerInit();
  destroy(asEnemy);
}

namespace GameSupport {

Projectile* CreateProjectile(std::string_view path) {
  auto* projectile = ResourceMgr::CreateFromAssetBundle<Projectile>("projectile", path);
  if (projectile) projectile->object()->setActive(true);
  return projectile;
}

Unit* CreateUnitWeapon(std::string_view path, bool bautoinit) {
  auto* weapon = ResourceMgr::CreateFromAssetBundle<Unit>("unit", path);
  if (!weapon || !bautoinit) return weapon;
  weapon->Init(0, eCharacterType::Other, "");
  weapon->Deactivate();
  return weapon;
}

PlayerMinion* CreatePlayerMinion(int32_t tableId, Unit* owner) {
  const auto* row = GameInfo::Instance()->GetMonsterData(tableId);
  if (!row || !owner) return nullptr;
  const bool hasVariant = row->Platform == 1 && AppMgr::Instance()->ResPlatform == Config::eResPlatform::aos;
  SceneObject* object =
      ResourceMgr::CreateFromAssetBundle("unit", "Unit/" + row->ModelPb + (hasVariant ? "_aos" : ""));
  if (!object) return nullptr;

  if (Unit* enemy = object->get<Unit>()) destroy(enemy);
  auto* minion = object->add<PlayerMinion>();
  if (FSaveData::Instance()->Graphic == 0) minion->RemoveShadow();
  minion->Init(tableId, eCharacterType::Monster, "");
  minion->Deactivate();
  owner->AddPlayerMinion(minion);
  minion->Owner = owner;
  letItSummon(*minion, owner);
  return minion;
}

ParticleSystem* CreateParticle(std::string_view path, SceneObject* parent) {
  auto* effect = ResourceMgr::Instantiate<ParticleSystem>("effect", path, /*inactiveLoad=*/true);
  if (!effect) return nullptr;
  effect->object()->setParent(parent);
  Utility::InitTransform(effect->object());
  return effect;
}

}  // namespace GameSupport
