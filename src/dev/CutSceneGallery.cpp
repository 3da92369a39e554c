#include "dev/CutSceneGallery.h"

#include "battle/player/Player.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "dev/Fighter.h"
#include "engine/model/material_numbers.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICutSceneGallery)
SCREEN_LAYOUT(UICutSceneGallery, {.scenes = {"CutSceneGallery"}})

void UICutSceneGallery::onStarted() {
  GameInfo::Instance()->DoInitGame(false);
  FLocalizeString::Instance()->InitLocalize(eLANGUAGE::ENG);
  EffectManager::Instance()->LoadEffs();
  auto* world = kWorld->get<World>();
  world->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
  world->EnemyMgr = kWorld->get<BaseEnemyMgr>();
  world->ProjectileMgr = kWorld->get<ProjectileMgr>();

  Player* hero = GameSupport::CreatePlayer(*GameInfo::Instance()->GetCharacterData(kHeroId));
  if (!hero) return;
  hero_ = world->Player = hero;
  character_.Init(1, hero->tableId);
  weapon_ = WeaponData(1, character_.TableData->InitWeapon);
  hero->costumeUnit->SetCostume(&character_, &weapon_, nullptr);
  hero->OnGameStart();

  SceneObject* monster = instantiate(kMonster);
  destroy(monster->get<Unit>());
  auto* fighter = monster->add<Fighter>();
  monster_ = fighter;
  fighter->Init(kMonsterId, eCharacterType::Monster, "");
  world->EnemyMgr->AddEnemy(fighter);

  for (const auto& [unit, place] : {std::pair(hero_, kHeroPlace), std::pair(monster_, kMonsterPlace)}) {
    unit->GetBones();
    unit->Activate();
    unit->SetInitialPosition(place->worldPosition(), place->worldRotation(), 1);
    unit->CommandAction(eActionCommand::Idle);
  }
  world->InGameCamera = scenes::findOfType<InGameCamera>();
  if (world->InGameCamera) {
    world->InGameCamera->SetPlayer(hero);
    world->InGameCamera->SetInitialDefaultMode();
  }

  constexpr float kWidth = 180;
  for (size_t i = 0; i < kScenes.size(); ++i) {
    Director* director = GameSupport::CreateDirector(kScenes[i].name);
    directors_.emplace_back(director);
    if (!director) continue;
    director->Init(kScenes[i].owner == eOwner::Hero      ? hero_.get()
                   : kScenes[i].owner == eOwner::Monster ? monster_.get()
                                                         : nullptr);
    SceneObject* button = instantiate(kButton, kRow);
    Utility::SetLayer(button, kRow->layer(), true);
    button->name = kScenes[i].name;
    button->setPosition({kWidth * static_cast<float>(i), 0, 0});
    button->get<Widget>()->setWidth(static_cast<int32_t>(kWidth) - 10);
    button->getInChildren<Label>()->setText(button->name);
    button->get<Button>()->clicked.add(this, &UICutSceneGallery::Play, static_cast<int32_t>(i));
  }
}

void UICutSceneGallery::Play(int32_t index) {
  const auto at = static_cast<size_t>(index);
  setMaterialNumber(*kStage, "_Emission_power", kScenes[at].isLit ? 1.0f : 0.0f);
  playing_ = directors_[at];
  playing_->Play();
}

void UICutSceneGallery::onFrame() {
  if (playing_) kState->setText(playing_->isEnd ? "Over" : format("{0:0.0} s", playing_->GetTime()));
}
