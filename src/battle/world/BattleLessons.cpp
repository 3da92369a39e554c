/*
 * Teaches the player in three early fights. The component hangs on the World, listens to its
 * moments and hands each to the lesson that was current when it was created. The step reached is
 * kept in the user data and decides which moments still count; notices come from the table of
 * tutorials by lesson and step. The second and third lessons can shut the way with barricades and
 * hold the level back until the player has done what is taught, and then ActiveEnemyMgrOnTutorial
 * lets the fight begin.
 */
#include "battle/world/BattleLessons.h"

#include "assets/config/battle_config.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/enemy/Enemy.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/world/BaseEnemyMgr.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/util/texts.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(TutorialBarricade)
REGISTER_CLASS(BattleLessons)

using enum World::eMoment;
using Log = eAnalyticsLogType;

void BattleLessons::onCreated() {
  world_ = get<World>();
  // Read before SetStep, which stores the step under this lesson.
  lesson_ = GameSupport::GetTutorialState();
  // Without a World nothing is subscribed. The lessons run from its moments, so they use world_
  // without asking.
  if (!world_) return;
  SetStep(1);  // whoever was called away begins it anew
  world_->IsLesson = true;
  world_->OnlySkills = lesson_ == eTutorialState::TUTORIAL_STATE_Stage3Clear;
  world_->Moments.add(this, &BattleLessons::OnMoment);
}

int32_t BattleLessons::Step() const { return account().UserData->GetTutorialStep(); }
void BattleLessons::SetStep(int32_t step) const { account().UserData->SetTutorial(toNumber(lesson_), step); }

void BattleLessons::OnMoment(World::eMoment moment) {
  switch (lesson_) {
    using enum eTutorialState;
    case TUTORIAL_STATE_Init: return LearnToStrike(moment);
    case TUTORIAL_STATE_Stage2Clear: return LearnToCallForHelp(moment);
    case TUTORIAL_STATE_Stage3Clear: return LearnSkill(moment);
    default: return;
  }
}

void BattleLessons::Report(Log start, Log clear, World::eMoment moment) const {
  if (moment == Begins || moment == Won) GameSupport::SendAnalyticsLogEvent(moment == Begins ? start : clear);
}

// --- The first fight

void BattleLessons::LearnToStrike(World::eMoment moment) {
  Report(Log::_1_1_Start, Log::_1_1_Clear, moment);
  switch (moment) {
    case Begins:
      // If the help popup opens, the first notice waits for HelpClosed.
      if (!ShowHelp()) ShowTutorialHUD(1, 0);
      return;
    case HelpClosed:
      // The flag is taken back as it is read, so closing the help again later doesn't bring the
      // first notice back.
      if (std::exchange(tellsHowToFight_, false)) ShowTutorialHUD(1, 0);
      return;
    case PlayerWalks: return SetStep(2);
    case PathEnds:
      // The notice is due only between the first steps and the first strike, since PlayerStrikes
      // sets the step to 3.
      if (Step() == 2) ShowTutorialHUD(2, 0);
      return;
    case PlayerStrikes:
      if (world_->UIPlay) world_->UIPlay->HideNotice();
      return SetStep(3);
    case BossComes:
      if (world_->Player) world_->Player->AddSp(battleConfig().USMaxSP);
      return ShowTutorialHUD(3, 0);
    default: return;
  }
}

// How to play, before anything else. False when nobody is to be told.
bool BattleLessons::ShowHelp() {
  FManager* screens = FManager::Current();
  // With the flag off, or without the popup, the lesson goes straight to its first notice. Nothing
  // may be paused in that case, since no HelpClosed would follow.
  if (!AppMgr::Instance()->TutorialBattleHelpFlag || !screens || !screens->GetUI("GamePlayHelpPopup"))
    return false;
  UIValue::Instance()->SetValue<EParamType::ShowHelpPopupInPausePopup>(false);
  tellsHowToFight_ = true;
  world_->Pause(true, true, nullptr, false);  // first: a clip that has begun would stand still, too
  World::ShowScreen("GamePlayHelpPopup");
  return true;
}

// --- The second one

