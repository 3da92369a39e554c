/*
 * Holds the weapon skills that cast once from a single clip. Begin plays the clip and turns to an
 * enemy; the base's clock then calls Cast, which runs the kind's Work and after it the follow-up.
 * Most kinds fill in a buff event from the option's numbers and send it.
 */
#include "battle/actions/skills/weapon_casts.h"

#include "battle/events/EventMgr.h"
#include "battle/unit/AniEvent.h"

REGISTER_CLASS(ActionWeaponCast)

using Effects = EffectManager::eType;

void ActionWeaponCast::Begin() {
  aniLength = m_owner->PlayAni(mCurAni);
  // Asks for the clip that is playing now, so it has to come after PlayAni.
  m_aniCutFrameLength = m_owner->aniEvent->GetCurCutFrameLength();
  AimAtTarget();
}

// Final, so that no kind can drop the follow-up; a kind puts its own part into Work.
void ActionWeaponCast::Cast() {
  Work();
  CallFollowUp(option(), eBOAddCallTiming::OnSend);
}

namespace {

// Nothing but the follow-up.
class ActionWpnCasting : public ActionWeaponCast {
  CLASS(ActionWpnCasting, ActionWeaponCast)
  void Begin() override {
    ScaleAttacks();
    Super::Begin();
  }
};
REGISTER_CLASS(ActionWpnCasting)

// Strikes all who are near.
class ActionWpnCorvey17 : public ActionWeaponCast {
  CLASS(ActionWpnCorvey17, ActionWeaponCast)
  void Work() override {
    BuffEvent& hit = NewBuff(eEventSubject::ActiveEnemiesInRange, eEventType::EVENT_ACTION_HIT_ATTACK,
                             eBuffDebuffType::Debuff, Effects::Common);
    hit.value = option().value;
    // The option stores hundreds of metres: 0.05 gives a range of 5.
    hit.value2 = option().value2 * 100;  // metres
    hit.value3 = option().value3;        // how many; 0 for all
    PlayOptionEffect();
    EventMgr::Instance()->SendEvent(hit);
  }
};
REGISTER_CLASS(ActionWpnCorvey17)

// Freezes all enemies, a moment later.
class ActionWpnFreeze : public ActionWeaponCast {
  CLASS(ActionWpnFreeze, ActionWeaponCast)
  void Work() override {
    PlayOptionEffect();
    callLater(&Self::Freeze, 0.2f);  // also when it ends before
  }
  // Reads the option at the time of the call, not of the cast. The base holds on to it after the
  // action has ended, so the duration is still there.
  void Freeze() {
    BuffEvent& ice = NewBuff(eEventSubject::ActiveEnemies, eEventType::EVENT_DEBUFF_FREEZE,
                             eBuffDebuffType::Debuff, Effects::Common, eBuffIconType::Debuff_Freeze);
    ice.duration = option().duration;
    EventMgr::Instance()->SendEvent(ice);
  }
};
REGISTER_CLASS(ActionWpnFreeze)

// Makes the character hard to stop. Nobody harms it while it casts.
class ActionWpnOndrel17 : public ActionWeaponCast {
  CLASS(ActionWpnOndrel17, ActionWeaponCast)
  ActionWpnOndrel17() { superArmor = Unit::eSuperArmor::None; }
  void Begin() override {
    ScaleAttacks();
    Super::Begin();
    m_owner->TemporaryInvincible = true;
  }
  void Work() override {
    // The event is filled in completely before it is sent; its id is the option's set, its
    // strength and duration are the option's own.
    BuffEvent& armour = NewBuff(eEventSubject::Self, eEventType::EVENT_BUFF_SUPER_ARMOR,
                                eBuffDebuffType::Buff, Effects::None, eBuffIconType::Buff_Superarmor);
    armour.id = option().battleOptionSetId;
    armour.value = option().value;
    armour.value2 = option().value2;
    armour.value3 = option().value3;
    armour.duration = option().duration;
    EventMgr::Instance()->SendEvent(armour);
  }
  void OnEnd() override {
    Super::OnEnd();
    m_owner->TemporaryInvincible = false;
  }
  // A cast that is broken off has to give up the invincibility as well, or the character would
  // keep it.
  void OnCancel() override {
    Super::OnCancel();
    m_owner->TemporaryInvincible = false;
  }
};
REGISTER_CLASS(ActionWpnOndrel17)

}  // namespace
