/*
 * Runs a chat from rows that the base class hands to Run, which picks a handler from a small
 * table. A spoken row becomes a StoryTalk, goes to the main line and joins a short log, from which
 * the list below draws the lines before it. Each frame the loudness of the player's side moves the
 * hero's mouth. A closing row and the skip button both end in TakeLeave, which lets the hero's
 * last gesture play before the story ends; Clear then has to silence loops that no row stopped.
 */
#include "lobby/scenario/UIStoryCommunicationPopup.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/platform/Analytics.h"
#include "core/util/scene_objects.h"
#include "screens/UIValue.h"

REGISTER_CLASS(UIStoryCommunicationPopup)
SCREEN_LAYOUT(UIStoryCommunicationPopup,
              {.depth = 500,
               .scenes = {"Lobby", "Stage"},
               .values = {{"Type", "Popup"}},
               .rows = {{"kStoryCommunicationLogList", "UIStoryCommunicationUnit"}}})

// --- Its course

void UIStoryCommunicationPopup::onCreated() {
  Super::onCreated();
  kStoryCommunicationLogList->EventGetItemCount = {this, &UIStoryCommunicationPopup::GetSlotCount};
  kStoryCommunicationLogList->EventUpdate = {this, &UIStoryCommunicationPopup::UpdateSlot};
}

void UIStoryCommunicationPopup::InitComponent() {
  // Without a story number nothing is set up, and mbClose keeps its old value.
  const auto group = UIValue::Instance()->GetValue<EParamType::StroyID>();
  if (!group) return;
  mbClose = false;
  kMainTalk->Off();
  kStoryCommunicationLogList->UpdateList();
  Utility::SetActive(kHome, !World::Instance());
  hero_.Enter(kCharRoot);
  Begin(*group, GetOpenAniTime());
}

void UIStoryCommunicationPopup::Run(const ScenarioParam& row, StoryStep& step) {
  using enum eScenarioType;
  using Chat = UIStoryCommunicationPopup;
  static const StoryCommands<Chat> kCommands = {{CLOSE, &Chat::Close},       {CHAR_SET, &Chat::SetHero},
                                                {CHAR_TALK, &Chat::Talk},    {CHAR_TALK_S, &Chat::Talk},
                                                {SE_PLAY, &Chat::PlaySound}, {SE_STOP, &Chat::StopSound}};
  Run(kCommands, row, step);
}

void UIStoryCommunicationPopup::LeaveLine() {
  const ScenarioParam* row = CurrentRow();
  if (row && row->IsTalk() && !row->Voice.empty()) SoundManager::Instance()->StopVoice();
}

void UIStoryCommunicationPopup::onFrame() {
  // Asking for the spectrum also moves the meters of the main line, so this call is needed even
  // while the hero is silent.
  Super::onFrame();
  hero_.MoveMouth(kMainTalk->AudioSpectrumData());
}

// --- Its end

void UIStoryCommunicationPopup::Close(const ScenarioParam& /*row*/, StoryStep& step) {
  // The whole last gesture is played here, while a skip cuts it to 0.7 of its length: one of 2
  // seconds ends the chat after 1.4.
  step.ends = true;
  TakeLeave(1);
}

void UIStoryCommunicationPopup::OnClick_SkipBtn() {
  // Once a farewell has begun, by a row or by a click, further clicks must not start it again or
  // log a second skip.
  if (mbClose || !IsTelling()) return;
  const World* world = World::Instance();
  if (world && world->StageInfoType == World::eStageInfoType::New)
    Analytics::Instance().LogEvent("SkipCommunication", {{"StageId", -1}, {"StoryId", Group()}});
  TakeLeave(0.7f);
}

void UIStoryCommunicationPopup::TakeLeave(float part) {
  mbClose = true;
  Hold();
  restart("End", EndAfter(part * hero_.Play(eAnimation::Communication_End)));
}

Routine UIStoryCommunicationPopup::EndAfter(float delay) {
  if (delay > 0) co_await seconds(delay);
  End();
}

