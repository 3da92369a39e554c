/*
 * Shows one item, or a lobby motion when the board names no item, and starts whatever the item is
 * for. Renewal looks the item up again each time and sets the buttons from its type and subtype.
 * OnClick_RunBtn and OnClick_ItemUseCnt then branch on the subtype: some open another screen,
 * others ask first, and the rest send the request at once. The answers meet in ShowWhatIsLeft,
 * which refreshes the bag and closes the popup when none are left. The hero's grade takes a longer
 * way, through a choice of heroes that comes back in TakeCharacter.
 */
#include "lobby/inventory/items/UIItemInfoPopup.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/characters/info/UICharGradeUpPopup.h"
#include "lobby/inventory/bag/UISellPopup.h"
#include "lobby/inventory/items/UIChoiceitemPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "requests/items.h"
#include "rules/account_growth.h"
#include "rules/character_skills.h"
#include "rules/rewards.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIItemInfoPopup)
SCREEN_LAYOUT(UIItemInfoPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using enum eITEMSUBTYPE;

// --- What it shows

void UIItemInfoPopup::onCreated() {
  Super::onCreated();
  if (kItemInfoTypeTab) kItemInfoTypeTab->EventCallBack = {this, &UIItemInfoPopup::OnItemInfoTypeTabSelect};
}

void UIItemInfoPopup::onShown() {
  // Set before the base shows the screen, so that a popup last left on the other tab opens on Info
  // again.
  if (kItemInfoTypeTab) kItemInfoTypeTab->SetTab(toNumber(eItemInfoType::Info), SelectEvent::Code);
  Super::onShown();
}

bool UIItemInfoPopup::OnItemInfoTypeTabSelect(int32_t nSelect, SelectEvent) {
  Utility::SetActive(kInfo, nSelect == toNumber(eItemInfoType::Info));
  Utility::SetActive(kAcquisition, nSelect == toNumber(eItemInfoType::Get));
  return true;
}

void UIItemInfoPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Looked up anew because a use changes the stack. This also puts the use count back to 1.
  FindItem();
  // Stands before the test of row_: without a row every condition in it is false, and so the
  // buttons of the last item are hidden for a motion too.
  ShowButtons();
  if (!row_) return ShowMotion();
  ShowItem();
  Utility::SetActive(kItemInfoTypeTabRoot, row_->AcquisitionID > 0);
  if (kAcquisitionInfoUnit) kAcquisitionInfoUnit->UpdateSlot(row_->AcquisitionID);
}

void UIItemInfoPopup::ShowMotion() {
  UIValue& board = *UIValue::Instance();
  // GetValue returns an optional, and an absent key is not equal to -1. A motion is therefore
  // shown only if both keys were set to -1, whereas FindItem takes an absent key for -1.
  if (board.GetValue<EParamType::ItemUID>() != -1 || board.GetValue<EParamType::ItemTableID>() != -1) return;
  const auto* motion = Rows().FindLobbyAnimation(board.GetValue<EParamType::LobbyAnimTableID>().value_or(-1));
  if (!motion) return;
  Utility::SetActive(kItemInfoTypeTabRoot, false);
  FLocalizeString::SetLabel(kNameLabel, motion->Name);
  FLocalizeString::SetLabel(kDescLabel, motion->Desc);
  const int32_t group = board.GetValue<EParamType::RandomTableID>().value_or(-1);
  // The first row of the group stands for the motion in the slot.
  const auto* reward = Rows().FindRandom([=](const auto& random) { return random.GroupID == group; });
  if (kItemListSlot && reward) kItemListSlot->UpdateSlot(UIItemListSlot::ePosType::Info, -1, reward, false);
}

// Materials are sold, the others used: several at once where a number is all that they ask for.
void UIItemInfoPopup::ShowButtons() {
  // Unlike IsUsable this does not ask for the type USE, so that materials get their sell button.
  const bool isOwned = item_ && row_ && UIValue::Instance()->GetValue<EParamType::ItemUID>() != -1;
  const bool isUsable = IsUsable();
  const bool hasCount =
      isUsable && (Use() == USE_AP_CHARGE || Use() == USE_BP_CHARGE || Use() == USE_STORE_PACKAGE ||
                   Use() == USE_PACKAGE_ITEM || Use() == USE_ADDITEMSLOT);
  const bool isReset = row_ && row_->SubType == toNumber(USE_RESET_ALL_AWAKEN_Skill);
  // An item that adds slots can be sold only if its row has a price above 0.
  const bool isForRoom = isUsable && Use() == USE_ADDITEMSLOT && row_->SellPrice > 0;
  // isOwned has to come first: it proves that row_ is set before IsAbleSellItem dereferences it.
  Utility::SetActive(kSelBtn, isOwned && (isReset || isForRoom || GameSupport::IsAbleSellItem(*row_)));
  // A usable item gets either the plain button or the one with a count, never both.
  Utility::SetActive(kRunBtn, isUsable && !hasCount);
  Utility::SetActive(kRunCntBtnObj, hasCount);
  if (kButtons) kButtons->reposition();
}

