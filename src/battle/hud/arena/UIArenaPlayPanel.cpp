/*
 * Connects a running arena match with its screen. InitComponent sets what holds for the whole
 * match, Renewal refreshes both teams and clears what the last fight left, and the ArenaPanel
 * calls in between pass single changes on to the team, cheer and supporter parts. Presses go the
 * other way, to WorldPVP, mostly after a check that the fight allows them. The world is looked up
 * anew in each method that needs it, and without one these do nothing.
 */
#include "battle/hud/arena/UIArenaPlayPanel.h"

#include "assets/config/battle_config.h"
#include "battle/world/WorldPVP.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/widgets/tweens.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaPlayPanel)
SCREEN_LAYOUT(UIArenaPlayPanel, {.scenes = {"Stage"}, .values = {{"Type", "Fixed"}}})

void UIArenaPlayPanel::onCreated() {
  Super::onCreated();
  if (TabGameSpeed) TabGameSpeed->EventCallBack = {this, &UIArenaPlayPanel::OnTabGameSpeed};
}

void UIArenaPlayPanel::onShown() {
  InitComponent();
  Super::onShown();
}

void UIArenaPlayPanel::InitComponent() {
  const WorldPVP* world = WorldPVP::Running();
  if (!world) return;
  // Friendly matches show neither buff, even if the account has them.
  Utility::SetActive(SprAtkBuff, !world->IsFriendPVP && account().ArenaATK_Buff_Flag);
  Utility::SetActive(SprDefBuff, !world->IsFriendPVP && account().ArenaDEF_Buff_Flag);
  if (PlayerTeamInfo) PlayerTeamInfo->SetOwner(account().UserData->Level, account().UserData->NickName);
  if (OpponentTeamInfo)
    OpponentTeamInfo->SetOwner(account().MatchTeam->UserLv, account().MatchTeam->UserNickName);
  if (!TabGameSpeed) return;
  const std::vector<float>& speeds = battleConfig().ArenaGameSpeed;
  // One label per configured speed, by its place in the list: 1.5 becomes "x1.5" and 2 becomes
  // "x2".
  for (size_t i = 0; i < speeds.size(); ++i)
    TabGameSpeed->SetTabLabel(static_cast<int32_t>(i), fillIn("x{0:0.#}", speeds[i]));
  // Sent as a Click because OnTabGameSpeed turns Enable away; the saved speed would otherwise not
  // reach the world.
  TabGameSpeed->SetTab(account().PVPGameSpeedType, SelectEvent::Click);
}

void UIArenaPlayPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const WorldPVP* world = WorldPVP::Running();
  if (!world) return;
  // The user's side leans to -1, the opponent's to 1; the supporter button below follows the
  // user's fighter only.
  if (PlayerTeamInfo) PlayerTeamInfo->SetTeam(world->PlayerChars(), world->CurPlayerCharIndex(), -1);
  if (OpponentTeamInfo) OpponentTeamInfo->SetTeam(world->OpponentChars(), world->CurOpponentCharIndex(), 1);
  if (kSupporter) kSupporter->SetPlayer(world->GetCurrentPlayerTeamCharOrNull());
  HideBattleResult();
  HideCheerBuff();
}

// --- What the fight tells

// Whoever waits heals, too, and its side shows another one.
ArenaTeamInfo* UIArenaPlayPanel::SideOf(const Player& player) const {
  const WorldPVP* world = WorldPVP::Running();
  if (!world) return nullptr;
  // Compared by address, so it has to be the very object that the world holds as its current
  // fighter. For others the result is null, and the callers then skip the update.
  if (&player == world->GetCurrentPlayerTeamCharOrNull()) return PlayerTeamInfo;
  return &player == world->GetCurrentOpponentTeamCharOrNull() ? OpponentTeamInfo.get() : nullptr;
}

void UIArenaPlayPanel::AddPlayerHp(const Player& player) {
  // Losses arrive here as well, through SubPlayerHp, since ShowHp reads the current value and
  // needs no direction.
  if (const ArenaTeamInfo* side = SideOf(player)) side->ShowHp(player);
}
void UIArenaPlayPanel::AddPlayerSp(const Player& player) {
  if (ArenaTeamInfo* side = SideOf(player)) side->ShowSp(player);
}
void UIArenaPlayPanel::SubPlayerSp(const Player& player, float) {
  // The value from before isn't needed; DecreasePlayerSp ends up here, too.
  if (ArenaTeamInfo* side = SideOf(player)) side->ShowSpentSp(player);
}

