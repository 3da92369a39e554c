/*
 * Adds to the staged story what needs the battle: a look through the stage's camera, motion blur
 * and a colour that pulses over the picture. Rows are first sought in this class's own table and
 * otherwise go to the base. The camera is borrowed when the story opens and given back when it is
 * hidden; its settings are saved just before the first row that moves it. Without a battle camera
 * those steps do nothing, and the rest of the story still runs.
 */
#include "lobby/scenario/UIStroyPopup.h"

#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/platform/Analytics.h"
#include "core/util/texts.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "screens/UIValue.h"

REGISTER_CLASS(UIStroyPopup)
SCREEN_LAYOUT(UIStroyPopup, {.depth = 500,
                             .scenes = {"Lobby", "Stage"},
                             .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}},
                             .rows = {{"_logListInstance", "UIStoryTalkLogSlot"},
                                      {"_selListInstance", "UIStorySelectListSlot"}}})

const StoryStyle& UIStroyPopup::Style() const {
  static const StoryStyle kStyle = {
      .firstRow = 0.5f,
      .narrationStays = 1.5f,
      .shake = 1,
      .lowersMusic = true,
      .placesGoOn = true,
      .sounds = {.musicFade = 0.3f, .effectFade = 0.2f, .fadeOutStops = true, .lettersPerClick = 0.5f}};
  return kStyle;
}

// --- Its life

void UIStroyPopup::InitComponent() {
  const int32_t group = UIValue::Instance()->GetValue<EParamType::StroyID>().value_or(0);
  if (group == 0) return;
  Tell(group);
  BorrowCamera();
  Cover();
  // A pulse cut short last time would go on otherwise. The filter is hidden by hand because
  // onFrame leaves it alone once no time is left.
  pulse_ = {};
  setActive(kColorFilter, false);
}

void UIStroyPopup::OnClick_ExitBtn() {
  const World* world = World::Instance();
  // The skip is logged only in a new stage and not while a choice is open; the base handles the
  // click in either case.
  if (!IsChoosing() && world && world->StageInfoType == World::eStageInfoType::New)
    Analytics::Instance().LogEvent("SkipStory", {{"StageId", -1}, {"StoryId", Group()}});
  Super::OnClick_ExitBtn();
}

void UIStroyPopup::Clear() {
  Super::Clear();
  // Blur may still be on if the story ends before its BLR_OFF row.
  if (InGameCamera* camera = BattleCamera()) camera->DisableMotionBlur();
}

void UIStroyPopup::onHidden() {
  Super::onHidden();
  GiveCameraBack();
}

void UIStroyPopup::onFrame() {
  Super::onFrame();
  if (pulse_.left <= 0 || !kColorFilter) return;
  pulse_.left -= time::delta();
  // The part of the current pulse that is left, falling from 1 to 0. PulseColor sets length and
  // left together, so length is above zero whenever this line is reached.
  const float part = std::fmod(std::max(pulse_.left, 0.0f) / pulse_.length, 1.0f);
  // Opacity rises and falls in a straight line. With pulses of 1 second and 1.5 left, part is 0.5
  // and opacity 1; at 1.25 left it is 0.5, and at 1 left it is 0, where the next pulse begins.
  kColorFilter->setColor({pulse_.color.r, pulse_.color.g, pulse_.color.b, 1 - std::abs(2 * part - 1)});
  setActive(kColorFilter, pulse_.left > 0);
}

// --- The stage's camera

void UIStroyPopup::BorrowCamera() {
  InGameCamera* camera = BattleCamera();
  if (!camera) return;
  // These layers stay out of the camera's picture until GiveCameraBack restores the mask.
  for (const eLayer layer : {eLayer::TransparentFX, eLayer::Player, eLayer::PlayerClone})
    camera->ExcludCullingMask(toNumber(layer));
}

void UIStroyPopup::SetInGameCameraPos(const std::string& text) {
  const std::vector<float> at = story::NumbersIn(text);
  InGameCamera* camera = BattleCamera();
  // The text must hold at least seven numbers: two groups of three and a single one. With fewer,
  // the camera stays as it is and nothing is saved.
  if (!camera || !camera->MainCamera || at.size() < 7) return;
  // Saved once, before the first change. A second look must not overwrite it, or the story's own
  // view would be given back to the battle.
  if (!view_) view_ = {camera->Mode, camera->FixedSetting, camera->MainCamera->fieldOfView};
  camera->SetFixedMode({at[0], at[1], at[2]}, {at[3], at[4], at[5]}, at[6], true);
}

