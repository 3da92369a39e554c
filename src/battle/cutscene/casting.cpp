/*
 * Finds who plays each role of a cut-scene and what of them a track is bound to. A role's name is
 * looked up in a table of keywords, whose member function fills in the actor and whose part
 * function picks the object to move; other names are taken for enemies and sought among the owner
 * and the living units of the enemy manager. The actor keeps the unit or weapon found, and the
 * director later uses it to place them and give them back. Clones and unit weapons are handed out
 * by counters, so the order of the tracks decides who gets which.
 */
#include "battle/cutscene/casting.h"

#include "battle/player/Player.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/util/scene_objects.h"

// --- What of somebody a track moves

static SceneObject* modelOf(const sActorInfo& actor) {
  return actor.unit && actor.unit->aniEvent ? actor.unit->aniEvent->object() : nullptr;
}

static SceneObject* faceOf(const sActorInfo& actor) {
  const Animator* face = actor.unit && actor.unit->aniEvent ? actor.unit->aniEvent->aniFace() : nullptr;
  return face ? face->object() : nullptr;
}

static SceneObject* accessoryOf(const sActorInfo& actor) {
  const Animator* piece = actor.unit && actor.unit->aniEvent ? actor.unit->aniEvent->AniAcc.get() : nullptr;
  return piece ? piece->object() : nullptr;
}

// Prefers the first animator inside the weapon, while Object() gives the whole weapon, which is
// what goes to a mark.
static SceneObject* weaponOf(const sActorInfo& actor) {
  if (!actor.attachObj) return nullptr;
  const auto* animator = actor.attachObj->getInChildren<Animator>();
  return animator ? animator->object() : actor.attachObj->object();
}

SceneObject* sActorInfo::Object() const {
  if (unit) return unit->object();
  return attachObj ? attachObj->object() : nullptr;
}

// --- The keywords

struct Casting::Keyword {
  std::string_view name;
  void (Casting::*find)(sActorInfo&, bool isMoved);
  SceneObject* (*part)(const sActorInfo&);  // that an animation track moves
  bool isShown = true;  // whether activation tracks know it, too; else it is an enemy's name there
};

const Casting::Keyword Casting::kKeywords[] = {
    {"player", &Casting::Hero, &modelOf},
    {"player_clone", &Casting::NextClone, &modelOf},
    {"player_face", &Casting::Hero, &faceOf, false},
    {"player_acc", &Casting::Hero, &accessoryOf, false},
    {"weapon_r", &Casting::RightWeapon, &weaponOf},
    {"weapon_l", &Casting::LeftWeapon, &weaponOf},
    {"unit_weapon", &Casting::FirstUnitWeapon, &modelOf},
    {"unit_weapon_clone", &Casting::NextUnitWeapon, &modelOf},
};

Casting::Casting(Unit* owner) : owner_(owner) {
  const World* world = World::Instance();
  if (!world) return;
  // The arena has fighters on both sides, so there the hero is whoever owns the scene.
  hero_ = world->IsArena() ? owner : world->Player.get();
  // Null when the hero is no Player; the weapon roles then stay empty.
  armed_ = dynamic_cast<Player*>(hero_);
}

const Casting::Keyword* Casting::Find(const sActorInfo& actor, bool isMoved) const {
  // Compared letter by letter, capitals included: "Player" is no keyword and is sought as an
  // enemy.
  for (const Keyword& keyword : kKeywords)
    if (keyword.name == actor.prefabName && (isMoved || keyword.isShown)) return &keyword;
  return nullptr;
}

// Actors live in the director's template and are used again at each play, so the last cast must
// not linger. The mark in parent belongs to the template and stays.
static void forget(sActorInfo& actor) {
  actor.unit = nullptr;
  actor.attachObj = nullptr;
  actor.originalParent = nullptr;
  actor.isEnemy = false;
}

SceneObject* Casting::ForAnimation(sActorInfo& actor) {
  forget(actor);
  const Keyword* keyword = Find(actor, true);
  if (!keyword) return Enemy(actor, true);
  (this->*keyword->find)(actor, true);
  return keyword->part(actor);
}

SceneObject* Casting::ForActivation(sActorInfo& actor) {
  forget(actor);
  const Keyword* keyword = Find(actor, false);
  if (!keyword) return Enemy(actor, false);
  (this->*keyword->find)(actor, false);
  // Activation shows or hides the whole unit or weapon, not the part that an animation track would
  // move.
  return actor.Object();
}

