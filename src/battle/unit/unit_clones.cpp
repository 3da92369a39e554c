// A unit's clones: how they are made and used, and how they get a body and a mind of their own.

#include "assets/ResourceMgr.h"
#include "battle/actions/ActionIdle.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/actions/attack/clone_attacks.h"
#include "battle/enemy/BTBase.h"
#include "battle/player/InputController.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/Unit.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/clip_relays.h"
#include "battle/unit/movement.h"
#include "battle/unit/unit_stats.h"
#include "core/FSaveData.h"
#include "core/util/scene_objects.h"
#include "state/GameInfo.h"

static constexpr float kCloneScale = 1.1f;

// --- Making them

void Unit::CreateClone(int32_t count) {
  // Without a costume unit the character data is null, and the clones are made but not dressed.
  CreateClone(count, costumeUnit ? costumeUnit->charData : nullptr, nullptr, nullptr);
}

void Unit::CreateClone(int32_t count, const CharData* charData, const WeaponData* mainWeaponData,
                       const WeaponData* subWeaponData) {
  MakeClones(count, [&] { return MakeCharacterClone(tableId, charData, mainWeaponData, subWeaponData); });
}

void Unit::CreateMonsterClone(int32_t count) {
  // Looked up once for the whole batch. Without a row each make yields null, so the old clones go
  // and the list ends empty.
  const auto* row = account().GetMonsterData(tableId);
  MakeClones(count, [&] {
    return row ? MakeClone("Unit/" + row->ModelPb, [this](Unit* clone) { clone->InitClone(this, folder); })
               : nullptr;
  });
}

// Replaces the whole set, so indexes and pointers taken before this call no longer hold. A clone
// that fails to load is skipped rather than stored as null: asking for 3 with one failure leaves
// indexes 0 and 1. A count of zero just clears the list.
void Unit::MakeClones(int32_t count, const std::function<Unit*()>& make) {
  for (Unit* clone : m_listClone)
    if (clone) destroy(clone->object());
  m_listClone.clear();
  for (int32_t i = 0; i < count; ++i)
    if (Unit* clone = make()) m_listClone.push_back(clone);
}

// The clone is returned without being put in m_listClone, so the methods that take an index do not
// reach it and the caller must keep the pointer. Null means that the character row or the prefab
// was not found.
Unit* Unit::CreateSkillClone(int32_t characterId, int32_t weaponId) {
  struct Records {
    CharData character;
    WeaponData weapon;
  };
  const auto records = std::make_shared<Records>();
  records->character.Init(0, characterId);
  // Takes the first costume of this character with a nonzero PreVisible; if there is none, the
  // costume stays as Init set it.
  const auto* dress = Rows().FindCostume(
      [&](const auto& costume) { return costume.CharacterID == characterId && costume.PreVisible != 0; });
  if (dress) records->character.EquipCostumeID = dress->ID;
  records->weapon = WeaponData(0, weaponId);

  Unit* clone = MakeCharacterClone(characterId, &records->character, &records->weapon, nullptr);
  if (!clone) return nullptr;
  // The costume was handed plain pointers into these records, so the clone shares ownership and
  // keeps them alive after this call.
  clone->records_ = records;
  clone->SetSpeed(records->character.TableData->MoveSpeed);
  return clone;
}

Unit* Unit::MakeCharacterClone(int32_t characterId, const CharData* charData,
                               const WeaponData* mainWeaponData, const WeaponData* subWeaponData) {
  const auto* row = account().GetCharacterData(characterId);
  if (!row) return nullptr;
  const std::string& model = row->Model;
  // The part before the first slash is the folder, the part after the last one the name:
  // "Hero/Hero_01" gives "Unit/Hero/Hero_01_G/Hero_01_G". Without a slash the whole text serves as
  // both, as find and rfind then return npos and npos + 1 is 0.
  const std::string from = model.substr(0, model.find('/'));
  return MakeClone(fillIn("Unit/{0}/{1}_G/{1}_G", from, model.substr(model.rfind('/') + 1)),
                   [&](Unit* clone) {
                     const bool isDressed = charData && clone->costumeUnit;
                     // Dressing takes two steps around InitClone: the character is set before it,
                     // costume and weapons after it. One weapon is enough for the longer form, and
                     // the other may be null.
                     if (isDressed) clone->costumeUnit->InitCostumeChar(charData);
                     clone->InitClone(this, from);
                     if (isDressed && (mainWeaponData || subWeaponData))
                       clone->costumeUnit->SetCostume(charData, mainWeaponData, subWeaponData);
                     else if (isDressed)
                       clone->costumeUnit->SetCostume(charData);
                   });
}

