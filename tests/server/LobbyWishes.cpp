// The pier of the test server: what can be wished for today, ships that are let in early, and rewards for
// many wishes. The wishes themselves are purchases like all others.

#include "offline/samples.h"
#include "rules/store_prices.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"
#include "state/packet_time.h"

namespace {

constexpr uint32_t kGroup = 1;  // of the missions
constexpr uint32_t kVelsasLanterns = 1000001, kWhatTheyBring = 2000001;

void SetText(PktInfoStr8& text, std::string_view value) { text.str_.assign(value.begin(), value.end()); }

// Everything about a tab follows from the number of its hero, which counts from 1. Hero 3 gets the
// stores 1000005, 1000006, 1000105 and 1000106, the name 1011007 and the description 1011008.
PktInfoTblSvrGuerrillaStore::Piece LanternsOf(uint32_t hero, DateTime now) {
  PktInfoTblSvrGuerrillaStore::Piece tab;
  const auto store = kVelsasLanterns + 2 * (hero - 1);
  // The pictures of the first hero carry no number.
  const std::string number = hero == 1 ? "" : toText(hero);
  SetText(tab.Type, "PICKUP" + toText(hero));
  SetText(tab.UrlBtnImage, "PickupGacha_Banner" + number);
  SetText(tab.UrlBGImage, "PickupGacha_BigBanner" + number);
  SetText(tab.Val1, hero == 1 ? "Limit" : "");
  tab.Name = 1011001 + 2 * hero;
  tab.Desc = tab.Name + 1;
  tab.StoreID1 = store;
  tab.StoreID2 = store + 1;
  tab.StoreID3 = store + 100;
  tab.StoreID4 = store + 101;
  // Open since yesterday and for two more days, so the tab is running at whatever hour the server
  // starts.
  tab.StartDate = ToPktTime(now.addDays(-1));
  tab.EndDate = ToPktTime(now.addDays(2));
  return tab;
}

// Tells what a ship brings. It is no tab of its own, so it has no time.
PktInfoTblSvrGuerrillaStore::Piece Ship(uint32_t id, const std::string& type, const std::string& whose) {
  PktInfoTblSvrGuerrillaStore::Piece ship;
  SetText(ship.Type, type);
  SetText(ship.UrlBGImage, fillIn("RotationShip_{0}", id));
  SetText(ship.Val1, whose);
  ship.Text = id;
  return ship;
}

}  // namespace

// Both the login and the opening of a ship ask here, so they agree on the ship of the day and on
// when it leaves.
PktInfoComTimeAndTID ShipOfToday() {
  const DateTime now = ServerTime().GetTime();
  PktInfoComTimeAndTID turns;
  PktInfoComTimeAndTID::Piece& today = turns.infos_.emplace_back();
  today.tid_ = 1;
  // The time left until the next midnight, added to the time of the server: at 18:00 that is six
  // hours.
  today.tm_ = ServerTime(now.date().addDays(1) - now);
  return turns;
}

void AnnounceWishes(PktInfoUserReflash& announced, DateTime now) {
  for (const auto& tab : {LanternsOf(3, now), LanternsOf(2, now), LanternsOf(1, now),
                          Ship(1, "Weapon", "5,7,12"), Ship(2, "Card", "1"), Ship(3, "Weapon", "15,18,19")})
    announced.store_.infos_.push_back(tab);
  // The rewards run for the same days as the tabs.
  announced.mission_ = SampleWishGifts(kWhatTheyBring, kGroup, now.addDays(-1), now.addDays(2));
  // This is the second store of the first hero's tab. With a LimitValue of 1 the sale holds for
  // one use, until the reset time in the record of the account has passed.
  PktInfoTblSvrStoreSale::Piece& tenADay = announced.sale_.infos_.emplace_back();
  tenADay.TableID = kVelsasLanterns + 1;
  tenADay.DiscountRate = 100;
  tenADay.LimitType = static_cast<uint8_t>(eStoreSaleKind::LimitDate_Day);
  tenADay.LimitValue = 1;
}

