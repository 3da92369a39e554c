/*
 * Shows a weapon of the book on its own stage and lets the player switch its effect on and off.
 * InitComponent looks up the table row and the account's entry and builds the model; Renewal then
 * draws from those members. The change button flips showsEffect_ and passes it to the stage, while
 * the other two buttons lead to the viewer and to the weapon's details.
 */
#include "lobby/book/UIBookWeaponInfoPopup.h"

#include "core/util/scene_objects.h"
#include "lobby/characters/viewer/CharViewer.h"
#include "lobby/icons.h"
#include "lobby/inventory/RenderTargetWeapon.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBookWeaponInfoPopup)
SCREEN_LAYOUT(UIBookWeaponInfoPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UIBookWeaponInfoPopup::InitComponent() {
  Super::InitComponent();
  weapon_ = Rows().FindWeapon(ItemID());
  const auto entry = FindBookEntry(Group(), ItemID());
  // A weapon without an entry in the account's book counts as not fully grown.
  canChange_ = entry && entry->IsOnFlag(eBookStateFlag::MAX_WAKE_AND_LV);
  // Reset for every weapon, or the first press after turning the page would switch off an effect
  // that isn't shown.
  showsEffect_ = false;
  auto* stage = RenderTargetWeapon::Instance();
  if (!stage) return;
  stage->object()->setActive(true);
  stage->InitRenderTargetWeapon(ItemID(), -1, true);
}

void UIBookWeaponInfoPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  Utility::SetActive(LockChangeObj, !canChange_);
  if (!weapon_) return;
  ShowTexts(weapon_->Name, weapon_->Desc);
  if (kGradeSpr) kGradeSpr->setSpriteName(fillIn("itemgrade_L_{0}", weapon_->Grade));
  const auto* wielder = Rows().FindCharacter(weapon_->CharacterID);
  if (wielder && kEquipCharTex)
    kEquipCharTex->setTexture(GameSupport::LoadIcon(fillIn("Icon/Set/Set_Chara_{0}.png", wielder->Icon)));
}

void UIBookWeaponInfoPopup::OnClick_ChangeBtn() {
  // The lock yields when the book is open to all, even though canChange_ stays false.
  if (!canChange_ && !IsBookOpenToAll()) return MessageToastPopup::Show(eTEXTID::SEEN_WHEN_GROWN);
  showsEffect_ = !showsEffect_;
  if (auto* stage = RenderTargetWeapon::Instance()) stage->ShowWeaponEffect(showsEffect_);
}

void UIBookWeaponInfoPopup::OnClick_ViewBtn() {
  if (kWeaponTex)
    CharViewer::ShowWeaponViewPopup(object()->name, kWeaponTex->object(), kWeaponTex->object()->parent());
}

void UIBookWeaponInfoPopup::OnClick_WeaponInfoBtn() {
  UIValue& board = *UIValue::Instance();
  // Overwrites any UID left on the board, so that the details screen finds -1 beside this table id
  // and not a weapon chosen earlier.
  board.SetValue<EParamType::WeaponUID>(-1);
  board.SetValue<EParamType::WeaponTableID>(ItemID());
  LobbyUIManager::Instance()->ShowUI("WeaponInfoPopup");
}
