/*
 * Runs a battle from the values set on this component instead of a stage. Init writes the options,
 * then makes the hero and the monsters; Active places the monsters and starts the fight; Again
 * clears up after a fight and takes the same two steps. The hero's equipment goes into the local
 * account first, because the Player is created from the character stored there. The monsters are
 * kept in listEnemy, which the keys work on as well.
 */
#include "dev/TestScene.h"

#include "battle/actions/ActionSystem.h"
#include "battle/enemy/EnemyParts.h"
#include "battle/enemy/monster_rows.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/scenery/EnvObject.h"
#include "battle/unit/easy_evade.h"
#include "battle/world/BattleAreaManager.h"
#include "battle/world/DropItem.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "offline/NetLocalSvr.h"

REGISTER_CLASS(TestScene)

static NetLocalSvr& things() { return NetLocalSvr::Instance(); }

// --- Its course

void TestScene::onCreated() {
  Super::onCreated();
  // A first count, one for each ID. InitEnemy replaces it with the size of listEnemy once the
  // clones are made.
  maxMonsterCountInSpawnGroup = static_cast<int32_t>(EnemyTableId.size());
}

// Init turns this on or off for the test; put back here so that the choice doesn't outlast the
// scene.
void TestScene::onDestroyed() { easyEvade = false; }

void TestScene::Init() {
  FSaveData& options = *FSaveData::Instance();
  // One switch sets both kinds of targeting.
  options.AutoTargeting = options.AutoTargetingSkill = AutoTargeting;
  options.TurnCameraToTarget = TurnCameraToTarget;
  easyEvade = EasyEvade;
  World& world = *World::Instance();
  world.EnableDamage = EnableDamage;
  world.InvinciblePlayer = InvinciblePlayer;
  for (EnvObject* thing : envObjects) {
    thing->Init(-1, eCharacterType::Other, "");
    thing->Activate();
  }
  InitPlayer();
  InitEnemy();
}

// A boss comes as in a stage: the battle hears of it.
static void bring(Enemy& enemy) {
  // Activation comes first for every grade. Only a boss goes on: its appearance is announced, and
  // the action it has under way by then is cancelled.
  enemy.Activate();
  if (enemy.grade != Unit::eGrade::Boss) return;
  EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_ENEMY_BOSS_APPEAR, &enemy);
  if (enemy.actionSystem) enemy.actionSystem->CancelCurrentAction();
}

void TestScene::Active() {
  Player* player = World::Instance()->Player;
  if (player) {
    // The hero starts in two halves: this one before the monsters are placed, OnMissionStart after
    // the areas and the base class are active.
    player->OnGameStart();
    player->ClearEnemyNavigators();
  }
  // A copy, so that the loop holds even if bringing a monster in changes listEnemy.
  const Units all = listEnemy;
  for (int32_t i = 0; i < std::ssize(all); ++i) {
    Unit* unit = all[static_cast<size_t>(i)];
    auto* enemy = dynamic_cast<Enemy*>(unit);
    // Empty entries, units with a parent and summoned enemies are left alone, but still use up
    // their number: if entry 1 is skipped, the names end in _0 and _2.
    if (!unit || unit->parent || (enemy && enemy->IsSummonEnemy)) continue;
    const auto aside = [] { return static_cast<float>(random::below(-3, 3)); };
    const Vec3 offset{aside(), 0, aside()};
    unit->SetInitialPosition(BaseSpawnPos + offset, Quat::euler(BaseSpawnRot), unit->scale);
    // A unit that isn't an Enemy is placed and nothing more.
    if (!enemy) continue;
    bring(*enemy);
    if (enemy->grade != Unit::eGrade::Boss)  // whose scenes find it by its name
      enemy->object()->name += fillIn("_{0}", i);
    enemy->ExecuteBattleOption(eBOTimingType::GameStart, 0, false, false, nullptr);
    // The navigator gets the same number as the name.
    if (player) player->SetEnemyNavigatorTarget(i, enemy);
  }
  if (auto* areas = scenes::findOfType<BattleAreaManager>()) areas->Init();
  Super::Active();
  if (player) player->OnMissionStart();
}

