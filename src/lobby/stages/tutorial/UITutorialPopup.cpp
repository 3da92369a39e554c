/*
 * Plays a chain of table rows as steps. Begin finds the first row from the board and, after a
 * short pause, SetTutorial shows it. A press goes to NextTutorial, which acts in the lobby and
 * then calls Next at once, calls it after a delay, or starts WaitForAnswer, which shows a step
 * again unless somebody calls Next in time. Next goes to the following row, or to End after the
 * last. step_ is null while no step is shown, and isDone_ is set between a press and the next
 * step; the handlers rely on both.
 */
#include "lobby/stages/tutorial/UITutorialPopup.h"

#include <algorithm>

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/ui/root.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/tutorial_steps.h"
#include "requests/NetSession.h"
#include "requests/account.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UITutorialPopup)
SCREEN_LAYOUT(UITutorialPopup, {.depth = 560, .scenes = {"Lobby"}, .values = {{"Type", "Tutorial"}}})

static constexpr int32_t kFirstGuide = 1000;  // states from here on are guides to features
// NextID is compared with this value alone. Anything else leads to the row whose ID is one higher,
// so the rows of a chain need consecutive IDs.
static constexpr int32_t kLast = -1;          // in place of a next step

enum Press : int32_t { kAnywhere, kAtLight, kNowhere };  // what leads on; the last: code alone

// Takes an ID or a predicate. While the table isn't there it gives null, which callers handle like
// a missing row.
template <class... Match>
static const TutorialRow* find(const Match&... match) {
  const auto& table = account().GameClientTable;
  return table ? table->FindTutorial(match...) : nullptr;
}

UITutorialPopup* UITutorialPopup::Open() {
  const FManager* manager = FManager::Current();
  return manager ? manager->GetActiveUI<UITutorialPopup>("TutorialPopup") : nullptr;
}

// --- Opened and closed

void UITutorialPopup::onShown() {
  Super::onShown();
  // Kept here and not in Begin, which also runs when the popup is already open: a step's own time
  // scale would then be taken for the lobby's.
  oldtimescale_ = time::scale();
  Begin();
}

// It may still wait for an answer when somebody leads on from another step.
void UITutorialPopup::SetUIActive(bool bActive, bool bAnimation) {
  // Read before Super changes it. A popup that was closed gets its Begin from onShown, and a
  // second one here would start it twice.
  const bool isOpen = object()->activeSelf();
  Super::SetUIActive(bActive, bAnimation);
  if (bActive && isOpen) Begin();
}

void UITutorialPopup::Begin() {
  constexpr float kPause = 0.5f;
  // Whatever an earlier run has left pending is dropped first; a late Next, for example, would
  // skip a step of the new chain.
  stop("answer");
  cancelLater(&UITutorialPopup::SetTutorial);
  cancelLater(&UITutorialPopup::Next);
  cancelLater(&UITutorialPopup::OnClickClose);  // nothing was on the board when the scene began
  UIValue& board = *UIValue::Instance();
  const int32_t state = board.GetValue<EParamType::TutorialState>().value_or(-1);
  const int32_t number = board.GetValue<EParamType::TutorialStep>().value_or(-1);
  const auto* first = find([=](const auto& row) { return row.StateID == state && row.Step == number; });
  step_ = nullptr;
  tutorialid_ = first ? first->ID : -1;
  ShowInfo(false);
  // The closing is put off, because Begin itself runs inside onShown or SetUIActive.
  if (!first) return callLater(&UITutorialPopup::OnClickClose, 0);

  // During the pause the background button catches the touches, and OnClickBG ignores them because
  // step_ is still null.
  TakeTouches(false, true);
  if (GameSupport::IsTutorial()) setActive(BtnTutorialSkip, AppMgr::Instance()->TutorialSkipFlag);
  Darken();
  callLater(&UITutorialPopup::SetTutorial, kPause);
}

