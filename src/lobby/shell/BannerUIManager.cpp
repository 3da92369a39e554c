/*
 * Turns through the banners that are valid when it starts and marks the current page with a
 * circle. onStarted connects the list and collects the pages; onShown starts the timer, which uses
 * the same handler as the right button. Buttons, circles and timer change the page through
 * SetPositionSelect, which moves list and mark and restarts the waiting time. Dragging changes
 * only index_ and the mark until the finger lets go.
 */
#include "lobby/shell/BannerUIManager.h"

#include "core/FGlobalTimer.h"
#include "core/enums/campaigns.h"
#include "lobby/shell/UIBannerSlot.h"
#include "state/GameInfo.h"

REGISTER_CLASS(BannerUIManager)

// --- Life

void BannerUIManager::onStarted() {
  if (!ListInstance) return;
  // These callbacks have to be in place before UpdateList, and onShown takes a set EventUpdate as
  // the sign that this method has run.
  ListInstance->EventUpdate = {this, &BannerUIManager::UpdateBannerListSlot};
  ListInstance->EventGetItemCount = {this, &BannerUIManager::GetBannerElementCount};
  if (ListInstance->ScrollView) {
    ListInstance->ScrollView->dragFinished.add({this, &BannerUIManager::OnDragFinished});
    ListInstance->ScrollView->pressMoving.add({this, &BannerUIManager::OnPressMoving});
  }
  const DateTime now = account().GetNetworkTime();
  for (const auto& banner : account().ServerData->BannerList) {
    const auto type = static_cast<eBannerType>(banner->BannerType);
    // Both dates are inclusive. The check happens only here, so a banner that runs out later keeps
    // its page.
    if ((type == eBannerType::ROLLING || type == eBannerType::PACKAGE_BANNER) && banner->StartDate <= now &&
        now <= banner->EndDate)
      bannerlist_.push_back(banner);
  }
  if (bannerlist_.empty()) return object()->setActive(false);
  ListInstance->UpdateList();
  PlaceCircles();
}

void BannerUIManager::onShown() {
  FGlobalTimer* timers = FGlobalTimer::Instance();
  // Drops a timer that is still registered, as two would turn the pages twice as often.
  if (timeid_ != -1) timers->RemoveTimer(timeid_);
  timeid_ = timers->AddTimer(kBannerScrollTime, {this, &BannerUIManager::OnClick_BannerRigthBtn}, false);
  if (!ListInstance || !ListInstance->EventUpdate) return;  // it begins with its first frame
  ListInstance->UpdateList();
  SetPositionSelect(index_);
  curLanguage_ = FLocalizeString::Language();
}

void BannerUIManager::onHidden() {
  if (FGlobalTimer* timers = FGlobalTimer::Instance()) timers->RemoveTimer(timeid_);
  // With -1 the next onShown knows that there is no old timer to remove.
  timeid_ = -1;
}

void BannerUIManager::onFrame() {
  // Stores the new language while returning the old one, so a change refreshes the list once and
  // not on every frame.
  const eLANGUAGE before = std::exchange(curLanguage_, FLocalizeString::Language());
  if (before != curLanguage_ && ListInstance) ListInstance->RefreshNotMove();  // pictures hold text
}

void BannerUIManager::UpdateBannerListSlot(int32_t index, SceneObject* slot) {
  auto* page = slot->get<UIBannerSlot>();
  if (page && index >= 0 && index < Count())
    page->UpdateSlot(UIBannerSlot::ePosType::Banner, index, bannerlist_[static_cast<size_t>(index)]);
}

// --- The shown page

void BannerUIManager::SetPositionSelect(int32_t i) {
  if (i < 0 || i >= Count()) return;
  index_ = i;
  if (ListInstance->RowCount != 0) ListInstance->SetFocus(i, false, 0.5f);
  if (kSelectCircle) kSelectCircle->setActive(true);
  // A page chosen by hand thus also stays for the full kBannerScrollTime.
  FGlobalTimer::Instance()->ResetTimer(timeid_);
  MarkCircle(i);
}

// Wraps around: with four pages, left of page 0 is page 3. Without banners this gives -1, which
// SetPositionSelect ignores.
void BannerUIManager::OnClick_BannerLeftBtn() { SetPositionSelect(index_ > 0 ? index_ - 1 : Count() - 1); }

void BannerUIManager::OnClick_BannerRigthBtn() {
  // The timer calls this too, and must not pull the page away from under a finger.
  const bool isDragged = ListInstance && ListInstance->ScrollView && ListInstance->ScrollView->isDragging();
  if (object()->active() && !isDragged) SetPositionSelect(index_ + 1 < Count() ? index_ + 1 : 0);
}

void BannerUIManager::OnClick_BannerCircleUnit(SceneObject* circle) {
  SetPositionSelect(circles_.PageOf(circle));
}

// Only the mark follows a finger; the pages go to their places when it lets go.
void BannerUIManager::OnPressMoving() {
  if (!ListInstance) return;
  index_ = DraggedPage(*ListInstance);
  MarkCircle(index_);
}

// --- Circles

void BannerUIManager::MarkCircle(int32_t i) {
  const SceneObject* circle = circles_.Of(i);
  if (circle && kSelectCircle) kSelectCircle->setPosition(circle->position());
}

void BannerUIManager::PlaceCircles() {
  if (!kReleaseCircle || !kSelectCircle) return;
  // The circles take their height from the mark, which later moves onto their positions. They must
  // exist before page 0 is selected, or MarkCircle would find none.
  circles_.Place(kReleaseCircle, Count(), kCircleInterval, kSelectCircle->position().y);
  SetPositionSelect(0);
}
