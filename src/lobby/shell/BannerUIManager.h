#pragma once
// BannerUIManager: the banners of the lobby, one page at a time. They turn by themselves, follow a finger and
// stop at a page. Without any it hides itself. The lobby's scene places it; nobody calls it.

#include "core/FLocalizeString.h"
#include "core/widgets/page_dots.h"
#include "state/records/store.h"

class BannerUIManager : public Component {
  CLASS(BannerUIManager, Component)

  Ref<FList> ListInstance;          // a horizontal one; its rows have a UIBannerSlot
  float kBannerScrollTime = 3;      // seconds for which a page stays
  float kCircleInterval = 1;        // between two circles
  Ref<SceneObject> kSelectCircle;   // lies on the circle of the shown page
  Ref<SceneObject> kReleaseCircle;  // copied for every page
  FIELDS((ListInstance, "_listInstance"), kBannerScrollTime, kCircleInterval, kSelectCircle, kReleaseCircle)

  void OnClick_BannerLeftBtn();
  void OnClick_BannerRigthBtn();  // also when the time of a page is over
  void OnClick_BannerCircleUnit(SceneObject* circle);
  OPERATIONS(OnClick_BannerLeftBtn, OnClick_BannerRigthBtn, OnClick_BannerCircleUnit)

  void SetPositionSelect(int32_t i);  // nothing for a page that isn't there
  int32_t SelectedPage() const { return index_; }

  void onShown() override;
  void onStarted() override;
  void onFrame() override;
  void onHidden() override;

 private:
  int32_t Count() const { return static_cast<int32_t>(bannerlist_.size()); }
  void UpdateBannerListSlot(int32_t index, SceneObject* slot);
  int32_t GetBannerElementCount() { return Count(); }
  void OnPressMoving();
  void OnDragFinished() { SetPositionSelect(index_); }
  void PlaceCircles();
  void MarkCircle(int32_t i);

  SharedList<BannerData> bannerlist_;
  PageDots circles_;
  int32_t index_ = 0;
  int32_t timeid_ = -1;
  eLANGUAGE curLanguage_ = eLANGUAGE::KOR;
};
