/*
 * Takes the player into the training scene with a chosen character, lending one that the account
 * lacks. The loan is added to the local server and its UID noted in UIValue, where
 * GiveBackLentCharacter finds it again.
 */
#include "lobby/characters/training_yard.h"

#include "core/AppMgr.h"
#include "core/Screens.h"
#include "offline/NetLocalSvr.h"
#include "screens/UILoadingPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

void EnterTrainingYard(int32_t characterId, const std::string& screen) {
  UIValue& board = *UIValue::Instance();
  // An earlier loan goes first, since a new UID would overwrite the only note of it.
  GiveBackLentCharacter();
  if (!account().GetCharDataByTableID(characterId)) {
    const int64_t lent = NetLocalSvr::TemporaryCharUID(characterId);
    NetLocalSvr::Instance().AddChar(characterId, lent);
    board.SetValue<EParamType::TemporaryCharTraining>(lent);
  }
  const auto hero = account().GetCharDataByTableID(characterId);
  if (!hero) return;
  account().SeleteCharUID = hero->CUID;
  board.RemoveValue(EParamType::ArenaCharInfoFlag);
  board.SetValue<EParamType::TrainingCharTID>(characterId);
  board.SetValue<EParamType::LobbyToTrainingRoom>(screen);
  Screens::Instance().ShowLoading(toNumber(UILoadingPopup::eLoadingType::LobbyToTraining), -1);
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Training, "Stage_skill_trainingroom");
}

void GiveBackLentCharacter() {
  const auto lent = UIValue::Instance()->GetValue<EParamType::TemporaryCharTraining>(true);
  if (!lent) return;
  NetLocalSvr::Instance().RemoveChar(*lent);
  // The selection must not stay on a character that has just been removed.
  if (account().SeleteCharUID == *lent) account().SeleteCharUID = account().GetMainCharUID();
}
