/*
 * Turns the showing and hiding of objects on a timeline into deeds on the overlay, the scene or
 * the director. Steps on the overlay open it through Overlay when shown, but take their part back
 * through OpenOverlay, so that hiding opens no popup. A visual novel differs: it holds the
 * director from onShown until EndVisualNovel, and isTelling_ keeps the two in pairs.
 */
#include "battle/cutscene/steps.h"

#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FManager.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "state/GameInfo.h"

REGISTER_CLASS(DirectorStep)
REGISTER_CLASS(ActiveBossName)
REGISTER_CLASS(ActiveDialog)
REGISTER_CLASS(ActiveSkipButton)
REGISTER_CLASS(ActiveJumpSection)
REGISTER_CLASS(ActiveUIPrefab)
REGISTER_CLASS(ActiveJumpSectionImmediate)
REGISTER_CLASS(PresentedItem)
REGISTER_CLASS(ActiveItemByType)
REGISTER_CLASS(ActiveVisualNovel)

UICinematicPopup* DirectorStep::Overlay() {
  // The popup kept from before serves again only while its object is active; else it is asked for
  // anew. The cast gives null for another kind of screen, so callers must test the result.
  FManager* screens = FManager::Current();
  if (screens && !(mUICinematic_ && mUICinematic_->object()->active()))
    mUICinematic_ = dynamic_cast<UICinematicPopup*>(screens->ShowUI("CinematicPopup", false));
  return mUICinematic_;
}

// --- On the overlay

void ActiveBossName::onShown() {
  auto* director = dynamic_cast<TimelineDirector*>(mDirector.get());
  // Overlay is asked only once a monster's row is found, so a missing director, owner or row opens
  // no popup.
  const Unit* owner = director ? director->GetOwner() : nullptr;
  const auto* monster = owner && owner->charType == eCharacterType::Monster
                            ? account().GetMonsterData(owner->tableId)
                            : nullptr;
  if (UICinematicPopup* overlay = monster ? Overlay() : nullptr)
    overlay->ShowBossName(director, Anchor, *monster);
}
void ActiveBossName::onHidden() {
  if (UICinematicPopup* overlay = OpenOverlay()) overlay->HideBossName();
}

void ActiveDialog::onShown() {
  if (UICinematicPopup* overlay = Overlay()) overlay->ShowDialog(mDirector, GroupId, Num);
}
void ActiveDialog::onHidden() {
  if (UICinematicPopup* overlay = OpenOverlay()) overlay->HideDialog();
}

void ActiveSkipButton::onShown() {
  if (UICinematicPopup* overlay = Overlay()) overlay->ShowSkipButton(mDirector);
}
void ActiveSkipButton::onHidden() {
  if (UICinematicPopup* overlay = OpenOverlay()) overlay->HideSkipButton();
}

void ActiveJumpSection::onShown() {
  if (UICinematicPopup* overlay = Overlay()) overlay->ShowJumpSection(mDirector, Time);
}
void ActiveJumpSection::onHidden() {
  if (UICinematicPopup* overlay = OpenOverlay()) overlay->HideJumpSection();
}

void ActiveUIPrefab::onShown() {
  if (UICinematicPopup* overlay = Overlay()) overlay->ShowCinematicUI(kActiveUIName);
}
void ActiveUIPrefab::onHidden() {
  UICinematicPopup* overlay = kDisableOff ? OpenOverlay() : nullptr;
  if (overlay) overlay->HideCinematicUI(kActiveUIName);
}

// --- On the scene

void ActiveJumpSectionImmediate::onShown() {
  if (mDirector) mDirector->SetTime(Time);
}

void ActiveItemByType::Show(bool shown) {
  for (SceneObject* object : ActiveObjects) Utility::SetActive(object, shown);
}

// Must come before onShown, or it would hide again what that has just shown.
void ActiveItemByType::onFirstShown() { Show(false); }

void ActiveItemByType::onShown() {
  // Looked up at each showing, so a kind set since the last one counts. With no PresentedItem
  // above, the objects stay hidden.
  const auto* presented = getInParents<PresentedItem>();
  if (presented && presented->ItemType == ItemType) Show(true);
}

// --- A story

void ActiveVisualNovel::onShown() {
  const bool hasStory = pauseDirector != eDirectorPauseType::None && ScenarioGroupID != -1;
  if (!mDirector || !hasStory || isTelling_) return;  // a loop may show it again
  // Set before OpenStory, since EndVisualNovel does nothing without it and may be needed within
  // this very call.
  isTelling_ = true;
  if (pauseDirector == eDirectorPauseType::Pause) {
    mDirector->Pause();
  } else {
    mDirector->LockInput(true);
    mDirector->SetLoop(loopStartTime, loopEndTime);
  }
  if (enableBlur) EnableBlur();
  // Without a line nobody would end the story, and the director would stay paused or looping.
  if (!OpenStory(this)) EndVisualNovel();
}

void ActiveVisualNovel::onFrame() {
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  if (isTelling_ && input && input->GetButtonDown(BaseCustomInput::eKeyKind::Select)) AdvanceStory();
}

void ActiveVisualNovel::EndVisualNovel() {
  // The exchange clears the flag first, so a second call leaves the director alone instead of
  // resuming a scene that something else has paused since.
  if (!std::exchange(isTelling_, false) || !mDirector) return;
  if (enableCavansOnEnd) mDirector->ActiveCanvas(true);
  if (pauseDirector == eDirectorPauseType::Pause) {
    mDirector->Resume();
  } else {
    mDirector->LockInput(false);
    mDirector->EndLoop();
  }
  DisableBlur();
}

void ActiveVisualNovel::EnableBlur() const {
  if (InGameCamera* camera = BattleCamera()) camera->EnableMotionBlur(0, blurStartTime);
}

void ActiveVisualNovel::DisableBlur() const {
  if (InGameCamera* camera = BattleCamera()) camera->DisableMotionBlur();
}
