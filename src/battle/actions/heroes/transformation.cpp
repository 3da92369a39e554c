/*
 * Carries a hero through a timed change of form and back. EndUSkill starts Run on the world, which
 * dresses him, waits for the buttons, swaps his clips, speed and strength in Change, counts the
 * time down, and ends with Close and GiveBack. A hero's own version steps in through TakeShape,
 * IsOver, Passing, Close and GiveBack. ForceEnd stops Run at whatever point it has reached, so
 * GiveBack must also work when Change has not yet run.
 */
#include "battle/actions/heroes/transformation.h"

#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionIdle.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/actions/move/ActionMoveByDirection.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/InputController.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "engine/ui/panel.h"
#include "screens/Director.h"

REGISTER_CLASS(HeroTransformation)

using enum eActionCommand;

// A missing world counts as ended, so code after this test may use the world.
static bool hasEnded() { return !World::Instance() || World::Instance()->IsEndGame; }

// In the arena nobody has buttons.
static BattlePanel* buttons() {
  const World* world = World::Instance();
  return world && !world->IsArena() ? world->UIPlay : nullptr;
}

static bool areButtonsBack() {
  const BattleControls* controls = buttons() ? buttons()->Controls() : nullptr;
  const auto* group = controls && controls->btnAtk ? controls->btnAtk->getInParents<Panel>() : nullptr;
  // Without a panel, button or group there is nothing to wait for, so Run does not hang in the
  // arena. The limit just below 1 accepts a fade that stops slightly short.
  return !group || group->alpha() >= 0.999f;
}

template <class A>
static A* actionOf(const Unit& unit, eActionCommand command) {
  return unit.actionSystem->GetAction<A>(command);
}

void HeroTransformation::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  // The row comes from the rules and not from the argument, and is in place before the base Init
  // runs.
  mTableId = rules_.row;
  Super::Init(tableId, listAddCharSkillParam);
}

void HeroTransformation::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  // EndUSkill reads this flag: if GiveBack has cleared it in the meantime, the change does not
  // begin.
  if (mOwnerPlayer) mOwnerPlayer->UsingUltimateSkill = true;
  if (CmptBuffDebuff* buffs = m_owner->cmptBuffDebuff) {
    buffs->RemoveSuperArmorBuff(0);
    buffs->RemoveSpeedUpBuff();
  }
}

// --- Its course

static Routine nothing() { co_return; }

Routine HeroTransformation::EndUSkill() {
  run_.stop();
  World* world = World::Instance();
  if (world && mOwnerPlayer && mOwnerPlayer->UsingUltimateSkill)
    run_ = world->start(Run());
  else
    GoOn();  // it was ended during the cut-scene
  // The caller gets a routine that is already done; the real course belongs to run_, where
  // ForceEnd can stop it.
  return nothing();
}

Routine HeroTransformation::Run() {
  ReturnToFight();
  // No blows while he is half changed. Change unlocks the combo with the new clips, or GiveBack
  // does if the end comes earlier.
  if (auto* combo = actionOf<ActionComboAttack>(*m_owner, Attack01)) combo->DontUse = true;
  m_owner->ShowMesh(false);
  co_await seconds(0.1f);
  for (const int32_t effect : rules_.effects)
    EffectManager::Instance()->Play(m_owner.get(), effect, kCommonEffects, 0, true, false);
  TakeShape();
  m_owner->ShowMesh(true);
  m_owner->StopPauseFrame();
  m_owner->PlayAniImmediate(eAnimation::USkillIdle);
  while (!areButtonsBack()) co_await nextFrame();
  if (BattlePanel* panel = buttons()) panel->ShowUSkillCoolTime(true);
  co_await seconds(0.1f);

  GoOn();
  if (buttons()) ResetBT();
  Change();
  co_await CountDown();
  StopGlowing();
  if (!hasEnded()) {
    // A blow still under way has to stop before Close plays its own clips.
    m_owner->actionSystem->CancelCurrentAction();
    co_await Close();
  }
  GiveBack();
}