// The mask may fit the screen in another way than the lobby does; it takes on the lobby's units.
void UITutorialPopup::Darken() {
  const UIRoot* lobby = UIRoot::of(*object());
  UIRoot* mask = kMask ? kMask->get<UIRoot>() : nullptr;
  if (!lobby || !mask || !kBlindTexture) return;
  // Begin can come here several times while the popup stays open, so the last texture is destroyed
  // before picture_ is filled again.
  destroy(picture_.get());
  kMask->object()->setActive(true);
  kMask->SetViewMaskRoot(picture_);
  mask->setFit(lobby->fitWidth(), lobby->fitHeight());
  kBlindTexture->setTexture(picture_);
  kBlindTexture->setSize(lobby->activeWidth(), lobby->activeHeight());
}

void UITutorialPopup::onHidden() {
  Super::onHidden();
  cancelLater(&UITutorialPopup::SetTutorial);
  cancelLater(&UITutorialPopup::Next);
  destroy(picture_.get());
  // When the scene or the game is ending, the objects below may be gone already; only the pending
  // calls and the texture are dealt with then.
  if (Lifecycle::isTearingDown() || Lifecycle::isQuitting()) return;
  // The popup may close in the middle of a step that has slowed down or stopped time.
  time::setScale(oldtimescale_);
  if (kMask) kMask->object()->setActive(false);
  step_ = nullptr;
}

// --- One step

void UITutorialPopup::SetTutorial() {
  step_ = find(tutorialid_);
  // An ID without a row ends the chain by closing the popup.
  if (!step_) return SetUIActive(false, false);
  isDone_ = false;
  time::setScale(step_->TimeScale);
  ShowInfo(true);
  ShowWords();
  ShowLight();
  ShowHand();
  // With kNowhere the two buttons stay as they were last set, and both handlers ignore a press
  // until code calls Next.
  if (step_->NextType != kNowhere) TakeTouches(step_->NextType == kAtLight, step_->NextType == kAnywhere);
}

void UITutorialPopup::ShowInfo(bool bShow) {
  for (SceneObject* part : kInfoList) Utility::SetActive(part, bShow);
}

void UITutorialPopup::TakeTouches(bool atLight, bool anywhere) {
  setActive(kMaskBtn, atLight);
  setActive(kBGBtn, anywhere);
}

// Where the light says enough, nobody speaks.
void UITutorialPopup::ShowWords() {
  Utility::SetActive(kDesc, step_->Desc != 0);
  if (kDesc) kDesc->setPosition({0, static_cast<float>(step_->DescPosY)});
  if (kCharSpr) kCharSpr->object()->setPosition({static_cast<float>(step_->CharPosX), 0});
  FLocalizeString::SetLabel(kText, step_->Desc);
  if (!kText) return;
  kText->setPivot(static_cast<Pivot>(step_->DescPivot));
  // Set back after the pivot, so that the text hangs from the same point whichever way it grows.
  kText->object()->setPosition({});
}

void UITutorialPopup::ShowLight() {
  // Forgets the last step's object, or the light would stay on it.
  target_ = nullptr;
  setActive(kTouchSpr, step_->NextType == kAnywhere);
  setActive(kRound, step_->Mask);
  if (!kMask) return;
  // At most one shape is lit. An index outside the list leaves all of them dark.
  for (int32_t i = 0; i < std::ssize(kMask->kMaskList); ++i)
    setActive(kMask->kMaskList[static_cast<size_t>(i)], step_->Mask && i == step_->MaskIndex);
  if (step_->Mask) SetMaskPosition();
}

// Lists make their rows when they are shown, so what isn't there yet is looked for again.
void UITutorialPopup::SetMaskPosition() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  // The search is made only while there is no target. Once found, it is just followed.
  const FComponent* screen = lobby && !target_ ? lobby->GetUI<FComponent>(step_->Popup) : nullptr;
  if (screen) target_ = screen->object()->find(step_->PopupObject);
  if (!target_ || !kMaskBtn || !kMask) return;
  kMaskBtn->object()->setWorldPosition(target_->worldPosition());
  // The button serves as a converter: it is put at the target's world position, and its local
  // position, without the depth, is then given to all three parts.
  const Vec3 place = kMaskBtn->object()->position().xy();
  // A negative index becomes a huge number here, so the single comparison below catches it too.
  const size_t shape = static_cast<size_t>(step_->MaskIndex);
  Widget* light = shape < kMask->kMaskList.size() ? kMask->kMaskList[shape].get() : nullptr;
  for (Widget* part : {kMaskBtn->get<Widget>(), kRound.get(), light}) {
    if (!part) continue;
    part->object()->setPosition(place);
    part->setSize(step_->MaskWidth, step_->MaskHeight);
  }
}