Unit* Unit::MakeClone(const std::string& path, const std::function<void(Unit*)>& init) {
  Unit* clone = ResourceMgr::CreateFromAssetBundle<Unit>("unit", path);
  if (!clone) return nullptr;
  init(clone);
  // Painting comes last so that the colours are set after the costume is on.
  PaintClone(*clone);
  return clone;
}

// Only a unit on the Player layer yields PlayerClone; one on any other layer yields EnemyClone.
eLayer Unit::SummonsLayer() const {
  return object()->layer() == toNumber(eLayer::Player) ? eLayer::PlayerClone : eLayer::EnemyClone;
}

void Unit::PaintClone(Unit& clone) const {
  if (!clone.aniEvent) return;
  clone.aniEvent->GetBones();
  clone.aniEvent->SetShaderColor("_Color", CloneColor);
  clone.aniEvent->SetShaderColor("_HColor", CloneHColor);
  clone.aniEvent->SetShaderColor("_SColor", CloneSColor);
  // At Graphic 1 or below the clone gets the three base colours, without rim, outline or backup.
  if (FSaveData::Instance()->Graphic <= 1) return;
  clone.aniEvent->SetShaderColor("_RimColor", CloneRimColor);
  clone.aniEvent->SetShaderFloat("_RimMin", CloneRimMin);
  clone.aniEvent->SetShaderColor("_OutlineColor", CloneOutlineColor);
  clone.aniEvent->SetShaderFloat("_Outline", CloneOutlineWidth);
  clone.aniEvent->BackupOriginalShaderProperties(false);  // it gets these back whenever it comes into play
}

// Only its looks and its capsules are those of its template: what would move it or act goes.
void Unit::InitClone(Unit* owner, const std::string& modelFolder) {
  cloneOwner = owner;
  isClone = true;
  IsUsing = isFloating = isPause = isPauseFrame = false;
  // A copy of this moment; SetCloneAttackPowerRate works it out anew from the owner.
  attackPower = owner->attackPower;
  folder = modelFolder;
  // The clone has its own stat changes as a target. When it attacks, CalcDamage puts the owner in
  // its place, so the owner's changes count there.
  unitBuffStats = std::make_unique<UnitBuffStats>(this);
  SetSuperArmor(eSuperArmor::None);

  if (RigidBody* body = get<RigidBody>()) destroy(body);
  rigidBody = nullptr;
  MainCollider = get<UnitCollider>();
  ListCollider.clear();
  for (UnitCollider* collider : object()->getAllInChildren<UnitCollider>()) {
    collider->Init();
    collider->SetTrigger(true);
    ListCollider.push_back(collider);
  }
  for (CmptBase* part : object()->getAllInChildren<CmptBase>()) destroy(part);
  // This sweep must come before the two clone attacks are added below, or it would take them as
  // well.
  for (ActionBase* action : object()->getAllInChildren<ActionBase>()) destroy(action);
  // These pointed at components that were just destroyed; AddCloneBody fills them again.
  cmptMovement = nullptr;
  cmptRotate = nullptr;
  cmptJump = nullptr;

  InitAnimations("");
  actionSystem = object()->getOrAdd<ActionSystem>();
  actionSystem->Init(this);
  actionSystem->AddAction(object()->add<ActionCloneHomingAttack>());
  actionSystem->AddAction(object()->add<ActionCloneAttack>());
  attacker = mainTarget = evadedTarget = nullptr;

  // The suffix is the number of clones already listed, so MakeClones, which adds each one after it
  // is made, gets _C0, _C1, _C2.
  object()->name = fillIn("{0}_C{1}", object()->name, owner->m_listClone.size());
  Deactivate();
  object()->setScale({kCloneScale, kCloneScale, kCloneScale});
  // One point of life is enough to pass the checks for curHp <= 0, which would otherwise turn off
  // hit pauses for it.
  maxHp = curHp = 1;
  charType = eCharacterType::Summons;
}

