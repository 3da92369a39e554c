/*
 * The frame that minigames share, from set-up to result. Init swaps the usual battle display for
 * the special panel, SeatCharacter builds a hero who can't act, and StartClock counts the time of
 * play. Finish closes the game once, plays a cut-scene and leads to the result; a victory is first
 * reported, and its answer brings the prize. IsEndGame and IsPause are what the clock and the
 * displays go by.
 */
#include "minigames/MiniGameWorld.h"

#include "battle/hud/UISpecialModePanel.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/factory.h"
#include "core/AppMgr.h"
#include "core/FManager.h"
#include "core/input/BaseCustomInput.h"
#include "requests/stages.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(MiniGameWorld)

// --- Set-up

void MiniGameWorld::Init(int32_t tableId, eSTAGETYPE stageType) {
  Super::Init(tableId, stageType);
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(false);
  if (UIPlay) UIPlay->object()->setActive(false);
  UIGame = FManager::Current() ? FManager::Current()->GetUI<UISpecialModePanel>() : nullptr;
  gold_ = 0;
}

namespace {

// Whoever is built asks the account for what is in its hands, so a lent weapon lies there meanwhile.
class LentWeapon {
 public:
  explicit LentWeapon(int32_t tableId) : weapon_(std::make_shared<WeaponData>(kNobodys, tableId)) {
    account().WeaponList.push_back(weapon_);
  }
  ~LentWeapon() { std::erase(account().WeaponList, weapon_); }
  LentWeapon(const LentWeapon&) = delete;
  LentWeapon& operator=(const LentWeapon&) = delete;
  int64_t uid() const { return weapon_->WeaponUID; }

 private:
  static constexpr int64_t kNobodys = std::numeric_limits<int64_t>::max();  // the account's count from 1
  std::shared_ptr<WeaponData> weapon_;
};

::Player* lentCharacter(int32_t tableId) {
  const auto* row = Rows().FindCharacter(tableId);
  if (!row) return nullptr;
  // Has to live until CreatePlayer has returned; its destructor then takes the weapon out of the
  // account again. The hero finds it by the UID set below.
  const LentWeapon weapon(row->InitWeapon);
  const auto hero = std::make_shared<CharData>();
  hero->Init(0, tableId);
  hero->EquipCostumeID = row->InitCostume;
  hero->EquipWeaponUID = weapon.uid();
  return GameSupport::CreatePlayer(hero, false, false);
}

}  // namespace

::Player* MiniGameWorld::SeatCharacter(int32_t tableId) {
  // A character that the player owns comes with their own data, any other one is lent. The result
  // is null if the table doesn't know the id.
  const auto owned = account().GetCharDataByTableID(tableId);
  ::Player* player = owned ? GameSupport::CreatePlayer(owned, false, false) : lentCharacter(tableId);
  Player = player;
  HoldHero();
  return player;
}

// Cut-scenes leave everybody ready to fight.
void MiniGameWorld::HoldHero() {
  if (!Player) return;
  Player->SetKinematicRigidBody(true, false);
  if (Player->MainCollider) Player->MainCollider->Enable(false);
  if (!Player->Input) return;
  Player->Input->Pause(true);
  Player->Input->setEnabled(false);
}

void MiniGameWorld::EndIntro() {
  Super::EndIntro();
  HoldHero();
}

void MiniGameWorld::GiveUp() {
  constexpr int32_t kClosed = 1046251;
  // Also stops the clock and keeps a later Finish from doing anything.
  IsEndGame = true;
  MessagePopup::OK(eTEXTID::TITLE_NOTICE, kClosed, {this, &MiniGameWorld::ToLobby});
}

// --- How it goes

std::string MiniGameWorld::OwnScreen() const { return UIGame ? UIGame->object()->name : ""; }

void MiniGameWorld::Pause(bool pause, bool withTimeScale, Unit* /*exceptUnit*/,
                          bool /*withoutUIPlayWidgetAlpha*/) {
  IsPause = pause;
  time::setScale(pause && withTimeScale ? 0 : 1);
  if (pause) stop("Resume");  // of an earlier wait, or it would end this one
}

void MiniGameWorld::ShowGamePlayUI(int32_t aniIndex, Unit* /*exceptUnit*/) {
  if (IsEndGame) return;
  // Time itself runs on, so the panel can move, while IsPause holds the clock. The wait lasts as
  // long as ShowUI says, or 0 without a panel, and replaces one that is still under way.
  Pause(true, false, nullptr, false);
  restart("Resume", ResumeAfter(UIGame ? UIGame->ShowUI(aniIndex) : 0, false));
}

void MiniGameWorld::StartClock() {
  ProgressTime = GameTime = 0;
  ShowClock();
  restart("clock", RunClock());
}

Routine MiniGameWorld::RunClock() {
  while (true) {
    co_await nextPhysicsStep();
    if (IsEndGame) co_return;
    // A pause skips the step but keeps the routine alive, so the clock goes on from the same
    // value.
    if (IsPause) continue;
    // Steps are weighed by the time scale: at half speed, a step of 0.02 seconds adds 0.01.
    GameTime = ProgressTime += time::kPhysicsStep * time::scale();
    ShowClock();
  }
}

void MiniGameWorld::ShowClock() {
  if (UIGame) UIGame->UpdateTime(TimeSpan::fromSeconds(ProgressTime));
}

// --- How it ends

void MiniGameWorld::Finish(bool won, int32_t gold, const char* cutScene, float wait) {
  // Only the first end counts; a second call, such as a win in the same moment as a loss, changes
  // nothing.
  if (std::exchange(IsEndGame, true)) return;
  gold_ = gold;
  // A defeat is reported at once, a victory only when the result is due, in ShowResultUI.
  if (!won) Send_ReqStageEndFail(milliseconds(ProgressTime));
  PlayDirector(cutScene, {});
  start(LeadToResult(won, wait));
}

Routine MiniGameWorld::LeadToResult(bool won, float wait) {
  co_await seconds(wait);
  if (UIGame) UIGame->SetUIActive(false, false);
  if (won)
    ShowResultUI();
  else
    ShowResult(false, {});
}

void MiniGameWorld::ShowResultUI() {
  Super::ShowResultUI();
  // Noted before the report, because OnNetGameResult works out the prize as a difference: 1000
  // gold before and 1500 after show as 500.
  goldBefore_ = account().UserData->GetGoods(eGOODSTYPE::GOLD);
  crystalsBefore_ = account().UserData->GetGoods(eGOODSTYPE::CASH);
  ReportVictory(gold_, {this, &MiniGameWorld::OnNetGameResult})
      .OnFailed({this, &MiniGameWorld::LeaveUnanswered});
}

void MiniGameWorld::OnNetGameResult(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return account().netFlag ? ToLobby() : GiveUp();  // a server has said why
  const UserData& user = *account().UserData;
  // Missions and boxes bring gold and crystals, too.
  GamePrize prize{static_cast<int32_t>(user.GetGoods(eGOODSTYPE::GOLD) - goldBefore_),
                  static_cast<int32_t>(user.GetGoods(eGOODSTYPE::CASH) - crystalsBefore_),
                  account().RewardList};
  // Gold and crystals already stand in the two amounts, so rewards of type GOODS are left out of
  // the list of things.
  std::erase_if(prize.things, [](const auto& thing) { return thing->Type == toNumber(eREWARDTYPE::GOODS); });
  ShowResult(true, prize);
}
