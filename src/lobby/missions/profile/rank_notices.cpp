/*
 * Compares a new rank with the ranks in the facility rows, the config and the dispatch rows, and
 * shows a notice for what it opens. The match is exact: a call with 6 says nothing of what rank 5
 * opened.
 */
#include "lobby/missions/profile/rank_notices.h"

#include "core/CurrentGameConfig.h"
#include "lobby/shell/NoticePopup.h"
#include "rules/facility_times.h"
#include "state/GameInfo.h"

static void tell(const std::string& text, const std::string& icon) {
  NoticePopup::ShowText(UINoticePopup::eTYPE::SPR, text, icon);
}

// The first one of its kind that can be built now.
static Shared<FacilityData> facilityOpenedBy(int32_t rank) {
  for (const auto& facility : account().FacilityList) {
    const auto* row = facility->TableData;
    if (row && row->ID == row->ParentsID && facility->Level == 0 && row->FacilityOpenUserRank == rank)
      return facility;
  }
  return nullptr;
}

void NoticeNewRank(int32_t rank) {
  constexpr int32_t kFacility = 4101, kRoom = 4102, kArena = 4110, kDispatch = 4112;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const ::GameConfig& config = CurrentGameConfig();
  // A facility ends the telling, so nothing else opened at this rank is told. Without one, the
  // three tests below are independent and can bring up to three notices.
  if (const auto facility = facilityOpenedBy(rank))
    return tell(texts.GetText(kFacility, texts.GetText(facility->TableData->Name)),
                GameSupport::GetFacilitySign(*facility));
  if (rank == config.PrivateRoomOpenRank) tell(texts.GetText(kRoom), "ico_CollectionRoom");
  if (rank == config.ArenaOpenRank) tell(texts.GetText(kArena), "ico_Arena_red");
  const auto* place = Rows().FindCardDispatchSlot([rank](const auto& row) { return row.NeedRank == rank; });
  if (place) tell(texts.GetText(kDispatch, place->Index), "ico_SupporterDisPatch");
}
