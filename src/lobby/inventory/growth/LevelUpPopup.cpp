/*
 * Runs a level-up screen from its opening to its result, with growth_ keeping the thing, the
 * materials and the choice, and preview_ driving the gauge. Opening reads the uid, begins growth_
 * with it and offers one kind of material; taps then change the choice, and ShowChoice redraws and
 * runs the preview. The level-up button sends the choice, and a successful answer starts Result,
 * which plays the gain and begins anew with the same uid. While a request or a result is under
 * way, IsBusy blocks the buttons and closing.
 */
#include "lobby/inventory/growth/LevelUpPopup.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/ui_effects.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/widgets/label_places.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/ResultScope.h"
#include "lobby/shell/goods_prompts.h"
#include "screens/MessageToastPopup.h"

REGISTER_CLASS(LevelUpPopup)

using enum GameSupport::LevelUp::Materials;

void LevelUpPopup::onCreated() {
  Super::onCreated();
  // growth_ has to be set by now; LevelUpPopupOf does so in its constructor. The preview calls
  // ShowStats back with the levels to compare.
  preview_.Begin(*growth_, {kExpLabel, kLevelLabel, kExpGaugeUnit, {this, &LevelUpPopup::ShowStats}});
  if (!MaterialList) return;
  MaterialList->EventUpdate = {this, &LevelUpPopup::UpdateCell};
  MaterialList->EventGetItemCount = {this, &LevelUpPopup::Count};
  MaterialList->InitBottomFixing();
}

void LevelUpPopup::onShown() {
  // An earlier showing may have left these on.
  for (SceneObject* part : {kLevelUpEff.get(), kLevelUpEff_High.get(), kSuccessType.get()})
    Utility::SetActive(part, false);
  InitComponent();
  Super::onShown();
}

void LevelUpPopup::InitComponent() {
  uid_ = Uid();
  isThere_ = growth_->Begin(uid_);
  // Closing is put off with callLater, so that the popup isn't closed from within its own opening.
  if (!isThere_) return callLater(&LevelUpPopup::OnClickClose, 0);
  Offer(BeginsWithItems() ? Items : Things);
}

bool LevelUpPopup::BeginsWithItems() const { return growth_->HasItems(); }

// --- What can be used up

void LevelUpPopup::Offer(LevelUp::Materials kind) {
  // sortUp_ goes along, so the player's order outlasts a change of kind. The preview then drops
  // back to where the thing really stands.
  growth_->Offer(kind, sortUp_);
  preview_.StartAt(growth_->Now());
  if (MaterialList) MaterialList->UpdateList();
}

void LevelUpPopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIItemListSlot>();
  if (!slot || index < 0 || index >= Count()) return;
  slot->ParentGO = object();
  const int64_t uid = growth_->List()[static_cast<size_t>(index)];
  if (growth_->Kind() == Things) return Fill(*slot, index, uid);
  const auto item = account().GetItemData(uid);
  // Shows what would be left: 5 owned with 2 chosen gives 3. An item that isn't found gives 0.
  slot->UpdateSlot(Its().items, index, item, item ? item->Count - growth_->CountOf(uid) : 0);
}

ItemCellMarks LevelUpPopup::MarksOf(const UIItemListSlot& cell) const {
  const int32_t count = growth_->CountOf(cell.Thing().uid());
  return growth_->Kind() == Items ? ItemCellMarks::Taken(count) : ItemCellMarks::Chosen(count > 0);
}

// --- Choosing

bool LevelUpPopup::Choose(int64_t uid, bool bmessage) {
  constexpr int32_t kEnough = 3013;
  if (IsBusy() || !isThere_) return false;
  // A chosen thing is taken back before the level is checked, so this works even with the preview
  // at the highest level. Items skip this branch: a further tap asks for one more of the same.
  if (growth_->Kind() == Things && growth_->CountOf(uid) > 0) {
    growth_->Remove(uid);
  } else {
    if (preview_.Level() >= growth_->MaxLevel()) return false;
    const LevelUp::Reply reply = growth_->Add(uid);
    if (reply == LevelUp::Reply::Enough && bmessage) MessageToastPopup::Show(kEnough);
    if (reply != LevelUp::Reply::Taken) return false;
  }
  ShowChoice();
  return true;
}

void LevelUpPopup::ShowChoice() {
  constexpr float kSeconds = 0.5f;
  Renewal();
  preview_.RunTo(growth_->Gain(), kSeconds);
}

void LevelUpPopup::OnClick_ResetBtn() {
  if (IsBusy() || !isThere_) return;
  Offer(growth_->Kind());
  Renewal();
}

void LevelUpPopup::OnClick_AutoMatBtn() {
  if (IsBusy() || !isThere_) return;
  // The old preview is dropped first, so the new choice is shown from the real standing.
  preview_.StartAt(growth_->Now());
  if (!growth_->Fill()) TellOnlyDearOnesLeft();
  ShowChoice();
}

