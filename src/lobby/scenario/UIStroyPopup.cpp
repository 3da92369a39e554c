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
  static const StoryStyle kStyle = {.firstRow = 0.5f,
                                    .narrationStays = 1.5f,
                                    .shake = 1,
                                    .lowersMusic = true,
                                    .placesGoOn = true,
                                    .sounds = {.musicFade = 0.3f,
                                               .effectFade = 0.2f,
                                               .fadeOutStops = true,
                                               .fadeInRestarts = true,
                                               .lettersPerClick = 0.5f}};
  return kStyle;
}

static InGameCamera* stageCamera() {
  const World* world = World::Instance();
  return world ? world->InGameCamera.get() : nullptr;
}

// --- Its life

void UIStroyPopup::InitComponent() {
  const int32_t group = UIValue::Instance()->GetValue<EParamType::StroyID>().value_or(0);
  if (group == 0) return;
  Tell(group);
  LoadFigures();
  BorrowCamera();
  Cover();
  pulse_ = {};
  setActive(kColorFilter, false);
}

void UIStroyPopup::OnClick_ExitBtn() {
  const World* world = World::Instance();
  if (!IsChoosing() && world && world->StageInfoType == World::eStageInfoType::New)
    Analytics::Instance().LogEvent("SkipStory", {{"StageId", -1}, {"StoryId", Group()}});
  Super::OnClick_ExitBtn();
}

void UIStroyPopup::Clear() {
  Super::Clear();
  for (const auto& [key, figure] : m_dicStoryUnits)
    if (figure) destroy(figure->object());
  m_dicStoryUnits.clear();
  if (InGameCamera* camera = stageCamera()) camera->DisableMotionBlur();
}

void UIStroyPopup::onHidden() {
  Super::onHidden();
  GiveCameraBack();
}

void UIStroyPopup::onFrame() {
  Super::onFrame();
  if (pulse_.left <= 0 || !kColorFilter) return;
  pulse_.left -= time::delta();
  const float part = std::fmod(std::max(pulse_.left, 0.0f) / pulse_.length, 1.0f);
  kColorFilter->setColor({pulse_.color.r, pulse_.color.g, pulse_.color.b, 1 - std::abs(2 * part - 1)});
  setActive(kColorFilter, pulse_.left > 0);
}

// --- The stage's camera

void UIStroyPopup::BorrowCamera() {
  InGameCamera* camera = stageCamera();
  if (!camera) return;
  for (const eLayer layer : {eLayer::TransparentFX, eLayer::Player, eLayer::PlayerClone})
    camera->ExcludCullingMask(toNumber(layer));
}

void UIStroyPopup::SetInGameCameraPos(const std::string& text) {
  const std::vector<float> at = story::NumbersIn(text);
  InGameCamera* camera = stageCamera();
  if (!camera || !camera->MainCamera || at.size() < 7) return;
  if (!view_) view_ = {camera->Mode, camera->FixedSetting, camera->MainCamera->fieldOfView};
  camera->SetFixedMode({at[0], at[1], at[2]}, {at[3], at[4], at[5]}, at[6], true);
}

void UIStroyPopup::GiveCameraBack() {
  InGameCamera* camera = stageCamera();
  if (!camera) return;
  camera->RestoreCullingMask();
  if (!view_) return;
  camera->Mode = view_->mode;
  camera->FixedSetting = view_->fixed;
  if (camera->MainCamera) camera->MainCamera->fieldOfView = view_->fieldOfView;
  view_.reset();
}

// --- Figures

void UIStroyPopup::LoadFigures() {
  const std::vector<ScenarioParam>& rows = ScenarioMgr::Instance()->Scenarios;
  float depth = 0;
  for (const ScenarioParam& row : rows) {
    if (row.Command != eScenarioType::CHAR_LOAD) continue;
    if (!Find(row.Value1)) {
      UIStoryCharUnit* figure =
          StoryCharUnit::CreateStoryUnit(kCharRoot, story::WithoutSpaces(row.Value2), row.Value3, row.Value5);
      figure->object()->name = row.Value1;
      figure->SetZAxis(depth);
      m_dicStoryUnits.emplace_back(row.Value1, figure);
    }
    ++depth;
  }
  for (const ScenarioParam& row : rows) {
    const bool isShown = row.Command == eScenarioType::CHAR_WEAPON && row.Value3 == "SHOW";
    UIStoryCharUnit* figure = isShown ? Find(row.Value1) : nullptr;
    if (!figure) continue;
    figure->SetWeapon(row.Value2);
    figure->HideWeapon();
  }
}

