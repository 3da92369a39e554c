/*
 * Shows a badge's present and next level with the chance, and plays the outcome of an attempt. The
 * base class checks the price and calls Send, which notes the level; after the answer Result
 * compares it with the badge's level to tell success from failure. Effect, redrawn labels and
 * banner follow in timed steps, and the popup closes itself when no further attempt is possible.
 */
#include "lobby/inventory/badges/UIBadgeLevelUpPopup.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/ui_effects.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/badges/badge_details.h"
#include "lobby/shell/ResultScope.h"
#include "requests/badges.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBadgeLevelUpPopup)
SCREEN_LAYOUT(UIBadgeLevelUpPopup,
              {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}, .counts = {{"kBadgeOptGaugeUnitList", 3}}})

void UIBadgeLevelUpPopup::onShown() {
  // Effects and banner of an interrupted result may still be on, so they are put out before the
  // popup shows.
  DisableEffects();
  Super::onShown();
}

void UIBadgeLevelUpPopup::DisableEffects() {
  for (const Ref<SceneObject>& part : {kLevelUpSuccessEff, kLevelUpSuccessAfterEff, kLevelUpFailedEff,
                                       kLevelUpResultType, kLevelUpResultSuccess, kLevelUpResultFailed})
    Utility::SetActive(part, false);
}

void UIBadgeLevelUpPopup::ShowBadge() {
  constexpr int32_t kPercent = 1049500;
  const int32_t level = badge_->Level;
  ShowBadgeFace(kBatchNameLabel, kBatchTex, badge_);
  ShowBadgeOptions(kBadgeOptGaugeUnitList, badge_.get(), level);
  FLocalizeString::SetLabel(kBeforeLvLabel, eTEXTID::PLUS_TEXT, level);
  // Held at the highest level: with a limit of 5, level 4 leads to 5, and level 5 stays at 5.
  FLocalizeString::SetLabel(kAfterLvLabel, eTEXTID::PLUS_TEXT,
                            std::min(level + 1, CurrentGameConfig().BadgeLvCnt));
  FLocalizeString::SetLabel(kLevelupLabel, BadgeAttempts(badge_->RemainLvCnt));
  const FLocalizeString& texts = *FLocalizeString::Instance();
  FLocalizeString::SetLabel(kSuccessLabel, "{0} {1}", texts.GetText(eTEXTID::CHANCE),
                            texts.GetText(kPercent, economy::BadgeChance(level)));
  if (kBadgeLevelBtn) kBadgeLevelBtn->setEnabled(badge_->RemainLvCnt > 0);
}

Request UIBadgeLevelUpPopup::Send(const OnReceiveCallBack& answer) {
  // Must be read before the request goes out, since the answer may change the badge.
  sentLevel_ = badge_->Level;
  return Send_ReqUpgradeBadge(badge_->BadgeUID, answer);
}

void UIBadgeLevelUpPopup::ShowBanner(bool isRaised) {
  Utility::SetActive(kLevelUpResultType, true);
  Utility::SetActive(isRaised ? kLevelUpResultSuccess : kLevelUpResultFailed, true);
  if (isRaised) GameSupport::ShowAnew(kLevelUpSuccessAfterEff);
}

Routine UIBadgeLevelUpPopup::Result() {
  constexpr int32_t kSuccessSound = 28, kFailureSound = 73, kNoMore = 3164;
  const ResultScope result;
  co_await nextFrame();
  // Sent at 2 and now 3 is a success; still 2 is a failure.
  const bool isRaised = sentLevel_ < badge_->Level;
  DisableEffects();
  GameSupport::ShowAnew(isRaised ? kLevelUpSuccessEff : kLevelUpFailedEff);
  SoundManager::Instance()->PlayUISnd(isRaised ? kSuccessSound : kFailureSound);
  co_await seconds(1.5f);
  // Labels, options and price are redrawn only after the effect has had its 1.5 seconds, together
  // with the banner that names the outcome.
  Renewal();
  ShowBanner(isRaised);
  co_await seconds(2);
  DisableEffects();
  const bool isLast = badge_->RemainLvCnt <= 0 || badge_->Level >= CurrentGameConfig().BadgeLvCnt;
  if (isLast) {
    MessageToastPopup::Show(kNoMore);
    co_await seconds(1);
  }
  // Has to precede OnClickClose, which returns at once while the popup is busy.
  End();
  if (isLast) OnClickClose();
}
