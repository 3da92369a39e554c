#include "dev/UnitGallery.h"

#include "battle/actions/ActionSystem.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"
#include "state/GameInfo.h"

REGISTER_CLASS(TestStick)
REGISTER_CLASS(TestDie)
REGISTER_CLASS(TestFighterCard)
REGISTER_CLASS(UIUnitGallery)
SCREEN_LAYOUT(UIUnitGallery, {.scenes = {"UnitGallery"}})

using enum eActionCommand;

// --- The stick

Vec2 TestStick::GetRawDirection() const {
  if (isPause || isDirectionLocked) return {};
  const auto held = [](int32_t key) { return input::key(key) ? 1.0f : 0.0f; };
  return {held('d') - held('a'), held('w') - held('s')};
}

Vec3 TestStick::GetDirection() const {
  const Camera* camera = Camera::main();
  if (!camera) return {};
  const Vec2 stick = GetRawDirection();
  Vec3 way = camera->object()->right() * stick.x + camera->object()->forward() * stick.y;
  way.y = 0;
  return normalized(way);
}

// --- The fighters

void TestDie::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = Die;
}

void TestDie::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  const auto* how = paramAs<ActionParamDie>(param);
  const bool lies = how && how->state == ActionParamDie::eState::Down;
  m_owner->PlayAniImmediate(lies ? eAnimation::DownDie : eAnimation::Die);
  m_owner->SetDie();
}

void TestFighterCard::onLateFrame() {
  if (!fighter) return;
  const ActionBase* action = fighter->actionSystem->peek();
  const Vec3 place = fighter->object()->worldPosition();
  kLife->setText(format("{0:0}", std::max(fighter->curHp, 0.0f)));
  kShield->setText(format("{0:0}", fighter->curShield));
  kPoints->setText(format("{0:0}", fighter->curSp));
  kAction->setText(enumName(action ? action->actionCommand : None));
  kClip->setText(enumName(fighter->aniEvent->curAniType));
  kPlace->setText(format("{0:0.0} {1:0.0} {2:0.0}", place.x, std::max(place.y, 0.0f), place.z));
}

Fighter* UIUnitGallery::Make(const Side& side) {
  SceneObject* object = instantiate(side.fighter);
  destroy(object->get<Unit>());
  auto* fighter = object->add<Fighter>();
  fighter->life = side.life;
  fighter->shield = side.shield;
  object->setPlace(side.place->worldPosition(), side.place->worldRotation(), {1, 1, 1});
  side.card->fighter = fighter;
  return fighter;
}

void UIUnitGallery::OnClick_Again() {
  for (const Ref<Fighter>& fighter : {hero_, monster_})
    if (fighter) destroy(fighter->object());
  hero_ = Make(kHero);
  hero_->costumeUnit->InitCostumeChar(&character_);
  hero_->Init(character_.TableID, eCharacterType::Character, "");
  hero_->costumeUnit->SetCostume(&character_, &weapon_, nullptr);
  hero_->Input = hero_->object()->add<TestStick>();

  monster_ = Make(kMonster);
  monster_->object()->add<TestDie>();
  monster_->Init(1, eCharacterType::Monster, "");
  monster_->AddInputController();
  World::Instance()->EnemyMgr->Clear();
  World::Instance()->EnemyMgr->AddEnemy(monster_);

  constexpr float kRunSpeed = 5;  // at which feet don't slide
  for (Fighter* fighter : {hero_.get(), monster_.get()}) {
    fighter->SetSpeed(kRunSpeed);
    fighter->GetBones();
    fighter->Activate();
    fighter->CommandAction(Idle);
  }
}

// --- The place

void UIUnitGallery::onStarted() {
  GameInfo::Instance()->DoInitGame(false);
  FLocalizeString::Instance()->InitLocalize(eLANGUAGE::ENG);
  auto* world = kWorld->get<World>();
  world->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
  world->EnemyMgr = kWorld->get<BaseEnemyMgr>();
  world->ProjectileMgr = kWorld->get<ProjectileMgr>();
  world->EnemyMgr->maxMonsterCountInSpawnGroup = 1;
  EffectManager::Instance()->LoadEffs();

  character_.Init(1, toNumber(ePlayerCharType::Velsa));
  character_.EquipCostumeID = character_.TableData->InitCostume;
  weapon_ = WeaponData(1, character_.TableData->InitWeapon);

  const auto addButtons = [this](SceneObject* row, const auto& values, auto operation) {
    constexpr float kWidth = 142;
    for (size_t i = 0; i < values.size(); ++i) {
      SceneObject* button = instantiate(kButton, row);
      Utility::SetLayer(button, row->layer(), true);
      button->name = enumName(values[i]);
      button->setPosition({kWidth * static_cast<float>(i), 0, 0});
      button->get<Widget>()->setWidth(kWidth - 8);
      auto* caption = button->getInChildren<Label>();
      caption->setWidth(kWidth - 16);
      caption->setText(button->name);
      button->get<Button>()->clicked.add(this, operation, values[i]);
    }
  };
  addButtons(kCommandRow, kCommands, &UIUnitGallery::Order);
  addButtons(kBlowRow, kBlows, &UIUnitGallery::Strike);
  OnClick_Again();
}

void UIUnitGallery::onLateFrame() {
  kTime->setText(format("{0:0.00}", time::scale()));
  if (!hero_ || !monster_) return;
  const Vec3 hero = hero_->object()->worldPosition(), monster = monster_->object()->worldPosition();
  Vec3 focus = lerp(hero, monster, 0.5f);
  focus.y = std::min(hero.y, monster.y);
  kFocus->setPosition(focus);
}

// --- What they do

void UIUnitGallery::onFrame() {
  static constexpr std::pair<int32_t, eActionCommand> kKeys[] = {
      {'j', Attack01}, {'k', Defence}, {'u', AttackDuringAttack}, {key::kSpace, UpperJump}};
  if (!hero_) return;
  Steer();
  for (const auto& [key, command] : kKeys)
    if (input::keyDown(key)) Order(command);
}

void UIUnitGallery::Steer() {
  constexpr float kReach = 300;  // of a stick that is pushed to its end
  const Vec2 stick = hero_->Input->GetRawDirection() * kReach;
  const auto param = std::make_shared<ActionParamMoveByDirection>(Vec3{stick.x, stick.y, 0}, false);
  ActionBase* action = hero_->actionSystem->peek();
  if (action && action->actionCommand == MoveByDirection)
    action->OnUpdating(param);
  else if (stick != Vec2{} && (!action || action->actionCommand == Idle))
    hero_->CommandAction(MoveByDirection, param);
}

void UIUnitGallery::Order(eActionCommand command) {
  if (command == Attack01 && !hero_->isGrounded) command = JumpAttack;
  ActionBase* action = hero_->actionSystem->peek();
  const bool isBlow = command == Attack01 || command == JumpAttack;
  if (isBlow && action && action->actionCommand == command) return action->OnUpdating(nullptr);
  const auto jump = std::make_shared<ActionParamUpperJump>();
  jump->jumpPower = hero_->cmptJump->m_jumpPower;
  hero_->CommandAction(command, command == UpperJump ? jump : nullptr);
}

void UIUnitGallery::Strike(eBehaviour behaviour) {
  const AniEventPtr usual = hero_->aniEvent->GetFirstAttackEvent(eAnimation::Attack01);
  if (!usual) return;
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
  for (;; co_await seconds(1.5f)) {
    if (!monster_ || monster_->curHp <= 0) continue;
    monster_->LookAtTarget(hero_->object()->worldPosition());
    monster_->CommandAction(Attack01);
  }
}
