/*
 * Lets the player choose a recipe and a count, and starts the job for them. Opening reads the
 * facility and picks the tab, OnMainTabSelect lists the recipes of that level, and SetSeleteID
 * takes one of them with its cost and highest count. Each change of recipe or count ends in
 * SetCount, which calls Renewal to work out materials, price and times. OnClick_SeleteBtn relies
 * on what Renewal found last.
 */
#include "lobby/facility/workshop/UIFacilityItemCombinePopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "lobby/facility/FacilityJob.h"
#include "lobby/inventory/materials.h"
#include "lobby/shell/goods_prompts.h"
#include "rules/facility_choices.h"
#include "rules/facility_times.h"
#include "rules/time_texts.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityItemCombineListSlot)
REGISTER_CLASS(UIFacilityItemCombinePopup)
SCREEN_LAYOUT(UIFacilityItemCombinePopup, {.scenes = {"Lobby"},
                                           .values = {{"Type", "Popup"}},
                                           .rows = {{"_ItemListInstance", "UIFacilityItemCombineListSlot"}},
                                           .counts = {{"kMatItemList", 4}},
                                           .tabs = {{"kMainTab", {.buttons = {"1", "2", "3", "4", "5"}}}}})

// --- A recipe

void UIFacilityItemCombineListSlot::UpdateSlot(const Recipe& recipe, bool isChosen) {
  constexpr int32_t kOwned = 279;
  // Only the address is kept for the click, so the recipe has to outlive its use in this slot;
  // UpdateRow passes rows of the game table.
  data_ = &recipe;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  setActive(kSelSpr, isChosen);
  FLocalizeString::SetLabel(kNameLabel, recipe.Name);
  FLocalizeString::SetLabel(kDescLabel, recipe.Desc);
  FLocalizeString::SetLabel(kItemCountLabel, kOwned, account().GetItemIDCount(recipe.ItemID));
  if (!kItemListSlot) return;
  kItemListSlot->UpdateSlot(UIItemListSlot::ePosType::Mat, -1, Rows().FindItem(recipe.ItemID));
  kItemListSlot->SetCountLabel(texts.GetText(eTEXTID::GOODSTEXT, recipe.ItemCnt));
}

void UIFacilityItemCombineListSlot::OnClick_Slot() {
  // The row reaches its popup through ParentGO, which UpdateRow sets. Without it a click does
  // nothing.
  auto* popup = ParentGO ? ParentGO->get<UIFacilityItemCombinePopup>() : nullptr;
  if (popup && data_) popup->SetSeleteID(data_->ID);
}

// --- The list

void UIFacilityItemCombinePopup::onCreated() {
  Super::onCreated();
  if (kMainTab) kMainTab->EventCallBack = {this, &UIFacilityItemCombinePopup::OnMainTabSelect};
  if (!ItemListInstance) return;
  ItemListInstance->EventUpdate = {this, &UIFacilityItemCombinePopup::UpdateRow};
  ItemListInstance->EventGetItemCount = {this, &UIFacilityItemCombinePopup::Count};
}

void UIFacilityItemCombinePopup::onShown() {
  // The facility is read again at each opening, before the base class does its part, so that
  // nothing is drawn for the one shown last.
  InitComponent();
  Super::onShown();
}

void UIFacilityItemCombinePopup::InitComponent() {
  constexpr float kClosed = 0.25f;
  facility_ = account().GetFacilityData(UIValue::Instance()->GetValue<EParamType::FacilityID>().value_or(0));
  if (!facility_ || !facility_->TableData || !kMainTab) return;
  // The labels follow the level of the parent room: at level 3 tabs 0 to 2 are bright and the
  // later ones faded. Without a room the level is 0 and all are faded. This changes only the look;
  // OnClick_SeleteBtn tests the level.
  const auto room = account().GetFacilityData(facility_->TableData->ParentsID);
  const int32_t level = room ? room->Level : 0;
  for (int32_t tab = 0; tab < std::ssize(kMainTab->kBtnList); ++tab) {
    kMainTab->SetTabLabel(tab, FLocalizeString::Instance()->GetText(eTEXTID::LEVEL_TEXT, tab + 1));
    kMainTab->SetTabLabelAlpha(tab, tab < level ? 1 : kClosed);
  }
  // Tabs count from 0 and levels from 1, so a recipe that needs level 3 opens tab 2. With no known
  // recipe set, the first tab opens.
  const Recipe* made = Rows().FindFacilityItemCombine(static_cast<int32_t>(facility_->Selete));
  kMainTab->SetTab(made ? made->ReqFacilityLv - 1 : 0, SelectEvent::Code);
}

