/*
 * Starts two battles that have no stage, each by wrapping its own steps around World's Init and
 * PostInit. The training room makes the selected character and hands it to the camera and to the
 * manager on its own object, which also serves as EnemyMgr. The test scene finds its manager in
 * the scene before World's Init and activates EnemyMgr after PostInit.
 */
#include "battle/world/small_worlds.h"

#include "battle/player/Player.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/TrainingroomManager.h"
#include "battle/world/factory.h"
#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "rules/character_growth.h"

REGISTER_CLASS(WorldTraining)
REGISTER_CLASS(WorldTestScene)

void WorldTraining::Init(int32_t tableId, eSTAGETYPE stageType) {
  Super::Init(tableId, stageType);
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(false);
  ShowScreen("SkillTrainingPanel", false);
  Player = GameSupport::CreatePlayer(GameSupport::GetGameSeleteCharUID(), false, false);
  if (InGameCamera) InGameCamera->SetPlayer(Player);
  // Adds a director only where "Start" is missing, ahead of the PlayDirector("Start") below.
  if (Player && !Player->HasDirector("Start")) Player->AddDirector();

  TrainingroomManager = get<::TrainingroomManager>();
  if (TrainingroomManager) {
    EnemyMgr = TrainingroomManager;
    TrainingroomManager->Init(Player);
    if (InGameCamera) InGameCamera->SetInitialDefaultMode();
  }
  if (Player) Player->PlayDirector("Start");
  PostInit();
}

// Its registry is there from the beginning, in place of a level.
void WorldTestScene::Init(int32_t tableId, eSTAGETYPE stageType) {
  if (!TestScene) TestScene = scenes::findOfType<BaseEnemyMgr>();
  Super::Init(tableId, stageType);
  PostInit();
  if (EnemyMgr) EnemyMgr->Active();
}
