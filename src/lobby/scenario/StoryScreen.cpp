/*
 * Plays the rows of a story: Run looks up a row's type in a table and calls its handler, which
 * changes the screen and writes into StoryStep what the row asks for, such as its time. Tell
 * empties everything, then starts the sounds and the rows. CompleteLine and LeaveLine deal with
 * the line on show when the reader moves on. Hiding the window, opening the log and opening the
 * word box each call Hold, and their way back calls Release, so the two must stay paired. Running
 * shakes and loaded effects are kept in members that Clear empties.
 */
#include "lobby/scenario/StoryScreen.h"

#include "assets/ResourceMgr.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FManager.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "core/util/texts.h"
#include "engine/ui/root.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/scenario/shaking.h"
#include "lobby/scenario/story_slots.h"
#include "screens/MessagePopup.h"

REGISTER_CLASS(StoryScreen)

// --- Its life

void StoryScreen::onCreated() {
  Super::onCreated();
  sounds_ = object()->add<StorySounds>();
  // Copied once, before Tell calls Begin on the sounds, because Begin already reads the style for
  // its mixer output.
  sounds_->style = Style().sounds;
  if (kAutoToggle) kAutoToggle->EventCallBack = {this, &StoryScreen::OnAutoToggleSelect};
  if (kSkipToggle) kSkipToggle->EventCallBack = {this, &StoryScreen::OnSkipToggleSelect};
  _logListInstance->EventGetItemCount =
      Callback<int32_t()>(this, [this] { return static_cast<int32_t>(_logScenarioList.size()); });
  _logListInstance->EventUpdate = {this, &StoryScreen::UpdateLogListSlot};
  _selListInstance->EventGetItemCount =
      Callback<int32_t()>(this, [this] { return static_cast<int32_t>(m_selectTalkItemList.size()); });
  _selListInstance->EventUpdate = {this, &StoryScreen::UpdateSelectListSlot};
}

// The sounds begin before the rows do: their Begin drops the music clip and sets its volume to 0,
// which would undo music that an early row had started.
void StoryScreen::Tell(int32_t group) {
  _logScenarioList.clear();
  words_.clear();
  m_uiHideFlag = false;
  ShowLog(false);
  for (const Component* part : std::initializer_list<const Component*>{kTalkAniPlay, kStoryword, kVignette})
    setActive(part, false);
  Utility::SetActive(kStorySelectListObj, false);
  Utility::SetActive(kBtnMenu, true);
  for (FLabelTextShow* label : {kCharNameLabel.get(), kTalkTextLabel.get(), kCenterTextLabel.get()})
    if (label) label->ResetText();
  if (kCharBG) kCharBG->Init();
  sounds_->Begin(Style().firstRow);
  Begin(group, Style().firstRow);
  ShowModes();
}

void StoryScreen::onHidden() {
  Super::onHidden();
  if (sounds_ && SoundManager::Instance()) sounds_->End();
}

// Shakes are ended by setting their time to 0 and moving them once more, so that MoveShaken itself
// puts each target back in its place and turns the vignette off. Just clearing the list would
// leave targets wherever the last frame had moved them.
void StoryScreen::Clear() {
  StopVoices();
  ShowLog(false);
  setActive(kTalkAniPlay, false);
  setActive(kStoryword, false);
  Utility::SetActive(kStorySelectListObj, false);
  if (kCharBG) kCharBG->BlurOff();
  cancelLater(&StoryScreen::GameOffPopupHide);
  for (Shaking& shaking : shaking_) shaking.left = 0;
  MoveShaken();
  for (const auto& [key, effect] : m_dicEffects)
    if (effect) destroy(effect.get());
  m_dicEffects.clear();
}

// The tap that brings the window back is looked for only while m_uiHideFlag is set, since the
// buttons are hidden then and any tap has to do.
void StoryScreen::onFrame() {
  Super::onFrame();
  MoveShaken();
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  if (m_uiHideFlag && input && input->GetButtonDown(BaseCustomInput::eKeyKind::Select)) ShowUI();
}

