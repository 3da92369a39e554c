/*
 * Shows the next game of the special mode, starts it with the main character, and lets the player
 * swap it for another by using an item. The first popup reloads the next stage on each Renewal and
 * enters it once the server accepts the start. The change popup lists the stages, keeps the
 * original and the current choice apart, and after a confirmed, successful use of the item renews
 * the first popup and closes.
 */
#include "lobby/stages/UISpecialModePopup.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/stage_entry.h"
#include "lobby/shell/tutorial_steps.h"
#include "requests/items.h"
#include "rules/special_mode.h"
#include "rules/texts.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UISpecialModePopup)
REGISTER_CLASS(UISpecialModeChangeListSlot)
REGISTER_CLASS(UISpecialModeChangePopup)
SCREEN_LAYOUT(UISpecialModePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UISpecialModeChangePopup, {.scenes = {"Lobby"},
                                         .values = {{"Type", "Popup"}},
                                         .rows = {{"_ModeListInstance", "UISpecialModeChangeListSlot"}}})

// A missing one leaves what was there.
static void showGame(Picture* picture, const GameTable::Stage::Param& stage) {
  Texture* texture = GameSupport::LoadIcon(fillIn("Icon/Minigame/MiniGame_{0}.png", stage.Chapter));
  if (picture && texture) picture->setTexture(texture);
}

// --- The next game

void UISpecialModePopup::onShown() {
  Super::onShown();
  GameSupport::ShowTutorialFlag(eTutorialFlag::SPECIAL);
}

void UISpecialModePopup::Renewal(bool bChildren) {
  constexpr int32_t kInfo = 100, kMore = 200;  // behind its name
  Super::Renewal(bChildren);
  m_stageInfo = GameSupport::GetNextSpecialModeStage();
  // Without a stage or a main character the labels keep their old content, and OnClick_StartBtn
  // refuses for the same two reasons.
  if (!m_stageInfo || !account().GetMainChar()) return;
  if (kRewardListSlot)
    kRewardListSlot->UpdateSlot(
        std::make_shared<RewardData>(toNumber(eREWARDTYPE::GOODS), toNumber(eGOODSTYPE::CASH),
                                     CurrentGameConfig().SpecialModeRewardCash),
        false, false);
  FLocalizeString::SetLabel(kModeNameLabel, m_stageInfo->Name);
  // Both descriptions are found from the name's text id: a name of 5000 has its info at 5100 and
  // the longer text at 5200.
  FLocalizeString::SetLabel(kModeInfoLabel, m_stageInfo->Name + kInfo);
  FLocalizeString::SetLabel(kInfoLabel, m_stageInfo->Name + kMore);
  showGame(kModeTex, *m_stageInfo);
  FLocalizeString::SetLabel(kTicketLabel, toText(m_stageInfo->Ticket));
  Utility::SetActive(kTicketObj, m_stageInfo->Ticket != 0);
}

void UISpecialModePopup::OnClick_StartBtn() {
  const auto character = account().GetMainChar();
  // The stage is tested first because MayEnterStage takes it by reference and its ticket cost is
  // read from it.
  if (!m_stageInfo || !character || !MayEnterStage(*m_stageInfo, m_stageInfo->Ticket)) return;
  SendStageStart({.stage = *m_stageInfo, .character = *character},
                 {this, &UISpecialModePopup::OnStartSpecialMode});
}

void UISpecialModePopup::OnStartSpecialMode(int32_t result, std::shared_ptr<PktMsgType>) {
  // The scene is entered only after a result of 0. The stage is tested again, since a Renewal
  // between request and answer may have changed it.
  if (result == 0 && m_stageInfo) EnterStage(*m_stageInfo, m_stageInfo->Scene);
}

void UISpecialModePopup::OnClick_ChangeBtn() { lobby_panels::ShowPopup("SpecialModeChangePopup"); }

// --- Another one

void UISpecialModeChangeListSlot::UpdateSlot(int32_t index, const GameTable::Stage::Param& stagedata,
                                             bool bselected) {
  m_index = index;
  FLocalizeString::SetLabel(kNameLabel, stagedata.Name);
  showGame(kModeTex, stagedata);
  // Compares addresses, not IDs, so the caller has to pass the table's own row. A copy would never
  // count as the next one.
  Utility::SetActive(kNowObj, &stagedata == GameSupport::GetNextSpecialModeStage());
  Utility::SetActive(kSelectObj, bselected);
}