void UIStroyPopup::GiveCameraBack() {
  InGameCamera* camera = BattleCamera();
  if (!camera) return;
  // The mask is restored even if no row moved the camera, since BorrowCamera changes it for every
  // story told in a battle.
  camera->RestoreCullingMask();
  if (!view_) return;
  camera->Mode = view_->mode;
  camera->FixedSetting = view_->fixed;
  if (camera->MainCamera) camera->MainCamera->fieldOfView = view_->fieldOfView;
  // Emptied so that the next story saves the camera's settings afresh.
  view_.reset();
}

// --- Commands

void UIStroyPopup::Run(const ScenarioParam& row, StoryStep& step) {
  using enum eScenarioType;
  static const StoryCommands<UIStroyPopup> kCommands = {
      {BG_FADE_IN, &UIStroyPopup::FadeInPlace},
      {BG_FADE_OUT, &UIStroyPopup::FadeOutPlace},
      {BG_INGAME_CAMERA, &UIStroyPopup::LookAtStage},
      {BLR_ON, &UIStroyPopup::BlurStage},
      {BLR_OFF, &UIStroyPopup::BlurStage},
      {TALK_IN, &UIStroyPopup::WaitForTalk},
      {TALK_OUT, &UIStroyPopup::HideTalk},
      {POST_COLOR, &UIStroyPopup::PulseColor},
  };
  // The base gets only commands that the table above lacks, so an entry there takes the place of
  // the base's handling.
  if (!StoryPlayer::Run(kCommands, row, step)) Super::Run(row, step);
}

void UIStroyPopup::FadeInPlace(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  ShowTalk(false);
  if (kCharBG) kCharBG->FadeIn({"Story/BG/" + row.Value1, ""}, TimeOf(row.Time));
}

void UIStroyPopup::FadeOutPlace(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  ShowTalk(false);
  if (kCharBG) kCharBG->FadeOut(TimeOf(row.Time));
}

void UIStroyPopup::LookAtStage(const ScenarioParam& row, StoryStep& step) {
  // In the lobby the row is passed over entirely, before BeginPlace touches the step.
  if (!World::Instance() || !kCharBG) return;
  BeginPlace(row, step);
  // The painted place moves first; only when it has arrived is its texture taken away and the
  // camera set, so the stage doesn't jump into view early. The view is copied into the callback,
  // which runs after this call and must not lean on the row.
  if (row.Value1 == "MOVE")
    return kCharBG->MoveChangeBG(row.Value4, "0,0,0", {}, LongTimeOf(row.Time),
                                 Callback<void()>(this, [this, view = row.Value2] {
                                   kCharBG->DisableTexture();
                                   SetInGameCameraPos(view);
                                   OnPlaceChanged();
                                 }));
  // Any other word in Value1 ends it here. With none, a view in Value2 is taken at once and comes
  // before a "FADE_OUT" in Value4, which is then not looked at.
  if (!row.Value1.empty()) return;
  if (!row.Value2.empty()) return SetInGameCameraPos(row.Value2);
  if (row.Value4 == "FADE_OUT") kCharBG->FadeOut(TimeOf(row.Time));
}

void UIStroyPopup::BlurStage(const ScenarioParam& row, StoryStep&) {
  // Serves both blur commands; while skipping, neither touches the camera.
  InGameCamera* camera = bSkip() ? nullptr : BattleCamera();
  if (!camera) return;
  row.Command == eScenarioType::BLR_ON ? camera->EnableMotionBlur(0, row.Pos) : camera->DisableMotionBlur();
}

void UIStroyPopup::WaitForTalk(const ScenarioParam& row, StoryStep& step) { step.buttonDelay = row.Time; }

void UIStroyPopup::HideTalk(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  ShowTalk(false);
}

void UIStroyPopup::PulseColor(const ScenarioParam& row, StoryStep& step) {
  const std::vector<float> color = story::NumbersIn(row.Value1);
  const int32_t count = toInt(row.Pos);
  // A skip leaves before the step is told to wait for the time.
  if (bSkip()) return;
  step.next = StoryStep::AfterTime;
  // A row with a bad colour, count or time shows no pulse, but its step still goes on by time. The
  // check on count also keeps the division below from dividing by zero.
  if (color.size() < 3 || count < 1 || row.Time <= 0) return;
  // Time covers all pulses together: 3 seconds with a Pos of 2 make two pulses of 1.5 seconds.
  pulse_ = {{color[0], color[1], color[2], 1}, row.Time / static_cast<float>(count), row.Time};
}
