/*
 * Puts the people of a story on its stage and carries out the commands that concern them. Tell
 * creates the figures up front, from the rows that ScenarioMgr holds; afterwards Run looks each
 * command up in its table and hands those that aren't in it to the base screen. Both work on
 * actors_: commands find people there by key, voices and mouth movements go to those who are
 * figures, and Clear destroys them all when the story is over.
 */
#include "lobby/scenario/StagedStory.h"

#include "lobby/scenario/ScenarioMgr.h"

REGISTER_CLASS(StagedStory)

// --- People

void StagedStory::Tell(int32_t group) {
  Super::Tell(group);
  // It reads the rows in ScenarioMgr, so those of this story must be loaded by now.
  LoadFigures();
}

void StagedStory::Clear() {
  Super::Clear();
  for (const auto& [key, actor] : actors_)
    if (actor) destroy(actor->object());
  actors_.clear();
}

// Doesn't look whether the key is taken. Find returns the first match, so a second actor of the
// same key couldn't be reached by its key; LoadFigures therefore asks Find before it adds.
void StagedStory::Add(const std::string& key, StoryActor* actor) {
  actor->object()->name = key;
  actors_.emplace_back(key, actor);
}

void StagedStory::LoadFigures() {
  const std::vector<ScenarioParam>& rows = ScenarioMgr::Instance()->Scenarios;
  float depth = 0;
  for (const ScenarioParam& row : rows) {
    if (row.Command != eScenarioType::CHAR_LOAD || IsPicture(row)) continue;
    if (!Find(row.Value1)) {
      UIStoryCharUnit* figure =
          StoryCharUnit::CreateStoryUnit(kCharRoot, story::WithoutSpaces(row.Value2), row.Value3, row.Value5);
      figure->SetZAxis(depth);
      Add(row.Value1, figure);
    }
    // Counts each row that loads a figure, also one whose key is there already: rows for A, A and
    // B put A at depth 0 and B at depth 2.
    ++depth;
  }
  // A second pass, since a weapon needs its figure to exist. Weapons that will be shown are
  // attached now and hidden at once; ArmFigure brings them out when their row comes.
  for (const ScenarioParam& row : rows) {
    const bool isShown = row.Command == eScenarioType::CHAR_WEAPON && row.Value3 == "SHOW";
    UIStoryCharUnit* figure = isShown ? Figure(row.Value1) : nullptr;
    if (!figure) continue;
    figure->SetWeapon(row.Value2);
    figure->HideWeapon();
  }
}

StoryActor* StagedStory::Find(const std::string& key) const {
  for (const auto& [name, actor] : actors_)
    if (name == key) return actor;
  return nullptr;
}

// Null for a key that isn't there and also for a picture, so voices, weapons and animations pass
// over pictures.
UIStoryCharUnit* StagedStory::Figure(const std::string& key) const {
  return dynamic_cast<UIStoryCharUnit*>(Find(key));
}

SceneObject* StagedStory::Actor(const std::string& key) {
  const StoryActor* actor = Find(key);
  return actor ? actor->object() : nullptr;
}

// Those who talk stand in front.
void StagedStory::RePosition() {
  // Two passes over the same list: first those who talk, then the rest, each in loading order. If
  // A listens, B talks and C stands, B gets depth 2, A 3 and C 4. Depth 2 is 2 * 300 = 600 units
  // in StoryActor, the same as its usual depth.
  float depth = 2;
  for (const bool talks : {true, false})
    for (const auto& [key, actor] : actors_)
      if (actor && (actor->UnitState() == StoryActor::eStoryCharUnitState::Talk) == talks)
        actor->SetZAxis(depth++);
}

// After this nobody is in view until a later row gives them a slot again.
void StagedStory::OnPlaceChanged() {
  for (const auto& [key, actor] : actors_)
    if (actor) actor->ReSetPosistion();
}

// --- Voices

