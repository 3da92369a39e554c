/*
 * Holds the state that one battle shares with the rest of the game and answers questions about it.
 * onCreated makes this world the running one and hands out callbacks that read it live, and
 * onDestroyed withdraws it. Pause, SetGameSpeed and SetSlowTime all write the same global time
 * scale, and GameSpeed is the value they return to. Cut-scenes are registered under a key by
 * AddDirector and started by PlayDirector, which remembers the key for the log. The free functions
 * at the end give null or false while no world runs.
 */
#include "battle/world/World.h"

#include "battle/actions/ActionSystem.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/player/characters/kit_actions.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "core/input/BaseCustomInput.h"
#include "core/platform/Analytics.h"
#include "core/util/geometry.h"
#include "screens/Director.h"
#include "state/GameInfo.h"

REGISTER_CLASS(World)

void World::onCreated() {
  // Instance() answers from here on, before Init has run, so whoever asks that early finds the
  // fields at their defaults.
  s_running = this;
  Find = Callback<BattleWorld*()>(this, [this]() -> BattleWorld* { return this; });
  BaseCustomInput::GetStageType = {this, [this] { return StageType; }};
  // The camera is looked up at each call and not captured now, so one that is set later or
  // replaced is found as well.
  Utility::BattleCameraRotation = {
      this, [this] { return InGameCamera ? InGameCamera->object()->rotation() : Quat{}; }};
}
void World::onPhysicsStep() {
  // Tests IsPause and not the time scale: a pause that leaves the scale running must hold this
  // clock, too.
  if (!IsPause) BattleTime += time::kPhysicsStep;
}
void World::onDestroyed() {
  // The next world may already have entered itself before this one goes; its entry must then stay.
  if (s_running == this) s_running = nullptr;
}

// --- Who takes part

void World::AddPlayerSummons(Unit* unit) {
  if (unit && std::find(ListPlayerSummons.begin(), ListPlayerSummons.end(), unit) == ListPlayerSummons.end())
    ListPlayerSummons.push_back(unit);
}

void World::RemovePlayerSummons(Unit* unit) {
  // Stats are cleared only for a unit that was in the list, so a second call for the same one does
  // nothing.
  if (unit && std::erase(ListPlayerSummons, unit) > 0 && unit->unitBuffStats) unit->unitBuffStats->Clear();
}

void World::AllUnitRetarget() {
  if (EnemyMgr) EnemyMgr->AllEnemyRetarget();
}

PlayerPanel* World::PlayerPanel() const {
  if (IsArena()) return UIPVP;
  return UIPlay;
}

bool World::IsAllPlayersDead() const {
  // A single hero isn't in ListPlayer. Without any hero the answer is yes, and in a party empty
  // entries count as dead.
  if (ListPlayer.empty()) return !Player || Player->curHp <= 0;
  return std::none_of(ListPlayer.begin(), ListPlayer.end(),
                      [](const ::Player* player) { return player && player->curHp > 0; });
}

// --- How it goes

// A charge that is held when the battle pauses strikes: nobody would hear the button's release.
static void releaseCharge(Player& player) {
  ActionBase* action = player.actionSystem ? player.actionSystem->peek() : nullptr;
  // The command is tested before the type, so an action with this command never gets to
  // EndCharging. A hero without an action passes through both, as the cast of null gives null.
  if (action && action->actionCommand == eActionCommand::ChargingAttack) return action->OnUpdating(nullptr);
  if (auto* combo = dynamic_cast<ChargedCombo*>(action)) combo->EndCharging();
}

void World::Pause(bool pause, bool withTimeScale, Unit* exceptUnit, bool withoutUIPlayWidgetAlpha) {
  IsPause = pause;
  // With a GameSpeed of 1.5, a pause with time scale sets 0 and the resume 1.5 again; without it
  // the scale stays 1.5 and just input and enemies stop. A slow motion that is under way is
  // overwritten in either case.
  time::setScale(pause && withTimeScale ? 0 : GameSpeed);
  if (pause) {
    stop("Resume");  // of an earlier wait, or it would end this one
    if (Player) releaseCharge(*Player);
    if (Player && Player->Input) Player->Input->Pause(true);
    if (EnemyMgr) EnemyMgr->PauseAll(exceptUnit);
    return;
  }
  // The exchange comes first in the test, so the flag is used up by this resume even when the game
  // has ended. After the end, input and enemies stay paused although time runs again.
  if (!std::exchange(SkipControllerPauseInWorldPause, false) && !IsEndGame) {
    if (UIPlay && !withoutUIPlayWidgetAlpha) UIPlay->SetWidgetsAlpha(1, false);
    if (Player && Player->Input) Player->Input->Pause(false);
    if (EnemyMgr) EnemyMgr->ResumeAll();
  }
}

void World::SetGameSpeed(float gameSpeed) {
  GameSpeed = gameSpeed;
  time::setScale(gameSpeed);
}

