// Memberships that are bought for a while, and what works for the account meanwhile.

#include "assets/config/game_config.h"
#include "offline/NetLocalSvr.h"
#include "state/times.h"

namespace {

// As they are saved
struct KeptMembership {
  int32_t id = 0;
  DateTime end;

  // Saving and loading both go through these names, so what one writes the other finds; n tells
  // the records of a list apart.
  void Persist(Saved& saved, int32_t n) {
    saved("Membership_ID_", n, id);
    saved("Membership_End_", n, end);
  }
};
struct KeptBuff : KeptMembership {
  // Hides the one of the base, which isn't virtual: handled as a plain KeptMembership, a buff
  // would land under the membership names.
  void Persist(Saved& saved, int32_t n) {
    saved("AccountBuff_ID_", n, id);
    saved("AccountBuff_End_", n, end);
  }
};

void PlaceMembership(int32_t id, DateTime end) {
  MonthlyData& membership =
      firstOrNew(account().UserMonthlyData->MonthlyDataList, &MonthlyData::MonthlyTableID, int64_t{id});
  membership.MonthlyTableID = id;
  membership.MonthlyEndTime = end;
}

void PlaceBuff(int32_t id, DateTime end) {
  BuffEffectData& buff =
      firstOrNew(account().UserBuffEffectData->BuffEffectDataList, &BuffEffectData::BuffTableID, int64_t{id});
  buff.BuffTableID = id;
  buff.BuffEndTime = end;
  buff.TableData = Rows().FindBuff(id);
  if (buff.TableData) buff.BuffEffectType = enumValue(buff.TableData->Type, eBuffEffectType::NONE);
}

// What still runs goes on behind its end.
DateTime Prolonged(DateTime end, int32_t days) {
  // With 3 days left, 30 more end in 33 days; ended yesterday, or not begun yet, they end 30 days
  // from now.
  return std::max(end, GameSupport::GetCurrentServerTime()).addDays(days);
}

}  // namespace

// Those of favour follow from the characters.
void NetLocalSvr::PersistMemberships(Saved& saved) {
  SharedList<KeptMembership> memberships;
  SharedList<KeptBuff> buffs;
  if (!saved.isLoading()) {
    for (const auto& data : account().UserMonthlyData->MonthlyDataList)
      memberships.push_back(std::make_shared<KeptMembership>(
          KeptMembership{static_cast<int32_t>(data->MonthlyTableID), data->MonthlyEndTime}));
    // Buffs without a row are kept too; those with a UseType other than 0 are left out.
    for (const auto& data : account().UserBuffEffectData->BuffEffectDataList)
      if (!data->TableData || data->TableData->UseType == 0)
        buffs.push_back(std::make_shared<KeptBuff>(
            KeptBuff{{static_cast<int32_t>(data->BuffTableID), data->BuffEndTime}}));
  }
  saved.list("Membership_Count", memberships);
  saved.list("AccountBuff_Count", buffs);
  // Saving ends here; what follows would empty the live lists.
  if (!saved.isLoading()) return;
  account().UserMonthlyData->MonthlyDataList.clear();
  // The same test as for saving: a buff that was left out there has no kept record to come back
  // from, so it has to stay here.
  std::erase_if(account().UserBuffEffectData->BuffEffectDataList,
                [](const auto& buff) { return !buff->TableData || buff->TableData->UseType == 0; });
  for (const auto& kept : memberships) PlaceMembership(kept->id, kept->end);
  for (const auto& kept : buffs) PlaceBuff(kept->id, kept->end);
}

void NetLocalSvr::Join(int32_t membership, Rewards& rewards) {
  const auto running =
      firstOf(account().UserMonthlyData->MonthlyDataList, &MonthlyData::MonthlyTableID, membership);
  // The old end is looked up before it is overwritten, so that a renewal adds to it.
  PlaceMembership(membership, Prolonged(running ? running->MonthlyEndTime : DateTime(),
                                        CurrentGameConfig().MonthlyFeeTotalDay));
  // A renewal brings the reward again; without a row the membership still runs, but brings none.
  if (const auto* row = Rows().FindMonthlyFee(membership))
    GrantAll(economy::AllOf(Rows(), row->RewardID), rewards);
}

void NetLocalSvr::GrantBuff(int32_t id, int32_t days) {
  const auto* row = Rows().FindBuff(id);
  // Unlike in Join, an id without a row changes nothing.
  if (!row) return;
  const auto running =
      firstOf(account().UserBuffEffectData->BuffEffectDataList, &BuffEffectData::BuffTableID, id);
  PlaceBuff(row->ID, Prolonged(running ? running->BuffEndTime : DateTime(), days));
}
