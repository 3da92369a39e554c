/*
 * Builds a monster from its table row and carries it through its lives. SetData reads the row and
 * SetStats fills life and shield, which Reborn does again for a new life. Activate starts the
 * behaviour tree; Pause, Hide, death and Deactivate stop it. Death runs through callbacks set in
 * InitActions: the Die action's start drops the loot, its end begins the fade, and the fade ends
 * in Deactivate. Battle options go two ways, those for a hit through the action and the others
 * through ListBO.
 */
#include "battle/enemy/Enemy.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/battle_option_conditions.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/enemy/ActionEnemyBase.h"
#include "battle/enemy/EnemyMesh.h"
#include "battle/enemy/actions/ActionDie.h"
#include "battle/enemy/monster_rows.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/hud/unit_bars.h"
#include "battle/player/Player.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/DropItemMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/FLocalizeString.h"
#include "core/FSaveData.h"
#include "core/util/scene_objects.h"
#include "core/util/texts.h"
#include "engine/effect/particle_system.h"
#include "state/GameInfo.h"

REGISTER_CLASS(Enemy)

// --- Set-up

void Enemy::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  // The clear comes first, because SetData and the Init of the actions append to ListBO, and a
  // later clear would lose their options.
  ListBO.clear();
  rowOptions_.clear();
  for (const int32_t setId : BOSetIds) ListBO.push_back(std::make_shared<BOEnemy>(setId, this));
  Super::Init(id, type, faceAniControllerPath);
  if (rigidBody) {
    // A body of mass 5000 is remembered as 3000, but gets 500000 for floating: the cap holds for
    // the original mass alone.
    m_originalMass = std::min(3000.0f, rigidBody->mass);
    m_massOnFloating = rigidBody->mass * 100;
  }
  if (!actionSystem->HasNoAction()) InitActions();
  IsSummonEnemy = false;
  isNoAttack = true;
  if (data) SetMonsterTexture(*data, ChangeMtrlMesh, aniEvent);
  ListEnemyMesh.clear();
  for (EnemyMesh* mesh : object()->getAllInChildren<EnemyMesh>()) {
    mesh->mOwner = this;
    ListEnemyMesh.emplace_back(mesh);
  }
}

void Enemy::InitActions() {
  // Death needs this action, since drop and fade hang on its callbacks; one is added if there is
  // none yet.
  if (!actionSystem->HasAction(eActionCommand::Die)) actionSystem->AddAction(object()->getOrAdd<ActionDie>());
  ActionBase* die = actionSystem->GetAction(eActionCommand::Die);
  die->OnStartCallback.add(this, &Enemy::StartDropItem);
  die->OnEndCallback.add(this, &Enemy::OnDie);
  if (ActionBase* hit = actionSystem->GetAction(eActionCommand::Hit))
    hit->OnEndCallback.add(this, &Enemy::ResetBT);
  for (const Ref<ActionBase>& action : std::vector(actionSystem->ListAction))
    if (action) action->InitAfterOwnerInit();
  if (data) AddAIController(data->AI);
}

