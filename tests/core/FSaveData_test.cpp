/*
 * Tests what FSaveData keeps in the settings: the player's options and the record of a stage that
 * may be continued. Releasing the singleton and asking for it again stands for a restart, so what
 * is read afterwards comes from the settings. A stage record begins with SaveStageData, can be
 * continued once UpdateSaveStageData has stored a position, and goes with RemoveStageData or
 * EndStageData. What FSaveData must learn from the running game reaches it through static
 * callbacks, which the StageRecord fixture replaces.
 */
#include "core/FSaveData.h"

#include "core/AppMgr.h"
#include "engine/render/screen.h"
#include "engine/store/settings.h"
#include "support/game_fixture.h"

namespace {

class Options : public GameTest {
 protected:
  static FSaveData* reopened() {  // as after a restart
    FSaveData::Release();
    return FSaveData::Instance();
  }
};

TEST_F(Options, SurviveARestartAsTheyWereSaved) {
  FSaveData* options = FSaveData::Instance();
  EXPECT_EQ(options->SoundBG, 4);
  EXPECT_TRUE(options->bPushAll);
  // Defaults are not written to the settings merely by being read.
  EXPECT_FALSE(settings::has("FSaveData_SoundMaster"));

  options->SoundBG = 7;
  options->Graphic = 1;
  options->Frame = 0;
  options->bPushEvent = false;
  options->AutoTargeting = false;
  options->SaveLocalData();
  options->SaveRunInBackground(true);
  EXPECT_EQ(settings::getText("FSaveData_PushEvent"), "False");
  // Stored flags are read as text: 1 doesn't count as true, while TRUE does in spite of its
  // capitals.
  settings::setText("FSaveData_PushAll", "1");
  settings::setText("FSaveData_PushAP", "TRUE");

  options = reopened();
  EXPECT_EQ(options->SoundBG, 7);
  EXPECT_FALSE(options->bPushEvent);
  EXPECT_FALSE(options->AutoTargetingSkill);  // follows the other one
  EXPECT_TRUE(options->RunInBackground);
  EXPECT_FALSE(options->bPushAll);
  EXPECT_TRUE(options->bPushAP);
  EXPECT_EQ(screen::qualityLevel(), 1);
  // Graphic and Frame take effect as soon as the options are loaded; Frame 0 stands for 30 frames
  // a second.
  EXPECT_EQ(screen::targetFrameRate(), 30);
}

TEST_F(Options, VolumesAndSensitivity) {
  FSaveData* options = FSaveData::Instance();
  EXPECT_FLOAT_EQ(options->GetBGVolume(), 0.4f);
  options->SoundMaster = 5;
  EXPECT_FLOAT_EQ(options->GetSEVolume(), 0.5f);
  options->SoundMaster = 0;
  EXPECT_EQ(options->GetVoiceVolume(), 0);
  // The factor follows 1 + 1.4 * stored: 5 gives 8 and 10 gives 15. 12 would give 17.8 but is held
  // at 15.
  for (const auto& [stored, factor] : {std::pair(0, 1.0f), {5, 8.0f}, {10, 15.0f}, {12, 15.0f}}) {
    options->Sensitivity = stored;
    EXPECT_EQ(options->GetSensitivity(), factor);
  }
}

TEST_F(Options, OneVersionBeginsWithQuietNights) {
  configure(R"({"m_version": "2.1.16"})");
  FSaveData::Instance();
  EXPECT_EQ(settings::getText("FSaveData_PushNigth"), "false");
  // The player's later choice must survive, since the change for this version is made once.
  settings::setText("FSaveData_PushNigth", "True");
  reopened();
  EXPECT_EQ(settings::getText("FSaveData_PushNigth"), "True");
}

class StageRecord : public Options {
 protected:
  void SetUp() override {
    Options::SetUp();
    // The hundreds of an ID are its type here: 101 is type 1, 601 is type 6. 0 has none.
    FSaveData::FindStageType = Callback<std::optional<eSTAGETYPE>(int32_t)>::unowned(
        [](int32_t id) { return id ? std::optional(static_cast<eSTAGETYPE>(id / 100)) : std::nullopt; });
    FSaveData::IsInGameTutorial = Callback<bool()>::unowned([this] { return inTutorial; });
    FSaveData::GetBattleState = Callback<FSaveData::BattleState()>::unowned(
        [] { return FSaveData::BattleState{.playerHp = 12.5f, .playerGold = 300}; });
  }
  // The callbacks are static and one holds this fixture without owning it, so they are emptied
  // before it goes.
  void TearDown() override {
    FSaveData::FindStageType = {};
    FSaveData::IsInGameTutorial = {};
    FSaveData::GetBattleState = {};
    FSaveData::FindFoughtStage = {};
    Options::TearDown();
  }
  bool inTutorial = false;
};

TEST_F(StageRecord, CanGoOnFromTheFirstSpawnGroupOn) {
  FSaveData* data = FSaveData::Instance();
  data->UpdateSaveStageData(1, 1);
  EXPECT_FALSE(settings::has("SAVE_STAGE_BATTLE_AREA_ID_"));  // no stage runs

  // The first ID doesn't fit into 32 bits and is kept as text.
  data->SaveStageData(9'000'000'001, 101, 2, true);
  EXPECT_FALSE(data->IsContinueStage());
  data->UpdateSaveStageData(3, 4);
  EXPECT_TRUE(data->IsContinueStage());
  EXPECT_EQ(settings::getText("SAVE_STAGE_CHAR_UID_"), "9000000001");
  EXPECT_EQ(settings::getText("SAVE_STAGE_MULTI_GC_FLAG_"), "True");
  EXPECT_EQ(settings::getFloat("SAVE_STAGE_PLAYER_HP_"), 12.5f);
  EXPECT_EQ(settings::getInt("SAVE_STAGE_PLAYER_GOLD_"), 300);

  data->SaveStageData(1, 102, 0, false);  // the first one stays
  EXPECT_EQ(settings::getInt("SAVE_STAGE_ID_"), 101);

  data->RemoveStageData(false);
  for (const char* key : {"SAVE_STAGE_ID_", "SAVE_STAGE_PLAYER_HP_", "SAVE_STAGE_SUPPORTER_COOLTIME_"})
    EXPECT_FALSE(settings::has(key)) << key;
  // The gold is left in the settings when the record goes.
  EXPECT_TRUE(settings::has("SAVE_STAGE_PLAYER_GOLD_"));
}

// While it waits for the player's word, others are fought: a tower has no stage and no record.
TEST_F(StageRecord, IsNotWrittenByOtherStages) {
  FSaveData* data = FSaveData::Instance();
  int32_t fought = 101;
  FSaveData::FindFoughtStage =
      Callback<std::optional<int32_t>()>::unowned([&] { return std::optional(fought); });
  data->SaveStageData(1, 101, 0, false);
  data->UpdateSaveStageData(3, 4);
  // Runs twice, for stage 102 and for 0, the tower; -102 ends it.
  for (fought = 102; fought >= 0; fought -= 102) {
    data->SaveStageData(1, fought, 0, false);
    data->UpdateSaveStageData(0, 0);
    data->AddUsedBOSetId(7);
    data->EndStageData(fought);
    EXPECT_EQ(settings::getInt("SAVE_STAGE_ID_"), 101);
    EXPECT_EQ(settings::getInt("SAVE_STAGE_BATTLE_AREA_ID_"), 3);
    EXPECT_FALSE(settings::has("SAVE_STAGE_USED_BOSETID_COUNT_"));
  }
  // fought is -102 by now; the ID given here matches the record and ends it.
  data->EndStageData(101);
  EXPECT_FALSE(data->IsContinueStage());
}

TEST_F(StageRecord, IsOnlyForStagesThatMayGoOn) {
  FSaveData* data = FSaveData::Instance();
  data->SaveStageData(1, 0, 0, false);    // unknown
  data->SaveStageData(1, 601, 0, false);  // against the clock
  inTutorial = true;
  data->SaveStageData(1, 101, 0, false);
  EXPECT_FALSE(settings::has("SAVE_STAGE_ID_"));
  inTutorial = false;
  data->SaveStageData(1, 401, 0, false);
  EXPECT_TRUE(settings::has("SAVE_STAGE_ID_"));
}

TEST_F(StageRecord, WhatFiredOnceStaysFiredAfterEveryRestart) {
  FSaveData* data = FSaveData::Instance();
  data->SaveStageData(1, 101, 0, false);
  data->UpdateSaveStageData(0, 0);
  data->AddUsedBOSetId(7);
  data->AddUsedBOSetId(7);
  EXPECT_EQ(settings::getInt("SAVE_STAGE_USED_BOSETID_COUNT_"), 1);
  // The old pointer ends with the release, so data must be taken anew.
  data = reopened();
  data->AddUsedBOSetId(8);
  data = reopened();
  EXPECT_EQ(data->ListUsedBOSetId, (std::vector<int32_t>{7, 8}));

  data->RemoveStageData(true);
  EXPECT_TRUE(data->ListUsedBOSetId.empty());
  // Removing empties the list in memory but leaves this second entry stored, as numbering counts
  // from 1; the next SaveStageData clears it.
  EXPECT_EQ(settings::getInt("SAVE_STAGE_USED_USED_BOSETID_2_"), 8);
  data->SaveStageData(1, 101, 0, false);  // another stage knows nothing of them
  EXPECT_FALSE(settings::has("SAVE_STAGE_USED_BOSETID_COUNT_"));
  EXPECT_FALSE(settings::has("SAVE_STAGE_USED_USED_BOSETID_2_"));
}

}  // namespace