// --- Buttons

void UIItemInfoPopup::OnClick_SelBtn() {
  if (!item_) return;
  // The selling popup is told through the board what to sell, so the keys precede ShowUI. This
  // popup closes, as its count would be out of date after the sale.
  UIValue::Instance()->SetValue<EParamType::SellSingleType>(toNumber(UISellSinglePopup::eSELLTYPE::ITEM));
  UIValue::Instance()->SetValue<EParamType::SellSingleUID>(item_->ItemUID);
  LobbyUIManager::Instance()->ShowUI("SellSinglePopup");
  OnClickClose();
}

void UIItemInfoPopup::OnClick_RunBtn() {
  // Use reads row_ without a check; IsUsable is what makes the switch possible.
  if (!IsUsable()) return;
  switch (Use()) {
    case USE_GACHA_TICKET:
      // While the panel is not ready nothing happens, and the popup stays open.
      if (!lobby_panels::IsReady(ePANELTYPE::GACHA)) return;
      UIValue::Instance()->SetValue<EParamType::GachaTab>("TICKET");
      LobbyUIManager::Instance()->SetPanelType(ePANELTYPE::GACHA);
      return OnClickClose();
    case USE_SELECT_ITEM: return UIChoiceitemPopup::OpenTicket(item_->ItemUID);
    case USE_CHARACTER_GRADE_UP: return ChooseCharacter();
    case USE_RESET_ALL_AWAKEN_Skill: return AskForReset();
    default: return Ask(Question(), {this, &UIItemInfoPopup::UseChosen});
  }
}

void UIItemInfoPopup::OnClick_ItemUseCnt() {
  if (!IsUsable()) return;
  const int32_t most = GameSupport::GetMaxAP(true);
  switch (Use()) {
    // One AP ticket is worth the whole maximum, so the same number serves as amount and limit. A
    // BP ticket is worth the Value of its row.
    case USE_AP_CHARGE: return AskForTickets(eGOODSTYPE::AP, most, most);
    case USE_BP_CHARGE: return AskForTickets(eGOODSTYPE::BP, row_->Value, CurrentGameConfig().BPMaxCount);
    case USE_STORE_PACKAGE: return Ask(Question(), {this, &UIItemInfoPopup::BuyChosen});
    case USE_ADDITEMSLOT: return AskForSlots();
    // Of the subtypes that show this button, USE_PACKAGE_ITEM is the one that arrives here, and it
    // goes without a question.
    default: return UseChosen();
  }
}

// --- Questions

void UIItemInfoPopup::AskForTickets(eGOODSTYPE ticket, int64_t each, int64_t limit) {
  constexpr int32_t kNameAP = 244, kNameBP = 245;
  // With tickets of 5, a count of 3 and 10 in hand, the text shows 25 and an increase of 15. The
  // sum is not cut at the limit, which is shown beside it.
  const int64_t added = each * UseCount();
  const std::string growth = FLocalizeString::Instance()->GetText(
      eTEXTID::GROWTH_TEXT, TextOf(ticket == eGOODSTYPE::AP ? kNameAP : kNameBP),
      account().UserData->GetGoods(ticket) + added, limit, added);
  Ask(Question() + "\n" + growth, {this, &UIItemInfoPopup::UseChosen});
}

// With 100 slots, 5 for each item and a count of 3 this gives 115.
int32_t UIItemInfoPopup::SlotsAfter() const {
  return account().UserData->ItemSlotCnt + CurrentGameConfig().AddItemSlotCount * UseCount();
}

void UIItemInfoPopup::AskForSlots() {
  constexpr int32_t kQuestion = 118;
  const ::GameConfig& config = CurrentGameConfig();
  // Asks only whether the bag can grow at all, before the player is questioned. Whether the chosen
  // number fits is left to AddSlots.
  if (account().UserData->ItemSlotCnt >= config.MaxItemSlotCount)
    return MessageToastPopup::Show(eTEXTID::BAG_IS_LARGEST);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string growth =
      texts.GetText(toNumber(eTEXTID::GROWTH_TEXT), TextOf(toNumber(eTEXTID::TITLE_BAG)), SlotsAfter(),
                    config.MaxItemSlotCount, config.AddItemSlotCount * UseCount());
  MessagePopup::CYNItem(
      eTEXTID::TITLE_BUY, texts.GetText(kQuestion, TextOf(toNumber(eTEXTID::TITLE_BAG))) + "\n" + growth,
      toNumber(eTEXTID::YES), eTEXTID::NO, row_->ID, UseCount(), {this, &UIItemInfoPopup::AddSlots});
}

