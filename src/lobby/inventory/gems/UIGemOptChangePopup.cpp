/*
 * Rolls one option of a gem anew and lets the player keep the old or the new one. OnClick_OptBtn
 * sets seleteopt_, OnClick_LevelUpBtn sends the roll, and its answer runs Draw, which reveals the
 * result in steps. The gem itself carries the state: TempOptIndex is -1 when nothing waits, else
 * it is the option whose new value stands in TempOptID and TempOptValue. While one waits, no
 * option can be chosen or rolled until Keep has sent the choice.
 */
#include "lobby/inventory/gems/UIGemOptChangePopup.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/ui_effects.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/materials.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/ResultScope.h"
#include "lobby/shell/goods_prompts.h"
#include "requests/gems.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGemOptChangePopup)
SCREEN_LAYOUT(UIGemOptChangePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

static const GameTable::ItemReqList::Param* costOf(const GemData& gem) {
  // Null means that the gem can't be rolled: Renewal hides the material cells and the roll button
  // answers with a message.
  return gem.TableData ? Rows().FindItemReqList(gem.TableData->OptResetReqGroup) : nullptr;
}

void UIGemOptChangePopup::onShown() {
  // A draw that did not reach its end would leave this set, and the buttons for options, rolling
  // and keeping would stay dead.
  isDrawing_ = false;
  Utility::SetActive(kChangeEff, false);
  InitComponent();
  Super::onShown();
}

void UIGemOptChangePopup::InitComponent() {
  const auto uid = UIValue::Instance()->GetValue<EParamType::GemUID>();
  gemdata_ = uid ? account().GetGemData(*uid) : nullptr;
  // A roll that still waits brings its option back as the chosen one.
  seleteopt_ = gemdata_ ? gemdata_->TempOptIndex : -1;
  if (!gemdata_) callLater(&UIGemOptChangePopup::OnClickClose, 0);
}

// --- Showing

void UIGemOptChangePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!gemdata_ || !gemdata_->TableData) return;
  if (kGradeSpr) kGradeSpr->setSpriteName(fillIn("itemgrade_L_{0}", gemdata_->TableData->Grade));
  FLocalizeString::SetLabel(kNameLabel, gemdata_->TableData->Name);
  const auto* cost = costOf(*gemdata_);
  // ShowMaterials fills the cells and also tells whether there is enough; OnClick_LevelUpBtn
  // relies on this answer from the last Renewal.
  hasMaterials_ = !cost || ShowMaterials(kMatItemList, *cost);
  if (!cost)
    for (UIItemListSlot* cell : kMatItemList) setActive(cell, false);
  if (cost && kGoldGoodsUnit) kGoldGoodsUnit->InitGoodsUnit(eGOODSTYPE::GOLD, cost->Gold, true, false);
  for (size_t i = 0; i < kGemOptList.size(); ++i) {
    if (!kGemOptList[i]) continue;
    // With Wake 2, places 0 and 1 show their options and the later ones are locked.
    if (static_cast<int32_t>(i) < gemdata_->Wake)
      kGemOptList[i]->Opt(*gemdata_, static_cast<int32_t>(i));
    else
      kGemOptList[i]->Lock(static_cast<int32_t>(i));
  }
  ShowChoice();
}

void UIGemOptChangePopup::ShowChoice() {
  const bool isChosen = seleteopt_ >= 0;
  const bool isWaiting = isChosen && IsWaiting();
  setActive(kGemOptUnit_Now, isChosen);
  setActive(kHintLabel, !isChosen);
  setActive(kOptEFFSpr, isChosen);
  setActive(kGemOptUnit_Next, isWaiting);
  setActive(kArrowSpr, isWaiting);
  setActive(kNowSeletBtn, isWaiting);
  setActive(kNextSeletBtn, isWaiting);
  if (kLevelUpBtn) kLevelUpBtn->setEnabled(!isWaiting);
  if (!isChosen) return;
  const auto place = static_cast<size_t>(seleteopt_);
  if (kOptEFFSpr && place < kGemOptList.size() && kGemOptList[place])
    kOptEFFSpr->object()->setPosition(kGemOptList[place]->object()->position());
  if (kGemOptUnit_Now) kGemOptUnit_Now->Opt(*gemdata_, seleteopt_);
  if (kGemOptUnit_Next && isWaiting)
    kGemOptUnit_Next->Opt(*gemdata_, gemdata_->TempOptID, gemdata_->TempOptValue);
}

