#pragma once
// UIEventRulePopup: leafs through pictures that explain something: an event, the arena or friendships. Who
// opens it writes to the board what it is about. The pages of an event show its own pictures.

#include "core/FComponent.h"
#include "core/widgets/FSlot.h"
#include "core/widgets/page_dots.h"
#include "engine/ui/label.h"
#include "lobby/stages/events/events.h"

// A page about an event. It fills the pictures that it has, by the names of their objects.
class UIEventRuleUnit : public FUnit {
  CLASS(UIEventRuleUnit, FUnit)

  NESTED_ENUM(eEventRuleTexName, int32_t, CardTex = 1, StageBgTex = 2, EventBgTex = 3, EventLogoTex = 4)

  int32_t kPage = -1;  // 0 is about the event as a whole, the others about one thing each
  Ref<Label> kEventNameLabel;
  std::vector<Ref<Picture>> kTexList;
  FIELDS(kPage, kEventNameLabel, kTexList)

  void Init();
  void SetEventId(int32_t eventId) { eventId_ = eventId; }

  void onShown() override;

 private:
  Picture* Find(eEventRuleTexName name) const;
  void ShowCard(bool canBeSupporter);
  int32_t eventId_ = -1;
};

class UIEventRulePopup : public FComponent {
  CLASS(UIEventRulePopup, FComponent)

  NESTED_ENUM(eRulePopupType, int32_t, EVENT_RULE = 1, ARENA_RULE = 2, FAVOR_RULE = 3)

  Ref<Label> kTitleLabel;
  Ref<Sprite> kArenaRuleSpr;                                // a page about anything but an event,
  Ref<Label> kArenaRuleLabel;                               // and what it says
  std::vector<std::string> kArenaNameList, kFavorNameList;  // sprites, one a page
  std::vector<int32_t> kArenaTextList, kFavorTextList;      // text ids, likewise
  Ref<SceneObject> kSelectCircle, kReleaseCircle;
  float kCircleInterval = 3;
  Ref<SceneObject> kEventRuleMaskObj, kStoryObj, kExchangeObj;
  std::vector<Ref<UIEventRuleUnit>> kStoryUnitList, kExchangeUnitList;  // pages, by the kind of event
  FIELDS(kTitleLabel, kArenaRuleSpr, kArenaRuleLabel, kArenaNameList, kFavorNameList, kArenaTextList,
         kFavorTextList, kSelectCircle, kReleaseCircle, kCircleInterval, kEventRuleMaskObj, kStoryObj,
         kExchangeObj, kStoryUnitList, kExchangeUnitList)

  void OnClick_Arrow_LBtn();
  void OnClick_Arrow_RBtn();
  void OnClick_CircleBtn(SceneObject* circle);
  OPERATIONS(OnClick_Arrow_LBtn, OnClick_Arrow_RBtn, OnClick_CircleBtn)

  int32_t Page() const { return index_; }

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  using Units = std::vector<Ref<UIEventRuleUnit>>;
  void BeginEvent();
  void Turn(int32_t page);  // behind the last one comes the first

  const Units* units_ = nullptr;  // of the event; null for anything else
  const std::vector<std::string>* sprites_ = nullptr;
  const std::vector<int32_t>* texts_ = nullptr;
  PageDots circles_;
  int32_t pages_ = 0;
  int32_t index_ = 0;
};