void UIArenaPlayPanel::ShowSkillName(Unit* owner, const std::string& name, eSkillNameType type) {
  // The owner may be a unit that is no Player; the cast then gives null and no name is shown.
  const auto* player = dynamic_cast<const Player*>(owner);
  const ArenaTeamInfo* side = player ? SideOf(*player) : nullptr;
  if (side && side->kSkillName && !name.empty() && isShown()) side->kSkillName->Show(name, type);
}

void UIArenaPlayPanel::UpdateTimer(float remainTime) {
  // 95 seconds are shown as 01:35.
  const int32_t whole = toInt(remainTime);
  FLocalizeString::SetLabel(LbRemainTime, "{0:D2}:{1:D2}", whole / 60, whole % 60);
}

void UIArenaPlayPanel::ShowBattleResult(bool win) {
  HideCheerBuff();
  GameSupport::TweenerPlay(win ? AniBattleWin : AniBattleDefeat);
}
void UIArenaPlayPanel::HideBattleResult() {
  Utility::SetActive(AniBattleWin, false);
  Utility::SetActive(AniBattleDefeat, false);
}

// --- What the user does

// Not between fights, and not while somebody falls.
bool UIArenaPlayPanel::MayAct() const {
  const WorldPVP* world = WorldPVP::Running();
  return world && world->IsFighting() && !world->IsAnyPlayerDead;
}

void UIArenaPlayPanel::InitCheer() {
  if (kCheer) kCheer->InitCheer();
}
void UIArenaPlayPanel::AddCheerUp() {
  // With CheerAddGauge at 10 and a rate of 0.5, this adds 15. The gauge shows it with the next
  // physics step.
  if (kCheer) kCheer->Add(battleConfig().CheerAddGauge * (1 + AddCheerRate));
}
void UIArenaPlayPanel::onPhysicsStep() {
  if (kCheer) kCheer->Step(AddCheerRegenRate);
}

void UIArenaPlayPanel::OnBtnCheer() {
  // The order matters: MayAct proves that a world is running before it is used, and StartCheer
  // comes last because it acts. If it refuses, the gauge stays full and the user can try again.
  if (!kCheer || !kCheer->IsFull() || !MayAct() || !WorldPVP::Running()->StartCheer()) return;
  kCheer->PlayCheer();
  // Empties the gauge and disables the button until it has filled again.
  kCheer->InitCheer();
}
void UIArenaPlayPanel::ShowCheerBuff(const std::string& text) {
  if (kCheer) kCheer->ShowCheerBuff(text);
}
void UIArenaPlayPanel::HideCheerBuff() {
  if (kCheer) kCheer->HideCheerBuff();
}
void UIArenaPlayPanel::ShowSpeak(int32_t slot, bool isShown) {
  // Only the user's team speaks here; a slot outside its places is ignored.
  if (PlayerTeamInfo && slot >= 0 && slot < std::ssize(PlayerTeamInfo->CharInfos))
    PlayerTeamInfo->CharInfos[static_cast<size_t>(slot)].ShowSpeak(isShown);
}

void UIArenaPlayPanel::OnBtnSupporter() {
  if (kSupporter && MayAct()) kSupporter->Call();
}
void UIArenaPlayPanel::UpdateSupporterCoolTime(float coolTime, float maxCoolTime) {
  if (kSupporter) kSupporter->UpdateSupporterCoolTime(coolTime, maxCoolTime);
}
void UIArenaPlayPanel::SupporterSpeak(float seconds) {
  if (kSupporter) kSupporter->SupporterSpeak(seconds);
}

bool UIArenaPlayPanel::OnTabGameSpeed(int32_t nSelect, SelectEvent event) {
  WorldPVP* world = WorldPVP::Running();
  // Enable is refused, so only other events, such as a click, change the speed of the fight.
  if (!world || event == SelectEvent::Enable) return false;
  world->ChangeGameSpeed(nSelect);
  return true;
}

// Who is about to win with an ultimate skill, or to lose by one, stays.
void UIArenaPlayPanel::OnBtnSurrender() {
  const WorldPVP* world = WorldPVP::Running();
  if (!world) return;
  for (const Player* fighter :
       {world->GetCurrentPlayerTeamCharOrNull(), world->GetCurrentOpponentTeamCharOrNull()})
    if (fighter && fighter->curSp >= battleConfig().USMaxSP) return;
  constexpr int32_t kMatch = 3174, kFriendlyMatch = 3222;
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, world->IsFriendPVP ? kFriendlyMatch : kMatch,
                         {this, &UIArenaPlayPanel::Surrender});
}
void UIArenaPlayPanel::Surrender() {
  // Looked up again, because the match may have ended while the question was open.
  if (WorldPVP* world = WorldPVP::Running()) world->Surrender();
}
