/*
 * Builds characters, minions, weapons, projectiles, directors and effects from asset bundles and
 * brings them to the state in which a battle takes them over. The makers return null when their
 * template or table row is missing, so callers must check before use. Order matters inside them: a
 * character gets its data and flags before Init, and a minion is initialised before it is handed
 * to its owner. The kind of stage, read from the running World, decides about dress and clones.
 */
#include "battle/world/factory.h"

#include "assets/ResourceMgr.h"
#include "battle/actions/attack/ActionPlayerMinionSummonMinion.h"
#include "battle/player/Player.h"
#include "battle/player/PlayerMinion.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/projectiles/Projectile.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "core/util/scene_objects.h"
#include "core/util/texts.h"
#include "engine/effect/particle_system.h"
#include "screens/Director.h"
#include "state/GameInfo.h"

// A minion of the player needs no eye for the player: what a monster does to summon others becomes this.
static void letItSummon(PlayerMinion& minion, Unit* owner) {
  // Looked up by name at run time. When the class is unknown, or the minion's object has no such
  // component, nothing is replaced and the minion gets no summoning action.
  const ClassInfo* type = ClassInfo::find("ActionEnemySummonMinion");
  Component* asEnemy = type ? minion.object()->get(*type) : nullptr;
  if (!asEnemy) return;
  auto* summon = minion.object()->add<ActionPlayerMinionSummonMinion>();
  summon->SetSuperPlayer(owner);
  summon->Init(0, {});
  summon->InitAfterOwnerInit();
  destroy(asEnemy);
}

static Player* instantiate(const sheets::Character::Param& row) {
  // Folder and name both come from row.Model, and the name goes in twice: folder A and name B give
  // "Unit/A/B_G/B_G".
  auto* player = ResourceMgr::CreateFromAssetBundle<Player>(
      "unit", fillIn("Unit/{0}/{1}_G/{1}_G", Utility::GetFolderFromPath(row.Model),
                     Utility::GetNameFromPath(row.Model)));
  if (player && FSaveData::Instance()->Graphic < 1) player->RemoveShadow();
  return player;
}

// False as well when no world is running, so characters made outside a battle are treated as on an
// ordinary stage.
static bool isStage(eSTAGETYPE type) { return World::Instance() && World::Instance()->StageType == type; }

namespace GameSupport {

Player* CreatePlayer(const std::shared_ptr<CharData>& charData, bool isFriendData, bool opponentPlayer) {
  const auto* row = charData ? account().GetCharacterData(charData->TableID) : nullptr;
  Player* player = row ? instantiate(*row) : nullptr;
  if (!player) return nullptr;
  const bool isArena = isStage(eSTAGETYPE::STAGE_PVP);
  player->SetCharData(charData);
  player->OpponentPlayer = opponentPlayer;
  player->IsFriendChar = isFriendData;
  if (player->costumeUnit) player->costumeUnit->InitCostumeChar(charData.get());
  player->Init(row->ID, eCharacterType::Character, row->Face);
  // SetCostume here knows no weapons. Arena characters and friends therefore skip it together with
  // GetBones, and the caller has to do both, in this order, as WorldStage::MakeAlly does for a
  // friend.
  if (!isArena && !isFriendData) {
    if (player->costumeUnit) player->costumeUnit->SetCostume(charData.get());
    player->GetBones();
  }
  if (!isArena && !isStage(eSTAGETYPE::STAGE_SPECIAL)) player->CreateClone(player->CloneCount);
  return player;
}

// Takes no account of the arena: bones are fetched at once, and clones are left out on the special
// stage alone.
Player* CreatePlayer(const sheets::Character::Param& param) {
  Player* player = instantiate(param);
  if (!player) return nullptr;
  player->Init(param.ID, eCharacterType::Character, param.Face);
  player->GetBones();
  if (!isStage(eSTAGETYPE::STAGE_SPECIAL)) player->CreateClone(player->CloneCount);
  return player;
}

Projectile* CreateProjectile(std::string_view path) {
  auto* projectile = ResourceMgr::CreateFromAssetBundle<Projectile>("projectile", path);
  if (projectile) projectile->object()->setActive(true);
  return projectile;
}

Unit* CreateUnitWeapon(std::string_view path, bool bautoinit) {
  auto* weapon = ResourceMgr::CreateFromAssetBundle<Unit>("unit", path);
  // With bautoinit false the weapon comes back as loaded, and Init and Deactivate are left to the
  // caller.
  if (!weapon || !bautoinit) return weapon;
  weapon->Init(0, eCharacterType::Other, "");
  weapon->Deactivate();
  return weapon;
}

PlayerMinion* CreatePlayerMinion(int32_t tableId, Unit* owner) {
  const auto* row = account().GetMonsterData(tableId);
  if (!row || !owner) return nullptr;
  // The suffix needs both the row's mark and the platform. Unlike in CreateDirector, a missing
  // "_aos" model isn't replaced by the plain one: the minion is simply not made.
  const bool hasVariant = row->Platform == 1 && AppMgr::Instance()->ResPlatform == Config::eResPlatform::aos;
  SceneObject* object =
      ResourceMgr::CreateFromAssetBundle("unit", "Unit/" + row->ModelPb + (hasVariant ? "_aos" : ""));
  if (!object) return nullptr;

  // The template's own Unit is looked up and removed before PlayerMinion is added, so the lookup
  // can't hit the new component.
  if (Unit* enemy = object->get<Unit>()) destroy(enemy);
  auto* minion = object->add<PlayerMinion>();
  if (FSaveData::Instance()->Graphic == 0) minion->RemoveShadow();
  minion->Init(tableId, eCharacterType::Monster, "");
  minion->Deactivate();
  owner->AddPlayerMinion(minion);
  minion->Owner = owner;
  // Comes last because the new action is initialised right away, and by then the minion has been
  // through Init and knows its Owner.
  letItSummon(*minion, owner);
  return minion;
}

Director* CreateDirector(std::string_view path) {
  const std::string name = "Director/" + std::string(path);
  const bool isPhone = AppMgr::Instance()->ResPlatform == Config::eResPlatform::aos;
  // The phone's variant is tried first. When it is missing, the plain scene serves there too.
  SceneObject* scene = isPhone ? ResourceMgr::CreateFromAssetBundle("director", name + "_aos") : nullptr;
  if (!scene) scene = ResourceMgr::CreateFromAssetBundle("director", name);
  if (!scene) return nullptr;
  Utility::InitTransform(scene);
  scene->setActive(false);
  return scene->get<Director>();
}

ParticleSystem* CreateParticle(std::string_view path, SceneObject* parent) {
  auto* effect = ResourceMgr::Instantiate<ParticleSystem>("effect", path, /*inactiveLoad=*/true);
  if (!effect) return nullptr;
  effect->object()->setParent(parent);
  Utility::InitTransform(effect->object());
  return effect;
}

// The name is put together from side and number, so left and 1 look for "sub_weapon_L_1". The
// index is not checked here.
SceneObject* GetSubWeaponBoneOrNull(SceneObject* parent, bool isLeft, int32_t idx) {
  return parent ? parent->findInTree(fillIn("sub_weapon_{0}_{1}", isLeft ? "L" : "R", idx)) : nullptr;
}

}  // namespace GameSupport
