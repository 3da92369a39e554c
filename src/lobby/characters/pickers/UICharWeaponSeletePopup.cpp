/*
 * Lets the player pick a weapon for a character's main or second place and asks the server for the
 * change. InitComponent reads the character and the place from UIValue, builds the list and
 * chooses its first entry; a click on a cell moves the choice, and Renewal redraws the comparison
 * and the details. WithChosen works out which pair the choice leads to, and both the preview and
 * the change button go by it. A successful reply refreshes CharInfoPanel and closes the popup.
 */
#include "lobby/characters/pickers/UICharWeaponSeletePopup.h"

#include <algorithm>

#include "assets/audio/VoiceMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/inventory/weapon_details.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/characters.h"
#include "rules/growth_checks.h"
#include "rules/texts.h"
#include "rules/weapon_growth.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharWeaponSeletePopup)
SCREEN_LAYOUT(UICharWeaponSeletePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UICharWeaponSeletePopup::onCreated() {
  Super::onCreated();
  if (!ItemListInstance) return;
  ItemListInstance->EventUpdate = {this, &UICharWeaponSeletePopup::UpdateCell};
  ItemListInstance->EventGetItemCount = {this, &UICharWeaponSeletePopup::Count};
  ItemListInstance->InitBottomFixing();
}

void UICharWeaponSeletePopup::onShown() {
  // Goes first, so that whatever the base class does on showing finds the character, place and
  // choice of this opening.
  InitComponent();
  Super::onShown();
}

void UICharWeaponSeletePopup::onHidden() {
  Super::onHidden();
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  // Done on hiding, so the panel is brought up to date whichever way the popup was left, but not
  // if it isn't active.
  if (lobby && lobby->IsActiveUI("CharInfoPanel")) lobby->Renewal("CharInfoPanel");
}

// --- The list: what the character carries, then the best ones first

static bool isFree(const WeaponData& weapon) {
  // A weapon is free when it is neither equipped in a facility nor set in a weapon depot.
  return !account().GetEquipWeaponFacilityData(weapon.WeaponUID) &&
         !GameSupport::GetEquipWeaponDepot(weapon.WeaponUID);
}

void UICharWeaponSeletePopup::InitComponent() {
  const auto uid = UIValue::Instance()->GetValue<EParamType::CharSelUID>();
  const auto slot = UIValue::Instance()->GetValue<EParamType::CharEquipWeaponSlot>();
  chardata_ = uid ? account().GetCharData(*uid) : nullptr;
  weapons_.clear();
  chosen_ = nullptr;
  // The old list and choice are gone by now, so without a character or a place nothing is chosen,
  // and the details, the gem buttons and the change button then do nothing.
  if (!chardata_ || !slot) return;
  slot_ = static_cast<eWeaponSlot>(*slot);
  const Pair carried = Carried();
  // A weapon fits when its CharacterID is the table ID of this character. The two carried ones are
  // left out because they are put in front below and would otherwise be listed twice.
  for (const auto& weapon : account().WeaponList)
    if (weapon->TableData && weapon->TableData->CharacterID == chardata_->TableID && isFree(*weapon) &&
        weapon->WeaponUID != carried.main && weapon->WeaponUID != carried.sub)
      weapons_.push_back(weapon);
  // SortUp is static and stays false after this sort. The sort is stable, so weapons that compare
  // as equal keep their order from WeaponList.
  WeaponData::SortUp = false;
  std::ranges::stable_sort(
      weapons_, [](const auto& a, const auto& b) { return WeaponData::CompareFuncGradeLevel(*a, *b) < 0; });
  const bool isMain = slot_ == eWeaponSlot::MAIN;
  // Each is put at the very front, so the one inserted last leads. For the main place the second
  // weapon goes in and then the main one, which gives main, second, rest; for the second place it
  // is the other way round. A uid that finds no weapon adds nothing.
  for (const int64_t first : {isMain ? carried.sub : carried.main, isMain ? carried.main : carried.sub})
    if (const auto weapon = account().GetWeaponData(first)) weapons_.insert(weapons_.begin(), weapon);
  // This is the weapon in the place being filled. If that place is empty, it is the one from the
  // other place, and without that the best free one.
  if (!weapons_.empty()) chosen_ = weapons_.front();
  if (ItemListInstance) ItemListInstance->UpdateList();
}

void UICharWeaponSeletePopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* item = cell->get<UIItemListSlot>();
  if (!item) return;
  item->ParentGO = object();
  const bool isThere = index >= 0 && index < Count();
  // The cell is updated even for an index outside the list, but then gets null for its weapon.
  item->UpdateSlot(UIItemListSlot::ePosType::Weapon_SeleteList, index,
                   isThere ? weapons_[static_cast<size_t>(index)] : nullptr);
}

