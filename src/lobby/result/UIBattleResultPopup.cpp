/*
 * Shows what a stage has brought, step by step, and lets the player cut it short. InitResult puts
 * the widgets in the state before the stage and has to run before Begin, which starts the routine
 * TellResult if there is a stage. That raises the bars of the account, the character and the cards
 * in turn, then brings the gold and the boxes, and ShowEnd shows the buttons. A new account level
 * clears bContinue, which holds the bars while UserRankUpPopup is open. OnClick_Confirm skips to
 * the new rank, then to the end, and closes the screen when nothing is being told.
 */
#include "lobby/result/UIBattleResultPopup.h"

#include "assets/audio/SoundManager.h"
#include "assets/audio/VoiceMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/widgets/tweens.h"
#include "economy/stage_ends.h"
#include "lobby/LobbyView.h"
#include "lobby/icons.h"
#include "lobby/result/UIRewardBoxListSlot.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/tutorial_steps.h"
#include "rules/account_growth.h"
#include "rules/card_growth.h"
#include "rules/character_growth.h"
#include "rules/goods_icons.h"
#include "screens/UIValue.h"
#include "state/analytics.h"

REGISTER_CLASS(UIBattleResultPopup)
SCREEN_LAYOUT(UIBattleResultPopup,
              {.scenes = {"Lobby"}, .rows = {{"_ItemListInstance", "UIRewardBoxListSlot"}}})

enum class UISound : int32_t { LevelUp = 34, Goods = 37, Box = 39, Gauge = 58, FastQuest = 88 };

static void play(UISound sound) { PlayUISound(toNumber(sound)); }

template <class T>
static T* at(const std::vector<Ref<T>>& widgets, size_t index) {
  return index < widgets.size() ? widgets[index].get() : nullptr;
}

void UIBattleResultPopup::onCreated() {
  Super::onCreated();
  if (!ItemListInstance) return;
  ItemListInstance->EventUpdate = {this, &UIBattleResultPopup::UpdateItemListSlot};
  ItemListInstance->EventGetItemCount = {this, &UIBattleResultPopup::GetItemElementCount};
}

void UIBattleResultPopup::onShown() {
  isRetry_ = false;
  InitResult();
  Super::onShown();
  if (isFastQuest_) restart("fast quest", PlayFastQuestEffect(true));
  Begin();
  LobbyView::Instance().EnableCamera(false);
}

void UIBattleResultPopup::onHidden() {
  Super::onHidden();
  // Without this, a rank popup still waiting for its time would open after the result is gone.
  cancelLater(&UIBattleResultPopup::InvokeShowUserRankUp);
  account().StageClearID = -1;
  if (!isRetry_) LobbyView::Instance().EnableCamera(true);
}

void UIBattleResultPopup::Rewind() {
  InitResult();
  ShowCost();
  if (isFastQuest_) restart("fast quest", PlayFastQuestEffect(false));
  Begin();
}

// --- The result, as it was before the stage

void UIBattleResultPopup::InitResult() {
  const GameResultData& result = *account().GameResultData;
  stage_ = Rows().FindStage(result.StageID);
  character_ = account().GetCharData(result.CharUID);
  // A result can start again in the middle of telling a rank. A bContinue left false would hold
  // the new bars, and the delayed call would open the popup of the old run.
  bContinue = true;
  isRankUpDue_ = isUserSkipped_ = hasCardSpoken_ = false;
  cancelLater(&UIBattleResultPopup::InvokeShowUserRankUp);
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) Utility::SetActive(lobby->kBlackScene, false);
  // With no stage, Begin starts no telling and ShowEnd is never reached, so the buttons must be
  // there at once.
  for (const Button* later : {kConfirmBtn.get(), kRetryBtn.get(), kEnemyInfoBtn.get()})
    setActive(later, !stage_);
  for (SceneObject* later : {kOneStoreObj.get(), kTicketPopupCount.get(), kMultibleGC.get()})
    Utility::SetActive(later, false);
  if (!stage_) return;

  constexpr int32_t kLastToldStage = toNumber(eAnalyticsLogType::_3_5_Result) + 1;
  // Stage n sends event n - 1: stage 1 sends the event of value 0, and the last stage told sends
  // _3_5_Result.
  if (stage_->ID <= kLastToldStage)
    GameSupport::SendAnalyticsLogEvent(static_cast<eAnalyticsLogType>(stage_->ID - 1));
  FLocalizeString::SetLabel(kStageNameLabel, stage_->Name);
  InitUser();
  InitChar();
  for (size_t slot = 0; slot < cards_.size(); ++slot) InitCard(slot);
  InitGains();
  BeginRuns(*stage_);
  SetMultipleIndex(account().SelectMultipleIndex, account().MultibleGCFlag);
}

