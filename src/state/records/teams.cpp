/*
 * Builds the teams of opponents and ranked players from the server's records, and keeps which
 * friend's character stands in which slot of the tower team. A TeamData takes the owner through
 * SetUser, has membersOf make a new TeamCharData for each member, and then sets the badges; the
 * type of the record picks the overloads and so how much gets filled. The tower's container is a
 * map from slot to character id, in which SwapReplace and Assign look for the character in other
 * slots before they place it.
 */
#include "state/records/teams.h"

#include <algorithm>
#include <cmath>

#include "core/util/capped.h"
#include "state/GameInfo.h"
#include "state/records/outfit.h"

namespace {

// Sets no CUID; for detailed teams CreateCUID supplies one later. TableData may be null, which
// TeamData checks before it asks for that id.
Shared<CharData> charOf(uint32_t id, uint32_t costume, uint8_t level, uint8_t grade) {
  auto character = std::make_shared<CharData>();
  character->TableID = static_cast<int32_t>(id);
  character->EquipCostumeID = static_cast<int32_t>(costume);
  character->Level = level;
  character->Grade = grade;
  character->TableData = Rows().FindCharacter(character->TableID);
  return character;
}

SharedList<AwakenSkillInfo> awakenSkillsOf(const std::vector<PktInfoConPosCharDetail::ASkill>& skills) {
  SharedList<AwakenSkillInfo> infos;
  for (const auto& skill : skills) {
    infos.push_back(std::make_shared<AwakenSkillInfo>());
    infos.back()->SetPktData(skill.id_, skill.lv_);
  }
  return infos;
}

template <class Thing>
Shared<Thing> at(const SharedList<Thing>& list, int32_t index) {
  // Null for an index outside the list, but also for a null entry within it, so the caller can't
  // tell the two apart.
  return index >= 0 && static_cast<size_t>(index) < list.size() ? list[static_cast<size_t>(index)] : nullptr;
}

// The element type picks the SetPktData overload. Each info gives one entry, even for an empty
// place, so positions in the list match those in the record.
template <class Infos>
SharedList<TeamCharData> membersOf(const Infos& infos) {
  SharedList<TeamCharData> members;
  for (const auto& info : infos) {
    members.push_back(std::make_shared<TeamCharData>());
    members.back()->SetPktData(info);
  }
  return members;
}

}  // namespace

// --- Members

void TeamCharData::SetPktData(const PktInfoConPosCharDetail& detail) {
  *this = {};
  // Has to come first: the outfit calls below work on *CharData.
  CharData = charOf(detail.charID_, detail.costumeID_, detail.lv_, detail.grade_);
  outfit::SetLook(*CharData, detail);
  outfit::SetSkills(*CharData, detail.sklIDs_);
  for (const auto& skill : detail.cskls_)
    CharData->PassvieList.push_back(
        std::make_shared<PassiveData>(static_cast<int32_t>(skill.id_), skill.lv_));
  // The first weapon of the record is the main one, the second the sub one.
  outfit::SetWeapon(MainWeaponData, MainGemList, detail.wpns_[0]);
  outfit::SetWeapon(SubWeaponData, SubGemList, detail.wpns_[1]);
  outfit::SetCards(*CharData, CardList, detail.cards_);
  ListAwakenSkillInfo = awakenSkillsOf(detail.askls_);
}

void TeamCharData::SetPktData(const PktinfoArenaEnemy::CharInfo& enemy) {
  *this = {};
  CharData = charOf(enemy.charID_, enemy.costumeID_, enemy.charLv_, enemy.charGrade_);
  CharData->CostumeColor = enemy.costumeClr_;
  CharData->DyeingData = std::make_shared<DyeingData>(enemy.costumeDyeing_);
  outfit::SetSkills(*CharData, enemy.skillIDs_);
  // This record has only the bare weapon, so it is wrapped in the detailed form to go through the
  // same SetWeapon. The rest of the wrapper keeps its defaults.
  PktInfoConPosCharDetail::WpnInfo weapon;
  weapon.info_ = enemy.weapon_;
  outfit::SetWeapon(MainWeaponData, MainGemList, weapon);
  // Whatever SetWeapon made of the wrapper's default gems doesn't belong to the enemy. With the
  // list empty, GetMainGemData gives null for every index.
  MainGemList.clear();
  outfit::SetCards(*CharData, CardList, enemy.card_);
  ListAwakenSkillInfo = awakenSkillsOf(enemy.askls_);
}

