/*
 * Runs an arena battle in which two teams send one fighter each at a time. Init builds the teams
 * and starts Match, a routine that goes through the fights: Meet shows the pair, TakePlaces sets
 * them up, StartBattle lets them loose, and LeaveBattle clears up once IsBattleStart has fallen.
 * EndGame, which EndByTime and Surrender also use, closes a single fight and drops that flag. Only
 * LeaveBattle sets IsEndGame, when a team has nobody left or the user gave up, and that ends the
 * loop. The winner is read from the fighters' life, not from the event.
 */
#include "battle/world/WorldPVP.h"

#include "assets/ResourceMgr.h"
#include "assets/config/battle_config.h"
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/skills/ActionUSkillBase.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/scenery/EnvObject.h"
#include "battle/scenery/OtherObject.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/arena_voices.h"
#include "battle/world/party_bonuses.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/FSaveData.h"
#include "core/util/scene_objects.h"
#include "engine/math/random.h"
#include "engine/model/animator.h"
#include "rules/arena_power.h"
#include "screens/Director.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(PVPEnemyMgr)
REGISTER_CLASS(WorldPVP)

// Gives the seconds that it takes to come in.
static float open(const char* name) {
  FManager* screens = FManager::Current();
  // A screen that doesn't exist gives 0, so a caller that waits for the result goes on at once.
  FComponent* screen = screens && screens->GetUI<FComponent>(name) ? screens->ShowUI(name) : nullptr;
  return screen ? screen->GetOpenAniTime() : 0;
}
// And those that it takes to go.
static float close(const char* name, bool withAnimation = true) {
  FManager* screens = FManager::Current();
  // Fetched before it is hidden, as its closing time is still asked afterwards. One that isn't
  // showing gives 0.
  FComponent* screen = screens ? screens->GetActiveUI(name) : nullptr;
  if (screen) screens->HideUI(name, withAnimation);
  return screen && withAnimation ? screen->GetCloseAniTime() : 0;
}

// --- Set-up

void WorldPVP::Init(int32_t tableId, eSTAGETYPE stageType) {
  FSaveData& options = *FSaveData::Instance();
  // Saved only while nothing is saved yet: a second Init would otherwise take the forced values
  // below for the user's own choice.
  if (!mSaveAutoTargeting_) mSaveAutoTargeting_ = {options.AutoTargeting, options.AutoTargetingSkill};
  options.AutoTargeting = options.AutoTargetingSkill = true;

  Super::Init(tableId, stageType);
  LoadMusic("BGM/snd_bgm_pvp_01.ogg", "");
  SetGameSpeed(1);
  IsFriendPVP = UIValue::Instance()->GetValue<EParamType::IsFriendPVP>().value_or(false);
  RememberRecord();
  EnemyMgr = PVPEnemyMgr;
  if (EnemyMgr) EnemyMgr->Clear();
  if (FManager* screens = FManager::Current())
    UIPVP = dynamic_cast<ArenaPanel*>(screens->GetUI<FComponent>("ArenaPlayPanel"));
  if (UIPVP) UIPVP->InitCheer();
  // Without animation, since Match opens the screens itself when their turn comes. UIPVP has been
  // looked up before.
  for (const char* name : {"GamePlayPanel", "ArenaVsPanel", "ArenaPlayPanel", "ArenaResultPopup"})
    close(name, false);

  if (!CreateTeams()) {
    log::error("The arena lacks a team; back to the lobby");
    // The return below skips the removal at the end of Init; a value left behind would be read by
    // the next arena battle as its own.
    UIValue::Instance()->RemoveValue(EParamType::IsFriendPVP);
    return ToLobby();
  }
  // Needs the characters of both teams and the panel, which takes over the rates for cheers.
  AddBadges();
  // One item for each entry, in the list's order: StartCheer uses the same index for the text in
  // CheerEffDescList.
  for (const int32_t set : battleConfig().CheerEffBOList)
    mBOCheers_.push_back(std::make_shared<BOItem>(set, GetCurrentPlayerTeamCharOrNull()));
  mPlayerTagObj_ = ResourceMgr::CreateFromAssetBundle("unit", "Unit/PVPPlayerTag");
  ShowTag(false);
  // Match waits a second before it touches the fighters, so PostInit and EndIntro below are
  // through by then.
  start(Match());
  PostInit();
  EndIntro();
  UIValue::Instance()->RemoveValue(EParamType::IsFriendPVP);  // the teams have asked for it
}