void Enemy::SetData(int32_t id) {
  data = account().GetMonsterData(id);
  if (!data) return;
  tableId = id;
  tableName = TextOf(data->Name);
  monType = static_cast<eMonType>(data->MonType);
  grade = static_cast<eGrade>(data->Grade);
  isGroggy = data->ShieldBreakEffect == toNumber(eShieldBreakEffectType::Groggy);
  SetStats();
  folder = Utility::GetFolderFromPath(data->ModelPb);

  // Directors, the hit effect and ChangeEnemy are made once and kept; without these tests each new
  // life would make another.
  for (const auto& [key, path] :
       {std::pair{"BossAppear", &data->BossAppear}, std::pair{"BossDie", &data->DieDrt}})
    if (!path->empty() && !HasDirector(key)) AddDirector(key, GameSupport::CreateDirector(*path));
  for (const auto& [name, file] :
       {std::pair{"ArmorHit", &data->FxSndArmorHit}, std::pair{"ArmorBreak", &data->FxSndArmorBreak},
        std::pair{"HitSnd", &data->HitSnd}})
    if (!file->empty())
      SoundManager::Instance()->AddAudioClip(name, "Sound/" + *file, FSaveData::Instance()->GetSEVolume());

  m_listAniHit.clear();
  // Each column gives one entry, an empty one too, so that an entry's place matches its column.
  for (const std::string* name : {&data->Hit_01, &data->Hit_02, &data->Hit_03, &data->Hit_04})
    m_listAniHit.push_back(GetHitValue(*name));
  if (!data->EffBossHit.empty() && !m_psHit) {
    m_psHit = GameSupport::CreateParticle(data->EffBossHit + ".prefab", object());
    if (m_psHit) Utility::SetLayer(m_psHit->object(), eLayer::Default, true);
  }
  if (data->ChangeId > 0 && !ChangeEnemy && BattleEnemies())
    ChangeEnemy = BattleEnemies()->CreateEnemyWithoutAddEnemy(data->ChangeId);

  // It is called again for each life, and an option that stood twice would count twice.
  std::erase_if(ListBO, [this](const auto& options) {
    // Shared pointers compare by address, so only the options of the last row go; those of
    // BOSetIds and of the actions stay.
    return std::find(rowOptions_.begin(), rowOptions_.end(), options) != rowOptions_.end();
  });
  rowOptions_.clear();
  for (const int32_t setId : Utility::SplitToInts(data->MonBOSetList))
    rowOptions_.push_back(std::make_shared<BOEnemy>(setId, this));
  ListBO.insert(ListBO.end(), rowOptions_.begin(), rowOptions_.end());
}

void Enemy::SetStats() {
  if (!data) return;
  maxHp = curHp = static_cast<float>(data->MaxHP);
  // A negative shield counts as none: -5 gives 0 and no super armour.
  maxShield = curShield = static_cast<float>(std::max(0, data->Shield));
  SetSuperArmor(curShield > 0 ? eSuperArmor::Lv2 : eSuperArmor::None);
  SetSpeed(data->MoveSpeed);
  backwardSpeed = data->BackwardSpeed;
  attackPower = data->AttackPower;
  defenceRate = static_cast<float>(data->DefenceRate);
  criticalRate = static_cast<float>(data->CriticalRate);
  scale = data->Scale;
  object()->setScale({scale, scale, scale});
}

void Enemy::LoadShieldEffects() {
  if (!data) return;
  const auto load = [this](const std::string& wanted, const char* path, Ref<ParticleSystem>& effect) {
    if (!wanted.empty() && !effect) effect = GameSupport::CreateParticle(path, object());
  };
  load(data->EffShield, "Effect/prf_fx_shield", m_psShieldOnHit);
  load(data->EffShieldBreak, "Effect/prf_fx_broken_shield", m_psShieldBreak);
  load(data->EffShieldAttack, "Effect/prf_fx_shield_crash", m_psShieldAttack);
}

template <class T>
static T* hang(Enemy& enemy, const char* path, const char* prefix) {
  auto* above = ResourceMgr::CreateFromAssetBundle<T>("ui", path);
  if (!above) return nullptr;
  // LoadHUDUI finds the strike sign again by this name: for an object Wolf, Strike_Wolf. Renaming
  // the enemy between two calls would hang a second sign.
  above->object()->name = prefix + enemy.object()->name;
  above->object()->setParent(enemy.object());
  Utility::InitTransform(above->object());
  return above;
}

void Enemy::LoadHUDUI() {
  Super::LoadHUDUI();
  const std::string sign = "Strike_" + object()->name;
  if (!object()->child(sign))
    if (auto* above = hang<StrikeSign>(*this, "UI/icoStrike", "Strike_")) above->Init(this);
  if (grade == eGrade::Boss) {
    if (!bossIcon_) bossIcon_ = hang<UIBoss>(*this, "UI/icoBoss", "IconBoss_");
    if (bossIcon_) bossIcon_->Init(this);
    return;
  }
  if (!hpBar) hpBar = hang<UIHpBar>(*this, "UI/EnemyHp", "HpBar_");
  if (hpBar) hpBar->Show(false);
}

void Enemy::SetParent(Enemy* newParent) {
  parent = newParent;
  if (parent) object()->setParent(parent->object());
}

