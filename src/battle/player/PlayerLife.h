#pragma once
// PlayerLife: life, skill points and combo of a character, and what becomes of it: it is hit, dies, waits, or
// has won. What changes is shown at once, in the arena on its own panel.
//
// Skill points fill by themselves and by blows. Enough of them give the weapon's skill, all of them the
// ultimate one. They fill on the World's time, from the start of the game until the character is put away.

#include "battle/player/PlayerTargets.h"
#include "core/enums/voices.h"

class DropItem;

class PlayerLife : public PlayerTargets {
  CLASS(PlayerLife, PlayerTargets)

  // --- Life
  void SetHp(float hp) { curHp = hp; }
  void AddHp(eToExecuteType toExecuteType, float add) override;
  void AddHpPercentage(eToExecuteType toExecuteType, float addPercentage) override;
  void AddHpPerCost(eToExecuteType toExecuteType, float addPercentage) override;
  void SubHp(float damage, bool isCritical) override;
  void UpdateShieldGauge() override;

  // --- Skill points
  void AddSp(float add);
  void UseSp(float sp, bool decrease) override;  // decrease: it is drained
  void SpRegenIncRate(float value) override;

  // --- Its blows: each one makes the combo longer
  void OnSuccessAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId, bool isProjectile,
                       bool isCritical, Projectile* projectile) override;
  void OnOnlyDamageAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId, bool isProjectile,
                          bool isCritical, Projectile* projectile) override;
  void ClearCombo() override;
  static void SetCameraShaking();   // as a heavy blow does
  Callback<void()> OnAttackOnce;    // the next blow that lands
  Callback<void()> OnAttackAlways;  // every one, when there is none for the next

  // --- Blows that it takes
  bool OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
             bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) override;
  void OnEndHit();  // it has recovered

  // --- The end of the fight, and breaks in it
  void SetDie() override;
  void Pause() override;
  void Resume() override;
  void OnEndGame() override;
  void EndGame(bool win);
  void MissionFail();  // it dies as soon as it stands

  // --- The supporter's cool time in the arena; elsewhere the panel has it
  void StartSupporterCoolTime();
  void InitSupporterCoolTime(bool stop);  // it is over

  float OnBored() override;  // its supporter asks what they are waiting for

  void GetItem(class DropItem* item);
  void SetGoldCount(int32_t gold) { goldCount = gold; }

 protected:
  float SupporterCoolTime() const;                       // the whole of it; 0 without a supporter
  void SupporterSpeaks(eVOICESUPPORTER occasion) const;  // in the arena, on the user's side
  void StartChargingSp();
  void StopChargingSp();
  void StartUpdateSupporterCoolTime();
  void CheckFallenOut();  // of the world: that kills

 private:
  void LongerCombo();
  void ShowWeaponSkill();
  void ShowSupporterCoolTime() const;
  void EndFullOptions();  // those that last while its points are full
  bool IsSaved();         // by an option, from dying
  void BeginToDie();
  void React(Unit* attacker, const sAniEvent& blow, bool isCritical, eHitState hitState);
  Routine DieLater(float delay);
  Routine UpdateClearCombo();
  Routine WaitingForPlayerOnGround();
  static Routine ChargingSP(Ref<Player> player);
  static Routine UpdateSupporterCoolTime(Ref<Player> player);

  uint32_t falls_ = 0;  // how often its life was used up
  RoutineHandle chargingSp_;
  RoutineHandle supporterCoolTime_;
};