void WorldPVP::RememberRecord() {
  const UserBattleData& record = *account().UserBattleData;
  AddGrade = record.Now_Score;
  AddCoin = account().UserData->GetGoods(eGOODSTYPE::BATTLECOIN);
  PromoteState = record.Now_PromotionRemainCnt > 0 ? ePromoteState::Testing : ePromoteState::None;
  mBeforeStreak_ = record.SR_BestWinningStreak;
  // An id below 1 is looked up as grade 1. When no row is found, CurrentGrade keeps its value.
  ParamBeforeGrade = Rows().FindArenaGrade(std::max(1, record.Now_GradeId));
  if (ParamBeforeGrade) CurrentGrade = ParamBeforeGrade->Grade;
}

bool WorldPVP::CreateTeams() {
  for (const eLayer layer : {eLayer::Enemy, eLayer::EnemyGate})
    Utility::SetPhysicsLayerCollision(eLayer::Player, layer);
  account().SetCardFormationData(account().UserData->ArenaCardFormationID);
  SharedList<CharData> own;
  if (AsTestScene) {
    using namespace arena_test_teams;
    own = Own(Create(PlayerTeam, PlayerNpcCharRndTableID, RandomCharacters));
    // The made-up opponents are put where a real match has them, so the code below and AddBadges
    // needn't know the difference.
    account().MatchTeam->charlist = Create(OpponentTeam, OpponentNpcCharRndTableID, RandomCharacters);
    account().MatchTeam->UserNickName = "Duskwick";
    account().MatchTeam->UserLv = 99;
  } else {
    for (const int64_t uid : account().TeamcharList) own.push_back(account().GetCharData(uid));
  }
  mPlayerTeam_.Create(own);
  mOpponentTeam_.Create(*account().MatchTeam, UsesAllSkills());
  // The opponents don't begin when the own team can't. False sends Init back to the lobby.
  return mPlayerTeam_.Begin() && mOpponentTeam_.Begin();
}

void WorldPVP::AddBadges() {
  using enum eBadgeOptType;
  AddBadgeStats(PlayerChars(), GameSupport::GetEquipBadgeList(eContentsPosKind::ARENA),
                [this](eBadgeOptType kind, float rate) {
                  // Rates add up: calls with 0.05 and 0.1 raise AddHpRate by 0.15, which
                  // LeaveBattle gives to a winner. It stands before the test for the panel because
                  // it doesn't need one.
                  if (kind == WinRecoveryHP) mPlayerTeam_.AddHpRate += rate;
                  if (!UIPVP) return;
                  if (kind == CheerAddRate) UIPVP->AddCheerRate += rate;
                  if (kind == CheerRegenRate) UIPVP->AddCheerRegenRate += rate;
                  if (kind == CheerEffUp) UIPVP->AddCheerValueUpRate += rate;
                });
  // Just the recovery counts here; the rates for cheers belong to the user's panel.
  AddBadgeStats(OpponentChars(), account().MatchTeam->badgelist, [this](eBadgeOptType kind, float rate) {
    if (kind == WinRecoveryHP) mOpponentTeam_.AddHpRate += rate;
  });
}

// --- The match

std::vector<Player*> WorldPVP::Fighters() const {
  // At most two, the own fighter first. A team without a current one is left out, so loops over
  // the result need no test for null.
  std::vector<::Player*> both;
  for (const ArenaTeam* team : {&mPlayerTeam_, &mOpponentTeam_})
    if (::Player* fighter = team->Current()) both.push_back(fighter);
  return both;
}

int32_t WorldPVP::GetPlayerIndexByTableId(int32_t tableId) const {
  for (int32_t slot = 0; slot < ArenaTeam::kSlots; ++slot) {
    const ::Player* one = PlayerChars()[static_cast<size_t>(slot)];
    // The one who is fighting now is passed over, so asking for its table id gives -1 unless
    // another slot has the same.
    if (one && one->tableId == tableId && slot != CurPlayerCharIndex()) return slot;
  }
  return -1;
}

