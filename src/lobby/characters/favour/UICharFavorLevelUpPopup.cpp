/*
 * Plays one clip for each page and ends in one or two steps. Showing it plays the first page;
 * back, close and leave all come to ExitLevelUpPopup, which either moves on to the second page or
 * closes. The flag that decides this is used up on the way.
 */
#include "lobby/characters/favour/UICharFavorLevelUpPopup.h"

#include "assets/audio/SoundManager.h"
#include "core/FLocalizeString.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharFavorLevelUpPopup)
SCREEN_LAYOUT(UICharFavorLevelUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UICharFavorLevelUpPopup::onCreated() {
  Super::onCreated();
  const ClipPlayer* clips = UIAni();
  // The key is the clip's place among all clips, not among those kept: if clip 0 is an "[OUT]"
  // one, page 0 has no entry and plays only the sound.
  for (size_t i = 0; clips && i < clips->count(); ++i)
    if (const std::string name = clips->name(i); name.find("[OUT]") == std::string::npos)
      animationClipDict_[static_cast<int32_t>(i)] = name;
}

void UICharFavorLevelUpPopup::onShown() {
  Super::onShown();
  Play(eFavorLevelUp::LevelUp);
}

void UICharFavorLevelUpPopup::Play(eFavorLevelUp page) {
  constexpr int32_t kSound = 87;
  const auto clip = animationClipDict_.find(toNumber(page));
  if (clip != animationClipDict_.end()) UIAni()->play(static_cast<size_t>(UIAni()->indexOf(clip->second)));
  PlayUISound(kSound);
}

// --- What it tells

void UICharFavorLevelUpPopup::SetLevelUpMaxLabel(int32_t level, const std::string& compensation) {
  FLocalizeString::SetLabel(kLevelMaxLabel, eTEXTID::LEVEL_TEXT, level);
  FLocalizeString::SetLabel(kLevelMaxCompensationLabel, compensation);
}

void UICharFavorLevelUpPopup::SetLevelUpLabel(int32_t nowLevel, int32_t nextLevel, int32_t rewardId) {
  if (kLevelUpItemListSlot)
    kLevelUpItemListSlot->UpdateSlot(UIItemListSlot::ePosType::RewardTable, -1, Rows().Randoms.find(rewardId),
                                     false);
  FLocalizeString::SetLabel(kLevelUpNowLabel, eTEXTID::LEVEL_TEXT, nowLevel);
  FLocalizeString::SetLabel(kLevelUpNextLabel, eTEXTID::LEVEL_TEXT, nextLevel);
}

// --- Its end

void UICharFavorLevelUpPopup::ExitLevelUpPopup() {
  // The exchange clears the flag, so the first call turns the page and the next one closes.
  if (!std::exchange(bLevelUpMax_, false)) return SetUIActive(false, false);
  Play(eFavorLevelUp::LevelUpMax);
}

bool UICharFavorLevelUpPopup::Leave(bool) {
  ExitLevelUpPopup();
  // False in both cases, as the page has been turned or the popup closed here already.
  return false;
}