void UIItemInfoPopup::AddSlots() {
  // Here the whole step has to fit: at 195 of 200 slots, one item of 5 passes, but two would make
  // 205 and are refused without a request.
  if (SlotsAfter() > CurrentGameConfig().MaxItemSlotCount)
    return MessageToastPopup::Show(eTEXTID::BAG_IS_LARGEST);
  UseChosen();
}

void UIItemInfoPopup::AskForReset() {
  constexpr int32_t kNothing = 1797, kQuestion = 1632;
  const int64_t points = GameSupport::SpentAwakenPoints();
  // With no points spent there is nothing to give back, so the item is not used up for it.
  if (points < 1) return MessagePopup::OK(eTEXTID::TITLE_NOTICE, kNothing);
  MessagePopup::YN(eTEXTID::TITLE_NOTICE, kQuestion, {this, &UIItemInfoPopup::UseChosen}, {},
                   static_cast<int32_t>(points));
}

// --- The next grade for a hero

void UIItemInfoPopup::ChooseCharacter() {
  constexpr int32_t kNobody = 3272;
  const auto& heroes = account().CharList;
  // The row's Value is a grade, and only heroes below it can gain. With a Value of 3, a player
  // whose heroes are all at grade 3 or above gets the toast and no question.
  if (std::ranges::none_of(heroes, [this](const auto& hero) { return hero->Grade < row_->Value; }))
    return MessageToastPopup::Show(kNobody);
  Ask(Question(), {this, &UIItemInfoPopup::ShowCharacters});
}

void UIItemInfoPopup::ShowCharacters() {
  // The item is tested again, since the question was open in between and row_ is read just below.
  if (!IsUsable()) return;
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::CharSeletePopupType>(toNumber(eCharSelectFlag::USE_CHAR_GRADE_UP_ITEM));
  board.SetValue<EParamType::GradeUpValue>(row_->Value);
  LobbyUIManager::Instance()->ShowUI("CharSeletePopup");
}

void UIItemInfoPopup::TakeCharacter(const Shared<CharData>& character) {
  // For this subtype the value in the request is the hero's CUID, and the count is fixed at 1.
  if (Prepare())
    request_ = Send_ReqUseItem(item_->ItemUID, 1, character->CUID, {this, &UIItemInfoPopup::OnCharGradeUp});
}

void UIItemInfoPopup::OnCharGradeUp(int32_t result, std::shared_ptr<PktMsgType> pktmsg) {
  constexpr int32_t kAbove = 10;
  // The hero is taken from the answer itself; an answer of another type ends here like a failed
  // one.
  const auto* grown = dynamic_cast<const PktInfoCharGradeExpLv*>(pktmsg.get());
  if (result != 0 || !grown) return;
  const auto uid = static_cast<int64_t>(grown->gradeUp_.cuid_);
  UIValue::Instance()->SetValue<EParamType::CharSelUID>(uid);
  const auto hero = account().GetCharData(uid);
  const bool plays = hero && DirectorUIManager::Instance()->PlayCharGradeUp(hero->TableID);
  // If no scene plays, the use ends like an ordinary one, with its toast and the greeting of
  // cards.
  if (!plays) return OnNetResult_Renewal();
  if (auto* shown = LobbyUIManager::Instance()->GetUI<UIResultCharGradeUpPopup>("ResultCharGradeUpPopup"))
    shown->SetPanelDepth(std::max(shown->GetPanelDepth(), GetPanelDepth() + kAbove));
  ShowWhatIsLeft();
}

// --- After it was used

void UIItemInfoPopup::OnNetUseItem(int32_t result, std::shared_ptr<PktMsgType> pktmsg) {
  constexpr int32_t kCodeTitle = 10120022;
  if (result != 0) return;
  // Some items answer with a code in place of rewards, so the type of the packet decides which way
  // it goes.
  if (const auto* code = dynamic_cast<const PktInfoUseItemCodeAck*>(pktmsg.get())) {
    MessagePopup::ScreenShotPopup(kCodeTitle, code->code_);
    return ShowWhatIsLeft();  // a toast would lie over it
  }
  AfterHero({this, &UIItemInfoPopup::OnNetResult_Renewal});
}

void UIItemInfoPopup::OnNetResult_Renewal() {
  constexpr int32_t kUsed = 3076;
  if (row_) MessageToastPopup::Show(FLocalizeString::Instance()->GetText(kUsed, TextOf(row_->Name)));
  GreetCards();
  // Last, as it may close the popup, and the toast above still needs the name from row_.
  ShowWhatIsLeft();
}

void UIItemInfoPopup::ShowWhatIsLeft() {
  RefreshBag();
  // Tested after the refresh, since item_ turns null only when FindItem runs again and the account
  // has none left. As long as some remain, the popup stays open for the next use.
  if (!item_) OnClickClose();
}
