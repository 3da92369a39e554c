#pragma once
// The screens around a fight, without one: results of each kind, the pause, how to fight, a dialog, an offer.

#include "battle/hud/floating_numbers.h"
#include "battle/world/WorldStage.h"
#include "core/FComponent.h"

// A battle that never begins.
class GalleryBattle : public WorldStage {
  CLASS(GalleryBattle, WorldStage)
  bool IsTest() const override { return true; }
  void Init(int32_t, eSTAGETYPE) override { HideScreen("GamePlayPanel"); }
  void OnEndResult() override;
  void ToLobby() override { OnEndResult(); }
};

class UIBattleScreenGallery : public FComponent {
  CLASS(UIBattleScreenGallery, FComponent)

  Ref<UIScoreText> kScore;
  FIELDS(kScore)

  void OnClick_Stage();  // a won one, with its present
  void OnClick_TimeAttack();
  void OnClick_Tower();
  void OnClick_Fail();
  void OnClick_Pause();
  void OnClick_Continue();
  void OnClick_Dialog();
  void OnClick_Score();
  void OnClick_Race();
  void OnClick_Shooting();
  void OnClick_LostGame();
  OPERATIONS(OnClick_Stage, OnClick_TimeAttack, OnClick_Tower, OnClick_Fail, OnClick_Pause, OnClick_Continue,
             OnClick_Dialog, OnClick_Score, OnClick_Race, OnClick_Shooting, OnClick_LostGame)

  void onStarted() override;

 private:
  void ShowResult(eSTAGETYPE type);
  void HideFail();
};