void Enemy::AddBOSet(int32_t setId) {
  const auto* table = account().GameClientTable.get();
  const auto* set = table ? table->FindBattleOptionSet(setId) : nullptr;
  const auto* option = set ? table->FindBattleOption(set->BattleOptionID) : nullptr;
  if (!option) return;
  // Options for a hit go to the attacks, because ExecuteBattleOption sends OnAttack to the action
  // and not to ListBO. Unknown ids have ended above without adding anything.
  if (!actionSystem || actionSystem->HasNoAction() || option->CheckTimingType != "OnAttack")
    return void(ListBO.push_back(std::make_shared<BOEnemy>(setId, this)));
  for (ActionEnemyAttackBase* attack : actionSystem->GetActionList<ActionEnemyAttackBase>())
    attack->AddBOSet(setId);
}

EnemyMesh* Enemy::GetEnemyMeshByName(std::string_view name) const {
  const auto found = std::find_if(ListEnemyMesh.begin(), ListEnemyMesh.end(),
                                  [&](EnemyMesh* mesh) { return mesh && mesh->object()->name == name; });
  return found == ListEnemyMesh.end() ? nullptr : found->get();
}

bool Enemy::IsAllMinionDead() const {
  // Minions that are gone count as dead, and for an empty list the answer is true.
  return std::none_of(ListMinion.begin(), ListMinion.end(),
                      [](const Enemy* minion) { return minion && minion->curHp > 0; });
}

// --- Into play and out of it

void Enemy::Activate() {
  Super::Activate();
  // A clone leaves here: no boss icon, no axis, no tree.
  if (isClone) return;
  if (bossIcon_) bossIcon_->Show(true);
  const InGameCamera* camera = BattleCamera();
  const bool isLine = camera && camera->Mode == InGameCamera::EMode::SIDE;
  SetLockAxis(isLine ? camera->SideSetting.LockAxis : eAxisType::None);
  StartBT();
}

void Enemy::Deactivate() {
  if (cmptBuffDebuff) cmptBuffDebuff->Clear();
  if (uiBuffDebuffIcon) uiBuffDebuffIcon->End();
  if (bossIcon_) bossIcon_->Show(false);
  StopBT();
  if (IsActivate() && aniEvent) aniEvent->PlayAni(eAnimation::Idle01, true, 0.15f, 0, 0);
  mAddMaxHpRate = 0;
  mStartDieDissolve_ = false;
  if (BaseEnemyMgr* enemies = BattleEnemies()) enemies->DeactivateEnemy(this);
  Super::Deactivate();
}

void Enemy::Reborn() {
  Super::Reborn();
  if (isClone) return;
  mStartDieDissolve_ = false;  // it may have been hidden while it faded
  SetStats();
  m_atkImpossibleTime_ = AI ? AI->attackImpossibleTime : 0;
  // A charge begun in the last life would otherwise go on into this one.
  m_crChargeShield_.stop();
  if (aniEvent) aniEvent->RestoreOriginalColor();
}

void Enemy::onPhysicsStep() {
  Super::onPhysicsStep();
  const World* world = World::Instance();
  if (m_atkImpossibleTime_ > 0 && world && !world->IsPause) m_atkImpossibleTime_ -= time::delta();

  constexpr float kEndOfTheWorld = 150;
  // Beyond 150 up or down, at -151 as at 151, it is taken out at once. Deactivate doesn't wait for
  // a fade here, and a boss's death is reported with no time for a cut-scene.
  if (std::abs(object()->worldPosition().y) <= kEndOfTheWorld) return;
  SetDie();
  Deactivate();
  if (grade == eGrade::Boss) ReportBossDeath(0);
}

void Enemy::ReportBossDeath(float cutSceneDuration) {
  EndGameEvent evt;
  evt.eventType = eEventType::EVENT_GAME_ENEMY_BOSS_DIE;
  evt.eventSubject = eEventSubject::World;
  evt.sender = this;
  evt.duration = cutSceneDuration;
  EventMgr::Instance()->SendEvent(evt);
}

void Enemy::Pause() {
  if (!IsActivate() || curHp <= 0) return;
  Super::Pause();
  StopBT();
  if (child) child->Pause();
}

void Enemy::Resume() {
  // The same test as in Pause: without it a dead enemy would get its tree back.
  if (!IsActivate() || curHp <= 0) return;
  Super::Resume();
  StartBT();
  if (child) child->Resume();
}

void Enemy::Show() {
  Super::Show();
  ResetBT();
}

