/*
 * Shows the outcome of an awakening, with the mark at first one step behind the record. Each
 * onShown runs InitComponent, which looks up the record through the board, and Renewal later draws
 * from the pointer kept there. For weapons and cards ShowStep puts up the old mark, and
 * UIAniEventChangeIcon swaps it for the new one when the clip gets there. Gems have no such mark:
 * a coroutine opens their new option after a delay.
 */
#include "lobby/inventory/skill_growth/UIGradeUpResultPopups.h"

#include "assets/audio/SoundManager.h"
#include "assets/audio/VoiceMgr.h"
#include "assets/effects/ui_effects.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/card_details.h"
#include "lobby/inventory/growth/growing_thing.h"
#include "lobby/inventory/skill_growth/growing_things.h"
#include "lobby/inventory/weapon_details.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "rules/card_growth.h"
#include "rules/texts.h"
#include "rules/thing_growth.h"
#include "rules/weapon_growth.h"
#include "state/GameInfo.h"

REGISTER_CLASS(GradeUpResultPopup)
REGISTER_CLASS(UIResultWeaponGradeUpPopup)
REGISTER_CLASS(UIResultCardGradeUpPopup)
REGISTER_CLASS(UIResultGemGradeUpPopup)
SCREEN_LAYOUT(UIResultWeaponGradeUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIResultCardGradeUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIResultGemGradeUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

template <class Thing>
static Shared<Thing> onBoard() {
  // The growth traits of the type give a member function of the account that finds a record by its
  // uid. A record without TableData counts as not found, so the popups test one pointer and may
  // then read the table row freely.
  const auto thing = (account().*GameSupport::GrowthOf<Thing>().find)(UidOnBoard<Thing>());
  return thing && thing->TableData ? thing : nullptr;
}

// --- What they have in common

void GradeUpResultPopup::onCreated() {
  // The place is stored once, before ShowStep moves the effect. ShowStep then counts from this
  // fixed point, so repeated calls don't push the effect further down.
  Super::onCreated();
  if (wakeEff_) firstMark_ = wakeEff_->position();
}

void GradeUpResultPopup::onShown() {
  // The record has to be fetched before the base class goes on, or the popup could draw the thing
  // of an earlier showing.
  InitComponent();
  Super::onShown();
}

void GradeUpResultPopup::ShowWake(int32_t wake) {
  // The gem popup binds no wake_, so there the call ends here.
  if (!wake_) return;
  // Step 2 gives "itemwake_02". The size is set after the name, because it is taken from the new
  // sprite.
  wake_->setSpriteName(fillIn("itemwake_0{0}", wake));
  wake_->makeNaturalSize();
}

void GradeUpResultPopup::ShowStep() {
  constexpr float kApart = 22;
  // The record already holds the new step, so the old one is one less. With Wake() at 3 the mark
  // shows "itemwake_02" and the effect lies 2 * 22 = 44 below its first place; with Wake() at 1 it
  // stays at that place.
  const int32_t before = Wake() - 1;
  ShowWake(before);
  if (wakeEff_) wakeEff_->setPosition(firstMark_ - Vec3{0, kApart * static_cast<float>(before), 0});
}

void GradeUpResultPopup::OnClick_ConfirmBtn() {
  // True means that the director has used the click to go on, so the popup must stay open for now.
  if (!DirectorUIManager::Instance()->OnClick_Next()) OnClickClose();
}

// --- Weapons

void UIResultWeaponGradeUpPopup::InitComponent() {
  weapondata_ = onBoard<WeaponData>();
  Utility::SetActive(kWeaponInfo, true);
}

void UIResultWeaponGradeUpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!weapondata_) return;
  ShowGrowingThing(*weapondata_, {kWeaponTex, grade_, kNameLabel});
  FLocalizeString::SetLabel(kLevelLabel,
                            GameSupport::GetLevelText(toNumber(eTEXTID::LEVEL_TEXT), weapondata_->Level,
                                                      GameSupport::GetWeaponMaxLevel(*weapondata_)));
  // This needs the null check above: without a record Wake() is 0, and the old step would come out
  // as -1.
  ShowStep();
  ShowGemSlots(weapondata_.get(), {kGemSlotLockList, kGemTexList, kGemSlotList});
}

