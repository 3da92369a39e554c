#pragma once
// Player: a playable character in a battle. PlayerState.h tells where its sides are described; here is how it
// is set up, comes into play and leaves it.
//
// GameSupport::CreatePlayer makes one, the World does the rest, in this order:
//   AddDirector, AddBOCharBattleOptionSet    at its place, still hidden
//   InitAfterEnemyMgrInit                    when the number of enemies is known
//   OnGameStart                              after the intro: its weapon is in hand, its points fill
//   OnMissionStart                           it may move
// In the arena and for friends in the tower the operations of PlayerStats come first.
//
// A character that does something in its own way has a class of its own in its template.

#include "battle/player/InputController.h"
#include "battle/player/PlayerInput.h"

class Player : public PlayerInput {
  CLASS(Player, PlayerInput)

  // --- Set-up
  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void SetData(int32_t tableId) override;
  // Before Init, for whom the arena or a friend sends; else it is the account's.
  void SetCharData(const Shared<CharData>& record) { charData = record; }
  void AddDirector();  // its cut-scenes
  using Unit::AddDirector;
  void InitAfterEnemyMgrInit();
  void ActionSystemLoadAfterEnemyMgrInit();
  void GetBones() override;
  void ReInitPlayerUI(float newHp, float newSp);  // it takes another's place, or goes on where it was

  // --- Into play and out of it
  void Activate() override;
  void Deactivate() override;
  void Reborn() override;
  void Resurrection();  // from the dead, with full life and points
  void OnGameStart() override;
  void OnMissionStart() override;
  void OnEndAction() override;

  // --- In the arena
  void SetOpponentPlayer(const std::string& aiFileName);
  void InitSupporterCoolTimeDecRate();
  virtual void OnAfterCreateInPVP();
  virtual void OnAfterPVPBattle();
  virtual void OnPVPSurrender();

  // --- Its face: one for play, one that can talk for cut-scenes
  void EnableDefaultFace();
  void EnableBoneFace();
  bool ShowMesh(bool show, bool isLock = false) override;
  bool PlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2 = {},
                    Callback<void()> CallbackOnEnd3 = {},
                    Callback<void()> CallbackOnEndLoopOnce = {}) override;
  bool HoldPlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2,
                        Callback<void()> CallbackOnEnd3, Callback<void()> HoldCallbackOnEnd) override;

  void onPhysicsStep() override;
  void onLateFrame() override;
  void onContactBegin(const Contact& contact) override;

 private:
  void SetCharacterOptions();
  void SetSources();   // its cards and weapons, with their options
  void ShowOnPanel();  // it is the one who fights
  void FindFaces();
  bool WithBoneFace(const std::function<bool(Callback<void()>)>& play, Callback<void()> CallbackOnEnd3);

  Ref<SceneObject> defaultFace_;
  Ref<SceneObject> boneFace_;
  Ref<ParticleSystem> effBarricadeBlock_;
};

inline Player* PlayerState::self() { return static_cast<Player*>(this); }
inline const Player* PlayerState::self() const { return static_cast<const Player*>(this); }
