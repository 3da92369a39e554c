/*
 * Puts a modelled figure on the story screen and controls its look, fades, animations, weapons,
 * voice and mouth. StoryCharUnit::CreateStoryUnit is the way in: it calls Init, which makes the
 * voice player, and then LoadChar if there is a path. Looks and Face give null without a figure,
 * so most methods then do nothing. Colours go through Paint, which keeps the last tone so that a
 * new animation or weapon can be painted alike. The mouth is moved by the voice or by running
 * text, and m_textOnly decides which.
 */
#include "lobby/scenario/UIStoryCharUnit.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/lips.h"
#include "core/util/numbers.h"
#include "core/util/scene_objects.h"
#include "core/util/texts.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/model/light.h"
#include "engine/model/spring_bones.h"
#include "lobby/scenario/ScenarioParam.h"

REGISTER_CLASS(UIStoryCharUnit)

namespace {

// UI units
constexpr float kFeet = -600;
// Scale of the figures: one that is 1.6 high in its model becomes 1120 UI units high.
constexpr float kMetre = 700;

constexpr int32_t kQueue = 3002;  // whole figures, one after the other from the back

}  // namespace

// --- Set-up

void UIStoryCharUnit::Init(float y) {
  // Counts y from the feet line: 20 ends up at -580.
  Super::Init(y + kFeet);
  m_VoicePlayer = object()->add<AudioSource>();
  m_VoicePlayer->output = SoundManager::Instance()->GetAudioMixer(SoundManager::eSoundType::Voice);
}

bool UIStoryCharUnit::LoadChar(const std::string& path, const std::string& faceAnimatorPath) {
  if (_stroycharunit) destroy(_stroycharunit->object());
  m_FigureUnit = GameSupport::CreateFigure(path, faceAnimatorPath);
  // With no figure, Looks and Face go on giving null, and the unit stays usable but empty.
  if (!m_FigureUnit) return false;
  StoryCharUnit::PutOnScreen(*m_FigureUnit, kRoot);
  // Hair and cloth would fly after somebody who jumps from slot to slot.
  for (SpringBones* swinging : m_FigureUnit->object()->getAllInChildren<SpringBones>())
    swinging->setEnabled(false);
  m_FigureUnit->GetBones();
  m_FigureUnit->PlayFaceAni(eFaceAnimation::Idle01, 0);
  // Layer 0 holds the face and layer 1 the mouth. OpenMouth later changes just the weight of layer
  // 1.
  m_FigureUnit->PlayFaceAni(eFaceAnimation::MouthIdle, 1);
  Play(eAnimation::Idle02);
  return true;
}

AniEvent* UIStoryCharUnit::Looks() const { return m_FigureUnit ? m_FigureUnit->aniEvent.get() : nullptr; }
Animator* UIStoryCharUnit::Face() const { return Looks() ? Looks()->aniFace() : nullptr; }

// --- Its look

void UIStoryCharUnit::Paint(const Tone& tone) {
  // Kept even when there is nothing to paint yet, so that the first Play after loading uses it.
  tone_ = tone;
  AniEvent* looks = Looks();
  if (!looks) return;
  looks->SetShaderColor("_Color", tone.color);
  looks->SetShaderAlpha("_OutlineColor", tone.outline);
  looks->SetShaderFloat("_Value", tone.light);
  looks->SetShaderFloat("_Cutoff", 0.49f);  // edges that lie right on the usual half stay
  for (const Ref<Material>& material : looks->ListMtrl)
    if (material) material->queue = kQueue;
}

// Takes effect at once; a figure has no gradual dimming.
void UIStoryCharUnit::Shade(bool isDimmed, float /*duration*/) {
  Paint(isDimmed ? Tone{.color = kDimmed, .light = kDimmed.r} : Tone{});
}

void UIStoryCharUnit::SetZAxis(float depth) {
  // A fade still running jumps to its end first, with the move to its slot if it has one.
  EndFade();
  Super::SetZAxis(depth);
}

void UIStoryCharUnit::SetCharAlpha(bool away, float duration) {
  BeginFade({.away = away, .moves = false}, duration);
}

void UIStoryCharUnit::SetCharAlpha(bool away, float slot, float duration) {
  // Has to come before the new slot is stored: the old fade may still have to move, and EndFade
  // reads m_moveToPos for that.
  EndFade();
  m_moveToPos = slot;
  BeginFade({.away = away, .moves = true}, duration);
}

void UIStoryCharUnit::BeginFade(Fading fading, float duration) {
  if (!Looks() || Looks()->ListMtrl.empty()) return;
  stop("Fade");
  // The old fade is replaced without being taken to its end. This has to be set before the next
  // line, since EndFade does nothing without it.
  fading_ = fading;
  duration > 0 ? static_cast<void>(restart("Fade", Fade(fading.away, duration))) : EndFade();
}

