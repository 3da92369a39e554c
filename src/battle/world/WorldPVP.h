#pragma once
// WorldPVP: a match of the arena. Two teams send one character each, and nobody steers them. Who falls makes
// room for the next one; who wins stays, with the life that is left. A team without anybody left has lost.
//
// Match() is the whole of it: the two are shown, they fight until one falls, the time is up or the user gives
// up, and so on. At the end the user's team shows itself, the server hears the result, and
// "ArenaResultPopup" tells it. Friends fight for nothing, so their match is not sent.
//
// A scene that a developer starts by itself sets AsTestScene before Init: its teams are made up.

#include "assets/tables/places_sheets.h"
#include "battle/world/ArenaTeam.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/arena_test_teams.h"
#include "engine/render/camera.h"

class BOItem;
class PktMsgType;
enum class RequestState : uint8_t;

class PVPEnemyMgr : public BaseEnemyMgr {  // both fighters are in it: each finds the other
  CLASS(PVPEnemyMgr, BaseEnemyMgr)
  void onCreated() override { maxMonsterCountInSpawnGroup = 1; }
};

class WorldPVP : public World {
  CLASS(WorldPVP, World)
  static WorldPVP* Running() { return dynamic_cast<WorldPVP*>(Instance()); }
  using Grade = sheets::ArenaGrade::Param;
  using Characters = std::vector<Ref<::Player>>;

  NESTED_ENUM(ePromoteState, int32_t, None = 0, Testing = 1, Promotion = 2, Failure = 3)

  // --- Its scene
  std::vector<Ref<Camera>> CamRenderTex;  // portraits: of both who meet, and at the end of the user's three
  Ref<::PVPEnemyMgr> PVPEnemyMgr;
  Vec3 StartPlayerPos{-3.5f, 0, 0};  // they fight on a line
  Vec3 StartOpponentPos{3.5f, 0, 0};
  bool RandomCharacters = true;  // of a test
  std::vector<sTestPVPCharData> PlayerTeam, OpponentTeam;
  int32_t PlayerNpcCharRndTableID = 31, OpponentNpcCharRndTableID = 31;
  FIELDS(CamRenderTex, PVPEnemyMgr, StartPlayerPos, StartOpponentPos, RandomCharacters, PlayerTeam,
         OpponentTeam, PlayerNpcCharRndTableID, OpponentNpcCharRndTableID)
  bool AsTestScene = false;

  void Init(int32_t tableId, eSTAGETYPE stageType) override;
  void EndGame(eEventType eventType) override;  // of this fight
  void ToLobby() override;
  void AllUnitRetarget() override;
  std::string OwnScreen() const override { return "ArenaPlayPanel"; }

  // --- For its screens
  void Surrender();   // the whole match
  bool StartCheer();  // false: not while somebody falls
  void ChangeGameSpeed(
      int32_t speedType);  // by its place in the list of speeds, or the last one; for later matches, too

  // --- Who fights
  const Characters& PlayerChars() const { return mPlayerTeam_.Chars; }
  const Characters& OpponentChars() const { return mOpponentTeam_.Chars; }
  int32_t CurPlayerCharIndex() const { return mPlayerTeam_.CurCharIndex; }
  int32_t CurOpponentCharIndex() const { return mOpponentTeam_.CurCharIndex; }
  ::Player* GetCurrentPlayerTeamCharOrNull() const { return mPlayerTeam_.Current(); }
  ::Player* GetCurrentOpponentTeamCharOrNull() const { return mOpponentTeam_.Current(); }
  int32_t GetPlayerIndexByTableId(int32_t tableId) const;  // of one who doesn't fight now; -1 for none

  std::vector<Character> GetCharacters() const override;  // of both teams
  SceneObject* GetPlayPanel() const override;

  bool IsBattleStart = false;
  bool IsFighting() const override { return IsBattleStart && !IsOver(); }
  float RemainTime() const override { return mRemainTime_; }
  float TotalGameTime = 0;  // seconds of all fights

  // --- Its result
  uint8_t Result = 0;        // 0: lost, else the slot of the winner, from 1 on
  bool IsFriendPVP = false;  // a friendly match
  int64_t AddGrade = 0;      // what it brought; before, what the user had
  int64_t AddCoin = 0;
  ePromoteState PromoteState = ePromoteState::None;
  int32_t StreakCount = 0;  // matches won or lost in a row
  bool IsNewRecord = false;
  int32_t CurrentGrade = 1;
  const Grade* ParamBeforeGrade = nullptr;
  const Grade* ParamCurrentGrade = nullptr;

  void onFrame() override;
  void onDestroyed() override;

 protected:
  virtual Routine Match();
  void ShowTeam(bool won);  // at its end
  void ShowResultPopup();

 private:
  bool CreateTeams();  // false: somebody has nobody
  void RememberRecord();
  void AddBadges();

  // --- The match
  void Meet();
  void ShowPortrait(size_t camera, ::Player& character, const Vec3& place, float yaw);
  Routine HoldWeapon(Ref<::Player> fighter);
  void TakePlaces();
  void StartBattle();
  Routine CountDown();
  void EndByTime();
  void Fell(::Player& fighter);
  void LeaveBattle();
  void ShowTag(bool show);                  // over the user's fighter
  std::vector<::Player*> Fighters() const;  // the user's first

  // --- Its end
  void SendResult();
  void ShowBattleResult(int32_t result, std::shared_ptr<PktMsgType> pkt);
  void LeaveUnanswered(RequestState state);

  Routine Cheer();
  void RestoreOptions();

  ArenaTeam mPlayerTeam_, mOpponentTeam_;
  float mRemainTime_ = 0;
  bool mbSurrender_ = false;
  RoutineHandle mTimer_;
  int32_t mBeforeStreak_ = 0;  // the best one until now
  std::vector<std::shared_ptr<BOItem>> mBOCheers_;
  Ref<SceneObject> mPlayerTagObj_;
  bool mbPlayingVoice_ = false;
  struct Targeting {
    bool attacks, skills;
  };
  std::optional<Targeting> mSaveAutoTargeting_;  // the user's, until the arena is left
};
