// Super armour, and the drain of shields.
#include "battle/buffs/battle_option_data.h"
#include "battle/buffs/effects/sExecute.h"
#include "battle/events/EventMgr.h"

namespace {

using enum eEventType;

struct SuperArmorBuff : sExecute {
  void Begin() override {
    // The ticket is kept for Undo, which gives back the armour by it.
    ticket_ = owner->SetSuperArmor(static_cast<Unit::eSuperArmor>(toInt(value)));
    PlayEffect(owner, buffEvt->effId, /*isEndless=*/true);
  }
  // Under a heavier one it has changed nothing.
  void Undo() override {
    if (ticket_ != 0) owner->RestoreSuperArmor(ticket_);
  }

 private:
  // 0 means that there is nothing to give back, as before Begin.
  uint32_t ticket_ = 0;
};

// The unit has a single field for this, so the latest one wins. Undo empties it and then lets one
// that is left fill it again.
struct ConditionalSuperArmorBuff : sExecute {
  void Begin() override { Wear(*buffEvt); }
  void Undo() override {
    owner->ConditionalSuperArmor = {};
    if (const auto other = Remaining()) Wear(*other);
  }

 private:
  void Wear(const BuffEvent& evt) {
    const int32_t compared = toInt(evt.value2);
    owner->ConditionalSuperArmor = {static_cast<Unit::ESuperArmorConditionType>(toInt(evt.value)), compared,
                                    static_cast<Unit::eSuperArmor>(compared)};
  }
};

struct ShieldDrain : sExecute {
  bool CanRun() const override { return owner->curShield > 0; }
  // Ends with the shield or with its time, whichever comes first; End finds out which by looking
  // at the shield.
  bool Lasts() override { return IsAlive() && owner->curShield > 0 && IsInTime(BuffTime::Bounded); }
  void Step() override {
    // The value is meant for a whole tick and is spread over its physics steps: if a tick has 50
    // steps, a value of 100 with 2 stacks takes 4 at each. The lower bound of 1 keeps a tick of
    // zero or below one step from dividing by less than 1.
    const float steps = std::max(1.0f, buffEvt->tick / time::kPhysicsStep);
    owner->SubShield(value * static_cast<float>(curStackCount) / steps);
  }
  // The broken shield sets off what follows.
  void End() override {
    const std::shared_ptr<sBattleOptionData> next = option().dataOnEndCall;
    // When time ran out with some shield left, nothing follows.
    if (owner->curShield > 0 || !next || !next->evt) return;
    const auto type = static_cast<EffectManager::eType>(option().effType);
    if (option().effId1 > 0 && buffEvt->sender)
      EffectManager::Instance()->Play(owner, buffEvt->sender, option().effId1, type, option().effId2, type);
    // The event is used again at every firing, so its value is worked out afresh from the record:
    // 50 with 3 stacks gives 150. Multiplying what is in the event would pile up from one firing
    // to the next.
    next->evt->value = next->value * static_cast<float>(curStackCount);
    EventMgr::Instance()->SendEvent(*next->evt);
  }
};

constexpr auto kNoStat = UnitBuffStats::eBuffStatType::None;
constexpr auto kNoChange = UnitBuffStats::eIncreaseType::None;
constexpr BuffKind kArmourBuffs[] = {
    {EVENT_BUFF_SUPER_ARMOR, makeBuff<SuperArmorBuff>, kNoStat, kNoChange, BuffTime::WithSkill},
    {EVENT_BUFF_CONDITIONAL_SUPER_ARMOR, makeBuff<ConditionalSuperArmorBuff>},
    {EVENT_DEBUFF_DOT_SHIELD_DMG, makeBuff<ShieldDrain>},
};

}  // namespace

std::span<const BuffKind> ArmourBuffs() { return kArmourBuffs; }