void LevelUpPopup::OnClick_OrderBtn() {
  if (IsBusy() || !isThere_) return;
  sortUp_ = !sortUp_;
  // Sorts what is there instead of offering it again, so the preview isn't put back.
  growth_->Sort(sortUp_);
  if (MaterialList) MaterialList->UpdateList();
  Renewal();
}

void LevelUpPopup::OnClick_MaterialChangeBtn() {
  if (IsBusy() || !isThere_) return;
  Offer(growth_->Kind() == Items ? Things : Items);
  Renewal();
}

// --- What it shows

GameSupport::CampaignPrice LevelUpPopup::Price() const {
  // Both the price on show and the check before sending come from here, so they agree.
  return GameSupport::GrowthPrice(growth_->Cost(), Its().kind);
}

void LevelUpPopup::Renewal(bool bChildren) {
  constexpr int32_t kItems = 1317;
  Super::Renewal(bChildren);
  if (!isThere_) return;
  const Look look = ShowThing();
  if (kGradeSpr) kGradeSpr->setSpriteName(fillIn("itemgrade_L_{0}", look.grade));
  if (kWakeSpr) {
    kWakeSpr->setSpriteName(look.wake);
    kWakeSpr->makeNaturalSize();
  }
  FLocalizeString::SetLabel(kNameLabel, look.name);
  setActive(kEnchantLabel, look.enchant >= 1);
  FLocalizeString::SetLabel(kEnchantLabel, eTEXTID::PLUS_TEXT, look.enchant);
  PlaceBehind(kEnchantLabel, kNameLabel);

  FLocalizeString::SetLabel(kMaterialnumLabel, eTEXTID::OF_TEXT, growth_->Count(),
                            CurrentGameConfig().MatCount);
  FLocalizeString::SetLabel(kMaterialLabel, growth_->Kind() == Items ? kItems : Its().caption);
  setActive(kNoneLabel, growth_->List().empty());
  if (kOrderSpr) kOrderSpr->setSpriteName(sortUp_ ? "ico_Filter2" : "ico_Filter1");
  if (MaterialList) MaterialList->RefreshNotMove();
  const auto [price, isReduced] = Price();
  if (kGoldGoodsUnit) kGoldGoodsUnit->InitGoodsUnit(eGOODSTYPE::GOLD, price, true, isReduced);
}

void LevelUpPopup::onPhysicsStep() {
  if (isThere_) preview_.Step();
}

// --- Raising it

void LevelUpPopup::OnClick_LevelUpBtn() {
  if (IsBusy() || !isThere_) return;
  if (growth_->IsFull()) return MessageToastPopup::Show(eTEXTID::IS_AT_BEST);
  if (growth_->Count() == 0) return MessageToastPopup::Show(eTEXTID::CHOOSE_MATERIALS);
  if (!GameSupport::IsCheckGoods(eGOODSTYPE::GOLD, Price().price)) return;
  // Kept from before the answer: Result starts the gauge here and takes the gain as the
  // difference, so 300 before and 450 after runs 150.
  sent_ = growth_->Now();
  request_ = Send({this, &LevelUpPopup::OnNetLevelUp});
}

void LevelUpPopup::OnNetLevelUp(int32_t result, std::shared_ptr<PktMsgType> pktmsg) {
  if (result != 0) return;
  result_ = start(Result(StateOf(pktmsg.get())));
  if (!result_) RefreshAfter(Its().kind);  // nobody waits to see it
}

Routine LevelUpPopup::Result(eGrowState state) {
  constexpr int32_t kSounds = 28, kFills = 58;
  const ResultScope result;
  // The gauge has already shown the expected gain, so it goes back to the start before the real
  // one is played.
  preview_.StartAt(sent_);
  GameSupport::ShowAnew(state == eGrowState::SUCC_OVER_GRATE ? kLevelUpEff_High : kLevelUpEff);
  PlayUISound(kSounds + toNumber(state));
  // With kSuccessType the gain starts after 1.5 + 0.6 = 2.1 seconds, without it after 2.
  co_await seconds(kSuccessType ? 1.5f : 2.0f);
  if (kSuccessType) {
    for (size_t i = 0; i < kSuccessList.size(); ++i)
      Utility::SetActive(kSuccessList[i], i == static_cast<size_t>(toNumber(state)));
    kSuccessType->setActive(true);
    co_await seconds(0.6f);
  }
  preview_.RunTo(growth_->Now().exp - sent_.exp, 1.0f);
  PlayUISound(kFills);
  co_await seconds(1.0f);

  Utility::SetActive(kSuccessType, false);
  if (growth_->Now().level != sent_.level) OnRaised();
  isThere_ = growth_->Begin(uid_);
  // Calls Super because this class's own OnClickClose refuses while result_ is still running.
  if (!isThere_) co_return Super::OnClickClose();
  Offer(growth_->Kind());
  RefreshAfter(Its().kind);
  Renewal();
  if (growth_->IsFull()) Super::OnClickClose();
  OnEnd();
}

void LevelUpPopup::OnClickClose() {
  if (!IsBusy()) Super::OnClickClose();
}
