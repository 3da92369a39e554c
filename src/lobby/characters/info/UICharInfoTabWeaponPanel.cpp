/*
 * Shows the main and the second weapon with gems and skins, and has the hero on the stage draw
 * them. Each Renewal reads the character and its weapons again and starts Pose, whose routine
 * waits for the right moment of the animation, puts the weapons in the hands and then moves the
 * view back. onHidden undoes the pose and the distance. The buttons store a choice in UIValue and
 * open a popup, or send a request whose reply renews the page.
 */
#include "lobby/characters/info/UICharInfoTabWeaponPanel.h"

#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/info/UICharInfoPanel.h"
#include "lobby/icons.h"
#include "lobby/inventory/RenderTargetWeapon.h"
#include "lobby/inventory/weapon_details.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/tutorial_steps.h"
#include "requests/characters.h"
#include "rules/growth_checks.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharInfoTabWeaponPanel)
SCREEN_LAYOUT(UICharInfoTabWeaponPanel, {.values = {{"Type", "Tab"}}})

static int32_t levelOfSecond() {
  // The second entry belongs to the second weapon. With fewer than two entries the result is 0,
  // which leaves the place open at every level from 0 up.
  const auto& levels = CurrentGameConfig().CharWeaponSlotLimitLevel;
  return levels.size() > 1 ? levels[1] : 0;
}

void UICharInfoTabWeaponPanel::onShown() {
  GameSupport::ShowTutorialFlag(eTutorialFlag::WEAPON);
  Super::onShown();
}

// --- The hero takes them in hand

void UICharInfoTabWeaponPanel::Pose() {
  const auto* stage = RenderTargetChar::Instance();
  LobbyPlayer* hero = stage ? stage->RenderPlayer() : nullptr;
  if (!hero || !hero->aniEvent) return;
  hero->PlayAniImmediate(eAnimation::Lobby_Weapon, eFaceAnimation::Weapon, 0);
  // The weapons appear only when the animation reaches its cut frame, so that length is the delay.
  // DrawWeapons reads chardata_, which Renewal has therefore set before it calls Pose.
  restart("Weapons", DrawWeapons(hero->aniEvent->GetCutFrameLength(eAnimation::Lobby_Weapon)));
}

Routine UICharInfoTabWeaponPanel::DrawWeapons(float delay) {
  RenderTargetChar::Instance()->ShowAttachedObject(false);
  co_await seconds(delay);
  // Fetched again after the wait, since the stage or the hero may be gone by now.
  auto* stage = RenderTargetChar::Instance();
  const LobbyPlayer* hero = stage ? stage->RenderPlayer() : nullptr;
  if (!hero || !hero->costumeUnit) co_return;
  stage->SetCostumeWeapon(chardata_.get(), true);
  CostumeUnit& dress = *hero->costumeUnit;
  // The reverse of DressForHome: battle parts on, home parts off. onHidden does not turn them
  // back; the supporter page does so with DressForHome when it is shown.
  if (dress.Param) {
    dress.ShowObject(dress.Param->InGameOnly, true);
    dress.ShowObject(dress.Param->LobbyOnly, false);
  }
  co_await MakeRoom();
}

// A long weapon is seen whole.
Routine UICharInfoTabWeaponPanel::MakeRoom() {
  constexpr float kSeconds = 0.35f;
  co_await nextFrame();  // it stands in the hand
  const float from = RenderTargetChar::Instance()->WayBack();
  const float to = RenderTargetChar::Instance()->WayBackForAll();
  // Skipped when the distance is right already. The curve starts fast and ends gently: at half the
  // time share is 0.5, and 0.5 * 1.5 gives 0.75 of the way. Clamping makes the last step land on
  // the target. Unscaled time keeps the move going at its own speed when game time is slowed.
  for (float time = 0; time < kSeconds && from != to; co_await nextFrame()) {
    time += time::unscaledDelta();
    const float share = clamp01(time / kSeconds);
    if (auto* stage = RenderTargetChar::Instance()) stage->StandBack(lerp(from, to, share * (2 - share)));
  }
}

