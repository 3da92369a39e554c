// Owned things: made, used up and improved by chance.

#include "assets/config/game_config.h"
#include "engine/math/random.h"
#include "offline/NetLocalSvr.h"
#include "rules/missions.h"
#include "state/times.h"

namespace {

// Appends an id that the tables know and that isn't there yet.
int64_t AddId(std::vector<int32_t>& owned, int32_t id, bool isKnown) {
  // The result is 1 or -1 and not the id, so callers that need the id have to return it
  // themselves, as AddCostume does.
  if (!isKnown || std::find(owned.begin(), owned.end(), id) != owned.end()) return -1;
  owned.push_back(id);
  return 1;
}

template <class Record, class Key>
bool Remove(SharedList<Record>& list, Key Record::*key, int64_t uid) {
  // The sizes before and after tell whether anything was found.
  const size_t before = list.size();
  removeFirst(list, key, uid);
  return list.size() < before;
}

}  // namespace

// Returns the character's uid, or -1 if the table id is unknown or the character is already there.
// A uid of -1 asks for the next free number.
int64_t NetLocalSvr::NewChar(int32_t tableid, int64_t uid) {
  const auto* row = Rows().FindCharacter(tableid);
  if (!row || account().GetCharDataByTableID(tableid)) return -1;

  // What a lent character brings is noted before it is added below; afterwards weapon and costume
  // would look as if they had been owned all along. 0 means that there is nothing to take back.
  if (uid == TemporaryCharUID(tableid))
    lent_.push_back({.character = uid,
                     .bookedWeapon = account().GetWeaponBookData(row->InitWeapon) ? 0 : row->InitWeapon,
                     .costume = account().HasCostume(row->InitCostume) ? 0 : row->InitCostume});
  const auto character = std::make_shared<CharData>();
  character->Init(uid == -1 ? testcharuid_++ : uid, tableid);
  character->PassviePoint = CurrentGameConfig().InitCharPassviePoint;
  character->SecretQuestCount = CurrentGameConfig().SecretQuestEntranceCount;
  account().CharList.push_back(character);
  character->EquipWeaponUID = AddWeapon(row->InitWeapon);
  character->EquipCostumeID = static_cast<int32_t>(AddCostume(row->InitCostume));
  character->EquipSkill = {row->InitSkillSlot1, row->InitSkillSlot2, row->InitSkillSlot3,
                           row->InitSkillSlot4};
  for (int32_t& skill : character->EquipSkill) {
    // The table marks an empty slot with -1, the account with 0. Only filled slots lead to a
    // skill, at level 1.
    if (skill == -1) skill = 0;
    if (skill != 0) AddSkill(*character, skill, 1);
  }

  const int32_t stage = row->InitAddStageID;
  if (Rows().FindStage(stage) && !firstOf(account().StageClearList, &StageClearData::TableID, stage)) {
    account().StageClearList.push_back(std::make_shared<StageClearData>(stage));
    // The last entry is this character's own, pushed above under the same condition. A stage that
    // was recorded before isn't noted, so RemoveChar leaves it alone.
    if (uid == TemporaryCharUID(tableid)) lent_.back().stage = stage;
  }
  return character->CUID;
}

void NetLocalSvr::RemoveChar(int64_t uid) {
  const auto character = account().GetCharData(uid);
  if (!character) return;
  // The weapon goes first, while the character still tells which one it is.
  DelWeapon(character->EquipWeaponUID);
  std::erase(account().CharList, character);
  // Only a lent character has an entry here. For others the book, costumes and stages stay as they
  // are.
  std::erase_if(lent_, [&](const Lent& lent) {
    if (lent.character != uid) return false;
    if (lent.bookedWeapon != 0)
      removeFirst(account().WeaponBookList, &WeaponBookData::TableID, lent.bookedWeapon);
    std::erase(account().CostumeList, lent.costume);
    removeFirst(account().StageClearList, &StageClearData::TableID, lent.stage);
    return true;
  });
}

