/*
 * Keeps the player's options and the progress of an unfinished stage in the settings store. The
 * options are listed in two tables of field and key, which Init, LoadLocalData and SaveLocalData
 * walk, so a new row takes part in all three. A stage is recorded in two steps: SaveStageData
 * notes which one was entered, and UpdateSaveStageData adds the area and the state of the battle.
 * Only after the second can the stage go on.
 */
#include "core/FSaveData.h"

#include <algorithm>

#include "core/AppMgr.h"
#include "engine/store/settings.h"

namespace {

struct NumberOption {
  int32_t FSaveData::*field;
  const char* key;
};
constexpr NumberOption kNumbers[] = {
    {&FSaveData::Graphic, "FSaveData_Graphic"},
    {&FSaveData::Frame, "FSaveData_Frame"},
    {&FSaveData::SoundMaster, "FSaveData_SoundMaster"},
    {&FSaveData::SoundBG, "FSaveData_SoundBG"},
    {&FSaveData::SoundSE, "FSaveData_SoundSE"},
    {&FSaveData::SoundVoice, "FSaveData_SoundVoice"},
    {&FSaveData::VLText, "FSaveData_VLText"},
    {&FSaveData::VLAuto, "FSaveData_VLAuto"},
    {&FSaveData::Sensitivity, "FSaveData_Sensitivity"},
    {&FSaveData::CameraSensitivity, "FSaveData_CameraSensitivity"},
};

constexpr const char* kRunInBackground = "FSaveData_RunInBackground";
constexpr const char* kPushNight = "FSaveData_PushNigth";

// Switches are stored as text, numbers as integers. A row with isSaved false is still reset by
// Init and read by LoadLocalData; only SaveLocalData passes over it.
struct SwitchOption {
  bool FSaveData::*field;
  const char* key;
  bool isSaved = true;  // with the others; else by its own operation, or under the key of another
};
// AutoTargetingSkill reads the key of AutoTargeting, so after loading both have the same value.
// Saving it too would overwrite what the row above has just written.
constexpr SwitchOption kSwitches[] = {
    {&FSaveData::bPushAll, "FSaveData_PushAll"},
    {&FSaveData::bPushEvent, "FSaveData_PushEvent"},
    {&FSaveData::bPushAP, "FSaveData_PushAP"},
    {&FSaveData::bPushNigth, kPushNight},
    {&FSaveData::AutoTargeting, "FSaveData_AutoTargeting"},
    {&FSaveData::AutoTargetingSkill, "FSaveData_AutoTargeting", false},
    {&FSaveData::RunInBackground, kRunInBackground, false},
    {&FSaveData::TurnCameraToTarget, "FSaveData_TurnCameraToTarget"},
};

constexpr const char* kStageId = "SAVE_STAGE_ID_";
constexpr const char* kBattleAreaId = "SAVE_STAGE_BATTLE_AREA_ID_";
constexpr const char* kUsedCount = "SAVE_STAGE_USED_BOSETID_COUNT_";
std::string usedKey(int32_t number) { return fillIn("SAVE_STAGE_USED_USED_BOSETID_{0}_", number); }

void eraseUsedIds() {
  // The keys are numbered from 1 without gaps, so the first missing one ends the list; the stored
  // count isn't needed here.
  for (int32_t i = 1; settings::has(usedKey(i)); ++i) settings::erase(usedKey(i));
  settings::erase(kUsedCount);
}

}  // namespace

void FSaveData::onInstance() {
  // Defaults come first, as the stored options are read only if they were saved before. The key of
  // the master volume stands for the whole set, since SaveLocalData writes it with the others.
  Init();
  if (settings::has("FSaveData_SoundMaster")) LoadLocalData();
  // What fired before the program was closed must not fire again when the stage goes on.
  if (!IsContinueStage()) return;
  // The loop ends at the stored count or at the first missing key, whichever comes first.
  for (int32_t i = 1; i <= settings::getInt(kUsedCount) && settings::has(usedKey(i)); ++i)
    ListUsedBOSetId.push_back(settings::getInt(usedKey(i)));
}

// --- Options

void FSaveData::Init() {
  // A fresh object supplies the defaults. Only the fields in the tables are copied, so the list of
  // used ids stays as it is.
  const FSaveData defaults;
  for (const NumberOption& option : kNumbers) this->*option.field = defaults.*option.field;
  for (const SwitchOption& option : kSwitches) this->*option.field = defaults.*option.field;

  // Installations that reach this version begin it with quiet nights.
  const AppMgr* app = AppMgr::Instance();
  const char* marker = "NightPush_Init";
  // The marker lets this happen only once, so a player who allows pushes at night afterwards keeps
  // that choice.
  if (!app || !app->configData || app->configData->m_version != "2.1.16" || settings::has(marker)) return;
  // This goes to the store and not to the field, so it counts once LoadLocalData reads it.
  settings::setText(kPushNight, "false");
  settings::setInt(marker, 1);
}

void FSaveData::LoadLocalData() {
  for (const NumberOption& option : kNumbers) this->*option.field = settings::getInt(option.key);
  for (const SwitchOption& option : kSwitches)
    this->*option.field = lowerCase(settings::getText(option.key)) == "true";
  // Comes last, when the loaded options are in their fields.
  if (AppMgr* app = AppMgr::Instance()) app->SetQualityLevel();
}

void FSaveData::SaveLocalData() {
  const settings::Batch batch;
  for (const NumberOption& option : kNumbers) settings::setInt(option.key, this->*option.field);
  for (const SwitchOption& option : kSwitches)
    if (option.isSaved) settings::setText(option.key, toText(this->*option.field));
}