// --- Finding clones

Unit* Unit::GetClone(int32_t index) const {
  // A null result covers both an index out of range and an entry whose clone is gone, so callers
  // need a single check.
  return index >= 0 && index < std::ssize(m_listClone) ? m_listClone[static_cast<size_t>(index)].get()
                                                       : nullptr;
}

Unit* Unit::GetActiveClone() const {
  for (Unit* clone : m_listClone)
    if (clone && clone->IsActivate()) return clone;
  return nullptr;
}

// Reserves the clone it finds: IsUsing keeps a second request from getting the same one before it
// is shown. With clone 0 active and clone 1 reserved, a search from 0 gives 2. A negative start
// counts as 0, and -1 means none is free.
int32_t Unit::GetDeactivateCloneIndex(int32_t startIndex) {
  for (int32_t i = std::max(0, startIndex); i < std::ssize(m_listClone); ++i) {
    Unit* clone = GetClone(i);
    if (!clone || clone->IsActivate() || clone->IsUsing) continue;
    clone->IsUsing = true;
    return i;
  }
  return -1;
}

// A failed search passes -1 to GetClone, which turns it into null. A successful one reserves the
// clone, too.
Unit* Unit::GetDeactivateClone(int32_t startIndex) { return GetClone(GetDeactivateCloneIndex(startIndex)); }

// Counting starts at one, so a unit without active clones gives 1 and one with two gives 3.
int32_t Unit::GetActivateCloneCount() const {
  return 1 + static_cast<int32_t>(std::ranges::count_if(
                 m_listClone, [](const Unit* clone) { return clone && clone->IsActivate(); }));
}

// --- Using them

void Unit::ShowClone(int32_t index, const Vec3& pos, const Quat& rot) {
  Unit* clone = GetClone(index);
  if (!clone) return;
  clone->SetSpeed(originalSpeed);
  clone->showCloneIndex = index;
  clone->Activate();
  clone->SetInitialPosition(pos, rot, 1);
  clone->SetKinematicRigidBody(true, false);
  clone->PlayAniImmediate(eAnimation::Idle01);  // or it stands there as its last blow ended
}

void Unit::HideClone(int32_t index) {
  Unit* clone = GetClone(index);
  if (!clone) return;
  if (clone->aniEvent) clone->aniEvent->StopEffects();
  // This has to come before the routines are stopped below: a pause cut off there would not reach
  // its end, leaving isPauseFrame set and the animation held.
  clone->StopPauseFrame();
  clone->StopBT();
  clone->DeactivateClone();
}

void Unit::HideAllClone() {
  for (int32_t i = 0; i < std::ssize(m_listClone); ++i) HideClone(i);
}

// It stays among the player's summons until it is taken out of play for good.
void Unit::DeactivateClone() {
  Leave();
  stopRoutines();
  object()->setActive(false);
}

// Returns how long to wait for the clip: the cut length if there is one, else the length reported
// by playing it. A cut of 0.4 in a clip of 1.0 gives 0.4, and a missing clone gives 0.
float Unit::PlayCloneAni(int32_t index, eAnimation ani, bool immediate) {
  Unit* clone = GetClone(index);
  if (!clone || !clone->aniEvent) return 0;
  // A hit pause may still hold the animation.
  clone->aniEvent->Resume();
  const float cut = clone->aniEvent->GetCutFrameLength(ani);
  const float whole = immediate ? clone->PlayAniImmediate(ani) : clone->PlayAni(ani);
  return cut != 0 ? cut : whole;
}

// The result is the length for the last clone in the list, not the longest; an empty list gives 0.
float Unit::PlayAllCloneAni(eAnimation ani) {
  float length = 0;
  for (int32_t i = 0; i < std::ssize(m_listClone); ++i) length = PlayCloneAni(i, ani, true);
  return length;
}

