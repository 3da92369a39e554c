/*
 * Shows one floor of the tower before its fight, and starts that fight. Renewal reads the floor
 * number from UIValue into floor_ and fills the panel from that floor's table row. The start
 * button checks the team and the item that a friend's character costs, then asks the server; the
 * scene is loaded only after a good answer. The request and its answer both use floor_, so Renewal
 * has to come before a start.
 */
#include "lobby/arena/tower/UIArenaTowerStagePanel.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "requests/arena.h"
#include "rules/arena_teams.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIEnemyInfoPopup.h"
#include "screens/UILoadingPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaTowerStagePanel)
SCREEN_LAYOUT(UIArenaTowerStagePanel, {.scenes = {"Lobby"},
                                       .values = {{"Type", "Panel"}},
                                       .rows = {{"kStageInfoList", "UIGameStageInfoSlot"}}})

void UIArenaTowerStagePanel::onCreated() {
  Super::onCreated();
  if (!kStageInfoList) return;
  kStageInfoList->EventUpdate = {this, &UIArenaTowerStagePanel::UpdateListSlot};
  kStageInfoList->EventGetItemCount = {this, &UIArenaTowerStagePanel::Count};
}

// --- What is shown

void UIArenaTowerStagePanel::Renewal(bool bChildren) {
  constexpr int32_t kFloor = 5023;
  Super::Renewal(bChildren);
  floor_ = UIValue::Instance()->GetValue<EParamType::ArenaTowerChoiceStage>().value_or(0);
  if (kUserSlot) kUserSlot->Update_TowerMainPanel(eCharSelectFlag::ARENATOWER_STAGE);
  // The team and the friend's cost do not depend on the floor's row, so they are drawn before the
  // lookup that may end this method early.
  ShowFriendCost();
  const auto* row = Rows().FindArenaTower(floor_);
  if (!row) return;
  FLocalizeString::SetLabel(kStageTitle, kFloor, floor_);
  FLocalizeString::SetLabel(kStageDesc, row->Desc);
  if (kFirstRewardSlot) {
    kFirstRewardSlot->ParentGO = object();
    kFirstRewardSlot->UpdateSlot(row);
  }
  // The list asks Count and UpdateListSlot for its rows, and both read enemies_, so it must be
  // filled before UpdateList.
  enemies_ = UIEnemyInfoPopup::EnemiesOf(UIEnemyInfoPopup::kOfFloor, floor_);
  if (kStageInfoList) kStageInfoList->UpdateList();
  ShowTimeLimit(row->ConditionValue);
}

void UIArenaTowerStagePanel::UpdateListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIGameStageInfoSlot>();
  if (slot && index >= 0 && index < Count()) slot->UpdateSlot(enemies_[static_cast<size_t>(index)]);
}

void UIArenaTowerStagePanel::ShowTimeLimit(int32_t seconds) {
  constexpr int32_t kMinutes = 1761;
  if (!LbTimeLimit) return;
  // A limit of 0 or less hides the object above the label, and the label with it. Otherwise whole
  // minutes are shown: 180 seconds give 3.
  Utility::SetActive(LbTimeLimit->object()->parent(), seconds > 0);
  FLocalizeString::SetLabel(LbTimeLimit, kMinutes, seconds / 60);
}

void UIArenaTowerStagePanel::ShowFriendCost() {
  if (!DirectiveGoodsUnit) return;
  // Only a friend's character costs anything. With a cost of 0 the unit is hidden, and isEnough
  // holds for any count, so the colour stays white.
  const int32_t cost =
      account().ArenaTowerFriendContainer->GetValidValue() > 0 ? CurrentGameConfig().FriendCharUseItemCnt : 0;
  DirectiveGoodsUnit->SetActive(cost > 0);
  constexpr Color kWhite{1, 1, 1}, kRed{1, 0.35f, 0.43f};
  const bool isEnough = account().GetItemIDCount(GameSupport::kFriendsBell) >= cost;
  DirectiveGoodsUnit->InitGoodsUnitTexture(
      GameSupport::LoadIcon(fillIn("Icon/Item/Item_{0}.png", GameSupport::kFriendsBell)), cost,
      isEnough ? kWhite : kRed);
}

// --- The fight

// Whose character fights along; 0 for nobody's.
static int64_t lender() {
  // The container holds the character's CUID while the request wants the friend's UUID, so the
  // friends' teams are searched for the character. A uid of 0 or less matches nobody, and empty
  // places are stepped over.
  const int64_t uid = account().ArenaTowerFriendContainer->GetValidValue();
  for (const auto& team : account().TowerFriendTeamData)
    for (const auto& member : team->charlist)
      if (uid > 0 && team->UUID != 0 && member && member->CharData && member->CharData->CUID == uid)
        return team->UUID;
  return 0;
}

void UIArenaTowerStagePanel::OnClick_Start() {
  constexpr int32_t kItsName = 10110052;
  if (!GameSupport::ArenaTowerTeamCheckFlag()) return;
  const int64_t helper = lender();
  // A team without a friend's character has helper 0 and needs no item.
  if (helper != 0 && account().GetItemIDCount(GameSupport::kFriendsBell) < 1)
    return MessageToastPopup::Show(FLocalizeString::Instance()->GetText(
        eTEXTID::LACKS_ITEM, FLocalizeString::Instance()->GetText(kItsName)));
  Send_ReqArenaTowerGameStart(static_cast<uint64_t>(helper), static_cast<uint32_t>(floor_), false,
                              {this, &UIArenaTowerStagePanel::OnNetGameStart});
}

void UIArenaTowerStagePanel::OnNetGameStart(int32_t result, std::shared_ptr<PktMsgType>) {
  // A failed answer and a floor without a row both end here, with the account and the scene
  // untouched.
  const auto* row = result == 0 ? Rows().FindArenaTower(floor_) : nullptr;
  if (!row) return;
  // The account gets the floor and the tower flag before loading begins, so that the stage scene
  // can find both from its start.
  account().SelecteStageTableId = floor_;
  account().IsTowerStage = true;
  Screens::Instance().ShowLoading(toNumber(UILoadingPopup::eLoadingType::LobbyToStage), floor_);
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Stage, row->Scene);
}
