/*
 * Draws over a cut-scene what its steps ask for. Steps that show a card, a line or a button hand
 * in their Director; the last one is kept, and the skip and jump buttons act on it. Other parts
 * are found by object name in a map that onCreated fills, and each showing starts from HideAll.
 * Pausing and resuming share mbShowCursor, which holds the cursor's state to go back to.
 */
#include "screens/UICinematicPopup.h"

#include "core/FLocalizeString.h"
#include "core/input/BaseCustomInput.h"
#include "core/platform/Analytics.h"
#include "screens/common_screens.h"

REGISTER_CLASS(UIBossName)
REGISTER_CLASS(CinematicUI)
REGISTER_CLASS(UICinematicPopup)
SCREEN_LAYOUT(UICinematicPopup, {.depth = 550,
                                 .scenes = {"Title"},
                                 .values = {{"Type", "Fixed"}, {"kPopupGoodsType", "EXCEPT"}},
                                 .counts = {{"BossNames", 4}}})

static bool isInTitle() { return common_screens::CurrentScene() == AppMgr::eSceneType::Title; }

static bool isCursorShown() {
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  return input && input->IsShowCursor;
}

static void showCursor(bool shown) {
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(shown);
}

// Steps can only reach parts that were children when this ran. Of two parts with the same object
// name the first one found stays in the map, as emplace doesn't overwrite.
void UICinematicPopup::onCreated() {
  for (CinematicUI* part : object()->getAllInChildren<CinematicUI>())
    UIComponentDic.emplace(part->object()->name, part->object());
}

void UICinematicPopup::onShown() {
  Super::onShown();
  HideAll();
}

void UICinematicPopup::HideAll() {
  HideBossName();
  HideSkipButton();
  HideDialog();
  if (PauseObj) PauseObj->setActive(false);
}

// --- Names of bosses

void UIBossName::Show(const std::string& midName, const std::string& name) {
  object()->setActive(true);
  FLocalizeString::SetLabel(LbMidName, midName);
  FLocalizeString::SetLabel(LbName, name);
}

// The monster's name is split at the dot: "A・B" puts A on the upper label and B on the name label,
// while a name without a dot leaves the upper one empty. Anything after a second dot is dropped.
void UICinematicPopup::ShowBossName(Director* director, EAnchorBossName anchor,
                                    const GameClientTable::Monster::Param& monster) {
  mCurrentDirector = director;
  HideBossName();
  const std::vector<std::string> parts = split(FLocalizeString::Instance()->GetText(monster.Name), U'・');
  const auto place = static_cast<size_t>(anchor);
  if (place < BossNames.size() && BossNames[place])
    BossNames[place]->Show(parts.size() > 1 ? parts[0] : "", parts.size() > 1 ? parts[1] : parts[0]);
  // The card stands alone: the named parts are switched off, and a step has to show them again
  // afterwards.
  for (const auto& [name, part] : UIComponentDic)
    if (part) part->setActive(false);
}

void UICinematicPopup::HideBossName() {
  for (const Ref<UIBossName>& card : BossNames) setActive(card, false);
}

// --- Buttons and lines

void UICinematicPopup::ShowSkipButton(Director* director) {
  mCurrentDirector = director;
  setActive(BtnSkip, true);
  showCursor(true);
}

void UICinematicPopup::HideSkipButton() {
  if (!isInTitle()) setActive(BtnSkip, false);
}

void UICinematicPopup::ShowJumpSection(Director* director, float time) {
  mCurrentDirector = director;
  mJumpSectionTime = time;
  setActive(BtnJumpSection, true);
}

void UICinematicPopup::HideJumpSection() { setActive(BtnJumpSection, false); }

// In the title groupId is ignored and the line is text 950 + num, so num 3 gives text 953.
// Elsewhere the GetScenarioText hook supplies it. An empty text returns early and leaves the label
// as it was.
void UICinematicPopup::ShowDialog(Director* director, int32_t groupId, int32_t num) {
  constexpr int32_t kTitleLines = 950;
  mCurrentDirector = director;
  const std::string text =
      isInTitle() ? FLocalizeString::Instance()->GetText(kTitleLines + num) : GetScenarioText(groupId, num);
  if (text.empty()) return;
  setActive(LbDialog, true);
  FLocalizeString::SetLabel(LbDialog, text);
}

void UICinematicPopup::HideDialog() { setActive(LbDialog, false); }

void UICinematicPopup::SetCinematicUI(const std::string& uiName, bool shown) {
  using enum AppMgr::eSceneType;
  // A name that isn't in the map, whatever it is, goes to the character choice popup, in a stage
  // or in training. A known name whose object is gone does nothing.
  if (const auto part = UIComponentDic.find(uiName); part != UIComponentDic.end()) {
    if (part->second) part->second->setActive(shown);
  } else if (auto* choice = common_screens::Find<FComponent>("FirstCharSelectPopup", {Stage, Training})) {
    choice->object()->setActive(shown);
  }
}

void UICinematicPopup::OnBtnSkip() {
  if (isInTitle()) PlayTitleClick();
  // OnBtnResume sets the cursor to mbShowCursor. Taking the present state first keeps the cursor
  // as it is now; otherwise a skip without a pause would bring back the state of an earlier one.
  mbShowCursor = isCursorShown();
  OnBtnResume();
  if (mCurrentDirector) mCurrentDirector->ForceQuit(true);
}

void UICinematicPopup::OnBtnJumpSection() {
  Analytics::Instance().LogEvent("SkipStartScenarioCutScene", {{"Tutorial", 0}});
  HideJumpSection();
  if (mCurrentDirector) mCurrentDirector->SetTime(mJumpSectionTime);
}

// --- The pause

void UICinematicPopup::ShowPausePopup() {
  if (!PauseObj) return;
  // Comes before the pause object is switched on, since onShown hides that object through HideAll.
  if (!object()->activeSelf()) object()->setActive(true);
  PauseObj->setActive(true);
  // Has to be read before the cursor is shown for the pause, or the state to go back to would be
  // lost.
  mbShowCursor = isCursorShown();
  showCursor(true);
}

void UICinematicPopup::OnBtnResume() {
  if (!PauseObj) return;
  showCursor(mbShowCursor);
  // Asks for the Director that is playing, not the one that showed something last. One that isn't
  // paused is left alone, so OnBtnSkip can come through here without a pause.
  if (Director* playing = Director::CurrentPlaying(); playing && playing->isPause) playing->Resume();
  PauseObj->setActive(false);
}
