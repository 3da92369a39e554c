/*
 * Lets the player join a faction of the current event. Choice_Influence keeps the faction in
 * chosen_ and asks for confirmation; OK sends the choice, and its success requests the event's
 * totals. Only then does the main popup take this one's place, because it draws from the account's
 * copy of those totals.
 */
#include "lobby/stages/faction/UIInfluenceSelectionPopup.h"

#include "core/FLocalizeString.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/faction.h"
#include "rules/missions.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIInfluenceSelectListSlot)
REGISTER_CLASS(UIInfluenceSelectionPopup)
SCREEN_LAYOUT(UIInfluenceSelectionPopup,
              {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}, .counts = {{"kInfluenceSelectList", 2}}})

void UIInfluenceSelectListSlot::UpdateSlot(const GameTable::InfluenceInfo::Param& faction) {
  FLocalizeString::SetLabel(InfluNameLabel, faction.Name);
  FLocalizeString::SetLabel(InfluDescLabel, faction.Desc);
  if (InfluTexture) InfluTexture->setTexture(FactionPicture(faction.Icon));
}

void UIInfluenceSelectionPopup::InitComponent() {
  event_ = GameSupport::GetCurrentInfluenceMissionSet();
  // Cleared first, so that factions of an earlier event don't remain when none runs now.
  factions_.clear();
  if (event_)
    factions_ = Rows().FindAllInfluenceInfo([this](const auto& row) { return row.GroupID == event_->ID; });
}

void UIInfluenceSelectionPopup::Renewal(bool bChildren) {
  constexpr int32_t kChoose = 1641, kAllTogether = 1723;
  Super::Renewal(bChildren);
  InitComponent();
  if (!event_) return TellThatNoneRuns();
  // Whoever stands for a side is seen on its card, and nobody behind them.
  if (kBGTexture)
    kBGTexture->setTexture(
        FactionPicture(factions_.size() == 1 ? factions_.front()->Icon : "ServerInfluence_11"));
  FLocalizeString::SetLabel(kDesciptionLabel, IsInfluence() ? kChoose : kAllTogether);
  for (size_t i = 0; i < kInfluenceSelectList.size(); ++i) {
    // With one faction the second card is hidden, and the grid is arranged afterwards to suit what
    // is left.
    setActive(kInfluenceSelectList[i], i < factions_.size());
    if (i < factions_.size() && kInfluenceSelectList[i]) kInfluenceSelectList[i]->UpdateSlot(*factions_[i]);
  }
  if (kInfluenceGrid) kInfluenceGrid->reposition();
}

// --- The choice

void UIInfluenceSelectionPopup::Choice_Influence(size_t index) {
  constexpr int32_t kJoin = 3234, kJoinAll = 3246;
  // Without factions there is nothing to choose, and the fallback to the first one below would
  // have no element to take.
  if (factions_.empty()) return;
  PlayParticle();
  // Looks the event up again instead of trusting event_, as it may have ended while the screen was
  // open.
  if (!GameSupport::GetCurrentInfluenceMissionSet()) return TellThatNoneRuns();
  // An index beyond the list falls back to the first faction: with a single one, index 1 also
  // chooses it.
  chosen_ = factions_[index < factions_.size() ? index : 0];
  const FLocalizeString& texts = *FLocalizeString::Instance();
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE,
                         texts.GetText(IsInfluence() ? kJoin : kJoinAll, texts.GetText(chosen_->Name)),
                         {this, &UIInfluenceSelectionPopup::OnMsg_Choice});
}

void UIInfluenceSelectionPopup::PlayParticle() {
  if (!kParticle) return;
  // Switching it off first makes the effect start again when it is still active from an earlier
  // choice.
  setActive(kParticle, false);
  setActive(kParticle, true);
}

void UIInfluenceSelectionPopup::OnMsg_Choice() {
  // chosen_ was set before the message opened, so it is valid when OK arrives here.
  Send_ReqInfluenceChoice(static_cast<uint32_t>(chosen_->No),
                          {this, &UIInfluenceSelectionPopup::OnNetAckInfluenceChoice});
}

void UIInfluenceSelectionPopup::OnNetAckInfluenceChoice(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  Send_ReqGetInfluenceInfo({this, &UIInfluenceSelectionPopup::OnNetGetInfluenceInfo})
      .OnFailed({this, &UIInfluenceSelectionPopup::OnTotalsFailed});
}

// The result is not looked at, because the choice itself has already succeeded.
void UIInfluenceSelectionPopup::OnNetGetInfluenceInfo(int32_t, std::shared_ptr<PktMsgType>) { ShowEvent(); }

// The player has a faction now, also without news of the others.
void UIInfluenceSelectionPopup::ShowEvent() {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  lobby->HideUI("InfluenceSelectionPopup", false);
  lobby->ShowUI("InfluenceMainPopup");
}
