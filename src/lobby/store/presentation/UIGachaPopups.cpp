/*
 * Presents the prizes in the account's RewardList, one by one and then together. The confirm and
 * greetings popups take the index of their prize from the board when they initialise, and taking
 * it clears it, so it has to be set anew before each prize. Their buttons only tell
 * DirectorUIManager to go on; the director holds the order of scenes. The result popup reads the
 * whole list and keeps its own copy of the marks for new prizes until it is closed or the wish is
 * repeated.
 */
#include "lobby/store/presentation/UIGachaPopups.h"

#include "assets/effects/ui_effects.h"
#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "engine/ui/grid.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/gacha/UIGachaPanel.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "rules/tutorial.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGachaConfirmPopup)
REGISTER_CLASS(UIGachaGreetingsPopup)
REGISTER_CLASS(UIGachaResultPopup)
SCREEN_LAYOUT(UIGachaConfirmPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}, .clips = {{}, {}}})
SCREEN_LAYOUT(UIGachaGreetingsPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIGachaResultPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

// The one that the board means, which it then forgets.
static Shared<RewardData> takeShownPrize() {
  // No index becomes -1, which fails the range check below just as an index past the end does;
  // callers then get null and must cope with it.
  const int32_t index = UIValue::Instance()->GetValue<EParamType::GachaRewardIndex>(true).value_or(-1);
  const auto& prizes = account().RewardList;
  return index >= 0 && index < std::ssize(prizes) ? prizes[static_cast<size_t>(index)] : nullptr;
}

static void showCursor() {
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(true);
}

// --- One prize

void UIGachaConfirmPopup::onShown() {
  InitComponent();
  Super::onShown();
}

// It stays for all prizes, so that no tap on its buttons is lost between two of them.
void UIGachaConfirmPopup::SetUIActive(bool bActive, bool bAnimation) {
  // For a popup that is already active the next prize is read and drawn here. One that was
  // inactive gets its prize through onShown instead.
  if (bActive && object()->activeSelf()) {
    InitComponent();
    Renewal();
  }
  Super::SetUIActive(bActive, bAnimation);
  // isRare_ has to belong to the new prize by now, since it picks the clip: 0 for common prizes, 1
  // for rare ones.
  if (bActive) PlayAnimtion(isRare_ ? 1 : 0);
}

void UIGachaConfirmPopup::InitComponent() {
  const auto prize = takeShownPrize();
  // Cleared first, because Name leaves it alone when the prize's type is not handled or its row is
  // not found.
  isRare_ = false;
  setActive(kGradeSpr, prize != nullptr);
  setActive(kNameBGLabel, prize != nullptr);
  setActive(kNameLabel, prize != nullptr);
  Utility::SetActive(kNew, prize && prize->bNew);
  if (prize) Name(*prize);
  showCursor();
}

void UIGachaConfirmPopup::Name(const RewardData& prize) {
  // Does for one table row what all four types share. The grade mark is switched before the row is
  // checked, so gems and items lose it even without a row. The bound itself counts as rare: a card
  // of exactly GRADE_UR does. A grade of 3 shows the sprite itemgrade_L_3.
  const auto take = [&](const auto* row, eGRADE rareFrom, bool hasGrade) {
    setActive(kGradeSpr, hasGrade);
    if (!row) return;
    itemName_ = row->Name;
    isRare_ = row->Grade >= toNumber(rareFrom);
    if (hasGrade && kGradeSpr) kGradeSpr->setSpriteName(fillIn("itemgrade_L_{0}", row->Grade));
  };
  using enum eGRADE;
  switch (static_cast<eREWARDTYPE>(prize.Type)) {
    case eREWARDTYPE::CARD: return take(Rows().FindCard(prize.Index), GRADE_UR, true);
    case eREWARDTYPE::WEAPON: return take(Rows().FindWeapon(prize.Index), GRADE_UR, true);
    case eREWARDTYPE::GEM: return take(Rows().FindGem(prize.Index), GRADE_SR, false);
    case eREWARDTYPE::ITEM: return take(Rows().FindItem(prize.Index), GRADE_SR, false);
    default: return;
  }
}

void UIGachaConfirmPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  FLocalizeString::SetLabel(kNameBGLabel, itemName_);
  FLocalizeString::SetLabel(kNameLabel, itemName_);
}