// Written at once and alone, because SaveLocalData leaves this option out.
void FSaveData::SaveRunInBackground(bool on) {
  RunInBackground = on;
  settings::setText(kRunInBackground, toText(on));
}

// The channel is scaled by the master: 50 and 80 give 40.
float FSaveData::volume(int32_t channel) const { return static_cast<float>(SoundMaster * channel) * 0.01f; }

// Maps 0 to 10 onto 1 to 15: a setting of 5 gives 8.
float FSaveData::GetSensitivity() const { return lerp(1, 15, static_cast<float>(Sensitivity) * 0.1f); }

// --- The stage that can go on

void FSaveData::SaveStageData(int64_t charUID, int32_t stageId, int32_t multipleIndex, bool multiGCFlag) {
  // A stage that can go on is never overwritten here; its record has to be removed first.
  if (IsInGameTutorial() || IsContinueStage()) return;
  const std::optional<eSTAGETYPE> type = FindStageType(stageId);
  // This compares places in the enumeration: types that stand after STAGE_EVENT aren't recorded,
  // so the order of its members matters.
  if (!type || *type > eSTAGETYPE::STAGE_EVENT) return;

  const settings::Batch batch;
  // This also erases the battle area, so IsContinueStage is false until UpdateSaveStageData writes
  // a new one. The used ids need their own call, because with true their keys stay in the store.
  RemoveStageData(true);
  eraseUsedIds();  // of the stage before
  settings::setInt(kStageId, stageId);
  settings::setInt("SAVE_STAGE_MULTIPLE_INDEX_", multipleIndex);
  settings::setText("SAVE_STAGE_CHAR_UID_", toText(charUID));
  settings::setText("SAVE_STAGE_MULTI_GC_FLAG_", toText(multiGCFlag));
}

bool FSaveData::IsContinueStage() const { return settings::has(kBattleAreaId) && settings::has(kStageId); }

void FSaveData::UpdateSaveStageData(int32_t battleAreaId, int32_t spawnGroupId) {
  // Erased in any case, even if nothing is recorded below.
  settings::erase(kCostBeforeFight);
  if (!settings::has(kStageId) || IsOfAnotherStage()) return;
  const BattleState battle = GetBattleState();
  const settings::Batch batch;
  // With this key beside the stage's id, IsContinueStage becomes true.
  settings::setInt(kBattleAreaId, battleAreaId);
  settings::setInt("SAVE_STAGE_SPAWN_GROUP_ID_", spawnGroupId);
  settings::setFloat("SAVE_STAGE_PLAYER_HP_", battle.playerHp);
  settings::setFloat("SAVE_STAGE_PLAYER_SP_", battle.playerSp);
  settings::setInt("SAVE_STAGE_PLAYER_GOLD_", battle.playerGold);
  settings::setFloat("SAVE_STAGE_SUPPORTER_COOLTIME_", battle.supporterCoolTime);
  settings::setFloat("SAVE_STAGE_PROGRESS_TIME_", battle.progressTime);
  settings::setFloat("SAVE_STAGE_TIME_", battle.gameTime);
}

void FSaveData::AddUsedBOSetId(int32_t boSetId) {
  if (IsOfAnotherStage()) return;
  if (std::find(ListUsedBOSetId.begin(), ListUsedBOSetId.end(), boSetId) != ListUsedBOSetId.end()) return;
  ListUsedBOSetId.push_back(boSetId);
  // The new count is also the number of the new key: the third id is stored under 3, where
  // onInstance looks for it.
  const auto count = static_cast<int32_t>(ListUsedBOSetId.size());
  const settings::Batch batch;
  settings::setInt(kUsedCount, count);
  settings::setInt(usedKey(count), boSetId);
}

// True only if both stages are known and differ. Without a current fight or a stored stage it is
// false, so callers that need a stored stage test for it themselves.
bool FSaveData::IsOfAnotherStage() const {
  const std::optional<int32_t> fought = FindFoughtStage();
  return fought && settings::has(kStageId) && settings::getInt(kStageId) != *fought;
}

void FSaveData::EndStageData(int32_t stageId) {
  // The record of a different stage survives; without a stored id, whatever is left over is
  // cleared.
  if (!settings::has(kStageId) || settings::getInt(kStageId) == stageId) RemoveStageData(false);
}

// With withoutStat the stored player values, used ids and camera data stay; the list in memory is
// emptied either way.
void FSaveData::RemoveStageData(bool withoutStat) {
  const settings::Batch batch;
  for (const char* key :
       {kStageId, "SAVE_STAGE_MULTIPLE_INDEX_", "SAVE_STAGE_CHAR_UID_", "SAVE_STAGE_MULTI_GC_FLAG_",
        kBattleAreaId, "SAVE_STAGE_SPAWN_GROUP_ID_", "SAVE_STAGE_ACCOUNT_BEFORE_"})
    settings::erase(key);
  ListUsedBOSetId.clear();
  if (withoutStat) return;
  for (const char* key : {"SAVE_STAGE_PLAYER_HP_", "SAVE_STAGE_PLAYER_SP_", "SAVE_STAGE_SUPPORTER_COOLTIME_",
                          "SAVE_STAGE_DIE_MONSTER_COUNT_"})
    settings::erase(key);
  eraseUsedIds();
  RemoveCameraSettingData();
}

void FSaveData::RemoveCameraSettingData() {
  settings::erase("SAVE_STAGE_CAMERA_MODE_");
  RemoveBattleCameraData();
}
