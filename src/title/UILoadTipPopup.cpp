/*
 * Shows one hero at a time beside a download, with texts, picture and voice all chosen by charid_,
 * which runs from 1 to 3. Turning pages changes that number and redraws; sounds and movies are
 * left to TitleUIManager.
 */
#include "title/UILoadTipPopup.h"

#include "core/FLocalizeString.h"
#include "title/TitleUIManager.h"
#include "title/title_texts.h"

REGISTER_CLASS(UILoadTipPopup)
SCREEN_LAYOUT(UILoadTipPopup, {.depth = 500,
                               .scenes = {"Title"},
                               .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}}})

static constexpr int32_t kHeroCount = 3;

void UILoadTipPopup::onShown() {
  charid_ = 1;
  const TitleUIManager* title = TitleUIManager::Instance();
  // A movie's button appears only when the title has that movie.
  setActive(BtnPV, title && title->HasPV());
  setActive(BtnSynopsis, title && title->HasSynopsis());
  Super::onShown();
}

void UILoadTipPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Each hero has a block of ten texts: hero 2 begins at kHeroes + 10, and the list text is at
  // kHeroes + 14.
  const int32_t texts = title_texts::kHeroes + 10 * (charid_ - 1);
  FLocalizeString::SetLabel(kNameLabel, texts);
  FLocalizeString::SetLabel(kCvLabel, texts + 1);
  FLocalizeString::SetLabel(kIllustLabel, texts + 2);
  FLocalizeString::SetLabel(kTalkLabel, texts + 3);
  if (kTextList) {
    kTextList->clear();
    kTextList->add(FLocalizeString::Instance()->GetText(texts + 4));
  }
  for (size_t i = 0; i < kHeroes.size(); ++i)
    if (kHeroes[i]) kHeroes[i]->setActive(std::cmp_equal(i + 1, charid_));
}

// --- Taps. The title's sounds 1 to 3 are the heroes' voices.

void UILoadTipPopup::OnClick_CvPlayBtn() {
  if (TitleUIManager* title = TitleUIManager::Instance()) title->PlaySound(charid_);
}

void UILoadTipPopup::Turn(int32_t step) {
  TitleUIManager* title = TitleUIManager::Instance();
  // Must come before charid_ changes, or the wrong voice would be stopped.
  if (title) title->StopSound(charid_);
  // Wraps both ways: from 1 a step of -1 gives (0 - 1 + 3) % 3 + 1 = 3, and from 3 a step of 1
  // gives 1.
  charid_ = (charid_ - 1 + step + kHeroCount) % kHeroCount + 1;
  if (title) title->PlaySound(0);
  Renewal(true);
}

void UILoadTipPopup::OnBtnPlayPVOnly() {
  if (TitleUIManager* title = TitleUIManager::Instance()) title->OnBtnPlayPVOnly();
}

void UILoadTipPopup::OnBtnPlaySynopsisOnly() {
  if (TitleUIManager* title = TitleUIManager::Instance()) title->OnBtnPlaySynopsisOnly();
}
