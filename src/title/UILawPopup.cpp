/*
 * Shows both texts and turns the player's answer into the title's next step. Agreeing stores the
 * consent and runs the sequence again, which then passes the terms; closing stores nothing, so the
 * next run asks again.
 */
#include "title/UILawPopup.h"

#include "core/FLocalizeString.h"
#include "engine/store/settings.h"
#include "rules/texts.h"
#include "state/analytics.h"
#include "title/TitleUIManager.h"
#include "title/title_texts.h"

REGISTER_CLASS(UILawPopup)
SCREEN_LAYOUT(UILawPopup, {.depth = 600,
                           .scenes = {"Title"},
                           .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}}})

static void fill(TextList* list, const std::string& text) {
  if (!list) return;
  // Without this, showing the popup again would add the text a second time.
  list->clear();
  list->add(text);
}

void UILawPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UILawPopup::InitComponent() {
  FLocalizeString::SetLabel(kTitleLabel, title_texts::kTermsTitle);
  FLocalizeString::SetLabel(kAgreeLabel, title_texts::kAgree);
  fill(kTermsofUseLabel, GameSupport::TermsOfUse());
  fill(kPrivacyPolicyLabel, GameSupport::PrivacyPolicy());
}

void UILawPopup::OnClick_OKBtn() {
  if (bClose()) return;
  GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::Agreement);
  SetUIActive(false, true);
  // Stored before the sequence restarts, because NextTermsofUse looks for this key.
  settings::setInt(enumMember(SAVETYPE::TERMSOFUSE), 1);
  TitleUIManager* title = TitleUIManager::Instance();
  if (!title) return;
  // Sets TitleProgress back to NONE, without which OnClick_Progress would return at once.
  title->OnMsg_Exit();
  title->OnClick_Progress();
}

void UILawPopup::OnClick_CloseBtn() {
  if (bClose()) return;
  SetUIActive(false, true);
  if (TitleUIManager* title = TitleUIManager::Instance()) title->OnMsg_Exit();
}