std::vector<World::Character> WorldPVP::GetCharacters() const {
  std::vector<Character> all;
  // Takes in those who still wait for their turn, not just the current pair. Cards are read from
  // the characters and not from the account, which covers the opponents as well.
  for (const ArenaTeam* team : {&mPlayerTeam_, &mOpponentTeam_})
    for (const ::Player* one : team->Chars) {
      if (!one) continue;
      Character& character = all.emplace_back(Character{one->tableId, {}});
      for (const auto& card : one->ListEquipCard) character.cardIds.push_back(card->TableID);
    }
  return all;
}

SceneObject* WorldPVP::GetPlayPanel() const {
  // Init got UIPVP by a cast from a screen component, and this casts back; a null passes through
  // as null.
  const auto* screen = dynamic_cast<const Component*>(UIPVP);
  return screen ? screen->object() : nullptr;
}

void WorldPVP::AllUnitRetarget() {
  for (::Player* fighter : Fighters()) fighter->Retarget();
}

Routine WorldPVP::Match() {
  while (!IsEndGame) {
    co_await seconds(1);
    Meet();
    co_await seconds(5);
    TakePlaces();
    co_await seconds(close("ArenaVsPanel"));
    const float comesIn = open("ArenaPlayPanel");
    // The clock is filled anew for each pair, while TotalGameTime keeps counting over all fights.
    mRemainTime_ = battleConfig().ArenaTime;
    if (UIPVP) UIPVP->UpdateTimer(mRemainTime_);
    for (::Player* fighter : Fighters()) {
      fighter->OnGameStart();
      fighter->OnMissionStart();
    }
    co_await seconds(comesIn);
    // After a surrender StartBattle returns without setting IsBattleStart, so the wait below is
    // skipped and LeaveBattle ends the match.
    StartBattle();
    while (IsBattleStart) co_await nextFrame();
    co_await seconds(1.5f);
    LeaveBattle();
  }
}

// They show themselves far from each other, and only the portraits see them.
void WorldPVP::Meet() {
  // The last fight may have run faster; StartBattle sets the chosen speed again.
  SetGameSpeed(1);
  if (InGameCamera)
    for (const eLayer layer : {eLayer::Player, eLayer::Enemy, eLayer::TransparentFX})
      InGameCamera->ExcludCullingMask(toNumber(layer));
  // Must come before the loops below, which compare each fighter with Player and read its
  // ChangeWeaponName.
  Player = GetCurrentPlayerTeamCharOrNull();
  const std::pair<ArenaTeam*, float> sides[] = {{&mPlayerTeam_, -1.0f}, {&mOpponentTeam_, 1.0f}};
  for (const auto& [team, side] : sides) {
    ::Player& fighter = *team->Current();
    // The own fighter goes to x = -20 and the opponent to x = 20, so they stand 40 apart and
    // neither gets into the other's portrait.
    fighter.SetInitialPosition({side * 20, 0, 0}, Quat::euler({0, 180, 0}), fighter.scale);
    // Physics must not move them while they pose; TakePlaces takes this back.
    fighter.alwaysKinematic = true;
    fighter.SetKinematicRigidBody(true, false);
    if (fighter.costumeUnit) fighter.costumeUnit->ChangeAllWeaponName(Player->ChangeWeaponName);
    fighter.Activate();
    fighter.InitSupporterCoolTimeDecRate();
    // Who steps in for a fallen one inherits its points. LeaveBattle sets the winner's
    // BeforeCharIndex to -1, so that a fighter who stays doesn't get them again.
    if (const ::Player* before = team->Before()) fighter.AddSp(before->curSp);
  }
  ::Player* opponent = GetCurrentOpponentTeamCharOrNull();
  Player->SetMainTarget(opponent);
  opponent->SetMainTarget(Player);
  for (const auto& [team, side] : sides) {
    ::Player* fighter = team->Current();
    fighter->lookTargetOnHit = true;
    fighter->EnableBoneFace();
    // Each side has a name of its own, so that TakePlaces can stop both.
    restart(fighter == Player ? "PlayerWeapon" : "OpponentWeapon", HoldWeapon(fighter));
    constexpr int32_t kTall = 8;
    ShowPortrait(fighter == Player ? 0 : 1, *fighter,
                 {side * 0.25f, fighter->tableId == kTall ? 1.3f : 1.15f, 3}, 180);
    if (EnemyMgr) EnemyMgr->AddEnemy(fighter);
  }
  if (InGameCamera) InGameCamera->SetPlayer(Player);
  // While this flag is set, onFrame moves the lips of the own fighter; TakePlaces clears it.
  mbPlayingVoice_ = arena_voices::Enter(*Player, *opponent);
  open("ArenaVsPanel");
}

