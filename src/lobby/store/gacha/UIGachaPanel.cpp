/*
 * Runs the wish screen: a row of tabs, and below it the page of the chosen one. InitComponent
 * builds the lists when the screen is shown and picks the tab; Renewal then goes by the tab's Type
 * to decide which objects are visible and fills the page for points, rotation or basic wishes,
 * while tickets are filled in by their own list. selectTab_ is an index into gachatablist_, and
 * Tab() turns it into a tab or null. A basic page is put together from title, background, buttons
 * and the gauge of a mission.
 */
#include "lobby/store/gacha/UIGachaPanel.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/RemotePicture.h"
#include "lobby/store/UITimedOfferSlots.h"
#include "lobby/store/gacha/UIGachaDetailPopup.h"
#include "lobby/store/gacha/UIGachaTicketListSlot.h"
#include "rules/campaigns.h"
#include "rules/time_texts.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIGachaPanel)
SCREEN_LAYOUT(UIGachaPanel, {.depth = 110,
                             .scenes = {"Lobby"},
                             .values = {{"Type", "Panel"}},
                             .rows = {{"_BannerListInstance", "UIBannerSlot"},
                                      {"_TicketGachaListInstance", "UIGachaTicketListSlot"},
                                      {"_DesireShopListInstance", "UIDesireShopListSlot"},
                                      {"_RotationGachaList", "UIRotationGachaListSlot"}},
                             .counts = {{"kGachaBtnUnitList", 2}, {"kRotationGachaBtnUnitList", 2}}})

using Utility::SetActive;

// --- Life

void UIGachaPanel::onCreated() {
  Super::onCreated();
  // A list that the screen doesn't have is skipped. The callbacks read the member lists at the
  // time of the call, so they stay right when InitComponent builds new ones.
  const auto bind = [this](FList* list, auto update, auto count) {
    if (!list) return;
    list->EventUpdate = {this, update};
    list->EventGetItemCount = {this, count};
  };
  bind(BannerListInstance, &UIGachaPanel::UpdateBannerListSlot, &UIGachaPanel::GetBannerElementCount);
  bind(TicketGachaListInstance, &UIGachaPanel::UpdateTicketGachaListSlot,
       &UIGachaPanel::GetTicketGachaElementCount);
  bind(DesireShopListInstance, &UIGachaPanel::UpdateDesireShopListSlot,
       &UIGachaPanel::GetDesireShopElementCount);
  bind(RotationGachaList, &UIGachaPanel::UpdateRotationGachaListSlot,
       &UIGachaPanel::GetRotationGachaElementCount);
  for (FList* list : {BannerListInstance.get(), DesireShopListInstance.get()})
    if (list) list->InitBottomFixing();
  if (ScrollView* ships = RotationGachaList ? RotationGachaList->ScrollView.get() : nullptr) {
    // Handlers are added here and not in onShown, where each showing would add them once more.
    ships->pressMoving.add({this, &UIGachaPanel::OnPressMoving_RotationGacha});
    ships->dragFinished.add({this, &UIGachaPanel::OnDragFinished_RotationGacha});
  }
}

void UIGachaPanel::onShown() {
  InitComponent();
  sendstoreid_ = -1;
  Super::onShown();
}

void UIGachaPanel::InitComponent() {
  Super::InitComponent();
  const DateTime now = account().GetNetworkTime();
  gachatablist_ = GetGachaTabs(now);
  ticketgachalist_ = GetTicketOffers();
  desireshoplist_ = GetDesireOffers(now);

  // The tab to open is asked for by Type, not by index, as the tabs depend on the time. If the
  // third tab matches, selectTab_ becomes 2; if none was asked for or it isn't among the tabs now,
  // the first one opens.
  const auto wanted = UIValue::Instance()->GetValue<EParamType::GachaTab>(true);
  const auto tab = std::find_if(gachatablist_.begin(), gachatablist_.end(),
                                [&](const auto& t) { return wanted && t->Type == *wanted; });
  selectTab_ = tab == gachatablist_.end() ? 0 : static_cast<int32_t>(tab - gachatablist_.begin());
  const auto& turns = account().ServerRotationGachaData->Infos;
  // RemainCount is used as an id here, whatever its name says: OnClick_PercentageBtn looks up the
  // rotation with it. Without infos the id stays as it was.
  if (!turns.empty()) curRotationGachaID_ = turns.front()->RemainCount;

  for (FList* list : {BannerListInstance.get(), TicketGachaListInstance.get(), DesireShopListInstance.get(),
                      RotationGachaList.get()})
    if (list) list->UpdateList();
}

