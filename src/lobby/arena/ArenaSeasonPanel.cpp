/*
 * Fills the coin display at each Renewal and leads on to the arena's popups. The ranking opens
 * only when it has entries, and the shop may first need a request, whose answer opens it. Which
 * rules are shown goes through a value on the UIValue board, set before the popup opens.
 */
#include "lobby/arena/ArenaSeasonPanel.h"

#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/stages/events/UIEventRulePopup.h"
#include "requests/account.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ArenaSeasonPanel)

void ArenaSeasonPanel::onShown() {
  InitComponent();
  Super::onShown();
}

void ArenaSeasonPanel::OnUIOpen() {
  Super::OnUIOpen();
  if (const LobbyUIManager* lobby = LobbyUIManager::Instance()) Utility::SetActive(lobby->kBlackScene, false);
}

void ArenaSeasonPanel::Renewal(bool bChildren) {
  constexpr eGOODSTYPE kCoin = eGOODSTYPE::BATTLECOIN;
  Super::Renewal(bChildren);
  if (kArenaGoldUnit) kArenaGoldUnit->InitGoodsUnit(kCoin, account().UserData->GetGoods(kCoin), false, false);
}

// --- Ways

void ArenaSeasonPanel::OnClick_ArenaRankingBtn() {
  if (account().ArenaRankingList->RankingSimpleList.empty())
    return MessageToastPopup::Show(eTEXTID::NO_PLACES_YET);
  lobby_panels::ShowPopup("ArenaRankingListPopup");
}

void ArenaSeasonPanel::ShowRewards() { lobby_panels::ShowPopup("ArenaRewardListPopup"); }

void ArenaSeasonPanel::ShowRules() {
  UIValue::Instance()->SetValue<EParamType::RulePopupType>(
      toNumber(UIEventRulePopup::eRulePopupType::ARENA_RULE));
  lobby_panels::ShowPopup("EventRulePopup");
}

void ArenaSeasonPanel::ShowStore() {
  // The player's own mark serves as the test: if IsUserMark knows it, the shop opens at once;
  // otherwise the list is requested first and OnNetUserMarkList goes on.
  if (account().IsUserMark(account().UserData->UserMarkID)) return lobby_panels::ShowPopup("ArenaStorePopup");
  Send_ReqUserMarkList({this, &ArenaSeasonPanel::OnNetUserMarkList});
}
void ArenaSeasonPanel::OnNetUserMarkList(int32_t result, std::shared_ptr<PktMsgType>) {
  // After an error the shop stays closed; the next touch starts over at ShowStore.
  if (result == 0) lobby_panels::ShowPopup("ArenaStorePopup");
}
