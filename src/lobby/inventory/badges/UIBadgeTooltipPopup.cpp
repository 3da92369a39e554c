/*
 * Works out what a team's badges give together and writes it into one tooltip.
 * BadgeToolTipPopup::Show finds the popup and hands the badges to InitBadgeToolTip, which takes
 * the main option from the first place, counts the badges that share it and fills one line for
 * each known option. GetBadgeOptDesc writes such a line, with the set bonus where the option is
 * the main one. FitTo then shrinks the background to the lines in use, and lines left over are
 * hidden.
 */
#include "lobby/inventory/badges/UIBadgeTooltipPopup.h"

#include <algorithm>

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "economy/badges.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/arena_power.h"
#include "state/GameInfo.h"

REGISTER_CLASS(BadgeToolTipSubOpt)
REGISTER_CLASS(UIBadgeTooltipPopup)
SCREEN_LAYOUT(UIBadgeTooltipPopup,
              {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}, .counts = {{"kSubOptList", 9}}})

using BadgeToolTipPopup::eToolTipDir;

// More badges than the list tells of get its last rate.
static float setRate(int32_t count) {
  // The count itself is the index, so entry 0 stands for no shared badge. With four rates, 3
  // badges get rates[3], and so would 5. An empty list means no bonus.
  const auto& rates = CurrentGameConfig().BadgeSetAddRate;
  return rates.empty() ? 0 : rates[std::min(static_cast<size_t>(count), rates.size() - 1)];
}

UIBadgeTooltipPopup* BadgeToolTipPopup::GetBadgeToolTipPopup() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  const bool isLobby = AppMgr::Instance()->SceneType == AppMgr::eSceneType::Lobby;
  return lobby && isLobby ? lobby->GetUI<UIBadgeTooltipPopup>("BadgeTooltipPopup") : nullptr;
}

void BadgeToolTipPopup::Show(const SharedList<BadgeData>& badgeList, const SceneObject& target,
                             eToolTipDir dir, eContentsPosKind poskind) {
  // Outside the lobby there is no popup, and the call does nothing.
  if (UIBadgeTooltipPopup* popup = GetBadgeToolTipPopup())
    popup->InitBadgeToolTip(badgeList, target, dir, poskind);
}

void BadgeToolTipSubOpt::Show(const std::string& text, int32_t place) {
  setActive(kSubOptLabel, true);
  Utility::SetActive(kSubOptSlotObj, true);
  FLocalizeString::SetLabel(kSubOptLabel, text);
  FLocalizeString::SetLabel(kSubOptSlotLabel, toText(place));
}

void BadgeToolTipSubOpt::Hide() {
  setActive(kSubOptLabel, false);
  Utility::SetActive(kSubOptSlotObj, false);
}

void UIBadgeTooltipPopup::onCreated() {
  Super::onCreated();
  // Taken once, before FitTo changes it. FitTo works from this height each time, so opening the
  // tooltip again doesn't shrink it further.
  if (kBGSpr) fullHeight_ = kBGSpr->height();
}

// It stays high enough for the point at its side.
void UIBadgeTooltipPopup::FitTo(size_t lines) {
  constexpr size_t kFewest = 3;
  // Of 9 lines, 5 in use leave 4 free; 1 in use counts as 3 and leaves 6. The outer min keeps the
  // unsigned subtraction from wrapping when there are fewer lines than are needed.
  const size_t free = kSubOptList.size() - std::min(std::max(lines, kFewest), kSubOptList.size());
  // The height of the first line stands for that of each line. free > 0 also proves that the list
  // isn't empty before it is indexed.
  const auto* line = free > 0 && kSubOptList[0] ? kSubOptList[0]->get<engine::Widget>() : nullptr;
  if (kBGSpr) kBGSpr->setHeight(fullHeight_ - (line ? line->height() * static_cast<int32_t>(free) : 0));
}

