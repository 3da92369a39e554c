/*
 * Leafs through the rules of an event, the arena or friendships, with a circle for each page.
 * InitComponent reads the subject from UIValue and points units_, or else sprites_ and texts_, at
 * the lists that belong to it. Turn then changes index_, and Renewal draws that page. The pages of
 * an event are units that fill their own pictures when shown, so BeginEvent has to give them the
 * event's id before that.
 */
#include "lobby/stages/events/UIEventRulePopup.h"

#include "assets/ResourceMgr.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/RemotePicture.h"
#include "screens/UIValue.h"
#include "screens/backgrounds.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIEventRuleUnit)
REGISTER_CLASS(UIEventRulePopup)
SCREEN_LAYOUT(UIEventRulePopup, {.scenes = {"Lobby"},
                                 .values = {{"Type", "Popup"}},
                                 .counts = {{"kStoryUnitList", 3}, {"kExchangeUnitList", 3}}})

// --- A page about an event

void UIEventRuleUnit::Init() {
  // Takes back what an earlier opening left behind, so that a page never starts with the pictures
  // of another event.
  eventId_ = -1;
  for (const Ref<Picture>& picture : kTexList) RemotePicture::Clear(picture);
  SetActive(false);
}

// Compares the name of each picture's object with the name of the enum value, ignoring case, so
// renaming an object in the scene cuts it off from its picture. Null if the page has no such
// picture.
Picture* UIEventRuleUnit::Find(eEventRuleTexName name) const {
  const auto found = std::ranges::find_if(kTexList, [name](const Ref<Picture>& picture) {
    return picture && equalIgnoringCase(picture->object()->name, enumName(name));
  });
  return found == kTexList.end() ? nullptr : found->get();
}

void UIEventRuleUnit::onShown() {
  using enum eEventRuleTexName;
  const auto* event = Rows().FindEventSet(eventId_);
  if (!event) return;
  const bool isStory = event->EventType == toNumber(eEventRewardKind::RESET_LOTTERY);
  // In a story event each page has the event's background; in an exchange event only page 0 does.
  if (isStory || kPage == 0) events::ShowPicture(Find(EventBgTex), eBannerType::EVENT_MAINBG, eventId_);
  if (kPage != 0) return ShowCard(isStory);
  events::ShowPicture(Find(EventLogoTex), eBannerType::EVENT_LOGO, eventId_);
  if (!isStory) return;
  events::ShowPicture(Find(StageBgTex), eBannerType::EVENT_STAGEBG, eventId_);
  FLocalizeString::SetLabel(kEventNameLabel, event->Name);
}

// The card of a supporter who helps in the event, or else a picture of the server's.
void UIEventRuleUnit::ShowCard(bool canBeSupporter) {
  const auto banner = FindEventBanner(eBannerType::EVENT_RULEBG, eventId_);
  Picture* picture = Find(eEventRuleTexName::CardTex);
  if (!banner || !picture) return;
  // FunctionValue2 has two meanings. On a page of a story event it holds the number of a supporter
  // card, and 7 leads to Card/Supporter_007_0.png. In an exchange event, or when it is empty, the
  // picture comes from the banner's address, and the value is only compared with "char".
  if (!canBeSupporter || banner->FunctionValue2.empty())
    return RemotePicture::Show(picture, banner->UrlAddImage1,
                               equalIgnoringCase(banner->FunctionValue2, "char"), banner->Localizes[1]);
  // Text that isn't a number leaves the picture as it is.
  if (const auto card = parseInt32(banner->FunctionValue2))
    picture->setTexture(
        ResourceMgr::LoadFromAssetBundle<Texture>("card", fillIn("Card/Supporter_{0:000}_0.png", *card)));
}

// --- What it is about

void UIEventRulePopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIEventRulePopup::InitComponent() {
  constexpr int32_t kAboutEvent = 1098, kAboutArena = 1462, kAboutFavour = 3263;
  // Both lists are reset, not just the one about to be used, since the last opening may have been
  // about the other kind of event.
  for (const Units* units : {&kStoryUnitList, &kExchangeUnitList})
    for (const Ref<UIEventRuleUnit>& unit : *units)
      if (unit) unit->Init();
  // A missing value becomes 0, which is none of the three types and ends up with the friendship
  // pages, just as FAVOR_RULE does.
  const auto type =
      static_cast<eRulePopupType>(UIValue::Instance()->GetValue<EParamType::RulePopupType>().value_or(0));
  const bool isEvent = type == eRulePopupType::EVENT_RULE, isArena = type == eRulePopupType::ARENA_RULE;
  FLocalizeString::SetLabel(kTitleLabel, isEvent ? kAboutEvent : isArena ? kAboutArena : kAboutFavour);
  index_ = 0;
  sprites_ = isArena ? &kArenaNameList : &kFavorNameList;
  texts_ = isArena ? &kArenaTextList : &kFavorTextList;
  units_ = nullptr;
  if (isEvent) BeginEvent();
  Utility::SetActive(kEventRuleMaskObj, isEvent);
  Utility::SetActive(kStoryObj, units_ == &kStoryUnitList);
  Utility::SetActive(kExchangeObj, units_ == &kExchangeUnitList);
  setActive(kArenaRuleSpr, !isEvent);
  setActive(kArenaRuleLabel, !isEvent);
  // For an event of no known kind units_ stays null. The count must then be 0, not the size of the
  // friendship list that sprites_ points to.
  pages_ = static_cast<int32_t>(units_ ? units_->size() : isEvent ? 0 : sprites_->size());
  if (kSelectCircle) circles_.Place(kReleaseCircle, pages_, kCircleInterval, kSelectCircle->position().y);
}

void UIEventRulePopup::BeginEvent() {
  const int32_t id = UIValue::Instance()->GetValue<EParamType::EventID>().value_or(0);
  const auto* event = Rows().FindEventSet(id);
  const auto kind = static_cast<eEventRewardKind>(event ? event->EventType : 0);
  if (kind == eEventRewardKind::RESET_LOTTERY) units_ = &kStoryUnitList;
  if (kind == eEventRewardKind::EXCHANGE) units_ = &kExchangeUnitList;
  if (!units_) return;
  for (const Ref<UIEventRuleUnit>& unit : *units_)
    if (unit) unit->SetEventId(id);
}

// --- Its pages

void UIEventRulePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (const SceneObject* circle = circles_.Of(index_); circle && kSelectCircle)
    kSelectCircle->setPosition(circle->position());
  const auto page = static_cast<size_t>(index_);
  if (units_) {
    for (size_t i = 0; i < units_->size(); ++i)
      if ((*units_)[i]) (*units_)[i]->SetActive(i == page);
  } else if (sprites_ && page < sprites_->size()) {
    if (kArenaRuleSpr) kArenaRuleSpr->setSpriteName((*sprites_)[page]);
    // The sprites decide how many pages there are. If the list of texts is shorter, the pages
    // beyond its end get text id 0.
    FLocalizeString::SetLabel(kArenaRuleLabel, page < texts_->size() ? (*texts_)[page] : 0);
  }
}

void UIEventRulePopup::Turn(int32_t page) {
  // Adding pages_ keeps the remainder from going below zero. With 3 pages, back from page 0 gives
  // (-1 + 3) % 3 = 2, and on from page 2 gives (3 + 3) % 3 = 0. Without pages there is nothing to
  // divide by, so the index stays 0.
  index_ = pages_ > 0 ? (page + pages_) % pages_ : 0;
  Renewal();
}

void UIEventRulePopup::OnClick_Arrow_LBtn() { Turn(index_ - 1); }
void UIEventRulePopup::OnClick_Arrow_RBtn() { Turn(index_ + 1); }

void UIEventRulePopup::OnClick_CircleBtn(SceneObject* circle) {
  if (const int32_t page = circles_.PageOf(circle); page >= 0) Turn(page);
}
