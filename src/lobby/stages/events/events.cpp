/*
 * Small helpers that the event screens share: they look up the event named on the board, tell its
 * times and remaining rewards, and show its pictures and rules. They keep no state of their own
 * and read the board, the account and the tables at each call.
 */
#include "lobby/stages/events/events.h"

#include "core/device/BannerManager.h"
#include "lobby/icons.h"
#include "lobby/shell/RemotePicture.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/stages/events/UIEventRulePopup.h"
#include "rules/missions.h"
#include "rules/time_texts.h"
#include "screens/UIValue.h"
#include "screens/backgrounds.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace events {

const Event* Chosen() {
  const auto id = UIValue::Instance()->GetValue<EParamType::EventID>();
  const auto record = id ? account().GetEventSetData(*id) : nullptr;
  return record ? record->TableData : nullptr;
}

bool IsPlayable(int32_t eventId) {
  constexpr int32_t kPlayable = 2;
  return GameSupport::GetJoinEventState(eventId) == kPlayable;
}

std::string EndText(const Event& event) {
  // While the stages are open their closing time counts; afterwards it is the end of the whole
  // event.
  const std::string& end = IsPlayable(event.EventID) ? event.PlayCloseTime : event.EndTime;
  return GameSupport::GetEndTime(GameSupport::GetTimeWithString(end, true));
}

int32_t LeftOf(const Shared<EventSetData>& record, int32_t reward, int32_t unknown) {
  // With three counts, indexes 0 to 2 are known; 3, a negative one or a missing record gives the
  // caller's fallback.
  const bool isKnown = record && reward >= 0 && reward < std::ssize(record->RewardItemCount);
  return isKnown ? record->RewardItemCount[static_cast<size_t>(reward)] : unknown;
}

Texture* ItemIcon(int32_t itemId) {
  const auto* item = Rows().FindItem(itemId);
  return item ? GameSupport::LoadIcon("Icon/Item/" + item->Icon) : nullptr;
}

void ShowPicture(Picture* picture, eBannerType type, int32_t eventId) {
  if (const auto banner = FindEventBanner(type, eventId))
    RemotePicture::Show(picture, banner->UrlImage, BannerManager::HasPlatformPicture(type),
                        banner->Localizes[0]);
}

void ShowRules() {
  // The popup's type is put on the board before it is opened.
  UIValue::Instance()->SetValue<EParamType::RulePopupType>(
      toNumber(UIEventRulePopup::eRulePopupType::EVENT_RULE));
  lobby_panels::ShowPopup("EventRulePopup");
}

}  // namespace events
