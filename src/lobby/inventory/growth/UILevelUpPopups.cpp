/*
 * Supplies what LevelUpPopup leaves open for weapons, cards and gems: captions and cell places,
 * the two stats to compare, the request to send and what follows a result. ShowStats is driven by
 * the base's preview and Send by its button. After the answer StateOf picks the effect, OnRaised
 * follows a change of level, and OnEnd comes last, when the materials have been offered anew.
 */
#include "lobby/inventory/growth/UILevelUpPopups.h"

#include "assets/audio/VoiceMgr.h"
#include "lobby/inventory/UIStatusUnit.h"
#include "lobby/shell/tutorial_steps.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "requests/cards.h"
#include "requests/gems.h"
#include "requests/weapons.h"
#include "rules/card_growth.h"
#include "rules/tutorial.h"
#include "rules/weapon_growth.h"

REGISTER_CLASS(UIWeaponLevelUpPopup)
REGISTER_CLASS(UICardLevelUpPopup)
REGISTER_CLASS(UIGemLevelUpPopup)
SCREEN_LAYOUT(UIWeaponLevelUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UICardLevelUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIGemLevelUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using enum UIItemListSlot::ePosType;

// Equal values show as one number: 120 before and 120 after is a plain 120, while 120 and 135 are
// both shown.
static void showChange(UIStatusUnit* line, int32_t text, int32_t before, int32_t after) {
  if (!line) return;
  before == after ? line->InitStatusUnit(text, before) : line->InitStatusUnit(text, before, after, 0);
}

template <class Answer>
static eGrowState stateOf(const PktMsgType* answer) {
  // A null answer, or one of another type, makes the cast null, and SUCC_NOR is used instead.
  const auto* grown = dynamic_cast<const Answer*>(answer);
  return grown ? grown->growState_ : eGrowState::SUCC_NOR;
}

template <EParamType key>
static void celebrate(eREWARDTYPE type, int64_t uid) {
  // The board is filled before PlayMaxLevel, so the type and the uid are there when the scene
  // starts.
  UIValue::Instance()->SetValue<EParamType::SelectRewardType>(type);
  UIValue::Instance()->SetValue<key>(uid);
  DirectorUIManager::Instance()->PlayMaxLevel();
}

// --- Weapons

const LevelUpPopup::Kind& UIWeaponLevelUpPopup::Its() const {
  static constexpr Kind kKind{eContentsPosKind::WEAPON, Weapon_LevelUpMatList, Weapon_LevelUpMatItemList,
                              1318};
  return kKind;
}

void UIWeaponLevelUpPopup::ShowStats(int32_t before, int32_t after) {
  showChange(stat1_, UIStatusUnit::kAttack, Thing().GetWeaponATK(before), Thing().GetWeaponATK(after));
  showChange(stat2_, UIStatusUnit::kCritical, Thing().GetWeaponCRI(before), Thing().GetWeaponCRI(after));
}

Request UIWeaponLevelUpPopup::Send(const OnReceiveCallBack& answer) {
  // Both lists go along; the flag tells whether items were the kind on offer.
  return Send_ReqLvUpWeapon(Thing().WeaponUID, growth_->Kind() == LevelUp::Materials::Items,
                            growth_->ChosenThings(), growth_->ChosenItems(), answer);
}

eGrowState UIWeaponLevelUpPopup::StateOf(const PktMsgType* answer) const {
  return stateOf<PktInfoWeaponGrow>(answer);
}

void UIWeaponLevelUpPopup::OnEnd() {
  // OnEnd comes whether or not the level rose, so this check decides if there is anything to
  // celebrate.
  if (GameSupport::IsWeaponOpenTerms_Effect(Thing()))
    celebrate<EParamType::WeaponUID>(eREWARDTYPE::WEAPON, Thing().WeaponUID);
}

// --- Cards. The tutorial lets the player raise one.

const LevelUpPopup::Kind& UICardLevelUpPopup::Its() const {
  static constexpr Kind kKind{eContentsPosKind::CARD, Card_LevelUpMatList, Card_LevelUpMatItemList, 1319};
  return kKind;
}

bool UICardLevelUpPopup::BeginsWithItems() const {
  // In the tutorial items are offered first, even where HasItems would say no.
  return GameSupport::IsTutorial() || Super::BeginsWithItems();
}

void UICardLevelUpPopup::ShowStats(int32_t before, int32_t after) {
  showChange(stat1_, UIStatusUnit::kLife, Thing().GetCardHP(before), Thing().GetCardHP(after));
  showChange(stat2_, UIStatusUnit::kDefence, Thing().GetCardDEF(before), Thing().GetCardDEF(after));
}

Request UICardLevelUpPopup::Send(const OnReceiveCallBack& answer) {
  return Send_ReqLvUpCard(Thing().CardUID, growth_->Kind() == LevelUp::Materials::Items,
                          growth_->ChosenThings(), growth_->ChosenItems(), answer);
}

eGrowState UICardLevelUpPopup::StateOf(const PktMsgType* answer) const {
  return stateOf<PktInfoCardGrow>(answer);
}

void UICardLevelUpPopup::OnRaised() {
  // Reached when the level has changed, not for a mere gain in experience.
  if (VoiceMgr* voices = VoiceMgr::Instance())
    voices->PlaySupporter(eVOICESUPPORTER::LevelUp, Thing().TableID, -1);
}

void UICardLevelUpPopup::OnEnd() {
  if (GameSupport::IsCardOpenTerms_Effect(Thing()))
    celebrate<EParamType::CardUID>(eREWARDTYPE::CARD, Thing().CardUID);
  // The tutorial moves on here, after the result has been played and the screen renewed.
  if (GameSupport::IsTutorial()) GameSupport::TutorialNext();
}

// --- Gems: by other gems alone, and always as well as can be

const LevelUpPopup::Kind& UIGemLevelUpPopup::Its() const {
  // None, as there is no place for item cells. StateOf isn't overridden for gems either, so their
  // result counts as SUCC_NOR.
  static constexpr Kind kKind{eContentsPosKind::GEM, Gem_LevelUpMatList, None, 1049209};
  return kKind;
}

void UIGemLevelUpPopup::ShowStats(int32_t before, int32_t after) {
  const auto [main, sub] = std::pair(Thing().TableData->MainType, Thing().TableData->SubType);
  const auto line = [&](UIStatusUnit* unit, int32_t type) {
    // Types count from 1: type 1 gives kLife itself, type 2 the text after it.
    showChange(unit, UIStatusUnit::kLife - 1 + type, Thing().GetTypeStatus(type, before),
               Thing().GetTypeStatus(type, after));
  };
  line(stat1_, main);
  line(stat2_, sub);
  // With the same main and sub type both lines would show one stat twice, so the second is hidden.
  setActive(stat2_, sub != main);
}

Request UIGemLevelUpPopup::Send(const OnReceiveCallBack& answer) {
  return Send_ReqLvUpGem(Thing().GemUID, growth_->ChosenThings(), answer);
}
