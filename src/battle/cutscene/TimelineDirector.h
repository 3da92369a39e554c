#pragma once
// TimelineDirector: plays the timeline on its object with the fighters of the battle. The battle waits
// meanwhile, and afterwards everybody stands where they were, or where the scene has left them.
//
// Its template is "Director/NAME" in the bundle "director", inactive, with a TimelinePlayer, its cameras and
// its steps. Its owner calls Init once and then Play, any number of times. Scenes that the game waits for end
// by themselves; those that hold their last picture end there only for whoever has set a callback for it, and
// stay in the picture until they are hidden.
//
// In the title and the lobby there is no battle, and it only plays.

#include "battle/cutscene/casting.h"
#include "engine/model/light.h"
#include "engine/timeline/timeline_player.h"
#include "engine/timeline/virtual_camera.h"
#include "engine/ui/panel.h"
#include "screens/Director.h"

class InGameCamera;

class TimelineDirector : public Director {
  CLASS(TimelineDirector, Director)

  // --- Set in its template. Times are seconds of the timeline.
  float StartFrame = 0;  // of 60 a second; 0: from the beginning
  float loopStartTime = 0;
  float loopEndTime = 0;     // above 0: it goes round between the two until somebody taps
  float clickStartTime = 0;  // before it, presentations take no taps
  bool forceQuit = false;    // a tap ends it
  bool PauseGameBGM = false;
  Vec3 startPos;  // where it plays, in the world; zero: where its owner stands
  Vec3 startRot;
  std::vector<sActorInfo> listAnimationActorInfo;
  std::vector<sActorInfo> listActivationActorInfo;
  bool backToActorOriginalPos = true;     // those on marks return to where they were
  bool moveToParentOnlyAniEvent = false;  // only their models go to the marks
  bool ChangeAllLayerToDirector = false;
  std::vector<eLayer> camLayer;  // that are seen; empty: those that the battle shows
  Ref<Light> CharLight;          // of the hero; the result takes its place over
  bool holdCamPosition = false;  // the battle goes on from the last shot
  bool showUIAfterEnd = true;
  int32_t showUIAniIndex = 0;  // how the screen of the fight comes back
  FIELDS(StartFrame, loopStartTime, loopEndTime, clickStartTime, forceQuit, PauseGameBGM, startPos, startRot,
         listAnimationActorInfo, listActivationActorInfo, backToActorOriginalPos, moveToParentOnlyAniEvent,
         ChangeAllLayerToDirector, camLayer, CharLight, holdCamPosition, showUIAfterEnd, showUIAniIndex)

  void Init(Component* owner) override;
  void Play() override;
  void Pause() override;
  void Resume() override;
  void SetTime(float seconds) override;
  void ForceQuit(bool isSkipBtn = false) override;
  void End();
  void Hide() { object()->setActive(false); }  // of one that has ended and still stands there

  Unit* GetOwner() const { return Owner; }
  float GetTime() const override;
  float GetDuration() const override;
  TimelinePlayer* playableDirector() const { return m_playableDirector; }
  Unit* GetUnitOrNullByName(std::string_view name) const;  // who plays the role of that name

  void LockInput(bool lockInput) override { m_lockInput = lockInput; }
  void SetLoop(float startTime, float endTime) override;
  void EndLoop() override;
  void ActiveCanvas(bool active) override;

  static constexpr LateFrame kLateFrame = LateFrame::Models;  // the cameras take their shots behind it
  void onCreated() override;
  void onFrame() override;
  void onLateFrame() override;

 protected:
  virtual Routine EndDirector();  // watches for its end
  bool IsTapped() const;          // in this frame, where taps count

  Ref<Unit> Owner;
  Ref<TimelinePlayer> m_playableDirector;
  bool m_loopSection = false;
  bool m_lockInput = false;

 private:
  struct sVirtualCameraInfo {
    Ref<VirtualCamera> vCam;
    Vec3 originalVitualCameraLocalPos;
    Quat originalVitualCameraLocalRot;
    float originalFieldOfView = 0;
    float PrevFOV = 0;  // as it was last fitted to the screen
  };

  void FitToScreen(sVirtualCameraInfo& camera);
  void PutCamerasBack();
  void TakeCamera();
  void GiveCameraBack();
  void HoldBattle();
  void LetBattleGoOn();
  void Cast();
  void TakeOwner();
  void GiveOwnerBack();
  void EnterActors();
  void LeaveActors();
  void LeaveMark(const sActorInfo& actor) const;

  std::vector<sVirtualCameraInfo> m_listVirtualCamInfo;
  std::vector<sActorInfo*> m_listActor;  // those of this play
  Ref<Panel> m_canvas;                   // its own interface
  Ref<SceneObject> pausedCanvas_;        // hidden by Pause
  bool isRunning_ = false;               // from Play to End
  bool mbSkip = false;
  float loopFrom_ = 0;  // of this play: a story may bring its own
  float loopTo_ = 0;

  // --- As it was before
  Vec3 OwnerStartPos, OwnerScale;
  Quat OwnerStartRot;
  struct Lens {
    float fieldOfView, nearPlane, farPlane;
  };
  std::optional<Lens> lens_;  // of the battle's camera
  Vec3 rigPosition_;          // it follows the player through the scene
  Quat rigRotation_;
  bool hadFog_ = false;
};
