/*
 * Fills one side of an arena fight and passes the turn from one character to the next. Both Create
 * methods build at most kSlots players, and Add hides each in the slot that its record had, so one
 * that can't be made leaves a gap. Begin and Next go through Take, which skips gaps and only moves
 * forward; health plays no part in it. Create has to come before Begin.
 */
#include "battle/world/ArenaTeam.h"

#include "battle/player/Player.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/world/factory.h"
#include "battle/world/party_bonuses.h"
#include "core/util/scene_objects.h"
#include "state/GameInfo.h"

// --- Whose turn it is

static Player* at(const std::vector<Ref<Player>>& characters, int32_t slot) {
  // Slots outside the list are normal here: -1 before anyone has fallen and kSlots after the last
  // one. Both give null.
  return slot >= 0 && slot < std::ssize(characters) ? characters[static_cast<size_t>(slot)].get() : nullptr;
}
Player* ArenaTeam::Current() const { return at(Chars, CurCharIndex); }
Player* ArenaTeam::Before() const { return at(Chars, BeforeCharIndex); }

bool ArenaTeam::Take(int32_t from) {
  // With characters in slots 0 and 2, Next after the first calls Take(1), which stops at 2; the
  // Next after that starts at 3 and returns false.
  CurCharIndex = from;
  while (CurCharIndex < kSlots && !Current()) ++CurCharIndex;
  return CurCharIndex < kSlots;
}

bool ArenaTeam::Next() {
  // Noted before Take moves the index. A further call after false would put kSlots here, and
  // Before() would lose the last one.
  BeforeCharIndex = CurCharIndex;
  return Take(CurCharIndex + 1);
}

// --- Who is in it

// In the arena they fight on a line.
static void ready(Player& player) {
  player.GetBones();
  player.SetLockAxis(Unit::eAxisType::Z);
  player.AddDirector();
}

void ArenaTeam::Add(int32_t slot, Player& player) {
  player.Deactivate();
  player.OnAfterCreateInPVP();
  player.PVPWinCount = 0;
  // The slot isn't checked; both callers keep it below kSlots.
  Chars[static_cast<size_t>(slot)] = &player;
}

void ArenaTeam::Create(const SharedList<CharData>& characters) {
  for (int32_t slot = 0; slot < std::min(kSlots, static_cast<int32_t>(characters.size())); ++slot) {
    const auto& record = characters[static_cast<size_t>(slot)];
    Player* player = GameSupport::CreatePlayer(record, false, false);
    // The slot number still goes up, so those who follow keep their own places and the stats that
    // depend on them.
    if (!player) continue;
    AddPartyOptions(*player, account().SelectedCardFormationTID, account().UserData->ListAwakenSkillData);
    player->SetStatsForPVPPlayer(slot);
    player->Set2ndStatsForPVPPlayer();
    if (player->costumeUnit) player->costumeUnit->SetCostume(record.get());
    player->AddAIController(player->data->AI);
    Utility::ForceChangeTransparentFXLayer(player->object(), eLayer::Player, true);
    ready(*player);
    player->CreateClone(player->CloneCount);
    Add(slot, *player);
  }
}

void ArenaTeam::Create(const TeamData& team, bool usePassiveSkills) {
  for (int32_t slot = 0; slot < std::min(kSlots, static_cast<int32_t>(team.charlist.size())); ++slot) {
    const auto& member = team.charlist[static_cast<size_t>(slot)];
    Player* player = member ? GameSupport::CreatePlayer(member->CharData, false, true) : nullptr;
    if (!player) continue;
    // The opponent's bonuses come from its team data, where the other Create reads them from the
    // user's account.
    AddPartyOptions(*player, team.CardFormtaionID, member->ListAwakenSkillInfo);
    player->SetOpponentPlayer(player->data->AI);
    player->SetAction(usePassiveSkills, member->CardList);
    player->SetStatsForPVPOpponent(*member, slot, team.TeamHP, team.TeamATK);
    player->Set2ndStatsForPVPOpponent(member->MainGemList);
    const WeaponData *main = member->MainWeaponData.get(), *sub = member->SubWeaponData.get();
    if (player->costumeUnit) player->costumeUnit->SetCostume(member->CharData.get(), main, sub);
    Utility::SetLayer(player->object(), eLayer::Enemy, true, eLayer::PostProcess);
    Utility::ForceChangeTransparentFXLayer(player->object(), eLayer::Enemy, true);
    ready(*player);
    player->CreateClone(player->CloneCount, member->CharData.get(), main, sub);
    Add(slot, *player);
  }
}
