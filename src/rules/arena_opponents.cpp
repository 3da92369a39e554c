/*
 * Gives the account somebody to fight in the arena. GetArenaEnemyRandomTeam looks at the opponent
 * that was found: a player's characters only learn passives, while a lower number makes it build a
 * team from the row for the account's grade and tier and put that into MatchTeam. Characters,
 * weapons, skills, cards and badges are drawn at random from the tables, and what has no fitting
 * row stays null, blank or shorter. Passives are appended, so each character must learn them just
 * once: a built team does so while it is made, the others through TeachOpponents.
 */
#include "rules/arena_opponents.h"

#include "assets/config/battle_config.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "engine/math/random.h"
#include "rules/arena_power.h"
#include "rules/growth.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

constexpr int32_t kNameText = 1498;
constexpr size_t kTeamSize = 3;
constexpr int32_t kIdsPerCharacter = 1000;  // weapons and skills of character 12 begin at 12000
constexpr int32_t kUltimateSkill = 301;
constexpr int32_t kFirstSkill = 200, kSkillStep = 10, kSkillCount = 10;

template <class Row>
using Choice = std::vector<const Row*>;

// The list must not be empty, as there would be no place to return; callers test that first.
template <class Thing>
size_t anyPlaceIn(const std::vector<Thing>& list) {
  return static_cast<size_t>(random::below(0, static_cast<int32_t>(list.size())));
}

template <class Row>
const Row* anyOf(const Choice<Row>& rows) {
  return rows.empty() ? nullptr : rows[anyPlaceIn(rows)];
}

// No row is drawn twice.
template <class Row>
const Row* drawFrom(Choice<Row>& rows) {
  if (rows.empty()) return nullptr;
  const auto drawn = rows.begin() + static_cast<ptrdiff_t>(anyPlaceIn(rows));
  // Drawing shortens the caller's own list. The pointer is read out first because erase makes the
  // iterator invalid.
  const Row* const row = *drawn;
  rows.erase(drawn);
  return row;
}

std::vector<std::string> piecesOf(const std::string& text) { return split(replaceAll(text, " ", ""), ','); }

// A list to choose from, not a range: "3,7,9" gives 3, 7 or 9, where GetNPCCharCndSplitRandomValue
// would give anything from 3 to 7. A piece that is no number counts as 0.
int32_t anyMarkOf(const std::string& markIds) {
  const std::vector<std::string> marks = piecesOf(markIds);
  return parseInt32(marks[marks.size() < 2 ? 0 : anyPlaceIn(marks)]).value_or(0);
}

// The last places are filled first.
SharedList<TeamCharData> membersOf(const ComputerOpponent& npcRnd) {
  auto characters = Rows().FindAllCharacter([](const auto&) { return true; });
  // With a CharCnt of 2 the draws go to places 2 and 1, and place 0 stays null. Counts above three
  // still fill three. Empty places become null members, so that an index in the result is still a
  // place.
  std::array<const GameTable::Character::Param*, kTeamSize> places{};
  for (size_t k = 0; k < kTeamSize && static_cast<int32_t>(k) < npcRnd.CharCnt; ++k)
    places[kTeamSize - 1 - k] = drawFrom(characters);
  SharedList<TeamCharData> members;
  for (const auto* character : places)
    members.push_back(character ? CreateArenaEnemyTeamCharData(character->ID, npcRnd) : nullptr);
  return members;
}

void dress(CharData& character) {
  const auto* costume = anyOf(Rows().FindAllCostume(
      [&](const auto& row) { return row.CharacterID == character.TableID && row.PreVisible != 0; }));
  // Without a visible costume the character keeps the costume values it was made with.
  if (!costume) return;
  character.EquipCostumeID = costume->ID;
  character.CostumeColor = random::below(0, costume->ColorCnt);
}

Shared<PassiveData> learned(int32_t skill) { return std::make_shared<PassiveData>(skill, 1); }

void learnSkills(CharData& character) {
  const int32_t firstId = character.TableID * kIdsPerCharacter;
  character.PassvieList = {learned(firstId + kUltimateSkill)};
  size_t slot = 0;
  // Drawn skills a, b, c fill EquipSkill in that order, but each is put at the front of
  // PassvieList, which then reads c, b, a, ultimate skill. At most three are drawn, so slot never
  // goes past the third place.
  for (const int32_t skill : CreateArenaDummyCharEquipSkillList(firstId, character.Level)) {
    character.PassvieList.insert(character.PassvieList.begin(), learned(skill));
    character.EquipSkill[slot++] = skill;
  }
  LearnOpponentPassives(character);
}

}  // namespace

