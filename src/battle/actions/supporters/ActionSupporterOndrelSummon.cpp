/*
 * Calls a clone that fights beside the owner for a limited time. Init makes it once, with its own
 * look, AI and combo; Begin starts ShowClone, which plays an effect, lets the clone appear and
 * takes it away again. As there is just one clone, a new call stops the routine of the one before.
 */
#include "battle/actions/supporters/ActionSupporterOndrelSummon.h"

#include "assets/ResourceMgr.h"
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/World.h"
#include "core/FSaveData.h"

REGISTER_CLASS(ActionSupporterOndrelSummon)

// --- The clone

void ActionSupporterOndrelSummon::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  IsCommandCloneAttack2 = true;
  if (!mCloneOndrel) CreateCloneOndrel();
}

void ActionSupporterOndrelSummon::CreateCloneOndrel() {
  constexpr int32_t kWeapon = 7002;
  mCloneOndrel = m_owner->CreateSkillClone(toNumber(ePlayerCharType::Ondrel), kWeapon);
  if (!mCloneOndrel) return;
  if (AniEvent* looks = mCloneOndrel->aniEvent)
    if (Look* shader =
            ResourceMgr::LoadFromAssetBundle<Look>("shader", "Shader/effect/fx_ondrel_evasion_skill"))
      looks->SetShader(shader);
  mCloneOndrel->AddAI("CharacterClone");
  auto* combo = mCloneOndrel->object()->add<ActionComboAttack>();
  using enum eAnimation;
  combo->attackAnimations = {Attack01, Attack02, Attack03, Attack04, Attack05_1};
  mCloneOndrel->actionSystem->AddAction(combo);
}

// --- Its time

void ActionSupporterOndrelSummon::Begin() {
  World* world = World::Instance();
  if (!mCloneOndrel || !world) return;
  // Counted down only once the clone has appeared, so the effect before it takes nothing off.
  mTimeLeft = option().duration;
  mCrShowClone.stop();
  mCrShowClone = world->start(ShowClone(this));
}

// On the world: it has to leave also when its owner is away by then.
Routine ActionSupporterOndrelSummon::ShowClone(Ref<ActionSupporterOndrelSummon> summon) {
  constexpr int32_t kAppears = 50015, kLeaves = 50016;
  // Held as Refs because the summon, owner or clone may go away during a wait; they are tested
  // again after each one.
  const Ref<Unit> owner = summon->m_owner, clone = summon->mCloneOndrel;
  // Taken before the wait: the clone appears where the owner stood at the call, even if he has
  // moved on.
  const Vec3 place = owner->object()->worldPosition();
  const Quat facing = owner->object()->worldRotation();
  co_await seconds(EffectManager::Instance()->Play(owner, kAppears, kCommonEffects, 0, false, false) * 0.3f);
  if (!summon || !owner || !clone) co_return;

  summon->Appear(place, facing);
  const World* world = World::Instance();
  while (summon && clone && owner && owner->curHp > 0 && !world->IsOver()) {
    summon->mTimeLeft -= time::kPhysicsStep;
    if (summon->mTimeLeft <= 0) break;
    co_await nextPhysicsStep();
  }
  // The loop also ends when the summon or the owner is gone, and the clone still has to leave
  // then.
  if (!clone) co_return;
  clone->Deactivate();
  EffectManager::Instance()->Play(clone->object()->worldPosition(), kLeaves, kCommonEffects);
}

void ActionSupporterOndrelSummon::Appear(const Vec3& place, const Quat& facing) {
  using enum Unit::eAxisType;
  mCloneOndrel->SetLockAxis(InArena() ? Z : None);
  mCloneOndrel->SetInitialPosition(place, facing, 1);
  // Power is fixed on appearing. Place and power are set before the clone is activated and its
  // behaviour starts.
  mCloneOndrel->SetAttackPower(SkillPower());
  mCloneOndrel->UseAttack02 = false;
  mCloneOndrel->Activate();
  mCloneOndrel->StartBT();
}
