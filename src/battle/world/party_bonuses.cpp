/*
 * Turns a party's cards, awakened skills and badges into bonuses on its characters.
 * AddPartyOptions hands option sets to a single player, whereas AddBadgeStats goes over the whole
 * party, since some badge options belong to a particular slot. It first notes the characters'
 * values, then works out a rate for each option and passes it to the characters concerned or to
 * the caller's function.
 */
#include "battle/world/party_bonuses.h"

#include "assets/config/game_config.h"
#include "battle/player/Player.h"
#include "state/GameInfo.h"

void AddPartyOptions(Player& player, int32_t cardFormation, const SharedList<AwakenSkillInfo>& awakened) {
  const auto& rows = *account().GameTable;
  if (const auto* formation = rows.FindCardFormation(cardFormation))
    for (const int32_t set : {formation->FormationBOSetID1, formation->FormationBOSetID2})
      player.AddBOCharBattleOptionSet(set, 1);
  for (const auto& skill : awakened) {
    const auto* row = skill && skill->Level > 0 ? rows.FindAwakeSkill(skill->TableId) : nullptr;
    if (!row) continue;
    for (const int32_t set : {row->SptAddBOSetID1, row->SptAddBOSetID2})
      player.AddBOCharBattleOptionSet(set, skill->Level);
  }
}

void AddBadgeStats(const std::vector<Ref<Player>>& characters, const SharedList<BadgeData>& badges,
                   const std::function<void(eBadgeOptType, float)>& other) {
  if (badges.empty()) return;
  struct Before {
    float life = 0, attack = 0, defence = 0, critical = 0;
  };
  // Taken before the first raise and indexed like the characters, with zeros for gaps. Each raise
  // is given these values, so the order of the badges doesn't matter.
  std::vector<Before> before;
  for (const Player* one : characters)
    before.push_back(one ? Before{one->maxHp, one->attackPower, one->defenceRate, one->criticalRate}
                         : Before{});

  // The first option of the first badge sets the main option. If that place is empty it is 0,
  // which no option below can match, as those under 1 are skipped.
  const int32_t mainOption = badges.front() ? badges.front()->OptID[0] : 0;
  const auto mainCount =
      static_cast<size_t>(mainOption > 0 ? GameSupport::GetMainOptEquipCnt(badges, mainOption) : 0);
  const std::vector<float>& setRates = account().GameConfig->BadgeSetAddRate;

  const auto raise = [&](eBadgeOptType kind, float rate) {
    using enum eBadgeOptType;
    if (kind < StartCharUp) {
      if (other && kind != None) other(kind, rate);
      return;
    }
    for (size_t slot = 0; slot < characters.size(); ++slot) {
      Player* player = characters[slot];
      if (!player) continue;
      // Kinds from StartCharUp on also name a slot: StartCharUp + 2 raises life and attack of
      // characters[2] alone. Closing the gaps in the list would therefore give the bonus to the
      // wrong character.
      const bool isItsTurn = toNumber(kind) - toNumber(StartCharUp) == static_cast<int32_t>(slot);
      if (kind == CharHPUp || isItsTurn) player->AddMaxHp(before[slot].life, rate);
      if (kind == CharATKUp || isItsTurn) player->AddAttackPower(before[slot].attack, rate);
      if (kind == CharDEFUp) player->AddDefenceRate(before[slot].defence, rate);
      if (kind == CharCRIUp) player->AddCriticalRate(before[slot].critical, rate);
    }
  };
  for (const auto& badge : badges) {
    if (!badge) continue;
    for (size_t i = 0; i < badge->OptID.size(); ++i) {
      const auto* row = badge->OptID[i] >= 1 ? account().GameTable->FindBadgeOpt(badge->OptID[i]) : nullptr;
      if (!row) continue;
      // The badge's level adds to the option's value before scaling: an effect of 5, a value of 10
      // and level 2 give 5 * 12 / 1000 = 0.06. For the main option a set rate of 0.5 makes it
      // 0.09. A count beyond the table adds nothing.
      float rate = static_cast<float>(row->IncEffectValue * (badge->OptVal[i] + badge->Level)) / 1000;
      if (badge->OptID[i] == mainOption && mainCount < setRates.size()) rate += rate * setRates[mainCount];
      raise(GameSupport::GetBadgeOptType(*row), rate);
    }
  }
}
