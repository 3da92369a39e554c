/*
 * Drives a story by a single wait: Begin sets the first one, onFrame counts it down, and time or a
 * press leads through GoOn and Advance to RunRows, which runs rows until one sets the next wait.
 * End goes through Finish, which clears the story, and Leave, which hides the screen; OnClose then
 * reports to ScenarioMgr. isTelling_ and isEnding_ make sure that each story ends and is reported
 * once.
 */
#include "lobby/scenario/StoryPlayer.h"

#include "battle/cutscene/steps.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FManager.h"
#include "core/input/BaseCustomInput.h"
#include "lobby/scenario/ScenarioMgr.h"

REGISTER_CLASS(StoryPlayer)

static void showCursor(bool on) {
  if (BaseCustomInput* input = AppMgr::Instance() ? AppMgr::Instance()->CustomInput.get() : nullptr)
    input->ShowCursor(on);
}

// --- Its life

void StoryPlayer::Prepare(ActiveVisualNovel* step) {
  // Must come before the new step is stored: Finish ends the step in activevn_, and OnClose
  // reports isInCutScene_, and both have to be those of the old story.
  End();
  if (object()->activeSelf()) SetUIActive(false, false);
  activevn_ = step;
  isInCutScene_ = step != nullptr;
}

ActiveVisualNovel* StoryPlayer::Step() const { return activevn_; }

void StoryPlayer::onShown() {
  InitComponent();
  Super::onShown();
  if (activevn_ && activevn_->director()) activevn_->director()->ActiveCanvas(false);
  showCursor(true);
}

void StoryPlayer::onHidden() {
  Super::onHidden();
  wait_ = {};
  if (World::Instance()) showCursor(false);
}

void StoryPlayer::OnClickClose() { isTelling_ ? End() : Super::OnClickClose(); }

void StoryPlayer::OnClose() {
  Finish();  // somebody else may have hidden it
  Super::OnClose();
  // Reset before the report, since the callback may begin the next story on this screen, which
  // sets it again.
  if (!std::exchange(isTelling_, false)) return;
  ScenarioMgr::Instance()->OnPopupEnd(isInCutScene_);
}

void StoryPlayer::Begin(int32_t group, float delay) {
  ScenarioMgr::Instance()->InitScenarioScene(group);
  group_ = group;
  // The first wait ends in Advance, which raises the index before it runs anything. So row 0,
  // SHOW, is passed over and row 1 is the first to run.
  index_ = 0;
  branch_.reset();
  auto_ = skip_ = false;
  isTelling_ = true;
  isEnding_ = false;
  WaitFor({.what = Wait::Time, .seconds = delay, .isFixed = true});
}

void StoryPlayer::End() {
  if (!isTelling_ || isEnding_) return;
  Finish();
  Leave();  // it may tell the next story already
}

void StoryPlayer::Finish() {
  if (!isTelling_ || std::exchange(isEnding_, true)) return;
  WaitFor({});
  Clear();
  // The member is emptied before the step hears of the end. Leave and OnClose still need to know
  // about the cut-scene, hence the separate isInCutScene_.
  if (const Ref<ActiveVisualNovel> step = std::exchange(activevn_, nullptr)) step->EndVisualNovel();
}

void StoryPlayer::Leave() {
  const bool isCovered = World::Instance() && !isInCutScene_;
  if (FManager* manager = isCovered ? FManager::Current() : nullptr) manager->ShowUI("GameOffPopup", false);
  SetUIActive(false, !isCovered);
}

// --- Going on

const ScenarioParam* StoryPlayer::CurrentRow() const {
  return ScenarioMgr::Instance()->GetScenarioParam(index_);
}

void StoryPlayer::WaitFor(Wait wait) {
  constexpr float kAtLeast = 0.001f;  // a time of 0 is over in the next frame
  if (wait.what == Wait::Time) wait.seconds = std::max(wait.seconds, kAtLeast);
  wait_ = wait;
  // A press with seconds left hides the button. When they run out, onFrame sets a press without
  // seconds, and the button appears.
  if (kNextBtn) kNextBtn->object()->setActive(wait.what == Wait::Press && wait.seconds <= 0);
}

