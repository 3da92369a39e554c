/*
 * Lays a floor effect before the owner and weakens enemies whose position is inside its box. Begin
 * places the one effect made in Init and starts UpdateFloor, which tests living enemies at each
 * physics step. An enemy's StayOnBoxCollider marks that it stands there, and the debuffs carry the
 * condition of that name. Stepping off or RemoveFloor clears the mark.
 */
#include "battle/actions/supporters/ActionSupporterOndrelFloor.h"

#include "battle/events/EventMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"

REGISTER_CLASS(ActionSupporterOndrelFloor)

void ActionSupporterOndrelFloor::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  mEffFloor = GameSupport::CreateParticle("Effect/Supporter/prf_fx_supporter_skill_108", nullptr);
  // Null without the effect or a box in it; Begin then lays nothing.
  mBoxFloor = mEffFloor ? mEffFloor->object()->getInChildren<BoxCollider>() : nullptr;
}

void ActionSupporterOndrelFloor::Begin() {
  constexpr float kAhead = 1.25f;
  // There is one floor, so an earlier one lets its enemies go before it is moved.
  RemoveFloor();
  if (!mBoxFloor) return;
  mEffFloor->object()->setWorldPosition(m_owner->posOnGround + m_owner->object()->forward() * kAhead);
  mEffFloor->object()->setActive(true);
  restart("UpdateFloor", UpdateFloor(option().duration));
}

static bool isFightOver(const Unit& owner) {
  const World* world = World::Instance();
  // Outside the arena this is false, and only the duration ends the floor.
  return world && world->IsArena() && (!world->IsFighting() || owner.curHp <= 0);
}

Routine ActionSupporterOndrelFloor::UpdateFloor(float duration) {
  for (float passed = 0; !isFightOver(*m_owner); co_await nextPhysicsStep()) {
    passed += m_owner->fixedDeltaTime();
    if (reached(passed, duration)) break;
    for (Unit* enemy : m_owner->GetEnemyList(true))
      if (enemy && enemy->curHp > 0) CheckEnemy(*enemy);
  }
  RemoveFloor();
}

void ActionSupporterOndrelFloor::CheckEnemy(Unit& enemy) {
  if (!mBoxFloor->boundsContain(enemy.object()->worldPosition())) {
    if (std::exchange(enemy.StayOnBoxCollider, nullptr)) std::erase(mListStayOnBoxColliderEnemy, &enemy);
    return;
  }
  // Marked already: the debuffs are sent once for each stay, not at each step.
  if (enemy.StayOnBoxCollider) return;
  enemy.StayOnBoxCollider = mBoxFloor;
  mListStayOnBoxColliderEnemy.push_back(&enemy);
  Weaken(enemy, eEventType::EVENT_DEBUFF_SPEED_DOWN, eBuffIconType::Debuff_Speed, 0);
  Weaken(enemy, eEventType::EVENT_DEBUFF_DMG_RATE_UP, eBuffIconType::Debuff_Def, 1);
}

// Until it steps off.
void ActionSupporterOndrelFloor::Weaken(Unit& enemy, eEventType type, eBuffIconType icon, int32_t id) {
  BuffEvent& debuff = NewDebuff(type, &enemy, icon, option().duration);
  debuff.id = id;
  debuff.value = option().value;
  debuff.battleOptionData->effType = toNumber(EffectManager::eType::Each_Monster_Normal_Hit);
  debuff.battleOptionData->conditionType = eBOConditionType::StayOnBoxCollider;
  debuff.battleOptionData->buffIconFlash = false;
  EventMgr::Instance()->SendEvent(debuff);
}

void ActionSupporterOndrelFloor::RemoveFloor() {
  stop("UpdateFloor");
  if (mEffFloor) mEffFloor->object()->setActive(false);
  // The list is emptied first. A mark that points to another box by now is left alone.
  for (Unit* enemy : std::exchange(mListStayOnBoxColliderEnemy, {}))
    if (enemy && enemy->StayOnBoxCollider == mBoxFloor) enemy->StayOnBoxCollider = nullptr;
}