void WorldPVP::ShowPortrait(size_t camera, ::Player& character, const Vec3& place, float yaw) {
  Camera* portrait = camera < CamRenderTex.size() ? CamRenderTex[camera].get() : nullptr;
  if (!portrait) return;
  portrait->size = character.PVPRenderTexCamSize;
  // The parent is set first because place and yaw are meant relative to the character: 3 in front
  // of it and turned by 180 degrees, the camera looks back at its face.
  portrait->object()->setParent(character.object());
  Utility::InitTransform(portrait->object(), place, Quat::euler({0, yaw, 0}), {1, 1, 1});
  portrait->object()->setActive(true);
}

Routine WorldPVP::HoldWeapon(Ref<::Player> fighter) {
  co_await seconds(fighter->PlayAniImmediate(eAnimation::Lobby_Weapon, eFaceAnimation::Weapon, 0));
  // The fighter may be gone after the wait, hence the test of the Ref.
  if (fighter) fighter->PlayAniImmediate(eAnimation::Lobby_Weapon_Idle, eFaceAnimation::Weapon_Idle, 0);
}

void WorldPVP::TakePlaces() {
  // Stopped first: a HoldWeapon that is still waiting would otherwise put its idle pose over the
  // stance for the fight.
  stop("PlayerWeapon");
  stop("OpponentWeapon");
  mbPlayingVoice_ = false;
  if (InGameCamera) InGameCamera->RestoreCullingMask();
  for (Camera* portrait : CamRenderTex)
    if (portrait) portrait->object()->setActive(false);
  for (::Player* fighter : Fighters()) {
    const bool isOwn = fighter == Player;
    fighter->EnableDefaultFace();
    if (Animator* face = fighter->aniEvent ? fighter->aniEvent->aniFace() : nullptr) face->stop();
    fighter->alwaysKinematic = false;
    fighter->SetInitialPosition(isOwn ? StartPlayerPos : StartOpponentPos,
                                Quat::euler({0, isOwn ? 90.0f : -90.0f, 0}), fighter->scale);
    fighter->SetGroundedRigidBody();
    fighter->PlayAniImmediate(eAnimation::AttackIdle01);
  }
}

// --- A fight

void WorldPVP::ChangeGameSpeed(int32_t speedType) {
  const std::vector<float>& speeds = battleConfig().ArenaGameSpeed;
  if (speedType < 0 || speeds.empty()) return;
  account().PVPGameSpeedType = speedType;
  // A type past the end takes the last speed: with three speeds, type 5 gives the one at index 2,
  // while the account keeps the 5.
  SetGameSpeed(speeds[std::min(static_cast<size_t>(speedType), speeds.size() - 1)]);
}

void WorldPVP::StartBattle() {
  if (mbSurrender_) return;
  IsBattleStart = true;
  // ProcessingEnd is still set from the fight before; left so, IsOver would stay true and
  // Surrender would be refused.
  IsAnyPlayerDead = ProcessingEnd = false;
  ChangeGameSpeed(account().PVPGameSpeedType);
  mTimer_.stop();
  mTimer_ = start(CountDown());
  for (::Player* fighter : Fighters()) {
    if (fighter->Input) fighter->Input->Pause(false);  // of one who fell with its opponent, and won
    fighter->StartBT();
  }
  ShowTag(true);
}

Routine WorldPVP::CountDown() {
  // The first second is taken off at once and each step then waits, so 60 seconds show 59
  // immediately and still last 60. From 2.5 the third step reaches -0.5, which is shown as 0.
  while (mRemainTime_ > 0) {
    if (!Director::IsPlaying()) {
      // Without damage the clock holds while TotalGameTime goes on; in a cut-scene both stand
      // still.
      if (EnableDamage) mRemainTime_ -= 1;
      if (UIPVP) UIPVP->UpdateTimer(std::max(0.0f, mRemainTime_));
      TotalGameTime += 1;
    }
    co_await seconds(1);
  }
  EndByTime();
}

void WorldPVP::Fell(::Player& fighter) {
  // Zero life is what EndGame and LeaveBattle go by to find the loser, so it has to be set before
  // EndGame is called.
  fighter.curHp = 0;
  fighter.PlayAniImmediate(eAnimation::Die);
}