float StagedStory::Say(const ScenarioParam& row, size_t index, const std::string& file) {
  // The voice files of a row and the keys in Value3 belong together by position: with "A,B", file
  // 1 is spoken by B. Where that position has no figure, the base screen takes the file.
  const std::vector<std::string> speakers = story::KeysIn(row.Value3);
  UIStoryCharUnit* speaker = index < speakers.size() ? Figure(speakers[index]) : nullptr;
  return speaker ? speaker->PlayVoice(row.BundlePath, file) : Super::Say(row, index, file);
}

// True for each TEXT_ONLY row, even when Value5 doesn't hold two numbers or the speakers are no
// figures; then no mouth moves.
bool StagedStory::MovesMouths(const ScenarioParam& row) {
  if (row.Value4 != "TEXT_ONLY") return false;
  const std::vector<float> mouth = story::NumbersIn(row.Value5);
  for (const std::string& key : story::KeysIn(row.Value3))
    if (UIStoryCharUnit* speaker = mouth.size() >= 2 ? Figure(key) : nullptr)
      speaker->PlayTextOnly(kTalkTextLabel, mouth[0], mouth[1]);
  return true;
}

void StagedStory::StopVoices() {
  Super::StopVoices();
  for (const auto& [key, actor] : actors_) {
    UIStoryCharUnit* figure = Figure(key);
    if (!figure) continue;
    figure->StopVoice();
    figure->StopTextOnly();
  }
}

// --- Commands

void StagedStory::Run(const ScenarioParam& row, StoryStep& step) {
  using enum eScenarioType;
  static const StoryCommands<StagedStory> kCommands = {
      {CHAR_LOAD, &StagedStory::ShowActors},      {CHAR_SET, &StagedStory::SetActor},
      {CHAR_FADE, &StagedStory::FadeActor},       {CHAR_STATE, &StagedStory::ShadeActors},
      {CHAR_ROT, &StagedStory::TurnActor},        {CHAR_SCALE, &StagedStory::ScaleActor},
      {CHAR_WEAPON, &StagedStory::ArmFigure},     {CHAR_YAXIS, &StagedStory::RaiseActors},
      {MOVE_TO, &StagedStory::MoveActor},         {MOVE_NONE_Z, &StagedStory::MoveActor},
      {CHAR_SHAKE_ON, &StagedStory::KeepShaking}, {CHAR_SHAKE_OFF, &StagedStory::KeepShaking},
  };
  // Named with its class because the Run declared here hides the template of the same name.
  if (!StoryPlayer::Run(kCommands, row, step)) Super::Run(row, step);
}

void StagedStory::ShowActors(const ScenarioParam&, StoryStep&) { Uncover(0); }

void StagedStory::SetActor(const ScenarioParam& row, StoryStep& step) {
  constexpr float kBeside = 5;  // the slot from which somebody comes in
  step.buttonDelay = TimeOf(row.Time);
  StoryActor* actor = Find(row.Value1);
  if (!actor) {
    // With nobody to set there is nothing to wait for, whatever the row says.
    step.next = StoryStep::AtOnce;
    return;
  }
  if (UIStoryCharUnit* figure = Figure(row.Value1)) {
    figure->SetAnimation(row.Value2, row.Value3, row.Value4);
    if (row.Value4 == "SHY_ON" || row.Value4 == "SHY_OFF") figure->SetShyFace(row.Value4 == "SHY_ON");
  }
  if (row.Value5 == "LEFT" || row.Value5 == "RIGHT") {
    // Placed first, because MovePos starts from where the actor is. LEFT with Pos 1 jumps to slot
    // -5, which is x = -1280, and slides to x = 256.
    actor->SetPos(row.Value5 == "LEFT" ? -kBeside : kBeside);
    actor->MovePos(row.Pos, TimeOf(row.Time), false);
  }
  // Pos means something else in each case: a slot for BLANK, a depth for ZAXIS, degrees for
  // ROTATION.
  if (row.Value5 == "BLANK") actor->SetPos(row.Pos);
  if (row.Value5 == "ZAXIS") actor->SetZAxis(row.Pos);
  if (row.Value5 == "ROTATION") actor->SetCharRotation(row.Pos, TimeOf(row.Time));
}

