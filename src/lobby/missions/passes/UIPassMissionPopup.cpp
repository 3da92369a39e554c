/*
 * Shows one pass at a time and sends the requests that take its rewards, take mission points or
 * buy the special pass. Selecting a pass loads its steps; Renewal then reads missions and both
 * reward tracks from the account and redraws from them, while the lists fetch rows by index from
 * these same members. All requests share one request_, so a new one is not sent while another is
 * pending. A successful answer renews the popup by name, which reads the changed state.
 */
#include "lobby/missions/passes/UIPassMissionPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/missions/passes/UIPassMissionListSlot.h"
#include "lobby/missions/passes/UIPassRewardListSlot.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/shell/goods_prompts.h"
#include "requests/missions.h"
#include "requests/store.h"
#include "rules/purchases.h"
#include "rules/rewards.h"
#include "rules/time_texts.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIPassMissionPopup)
SCREEN_LAYOUT(UIPassMissionPopup, {.scenes = {"Lobby"},
                                   .values = {{"Type", "Popup"}},
                                   .rows = {{"kPassRewardList", "UIPassRewardListSlot"},
                                            {"kPassMissionList", "UIPassMissionListSlot"}},
                                   .counts = {{"kPassTypeDataList", 3}}})

using enum ePassSystemType;

void UIPassMissionPopup::onCreated() {
  Super::onCreated();
  if (kPassMissionTab) kPassMissionTab->EventCallBack = {this, &UIPassMissionPopup::OnPassMissionTabSelect};
  if (kPassRewardList) {
    kPassRewardList->EventUpdate = {this, &UIPassMissionPopup::UpdatePassRewardListSlot};
    kPassRewardList->EventGetItemCount = {this, &UIPassMissionPopup::GetPassRewardElementCount};
  }
  if (kPassMissionList) {
    kPassMissionList->EventUpdate = {this, &UIPassMissionPopup::UpdatePassMissionListSlot};
    kPassMissionList->EventGetItemCount = {this, &UIPassMissionPopup::GetPassMissionElementCount};
  }
}

void UIPassMissionPopup::onShown() {
  InitComponent();
  Super::onShown();
}

// --- Which pass

void UIPassMissionPopup::InitComponent() {
  std::optional<ePassSystemType> first;
  for (size_t i = 0; i < kPassTypeDataList.size(); ++i) {
    // Passes count from 1 and the list from 0, so entry 0 is pass 1.
    const auto pass = static_cast<ePassSystemType>(i + 1);
    UIBannerSlot* tab = kPassTypeDataList[i].slot;
    if (tab && GameSupport::IsPassOver(pass)) tab->SetActive(false);
    // The first tab still active becomes the default. Tabs are only hidden here, so one hidden at
    // an earlier opening is passed over as well.
    if (!first && tab && tab->object()->activeSelf()) first = pass;
  }
  // Reading the wish also resets it to 0, so it holds for a single opening.
  const int32_t forced = std::exchange(forcedPass_, 0);
  const bool isForced = forced > 0 && forced <= std::ssize(kPassTypeDataList);
  // A forced number outside the list, such as 0 or 4 with three entries, falls back to the first
  // active tab. If there is none, the earlier selection stays.
  SelectPass(isForced ? static_cast<ePassSystemType>(forced) : first.value_or(selectPassTab_));
  if (kPassMissionList) kPassMissionList->UpdateList();
}

void UIPassMissionPopup::SetForcePassTab(int32_t passSetId) { forcedPass_ = passSetId; }

void UIPassMissionPopup::SetPassTab(int32_t index) {
  // The index is counted from 0: index 1 means pass 2. Touching the selected tab again does
  // nothing, so its lists keep their place.
  if (index + 1 == toNumber(selectPassTab_)) return;
  SelectPass(static_cast<ePassSystemType>(index + 1));
  // SelectPass loads the steps but not the tracks, so this must follow to show the states of the
  // new pass.
  Renewal();
}

