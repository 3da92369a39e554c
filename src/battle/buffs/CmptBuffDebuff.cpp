/*
 * Runs the buffs and debuffs of one unit, each as an sExecute, which gets a routine if CanRun
 * allows it. Execute tests an event, settles it with what already runs under the same id, and puts
 * the new one into mDicExecute; Run then steps it until it no longer lasts, and Remove undoes it.
 * Being in the list is what keeps a routine going: once its entry is erased, it stops at its next
 * check. Those to be repeated wait in mDicExecuteRepeat, under the same rule, until
 * WaitRepeatAndExecute sends their event through Execute again.
 */
#include "battle/buffs/CmptBuffDebuff.h"

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/hit_reactions.h"
#include "battle/buffs/battle_option_conditions.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/buffs/effects/sExecute.h"
#include "battle/hud/battle_panel.h"
#include "battle/world/World.h"
#include "engine/math/random.h"

REGISTER_CLASS(CmptBuffDebuff)

static bool isOf(const sExecute& execute, eBuffDebuffType type) {
  return execute.option().buffDebuffType == type;
}
static bool isBuff(const sExecute& execute) { return isOf(execute, eBuffDebuffType::Buff); }
static bool isDebuff(const sExecute& execute) { return isOf(execute, eBuffDebuffType::Debuff); }
static bool contains(const auto& list, const auto& one) { return std::ranges::find(list, one) != list.end(); }

// --- Starting

bool CmptBuffDebuff::IsRefused(const BuffEvent& evt) const {
  const sBattleOptionData& option = *evt.battleOptionData;
  // A negative duration passes; only 0 means that there is nothing to run.
  if (evt.duration == 0) return true;
  if (option.buffDebuffType == eBuffDebuffType::Debuff &&
      (m_owner->CurrentSuperArmor == Unit::eSuperArmor::Invincible || m_owner->TemporaryInvincible))
    return true;
  // An option timed for the start of the game starts without its condition being asked here.
  return option.preConditionType != eBOConditionType::None && option.timingType != eBOTimingType::GameStart &&
         !GameSupport::IsBOConditionCheck(option.preConditionType, m_owner, evt.sender,
                                          option.CheckActionTableId, option.IsProjectile);
}

static bool isSuperArmor(eBOFuncType type) {
  using enum eBOFuncType;
  return type == SuperArmor || type == SuperArmorTimeInc || type == ConditionalSuperArmor;
}

// Equal armour isn't heavier: in Execute a new 2 or 3 therefore ends a running 2, while a new 1
// starts beside it.
bool CmptBuffDebuff::HasHeavierArmor(const BuffEvent& evt) const {
  return evt.eventType == eEventType::EVENT_BUFF_SUPER_ARMOR && Find([&](const sExecute& e) {
           return e.buffEvt->eventType == evt.eventType && e.value > evt.value;
         });
}

void CmptBuffDebuff::Execute(const std::shared_ptr<BuffEvent>& evt, Callback<void()> callbackOnEnd) {
  const BuffKind* kind = FindBuffKind(evt->eventType);
  if (Unused || !kind || !m_owner || !World::Instance() || IsRefused(*evt)) return;
  if (const ExecutePtr running = FindBuffDebuffByIdOrNull(evt->id)) {
    if (evt->battleOptionData->maxStack > 1) return Overlap(*running, *evt);
    // Its effects are left playing, as the same id is about to start again.
    Remove(running, true, false);
    if (FindBuffDebuffByIdOrNull(evt->id)) return;  // whoever heard of its end began it anew
  } else if (isSuperArmor(evt->battleOptionData->funcType) && !HasHeavierArmor(*evt)) {
    RemoveSuperArmorBuff(evt->id);
  }
  // The Remove above may have queued the old run for a repeat. This start takes its place, and the
  // waiting routine gives up when it no longer finds its entry.
  std::erase_if(mDicExecuteRepeat, [&](const ExecutePtr& waiting) { return waiting->id == evt->id; });

  const ExecutePtr execute = kind->make();
  execute->kind = kind;
  execute->owner = m_owner;
  execute->id = evt->id;
  execute->buffEvt = evt;
  execute->value = evt->value;
  // The part that is taken off counts as already passed: a debuff of 10 seconds cut by 0.3 starts
  // at 3 and has 7 left.
  execute->checkDuration = ReducedTime(*evt);
  execute->OnEnd = std::move(callbackOnEnd);
  execute->uiIconInfo = ShowOwnerBuffDebuffIcon(*evt);
  if (m_owner->actionSystem)
    execute->StartOwnerAction = dynamic_cast<ActionSelectSkillBase*>(m_owner->actionSystem->peek());
  // Listed before Run starts, since Run looks for its entry there. If CanRun says no, it stays
  // listed without a routine until somebody removes it.
  mDicExecute.push_back(execute);
  if (execute->CanRun()) World::Instance()->start(Run(this, execute));
}

