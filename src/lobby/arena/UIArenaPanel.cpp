/*
 * Guards the ways into the arena and its tower by the progress of the prologue, which is done from
 * 100 on. InitComponent sets up the tower's part when the panel is shown, while Renewal draws the
 * gauge and the arena's lock. Both entrances check the prologue, note their mode in
 * CardFormationType on the shared UIValue board, and open the next screen from the answer to a
 * request; the tower skips the request when there is no friend to ask about.
 */
#include "lobby/arena/UIArenaPanel.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/screen_links.h"
#include "requests/arena.h"
#include "requests/friends.h"
#include "rules/arena_season.h"
#include "rules/stage_suggestions.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaPanel)
SCREEN_LAYOUT(UIArenaPanel, {.scenes = {"Lobby"}, .values = {{"Type", "Panel"}}})

using enum ePANELTYPE;

static constexpr int32_t kWhole = 100;  // of the prologue
static UIValue& board() { return *UIValue::Instance(); }

static int32_t prologue() {
  // Either switch reports the whole prologue whatever the record says. The gauge, the lock and
  // both entrances read the progress through this function, so they agree.
  const bool isSkipped = CurrentGameConfig().TestMode || AppMgr::Instance()->Review;
  return isSkipped ? kWhole : account().UserData->ArenaPrologueValue;
}

static bool isPrologueDone() {
  const bool isDone = prologue() >= kWhole;
  // The check also shows a message when the prologue is unfinished, so it belongs in click
  // handlers. Renewal compares the number itself and stays silent.
  if (!isDone) MessageToastPopup::Show(eTEXTID::NEEDS_ARENA_PROLOGUE);
  return isDone;
}

void UIArenaPanel::onShown() {
  InitComponent();
  Super::onShown();
}

// The tower tells why it is locked, so it is asked once.
void UIArenaPanel::InitComponent() {
  Utility::SetActive(kArenaTowerRoot, false);  // its motions begin anew
  Utility::SetActive(kArenaTowerRoot, true);
  Utility::SetActive(ArenaTowerLockObj, GameSupport::IsLockArenaTower());
}

void UIArenaPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const int32_t done = prologue();
  const bool isOpen = done >= kWhole;
  if (kPrologueGaugeUnit) {
    // The gauge takes a share and the text takes the percentage: 45 gives 0.45 and 45.
    kPrologueGaugeUnit->InitGaugeUnit(static_cast<float>(done) * 0.01f, 1);
    kPrologueGaugeUnit->SetText(FLocalizeString::Instance()->GetText(eTEXTID::PERCENT_TEXT, done));
  }
  // The list names its element type because a gauge and labels have no common type to deduce.
  // These hints and the lock below go away together at 100.
  for (const Component* hint :
       std::initializer_list<const Component*>{kPrologueGaugeUnit, kPrologueGaugeLabel, kArenaOpenToolTipLb})
    setActive(hint, !isOpen);
  Utility::SetActive(kArenaLockObj, !isOpen);
}

// The suggestion follows the main story, so it can be one of its stages.
static int32_t nextOfPrologue() {
  const auto isPrologue = [](const GameTable::Stage::Param& stage) {
    return stage.StageType == toNumber(eSTAGETYPE::STAGE_PVP_PROLOGUE);
  };
  const int32_t suggested = GameSupport::GetStorySuitableStageID(eSTAGETYPE::STAGE_PVP_PROLOGUE);
  const auto *stage = Rows().FindStage(suggested), *first = Rows().FindStage(isPrologue);
  // The suggestion is kept if its row is a prologue stage. Otherwise the first prologue stage of
  // the table takes its place, and if the table has none, the suggestion stands after all.
  return first && !(stage && isPrologue(*stage)) ? first->ID : suggested;
}

void UIArenaPanel::OnClick_PrologueStageBtn() {
  constexpr int32_t kPrologue = 1;
  board().SetValue<EParamType::ArenaPrologueStageID>(nextOfPrologue());
  board().SetValue<EParamType::EventStagePopupType>(kPrologue);
  board().SetValue<EParamType::CardFormationType>(eCharSelectFlag::STAGE);
  lobby_panels::Show(EVENT_STORY_STAGE);
}

// --- The arena

void UIArenaPanel::OnClick_BattleArenaBtn() {
  if (!isPrologueDone()) return;
  board().SetValue<EParamType::CardFormationType>(eCharSelectFlag::ARENA);
  Send_ReqArenaRankingList(account().ArenaRankingList->UpdateTM,
                           {this, &UIArenaPanel::OnNetArenaRankingList});
}
void UIArenaPanel::OnNetArenaRankingList(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // The season is looked at when the answer arrives, not at the click, so one that ends in between
  // leads to the title panel.
  lobby_panels::Show(GameSupport::IsArenaPlaying() ? ARENA_MAIN : ARENA_TITLE);
}

// --- The tower, where friends may lend a hero

static std::vector<uint64_t> friendsToAsk() {
  std::vector<uint64_t> uuids;
  // Friends whose team is already in TowerFriendTeamData are left out, as are those without arena
  // info. Of five friends, one without info and two already held, two are asked about.
  for (const auto& somebody : account().CommunityData->FriendList)
    if (somebody->HasArenaInfo && !firstOf(account().TowerFriendTeamData, &TeamData::UUID, somebody->UUID))
      uuids.push_back(static_cast<uint64_t>(somebody->UUID));
  return uuids;
}

void UIArenaPanel::OnClick_BattleTower() {
  // The order matters: an unfinished prologue stops here with its own message, and the tower,
  // which tells why it is locked, is not asked as well.
  if (!isPrologueDone() || GameSupport::IsLockArenaTower()) return;
  board().SetValue<EParamType::CardFormationType>(eCharSelectFlag::ARENATOWER);
  // Cleared before the early return below, so both ways into the tower start with an empty
  // container.
  account().ArenaTowerFriendContainer->Clear();
  const std::vector<uint64_t> uuids = friendsToAsk();
  if (uuids.empty()) return lobby_panels::Show(ARENATOWER);
  Send_ReqCommunityUserArenaInfoGet(GameInfo::eCommunityUserInfoGetType::ARENATOWER, uuids,
                                    {this, &UIArenaPanel::OnNetFriendTeams});
}
void UIArenaPanel::OnNetFriendTeams(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result == 0) lobby_panels::Show(ARENATOWER);
}
