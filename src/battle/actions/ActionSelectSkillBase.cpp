/*
 * Does what character skills have in common: it reads the skill's row, fires its battle options
 * and blocks the skill until its cool time has passed. Init() fills the values and makes
 * BOCharSkill if the row asks for it. ActionSystem then calls OnStart(), which fires the options,
 * and StartCoolTime(), which clears PossibleToUse; DoAction() refuses the skill until
 * UpdateCoolTime() sets it again. That routine runs on AppMgr, apart from the action, so the end
 * of the skill does not stop the count.
 */
#include "battle/actions/ActionSelectSkillBase.h"

#include "battle/actions/ActionSystem.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/movement.h"
#include "battle/world/World.h"
#include "engine/render/camera.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ActionSelectSkillBase)

// --- What it is

void ActionSelectSkillBase::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  // m_data points into this table, so the shared pointer has to be held for as long as the row is
  // used.
  table_ = account().GameTable;
  m_data = table_ ? table_->CharacterSkillPassives.find(tableId) : nullptr;
  mOwnerPlayer = dynamic_cast<Player*>(m_owner.get());
  MaxCoolTime = CoolTime = 0;
  if (m_data) {
    ParentTableId = m_data->ParentsID;
    mValue1 = m_data->Value1;
    mValue2 = m_data->Value2;
    mValue3 = m_data->Value3;
    mLastAtkSuperArmor = static_cast<Unit::eSuperArmor>(m_data->LastAtkSuperArmor);
    MaxCoolTime = m_data->CoolTime;
    // With an AddBOSetActionIndex of 1, the actions with Index 0 and 1 get options and the one
    // with Index 2 gets none. Index must therefore be set before Init().
    if (m_data->AddBOSetActionIndex >= Index) BOCharSkill = std::make_shared<::BOCharSkill>(*m_data, m_owner);
  }
  CalcMaxCoolTime = MaxCoolTime;
  PossibleToUse = true;
  ForceQuitBuffDebuff = false;
  for (const auto* row : listAddCharSkillParam)
    if (row) AddSkillInfo(*row);
  if (MaxCoolTime > 0) superArmor = Unit::eSuperArmor::Lv1;
}

void ActionSelectSkillBase::LoadAfterEnemyMgrInit() {
  Super::LoadAfterEnemyMgrInit();
  if (BOCharSkill) BOCharSkill->LoadAfterEnemyMgrInit();
}

void ActionSelectSkillBase::BindToAttackButton() {
  actionCommand = eActionCommand::Attack01;
  // Idle need not be listed, since ActionSystem::currentAction() cancels it before mayReplace()
  // reads these lists.
  conditionActionCommand = {eActionCommand::MoveByDirection};
  extraCondition = {eActionCondition::Grounded};
  cancelActionCommand = {eActionCommand::Defence, eActionCommand::Jump};
  extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE, eActionCondition::UseUSkill};
}

void ActionSelectSkillBase::AddSkillInfo(const sheets::CharacterSkillPassive::Param& row) {
  if (!m_data) return;
  // The values add up, so 100 with further rows of 20 and 30 gives 150, while the armour of the
  // last row replaces the earlier one.
  mValue1 += row.Value1;
  mValue2 += row.Value2;
  mValue3 += row.Value3;
  mLastAtkSuperArmor = static_cast<Unit::eSuperArmor>(row.LastAtkSuperArmor);
  if (!BOCharSkill) return;
  for (const int32_t set : {row.CharAddBOSetID1, row.CharAddBOSetID2})
    if (set > 0) BOCharSkill->AddBattleOption(set, TableId);
}

ActionSelectSkillBase* ActionSelectSkillBase::GetLastChildAction() const {
  // The result is null, not this action, when there is no child.
  ActionSelectSkillBase* last = Child;
  while (last && last->Child) last = last->Child;
  return last;
}

void ActionSelectSkillBase::SetChildSkillEndFlag(bool set) {
  for (ActionSelectSkillBase* child = Child; child; child = child->Child) child->IsSkillEnd = set;
}

void ActionSelectSkillBase::ExecuteBattleOption(eBOTimingType timingType, int32_t actionTableId,
                                                bool isProjectile) {
  if (BOCharSkill)
    BOCharSkill->Execute(timingType, actionTableId == 0 ? TableId : actionTableId, isProjectile, false);
}

void ActionSelectSkillBase::IncreaseSuperArmorDuration(float addRatio) {
  if (!m_data || !BOCharSkill) return;
  using enum eBOFuncType;
  // Only the two sets of its own row are looked at, not those that AddSkillInfo() brought. A
  // duration of 4 with an addRatio of 0.5 becomes 6.
  for (const int32_t set : {m_data->CharAddBOSetID1, m_data->CharAddBOSetID2}) {
    const auto entry = BOCharSkill->GetBattleOptionInfo(set);
    if (entry && (entry->funcType == SuperArmor || entry->funcType == SuperArmorTimeInc ||
                  entry->funcType == ConditionalSuperArmor))
      BOCharSkill->ChangeBattleOptionDuration(set, TableId, entry->duration + entry->duration * addRatio);
  }
}

// --- How it goes