int64_t NetLocalSvr::AddWeapon(int32_t tableid) {
  if (!Rows().FindWeapon(tableid)) return -1;
  account().WeaponList.push_back(std::make_shared<WeaponData>(testitemuid_, tableid));
  // The book has one entry for each table id, however many weapons there are, and DelWeapon leaves
  // it in place.
  if (!account().GetWeaponBookData(tableid))
    account().WeaponBookList.push_back(std::make_shared<WeaponBookData>(tableid, 0));
  // The record was made with this number, and the counter moves on only after it is returned.
  // Weapons, gems, cards, items and mails share the counter, so their numbers don't collide.
  return testitemuid_++;
}

int64_t NetLocalSvr::AddGem(int32_t tableid) {
  const auto* row = Rows().FindGem(tableid);
  // A gem whose option group has no rows is refused, as SetGemOpt would find nothing to draw.
  if (!row || !Rows().FindGemRandOpt(row->RandOptGroup)) return -1;
  account().GemList.push_back(std::make_shared<GemData>(testitemuid_, tableid));
  return testitemuid_++;
}

int64_t NetLocalSvr::AddCard(int32_t tableid) {
  if (!Rows().FindCard(tableid)) return -1;
  account().CardList.push_back(std::make_shared<CardData>(testitemuid_, tableid));
  if (!account().GetCardBookData(tableid))
    account().CardBookList.push_back(std::make_shared<CardBookData>(tableid, 0));
  return testitemuid_++;
}

int64_t NetLocalSvr::AddItem(int32_t tableid, int32_t count) {
  if (!Rows().FindItem(tableid)) return -1;
  // Items are kept in one stack for each table id: 1000 added to 20 make 1020 under the old uid.
  // Only a new stack uses up a number.
  Shared<ItemData> stack = account().GetItemData(tableid);
  if (!stack) {
    stack = std::make_shared<ItemData>(testitemuid_++, tableid);
    account().ItemList.push_back(stack);
  }
  stack->Count += count;
  return stack->ItemUID;
}

int64_t NetLocalSvr::AddCostume(int32_t tableid) {
  // An owned costume is a success too, so NewChar can equip it. Dyes are begun only when one was
  // really added.
  if (account().HasCostume(tableid)) return tableid;
  if (AddId(account().CostumeList, tableid, Rows().FindCostume(tableid)) != 1) return -1;
  BeginDyes();
  return tableid;
}

int64_t NetLocalSvr::AddRoomTheme(int32_t tableid) {
  const auto* row = Rows().FindRoomTheme(tableid);
  const int64_t added = AddId(account().RoomThemaList, tableid, row);
  // The row exists here because AddId gives 1 only for known ids. The function may be owned
  // already; that doesn't change the result for the theme.
  if (added == 1) AddRoomFunc(row->InitFunc);
  return added;
}
int64_t NetLocalSvr::AddRoomFigure(int32_t tableid) {
  return AddId(account().RoomFigureList, tableid, Rows().FindRoomFigure(tableid));
}
int64_t NetLocalSvr::AddRoomFunc(int32_t tableid) {
  return AddId(account().RoomFuncList, tableid, Rows().FindRoomFunc(tableid));
}
int64_t NetLocalSvr::AddRoomAction(int32_t tableid) {
  return AddId(account().RoomActionList, tableid, Rows().FindRoomAction(tableid));
}
int64_t NetLocalSvr::AddUserMark(int32_t tableid) {
  return AddId(account().UserMarkList, tableid, Rows().FindUserMark(tableid));
}

void NetLocalSvr::AddSkill(CharData& chardata, int32_t skillid, int32_t level) {
  // Skills without a row among the passive ones are skipped silently.
  if (Rows().FindCharacterSkillPassive(skillid))
    chardata.PassvieList.push_back(std::make_shared<PassiveData>(skillid, level));
}

