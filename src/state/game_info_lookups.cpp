/*
 * Answers questions about the store's records: which one has an id, who carries a thing, whether
 * something is owned, and which room or tutorial step is current. Most lookups by id go through
 * one shared KeyIndex for each record type and key, while questions about who carries what walk
 * the lists. A lookup that finds no record gives a null pointer, so callers have to check before
 * use. The room functions at the end work on a separate copy of a room, which leaves the stored
 * rooms as they are.
 */
#include "state/GameInfo.h"

#include "engine/time/clock.h"
#include "state/KeyIndex.h"
#include "state/times.h"

namespace {

// There is one store, so there is one index for each of its lists and the ids to find in it.
template <class Record, auto Key>
KeyIndex<Record, Key> indexOf;

// The index is chosen by record type and key, not by the list passed in. Pass only the store's own
// list of that type: a second list with the same type and key would share the first one's index.
template <auto Key, class Record, class Id>
Shared<Record> find(const SharedList<Record>& list, Id id) {
  return indexOf<Record, Key>.find(list, id);
}

// Walks the list in order and dereferences each record on the way, so the list must hold no null
// entries.
template <class Record, class Condition>
Shared<Record> firstThat(const SharedList<Record>& list, Condition&& holds) {
  const auto found =
      std::find_if(list.begin(), list.end(), [&](const Shared<Record>& record) { return holds(*record); });
  return found == list.end() ? nullptr : *found;
}

bool holds(const std::vector<int32_t>& ids, int32_t id) {
  // Ids below 1 are never held, even if the list contains them: for the ids 0 and 5, asking for 0
  // gives false and asking for 5 gives true.
  return id > 0 && std::find(ids.begin(), ids.end(), id) != ids.end();
}

// A facility without its table row has no effect of any type.
bool hasEffect(const FacilityData& facility, std::string_view effectType) {
  return facility.TableData && facility.TableData->EffectType == effectType;
}

}  // namespace

// --- By unique id

Shared<CharData> GameInfo::GetCharData(int64_t uid) const { return find<&CharData::CUID>(CharList, uid); }
Shared<WeaponData> GameInfo::GetWeaponData(int64_t uid) const {
  return find<&WeaponData::WeaponUID>(WeaponList, uid);
}
Shared<GemData> GameInfo::GetGemData(int64_t uid) const { return find<&GemData::GemUID>(GemList, uid); }
Shared<CardData> GameInfo::GetCardData(int64_t uid) const { return find<&CardData::CardUID>(CardList, uid); }
// The argument's type picks the overload: int64_t asks for a unique id, int32_t for a table id. An
// unsigned argument would be ambiguous, so callers cast to the one they mean.
Shared<ItemData> GameInfo::GetItemData(int64_t uid) const { return find<&ItemData::ItemUID>(ItemList, uid); }
Shared<BadgeData> GameInfo::GetBadgeData(int64_t uid) const {
  return find<&BadgeData::BadgeUID>(BadgeList, uid);
}
Shared<MailData> GameInfo::GetMailData(uint64_t uid) const { return find<&MailData::MailUID>(MailList, uid); }

// --- By table id or place

