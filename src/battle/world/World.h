#pragma once
// World: one battle, from its beginning to its result: who takes part, what counts as won, its clocks, and
// whether it goes on, pauses or is over.
//
// It exists as long as its scene. Outside of battles there is none, so whoever may be asked in the lobby,
// too, tests Instance() first. Routines that must outlive a unit or its action run on it.
//
// The scene calls Init; the kind of battle adds its level and its characters, then comes PostInit, the intro,
// and play. The end is reported by events, once: ProcessingEnd, EndGame, IsEndGame, and the way to the lobby.
//
// Whoever looks on without taking part, such as the lessons of new players, listens to Moments.

#include <map>
#include <vector>

#include "assets/effects/battle.h"
#include "assets/tables/stages_sheets.h"
#include "battle/events/battle_events.h"
#include "core/Singleton.h"
#include "core/enums/attacks.h"
#include "core/enums/stages.h"
#include "engine/audio/audio_clip.h"
#include "requests/Request.h"

class ArenaPanel;
class BaseEnemyMgr;
class BattlePanel;
class Director;
class Enemy;
class InGameCamera;
class Player;
class PlayerPanel;
class Projectile;
class ProjectileMgr;
class Unit;
class UnitCollider;

class World : public MonoSingleton<World>, public BattleWorld {
  CLASS(World, MonoSingleton<World>)
  static constexpr bool kMadeOnDemand = false;
  static World* Instance() { return s_running; }  // asked in every step, so nothing is searched

  NESTED_ENUM(eClearMode, int32_t, None = 0, BossDie = 1, AllEnemyDead = 2, MonsterCount = 3)
  NESTED_ENUM(eStageInfoType, int32_t, NoStageData = 0, New = 1, Clear = 2)
  NESTED_ENUM(EMissionClearStatus, int32_t, FAIL = 0, CLEAR = 1, CLEARED = 2)  // CLEARED: on an earlier play

  // --- Its course
  virtual void Init(int32_t tableId, eSTAGETYPE stageType);  // a stage's row, or 0
  virtual void EndIntro();                                   // its music begins
  void StartTimer();
  virtual void EndGame(eEventType eventType);  // by that event; it says whether it is won
  virtual void ShowResultUI();
  virtual void OnEndResult() {}      // the screens of the result are closed
  virtual void SendStageFailed() {}  // it is lost
  virtual void ToLobby();

  // --- The stage
  const sheets::Stage::Param* StageData = nullptr;
  int32_t StageId() const { return StageData ? StageData->ID : 0; }
  eSTAGETYPE StageType = eSTAGETYPE::STAGE_NONE;
  eStageInfoType StageInfoType = eStageInfoType::NoStageData;  // New: never won yet
  eClearMode ClearMode = eClearMode::None;                     // what wins it
  int32_t ClearConditionValue = 0;                             // the time limit, or how many must fall
  bool IsTimeLimit = false;
  Vec3 LightRotate;             // where its light comes from, for shadows; zero for none
  bool IsOpenSlopeMap = false;  // units follow the ground up and down

  // --- Who takes part
  Ref<::Player> Player;                   // whom the user steers
  std::vector<Ref<::Player>> ListPlayer;  // of a party; empty for a single one
  std::vector<Ref<Unit>> ListPlayerSummons;
  std::vector<Ref<Unit>> ListHitTarget;  // who is being hit, until its reaction ends
  Ref<Enemy> Boss;                       // whose life the screen shows
  Vec3 BossSpawnPosition;                // where it came; the victory is shown there
  Quat BossSpawnRotation;
  Ref<BaseEnemyMgr> EnemyMgr;
  Ref<BaseEnemyMgr> TestScene;  // of the developers' scene: it takes the place of a level
  Ref<::ProjectileMgr> ProjectileMgr;
  Ref<::InGameCamera> InGameCamera;
  BattlePanel* UIPlay = nullptr;  // the screen of the fight
  ArenaPanel* UIPVP = nullptr;    // and in the arena this one
  ::PlayerPanel* PlayerPanel() const;

  // --- How it goes
  bool IsPause = false;  // units and input stand still; see Pause
  bool IsEndGame = false;
  eEventType EndedBy = eEventType::EVENT_NONE;  // what won or lost it
  bool ProcessingEnd = false;                   // it is being won or lost: no further events
  bool IsBossDead = false;
  bool IsAnyPlayerDead = false;  // in the arena
  bool EnableDamage = true;
  bool InvinciblePlayer = false;  // nobody hits a player
  // For tests: a character has all skills that it has learned, instead of those it has equipped.
  virtual bool UsesAllSkills() const { return IsTest(); }
  bool SkipControllerPauseInWorldPause = false;  // the next resume leaves input and enemies as they are
  float GameSpeed = 1;
  double BattleTime = 0;   // seconds of physics steps while it wasn't paused
  float ProgressTime = 0;  // seconds played; time runs as fast as the game
  float GameTime = 0;      // the shown clock: what remains of a time limit, else the time played
  int32_t DieMonsterCount = 0;
  void SetDieMonsterCount(int32_t count) { DieMonsterCount = count; }
  void ChangeBoss(Enemy* enemy);

  // --- What it tells those who look on
  enum class eMoment {
    Prepared,       // level and characters are there
    Begins,         // the intro is over, the enemies come
    PlayerWalks,    // after a rest
    PlayerStrikes,  // and hits
    PathEnds,       // the hero has come where lights led to
    BossComes,      // now, after its warning
    SupporterCalled,
    EnemyGone,
    HelpClosed,
    Won
  };
  Event<eMoment> Moments;