void UIPassMissionPopup::SelectPass(ePassSystemType pass) {
  selectPassTab_ = pass;
  const int32_t selected = toNumber(pass) - 1;
  for (int32_t i = 0; i < std::ssize(kPassTypeDataList); ++i) {
    const PassTypeData& type = kPassTypeDataList[static_cast<size_t>(i)];
    if (type.slot) {
      type.slot->ParentGO = object();
      type.slot->UpdateSlot(UIBannerSlot::ePosType::Mission, i, selected);
    }
    Utility::SetActive(type.header, i == selected);
    Utility::SetActive(type.body, i == selected);
  }
  // Must come before the reward list is updated, because the list takes its count and its rows
  // from steps_.
  steps_ = GameSupport::GetPassSteps(pass);
  setActive(kPassMissionTab, pass == Gold);
  // Only Gold has the two pages, so each selection returns to the rewards; otherwise another pass
  // could be left on the mission page with its tabs hidden.
  if (kPassMissionTab) kPassMissionTab->SetTab(toNumber(ePassMissionTabType::REWARD), SelectEvent::Code);
  if (kPassRewardList) kPassRewardList->UpdateList();
}

UIPassMissionPopup::PassTypeData* UIPassMissionPopup::Selected() {
  // Pass 2 gives index 1. A value of 0 would wrap to a huge index, fail the comparison and give
  // null.
  const auto index = static_cast<size_t>(toNumber(selectPassTab_) - 1);
  return index < kPassTypeDataList.size() ? &kPassTypeDataList[index] : nullptr;
}

bool UIPassMissionPopup::OnPassMissionTabSelect(int32_t nSelect, SelectEvent type) {
  // An Enable event is refused: neither the page changes nor is anything drawn again.
  if (type == SelectEvent::Enable) return false;
  selectTab_ = static_cast<ePassMissionTabType>(nSelect);
  Renewal();
  return true;
}

// --- What it shows

void UIPassMissionPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  using enum NotificationManager::eTYPE;
  if (auto* dots = NotificationManager::Instance())
    for (const auto kind :
         {PASS, PASS_TAB_REWARD, PASS_TAB_MISSION, PASS_TAB_GOLD, PASS_TAB_STORY, PASS_TAB_RANK})
      dots->CheckNotification(kind);

  // Rebuilt from the account each time and holding Gold's missions whichever pass is selected.
  missions_.clear();
  std::ranges::copy_if(account().PassMissionData, std::back_inserter(missions_),
                       [](const auto& mission) { return mission->PassID == toNumber(Gold); });
  // The buttons, the reward rows and the focus below all read these two tracks, so they are
  // fetched first.
  normal_ = GameSupport::GetPassTrack(selectPassTab_, false);
  special_ = GameSupport::GetPassTrack(selectPassTab_, true);
  Utility::SetActive(kRewardObj, selectTab_ == ePassMissionTabType::REWARD);
  Utility::SetActive(kMissionObj, selectTab_ == ePassMissionTabType::MISSION);
  ShowGoldPass();
  ShowButtons();
  if (kPassMissionList) kPassMissionList->RefreshNotMoveAllItem();
  if (kPassRewardList) kPassRewardList->RefreshNotMoveAllItem();
  FocusRewardItem();
}

void UIPassMissionPopup::ShowGoldPass() {
  // The full gauge is the sum of all mission points. Missions worth 100, 150 and 50 make 300, so
  // 120 points fill 0.4 of it. Missions without a table row add nothing, and a total of 0 leaves
  // the gauge empty.
  int32_t total = 0;
  for (const auto& mission : missions_)
    if (mission->PassMissionTableData) total += mission->PassMissionTableData->RewardPoint;
  const int32_t points = GameSupport::GetPassValue(Gold);
  if (kPassGaugeUnit) {
    kPassGaugeUnit->InitGaugeUnit(total > 0 ? static_cast<float>(points) / static_cast<float>(total) : 0, 0);
    kPassGaugeUnit->SetText(FLocalizeString::Instance()->GetText(eTEXTID::DONE_OF_TEXT, points, total));
  }
  // If the account holds no Gold entry with table data, the date label keeps its text.
  const auto held = firstOf(account().UserData->PassSetDataList, &PassSetData::PassID, toNumber(Gold));
  if (held && held->PassTableData)
    FLocalizeString::SetLabel(kActiveDateLabel, GameSupport::GetEndTime(GameSupport::GetTimeWithString(
                                                    held->PassTableData->EndTime, true)));
}