void TestScene::Again() {
  World& world = *World::Instance();
  world.RestoreTimeScale();
  // The marks of the finished fight have to go before Init, or the new one would begin as already
  // ended.
  world.IsEndGame = world.ProcessingEnd = world.IsBossDead = world.IsPause = false;
  world.Boss = nullptr;
  if (world.Player) destroy(world.Player->object());
  world.Player = nullptr;
  // The scenery is held aside so that ClearEnvObjects finds none of it in the list. Init then sets
  // up the same things again.
  const auto scenery = std::exchange(envObjects, {});
  ClearEnvObjects();
  envObjects = scenery;
  // Searched for in the whole scene, so enemies that aren't in listEnemy go too.
  for (const Enemy* secondForm : scenes::findAll<Enemy>()) destroy(secondForm->object());
  // Dropped items are only switched off, not destroyed.
  for (const DropItem* item : scenes::findAll<DropItem>()) item->object()->setActive(false);
  Init();
  // Needs the monsters that Init has just made, and comes before Active starts the fight.
  if (world.Player) world.Player->InitAfterEnemyMgrInit();
  Active();
}

BaseEnemyMgr::Units TestScene::GetActiveEnvObjects() {
  Units found;
  // Scenery counts only while it is activated and has health left.
  for (EnvObject* thing : envObjects)
    if (thing && thing->IsActivate() && thing->curHp > 0) found.emplace_back(thing);
  return found;
}

// --- The hero

static void equip(CharData& character, const TestScene::sWeaponData& wanted, int64_t& uid, int32_t& skin) {
  // The wanted TableId is no row ID but a place among the character's own weapons, counted from 1:
  // 2 takes the second row with its CharacterID. Rows of others don't raise the count, and 0
  // equips nothing.
  int32_t nth = 0;
  for (const auto& row : Rows().Weapons) {
    if (row.CharacterID != character.TableID || ++nth != wanted.TableId) continue;
    const int64_t added = things().AddWeapon(row.ID);
    const auto weapon = account().GetWeaponData(added);
    // Left before uid and skin are written, so the character keeps the weapon it had.
    if (!weapon) return;
    uid = added;
    skin = wanted.SkinTID;
    weapon->Level = wanted.Level;
    weapon->SkillLv = wanted.SkillLevel;
    weapon->Wake = wanted.Wake;
  }
}

void TestScene::InitPlayer() {
  if (!Rows().FindCharacter(PlayerTableId)) return;
  // Added only if missing, so a second round finds the same character and writes its grade and
  // level again.
  if (!account().GetCharDataByTableID(PlayerTableId)) things().AddChar(PlayerTableId, -1);
  const auto character = account().GetCharDataByTableID(PlayerTableId);
  character->Grade = PlayerGrade;
  character->Level = PlayerLevel;
  account().UserData->MainCharUID = character->CUID;

  // The place in the list is the slot. IDs beyond the last slot are ignored, and a card that isn't
  // found leaves its slot as it was.
  for (size_t i = 0; i < EquipCardTableIds.size() && i < character->EquipCard.size(); ++i) {
    const int64_t uid = things().AddCard(EquipCardTableIds[i]);
    const auto card = account().GetCardData(uid);
    if (!card) continue;
    character->EquipCard[i] = uid;
    card->Level = EquipCardLevel;
    card->SkillLv = EquipCardSkillLv;
    card->Wake = EquipCardWake;
  }
  if (!WeaponDatas.empty())
    equip(*character, WeaponDatas[0], character->EquipWeaponUID, character->EquipWeaponSkinTID);
  if (WeaponDatas.size() > 1)
    equip(*character, WeaponDatas[1], character->EquipWeapon2UID, character->EquipWeapon2SkinTID);
  // An ID of 0 means no costume is wanted, and -1 is the answer when none was added; either way
  // the character keeps what it wears.
  if (EquipCostumeTableId != 0 && things().AddCostume(EquipCostumeTableId) != -1) {
    character->EquipCostumeID = EquipCostumeTableId;
    character->CostumeColor = EquipCostumeColor;
  }
  // With no skills selected, the character keeps those it has.
  if (!SelectSkillIds.empty()) {
    character->PassvieList.clear();
    // The list has just been emptied, so this one is added anew: for character 3 it is 3301.
    things().AddSkill(*character, PlayerTableId * 1000 + 301, 1);
    size_t inHand = 0;
    for (const int32_t id : SelectSkillIds) {
      const auto* row = Rows().FindCharacterSkillPassive(id);
      // Unknown skills and those of other characters are dropped without using up a slot.
      if (!row || row->CharacterID != PlayerTableId) continue;
      things().AddSkill(*character, id, 20);
      // Every skill that fits is learned, but only the first ones go into slots, until these are
      // full.
      if (inHand < character->EquipSkill.size()) character->EquipSkill[inHand++] = id;
    }
  }

  World& world = *World::Instance();
  // Comes after all the equipping, as the Player is made from the finished character. The result
  // is stored even if it is null, which is why others test world.Player.
  Player* player = world.Player = GameSupport::CreatePlayer(character, false, false);
  if (!player) return;
  player->SetInitialPosition(BasePlayerPos, Quat::euler(BasePlayerRot), 1);
  player->AddDirector();
  if (world.InGameCamera) {
    world.InGameCamera->SetPlayer(player);
    world.InGameCamera->SetInitialDefaultMode();
  }
  for (const int32_t set : PlayerBOSetIds) player->AddBOCharBattleOptionSet(set, 1);
}

