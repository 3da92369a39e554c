/*
 * Turns option sets into events and sends them when their moment comes. Adding a set reads its
 * rows from the game table, gives the owner the action it names and stores an entry that holds a
 * prepared event and perhaps one follow-up. Execute picks the entries of a timing, rolls their
 * chance and hands them, at once or after a delay, to DoSendEvent, which minds cool times and
 * single use before it sends. Entries are shared and sending can change the list, so the loops
 * that send work on copies.
 */
#include "battle/buffs/options/BattleOption.h"

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/options/option_functions.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "core/FSaveData.h"
#include "core/util/texts.h"
#include "engine/math/random.h"
#include "state/GameInfo.h"

using enum eBOTimingType;

// --- What it has

// The words of its row, the numbers of its set, and an event of both.
BattleOption::Entry BattleOption::CreateBattleOptionData(const OptionSet& set, int32_t level,
                                                         int32_t actionTableId) {
  const auto* option = account().GameClientTable->FindBattleOption(set.BattleOptionID);
  // Without its row a set gives no entry: a main set is then refused, a follow-up is just left
  // out.
  if (!option) return nullptr;
  const auto entry = std::make_shared<sBattleOptionData>();
  // The field's own type decides which enum the text is looked up in, so each column must go to
  // the field of its kind.
  const auto read = []<class E>(E& word, std::string_view text) { word = Utility::GetEnumByString<E>(text); };
  read(entry->timingType, option->CheckTimingType);
  read(entry->preConditionType, option->BOPreCondType);
  read(entry->conditionType, option->BOCondType);
  read(entry->atkConditionType, option->BOAtkCondType);
  read(entry->buffDebuffType, option->BOBuffType);
  read(entry->funcType, option->BOFuncType);
  read(entry->addCallTiming, option->BOAddCallTiming);
  entry->targetValue = option->BOTarValue;
  entry->buffIconFlash = option->BuffIconFlash != 0;
  entry->repeat = option->Repeat != 0;
  entry->repeatDelay = option->RepeatDelay;

  entry->toExecuteType = mToExecuteType;
  entry->battleOptionSetId = set.ID;
  entry->actionTableId = actionTableId;
  entry->duration = set.BOBuffDurTime;
  entry->tick = set.BOBuffTurnTime;
  entry->maxStack = set.BOBuffStackValue;
  entry->referenceBattleOptionSetId = set.BOReferenceSetID;
  entry->projectileName = set.BOProjectile;
  entry->startDelay = set.BOStartDelay;
  entry->randomStart = set.BORandomStart;
  entry->useOnce = set.UseOnce != 0;
  entry->CoolTime = set.BOCoolTime;
  entry->effType = set.BOEffectType;
  entry->noDelayStartEffId = set.BONoDelayStartEffId;
  entry->startEffId = set.BOStartEffectId;
  entry->endEffId = set.BOEndEffectId;
  entry->effId1 = set.BOEffectIndex;
  entry->effId2 = set.BOEffectIndex2;

  // Comes last because the event is made from the filled entry. mActionCommand must already be
  // that of this set, which is why AttachAction runs before.
  World::Instance()->AddBO(PrepareOptionEvent(entry, {set, *option, level, mOwner, mActionCommand}));
  return entry;
}

bool BattleOption::AddBattleOptionSet(int32_t battleOptionSetId, int32_t level, int32_t actionTableId) {
  const auto table = account().GameClientTable;
  // The world is needed as well, because each new event is registered there.
  const OptionSet* set = table && World::Instance() ? table->FindBattleOptionSet(battleOptionSetId) : nullptr;
  if (!set) return false;
  AttachAction(*set);
  const Entry entry = CreateBattleOptionData(*set, level, actionTableId);
  if (!entry) return false;
  // The row is there, or no entry would have been made above.
  const int32_t next = table->FindBattleOption(set->BattleOptionID)->BOAddBOSetID;
  // Only one follow-up is read. If set A names B and B names C, the entry of A gets B, and C is
  // left out; sets that name each other thus can't loop.
  if (const OptionSet* followUp = next > 0 ? table->FindBattleOptionSet(next) : nullptr) {
    AttachAction(*followUp);
    entry->dataOnEndCall = CreateBattleOptionData(*followUp, level, actionTableId);
  }
  ListBattleOptionData.push_back(entry);
  return true;
}

