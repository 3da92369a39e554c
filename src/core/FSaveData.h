#pragma once
// FSaveData: the player's options, and the record that lets a stage go on after the program was closed in the
// middle of it. Both live in the settings store.
//
// The options screen changes the fields and calls SaveLocalData(); everybody else reads them. A stage's
// record begins with SaveStageData(), can be resumed from the first UpdateSaveStageData() on, and ends with
// EndStageData(), or with RemoveStageData() where the player gives it up. There is one: while it waits for
// the player's word, the stages that begin have none.

#include <cstdint>
#include <optional>
#include <vector>

#include "core/LayerHook.h"
#include "core/Singleton.h"
#include "core/enums/stages.h"

class FSaveData : public FSingleton<FSaveData> {
 public:
  // --- Options
  int32_t Graphic = 2;  // 0 to 2
  int32_t Frame = 2;    // 30, 45 or 60 frames per second
  int32_t SoundMaster = 10;
  int32_t SoundBG = 4;
  int32_t SoundSE = 10;
  int32_t SoundVoice = 10;
  int32_t VLText = 1;  // speed of story texts, 0 to 3
  int32_t VLAuto = 1;
  int32_t Sensitivity = 10;
  int32_t CameraSensitivity = 5;
  bool bPushAll = true;
  bool bPushEvent = true;
  bool bPushAP = true;
  bool bPushNigth = false;
  bool AutoTargeting = true;
  bool AutoTargetingSkill = true;
  bool RunInBackground = false;
  bool TurnCameraToTarget = false;

  void Init();  // every option to its default
  void LoadLocalData();
  void SaveLocalData();
  void SaveRunInBackground(bool on);

  float GetBGVolume() const { return volume(SoundBG); }  // 0 to 1
  float GetSEVolume() const { return volume(SoundSE); }
  float GetVoiceVolume() const { return volume(SoundVoice); }
  float GetSensitivity() const;  // of the virtual stick, 1 to 15

  // --- The stage that can go on
  std::vector<int32_t> ListUsedBOSetId;  // effects that fire once and have fired in it

  void SaveStageData(int64_t charUID, int32_t stageId, int32_t multipleIndex, bool multiGCFlag);
  bool IsContinueStage() const;
  void UpdateSaveStageData(int32_t battleAreaId, int32_t spawnGroupId);
  void AddUsedBOSetId(int32_t boSetId);
  void EndStageData(int32_t stageId);  // leaves that of another stage
  void RemoveStageData(bool withoutStat);
  bool IsOfAnotherStage() const;  // than the one that is fought now, which must not write into it
  void RemoveCameraSettingData();

  // What a run took from the account on this device, until its fight begins: there is nothing to go on with
  // before, so whoever was killed while it loaded gets that back. Written and read by who takes it.
  static constexpr const char* kCostBeforeFight = "SAVE_STAGE_COST_BEFORE_FIGHT_";

  // What the battle tells of itself when a spawn group starts.
  struct BattleState {
    float playerHp = 0;
    float playerSp = 0;
    int32_t playerGold = 0;
    float supporterCoolTime = 0;
    float progressTime = 0;
    float gameTime = 0;
  };
  // The account and the battle answer these.
  static inline HOOK(std::optional<eSTAGETYPE>(int32_t stageId), FindStageType);  // none for no such stage
  static inline HOOK(bool(), IsInGameTutorial);
  static inline HOOK(BattleState(), GetBattleState);
  static inline HOOK(std::optional<int32_t>(), FindFoughtStage);  // 0 for a fight without one
  static inline HOOK(void(), RemoveBattleCameraData);             // the keys of the battle camera's settings

 protected:
  void onInstance() override;

 private:
  float volume(int32_t channel) const;
};
