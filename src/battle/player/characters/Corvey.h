#pragma once
// Corvey fights through the drone of its weapon. While the attack button is held, and for one shot after each
// press, the drone shoots at its own target, and Corvey faces it, plays its attack animations in turn and may
// walk. Its homing attack joins in whenever it can.
//
// With a skill of its own, and always in the arena, the drone attacks by itself; the skill may also let
// Corvey walk to the next fight alone.

#include "battle/player/characters/CharacterPlayer.h"

class ActionMoveByDirection;
class DroneUnit;

class Corvey : public CharacterPlayer {
  CLASS(Corvey, CharacterPlayer)
  Corvey() : Super({.blink = "ActionSelectSkillBase"}) {}

  std::vector<eAnimation> DefaultAttackAnis;
  FIELDS(DefaultAttackAnis)

  // --- Its walk goes on with the animations while it runs
  int32_t CurAtkAniIndex = 0;
  float CheckTime = 0;  // seconds in the present one
  bool IsDroneDefaultAttack = false;
  Ref<DroneUnit> Drone;

  void CheckCorveyAttack();  // what its skill changes

  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void OnGameStart() override;
  void OnMissionStart() override;
  void OnEndGame() override;
  void OnAfterCreateInPVP() override;
  void OnAfterPVPBattle() override;
  void onPhysicsStep() override;
  bool ShowMesh(bool show, bool isLock = false) override;
  void ReleaseLockShowMesh() override;
  void Retarget() override;
  void OnEventAtk() override;
  void OnEventAtkPressStart() override;
  void OnEventAtkTouchEnd() override;
  void SetAutoMove(bool on) override;

 protected:
  void OnAfterChangeWeapon() override;

 private:
  void MakeWeaponClones();
  void SetDroneInitialPos();
  void LetDroneFollow();
  void DeactivateDrone();
  void EndDroneAttack();
  void EndShot();  // once it has come after the last press
  bool CanFight() const;
  void ChooseAttack();
  void PlayAttackAni(int32_t index);
  void UpdateAttackAni();
  bool IsCurrentAniAttack() const;

  float mAniLength_ = 0;
  bool isHeld_ = false;  // the attack button
  float shotLeft_ = 0;   // seconds until the shot has come that was asked for
  bool mbDroneAutoAttack_ = false;
  float mDroneAddedAttackRatio_ = 0;
  float mDroneAttackRatio_ = 1;
  bool mbHasAutoMove_ = false;
  Ref<ActionMoveByDirection> mActionMove_;
  Ref<ActionSelectSkillBase> mActionHomingAtk_;
};
