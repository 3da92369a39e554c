/*
 * Runs a practice yard where one skill at a time is tried on a partner enemy. Init places the
 * player, saves its plain combo, creates the partners and selects slot 1. Each later SetSkillSlot
 * takes the former skill's actions off, rebuilds passives and actions for the new row and chooses
 * the partner to suit. m_PrevAction ties the steps together: LearnSkill fills it, ChooseEnemy
 * reads it, and TakeOffSkill empties it at the next change. hasTrained_ tells the first selection
 * from the later ones.
 */
#include "battle/world/TrainingroomManager.h"

#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionCounterAttack.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/actions/attack/ActionTargetingAttack.h"
#include "battle/enemy/Enemy.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/hud/training_screens.h"
#include "battle/player/Player.h"
#include "battle/player/characters/Corvey.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/scenery/EnvObject.h"
#include "battle/world/World.h"
#include "core/FManager.h"
#include "core/util/texts.h"
#include "state/GameInfo.h"

REGISTER_CLASS(TrainingroomManager)

using enum eActionCommand;

static bool is(const Player& player, ePlayerCharType character) {
  return player.tableId == toNumber(character);
}

void TrainingroomManager::onCreated() {
  Super::onCreated();
  if (!s_instance) s_instance = this;
}

// Only rows without a parent and of the type SELECT_NORMAL match. SetSkillSlot takes a null result
// as a reason to change nothing.
const TrainingroomManager::SkillRow* TrainingroomManager::FindSkill(int32_t characterId, int32_t slot) {
  constexpr int32_t kNoParent = -1;
  return Rows().FindCharacterSkillPassive([&](const SkillRow& row) {
    return row.CharacterID == characterId && row.Slot == slot && row.ParentsID == kNoParent &&
           row.Type == toNumber(eCHARSKILLPASSIVETYPE::SELECT_NORMAL);
  });
}

// --- The yard

void TrainingroomManager::Init(Player* player) {
  // Works once; a second call or a null player changes nothing. The combo must be saved and the
  // partners created before SetSkillSlot, which may replace the one and chooses among the others.
  if (m_Player || !player) return;
  m_Player = player;
  player->SetInitialPosition({0, 0, -5}, {}, 1);
  // Corvey's combo isn't kept, so combo_ stays empty and GiveBackCombo does nothing for that
  // character.
  if (!is(*player, ePlayerCharType::Corvey)) KeepCombo(player->actionSystem->GetAction(Attack01));
  InitEnemy();
  player->OnGameStart();
  player->OnMissionStart();
  SetSkillSlot(1);
  World::Instance()->ShowGamePlayUI(0, nullptr);
  Init();
}

void TrainingroomManager::InitEnemy() {
  // The partners share this one spot, 10 units from where the player starts.
  const Vec3 place{0, 0, 5};
  listEnemy.clear();
  for (const int32_t id : EnemyTableId) {
    Enemy* enemy = CreateEnemy(id);
    if (!enemy) continue;
    if (enemy->child) std::erase(listEnemy, enemy->child);  // it is a part of the other one
    enemy->SetInitialPosition(place, {}, 1);
    if (enemy->grade == Unit::eGrade::Boss)
      EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_ENEMY_BOSS_APPEAR, enemy);
    partners_.emplace_back(enemy);
  }
  maxMonsterCountInSpawnGroup = static_cast<int32_t>(partners_.size());
  if (!partners_.empty()) Bring(partners_.front(), nullptr);
}

// --- The skill

bool TrainingroomManager::IsUsingSkill() const {
  if (!m_Player || !m_Player->actionSystem) return false;
  const ActionBase* action = m_Player->actionSystem->peek();
  // Evading is asked for separately, as it counts even when the current action is no skill.
  return m_Player->ExtreamEvading || (action && ActionSystem::IsSkillAction(action->actionCommand));
}

void TrainingroomManager::SetSkillSlot(int32_t skillSlotIdx) {
  const SkillRow* row = m_Player ? FindSkill(m_Player->tableId, skillSlotIdx) : nullptr;
  // An unknown slot or a skill in progress leaves everything as it is, so actions aren't taken
  // away in the middle of their use.
  if (!row || IsUsingSkill()) return;
  m_Player->HideAllClone();
  EffectManager::Instance()->StopAll("Effect/Character/prf_fx_tavik_dna_ring");
  if (hasTrained_) TakeOffSkill();
  kSkillSlotIdx = skillSlotIdx;
  if (const FManager* screens = FManager::Current())
    if (auto* panel = screens->GetUI<UISkillTrainingPanel>("SkillTrainingPanel"))
      panel->SetSkill(skillSlotIdx);
  LearnSkill(*row);
  ChooseEnemy();
  if (auto* corvey = dynamic_cast<Corvey*>(m_Player.get())) corvey->CheckCorveyAttack();
  m_Player->OnAfterChangeWeapon();
  hasTrained_ = true;
}

// Clears the ground for LearnSkill. The running action is cancelled first, and minions and
// projectiles go before the actions are removed, so that nothing of the old skill acts on into the
// new one.
void TrainingroomManager::TakeOffSkill() {
  ActionSystem& actions = *m_Player->actionSystem;
  const auto remove = [&actions](eActionCommand command) {
    // The effect has to go first, while the action can still be looked up by its command.
    if (ActionBase* action = actions.GetAction(command)) action->RemoveEffect();
    actions.RemoveAction(command);
  };
  actions.CancelCurrentAction();
  m_Player->DeactivateAllPlayerMinion();
  if (ProjectileMgr* shots = World::Instance()->ProjectileMgr) shots->DestroyAllProjectile(false);

  const auto learned = std::exchange(m_PrevAction, {});
  // When Zarova's list begins with TimingHoldAttack, five further commands go with it, whether or
  // not the list names them.
  if (is(*m_Player, ePlayerCharType::Zarova) && !learned.empty() &&
      learned.front().command == TimingHoldAttack)
    for (const eActionCommand with :
         {ChargingAttack, HoldingDefBtnAttack, RushAttack, Teleport, AttackDuringAttack})
      remove(with);
  for (const auto& [action, command] : learned) {
    if (!action) continue;
    if (command == Attack01) GiveBackCombo();
    remove(command);
  }
}

