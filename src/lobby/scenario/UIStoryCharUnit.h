#pragma once
// UIStoryCharUnit: somebody on the stage of a story: a figure that the story's rows place, turn, fade, shade,
// arm and let speak. It lies below a ModelGroup.
//
//   auto* velsa = StoryCharUnit::CreateStoryUnit(kCharRoot, "Velsa", "", row.Value5);
//   velsa->SetPos(-1);
//   velsa->SetAnimation("Accept01", "Touch01", "");
//
// StoryActor tells of places and light. Animations, faces and weapons that it lacks are passed over, and so
// is all about a figure that isn't there.

#include <map>
#include <optional>

#include "battle/player/costume/AttachObject.h"
#include "battle/unit/FigureUnit.h"
#include "core/widgets/FLabelTextShow.h"
#include "engine/audio/audio_source.h"
#include "engine/model/animator.h"
#include "lobby/scenario/StoryActor.h"
#include "lobby/scenario/StroyCharUnit.h"

class UIStoryCharUnit : public StoryActor {
  CLASS(UIStoryCharUnit, StoryActor)

  // --- Set-up, by StoryCharUnit
  void Init(float y);  // UI units above where figures usually stand
  bool LoadChar(const std::string& path, const std::string& faceAnimatorPath);  // false: there is none

  void SetZAxis(float depth) override;  // ends a fade that runs
  void SetCharAlpha(bool away, float duration) override;
  void SetCharAlpha(bool away, float slot, float duration) override;

  // --- What it does. A body's animation leads back to Idle02, "A,B" to B, and "A,NONE" nowhere. A second
  // face opens the mouth as far as the weight says.
  void SetAnimation(const std::string& bodyAni, const std::string& faceAni, const std::string& faceAniWeight);
  void SetDefaultAnimation();
  void SetShyFace(bool on);
  void ShowWeapon(const std::string& path);  // "Item/Weapon/FirstSpark"
  void SetWeapon(const std::string& path);   // the same, for those that aren't there yet
  void HideWeapon();                         // all of them

  // --- Its voice; the mouth follows it
  float PlayVoice(const std::string& bundle, const std::string& file);  // gives its length
  void StopVoice();
  // Without a voice the mouth moves while the label types: so many seconds open and closed, so far.
  void PlayTextOnly(FLabelTextShow* label, float mouthTime, float mouthHeight);
  void StopTextOnly();

  // --- One that is drawn, in place of the figure
  Ref<StroyCharUnit> _stroycharunit;
  bool IsCharUnit() const { return _stroycharunit != nullptr; }
  void FadeIn(float duration);
  void FadeOut(float duration);

  FigureUnit* Figure() const { return m_FigureUnit; }

  void onFrame() override;

 protected:
  void Shade(bool isDimmed, float duration) override;

 private:
  struct Tone {  // of all its materials
    Color color{1, 1, 1, 1};
    float light = 1;
    float outline = 0.5f;
  };
  struct Fading {
    bool away, moves;
  };
  AniEvent* Looks() const;
  Animator* Face() const;
  void Paint(const Tone& tone);
  void BeginFade(Fading fading, float duration);
  Routine Fade(bool away, float duration);
  void EndFade();
  void OpenMouth(float weight);
  Routine MoveMouth(Ref<FLabelTextShow> label, float mouthTime, float mouthHeight);
  float Play(eAnimation animation);
  void PlayBody(const std::string& names);
  void PlayFace(const std::string& names, float weight);

  Ref<FigureUnit> m_FigureUnit;
  Ref<AudioSource> m_VoicePlayer;
  eAnimation m_endAni = eAnimation::None;
  Tone tone_;
  std::optional<Fading> fading_;
  std::map<std::string, Ref<AttachObject>> m_weaponDic;
  bool m_textOnly = false;
};

namespace StoryCharUnit {

// `path` is that of the figure, "Velsa"; an empty face gets the figure's own. `yAxis` is a number, or empty.
UIStoryCharUnit* CreateStoryUnit(SceneObject* parent, const std::string& path,
                                 const std::string& faceAnimatorPath, const std::string& yAxis);
UIStoryCharUnit* CreateStoryUnit(SceneObject* parent);  // without a figure
// Below an object of the interface: so large that head and chest fill the screen, and looking out of it.
void PutOnScreen(FigureUnit& figure, SceneObject* parent);

}  // namespace StoryCharUnit
