/*
 * Shows a weapon or a card after its skill has been raised, with sound and, for cards, a voice. In
 * both popups onShown first runs InitComponent, which takes the record from the account and sets
 * the stage, and Renewal draws from that record. The record already has the new level, so nothing
 * here adds to it. The weapon popup also runs a timed effect that holds back the back button.
 */
#include "lobby/inventory/skill_growth/UISkillResultPopups.h"

#include "assets/audio/SoundManager.h"
#include "assets/audio/VoiceMgr.h"
#include "assets/effects/ui_effects.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/card_details.h"
#include "lobby/inventory/growth/growing_thing.h"
#include "lobby/inventory/skill_growth/growing_things.h"
#include "lobby/inventory/weapon_details.h"
#include "rules/card_growth.h"
#include "rules/texts.h"
#include "rules/weapon_growth.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIResultWeaponSkillLevelUpPopup)
REGISTER_CLASS(UIResultCardSkillLevelUpPopup)
SCREEN_LAYOUT(UIResultWeaponSkillLevelUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIResultCardSkillLevelUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

// --- Weapons

void UIResultWeaponSkillLevelUpPopup::onShown() {
  // It must come before the base class goes on, so that the record of this showing is in place for
  // drawing.
  InitComponent();
  Super::onShown();
}

void UIResultWeaponSkillLevelUpPopup::InitComponent() {
  constexpr int32_t kRaised = 53;
  weapondata_ = account().GetWeaponData(UidOnBoard<WeaponData>());
  // Cleared for each showing; otherwise a second one would begin with the back button already
  // allowed by the first.
  isShownLongEnough_ = false;
  restart("effect", ShowEffect());
  Utility::SetActive(kWeaponInfo, false);
  Utility::SetActive(kSkillView, true);
  SoundManager::Instance()->PlayUISnd(kRaised);
}

void UIResultWeaponSkillLevelUpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Both tests are needed, since the drawing below reads the name and picture through TableData.
  if (!weapondata_ || !weapondata_->TableData) return;
  // Grade and name stay null and are left out, as this popup has no widgets for them.
  ShowGrowingThing(*weapondata_, {kWeaponTex});
  ShowWeaponSkill(*weapondata_, {kSkillNameLabel, kSkillLevelLabel, kSkillDesceLabel, kSPIconSpr, kSPLabel});
  // Written after ShowWeaponSkill, which fills the same label, so that the level appears together
  // with the highest one.
  FLocalizeString::SetLabel(
      kSkillLevelLabel, GameSupport::GetLevelText(toNumber(eTEXTID::SKILL_LEVEL_TEXT), weapondata_->SkillLv,
                                                  GameSupport::GetMaxSkillLevelWeapon()));
}

Routine UIResultWeaponSkillLevelUpPopup::ShowEffect() {
  GameSupport::ShowAnew(kEffectObject);
  // IsBackButton answers false during these 2.2 seconds and true from then on.
  co_await seconds(2.2f);
  isShownLongEnough_ = true;
}

// --- Cards, which say something about it

void UIResultCardSkillLevelUpPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIResultCardSkillLevelUpPopup::InitComponent() {
  constexpr int32_t kRaised = 5;
  carddata_ = account().GetCardData(UidOnBoard<CardData>());
  Utility::SetActive(kCardView, true);
  Utility::SetActive(kCardInfo, false);
  Utility::SetActive(kSkillView, true);
  SoundManager::Instance()->PlayUISnd(kRaised);
  // The views and the sound don't depend on the card; only the voice needs it.
  if (!carddata_) return;
  // The level is already raised, so this asks whether the card has just reached its highest skill
  // level.
  const bool isHighest = GameSupport::IsMaxSkillLevelCard(*carddata_);
  VoiceMgr::Instance()->PlaySupporter(isHighest ? eVOICESUPPORTER::SkillLvMax : eVOICESUPPORTER::SkillLvUp,
                                      carddata_->TableID, -1);
}

void UIResultCardSkillLevelUpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!carddata_ || !carddata_->TableData) return;
  ShowGrowingThing(*carddata_, {kCardTex});
  ShowSubSkill(*carddata_,
               {.name = kSkillNameLabel, .level = kSkillLevelLabel, .description = kSkillDesceLabel});
  if (!kExpGaugeUnit) return;
  // The gauge takes the share as a fraction and the text as a percentage: 0.35 fills the gauge to
  // 0.35 and is written as 35.
  const float share = GameSupport::GetCardLevelExpGauge(*carddata_, carddata_->Level, carddata_->Exp);
  kExpGaugeUnit->InitGaugeUnit(share, 0);
  kExpGaugeUnit->SetText(FLocalizeString::Instance()->GetText(eTEXTID::PERCENT_TEXT, share * 100));
}
