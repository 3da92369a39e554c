// What a unit sends to the enemies around it, again and again.
#include "battle/buffs/battle_option_data.h"
#include "battle/buffs/effects/sExecute.h"
#include "battle/events/EventMgr.h"
#include "battle/world/PortalEntry.h"
#include "engine/math/random.h"
#include "screens/Director.h"

namespace {

using enum eEventType;

// Each tick sends an event of its own, which its receivers keep. Its value2 is the radius, its value3 how
// many it reaches.
struct Aura : sExecute {
  // Its own duration doesn't end it: that number is handed to the receivers, as the time of what
  // they get.
  bool Lasts() override { return IsAlive(); }
  void Step() override {
    if (Tick(buffEvt->tick) == 0) return;
    // The tick is already used up here, so after a failed roll the next try comes a whole tick
    // later. With 25, rolls from 0 to 24 send; a negative number sends without a roll.
    if (option().randomStart >= 0 && random::below(0, 100) >= option().randomStart) return;
    const auto sent = std::make_shared<BuffEvent>();
    sBattleOptionData& to = *sent->battleOptionData;
    to.buffDebuffType = eBuffDebuffType::Debuff;
    to.effType = option().effType;
    to.preConditionType = option().preConditionType;
    to.conditionType = option().conditionType;
    to.atkConditionType = option().atkConditionType;
    sent->eventSubject = eEventSubject::ActiveEnemiesInRange;
    sent->sender = owner;
    sent->id = id;
    sent->value = buffEvt->value;
    sent->value2 = buffEvt->value2;
    sent->value3 = option().targetValue;
    sent->duration = buffEvt->duration;
    // The aura's own tick is the pause between two sendings, so the tick for the receivers comes
    // in value3.
    sent->tick = buffEvt->value3;
    sent->effId = buffEvt->effId;
    sent->effId2 = buffEvt->effId2;
    // Must come after the common values, since a kind of aura may replace them, as HoldAura does.
    // Each has to set the eventType.
    Fill(*sent);
    EventMgr::Instance()->SendEvent(*sent);
  }
  virtual void Fill(BuffEvent& sent) const = 0;
};

struct DamageAura : Aura {
  void Fill(BuffEvent& sent) const override {
    sent.eventType = EVENT_DEBUFF_DOT_DMG;
    sent.buffIconType = eBuffIconType::Debuff_Bleeding;
  }
};

struct AttackAura : Aura {
  void Fill(BuffEvent& sent) const override { sent.eventType = EVENT_ACTION_HIT_ATTACK; }
};

// Its value is how long it holds them.
struct HoldAura : Aura {
  // Goes past Aura to the usual rule: here the duration is the aura's own, since the receivers'
  // time comes from its value.
  bool Lasts() override { return sExecute::Lasts(); }
  void Fill(BuffEvent& sent) const override {
    sent.eventType = EVENT_DEBUFF_HOLD_POSITION;
    sent.buffIconType = eBuffIconType::Debuff_Nomove;
    // Takes back what Step filled in. With a duration of 10 and a value of 2, each hold is sent
    // with 2 seconds, not 10.
    sent.value = sent.tick = 0;
    sent.value3 = buffEvt->value3;
    sent.duration = buffEvt->value;
  }
};

// Slows of several auras don't add up: they share an id.
struct SlowAura : sExecute {
  bool Lasts() override { return IsAlive(); }
  void Step() override {
    // During these scenes the pause is made longer than can be reached, so nothing is sent, while
    // Tick is still called at each step.
    const bool waits = Director::IsPlaying() || PortalEntry::IsAcrossByAniPlaying;
    if (Tick(waits ? std::numeric_limits<float>::max() : buffEvt->tick) == 0) return;
    PlayEffect(buffEvt->effId);
    // Unlike in Aura, no id is set, which is what makes the slows of several auras share one.
    // Giving them the aura's id would let them add up.
    const auto sent = std::make_shared<BuffEvent>();
    sent->battleOptionData->buffDebuffType = eBuffDebuffType::Debuff;
    sent->battleOptionData->effType = toNumber(EffectManager::eType::Each_Monster_Normal_Hit);
    sent->eventSubject = eEventSubject::ActiveEnemiesInRange;
    sent->eventType = EVENT_DEBUFF_SPEED_DOWN;
    sent->buffIconType = eBuffIconType::Debuff_Speed;
    sent->sender = owner;
    // These come from the option's record, not from the event, and in another order: value2 is the
    // time of the slow, and value3 goes out as its value2.
    sent->value = option().value;
    sent->value2 = option().value3;
    sent->duration = option().value2;
    EventMgr::Instance()->SendEvent(*sent);
  }
};

constexpr BuffKind kAuraBuffs[] = {
    {EVENT_BUFF_DOT_DMG_TO_TARGET, makeBuff<DamageAura>},
    {EVENT_BUFF_ATTACK_TO_TARGET, makeBuff<AttackAura>},
    {EVENT_BUFF_HOLD_POSITION, makeBuff<HoldAura>},
    {EVENT_DEBUFF_SPEED_DOWN_TO_TARGET, makeBuff<SlowAura>},
};

}  // namespace

std::span<const BuffKind> AuraBuffs() { return kAuraBuffs; }