// Starts from the owner's attack power and not the clone's, so repeated calls do not pile up. With
// 1000, an increase of 0.2 and a rate of 0.5 the clone gets 600.
void Unit::SetCloneAttackPowerRate(int32_t index, float rate) {
  if (Unit* clone = GetClone(index))
    clone->SetAttackPower(attackPower * (1 + IncreaseSummonsAttackPowerRate) * rate);
}

void Unit::SetCloneShader(int32_t index, Look* shader) {
  if (Unit* clone = GetClone(index); clone && clone->aniEvent) clone->aniEvent->SetShader(shader);
}

void Unit::ChangeCloneWeapon(int32_t index, int64_t weaponUID) {
  if (Unit* clone = GetClone(index); clone && clone->costumeUnit)
    clone->costumeUnit->ShowWeaponByWeaponUID(weaponUID);
}

void Unit::ChangeCloneWeaponByWeaponIndex(int32_t index, int32_t weaponIndex,
                                          const std::string& changeWeaponName) {
  if (Unit* clone = GetClone(index); clone && clone->costumeUnit)
    clone->costumeUnit->ShowWeaponByIndex(weaponIndex, changeWeaponName);
}

// --- A body and a mind

void Unit::AddCloneBody() {
  // Needs cloneOwner, so InitClone must have run. Parts that are still there are reused.
  if (aniEvent) aniEvent->RestoreOriginalColor();
  rigidBody = object()->getOrAdd<RigidBody>();
  rigidBody->frozen = RigidBody::Rotation;
  cmptJump = object()->getOrAdd<CmptJump>();
  // The owner's present jump power becomes both the current and the original value of the clone.
  if (cloneOwner->cmptJump)
    cmptJump->m_jumpPower = cmptJump->originalJumpPower = cloneOwner->cmptJump->m_jumpPower;
  cmptMovement = object()->getOrAdd<CmptMovement>();
  cmptRotate = object()->getOrAdd<CmptRotateByDirection>();
  MainCollider = object()->getOrAdd<UnitCollider>();
  // The capsule may have just been added with default measures, so it takes those of the owner.
  if (const UnitCollider* capsule = cloneOwner->MainCollider) {
    MainCollider->SetRadius(capsule->radius());
    MainCollider->SetHeight(capsule->height());
  }
}

void Unit::AddCloneDefaultAction() {
  AddCloneBody();
  // The actions are found by class name, and a name that is not registered is passed over
  // silently.
  for (const char* name : {"ActionMoveToTarget", "ActionWait", "ActionIdle"})
    if (const ClassInfo* type = ClassInfo::find(name))
      actionSystem->AddAction(static_cast<ActionBase*>(object()->add(*type)));
}

void Unit::AddAI(const std::string& aiFileName) {
  AddCloneDefaultAction();
  AddAIController(aiFileName);
}

void Unit::AddAIToClone(int32_t index, const std::string& aiFileName) {
  Unit* clone = GetClone(index);
  if (!clone) return;
  // Actions and AI are added once. For a clone that already has an AI the file name is ignored and
  // its tree is just started again.
  if (!clone->AI) {
    // The combo is read from the owner's action system: the clone gets an action of its own that
    // plays the owner's attack animations.
    if (const auto* combo = actionSystem->GetAction<ActionComboAttack>(eActionCommand::Attack01)) {
      auto* copied = clone->object()->add<ActionComboAttack>();
      copied->attackAnimations = combo->attackAnimations;
      clone->actionSystem->AddAction(copied);
    }
    clone->AddAI(aiFileName);
  }
  clone->StartBT();
}

// A clone that thinks for itself stands still while its player does, unless that one was hit.
void Unit::CheckCloneAI() {
  if (!isClone || !AI || !cloneOwner || !cloneOwner->Input) return;
  const bool ownerWaits = cloneOwner->Input->isPause;
  // Testing IsStop keeps the idle from being restarted on each call while the pause lasts.
  if (ownerWaits && !AI->IsStop && !cloneOwner->actionSystem->IsCurrentHitAction()) {
    StopBT();
    aniEvent->PlayAni(eAnimation::Idle01, true, 0.15f, 0, 0);
  } else if (!ownerWaits && AI->IsStop) {
    StartBT();
  }
}
