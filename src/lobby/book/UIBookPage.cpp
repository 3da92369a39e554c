/*
 * Runs what the book's pages share: finding the entry, filling labels, turning and cleaning up.
 * BookItemID on the board is the only record of the current entry; pages_ holds the order to turn
 * through and is collected once on showing. Showing runs InitComponent before the base onShown,
 * and turning writes the new id, then runs InitComponent and Renewal, so derived pages look up
 * their row in the first and draw it in the second.
 */
#include "lobby/book/UIBookPage.h"

#include <algorithm>

#include "assets/audio/SoundManager.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/math/random.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/viewer/CharViewer.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"

REGISTER_CLASS(UIBookPage)

int32_t UIBookPage::ItemID() { return UIValue::Instance()->GetValue<EParamType::BookItemID>().value_or(-1); }

std::vector<int32_t> UIBookPage::PagesInOrder() const {
  std::vector<int32_t> pages;
  for (const BookRow* row : BookRowsOf(Group())) pages.push_back(row->ItemID);
  return pages;
}

void UIBookPage::onShown() {
  pages_ = PagesInOrder();
  InitComponent();
  Super::onShown();
  setActive(kArrow_LBtn, true);
  setActive(kArrow_RBtn, true);
}

void UIBookPage::InitComponent() {
  const auto rows = BookRowsOf(Group());
  const auto row = std::ranges::find(rows, ItemID(), &BookRow::ItemID);
  // An id without a row in the book leaves the number label as it was.
  if (row != rows.end()) FLocalizeString::SetLabel(kBookNoLabel, eTEXTID::NUMBER_TXT_NOW_NUM, (*row)->Num);
}

void UIBookPage::ShowTexts(int32_t name, int32_t text) {
  FLocalizeString::SetLabel(kNameLabel, name);
  if (!kTextList) return;
  // Emptied first, because Renewal runs again on each turn and texts would otherwise pile up.
  kTextList->clear();
  kTextList->add(FLocalizeString::Instance()->GetText(text));
}

void UIBookPage::ShowCredit(Label* label, int32_t text) {
  const std::string name = FLocalizeString::Instance()->GetText(text);
  FLocalizeString::SetLabel(label, name);
  // Hides the parent and not just the label, so whatever else stands under that parent goes with
  // an empty name.
  if (label) Utility::SetActive(label->object()->parent(), !name.empty());
}

void UIBookPage::SaySomething(int32_t occasions, const std::function<bool(int32_t)>& say) {
  // Starts at a random occasion and goes round once, so each is tried at most once. With 3
  // occasions and a first of 2 the order is 3, 1, 2.
  const int32_t first = random::below(0, occasions);
  for (int32_t i = 0; i < occasions; ++i)
    if (say((first + i) % occasions + 1)) return;
}

void UIBookPage::Turn(bool forward) {
  if (pages_.empty()) return;
  const auto shown = std::ranges::find(pages_, ItemID());
  const auto at = shown - pages_.begin();
  const auto count = std::ssize(pages_);
  // Going back adds count - 1 so that the remainder never turns negative: of 5 pages, index 0 goes
  // to (0 + 4) % 5 = 4. An id that isn't in the list enters at the first page going forward, at
  // the last going back.
  const auto next =
      shown == pages_.end() ? (forward ? 0 : count - 1) : (at + (forward ? 1 : count - 1)) % count;
  const int32_t id = pages_[static_cast<size_t>(next)];
  ConfirmBookEntry(Group(), id, nullptr);
  // Must precede the two calls below, which find the entry through ItemID().
  UIValue::Instance()->SetValue<EParamType::BookItemID>(id);
  InitComponent();
  Renewal(true);
}

void UIBookPage::ViewCharacter(const Widget* picture) const {
  if (!picture) return;
  CharViewer::ShowCharPopup(object()->name, picture->object(), picture->object()->parent());
}

void UIBookPage::OnClickClose() {
  // The list named by List() is renewed before this page closes, so it can take in entries that
  // were confirmed while turning.
  LobbyUIManager::Instance()->Renewal(List());
  Super::OnClickClose();
}

void UIBookPage::onHidden() {
  Super::onHidden();
  // A voice line would otherwise go on after its page is gone.
  if (SoundManager* sounds = SoundManager::Instance()) sounds->StopVoice();
  if (auto* stage = RenderTargetChar::Instance()) stage->DestroyRenderTarget();
}