void UIPassMissionPopup::ShowButtons() {
  constexpr int32_t kTakeRewards = 1257, kTakePoints = 1509;
  const bool showsSteps = selectTab_ == ePassMissionTabType::REWARD;
  FLocalizeString::SetLabel(kPassBtnTypeLabel, showsSteps ? kTakeRewards : kTakePoints);
  PassTypeData* selected = Selected();
  if (!selected) return;
  // On the reward page a waiting step on either track is enough; on the mission page, one mission
  // that can be taken.
  const bool canTake = showsSteps ? normal_.NextPoint() != 0 || special_.NextPoint() != 0
                                  : std::ranges::any_of(missions_, [](const auto& mission) {
                                      return GameSupport::CanTakePassMission(*mission);
                                    });
  if (selected->allReceiveBtn) selected->allReceiveBtn->setEnabled(canTake);
  // The special pass is offered while it is not yet open and the pass still runs. The mission page
  // leaves the button's visibility as it was.
  if (showsSteps) setActive(selected->buyBtn, !special_.IsOpen && !GameSupport::IsPassOver(selectPassTab_));
}

// The first step with something to take, else the last one that was taken.
void UIPassMissionPopup::FocusRewardItem() {
  using enum ePassRewardState;
  // With steps 0 and 1 taken and step 2 ready, focus moves through 0 and 1 and stops at 2. With
  // nothing ready it ends at 1, and with nothing reached it stays at 0.
  int32_t focus = 0;
  for (int32_t i = 0; i < std::ssize(steps_); ++i) {
    const int32_t point = steps_[static_cast<size_t>(i)].PassPoint;
    // A step counts as ready or taken if either of its two tracks says so.
    const std::array states{normal_.StateOf(point), special_.StateOf(point)};
    const bool canBeTaken = std::ranges::find(states, Reward_Use) != states.end();
    if (canBeTaken || std::ranges::find(states, Reward_Complete) != states.end()) focus = i;
    if (canBeTaken) break;
  }
  if (kPassRewardList) kPassRewardList->OnlyHorizontalSetFocus(focus, 1, false);
}

void UIPassMissionPopup::UpdatePassRewardListSlot(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIPassRewardListSlot>();
  // Cells beyond the last step are left as they are.
  if (!slot || index < 0 || index >= std::ssize(steps_)) return;
  const PassRewardData& step = steps_[static_cast<size_t>(index)];
  slot->ParentGO = object();
  slot->OnTake = {this, &UIPassMissionPopup::TakeStep};
  slot->UpdateSlot(selectPassTab_, normal_.Value, step, normal_.StateOf(step.PassPoint),
                   special_.StateOf(step.PassPoint), special_.IsOpen);
}

void UIPassMissionPopup::UpdatePassMissionListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIPassMissionListSlot>();
  if (!slot || index < 0 || index >= std::ssize(missions_)) return;
  slot->ParentGO = object();
  slot->OnTake = {this, &UIPassMissionPopup::TakeMission};
  slot->UpdateSlot(*missions_[static_cast<size_t>(index)]);
}

// --- Taking what was reached

void UIPassMissionPopup::OnClick_AllReceiveBtn() {
  // The whole list can be passed on, since TakeMissions drops those that cannot be taken.
  if (selectTab_ == ePassMissionTabType::MISSION) return TakeMissions(missions_);
  SharedList<RewardData> rewards;
  // Adds the reward of each waiting step and returns the highest Value among them: steps at 10, 20
  // and 30 give 30, none give 0. One number per track thus stands for all its waiting steps.
  const auto collect = [&rewards](const PassTrack::Steps& steps) {
    int32_t end = 0;
    for (const auto* step : steps) {
      rewards.push_back(GameSupport::MakeReward(*step));
      end = std::max(end, step->Value);
    }
    return end;
  };
  // Both calls append to the same list, rewards of the normal track first.
  const int32_t normalEnd = collect(normal_.Waiting()), specialEnd = collect(special_.Waiting());
  TakeSteps(normalEnd, specialEnd, std::move(rewards));
}

void UIPassMissionPopup::TakeStep(int32_t point, bool isSpecial, Shared<RewardData> reward) {
  // The track that is not meant gets 0, the same value an empty track gives: point 20 on the
  // special track is sent as 0 and 20.
  TakeSteps(isSpecial ? 0 : point, isSpecial ? point : 0, {std::move(reward)});
}