void StoryScreen::Cover() {
  FManager* screens = World::Instance() && !Step() ? FManager::Current() : nullptr;
  if (screens) screens->ShowUI("GameOffPopup", false);
}

// A hide that still waits is cancelled first, so the latest call decides: Uncover(2) followed by
// Uncover(0) takes the cover away at once, and nothing comes two seconds later.
void StoryScreen::Uncover(float after) {
  if (!World::Instance()) return;
  cancelLater(&StoryScreen::GameOffPopupHide);
  if (after > 0) return callLater(&StoryScreen::GameOffPopupHide, after);
  GameOffPopupHide();
}

void StoryScreen::GameOffPopupHide() {
  FManager* screens = FManager::Current();
  if (FComponent* cover = screens ? screens->GetActiveUI("GameOffPopup") : nullptr)
    cover->SetUIActive(false, false);
}

// --- Commands

void StoryScreen::Run(const ScenarioParam& row, StoryStep& step) {
  using enum eScenarioType;
  // Built on the first call and shared by all screens of this class. BLR_TEX_ON and BLR_TEX_OFF
  // lead to the same handler, so a new type needs an entry here but not necessarily a method of
  // its own.
  static const StoryCommands<StoryScreen> kCommands = {
      {CLOSE, &StoryScreen::Close},
      {CHAR_TALK, &StoryScreen::Talk},
      {TEXT_CENTER, &StoryScreen::ShowCaption},
      {SEL_TALK, &StoryScreen::OfferChoices},
      {EFF_PLAY, &StoryScreen::PlayEffect},
      {EFF_STOP, &StoryScreen::StopEffect},
      {CHAR_SHAKE, &StoryScreen::ShakeActor},
      {BG_LOAD, &StoryScreen::ChangePlace},
      {BG_COLOR, &StoryScreen::PaintPlace},
      {BLR_TEX_ON, &StoryScreen::BlurPlace},
      {BLR_TEX_OFF, &StoryScreen::BlurPlace},
      {SHAKE_BG, &StoryScreen::ShakePlace},
      {BGM_PLAY, &StoryScreen::PlayMusic},
      {BGM_STOP, &StoryScreen::StopMusic},
      {SE_PLAY, &StoryScreen::PlaySound},
      {SE_STOP, &StoryScreen::StopSound},
  };
  Run(kCommands, row, step);
}

void StoryScreen::Close(const ScenarioParam&, StoryStep& step) {
  step.ends = true;
  End();
}

// An empty Value1 takes the caption away and is never typed; in auto mode the caption appears
// whole as well.
void StoryScreen::ShowCaption(const ScenarioParam& row, StoryStep&) {
  if (kCenterTextLabel) kCenterTextLabel->SetText(row.Value1, !bAuto() && !row.Value1.empty(), true);
}

// --- What is said

static float letterTime() {
  constexpr std::array<float, 3> kSeconds = {0.15f, 0.05f, 0.01f};
  const auto speed = static_cast<size_t>(FSaveData::Instance()->VLText);
  return speed < kSeconds.size() ? kSeconds[speed] : kSeconds[1];
}

// Seconds that auto mode leaves a line to the reader, by its option.
static float readingTime(const std::array<float, 3>& seconds) {
  const auto speed = static_cast<size_t>(FSaveData::Instance()->VLAuto);
  return speed < seconds.size() ? seconds[speed] : 0;
}

// At option 3 the text appears whole, whatever the caller asks for. Otherwise the speed is set
// before the text, and Talk later reads kCharSpeed from the same label to work out how long the
// typing takes.
void StoryScreen::SetText(FLabelTextShow* label, const std::string& text, bool types) {
  constexpr int32_t kAtOnce = 3;
  if (!label) return;
  const bool isAtOnce = FSaveData::Instance()->VLText == kAtOnce;
  if (!isAtOnce) label->kCharSpeed = letterTime();
  label->SetText(text, types && !isAtOnce, true);
}

