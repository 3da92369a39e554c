/*
 * Turns a badge's data into the name, icon, option lines and attempts text that several popups
 * share. All of it is looked up afresh on each call and nothing is kept.
 */
#include "lobby/inventory/badges/badge_details.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "economy/badges.h"
#include "lobby/icons.h"
#include "state/GameInfo.h"

// A badge whose first option isn't in the tables is shown like no badge. The icon may be null, as
// for the second name in UIBadgeSelectPopup.
void ShowBadgeFace(Label* name, Picture* icon, const Shared<BadgeData>& badge) {
  const auto* row = badge ? Rows().FindBadgeOpt(badge->OptID[0]) : nullptr;
  FLocalizeString::SetLabel(name, row ? TextOf(row->Name) : "");
  setActive(icon, row != nullptr);
  if (icon && row) icon->setTexture(GameSupport::GetBadgeIcon(row));
}

static std::string optionText(const GameTable::BadgeOpt::Param& option, float rate, bool isMain,
                              BadgeTone tone) {
  // The number gets its tone first, then goes into the option's sentence; yellow is wrapped around
  // the whole for the main option.
  const std::string text =
      TextOf(option.Desc, TextOf(toNumber(tone), TextOf(eTEXTID::PERCENT_TWO_POINTS_TEXT, rate)));
  return isMain ? TextOf(eTEXTID::YELLOW_TEXT_COLOR, text) : text;
}

void ShowBadgeOptions(std::span<const Ref<UIGaugeUnit>> lines, const BadgeData* badge, int32_t level,
                      BadgeTone tone) {
  const auto best = static_cast<float>(CurrentGameConfig().BadgeMaxOptVal);
  for (size_t i = 0; i < lines.size(); ++i) {
    if (!lines[i]) continue;
    const bool isThere = badge && i < badge->OptID.size();
    const auto* option = isThere ? Rows().FindBadgeOpt(badge->OptID[i]) : nullptr;
    const int32_t value = option ? badge->OptVal[i] : 0;
    // The gauge depends on the roll alone, and level changes only the text: a roll of 15 with a
    // best of 20 fills 0.75 at any level. A full gauge takes colour 1.
    const float fill = static_cast<float>(value) / best;
    lines[i]->InitGaugeUnit(fill, 1);
    lines[i]->SetColor(fill >= 1 ? 1 : 0);
    // Lines beyond the badge's options are emptied, so nothing stays from the badge shown before.
    lines[i]->SetText(
        option ? optionText(*option, economy::BadgeOptionPercent(*option, value, level), i == 0, tone) : "");
  }
}

std::string BadgeAttempts(int32_t left, BadgeTone tone) {
  constexpr int32_t kCaption = 1463, kTimes = 1443;
  return fillIn("{0} {1}", TextOf(kCaption), TextOf(kTimes, TextOf(toNumber(tone), left)));
}