void WorldPVP::EndByTime() {
  ProcessingEnd = true;  // who is just falling reports it when its action is cancelled
  mRemainTime_ = 0;
  for (::Player* fighter : Fighters()) {
    fighter->StopBT();
    fighter->HideAllClone();
    fighter->actionSystem->CancelCurrentAction();
  }
  ::Player &own = *GetCurrentPlayerTeamCharOrNull(), &opponent = *GetCurrentOpponentTeamCharOrNull();
  // Shares of life are compared, not points: 300 of 1000 loses against 200 of 500. With equal
  // shares the opponent falls and the user wins.
  Fell(own.curHp / own.maxHp < opponent.curHp / opponent.maxHp ? own : opponent);
  EndGame(eEventType::EVENT_GAME_PLAYER_DEAD);
}

void WorldPVP::Surrender() {
  ::Player *own = GetCurrentPlayerTeamCharOrNull(), *opponent = GetCurrentOpponentTeamCharOrNull();
  if (mbSurrender_ || IsOver() || !own || !opponent) return;
  mbSurrender_ = ProcessingEnd = true;  // an opponent who is just falling doesn't end it a second time
  for (::Player* fighter : Fighters()) fighter->OnPVPSurrender();
  // EndGame takes an opponent without life for a victory, so one who has just fallen must be
  // raised before it is called.
  if (opponent->curHp <= 0) opponent->SetAlive();
  Fell(*own);
  EndGame(eEventType::EVENT_GAME_PLAYER_DEAD);
}

void WorldPVP::EndGame(eEventType /*eventType*/) {
  // IsEndGame is set at the end of the whole match, so this lets the end of each single fight
  // through.
  if (IsEndGame) return;
  // Match waits for this and goes on to LeaveBattle after a short pause.
  IsBattleStart = false;
  mTimer_.stop();
  if (InGameCamera) InGameCamera->ResetPostProcess();
  ShowTag(false);
  for (::Player* fighter : Fighters()) {
    fighter->StopBT();
    fighter->OnAfterPVPBattle();
    auto* ultimate = fighter->UsingUltimateSkill
                         ? fighter->actionSystem->GetAction<ActionUSkillBase>(eActionCommand::USkill01)
                         : nullptr;
    if (ultimate) ultimate->ForceEnd(true);
  }
  ::Player *own = GetCurrentPlayerTeamCharOrNull(), *opponent = GetCurrentOpponentTeamCharOrNull();
  const bool isWon = opponent->curHp <= 0;  // also when both fell
  ::Player &winner = isWon ? *own : *opponent, &loser = isWon ? *opponent : *own;
  ++winner.PVPWinCount;
  loser.actionSystem->CancelCurrentAction();
  loser.InitSupporterCoolTime(true);
  if (ProjectileMgr) ProjectileMgr->DestroyAllProjectile(false);
  EffectManager::Instance()->StopAll("Effect/Character/prf_fx_tavik_dna_ring");
  // When both fell, the winner is raised here, before the panel reads its life below.
  if (winner.curHp <= 0) winner.SetAlive();
  if (!UIPVP) return;
  UIPVP->AddPlayerHp(winner);
  UIPVP->ShowBattleResult(isWon);
}

void WorldPVP::LeaveBattle() {
  // Has to come before Next, after which Fighters would give the newcomer and the fallen one would
  // stay in the scene.
  for (::Player* fighter : Fighters()) {
    fighter->actionSystem->CancelCurrentAction();
    fighter->DeactivateAllPlayerMinion();
    fighter->Deactivate();
  }
  const bool isWon = !mbSurrender_ && GetCurrentOpponentTeamCharOrNull()->curHp <= 0;
  ArenaTeam &winner = isWon ? mPlayerTeam_ : mOpponentTeam_, &loser = isWon ? mOpponentTeam_ : mPlayerTeam_;
  // Next isn't called after a surrender, however many fighters are left. Otherwise it moves the
  // loser's team on, and false means that nobody is left.
  IsEndGame = mbSurrender_ || !loser.Next();
  winner.BeforeCharIndex = -1;
  if (!IsEndGame) {
    if (winner.Current()->curHp <= 0) winner.Current()->SetAlive();
    // Only between fights; at the end of the match the recovery is left out.
    winner.Current()->AddHpPerCost(eToExecuteType::Unit, winner.AddHpRate);
  }
  if (UIPVP) UIPVP->HideBattleResult();
  close("ArenaPlayPanel", !IsEndGame);
  if (!IsEndGame) return;
  ProcessingEnd = true;
  ShowTeam(isWon);
  SendResult();
}