ItemCellMarks UICharWeaponSeletePopup::MarksOf(const UIItemListSlot& cell) const {
  return ItemCellMarks::Chosen(cell.Thing().uid() == SeleteWeaponUID());
}

void UICharWeaponSeletePopup::SetSeleteWeaponUID(int64_t uid) {
  // A uid that finds no weapon in the account leaves the choice as it was; the popup is redrawn
  // either way.
  if (const auto weapon = account().GetWeaponData(uid)) chosen_ = weapon;
  Renewal();
}

// --- What would change

bool UICharWeaponSeletePopup::RemovesSecond() const {
  // Choosing the weapon that is already in the second place means taking it out. The main place
  // has no such case, since it may not become empty.
  return slot_ == eWeaponSlot::SUB && SeleteWeaponUID() == chardata_->EquipWeapon2UID;
}

// One that is carried in the other place changes places.
UICharWeaponSeletePopup::Pair UICharWeaponSeletePopup::WithChosen() const {
  // With main 11 and second 22, choosing 33 for the main place gives {33, 22}, and choosing 22
  // gives {22, 11}. For the second place, choosing 11 also gives {22, 11}. Choosing 22 there gives
  // {11, 22} again, because taking it out is left to OnClick_ChangeBtn.
  const auto [main, sub] = Carried();
  const int64_t chosen = SeleteWeaponUID();
  if (slot_ == eWeaponSlot::MAIN) return {chosen, chosen == sub ? main : sub};
  return {chosen == main ? sub : main, chosen};
}

void UICharWeaponSeletePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!chardata_ || !chosen_) return;
  ShowChange();
  ShowChosen();
  if (ItemListInstance) ItemListInstance->RefreshNotMove();
}

void UICharWeaponSeletePopup::ShowChange() {
  GameSupport::StatusAry now{}, then{};
  const auto [main, sub] = Carried();
  const auto [newMain, newSub] = WithChosen();
  // Both totals come from the same function, so that the two numbers can be compared. Entry 1 is
  // shown as attack and entry 3 as critical.
  GameSupport::GetWeaponTotalStat(main, sub, now);
  GameSupport::GetWeaponTotalStat(newMain, newSub, then);
  if (kCharStatusUnit_ATK)
    kCharStatusUnit_ATK->InitStatusUnit(toNumber(eTEXTID::STAT_ATTACK), now[1], then[1], 0);
  if (kCharStatusUnit_CRI)
    kCharStatusUnit_CRI->InitStatusUnit(toNumber(eTEXTID::STAT_CRITICAL), now[3], then[3], 0);
  FLocalizeString::SetLabel(kChangeBtnLb, RemovesSecond() ? eTEXTID::RELESE : eTEXTID::CHANGE2);
}

