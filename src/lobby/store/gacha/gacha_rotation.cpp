// Gachas that take turns, like ships at the pier: each day another one is open to all. The player leafs
// through them, sees when they open or close, and can open one before its turn.
//
// Their rows have the ids 1, 2, ... in their order, so a page is an id less 1.

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/BuyPopup.h"
#include "lobby/store/gacha/UIGachaPanel.h"
#include "lobby/store/gacha/UIRotationGachaListSlot.h"
#include "requests/store.h"
#include "rules/campaigns.h"
#include "rules/store_prices.h"
#include "rules/time_texts.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

using Utility::SetActive;

namespace {

int32_t countOfRotations() { return static_cast<int32_t>(Rows().RotationGachas.size()); }

// Today's, with its end; null before the server has told it.
const RotationGachaData::Piece* today() {
  // In these pieces RemainCount holds the id of a gacha, as the comparison in closingOf shows, and
  // Time is when its turn ends.
  const auto& turns = account().ServerRotationGachaData->Infos;
  return turns.empty() ? nullptr : turns.front().get();
}

// None for one that is closed.
DateTime closingOf(int32_t id, DateTime now) {
  // The server's turns are searched before those the player has opened, and the first match wins:
  // if a gacha is in both lists, the time of the server's turn is returned. Pieces whose time has
  // passed are skipped, so what comes back lies after now.
  for (const RotationGachaData* open :
       {account().ServerRotationGachaData.get(), account().UserRotationGachaData.get()})
    for (const auto& piece : open->Infos)
      if (piece->RemainCount == id && piece->Time > now) return piece->Time;
  return {};
}

// None when it should be open by now, and the server hasn't told so yet.
DateTime openingOf(int32_t id, DateTime now) {
  // No rows would mean a division by zero below, hence the check of count.
  const int32_t count = countOfRotations();
  if (!today() || count == 0) return {};
  // Counts the days from the end of today's turn. With five gachas and number 4 today, number 5
  // gives 0 and opens when today's ends, number 1 gives 1, and number 4 itself gives 4. For number
  // 1 the remainder is -4, as % keeps the sign in C++, so count is added before the second %.
  const int32_t daysBetween = ((id - today()->RemainCount - 1) % count + count) % count;
  const DateTime opening = today()->Time.addDays(daysBetween);
  return opening > now ? opening : DateTime();
}

}  // namespace

bool UIGachaPanel::IsOnRotationPage() const { return Tab() && Tab()->Type == "ROTATION"; }

// --- The page

void UIGachaPanel::ShowRotationPage(const GachaTabParam& tab, bool bChildren) {
  constexpr int32_t kClosesIn = 1710;
  // The slots are filled again only when asked for, while the focus, dots, countdown and buttons
  // are set on each call.
  if (RotationGachaList && bChildren) RotationGachaList->UpdateList();
  if (RotationGachaList) RotationGachaList->SetFocus(curRotationGachaID_ - 1, false, 0.5f);
  ShowRotationDots();

  const DateTime now = account().GetNetworkTime(), closing = closingOf(curRotationGachaID_, now);
  const bool isOpen = !closing.isNone();
  // One countdown serves both cases, so onPhysicsStep needn't know whether the gacha is open. It
  // has to be set before its label is switched below: with no end known, the label is hidden and
  // the clock stands still.
  countdown_ = isOpen ? Countdown{closing, kRotationBuyRemainTime, kClosesIn}
                      : Countdown{openingOf(curRotationGachaID_, now), kRotationRemainTime,
                                  toNumber(eTEXTID::TIME_TO_GO)};
  SetActive(kRotationBuyGachaResetTimeObj, isOpen);
  SetActive(kRotationGachaResetTimeObj, !isOpen);
  setActive(countdown_.label, !countdown_.end.isNone());

  // A closed gacha has no buttons, so the loop below hides them all.
  const auto* rotation = isOpen ? Rows().FindRotationGacha(curRotationGachaID_) : nullptr;
  const std::vector<GachaButton> buttons =
      rotation ? GetGachaButtons(*rotation, tab) : std::vector<GachaButton>();
  for (size_t i = 0; i < kRotationGachaBtnUnitList.size(); ++i) {
    setActive(kRotationGachaBtnUnitList[i], i < buttons.size());
    if (i < buttons.size())
      kRotationGachaBtnUnitList[i]->InitGachaBtnUnit(buttons[i].display, buttons[i].ticket);
  }
}

void UIGachaPanel::onPhysicsStep() {
  if (countdown_.end.isNone()) return;
  const TimeSpan left = countdown_.end - account().GetNetworkTime();
  // closingOf and openingOf return only times after now, or none. The page built after the end
  // therefore counts towards a later time or stands still, and doesn't renew itself at each step.
  if (left <= TimeSpan()) return Renewal();
  FLocalizeString::SetLabel(countdown_.label, countdown_.text, GameSupport::GetTimeString(left));
}

