// Missions that cards are sent on.

#include "rules/dispatches.h"
#include "offline/NetLocalSvr.h"
#include "offline/dispatch_answers.h"
#include "requests/answers.h"
#include "state/times.h"

namespace {

// Null for a place that has not been opened yet.
Shared<Dispatch> Find(int32_t place) { return firstOf(account().Dispatches, &Dispatch::TableID, place); }

// False when there is too little.
bool TakeGoods(int32_t goods, int32_t price, PktInfoGoods& left) {
  const auto type = static_cast<eGOODSTYPE>(goods);
  UserData& user = *account().UserData;
  // Nothing is taken unless the whole price is there.
  if (!user.IsGoods(type, price)) return false;
  user.SubGoods(type, price);
  PktInfoGoods::Piece& rest = left.infos_.emplace_back();
  rest.type_ = type;
  // The record tells what is left after paying, not what was paid.
  rest.value_ = static_cast<uint64_t>(user.GetGoods(type));
  return true;
}

// As it is saved: only cards that are away belong to it.
struct KeptDispatch {
  int32_t place = 0, mission = 0;
  DateTime end;
  std::array<int64_t, 5> cards{};  // by their positions

  // Serves both saving and loading, so the keys must stay as they are for earlier saves to be
  // read.
  void Persist(Saved& saved, int32_t n) {
    saved("Dispatch_TableID_", n, place);
    saved("Dispatch_MissionID_", n, mission);
    saved("Dispatch_EndTime_", n, end);
    saved("Dispatch_Cards_", n, cards);
  }
};

}  // namespace

void NetLocalSvr::PersistDispatches(Saved& saved) {
  SharedList<KeptDispatch> kept;
  for (const auto& dispatch : account().Dispatches) {
    KeptDispatch& keeps = *kept.emplace_back(std::make_shared<KeptDispatch>());
    keeps.place = dispatch->TableID;
    keeps.mission = dispatch->MissionID;
    keeps.end = dispatch->EndTime;
    // A place whose mission still waits keeps only zeros. For one that is away, the index in the
    // array is the card's position, and an empty position stays 0.
    for (size_t i = 0; i < keeps.cards.size() && GameSupport::IsDispatchAway(*dispatch); ++i)
      if (const auto card = GameSupport::GetDispatchCard(*dispatch, static_cast<int32_t>(i)))
        keeps.cards[i] = card->CardUID;
  }
  saved.list("DispatchList_Count", kept);
  // From here on the account is rebuilt from what was loaded.
  if (!saved.isLoading()) return;

  account().Dispatches.clear();
  for (const auto& keeps : kept) {
    // Cards get their positions back from the index they were kept at, before the dispatch is
    // made. They have to be in the account by now, since a uid that finds no card is passed over.
    for (size_t i = 0; i < keeps->cards.size(); ++i)
      if (const auto card = account().GetCardData(keeps->cards[i]))
        card->SetPos(keeps->place, toNumber(eContentsPosKind::DISPATCH), static_cast<int32_t>(i));
    account().Dispatches.push_back(std::make_shared<Dispatch>(keeps->mission, keeps->place, keeps->end));
  }
}

void NetLocalSvr::Proc_ReqDispatchOpen(int32_t tableid, const Done& done) {
  const auto* place = Rows().FindCardDispatchSlot(tableid);
  // Places are opened in order: with two open, only number 3 can follow.
  const bool isNext = tableid == std::ssize(account().Dispatches) + 1;
  const auto opened = std::make_shared<PktInfoDispatchOpen>();
  // TakeGoods stands last in the test because it pays at once; if it came earlier, a request
  // refused for another reason would still cost something.
  if (!place || !isNext || account().UserData->Level < place->NeedRank ||
      !TakeGoods(place->OpenGoods, place->OpenValue, opened->goods_))
    return done(1, nullptr);
  opened->opens_ = OfferMission(*place);
  // The answer is applied to the account in the same way as any acknowledgement, and this must
  // happen before Store writes the account down.
  RecvAckDispatchOpen(opened);
  done(Store() ? 0 : kNotStored, opened);
}

void NetLocalSvr::Proc_ReqDispatchChange(int32_t tableid, const Done& done) {
  const auto* place = Rows().FindCardDispatchSlot(tableid);
  const auto dispatch = Find(tableid);
  const auto changed = std::make_shared<PktInfoDispatchChange>();
  // A mission cannot be exchanged while cards are away on it. As above, the payment comes after
  // the other tests.
  if (!place || !dispatch || GameSupport::IsDispatchAway(*dispatch) ||
      !TakeGoods(place->ChangeGoods, place->ChangeValue, changed->goods_))
    return done(1, nullptr);
  // The present mission is named so that the draw leaves it out.
  changed->changes_ = OfferMission(*place, dispatch->MissionID);
  RecvAckDispatchChange(changed);
  done(Store() ? 0 : kNotStored, changed);
}

void NetLocalSvr::Proc_ReqDispatchOper(int32_t tableid, const Uids& carduids, const Done& done) {
  const auto dispatch = Find(tableid);
  SharedList<CardData> cards;
  // Unknown uids enter as null, so the list keeps the length and order of the request for
  // CanSendCards to judge.
  for (const int64_t uid : carduids) cards.push_back(account().GetCardData(uid));
  if (!dispatch || !GameSupport::CanSendCards(*dispatch, cards)) return done(1, nullptr);
  const auto sent = std::make_shared<PktInfoDispatchOperAck>(
      SendCards(*dispatch, {carduids.begin(), carduids.end()},
                GameSupport::GetServerTimeByLocalTime(GameSupport::GetCurrentServerTime())));
  RecvAckDispatchOperation(sent);
  done(Store() ? 0 : kNotStored, sent);
}

// Whoever is called back early brings nothing, and the mission waits for the next ones.
void NetLocalSvr::Proc_ReqDispatchOperConfirm(int32_t tableid, const Done& done) {
  const auto* place = Rows().FindCardDispatchSlot(tableid);
  const auto dispatch = Find(tableid);
  if (!place || !dispatch || !GameSupport::IsDispatchAway(*dispatch)) return done(1, nullptr);
  const auto home = std::make_shared<PktInfoDispatchOperConfirmAck>();
  // Decides all that follows: a finished mission brings its reward and a new offer, while an early
  // return tells the same mission again, without an end.
  home->operEndFlag_ = dispatch->EndTime <= GameSupport::GetCurrentServerTime();
  home->opers_ = home->operEndFlag_ ? OfferMission(*place, dispatch->MissionID)
                                    : TellDispatch(tableid, dispatch->MissionID);
  // The cards are noted while the dispatch still has them, before the answer is applied below.
  for (const auto& card : dispatch->UsingCardData)
    home->outCards_.uids_.push_back(static_cast<uint64_t>(card->CardUID));
  // The reward is that of the mission just done, so it is granted before the answer puts the next
  // mission in its place.
  if (const auto* mission = dispatch->TableData; mission && home->operEndFlag_)
    Grant(mission->RewardType, mission->RewardIndex, mission->RewardValue);
  RecvAckDispatchOperationConfirm(home);
  // Even when storing fails the record goes along, since the account in memory has already
  // changed.
  done(Store() ? 0 : kNotStored, home);
}
