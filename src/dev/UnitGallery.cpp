/*
 * Sets up a small fight without the usual stage: an account with every hero, a world, one hero and
 * one monster. onStarted wires the world and ends in OnClick_Again, which is also the way to a
 * fresh pair later on. Order and Strike turn the tool buttons into commands for the hero and hits
 * on the monster, while Answer lets the monster attack by itself. All of them check hero_ and
 * monster_ first, as either may be gone.
 */
#include "dev/UnitGallery.h"

#include "assets/config/battle_config.h"
#include "assets/effects/HUDResMgr.h"
#include "battle/actions/ActionSystem.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/factory.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/input/input.h"
#include "engine/time/time.h"
#include "state/GameInfo.h"

REGISTER_CLASS(TestDie)
REGISTER_CLASS(TestFighterCard)
REGISTER_CLASS(UIUnitGallery)
SCREEN_LAYOUT(UIUnitGallery, {.scenes = {"UnitGallery"}})

using enum eActionCommand;

// --- The fighters

void TestDie::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  // Makes this the action that a Die command finds.
  actionCommand = Die;
}

void TestDie::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  // Without a parameter of this type the fighter dies standing; only the state Down picks the clip
  // for somebody who already lies.
  const auto* how = paramAs<ActionParamDie>(param);
  const bool lies = how && how->state == ActionParamDie::eState::Down;
  m_owner->PlayAniImmediate(lies ? eAnimation::DownDie : eAnimation::Die);
  m_owner->SetDie();
}

void TestFighterCard::onLateFrame() {
  // Between two fights the card has nobody, and its labels keep their last text.
  if (!fighter) return;
  const ActionBase* action = fighter->actionSystem->peek();
  const Vec3 place = fighter->object()->worldPosition();
  kLife->setText(format("{0:0}", std::max(fighter->curHp, 0.0f)));
  kShield->setText(format("{0:0}", fighter->curShield));
  kPoints->setText(format("{0:0}", fighter->curSp));
  kAction->setText(enumName(action ? action->actionCommand : None));
  kClip->setText(enumName(fighter->aniEvent->curAniType));
  // Heights below 0 are shown as 0, which also avoids a "-0.0" for somebody on the ground.
  kPlace->setText(format("{0:0.0} {1:0.0} {2:0.0}", place.x, std::max(place.y, 0.0f), place.z));
}

static void put(Unit& unit, const SceneObject& place) {
  unit.object()->setPlace(place.worldPosition(), place.worldRotation(), {1, 1, 1});
}

void UIUnitGallery::MakeHero() {
  hero_ = GameSupport::CreatePlayer(GameInfo::Instance()->CharList[chosen_], false, false);
  // Card and world get the result even if it is null, so neither keeps the former hero.
  kHero.card->fighter = hero_.get();
  World::Instance()->Player = hero_;
  if (!hero_) return;
  put(*hero_, *kHero.place);
  hero_->AddDirector();
}

void UIUnitGallery::MakeMonster() {
  SceneObject* object = instantiate(kMonster.fighter);
  // The template brings a Unit of its own, which makes room for the Fighter added next.
  destroy(object->get<Unit>());
  monster_ = object->add<Fighter>();
  monster_->life = kMonster.life;
  monster_->shield = kMonster.shield;
  kMonster.card->fighter = monster_.get();
  object->add<TestDie>();
  put(*monster_, *kMonster.place);
  monster_->Init(1, eCharacterType::Monster, "");
  monster_->tableName = "Shade";
  constexpr float kRunSpeed = 5;  // at which feet don't slide
  monster_->SetSpeed(kRunSpeed);
  monster_->GetBones();
  monster_->Activate();
  monster_->CommandAction(Idle);
}

void UIUnitGallery::OnClick_Again() {
  // Both old fighters go before new ones are made. The time scale is restored too, since a fight
  // may be left in slow motion.
  if (hero_) destroy(hero_->object());
  if (monster_) destroy(monster_->object());
  World& world = *World::Instance();
  world.RestoreTimeScale();
  world.EnemyMgr->Clear();
  kPlayPanel->SetUIActive(true, false);
  MakeHero();
  MakeMonster();
  // The monster has to be known to the enemy manager before the hero's InitAfterEnemyMgrInit
  // below. Without a hero it still stands there.
  world.EnemyMgr->AddEnemy(monster_);
  if (!hero_) return;
  hero_->InitAfterEnemyMgrInit();
  hero_->OnGameStart();
  hero_->OnMissionStart();
}

void UIUnitGallery::OnClick_Next() {
  // After the last character comes the first again: with five of them, 4 is followed by 0.
  chosen_ = (chosen_ + 1) % GameInfo::Instance()->CharList.size();
  OnClick_Again();
}

void UIUnitGallery::OnClick_Points() {
  if (hero_) hero_->AddSp(GameInfo::Instance()->BattleConfig->USMaxSP);
}

// --- The place

// Every hero, with two weapons and a supporter.
void UIUnitGallery::MakeAccount() {
  GameInfo& account = *GameInfo::Instance();
  // One counter serves heroes, weapons and cards, so no two share a uid. A first hero with two
  // weapons takes 1, the weapons 2 and 3, the card 4, and the next hero starts at 5.
  int64_t uid = 0;
  for (const auto& row : Rows().Characters.rows()) {
    const auto character = std::make_shared<CharData>();
    character->Init(++uid, row.ID);
    character->EquipCostumeID = row.InitCostume;
    std::vector<int32_t> weapons;
    for (const auto& weapon : Rows().Weapons.rows())
      if (weapon.CharacterID == row.ID) weapons.push_back(weapon.ID);
    // The first two of the table's weapons that fit; a hero with fewer leaves the other hand as
    // Init made it.
    for (size_t i = 0; i < weapons.size() && i < 2; ++i) {
      account.WeaponList.push_back(std::make_shared<WeaponData>(++uid, weapons[i]));
      (i == 0 ? character->EquipWeaponUID : character->EquipWeapon2UID) = uid;
    }
    // The supporter is the card whose table id equals the character's.
    account.CardList.push_back(std::make_shared<CardData>(++uid, row.ID));
    character->EquipCard[0] = uid;
    account.CharList.push_back(character);
  }
  account.UserData->SetTutorial(11, 1);  // it is over
}

