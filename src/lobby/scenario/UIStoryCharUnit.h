#pragma once
// UIStoryCharUnit: somebody on the stage of a story: a figure that the story's rows place, turn, fade, shade,
// arm and let speak. It lies below a ModelGroup.
//
//   auto* velsa = StoryCharUnit::CreateStoryUnit(kCharRoot, "Velsa", "", row.Value5);
//   velsa->SetPos(-1);
//   velsa->SetAnimation("Accept01", "Touch01", "");
//
// Who stands where is told in slots, from 0 in the middle to the right, and in depths: the lower one stands
// in front. Until it gets a slot it waits beside the screen. Durations are seconds, and 0 is at once.
// Animations, faces and weapons that it lacks are passed over, and so is all about a figure that isn't there.

#include <map>
#include <optional>

#include "battle/player/costume/AttachObject.h"
#include "battle/unit/FigureUnit.h"
#include "core/widgets/FLabelTextShow.h"
#include "engine/audio/audio_source.h"
#include "engine/model/animator.h"
#include "engine/ui/tween.h"
#include "lobby/scenario/StroyCharUnit.h"

class UIStoryCharUnit : public Component {
  CLASS(UIStoryCharUnit, Component)

  NESTED_ENUM(eStoryCharUnitState, int32_t, Talk = 0, Listen = 1, Stand = 2, None = 3)

  // --- Set-up, by StoryCharUnit
  void Init(float y);  // UI units above where figures usually stand
  bool LoadChar(const std::string& path, const std::string& faceAnimatorPath);  // false: there is none

  // --- Place
  void SetPos(float slot);                                    // at the usual depth
  void MovePos(float slot, float duration, bool bNoneZaxis);  // true keeps its depth
  void SetZAxis(float depth);                                 // ends a fade that runs
  void ReSetPosistion();                                      // beside the screen again
  void SetRootPosY(float y);                                  // UI units that it stands higher
  void SetCharRotation(float angle, float duration);          // degrees about the upright axis
  void SetCharLocalScale(float scale);
  void PlayShakeChar(float amount);  // UI units
  void StopShakeChar();              // it stays where it is

  // --- Its look
  void SetCharAlpha(bool away, float duration);              // or back
  void SetCharAlpha(bool away, float slot, float duration);  // and then goes to that slot
  void Talk() { Shade(eStoryCharUnitState::Talk); }
  void Listen() { Shade(eStoryCharUnitState::Listen); }  // darker than the others
  void Stand() { Shade(eStoryCharUnitState::Stand); }
  eStoryCharUnitState UnitState() const { return m_unitState; }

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
  SceneObject* Root() const { return kRoot; }  // what is placed and turned

  void onFrame() override;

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
  void Shade(eStoryCharUnitState state);
  void BeginFade(Fading fading, float duration);
  Routine Fade(bool away, float duration);
  void EndFade();
  Routine Shake();
  void OpenMouth(float weight);
  Routine MoveMouth(Ref<FLabelTextShow> label, float mouthTime, float mouthHeight);
  float Play(eAnimation animation);
  void PlayBody(const std::string& names);
  void PlayFace(const std::string& names, float weight);

  Ref<SceneObject> kRoot;
  Ref<FigureUnit> m_FigureUnit;
  Ref<AudioSource> m_VoicePlayer;
  Ref<Tween> move_;
  float m_localYaxisPos = 0;
  float m_moveToPos = 0;  // the slot that it has, or goes to
  eAnimation m_endAni = eAnimation::None;
  eStoryCharUnitState m_unitState = eStoryCharUnitState::None;
  Tone tone_;
  std::optional<Fading> fading_;
  std::map<std::string, Ref<AttachObject>> m_weaponDic;
  bool m_textOnly = false;
  RoutineHandle shake_;
  float m_shakeAmount = 1;
};

namespace StoryCharUnit {

// `path` is that of the figure, "Velsa"; an empty face gets the figure's own. `yAxis` is a number, or empty.
UIStoryCharUnit* CreateStoryUnit(SceneObject* parent, const std::string& path,
                                 const std::string& faceAnimatorPath, const std::string& yAxis);
UIStoryCharUnit* CreateStoryUnit(SceneObject* parent);  // without a figure
// Below an object of the interface: so large that head and chest fill the screen, and looking out of it.
void PutOnScreen(FigureUnit& figure, SceneObject* parent);

}  // namespace StoryCharUnit