void UICharInfoTabWeaponPanel::onHidden() {
  Super::onHidden();
  auto* stage = RenderTargetChar::Instance();
  LobbyPlayer* hero = stage ? stage->RenderPlayer() : nullptr;
  if (!hero || !hero->aniEvent) return;
  stage->StandBack(1);
  stage->ShowAttachedObject(false);
  // Only the animations of this page are replaced; if something else has set another one by now,
  // it goes on.
  const eAnimation now = hero->aniEvent->curAniType;
  if (now == eAnimation::Lobby_Weapon || now == eAnimation::Lobby_Weapon_Idle)
    hero->PlayAniImmediate(eAnimation::Idle01, eFaceAnimation::Idle01, 0);
}

// --- What it shows

void UICharInfoTabWeaponPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto* panel = object()->getInParents<UICharInfoPanel>();
  chardata_ = panel ? panel->CharData() : nullptr;
  if (!chardata_) return;
  Pose();
  main_ = account().GetWeaponData(chardata_->EquipWeaponUID);
  sub_ = account().GetWeaponData(chardata_->EquipWeapon2UID);
  // Either weapon may be null from here on, which is why the notice tests main_ before it looks
  // inside.
  if (kMainWeaponSlot) {
    kMainWeaponSlot->ParentGO = object();
    kMainWeaponSlot->UpdateSlot(UIItemListSlot::ePosType::EquipWeapon, 0, main_);
    kMainWeaponSlot->SetActiveNotice(main_ && GameSupport::CheckWeaponData(*main_));
  }
  ShowGemSlots(main_.get(), {kGemSlotLockList, kGemTexList, kGemChangeBtnList});
  ShowSkin(chardata_->EquipWeaponSkinTID, {kWeaponSkinDelBtn, kMainSkinTex, kMainSkinLb});
  ShowSecond();
  ShowOnStage();
  if (main_)
    ShowWeaponSkill(*main_, {kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel, kSPIconSpr, kSPLabel});
}

// Who looks at a weapon from near has the stage until then; closing that screen renews this page.
void UICharInfoTabWeaponPanel::ShowOnStage() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  auto* stage = RenderTargetWeapon::Instance();
  if (!stage || !main_ || (lobby && lobby->IsActiveUI("WeaponInfoPopup"))) return;
  stage->object()->setActive(true);
  stage->InitRenderTargetWeapon(main_->TableID, main_->WeaponUID, true);
}

void UICharInfoTabWeaponPanel::ShowSecond() {
  const bool isOpen = chardata_->Level >= levelOfSecond();
  // Below the level a second weapon counts as absent even if sub_ holds one. What follows goes by
  // this pointer, so lock, empty picture, gems and skin agree.
  const WeaponData* weapon = isOpen ? sub_.get() : nullptr;
  if (kLockLabel) kLockLabel->object()->parent()->setActive(!isOpen);
  FLocalizeString::SetLabel(kLockLabel, eTEXTID::LEVEL_TEXT, levelOfSecond());
  Utility::SetActive(kSubWeaponEmptyObj, !weapon);
  for (SceneObject* part : kSubWeaponLockDisableObjs) Utility::SetActive(part, weapon != nullptr);
  setActive(kSubWeaponSlot, weapon != nullptr);
  if (kSubWeaponSlot && weapon) {
    kSubWeaponSlot->ParentGO = object();
    kSubWeaponSlot->UpdateSlot(UIItemListSlot::ePosType::EquipWeapon, 1, sub_);
    kSubWeaponSlot->SetActiveNotice(GameSupport::CheckWeaponData(*sub_));
  }
  ShowGemSlots(weapon, {kSubGemSlotLockList, kSubGemTexList, kSubGemChangeBtnList});
  ShowSkin(weapon ? chardata_->EquipWeapon2SkinTID : 0, {kSubWeaponSkinDelBtn, kSubSkinTex, kSubSkinLb});
}

