/*
 * Tells after an interruption whether a stage or an arena match was counted, by comparing the
 * account with a note made in the settings before. The note has to be written before the result is
 * sent, or there is nothing older to compare with.
 */
#include "rules/interrupted_run.h"

#include "core/FSaveData.h"
#include "engine/store/settings.h"
#include "state/GameInfo.h"

// Goes with the other keys of the run.
static constexpr const char* kAccountBefore = "SAVE_STAGE_ACCOUNT_BEFORE_";

static constexpr const char* kMatchesBefore = "SAVE_STAGE_ARENA_MATCHES_BEFORE_";

// What a stage brings, and nothing else does between its end and the next login.
static std::string holdings() {
  const UserData& user = *account().UserData;
  const auto character =
      account().GetCharData(parseInt64(settings::getText("SAVE_STAGE_CHAR_UID_")).value_or(0));
  const auto clear = account().GetStageClearData(settings::getInt("SAVE_STAGE_ID_"));
  // A stage without clear data is noted as -1, so its first clear changes the text.
  return fillIn("{0} {1} {2} {3} {4}", user.Exp, user.GetGoods(eGOODSTYPE::GOLD),
                user.GetGoods(eGOODSTYPE::ROOMPOINT), character ? character->Exp : 0,
                clear ? clear->GetClearCount() : -1);
}

void GameSupport::NoteRunSent() {
  if (settings::has("SAVE_STAGE_ID_") && !FSaveData::Instance()->IsOfAnotherStage())
    settings::setText(kAccountBefore, holdings());
}

bool GameSupport::WasRunCounted() {
  // Any difference counts. holdings() reads the run's character and stage from the settings again,
  // so those keys must still be as they were when the note was made.
  return settings::has(kAccountBefore) && settings::getText(kAccountBefore) != holdings();
}

void GameSupport::NoteMatchBegun() {
  settings::setInt(kMatchesBefore, account().UserBattleData->SR_TotalCnt);
}

bool GameSupport::IsMatchWithoutResult() {
  const bool isUncounted = settings::has(kMatchesBefore) &&
                           settings::getInt(kMatchesBefore) == account().UserBattleData->SR_TotalCnt;
  // Erased after the comparison, so a second question gives false.
  settings::erase(kMatchesBefore);
  return isUncounted;
}