void UITutorialPopup::onLateFrame() {
  // Repeated each frame, so the light follows a target that moves and finds one that appears late.
  if (step_ && step_->Mask) SetMaskPosition();
}

void UITutorialPopup::ShowHand() {
  const auto at = [](int32_t x, int32_t y) { return Vec3{static_cast<float>(x), static_cast<float>(y)}; };
  // Zero coordinates mean "none". A start at (0, 0) hides the hand; a start at (100, -50) with an
  // end at (0, 0) shows it standing still.
  const Vec3 from = at(step_->HandX, step_->HandY), to = at(step_->HandMX, step_->HandMY);
  setActive(kHand, from != Vec3{});
  if (!kHand) return;
  // Stops the movement of the step before, which would otherwise carry the hand away from its new
  // place.
  kHand->setEnabled(false);
  kHand->object()->setPosition(from);
  kHand->object()->setRotation(Quat::euler({0, 0, step_->HandAngleZ}));
  if (to == Vec3{}) return;
  kHand->from = {from.x, from.y, 0, 0};
  kHand->to = {to.x, to.y, 0, 0};
  kHand->style = static_cast<TweenStyle>(step_->HandStyle);
  kHand->duration = step_->HandSpeed;
  kHand->restart();
}

// --- Going on

void UITutorialPopup::OnClickMaskBtn() {
  // isDone_ keeps a second press from running the lobby's action twice.
  if (step_ && !isDone_ && step_->NextType != kNowhere) NextTutorial();
}
void UITutorialPopup::OnClickBG() {
  if (step_ && !isDone_ && step_->NextType == kAnywhere) NextTutorial();
}

// Needs a step_. The row is held by reference, because the action may lead to Next or close the
// popup, and step_ then changes underneath.
void UITutorialPopup::NextTutorial() {
  const TutorialRow& done = *step_;
  isDone_ = true;
  time::setScale(oldtimescale_);
  // Read before the action, which may already write new progress; WaitForAnswer puts this number
  // back if nothing comes of the press.
  const int32_t progress = account().UserData->TutorialNum;
  const bool isPressed = ActInTutorial(done);
  // A new step changes step_, and showing the same row again clears isDone_, so both are tested.
  if (step_ != &done || !isDone_) return;  // the answer came at once

  // A step with SendPacket 0 and NextTime 0 goes on at once; with NextTime 2 it goes on after 2
  // seconds. One with a packet waits for somebody to call Next, unless it is the last, which ends
  // without waiting.
  const bool isAnswered = done.SendPacket != 0 && done.NextID != kLast;
  if (isPressed && !isAnswered && done.NextTime <= 0) return Next();
  ShowInfo(false);
  const bool isWaiting = !isPressed || isAnswered;  // for a while the lobby has the player's touches
  TakeTouches(false, !isWaiting);
  if (isWaiting)
    restart("answer", WaitForAnswer(progress));
  else
    callLater(&UITutorialPopup::Next, done.NextTime);
}

void UITutorialPopup::Next() {
  if (!step_) return;
  // Next can also be called from outside while a wait or a delay is running. Left alone, the
  // delayed call would skip a step.
  stop("answer");
  cancelLater(&UITutorialPopup::Next);
  if (step_->NextID == kLast) return End();
  ++tutorialid_;
  SetTutorial();
}

void UITutorialPopup::End() {
  const int32_t state = step_->StateID;
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  // A guide's flag is its state less 1000: state 1003 sets flag 3.
  if (state >= kFirstGuide) Send_ReqSetTutorialFlag(state - kFirstGuide, nullptr);
  if (state == toNumber(eTutorialState::TUTORIAL_STATE_EndTutorial) && lobby) {
    lobby->InitComponent("MainPanel");
    lobby->Renewal("MainPanel");
  }
  SetUIActive(false, false);
}

// --- A button that was pressed in vain: refused, lost, or not there