void BattleLessons::LearnToCallForHelp(World::eMoment moment) {
  constexpr int32_t kCallsSupporter = 3;
  Report(Log::_1_2_Start, Log::_1_2_Clear, moment);
  switch (moment) {
    case Prepared:
      // The way is shut only if the player has a supporter with an active skill. Otherwise the
      // call that opens it again could never come.
      if (CanCallForHelp()) ShutTheWay();
      return;
    case Begins: SetStep(2); return ShowTutorialHUD(1, 0);
    case PathEnds:
      if (Step() != 2) return;
      SetStep(kCallsSupporter);
      return ShowTutorialHUD(2, 0);
    case SupporterCalled:
      // The step runs from 1 to 2 at Begins, to 3 at PathEnds and to 4 with the call. A call at 4
      // is ignored, one at 1 or 2 only shortens the wait for the next, and the one at 3 starts the
      // fight.
      if (Step() > kCallsSupporter) return;
      if (Step() < kCallsSupporter) {  // too early: it is soon there again
        if (world_->UIPlay) world_->UIPlay->ContinueSupporterCoolTime(3);
        return;
      }
      SetStep(kCallsSupporter + 1);
      ShowTutorialHUD(kCallsSupporter, 5);
      return ActiveEnemyMgrOnTutorial();
    default: return;
  }
}

bool BattleLessons::CanCallForHelp() const {
  const Player* player = world_->Player;
  return player && player->boSupporter && player->boSupporter->HasActiveSkill();
}

// --- The third one

void BattleLessons::LearnSkill(World::eMoment moment) {
  Report(Log::_1_3_Start, Log::_1_3_Clear, moment);
  switch (moment) {
    case Prepared:
      // Replaces the value from onCreated. Without a partner it turns false, the way stays open,
      // and the later moments of this lesson show nothing.
      world_->OnlySkills = BringPartner();
      if (world_->OnlySkills) ShutTheWay();
      return;
    case Begins:
      if (!world_->OnlySkills) return;
      ShowTutorialHUD(1, 0);
      return World::ShowScreen("SkillTrainingPanel");
    case EnemyGone:
      // Only the first enemy gone ends the training; those who fall later find the flag false.
      if (!std::exchange(world_->OnlySkills, false)) return;
      SetStep(2);
      World::HideScreen("SkillTrainingPanel");
      ShowTutorialHUD(2, 5);
      return ActiveEnemyMgrOnTutorial();
    default: return;
  }
}

// False when there is none.
bool BattleLessons::BringPartner() {
  constexpr int32_t kPartner = 3;
  BaseEnemyMgr* level = world_->EnemyMgr;
  Enemy* enemy = level && world_->Player ? level->CreateEnemy(kPartner) : nullptr;
  if (!enemy) return false;
  const SceneObject& here = *world_->object();
  // The directions are those of the world's object, not the player's. With right (1, 0, 0) and
  // forward (0, 0, 1) the partner stands at (3.5, 0, 3.5) from the player, about 4.95 away.
  const Vec3 place = world_->Player->object()->worldPosition() + (here.right() + here.forward()) * 3.5f;
  enemy->SetInitialPosition(place, enemy->object()->worldRotation(), enemy->scale);
  if (const auto start = level->GetStartPoint()) enemy->LookAtTarget(start->position);
  enemy->Activate();
  return true;
}

// --- What they share

void BattleLessons::ShowTutorialHUD(int32_t step, float hideDuration) const {
  const auto table = account().GameClientTable;
  if (!table || !world_->UIPlay) return;
  for (const auto& row : table->Tutorials) {
    if (row.StateID != toNumber(lesson_) || row.Step != step) continue;
    world_->UIPlay->ShowNotice(TextOf(row.Desc), hideDuration);
    // Returns at the first row that fits, so a second one for the same lesson and step is never
    // shown.
    return world_->UIPlay->ShowNoticePictures(Utility::Split(row.HUDSprite, ','),
                                              row.HUDUseSupporterTex == 1);
  }
}

// They lie in the level, which is hidden until its enemies come.
void BattleLessons::ShutTheWay() {
  if (!world_->EnemyMgr) return;
  for (TutorialBarricade* barricade : world_->EnemyMgr->object()->getAllInChildren<TutorialBarricade>()) {
    if (barricade->Lesson != lesson_) continue;
    // Taken out of the hidden level first; as its child a barricade would stay unseen even when
    // switched on. The list keeps hold of it so that it can be switched off later.
    barricade->object()->setParent(nullptr);
    barricade->object()->setActive(true);
    TutorialBarricades.emplace_back(barricade);
  }
}

void BattleLessons::ActiveEnemyMgrOnTutorial() {
  for (const TutorialBarricade* barricade : TutorialBarricades)
    if (barricade) barricade->object()->setActive(false);
  // Ends a pause before the level becomes active. Where no way was shut the list is empty, and the
  // fight starts all the same.
  world_->Pause(false, true, nullptr, false);
  if (world_->EnemyMgr) world_->EnemyMgr->Active();
}