void UIPassMissionPopup::TakeSteps(int32_t normalEnd, int32_t specialEnd, SharedList<RewardData> rewards) {
  // A second touch while an answer is due is dropped, and so is a call with nothing to take.
  if (request_.IsPending() || rewards.empty()) return;
  // The callback keeps its own copy of the rewards, because the parameter is gone by the time the
  // answer comes.
  const OnReceiveCallBack done(this, [rewards](int32_t result, std::shared_ptr<PktMsgType>) {
    if (result != 0) return;
    MessageRewardListPopup::RewardListMessage(eTEXTID::REWARD_POPUP_TITLE, eTEXTID::REWARD_POPUP_TEXT_MAIL,
                                              rewards);
    if (auto* dots = NotificationManager::Instance())
      dots->CheckNotification(NotificationManager::eTYPE::MAIL);
    LobbyUIManager::Instance()->Renewal("PassMissionPopup");
  });
  request_ = Send_ReqRewardPass(toNumber(selectPassTab_), normalEnd, specialEnd, done);
}

void UIPassMissionPopup::TakeMission(int32_t mission) {
  // The row hands over only an id, so the mission is looked up in the current list; an id no
  // longer there does nothing.
  if (const auto wanted = firstOf(missions_, &PassMissionData::PassMissionID, mission))
    TakeMissions({wanted});
}

void UIPassMissionPopup::TakeMissions(const SharedList<PassMissionData>& missions) {
  std::vector<int32_t> ids;
  int32_t points = 0;
  for (const auto& mission : missions) {
    // Ids and points are gathered from the same missions, so the sum in the toast matches what is
    // asked for.
    if (!GameSupport::CanTakePassMission(*mission)) continue;
    ids.push_back(mission->PassMissionID);
    points += mission->PassMissionTableData->RewardPoint;
  }
  if (request_.IsPending() || ids.empty()) return;
  // The sum is captured as a number, since missions_ may have been rebuilt by the time of the
  // answer.
  const OnReceiveCallBack done(this, [points](int32_t result, std::shared_ptr<PktMsgType>) {
    constexpr int32_t kPointsGained = 3176;
    if (result != 0) return;
    MessageToastPopup::Show(FLocalizeString::Instance()->GetText(kPointsGained, points));
    LobbyUIManager::Instance()->Renewal("PassMissionPopup");
  });
  request_ = Send_ReqRewardPassMission(ids, done);
}

// --- The special pass

void UIPassMissionPopup::OnClick_BuyBtn() {
  constexpr int32_t kQuestion = 1078015, kSpecialPass = 30001;
  // The pass row names the store row that sells it. If either is missing, or the pass is over, no
  // question is shown.
  const auto* pass = Rows().FindPassSet(toNumber(selectPassTab_));
  const auto* offer = pass ? Rows().FindStore(pass->PassStoreID) : nullptr;
  if (!offer || GameSupport::IsPassOver(selectPassTab_)) return;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // Only the store id is kept for the confirmation; Buy finds the row again from it.
  MessagePopup::CYN(eTEXTID::TITLE_BUY, texts.GetText(kQuestion, texts.GetText(kSpecialPass)), eTEXTID::BUY,
                    eTEXTID::CANCEL, static_cast<eGOODSTYPE>(offer->PurchaseIndex),
                    GameSupport::GetStorePrice(*offer, 1), {this, [this, id = offer->ID] { Buy(id); }});
}

void UIPassMissionPopup::Buy(int32_t storeId) {
  const auto* offer = Rows().FindStore(storeId);
  // Checked on confirming and not on asking, because another request may have started while the
  // question was open. The goods check comes last, so it runs only if a purchase could be sent at
  // all.
  if (!offer || request_.IsPending() || !GameSupport::IsCheckGoods(*offer, nullptr, 1)) return;
  const OnReceiveCallBack done(this, [](int32_t result, std::shared_ptr<PktMsgType>) {
    if (result != 0) return;
    // The purchase costs goods as well as opening the special track, so the screens for goods are
    // renewed along with this one.
    for (const char* screen : {"TopPanel", "GoodsPopup", "PassMissionPopup"})
      LobbyUIManager::Instance()->Renewal(screen);
  });
  request_ = Send_ReqStorePurchase(storeId, false, 1, done);
}