// --- Cards

void UIResultCardGradeUpPopup::InitComponent() {
  carddata_ = onBoard<CardData>();
  Utility::SetActive(kCardInfo, true);
}

void UIResultCardGradeUpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!carddata_) return;
  ShowGrowingThing(*carddata_, {kCardTex, grade_, kNameLabel});
  FLocalizeString::SetLabel(kLevelLabel,
                            GameSupport::GetLevelText(toNumber(eTEXTID::LEVEL_TEXT), carddata_->Level,
                                                      GameSupport::GetMaxLevelCard(*carddata_)));
  ShowStep();
  ShowMainSkill(carddata_.get(), {kMainSkill, kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel,
                                  kMainSkillDescLabel});
}

void UIResultCardGradeUpPopup::UIAniEventChangeIcon() {
  // The mark changes first and doesn't depend on the voice. As the record is already at the new
  // step, the test below tells whether this awakening was the last one possible.
  Super::UIAniEventChangeIcon();
  if (!carddata_) return;
  const bool isLast = GameSupport::IsMaxWakeCard(*carddata_);
  VoiceMgr::Instance()->PlaySupporter(isLast ? eVOICESUPPORTER::WakeMax : eVOICESUPPORTER::WakeUp,
                                      carddata_->TableID, -1);
}

// --- Gems

void UIResultGemGradeUpPopup::InitComponent() {
  gemdata_ = onBoard<GemData>();
  Utility::SetActive(kGemView, true);
  Utility::SetActive(kGemInfo, true);
  // Effects left on by an earlier showing would give the new option away before its time.
  for (SceneObject* effect : kEffGemOptList) Utility::SetActive(effect, false);
  // The coroutine reads gemdata_ without a test, so it may start only when there is a gem.
  if (gemdata_) restart("result", ResultCoroutine());
}

void UIResultGemGradeUpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!gemdata_) return;
  FLocalizeString::SetLabel(kNameLabel, gemdata_->TableData->Name);
  ShowPicture(kGemTex, *gemdata_);
  for (size_t i = 0; i < kGemOptList.size(); ++i) {
    const auto place = static_cast<int32_t>(i);
    if (!kGemOptList[i]) continue;
    setActive(kGemOptList[i], true);
    // The newest option is still drawn as locked. With Wake at 3, places 0 and 1 show their
    // options and place 2 stays locked until ResultCoroutine opens it.
    place < gemdata_->Wake - 1 ? kGemOptList[i]->Opt(*gemdata_, place) : kGemOptList[i]->Lock(place);
  }
}

// The new option comes last.
Routine UIResultGemGradeUpPopup::ResultCoroutine() {
  constexpr int32_t kOpens = 24;
  // The new option is the last open one: Wake 3 gives place 2 - that is, index 2 counted from 0.
  // The max keeps a Wake of 0 from turning into a huge unsigned index.
  const auto place = static_cast<size_t>(std::max(gemdata_->Wake - 1, 0));
  co_await seconds(GetOpenAniTime());
  SoundManager::Instance()->PlayUISnd(kOpens);
  if (place < kEffGemOptList.size()) GameSupport::ShowAnew(kEffGemOptList[place]);
  co_await seconds(1);
  // The effect gets a second's start before the option replaces the lock beneath it. The place is
  // checked against each widget list separately, since the two may differ in length.
  if (place < kGemOptList.size() && kGemOptList[place])
    kGemOptList[place]->Opt(*gemdata_, gemdata_->RandOptID[place], gemdata_->RandOptValue[place], true);
}
