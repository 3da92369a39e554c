/*
 * Presents a new rank with its reward and a look at the next one, then lets touches skip and close
 * it. The rank is read from the board through newRank, so it has to be there before the popup
 * opens. InitComponent hides the reward widgets and sets step_ to None, Renewal fills them and
 * starts the animation, and onFrame moves on from there. Once hidden, the popup tells an active
 * battle result to continue.
 */
#include "lobby/missions/profile/UIUserRankUpPopup.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "lobby/missions/profile/rank_notices.h"
#include "lobby/result/UIBattleResultPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/account_growth.h"
#include "rules/goods_icons.h"
#include "screens/UIValue.h"

REGISTER_CLASS(UIUserRankUpPopup)
SCREEN_LAYOUT(UIUserRankUpPopup, {.depth = 450, .scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

static int32_t newRank() { return UIValue::Instance()->GetValue<EParamType::UserLevel>().value_or(0); }

// --- Its rewards

static const GameTable::Random::Param* rewardOf(int32_t rank) {
  // Found in two steps: the rank's row names a group, and the group leads to the reward. If either
  // is missing the result is null, which showReward accepts.
  const auto* row = Rows().FindRankUPReward(rank);
  return row ? Rows().FindRandom(row->RewardGroupID) : nullptr;
}

static std::string showItem(UIItemListSlot* slot, const GameTable::Random::Param& reward) {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const auto* item = Rows().FindItem(reward.ProductIndex);
  // Leaves before the slot is switched on, so an unknown item stays hidden, and the empty text
  // tells showReward that nothing was shown.
  if (!item) return {};
  const std::string count = texts.GetText(eTEXTID::GOODSTEXT, reward.ProductValue);
  setActive(slot, true);
  if (slot) slot->UpdateSlot(UIItemListSlot::ePosType::RewardTable, -1, item);
  if (slot) slot->SetCountLabel(count);
  return texts.GetText(eTEXTID::SPACE_TYPE_TEXT, texts.GetText(item->Name),
                       texts.GetText(eTEXTID::STACK_COUNT_TXT, count));
}

static std::string showGoods(UIGoodsUnit* unit, const GameTable::Random::Param& reward) {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const auto goods = static_cast<eGOODSTYPE>(reward.ProductIndex);
  setActive(unit, true);
  if (unit) unit->InitGoodsUnit(goods, reward.ProductValue, false, false);
  if (unit && unit->kIconSpr) unit->kIconSpr->setSpriteName(GameSupport::GetGoodsIconName(goods, false));
  // The unit's own label is hidden because the returned text already holds the amount and goes
  // into a label outside the unit.
  if (unit) setActive(unit->kTextLabel, false);
  // The names of goods follow one another in the order of their type: a ProductIndex of 2 takes
  // the text two after GOODSTYPE_TEXT_START.
  const std::string name = texts.GetText(toNumber(eTEXTID::GOODSTYPE_TEXT_START) + reward.ProductIndex);
  const std::string amount = texts.GetText(eTEXTID::GOODSTEXT_W, reward.ProductValue);
  // Cash is written with its name first and the amount as a stack count, other goods with the
  // amount first.
  if (goods != eGOODSTYPE::CASH) return texts.GetText(eTEXTID::SPACE_TYPE_TEXT, amount, name);
  return texts.GetText(eTEXTID::SPACE_TYPE_TEXT, name, texts.GetText(eTEXTID::STACK_COUNT_TXT, amount));
}

// False when there is nothing to show.
static bool showReward(const GameTable::Random::Param* reward, UIItemListSlot* slot, UIGoodsUnit* unit,
                       Label* label) {
  // A missing reward becomes -1, which is meant to match neither kind, so the branches below don't
  // dereference null. It ends as an empty text, like a reward of another kind.
  const auto kind = static_cast<eREWARDTYPE>(reward ? reward->ProductType : -1);
  const std::string name = kind == eREWARDTYPE::ITEM    ? showItem(slot, *reward)
                           : kind == eREWARDTYPE::GOODS ? showGoods(unit, *reward)
                                                        : std::string();
  FLocalizeString::SetLabel(label, name);
  return !name.empty();
}

// --- Its presentation. One touch skips it, a second one closes the popup.

void UIUserRankUpPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIUserRankUpPopup::InitComponent() {
  // While this is None, onFrame ignores touches, so nothing can be skipped before Renewal has
  // started the animation.
  step_ = Step::None;
  // showItem and showGoods only switch on what they fill. Without this, a rank that brings goods
  // could still show the item of an earlier one.
  for (UIItemListSlot* slot : {kItemListSlot_Now.get(), kItemListSlot_Next.get()}) setActive(slot, false);
  for (UIGoodsUnit* unit : {kGoodsUnit_Now.get(), kGoodsUnit_Next.get()}) setActive(unit, false);
}

void UIUserRankUpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const int32_t rank = newRank();
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const auto* row = Rows().FindRankUPReward(rank);
  FLocalizeString::SetLabel(
      kDesceLabel,
      row ? texts.GetText(row->MessageString, texts.GetText(eTEXTID::GREEN_TEXT_COLOR, rank),
                          texts.GetText(eTEXTID::GREEN_TEXT_COLOR, GameSupport::GetMaxAPByRank(rank, true)))
          : std::string());
  showReward(rewardOf(rank), kItemListSlot_Now, kGoodsUnit_Now, kitemnameLabel_Now);
  // Rank 20 looks ahead to the reward of 21. If that has none, as after the last rank, the whole
  // part for the next one is hidden.
  Utility::SetActive(
      kNextObj, showReward(rewardOf(rank + 1), kItemListSlot_Next, kGoodsUnit_Next, kitemnameLabel_Next));
  // Rewound first so that a repaint plays it from the start again. step_ goes back to Presenting
  // with it, so a touch after that skips once more instead of closing.
  RewindAnimation(0);
  PlayAnimtion(0);
  step_ = Step::Presenting;
}

void UIUserRankUpPopup::onFrame() {
  Super::onFrame();
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  if (step_ == Step::None || !input || !input->GetButtonDown(BaseCustomInput::eKeyKind::Select)) return;
  // Tested before step_ is changed below, so a single touch can't skip and close at once.
  if (step_ == Step::Skipped) return OnClickClose();
  step_ = Step::Skipped;
  SetEndFrameAnimation(0);
  setActive(knextBtn, true);
}

void UIUserRankUpPopup::OnUIOpen() {
  Super::OnUIOpen();
  NoticeNewRank(newRank());
}

// --- Its end

void UIUserRankUpPopup::OnClickClose() { SetUIActive(false, false); }

void UIUserRankUpPopup::onHidden() {
  // When the game quits, other objects may already be gone, so nothing more is looked up.
  if (AppMgr::IsQuit()) return;
  Super::onHidden();
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  auto* result = lobby ? lobby->GetActiveUI<UIBattleResultPopup>("BattleResultPopup") : nullptr;
  // Set when the popup is hidden rather than in OnClickClose, so the result goes on however the
  // popup was closed.
  if (result) result->bContinue = true;
}