// --- The monsters

void TestScene::InitEnemy() {
  // Emptied first, so that a second round doesn't count the monsters of the one before.
  listEnemy.clear();
  for (const int32_t id : EnemyTableId)
    if (Enemy* enemy = CreateEnemy(id)) enemy->CreateMonsterClone(enemy->CloneCount);
  AddStageBOSet(EnemyStageBOSetGroupId);
  maxMonsterCountInSpawnGroup = static_cast<int32_t>(listEnemy.size());
}

void TestScene::AddStageBOSet(int32_t stageBOSetGroupId) { AddStageOptions(listEnemy, stageBOSetGroupId); }

void TestScene::BringBack() {
  // Goes over a copy, as Active does. Only monsters that are inactive, not summoned and without a
  // parent return, and they aren't placed anew.
  for (Unit* unit : Units(listEnemy))
    if (auto* enemy = dynamic_cast<Enemy*>(unit);
        enemy && !enemy->IsActivate() && !enemy->IsSummonEnemy && !enemy->parent)
      bring(*enemy);
}

// --- Its keys

void TestScene::onFrame() {
  // Works on enemies of the kind EnemyParts and passes over all others in the list.
  const auto eachInPieces = [this](auto change) {
    for (Unit* unit : listEnemy)
      if (auto* enemy = dynamic_cast<EnemyParts*>(unit)) change(*enemy);
  };
  const auto showKeys = [](bool isKeyboard) {
    if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowBattleKeys(isKeyboard);
  };
  constexpr int32_t kInsert = 277;
  InGameCamera* camera = BattleCamera();
  // One key acts per frame: the first match in this order returns, and the last two exclude each
  // other.
  if (input::keyDown('3')) return CollectDropItem();
  // Without a camera this key is passed over and the later ones are still tried.
  if (input::keyDown('5') && camera)
    return camera->SetSideMode({0, 1.5f, 4}, {0, 1}, Unit::eAxisType::Z, 0.2f);
  if (input::keyDown('r')) return BringBack();
  if (input::keyDown('-')) return showKeys(true);
  if (input::keyDown('=')) return showKeys(false);
  if (input::keyDown('\\')) return eachInPieces([](EnemyParts& enemy) { enemy.InitParts(true); });
  if (input::keyDown(key::kBackspace)) {
    // One switch for all: it flips on each press even if no enemy is there to follow it. This one
    // reaches only parts that have a parent, while the lock below reaches those without one too.
    activeConsts_ = !activeConsts_;
    eachInPieces([this](EnemyParts& enemy) {
      if (enemy.parent) enemy.ActiveConstraints(activeConsts_);
    });
  } else if (input::keyDown(kInsert)) {
    locked_ = !locked_;
    eachInPieces([this](EnemyParts& enemy) { enemy.LockConstraints(locked_); });
  }
}
