/*
 * Keeps track of which cards are away on missions and which materials are chosen for trading. A
 * card's own position is what counts; the UsingCardData of each place is derived from it and
 * rebuilt by the overload that takes PktInfoDispatch. The overloads that move cards leave those
 * lists alone, so they have to run before the rebuild. The trade slots use 0 for empty and hold no
 * id twice when filled through ApplyTradeMaterialUID.
 */
#include "state/GameInfo.h"

#include "state/KeyIndex.h"
#include "state/known_rows.h"

// --- Where cards are sent on missions

void GameInfo::SetPktDispatch(const PktInfoDispatch& dispatches) {
  KeyIndex<Dispatch, &Dispatch::TableID> held;
  for (const PktInfoDispatch::Piece& piece : dispatches.infos_)
    held.findOrNew(Dispatches, static_cast<int32_t>(piece.tableID_)).SetDispatchData(piece);
  removeUnknown(Dispatches);

  // All at once: each place looking for its own cards would walk through all of them.
  for (const Shared<Dispatch>& place : Dispatches) place->UsingCardData.clear();
  // A card with PosValue 3 joins the place whose TableID is 3; if there is no such place, it joins
  // none.
  for (const Shared<CardData>& card : CardList)
    if (const auto place =
            IsUsingDispatch(*card) ? held.find(Dispatches, static_cast<int32_t>(card->PosValue)) : nullptr)
      place->UsingCardData.push_back(card);
}

void GameInfo::SetPktDispatch(const PktInfoContentsSlotPos& cards) {
  for (const PktInfoContentsSlotPos::Piece& placed : cards.infos_)
    if (const auto card = GetCardData(static_cast<int64_t>(placed.uid_)))
      card->SetPos(static_cast<int64_t>(placed.value_), toNumber(placed.kind_), placed.slotNum_);
}

void GameInfo::SetPktDispatch(const PktInfoUIDList& cards) {
  for (const uint64_t uid : cards.uids_)
    if (const auto card = GetCardData(static_cast<int64_t>(uid))) card->InitPos();
}

void GameInfo::SetPktDispatch(const std::shared_ptr<const PktInfoProductPack>& products) {
  PktProduct = products;
  ApplyProduct(*products, false, true);
}

void GameInfo::SetPktDispatch(const std::shared_ptr<const PktInfoDispatchOperConfirmAck>& returned) {
  // This pointer shares ownership of the whole answer while pointing at its products, so
  // PktProduct keeps the answer alive.
  SetPktDispatch(std::shared_ptr<const PktInfoProductPack>(returned, &returned->products_));
  SetPktDispatch(returned->outCards_);
  SetPktDispatch(returned->opers_);
}

bool GameInfo::IsUsingDispatch(const CardData& data) const {
  return data.PosKind == toNumber(eContentsPosKind::DISPATCH);
}

Shared<Dispatch> GameInfo::GetUsingDispatchData(int64_t carduid) const {
  const auto hasIt = [&](const Shared<Dispatch>& place) {
    return firstOf(place->UsingCardData, &CardData::CardUID, carduid) != nullptr;
  };
  const auto found = std::find_if(Dispatches.begin(), Dispatches.end(), hasIt);
  return found == Dispatches.end() ? nullptr : *found;
}

// --- Materials of the facility that trades

void GameInfo::SetTradeMaterialUID(std::span<const int64_t> uids) {
  // With fewer ids than slots, the remaining slots keep their values.
  std::copy_n(uids.begin(), std::min(uids.size(), TradeMaterialUIDList.size()), TradeMaterialUIDList.begin());
}

// Choosing the id already in the slot, or one below 1, empties it.
void GameInfo::ApplyTradeMaterialUID(int32_t selectIndex, int64_t uid) {
  if (selectIndex < 0 || selectIndex >= std::ssize(TradeMaterialUIDList)) return;
  int64_t& slot = TradeMaterialUIDList[static_cast<size_t>(selectIndex)];
  if (uid < 1 || slot == uid) {
    slot = 0;
    return;
  }
  const auto elsewhere = std::find(TradeMaterialUIDList.begin(), TradeMaterialUIDList.end(), uid);
  // A swap keeps ids unique and has to happen before the slot is overwritten: with 5, 8, 0,
  // putting 8 into slot 0 gives 8, 5, 0.
  if (elsewhere != TradeMaterialUIDList.end()) *elsewhere = slot;
  slot = uid;
}

void GameInfo::ClearTradeMaterialUID() { TradeMaterialUIDList.fill(0); }
bool GameInfo::IsEmptyTradeMaterialUID() const { return GetListTradeMaterialUID().empty(); }
std::vector<uint64_t> GameInfo::GetListTradeMaterialUID() const {
  std::vector<uint64_t> chosen;
  for (const int64_t uid : TradeMaterialUIDList)
    if (uid > 0) chosen.push_back(static_cast<uint64_t>(uid));
  return chosen;
}