void ActionSelectSkillBase::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  IsSkillEnd = ForceQuitBuffDebuff = false;
  SetChildSkillEndFlag(false);
  if (!SkipBOExecuteOnStart) ExecuteStartOptions();
  if (mOwnerPlayer) mOwnerPlayer->OnStartSkill(this);
}

void ActionSelectSkillBase::ExecuteStartOptions() {
  if (!m_data) return;
  constexpr eBOTimingType kTimings[] = {eBOTimingType::StartSkill, eBOTimingType::DuringSkill};
  for (const eBOTimingType timing : kTimings) ExecuteBattleOption(timing, 0, false);
  BattleOption* weapon = mOwnerPlayer ? mOwnerPlayer->boWeapon() : nullptr;
  if (!weapon) return;
  for (const eBOTimingType timing : kTimings) weapon->Execute(timing, TableId, false, false);
}

void ActionSelectSkillBase::OnEnd() {
  // Only an action without a child fires this, so a chain of three that runs through fires it
  // once. OnCancel() does not fire it.
  if (MaxCoolTime > 0 && !Child)
    m_owner->ExecuteBattleOption(eBOTimingType::OnSkillEnd, 0, false, false, nullptr);
  Super::OnEnd();
  EndSkill();
}

void ActionSelectSkillBase::OnCancel() {
  Super::OnCancel();
  EndSkill();
}

void ActionSelectSkillBase::EndSkill() {
  SetAddAction = false;
  IsSkillEnd = true;
  PassEnemies(false);
}

// --- Cool time

void ActionSelectSkillBase::StartCoolTime() {
  if (!m_data || MaxCoolTime <= 0) return;
  PossibleToUse = false;
  PassingCoolTime = true;
  CoolTime = IncreaseCoolingTime;
  // Two counts at once would add to CoolTime twice per step.
  mCr_.stop();
  mCr_ = AppMgr::Instance()->start(UpdateCoolTime(this));  // goes on while the character is away
}

float ActionSelectSkillBase::ReducedCoolTime() const {
  const World* world = World::Instance();
  if (world && (world->StageType == eSTAGETYPE::STAGE_TRAINING || world->OnlySkills)) return 3;
  // The shares are added, not multiplied: 20 seconds with a value of 0.1, a ratio of 0.5 and 0.1
  // from the player give 20 - 3 - 2 = 15.
  const float own = DecreaseSkillCoolTimeValue + DecreaseSkillCoolTimeValue * DecreaseSkillCoolTimeValueRatio;
  const float player = mOwnerPlayer ? mOwnerPlayer->DecreaseSkillCoolTimeValue : 0;
  return MaxCoolTime - own * MaxCoolTime - MaxCoolTime * player;
}

Routine ActionSelectSkillBase::UpdateCoolTime(Ref<ActionSelectSkillBase> skill) {
  // Worked out once per count, so effects gained later do not shorten a count that is under way.
  // With 15 to reach and an IncreaseCoolingTime of 3, it takes 12 seconds.
  skill->CalcMaxCoolTime = skill->ReducedCoolTime();
  // The skill may be destroyed while AppMgr goes on with the count, hence the test of the Ref at
  // each step.
  for (; skill; co_await nextPhysicsStep()) {
    if (reached(skill->CoolTime, skill->CalcMaxCoolTime)) {
      skill->PossibleToUse = true;
      skill->PassingCoolTime = false;
      co_return;
    }
    skill->CoolTime += time::kPhysicsStep;
  }
}

void ActionSelectSkillBase::StopCoolTime() {
  if (!m_data || CalcMaxCoolTime <= 0) return;
  mCr_.stop();
  PassingCoolTime = false;
  PossibleToUse = true;
  CoolTime = IncreaseCoolingTime;
  if (Child) Child->StopCoolTime();
}

void ActionSelectSkillBase::DecreaseSkillCoolTime(float ratio) {
  // CoolTime counts upwards, so a positive ratio brings the end nearer: 0.25 of 20 seconds adds 5.
  // A negative one cannot take it below 0.
  CoolTime = std::max(0.0f, CoolTime + MaxCoolTime * ratio);
}

bool ActionSelectSkillBase::PossibleToUseInAI() {
  // Asking has an effect: IsCurrentAction() goes through currentAction(), which cancels an idle
  // action.
  return !m_owner->actionSystem->IsCurrentAction(eActionCommand::Hit) && PossibleToUse;
}

// --- Walking meanwhile

void ActionSelectSkillBase::UpdateMove(float speed) {
  const Vec2 stick = m_owner->Input ? m_owner->Input->GetRawDirection() : Vec2{};
  const Camera* camera = Camera::main();
  if (stick == Vec2{} || !camera) {
    m_owner->PlayAni(eAnimation::Idle01);
    return;
  }
  // Started again at each call, the run would never get past its beginning.
  if (m_owner->aniEvent->IsAniPlaying(eAnimation::Run) != AniEvent::eAniPlayingState::Playing)
    m_owner->PlayAniImmediate(eAnimation::Run);
  mDir = camera->object()->right() * stick.x + camera->object()->forward() * stick.y;
  mDir.y = 0;
  m_owner->cmptRotate->UpdateRotation(mDir, true, 1);
  m_owner->cmptMovement->UpdatePosition(mDir, speed, false);
}