Shared<TeamData> CreateComputerTeam(const ComputerOpponent& npcRnd) {
  auto team = std::make_shared<TeamData>();
  team->Grade = npcRnd.Grade;
  team->Tier = npcRnd.Tier;
  team->UserLv = GetNPCCharCndSplitRandomValue(npcRnd.UserRank);
  team->UserNickName = FLocalizeString::Instance()->GetText(kNameText) +
                       toText(GetNPCCharCndSplitRandomValue(npcRnd.NickName));
  team->Score = GetNPCCharCndSplitRandomValue(npcRnd.Score);
  team->UserMark = anyMarkOf(npcRnd.MarkID);
  team->charlist = membersOf(npcRnd);
  team->badgelist = CreateArenaDummyBadgeList(npcRnd);
  return team;
}

// "7" gives 7, and "10, 20" gives anything from 10 to 20 with both ends included. An unreadable
// first number counts as 0, an unreadable second one as equal to the first; further pieces are
// ignored.
int32_t GetNPCCharCndSplitRandomValue(const std::string& targetValue) {
  const std::vector<std::string> pieces = piecesOf(targetValue);
  const int32_t first = parseInt32(pieces[0]).value_or(0);
  return pieces.size() < 2 ? first : random::inclusive(first, parseInt32(pieces[1]).value_or(first));
}

Shared<TeamCharData> CreateArenaEnemyTeamCharData(int32_t charTableId, const ComputerOpponent& npcRnd) {
  const auto* row = Rows().FindCharacter(charTableId);
  if (!row) return nullptr;
  auto member = std::make_shared<TeamCharData>();
  member->CharData = std::make_shared<CharData>();
  CharData& character = *member->CharData;
  character.TableID = charTableId;
  character.TableData = row;
  // Finds costumes by TableID, which must be set by now. In the same way learnSkills further down
  // needs both TableID and Level.
  dress(character);
  character.Grade = npcRnd.CharGrade;
  character.Level = GetNPCCharCndSplitRandomValue(npcRnd.CharLv);

  member->MainGemList.resize(4);
  member->MainWeaponData = CreateArenaDummyWeaponData(charTableId * kIdsPerCharacter, npcRnd);
  learnSkills(character);
  member->CardList = CreateArenaDummyCardList(npcRnd);
  // The card list has no gaps, so two cards take the first two places of EquipCard.
  for (size_t slot = 0; slot < member->CardList.size(); ++slot)
    character.EquipCard[slot] = member->CardList[slot]->TableID;
  return member;
}

Shared<WeaponData> CreateArenaDummyWeaponData(int32_t weaponIdBase, const ComputerOpponent& npcRnd,
                                              int32_t weaponTableId) {
  // Character 12, with a base of 12000, owns the ids from 12000 to 12999.
  const auto suits = [&](const GameTable::Weapon::Param& row) {
    return row.ID >= weaponIdBase && row.ID < weaponIdBase + kIdsPerCharacter && row.PreVisible != 0;
  };
  auto weapons =
      Rows().FindAllWeapon([&](const auto& row) { return suits(row) && row.Grade == npcRnd.WpnGrade; });
  // When the character has no visible weapon of the wanted grade, one of any grade will do.
  if (weapons.empty()) weapons = Rows().FindAllWeapon(suits);
  const auto* row = anyOf(weapons);
  // An id that was asked for replaces the draw, whatever its character, grade or visibility.
  if (weaponTableId != -1) row = Rows().FindWeapon(weaponTableId);
  if (!row) return nullptr;
  auto weapon = std::make_shared<WeaponData>(0, row->ID);
  weapon->Wake = npcRnd.WpnWake;
  weapon->Level = GetNPCCharCndSplitRandomValue(npcRnd.WpnLv);
  weapon->SkillLv = npcRnd.WpnSLv;
  return weapon;
}

std::vector<int32_t> CreateArenaDummyCharEquipSkillList(int32_t skillIdBase, int32_t charLevel) {
  Choice<GameTable::CharacterSkillPassive::Param> skills;
  for (int32_t i = 0; i < kSkillCount; ++i) {
    // For character 12 these are 12200, 12210 and so on up to 12290; ids without a row are passed
    // over.
    const auto* skill = Rows().FindCharacterSkillPassive(skillIdBase + kFirstSkill + i * kSkillStep);
    const auto* needed = skill ? Rows().FindItemReqList(skill->ItemReqListID) : nullptr;
    // A skill without a requirement row is open at every level.
    if (skill && (!needed || charLevel >= needed->LimitLevel)) skills.push_back(skill);
  }
  std::vector<int32_t> chosen;
  // Ends after three skills, or earlier when none are left. Erasing by command also takes out the
  // skill just chosen, so it can't come twice.
  while (const auto* skill = chosen.size() < 3 ? anyOf(skills) : nullptr) {
    chosen.push_back(skill->ID);
    std::erase_if(skills, [command = skill->CommandIndex](const auto* other) {
      return other->CommandIndex == command;  // one skill for each command
    });
  }
  return chosen;
}