Routine UIStoryCharUnit::Fade(bool away, float duration) {
  for (float left = duration; left > 0; left -= time::delta()) {
    // With a duration of 2 and 1.5 left, rest is 0.75: a figure going away is seen at 0.75, one
    // coming at 0.25.
    const float rest = left / duration, seen = away ? rest : 1 - rest;
    Paint({.color = {seen, seen, seen, seen},
           .light = seen,
           .outline = away ? std::min(rest, 0.5f) : std::max(0.5f - rest, 0.0f)});
    co_await nextFrame();
  }
  EndFade();
}

void UIStoryCharUnit::EndFade() {
  if (!fading_) return;
  // Emptied first, so that a second call finds nothing to end.
  const Fading fading = *std::exchange(fading_, std::nullopt);
  stop("Fade");
  // The figure changes its slot only here, in one jump at the end of the fade.
  if (fading.moves) SetPos(m_moveToPos);
  Paint(fading.away ? Tone{.color = {0, 0, 0, 0}, .light = 0, .outline = 0} : Tone{});
}

// --- What it does

// Each animation begins with the colours that the figure was made with.
float UIStoryCharUnit::Play(eAnimation animation) {
  const float length =
      m_FigureUnit && animation != eAnimation::None ? m_FigureUnit->PlayAni(animation, 0) : 0;
  // As tone_ holds the last step of a fade, a figure that has gone stays invisible when an
  // animation starts.
  Paint(tone_);
  return length;
}

void UIStoryCharUnit::SetAnimation(const std::string& bodyAni, const std::string& faceAni,
                                   const std::string& faceAniWeight) {
  if (!bodyAni.empty()) PlayBody(bodyAni);
  // Called with an empty name as well, which PlayFace ignores. A weight that can't be read counts
  // as 0.
  PlayFace(faceAni, Utility::SafeParse(faceAniWeight).value_or(0));
}

void UIStoryCharUnit::PlayBody(const std::string& names) {
  constexpr float kRest = 0.1f;  // after an animation that leads back to idle
  // A return to idle still waiting from the animation before would cut the new one short.
  cancelLater(&UIStoryCharUnit::SetDefaultAnimation);
  const std::vector<std::string> parts = split(story::WithoutSpaces(names), U',');
  // More than two names play nothing, but the waiting return has been called off by then.
  if (parts.size() > 2) return;
  const float length = Play(enumValue(parts[0], eAnimation::None));
  // "A" plays A and looks for idle 0.1 seconds after its end. "A,B" goes on to B right at the end.
  // "A,NONE" plans nothing, so the figure is left in A.
  m_endAni = parts.size() == 2 ? enumValue(parts[1], eAnimation::None) : eAnimation::None;
  if (parts.size() == 1)
    callLater(&UIStoryCharUnit::SetDefaultAnimation, length + kRest);
  else if (parts[1] != "NONE")
    callLater(&UIStoryCharUnit::SetDefaultAnimation, length);
}

void UIStoryCharUnit::SetDefaultAnimation() {
  using enum AniEvent::eAniPlayingState;
  if (m_endAni != eAnimation::None)
    Play(m_endAni);
  else if (Looks() && Looks()->IsAniPlaying(Looks()->curAniType) == End)
    Play(eAnimation::Idle02);
}

void UIStoryCharUnit::PlayFace(const std::string& names, float weight) {
  if (!m_FigureUnit) return;
  const std::vector<std::string> parts = split(story::WithoutSpaces(names), U',');
  const auto has = [&](size_t part) {
    return part < parts.size() && !parts[part].empty() && parts[part] != "None";
  };
  if (has(0)) m_FigureUnit->PlayFaceAni(enumValue(parts[0], eFaceAnimation::None), 0);
  // The second name isn't played, it only says that the mouth opens by weight: "Smile,A" does
  // both, ",A" moves just the mouth, and "Smile,None" leaves the mouth alone.
  if (has(1)) OpenMouth(weight);
}

void UIStoryCharUnit::SetShyFace(bool on) {
  if (Looks()) Utility::SetActive(Looks()->shyFaceMeshObj, on);
}

void UIStoryCharUnit::ShowWeapon(const std::string& path) {
  const auto weapon = m_weaponDic.find(Utility::GetNameFromPath(story::WithoutSpaces(path)));
  // A weapon that wasn't loaded before is loaded now, so a story may show one without setting it
  // first.
  if (weapon == m_weaponDic.end()) return SetWeapon(path);
  if (weapon->second) weapon->second->object()->setActive(true);
}

void UIStoryCharUnit::SetWeapon(const std::string& path) {
  const std::string asset = story::WithoutSpaces(path), key = Utility::GetNameFromPath(asset);
  // Needs a figure whose bone it can hang on, and makes one weapon for each name; asking again
  // changes nothing.
  if (!Looks() || m_weaponDic.contains(key)) return;
  auto* weapon = ResourceMgr::CreateFromAssetBundle<AttachObject>(story::BundleOf(asset), asset);
  if (!weapon) return;
  weapon->HangOn(Looks()->GetBoneByName(weapon->kBoneName));
  Utility::ChangeLayersRecursively(weapon->object(), eLayer::UI);
  weapon->HideEffect();
  m_FigureUnit->GetBones();
  m_weaponDic[key] = weapon;
  Paint(tone_);
}

