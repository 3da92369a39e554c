/*
 * Fills in what the skill screens of weapons and cards do differently, by overriding three hooks
 * of their common base. Its names the lists and the result popup, Show draws the thing as it would
 * be at a given skill level, and Send asks the server to raise the skill with one material. The
 * two classes run in parallel and differ in their stats, skill texts and requests, so a change to
 * one often belongs in the other too.
 */
#include "lobby/inventory/skill_growth/UISkillLevelUpPopups.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/inventory/UIStatusUnit.h"
#include "lobby/inventory/card_details.h"
#include "lobby/inventory/skill_growth/growing_things.h"
#include "lobby/inventory/weapon_details.h"
#include "requests/cards.h"
#include "requests/weapons.h"
#include "rules/combat_stats.h"
#include "rules/texts.h"

REGISTER_CLASS(UIWeaponSkillLevelUpPopup)
REGISTER_CLASS(UICardSkillLevelUpPopup)
SCREEN_LAYOUT(UIWeaponSkillLevelUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UICardSkillLevelUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using enum UIItemListSlot::ePosType;

// --- Weapons

const SkillLevelUpPopup::Kind& UIWeaponSkillLevelUpPopup::Its() const {
  // Static, because the caller gets a reference that must outlive this call.
  static constexpr Kind kKind{eContentsPosKind::WEAPON, Weapon_SkillLevelUpMatList,
                              Weapon_SkillLevelUpMatItemList, "ResultWeaponSkillLevelUpPopup"};
  return kKind;
}

void UIWeaponSkillLevelUpPopup::Show(int32_t skillLevel) {
  // The stats are worked out for the level passed in, not for the one in the record, so the same
  // method can draw the present level or a later one.
  const std::vector<float>& rates = CurrentGameConfig().WeaponSkillLvStatRate;
  ShowGrowingThing(*thing_, {picture_, kGradeSpr, kNameLabel});
  ShowStat(stat1_, UIStatusUnit::kAttack, &GameSupport::GetWeaponATK, skillLevel, rates);
  ShowStat(stat2_, UIStatusUnit::kCritical, &GameSupport::GetWeaponCRI, skillLevel, rates);
  // The level is set on a copy. thing_ points to a shared record, and writing the level there
  // would make the preview look like a real gain.
  WeaponData grown = *thing_;
  grown.SkillLv = skillLevel;
  ShowWeaponSkill(grown, {kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel, kSPIconSpr, kSPLabel});
  // ShowWeaponSkill has been given the same label, so this must come after it for the text with
  // the highest level to stay.
  FLocalizeString::SetLabel(kSkillLevelLabel, GameSupport::GetLevelText(toNumber(eTEXTID::SKILL_LEVEL_TEXT),
                                                                        skillLevel, MaxSkillLevel()));
  if (!kItemListSlot) return;
  kItemListSlot->ParentGO = object();
  // The slot gets the record itself, not the raised copy, so it keeps to what the player has now.
  kItemListSlot->UpdateSlot(Info, -1, thing_);
}

Request UIWeaponSkillLevelUpPopup::Send(const MatSkillData& material, const OnReceiveCallBack& answer) {
  // A material is named by its type and its uid together, as the uid alone doesn't tell the kind
  // of thing.
  return Send_ReqSkillLvUpWeapon(thing_->WeaponUID, toNumber(material.Type), GameSupport::UidOf(material),
                                 answer);
}

// --- Cards

const SkillLevelUpPopup::Kind& UICardSkillLevelUpPopup::Its() const {
  static constexpr Kind kKind{eContentsPosKind::CARD, Card_SkillLevelUpMatList, Card_SkillLevelUpMatItemList,
                              "ResultCardSkillLevelUpPopup"};
  return kKind;
}

void UICardSkillLevelUpPopup::Show(int32_t skillLevel) {
  // Cards have growth rates of their own; the weapon rates would give wrong numbers for life and
  // defence.
  const std::vector<float>& rates = CurrentGameConfig().CardSkillLvStatRate;
  ShowGrowingThing(*thing_, {picture_, kGradeSpr, kNameLabel});
  ShowStat(stat1_, UIStatusUnit::kLife, &GameSupport::GetCardHP, skillLevel, rates);
  ShowStat(stat2_, UIStatusUnit::kDefence, &GameSupport::GetCardDEF, skillLevel, rates);
  // A copy again, so that the shared card keeps its true level.
  CardData grown = *thing_;
  grown.SkillLv = skillLevel;
  // Unlike with weapons, nothing writes the level label afterwards: the text from ShowSubSkill
  // stays.
  ShowSubSkill(grown, {.name = kSkillNameLabel, .level = kSkillLevelLabel, .description = kSkillDescLabel});
  if (!kItemListSlot) return;
  kItemListSlot->ParentGO = object();
  kItemListSlot->UpdateSlot(Info, -1, thing_);
}

Request UICardSkillLevelUpPopup::Send(const MatSkillData& material, const OnReceiveCallBack& answer) {
  // The answer goes to the callback that the caller passes; nothing in the record is changed here.
  return Send_ReqSkillLvUpCard(thing_->CardUID, toNumber(material.Type), GameSupport::UidOf(material),
                               answer);
}
