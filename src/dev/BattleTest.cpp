/*
 * Runs a fight between one hero and one monster under the control of buttons. onFrame looks for
 * the scene and, once the world has its enemy manager, calls Meet, which picks both fighters,
 * binds the cards and builds the rows of buttons. A button carries its command to Order,
 * OrderMonster, Strike or Use. Changing a fighter sets its table id in the scene and goes through
 * OnClick_Again, which starts over and meets anew. Until it is let go, the monster's behaviour
 * tree is kept stopped and idling takes its place.
 */
#include "dev/BattleTest.h"

#include "assets/ResourceMgr.h"
#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/enemy/Enemy.h"
#include "battle/hud/UIGamePlayPanel.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/movement.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FManager.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "dev/TestScene.h"
#include "engine/input/input.h"
#include "engine/time/time.h"
#include "screens/Director.h"
#include "state/GameInfo.h"

REGISTER_CLASS(TestFighterCard)
REGISTER_CLASS(UIBattleTest)
SCREEN_LAYOUT(UIBattleTest, {.scenes = {"BattleTest"}})

using enum eActionCommand;

// Reads the fighter late in the frame and writes it into the labels. Life and height are cut off
// at 0, so a killing blow or a foot slightly below the ground shows no negative number. With no
// action running, the name of None is shown.
void TestFighterCard::onLateFrame() {
  if (!fighter) return;
  const ActionBase* action = fighter->actionSystem->peek();
  const Vec3 place = fighter->object()->worldPosition();
  kTitle->setText(fighter->tableName);
  kLife->setText(fillIn("{0:0}", std::max(fighter->curHp, 0.0f)));
  kShield->setText(fillIn("{0:0}", fighter->curShield));
  kPoints->setText(fillIn("{0:0}", fighter->curSp));
  kAction->setText(enumName(action ? action->actionCommand : None));
  kClip->setText(fighter->aniEvent ? enumName(fighter->aniEvent->curAniType) : "");
  kPlace->setText(fillIn("{0:0.0} {1:0.0} {2:0.0}", place.x, std::max(place.y, 0.0f), place.z));
}

// --- Who fights

void UIBattleTest::Meet() {
  World& world = *World::Instance();
  hero_ = world.Player;
  // Cleared first, because the loop takes an enemy only while none is chosen. The first one that
  // was neither summoned nor belongs to a parent wins.
  monster_ = nullptr;
  for (Unit* unit : scene_->listEnemy)
    if (auto* enemy = dynamic_cast<Enemy*>(unit);
        enemy && !monster_ && !enemy->IsSummonEnemy && !enemy->parent)
      monster_ = enemy;
  kHero->fighter = hero_.get();
  kMonster->fighter = monster_.get();
  if (world.UIPlay) world.UIPlay->ShowUI(0);
  // Puts it into a defined action at once; one that was let go is left to its tree.
  if (monster_ && !isLetGo_) monster_->CommandAction(Idle);

  // Several actions may answer to one command. Each command gets one button, in the order in which
  // it first appears.
  std::vector<eActionCommand> deeds;
  if (monster_)
    for (const ActionBase* action : monster_->actionSystem->ListAction)
      if (action && std::ranges::count(deeds, action->actionCommand) == 0)
        deeds.push_back(action->actionCommand);
  AddButtons(kHeroRow, kCommands, &UIBattleTest::Order);
  AddButtons(kMonsterRow, deeds, &UIBattleTest::OrderMonster);
  AddButtons(kBlowRow, kBlows, &UIBattleTest::Strike);
  std::vector<eActionCommand> skills;
  // The first and last values only mark the ends of a range, so both are left out: the loop begins
  // one after the start and stops before the end.
  for (const auto& [first, last] :
       {std::pair{StartWpnSkill_, EndWpnSkill_}, {StartSupporterSkill_, EndSupporterSkill_}})
    for (int32_t skill = toNumber(first) + 1; skill < toNumber(last); ++skill)
      skills.push_back(static_cast<eActionCommand>(skill));
  AddButtons(kSkills, skills, &UIBattleTest::Use);
}