Routine CmptBuffDebuff::Run(Ref<CmptBuffDebuff> buffs, ExecutePtr execute) {
  // Asked again after each call, because what the call sets off may remove this entry or destroy
  // the component.
  const auto runs = [&] { return buffs && contains(buffs->mDicExecute, execute); };
  execute->Begin();
  while (runs()) {
    if (!execute->Lasts()) {
      if (runs()) execute->End();
      if (runs()) buffs->Remove(execute, execute->keepsEffects, false);
      co_return;
    }
    if (runs()) execute->Step();
    co_await nextPhysicsStep();
  }
}

float CmptBuffDebuff::ReducedTime(const BuffEvent& evt) const {
  const sBattleOptionData& option = *evt.battleOptionData;
  const bool isTimed = option.buffDebuffType == eBuffDebuffType::Debuff && evt.duration > 0;
  // Debuffs without a time limit can't be shortened, and buffs aren't; both give 0.
  return isTimed ? evt.duration * m_owner->GetDebuffTimeReduceValue(option.toExecuteType) : 0;
}

void CmptBuffDebuff::Overlap(sExecute& execute, const BuffEvent& evt) const {
  // Counts the time afresh by the first event, whose values stay in force. At the highest stack,
  // time and icon are still renewed but the count stays.
  execute.checkDuration = ReducedTime(*execute.buffEvt);
  if (execute.uiIconInfo) {
    if (execute.uiIconInfo->isShown)
      execute.uiIconInfo->checkDuration = 0;
    else
      execute.uiIconInfo = ShowOwnerBuffDebuffIcon(evt);
  }
  if (execute.curStackCount >= execute.option().maxStack) return;
  ++execute.curStackCount;
  execute.changeStackCount = true;
}

// --- Icons

std::shared_ptr<sActiveIconInfo> CmptBuffDebuff::ShowOwnerBuffDebuffIcon(const BuffEvent& evt) const {
  if (evt.buffIconType == eBuffIconType::None) return nullptr;
  const float duration = evt.duration - ReducedTime(evt);
  const bool flash = evt.battleOptionData->buffIconFlash;
  // The world isn't tested here, because Execute has done so before it or Overlap asks for an
  // icon.
  BattlePanel* panel = World::Instance()->UIPlay;
  if (m_owner->grade == Unit::eGrade::Boss && panel && panel->CurrentActiveTarget() == m_owner)
    return panel->AddTargetIcon(evt.buffIconType, duration, flash);
  UI3DBuffDebuffIcon* holder = m_owner->uiBuffDebuffIcon;
  return holder ? holder->Add(evt.buffIconType, duration, flash) : nullptr;
}

// An icon that counts is hidden by whoever shows it, when its time is over.
void CmptBuffDebuff::HideIcon(const sExecute& execute) const {
  const auto& icon = execute.uiIconInfo;
  if (!icon) return;
  UI3DBuffDebuffIcon* holder = m_owner->uiBuffDebuffIcon;
  // An icon without a time of its own can't run out, so it must be hidden by hand.
  if (holder && (execute.option().duration == -1 || icon->duration <= 0))
    holder->HideActiveIcon(*icon);
  else
    icon->checkDuration = icon->duration;
}

// --- What runs

CmptBuffDebuff::ExecutePtr CmptBuffDebuff::Find(const Condition& condition) const {
  // Entries stand in the order in which they began, so this is the oldest match.
  const auto found = std::ranges::find_if(mDicExecute, [&](const ExecutePtr& e) { return condition(*e); });
  return found == mDicExecute.end() ? nullptr : *found;
}