void UIGachaConfirmPopup::OnClick_SkipBtn() { DirectorUIManager::Instance()->SkipGacha(); }
void UIGachaConfirmPopup::OnClick_NextBtn() { DirectorUIManager::Instance()->NextPrize(); }

// --- A new card

void UIGachaGreetingsPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIGachaGreetingsPopup::InitComponent() {
  const auto prize = takeShownPrize();
  const auto card = prize ? account().GetCardData(prize->UID) : nullptr;
  // A prize whose UID belongs to no card ends here, before any picture or label is changed.
  if (!card || !card->TableData) return;
  Texture* picture = GameSupport::GetCardPicture(*card->TableData, false);
  for (Picture* shown : {kCardTex.get(), kfx_CardTex.get()})
    if (shown) shown->setTexture(picture);
  FLocalizeString::SetLabel(kNameLabel, card->TableData->Name);
  FLocalizeString::SetLabel(kTextLabel, "");
  if (kLabelTextShow)
    kLabelTextShow->SetText(FLocalizeString::Instance()->GetText(card->TableData->Greetings), true);
}

void UIGachaGreetingsPopup::OnClick_NextBtn() {
  // While the text still runs, a tap only completes it; the next tap leads on.
  if (kLabelTextShow && kLabelTextShow->TextScroll()) return kLabelTextShow->EndScroll();
  DirectorUIManager::Instance()->NextGachaNewCardGreeings();
}

// --- All of it

static UIGachaPanel* wishPanel() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  return lobby ? lobby->GetUI<UIGachaPanel>("GachaPanel") : nullptr;
}

void UIGachaResultPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIGachaResultPopup::InitComponent() {
  // As long as greetings are waiting, Next is the only one of the four buttons on show. Once the
  // count is 0, the others take its place.
  const bool isGreeted = DirectorUIManager::Instance()->GetGachaNewCount() > 0;
  UIGachaPanel* wishes = wishPanel();
  // Filled only while empty, so when the popup comes back after the greetings it keeps the marks
  // it took at first. Forget empties it for the next wish.
  if (newlist_.empty())
    for (const auto& prize : account().RewardList) newlist_.push_back(prize->bNew);
  Utility::SetActive(kNewCardLabel, isGreeted);
  setActive(kNextBtn, isGreeted);
  setActive(kBackBtn, !isGreeted);
  setActive(kCloseBtn, !isGreeted);
  setActive(kReBtn, !isGreeted && !GameSupport::IsTutorial() && wishes && wishes->CanReGacha());
  ShowDesireEffect();
  showCursor();
}

// Lights gather at the points that were gained.
void UIGachaResultPopup::ShowDesireEffect() {
  DesireEffectHide();
  // The flag is set only when points were gained, since the first test cuts the second short.
  // After that, further showings for the same wish leave the lights off.
  if (account().RewardGachaDesirePoint <= 0 || std::exchange(wasEffectShown_, true)) return;
  // Created once below kDesire and then used again for later wishes.
  if (!DesireEff_ && kDesire)
    DesireEff_ = GameSupport::CreateUIEffect("prf_fx_ui_desiregacha_marble", kDesire);
  GameSupport::ShowAnew(DesireEff_);
}

void UIGachaResultPopup::DesireEffectHide() { Utility::SetActive(DesireEff_, false); }

