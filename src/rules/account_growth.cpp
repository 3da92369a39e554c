/*
 * Works out the account's level and AP from the configuration, the level table and the account,
 * and checks whether a battle's tickets can be paid. Questions about experience go through one
 * curve built from the configuration. The ticket checks share a helper that, on a lack, also shows
 * a message and makes an offer.
 */
#include "rules/account_growth.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "rules/growth.h"
#include "rules/requirements.h"
#include "rules/screen_hooks.h"
#include "rules/user_buffs.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

LevelCurve curve() {
  const GameConfig& config = CurrentGameConfig();
  return {config.AccountLevelUpGroup, 1, config.AccountMaxLevel};
}

bool hasTickets(eGOODSTYPE kind, int32_t count, int32_t storeId) {
  if (account().UserData->IsGoods(kind, count)) return true;
  // The texts for a lack must stand in the order of eGOODSTYPE: kind 2 shows the text at
  // GOODSTYPE_LACK_START + 2.
  Screens::Instance().ShowToast(TextOf(toNumber(eTEXTID::GOODSTYPE_LACK_START) + toNumber(kind)));
  OfferTickets(kind, storeId);
  return false;
}

}  // namespace

bool IsMaxAccountLevel(int32_t level) { return level >= CurrentGameConfig().AccountMaxLevel; }
void GetAccountLevelExpMinMax(int32_t level, int32_t& min, int32_t& max) { curve().Bounds(level, min, max); }
float GetAccountLevelExpGauge(int32_t level, int32_t exp) { return curve().Gauge(level, exp); }
int32_t GetAccountExpLevel(int32_t exp) { return curve().LevelAt(exp); }
int32_t GetRemainAccountExpToMaxLevel(int32_t userexp) { return curve().RemainingToMax(userexp); }

int32_t GetMaxAP(bool isCharAddCK) {
  const int32_t atRank = GetMaxAPByRank(account().UserData->Level, isCharAddCK);
  return isCharAddCK ? atRank + GetFavorBuffValue(eBuffEffectType::Buff_MaxAP) : atRank;
}

int32_t GetMaxAPByRank(int32_t nRank, bool isCharAddCK) {
  const auto* row = rowAt(Rows().LevelUps, &GameTable::LevelUp::Param::Group, curve().group, nRank);
  // A rank without a row counts as 0 AP here.
  const int32_t atLevel = row ? row->Value1 : 0;
  if (!isCharAddCK) return atLevel;
  const auto characters = static_cast<int32_t>(account().CharList.size());
  const Shared<BuffEffectData> buff = GetUserBuffEffectData(eBuffEffectType::Buff_MaxAP);
  // With Value1 100, 5 characters at CharOpenAddAP 2 and a buff of 10 this gives 120; GetMaxAP
  // then adds its favour buff, say 4, for 124.
  return atLevel + CurrentGameConfig().CharOpenAddAP * characters + (buff ? buff->TableData->Value : 0);
}

bool IsCheckTicketAP(int32_t ticket) {
  return hasTickets(eGOODSTYPE::AP, ticket, CurrentGameConfig().TicketAPStoreID);
}
bool IsCheckTicketBP(int32_t ticket) {
  return hasTickets(eGOODSTYPE::BP, ticket, CurrentGameConfig().TicketBPStoreID);
}

}  // namespace GameSupport
