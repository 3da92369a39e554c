/*
 * Runs the screen that raises a weapon, card or gem for gold and materials. InitComponent sets
 * isThere_, Renewal shows the thing and its cost and notes hasMaterials_, and OnClick_LevelUpBtn
 * checks these before it sends. A good answer starts Result, which closes the popup after a second
 * and refreshes what lies behind.
 */
#include "lobby/inventory/growth/GradeUpPopup.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/ui_effects.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/materials.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/ResultScope.h"
#include "lobby/shell/goods_prompts.h"
#include "rules/thing_growth.h"
#include "screens/MessageToastPopup.h"

REGISTER_CLASS(GradeUpPopup)

template <class Data>
bool GradeUpPopupOf<Data>::Find() {
  // GrowthOf supplies the account's method for finding this type, so one body serves all three.
  thing_ = (account().*GameSupport::GrowthOf<Data>().find)(UidOnBoard<Data>());
  return thing_ && thing_->TableData;
}
// The template's body stands here, so the types used elsewhere must be instantiated here to link.
template class GradeUpPopupOf<WeaponData>;
template class GradeUpPopupOf<CardData>;
template class GradeUpPopupOf<GemData>;

void GradeUpPopup::onCreated() {
  Super::onCreated();
  if (mark_) firstMark_ = mark_->position();
}

void GradeUpPopup::onShown() {
  Utility::SetActive(kLight, false);
  InitComponent();
  Super::onShown();
}

void GradeUpPopup::InitComponent() {
  isThere_ = Find();
  if (!isThere_) callLater(&GradeUpPopup::OnClickClose, 0);
}

void GradeUpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!isThere_) return;
  const Look look = Show();
  FLocalizeString::SetLabel(kNameLabel, look.name);
  if (kGradeSpr) kGradeSpr->setSpriteName(look.grade);
  // Counted from the first place, not the present one, or each Renewal would push the mark further
  // down. Wake 2 with markApart 30 puts it 60 below.
  if (mark_) mark_->setPosition(firstMark_ - Vec3{0, Its().markApart * static_cast<float>(look.wake), 0});
  const auto* cost = Cost();
  hasMaterials_ = !cost || ShowMaterials(kMatItemList, *cost);
  if (!cost)
    for (UIItemListSlot* cell : kMatItemList) setActive(cell, false);
  if (cost && kGoldGoodsUnit) kGoldGoodsUnit->InitGoodsUnit(eGOODSTYPE::GOLD, cost->Gold, true, false);
}

void GradeUpPopup::OnClick_LevelUpBtn() {
  if (IsBusy() || !isThere_) return;
  if (const std::string refusal = Refusal(); !refusal.empty()) return MessageToastPopup::Show(refusal);
  const auto* cost = Cost();
  if (!cost) return MessageToastPopup::Show(eTEXTID::NO_FURTHER_GROWTH);
  if (!GameSupport::IsCheckGoods(eGOODSTYPE::GOLD, cost->Gold)) return;
  if (!hasMaterials_) return OfferMaterials(*cost);
  request_ = Send({this, &GradeUpPopup::OnNetWake});
}

void GradeUpPopup::OfferMaterials(const GameTable::ItemReqList::Param& cost) const {
  GameSupport::ShowBuyMatItemPopup(cost);
}

void GradeUpPopup::OnNetWake(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  result_ = start(Result());
  if (!result_) RefreshAfter(Its().kind);  // nobody waits to see it
}

Routine GradeUpPopup::Result() {
  constexpr int32_t kSound = 30;
  const ResultScope result;
  const bool isPresented = Present();
  if (!isPresented) {
    GameSupport::ShowAnew(kLight);
    PlayUISound(kSound);
  }
  co_await seconds(1);
  // The base is called directly, as the override below refuses while IsBusy.
  Super::OnClickClose();
  RefreshAfter(Its().kind);
  if (!isPresented) LobbyUIManager::Instance()->ShowUI(Its().result);
}

void GradeUpPopup::OnClickClose() {
  if (!IsBusy()) Super::OnClickClose();
}
