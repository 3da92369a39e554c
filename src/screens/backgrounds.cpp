#include "screens/backgrounds.h"

#include "core/enums/campaigns.h"
#include "state/GameInfo.h"

void TintBackground(Picture* picture, int32_t difficulty) {
  static constexpr Color kColors[] = {{1, 1, 1, 1}, {0.549f, 0.482f, 0.819f, 1}, {0.85f, 0.45f, 0.45f, 1}};
  if (!picture || difficulty < 1 || difficulty > std::ssize(kColors)) return;
  picture->setBlend(difficulty == 1 ? Blend::Normal : Blend::Dodge);
  picture->setColor(kColors[difficulty - 1]);
}

Shared<BannerData> FindEventBackground(int32_t eventId) {
  const auto event = GameInfo::Instance()->GetEventSetData(eventId);
  if (!event) return nullptr;
  for (const auto& banner : GameInfo::Instance()->ServerData->BannerList)
    if (banner->BannerType == toNumber(eBannerType::EVENT_STAGEBG) &&
        banner->BannerTypeValue == event->TableID)
      return banner;
  return nullptr;
}