void UISpecialModeChangePopup::onCreated() {
  Super::onCreated();
  if (!ModeListInstance) return;
  // The list asks back for its rows and their number, so both callbacks are set once here, before
  // InitComponent first calls UpdateList.
  ModeListInstance->EventUpdate = {this, &UISpecialModeChangePopup::UpdateRow};
  ModeListInstance->EventGetItemCount = {this, &UISpecialModeChangePopup::Count};
}

void UISpecialModeChangePopup::onShown() {
  // Loads the stages and the selection before the base class goes on with showing the popup.
  InitComponent();
  Super::onShown();
}

void UISpecialModeChangePopup::InitComponent() {
  m_specialModeStageList = GameSupport::GetSpecialModeStages();
  const auto next = std::ranges::find(m_specialModeStageList, GameSupport::GetNextSpecialModeStage());
  // Both indices start at the next stage, which is how OnClick_ChangeBtn can tell that nothing was
  // changed. If that stage isn't in the list, they keep their former values.
  if (next != m_specialModeStageList.end())
    m_originSelectSlotIndex = m_selectSlotIndex = static_cast<int32_t>(next - m_specialModeStageList.begin());
  // Has to follow the new stage list, because Count and UpdateRow read from it.
  if (ModeListInstance) ModeListInstance->UpdateList();
}

static int32_t ownedDice() {
  const auto* item = GameSupport::GetSpecialModeChangeItem();
  return item ? account().GetItemIDCount(item->ID) : 0;
}

void UISpecialModeChangePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  FLocalizeString::SetLabel(
      kItemCountLabel, GameSupport::OwnedOfNeeded(ownedDice(), CurrentGameConfig().SpecialModeChangeItemCnt));
  // Redraws the rows in place, so picking one doesn't scroll the list away from it.
  if (ModeListInstance) ModeListInstance->RefreshNotMove();
}

void UISpecialModeChangePopup::UpdateRow(int32_t index, SceneObject* row) {
  auto* slot = row->get<UISpecialModeChangeListSlot>();
  if (!slot || index < 0 || index >= Count()) return;
  // Set on each update, as the row's click handler calls OnSelect directly.
  slot->OnSelect = {this, &UISpecialModeChangePopup::OnClick_Slot};
  slot->UpdateSlot(index, *m_specialModeStageList[static_cast<size_t>(index)], index == m_selectSlotIndex);
}

void UISpecialModeChangePopup::OnClick_Slot(int32_t idx) {
  m_selectSlotIndex = idx;
  // Redraws all rows, since the one selected before has to lose its mark as well.
  Renewal(true);
}

void UISpecialModeChangePopup::OnClick_ChangeBtn() {
  constexpr int32_t kPlayInstead = 3192;
  // Keeping the stage that comes next anyway closes the popup and costs no item.
  if (m_selectSlotIndex == m_originSelectSlotIndex) return OnClickClose();
  const int32_t needed = CurrentGameConfig().SpecialModeChangeItemCnt;
  if (ownedDice() < needed) return MessageToastPopup::Show(eTEXTID::NEEDS_MATERIALS);
  MessagePopup::CYNItem(eTEXTID::TITLE_NOTICE, kPlayInstead, eTEXTID::OK, eTEXTID::CANCEL,
                        GameSupport::GetSpecialModeChangeItem()->ID, needed,
                        {this, &UISpecialModeChangePopup::UseItem});
}

// Runs once the player has agreed, and looks up the item and checks the index anew. The request
// names the owned item by its ItemUID, not by the table ID used for counting.
void UISpecialModeChangePopup::UseItem() {
  const auto* row = GameSupport::GetSpecialModeChangeItem();
  const auto item = row ? account().GetItemData(row->ID) : nullptr;
  if (!item || m_selectSlotIndex < 0 || m_selectSlotIndex >= Count()) return;
  Send_ReqUseItem(item->ItemUID, CurrentGameConfig().SpecialModeChangeItemCnt,
                  m_specialModeStageList[static_cast<size_t>(m_selectSlotIndex)]->ID,
                  {this, &UISpecialModeChangePopup::OnAckUseItemStageSpecial});
}

void UISpecialModeChangePopup::OnAckUseItemStageSpecial(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // The next stage is read from the user data and put into UIValue before the other popup is
  // renewed. A failed result leaves this popup open with its selection.
  UIValue::Instance()->SetValue<EParamType::StageID>(account().UserData->NextPlaySpecialModeTableID);
  LobbyUIManager::Instance()->Renewal("SpecialModePopup");
  OnClickClose();
}