void UIStoryCommunicationPopup::Clear() {
  kMainTalk->Off();
  hero_.Play(eAnimation::AttackIdle01);
  // Each loop still listed was started by PlaySound and not yet stopped by StopSound.
  for (const std::string& sound : loops_) SoundManager::Instance()->PlayFxLoopSnd(sound, 0, /*pause=*/true);
  loops_.clear();
}

void UIStoryCommunicationPopup::onHidden() {
  Super::onHidden();
  if (AppMgr::IsQuit()) return;
  hero_.Leave();
  // InitComponent draws the list before the first line is said, so old lines left here would show
  // up in the next chat.
  _logScenarioList.clear();
}

// --- What is said

StoryTalk UIStoryCommunicationPopup::TalkOf(const ScenarioParam& row) const {
  const bool isGroup = row.Command == eScenarioType::CHAR_TALK_S;
  // Voices are split at commas and matched to players by position. A group never counts as the
  // main player, whatever its Pos says.
  StoryTalk talk{.name = row.Value1,
                 .text = row.Value2,
                 .voices = split(row.Voice, U','),
                 .voiceBundle = row.BundlePath,
                 .isGroup = isGroup,
                 .isMainPlayer = !isGroup && toInt(row.Pos) == hero_.Number()};
  for (const std::string& face : story::KeysIn(row.Value3))
    talk.faces.emplace_back(ResourceMgr::LoadFromAssetBundle<Texture>("icon", face + ".png"));
  return talk;
}

void UIStoryCommunicationPopup::Talk(const ScenarioParam& row, StoryStep& /*step*/) {
  constexpr size_t kKept = 4;
  kMainTalk->SetText(TalkOf(row), /*playVoice=*/true);
  _logScenarioList.push_back(row);
  if (_logScenarioList.size() > kKept) _logScenarioList.erase(_logScenarioList.begin());
  kStoryCommunicationLogList->UpdateList();
}

int32_t UIStoryCommunicationPopup::GetSlotCount() {
  // The size is made signed before one is taken off; an empty log would otherwise wrap round to a
  // huge count instead of giving 0.
  return std::max(static_cast<int32_t>(_logScenarioList.size()) - 1, 0);
}

void UIStoryCommunicationPopup::UpdateSlot(int32_t index, SceneObject* slotObj) {
  auto* line = slotObj->get<UIStoryCommunicationUnit>();
  if (!line || index < 0 || index >= GetSlotCount()) return;
  StoryTalk talk = TalkOf(_logScenarioList[static_cast<size_t>(index)]);
  // TalkOf leaves groups on the others' side, so this moves them in the log only, not in the main
  // line.
  talk.isMainPlayer |= talk.isGroup;  // there is room on that side
  line->SetText(talk, /*playVoice=*/false);
}

// --- What else happens

void UIStoryCommunicationPopup::SetHero(const ScenarioParam& row, StoryStep& /*step*/) {
  hero_.Play(row.Value2, row.Value3);
}

void UIStoryCommunicationPopup::PlaySound(const ScenarioParam& row, StoryStep& /*step*/) {
  SoundManager& sounds = *SoundManager::Instance();
  // The clip is registered under Value1 only if that name is still unknown, so repeated rows reuse
  // it.
  if (!sounds.GetSnd(row.Value1, 0)) sounds.AddAudioClip(row.Value1, row.Value2, 1);
  if (row.Value3 != "LOOP") return sounds.PlaySnd(SoundManager::eSoundType::FX, row.Value1);
  sounds.PlayFxLoopSnd(row.Value1, 1, /*pause=*/false);
  loops_.push_back(row.Value1);
}

void UIStoryCommunicationPopup::StopSound(const ScenarioParam& row, StoryStep& /*step*/) {
  // A loop started twice is listed twice; erase removes both entries, and the sound is stopped
  // once. A name that isn't listed is left alone.
  if (std::erase(loops_, row.Value1) > 0)
    SoundManager::Instance()->PlayFxLoopSnd(row.Value1, 0, /*pause=*/true);
}