static void fill(UIItemListSlot& cell, int32_t index, const RewardData& prize) {
  using enum UIItemListSlot::ePosType;
  // Each type is looked up by UID in its own store of the account. Items also pass their amount,
  // and an unknown type passes an empty item.
  switch (static_cast<eREWARDTYPE>(prize.Type)) {
    case eREWARDTYPE::WEAPON: return cell.UpdateSlot(Result, index, account().GetWeaponData(prize.UID));
    case eREWARDTYPE::GEM: return cell.UpdateSlot(Result, index, account().GetGemData(prize.UID));
    case eREWARDTYPE::CARD: return cell.UpdateSlot(Result, index, account().GetCardData(prize.UID));
    case eREWARDTYPE::ITEM:
      return cell.UpdateSlot(Result, index, account().GetItemData(prize.UID), prize.Value);
    default: return cell.UpdateSlot(Result, index, Shared<ItemData>());
  }
}

void UIGachaResultPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto showPoints = [](SceneObject* line, UIGoodsUnit* amount, eGOODSTYPE type, int32_t points) {
    Utility::SetActive(line, points > 0);
    if (amount) amount->InitGoodsUnit(type, points, false, false);
  };
  showPoints(kMileage, kPointGoodsUnit, eGOODSTYPE::SUPPORTERPOINT, account().RewardGachaSupporterPoint);
  showPoints(kDesire, kDesireGoodsUnit, eGOODSTYPE::DESIREPOINT, account().RewardGachaDesirePoint);
  Utility::SetActive(kDesirePointMaxObj,
                     account().UserData->GetGoods(eGOODSTYPE::DESIREPOINT) >= CurrentGameConfig().LimitMaxDP);

  const auto& prizes = account().RewardList;
  // Cells beyond the prizes are hidden: with 12 cells and 10 prizes, cells 10 and 11 go dark.
  // Prizes beyond the cells are not shown here.
  for (size_t i = 0; i < kItemList.size(); ++i) {
    UIItemListSlot* cell = kItemList[i];
    setActive(cell, i < prizes.size());
    if (!cell || i >= prizes.size()) continue;
    cell->ParentGO = object();
    fill(*cell, static_cast<int32_t>(i), *prizes[i]);
    setActive(cell->kNewSpr, i < newlist_.size() && newlist_[i]);
    if (cell->kNewSpr) cell->kNewSpr->setSpriteName("item_new");
  }
  // Comes last, when it is settled which cells are active.
  for (Grid* row : object()->getAllInChildren<Grid>()) row->reposition();
}

// The back button is refused while the line about new cards is visible, so the greetings can't be
// passed over that way.
bool UIGachaResultPopup::IsBackButton() { return !kNewCardLabel || !kNewCardLabel->activeSelf(); }

void UIGachaResultPopup::OnClick_NextBtn() {
  DesireEffectHide();
  DirectorUIManager::Instance()->PlayGachaNewCardGreeings();
}

void UIGachaResultPopup::OnClick_ReBtn() {
  UIGachaPanel* wishes = wishPanel();
  if (!wishes || !wishes->CanReGacha()) return;
  // Has to come before the new wish, or its result would show the marks of the old prizes and no
  // lights.
  Forget();
  // The base version is called on purpose: the popup's own OnClickClose would also run the
  // tutorial step below.
  Super::OnClickClose();
  wishes->ReGacha();
}

void UIGachaResultPopup::Forget() {
  DesireEffectHide();
  wasEffectShown_ = false;
  newlist_.clear();
}

void UIGachaResultPopup::OnClickClose() {
  Forget();
  Super::OnClickClose();
  if (!GameSupport::IsTutorial() || GameSupport::GetTutorialState() != eTutorialState::TUTORIAL_STATE_Mail)
    return;
  constexpr int32_t kWish = toNumber(eTutorialState::TUTORIAL_STATE_Gacha);
  // Both values are on the board before the tutorial popup is shown, so it can find them there as
  // it opens.
  UIValue::Instance()->SetValue<EParamType::TutorialState>(kWish);
  UIValue::Instance()->SetValue<EParamType::TutorialStep>(kWish);
  LobbyUIManager::Instance()->ShowUI("TutorialPopup", false);
}