bool CmptBuffDebuff::IsExecution(eEventType type) const {
  return Find([&](const sExecute& e) { return e.buffEvt->eventType == type; }) != nullptr;
}
bool CmptBuffDebuff::HasBuff() const { return Find(isBuff) != nullptr; }
bool CmptBuffDebuff::HasDebuff() const { return Find(isDebuff) != nullptr; }
bool CmptBuffDebuff::HasDebuff(eEventType type) const {
  return Find([&](const sExecute& e) { return isDebuff(e) && e.buffEvt->eventType == type; }) != nullptr;
}
bool CmptBuffDebuff::HasBuffIcon(eBuffIconType icon) const {
  return Find([&](const sExecute& e) { return e.buffEvt->buffIconType == icon; }) != nullptr;
}
int32_t CmptBuffDebuff::GetCount(eBuffDebuffType type) const {
  return static_cast<int32_t>(
      std::ranges::count_if(mDicExecute, [&](const ExecutePtr& e) { return isOf(*e, type); }));
}
CmptBuffDebuff::ExecutePtr CmptBuffDebuff::FindBuffDebuffByFuncTypeOrNull(eBOFuncType type,
                                                                          int32_t exceptId) const {
  return Find([&](const sExecute& e) { return e.id != exceptId && e.option().funcType == type; });
}
CmptBuffDebuff::ExecutePtr CmptBuffDebuff::FindBuffDebuffByIdOrNull(int32_t id) const {
  return Find([&](const sExecute& e) { return e.id == id; });
}
CmptBuffDebuff::ExecutePtr CmptBuffDebuff::FindLastOrNull(eEventType type) const {
  const auto found = std::find_if(mDicExecute.rbegin(), mDicExecute.rend(),
                                  [&](const ExecutePtr& e) { return e->buffEvt->eventType == type; });
  return found == mDicExecute.rend() ? nullptr : *found;
}

// --- Ending it

// It leaves the list first: what its end sets off may begin it anew, or end it once more.
void CmptBuffDebuff::Remove(const ExecutePtr& leaving, bool manualHideEff, bool forceRemove) {
  // A copy of the pointer, because the caller's may be an element of the very list that is erased
  // from next.
  const ExecutePtr execute = leaving;
  // Whoever comes second finds nothing here, so a run is undone once and OnEnd isn't called twice
  // for it.
  if (std::erase(mDicExecute, execute) == 0) return;
  const Ref<CmptBuffDebuff> self = this;
  execute->Undo();
  if (!self) return;
  HideIcon(*execute);
  if (!manualHideEff)
    for (const int32_t effectId : {execute->buffEvt->effId, execute->buffEvt->effId2})
      execute->StopEffect(effectId);
  execute->OnEnd();

  World* world = World::Instance();
  // OnEnd may have started the same id again; a repeat on top would later break into that run.
  if (!self || !world || forceRemove || !execute->option().repeat || FindBuffDebuffByIdOrNull(execute->id))
    return;
  std::erase_if(mDicExecuteRepeat, [&](const ExecutePtr& waiting) { return waiting->id == execute->id; });
  mDicExecuteRepeat.push_back(execute);
  world->start(WaitRepeatAndExecute(this, execute));
}

Routine CmptBuffDebuff::WaitRepeatAndExecute(Ref<CmptBuffDebuff> buffs, ExecutePtr execute) {
  for (double waited = 0;;) {
    co_await nextPhysicsStep();
    if (!buffs || !contains(buffs->mDicExecuteRepeat, execute)) co_return;
    waited += time::kPhysicsStep;
    // The margin catches rounding: fifty steps of 0.02 may add up to slightly less than 1.
    if (waited >= execute->option().repeatDelay - 0.0001) break;
  }
  std::erase(buffs->mDicExecuteRepeat, execute);
  // Goes through the tests again, and if Execute refuses it, nothing puts it back to wait.
  buffs->Execute(execute->buffEvt, execute->OnEnd);
}

void CmptBuffDebuff::RemoveExecute(int32_t id, bool manualHideEff, bool forceRemove) {
  // Without force a waiting repeat is left to come, and a running one that repeats begins its
  // wait.
  if (forceRemove)
    std::erase_if(mDicExecuteRepeat, [&](const ExecutePtr& waiting) { return waiting->id == id; });
  if (const ExecutePtr execute = FindBuffDebuffByIdOrNull(id)) Remove(execute, manualHideEff, forceRemove);
}

