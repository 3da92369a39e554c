#pragma once
// WorldStage: a stage against enemies: of the story, a daily one, a secret one, or a floor of the tower.
//
// Its scenes follow each other, and each may be missing: a story, a cut-scene, the hero's own entrance,
// another story; then the enemies come. In the tower a party of up to three fights, one at a time: whoever
// falls gives way to the next. Who goes on with a broken-off stage sees none of the scenes again.

#include "assets/tables/places_sheets.h"
#include "battle/world/World.h"
#include "state/Persist.h"

class WorldStage : public World {
  CLASS(WorldStage, World)

  const sheets::ArenaTower::Param* TowerStageData = nullptr;
  const sheets::SecretQuestLevel::Param* SecretQuestData = nullptr;
  int32_t SecretQuestLevelId = 0;  // of a secret stage, and its further options
  int32_t SecretQuestStageBOSetId = 0;

  void Init(int32_t tableId, eSTAGETYPE stageType) override;
  void EndIntro() override;
  void EndGame(eEventType eventType) override;
  void ShowResultUI() override;
  void OnEndResult() override;
  void SendStageFailed() override;

  // Stories are told on the first difficulty only. At once when there is nothing to tell.
  void ShowScenario(int32_t scenarioGroupId, const Callback<void()>& endCallback);
  // Tells a story and calls back at its end; the stories set it.
  static inline HOOK(void(int32_t scenarioGroupId, Callback<void()> endCallback), TellStory);

  // --- The tower's party
  std::vector<Ref<::Player>> ListTempPlayerInTower;  // by slot, with gaps
  void SetBadgeStats(::Player* player) override;     // after a change of weapon

 private:
  // --- Set-up; false when something of it is missing: then it leads back to the lobby
  bool InitStage();
  bool InitSecretStage();
  bool InitTower(int32_t floor);
  bool LoadLevel(const std::string& name);
  bool InitPlayer();
  bool InitPlayersInTower();
  ::Player* MakeAlly(size_t slot);
  void AddPartyOptions(::Player& player) const;
  void PlacePlayer(::Player& player);
  void GiveUp();

  // --- Its scenes, one after the other
  void BeginIntro();
  void EndBeforeStart();
  void ShowPlayersEntrance();
  void ChooseFirstCharacter();  // of a new account: nobody fights yet
  void EndCharacterChoice();
  void EndAfterStart();
  void TellMission() const;
  void ActiveEnemyMgr();
  void EndMission();
  void EndScenario();

  // --- Its result
  void KeepVictoryLight() const;
  void AskForResult();
  void OnNetGameResult(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetGameFail(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void LeaveUnanswered(RequestState state);
  void LeaveLost(RequestState state);
  void ForgetRun();

  void ChangePlayer();
  void ReleaseInvinciblePlayer() { InvinciblePlayer = false; }
  size_t mCurrentPlayerIndex_ = 0;  // of ListPlayer
  bool mShowResult_ = false;
};