void UIBattleResultPopup::InitUser() {
  const GameResultData& result = *account().GameResultData;
  user_ = {{kUserLevelLabel, kUserAddExpLabel, kUserGaugeUnit, kUserLevelUp},
           {result.UserBeforeLevel, result.UserAfterLevel, result.UserBeforeExp, result.UserAfterExp},
           {GameSupport::GetAccountExpLevel, GameSupport::GetAccountLevelExpGauge,
            GameSupport::IsMaxAccountLevel}};
  user_.ShowBefore();
  if (!user_.growth().isChanged()) user_.ShowFill(1);
  if (kUserIconTex) kUserIconTex->setTexture(GameSupport::GetUserMarkIconTexture());
}

void UIBattleResultPopup::InitChar() {
  const GameResultData& result = *account().GameResultData;
  // The rules below copy the grade because they are called long after this method has returned.
  const int32_t grade = result.CharBeforeGrade;
  char_ = {{kCharLevelLabel, kCharAddExpLabel, kCharGaugeUnit, kCharLevelUp, toNumber(eTEXTID::LEVEL_TEXT)},
           {result.CharBeforeLevel, result.CharAfterLevel, result.CharBeforeExp, result.CharAfterExp},
           {[grade](int32_t exp) { return GameSupport::GetCharacterExpLevel(exp, grade); },
            [grade](int32_t level, int32_t exp) {
              return GameSupport::GetCharacterLevelExpGauge(level, grade, exp);
            },
            [grade](int32_t level) { return GameSupport::IsMaxCharLevel(level, grade); }}};
  if (!character_) return;
  char_.ShowBefore();
  // Here and not while the bar rises, which can be skipped.
  GameSupport::IsCharOpenSkillSlot(*character_, result.CharBeforeLevel, result.CharAfterLevel);
  if (!character_->TableData) return;
  if (kCharIconTex)
    kCharIconTex->setTexture(
        GameSupport::LoadIcon(fillIn("Icon/Char/Full/Full_{0}.png", character_->TableData->Icon)));
  FLocalizeString::SetLabel(kCharNameLabel, character_->TableData->Name);
}

void UIBattleResultPopup::InitCard(size_t slot) {
  const GameResultData& result = *account().GameResultData;
  Card& card = cards_[slot];
  card.data = account().GetCardData(result.CardUID[slot]);
  const auto* row = card.data ? card.data->TableData : nullptr;
  // Clearing data lets the later loops test card.data alone, and keeps a card without a row out of
  // the telling.
  if (!row) card.data = nullptr;
  Utility::SetActive(at(kCardOn, slot), row != nullptr);
  Utility::SetActive(at(kCardOff, slot), !row);
  if (!row) return;

  const int32_t id = row->ID;
  card.favor = {
      {at(kCardLevelLabel, slot), at(kCardAddExpLabel, slot), at(kCardGaugeUnit, slot),
       at(kCardLevelUp, slot)},
      {result.CardFavorBeforeLevel[slot], result.CardFavorAfterLevel[slot], result.CardFavorBeforeExp[slot],
       result.CardFavorAfterExp[slot]},
      {[id](int32_t exp) { return GameSupport::GetCardFavorLevel(id, exp); },
       [id](int32_t level, int32_t exp) { return GameSupport::GetCardFavorLevelExpGauge(id, level, exp); },
       {}}};
  card.favor.ShowBefore();
  if (Sprite* frame = at(kCardIconBGSpr, slot))
    frame->setSpriteName(fillIn("itembgSlot_weapon_{0}", row->Grade));
  if (Picture* icon = at(kCardIconTex, slot))
    icon->setTexture(GameSupport::LoadIcon(fillIn("Icon/Item/{0}.png", row->Icon)));
}

