/*
 * Tells for weapons, cards and gems what the next awakening brings, why it may be refused, which
 * request asks for it and which scene presents it. The weapon and card screens draw the coming
 * state from Next(), a copy of the record with Wake one higher, while refusals and requests use
 * the record as it stands. GradeUpPopup holds the shared course and reaches this code through its
 * virtual methods; ShowNext is called from Show, after the picture is set.
 */
#include "lobby/inventory/growth/UIGradeUpPopups.h"

#include "core/FLocalizeString.h"
#include "lobby/inventory/card_details.h"
#include "lobby/inventory/weapon_details.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "requests/cards.h"
#include "requests/gems.h"
#include "requests/weapons.h"
#include "rules/card_growth.h"
#include "rules/gem_growth.h"
#include "rules/texts.h"
#include "rules/weapon_growth.h"
#include "screens/MessageToastPopup.h"

REGISTER_CLASS(UIWeaponGradeUpPopup)
REGISTER_CLASS(UICardGradeUpPopup)
REGISTER_CLASS(UIGemGradeUpPopup)
SCREEN_LAYOUT(UIWeaponGradeUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UICardGradeUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIGemGradeUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using namespace GameSupport;

// isRaised is true for weapons and cards, whose highest level is worked out from the record. For
// gems it is false, as their highest level is asked for without naming a gem.
static void showHighest(Label* label, int32_t level, bool isRaised) {
  FLocalizeString::SetLabel(label, GetLevelText(toNumber(eTEXTID::LEVEL_TEXT), 1, level, false, isRaised));
}

static void showWake(Sprite* sprite, const std::string& name) {
  if (!sprite) return;
  sprite->setSpriteName(name);
  sprite->makeNaturalSize();
}

static std::string needsLevel(int32_t level) {
  return FLocalizeString::Instance()->GetText(eTEXTID::OPENS_LATER, level);
}

// --- Weapons get places for gems

const GradeUpPopup::Kind& UIWeaponGradeUpPopup::Its() const {
  // Static, because the caller gets a reference that must outlive this call.
  static constexpr Kind kKind{eContentsPosKind::WEAPON, "ResultWeaponGradeUpPopup", 22};
  return kKind;
}

void UIWeaponGradeUpPopup::ShowNext() {
  const WeaponData next = Next();
  showHighest(level_, GetWeaponMaxLevel(next), true);
  showWake(kWakeNextSpr, WakeSprite(next));
  ShowGemSlots(&next, {kNextSlotLockList, kNextSlotGemList, kNextSlotList});
  // Going from 1 open place to 2 makes last 1, the index of the new one. With none open, last
  // wraps round to a huge number, and the checks below keep it from being used as an index.
  const int32_t open = GetWeaponGradeSlotCount(next.TableData->Grade, next.Wake);
  const auto last = static_cast<size_t>(open) - 1;
  const bool isNew = open > GetWeaponGradeSlotCount(next.TableData->Grade, Thing().Wake) &&
                     last < kNextSlotList.size() && kNextSlotList[last];
  setActive(kSlotEFFSpr, isNew);
  if (isNew && kSlotEFFSpr) kSlotEFFSpr->object()->setPosition(kNextSlotList[last]->object()->position());
}

std::string UIWeaponGradeUpPopup::Refusal() const {
  constexpr int32_t kNever = 3015;
  // Asked first, so that a weapon that can't be awakened at all isn't told that it is fully awake.
  if (GetWeaponMaxWake(Thing()) == 0) return TextOf(kNever);
  if (IsMaxWakeWeapon(Thing())) return TextOf(toNumber(eTEXTID::IS_FULLY_AWAKE));
  // The level asked for is the highest at the present Wake, not the one that Next() would have.
  return IsMaxLevelWeapon(Thing()) ? "" : needsLevel(GetWeaponMaxLevel(Thing()));
}

Request UIWeaponGradeUpPopup::Send(const OnReceiveCallBack& answer) {
  return Send_ReqWakeWeapon(Thing().WeaponUID, answer);
}
bool UIWeaponGradeUpPopup::Present() { return DirectorUIManager::Instance()->PlayWeaponWakeUp(Thing()); }

// --- Cards get better at their main skill

const GradeUpPopup::Kind& UICardGradeUpPopup::Its() const {
  static constexpr Kind kKind{eContentsPosKind::CARD, "ResultCardGradeUpPopup", 22};
  return kKind;
}

void UICardGradeUpPopup::ShowNext() {
  const CardData next = Next();
  showHighest(level_, GetMaxLevelCard(next), true);
  showWake(kWakeNextSpr, WakeSprite(next));
  // Reads the copy, so the skill appears as it would be after the awakening.
  ShowMainSkill(&next, {kMainSkill, kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel,
                        kMainSkillDescLabel});
}

std::string UICardGradeUpPopup::Refusal() const {
  constexpr int32_t kNever = 3061, kWasLast = 3060;
  if (GetCardMaxWake(Thing()) == 0) return TextOf(kNever);
  if (IsMaxWakeCard(Thing())) return TextOf(kWasLast);
  return IsMaxLevelCard(Thing()) ? "" : needsLevel(GetMaxLevelCard(Thing()));
}

Request UICardGradeUpPopup::Send(const OnReceiveCallBack& answer) {
  return Send_ReqWakeCard(Thing().CardUID, answer);
}
bool UICardGradeUpPopup::Present() { return DirectorUIManager::Instance()->PlayCardWakeUp(Thing()); }

// --- Gems get another option

const GradeUpPopup::Kind& UIGemGradeUpPopup::Its() const {
  static constexpr Kind kKind{eContentsPosKind::GEM, "ResultGemGradeUpPopup", 40};
  return kKind;
}

void UIGemGradeUpPopup::ShowNext() {
  showHighest(level_, GetGemMaxLevel(), false);
  for (size_t i = 0; i < kGemOptList.size(); ++i) {
    const auto slot = static_cast<int32_t>(i);
    if (!kGemOptList[i]) continue;
    // With Wake at 2, units 0 and 1 show their options, unit 2 shows as the one to open, and those
    // from 3 on are locked.
    if (slot < Thing().Wake)
      kGemOptList[i]->Opt(Thing(), slot);
    else
      slot == Thing().Wake ? kGemOptList[i]->Open() : kGemOptList[i]->Lock(slot);
  }
}

std::string UIGemGradeUpPopup::Refusal() const {
  // Unlike the other two screens, this one asks for the level first, so a gem below the highest
  // level hears of that even if its awakenings are used up.
  if (!IsMaxLevelGem(Thing())) return needsLevel(GetGemMaxLevel());
  return IsMaxWakeGem(Thing()) ? TextOf(toNumber(eTEXTID::IS_FULLY_AWAKE)) : "";
}

// What they take can't be bought.
void UIGemGradeUpPopup::OfferMaterials(const GameTable::ItemReqList::Param&) const {
  MessageToastPopup::Show(eTEXTID::LACKS_MATERIALS);
}

Request UIGemGradeUpPopup::Send(const OnReceiveCallBack& answer) {
  return Send_ReqWakeGem(Thing().GemUID, answer);
}
bool UIGemGradeUpPopup::Present() { return DirectorUIManager::Instance()->PlayGemWakeUp(Thing()); }
