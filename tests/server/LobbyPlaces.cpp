// What the lobby server does with the places where work goes on: missions that cards are sent on.

#include "offline/dispatch_answers.h"
#include "rules/dispatches.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

using Piece = PktInfoDispatch::Piece;
using DispatchPlace = GameTable::CardDispatchSlot::Param;
using namespace LobbyC2S;

// The table's row with needs and prices; FindPlace gives the account's own state of the same
// place.
const DispatchPlace* PlaceRowOf(uint32_t place) {
  return Tables().FindCardDispatchSlot(static_cast<int32_t>(place));
}
Piece* FindPlace(Account& account, uint32_t place) {
  return Find(account.dispatches_.infos_, &Piece::tableID_, place);
}
// Stays true after the time has run out: the cards are away until the player confirms, which then
// decides whether there is a reward.
bool IsAway(const Piece& place) { return place.operEndTime_.time_ != 0; }

// False when there is too little.
bool TakeGoods(Account& account, int32_t goods, int32_t price, PktInfoGoods& left) {
  const auto type = static_cast<eGOODSTYPE>(goods);
  uint64_t& owned = Goods(account, type);
  // The balance is unsigned, so it is compared before the subtraction. When there is too little,
  // neither the account nor the answer changes.
  if (owned < static_cast<uint64_t>(price)) return false;
  PktInfoGoods::Piece& rest = left.infos_.emplace_back();
  rest.type_ = type;
  // Stores what is left after the price, both in the account and in the answer.
  rest.value_ = owned -= static_cast<uint64_t>(price);
  return true;
}

bool IsOn(const PktInfoCard::Piece& card, uint32_t place) {
  return card.posKind_ == eContentsPosKind::DISPATCH && card.posValue_ == place;
}

}  // namespace

void LobbyServer::ReqDispatchOpen(Client& client, const std::shared_ptr<PktInfoTIDList>& wanted) {
  Account& account = *client.account;
  // An empty list becomes place 0, which is refused below, as the next place to open is at least
  // 1.
  const uint32_t place = wanted->tids_.empty() ? 0 : wanted->tids_.front();
  const DispatchPlace* row = PlaceRowOf(place);
  PktInfoDispatchOpen opened;
  // Places open strictly in order: with 2 open, only place 3 is accepted. TakeGoods comes last
  // because it spends, so no later check may refuse.
  if (!row || place != account.dispatches_.infos_.size() + 1 ||
      account.userInfo_.expLv_.lv_ < row->NeedRank ||
      !TakeGoods(account, row->OpenGoods, row->OpenValue, opened.goods_))
    return Refuse(client, Common::ReqDispatchOpen);
  opened.opens_ = OfferMission(*row);
  // The account keeps the very mission that the client is told about.
  account.dispatches_.infos_.push_back(opened.opens_.infos_.front());
  lobby.AckDispatchOpen(client.host, opened);
}

void LobbyServer::ReqDispatchChange(Client& client, const std::shared_ptr<PktInfoTIDList>& wanted) {
  Account& account = *client.account;
  Piece* place = wanted->tids_.empty() ? nullptr : FindPlace(account, wanted->tids_.front());
  const DispatchPlace* row = place ? PlaceRowOf(place->tableID_) : nullptr;
  PktInfoDispatchChange changed;
  // A mission can't be changed while cards are away on it. As in opening, the price is taken only
  // after all other checks.
  if (!row || IsAway(*place) || !TakeGoods(account, row->ChangeGoods, row->ChangeValue, changed.goods_))
    return Refuse(client, Common::ReqDispatchChange);
  changed.changes_ = OfferMission(*row, static_cast<int32_t>(place->missionID_));
  *place = changed.changes_.infos_.front();
  lobby.AckDispatchChange(client.host, changed);
}

void LobbyServer::ReqDispatchOperation(Client& client,
                                       const std::shared_ptr<PktInfoDispatchOperReq>& wanted) {
  Account& account = *client.account;
  Piece* place = FindPlace(account, wanted->dispatchTID_);
  // The rule for sending works on CardData, so each of the account's cards is converted first. A
  // uid that the account doesn't own refuses the request at once.
  SharedList<CardData> cards;
  for (const uint64_t uid : wanted->cardUIDs_.uids_) {
    const auto* card = Find(account.cards_.infos_, &PktInfoCard::Piece::cardUID_, uid);
    if (!card) return Refuse(client, Common::ReqDispatchOperation);
    cards.emplace_back(std::make_shared<CardData>())->SetPktData(*card);
  }
  if (!place || !GameSupport::CanSendCards(Dispatch(*place), cards))
    return Refuse(client, Common::ReqDispatchOperation);
  // The new state of the place and of the cards is worked out in one go, and the account then
  // takes it over from the answer, so both sides hold the same.
  const PktInfoDispatchOperAck sent =
      SendCards(Dispatch(*place), wanted->cardUIDs_.uids_, ServerTime().GetTime());
  *place = sent.opers_.infos_.front();
  for (const auto& placed : sent.cards_.infos_) {
    auto& card = *Find(account.cards_.infos_, &PktInfoCard::Piece::cardUID_, placed.uid_);
    card.posKind_ = placed.kind_;
    card.posValue_ = placed.value_;
    card.posSlotNum_ = placed.slotNum_;
  }
  lobby.AckDispatchOperation(client.host, sent);
}

void LobbyServer::ReqDispatchOperationConfirm(Client& client,
                                              const std::shared_ptr<PktInfoDispatchOperConfirmReq>& wanted) {
  Account& account = *client.account;
  Piece* place = FindPlace(account, wanted->dispatchTID_);
  const DispatchPlace* row = place ? PlaceRowOf(place->tableID_) : nullptr;
  // Only a place that cards were sent from can be confirmed. An end time that is still ahead isn't
  // refused: it calls the cards back early.
  if (!row || !IsAway(*place)) return Refuse(client, Common::ReqDispatchOperationConfirm);
  PktInfoDispatchOperConfirmAck home;
  // Decides all that follows: if the end is at 500, confirming at 500 or later brings the reward,
  // and at 499 it doesn't.
  home.operEndFlag_ = place->operEndTime_.time_ <= ServerTime().time_;
  const auto* mission = Tables().FindCardDispatchMission(static_cast<int32_t>(place->missionID_));
  if (mission && home.operEndFlag_) {
    Gift reward(world, account);
    reward.Add(static_cast<eREWARDTYPE>(mission->RewardType), mission->RewardIndex, mission->RewardValue);
    home.products_ = reward.Pack();
  }
  // A finished mission makes way for a new offer. One that was broken off is told again with the
  // same mission id, so the player can send cards on it once more.
  home.opers_ = home.operEndFlag_ ? OfferMission(*row, static_cast<int32_t>(place->missionID_))
                                  : TellDispatch(row->Index, static_cast<int32_t>(place->missionID_));
  // Cards come home in both cases. The loop compares them with the place's id, so it runs before
  // the place is overwritten with its new state.
  for (PktInfoCard::Piece& card : account.cards_.infos_) {
    if (!IsOn(card, place->tableID_)) continue;
    home.outCards_.uids_.push_back(card.cardUID_);
    card.posKind_ = eContentsPosKind::NONE_;
    card.posValue_ = card.posSlotNum_ = 0;
  }
  *place = home.opers_.infos_.front();
  lobby.AckDispatchOperationConfirm(client.host, home);
}
