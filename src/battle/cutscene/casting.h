#pragma once
// Casting: which fighters of the battle play in a cut-scene. The template names them, by a keyword such as
// "player" or by the name of an enemy's template, for each track that it leaves to the game.

#include <string>

#include "battle/unit/Unit.h"

class AttachObject;
class Player;

// One role, for the track of its number. Who plays it is found anew for each play.
struct sActorInfo {
  std::string trackNumber = "0";  // behind the track's name; "0" for the track without one
  std::string prefabName;         // who it is; empty leaves the track alone
  Ref<SceneObject> parent;        // the mark on which it stands; without one it stays where it is
  FIELDS(trackNumber, prefabName, parent)

  Ref<Unit> unit;               // one of these two, or none when nobody is found
  Ref<AttachObject> attachObj;  // a weapon
  bool isEnemy = false;

  // --- As it was before
  Vec3 originalPos;
  Quat originalRot;
  Vec3 originalScale{1, 1, 1};
  Ref<SceneObject> originalParent;

  SceneObject* Object() const;
};

class Casting {
 public:
  explicit Casting(Unit* owner);  // of the cut-scene; may be null

  // Finds who plays the role and what of it the track moves. Clones and weapons are taken one after another.
  SceneObject* ForAnimation(sActorInfo& actor);
  SceneObject* ForActivation(sActorInfo& actor);

 private:
  struct Keyword;
  static const Keyword kKeywords[];
  const Keyword* Find(const sActorInfo& actor, bool isMoved) const;

  void Hero(sActorInfo& actor, bool isMoved);
  void NextClone(sActorInfo& actor, bool isMoved);
  void RightWeapon(sActorInfo& actor, bool isMoved);
  void LeftWeapon(sActorInfo& actor, bool isMoved);
  void FirstUnitWeapon(sActorInfo& actor, bool isMoved);
  void NextUnitWeapon(sActorInfo& actor, bool isMoved);
  SceneObject* Enemy(sActorInfo& actor, bool isMoved);
  void HoldWeaponByName(Unit& unit) const;

  Unit* owner_;
  Unit* hero_ = nullptr;  // the world's player; in the arena, where there are two, the owner
  Player* armed_ = nullptr;
  int32_t clones_[2] = {0, 0};       // taken so far, by isMoved
  int32_t unitWeapons_[2] = {1, 1};  // 0 is the one in hand
};