void UIUnitGallery::onStarted() {
  GameInfo::Instance()->DoInitGame(false);
  FLocalizeString::Instance()->InitLocalize(eLANGUAGE::ENG);
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Stage;  // so keys work the buttons of a fight
  // The parts of the world are wired before anything is made, because OnClick_Again at the end
  // uses the enemy manager and the play panel. It needs the account as well, to choose a hero
  // from.
  auto* world = kWorld->get<World>();
  world->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
  world->EnemyMgr = kWorld->get<BaseEnemyMgr>();
  world->ProjectileMgr = kWorld->get<ProjectileMgr>();
  world->EnemyMgr->maxMonsterCountInSpawnGroup = 1;
  world->UIPlay = kPlayPanel;
  MakeAccount();
  EffectManager::Instance()->LoadEffs();
  HUDResMgr::Instance()->LoadHUD();

  // Lays one button per value in lines of four. The sixth has i = 5 and lies at x 200, y -42; a
  // button is 8 narrower and 6 lower than its cell, which leaves the gaps. Its value is handed to
  // the operation on a click.
  const auto addButtons = [this](SceneObject* row, const auto& values, auto operation) {
    constexpr size_t kInRow = 4;
    constexpr float kWidth = 200, kHeight = 42;
    for (size_t i = 0; i < values.size(); ++i) {
      SceneObject* button = instantiate(kButton, row);
      Utility::SetLayer(button, row->layer(), true);
      button->name = enumName(values[i]);
      button->setPosition(
          {kWidth * static_cast<float>(i % kInRow), -kHeight * static_cast<float>(i / kInRow), 0});
      button->get<Widget>()->setSize(kWidth - 8, kHeight - 6);
      auto* caption = button->getInChildren<Label>();
      caption->setWidth(kWidth - 16);
      caption->setFontSize(16);
      caption->setText(button->name);
      button->get<Button>()->clicked.add(this, operation, values[i]);
    }
  };
  addButtons(kCommandRow, kCommands, &UIUnitGallery::Order);
  addButtons(kBlowRow, kBlows, &UIUnitGallery::Strike);
  OnClick_Again();
}

void UIUnitGallery::onDestroyed() {
  // AppMgr may already be gone when the program ends. Otherwise the scene type set in onStarted
  // would outlast this scene.
  if (AppMgr* app = AppMgr::Instance()) app->SceneType = AppMgr::eSceneType::None;
}

void UIUnitGallery::onLateFrame() {
  kTime->setText(format("{0:0.00}", time::scale()));
  if (!hero_ || !monster_) return;
  const Vec3 hero = hero_->object()->worldPosition(), monster = monster_->object()->worldPosition();
  Vec3 focus = lerp(hero, monster, 0.5f);
  // The lower of the two heights, not the middle: a jump to 3 m leaves the focus on the ground
  // instead of lifting it by 1.5.
  focus.y = std::min(hero.y, monster.y);
  kFocus->setPosition(focus);
}

// --- What they do

void UIUnitGallery::onFrame() {
  if (input::keyDown(key::kTab)) kTools->setActive(!kTools->activeSelf());
}

void UIUnitGallery::Order(eActionCommand command) {
  if (!hero_) return;
  // Dying is set directly; the other commands go through the action system.
  if (command == Die) return hero_->SetDie();
  const auto jump = std::make_shared<ActionParamUpperJump>();
  // A high jump needs its power as a parameter, the others get none.
  jump->jumpPower = hero_->cmptJump->m_jumpPower;
  hero_->CommandAction(command, command == UpperJump ? jump : nullptr);
}

void UIUnitGallery::Strike(eBehaviour behaviour) {
  const AniEventPtr usual =
      !hero_ || !monster_ ? nullptr : hero_->aniEvent->GetFirstAttackEvent(eAnimation::Attack01);
  if (!usual) return;
  // A copy, because the event belongs to the hero's own attack, and changing its behaviour there
  // would change his real blows too.
  const auto blow = std::make_shared<sAniEvent>(*usual);
  blow->behaviour = behaviour;
  bool isCritical = false;
  eHitState state = eHitState::Success;
  monster_->OnHit(hero_, eToExecuteType::Unit, blow, hero_->attackPower, isCritical, state, nullptr, false);
}

void UIUnitGallery::OnClick_Answer() {
  answers_ = !answers_;
  if (answers_)
    restart("Answer", Answer());
  else
    stop("Answer");
}

Routine UIUnitGallery::Answer() {
  // The wait stands in the loop's step, so the first blow comes at once and the next ones 1.5
  // seconds apart, and continue waits as well. A missing or dead monster doesn't end the routine:
  // after OnClick_Again the new one strikes back.
  for (;; co_await seconds(1.5f)) {
    if (!hero_ || !monster_ || monster_->curHp <= 0) continue;
    monster_->LookAtTarget(hero_->object()->worldPosition());
    monster_->CommandAction(Attack01);
  }
}