void UIBattleResultPopup::InitGains() {
  constexpr eGOODSTYPE kGoods[] = {eGOODSTYPE::GOLD, eGOODSTYPE::ROOMPOINT};
  for (size_t i = 0; i < std::size(kGoods); ++i) {
    UIGoodsUnit* unit = at(kGoodsUnitList, i);
    if (!unit) continue;
    unit->InitGoodsUnit(kGoods[i], account().GameResultData->Goods[static_cast<size_t>(kGoods[i])], false,
                        false);
    if (unit->kIconSpr) unit->kIconSpr->setSpriteName(GameSupport::GetGoodsIconName(kGoods[i], false));
    unit->SetActive(false);
  }

  const auto condition = static_cast<eSTAGE_CONDI>(stage_->Condi_Type);
  const bool isMet = economy::AsksForCards(*stage_) &&
                     GameSupport::GetCardCondiCheck(character_, condition, stage_->Condi_Value);
  const auto& runs = CurrentGameConfig().MultipleList;
  const auto chosen = static_cast<size_t>(account().SelectMultipleIndex);
  // UpdateItemListSlot marks this many rewards, counted from the front. With runs of 1, 3 and 5
  // and index 1, that is three. An index outside the list counts as one run, negative ones
  // included, since the cast makes them huge.
  cardRewards_ = !isMet ? 0 : chosen < runs.size() ? runs[chosen] : 1;
  rewards_ = account().RewardList;
  // bNew false means the box is still closed; OpenBox turns it to true. The objects are shared
  // with the account's list, so a second showing would find them open without this reset.
  for (const Shared<RewardData>& reward : rewards_) reward->bNew = false;
  if (ItemListInstance) ItemListInstance->UpdateList();
}

void UIBattleResultPopup::UpdateItemListSlot(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIRewardBoxListSlot>();
  if (!slot || index >= GetItemElementCount()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(index, 0, rewards_[static_cast<size_t>(index)]);
  if (index < cardRewards_ && slot->kItemListSlot)
    slot->kItemListSlot->SetCardTypeFlag(static_cast<eSTAGE_CONDI>(stage_->Condi_Type), true);
}

// --- Its telling

void UIBattleResultPopup::Begin() {
  Utility::SetActive(kSkipArea, stage_ != nullptr);
  stop("telling");
  telling_ = stage_ ? restart("telling", TellResult()) : RoutineHandle();
}

Routine UIBattleResultPopup::TellResult() {
  co_await seconds(GetOpenAniTime());
  if (isFastQuest_) {
    play(UISound::FastQuest);
    co_await seconds(kFastQuestTicketEffect ? kFastQuestTicketEffect->duration : 0);
  }
  play(UISound::Gauge);
  if (user_.growth().isChanged()) co_await Rise(user_, {this, &UIBattleResultPopup::UserLevelUp});

  if (character_ && char_.growth().isChanged()) {
    play(UISound::Gauge);
    co_await Rise(char_, {this, &UIBattleResultPopup::CharLevelUp});
    // Asked after the whole rise, so the voice comes once however many levels were gained.
    if (char_.growth().isLevelUp())
      VoiceMgr::Instance()->PlayChar(eVOICECHAR::GradeUp, character_->TableID, -1);
  }
  for (Card& card : cards_)
    if (card.data && card.favor.growth().isChanged())
      co_await Rise(card.favor, {this, [this, &card](float) { CardLevelUp(card); }});

  if (UIGoodsUnit* gold = at(kGoodsUnitList, 0)) {
    GameSupport::TweenerPlay(gold->object());
    play(UISound::Goods);
    co_await seconds(CurrentGameConfig().ResultGoodsDuration);
  }
  co_await OpenBoxes();
  ShowEnd(GameSupport::IsTutorial());
  NotiCheck();
}

Routine UIBattleResultPopup::Rise(ExpBar& bar, Callback<void(float)> onLevel) {
  const float length = CurrentGameConfig().ResultGaugeDuration;
  const auto gained = static_cast<float>(bar.growth().gained());
  for (float t = 0; t < 1;) {
    co_await nextPhysicsStep();
    if (!bContinue) continue;
    // SkipUser has already set the end values and asked for the popup, so the account's bar has
    // nothing left to raise. The other bars aren't cut short by it.
    if (isUserSkipped_ && &bar == &user_) break;
    // t is the share of the gain shown so far: at 0.5 a gain of 500 shows 250. A length of 0 gives
    // everything in the first step.
    t += length > 0 ? time::kPhysicsStep / length : 1;
    if (const std::optional<float> mark = bar.ShowGained(toInt(lerp(0, gained, t)))) onLevel(*mark);
  }
  while (!bContinue) co_await nextPhysicsStep();
  // The wait before this line keeps the next bar from rising behind the rank popup. The exact
  // values then replace the rounded ones and correct the level number, which lags behind in
  // ShowGained.
  bar.ShowAfter();
}

Routine UIBattleResultPopup::OpenBoxes() {
  for (size_t i = 0; i < rewards_.size(); ++i) {
    if (!OpenBox(i)) continue;
    play(UISound::Box);
    co_await seconds(CurrentGameConfig().ResultItemDuration);
  }
}

// False when the list shows other ones now, or it is open.
bool UIBattleResultPopup::OpenBox(size_t index) {
  // The flag is set before the cell is looked for, so a reward outside the view counts as opened
  // too and isn't tried again by EndResult.
  if (std::exchange(rewards_[index]->bNew, true) || !ItemListInstance) return false;
  for (const CListViewItem& item : ItemListInstance->ListItem()) {
    if (item.mIndex != static_cast<int32_t>(index) || !item.mGameObject) continue;
    auto* slot = item.mGameObject->get<UIRewardBoxListSlot>();
    if (slot) slot->Open();
    return slot != nullptr;
  }
  return false;
}

// --- New levels

void UIBattleResultPopup::UserLevelUp(float seconds) {
  // The bar stops while the mark of the new level moves for these seconds; the popup comes after
  // that. isRankUpDue_ tells OnClick_Confirm that this rank hasn't been shown yet.
  bContinue = false;
  isRankUpDue_ = true;
  user_.ShowFill(0);
  callLater(&UIBattleResultPopup::InvokeShowUserRankUp, seconds);
}

void UIBattleResultPopup::InvokeShowUserRankUp() {
  isRankUpDue_ = false;
  // The popup takes its rank from this value, so it must be set before ShowUI.
  UIValue::Instance()->SetValue<EParamType::UserLevel>(user_.ShownLevel());
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  // When the popup can't be opened, there is nothing to wait for, so the bars are let go at once
  // instead of standing still.
  bContinue = !lobby || !lobby->ShowUI("UserRankUpPopup", true);
}

void UIBattleResultPopup::CharLevelUp(float) { play(UISound::LevelUp); }

void UIBattleResultPopup::CardLevelUp(const Card& card) {
  const auto book = account().GetCardBookData(card.data->TableID);
  // Only the first card with a book entry speaks in one result. The book is tested first, so a
  // card without one doesn't use up the turn.
  if (!book || std::exchange(hasCardSpoken_, true)) return;
  using enum eVOICESUPPORTER;
  VoiceMgr::Instance()->PlaySupporter(GameSupport::IsCardOpenTerms_Favor(*book) ? FavorMax : FavorUp,
                                      card.data->TableID, -1);
}

// --- Its end

bool UIBattleResultPopup::IsBackButton() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby || !lobby->IsActiveUI("UserRankUpPopup")) OnClick_Confirm();
  return false;
}

