/*
 * Chooses cards for missions, puts them there and checks whether a mission may leave. A card's own
 * record says which mission and position it has, and UsingCardData of the mission lists the cards
 * on it. FillDispatch goes through the open positions, gets candidates for each and places one
 * with SetDispatchCard, which changes the records first and refreshes the mission after.
 * GetDispatchLack judges the cards already placed, CanSendCards a list that is handed over.
 */
#include "rules/dispatches.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "rules/card_growth.h"
#include "state/GameInfo.h"

namespace {

// kPositions has to match the cases in GetDispatchType. FillDispatch sorts by type, so kAnyType
// must stay above the types of cards for its positions to come last.
constexpr int32_t kPositions = 5, kAnyType = 99;

bool isBest(const CardData& card) {
  return card.TableData && card.TableData->Grade == toNumber(eGRADE::GRADE_UR);
}

bool suits(const CardData& card, int32_t type) {
  return GameSupport::IsForAnyCard(type) || GameSupport::GetCardType(card) == type;
}

// Needs TableData of the mission and no null among the cards; callers check both before. With
// NeedURCnt 2 and one such card, 1 < 2 says that more are needed.
bool needsBestCards(const Dispatch& dispatch, const SharedList<CardData>& cards) {
  const auto best = std::ranges::count_if(cards, [](const auto& card) { return isBest(*card); });
  return best < dispatch.TableData->NeedURCnt;
}

// Grade decides first, then TableID, and Level only between cards of one kind. Both cards need
// their TableData.
bool isBetter(const Shared<CardData>& a, const Shared<CardData>& b) {
  const auto rank = [](const CardData& card) {
    return std::tuple(card.TableData->Grade, card.TableID, card.Level);
  };
  return rank(*a) > rank(*b);
}

}  // namespace

