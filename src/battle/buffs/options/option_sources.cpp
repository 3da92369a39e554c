/*
 * Turns what a unit carries or meets into battle option entries. The constructors gather set ids
 * from rows, cards or weapons and pass them to AddBattleOptionSet of the base class with the level
 * that applies. Later calls work on the entries that this has left in ListBattleOptionData.
 * Sources with a card or weapon also keep it in data, from which HasActiveSkill answers.
 */
#include "battle/buffs/options/option_sources.h"

#include "battle/actions/ActionSystem.h"
#include "battle/events/battle_events.h"
#include "battle/unit/Unit.h"
#include "core/util/texts.h"
#include "state/GameInfo.h"

namespace {

const GameClientTable& rows() { return *account().GameClientTable; }

// Skills and weapons have all of their sets or none.
void addAll(BattleOption& source, std::initializer_list<int32_t> sets, int32_t level, int32_t actionTableId) {
  // Looks up every set before the first one is added, so a missing second row cannot leave half a
  // skill behind. An id of 0 or below passes this check: {101, 0} needs a row for 101 alone.
  for (const int32_t set : sets)
    if (set > 0 && !rows().FindBattleOptionSet(set)) return;
  for (const int32_t set : sets) source.AddBattleOptionSet(set, level, actionTableId);
}

}  // namespace

BOCharacter::BOCharacter(const std::vector<int32_t>& battleOptionSetIds, Unit* owner)
    : BattleOption(owner, eToExecuteType::Unit) {
  for (const int32_t set : battleOptionSetIds) AddBattleOptionSet(set, 1);
}

// --- Skills

BOCharSkill::BOCharSkill(const sheets::CharacterSkillPassive::Param& skill, Unit* owner)
    : BattleOption(owner, eToExecuteType::Unit) {
  addAll(*this, {skill.CharAddBOSetID1, skill.CharAddBOSetID2}, 1, skill.ID);
}

void BOCharSkill::AddBattleOption(int32_t battleOptionSetId, int32_t charSkillTableId) {
  if (!GetBattleOptionInfo(battleOptionSetId)) AddBattleOptionSet(battleOptionSetId, 1, charSkillTableId);
}

void BOCharSkill::AddBattleOptionData(const Entry& data) {
  if (std::ranges::find(ListBattleOptionData, data) == ListBattleOptionData.end())
    ListBattleOptionData.push_back(data);
}

// --- Enemies and things

BOEnemy::BOEnemy(int32_t battleOptionSetId, Unit* owner) : BattleOption(owner, eToExecuteType::Unit) {
  AddBattleOptionSet(battleOptionSetId, 1);
}

BOItem::BOItem(int32_t battleOptionSetId, Unit* owner) : BattleOption(owner, eToExecuteType::Item) {
  AddBattleOptionSet(battleOptionSetId, 1);
}

void BOItem::ChangeSender(Unit* sender) {
  // Only buff events get the new sender; an entry with another kind of event keeps its own.
  for (const Entry& entry : ListBattleOptionData)
    if (dynamic_cast<BuffEvent*>(entry->evt)) entry->evt->sender = sender;
}

void BOItem::AddBattleOptionValue1(float add) {
  for (const Entry& entry : ListBattleOptionData) {
    // With a value of 100 and add 0.1, the first call gives 110 and the second 121. A buff event
    // holds a value of its own, so it has to be written as well.
    entry->value += entry->value * add;
    if (dynamic_cast<BuffEvent*>(entry->evt)) entry->evt->value = entry->value;
  }
}

float BOItem::GetValueFromTable(int32_t listIndex) const {
  if (listIndex < 0 || listIndex >= std::ssize(ListBattleOptionData)) return 0;
  const Entry& entry = ListBattleOptionData[static_cast<size_t>(listIndex)];
  const auto* set = rows().FindBattleOptionSet(entry->battleOptionSetId);
  // Read from the row and not from the entry, so what AddBattleOptionValue1 has added does not
  // show here.
  return set ? static_cast<float>(set->BOFuncValue) : 0;
}

// --- Cards

BOSupporter::BOSupporter(const CharData& charData, Unit* owner)
    : BattleOption(owner, eToExecuteType::Supporter) {
  // By reference, because the main card is told by its address in the list. With {0, 7}, card 7 is
  // added as an ordinary one.
  for (const int64_t& uid : charData.EquipCard) {
    if (uid <= 0) continue;
    const Shared<CardData> card = account().GetCardData(uid);
    if (!card) return;
    AddCard(card, &uid == &charData.EquipCard.front());
  }
}

BOSupporter::BOSupporter(const SharedList<CardData>& cards, Unit* owner)
    : BattleOption(owner, eToExecuteType::Supporter) {
  for (const Shared<CardData>& card : cards) {
    // A gap ends the list here: of {a, null, b} only a is added.
    if (!card) return;
    AddCard(card, &card == &cards.front());
  }
}

void BOSupporter::AddCard(const Shared<CardData>& card, bool isMain) {
  if (isMain) data = card;
  const GameTable::Card::Param* row = card->TableData;
  if (!row) return;
  for (const int32_t set : {row->SptAddBOSetID1, row->SptAddBOSetID2}) AddBattleOptionSet(set, card->SkillLv);
  if (!isMain) return;
  // Wake counts from 0 and levels from 1, so a main card with Wake 0 uses level 1.
  for (const int32_t set : {row->SptMainBOSetID1, row->SptMainBOSetID2})
    AddBattleOptionSet(set, card->Wake + 1);
}

bool BOSupporter::HasActiveSkill() const {
  return data && data->TableData && data->TableData->SptBOWorkType == 1;
}

// --- Weapons

BOWeapon::BOWeapon(int64_t uId, Unit* owner) : BOWeapon(account().GetWeaponData(uId), owner) {}

BOWeapon::BOWeapon(const Shared<WeaponData>& weapon, Unit* owner)
    : BattleOption(owner, eToExecuteType::Weapon), data(weapon) {
  if (!data || !data->TableData) return;
  addAll(*this, {data->TableData->WpnAddBOSetID1, data->TableData->WpnAddBOSetID2}, data->SkillLv, -1);
}

bool BOWeapon::HasActiveSkill() const {
  if (!data || !data->TableData) return false;
  const GameTable::Weapon::Param& row = *data->TableData;
  // Type 1 has an active skill in any case; type 2 only while its owner knows the action that the
  // row names.
  if (row.WpnBOWorkType != 2) return row.WpnBOWorkType == 1;
  const auto command = enumValue<eActionCommand>(row.WpnBOWorkTypeValue);
  return command && mOwner && mOwner->actionSystem && mOwner->actionSystem->HasAction(*command);
}