void UIBattleResultPopup::OnClick_Confirm() {
  if (IsFastQuestEffect() || IsPlayAnimtion()) return;
  if (telling_) {
    // The last rank counts as told when its number is reached and its popup isn't waiting. Going
    // from 5 to 7 with the bar at 6, the first press calls SkipUser, which shows 7, and the next
    // one ends the result.
    const bool isToldRank = user_.ShownLevel() == user_.growth().afterLevel && !isRankUpDue_;
    return isToldRank || !user_.growth().isLevelUp() ? EndResult() : SkipUser();
  }
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (isFastQuest_ && lobby) lobby->Renewal("TopPanel");
  OnClickClose();
  if (GameSupport::IsInLobbyTutorial()) GameSupport::ShowTutorial();
}

// One popup for all new ranks; the character comes after it.
void UIBattleResultPopup::SkipUser() {
  cancelLater(&UIBattleResultPopup::InvokeShowUserRankUp);
  isUserSkipped_ = true;
  // This sets the shown level to the last one, and InvokeShowUserRankUp takes the popup's rank
  // from it. The other order would announce the rank the bar had reached so far.
  user_.ShowAfter();
  InvokeShowUserRankUp();
}

void UIBattleResultPopup::EndResult() {
  // The routine goes first; left running, it would write over the end values and go on with its
  // sounds and waits.
  telling_.stop();
  user_.ShowAfter();
  if (character_) char_.ShowAfter();
  for (Card& card : cards_)
    if (card.data) card.favor.ShowAfter();
  if (UIGoodsUnit* gold = at(kGoodsUnitList, 0); gold && !gold->object()->activeSelf())
    GameSupport::TweenerPlay(gold->object());
  for (size_t i = 0; i < rewards_.size(); ++i) OpenBox(i);
  play(UISound::Box);
  ShowEnd(GameSupport::IsInLobbyTutorial());
}

void UIBattleResultPopup::ShowEnd(bool isTutorial) {
  Utility::SetActive(kSkipArea, false);
  // A fast quest gets kOneStoreObj in place of the confirm button.
  setActive(kConfirmBtn, !isFastQuest_);
  if (!isTutorial) ShowNextRun();
  Utility::SetActive(kOneStoreObj, isFastQuest_);
}
