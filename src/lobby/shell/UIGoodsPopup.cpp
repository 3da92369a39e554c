/*
 * Keeps a wanted kind of goods and a panel depth, and applies both in OnAnimationEvent. A bar that
 * is already up plays a clip for this, while a bar that has to be shown gets there through
 * onShown. The units of the kind are switched on first, and Renewal then fills in the amounts.
 */
#include "lobby/shell/UIGoodsPopup.h"

#include "core/FLocalizeString.h"
#include "rules/tutorial.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGoodsPopup)
SCREEN_LAYOUT(UIGoodsPopup, {.scenes = {"Lobby"}})

static constexpr int32_t kChangeClip = 2;

void UIGoodsPopup::ShowGoodsStatePlay(ePOPUPGOODSTYPE e, int32_t paneldepth) {
  goodstype_ = e;
  setdepth_ = paneldepth;
  // While bClose() holds, the bar is shown anew as if it were inactive, because the change clip
  // alone wouldn't bring it back.
  if (object()->activeSelf() && !bClose())
    PlayAnimtion(kChangeClip);
  else
    SetUIActive(true, true);
}

void UIGoodsPopup::HideGoodsStatePlay() {
  goodstype_ = ePOPUPGOODSTYPE::BASE;
  if (object()->activeSelf() && !bClose()) SetUIActive(false, true);
}

void UIGoodsPopup::Follow(int32_t paneldepth) {
  // The depth is stored as well as applied, since OnAnimationEvent sets the panel to setdepth_ and
  // would otherwise put it back to the old depth.
  setdepth_ = paneldepth;
  SetPanelDepth(paneldepth);
}

// Besides gold, cash and AP.
std::vector<GoodsBar::Unit> UIGoodsPopup::AddedUnits() const {
  using enum ePOPUPGOODSTYPE;
  // ARENAPOINT ends in the default, as its unit belongs to this class and not to GoodsBar;
  // OnAnimationEvent shows it separately.
  switch (goodstype_) {
    case SKILLPOINT:
    case SKILLPOINT_NONE_BTN: return {&GoodsBar::kSkillPointGoodsUnit};
    case ROOMPOINT:
    case ROOMPOINT_NONE_BTN: return {&GoodsBar::kRoomPointGoodsUnit};
    case MPOINT:
    case MPOINT_NONE_BTN: return {&GoodsBar::kPointGoodsUnit};
    case BASEBP:
    case BASEBP_NONE_BTN: return {&GoodsBar::kTicketBPGoodsUnit};
    case FRIENDPOINT:
    case FRIENDPOINT_NONE_BTN: return {&GoodsBar::kFriendPointGoodsUnit};
    case DESIREPOINT:
    case DESIREPOINT_NONE_BTN: return {&GoodsBar::kPointGoodsUnit, &GoodsBar::kDesireGoodsUnit};
    case AWAKEN_SKILL_POINT: return {&GoodsBar::WPGoodsUnit};
    case EVENTSTORE_POINT: return {&GoodsBar::kEventStorePointGoodsUnit};
    default: return {};
  }
}

void UIGoodsPopup::OnAnimationEvent() {
  using enum ePOPUPGOODSTYPE;
  SetPanelDepth(setdepth_);
  // Everything added is hidden first, so units of the kind shown before don't stay beside the new
  // ones.
  HideAllButBase();
  ShowSlot(kArenaGoldGoodsUnit, goodstype_ == ARENAPOINT || goodstype_ == ARENAPOINT_NONE_BTN);
  for (const Unit unit : AddedUnits()) ShowSlot(this->*unit, true);
  if (goodstype_ == DESIREPOINT || goodstype_ == DESIREPOINT_NONE_BTN) ShowSlot(kTicketAPGoodsUnit, false);
  for (SceneObject* plus : {kTicketAPPlusBtnObj.get(), kTicketBPPlusBtnObj.get()})
    if (plus) plus->setActive(goodstype_ != NONE_BTN);
  Renewal(true);
  OnPostAnimationEvent();
}

void UIGoodsPopup::onShown() {
  OnAnimationEvent();
  Super::onShown();
}

void UIGoodsPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // The lines below read account(), so without an account these amounts are left as they are.
  if (!HasAccount()) return;
  ShowSkillPoints();
  constexpr eGOODSTYPE kCoin = eGOODSTYPE::BATTLECOIN;
  if (kArenaGoldGoodsUnit)
    kArenaGoldGoodsUnit->InitGoodsUnit(kCoin, account().UserData->GetGoods(kCoin), false, false);
}

void UIGoodsPopup::ShowSkillPoints() {
  if (!kSkillPointGoodsUnit) return;
  // With no character selected, -1 is looked up. If no character is found, the text is emptied, so
  // the points of an earlier one don't remain.
  const int64_t uid = UIValue::Instance()->GetValue<EParamType::CharSelUID>().value_or(-1);
  const auto character = account().GetCharData(uid);
  kSkillPointGoodsUnit->SetText(
      character ? FLocalizeString::Instance()->GetText(eTEXTID::GOODSTEXT_W, character->PassviePoint) : "");
}

void UIGoodsPopup::ShowBPTicket(bool show) {
  if (kTicketBP) kTicketBP->setActive(show);
}

void UIGoodsPopup::OnClick_TicketAPPlusBtn() {
  if (!GameSupport::IsTutorial()) Super::OnClick_TicketAPPlusBtn();
}
void UIGoodsPopup::OnClick_TicketBPPlusBtn() {
  if (!GameSupport::IsTutorial()) Super::OnClick_TicketBPPlusBtn();
}