UIStoryCharUnit* UIStroyPopup::Find(const std::string& key) const {
  for (const auto& [name, figure] : m_dicStoryUnits)
    if (name == key) return figure;
  return nullptr;
}

std::vector<UIStoryCharUnit*> UIStroyPopup::FindAll(const std::string& keys) const {
  std::vector<UIStoryCharUnit*> figures;
  for (const std::string& key : story::KeysIn(keys))
    if (UIStoryCharUnit* figure = Find(key)) figures.push_back(figure);
  return figures;
}

SceneObject* UIStroyPopup::Actor(const std::string& key) {
  const UIStoryCharUnit* figure = Find(key);
  return figure ? figure->object() : nullptr;
}

// Those who talk stand in front.
void UIStroyPopup::RePosition() {
  float depth = 2;
  for (const bool talks : {true, false})
    for (const auto& [key, figure] : m_dicStoryUnits)
      if (figure && (figure->UnitState() == UIStoryCharUnit::eStoryCharUnitState::Talk) == talks)
        figure->SetZAxis(depth++);
}

void UIStroyPopup::OnPlaceChanged() {
  for (const auto& [key, figure] : m_dicStoryUnits)
    if (figure) figure->ReSetPosistion();
}

// --- Voices

float UIStroyPopup::Say(const ScenarioParam& row, size_t index, const std::string& file) {
  const std::vector<std::string> speakers = story::KeysIn(row.Value3);
  UIStoryCharUnit* speaker = index < speakers.size() ? Find(speakers[index]) : nullptr;
  return speaker ? speaker->PlayVoice(row.BundlePath, file) : Super::Say(row, index, file);
}

bool UIStroyPopup::MovesMouths(const ScenarioParam& row) {
  if (row.Value4 != "TEXT_ONLY") return false;
  const std::vector<float> mouth = story::NumbersIn(row.Value5);
  for (UIStoryCharUnit* speaker : FindAll(row.Value3))
    if (mouth.size() >= 2) speaker->PlayTextOnly(kTalkTextLabel, mouth[0], mouth[1]);
  return true;
}

void UIStroyPopup::StopVoices() {
  Super::StopVoices();
  for (const auto& [key, figure] : m_dicStoryUnits) {
    if (!figure) continue;
    figure->StopVoice();
    figure->StopTextOnly();
  }
}

// --- Commands

void UIStroyPopup::Run(const ScenarioParam& row, StoryStep& step) {
  using enum eScenarioType;
  static const StoryCommands<UIStroyPopup> kCommands = {
      {CHAR_LOAD, &UIStroyPopup::ShowFigures},
      {CHAR_SET, &UIStroyPopup::SetFigure},
      {CHAR_FADE, &UIStroyPopup::FadeFigure},
      {CHAR_STATE, &UIStroyPopup::ShadeFigures},
      {CHAR_ROT, &UIStroyPopup::TurnFigure},
      {CHAR_SCALE, &UIStroyPopup::ScaleFigure},
      {CHAR_WEAPON, &UIStroyPopup::ArmFigure},
      {CHAR_YAXIS, &UIStroyPopup::RaiseFigures},
      {MOVE_TO, &UIStroyPopup::MoveFigure},
      {MOVE_NONE_Z, &UIStroyPopup::MoveFigure},
      {CHAR_SHAKE_ON, &UIStroyPopup::ShakeFigure},
      {CHAR_SHAKE_OFF, &UIStroyPopup::ShakeFigure},
      {BG_FADE_IN, &UIStroyPopup::FadeInPlace},
      {BG_FADE_OUT, &UIStroyPopup::FadeOutPlace},
      {BG_INGAME_CAMERA, &UIStroyPopup::LookAtStage},
      {BLR_ON, &UIStroyPopup::BlurStage},
      {BLR_OFF, &UIStroyPopup::BlurStage},
      {TALK_IN, &UIStroyPopup::WaitForTalk},
      {TALK_OUT, &UIStroyPopup::HideTalk},
      {POST_COLOR, &UIStroyPopup::PulseColor},
  };
  if (!StoryPlayer::Run(kCommands, row, step)) Super::Run(row, step);
}

void UIStroyPopup::ShowFigures(const ScenarioParam&, StoryStep&) { Uncover(0); }