// A row without a name in Value1 is narration: no name plate, another frame and a yellowish text.
// The name is never typed letter by letter, the line is, unless the player skips.
void StoryScreen::ShowLine(const ScenarioParam& row) {
  constexpr Color kNarration{0.9333333f, 0.8745098f, 0.4666667f, 1};
  const bool isNarration = row.Value1.empty();
  Utility::SetActive(kTalkNameRoot, !isNarration);
  if (kTalkBGSprite) kTalkBGSprite->setSpriteName(isNarration ? "frm_Story_Noname" : "frm_Story_C");
  if (kTalkTextLabel) kTalkTextLabel->kLabel->setColor(isNarration ? kNarration : Color{1, 1, 1, 1});
  ShowTalk(true);
  SetText(kCharNameLabel, row.Value1, false);
  SetText(kTalkTextLabel, row.Value2, !bSkip());
}

// Starts all voices of the row in one go, so they speak together, and gives their mean length:
// voices of 2 and 4 seconds count as 3. With no files it returns before the division by zero.
float StoryScreen::SayLine(const ScenarioParam& row) {
  const std::vector<std::string> files = story::KeysIn(row.Voice);
  float all = 0;
  for (size_t i = 0; i < files.size(); ++i) all += Say(row, i, files[i]);
  return files.empty() ? 0 : all / static_cast<float>(files.size());
}

// Time is worked out in one of two ways, with a voice or without. While skipping, the line still
// goes into the log and onto the screen, but it starts no voice, leaves the music alone and asks
// for no time.
void StoryScreen::Talk(const ScenarioParam& row, StoryStep& step) {
  _logScenarioList.push_back(row);
  ShowLine(row);
  words_ = row.TremIndex;
  setActive(kStoryword, !words_.empty());
  if (!words_.empty()) {
    // It grows from almost nothing to full size in half a second, and starts over for each line
    // that has words to explain.
    kStoryword->object()->setScale({0.01f, 0.01f, 0.01f});
    Tween::start(*kStoryword->object(), TweenProperty::Scale, 0.5f, {1, 1, 1, 0});
  }
  if (bSkip()) return;

  // Letters times seconds for each: 20 letters at 0.05 take 1 second.
  const float typing = kTalkTextLabel->kCharSpeed * static_cast<float>(textLength(row.Value2));
  const bool movesMouths = MovesMouths(row);
  if (!row.Voice.empty()) {
    const float voice = SayLine(row);
    if (Style().lowersMusic) sounds_->LowerMusic(m_talkBGMVolume);
    // Only auto mode sets a time here. A voice of 3 seconds with the middle auto option gives 3 +
    // 1 = 4 seconds; where mouths move, the typing time stands in for the voice.
    if (bAuto()) step.time = (movesMouths ? typing : voice) + readingTime({1.5f, 1, 0.5f});
    return;
  }
  if (Style().lowersMusic) sounds_->RaiseMusic(m_originBGMVolume);
  if (!movesMouths && !m_NoneKeyboardSnd) {
    sounds_->PlayKeyboardSound(kTalkTextLabel);
    // Set without auto mode too, unlike the time of a voiced line. For 1 second of typing,
    // m_FastKeyboardSnd makes it 0.5, and narrationStays comes on top.
    step.time = typing * (m_FastKeyboardSnd ? 0.5f : 1) + Style().narrationStays;
  }
  // Adds to the time set just above, so auto mode waits for the typing first and then leaves 3, 2
  // or 1 seconds to read.
  if (bAuto()) step.time = (movesMouths ? typing : step.time) + readingTime({3, 2, 1});
}

// True means that the call was used up by showing the rest of a line that was still being typed.
// False means there was nothing to complete: no row, a row that isn't talk, or a text that is
// already whole. The typing sound stops in either case.
bool StoryScreen::CompleteLine() {
  const ScenarioParam* row = CurrentRow();
  sounds_->StopKeyboardSound();
  if (!row || !row->IsTalk() || !kTalkTextLabel->TextScroll()) return false;
  kTalkTextLabel->EndScroll();
  return true;
}

// The typing sound ends whatever the row is, but the word button and the voices go only with a
// line of talk, or while skipping.
void StoryScreen::LeaveLine() {
  const ScenarioParam* row = CurrentRow();
  sounds_->StopKeyboardSound();
  if (!bSkip() && (!row || !row->IsTalk())) return;  // the line before goes on meanwhile
  setActive(kStoryword, false);
  StopVoices();
}