// --- Tabs

const GachaTabParam* UIGachaPanel::Tab() const {
  // Null when there are no tabs, since InitComponent sets the index to 0 even then.
  return selectTab_ >= 0 && selectTab_ < std::ssize(gachatablist_)
             ? gachatablist_[static_cast<size_t>(selectTab_)].get()
             : nullptr;
}

void UIGachaPanel::SetSeleteTab(int32_t tab) {
  if (tab == selectTab_) return;
  selectTab_ = tab;
  Renewal(true);
}

void UIGachaPanel::UpdateBannerListSlot(int32_t index, SceneObject* slot) {
  auto* tab = slot->get<UIBannerSlot>();
  if (!tab) return;
  tab->ParentGO = object();
  // An index outside the list still updates the slot, with null, while a ticket slot is left as it
  // is.
  const bool isThere = index >= 0 && index < GetBannerElementCount();
  tab->UpdateSlot(UIBannerSlot::ePosType::Gacha, index,
                  isThere ? gachatablist_[static_cast<size_t>(index)] : nullptr);
}

void UIGachaPanel::UpdateTicketGachaListSlot(int32_t index, SceneObject* slot) {
  auto* ticket = slot->get<UIGachaTicketListSlot>();
  if (!ticket || index < 0 || index >= GetTicketGachaElementCount()) return;
  ticket->ParentGO = object();
  // The offers lie in one flat list, two for each slot: slot 0 takes entries 0 and 1, slot 3 takes
  // 6 and 7. The element count therefore has to be that of whole pairs.
  const auto first = static_cast<size_t>(index) * 2;
  ticket->UpdateSlot(ticketgachalist_[first], ticketgachalist_[first + 1]);
}

void UIGachaPanel::UpdateDesireShopListSlot(int32_t index, SceneObject* slot) {
  auto* offer = slot->get<UIDesireShopListSlot>();
  if (!offer) return;
  offer->ParentGO = object();
  const bool isThere = index >= 0 && index < GetDesireShopElementCount();
  offer->UpdateSlot(isThere ? desireshoplist_[static_cast<size_t>(index)] : nullptr);
}

// --- Pages

void UIGachaPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Built anew before the lists are refreshed, because refreshing reads it through the callbacks.
  // The tabs and the offers for points stay those of InitComponent.
  ticketgachalist_ = GetTicketOffers();
  for (FList* list : {BannerListInstance.get(), TicketGachaListInstance.get(), DesireShopListInstance.get()})
    if (list) list->RefreshNotMove();

  const GachaTabParam* tab = Tab();
  const std::string_view type = tab ? std::string_view(tab->Type) : "";
  // A Type other than these three counts as a basic page. Without a tab all four flags are false,
  // so the pages below can rely on tab not being null.
  const bool isForTickets = type == "TICKET", isForPoints = type == "DESIRE", isRotation = type == "ROTATION";
  const bool isBasic = tab && !isForTickets && !isForPoints && !isRotation;
  SetActive(TexLoadingObj, !isForPoints);
  SetActive(kTicket, isForTickets);
  SetActive(kDesireShopObj, isForPoints);
  for (SceneObject* part :
       {kRotationGachaObj.get(), kRotationGachaBottomObj.get(), kRotationGachaPercentObj.get()})
    SetActive(part, isRotation);
  SetActive(kBasciGacha, isBasic);
  for (SceneObject* part : kTicketTypeOffObjs) SetActive(part, isBasic);

  // Cleared before a page is filled, so that the countdown of the last tab doesn't carry over.
  countdown_ = {};
  if (isForPoints) ShowDesirePage(*tab);
  if (isRotation) ShowRotationPage(*tab, bChildren);
  if (isBasic) ShowBasicPage(*tab);
}

