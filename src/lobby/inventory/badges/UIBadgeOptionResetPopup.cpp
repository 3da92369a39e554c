/*
 * Sets a badge as it is beside what a reset would make of it, and plays a fade when the reset is
 * done. The base class handles price and request, then starts Result. The second column is worked
 * out here from level 0 and the full number of attempts, without asking the server.
 */
#include "lobby/inventory/badges/UIBadgeOptionResetPopup.h"

#include "assets/audio/SoundManager.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/ResultScope.h"
#include "requests/badges.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBadgeOptionResetPopup)
SCREEN_LAYOUT(UIBadgeOptionResetPopup, {.scenes = {"Lobby"},
                                        .values = {{"Type", "Popup"}},
                                        .counts = {{"kBeforeOptUnitList", 3}, {"kAfterOptUnitList", 3}}})

void UIBadgeOptionResetPopup::InitComponent() {
  Super::InitComponent();
  Utility::SetActive(kFadeEffObj, false);
}

void UIBadgeOptionResetPopup::ShowBadge() {
  FLocalizeString::SetLabel(kCurLevelLabel, eTEXTID::PLUS_TEXT, badge_->Level);
  FLocalizeString::SetLabel(kAfterLevelLabel, eTEXTID::PLUS_TEXT, 0);
  ShowBadgeFace(nullptr, kBatchTex, badge_);
  ShowBadgeFace(nullptr, kAfterBatchTex, badge_);
  ShowBadgeOptions(kBeforeOptUnitList, badge_.get(), badge_->Level, BadgeTone::Raised);
  // The same badge with 0 in place of its level gives the preview.
  ShowBadgeOptions(kAfterOptUnitList, badge_.get(), 0, BadgeTone::Lowered);
  FLocalizeString::SetLabel(kLevelupLabel, BadgeAttempts(badge_->RemainLvCnt, BadgeTone::Raised));
  FLocalizeString::SetLabel(kAfterLevelupLabel, BadgeAttempts(CurrentGameConfig().BadgeLvCnt));
}

Request UIBadgeOptionResetPopup::Send(const OnReceiveCallBack& answer) {
  return Send_ReqResetUpgradeBadge(badge_->BadgeUID, answer);
}

void UIBadgeOptionResetPopup::Fade(float from, float to) {
  // Without the tween the fade is left out, but Result keeps its waits and still ends.
  if (!kResetFadeEff) return;
  kResetFadeEff->from = {from, 0, 0, 0};
  kResetFadeEff->to = {to, 0, 0, 0};
  kResetFadeEff->duration = kTweenAlphaFadeTime;
  kResetFadeEff->ease = kResetFadeEffAniCurve;
  kResetFadeEff->restart();
}

Routine UIBadgeOptionResetPopup::Result() {
  constexpr int32_t kSound = 71, kDone = 3163;
  const ResultScope result;
  Utility::SetActive(kFadeEffObj, true);
  SoundManager::Instance()->PlayUISnd(kSound);
  Fade(0, 1);
  co_await seconds(kTweenAlphaFadeTime);
  Fade(1, 0);
  // Redrawn at the turn of the fade, when the first half has run its full time, so the change of
  // numbers falls under the effect.
  Renewal(true);
  co_await seconds(kTweenAlphaFadeTime);
  MessageToastPopup::Show(kDone);
  co_await seconds(kTweenAlphaFadeTime);
  // Frees the popup first, otherwise OnClickClose would refuse.
  End();
  OnClickClose();
}