void CmptBuffDebuff::RemoveFirst(int32_t num, const Condition& condition) {
  // Chosen first and removed afterwards, since each Remove changes the list and may set off
  // others. A num of 0 or less removes nothing.
  Executes leaving;
  for (const ExecutePtr& execute : mDicExecute)
    if (std::ssize(leaving) < num && condition(*execute)) leaving.push_back(execute);
  for (const ExecutePtr& execute : leaving) Remove(execute, false, true);
}

void CmptBuffDebuff::RemoveAll(const Condition& condition) {
  // Waiting ones go first; the running ones are then removed by force and so don't queue again.
  std::erase_if(mDicExecuteRepeat, [&](const ExecutePtr& waiting) { return condition(*waiting); });
  RemoveFirst(std::numeric_limits<int32_t>::max(), condition);
}

void CmptBuffDebuff::Clear() {
  RemoveAll([](const sExecute&) { return true; });
}
void CmptBuffDebuff::ClearAllRepeat() {
  RemoveAll([](const sExecute& e) { return e.option().repeat; });
}
void CmptBuffDebuff::ClearAllBuff() { RemoveAll(isBuff); }
void CmptBuffDebuff::ClearAllDebuff() { RemoveAll(isDebuff); }
void CmptBuffDebuff::RemoveDebuff(eEventType type) {
  RemoveAll([&](const sExecute& e) { return isDebuff(e) && e.buffEvt->eventType == type; });
}
void CmptBuffDebuff::RemoveDebuffById(int32_t id) {
  RemoveAll([&](const sExecute& e) { return isDebuff(e) && e.id == id; });
}
void CmptBuffDebuff::RemoveBuff(int32_t num, bool checkDuration) {
  // With checkDuration, buffs without a time limit are spared and don't use up num.
  RemoveFirst(num,
              [&](const sExecute& e) { return isBuff(e) && !(checkDuration && e.buffEvt->duration <= 0); });
}

void CmptBuffDebuff::RemoveDebuff(int32_t num, bool withRemoveIncapable) {
  const auto* hit = withRemoveIncapable && m_owner->actionSystem
                        ? dynamic_cast<const ActionHit*>(m_owner->actionSystem->peek())
                        : nullptr;
  if (HitStun* stun = hit && hit->isPlaying ? hit->GetCurrentStunHitOrNull() : nullptr) {
    stun->Terminate();
    // The stun counts as one of them: with num 2, one debuff from the list still goes.
    --num;
  }
  RemoveFirst(num, isDebuff);
}

void CmptBuffDebuff::RemoveSuperArmorBuff(int32_t exceptId) {
  // One at most goes, plain SuperArmor before SuperArmorTimeInc. It isn't forced, so one that
  // repeats will try to come back after its delay.
  for (const eBOFuncType type : {eBOFuncType::SuperArmor, eBOFuncType::SuperArmorTimeInc})
    if (const ExecutePtr found = FindBuffDebuffByFuncTypeOrNull(type, exceptId))
      return Remove(found, false, false);
}

void CmptBuffDebuff::RemoveSpeedUpBuff() {
  if (const ExecutePtr found =
          Find([](const sExecute& e) { return e.option().funcType == eBOFuncType::SpeedUp; }))
    Remove(found, false, false);
}

// Draws up to count different entries of the given type at random. Adding 3 to an icon at 4 of 10
// seconds winds it back to 1, so it has 9 left instead of 6.
void CmptBuffDebuff::AddDebuffDuration(int32_t buffType, int32_t count, float add) {
  Executes candidates = mDicExecute;
  std::erase_if(candidates,
                [&](const ExecutePtr& e) { return toNumber(e->option().buffDebuffType) != buffType; });
  for (; count > 0 && !candidates.empty(); --count) {
    const auto drawn = candidates.begin() + random::below(0, static_cast<int32_t>(candidates.size()));
    if (!(*drawn)->uiIconInfo) return;
    (*drawn)->AddDuration += add;
    (*drawn)->uiIconInfo->checkDuration -= add;
    candidates.erase(drawn);
  }
}