void UIGachaPanel::ShowDesirePage(const GachaTabParam& tab) {
  const int64_t points = account().UserData->GetGoods(eGOODSTYPE::DESIREPOINT);
  const int32_t most = CurrentGameConfig().LimitMaxDP;
  if (kDesireBGSpr) kDesireBGSpr->setSpriteName(tab.BGTaxture);
  SetActive(kDesireGaugeMaxEff, points >= most);
  if (!kDesireGaugeUnit) return;
  // A limit of 0 gives an empty gauge instead of a division by zero; 150 points of 300 fill it to
  // 0.5.
  kDesireGaugeUnit->InitGaugeUnit(most > 0 ? static_cast<float>(points) / static_cast<float>(most) : 0, 1);
  kDesireGaugeUnit->SetText(FLocalizeString::Instance()->GetText(eTEXTID::DONE_OF_TEXT, points, most));
}

// --- One wish or many

void UIGachaPanel::ShowBasicPage(const GachaTabParam& tab) {
  ShowTitle(tab);
  ShowBackground(tab);
  ShowButtons(tab);
  SetGachaGuerrillaMission(tab);
}

void UIGachaPanel::ShowTitle(const GachaTabParam& tab) {
  constexpr Color kForAWhile{1, 0.773f, 0.043f, 1}, kUsual{0.773f, 0.808f, 0.918f, 1};
  const bool isLimited = tab.Has(eGachaPickupType::Limit);
  setActive(kLimitedSpr, isLimited);
  setActive(kRepeatSpr, tab.Has(eGachaPickupType::Retro));
  if (kDateSpr) kDateSpr->setColor(isLimited ? kForAWhile : kUsual);

  const std::string title = FLocalizeString::Instance()->GetText(tab.Name);
  // A pickup without a title text shows a picture in its place and no frame. With a text, the
  // frame depends on the limit: a limited pickup named by text gets the second frame, the same one
  // without text gets only the picture.
  const bool isPicture = tab.IsPickup() && title.empty();
  setActive(kGachaFrameType1Spr, !isPicture && !isLimited);
  setActive(kGachaFrameType2Spr, !isPicture && isLimited);
  FLocalizeString::SetLabel(kGachaTitleLabel, title);
  setActive(kGachaTitleTex, isPicture);
  if (isPicture) RemotePicture::Show(kGachaTitleTex, tab.AddTexture, false, tab.Localize[2]);

  SetActive(kGachaDescriptionObj, tab.Desc != 0);
  FLocalizeString::SetLabel(kGachaDescriptionLabel, tab.Desc);
}

void UIGachaPanel::ShowBackground(const GachaTabParam& tab) {
  // Tabs of the table have a sprite as background and show no date. The others have a remote
  // picture and an end date, so only they go on past the return.
  const bool isOfTable = tab.IsOfTable();
  setActive(kBasicSpr, isOfTable);
  setActive(kBasicTex, !isOfTable);
  SetActive(kDate, !isOfTable);
  if (isOfTable) {
    if (kBasicSpr) kBasicSpr->setSpriteName(tab.BGTaxture);
    return;
  }
  RemotePicture::Show(kBasicTex, tab.BGTaxture, true, tab.Localize[1]);
  FLocalizeString::SetLabel(kDateLabel,
                            GameSupport::GetEndTime(GameSupport::GetMinusOneMinuteEndTime(tab.EndDate)));
}

// The button with the chances keeps beside those that are there.
void UIGachaPanel::ShowButtons(const GachaTabParam& tab) {
  constexpr float kBesideBoth = -492, kBesideSecond = -274, kBesideCover = -364;
  const std::vector<GachaButton> buttons = GetGachaButtons(tab);
  for (size_t i = 0; i < kGachaBtnUnitList.size(); ++i) {
    // A display id of 0 holds the place of a button that isn't there. Such a button is hidden but
    // not cleared, so it may still hold the offer of an earlier tab.
    const bool isShown = i < buttons.size() && buttons[i].display != 0;
    setActive(kGachaBtnUnitList[i], isShown);
    if (isShown) kGachaBtnUnitList[i]->InitGachaBtnUnit(buttons[i].display, buttons[i].ticket);
  }
  if (!BtnPercentage) return;
  const bool isFirstHidden = !buttons.empty() && buttons[0].display == 0;
  // Has to come after the loop, as InitGachaBtnUnit decides whether the button is covered. It
  // counts on GetGachaButtons to give at least two entries for a tab that isn't of the table. A
  // covered second button goes before a hidden first one when the place is chosen.
  const bool isSecondCovered = !tab.IsOfTable() && kGachaBtnUnitList.size() > 1 && buttons[1].display != 0 &&
                               kGachaBtnUnitList[1]->IsFree100Gacha();
  Vec3 place = BtnPercentage->position();
  place.x = isSecondCovered ? kBesideCover : isFirstHidden ? kBesideSecond : kBesideBoth;
  BtnPercentage->setPosition(place);
}