void World::SetSlowTime(float timeScale, float duration) {
  cancelLater(&World::RestoreTimeScale);  // an earlier one would end this one
  time::setScale(timeScale);
  // The wait is in scaled seconds: a timeScale of 0.2 with a duration of 0.4 lasts 2 real seconds.
  callLater(&World::RestoreTimeScale, duration);
}

void World::RestoreTimeScale() { time::setScale(GameSpeed); }

// --- As effects, voices and numbers see it

static World::Character characterOf(const Player& player) {
  World::Character character{player.tableId, {}};
  const CharData* data = player.costumeUnit ? player.costumeUnit->charData : nullptr;
  if (!data) return character;
  // Equipped cards are kept by their unique id, while callers want the table's id; a card that the
  // account doesn't know is left out.
  for (const int64_t uid : data->EquipCard)
    if (const auto card = account().GetCardData(uid)) character.cardIds.push_back(card->TableID);
  return character;
}

std::vector<World::Character> World::GetCharacters() const {
  std::vector<Character> characters;
  for (const ::Player* player : ListPlayer)
    if (player) characters.push_back(characterOf(*player));
  if (characters.empty() && Player) characters.push_back(characterOf(*Player));
  return characters;
}

std::optional<World::EnemyCounts> World::GetEnemyCounts() const {
  // No value means that there is no enemy manager, which callers can tell from counts of zero.
  if (!EnemyMgr) return std::nullopt;
  return EnemyCounts{.largestGroup = EnemyMgr->maxMonsterCountInSpawnGroup,
                     .mostAlive = EnemyMgr->MaxSpawnMonsterCount,
                     .envObjects = static_cast<int32_t>(EnemyMgr->GetActiveEnvObjects().size())};
}

bool World::IsCutScene() const { return Director::IsPlaying(); }
void World::PlayCameraAnimation(Clip* clip) {
  if (InGameCamera) InGameCamera->PlayAnimation(clip, nullptr, false);
}
void World::StopCameraAnimation() {
  if (InGameCamera) InGameCamera->StopAni();
}
SceneObject* World::GetPlayPanel() const { return UIPlay ? UIPlay->object() : nullptr; }
void World::PlayScreenEffect(int32_t effectId) {
  if (UIPlay) UIPlay->PlayScreenEffect(effectId);
}
void World::ShowSupporterTalking(float seconds) {
  if (UIPlay) UIPlay->ShowSupporterTalking(seconds);
}
void World::HideSupporterTalking() {
  if (UIPlay) UIPlay->HideSupporterTalking();
}

// --- Its cut-scenes

void World::AddDirector(const std::string& key, Director* director) {
  if (!director) return;
  // The first director under a key stays. The newcomer is destroyed with its object, so the caller
  // must not use it after this call.
  if (HasDirector(key)) return destroy(director->object());
  director->Init(nullptr);
  mDicDirector_[key] = director;
}

Director* World::GetDirector(const std::string& key) const {
  const auto found = mDicDirector_.find(key);
  return found == mDicDirector_.end() ? nullptr : found->second.get();
}

float World::GetDirectorDuration(const std::string& key) const {
  const Director* director = GetDirector(key);
  return director ? director->GetDuration() : 0;
}

// The first time that a stage is played, the service hears which scenes people watch and which they skip.
static void logScene(const std::string& key, const char* what, const sheets::Stage::Param& stage) {
  static const std::map<std::string_view, const char*> kNames = {{"Start", "StartScenarioCutScene"},
                                                                 {"BossAppear", "BossAppearCutScene"},
                                                                 {"BossDie", "BossDieCutScene"}};
  // What is logged joins both parts: "Skip" with the key "BossDie" gives "SkipBossDieCutScene".
  // Other keys log nothing.
  if (const auto name = kNames.find(key); name != kNames.end())
    Analytics::Instance().LogEvent(std::string(what) + name->second, {{"StageId", stage.ID}});
}

void World::OnSkipDirector() {
  // The skip callback brings no key, hence the one that PlayDirector stored last.
  if (StageData) logScene(mCurrentPlayDirectorKey_, "Skip", *StageData);
}

bool World::PlayDirector(const std::string& key, Callback<void()> callbackOnEnd2) {
  Director* director = GetDirector(key);
  if (!director) return false;
  mCurrentPlayDirectorKey_ = key;
  if (StageInfoType == eStageInfoType::New && StageData) {
    logScene(key, "Watch", *StageData);
    director->SetSkipBtnCallback({this, &World::OnSkipDirector});
  }
  if (callbackOnEnd2) director->SetCallbackOnEnd2(std::move(callbackOnEnd2));
  // Comes last, so that a scene which ends or is skipped at once finds its callbacks in place.
  director->Play();
  return true;
}

// --- For whoever also lives where no battle runs

bool InArena() { return World::Instance() && World::Instance()->IsArena(); }
Player* BattlePlayer() { return World::Instance() ? World::Instance()->Player.get() : nullptr; }
BaseEnemyMgr* BattleEnemies() { return World::Instance() ? World::Instance()->EnemyMgr.get() : nullptr; }
InGameCamera* BattleCamera() { return World::Instance() ? World::Instance()->InGameCamera.get() : nullptr; }
