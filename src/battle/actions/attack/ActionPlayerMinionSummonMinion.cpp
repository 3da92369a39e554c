/*
 * Lets a minion call in its own minions around it, one whole group at a time. They are created
 * once, after the owner is set up, and then only placed and activated anew. The summon falls on
 * the cut frame of the animation and raises the owner's SummoningMinion, which blocks the next
 * start until onFrame finds none of them active.
 */
#include "battle/actions/attack/ActionPlayerMinionSummonMinion.h"

#include "battle/player/PlayerMinion.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/factory.h"
#include "core/util/texts.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ActionPlayerMinionSummonMinion)

void ActionPlayerMinionSummonMinion::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::Summon;
  // Null when the owner is no PlayerMinion; OnStart then ends the action, so SummonMinions can use
  // it without a test.
  mOwnerMinion_ = dynamic_cast<PlayerMinion*>(m_owner.get());
}

// SetSuperPlayer has to come before this, since each minion is created with mSuperOwner_.
void ActionPlayerMinionSummonMinion::InitAfterOwnerInit() {
  const auto* row = account().GetMonsterData(m_owner->tableId);
  if (!row) return;
  for (const int32_t id : Utility::SplitToInts(row->MinionId))
    if (PlayerMinion* minion = GameSupport::CreatePlayerMinion(id, mSuperOwner_))
      mListMinion_.push_back(minion);
}

void ActionPlayerMinionSummonMinion::onFrame() {
  if (!mOwnerMinion_ || !mOwnerMinion_->SummoningMinion) return;
  mOwnerMinion_->SummoningMinion = std::ranges::any_of(
      mListMinion_, [](const PlayerMinion* minion) { return minion && minion->IsActivate(); });
}

void ActionPlayerMinionSummonMinion::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  if (!mOwnerMinion_ || mOwnerMinion_->SummoningMinion) {
    m_endUpdate = true;
    return;
  }
  if (const UnitCollider* target = m_owner->GetMainTargetCollider(true))
    m_owner->LookAtTarget(target->GetCenterPos());
  aniLength = m_owner->PlayAni(AniSummon);
  m_aniCutFrameLength = m_owner->aniEvent ? m_owner->aniEvent->GetCutFrameLength(AniSummon) : 0;
}

Routine ActionPlayerMinionSummonMinion::UpdateAction() {
  for (bool summoned = false; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    // The summon comes even when the cut frame lies behind the end: with a cut of 1.5 and a length
    // of 1 it happens at 1, in the step that ends the loop.
    if (!summoned && reached(m_checkTime, std::min(m_aniCutFrameLength, aniLength))) {
      summoned = true;
      SummonMinions();
    }
    m_endUpdate = reached(m_checkTime, aniLength);
  }
}

std::vector<Vec3> ActionPlayerMinionSummonMinion::FreePlaces() const {
  constexpr uint32_t kWalls = 1u << toNumber(eLayer::Wall) | 1u << toNumber(eLayer::Wall_Inside);
  constexpr float kAway = 2;
  const Vec3 here = m_owner->object()->worldPosition();
  std::vector<Vec3> places;
  for (int32_t i = 0; i < 8; ++i) {
    const Vec3 way = m_owner->GetTargetDirection(m_owner, i);
    if (!physics::ray(here, way, kAway, kWalls)) places.push_back(here + way * kAway);
  }
  return places;
}

void ActionPlayerMinionSummonMinion::SummonMinions() {
  const SceneObject* summoner = m_owner->object();
  std::vector<Vec3> places = FreePlaces();
  // With three free places and five minions, three get one each and two stand on the summoner,
  // turned as it is.
  for (PlayerMinion* minion : mListMinion_) {
    if (!minion) continue;
    Vec3 place = summoner->worldPosition();
    Quat rotation = summoner->worldRotation();
    if (!places.empty()) {
      const auto at = places.begin() + random::below(0, static_cast<int32_t>(places.size()));
      // Taken while place is still the summoner's position, else the direction would be zero. The
      // place is copied before erase makes the iterator invalid.
      rotation = Quat::lookRotation(normalized(*at - place));
      place = *at;
      places.erase(at);
    }
    minion->SetInitialPosition(place, rotation, 1);
    minion->Activate();
  }
  mOwnerMinion_->SummoningMinion = true;
}
