/*
 * Runs one enchanting step for a weapon or a card, from showing its cost to playing out the
 * answer. Renewal looks the thing up, works out its next step and draws both; OnClick_Enchant
 * checks that step and sends the request. The answer starts the Result routine, which ends with
 * another Renewal. While the request is pending or the routine runs, IsBusy holds back closing and
 * a second request. The two subclasses supply the lookup, the drawing, the texts and the request.
 */
#include "lobby/inventory/skill_growth/EnchantPopup.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/ui_effects.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/widgets/label_places.h"
#include "engine/effect/particle_system.h"
#include "lobby/inventory/materials.h"
#include "lobby/inventory/skill_growth/growing_things.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/ResultScope.h"
#include "requests/cards.h"
#include "requests/weapons.h"
#include "rules/card_growth.h"
#include "rules/texts.h"
#include "rules/weapon_growth.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"

REGISTER_CLASS(EnchantPopup)
REGISTER_CLASS(UIWeaponEnchantPopup)
REGISTER_CLASS(UICardEnchantPopup)
SCREEN_LAYOUT(UIWeaponEnchantPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UICardEnchantPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

// "+3"
static void showLevel(Label* label, int32_t level) {
  FLocalizeString::SetLabel(label, fillIn("+{0}", level));
}

// The parts of the last result are hidden and touches on it ignored before the base class shows
// the popup, so nothing left from an earlier showing appears or reacts.
void EnchantPopup::onShown() {
  touch_ = Touch::Ignored;
  for (const auto& part : {startFX, kDirectSuccess, successFX, kDirectFail, failFX})
    Utility::SetActive(part, false);
  Super::onShown();
}

void EnchantPopup::InitComponent() {
  // A missing value is looked up as UID 0. When Find fails, closing is put off with callLater, so
  // the popup isn't closed in the middle of its own setup.
  isThere_ = Find(UIValue::Instance()->GetValue<EParamType::EnchantUID>().value_or(0));
  if (!isThere_) callLater(&EnchantPopup::OnClickClose, 0);
}

// --- What it shows

void EnchantPopup::Renewal(bool bChildren) {
  // The thing is looked up anew each time, because its level and enchantment may have changed
  // since. The return must come before Show: that call dereferences the record and its table row,
  // which Find has vouched for only when isThere_ is true.
  Super::Renewal(bChildren);
  InitComponent();
  if (!isThere_) return;
  thing_ = Show();
  step_ = economy::EnchantStep::From(Rows(), thing_.group, thing_.enchant);
  if (kWakeSpr) {
    kWakeSpr->setSpriteName(fillIn("itemwake_0{0}", thing_.wake));
    kWakeSpr->makeNaturalSize();
  }
  FLocalizeString::SetLabel(
      kLevelLabel, GameSupport::GetLevelText(toNumber(eTEXTID::LEVEL_TEXT), thing_.level, thing_.maxLevel));
  setActive(kEnchantLabel, thing_.enchant > 0);
  showLevel(kEnchantLabel, thing_.enchant);
  PlaceBehind(kEnchantLabel, kNameLabel);
  ShowStep();
  hasMaterials_ = ShowMaterials();
}

// Draws the step from thing_.enchant to the next level: at 3 the labels read "+3" and "+4". When
// no step is possible, the comparison, the chance and the ability give way to kLastLabel.
void EnchantPopup::ShowStep() {
  for (Component* part : std::initializer_list<Component*>{kLevelArrowSpr, kBeforeLvLabel, kAfterLvLabel,
                                                           kSuccessRateLabel, kAbilityLabel})
    setActive(part, step_.isPossible);
  setActive(kLastLabel, !step_.isPossible);
  showLevel(kBeforeLvLabel, thing_.enchant);
  showLevel(kAfterLvLabel, thing_.enchant + 1);
  FLocalizeString::SetLabel(
      kSuccessRateLabel,
      fillIn("{0} {1}%", FLocalizeString::Instance()->GetText(eTEXTID::CHANCE), step_.chance));
  FLocalizeString::SetLabel(kAbilityLabel, Its().ability, step_.bonus, step_.nextBonus);
  setActive(kNeedGoldLabel, step_.isKnown);
  FLocalizeString::SetLabel(kNeedGoldLabel, step_.hasCost ? fillIn("{0:#,#}", step_.gold) : "0");
}

// Fills one cell for each material and hides the cells left over: with four cells and two
// materials, the last two are hidden. One shortage is enough for false, say 3 owned of 5 needed,
// and later materials can't turn it back. A step without materials gives true.
bool EnchantPopup::ShowMaterials() {
  bool hasAll = true;
  for (size_t i = 0; i < kMaterialItemList.size(); ++i) {
    UIItemListSlot* cell = kMaterialItemList[i];
    setActive(cell, i < step_.materials.size());
    if (!cell || i >= step_.materials.size()) continue;
    const auto [item, count] = step_.materials[i];
    const int32_t owned = account().GetItemIDCount(item);
    cell->ParentGO = object();
    cell->UpdateSlot(UIItemListSlot::ePosType::RewardDataInfo, 0, Rows().FindItem(item));
    cell->SetCountLabel(OwnedOfNeeded(owned, count));
    hasAll = hasAll && owned >= count;
  }
  return hasAll;
}

// --- Enchanting

void EnchantPopup::OnClick_Enchant() {
  constexpr int32_t kLast = 3241, kNeedsGold = 100;
  // The checks run from the general to the particular, and the first that fails gives the message:
  // no further step, then materials, then gold. They use step_ and hasMaterials_ as the last
  // Renewal left them.
  if (!isThere_ || IsBusy()) return;
  if (!step_.isPossible) return MessageToastPopup::Show(kLast);
  if (!hasMaterials_) return MessageToastPopup::Show(eTEXTID::NEEDS_MATERIALS);
  if (!account().UserData->IsGoods(eGOODSTYPE::GOLD, step_.gold)) return MessageToastPopup::Show(kNeedsGold);
  // Keeping the request lets IsBusy see it, so another touch sends nothing while the answer is
  // awaited.
  request_ = Send({this, &EnchantPopup::OnNetAckEnchant});
}

void EnchantPopup::OnNetAckEnchant(int32_t result, std::shared_ptr<PktMsgType> msg) {
  // On a failed request no routine starts, and the popup stays as it was. A failed enchantment is
  // different: it comes with result 0 and is told by the grow state.
  if (result != 0) return;
  // The type of the message tells a weapon's answer from a card's; both carry a state and a level
  // for the same routine. Its handle in result_ keeps the popup busy after the request itself is
  // done.
  if (const auto* weapon = dynamic_cast<const PktInfoWeaponGrow*>(msg.get()))
    result_ = start(Result(weapon->growState_, weapon->retEnc_));
  else if (const auto* card = dynamic_cast<const PktInfoCardGrow*>(msg.get()))
    result_ = start(Result(card->growState_, card->retEnc_));
}

Routine EnchantPopup::Result(eGrowState state, int32_t level) {
  constexpr int32_t kGathers = 80, kStays = 81, kGoesOut = 82;
  // Lives as long as the routine does, across each wait, and is released when the routine ends.
  const ResultScope result;
  GameSupport::ShowAnew(startFX);
  PlayUISound(kGathers);
  const auto* effect = startFX ? startFX->get<ParticleSystem>() : nullptr;
  // Waits for as long as the gathering effect lasts; without a particle system the wait is 0
  // seconds.
  co_await seconds(effect ? effect->duration : 0);
  Utility::SetActive(startFX, false);
  // Success and failure have a label each. Both are set, since just one of the two displays is
  // shown below.
  showLevel(kSuccessLvLabel, level);
  showLevel(kFailLvLabel, level);
  for (Picture* picture : kResultTextures)
    if (picture && picture_) picture->setTexture(picture_->texture());
  if (state == eGrowState::FAIL)
    co_await ShowOutcome(kDirectFail, failFX, kGoesOut);
  else
    co_await ShowOutcome(kDirectSuccess, successFX, kStays);
  // Comes after the player's touch, so the popup behind the result keeps the old values until
  // then. The other screens are refreshed last.
  Renewal(true);
  RefreshAfter(Its().kind);
}

// Stays until the player touches it.
Routine EnchantPopup::ShowOutcome(SceneObject* direct, SceneObject* effect, int32_t sound) {
  constexpr float kReadable = 1;
  // Without a display there is nothing to touch, so the routine returns at once instead of waiting
  // for a touch that can't come.
  if (!direct) co_return;
  GameSupport::ShowAnew(effect);
  direct->setActive(true);
  if (auto* clips = direct->get<ClipPlayer>()) clips->play(0);
  PlayUISound(sound);
  // Touches in the first second are ignored, so a hasty tap can't skip the result. After that
  // touch_ is Awaited, OnClick_CloseFX turns it into Done, and the wait below ends.
  co_await seconds(kReadable);
  touch_ = Touch::Awaited;
  co_await until([this] { return touch_ == Touch::Done; });
  touch_ = Touch::Ignored;
  Utility::SetActive(effect, false);
  direct->setActive(false);
}

void EnchantPopup::OnClick_CloseFX() {
  if (touch_ == Touch::Awaited) touch_ = Touch::Done;
}

// Closing in mid-request or mid-result would cut the answer off, so it is ignored until both are
// over. Leave follows the same rule.
void EnchantPopup::OnClickClose() {
  if (!IsBusy()) Super::OnClickClose();
}

// --- Weapons

const EnchantPopup::Kind& UIWeaponEnchantPopup::Its() const {
  // Static, because Its returns a reference that must outlive the call.
  static constexpr Kind kKind{eContentsPosKind::WEAPON, 1667};
  return kKind;
}

// A record without its table row counts as missing, since Show reads the enchant group from that
// row.
bool UIWeaponEnchantPopup::Find(int64_t uid) {
  weapon_ = account().GetWeaponData(uid);
  return weapon_ && weapon_->TableData;
}

EnchantPopup::Thing UIWeaponEnchantPopup::Show() {
  ShowGrowingThing(*weapon_, {picture_, kGradeSpr, kNameLabel});
  return {weapon_->TableData->EnchantGroup, weapon_->Level, GameSupport::GetWeaponMaxLevel(*weapon_),
          weapon_->Wake, weapon_->EnchantLv};
}

// Reached through OnClick_Enchant after its isThere_ check, so weapon_ is set here.
Request UIWeaponEnchantPopup::Send(const OnReceiveCallBack& answer) {
  return Send_ReqEnchantWeapon(weapon_->WeaponUID, answer);
}

// --- Cards

const EnchantPopup::Kind& UICardEnchantPopup::Its() const {
  static constexpr Kind kKind{eContentsPosKind::CARD, 1668};
  return kKind;
}

// Follows the same rule as for weapons: Show and Send rely on both the record and its row being
// there.
bool UICardEnchantPopup::Find(int64_t uid) {
  card_ = account().GetCardData(uid);
  return card_ && card_->TableData;
}

EnchantPopup::Thing UICardEnchantPopup::Show() {
  ShowGrowingThing(*card_, {picture_, kGradeSpr, kNameLabel});
  return {card_->TableData->EnchantGroup, card_->Level, GameSupport::GetMaxLevelCard(*card_), card_->Wake,
          card_->EnchantLv};
}

Request UICardEnchantPopup::Send(const OnReceiveCallBack& answer) {
  return Send_ReqEnchantCard(card_->CardUID, answer);
}
