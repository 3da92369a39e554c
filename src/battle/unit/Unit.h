#pragma once
// Unit: whoever can be hit in a battle. UnitState.h tells where its sides are described; here is how it is
// set up, comes into play and leaves it, and what events do to it.
//
// A unit is made of its template and set up once with Init. Activate brings it into play, as new; Deactivate
// takes it out, and with it every routine that it runs. So a routine that must outlive it runs on the World.
//
// A kind overrides what it does otherwise and calls the base's operation where it adds to it.

#include "battle/actions/action_params.h"
#include "battle/unit/UnitCompany.h"

class Unit : public UnitCompany {
  CLASS(Unit, UnitCompany)

  static constexpr int32_t DIRECTION_COUNT = 360;  // of the stick
  static constexpr float FLOATING_JUMP_POWER_RATIO = 1.17f;

  // --- Set-up
  virtual void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath);
  virtual void SetData(int32_t /*tableId*/) {}  // from its row; within Init, while it is still hidden
  virtual void LoadHUDUI();
  void AddInputController();
  void ChangeInputController(Unit* beforePlayer);

  // --- Into play and out of it
  virtual void Activate();
  virtual void Deactivate();
  virtual void Reborn();
  virtual void SetDie();
  virtual void OnDie() { SetDie(); }
  virtual void DropItem() { isDying = true; }
  void SetAlive() { curHp = 1; }
  void LockDie(bool lockDie) { isLockDie = lockDie; }

  virtual void OnGameStart() {}
  virtual void OnMissionStart() {}
  virtual void OnGameEnd() {}
  virtual void OnEndGame() {}

  // --- What it does; see ActionSystem. None when it may not, and for those that act beside it.
  virtual ActionBase* CommandAction(eActionCommand actionCommand, ActionParamPtr param = nullptr);
  virtual void OnEndAction() {}
  virtual float OnBored() { return 0; }  // it has stood about for long; seconds that somebody talks of it
  virtual void ShowWeapon(bool /*show*/) {}

  // --- Events. True when it was dealt with or refused.
  virtual bool OnEvent(BaseEvent& evt);
  virtual void ExecuteBattleOption(eBOTimingType /*timingType*/, int32_t /*actionTableId*/,
                                   bool /*isProjectile*/, bool /*skipWeaponBO*/, Projectile* /*projectile*/) {
  }
  virtual void EndBattleOption(int32_t battleOptionSetId);
  bool HasBuff() const;
  bool HasDebuff() const;
  bool HasBuffIcon(eBuffIconType bufficon) const;
  float GetDebuffTimeReduceValue(eToExecuteType toExecuteType) const;
  void SetAtkPowerUpRate(const BuffEvent& evt);  // its weapons glow
  void ClearAtkPowerUpRate();

  // --- Speed. The rates add up: buffs, sprint and the one given here; the temporary one comes on top of
  // them.
  void SetSpeed(float speed);
  void SetSpeedRate(float aniSpeedRate, bool withAniSpeed, bool changeEffectSpeed);
  void SetSpeedRateBySprint(float rate);
  void SetTemporarySpeedRate(float rate);
  virtual void SetSpeedRateByBuff(float rate, bool withAniSpeed, bool changeEffectSpeed);
  virtual void SetSpeedRateByCalcBuff(eToExecuteType toExecuteType, bool withAniSpeed,
                                      bool changeEffectSpeed);
  void RestoreSpeed();

  // --- Its cut-scenes, by name. False when it has none of that name; the callbacks then never come.
  virtual void AddDirector(const std::string& key, Director* director);
  virtual bool PlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2 = {},
                            Callback<void()> CallbackOnEnd3 = {},
                            Callback<void()> CallbackOnEndLoopOnce = {});
  virtual bool HoldPlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2,
                                Callback<void()> CallbackOnEnd3, Callback<void()> HoldCallbackOnEnd);
  virtual bool DeactivateDirector(const std::string& key);
  Director* GetDirector(const std::string& key) const;
  bool HasDirector(const std::string& key) const { return GetDirector(key); }
  float GetDirectorDuration(const std::string& key) const;

  static eAnimation GetHitValue(std::string_view name);  // of an animation's name; None for others

  void onCreated() override;

 protected:
  virtual bool InBattle() const { return true; }  // the lobby's character takes no buffs and no hits
  void ListenToFrames();                          // of its animations
  void Leave();                                   // what it does and shows, ends

 private:
  void InitActions();
  void InitBody();
  void InitAnimations(const std::string& faceAniControllerPath);
  bool OnActionEvent(BaseEvent& evt);
  bool OnBuffEvent(BaseEvent& evt);
  friend class UnitCompany;

  std::map<std::string, Ref<Director>> m_dicDirector_;
  RoutineHandle mCrUpdateFirePjt_;
};

inline Unit* UnitState::self() { return static_cast<Unit*>(this); }
inline const Unit* UnitState::self() const { return static_cast<const Unit*>(this); }