// Supporters act beside the character, and so do the actions that a set wants to be independent.
void BattleOption::AttachAction(const OptionSet& set) {
  if (set.BOAction.empty() || !mOwner) return;
  mActionCommand = Utility::GetEnumByString<eActionCommand>(set.BOAction);
  if (mActionCommand == eActionCommand::None)
    log::warnOnce("A battle option has an action that is no command: \"{0}\"", set.BOAction);

  const bool isSupporter = mToExecuteType == eToExecuteType::Supporter;
  // A supporter's action goes to the second system even if its set asks for an independent one.
  const bool isIndependent = !isSupporter && set.BOIndependentActionSystem >= 1;
  ActionSystem* system = isSupporter     ? mOwner->actionSystem2
                         : isIndependent ? mOwner->ActionSystem3
                                         : mOwner->actionSystem;
  // The class is found by name: an action called Appear needs a class ActionAppear. It must derive
  // from ActionBase, which the cast below relies on.
  const ClassInfo* type = ClassInfo::find("Action" + set.BOAction);
  // Nothing is added when the system or the class is lacking, but mActionCommand is already set
  // and still goes into the event.
  if (!system || !type || !type->isA(ActionBase::staticClass())) return;
  auto* action = static_cast<ActionBase*>(mOwner->object()->add(*type));
  action->IndependentActionSystem = isIndependent;
  system->AddAction(action, 0, {}, isSupporter ? &set : nullptr);
}

void BattleOption::DeleteBattleOptionSet(int32_t battleOptionSetId) {
  // Removes the first entry with this id, so a set that was added twice remains once. An unknown
  // id gives null, which matches no entry.
  std::erase(ListBattleOptionData, GetBattleOptionInfo(battleOptionSetId));
}

void BattleOption::LoadAfterEnemyMgrInit() {
  for (const Entry& entry : ListBattleOptionData) {
    LoadOptionShots(*entry);
    // Follow-ups aren't in the list themselves and are reached only through their entry.
    if (entry->dataOnEndCall) LoadOptionShots(*entry->dataOnEndCall);
  }
}

bool BattleOption::HasBattleOption(eBOTimingType timingType, eBOFuncType funcType) const {
  return std::ranges::any_of(ListBattleOptionData, [&](const Entry& entry) {
    // The timing asked for is that of the main entry, as a follow-up is sent along with it; the
    // function may belong to either.
    const Entry& next = entry->dataOnEndCall;
    return entry->timingType == timingType &&
           (entry->funcType == funcType || (next && next->funcType == funcType));
  });
}

template <class Key>
static BattleOption::Entry firstOf(const std::vector<BattleOption::Entry>& entries,
                                   Key sBattleOptionData::*key, Key wanted) {
  // With several matches the one added first is returned. The caller shares the entry, so it stays
  // valid after it has left the list.
  for (const BattleOption::Entry& entry : entries)
    if ((*entry).*key == wanted) return entry;
  return nullptr;
}
BattleOption::Entry BattleOption::GetBattleOptionInfo(int32_t battleOptionSetId) const {
  return firstOf(ListBattleOptionData, &sBattleOptionData::battleOptionSetId, battleOptionSetId);
}
BattleOption::Entry BattleOption::GetBattleOptionInfo(eBOTimingType timingType) const {
  return firstOf(ListBattleOptionData, &sBattleOptionData::timingType, timingType);
}
BattleOption::Entry BattleOption::GetBattleOptionInfo(eBOConditionType conditionType) const {
  return firstOf(ListBattleOptionData, &sBattleOptionData::conditionType, conditionType);
}

// --- Firing

static bool isAboutSkills(eBOTimingType timing) {
  return timing == OnSkillAttack || timing == StartSkill || timing == DuringSkill;
}

// Whether that skill is the one that the owner uses, or the one whose projectile hit. Below -1 are
// supporters'.
bool BattleOption::ConcernsSkill(int32_t actionTableId, bool isProjectile) const {
  if (!mOwner) return false;
  const auto has = [&](const ActionSystem* system, const ClassInfo& kind) {
    const auto* action = system ? system->GetActionOrNullByTableId<ActionBase>(actionTableId) : nullptr;
    return action && action->TableId == actionTableId && action->classInfo().isA(kind);
  };
  // A supporter's action is looked for in its own system and the answer is final; only without
  // such a system does the search go on below.
  if (isProjectile && actionTableId <= -2 && mOwner->actionSystem2)
    return has(mOwner->actionSystem2, ActionBase::staticClass());

  const ActionBase* current = mOwner->actionSystem ? mOwner->actionSystem->peek() : nullptr;
  const bool usesSkill =
      current && current->isPlaying && current->classInfo().isA(ActionSelectSkillBase::staticClass());
  // An id of -1 stands for whatever skill is in use. While skill 7 plays, 7 and -1 pass, and 5
  // doesn't.
  if (usesSkill && (current->TableId == actionTableId || actionTableId == -1)) return true;
  // A projectile may hit when its skill is long over, so here it's enough that the owner has that
  // skill.
  return isProjectile && has(mOwner->actionSystem, ActionSelectSkillBase::staticClass());
}

