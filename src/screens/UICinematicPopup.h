#pragma once
// UICinematicPopup: what lies over a cut-scene: name cards of bosses, the spoken line, buttons to skip and to
// jump ahead, and the pause. The steps of the cut-scene show its parts while they last.

#include <array>
#include <map>

#include "assets/tables/game_client_table.h"
#include "core/FComponent.h"
#include "core/LayerHook.h"
#include "engine/ui/label.h"
#include "screens/Director.h"

class UIBossName : public Component {
  CLASS(UIBossName, Component)

  Ref<Label> LbMidName, LbName;
  FIELDS(LbMidName, LbName)

  void Show(const std::string& midName, const std::string& name);
};

// Marks an object below the overlay that steps show by its name.
class CinematicUI : public Component {
  CLASS(CinematicUI, Component)
};

class UICinematicPopup : public FComponent {
  CLASS(UICinematicPopup, FComponent)

  NESTED_ENUM(EAnchorBossName, int32_t, TOP_LEFT = 0, TOP_RIGHT = 1, BOTTOM_LEFT = 2, BOTTOM_RIGHT = 3)

  std::vector<Ref<UIBossName>> BossNames;  // by EAnchorBossName
  Ref<Button> BtnSkip, BtnJumpSection;
  Ref<Label> LbDialog;
  Ref<SceneObject> PauseObj;  // without it there is no pause
  FIELDS(BossNames, BtnSkip, BtnJumpSection, LbDialog, PauseObj)

  // --- For the steps of a cut-scene
  void ShowBossName(Director* director, EAnchorBossName anchor,
                    const GameClientTable::Monster::Param& monster);
  void HideBossName();
  void ShowSkipButton(Director* director);
  void HideSkipButton();  // the title keeps it
  void ShowJumpSection(Director* director, float time);
  void HideJumpSection();
  void ShowDialog(Director* director, int32_t groupId, int32_t num);
  void HideDialog();
  void ShowCinematicUI(const std::string& uiName) { SetCinematicUI(uiName, true); }
  void HideCinematicUI(const std::string& uiName) { SetCinematicUI(uiName, false); }
  void HideAll();

  void ShowPausePopup();  // the caller pauses the cut-scene before

  void OnBtnSkip();
  void OnBtnJumpSection();
  void OnBtnResume();
  OPERATIONS(OnBtnSkip, OnBtnJumpSection, OnBtnResume)

  // --- What others do for it
  static inline HOOK(void(), PlayTitleClick);
  static inline HOOK(std::string(int32_t groupId, int32_t num), GetScenarioText);

  void onCreated() override;
  void onShown() override;

 private:
  void SetCinematicUI(const std::string& uiName, bool shown);

  std::map<std::string, Ref<SceneObject>> UIComponentDic;
  Ref<Director> mCurrentDirector;  // that showed something last
  float mJumpSectionTime = 0;      // seconds
  bool mbShowCursor = false;       // before the pause
};