void TeamCharData::SetPktData(const PktInfoArenaSimple::CharInfo& simple) {
  *this = {};
  // An id of 0 is an empty place: the member stays in the list, but its CharData is null, so
  // readers of a ranking have to test it.
  if (simple.charID_ != 0)
    CharData = charOf(simple.charID_, simple.costumeID_, simple.charLv_, simple.charGrade_);
}

Shared<CardData> TeamCharData::GetCardData(int32_t index) const { return at(CardList, index); }
Shared<GemData> TeamCharData::GetMainGemData(int32_t index) const { return at(MainGemList, index); }

void TeamCharData::CreateCUID(int64_t uuid) {
  // Owner 1000 and table id 7 give 1007. Characters of one owner differ as long as their table ids
  // do. An id other than 0 is never overwritten.
  if (CharData && CharData->CUID == 0) CharData->CUID = cappedSum(uuid, CharData->TableID);
}

// --- Teams

void TeamData::SetUser(const PktInfoArenaUserSimple& user) {
  // Only what all three kinds of record hand over alike. Formation, HP and ATK are left to the
  // callers, since a ranking must not touch them.
  UserNickName = user.nickName_;
  UUID = static_cast<int64_t>(user.uuid_);
  Score = static_cast<int64_t>(user.score_);
  Grade = user.grade_;
  Tier = user.tier_;
  UserLv = user.userLv_;
  Rank = user.rank_;
  UserMark = static_cast<int32_t>(user.markID_);
  TeamPower = static_cast<int32_t>(user.teamPower_);
}

void TeamData::SetBadges(const std::array<PktInfoArenaUserBadge, 3>& badges) {
  // Emptied first, or the list would grow with each packet. It then has one entry per badge of the
  // record, in its order, which the enemy's overload relies on for the slots.
  badgelist.clear();
  for (const PktInfoArenaUserBadge& badge : badges) {
    badgelist.push_back(std::make_shared<BadgeData>());
    badgelist.back()->SetPktData(badge);
  }
}

void TeamData::SetPktData(const PktInfoArenaDetail& team) {
  bDetail = true;
  SetUser(team.userInfo_);
  CardFormtaionID = static_cast<int32_t>(team.userInfo_.cardFrmtID_);
  // The fraction is cut off, 1234.9 becoming 1234; the enemy's overload takes the values as they
  // come.
  TeamHP = std::trunc(team.userInfo_.teamHP_);
  TeamATK = std::trunc(team.userInfo_.teamAtk_);
  charlist = membersOf(team.charInfos_);
  // Runs after SetUser, which sets the UUID the ids are made from. Detailed members always have a
  // CharData, so only the table row is tested.
  for (const auto& member : charlist)
    if (member->CharData->TableData) member->CreateCUID(UUID);
  SetBadges(team.badgeInfos_);
}

void TeamData::SetPktData(const PktInfoArenaSimple& team) {
  bDetail = false;
  SetUser(team.userInfo_);
  charlist = membersOf(team.charInfos_);
  SetBadges(team.badgeInfos_);
}

void TeamData::SetPktData(const PktinfoArenaEnemy& team) {
  bDetail = false;
  SetUser(team.userInfo_);
  charlist = membersOf(team.charInfos_);
  SetBadges(team.badgeInfos_);
  for (size_t i = 0; i < badgelist.size(); ++i) {
    badgelist[i]->PosSlotNum = static_cast<int32_t>(i);
    // A first option of 0 marks a place without a badge; it gets its slot number but no position
    // kind.
    if (badgelist[i]->OptID[0] != 0) badgelist[i]->PosKind = static_cast<int32_t>(eContentsPosKind::ARENA);
  }
  CardFormtaionID = static_cast<int32_t>(team.userInfo_.cardFrmtID_);
  TeamHP = team.userInfo_.teamHP_;
  TeamATK = team.userInfo_.teamAtk_;
}

