/*
 * Carries the shared course of a unit's action. OnStart resets the state of the run and raises the
 * armour; OnEnd or OnCancel gives the armour back, shows the mesh and tells the listeners. The
 * follow-up is only noted in nextAction and nextParam, for whoever runs the action. The remaining
 * methods serve derived actions with aiming, events, camera clips and skill names.
 */
#include "battle/actions/ActionBase.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/VoiceMgr.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/FLocalizeString.h"
#include "core/util/layers.h"

REGISTER_CLASS(ActionBase)

void ActionBase::Init(int32_t tableId, const SkillRows&) {
  // OnStart, OnEnd and OnCancel use the owner unchecked, so Init has to come before them.
  m_owner = getInParents<Unit>();
  TableId = tableId;
  isPlaying = IsCommandCloneAttack2 = false;
}

// --- How it goes

void ActionBase::OnStart(ActionParamPtr param) {
  // The count of restarts isn't reset here, or an action that begins anew could do so without
  // limit.
  isPlaying = true;
  isCancel = m_endUpdate = false;
  m_param = std::move(param);
  m_checkTime = 0;
  RaiseSuperArmor(superArmor);
  OnStartCallback();
}

// An action without a routine of its own lasts one frame.
Routine ActionBase::UpdateAction() { co_await nextFrame(); }

void ActionBase::OnEnd() {
  isPlaying = false;
  m_curCancelDuringSameActionCount = 0;
  m_owner->ShowMesh(true);
  RestoreSuperArmor();
  // Death replaces a follow-up that was set during the run, and it is settled before the listeners
  // are called.
  if (m_owner->curHp <= 0) DieNext();
  OnEndCallback();
}

// Whoever fell or was thrown dies where it lies.
void ActionBase::DieNext() {
  // Without a Hit action, or in another of its states, Die starts without a parameter.
  const auto* hit = m_owner->actionSystem->GetAction<ActionHit>(eActionCommand::Hit);
  const bool lies = hit && (hit->State == ActionHit::eState::Float || hit->State == ActionHit::eState::Down);
  SetNextAction(eActionCommand::Die,
                lies ? std::make_shared<ActionParamDie>(ActionParamDie::eState::Down, nullptr) : nullptr);
}

void ActionBase::OnCancel() {
  // A second cancel, or one after OnEnd, must not call the listeners again.
  if (!isPlaying) return;
  isPlaying = false;
  isCancel = true;
  m_owner->ShowMesh(true);
  RestoreSuperArmor();
  if (!m_owner->isGrounded) m_owner->SetFallingRigidBody(true);
  OnEndCallback();
}

void ActionBase::RaiseSuperArmor(Unit::eSuperArmor level) {
  // Only one number is kept, so raising twice without this would lose the first and leave its
  // armour on the unit.
  RestoreSuperArmor();
  mChangedSuperArmorId_ = m_owner->SetSuperArmor(level);
}

// Numbers come again after a while, so each is given back once.
void ActionBase::RestoreSuperArmor() {
  if (const uint32_t id = std::exchange(mChangedSuperArmorId_, 0u)) m_owner->RestoreSuperArmor(id);
}

void ActionBase::SetNextAction(eActionCommand action, ActionParamPtr param) {
  nextAction = action;
  nextParam = std::move(param);
}

// With a count of 2 the first two calls succeed and the third fails, until OnEnd sets the tally
// back to 0. A call that comes before the cut frame is refused without using one up. A unit
// without AniEvent is bound by the count alone.
bool ActionBase::CancelActionDuringSameAction() {
  if (const AniEvent* animations = m_owner->aniEvent) {
    m_aniCutFrameLength = animations->GetCurCutFrameLength();
    const float cut = animations->GetCutFrameNomalizedTime(animations->curAniType);
    if (cancelDuringSameActionByCutFrame && m_aniCutFrameLength > 0 && animations->normalizedTime < cut)
      return false;
  }
  if (m_curCancelDuringSameActionCount >= cancelDuringSameActionCount) return false;
  ++m_curCancelDuringSameActionCount;
  return true;
}

void ActionBase::ChangeConditionActionCommand(eActionCommand curActionCommand,
                                              eActionCommand newActionCommand) {
  const auto found =
      std::find(conditionActionCommand.begin(), conditionActionCommand.end(), curActionCommand);
  // Only the first match is replaced, and a command that isn't in the list changes nothing.
  if (found != conditionActionCommand.end()) *found = newActionCommand;
}