Routine HeroTransformation::CountDown() {
  const float whole = mParam ? mParam->Value2 : 0;
  // Without a parameter the whole is 0 and it ends at once. IsOver is asked before CountsTime,
  // which uses the world unchecked. While paused the time stands still but the panel is still
  // refreshed.
  for (float passed = 0; passed < whole && !IsOver(); co_await nextFrame()) {
    if (CountsTime()) passed += Passing();
    if (BattlePanel* panel = buttons()) panel->UpdateUSkillCoolTime(passed, whole);
  }
}

bool HeroTransformation::IsOver() const { return hasEnded(); }

float HeroTransformation::Passing() const { return m_owner->deltaTime(); }

bool HeroTransformation::CountsTime() const {
  const InputController* input = mOwnerPlayer->Input;
  return !World::Instance()->IsPause && !Director::IsPlaying() && !(input && input->isPause);
}

void HeroTransformation::StopGlowing() {
  for (const int32_t effect : rules_.effects)
    EffectManager::Instance()->StopEffImmediate(effect, kCommonEffects, nullptr);
  if (BattlePanel* panel = buttons()) panel->ShowUSkillCoolTime(false);
}

Routine HeroTransformation::Close() {
  if (InArena()) co_return;
  // Both pauses are lifted in GiveBack, not here.
  if (m_owner->Input) m_owner->Input->Pause(true);
  if (BaseEnemyMgr* enemies = World::Instance()->EnemyMgr) enemies->PauseAll(m_owner);
  const float length = m_owner->PlayAniImmediate(eAnimation::USkillEnd, 0, /*backToIdle=*/true);
  for (m_checkTime = 0; !reached(m_checkTime, length); m_checkTime += m_owner->fixedDeltaTime())
    co_await nextPhysicsStep();
}

void HeroTransformation::ForceEnd(bool cancelCurAction) {
  // First of all, or Run could go on changing him after he was given back.
  run_.stop();
  StopGlowing();
  if (cancelCurAction) m_owner->actionSystem->CancelCurrentAction();
  GiveBack();
}

// --- What it changes

void HeroTransformation::Change() {
  Player& hero = *mOwnerPlayer;
  hero.TemporaryInvincible = true;
  hero.SetTemporarySpeedRate(rules_.addedSpeed);
  if (auto* combo = actionOf<ActionComboAttack>(hero, Attack01)) {
    combo->DontUse = false;
    combo->attackAnimations = rules_.blows;
    // The old index counted through the old list of clips.
    combo->ResetComboAttackIndex();
  }
  // Chosen so that ratio times attack power gives Power(): 300 over 120 is 2.5. An attack power of
  // zero gives 0 instead of a division by it.
  const float ratio = hero.attackPower > 0 ? Power() / hero.attackPower : 0;
  for (const eAnimation clip : rules_.blows)
    for (const AniEventPtr& blow : hero.aniEvent->GetAllAttackEvent(clip)) blow->atkRatio = ratio;
  if (auto* idle = actionOf<ActionIdle>(hero, Idle)) idle->defaultAni = eAnimation::USkillIdle;
  if (auto* move = actionOf<ActionMoveByDirection>(hero, MoveByDirection)) {
    move->moveAni = move->walkAni = eAnimation::USkillRun;
    move->SkipStopAni = true;
  }
}

void HeroTransformation::GiveBack() {
  // Once the fight has ended nothing here is touched any more.
  if (hasEnded() || !mOwnerPlayer) return;
  Player& hero = *mOwnerPlayer;
  // A forced end may come while Run has him hidden.
  hero.ShowMesh(true);
  hero.UsingUltimateSkill = hero.TemporaryInvincible = hero.ExtreamEvading = false;
  hero.SetTemporarySpeedRate(0);
  if (hero.Input) hero.Input->Pause(false);
  if (BaseEnemyMgr* enemies = World::Instance()->EnemyMgr) enemies->ResumeAll();
  if (auto* combo = actionOf<ActionComboAttack>(hero, Attack01)) {
    combo->DontUse = false;
    combo->RestoreAttackAnimations();
    combo->ResetComboAttackIndex();
  }
  if (auto* idle = actionOf<ActionIdle>(hero, Idle)) idle->RestoreDefaultAni();
  if (auto* move = actionOf<ActionMoveByDirection>(hero, MoveByDirection)) {
    move->RestoreMoveAni();
    move->SkipStopAni = false;
  }
  hero.PlayAniImmediate(eAnimation::Idle01);
}