void ArenaRankingListData::SetPktData(const PktInfoArenaRankList& ranking) {
  const auto stamp = static_cast<int64_t>(ranking.updateTM_);
  // Returning here also keeps the TeamData objects of the present list.
  if (stamp == UpdateTM) return;
  RankingSimpleList.clear();
  for (const PktInfoArenaSimple& info : ranking.infos_) {
    auto team = std::make_shared<TeamData>();
    team->SetPktData(info);
    // Teams without a score are left out, so a place in this list need not be the place in the
    // record.
    if (team->Score > 0) RankingSimpleList.push_back(std::move(team));
  }
  UpdateTM = stamp;
}

// --- The tower's borrowed characters

void ArenaTowerFriendContainer::Clear() { Container.clear(); }
// Overwrites the slot and doesn't look whether the character stands in another one.
void ArenaTowerFriendContainer::Add(int32_t key, int64_t value) { Container[key] = value; }
void ArenaTowerFriendContainer::Remove(int32_t key) { Container.erase(key); }

bool ArenaTowerFriendContainer::TryGetValue(int32_t key, int64_t& value) const {
  const auto found = Container.find(key);
  // A missing slot gives 0, the same as a slot with nobody in it; only the return value tells them
  // apart.
  value = found == Container.end() ? 0 : found->second;
  return found != Container.end();
}

void ArenaTowerFriendContainer::Modify(int32_t key, int64_t value) {
  if (const auto found = Container.find(key); found != Container.end()) found->second = value;
}

// With 50 in slot 1 and 60 in slot 2, SwapReplace(1, 60) leaves 60 in slot 1 and 50 in slot 2. If
// slot 1 isn't there, 60 leaves slot 2 and slot 1 is made for it.
void ArenaTowerFriendContainer::SwapReplace(int32_t key, int64_t value) {
  const auto found = Container.find(key);
  if (found == Container.end()) {
    AllRemoveByValue(value);
    Add(key, value);
    return;
  }
  // If the character stands nowhere, nothing changes, not even the slot asked for.
  if (const int32_t from = GetKeyByValue(value); from >= 0) std::swap(found->second, Container[from]);
}

// With 50 in slot 1, Assign(1, 50) empties the slot, Assign(2, 50) moves the character to slot 2,
// and Assign(1, 60) puts 60 in its place.
void ArenaTowerFriendContainer::Assign(int32_t key, int64_t value) {
  int64_t current = 0;
  TryGetValue(key, current);
  if (current == value) return Remove(key);
  AllRemoveByValue(value);
  Add(key, value);
}

// Unlike Count, leaves out the slots that hold 0.
int32_t ArenaTowerFriendContainer::ValidCount() const {
  return static_cast<int32_t>(
      std::count_if(Container.begin(), Container.end(), [](const auto& slot) { return slot.second != 0; }));
}

void ArenaTowerFriendContainer::AllRemoveByValue(int64_t value) {
  std::erase_if(Container, [value](const auto& slot) { return slot.second == value; });
}

int64_t ArenaTowerFriendContainer::GetValidValue() const {
  // The map is sorted by slot, so the first is the one in the lowest slot.
  for (const auto& [key, value] : Container)
    if (value > 0) return value;
  return 0;
}

int32_t ArenaTowerFriendContainer::GetKeyByValue(int64_t value) const {
  for (const auto& [key, held] : Container)
    if (held == value) return key;
  // Works as "none" because slots count from 0 up; HasValue and SwapReplace test for >= 0.
  return -1;
}

// The player's own character goes before the friend's. The result is also null when the friend's
// entry has no CharData.
Shared<CharData> AllyPlayerData::GetCharDataOrNull() const {
  if (MyCharData) return MyCharData;
  return FriendCharData ? FriendCharData->CharData : nullptr;
}