Unit* ActionBase::NearestEnemy() const {
  const World* world = World::Instance();
  return world && world->EnemyMgr ? world->EnemyMgr->GetNearestTarget(m_owner, true, false, false) : nullptr;
}

void ActionBase::PassEnemies(bool pass) {
  // This acts on whole layers, not on one unit, and neither OnEnd nor OnCancel here undoes it: an
  // action that passes true must see to the false on both ways out.
  for (const eLayer enemies : {eLayer::Enemy, eLayer::EnemyGate})
    pass ? Utility::IgnorePhysics(eLayer::Player, enemies)
         : Utility::SetPhysicsLayerCollision(eLayer::Player, enemies);
}

// --- Turning

// The middle of what is nearest of it; straight ahead without a target.
static Vec3 aimAt(const Unit& owner, const Unit* target) {
  // A point ahead of the unit keeps it facing the way it does.
  if (!target) return owner.object()->worldPosition() + owner.object()->forward();
  const UnitCollider* nearest = target->GetNearestColliderFromPos(owner.object()->worldPosition());
  return nearest ? nearest->GetCenterPos() : target->object()->worldPosition();
}

void ActionBase::LookAtTarget(Unit* target) { m_owner->LookAtTarget(aimAt(*m_owner, target)); }
void ActionBase::LookAtTargetByCmptRotate(Unit* target) {
  m_owner->LookAtTargetByCmptRotate(aimAt(*m_owner, target), 0.7f);
}

// --- What it sends

BuffEvent& ActionBase::NewBuff(eEventSubject subject, eEventType type, eBuffDebuffType kind,
                               EffectManager::eType effType, eBuffIconType icon) {
  // The fresh event brings its own option record, which is filled below. The returned reference is
  // to the member, so the event must be completed and sent before the next call overwrites it.
  mBuffEvt = BuffEvent();
  mBuffEvt.eventSubject = subject;
  mBuffEvt.eventType = type;
  mBuffEvt.sender = m_owner;
  mBuffEvt.buffIconType = icon;
  mBuffEvt.battleOptionData->buffDebuffType = kind;
  mBuffEvt.battleOptionData->effType = toNumber(effType);
  return mBuffEvt;
}

void ActionBase::CallFollowUp(const sBattleOptionData& option, eBOAddCallTiming timing) {
  // The copied pointer keeps the follow-up alive while its event is handled.
  const std::shared_ptr<sBattleOptionData> next = option.dataOnEndCall;
  if (option.addCallTiming != timing || !next || !next->evt) return;
  // The combo count travels on as the value: if the starting event holds 5, the follow-up is sent
  // with 5 in place of its own value.
  if (option.timingType == eBOTimingType::Use && option.evt &&
      next->conditionType == eBOConditionType::ComboCountAsValue)
    next->evt->value = option.evt->value;
  EffectManager::Instance()->Play(m_owner, next->startEffId, static_cast<EffectManager::eType>(next->effType),
                                  0, false, false);
  EventMgr::Instance()->SendEvent(*next->evt);
}

// --- The camera and the names of skills

Clip* ActionBase::CameraAni(const std::string& name) {
  return ResourceMgr::LoadFromAssetBundle<Clip>("animation_char", "Animation_Char/Camera/" + name + ".anim");
}

void ActionBase::LoadCameraAni(const std::string& cameraAniName) {
  // An empty name keeps the present clip, whereas a name that isn't found clears it.
  if (!cameraAniName.empty()) mCameraAni = CameraAni(cameraAniName);
}

void ActionBase::ShowSkillNames(const SkillRows& datas) {
  if (SkipShowNames) return;
  std::vector<std::string> names;
  int32_t voice = 0;
  for (const auto* row : datas) {
    // Skills without a cooldown are not announced, and their voices don't count either.
    if (!row || row->CoolTime <= 0) continue;
    names.push_back(TextOf(row->Name));
    // The first voice other than 0 wins: of 0, 7 and 9 it is 7.
    if (voice == 0) voice = row->VoiceID;
  }
  // This also protects names.front() below, as the PVP panel takes just the first name.
  if (names.empty()) return;
  if (voice > 0) VoiceMgr::Instance()->PlayPassiveSkill(m_owner->tableId, voice);
  const World* world = World::Instance();
  if (world && world->UIPlay) world->UIPlay->ShowSkillName(m_owner, names, eSkillNameType::Character);
  if (world && world->UIPVP) world->UIPVP->ShowSkillName(m_owner, names.front(), eSkillNameType::Character);
}