void StoryScreen::StopVoices() {
  if (SoundManager* sounds = SoundManager::Instance()) sounds->StopVoice();
}

// Does nothing if the window is already as asked, so that one line after another doesn't replay
// the opening clip. It counts as shown only while it is active and its current clip is the opening
// one. On the way out the object stays active here, as the closing clip still has to play on it.
void StoryScreen::ShowTalk(bool shown) {
  constexpr int32_t kIn = 0, kOut = 1;
  SceneObject* window = kTalkAniPlay ? kTalkAniPlay->object() : nullptr;
  const bool isShown = window && window->activeSelf() && kTalkAniPlay->kIndex == kIn;
  if (!window || isShown == shown) return;
  if (shown) window->setActive(true);
  kTalkAniPlay->Play(shown ? kIn : kOut);
}

// --- Choices

void StoryScreen::OfferChoices(const ScenarioParam& row, StoryStep& step) {
  // Two lists matched by position: the first start belongs to the first end, and a surplus in the
  // longer list is dropped. Rows count from 1 in the data and from 0 here, so starts 11 and 21
  // with ends 15 and 25 become the branches 10 to 14 and 20 to 24.
  const std::vector<int32_t> starts = Utility::SplitToInts(row.Value1),
                             ends = Utility::SplitToInts(row.Value2);
  m_selectTalkItemList.clear();
  // A branch whose first row doesn't exist is left out, the others remain.
  for (size_t i = 0; i < std::min(starts.size(), ends.size()); ++i)
    if (ScenarioMgr::Instance()->GetScenarioParam(starts[i] - 1))
      m_selectTalkItemList.push_back({starts[i] - 1, ends[i] - 1});
  const auto goesOnAt = Utility::SafeIntParse(row.Value3);
  // Returns before the list is shown and before step.ends is set, so a broken row never opens a
  // menu without choices.
  if (m_selectTalkItemList.empty() || !goesOnAt)
    return log::warn("Story {0}, row {1}: there is nothing to choose", row.Group, row.Num);
  m_selectEndMoveIdx = *goesOnAt - 1;
  Utility::SetActive(kStorySelectListObj, true);
  _selListInstance->UpdateList();
  PlaceChoices();
  step.ends = true;
  Choose();
}

// On the talk window, so that faces stay free.
void StoryScreen::PlaceChoices() const {
  // Works out how high the rows are together, at most the whole view, and lifts the list by that.
  // With rows of 80 in a view of 400, three choices give 240 and y = -160 + 240 - 200 = -120; five
  // or more fill the view and give y = 40.
  constexpr float kAboveTalk = -160;
  const auto* view = _selListInstance->get<Widget>();
  if (!view) return;
  const float row = _selListInstance->ItemSize.y + _selListInstance->Padding.y;
  const auto whole = static_cast<float>(view->height());
  const float height = std::min(static_cast<float>(m_selectTalkItemList.size()) * row, whole);
  SceneObject& list = *_selListInstance->object();
  list.setPosition({list.position().x, kAboveTalk + height - whole * 0.5f, 0});
}

void StoryScreen::UpdateSelectListSlot(int32_t index, SceneObject* row) {
  auto& slot = *row->get<UIStorySelectListSlot>();
  slot.ParentGO = object();
  if (index < std::ssize(m_selectTalkItemList))
    slot.UpdateSlot(m_selectTalkItemList[static_cast<size_t>(index)]);
}

// A tap that comes while no choice is open is ignored. Take gets the chosen branch and the row
// where all branches meet again.
void StoryScreen::OnClick_SelectSlot(const StorySelectItemValue& choice) {
  if (!IsChoosing()) return;
  Utility::SetActive(kStorySelectListObj, false);
  Take(choice, m_selectEndMoveIdx);
}

// --- Modes