void BattleOption::Execute(eBOTimingType timingType, int32_t actionTableId, bool isProjectile,
                           bool skipRepeatBattleOption) {
  // Entries fired by a timing that isn't about skills carry -1.
  int32_t checkedId = -1;
  if (isAboutSkills(timingType)) {
    if (!ConcernsSkill(actionTableId, isProjectile)) return;
    checkedId = actionTableId;
  }
  // A copy, because sending may add options or strike off those that are used once.
  std::vector<Entry> fired = ListBattleOptionData;
  std::erase_if(fired, [&](const Entry& entry) {
    return entry->timingType != timingType || (skipRepeatBattleOption && entry->repeat);
  });

  const Ref<BattleOption> self = this;
  for (const Entry& entry : fired) {
    // An event sent in an earlier round may have destroyed this option, so this comes before any
    // member is touched.
    if (!self) return;
    const bool isCertain = timingType == GameStart || timingType == MissionStart || entry->randomStart < 0;
    // With a randomStart of 30 a roll of 29 passes and one of 30 doesn't; 0 never passes. A
    // negative one needs no roll, nor do the two start timings.
    if (!isCertain && random::below(0, 100) >= entry->randomStart) continue;
    // A monster under this hold sends no debuffs, but its other options still fire.
    if (mOwner && mOwner->charType == eCharacterType::Monster && mOwner->HoldSupporterSkillCoolTime &&
        entry->buffDebuffType == eBuffDebuffType::Debuff)
      continue;
    // The owner runs the delay, so without an owner the event is sent at once.
    if (mOwner && entry->startDelay > 0) {
      mOwner->start(SendEvent(this, timingType, entry, checkedId, isProjectile));
    } else {
      // These fields lie in the shared entry and each firing overwrites them, so they are set
      // right before the sending.
      entry->CheckActionTableId = checkedId;
      entry->IsProjectile = isProjectile;
      DoSendEvent(timingType, entry);
    }
  }
}

// Whoever is gone can't show anything: the player does.
static void playEffect(const sBattleOptionData& entry, int32_t effectId) {
  if (effectId <= 0) return;
  const World* world = World::Instance();
  BattleUnit* unit = entry.evt->sender.get();
  if (!unit && world) unit = world->Player.get();
  if (unit)
    EffectManager::Instance()->Play(unit, effectId, static_cast<EffectManager::eType>(entry.effType), 0,
                                    false, false);
}

Routine BattleOption::SendEvent(Ref<BattleOption> source, eBOTimingType timingType, Entry entry,
                                int32_t actionTableId, bool isProjectile) {
  // Shown when the delay begins; startEffId follows only when DoSendEvent lets the event through.
  playEffect(*entry, entry->noDelayStartEffId);
  co_await seconds(entry->startDelay);
  // The option may have been destroyed during the wait, and then nothing is sent.
  if (!source) co_return;
  entry->CheckActionTableId = actionTableId;  // it may have been fired otherwise meanwhile
  entry->IsProjectile = isProjectile;
  source->DoSendEvent(timingType, entry);
}

static Routine sendLater(BattleOption::Entry entry) {
  // Without the margin, sums that fall slightly short would cost one step more. A delay of 0.04
  // takes two steps of 0.02.
  for (double passed = 0; passed < entry->startDelay - time::kRounding; passed += time::kPhysicsStep)
    co_await nextPhysicsStep();
  EventMgr::Instance()->SendEvent(*entry->evt);
}

static void sendFollowUp(const sBattleOptionData& entry, bool withCombo) {
  const BattleOption::Entry& next = entry.dataOnEndCall;
  // Follow-ups with the timing OnSend are left to the running effect, which sends them itself.
  if (!next || entry.addCallTiming != eBOAddCallTiming::OnStart) return;
  // Takes over the value that DoSendEvent has just worked out from the combo, so this must run
  // after it.
  if (withCombo && next->conditionType == eBOConditionType::ComboCountAsValue)
    next->evt->value = entry.evt->value;
  if (next->startDelay <= 0) return EventMgr::Instance()->SendEvent(*next->evt);
  // The world runs the wait, so it doesn't depend on this option or its owner, and the routine's
  // own share keeps the entry alive.
  if (World* world = World::Instance()) world->start(sendLater(next));
}