template <class E>
void UIBattleTest::AddButtons(SceneObject* row, const std::vector<E>& values,
                              void (UIBattleTest::*operation)(E)) {
  const size_t kInRow = row == kMonsterRow ? 3
                        : row == kSkills   ? 6
                                           : 4;  // the buttons of the fight are behind them
  constexpr float kWidth = 130, kHeight = 32;
  for (SceneObject* old : row->children()) destroy(old);
  for (size_t i = 0; i < values.size(); ++i) {
    SceneObject* button = instantiate(kButton, row);
    Utility::SetLayer(button, row->layer(), true);
    button->name = enumName(values[i]);
    button->setPosition(
        {kWidth * static_cast<float>(i % kInRow), -kHeight * static_cast<float>(i / kInRow), 0});
    button->get<Widget>()->setSize(kWidth - 6, kHeight - 6);
    auto* caption = button->getInChildren<Label>();
    caption->setWidth(kWidth - 12);
    caption->setFontSize(row == kSkills ? 10 : 13);
    // A view into the button's name: cutting off the prefix shortens the caption, while the name
    // keeps the full text.
    std::string_view text = button->name;
    for (const std::string_view kind : {"Wpn", "Supporter"})
      if (text.starts_with(kind)) text.remove_prefix(kind.size());
    caption->setText(std::string(text));
    button->get<Button>()->clicked.add(this, operation, values[i]);
  }
}

void UIBattleTest::OnClick_Again() {
  // The options were made for the present hero, so they are dropped before the scene starts over.
  // The next use of a skill builds them for the new one.
  skills_.clear();
  scene_->Again();
  if (InGameCamera* camera = World::Instance()->InGameCamera) camera->SetDefaultMode();
  Meet();
}

// The row after the present one; behind the last one comes the first.
template <class Table>
static int32_t next(const Table& table, int32_t id) {
  const auto& rows = table.rows();
  const auto found = std::ranges::find(rows, id, [](const auto& row) { return row.ID; });
  // An id that is not in the table, such as 0, also leads to the first row.
  return found == rows.end() || found + 1 == rows.end() ? rows.front().ID : (found + 1)->ID;
}

void UIBattleTest::OnClick_NextHero() {
  scene_->PlayerTableId = next(Rows().Characters, scene_->PlayerTableId);
  OnClick_Again();
}

// Some rows are of things to be defended.
static bool fights(int32_t monster) {
  const auto* row = account().GetMonsterData(monster);
  // Decided by the model: it has to carry an Enemy component. A model that can't be loaded counts
  // as not fighting.
  const auto* unit = ResourceMgr::LoadFromAssetBundle<SceneObject>("unit", "Unit/" + row->ModelPb);
  return unit && unit->get<Enemy>();
}

void UIBattleTest::OnClick_NextMonster() {
  const auto& table = account().GameClientTable->Monsters;
  int32_t id = next(table, scene_->EnemyTableId.empty() ? 0 : scene_->EnemyTableId[0]);
  // At most one round through the table, so the search ends even if no row fights.
  for (size_t i = 0; i < table.rows().size() && !fights(id); ++i) id = next(table, id);
  scene_->EnemyTableId = {id};
  OnClick_Again();
}

void UIBattleTest::onFrame() {
  if (input::keyDown(key::kTab)) kTools->setActive(!kTools->activeSelf());
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(kTools->activeSelf());
  if (!scene_) scene_ = scenes::findOfType<TestScene>();
  // Tried again on later frames until the scene and its enemy manager are there; once a fighter is
  // found, it is skipped.
  if (!hero_ && !monster_ && scene_ && World::Instance()->EnemyMgr) Meet();
  kTime->setText(fillIn("{0:0.00}", time::scale()));
  FManager* screens = FManager::Current();
  // Waits for the director to finish, so the panel is not pulled away in the middle of a sequence.
  if (screens && screens->IsActiveUI("GameFailPanel") && !Director::IsPlaying())
    screens->HideUI("GameFailPanel", false);  // here one may go on
  if (isLetGo_ || !monster_) return;
  // Checked on each frame, so a tree that is started elsewhere is stopped again too.
  if (monster_->AI && !monster_->AI->IsStop) monster_->StopBT();
  // Only with no action running, so that an order from a button plays to its end, and not for a
  // dead monster, which would otherwise get up into idling.
  if (monster_->curHp > 0 && !monster_->actionSystem->peek())
    monster_->CommandAction(Idle);  // as its tree would
}

