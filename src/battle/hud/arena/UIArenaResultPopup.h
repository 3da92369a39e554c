#pragma once
// UIArenaResultPopup: the end of a match in the arena: who fought for the user, and what it brought. A
// victory, a defeat and a match of a promotion series have a layout each; friendly matches only show the
// team.
//
// UIArenaGradeUpPopup: over it, when the series led into a higher league.

#include "battle/world/WorldPVP.h"
#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIArenaResultPopup : public FComponent {
  CLASS(UIArenaResultPopup, FComponent)

  using Pictures = std::vector<Ref<Picture>>;  // by the place in the team; hidden for nobody
  struct sResultInfo {                         // a layout; it may lack any of them
    Ref<SceneObject> kLayout;
    std::string AniName;  // of the clip that brings it in
    Ref<Label> LbResult;
    Ref<Sprite> SprGrade;
    Ref<Label> LbGrade, LbGradeAdd;  // the score, and what this match changed
    Ref<Label> LbCoin, LbCoinAdd;
    std::vector<Ref<Sprite>> SprResultIcon;  // matches of the promotion series
    Pictures TexRender;
    Ref<SceneObject> WinObj, DefeatObj;
    Ref<SceneObject> AniNewRecord;
    Ref<Label> LbStreak;
    Ref<SceneObject> SprScoreBuff, SprCoinBuff;  // something that was bought raised it
    FIELDS(kLayout, AniName, LbResult, SprGrade, LbGrade, LbGradeAdd, LbCoin, LbCoinAdd, SprResultIcon,
           TexRender, WinObj, DefeatObj, AniNewRecord, LbStreak, SprScoreBuff, SprCoinBuff)
  };
  sResultInfo ResultSuccess, ResultDefeat, ResultPromotion;
  Ref<SceneObject> FriendPVPSuccess, FriendPVPLose;
  Pictures TexFriendPVPSuccess, TexFriendPVPLose;
  FIELDS(ResultSuccess, ResultDefeat, ResultPromotion, FriendPVPSuccess, FriendPVPLose, TexFriendPVPSuccess,
         TexFriendPVPLose)
  bool PossibleToInput = false;  // the league's popup isn't open

  void OnBtnClose();
  OPERATIONS(OnBtnClose)

  bool IsBackButton() override { return PossibleToInput; }
  void OnClickClose() override { OnBtnClose(); }
  void InitComponent() override;
  void onShown() override;

 private:
  static void Reset(const sResultInfo& layout);
  void ShowSuccess(const WorldPVP& match);
  void ShowDefeat(const WorldPVP& match);
  void ShowPromotion(const WorldPVP& match);
  void ShowSeries() const;
  void Tell(const sResultInfo& layout, int32_t result, const WorldPVP& match);  // what all layouts have
  static void SetGradeAndCoin(const sResultInfo& layout, const WorldPVP& match);
  Routine WaitInput(Ref<SceneObject> layout, std::string clip, bool showPromotionPopup);
};

class UIArenaGradeUpPopup : public FComponent {
  CLASS(UIArenaGradeUpPopup, FComponent)

  Ref<Label> LbDesc;
  Ref<Sprite> SprBeforeGrade, SprCurrentGrade;
  FIELDS(LbDesc, SprBeforeGrade, SprCurrentGrade)

  void OnClickClose() override;
  void SendToResultPanel();  // it takes input again
  void Renewal(bool bChildren) override;
  void onFrame() override;  // the confirm key closes it
};