void TrainingroomManager::LearnSkill(const SkillRow& row) {
  constexpr int32_t kLevel = 2, kZarovasDance = 13280;
  CharData& character = *m_Player->charData;
  const auto learn = [&](int32_t id) {
    character.PassvieList.push_back(std::make_shared<PassiveData>(id, kLevel));
  };
  character.PassvieList.clear();
  // Besides the row's own passive, each skill gets one computed from the character: a TableID of 7
  // gives 7301.
  learn(character.TableID * 1000 + 301);
  learn(row.ID);
  if (row.ID == kZarovasDance)
    for (const int32_t step : {13220, 13230, 13240, 13270, 13290}) learn(step);
  m_Player->actionSystem->RemoveAction(USkill01);  // it comes again
  m_Player->SetAction(true);
  m_Player->ExtreamEvading = false;

  // SkillAction holds class names without their prefix, parted by commas: "Rush,Teleport" looks up
  // ActionRush and ActionTeleport. Names without a class, or without such a component on the
  // player, are passed over. The command is stored next to the action because TakeOffSkill removes
  // by command.
  for (const std::string& name : Utility::Split(row.SkillAction, ',')) {
    const ClassInfo* type = ClassInfo::find("Action" + name);
    auto* action = type ? dynamic_cast<ActionBase*>(m_Player->object()->get(*type)) : nullptr;
    if (action) m_PrevAction.push_back({action, action->actionCommand});
  }
  if (hasTrained_) {  // the battle does it for the first one
    for (const Learned& learned : m_PrevAction) learned.action->LoadAfterEnemyMgrInit();
    if (ActionBase* ultimate = m_Player->actionSystem->GetAction(USkill01)) ultimate->LoadAfterEnemyMgrInit();
  }
  if (BattlePanel* panel = World::Instance()->UIPlay) panel->SetPlayer(m_Player, nullptr);
}

// --- Whom it is tried on

void TrainingroomManager::ChooseEnemy() {
  if (partners_.empty()) return;
  // Skills that answer a blow call for the second partner. With two partners, a CounterAttack
  // brings index 1 and sends 0 away, and a skill of another kind does the reverse. A lone partner
  // stays for both.
  const bool answersBlows = std::ranges::any_of(m_PrevAction, [](const Learned& learned) {
    return dynamic_cast<ActionCounterAttack*>(learned.action.get()) || learned.command == ExtreamEvade ||
           learned.command == CounterAttack || learned.command == EmergencyAttack;
  });
  m_Player->SetMainTarget(partners_.front());
  if (partners_.size() > 1) Bring(partners_[answersBlows ? 1 : 0], partners_[answersBlows ? 0 : 1]);
}

void TrainingroomManager::Bring(Unit* comes, Unit* leaves) {
  if (leaves && leaves->IsActivate()) leaves->Deactivate();
  // A partner that is already out keeps its action and its facing; the steps below are for one
  // that has just come.
  if (!comes || comes->IsActivate()) return;
  comes->Activate();
  if (comes->actionSystem) comes->actionSystem->CancelCurrentAction();
  comes->LookAtTarget(m_Player->object()->worldPosition());
  m_Player->SetMainTarget(comes);
}

// --- The blows without a skill

void TrainingroomManager::KeepCombo(ActionBase* action) {
  const auto* combo = dynamic_cast<ActionComboAttack*>(action);
  const auto* targeting = dynamic_cast<ActionTargetingAttack*>(action);
  if (!combo && !targeting) return;
  combo_ = {action->conditionActionCommand,
            action->cancelActionCommand,
            action->extraCondition,
            action->extraCancelCondition,
            action->cancelDuringSameActionCount,
            action->cancelDuringSameActionByCutFrame,
            action->superArmor,
            combo ? combo->attackAnimations : targeting->AttackAnimations,
            /*isTargeting=*/!combo};
}

// Builds a new action of the saved kind on the player. combo_ isn't used up by this, so the same
// blows can be given back after each skill that took their place.
void TrainingroomManager::GiveBackCombo() {
  if (!combo_) return;
  ActionBase* action = nullptr;
  if (combo_->isTargeting) {
    auto* targeting = m_Player->object()->add<ActionTargetingAttack>();
    targeting->AttackAnimations = combo_->animations;
    action = targeting;
  } else {
    auto* combo = m_Player->object()->add<ActionComboAttack>();
    combo->attackAnimations = combo_->animations;
    action = combo;
  }
  m_Player->actionSystem->AddAction(action);  // and what that sets, is set anew
  action->conditionActionCommand = combo_->conditionActionCommand;
  action->cancelActionCommand = combo_->cancelActionCommand;
  action->extraCondition = combo_->extraCondition;
  action->extraCancelCondition = combo_->extraCancelCondition;
  action->cancelDuringSameActionCount = combo_->cancelDuringSameActionCount;
  action->cancelDuringSameActionByCutFrame = combo_->cancelDuringSameActionByCutFrame;
  action->superArmor = combo_->superArmor;
}