void UIBadgeTooltipPopup::InitBadgeToolTip(const SharedList<BadgeData>& badgeList, const SceneObject& target,
                                           eToolTipDir dir, eContentsPosKind poskind) {
  constexpr float kBeside = 100;
  constexpr int32_t kSet = 1476, kShortDesc = 100'000;
  SetUIActive(true, true);
  Utility::SetActive(kBG_L, dir == eToolTipDir::LEFT);
  Utility::SetActive(kBG_R, dir == eToolTipDir::RIGHT);
  // With its point at the left the tooltip stands 100 to the right of the target, otherwise 100 to
  // the left. Only x follows the target.
  if (kRootObj)
    kRootObj->setPosition({target.position().x + (dir == eToolTipDir::LEFT ? kBeside : -kBeside), 0, 0});

  // Goes by the place stored in the badge, counted from 0, not by its position in the list. Null
  // entries are skipped.
  const auto placed = [&](int32_t place) -> Shared<BadgeData> {
    const auto found = std::ranges::find_if(badgeList, [&](const auto& badge) {
      return badge && badge->PosKind == toNumber(poskind) && badge->PosSlotNum == place;
    });
    return found != badgeList.end() ? *found : nullptr;
  };
  const Shared<BadgeData> first = placed(0);
  // With nothing in the first place there is no main option, even if the other places are filled:
  // the icon is hidden, the text is a dash and the count is 0.
  const auto* main = first ? Rows().FindBadgeOpt(first->OptID[0]) : nullptr;
  const int32_t mainOptID = main ? main->OptionID : 0;
  const int32_t count = main ? GameSupport::GetMainOptEquipCnt(badgeList, mainOptID) : 0;
  setActive(kMainOptIcon, main != nullptr);
  if (kMainOptIcon && main) kMainOptIcon->setTexture(GameSupport::GetBadgeIcon(main));
  FLocalizeString::SetLabel(kMainOptDescLabel,
                            main ? TextOf(eTEXTID::YELLOW_TEXT_COLOR, TextOf(main->Desc + kShortDesc)) : "-");
  // The rate is a fraction: 0.2 is shown as 20.
  FLocalizeString::SetLabel(kSetDescLabel, kSet, count, setRate(count) * 100);

  size_t line = 0;
  // Lines are filled place by place. An option with no text uses up no line, so no gap appears
  // between the others.
  for (int32_t place = 0; place < 3; ++place)
    if (const Shared<BadgeData> badge = placed(place))
      for (size_t i = 0; i < badge->OptID.size() && line < kSubOptList.size(); ++i) {
        const std::string text = GetBadgeOptDesc(*badge, i, mainOptID, count);
        if (!text.empty() && kSubOptList[line]) kSubOptList[line++]->Show(text, place + 1);
      }
  FitTo(line);
  // These may still show options from the last time the tooltip was open.
  for (; line < kSubOptList.size(); ++line)
    if (kSubOptList[line]) kSubOptList[line]->Hide();
}

std::string UIBadgeTooltipPopup::GetBadgeOptDesc(const BadgeData& badge, size_t optSlot, int32_t mainOptID,
                                                 int32_t equipCnt) {
  constexpr int32_t kBonus = 1494, kBonusRate = 1496;
  const auto* option = Rows().FindBadgeOpt(badge.OptID[optSlot]);
  if (!option) return "";
  const float rate = economy::BadgeOptionPercent(*option, badge.OptVal[optSlot], badge.Level);
  const std::string own = TextOf(eTEXTID::GREEN_TEXT_COLOR, TextOf(eTEXTID::PERCENT_TWO_POINTS_TEXT, rate));
  // Compared by option, not by its position in the badge: the main option earns the bonus in
  // whichever slot it sits.
  if (option->OptionID != mainOptID) return TextOf(option->Desc, own);
  // The bonus is a share of the option's own rate: a rate of 10 with a set rate of 0.2 adds (+2).
  // A negative rate brings its own minus sign, so no plus is written.
  const std::string bonus =
      TextOf(kBonus, fillIn(rate < 0 ? "({0})" : "(+{0})", TextOf(kBonusRate, rate * setRate(equipCnt))));
  return TextOf(eTEXTID::YELLOW_TEXT_COLOR,
                TextOf(option->Desc, TextOf(eTEXTID::SPACE_TYPE_TEXT, own, bonus)));
}