void Enemy::Hide() {
  Super::Hide();
  StopBT();
}

// --- Death

void Enemy::StartDropItem() {
  // The tree stops before the loot falls, so that it can't choose another action in the course of
  // dying.
  StopBT();
  DropItem();
}

void Enemy::DropItem() {
  Super::DropItem();
  if (data) DropItemMgr::Instance()->DropItem(this);
}

void Enemy::OnDie() {
  if (child) child->OnDie();
  Super::OnDie();
  // OnDie can come from the Die action and from the enemy whose child this is; the flag keeps a
  // second call from starting a second fade.
  if (!IsActivate() || mStartDieDissolve_) return;
  mStartDieDissolve_ = true;
  start(UpdateDissolve());
}

// Its dark burns away along a bright edge.
Routine Enemy::UpdateDissolve() {
  constexpr Color kLight{1, 0.78f, 0.34f, 1};
  if (aniEvent && dissolveDuration > 0) {
    StartDissolve(dissolveDuration, false, kLight);
    // Counted in physics steps: with a step of 0.02 and a duration of 1, about 50. Without
    // aniEvent or duration the wait falls away and Deactivate follows at once.
    for (float passed = 0; passed < dissolveDuration; passed += time::kPhysicsStep)
      co_await nextPhysicsStep();
  }
  Deactivate();
}

// --- Events and options

bool Enemy::OnEvent(BaseEvent& evt) {
  if (Super::OnEvent(evt) || evt.eventType != eEventType::EVENT_BUFF_ADD_MAX_HP) return false;
  const eBOConditionType condition = evt.battleOptionData->preConditionType;
  if (condition != eBOConditionType::None &&
      !GameSupport::IsBOConditionCheck(condition, this, nullptr, -1, false))
    return true;
  mAddMaxHpRate += evt.value;
  // Taken before maxHp grows, so that the share of life stays: 50 of 100 with a first raise of 0.5
  // becomes 75 of 150. A maxHp of 0 gives 0 instead of a division.
  const float share = maxHp > 0 ? curHp / maxHp : 0;
  maxHp += maxHp * mAddMaxHpRate;
  curHp = share * maxHp;
  ShowOnGauge();
  return false;
}

void Enemy::ExecuteBattleOption(eBOTimingType timingType, int32_t /*actionTableId*/, bool isProjectile,
                                bool /*skipWeaponBO*/, Projectile* projectile) {
  if (timingType != eBOTimingType::OnAttack) {
    for (const auto& options : std::vector(ListBO)) options->Execute(timingType, 0, false, false);
    return;
  }
  // A projectile answers for the action that fired it, as the enemy may be at another by the time
  // it hits. Without one the current action counts.
  ActionBase* action = projectile ? projectile->OwnerAction.get() : nullptr;
  if (!action && actionSystem) action = actionSystem->peek();
  if (auto* attack = dynamic_cast<ActionEnemyBase*>(action))
    attack->ExecuteBattleOption(timingType, isProjectile);
}

bool Enemy::OnAttack(AniEventPtr evt, float atkRatio, bool notAniEventAtk) {
  const float range = evt->atkRange;
  evt->atkRange *= battleConfig().AttackRangeAllowGap;
  const bool hits = Super::OnAttack(evt, atkRatio, notAniEventAtk);
  // The event is shared with the caller, and if used again its range would widen further: 2 with a
  // factor of 1.5 gives 3, then 4.5.
  evt->atkRange = range;
  return hits;
}

bool Enemy::OnChangeColor(float duration, Color startColor, Color endColor) {
  start(UpdateColor(duration, startColor, endColor));
  return true;
}

Routine Enemy::UpdateColor(float duration, Color from, Color to) {
  // The wait stands in the loop's step, so the first colour is set at once. With a duration of 0.5
  // and steps of 0.02, part grows by 0.04 and is full after about 25. A duration of 0 goes
  // straight to the end colour, and death breaks the change off.
  for (float part = 0; part < 1 && curHp > 0; co_await nextPhysicsStep()) {
    part = duration > 0 ? std::min(1.0f, part + fixedDeltaTime() / duration) : 1;
    Color color = lerp(from, to, part);
    color.a = 1;
    if (aniEvent) aniEvent->SetShaderColor("_Color", color);
  }
}
