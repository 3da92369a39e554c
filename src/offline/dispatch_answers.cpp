/*
 * Builds the records that answer requests about missions, without changing any account; the caller
 * applies them. TellDispatch makes a record for a single place, and the other two start from it.
 * OfferMission draws a grade first and then a mission of that grade, while SendCards works out
 * when the cards return and which position each takes.
 */
#include "offline/dispatch_answers.h"

#include <array>
#include <numeric>

#include "engine/math/random.h"
#include "rules/dispatches.h"
#include "state/GameInfo.h"
#include "state/packet_time.h"

using Place = GameTable::CardDispatchSlot::Param;
using Mission = GameTable::CardDispatchMission::Param;

PktInfoDispatch TellDispatch(int32_t place, int32_t mission, PktInfoTime end) {
  PktInfoDispatch dispatch;
  PktInfoDispatch::Piece& piece = dispatch.infos_.emplace_back();
  piece.tableID_ = static_cast<uint32_t>(place);
  piece.missionID_ = static_cast<uint32_t>(mission);
  piece.operEndTime_ = end;
  return dispatch;
}

static int32_t drawGrade(const Place& place) {
  const std::array rates{place.GradeRate1, place.GradeRate2, place.GradeRate3, place.GradeRate4,
                         place.GradeRate5};
  // The draw lies below the sum of the rates, and the rates are taken off it until it falls below
  // zero. With rates 50, 30, 20, 0, 0 a draw of 60 becomes 10, then -20, which is grade 2. The 1
  // keeps the range from being empty when all rates are 0.
  int32_t drawn = random::below(0, std::max(std::accumulate(rates.begin(), rates.end(), 0), 1));
  for (size_t i = 0; i < rates.size(); ++i)
    if ((drawn -= rates[i]) < 0) return static_cast<int32_t>(i) + 1;
  // Reached when all rates are 0.
  return place.InitGrade;
}

PktInfoDispatch OfferMission(const Place& place, int32_t last) {
  const int32_t grade = last == 0 && place.InitGrade > 0 ? place.InitGrade : drawGrade(place);
  auto missions = Rows().FindAllCardDispatchMission([last](const Mission& row) { return row.ID != last; });
  // When no mission has the drawn grade, all grades stay in the draw, so that the place still gets
  // one.
  if (std::ranges::any_of(missions, [grade](const Mission* row) { return row->Grade == grade; }))
    std::erase_if(missions, [grade](const Mission* row) { return row->Grade != grade; });
  if (missions.empty()) return TellDispatch(place.Index, last);
  const auto drawn = static_cast<size_t>(random::below(0, static_cast<int32_t>(missions.size())));
  return TellDispatch(place.Index, missions[drawn]->ID);
}

PktInfoDispatchOperAck SendCards(const Dispatch& dispatch, const std::vector<uint64_t>& cards,
                                 engine::DateTime now) {
  PktInfoDispatchOperAck sent;
  // The dispatch must have its mission's row, as it is not tested here.
  const Mission& mission = *dispatch.TableData;
  sent.opers_ = TellDispatch(dispatch.TableID, mission.ID, ToPktTime(now.addMinutes(mission.Time)));
  const std::vector<int32_t> positions = GameSupport::GetDispatchPositions(mission);
  // Cards beyond the mission's positions are left out.
  for (size_t i = 0; i < cards.size() && i < positions.size(); ++i) {
    PktInfoContentsSlotPos::Piece& card = sent.cards_.infos_.emplace_back();
    card.uid_ = cards[i];
    card.value_ = static_cast<uint64_t>(dispatch.TableID);
    card.kind_ = eContentsPosKind::DISPATCH;
    card.slotNum_ = static_cast<uint8_t>(positions[i]);
  }
  return sent;
}