void StoryScreen::ShowModes() {
  // Toggles that already show the right state are left alone. SelectEvent::Code tells the handlers
  // below that this wasn't a tap, so they return at once instead of setting the mode and coming
  // back here.
  for (const auto& [toggle, on] : {std::pair{kAutoToggle.get(), bAuto()}, {kSkipToggle.get(), bSkip()}})
    if (toggle && toggle->kSelect != static_cast<int32_t>(on)) toggle->SetToggle(on, SelectEvent::Code);
}

// Returns false, with the mode unchanged, while an open choice locks the menu. After a tap both
// toggles are refreshed, so the one for skip also shows what SetAuto has left of its mode.
bool StoryScreen::OnAutoToggleSelect(int32_t nSelect, SelectEvent type) {
  if (type != SelectEvent::Click) return true;
  if (IsMenuLocked()) return false;
  SetAuto(nSelect != 0);
  ShowModes();
  return true;
}

bool StoryScreen::OnSkipToggleSelect(int32_t nSelect, SelectEvent type) {
  if (type != SelectEvent::Click) return true;
  if (IsMenuLocked()) return false;
  SetSkip(nSelect != 0);
  ShowModes();
  return true;
}

void StoryScreen::OnClick_ExitBtn() {
  if (!IsMenuLocked()) Super::OnClick_ExitBtn();
}

// --- Looking at something else

void StoryScreen::OnClick_HideUIBtn() {
  if (IsChoosing() || IsHeld()) return;
  Hold();
  m_uiHideFlag = true;
  ShowTalk(false);
  Utility::SetActive(kBtnMenu, false);
}

void StoryScreen::ShowUI() {
  constexpr float kUntilNext = 1;  // the tap that brought it back leads no further
  m_uiHideFlag = false;
  ShowTalk(true);
  Utility::SetActive(kBtnMenu, true);
  Release(kUntilNext);
}

// An empty log doesn't open. A list long enough to scroll goes to its newest line, which for 12
// lines is index 11.
void StoryScreen::OnClick_LogBtn() {
  if (_logScenarioList.empty() || IsMenuLocked()) return;
  Hold();
  ShowLog(true);
  _logListInstance->UpdateList();
  if (_logListInstance->IsScroll())
    _logListInstance->SetFocus(static_cast<int32_t>(_logScenarioList.size()) - 1, true, 0.5f);
}

// Neither holds nor releases the story, so that Tell and Clear can close the log without touching
// a hold; the two click handlers do that themselves.
void StoryScreen::ShowLog(bool shown) {
  setActive(_logListInstance, shown);
  setActive(kLogCloseBtn, shown);
}

void StoryScreen::OnClick_HideLog() {
  ShowLog(false);
  Release();
}

void StoryScreen::UpdateLogListSlot(int32_t index, SceneObject* row) {
  auto& slot = *row->get<UIStoryTalkLogSlot>();
  slot.ParentGO = object();
  if (index < std::ssize(_logScenarioList)) slot.UpdateSlot(_logScenarioList[static_cast<size_t>(index)]);
}

// The story is held until the box calls back, which is the only place where this hold is released.
void StoryScreen::OnClick_StorywordBtn() {
  if (IsMenuLocked()) return;
  Hold();
  MessagePopup::TextLong(kWordsTitle, UIStoryTalkLogSlot::GetTrem(words_), true,
                         Callback<void()>(this, [this] { Release(); }));
}

// --- Effects

SceneObject* StoryScreen::AddEffect(const std::string& key, const std::string& path) {
  Ref<SceneObject>& effect = m_dicEffects[key];
  if (effect) return effect;
  effect = ResourceMgr::CreateFromAssetBundle(story::BundleOf(path), path + ".prefab");
  if (!effect) return nullptr;
  effect->setActive(false);
  effect->setParent(object());
  Utility::InitTransform(effect);
  Utility::SetLayer(effect, object()->layer(), true);
  return effect;
}

// Anything but exactly three numbers gives a default Vec3, so an empty or incomplete text is no
// error.
static Vec3 pointIn(const std::string& text) {
  const std::vector<float> numbers = story::NumbersIn(text);
  return numbers.size() == 3 ? Vec3{numbers[0], numbers[1], numbers[2]} : Vec3{};
}