void StoryPlayer::onFrame() {
  if (!IsWaiting() || wait_.seconds <= 0) return;
  wait_.seconds -= time::delta();
  if (wait_.seconds > 0) return;
  wait_.what == Wait::Time ? GoOn() : WaitFor({.what = Wait::Press});
}

void StoryPlayer::OnClick_NextBtn() {
  if (IsWaiting() && !wait_.isFixed && !skip_) GoOn();
}

void StoryPlayer::OnTap() {
  if (!kNextBtn || !kNextBtn->object()->active()) OnClick_NextBtn();
}

void StoryPlayer::GoOn() {
  const bool goesOnByItself = auto_ || wait_.isFixed;
  // A line that was still typing is completed first and the story stays on it, so it takes a
  // second press, or TakeWaitTime, to leave it.
  if (!skip_ && CompleteLine())
    return WaitFor(goesOnByItself ? Wait{.what = Wait::Time, .seconds = TakeWaitTime}
                                  : Wait{.what = Wait::Press});
  Advance();
}

void StoryPlayer::Advance() {
  LeaveLine();
  ++index_;
  RunRows();
}

void StoryPlayer::RunRows() {
  for (;; ++index_) {
    // Ends are included: in a branch of rows 12 to 14 that goes on at 20, index 15 becomes 20.
    if (branch_ && index_ > branch_->end) {
      index_ = branch_->goesOnAt;
      branch_.reset();
    }
    WaitFor({});
    const ScenarioParam* next = CurrentRow();
    if (!next) return;  // only the exit leads on
    // A copy, because the command may end the story, and loading the next one changes the rows
    // behind the pointer.
    const ScenarioParam row = *next;
    StoryStep step{.next = row.Next, .time = row.Time};
    Run(row, step);
    if (step.ends) return;
    // When skipping, even rows that go on at once pause here, so they don't all run in one frame.
    if (skip_ || step.next != StoryStep::AtOnce) return WaitAfter(step);
  }
}

void StoryPlayer::WaitAfter(const StoryStep& step) {
  constexpr float kSkipInterval = 0.05f;
  if (skip_) return WaitFor({.what = Wait::Time, .seconds = kSkipInterval});
  if (step.next == StoryStep::AfterTime)
    return WaitFor({.what = Wait::Time, .seconds = step.time, .isFixed = true});
  if (step.next != StoryStep::OnPress) return;
  auto_ ? WaitFor({.what = Wait::Time, .seconds = step.time})
        : WaitFor({.what = Wait::Press, .seconds = step.buttonDelay});
}

// --- Modes

void StoryPlayer::SetAuto(bool on) {
  auto_ = on;
  if (on) skip_ = false;
  // A fixed wait runs on unchanged; SetSkip cuts that short too.
  if (IsWaiting() && !wait_.isFixed) WaitFor({.what = Wait::Time});
}

void StoryPlayer::SetSkip(bool on) {
  skip_ = on;
  if (on) auto_ = false;
  if (IsWaiting()) WaitFor({.what = Wait::Time});
}

void StoryPlayer::Hold() {
  if (IsWaiting()) WaitFor({.what = Wait::Holding});
}

void StoryPlayer::Release(float buttonDelay) {
  if (!IsHeld()) return;
  // What was left of the wait before Hold is gone; auto and skip mode begin a full TakeWaitTime.
  auto_ || skip_ ? WaitFor({.what = Wait::Time, .seconds = TakeWaitTime})
                 : WaitFor({.what = Wait::Press, .seconds = buttonDelay});
}

// --- Choices

void StoryPlayer::Choose() { WaitFor({.what = Wait::Choice}); }

void StoryPlayer::Take(const StorySelectItemValue& branch, int32_t goesOnAt) {
  // Ignores a second click on a choice that has been taken.
  if (!IsChoosing()) return;
  branch_ = {.end = branch.kEndIdx, .goesOnAt = goesOnAt};
  index_ = branch.kStartIdx;
  RunRows();
}
