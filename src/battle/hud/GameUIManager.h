#pragma once
// GameUIManager: the screens of a battle. When its scene is there, it begins the battle that the account has
// chosen: a stage, a secret one, a floor of the tower, the training room or a match of the arena.
//
// A scene that a developer starts by itself logs in first, gives a new account its first hero and takes the
// first stage that is played there.

#include "core/FManager.h"

class PktMsgType;
class UISpecialModePanel;
class World;

class GameUIManager : public FManager {
  CLASS(GameUIManager, FManager)

  static GameUIManager* Instance() { return s_instance; }  // null outside of battles

  void BeginWith(int64_t charuid);  // the one whom a developer chooses

  void OnPrepare() override;
  void OnEscape() override;  // closes the uppermost popup; without one it pauses the battle
  void onCreated() override;
  void onStarted() override;
  void onFocus(bool focused) override;  // pauses a battle or its cut-scene that nobody looks at

 private:
  static inline Ref<GameUIManager> s_instance;

  void ChoosePlayPanel();
  void PauseBattle();
  UISpecialModePanel* ShownGame() const;  // null for none
  void BeginBattle();
  static void BeginStage(World& world);

  void GiveFirstCharacter();
  void OnNetFirstCharacter(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetStageStart(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  static void LeaveWithout(const char* what, int32_t result);

  void PrepareByItself();
  void OnNetLogin(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
};