void UICharInfoTabWeaponPanel::ShowSkin(int32_t weaponId, const Skin& widgets) {
  const auto* row = weaponId != 0 ? Rows().FindWeapon(weaponId) : nullptr;
  // 0 stands for no skin. An id without a table row still gets the remove button, though picture
  // and name stay empty, so it can be taken off.
  setActive(widgets.remove, weaponId != 0);
  setActive(widgets.picture, row != nullptr);
  if (widgets.picture)
    widgets.picture->setTexture(row ? GameSupport::LoadIcon("Icon/Item/" + row->Icon) : nullptr);
  FLocalizeString::SetLabel(widgets.name, row ? FLocalizeString::Instance()->GetText(row->Name) : "");
}

// --- Buttons

static void chooseWeapon(eWeaponSlot slot) {
  UIValue::Instance()->SetValue<EParamType::CharEquipWeaponSlot>(toNumber(slot));
  LobbyUIManager::Instance()->ShowUI("CharWeaponSeletePopup");
}

void UICharInfoTabWeaponPanel::OnClick_WeaponChangeBtn() { chooseWeapon(eWeaponSlot::MAIN); }

void UICharInfoTabWeaponPanel::OnClick_SubWeaponChangeBtn() {
  // Reaching the level exactly is enough, as in ShowSecond.
  if (!chardata_ || chardata_->Level >= levelOfSecond()) return chooseWeapon(eWeaponSlot::SUB);
  MessageToastPopup::Show(FLocalizeString::Instance()->GetText(eTEXTID::OPENS_LATER, levelOfSecond()));
}

void UICharInfoTabWeaponPanel::OnClick_GemChangeBtn(int32_t index) {
  if (main_) ChooseGem(*main_, index, true);
}
void UICharInfoTabWeaponPanel::OnClick_SubGemChangeBtn(int32_t index) {
  if (sub_) ChooseGem(*sub_, index, true);
}

void UICharInfoTabWeaponPanel::ChooseSkin(eWeaponSlot slot) {
  constexpr int32_t kSkins = 2;
  // Both values are set before the popup opens: whose skin it is, and that skins are to be chosen.
  UIValue::Instance()->SetValue<EParamType::CharEquipWeaponSlot>(toNumber(slot));
  UIValue::Instance()->SetValue<EParamType::ChoicePopupType>(kSkins);
  LobbyUIManager::Instance()->ShowUI("ChoiceitemPopup");
}

// The request carries both skins, so the other one is passed on as it is: with skins 11 and 12,
// removing the main one sends 0 and 12.
void UICharInfoTabWeaponPanel::OnClick_MainSkinDel() { Wear(0, chardata_->EquipWeapon2SkinTID); }
void UICharInfoTabWeaponPanel::OnClick_SubSkinDel() { Wear(chardata_->EquipWeaponSkinTID, 0); }

void UICharInfoTabWeaponPanel::Wear(int32_t mainSkin, int32_t subSkin) {
  const CharData& hero = *chardata_;
  // Weapons, costume colour and state go along unchanged, because one request covers the whole
  // outfit.
  Send_ReqEquipWeaponChar(hero.CUID, hero.CostumeColor, hero.CostumeStateFlag, hero.EquipWeaponUID,
                          hero.EquipWeapon2UID, mainSkin, subSkin,
                          {this, &UICharInfoTabWeaponPanel::OnSkinChange});
}

void UICharInfoTabWeaponPanel::OnSkinChange(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  if (auto* stage = RenderTargetChar::Instance()) stage->SetCostumeWeapon(chardata_.get(), true);
  // This runs Pose too, so the hero draws the weapons anew with the changed look.
  Renewal(true);
}