  // --- What they may change
  bool IsLesson = false;  // nobody leaves before its end, and the hero can't fall
  bool OnlySkills =
      false;  // plain blows and supporters hurt nobody; skills are ready soon, points don't come

  // --- The stage's three missions
  EMissionClearStatus Mission01{}, Mission02{}, Mission03{};
  EMissionClearStatus CheckStageMission(int32_t index, int32_t missionId) const;

  // --- Its cut-scenes, by name. False when there is none of that name: the callback then never comes.
  void AddDirector(const std::string& key, Director* director);
  Director* GetDirector(const std::string& key) const;
  bool HasDirector(const std::string& key) const { return GetDirector(key); }
  float GetDirectorDuration(const std::string& key) const;
  bool PlayDirector(const std::string& key, Callback<void()> callbackOnEnd2);

  void AddPlayerSummons(Unit* unit);
  void RemovePlayerSummons(Unit* unit);  // its changes of stats end
  void AddHitTargetList(Unit* target);
  void RemoveHitTarget(Unit* target);
  virtual void AllUnitRetarget();
  virtual void SetBadgeStats(::Player* /*player*/) {}  // what the tower's badges add to it
  void OnCloseHelpPopup();                             // play goes on
  void AddBO(std::shared_ptr<BaseEvent> evt) { mListAllBO.push_back(std::move(evt)); }  // of a battle option
  bool IsAllPlayersDead() const;
  bool IsArena() const { return StageType == eSTAGETYPE::STAGE_PVP; }
  bool IsOver() const { return IsEndGame || ProcessingEnd; }
  virtual bool IsFighting() const { return !IsOver(); }  // the arena also waits before and between fights
  virtual float RemainTime() const { return GameTime; }  // seconds of the arena's fight

  // The screen of its own beside GamePlayPanel, which cut-scenes hide, too. Empty for none.
  virtual std::string OwnScreen() const { return {}; }

  virtual void Pause(bool pause, bool withTimeScale, Unit* exceptUnit, bool withoutUIPlayWidgetAlpha);
  virtual void ShowGamePlayUI(int32_t aniIndex, Unit* exceptUnit);  // comes in while the battle waits for it
  void SetGameSpeed(float gameSpeed);
  void SetSlowTime(float timeScale, float duration);  // scaled seconds
  void RestoreTimeScale();

  virtual void OnEvent(BaseEvent& evt);  // hits, and how the stage goes on

  // --- As effects, voices and numbers see it
  eSTAGETYPE GetStageType() const override { return StageType; }
  std::vector<Character> GetCharacters() const override;
  std::optional<EnemyCounts> GetEnemyCounts() const override;
  bool HasEnded() const override { return IsEndGame; }
  bool IsCutScene() const override;
  bool IsTest() const override { return false; }
  void PlayCameraAnimation(Clip* clip) override;
  void StopCameraAnimation() override;
  SceneObject* GetPlayPanel() const override;
  void PlayScreenEffect(int32_t effectId) override;
  void ShowSupporterTalking(float seconds) override;
  void HideSupporterTalking() override;

  void onCreated() override;
  void onPhysicsStep() override;
  void onDestroyed() override;
  bool UseBossSpawnPosition = true;  // the victory is shown where the boss came
  FIELDS(LightRotate, IsOpenSlopeMap, UseBossSpawnPosition)

  static void ShowScreen(const char* name, bool withAnimation = true);  // nothing for one that isn't there
  static void HideScreen(const char* name);

 protected:
  void PostInit();  // once level and characters are there
  void LoadMusic(const std::string& bgm, const std::string& ambience);
  void ChangeToFinishBGM(bool win);
  bool CheckWinGame(eEventType eventType) const;
  // The stage is won with so many coins, and its missions are judged.
  Request ReportVictory(int32_t coins, const OnReceiveCallBack& onAnswer);
  static int32_t milliseconds(float seconds) { return static_cast<int32_t>(seconds * 1000); }
  Routine ResumeAfter(float duration, bool withoutUIPlayWidgetAlpha);
  void LoadLobby();

  int32_t mCheckConditionValue = 0;  // how many may still escape

 private:
  static inline Ref<World> s_running;
  std::map<std::string, Ref<Director>> mDicDirector_;
  std::string mCurrentPlayDirectorKey_;
  void OnSkipDirector();

  // --- Its course
  Ref<AudioClip> mBgm_;
  Ref<AudioClip> mAmbienceSnd_;
  RoutineHandle mCrTimer_;
  float mBossDieDuration_ = 0;  // seconds of the cut-scene of its death
  Routine UpdateTimer();
  void ShowTime() const;
  Routine ReturnToLobby();
  Routine Win();
  void ShowVictory();
  Routine SkipVictory(Ref<Director> victory);
  void Pose();
  void CountDefeated();
  std::vector<std::shared_ptr<BaseEvent>> mListAllBO;  // effects on any unit may need them to its end

  // Who is hit by an attack, and what it does to them.
  struct Attack;
  void OnAttack(AttackEvent& evt);
  void CheckMeleeAttack(Attack& attack);
  void CheckProjectileHit(Attack& attack);
  void CheckDirectHit(Attack& attack);
  eHitState Hit(Attack& attack, UnitCollider& collider, eHitState state, Projectile* projectile);
  void TellAttacker(const Attack& attack, bool succeeded, int32_t actionTableId, bool isProjectile,
                    Projectile* projectile);
  void AddMarkedEnemies();
  Routine DamageOnce(AttackEvent evt);
  RoutineHandle mCrDamageOnce_;
};

// For whoever also lives where no battle runs: there these answer no and none.
bool InArena();
Player* BattlePlayer();
BaseEnemyMgr* BattleEnemies();
InGameCamera* BattleCamera();