void UIStoryCharUnit::HideWeapon() {
  // Weapons are only switched off and stay in the dictionary, so ShowWeapon can bring them back
  // without loading.
  for (const auto& [key, weapon] : m_weaponDic)
    if (weapon) weapon->object()->setActive(false);
}

// --- Its voice

float UIStoryCharUnit::PlayVoice(const std::string& bundle, const std::string& file) {
  if (file.empty()) return 0;
  const SoundManager& sounds = *SoundManager::Instance();
  // The bundle is looked up in lower case, but the path keeps its case: "Hero" and "01" ask for
  // "hero" and "Hero/01".
  const auto voice = sounds.GetVoice(lowerCase(bundle), bundle + "/" + file);
  if (!voice) return 0;
  m_VoicePlayer->setClip(voice->clip);
  m_VoicePlayer->volume = sounds.GetVolume(SoundManager::eSoundType::Voice, voice->volume);
  m_VoicePlayer->play();
  // The length of the clip; the early returns give 0 when there is nothing to hear.
  return voice->clip->length();
}

void UIStoryCharUnit::StopVoice() { m_VoicePlayer->stop(); }

void UIStoryCharUnit::PlayTextOnly(FLabelTextShow* label, float mouthTime, float mouthHeight) {
  // From here on onFrame leaves the lips alone, or voice and text would both set the mouth.
  m_textOnly = true;
  restart("TextOnly", MoveMouth(label, mouthTime, mouthHeight));
}

Routine UIStoryCharUnit::MoveMouth(Ref<FLabelTextShow> label, float mouthTime, float mouthHeight) {
  constexpr float kBarelyOpen = 0.1f;
  // The label is tested in each round, as it may be gone after the waits. A round is two
  // mouthTimes long, one open by at least 0.1 and one closed.
  while (label && label->TextScroll()) {
    OpenMouth(random::inclusive(kBarelyOpen, mouthHeight));
    co_await seconds(mouthTime);
    OpenMouth(0);
    co_await seconds(mouthTime);
  }
  StopTextOnly();
}

void UIStoryCharUnit::StopTextOnly() {
  stop("TextOnly");
  // Closes the mouth only if text was moving it, so a call during a voice doesn't disturb the
  // lips.
  if (std::exchange(m_textOnly, false)) OpenMouth(0);
}

void UIStoryCharUnit::OpenMouth(float weight) {
  if (Face()) Face()->setLayerWeight(1, weight);
}

void UIStoryCharUnit::onFrame() {
  if (input::keyDown(key::kLeft)) PlayShakeChar(1);
  if (input::keyDown(key::kRight)) StopShakeChar();
  if (!m_textOnly && m_VoicePlayer && m_VoicePlayer->clip()) lips::Follow(Face(), m_VoicePlayer);
}

// --- One that is drawn

void UIStoryCharUnit::FadeIn(float duration) {
  if (_stroycharunit) _stroycharunit->FadeIn(duration);
}

void UIStoryCharUnit::FadeOut(float duration) {
  constexpr float kUsual = 0.4f;
  // 0 means the usual 0.4 seconds here, not at once as in SetCharAlpha.
  if (_stroycharunit) _stroycharunit->FadeOut(duration > 0 ? duration : kUsual);
}

// --- The factory

UIStoryCharUnit* StoryCharUnit::CreateStoryUnit(SceneObject* parent, const std::string& path,
                                                const std::string& faceAnimatorPath,
                                                const std::string& yAxis) {
  auto* unit = create("StoryUnit", parent)->add<UIStoryCharUnit>();
  Utility::InitTransform(unit->object());
  // A height that is empty or can't be read counts as 0, which puts the feet at -600.
  unit->Init(Utility::SafeParse(story::WithoutSpaces(yAxis)).value_or(0));
  // A figure that fails to load is only logged, and the caller still gets the unit. An empty path
  // asks for no figure and isn't reported.
  if (!path.empty() && !unit->LoadChar(path, faceAnimatorPath))
    log::warn("A story has no figure called {0}", path);
  return unit;
}

UIStoryCharUnit* StoryCharUnit::CreateStoryUnit(SceneObject* parent) {
  return CreateStoryUnit(parent, "", "", "");
}

void StoryCharUnit::PutOnScreen(FigureUnit& figure, SceneObject* parent) {
  SceneObject& object = *figure.object();
  object.setParent(parent);
  object.setPlace({}, Quat(0, 180, 0, 1), {kMetre, kMetre, kMetre});
  Utility::ChangeLayersRecursively(&object, eLayer::UI);
  if (auto* light = object.getInChildren<Light>()) light->object()->setActive(false);
}
