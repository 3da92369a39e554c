#pragma once
// UIGameStoryPausePopup: the pause of a stage, of a floor of the tower and of the training yard: what is
// played, how its missions stand, which skills the hero has taken along, and the way out.
//
// It closes only by going on or by leaving, so no battle is left standing still.

#include <vector>

#include "battle/hud/pause_screens.h"
#include "core/widgets/FTab.h"
#include "core/widgets/FToggle.h"
#include "core/widgets/UIButton.h"
#include "screens/UIChallengeUnit.h"
#include "screens/characters/CharacterFace.h"

class PktMsgType;

class UIGameStoryPausePopup : public PausePopup {
  CLASS(UIGameStoryPausePopup, PausePopup)

  Ref<SceneObject> kChallengeObj;
  std::vector<Ref<UIChallengeUnit>> kMissions;
  Ref<SceneObject> kNoMissions;              // in their place when there are none
  std::vector<Ref<UISkillUnit>> kSkillObjs;  // one for each skill that can be taken along
  Ref<SceneObject> AllyInfo;                 // who climbs the tower, in place of the missions
  std::vector<Ref<CharacterFace>> ListAllyCharInfo;
  Ref<Label> LbSupporterUnitName;
  Ref<FTab> TabKeyMappingType;         // whose keys the buttons name: 0 the keyboard's, 1 a game pad's
  Ref<FToggle> ToggleRunInBackground;  // 0: the battle goes on while nobody looks
  Ref<UIButton> kEnemyInfoBtn, BtnTutorialSkip;
  FIELDS(kChallengeObj, kMissions, kNoMissions, kSkillObjs, AllyInfo, ListAllyCharInfo, LbSupporterUnitName,
         TabKeyMappingType, ToggleRunInBackground, kEnemyInfoBtn, BtnTutorialSkip)

  void OnClick_RestartBtn() { OnClickClose(); }
  void OnClick_GiveupBtn();
  void OnBtnSettings();
  void OnClick_EnemyInfoBtn();
  void OnClick_BuffInfoBtn();  // what the signs over fighters mean
  void OnBtnTutorialSkip();
  OPERATIONS(OnClick_RestartBtn, OnClick_GiveupBtn, OnBtnSettings, OnClick_EnemyInfoBtn, OnClick_BuffInfoBtn,
             OnBtnTutorialSkip)

  void InitComponent() override;
  void Renewal(bool bChildren) override;
  void onCreated() override;
  void onShown() override;

 private:
  void RenewalMissions();
  void RenewalSkills();
  void RenewalAllies();
  bool OnTabKeyMappingType(int32_t nSelect, SelectEvent type);
  bool OnToggleRunInBackground(int32_t nSelect, SelectEvent type);
  void GiveUp();
  void StartTutorialSkip();
  void OnSkipTutorial(int32_t result, std::shared_ptr<PktMsgType> msg);
};
