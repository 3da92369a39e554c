/*
 * Builds the characters, weapons, skills and cards of a test team and can then hand them over to
 * the local account. Create picks a computer team for the strength, settles one character id for
 * each slot, and has create equip it. Own takes such a team, adds its weapons and cards through
 * NetLocalSvr and replaces the dummies by the account's records. A slot keeps its index all the
 * way, and a null in it means that nobody stands there.
 */
#include "battle/world/arena_test_teams.h"

#include "battle/world/ArenaTeam.h"
#include "engine/math/random.h"
#include "offline/NetLocalSvr.h"
#include "rules/arena_opponents.h"
#include "state/GameInfo.h"

using GameSupport::ComputerOpponent;

static constexpr int32_t kIdsPerCharacter = 1000;
// Counted from the start of the character's block of ids: character 12 has 12301.
static constexpr int32_t kUltimateSkill = 301;

// Draws without repeats, because an id leaves the list once taken. Slots fill from the last one
// down, so a count of 2 fills the last two and leaves 0, which Create takes as empty, in those
// before. It ends early when the characters run out.
static std::vector<int32_t> drawCharacters(int32_t count) {
  std::vector<int32_t> ids, drawn(ArenaTeam::kSlots);
  for (const auto& row : Rows().Characters) ids.push_back(row.ID);
  for (int32_t slot = ArenaTeam::kSlots - 1; slot >= 0 && count-- > 0 && !ids.empty(); --slot) {
    const auto one = ids.begin() + random::below(0, static_cast<int32_t>(ids.size()));
    drawn[static_cast<size_t>(slot)] = *one;
    ids.erase(one);
  }
  return drawn;
}

static Shared<TeamCharData> create(int32_t id, const sTestPVPCharData& test, const ComputerOpponent& npc,
                                   bool isRandom) {
  auto member = GameSupport::CreateArenaEnemyTeamCharData(id, npc);
  if (!member) return nullptr;
  const int32_t firstId = id * kIdsPerCharacter;
  if (!isRandom && Rows().FindWeapon(firstId + test.WeaponId))
    member->MainWeaponData = GameSupport::CreateArenaDummyWeaponData(firstId, npc, firstId + test.WeaponId);
  // Reached without a weapon when the team is random or the wanted weapon isn't in the table; the
  // character's InitWeapon then steps in.
  if (!member->MainWeaponData)  // nobody comes with bare hands
    member->MainWeaponData =
        GameSupport::CreateArenaDummyWeaponData(firstId, npc, member->CharData->TableData->InitWeapon);

  CharData& character = *member->CharData;
  character.EquipSkill = {};
  character.PassvieList = {std::make_shared<PassiveData>(firstId + kUltimateSkill, 1)};
  character.EquipSkill[0] = firstId + kUltimateSkill;
  // Slot 0 belongs to the ultimate skill, so the test's skills are equipped from slot 1 on. Those
  // beyond the last slot are still learned as passives, but not equipped.
  for (size_t i = 0; i < test.SkillIds.size(); ++i) {
    character.PassvieList.push_back(std::make_shared<PassiveData>(test.SkillIds[i], 1));
    if (i + 1 < character.EquipSkill.size()) character.EquipSkill[i + 1] = test.SkillIds[i];
  }
  character.EquipCard = {};
  member->CardList.clear();
  // The limit keeps CardList no longer than EquipCard, and Own relies on that when it writes both
  // with one index. Unknown cards are left out and the later ones move up.
  for (size_t i = 0; i < std::min(test.SupporterIds.size(), character.EquipCard.size()); ++i)
    if (Rows().FindCard(test.SupporterIds[i]))
      member->CardList.push_back(std::make_shared<CardData>(0, test.SupporterIds[i]));
  for (const auto& card : member->CardList) card->Level = card->SkillLv = card->Wake = 1;
  return member;
}

namespace arena_test_teams {

SharedList<TeamCharData> Create(const std::vector<sTestPVPCharData>& characters, int32_t npcId,
                                bool isRandom) {
  const auto& rows = account().GameClientTable->NPCCharRnds;
  const auto count = static_cast<int32_t>(std::distance(rows.begin(), rows.end()));
  // A random team is looked up by a number from 1 to the count of rows, so the ids of the rows
  // have to run from 1 without gaps. With an empty table npcId is used.
  const auto* npc =
      account().GameClientTable->FindNPCCharRnd(isRandom && count > 0 ? random::inclusive(1, count) : npcId);
  SharedList<TeamCharData> team(ArenaTeam::kSlots);
  if (!npc) {
    log::error("There is no computer team {0}", npcId);
    return team;
  }
  const std::vector<int32_t> drawn = isRandom ? drawCharacters(npc->CharCnt) : std::vector<int32_t>();
  for (size_t slot = 0; slot < team.size(); ++slot) {
    const bool hasTest = slot < characters.size();
    const int32_t id = isRandom ? drawn[slot] : hasTest ? characters[slot].TableId : 0;
    // A slot that has test data keeps its skills and cards even when the character is drawn;
    // beyond the list the defaults serve.
    if (id >= 1) team[slot] = create(id, hasTest ? characters[slot] : sTestPVPCharData(), *npc, isRandom);
  }
  return team;
}

SharedList<CharData> Own(const SharedList<TeamCharData>& team) {
  SharedList<CharData> characters;
  // The list shares its records with the team, so the uids that are written below show up in it
  // too.
  for (const auto& member : team) characters.push_back(member ? member->CharData : nullptr);
  if (account().netFlag) return characters;  // a server's account can't be given anything

  NetLocalSvr& things = NetLocalSvr::Instance();
  for (const auto& member : team) {
    if (!member) continue;
    CharData& character = *member->CharData;
    if (const auto& weapon = member->MainWeaponData) {
      const int64_t uid = things.AddWeapon(weapon->TableID);
      // When the account doesn't take the weapon, the member keeps its dummy and EquipWeaponUID
      // isn't touched.
      if (const auto owned = uid != -1 ? account().GetWeaponData(uid) : nullptr) {
        character.EquipWeaponUID = uid;
        owned->Level = weapon->Level;
        owned->SkillLv = weapon->SkillLv;
        owned->Wake = weapon->Wake;
        member->MainWeaponData = owned;
      }
    }
    for (size_t i = 0; i < member->CardList.size(); ++i) {
      const int64_t uid = things.AddCard(member->CardList[i]->TableID);
      const auto owned = uid > 0 ? account().GetCardData(uid) : nullptr;
      // A card that couldn't be added keeps its place in the list as a dummy, so the indices of
      // the others still match EquipCard.
      if (!owned) continue;
      character.EquipCard[i] = uid;
      owned->Level = owned->SkillLv = owned->Wake = 1;
      member->CardList[i] = owned;
    }
  }
  return characters;
}

}  // namespace arena_test_teams
