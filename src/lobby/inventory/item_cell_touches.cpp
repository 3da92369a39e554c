// What a touch on a cell does. In lists to choose from it is the screen's matter.

#include "core/FLocalizeString.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/reward_popups.h"
#include "rules/tutorial.h"
#include "screens/Director.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

using enum UIItemListSlot::ePosType;
using GameSupport::OpenRewardDataInfoPopup, GameSupport::OpenRewardTableDataInfoPopup;

// The popup finds its thing through the board, so the key has to be there before ShowUI.
template <EParamType key>
static void showInfo(int64_t uid, const char* popup) {
  UIValue::Instance()->SetValue<key>(uid);
  FManager::Current()->ShowUI(popup);
}

// A uid of -1 makes ItemPopup::FindItem turn to ItemTableID. Both are needed, since a uid left
// from an earlier popup would win over the row. Without a count, ItemTableCount keeps what it
// held.
static void showItemRow(const GameTable::Item::Param* item, std::optional<int32_t> count) {
  if (!item) return;
  UIValue::Instance()->SetValue<EParamType::ItemTableID>(item->ID);
  if (count) UIValue::Instance()->SetValue<EParamType::ItemTableCount>(*count);
  showInfo<EParamType::ItemUID>(-1, "ItemInfoPopup");
}

// While the card popup is open nothing is written, so the keys that it was opened with stay as
// they are.
static void showCardRow(const GameTable::Card::Param* card) {
  if (!card || FManager::Current()->IsActiveUI("CardInfoPopup")) return;
  UIValue::Instance()->SetValue<EParamType::CardTableID>(card->ID);
  showInfo<EParamType::CardUID>(-1, "CardInfoPopup");
}

void UIItemListSlot::OnClick_Slot() {
  constexpr int32_t kNeverOwned = 3155;
  if (GameSupport::IsTutorial() || !FManager::Current()) return;
  // After a hold has opened its popup, the release still comes in as a click. It is swallowed
  // once, and the exchange clears the flag so that the next touch counts.
  if (std::exchange(wasHeld_, false)) return;  // the finger that asked for more has left
  const auto& [weapon, gem, card, item, badge, cardRow, itemRow, book, random, reward] = thing_;
  // These three need no ParentGO and are answered before it is asked for. They return even when
  // the cell is empty, so they never reach the host.
  switch (postype_) {  // without a screen
    case ItemInfo: return showItemRow(itemRow, {});
    case RewardDataInfo:
      if (reward && !Director::IsPlaying()) OpenRewardDataInfoPopup(*reward);
      return;
    case Mat:
      if (itemRow) OpenRewardTableDataInfoPopup({toNumber(eREWARDTYPE::ITEM), itemRow->ID, 0});
      return;
    default: break;
  }

  if (!ParentGO) return;
  switch (postype_) {
    case None:
    case Info: return;
    case EquipCard: return card ? showInfo<EParamType::CardUID>(card->CardUID, "CardInfoPopup") : void();
    case EquipWeapon:
      return weapon ? showInfo<EParamType::WeaponUID>(weapon->WeaponUID, "WeaponInfoPopup") : void();
    case Book: return showCardRow(cardRow);
    case Char_FavorPanelSelectItem:
      // The row's Value goes along as the count; an empty cell passes none, and showItemRow then
      // returns at once.
      return showItemRow(itemRow, itemRow ? std::optional(itemRow->Value) : std::nullopt);
    case Result: {
      const auto& rewards = account().RewardList;
      // RewardList belongs to the account and is cleared by ItemPopup::Prepare, so the index is
      // measured against its present size: with 3 rewards, 0 to 2 pass.
      if (index_ >= 0 && index_ < std::ssize(rewards))
        OpenRewardTableDataInfoPopup(*rewards[static_cast<size_t>(index_)]);
      return;
    }
    case ArenaReward:
      if (random) OpenRewardDataInfoPopup({random->ProductType, random->ProductIndex, random->Value});
      return;
    case SpecialBuyPopup_ItemInfo:
      if (random && random->ProductType != toNumber(eREWARDTYPE::GOODS))
        OpenRewardTableDataInfoPopup({random->ProductType, random->ProductIndex, random->Value});
      return;
    case DispatchCard_RewardItem:
    case ArenaTower_RewardItem: return reward ? OpenRewardDataInfoPopup(*reward) : void();
    case Dye_MatItemSlot:
      if (itemRow && !IsCovered())
        OpenRewardTableDataInfoPopup({toNumber(eREWARDTYPE::ITEM), itemRow->ID, 0});
      return;
    // From here on, a case that breaks goes on to the host and one that returns ends the touch. A
    // covered skin is answered with a toast in place of a choice.
    case EquipWeaponSkin:
      if (IsCovered()) return MessageToastPopup::Show(kNeverOwned);
      break;
    case Select_Item:
      if (IsCovered()) return;
      break;
    case Facility_Function_Select:
      // A second touch on the selected function stops here, whereas one on a Select_Item cell goes
      // through and lets UIChoiceitemPopup drop the choice.
      if (IsSelected()) return;
      break;
    default: break;
  }
  if (ItemCellHost* host = Host()) host->OnClick_Item(*this);
}

// --- Held

static bool tellsMore(const UIItemListSlot& cell) {
  // Asked both when the press starts and when the hold is complete, so that the gauge appears only
  // on cells that can open something.
  return (cell.PosType() == Weapon_SeleteList && cell.Thing().weapon) ||
         (cell.PosType() == Card_SeleteList && cell.Thing().card) ||
         (cell.PosType() == Gem_SeleteList && cell.Thing().gem);
}

void UIItemListSlot::OnPressStart() {
  constexpr float kSeconds = 1.5f;
  // Cleared with each press: a hold whose release never became a click must not swallow the next
  // one.
  wasHeld_ = false;
  if (GameSupport::IsTutorial() || !tellsMore(*this)) return;
  if (UIHoldGauge* gauge = LobbyUIManager::HoldGauge()) gauge->Show(object()->worldPosition(), kSeconds);
}

void UIItemListSlot::OnPressed() {
  if (UIHoldGauge* gauge = LobbyUIManager::HoldGauge()) gauge->Hide();
}

void UIItemListSlot::OnPressing_Slot() {
  // The hold is complete, so the gauge goes even if nothing opens after it.
  OnPressed();
  if (!ParentGO || !FManager::Current() || !tellsMore(*this)) return;
  wasHeld_ = true;
  const int64_t uid = thing_.uid();
  // tellsMore has let through a weapon, a card or a gem, so what is neither of the first two is a
  // gem.
  if (thing_.weapon) return showInfo<EParamType::WeaponUID>(uid, "WeaponInfoPopup");
  if (thing_.card) return showInfo<EParamType::CardUID>(uid, "CardInfoPopup");
  // The picker first: it has gems in places that it takes back.
  FManager::Current()->HideUI("WeaponGemSeletePopup", false);
  showInfo<EParamType::GemUID>(uid, "GemInfoPopup");
}