void BattleOption::DoSendEvent(eBOTimingType timingType, Entry entry) {
  const auto isListed = [&] {
    return std::ranges::find(ListBattleOptionData, entry) != ListBattleOptionData.end();
  };
  // An entry that is used once may be waiting in two delayed firings. The first takes it off the
  // list, and the second finds it missing and stops.
  if (entry->isSending || (entry->useOnce && !isListed())) return;
  if (const World* world = World::Instance(); world && entry->CoolTime > -1) {
    // With a cool time of 5 and a last sending at 10, a try at 14 is refused and one at 15 goes
    // through. The first try always passes, as sentAt is still empty. At -1 or less neither the
    // check nor the stamp takes place.
    if (entry->sentAt && world->BattleTime - *entry->sentAt < entry->CoolTime - time::kRounding) return;
    entry->sentAt = world->BattleTime;
  }

  playEffect(*entry, entry->startEffId);
  const bool isUse = timingType == Use;
  if (isUse && entry->conditionType == eBOConditionType::ComboCountAsValue) {
    const float combo = mOwner ? static_cast<float>(mOwner->comboCount) : 0;
    // targetValue caps the combo: with a cap of 50, a combo of 80 and a value of 0.1 the event
    // gets 5. It is reckoned from the entry's value and not the event's, so repeated use doesn't
    // multiply the last result.
    entry->evt->value = std::min(entry->targetValue, combo) * entry->value;
    if (entry->evt->sender) entry->evt->sender->ClearCombo();
  }

  // What it causes may fire it again: two who reflect each other's hits would never end.
  const Ref<BattleOption> self = this;
  // The flag covers the follow-up too. It lies in the entry, which the parameter keeps alive, so
  // it can be lowered even if this option is gone by then.
  entry->isSending = true;
  EventMgr::Instance()->SendEvent(*entry->evt);
  sendFollowUp(*entry, isUse);
  entry->isSending = false;
  if (!entry->useOnce) return;
  // The use is recorded even if the sending destroyed this option; only the list needs it to be
  // still there.
  FSaveData::Instance()->AddUsedBOSetId(entry->battleOptionSetId);
  if (self) std::erase(ListBattleOptionData, entry);
}

// --- Retuning

template <class Key, class Change>
static void retune(const std::vector<BattleOption::Entry>& entries, Key sBattleOptionData::*key, Key wanted,
                   int32_t actionTableId, Change change) {
  // Works on a copy, since a change may call out and alter the list. Both the key and the action's
  // id must match, and follow-ups aren't touched. The event is null for the change when it is no
  // BuffEvent, and then only the entry is changed.
  for (const BattleOption::Entry& entry : std::vector(entries))
    if ((*entry).*key == wanted && entry->actionTableId == actionTableId)
      change(*entry, dynamic_cast<BuffEvent*>(entry->evt));
}

static auto setDuration(float duration) {
  return [duration](sBattleOptionData& entry, BuffEvent* buff) {
    // The original is replaced as well, so that a later increase by ratio starts from this
    // duration.
    entry.duration = entry.originalDuration = duration;
    if (buff) buff->duration = duration;
  };
}

void BattleOption::ChangeBattleOptionValue1(int32_t battleOptionSetId, int32_t actionTableId, float value1) {
  retune(ListBattleOptionData, &sBattleOptionData::battleOptionSetId, battleOptionSetId, actionTableId,
         [&](sBattleOptionData& entry, BuffEvent* buff) {
           entry.value = value1;
           // The event is what gets sent, while the entry's value feeds the combo reckoning, so
           // both must change together.
           if (buff) buff->value = value1;
         });
}
void BattleOption::ChangeBattleOptionDuration(int32_t battleOptionSetId, int32_t actionTableId,
                                              float duration) {
  retune(ListBattleOptionData, &sBattleOptionData::battleOptionSetId, battleOptionSetId, actionTableId,
         setDuration(duration));
}
void BattleOption::ChangeBattleOptionDuration(eBOTimingType timingType, int32_t actionTableId,
                                              float duration) {
  retune(ListBattleOptionData, &sBattleOptionData::timingType, timingType, actionTableId,
         setDuration(duration));
}
void BattleOption::IncreaseBattleOptionDuration(eBOTimingType timingType, int32_t actionTableId,
                                                float addRatio) {
  retune(ListBattleOptionData, &sBattleOptionData::timingType, timingType, actionTableId,
         [&](sBattleOptionData& entry, BuffEvent* buff) {
           // Always starts from the original, so increases don't pile up: 10 seconds with a ratio
           // of 0.5 become 15, and a second call with 0.5 gives 15 again.
           entry.duration = entry.originalDuration * (1 + addRatio);
           if (buff) buff->duration = entry.duration;
         });
}
void BattleOption::EndBattleOption(eBOTimingType timingType, int32_t actionTableId) {
  retune(ListBattleOptionData, &sBattleOptionData::timingType, timingType, actionTableId,
         [&](const sBattleOptionData& entry, BuffEvent*) {
           // Only the owner is told. The entry stays in the list and can fire again.
           if (mOwner) mOwner->EndBattleOption(entry.battleOptionSetId);
         });
}