// --- What they do

void UIBattleTest::OnClick_LetGo() {
  isLetGo_ = !isLetGo_;
  // Only the start happens here; when the flag goes back, onFrame stops the tree on its next pass.
  if (isLetGo_ && monster_) monster_->StartBT();
}

void UIBattleTest::OnClick_Skills() {
  const bool shown = !kSkills->activeSelf();
  kSkills->setActive(shown);
  // The skills and the three rows take turns in the same place, so one is shown exactly when the
  // others are hidden.
  for (const Ref<SceneObject>& row : {kHeroRow, kMonsterRow, kBlowRow}) row->setActive(!shown);
}

void UIBattleTest::OnClick_Points() {
  if (hero_) hero_->AddSp(battleConfig().USMaxSP);
}

void UIBattleTest::Order(eActionCommand command) {
  if (!hero_) return;
  // Dying goes past the actions, straight to the unit.
  if (command == Die) return hero_->SetDie();
  const auto jump = std::make_shared<ActionParamUpperJump>();
  jump->jumpPower = hero_->cmptJump->m_jumpPower;
  // The jump power goes along with UpperJump alone; other commands get no parameter.
  hero_->CommandAction(command, command == UpperJump ? jump : nullptr);
}

// As a tree would: for a second or so.
void UIBattleTest::OrderMonster(eActionCommand command) {
  if (!monster_) return;
  const auto how = std::make_shared<ActionParamAI>();
  how->minValue = 0.5f;
  how->maxValue = 1.5f;
  const auto around = std::make_shared<ActionParamHangingAround>();
  around->minDuration = 2;
  around->maxDuration = 4;
  // Breaks off what the monster is doing, so that the order need not wait for it.
  monster_->actionSystem->CancelCurrentAction();
  // Hanging around takes its own kind of parameter, with 2 to 4 seconds; the rest get the range
  // from 0.5 to 1.5.
  command == HangingAround ? monster_->CommandAction(command, around) : monster_->CommandAction(command, how);
}

void UIBattleTest::Strike(eBehaviour behaviour) {
  const AniEventPtr usual =
      !hero_ || !monster_ ? nullptr : hero_->aniEvent->GetFirstAttackEvent(eAnimation::Attack01);
  // Nothing to strike with if a fighter is missing or the first attack has no event.
  if (!usual) return;
  // A copy, since the event belongs to the hero's animation: changing its behaviour there would
  // alter his real attacks.
  const auto blow = std::make_shared<sAniEvent>(*usual);
  blow->behaviour = behaviour;
  bool isCritical = false;
  eHitState state = monster_->curShield > 0 ? eHitState::OnlyDamage : eHitState::Success;  // as in a fight
  monster_->OnHit(hero_, eToExecuteType::Unit, blow, hero_->attackPower, isCritical, state, nullptr, false);
}

// The option set of a skill has the number of its command.
void UIBattleTest::Use(eActionCommand skill) {
  if (!hero_) return;
  const bool isSupporter = ActionSystem::IsSupporterAction(skill);
  // A reference into the map, so the option made below is stored under its skill. Later presses
  // find it and only execute it; the set is not added a second time.
  std::shared_ptr<BattleOption>& source = skills_[skill];
  if (!source) {
    source = std::make_shared<BattleOption>(hero_,
                                            isSupporter ? eToExecuteType::Supporter : eToExecuteType::Weapon);
    source->AddBattleOptionSet(toNumber(skill), 1);
    source->LoadAfterEnemyMgrInit();
    // Supporter skills live in the hero's second action system, those of weapons in the first.
    ActionSystem* system = isSupporter ? hero_->actionSystem2 : hero_->actionSystem;
    if (ActionBase* action = system->GetAction(skill)) action->LoadAfterEnemyMgrInit();
  }
  // A set that brought no options is passed over; otherwise the first one's timing decides which
  // timing is executed.
  if (!source->ListBattleOptionData.empty())
    source->Execute(source->ListBattleOptionData.front()->timingType, 0, false, false);
}