void UIStroyPopup::SetFigure(const ScenarioParam& row, StoryStep& step) {
  constexpr float kBeside = 5;  // the slot from which somebody comes in
  step.buttonDelay = TimeOf(row.Time);
  UIStoryCharUnit* figure = Find(row.Value1);
  if (!figure) {
    step.next = StoryStep::AtOnce;
    return;
  }
  figure->SetAnimation(row.Value2, row.Value3, row.Value4);
  if (row.Value4 == "SHY_ON" || row.Value4 == "SHY_OFF") figure->SetShyFace(row.Value4 == "SHY_ON");
  if (row.Value5 == "LEFT" || row.Value5 == "RIGHT") {
    figure->SetPos(row.Value5 == "LEFT" ? -kBeside : kBeside);
    figure->MovePos(row.Pos, TimeOf(row.Time), false);
  }
  if (row.Value5 == "BLANK") figure->SetPos(row.Pos);
  if (row.Value5 == "ZAXIS") figure->SetZAxis(row.Pos);
  if (row.Value5 == "ROTATION") figure->SetCharRotation(row.Pos, TimeOf(row.Time));
}

void UIStroyPopup::FadeFigure(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  UIStoryCharUnit* figure = Find(row.Value1);
  if (!figure) return;
  if (row.Value4 == "FADE_OUT") return figure->SetCharAlpha(true, row.Pos, TimeOf(row.Time));
  if (row.Value4 != "FADE_IN") return;
  figure->SetPos(row.Pos);
  figure->SetCharAlpha(false, TimeOf(row.Time));
}

void UIStroyPopup::ShadeFigures(const ScenarioParam& row, StoryStep&) {
  const std::vector<std::string> talkers = story::KeysIn(row.Value1), listeners = story::KeysIn(row.Value2),
                                 others = story::KeysIn(row.Value3);
  const auto has = [](const std::vector<std::string>& keys, const std::string& key) {
    return std::find(keys.begin(), keys.end(), key) != keys.end();
  };
  for (const auto& [key, figure] : m_dicStoryUnits) {
    if (!figure) continue;
    if (has(talkers, key))
      figure->Talk();
    else if (has(others, key))
      figure->Stand();
    else if (row.Value2 == "ALL" || has(listeners, key))
      figure->Listen();
    else if (row.Value3 == "ALL")
      figure->Stand();
  }
  if (row.Value5 != "FIXED") RePosition();
}

void UIStroyPopup::TurnFigure(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  if (UIStoryCharUnit* figure = Find(row.Value1)) figure->SetCharRotation(row.Pos, TimeOf(row.Time));
}

void UIStroyPopup::ScaleFigure(const ScenarioParam& row, StoryStep&) {
  if (UIStoryCharUnit* figure = Find(row.Value1)) figure->SetCharLocalScale(row.Pos);
}

void UIStroyPopup::ArmFigure(const ScenarioParam& row, StoryStep&) {
  UIStoryCharUnit* figure = Find(row.Value1);
  if (figure && row.Value3 == "SHOW") figure->ShowWeapon(row.Value2);
  if (figure && row.Value3 == "HIDE") figure->HideWeapon();
}

void UIStroyPopup::RaiseFigures(const ScenarioParam& row, StoryStep&) {
  for (const auto& [key, figure] : m_dicStoryUnits)
    if (figure) figure->SetRootPosY(row.Pos);
}

void UIStroyPopup::MoveFigure(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  if (UIStoryCharUnit* figure = Find(row.Value1))
    figure->MovePos(row.Pos, TimeOf(row.Time), row.Command == eScenarioType::MOVE_NONE_Z);
}

void UIStroyPopup::ShakeFigure(const ScenarioParam& row, StoryStep&) {
  UIStoryCharUnit* figure = bSkip() ? nullptr : Find(row.Value1);
  if (figure)
    row.Command == eScenarioType::CHAR_SHAKE_ON ? figure->PlayShakeChar(row.Pos) : figure->StopShakeChar();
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
  if (!World::Instance() || !kCharBG) return;
  BeginPlace(row, step);
  if (row.Value1 == "MOVE")
    return kCharBG->MoveChangeBG(row.Value4, "0,0,0", {}, LongTimeOf(row.Time),
                                 Callback<void()>(this, [this, view = row.Value2] {
                                   kCharBG->DisableTexture();
                                   SetInGameCameraPos(view);
                                   OnPlaceChanged();
                                 }));
  if (!row.Value1.empty()) return;
  if (!row.Value2.empty()) return SetInGameCameraPos(row.Value2);
  if (row.Value4 == "FADE_OUT") kCharBG->FadeOut(TimeOf(row.Time));
}

void UIStroyPopup::BlurStage(const ScenarioParam& row, StoryStep&) {
  InGameCamera* camera = bSkip() ? nullptr : stageCamera();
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
  if (bSkip()) return;
  step.next = StoryStep::AfterTime;
  if (color.size() < 3 || count < 1 || row.Time <= 0) return;
  pulse_ = {{color[0], color[1], color[2], 1}, row.Time / static_cast<float>(count), row.Time};
}