void UIGachaPanel::UpdateRotationGachaListSlot(int32_t index, SceneObject* slot) {
  auto* ship = slot->get<UIRotationGachaListSlot>();
  const auto* rotation = Rows().FindRotationGacha(index + 1);
  if (!ship || !rotation) return;
  ship->ParentGO = object();
  ship->UpdateSlot(*rotation);
}

int32_t UIGachaPanel::GetRotationGachaElementCount() { return countOfRotations(); }

// --- Leafing

void UIGachaPanel::ViewRotation(int32_t id) {
  // An arrow at either end asks for 0 or count + 1 and stays where it is. The inner max keeps the
  // upper bound from falling below 1 with an empty table, which std::clamp doesn't allow.
  curRotationGachaID_ = std::clamp(id, 1, std::max(countOfRotations(), 1));
  Renewal();
}

// Until the finger lets go, only the dots tell where it is.
void UIGachaPanel::OnPressMoving_RotationGacha() {
  // Pages count from 0 and ids from 1. Buttons and countdown still belong to the gacha shown
  // before, until OnDragFinished_RotationGacha renews the panel.
  curRotationGachaID_ = DraggedPage(*RotationGachaList) + 1;
  ShowRotationDots();
}

void UIGachaPanel::ShowRotationDots() {
  if (!kRotationGachaSlotCircle) return;
  SceneObject* sample = kRotationGachaSlotCircle->object();
  rotationDots_.Place(sample, countOfRotations(), 1, sample->position().y);
  for (int32_t i = 0; i < rotationDots_.Count(); ++i)
    if (auto* dot = rotationDots_.Of(i)->get<Sprite>())
      dot->setSpriteName(i + 1 == curRotationGachaID_ ? "lobbyEventPageSelect" : "lobbyEventPageNum");
}

// --- Opening one before its turn

void UIGachaPanel::OnClick_Purchase_RotationGachaTime() {
  constexpr int32_t kNotThere = 200004, kSoonOver = 3277;
  const auto* rotation = Rows().FindRotationGacha(curRotationGachaID_);
  if (!rotation) return MessageToastPopup::Show(kNotThere);
  const int64_t crystals = account().UserData->GetGoods(eGOODSTYPE::CASH);
  if (crystals <= 0 || crystals < rotation->OpenCash)
    return MessageToastPopup::Show(eTEXTID::GOODSTYPE_LACK_CASH);
  if (!today()) return;
  // Measured to the end of today's turn, not to the opening of the gacha in view. Once that has
  // passed, nothing is offered until the server tells the next turn.
  const TimeSpan left = today()->Time - account().GetNetworkTime();
  if (left <= TimeSpan()) return;
  // Were the limit 1800 seconds, 1801 would go straight to the question, while 1800 would bring
  // the notice first.
  if (left.totalSeconds() > CurrentGameConfig().RotationGachaCheckTime) return AskToOpenRotation(left);
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, kSoonOver, {this, [this, left] { AskToOpenRotation(left); }});
}

void UIGachaPanel::AskToOpenRotation(TimeSpan left) {
  constexpr int32_t kOpenIt = 1717, kForHours = 1718, kForMinutes = 1719;
  const auto* rotation = Rows().FindRotationGacha(curRotationGachaID_);
  if (!rotation) return;
  // The same limit as in OnClick_Purchase_RotationGachaTime, so whoever saw the notice gets the
  // text in minutes, and all others the one with hours and minutes.
  const bool isSoonOver = left.totalSeconds() <= CurrentGameConfig().RotationGachaCheckTime;
  const auto sale =
      GameSupport::GetOnGuerrillaCampaignType(eGuerrillaCampaignType::GC_Rotation_OpenCashSale, 0);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  BuyQuestion question{.text1 = texts.GetText(kOpenIt),
                       .text2 = isSoonOver ? texts.GetText(kForMinutes, left.minutes())
                                           : texts.GetText(kForHours, left.hours(), left.minutes()),
                       .priceIndex = toNumber(eGOODSTYPE::CASH),
                       .price = rotation->OpenCash};
  // Without a campaign salePrice stays unset, and the question has only the full price.
  if (sale) question.salePrice = GameSupport::GetSalePrice(rotation->OpenCash, sale->EffectValue);
  BuyPopup::Show(question, {this, &UIGachaPanel::OnCallBack_BuyPopup_PurchaseRotationGachaTime});
}

void UIGachaPanel::OnCallBack_BuyPopup_PurchaseRotationGachaTime() {
  // The request carries the id alone and no price. ViewRotation keeps the id at 1 or more, so the
  // cast to unsigned doesn't change it.
  Send_ReqUserRotationGachaOpen({static_cast<uint32_t>(curRotationGachaID_)},
                                {this, &UIGachaPanel::OnNetPurchase_RotationGachaTime});
}

void UIGachaPanel::OnNetPurchase_RotationGachaTime(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  for (const char* screen : {"TopPanel", "GoodsPopup"}) LobbyUIManager::Instance()->Renewal(screen);
  // The page is built from the account's data, not from the packet: closingOf finds the new
  // opening only if UserRotationGachaData holds it by the time this runs.
  Renewal();
}
