// Life that comes or goes tick by tick.
#include "battle/buffs/battle_option_data.h"
#include "battle/buffs/effects/sExecute.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/option_attacks.h"
#include "screens/Director.h"

namespace {

using enum eEventType;

// Hits its unit in the sender's name. A tick that goes beyond its end hits no more.
struct DamageOverTime : sExecute {
  void Begin() override {
    hit_ = std::make_shared<sAniEvent>();
    hit_->hitDir = eHitDirection::None;
    hit_->hitEffectId = buffEvt->effId;
    hit_->atkAttr = static_cast<EAttackAttr>(toInt(buffEvt->value2));
    owner->AddAbnormalAttr(hit_->atkAttr);
    PlayEffect(buffEvt->effId2);
    keepsEffects = buffEvt->value3 > 0;
    end_ = buffEvt->duration + AddDuration;
    if (const Unit* sender = buffEvt->sender)
      power_ = option().atkConditionType == eBOAtkConditionType::SkillAttack ? sender->lastAttackPower
                                                                             : sender->attackPower;
  }
  bool Lasts() override { return IsAlive() && buffEvt->sender && !reached(checkDuration, end_); }
  void Step() override {
    // What gathers during a cut-scene counts as one tick after it.
    const double passed = Tick(Director::IsPlaying() ? std::numeric_limits<float>::max() : buffEvt->tick);
    if (passed == 0) return;
    checkDuration += passed;
    if (!reached(end_, static_cast<float>(checkDuration))) return;
    const auto attack = optionAttacks::directHit(buffEvt->sender, option(), hit_,
                                                 power_ * value * static_cast<float>(curStackCount));
    attack->listTargetCollider = {owner->MainCollider};
    attack->onlyDamageHit = true;
    EventMgr::Instance()->SendEvent(*attack);
  }
  void Undo() override {
    if (hit_) owner->RemoveAbnormalAttr(hit_->atkAttr);
  }

 private:
  AniEventPtr hit_;
  float power_ = 0;
  float end_ = 0;
};

// The last tick may come after its end.
template <void (Unit::*kHeal)(eToExecuteType, float)>
struct HealOverTime : sExecute {
  bool Lasts() override { return IsAlive() && !reached(checkDuration, buffEvt->duration + AddDuration); }
  void Step() override {
    const double passed = Tick(buffEvt->tick);
    if (passed == 0) return;
    checkDuration += passed;
    (owner.get()->*kHeal)(option().toExecuteType, Amount());
  }
  virtual float Amount() const { return value; }
};

// A share of its last blow; without a time of its own all at once.
struct BloodSucking : HealOverTime<&Unit::AddHp> {
  void Begin() override {
    value = owner->lastAttackPower * buffEvt->value;
    if (buffEvt->duration < 0) owner->AddHp(option().toExecuteType, value);
  }
  float Amount() const override { return value * static_cast<float>(curStackCount); }
};

// As long as there is enough life left.
struct HealWhileHealthy : sExecute {
  bool Lasts() override { return owner->maxHp > 0 && owner->curHp / owner->maxHp >= buffEvt->value2; }
  void Step() override {
    if (Tick(buffEvt->tick) > 0) owner->AddHpPerCost(option().toExecuteType, value);
  }
};

constexpr BuffKind kLifeBuffs[] = {
    {EVENT_DEBUFF_DOT_DMG, makeBuff<DamageOverTime>},
    {EVENT_BUFF_BLOODSUCKING, makeBuff<BloodSucking>},
    {EVENT_BUFF_DOT_HEAL, makeBuff<HealOverTime<&Unit::AddHpPercentage>>},
    {EVENT_BUFF_DOT_HEAL_ABS, makeBuff<HealOverTime<&Unit::AddHp>>},
    {EVENT_BUFF_DOT_HEAL_COST_HP, makeBuff<HealOverTime<&Unit::AddHpPerCost>>},
    {EVENT_BUFF_DOT_HEAL_COST_HP_CONDI, makeBuff<HealWhileHealthy>},
};

}  // namespace

std::span<const BuffKind> LifeBuffs() { return kLifeBuffs; }