bool UIFacilityItemCombinePopup::OnMainTabSelect(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Enable || !facility_) return true;  // it is listed already
  recipes_.clear();
  for (const Recipe& recipe : Rows().FacilityItemCombines.rows())
    if (recipe.ReqFacilityLv == nSelect + 1) recipes_.push_back(&recipe);
  if (ItemListInstance) ItemListInstance->UpdateList();
  // The recipe set in the facility is preferred if it is in this tab, otherwise the first one. An
  // empty tab passes -1, the id that SeleteID() also gives for no recipe.
  const auto made = std::ranges::find(recipes_, static_cast<int32_t>(facility_->Selete), &Recipe::ID);
  SetSeleteID(made != recipes_.end() ? (*made)->ID : recipes_.empty() ? -1 : recipes_.front()->ID);
  return true;
}

void UIFacilityItemCombinePopup::UpdateRow(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIFacilityItemCombineListSlot>();
  if (!slot || index < 0 || index >= Count()) return;
  slot->ParentGO = object();
  const Recipe* recipe = recipes_[static_cast<size_t>(index)];
  slot->UpdateSlot(*recipe, recipe == recipe_);
}

// --- The chosen recipe

void UIFacilityItemCombinePopup::SetSeleteID(int32_t id) {
  recipe_ = Rows().FindFacilityItemCombine(id);
  cost_ = recipe_ ? Rows().FindItemReqList(recipe_->ItemReqGroup) : nullptr;
  // Without a cost row the highest count stays 1, which keeps the range in SetCount valid.
  maxCount_ = cost_ ? GameSupport::GetCombineMaxCount(*cost_) : 1;
  // UpdateRow compares each row with recipe_, so the rows are refreshed only after it has changed.
  if (ItemListInstance) ItemListInstance->RefreshNotMove();
  SetCount(1);
}

void UIFacilityItemCombinePopup::SetCount(int32_t count) {
  // Plus and minus rely on this limit: at 5 of 5 plus stays at 5, and at 1 minus stays at 1.
  // std::clamp needs maxCount_ to be at least 1.
  count_ = std::clamp(count, 1, maxCount_);
  Renewal();
}

void UIFacilityItemCombinePopup::Renewal(bool bChildren) {
  constexpr int32_t kMinute = 60;
  Super::Renewal(bChildren);
  setActive(kSeleteBtn, recipe_ != nullptr);
  if (!recipe_ || !cost_ || !facility_) return;
  // The answer holds for this count only, and OnClick_SeleteBtn reads it later, so a new count
  // must always pass through here.
  hasMaterials_ = ShowMaterials(kMatItemList, *cost_, count_);
  // The price is widened to 64 bits before it is multiplied, so that a large count can't overflow
  // it.
  if (kGoodsUnit) kGoodsUnit->InitGoodsUnit(eGOODSTYPE::GOLD, int64_t{cost_->Gold} * count_, true, false);
  FLocalizeString::SetLabel(kItemCombineCountLabel, fillIn("{0}/{1}", count_, maxCount_));
  // Recipe times are in minutes: 30 becomes 1800 seconds, and a count of 3 hands 5400 seconds to
  // the facility's time rule. The first label shows one piece without that rule, the second the
  // whole job with it.
  const int32_t seconds = recipe_->Time * kMinute;
  const float all = GameSupport::GetFacilityItemCombineTime(seconds * count_, *facility_);
  const bool isHelped = FacilityJob(facility_).Helper() != nullptr;
  FLocalizeString::SetLabel(kTimeLabel, eTEXTID::WHITE_TEXT_COLOR,
                            GameSupport::GetFacilityTimeString(static_cast<float>(seconds)));
  FLocalizeString::SetLabel(kReleaseTimeLabel,
                            isHelped ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::WHITE_TEXT_COLOR,
                            GameSupport::GetFacilityTimeString(std::trunc(all)));
}

void UIFacilityItemCombinePopup::OnClick_SeleteBtn() {
  constexpr int32_t kNeedsLevel = 3047;
  if (!recipe_ || !cost_ || !facility_) return;
  // Level, gold and materials are tested in this order, and the first that fails ends the click.
  // Missing materials lead to an offer to buy them for the whole count.
  if (facility_->Level < recipe_->ReqFacilityLv) return MessageToastPopup::Show(kNeedsLevel);
  if (!GameSupport::IsCheckGoods(eGOODSTYPE::GOLD, int64_t{cost_->Gold} * count_)) return;
  if (!hasMaterials_) return GameSupport::ShowBuyMatItemPopup(*cost_, count_);
  // Closing is handed to the job as a callback instead of being done here.
  FacilityJob(facility_).StartItemJob(recipe_->ID, count_, {this, &UIFacilityItemCombinePopup::OnClickClose});
}
