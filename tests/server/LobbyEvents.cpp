// What the lobby server does with events: boxes that the player draws from, and rewards to trade for.

#include <numeric>

#include "core/CurrentGameConfig.h"
#include "engine/math/random.h"
#include "rules/event_pictures.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

using EventRow = GameTable::EventSet::Param;
using Record = PktInfoEventReward::Piece;

eEventRewardKind KindOf(const EventRow& event) { return static_cast<eEventRewardKind>(event.EventType); }

Record* FindRecord(Account& account, uint32_t eventId, std::optional<uint8_t> step = {}) {
  auto& records = account.events_.reward_.infos_;
  const auto found = std::ranges::find_if(records, [&](const Record& record) {
    return record.tableID_ == eventId && record.step_ == step.value_or(record.step_);
  });
  return found == records.end() ? nullptr : &*found;
}

template <class Row>
std::vector<const Row*> RowsOf(const Record& record, const Sheet<Row>& sheet) {
  std::vector<const Row*> rows;
  for (const Row& row : sheet)
    if (row.EventID == static_cast<int32_t>(record.tableID_) && row.RewardStep == record.step_)
      rows.push_back(&row);
  return rows;
}

void Fill(Record& record, const EventRow& event) {
  record.cnts_ = {};
  size_t i = 0;
  if (KindOf(event) == eEventRewardKind::EXCHANGE)
    for (const auto* row : RowsOf(record, Tables().EventExchangeRewards))
      record.cnts_[i++] = static_cast<uint8_t>(row->ExchangeCnt);
  else
    for (const auto* row : RowsOf(record, Tables().EventResetRewards))
      record.cnts_[i++] = static_cast<uint8_t>(row->RewardCnt);
}

template <class Row>
void Give(Gift& gift, const Row& row) {
  gift.Add(eREWARDTYPE{static_cast<uint8_t>(row.ProductType)}, row.ProductIndex, row.ProductValue);
}

// Each thing in the box is as likely as any other.
bool Draw(Account& account, const EventRow& event, Record& record, int32_t count, Gift& gift,
          PktInfoConsumeItem& paid) {
  const auto rows = RowsOf(record, Tables().EventResetRewards);
  const GameTable::ItemReqList::Param price{.ItemID1 = event.EventItemID1,
                                            .Count1 = count * CurrentGameConfig().EvtResetGachaReqCnt};
  int32_t left = std::accumulate(record.cnts_.begin(), record.cnts_.end(), 0);
  if (count < 1 || left < count || !Pay(account, &price, paid)) return false;
  for (; count > 0; --count) {
    int32_t drawn = random::below(0, left--);
    size_t place = 0;
    while (drawn >= record.cnts_[place]) drawn -= record.cnts_[place++];
    --record.cnts_[place];
    Give(gift, *rows[place]);
  }
  return true;
}

bool Trade(Account& account, Record& record, uint8_t index, Gift& gift, PktInfoConsumeItem& paid) {
  const auto rows = RowsOf(record, Tables().EventExchangeRewards);
  if (index >= rows.size()) return false;
  const auto& row = *rows[index];
  const bool isLimited = row.ExchangeCnt != 0;
  const GameTable::ItemReqList::Param price{.ItemID1 = row.ReqItemID1,
                                            .Count1 = row.ReqItemCnt1,
                                            .ItemID2 = row.ReqItemID2,
                                            .Count2 = row.ReqItemCnt2,
                                            .ItemID3 = row.ReqItemID3,
                                            .Count3 = row.ReqItemCnt3};
  if ((isLimited && record.cnts_[index] == 0) || !Pay(account, &price, paid)) return false;
  if (isLimited) --record.cnts_[index];
  Give(gift, row);
  return true;
}

}  // namespace

void BeginEvents(ServerWorld& world, Account& account) {
  constexpr uint8_t kMostSteps = 3;
  constexpr int32_t kPlenty = 500;
  Gift gift(world, account);
  for (const EventRow& event : Tables().EventSets) {
    for (const int32_t item : {event.EventItemID1, event.EventItemID2, event.EventItemID3})
      gift.Add(eREWARDTYPE::ITEM, item, kPlenty);
    for (uint8_t step = 1; step <= (KindOf(event) == eEventRewardKind::EXCHANGE ? kMostSteps : 1); ++step) {
      Record& record = account.events_.reward_.infos_.emplace_back();
      record.tableID_ = static_cast<uint32_t>(event.EventID);
      record.step_ = step;
      Fill(record, event);
    }
  }
}

PktInfoTblSvrBanner EventBanners() {
  PktInfoTblSvrBanner banners;
  for (const EventRow& event : Tables().EventSets)
    for (const auto& [type, name] : enumEntries<eBannerType>()) {
      const std::string picture = GameSupport::GetEventPicture(event, type);
      if (picture.empty()) continue;
      auto& banner = banners.infos_.emplace_back();
      banner.StartDate = ServerTime(TimeSpan::fromDays(-1));
      banner.EndDate = ServerTime(TimeSpan::fromDays(30));
      banner.Type = static_cast<uint8_t>(type);
      banner.TypeValue = static_cast<uint32_t>(event.EventID);
      banner.URL.str_ = banner.URL_Add1.str_ = {picture.begin(), picture.end()};
    }
  return banners;
}

void LobbyServer::ReqEventRewardTake(Client& client, const std::shared_ptr<PktInfoEventRewardReq>& wanted) {
  Account& account = *client.account;
  const EventRow* event = Tables().FindEventSet(static_cast<int32_t>(wanted->eventID_));
  Record* record = FindRecord(account, wanted->eventID_, wanted->step_);
  Gift gift(world, account);
  PktInfoEventRewardTake answer;
  const bool isDone = event && record &&
                      (KindOf(*event) == eEventRewardKind::EXCHANGE
                           ? Trade(account, *record, wanted->idx_, gift, answer.maters_)
                           : Draw(account, *event, *record, wanted->cnt_, gift, answer.maters_));
  if (!isDone) return Refuse(client, GlobalC2S::Common::ReqEventRewardTake);
  answer.products_ = gift.Pack();
  answer.reward_.infos_ = {*record};
  global.AckEventRewardTake(client.host, answer);
}

// The last box comes again and again.
void LobbyServer::ReqEventRewardReset(Client& client, uint32_t eventId) {
  const EventRow* event = Tables().FindEventSet(static_cast<int32_t>(eventId));
  Record* record = FindRecord(*client.account, eventId);
  if (!event || !record || KindOf(*event) != eEventRewardKind::RESET_LOTTERY)
    return Refuse(client, GlobalC2S::Common::ReqEventRewardReset);
  ++record->step_;
  if (RowsOf(*record, Tables().EventResetRewards).empty()) --record->step_;
  ++record->value_;
  Fill(*record, *event);
  PktInfoEventRewardReset answer;
  answer.eventID_ = eventId;
  answer.add_.infos_ = {*record};
  global.AckEventRewardReset(client.host, answer);
}
