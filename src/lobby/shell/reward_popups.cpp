/*
 * Opens the popup that tells about a reward the player touched. Weapons, gems, cards and items are
 * looked up by their UID first and shown as the player's own; when that finds nothing, the table
 * row of the reward's Index is shown, with kNotOwned in place of a uid. Ids and counts reach the
 * popups over the shared UIValue board, so they must be put there before a popup is shown or
 * renewed.
 */
#include "lobby/shell/reward_popups.h"

#include "core/FManager.h"
#include "lobby/characters/viewer/CharViewer.h"
#include "rules/rewards.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

constexpr int64_t kNotOwned = -1;
constexpr const char* kPackage = "ItemPackageInfoPopup";

template <EParamType key>
void putValue(UIValue::Value<key> value) {
  UIValue::Instance()->SetValue<key>(value);
}

void showPopup(const char* popup) {
  if (FManager* manager = FManager::Current()) manager->ShowUI(popup, true);
}

template <EParamType uidKey>
void showOwned(int64_t uid, const char* popup) {
  putValue<uidKey>(uid);
  showPopup(popup);
}

template <EParamType uidKey, class Row>
void showRow(const Row* row, const char* popup) {
  // An Index without a row opens nothing. The row's ID goes under the key that TableIdKey pairs
  // with the uid's key, and the uid is overwritten with -1, so that none is left over from a thing
  // shown before.
  if (!row) return;
  putValue<TableIdKey(uidKey)>(row->ID);
  showOwned<uidKey>(kNotOwned, popup);
}

// --- Items

bool hasInfo(const GameTable::Item::Param* item) { return item && item->Type != toNumber(eITEMTYPE::EVENT); }

// Packages hold packages: the open popup goes on to the next one.
void showPackage(int64_t uid, int32_t tableId) {
  putValue<EParamType::ItemUID>(uid);
  putValue<EParamType::ItemTableID>(tableId);
  // The board is filled by now for both ways. A popup that is open already plays its animation 0
  // and is renewed in place, which makes it take in the new package; otherwise it is shown.
  const FManager* manager = FManager::Current();
  FComponent* popup = manager ? manager->GetActiveUI(kPackage) : nullptr;
  if (!popup) return showPopup(kPackage);
  popup->PlayAnimtion(0);
  popup->Renewal();
}

void showItemRow(const RewardData& reward) {
  const auto* item = Rows().FindItem(reward.Index);
  if (!hasInfo(item)) return;
  // A package goes to its own popup and leaves the ItemTableCount on the board as it was. For
  // other items the amount is put there before the popup opens.
  if (IsPackageInfoPopupItem(*item)) return showPackage(kNotOwned, item->ID);
  putValue<EParamType::ItemTableCount>(reward.Value);
  showRow<EParamType::ItemUID>(item, "ItemInfoPopup");
}

void showItem(const RewardData& reward) {
  const Shared<ItemData> item = account().GetItemData(reward.UID);
  // An item the player holds but whose row is missing or is of type EVENT takes this way too.
  // showItemRow then asks hasInfo again for the row of Index, and may open nothing.
  if (!item || !hasInfo(item->TableData)) return showItemRow(reward);
  if (IsPackageInfoPopupItem(*item->TableData)) return showPackage(item->ItemUID, item->TableID);
  showOwned<EParamType::ItemUID>(item->ItemUID, "ItemInfoPopup");
}

}  // namespace

void OpenRewardDataInfoPopup(const RewardData& reward) {
  switch (static_cast<eREWARDTYPE>(reward.Type)) {
    case eREWARDTYPE::WEAPON:
      if (!account().GetWeaponData(reward.UID)) return OpenRewardTableDataInfoPopup(reward);
      return showOwned<EParamType::WeaponUID>(reward.UID, "WeaponInfoPopup");
    case eREWARDTYPE::GEM:
      if (!account().GetGemData(reward.UID)) return OpenRewardTableDataInfoPopup(reward);
      return showOwned<EParamType::GemUID>(reward.UID, "GemInfoPopup");
    case eREWARDTYPE::CARD:
      if (!account().GetCardData(reward.UID)) return OpenRewardTableDataInfoPopup(reward);
      return showOwned<EParamType::CardUID>(reward.UID, "CardInfoPopup");
    case eREWARDTYPE::ITEM: return showItem(reward);
    // Characters and costumes end here as well; they are handled in OpenRewardTableDataInfoPopup
    // alone.
    default: return;
  }
}

void OpenRewardTableDataInfoPopup(const RewardData& reward) {
  switch (static_cast<eREWARDTYPE>(reward.Type)) {
    case eREWARDTYPE::CHAR:
      // A character is shown by the costume it starts with: the reward is passed on as a COSTUME
      // with InitCostume, so that CreateCharPopup gets the same kind in both cases.
      if (const auto* character = Rows().FindCharacter(reward.Index))
        CharViewer::CreateCharPopup({toNumber(eREWARDTYPE::COSTUME), character->InitCostume, reward.Value});
      return;
    case eREWARDTYPE::COSTUME: CharViewer::CreateCharPopup(reward); return;
    case eREWARDTYPE::WEAPON:
      return showRow<EParamType::WeaponUID>(Rows().FindWeapon(reward.Index), "WeaponInfoPopup");
    case eREWARDTYPE::GEM: return showRow<EParamType::GemUID>(Rows().FindGem(reward.Index), "GemInfoPopup");
    case eREWARDTYPE::CARD:
      return showRow<EParamType::CardUID>(Rows().FindCard(reward.Index), "CardInfoPopup");
    case eREWARDTYPE::ITEM: return showItemRow(reward);
    default: return;
  }
}

}  // namespace GameSupport