Shared<CharData> GameInfo::GetCharDataByTableID(int32_t tableid) const {
  // Unlike GetCharData, this treats a character without a table row as not there.
  const auto character = find<&CharData::TableID>(CharList, tableid);
  return character && character->TableData ? character : nullptr;
}
// Gives a single record even when several cards share the table id.
Shared<CardData> GameInfo::GetCardDataByTableId(int32_t tid) const {
  return find<&CardData::TableID>(CardList, tid);
}
Shared<ItemData> GameInfo::GetItemData(int32_t tableid) const {
  return find<&ItemData::TableID>(ItemList, tableid);
}
// One table id can have several stacks, so all of them are added up. The sum is kept in 64 bits
// and capped at the end: stacks of 2,000,000,000 and 500,000,000 give 2,147,483,647 instead of
// overflowing.
int32_t GameInfo::GetItemIDCount(int32_t tableid) const {
  int64_t count = 0;
  for (const Shared<ItemData>& item : ItemList)
    if (item->TableID == tableid) count += item->Count;
  return static_cast<int32_t>(std::min<int64_t>(count, INT32_MAX));
}
Shared<StoreData> GameInfo::GetStoreData(int32_t tableid) const {
  return find<&StoreData::TableID>(StoreList, tableid);
}
// The key is the achievement's group, not a table id.
Shared<AchieveData> GameInfo::GetAchieveData(int32_t groupid) const {
  return find<&AchieveData::GroupID>(AchieveList, groupid);
}
Shared<FacilityData> GameInfo::GetFacilityData(int32_t tableid) const {
  return find<&FacilityData::TableID>(FacilityList, tableid);
}
Shared<RoomThemeSlotData> GameInfo::GetRoomThemeSlotData(int32_t slotnum) const {
  return firstOf(RoomThemeSlotList, &RoomThemeSlotData::SlotNum, slotnum);
}
Shared<StageClearData> GameInfo::GetStageClearData(int32_t tableid) const {
  return find<&StageClearData::TableID>(StageClearList, tableid);
}
Shared<CardBookData> GameInfo::GetCardBookData(int32_t tableid) const {
  return find<&CardBookData::TableID>(CardBookList, tableid);
}
Shared<WeaponBookData> GameInfo::GetWeaponBookData(int32_t tableid) const {
  return find<&WeaponBookData::TableID>(WeaponBookList, tableid);
}
Shared<MonsterBookData> GameInfo::GetMonsterBookData(int32_t tableId) const {
  return find<&MonsterBookData::TableID>(MonsterBookList, tableId);
}
Shared<EventSetData> GameInfo::GetEventSetData(int32_t tableid) const {
  return find<&EventSetData::TableID>(EventSetDataList, tableid);
}
// Records of one event can differ in their reward step, and an index knows just one key, so this
// walks the list and compares both.
Shared<EventSetData> GameInfo::GetEventSetData(int32_t tableid, int32_t step) const {
  for (const Shared<EventSetData>& event : EventSetDataList)
    if (event->TableID == tableid && event->RewardStep == step) return event;
  return nullptr;
}
Shared<TimeAttackClearData> GameInfo::GetTimeAttackClearData(int32_t stageId) const {
  return find<&TimeAttackClearData::TableID>(TimeAttackClearList, stageId);
}
Shared<TimeAttackRankData> GameInfo::GetTimeAttackRankData(int32_t stageId) const {
  return find<&TimeAttackRankData::TableID>(TimeAttackRankList, stageId);
}
Shared<TimeAttackRankUserData> GameInfo::GetTimeAttackRankUserData(int32_t stageId, int64_t uuid) const {
  // Goes in two steps, first the stage's ranking and then the user in it. Null can therefore mean
  // that the stage has no ranking yet or that the user is not in it.
  const auto ranking = GetTimeAttackRankData(stageId);
  return ranking ? firstOf(ranking->RankUserList, &TimeAttackRankUserData::UUID, uuid) : nullptr;
}
Shared<MyDyeingData> GameInfo::GetDyeingData(int32_t tableId) const {
  return find<&MyDyeingData::TableId>(DyeingDataList, tableId);
}

// --- Characters

int32_t GameInfo::GetCharDataIdx(int64_t uid) const {
  // This is the place in CharList itself, not in the list that GetCharList makes, where the main
  // character is moved to the front.
  return indexOf<CharData, &CharData::CUID>.position(CharList, uid);
}

int32_t GameInfo::GetCharDataTableID(int64_t uid) const {
  const auto character = GetCharData(uid);
  // -1 stands for a character that the store does not hold.
  return character ? character->TableID : -1;
}

// Appends to the list without clearing it. The main character goes first and is skipped in the
// walk, so it does not appear twice: with 4, 7 and 9 in CharList and 7 as the main one, the order
// is 7, 4, 9.
void GameInfo::GetCharList(SharedList<CharData>& list) const {
  if (const auto main = GetMainChar()) list.push_back(main);
  for (const Shared<CharData>& character : CharList)
    if (character->CUID != GetMainCharUID()) list.push_back(character);
}

// Characters without a table row are left out, so a position here need not match the one in
// GetCharList.
void GameInfo::GetCharListTableData(std::vector<const ::GameTable::Character::Param*>& list) const {
  SharedList<CharData> characters;
  GetCharList(characters);
  for (const Shared<CharData>& character : characters)
    if (character->TableData) list.push_back(character->TableData);
}

// --- Owned or not

bool GameInfo::HasCostume(int32_t tableid) const { return holds(CostumeList, tableid); }
bool GameInfo::IsRoomThema(int32_t tableid) const { return holds(RoomThemaList, tableid); }
bool GameInfo::IsRoomAction(int32_t tableid) const { return holds(RoomActionList, tableid); }
bool GameInfo::IsRoomFunc(int32_t tableid) const { return holds(RoomFuncList, tableid); }
bool GameInfo::IsUserMark(int32_t tableid) const { return holds(UserMarkList, tableid); }
bool GameInfo::HasFigure(int32_t tableId) const { return holds(RoomFigureList, tableId); }

// --- Who has it

Shared<WeaponData> GameInfo::GetEquipGemWeaponData(int64_t gemuid) const {
  // The id is compared as it stands. Pass the id of a real gem, since the value of an empty slot
  // would match the first weapon that has one.
  return firstThat(WeaponList, [gemuid](const WeaponData& weapon) {
    const auto& gems = weapon.SlotGemUID;
    return std::find(gems.begin(), gems.end(), gemuid) != gems.end();
  });
}

Shared<CharData> GameInfo::GetEquipWeaponCharData(int64_t weaponuid) const {
  // Both weapon places count, the first and the second.
  return firstThat(CharList, [weaponuid](const CharData& character) {
    return character.EquipWeaponUID == weaponuid || character.EquipWeapon2UID == weaponuid;
  });
}

Shared<CharData> GameInfo::GetEquiCardCharData(int64_t carduid) const {
  return firstThat(CharList, [carduid](const CharData& character) { return character.IsEquipCard(carduid); });
}

