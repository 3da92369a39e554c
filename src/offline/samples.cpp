/*
 * Fills the packets for sales, stalls, banners, wish gifts and secret quests with sample entries.
 * Each function begins with an empty packet, appends pieces to its infos_ and returns it; they
 * share no state and can be called in any order. Most entries are fixed here, with times and
 * groups coming from the caller, while the secret quests are drawn from the table. The ids of the
 * festival appear in both SampleSales and SampleFestival and have to agree.
 */
#include "offline/samples.h"

#include "core/enums/stages.h"
#include "state/packet_time.h"
#include "state/records/store.h"

PktInfoTblSvrStoreSale SampleSales() {
  PktInfoTblSvrStoreSale sales;
  // The meaning of `value` depends on the limit: minutes for CycleMinute, a number of purchases
  // for LimitCnt.
  const auto add = [&sales](uint32_t store, uint8_t discount, eStoreSaleKind limit, uint32_t value) {
    sales.infos_.push_back({});
    PktInfoTblSvrStoreSale::Piece& sale = sales.infos_.back();
    sale.TableID = store;
    sale.DiscountRate = discount;
    sale.LimitType = static_cast<uint8_t>(toNumber(limit));
    sale.LimitValue = value;
  };
  constexpr uint32_t kDay = 1440;  // minutes
  add(7, 100, eStoreSaleKind::CycleMinute, kDay);
  add(8, 25, eStoreSaleKind::CycleMinute, kDay);
  add(5, 50, eStoreSaleKind::CycleMinute, kDay);
  constexpr uint32_t kFestivalRobe = 601, kVelsa = 1101, kMirenne = 1102, kThreeSnacks = 1404;
  add(kFestivalRobe, 25, eStoreSaleKind::LimitCnt, 1);
  add(kVelsa, 25, eStoreSaleKind::LimitCnt, 1);  // a newcomer can meet one of them at once
  add(kMirenne, 25, eStoreSaleKind::LimitCnt, 1);
  // A rate of 0 lowers no price; the entry is there for its limit, here two purchases.
  add(kThreeSnacks, 0, eStoreSaleKind::LimitCnt, 2);
  // The same ids as the first pair in SampleFestival: change them together.
  constexpr uint32_t kCard = 1601, kGem = 1602;  // of the festival
  add(kCard, 0, eStoreSaleKind::LimitCnt, 1);
  add(kGem, 20, eStoreSaleKind::CycleMinute, kDay);
  // Not reduced, but limited to one purchase for each id.
  for (const uint32_t store : {17, 18, 19, 20, 21, 22, 2001, 2002, 2003, 2004, 2005, 2006})
    add(store, 0, eStoreSaleKind::LimitCnt, 1);
  return sales;
}

PktInfoTblSvrGuerrillaStore SampleFestival(engine::DateTime serverTime) {
  constexpr int32_t kDays = 30;
  PktInfoTblSvrGuerrillaStore windows;
  // A window holds two neighbouring ids, so 1601 stands for 1601 and 1602, and 1603 for 1603 and
  // 1604. Both windows open at the given time and last equally long.
  for (const uint32_t first : {1601u, 1603u}) {
    windows.infos_.push_back({});
    PktInfoTblSvrGuerrillaStore::Piece& window = windows.infos_.back();
    window.StartDate = ToPktTime(serverTime);
    window.EndDate = ToPktTime(serverTime.addDays(kDays));
    window.StoreID1 = first;
    window.StoreID2 = first + 1;
  }
  return windows;
}

PktInfoTblSvrBanner SampleBanners(engine::DateTime from, engine::DateTime to) {
  constexpr std::pair<std::string_view, std::string_view> kBanners[] = {{"PickupGacha_Banner", "PICKUP1"},
                                                                        {"PickupGacha_Banner2", "PICKUP2"},
                                                                        {"PickupGacha_Banner3", "PICKUP3"},
                                                                        {"RollGachaBanner2", "CASH"},
                                                                        {"RollGachaBanner3", "GOLD"}};
  // Copies by the length of the view and adds no closing zero.
  const auto set = [](PktInfoStr8& text, std::string_view value) {
    text.str_.assign(value.begin(), value.end());
  };
  uint32_t text = 1011003;  // the name and the description of each, one after the other
  PktInfoTblSvrBanner banners;
  for (const auto& [picture, tab] : kBanners) {
    PktInfoTblSvrBanner::Piece& banner = banners.infos_.emplace_back();
    // Two ids are used up per banner, name first: 1011003 and 1011004 for the first, 1011011 and
    // 1011012 for the fifth. A banner put in between shifts the texts of those behind it.
    banner.Name = text++;
    banner.Desc = text++;
    set(banner.URL, picture);
    set(banner.FuncTP, "UIPANEL");
    set(banner.FuncVal1, "GACHA");
    set(banner.FuncVal2, tab);
    banner.StartDate = ToPktTime(from);
    banner.EndDate = ToPktTime(to);
  }
  return banners;
}

PktInfoTblSvrGuerrillaMission SampleWishGifts(uint32_t draw, uint32_t group, engine::DateTime start,
                                              engine::DateTime end) {
  constexpr uint32_t kTicket = 20101, kVoucher = 20103, kStar = 20109;
  constexpr uint32_t kReason = 10150;  // of the letters that bring them
  constexpr std::string_view kType = "GM_BuyStoreGacha_Cnt";
  PktInfoTblSvrGuerrillaMission gifts;
  // The first pair spells out its type, from which the bare braces after it take theirs.
  for (const auto& [wishes, item] : {std::pair(10u, kTicket), {30u, kVoucher}, {50u, kStar}}) {
    PktInfoTblSvrGuerrillaMission::Piece& step = gifts.infos_.emplace_back();
    step.Type.str_.assign(kType.begin(), kType.end());
    step.Name = kReason;
    step.StartDate = ToPktTime(start);
    step.EndDate = ToPktTime(end);
    // Ties the count to this one draw, while `group` joins the three steps into a single series.
    step.Condition = draw;
    step.Count = wishes;
    step.GroupID = group;
    // The piece is already in the list, so the order runs from 1: 10 wishes are step 1, 30 step 2
    // and 50 step 3.
    step.GroupOrder = static_cast<uint32_t>(gifts.infos_.size());
    step.RewardType = toNumber(eREWARDTYPE::ITEM);
    step.RewardIndex = item;
    step.RewardValue = 1;
  }
  return gifts;
}

PktInfoSecretQuestOpt SampleSecretQuests(const GameTable& rows) {
  PktInfoSecretQuestOpt quests;
  for (const GameTable::Stage::Param& stage : rows.Stages) {
    if (stage.StageType != toNumber(eSTAGETYPE::STAGE_SECRET)) continue;
    // Rules belong to a stage by its ID as their group. A stage without any is still listed, with
    // 0 as its set, so no secret stage drops out.
    const auto* rules =
        rows.FindSecretQuestBOSet([&stage](const auto& row) { return row.GroupID == stage.ID; });
    PktInfoSecretQuestOpt::Piece& quest = quests.infos_.emplace_back();
    quest.groupID_ = static_cast<uint32_t>(stage.ID);
    quest.lvNo_ = 1;
    quest.boSet_ = static_cast<uint16_t>(rules ? rules->StageBOSet : 0);
  }
  return quests;
}