// --- The player's side

// In the arena two may carry the same weapon, and the scene finds it by a name of its own.
void Casting::HoldWeaponByName(Unit& unit) const {
  if (!armed_ || !InArena() || !unit.costumeUnit) return;
  unit.costumeUnit->ChangeAllWeaponName(armed_->ChangeWeaponName);
  // Names inside the model have just changed, so the animator has to look up its targets again.
  if (unit.aniEvent) unit.aniEvent->Rebind();
}

void Casting::Hero(sActorInfo& actor, bool isMoved) {
  actor.unit = hero_;
  if (hero_ && isMoved) HoldWeaponByName(*hero_);
}

void Casting::NextClone(sActorInfo& actor, bool isMoved) {
  // Animation and activation tracks count apart, so showing a clone does not use up the number of
  // one that is moved.
  actor.unit = hero_ ? hero_->GetClone(clones_[isMoved]++) : nullptr;
  if (actor.unit && isMoved) HoldWeaponByName(*actor.unit);
}

static void takeWeapon(sActorInfo& actor, AttachObject* weapon) {
  actor.attachObj = weapon;
  // Noted before the weapon goes to a mark; LeaveMark hangs it back there.
  if (weapon) actor.originalParent = weapon->object()->parent();
}

void Casting::RightWeapon(sActorInfo& actor, bool) {
  takeWeapon(actor, armed_ ? armed_->GetCurrentRWeaponOrNull() : nullptr);
}

void Casting::LeftWeapon(sActorInfo& actor, bool) {
  takeWeapon(actor, armed_ ? armed_->GetCurrentLWeaponOrNull() : nullptr);
}

static void takeUnitWeapon(sActorInfo& actor, const Player* player, int32_t number) {
  Unit* weapon = player ? player->GetCurrentUnitWeaponCloneOrNull(number) : nullptr;
  actor.unit = weapon;
  if (weapon && !weapon->object()->activeSelf()) weapon->object()->setActive(true);
}

void Casting::FirstUnitWeapon(sActorInfo& actor, bool isMoved) {
  // An animation track for it means number 0 each time and uses up no count. Activation tracks
  // share one counter with NextUnitWeapon.
  takeUnitWeapon(actor, armed_, isMoved ? 0 : unitWeapons_[false]++);
}

void Casting::NextUnitWeapon(sActorInfo& actor, bool isMoved) {
  takeUnitWeapon(actor, armed_, unitWeapons_[isMoved]++);
}

// --- Enemies, by the name of their template. With "_face" behind it the track moves the face alone.

SceneObject* Casting::Enemy(sActorInfo& actor, bool isMoved) {
  const World* world = World::Instance();
  if (!world || (isMoved && world->StageType == eSTAGETYPE::STAGE_SPECIAL)) return nullptr;
  const std::string name = lowerCase(actor.prefabName);
  const std::string withoutFace = replaceAll(name, "_face", "");
  const BaseEnemyMgr::Units enemies = world->EnemyMgr ? world->EnemyMgr->listEnemy : BaseEnemyMgr::Units();
  // The owner comes first, so it gets the role before others of the same template. It may be null,
  // which the loop skips.
  std::vector<Unit*> all{owner_};
  for (Unit* enemy : enemies) all.push_back(enemy);

  for (Unit* unit : all) {
    if (!unit) continue;
    std::string called = lowerCase(unit->object()->name);
    // An object "Boss_AOS(Clone)" becomes "boss(clone)" and so answers to the role "Boss" on
    // activation tracks.
    if (!isMoved) called = replaceAll(called, "_aos", "");
    if (called == name + "(clone)") {
      actor.unit = unit;
      // Tells LeaveActors to put back the layer and shadow that are changed here.
      actor.isEnemy = true;
      Utility::SetLayer(unit->object(), eLayer::Default, true, toNumber(eLayer::Wall));
      if (!isMoved) return unit->object();
      unit->ShowShadow(false);
      return modelOf(actor);
    }
    // Reached only by names with "_face", as others have matched above: "Boss_Face" finds
    // "Boss(Clone)". isEnemy stays false, since layer and shadow are untouched.
    if (isMoved && called == withoutFace + "(clone)") {
      actor.unit = unit;
      SceneObject* face = faceOf(actor);
      // An enemy without a face lets the search go on to the next of its name; for the owner it
      // ends with null.
      if (face || unit == owner_) return face;
    }
  }
  return nullptr;
}
