/*
 * Tints pictures by difficulty and finds the banner of an event. With a network only the server's
 * list counts; without one, a banner missing there is made from the event's table row.
 */
#include "screens/backgrounds.h"

#include "rules/event_pictures.h"
#include "state/GameInfo.h"

void TintBackground(Picture* picture, int32_t difficulty) {
  static constexpr Color kColors[] = {{1, 1, 1, 1}, {0.549f, 0.482f, 0.819f, 1}, {0.85f, 0.45f, 0.45f, 1}};
  // Keeps the index below inside the colours: 3 takes the last one, and 4 leaves the picture as it
  // was.
  if (!picture || difficulty < 1 || difficulty > std::ssize(kColors)) return;
  picture->setBlend(difficulty == 1 ? Blend::Normal : Blend::Dodge);
  picture->setColor(kColors[difficulty - 1]);
}

// Makes a new record at each call and doesn't add it to the server's list. Only its two picture
// fields are set here.
static Shared<BannerData> ownBanner(eBannerType type, int32_t eventId) {
  const auto* event = Rows().FindEventSet(eventId);
  const std::string picture = event ? GameSupport::GetEventPicture(*event, type) : "";
  if (picture.empty()) return nullptr;
  const auto banner = std::make_shared<BannerData>();
  banner->UrlImage = banner->UrlAddImage1 = picture;
  return banner;
}

Shared<BannerData> FindEventBanner(eBannerType type, int32_t eventId) {
  for (const auto& banner : account().ServerData->BannerList)
    if (banner->BannerType == toNumber(type) && banner->BannerTypeValue == eventId) return banner;
  return account().netFlag ? nullptr : ownBanner(type, eventId);
}

Shared<BannerData> FindEventBackground(int32_t eventId) {
  return account().GetEventSetData(eventId) ? FindEventBanner(eBannerType::EVENT_STAGEBG, eventId) : nullptr;
}
