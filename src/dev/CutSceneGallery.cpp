/*
 * Sets up a small battle world with one monster and one hero, and gives each cut-scene a button
 * that plays its director. choices_ holds the scenes of kScenes first and those of the current
 * hero behind them, and a button knows its scene by the index in that list. The order of onStarted
 * matters: the managers come before the monster, who joins EnemyMgr, the monster before the
 * directors that take him, and the hero last, so that his choices can be cut off the end when the
 * next one comes.
 */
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
#include "requests/NetSession.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICutSceneGallery)
SCREEN_LAYOUT(UICutSceneGallery, {.scenes = {"CutSceneGallery"}})

void UICutSceneGallery::onStarted() {
  NetSession::Instance()->DoInitGame(false);
  FLocalizeString::Instance()->InitLocalize(eLANGUAGE::ENG);
  EffectManager::Instance()->LoadEffs();
  auto* world = kWorld->get<World>();
  world->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
  world->EnemyMgr = kWorld->get<BaseEnemyMgr>();
  world->ProjectileMgr = kWorld->get<ProjectileMgr>();
  world->InGameCamera = scenes::findOfType<InGameCamera>();

  BringMonster();
  for (const Scene& scene : kScenes) {
    Director* director = GameSupport::CreateDirector(scene.name);
    // Scenes of the monster are given his unit, the others null.
    if (director) director->Init(scene.isOfMonster ? monster_.get() : nullptr);
    Offer(director, scene.name, *kRow, std::ssize(choices_));
  }
  BringHero(Rows().Characters.rows().front());
}

void UICutSceneGallery::onFrame() {
  // Until a first scene is played the label stays as it is.
  if (playing_) kState->setText(playing_->isEnd ? "Over" : fillIn("{0:0.0} s", playing_->GetTime()));
}

// --- Who is there

static void place(Unit& unit, const SceneObject& there) {
  unit.GetBones();
  unit.Activate();
  unit.SetInitialPosition(there.worldPosition(), there.worldRotation(), 1);
  unit.CommandAction(eActionCommand::Idle);
}

void UICutSceneGallery::BringMonster() {
  SceneObject* monster = instantiate(kMonster);
  // The template's own Unit goes, so that the Fighter added next takes its part.
  destroy(monster->get<Unit>());
  auto* fighter = monster->add<Fighter>();
  fighter->Init(kMonsterId, eCharacterType::Monster, "");
  World::Instance()->EnemyMgr->AddEnemy(fighter);
  place(*fighter, *kMonsterPlace);
  monster_ = fighter;
}

void UICutSceneGallery::BringHero(const GameTable::Character::Param& row) {
  World& world = *World::Instance();
  Player* hero = GameSupport::CreatePlayer(row);
  if (!hero) return;
  hero_ = world.Player = hero;
  // The costume gets pointers to these records, so they are members that outlast this call; each
  // new hero overwrites them.
  character_.Init(1, row.ID);
  weapon_ = WeaponData(1, row.InitWeapon);
  hero->costumeUnit->SetCostume(&character_, &weapon_, nullptr);
  hero->AddDirector();
  hero->OnGameStart();
  place(*hero, *kHeroPlace);
  if (world.InGameCamera) {
    world.InGameCamera->SetPlayer(hero);
    world.InGameCamera->SetInitialDefaultMode();
  }
  kHeroName->setText(FLocalizeString::Instance()->GetText(row.Name));
  // Columns start again at 0 for the hero's own row, while the indices in choices_ run on.
  int32_t nth = 0;
  for (const char* key : {"Start", "USkill01", "Win01", "Groggy", "Die"})
    Offer(hero->GetDirector(key), key, *kHeroRow, nth++);
}

void UICutSceneGallery::OnClick_NextHero() {
  // No change while a scene still plays, since the director being played may be one of those
  // destroyed below.
  if (!hero_ || (playing_ && !playing_->isEnd)) return;
  const auto& rows = Rows().Characters.rows();
  // Looked up first, as it needs the table id of the hero who is about to be destroyed.
  const auto now = std::ranges::find(rows, hero_->tableId, [](const auto& row) { return row.ID; });
  // Cuts the list back to the shared scenes: with 4 of them and 9 choices, the last five go.
  while (std::ssize(choices_) > std::ssize(kScenes)) {
    if (choices_.back().scene) destroy(choices_.back().scene->object());
    destroy(choices_.back().button);
    choices_.pop_back();
  }
  destroy(hero_->object());
  // The last hero, or one whose row is not found, is followed by the first.
  BringHero(now == rows.end() || now + 1 == rows.end() ? rows.front() : *(now + 1));
}

// --- Their scenes

// Who has no such scene has a dark button.
void UICutSceneGallery::Offer(Director* scene, const std::string& name, SceneObject& row, int64_t nth) {
  // The step from button to button; each is 10 narrower, which leaves the gap, and the third
  // stands at 330.
  constexpr int32_t kWidth = 165;
  SceneObject* button = instantiate(kButton, &row);
  Utility::SetLayer(button, row.layer(), true);
  button->name = name;
  button->setPosition({static_cast<float>(kWidth * nth), 0, 0});
  button->get<Widget>()->setWidth(kWidth - 10);
  button->getInChildren<Label>()->setText(name);
  button->get<Button>()->setEnabled(scene);
  // The size before the push below is the index this choice will get.
  button->get<Button>()->clicked.add(this, &UICutSceneGallery::Play, static_cast<int32_t>(choices_.size()));
  // Stored even without a scene, because Play tells shared scenes from the hero's by index alone.
  choices_.push_back({scene, button});
}

void UICutSceneGallery::Play(int32_t index) {
  // The stage's emission is off for the shared scenes and on for the hero's.
  setMaterialNumber(*kStage, "_Emission_power", index < std::ssize(kScenes) ? 0.0f : 1.0f);
  playing_ = choices_[static_cast<size_t>(index)].scene;
  if (playing_) playing_->Play();
}