namespace GameSupport {

// Both no EndTime and the highest possible one mean that it hasn't left.
bool IsDispatchAway(const Dispatch& dispatch) {
  return !dispatch.EndTime.isNone() && dispatch.EndTime < DateTime(DateTime::kMaxTicks);
}

// --- What a mission asks for

int32_t GetDispatchType(const DispatchMission& mission, int32_t position) {
  switch (position) {
    case 0: return mission.SocketType1;
    case 1: return mission.SocketType2;
    case 2: return mission.SocketType3;
    case 3: return mission.SocketType4;
    case 4: return mission.SocketType5;
    default: return 0;
  }
}

std::vector<int32_t> GetDispatchPositions(const DispatchMission& mission) {
  std::vector<int32_t> positions;
  // Positions may have gaps: types 3, 0, 99, 0, 0 give positions 0 and 2.
  for (int32_t i = 0; i < kPositions; ++i)
    if (GetDispatchType(mission, i) > 0) positions.push_back(i);
  return positions;
}

bool IsForAnyCard(int32_t type) { return type == kAnyType; }

// --- Cards on a mission

bool IsFreeCard(const CardData& card) { return card.PosKind == 0 && card.PosValue == 0 && card.PosSlot == 0; }

Shared<CardData> GetDispatchCard(const Dispatch& dispatch, int32_t position) {
  return firstOf(dispatch.UsingCardData, &CardData::PosSlot, position);
}

SharedList<CardData> GetDispatchCandidates(const Dispatch& dispatch, int32_t position) {
  SharedList<CardData> cards;
  if (!dispatch.TableData) return cards;
  std::set<int32_t> kinds;  // that go already
  // The card at this position doesn't block its kind, so another of the same kind can replace it.
  for (const auto& card : dispatch.UsingCardData)
    if (card->PosSlot != position) kinds.insert(card->TableID);
  const int32_t type = GetDispatchType(*dispatch.TableData, position);
  for (const auto& card : account().CardList)
    if (card->TableData && IsFreeCard(*card) && !kinds.contains(card->TableID) && suits(*card, type))
      cards.push_back(card);
  std::ranges::stable_sort(cards, isBetter);
  return cards;
}

void SetDispatchCard(Dispatch& dispatch, int32_t position, const Shared<CardData>& card) {
  // The old card is freed before the new one is set. In the other order, choosing the same card
  // again would leave it nowhere.
  if (const auto before = GetDispatchCard(dispatch, position)) before->InitPos();
  if (card) card->SetPos(dispatch.TableID, toNumber(eContentsPosKind::DISPATCH), position);
  dispatch.RefreshData();
}

void ClearDispatch(Dispatch& dispatch) {
  dispatch.RefreshData();
  // The records are reset before the list is emptied, as the list is what leads to the cards.
  for (const auto& card : dispatch.UsingCardData) card->InitPos();
  dispatch.UsingCardData.clear();
}

void ClearUnsentDispatches() {
  for (const auto& dispatch : account().Dispatches)
    if (!IsDispatchAway(*dispatch)) ClearDispatch(*dispatch);
}

DispatchLack GetDispatchLack(const Dispatch& dispatch) {
  if (!dispatch.TableData || dispatch.UsingCardData.empty()) return DispatchLack::Everybody;
  // Only the number is compared here; that the types suit is up to whoever placed the cards.
  if (dispatch.UsingCardData.size() < GetDispatchPositions(*dispatch.TableData).size())
    return DispatchLack::Cards;
  return needsBestCards(dispatch, dispatch.UsingCardData) ? DispatchLack::BestCards : DispatchLack::None;
}

// Positions for one type come first: those for any card take what is left.
DispatchLack FillDispatch(Dispatch& dispatch) {
  const auto& owned = account().CardList;
  if (!dispatch.TableData || std::ranges::none_of(owned, [](const auto& card) { return IsFreeCard(*card); }))
    return DispatchLack::Cards;
  std::vector<int32_t> open = GetDispatchPositions(*dispatch.TableData);
  std::erase_if(open, [&](int32_t position) { return GetDispatchCard(dispatch, position) != nullptr; });
  if (open.empty()) return DispatchLack::None;
  // With types 99, 2, 99 the order becomes positions 1, 0, 2. Otherwise a position for any card
  // could use up the only card of type 2.
  std::ranges::stable_sort(open, {},
                           [&](int32_t position) { return GetDispatchType(*dispatch.TableData, position); });

  bool isFull = true;
  for (const int32_t position : open) {
    // Asked anew for each position, since a card placed in the last round is no longer free and
    // its kind is barred.
    const SharedList<CardData> cards = GetDispatchCandidates(dispatch, position);
    isFull = isFull && !cards.empty();
    // The best candidate goes only while the mission still needs best cards; after that the lowest
    // does, which saves the good ones. With NeedURCnt 1, a UR card at the first position makes the
    // rest take cards.back().
    if (!cards.empty())
      SetDispatchCard(dispatch, position,
                      needsBestCards(dispatch, dispatch.UsingCardData) ? cards.front() : cards.back());
  }
  // A lack of best cards is reported ahead of positions that stayed empty.
  if (needsBestCards(dispatch, dispatch.UsingCardData)) return DispatchLack::BestCards;
  return isFull ? DispatchLack::None : DispatchLack::Cards;
}

bool CanSendCards(const Dispatch& dispatch, const SharedList<CardData>& cards) {
  if (!dispatch.TableData || IsDispatchAway(dispatch)) return false;
  const std::vector<int32_t> positions = GetDispatchPositions(*dispatch.TableData);
  // From here on cards[i] belongs to positions[i], so the sizes must be equal before the loop.
  if (cards.empty() || cards.size() != positions.size()) return false;
  std::set<int32_t> kinds;
  for (size_t i = 0; i < cards.size(); ++i) {
    const CardData* card = cards[i].get();
    // The insertion fails for a second card of the same kind.
    if (!card || !kinds.insert(card->TableID).second ||
        !suits(*card, GetDispatchType(*dispatch.TableData, positions[i])))
      return false;
    // A card already on this mission may go too, even if its record names another position of it.
    const bool isHere =
        card->PosKind == toNumber(eContentsPosKind::DISPATCH) && card->PosValue == dispatch.TableID;
    if (!isHere && !IsFreeCard(*card)) return false;
  }
  // Counts the cards handed over, not those in UsingCardData, and comes after the loop has ruled
  // out nulls.
  return !needsBestCards(dispatch, cards);
}

}  // namespace GameSupport