Shared<FacilityData> GameInfo::GetEquipCharFacilityData(int64_t charuid) const {
  // Selete holds the id of a character or of a weapon, depending on the facility. The effect type
  // tells which, so that a weapon's id that happens to equal the character's is not taken for it.
  return firstThat(FacilityList, [charuid](const FacilityData& facility) {
    return facility.Selete == charuid &&
           (hasEffect(facility, "FAC_CHAR_EXP") || hasEffect(facility, "FAC_CHAR_SP"));
  });
}

Shared<FacilityData> GameInfo::GetEquiCardFacilityData(int64_t carduid) const {
  // EquipCardUID is a field of its own, so the effect type need not be asked here.
  return firstOf(FacilityList, &FacilityData::EquipCardUID, carduid);
}

Shared<FacilityData> GameInfo::GetEquipWeaponFacilityData(int64_t weaponuid) const {
  return firstThat(FacilityList, [weaponuid](const FacilityData& facility) {
    return facility.Selete == weaponuid && hasEffect(facility, "FAC_WEAPON_EXP");
  });
}

// A badge that exists but has no position gives null, just like an unknown one.
Shared<BadgeData> GameInfo::GetEquipBadgeData(int64_t badgeuid) const {
  const auto badge = GetBadgeData(badgeuid);
  return badge && badge->PosKind != toNumber(eContentsPosKind::NONE_) ? badge : nullptr;
}

// --- Rows of the tables

const ::GameTable::Stage::Param* GameInfo::GetStageData(int32_t tableId) const {
  return Rows().FindStage(tableId);
}
const ::GameTable::Character::Param* GameInfo::GetCharacterData(int32_t tableId) const {
  return Rows().FindCharacter(tableId);
}
const ::GameClientTable::Monster::Param* GameInfo::GetMonsterData(int32_t tableId) const {
  // Without a client table there are no monsters to find, and the answer is null.
  return GameClientTable ? GameClientTable->FindMonster(tableId) : nullptr;
}

// --- Rooms

SharedList<RoomThemeFigureSlotData> GameInfo::GetFigureListRoomThemeInSlotData(int32_t slotnum) const {
  SharedList<RoomThemeFigureSlotData> figures;
  for (const Shared<RoomThemeFigureSlotData>& figure : RoomThemeFigureSlotList)
    if (figure->RoomThemeSlotNum == slotnum) figures.push_back(figure);
  return figures;
}

// Only figures standing in that room slot are searched; the same figure in another slot does not
// count.
bool GameInfo::IsPlacementFigureInRoomTheme(int32_t slotNum, int32_t tableId) const {
  return firstOf(GetFigureListRoomThemeInSlotData(slotNum), &RoomThemeFigureSlotData::TableID, tableId) !=
         nullptr;
}

// Makes the working copy from the room slot the user has selected. If that slot has no record, the
// previous working copy stays untouched.
void GameInfo::UseRoomDataCopySelRoomSlot() {
  const auto room = GetRoomThemeSlotData(UserData->RoomThemeSlot);
  if (!room) return;
  // Deep copies, because changes to the working room must not reach the stored records through
  // shared pointers.
  UseRoomThemeData = room->DeepCopy();
  UseRoomThemeFigureList.clear();
  for (const auto& figure : GetFigureListRoomThemeInSlotData(UserData->RoomThemeSlot))
    UseRoomThemeFigureList.push_back(figure->DeepCopy());
}

// Starts a fresh room in slot 0 without figures, since those of the old room belong to its own
// layout.
void GameInfo::UseRoomDataMoveRoom(int32_t roomtableid) {
  UseRoomThemeData = std::make_shared<RoomThemeSlotData>(0, roomtableid);
  UseRoomThemeFigureList.clear();
}

void GameInfo::UseRoomDataClear() {
  // Resets the existing object in place, so there has to be one already.
  UseRoomThemeData->Init();
  UseRoomThemeFigureList.clear();
}

// --- Tutorials and the network

bool GameInfo::IsTutorial() const {
  constexpr int32_t kEndOfTutorial = 11;
  // The state is compared for equality: 11 ends the tutorial, while any other value, lower or
  // higher, counts as still in it if the configuration has tutorials on.
  return AppMgr::Instance()->config().Tutorial && UserData->GetTutorialState() != kEndOfTutorial;
}
// 0 means that no tutorial is running.
uint32_t GameInfo::TutorialStep() const {
  return IsTutorial() ? static_cast<uint32_t>(UserData->TutorialNum) : 0;
}

// Both a clock set by hand and a TimeServer without a time leave utc as none, and then the current
// server time is used. Otherwise the UTC time is converted to local time.
DateTime GameInfo::GetNetworkTime() {
  // A clock that was set by hand is the time.
  const DateTime utc = clock::isManual() ? DateTime() : TimeServer.now();
  return utc.isNone() ? GameSupport::GetCurrentServerTime() : GameSupport::GetLocalTimeByUTC0(utc);
}