int64_t NetLocalSvr::AddMail(eMailType type, const std::string& typeValue, int32_t productType,
                             int32_t productIndex, int32_t productValue) {
  const auto mail = std::make_shared<MailData>();
  mail->MailUID = static_cast<uint64_t>(testitemuid_);
  mail->MailType = type;
  mail->MailTypeValue = typeValue;
  mail->ProductType = productType;
  mail->ProductIndex = static_cast<uint32_t>(productIndex);
  mail->ProductValue = static_cast<uint32_t>(productValue);
  // The time is the moment of expiry, counted from now, not a duration.
  mail->RemainTime = GameSupport::GetCurrentServerTime().addDays(CurrentGameConfig().DefaultDelMailDay);
  account().MailList.push_back(mail);
  ++account().MailTotalCount;
  return testitemuid_++;
}

bool NetLocalSvr::DelItem(int64_t uid, int32_t count) {
  // The uid is 64 bits wide, while AddItem passes a 32-bit table id to the same name. The type of
  // the argument selects the lookup, so it mustn't be narrowed.
  const auto stack = account().GetItemData(uid);
  if (!stack) return false;
  stack->Count -= count;
  // An empty stack is removed instead of staying with 0. Taking 5 from 3 also removes it and still
  // returns true, so callers check the count beforehand.
  if (stack->Count < 1) Remove(account().ItemList, &ItemData::ItemUID, uid);
  return true;
}
bool NetLocalSvr::DelWeapon(int64_t uid) {
  // The armory refers to weapons by uid, so the reference goes along with the weapon.
  std::erase(account().WeaponArmoryData->ArmoryWeaponUIDList, uid);
  return Remove(account().WeaponList, &WeaponData::WeaponUID, uid);
}
bool NetLocalSvr::DelGem(int64_t uid) { return Remove(account().GemList, &GemData::GemUID, uid); }
bool NetLocalSvr::DelCard(int64_t uid) { return Remove(account().CardList, &CardData::CardUID, uid); }

bool NetLocalSvr::SetGemOpt(int64_t gemuid, int32_t slot) {
  const auto gem = account().GetGemData(gemuid);
  if (!gem || !gem->TableData) return false;
  const auto options = Rows().GemRandOpts.findAll(
      [group = gem->TableData->RandOptGroup](const auto& row) { return row.GroupID == group; });
  if (options.empty()) return false;
  // The upper bound is excluded, so four options give an index from 0 to 3. The list can't be
  // empty here. For the value below, RndStep itself can be drawn.
  const auto* drawn = options[static_cast<size_t>(random::below(0, static_cast<int32_t>(options.size())))];
  const int32_t value = random::inclusive(0, drawn->RndStep);
  // -1 keeps the draw aside as a temporary option and leaves the gem's slots untouched.
  if (slot == -1) {
    gem->TempOptID = drawn->ID;
    gem->TempOptValue = value;
    return true;
  }
  // A slot that doesn't exist yields null, and the gem stays unchanged.
  int32_t* const id = entryAt(gem->RandOptID, slot, "a gem's options");
  if (!id) return false;
  *id = drawn->ID;
  gem->RandOptValue[static_cast<size_t>(slot)] = value;
  return true;
}

void NetLocalSvr::SetClearMission(eMISSIONTYPE type, int32_t times) {
  // Passes are counted first, so they advance even when there is no set for the week.
  CountPassMissions(type, times);
  WeekMissionData& week = *account().WeekMissionData;
  const auto* set = Rows().FindWeeklyMissionSet(static_cast<int32_t>(week.fWeekMissionSetID));
  if (type == eMISSIONTYPE::NONE_ || week.fWeekMissionSetID == 0 || !set) return;
  const auto missions = GameSupport::GetWeeklyMissions(*set);
  for (size_t slot = 0; slot < missions.size(); ++slot) {
    if (missions[slot].type != type) continue;
    uint32_t& left = week.fMissionRemainCntSlot[slot];
    // The counter runs down and stops at 0: with 3 left, 5 times take 3. Without the limit the
    // unsigned number would wrap around. Negative times count as 0.
    left -= std::min(left, static_cast<uint32_t>(std::max(times, 0)));
    // One call counts for the first slot of this type only; a second slot with the same type stays
    // as it is.
    return;
  }
}