void UIGachaPanel::SetGachaGuerrillaMission(const GachaTabParam& tab) {
  // Hidden first, so that each early return below leaves nothing of another tab's mission on
  // screen.
  SetActive(kGachaGaugeObj, false);
  for (const GaugeReward& layout : kGuerrillaRewardList) SetActive(layout.RewardObj, false);
  const GachaOffer offer = GachaOffer::Of(tab.StoreID1);
  if (!offer) return;
  SharedList<GuerrillaMissionData> steps;
  int32_t goal = 0, count = 0;
  for (const auto& mission : account().ServerData->GuerrillaMissionList) {
    // A mission belongs to this tab if it counts purchases of the same ProductIndex as the tab's
    // first offer.
    if (mission->Type != enumName(eGuerrillaMissionType::GM_BuyStoreGacha_Cnt) ||
        mission->Condition != offer.store->ProductIndex)
      continue;
    steps.push_back(mission);
    // The gauge spans all steps: its goal is the highest Count and its progress the highest one
    // recorded. With steps at 10, 30 and 50 and 60 wishes made, the progress is cut to 50 and the
    // gauge reads 50 of 50.
    goal = std::max(goal, mission->Count);
    const auto progress = firstOf(account().GllaMissionList, &GllaMissionData::GroupID, mission->GroupID);
    if (progress) count = std::max(count, progress->Count);
  }
  // The time of the last step decides for all of them. The test for an empty list has to stand
  // first, as back() needs an element.
  if (steps.empty() || !GameSupport::IsGuerrillaMissionTimeCheck(*steps.back())) return;

  SetActive(kGachaGaugeObj, true);
  count = std::min(count, goal);
  if (kGachaGauge) {
    kGachaGauge->InitGaugeUnit(goal > 0 ? static_cast<float>(count) / static_cast<float>(goal) : 0, 1);
    kGachaGauge->SetText(FLocalizeString::Instance()->GetText(eTEXTID::DONE_OF_TEXT, count, goal));
  }
  // There is one layout for each number of steps, so three steps use the one at index 2. With more
  // steps than layouts the gauge stays without rewards.
  if (steps.size() > kGuerrillaRewardList.size()) return;
  const GaugeReward& layout = kGuerrillaRewardList[steps.size() - 1];
  const bool isLimited = tab.Has(eGachaPickupType::Limit);
  SetActive(layout.RewardObj, true);
  SetActive(layout.FrameType1Obj, !isLimited);
  SetActive(layout.FrameType2Obj, isLimited);
  // Steps fill the slots in the order of the server's list, up to the shorter of the two.
  for (size_t i = 0; i < std::min(steps.size(), layout.Slots.size()); ++i)
    if (layout.Slots[i]) layout.Slots[i]->UpdateSlot(steps[i]);
}

// --- Chances

void UIGachaPanel::OnClick_PercentageBtn() {
  // Here the chances come from the current rotation, not from a button.
  if (IsOnRotationPage()) {
    const auto* rotation = Rows().FindRotationGacha(curRotationGachaID_);
    if (rotation) UIGachaDetailPopup::Open(rotation->StoreID1);
    return;
  }
  // Opens the chances of the first visible button that has an offer, and stops there. The test for
  // being active matters, since a hidden button can still hold an older offer.
  for (const auto& button : kGachaBtnUnitList)
    if (button && button->object()->activeSelf() && button->Shown())
      return UIGachaDetailPopup::Open(button->Shown().store->ID);
}