void LobbyServer::ReqUserRotationGachaOpen(Client& client, const std::shared_ptr<PktInfoTIDList>& wanted) {
  Account& account = *client.account;
  // A list that doesn't hold exactly one id is treated like id 0.
  const uint32_t id = wanted->tids_.size() == 1 ? wanted->tids_[0] : 0;
  const auto* ship = Tables().FindRotationGacha(static_cast<int32_t>(id));
  // A copy of today's entry, which serves first for comparison and later as the new entry with the
  // same end.
  PktInfoComTimeAndTID::Piece stay = ShipOfToday().infos_.front();
  const auto isThere = [&](const PktInfoComTimeAndTID::Piece& open) {
    // Entries from earlier days stay in the list but end before today does, so they don't stop a
    // ship from being opened again.
    return open.tid_ == id && open.tm_.time_ >= stay.tm_.time_;
  };
  const int32_t sale = CampaignEffect(world, eGuerrillaCampaignType::GC_Rotation_OpenCashSale, 0);
  PktInfoConsumeItem nothingElse;
  Gift price(world, account);
  // Close comes last because it takes the cash; a ship that is unknown or already there costs
  // nothing.
  if (!ship || isThere(stay) || std::ranges::any_of(account.rgacha_.infos_, isThere) ||
      !Close(account, {.cash = GameSupport::GetSalePrice(ship->OpenCash, sale)}, nothingElse, price))
    return Refuse(client, LobbyC2S::Common::ReqUserRotationGachaOpen);
  // May only change now, since the test above needed the id of today's own ship.
  stay.tid_ = id;
  account.rgacha_.infos_.push_back(stay);
  PktInfoUserRGachaOpenAck opened;
  opened.infos_.infos_ = {stay};
  opened.goods_ = price.Pack().retGoods_;
  lobby.AckUserRotationGachaOpen(client.host, opened);
}

// --- Rewards for many wishes

void LobbyServer::CountWishes(Client& client, const GameTable::Store::Param& offer, int32_t count) {
  // Counts single wishes and not purchases: 2 purchases of an offer with a ProductValue of 10 make
  // 20.
  Count(client, eMISSIONTYPE::WM_Con_GachaGetItem, offer.ProductValue * count);
  for (const auto& step : world.announced.mission_.infos_) {
    // Looks only at the first step of each group, because the progress belongs to the group.
    // Otherwise one purchase would be counted once for every step.
    if (step.GroupOrder != 1 || step.Type.GetStr() != "GM_BuyStoreGacha_Cnt" ||
        step.Condition != static_cast<uint32_t>(offer.ProductIndex))
      continue;
    CampaignProgress(*client.account, step.GroupID).count_ +=
        static_cast<uint32_t>(offer.ProductValue * count);
    global.NotiUpdateGllaMission(client.host, client.account->mission_.guerrilla_);
  }
}

void LobbyServer::ReqRewardGllaMission(Client& client, const std::shared_ptr<PktInfoRwdGllaMission>& wanted) {
  Account& account = *client.account;
  PktInfoMission::Guerrilla& missions = account.mission_.guerrilla_;
  PktInfoMission::Guerrilla answer;
  for (const uint32_t group : wanted->groupIDs_.tids_) {
    // Null when the account has no progress in this group, which the search below tests before
    // anything else.
    auto* progress = Find(missions.infos_, &PktInfoMission::Guerrilla::Piece::groupID_, group);
    const auto& steps = world.announced.mission_.infos_;
    const auto step = std::find_if(steps.begin(), steps.end(), [&](const auto& s) {
      // Only the step that is next can be claimed, and only when enough is counted. The count
      // isn't used up: with steps at 10 and 20 and a count of 25, both can be claimed one after
      // the other.
      return progress && s.GroupID == group && s.GroupOrder == progress->step_ && s.Count <= progress->count_;
    });
    if (step == steps.end()) continue;
    MailReward(world, account, *step);
    // Moves on to the next step, so the same reward can't be claimed twice. The answer gets the
    // progress after this.
    ++progress->step_;
    answer.infos_.push_back(*progress);
  }
  // Groups that aren't ready are passed over silently; it is a refusal only if none was.
  if (answer.infos_.empty()) return Refuse(client, GlobalC2S::Common::ReqRewardGllaMission);
  global.NotiAddMail(client.host, PageOf(account, 0, 0));
  global.AckRewardGllaMission(client.host, answer);
}