static bool isAnswerDue() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  const auto isOpen = [lobby](const char* screen) { return lobby && lobby->IsActiveUI(screen); };
  return NetSession::Instance()->IsProtocolData() || AppMgr::Instance()->Async() ||
         LobbyUIManager::IsCutScenePlaying() ||
         std::ranges::any_of(
             std::array{"LoadingPopup", "MessagePopup", "ItemBuyMessagePopup", "GachaResultPopup"}, isOpen);
}

Routine UITutorialPopup::WaitForAnswer(int32_t progress) {
  constexpr float kNothingComes = 1;
  // The quiet second must be unbroken: if a request starts after 0.9 seconds, counting begins
  // again at 0. Next stops this routine when the answer does come.
  for (float quiet = 0; quiet < kNothingComes; quiet = isAnswerDue() ? 0 : quiet + time::delta())
    co_await nextFrame();
  account().UserData->TutorialNum = progress;
  tutorialid_ = LastVisibleStep();
  SetTutorial();
}

// A question that was answered is closed by now: back to the button that asks it.
int32_t UITutorialPopup::LastVisibleStep() const {
  // Goes back by ID within the same state to the nearest step that has no light or whose screen is
  // open. If the screen of step 12 has closed and that of step 11 is open, step 11 comes again. If
  // none fits, the current one stays.
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  for (int32_t id = tutorialid_; const auto* row = find(id); --id) {
    if (row->StateID != step_->StateID) break;
    if (!row->Mask || (lobby && lobby->IsActiveUI(row->Popup))) return id;
  }
  return tutorialid_;
}

// --- Skipping it

void UITutorialPopup::OnBtnTutorialSkip() {
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, eTEXTID::ASK_SKIP_TOUR,
                         {this, &UITutorialPopup::StartTutorialSkip});
}

void UITutorialPopup::StartTutorialSkip() {
  constexpr int32_t kEnd = toNumber(eTutorialState::TUTORIAL_STATE_EndTutorial);
  // The main tutorial closes only when the server has agreed, in OnSkipTutorial. A guide sends its
  // flag and closes at once.
  if (GameSupport::IsTutorial()) {
    LogSkippedTutorial(GameSupport::GetTutorialState());
    Send_ReqSetTutorialVal(kEnd, 1, {this, &UITutorialPopup::OnSkipTutorial});
    return;
  }
  // Looked up by ID, since step_ is still null during the opening pause.
  const auto* row = find(tutorialid_);
  if (row && row->StateID >= kFirstGuide) Send_ReqSetTutorialFlag(row->StateID - kFirstGuide, nullptr);
  SetUIActive(false, false);
}

// From wherever the tutorial has led, what lies on top first.
static void closeAllButHome(LobbyUIManager& lobby) {
  constexpr std::array<std::string_view, 6> kStay = {"GoodsPopup",    "TopPanel",     "MainPanel",
                                                     "TutorialPopup", "LoadingPopup", "WaitPopup"};
  // Collected before the first one is closed, so the tree doesn't change during the walk. Closing
  // one screen may destroy another, hence the test of each Ref below.
  std::vector<Ref<FComponent>> open;
  for (FComponent* screen : lobby.object()->getAllInChildren<FComponent>(/*activeOnly=*/true))
    if (screen->Type != FComponent::TYPE::Tab &&
        std::ranges::find(kStay, screen->object()->name) == kStay.end())
      open.emplace_back(screen);
  std::ranges::stable_sort(
      open, [](const auto& a, const auto& b) { return FComponent::CompareFuncPanelDepth(*a, *b) < 0; });
  for (const Ref<FComponent>& screen : open)
    if (screen) screen->SetUIActive(false, false);
  lobby.BackBtnEvent(true);
  lobby.SetPanelType(ePANELTYPE::MAIN, true);
}

void UITutorialPopup::OnSkipTutorial(int32_t result, std::shared_ptr<PktMsgType>) {
  // If the server refuses, the popup stays and the tutorial goes on.
  if (result != 0) return;
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) {
    if (!lobby->IsActiveUI("MainPanel")) closeAllButHome(*lobby);
    lobby->InitComponent("MainPanel");
    lobby->Renewal("MainPanel");
  }
  SetUIActive(false, false);
}
