// What the lobby server does with events: boxes that the player draws from, and rewards to trade for.

#include "economy/event_boxes.h"
#include "rules/event_pictures.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

using Record = PktInfoEventReward::Piece;

eEventRewardKind KindOf(const economy::EventSet& event) {
  return static_cast<eEventRewardKind>(event.EventType);
}

// Without a step each record is compared with its own step, which is always equal, so the first
// record of the event is found whatever its step is.
Record* FindRecord(Account& account, uint32_t eventId, std::optional<uint8_t> step = {}) {
  auto& records = account.events_.reward_.infos_;
  const auto found = std::ranges::find_if(records, [&](const Record& record) {
    return record.tableID_ == eventId && record.step_ == step.value_or(record.step_);
  });
  return found == records.end() ? nullptr : &*found;
}

// The economy's functions work on lists of int32_t, the record has slots of a fixed number. This
// makes a copy, so the record changes only through SetLeft.
std::vector<int32_t> LeftIn(const Record& record) { return {record.cnts_.begin(), record.cnts_.end()}; }
// Clears all slots first, so a shorter list leaves zeros behind it and no old counts. Of a longer
// list only as much is kept as there are slots.
void SetLeft(Record& record, const std::vector<int32_t>& left) {
  record.cnts_ = {};
  std::copy_n(left.begin(), std::min(left.size(), record.cnts_.size()), record.cnts_.begin());
}

}  // namespace

// Trades have a record for each step, boxes one for the box that is open.
void BeginEvents(Account& account) {
  for (const economy::EventSet& event : Tables().EventSets) {
    const bool isTrade = KindOf(event) == eEventRewardKind::EXCHANGE;
    // Steps are numbered from 1. A box event runs through this once, and its record begins with
    // box 1.
    const int32_t steps = isTrade ? economy::StepCount(Tables(), event) : 1;
    for (int32_t step = 1; step <= steps; ++step) {
      // A box is looked for without its step. The player may have reached box 3, and asking for
      // step 1 would then add a second record for the same event.
      const auto known = isTrade ? std::optional(static_cast<uint8_t>(step)) : std::nullopt;
      // Existing records are left as they are, so this can be called again for an account that has
      // already played, and adds just the events and steps it lacks.
      if (FindRecord(account, static_cast<uint32_t>(event.EventID), known)) continue;
      Record& record = account.events_.reward_.infos_.emplace_back();
      record.tableID_ = static_cast<uint32_t>(event.EventID);
      record.step_ = static_cast<uint8_t>(step);
      SetLeft(record, economy::FullBox(Tables(), event, step));
    }
  }
}

PktInfoTblSvrBanner EventBanners() {
  PktInfoTblSvrBanner banners;
  for (const economy::EventSet& event : Tables().EventSets)
    for (const auto& [type, name] : enumEntries<eBannerType>()) {
      const std::string picture = GameSupport::GetEventPicture(event, type);
      // Not every event has a picture for every type of banner, and those without one get no
      // banner.
      if (picture.empty()) continue;
      auto& banner = banners.infos_.emplace_back();
      // The dates are counted from the moment of the call, so every event in the table is running
      // whenever the client asks.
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
  const economy::EventSet* event = Tables().FindEventSet(static_cast<int32_t>(wanted->eventID_));
  // Asked for with the step. For a trade this selects the record, and for boxes it refuses a draw
  // from a box that isn't the open one.
  Record* record = FindRecord(account, wanted->eventID_, wanted->step_);
  Gift gift(world, account);
  PktInfoEventRewardTake answer;
  // Nothing is changed yet: the deal holds what would be left, and the record keeps its counts
  // until Close has succeeded.
  const auto deal = event && record ? economy::TakeEventReward(Tables(), *event, record->step_,
                                                               LeftIn(*record), wanted->cnt_, wanted->idx_)
                                    : std::nullopt;
  if (!deal || !Close(account, *deal, answer.maters_, gift))
    return Refuse(client, GlobalC2S::Common::ReqEventRewardTake);
  SetLeft(*record, deal->left);
  answer.products_ = gift.Pack();
  // Copied after SetLeft, so that the client sees the new counts.
  answer.reward_.infos_ = {*record};
  global.AckEventRewardTake(client.host, answer);
}

void LobbyServer::ReqEventRewardReset(Client& client, uint32_t eventId) {
  const economy::EventSet* event = Tables().FindEventSet(static_cast<int32_t>(eventId));
  // No step is given, because there is one record for the event and it stands for whichever box is
  // open.
  Record* record = FindRecord(*client.account, eventId);
  // Of all kinds of events only RESET_LOTTERY can be reset. Trades are refused here, so their
  // steps never move.
  if (!event || !record || KindOf(*event) != eEventRewardKind::RESET_LOTTERY)
    return Refuse(client, GlobalC2S::Common::ReqEventRewardReset);
  // The step must change before the box is filled below, since FullBox is asked for the contents
  // of the new one.
  record->step_ = static_cast<uint8_t>(economy::NextBox(Tables(), *event, record->step_));
  // Goes up by one with each reset, while step_ is whatever NextBox returns.
  ++record->value_;
  SetLeft(*record, economy::FullBox(Tables(), *event, record->step_));
  PktInfoEventRewardReset answer;
  answer.eventID_ = eventId;
  answer.add_.infos_ = {*record};
  global.AckEventRewardReset(client.host, answer);
}
