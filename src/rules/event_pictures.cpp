/*
 * Picks the column of the event's row that belongs to a banner type, and gives an empty string for
 * types that have none.
 */
#include "rules/event_pictures.h"

namespace GameSupport {

std::string GetEventPicture(const GameTable::EventSet::Param& event, eBannerType type) {
  switch (type) {
    case eBannerType::EVENT_MAINBG: return event.MainBGSpr;
    case eBannerType::EVENT_BANNER_NOW: return event.BannerBGSprNOW;
    case eBannerType::EVENT_BANNER_PAST: return event.BannerBGSprPAST;
    case eBannerType::EVENT_STAGEBG: return event.StageBG;
    case eBannerType::EVENT_RULEBG: return event.EventRuleBG;
    // The logo has no column here: "Ev1" as main background gives "Ev1Logo".
    case eBannerType::EVENT_LOGO: return event.MainBGSpr.empty() ? "" : event.MainBGSpr + "Logo";
    default: return "";
  }
}

}  // namespace GameSupport