SharedList<CardData> CreateArenaDummyCardList(const ComputerOpponent& npcRnd) {
  auto rows = Rows().FindAllCard(
      [&](const auto& row) { return row.Grade == npcRnd.SptGrade && row.PreVisible != 0; });
  SharedList<CardData> cards;
  // Fewer than three fitting rows give a shorter list, not null cards.
  for (size_t i = 0; i < kTeamSize; ++i)
    if (const auto* row = drawFrom(rows)) cards.push_back(std::make_shared<CardData>(0, row->ID));
  for (const Shared<CardData>& card : cards) {
    card->Wake = npcRnd.SptWake;
    card->Level = GetNPCCharCndSplitRandomValue(npcRnd.SptLv);
    card->SkillLv = npcRnd.SptSLv;
    card->Type = card->TableData ? card->TableData->Type : 0;
  }
  return cards;
}

SharedList<BadgeData> CreateArenaDummyBadgeList(const ComputerOpponent& npcRnd) {
  const GameConfig& config = CurrentGameConfig();
  SharedList<BadgeData> badges;
  // Three badges are made in any case; those past the count stay blank.
  for (size_t i = 0; i < kTeamSize; ++i) badges.push_back(std::make_shared<BadgeData>());
  // One pool serves the whole team, so an option row drawn for one badge is gone for the others.
  auto options = Rows().FindAllBadgeOpt([](const auto&) { return true; });
  const int32_t count = GetNPCCharCndSplitRandomValue(npcRnd.BadgeCnt);
  for (int32_t i = 0; i < std::min(count, static_cast<int32_t>(kTeamSize)); ++i) {
    BadgeData& badge = *badges[static_cast<size_t>(i)];
    badge.Level = random::inclusive(0, config.BadgeLvCnt);
    badge.PosSlotNum = i;
    // GetMainOptEquipCnt counts only badges placed in the arena or its tower; without this mark
    // none of these would count towards the shared main option.
    badge.PosKind = toNumber(eContentsPosKind::ARENA);
    for (size_t option = 0; option < badge.OptID.size(); ++option) {
      const auto* row = drawFrom(options);
      if (!row) break;
      badge.OptID[option] = row->OptionID;
      badge.OptVal[option] = random::inclusive(config.BadgeMinOptVal, config.BadgeMaxOptVal);
    }
  }
  return badges;
}

std::vector<int32_t> CreateArenaOpponentCharPassiveSkillList(int32_t charTableId) {
  std::vector<int32_t> ids;
  for (const auto& row : Rows().CharacterSkillPassives)
    if (row.CharacterID == charTableId && row.Type < 2 && row.Slot < 10) ids.push_back(row.ID);
  return ids;
}

void LearnOpponentPassives(CharData& character) {
  const float perLevel = CurrentBattleConfig().ArenaEnemyCharPassvieRate;
  // At a rate of 0.5, a character of level 40 gets passives of level 0.5 * 40 + 1 = 21. The 1
  // added gives a character of level 0 passives of level 1.
  const int32_t level = toInt(perLevel * static_cast<float>(character.Level)) + 1;
  for (const int32_t id : CreateArenaOpponentCharPassiveSkillList(character.TableID))
    character.PassvieList.push_back(std::make_shared<PassiveData>(id, level));
}

void GetArenaEnemyRandomTeam(const PktInfoArenaSearchEnemyAck& found) {
  constexpr uint64_t kFirstPlayer = 10000;  // opponents below are the computer's
  const PktInfoArenaUserSimple& opponent = found.enemyInfo_.userInfo_;
  if (opponent.uuid_ >= kFirstPlayer) return TeachOpponents();

  const auto* grade = Rows().FindArenaGrade(account().UserBattleData->Now_GradeId);
  const GameClientTable* table = account().GameClientTable.get();
  const auto* kind = grade && table ? table->FindNPCCharRnd([&](const ComputerOpponent& row) {
    return row.Grade == grade->Grade && row.Tier == grade->Tier;
  })
                                    : nullptr;
  // Without a current grade, a table or a matching row, MatchTeam stays as it was.
  if (!kind) return;
  Shared<TeamData>& team = account().MatchTeam;
  team = CreateComputerTeam(*kind);
  team->UUID = static_cast<int64_t>(opponent.uuid_);
  team->Rank = opponent.rank_;
  // Has to follow the assignment above: the power is worked out from MatchTeam, which `team`
  // refers to.
  team->TeamPower = GetArenaEnemyTeamPower();
}

// MatchTeam itself must be set; empty places and members without data are skipped.
void TeachOpponents() {
  for (const Shared<TeamCharData>& member : account().MatchTeam->charlist)
    if (member && member->CharData) LearnOpponentPassives(*member->CharData);
}

}  // namespace GameSupport
