/*
 * Changes the type of a card to one of the other two, paid in gold or cash, and then shows the old
 * and the new type. InitComponent takes the card from UIValue and offers the two types; Select
 * moves the marks between them. ShowConfirmMessagePopup checks the price and asks, OnConfirm
 * sends, and the answer hands the card and its former type to the result popup. The choice of type
 * and of currency is kept in members between those calls.
 */
#include "lobby/inventory/skill_growth/UICardTypeChangePopup.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/skill_growth/growing_things.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "requests/cards.h"
#include "rules/card_growth.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICardTypeChangePopup)
REGISTER_CLASS(UIResultCardTypeChangePopup)
SCREEN_LAYOUT(UICardTypeChangePopup,
              {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}, .counts = {{"ArrCardAttr", 2}}})
SCREEN_LAYOUT(UIResultCardTypeChangePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

static void showType(Sprite* sprite, int32_t type) {
  // The sprite's name is a common beginning with the number of the type after it.
  if (sprite) sprite->setSpriteName(UICardTypeChangePopup::TYPE_SPR_NAME + std::to_string(type));
}

// The names lie one after another in the string table: type 1 is at the offset itself, type 3 two
// places on.
static int32_t nameOf(int32_t type) {
  return UICardTypeChangePopup::CARD_TYPE_STRING_TABLE_ID_OFFSET + type - 1;
}

void UICardTypeChangePopup::onShown() {
  // Must precede the base call, so that the card is looked up and the choice is back at the first
  // type when the popup appears.
  InitComponent();
  Super::onShown();
}

void UICardTypeChangePopup::InitComponent() {
  const auto uid = UIValue::Instance()->GetValue<EParamType::CardUID>();
  card_ = uid ? account().GetCardData(*uid) : nullptr;
  selected_ = 0;
  if (!card_ || !card_->TableData) return callLater(&UICardTypeChangePopup::OnClickClose, 0);
  // Remembered now because the result popup reads the current type from the card itself, which by
  // then is meant to be the new one.
  originalType_ = GameSupport::GetCardType(*card_);
  // The two types other than the present one, in rising order: 1 offers 2 and 3, 2 offers 1 and 3,
  // 3 offers 1 and 2. Their places match those in ArrCardAttr.
  types_ = {originalType_ == 1 ? 2 : 1, originalType_ == 3 ? 2 : 3};
  for (size_t i = 0; i < types_.size() && i < ArrCardAttr.size(); ++i) {
    showType(ArrCardAttr[i].SprAttr, types_[i]);
    FLocalizeString::SetLabel(ArrCardAttr[i].LbAttr, nameOf(types_[i]));
  }
  ShowGrowingThing(*card_, {TexCard});
  const ::GameConfig& config = CurrentGameConfig();
  if (GUGold) GUGold->InitGoodsUnit(eGOODSTYPE::GOLD, config.CardChangeGold, false, false);
  if (GUCash) GUCash->InitGoodsUnit(eGOODSTYPE::CASH, config.CardChangeCash, false, false);
}

// --- Choosing

void UICardTypeChangePopup::Select(int32_t index) {
  selected_ = index;
  Renewal(true);
}

void UICardTypeChangePopup::Renewal(bool bChildren) {
  constexpr float kAbove = 100;
  Super::Renewal(bChildren);
  const auto index = static_cast<size_t>(selected_);
  // A negative choice becomes a huge number in the cast, so this one comparison rejects it too.
  if (!card_ || index >= ArrCardAttr.size() || !ArrCardAttr[index].BtnSelect) return;
  // One line and one text serve both choices: they are moved under the chosen button. The
  // transform is reset after the change of parent, and the height set last, or the reset would
  // undo it.
  const auto mark = [&](SceneObject* sign, float height) {
    if (!sign) return;
    sign->setParent(ArrCardAttr[index].BtnSelect->object());
    Utility::InitTransform(sign);
    sign->setPosition({0, height, 0});
  };
  mark(SprSelectLine, 0);
  mark(SprSelectText, kAbove);
}

// --- Changing it

void UICardTypeChangePopup::ShowConfirmMessagePopup(eGOODSTYPE confirmGoodsType) {
  constexpr int32_t kReally = 3228;
  const ::GameConfig& config = CurrentGameConfig();
  // Anything but GOLD is priced in cash.
  const int32_t price = confirmGoodsType == eGOODSTYPE::GOLD ? config.CardChangeGold : config.CardChangeCash;
  if (!card_ || !GameSupport::IsCheckGoods(confirmGoodsType, price)) return;
  // The confirmation callback takes no arguments, so the currency waits here for OnConfirm.
  goods_ = confirmGoodsType;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, texts.GetText(kReally, texts.GetText(nameOf(ChosenType()))),
                         {this, &UICardTypeChangePopup::OnConfirm});
}

void UICardTypeChangePopup::OnConfirm() {
  if (!card_) return;
  Send_ReqChangeCardType(card_->CardUID, ChosenType(), toNumber(goods_),
                         {this, &UICardTypeChangePopup::OnCardTypeChanged});
}

void UICardTypeChangePopup::OnCardTypeChanged(int32_t result, std::shared_ptr<PktMsgType> pktMsg) {
  // After a failure or an unexpected message the popup stays open with its choice, and no result
  // is shown.
  if (result != 0 || !std::dynamic_pointer_cast<PktInfoCardTypeChangeAck>(pktMsg)) return;
  RefreshAfter(eContentsPosKind::CARD);
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (auto* popup = lobby->GetUI<UIResultCardTypeChangePopup>("ResultCardTypeChangePopup")) {
    // Must come before ShowUI, since the result popup draws from these values when it is shown.
    popup->SetResultInfo(card_, originalType_);
    lobby->ShowUI("ResultCardTypeChangePopup");
  }
  // Reached even when the result popup isn't found, so a successful change closes this one either
  // way.
  OnClickClose();
}

// --- What came of it

void UIResultCardTypeChangePopup::SetResultInfo(const Shared<CardData>& cardData, int32_t beforeCardType) {
  // Just stores the values; drawing waits for onShown, which calls InitComponent.
  card_ = cardData;
  beforeType_ = beforeCardType;
}

void UIResultCardTypeChangePopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIResultCardTypeChangePopup::InitComponent() {
  // Without a card or its table row the popup is left undrawn; it doesn't close itself as the
  // choosing popup does.
  if (!card_ || !card_->TableData) return;
  ShowGrowingThing(*card_, {TexCard});
  // The former type comes from what was handed over, the current one from the card as it is now.
  showType(SprBeforeType, beforeType_);
  showType(SprCurrentType, GameSupport::GetCardType(*card_));
}