void WorldPVP::ShowTag(bool show) {
  if (mPlayerTagObj_) mPlayerTagObj_->setActive(show);
}

void WorldPVP::onFrame() {
  Super::onFrame();
  if (mbPlayingVoice_ && Player) arena_voices::MoveLips(*Player);
  // The tag is shown from StartBattle to EndGame, so the correction of heights below runs just
  // during a fight, and only when the tag exists.
  if (IsEndGame || !mPlayerTagObj_ || !mPlayerTagObj_->active()) return;
  if (Player)
    mPlayerTagObj_->setWorldPosition(Player->object()->worldPosition() + Vec3{0, Player->Height + 0.6f, 0});
  for (::Player* fighter : Fighters()) {
    const Vec3 here = fighter->object()->worldPosition();
    // One who has sunk below the ground, say to y = -0.4, is put back to 0 at the same x and z.
    if (here.y < 0) fighter->object()->setWorldPosition({here.x, 0, here.z});
  }
}

// --- Cheers

bool WorldPVP::StartCheer() {
  // Nobody is cheered on once either fighter has fallen or is falling. False tells the caller that
  // no cheer took place.
  for (const ::Player* fighter : Fighters()) {
    const ActionBase* action = fighter->actionSystem->peek();
    if (fighter->curHp <= 0 || (action && action->actionCommand == eActionCommand::Die)) return false;
  }
  ::Player* fighter = GetCurrentPlayerTeamCharOrNull();
  if (!fighter || mBOCheers_.empty()) return false;
  const auto chosen = static_cast<size_t>(random::below(0, static_cast<int32_t>(mBOCheers_.size())));
  BOItem& cheer = *mBOCheers_[chosen];
  if (UIPVP && UIPVP->AddCheerValueUpRate > 0) cheer.AddBattleOptionValue1(UIPVP->AddCheerValueUpRate);
  // Set at each use: the items live through the whole match, while the fighter changes between
  // fights.
  cheer.SetOwner(fighter);
  cheer.ChangeSender(fighter);
  cheer.Execute(eBOTimingType::Use, 0, false, false);
  // The list of texts may be shorter than that of effects; the cheer then works without a text. A
  // value of 0.15 is shown as 15.
  if (UIPVP && chosen < battleConfig().CheerEffDescList.size() && !cheer.ListBattleOptionData.empty())
    UIPVP->ShowCheerBuff(fillIn(TextOf(battleConfig().CheerEffDescList[chosen]),
                                cheer.ListBattleOptionData.front()->value * 100));
  restart("Cheer", Cheer());
  return true;
}

Routine WorldPVP::Cheer() {
  const auto cheer = arena_voices::CheerOn(mPlayerTeam_);
  // A restart may have cut off the last cheer before it hid its bubble, so all of them are cleared
  // first.
  for (int32_t slot = 0; UIPVP && slot < ArenaTeam::kSlots; ++slot) UIPVP->ShowSpeak(slot, false);
  if (!cheer || cheer->seconds <= 0 || !UIPVP) co_return;
  UIPVP->ShowSpeak(cheer->slot, true);
  co_await seconds(cheer->seconds);
  UIPVP->ShowSpeak(cheer->slot, false);
}

// --- Leaving

void WorldPVP::RestoreOptions() {
  // ToLobby and onDestroyed both come here. The reset below makes the second call do nothing, so
  // it can't overwrite what the user has chosen since.
  if (!mSaveAutoTargeting_) return;
  FSaveData::Instance()->AutoTargeting = mSaveAutoTargeting_->attacks;
  FSaveData::Instance()->AutoTargetingSkill = mSaveAutoTargeting_->skills;
  mSaveAutoTargeting_.reset();
}

void WorldPVP::ToLobby() {
  GameSpeed = 1;
  RestoreOptions();
  for (const char* name : {"ArenaVsPanel", "ArenaPlayPanel", "ArenaResultPopup"}) close(name, false);
  Super::ToLobby();
}

// A lost connection leaves without ToLobby.
void WorldPVP::onDestroyed() {
  RestoreOptions();
  Super::onDestroyed();
}