void UICharWeaponSeletePopup::ShowChosen() {
  constexpr int32_t kInHand = 1044032;
  const WeaponData& weapon = *chosen_;
  const GameTable::Weapon::Param& row = *weapon.TableData;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string name = texts.GetText(row.Name);
  if (kWeaponSlotSpr) kWeaponSlotSpr->setSpriteName(fillIn("ico_WeaponSet_{0}", toNumber(slot_)));
  const auto& shares = CurrentGameConfig().WeaponSubSlotStatBySLV;
  // A negative skill level counts as 0, since the cast to size_t would turn it into a huge index.
  const auto level = static_cast<size_t>(std::max(weapon.SkillLv, 0));
  // For the second place the text names the share that belongs to the skill level, in percent: a
  // share of 0.25 is passed as 25. The main place, or a level beyond the table, gets the kInHand
  // text.
  FLocalizeString::SetLabel(kWeaponNameLabel, slot_ == eWeaponSlot::SUB && level < shares.size()
                                                  ? texts.GetText(eTEXTID::SHARE_OF_SKILL_TEXT, name,
                                                                  weapon.SkillLv, shares[level] * 100)
                                                  : texts.GetText(kInHand));
  FLocalizeString::SetLabel(kNameLabel, name);
  FLocalizeString::SetLabel(kLevelLabel,
                            GameSupport::GetLevelText(toNumber(eTEXTID::LEVEL_TEXT), weapon.Level,
                                                      GameSupport::GetWeaponMaxLevel(weapon)));
  if (kGradeSpr) kGradeSpr->setSpriteName(fillIn("itemgrade_L_{0}", row.Grade));
  if (kWakeSpr) {
    // A Wake of 3 gives itemwake_03. The size is taken after the name is set, so that it fits the
    // new sprite and not the one before.
    kWakeSpr->setSpriteName(fillIn("itemwake_0{0}", weapon.Wake));
    kWakeSpr->makeNaturalSize();
  }
  if (kWeaponStatusUnit_ATK)
    kWeaponStatusUnit_ATK->InitStatusUnit(toNumber(eTEXTID::STAT_ATTACK), weapon.GetWeaponATK());
  if (kWeaponStatusUnit_CRI)
    kWeaponStatusUnit_CRI->InitStatusUnit(toNumber(eTEXTID::STAT_CRITICAL), weapon.GetWeaponCRI());
  ShowWeaponSkill(weapon, {kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel, kSPIconSpr, kSPLabel});
  ShowGemSlots(&weapon, {kGemSlotLockList, kGemTexList, kGemChangeBtnList});
}

// --- Buttons

void UICharWeaponSeletePopup::OnClick_GemChangeBtn(int32_t index) {
  if (chosen_) ChooseGem(*chosen_, index, false);
}

void UICharWeaponSeletePopup::OnClick_ChangeBtn() {
  constexpr int32_t kNeedsOne = 3156;
  if (!chardata_ || !chosen_) return;
  const Pair carried = Carried();
  Pair next = WithChosen();
  int32_t secondSkin = chardata_->EquipWeapon2SkinTID;
  // WithChosen leaves the pair unchanged when the second weapon itself is chosen, so its removal
  // is entered here: {11, 22} becomes {11, 0}, and its skin is dropped with it. Without this step
  // the next check would see no change and only close the popup.
  if (RemovesSecond()) {
    next = {carried.main, 0};
    secondSkin = 0;
  }
  if (next == carried) return OnClickClose();
  // Happens when the main weapon is chosen for an empty second place: {11, 0} would become {0,
  // 11}.
  if (next.main == 0) return MessageToastPopup::Show(kNeedsOne);
  const auto main = account().GetWeaponData(next.main), sub = account().GetWeaponData(next.sub);
  // Two separate weapons with the same table ID may not be carried together. If either uid finds
  // no weapon, there is nothing to compare.
  if (main && sub && main->TableID == sub->TableID)
    return MessageToastPopup::Show(eTEXTID::SAME_WEAPON_TWICE);
  // Costume and main skin are sent along as they are, because the request carries the whole outfit
  // and not just the weapons.
  Send_ReqEquipWeaponChar(chardata_->CUID, chardata_->CostumeColor, chardata_->CostumeStateFlag, next.main,
                          next.sub, chardata_->EquipWeaponSkinTID, secondSkin,
                          {this, &UICharWeaponSeletePopup::OnNetWeaponCharEquip});
}

void UICharWeaponSeletePopup::OnNetWeaponCharEquip(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure the popup stays open with the same choice, so the player can try again.
  if (result != 0) return;
  LobbyUIManager::Instance()->Renewal("CharInfoPanel");  // the hero takes the new one in hand
  OnClickClose();
  VoiceMgr::Instance()->PlayChar(eVOICECHAR::ChangeWeapon, chardata_->TableID, -1);
}