void StagedStory::FadeActor(const ScenarioParam& row, StoryStep& step) {
  // The full time even in skip mode, which does no harm: WaitAfter then uses its own short
  // interval and ignores this delay.
  step.buttonDelay = row.Time;
  // Decided before the actor is looked up, so the story waits out the time of the row even if
  // nobody fades.
  if (Style().fadesGoOn) step.next = StoryStep::AfterTime;
  StoryActor* actor = Find(row.Value1);
  if (!actor) return;
  if (row.Value4 == "FADE_OUT") return actor->SetCharAlpha(true, row.Pos, TimeOf(row.Time));
  if (row.Value4 != "FADE_IN") return;
  // Takes its slot before it fades in, so that it appears in the right place.
  actor->SetPos(row.Pos);
  actor->SetCharAlpha(false, TimeOf(row.Time));
}

// The order of the tests settles conflicts: a talker is never dimmed by "ALL", and "ALL" in Value3
// spares the listeners named in Value2. With "A", "B" and "ALL", A talks, B listens and everyone
// else stands. Whoever no column covers keeps the former state.
void StagedStory::ShadeActors(const ScenarioParam& row, StoryStep&) {
  const std::vector<std::string> talkers = story::KeysIn(row.Value1), listeners = story::KeysIn(row.Value2),
                                 others = story::KeysIn(row.Value3);
  const auto has = [](const std::vector<std::string>& keys, const std::string& key) {
    return std::find(keys.begin(), keys.end(), key) != keys.end();
  };
  const float time = TimeOf(row.Time);
  for (const auto& [key, actor] : actors_) {
    if (!actor) continue;
    if (has(talkers, key))
      actor->Talk(time);
    else if (has(others, key) || (row.Value3 == "ALL" && !has(listeners, key)))
      actor->Stand(time);
    else if (row.Value2 == "ALL" || has(listeners, key))
      actor->Listen(time);
  }
  // Depths follow from who talks, so they are dealt out anew after each change unless the row
  // forbids it.
  if (row.Value5 != "FIXED") RePosition();
}

void StagedStory::TurnActor(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  if (StoryActor* actor = Find(row.Value1)) actor->SetCharRotation(row.Pos, TimeOf(row.Time));
}

void StagedStory::ScaleActor(const ScenarioParam& row, StoryStep&) {
  if (StoryActor* actor = Find(row.Value1)) actor->SetCharLocalScale(row.Pos);
}

void StagedStory::ArmFigure(const ScenarioParam& row, StoryStep&) {
  UIStoryCharUnit* figure = Figure(row.Value1);
  if (figure && row.Value3 == "SHOW") figure->ShowWeapon(row.Value2);
  if (figure && row.Value3 == "HIDE") figure->HideWeapon();
}

// Concerns everybody on the stage; the row names no key.
void StagedStory::RaiseActors(const ScenarioParam& row, StoryStep&) {
  for (const auto& [key, actor] : actors_)
    if (actor) actor->SetRootPosY(row.Pos);
}

void StagedStory::MoveActor(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  if (StoryActor* actor = Find(row.Value1))
    actor->MovePos(row.Pos, TimeOf(row.Time), row.Command == eScenarioType::MOVE_NONE_Z);
}

void StagedStory::KeepShaking(const ScenarioParam& row, StoryStep&) {
  StoryActor* actor = bSkip() ? nullptr : Find(row.Value1);
  if (actor)
    row.Command == eScenarioType::CHAR_SHAKE_ON ? actor->PlayShakeChar(row.Pos) : actor->StopShakeChar();
}