// --- Rolling

bool UIGemOptChangePopup::Refuses(int32_t option) const {
  constexpr int32_t kChooseFirst = 3138, kNoneChosen = 3139, kNotOpen = 3140;
  // A waiting roll is asked about first, as it blocks every option whatever its index. With Wake 2
  // and nothing waiting, option 1 passes and option 2 gives kNotOpen.
  const int32_t why = IsWaiting()                ? kChooseFirst
                      : option < 0               ? kNoneChosen
                      : option >= gemdata_->Wake ? kNotOpen
                                                 : 0;
  if (why != 0) MessageToastPopup::Show(why);
  return why != 0;
}

void UIGemOptChangePopup::OnClick_OptBtn(int32_t index) {
  if (!gemdata_ || isDrawing_ || Refuses(index)) return;
  seleteopt_ = index;
  Renewal(true);
}

void UIGemOptChangePopup::OnClick_LevelUpBtn() {
  // IsPending keeps a second tap from sending another roll before the first is answered.
  if (!gemdata_ || isDrawing_ || request_.IsPending() || Refuses(seleteopt_)) return;
  const auto* cost = costOf(*gemdata_);
  if (!cost) return MessageToastPopup::Show(eTEXTID::NO_FURTHER_GROWTH);
  if (!GameSupport::IsCheckGoods(eGOODSTYPE::GOLD, cost->Gold)) return;
  if (!hasMaterials_) return MessageToastPopup::Show(eTEXTID::LACKS_MATERIALS);
  request_ =
      Send_ReqResetOptGem(gemdata_->GemUID, seleteopt_, {this, &UIGemOptChangePopup::OnNetGemChangeOpt});
}

void UIGemOptChangePopup::OnNetGemChangeOpt(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  RefreshAfter(eContentsPosKind::GEM);  // this screen may be closed already
  restart("draw", Draw());
}

Routine UIGemOptChangePopup::Draw() {
  constexpr int32_t kSound = 25;
  const ResultScope result;
  isDrawing_ = true;
  setActive(kGemOptUnit_Next, true);
  setActive(kArrowSpr, true);
  if (kGemOptUnit_Next) kGemOptUnit_Next->Announce(*gemdata_, gemdata_->TempOptID);
  SoundManager::Instance()->PlayUISnd(kSound);
  GameSupport::ShowAnew(kChangeEff);
  co_await seconds(1);
  // For the first second only the option's id was announced; its value follows here.
  if (kGemOptUnit_Next) kGemOptUnit_Next->Opt(*gemdata_, gemdata_->TempOptID, gemdata_->TempOptValue, true);
  co_await seconds(1);
  // From here Keep answers again. InitComponent then reads the gem afresh, and Renewal brings the
  // two buttons for the choice.
  isDrawing_ = false;
  InitComponent();
  Renewal(true);
}

void UIGemOptChangePopup::Keep(bool isNew) {
  if (IsWaiting() && !isDrawing_)
    Send_ReqResetOptSelectGem(gemdata_->GemUID, isNew, {this, &UIGemOptChangePopup::OnNetGemSeleteGem});
}

void UIGemOptChangePopup::OnNetGemSeleteGem(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // InitComponent takes seleteopt_ from TempOptIndex, which is -1 once nothing waits. Putting the
  // old index back keeps the option chosen, so it can be rolled again at once.
  const int32_t chosen = seleteopt_;
  InitComponent();
  seleteopt_ = chosen;
  Renewal(true);
  RefreshAfter(eContentsPosKind::GEM);
}