// While skipping, the effect isn't even loaded. SCREEN_UP puts it at the height of the UI root
// without rotation and ignores Value4 and Value5.
void StoryScreen::PlayEffect(const ScenarioParam& row, StoryStep&) {
  SceneObject* effect = bSkip() ? nullptr : AddEffect(row.Value1, story::WithoutSpaces(row.Value2));
  if (!effect) return;
  const bool isAboveScreen = row.Value3 == "SCREEN_UP";
  effect->setPosition(isAboveScreen ? Vec3(0, UIRoot::kHeight) : pointIn(row.Value4));
  effect->setRotation(isAboveScreen ? Quat{} : Quat::euler(pointIn(row.Value5)));
  // Off and on again, so that an effect still active from an earlier row is activated anew.
  effect->setActive(false);
  effect->setActive(true);
}

// Only hides the effect; it stays in m_dicEffects for the next row that plays it, until Clear
// destroys it.
void StoryScreen::StopEffect(const ScenarioParam& row, StoryStep&) {
  const auto effect = m_dicEffects.find(row.Value1);
  if (effect != m_dicEffects.end() && !(bSkip() && Style().skipsEffectEnds))
    Utility::SetActive(effect->second, false);
}

// --- Shakes

void StoryScreen::ShakeActor(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = 0;
  Shake(Actor(row.Value1), TimeOf(row.Time));
}

void StoryScreen::Shake(SceneObject* target, float duration) {
  if (!target || duration <= 0) return;
  const auto found = std::find_if(shaking_.begin(), shaking_.end(),
                                  [target](const Shaking& shaking) { return shaking.target == target; });
  // A target that shakes already gets new time but keeps its recorded place. Its position now is a
  // shaken one, and taking that as its place would leave it slightly off for good.
  if (found != shaking_.end())
    found->left = duration;
  else
    shaking_.push_back({target, target->position(), duration});
}

void StoryScreen::MoveShaken() {
  if (shaking_.empty()) return;
  // Each position is worked out from the recorded place, not from the last one, so offsets never
  // add up. On its last frame a target is put back exactly, and targets that are gone drop out of
  // the list.
  std::erase_if(shaking_, [this](Shaking& shaking) {
    shaking.left -= time::delta();
    const bool isOver = !shaking.target || shaking.left <= 0;
    if (shaking.target)
      shaking.target->setPosition(isOver ? shaking.place : story::Shaken(shaking.place, Style().shake));
    return isOver;
  });
  // Reached also on the frame that ends the last shake, which is when the vignette goes; after
  // that the empty list returns early.
  setActive(kVignette, !shaking_.empty());
}

// --- Sounds

void StoryScreen::PlayMusic(const ScenarioParam& row, StoryStep&) {
  const std::vector<float> levels = story::NumbersIn(row.Value3);
  if (row.Value3.empty()) m_originBGMVolume = m_talkBGMVolume = 0;
  if (levels.size() >= 2) {
    m_originBGMVolume = levels[0];
    m_talkBGMVolume = levels[1];
  }
  sounds_->EndMusicFade();
  if (row.Value1 == "FADE_OUT") return sounds_->StopBGM(row.Pos, !bSkip());
  // Any other Value1 stops here, having changed only the levels and ended a running fade.
  if (row.Value1 != "PLAY" && row.Value1 != "FADE_IN") return;
  sounds_->PlayBGM(ResourceMgr::LoadFromAssetBundle<AudioClip>("sound", row.Value2), row.Pos,
                   row.Value1 == "FADE_IN" && !bSkip());
}

// Music rows count while skipping too, only without their fades, so the music is up to date when
// skipping ends.
void StoryScreen::StopMusic(const ScenarioParam& row, StoryStep&) {
  sounds_->StopBGM(row.Pos, row.Value1 == "FADE_OUT" && !bSkip());
}

void StoryScreen::PlaySound(const ScenarioParam& row, StoryStep&) {
  if (!bSkip()) sounds_->PlaySE(row);
}

void StoryScreen::StopSound(const ScenarioParam& row, StoryStep&) {
  if (!bSkip()) sounds_->StopSE(row);
}
