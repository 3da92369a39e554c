#pragma once
// UnitCompany: those who fight for a unit. Clones are copies of its own model that it shows for an attack and
// hides again; they are named by their place in the list, and what has no place does nothing. Minions are
// monsters of their own that it has summoned.

#include <functional>

#include "battle/unit/UnitCombat.h"

namespace engine {
class Look;
}
class CharData;
class PlayerMinion;
class WeaponData;

class UnitCompany : public UnitCombat {
  CLASS(UnitCompany, UnitCombat)

  // --- Set in its template
  int32_t CloneCount = 0;  // made when it is set up
  Color CloneColor;
  Color CloneHColor;
  Color CloneSColor{0, 0, 0, 1};
  Color CloneRimColor{1, 1, 1, 0.6f};
  float CloneRimMin = 0.636f;
  Color CloneOutlineColor;
  float CloneOutlineWidth = 0.5f;
  FIELDS(CloneCount, CloneColor, CloneHColor, CloneSColor, CloneRimColor, CloneRimMin, CloneOutlineColor,
         CloneOutlineWidth)

  // --- Making clones; those that it had are gone
  void CreateClone(int32_t count);  // of a character, in its own dress
  void CreateClone(int32_t count, const CharData* charData, const WeaponData* mainWeaponData,
                   const WeaponData* subWeaponData);
  void CreateMonsterClone(int32_t count);
  void InitClone(Unit* owner, const std::string& folder);  // on the new clone
  // For a skill that keeps its own: of any character, in its first dress. None without row or template.
  Unit* CreateSkillClone(int32_t characterId, int32_t weaponId);

  eLayer SummonsLayer() const;  // where all lie that it calls: it says whom they strike

  // --- Finding them. Those of "Deactivate" reserve what they give.
  Unit* GetClone(int32_t index) const;
  Unit* GetActiveClone() const;
  Unit* GetDeactivateClone(int32_t startIndex = 0);
  int32_t GetDeactivateCloneIndex(int32_t startIndex = 0);  // -1 for none
  int32_t GetActivateCloneCount() const;                    // with the owner

  // --- Using them
  void ShowClone(int32_t index, const Vec3& pos, const Quat& rot);
  void HideClone(int32_t index);
  virtual void HideAllClone();
  float PlayCloneAni(int32_t index, eAnimation ani,
                     bool immediate);  // seconds to its cut frame, or its length
  float PlayAllCloneAni(eAnimation ani);
  void SetCloneAttackPowerRate(int32_t index, float rate);
  void SetCloneShader(int32_t index, Look* shader);
  void ChangeCloneWeapon(int32_t index, int64_t weaponUID);
  void ChangeCloneWeaponByWeaponIndex(int32_t index, int32_t weaponIndex,
                                      const std::string& changeWeaponName);
  void AddAIToClone(int32_t index, const std::string& aiFileName);

  // --- On a clone
  bool isClone = false;
  Ref<Unit> cloneOwner;
  bool IsUsing = false;  // others; reserved
  int32_t showCloneIndex = 0;
  bool UseAttack02 = false;  // others
  void SetClone() { isClone = true; }
  void DeactivateClone();
  void AddCloneDefaultAction();
  void AddAI(const std::string& aiFileName);

  // --- Behaviour trees; true when there is one and it obeys
  void AddAIController(const std::string& aiFileName);
  virtual bool StartBT();
  virtual bool StopBT();
  virtual void ResetBT();

  // --- Minions
  void AddPlayerMinion(PlayerMinion* minion);
  std::vector<Ref<PlayerMinion>> GetAllActiveMinion() const;
  void DeactivateAllPlayerMinion();
  void DeactivatePlayerMinionByIds(const std::vector<int32_t>& ids);
  PlayerMinion* GetMinionOrNullByIds(const std::vector<int32_t>& ids) const;  // of one of them, by chance

  void onPhysicsStep() override;

 protected:
  std::vector<Ref<Unit>> m_listClone;
  std::vector<Ref<PlayerMinion>> mListMinion;

 private:
  void MakeClones(int32_t count, const std::function<Unit*()>& make);
  Unit* MakeClone(const std::string& path, const std::function<void(Unit*)>& init);
  Unit* MakeCharacterClone(int32_t characterId, const CharData* charData, const WeaponData* mainWeaponData,
                           const WeaponData* subWeaponData);
  void PaintClone(Unit& clone) const;
  void AddCloneBody();
  void CheckCloneAI();
  std::shared_ptr<const void> records_;  // of a skill's clone: no account has them
};
