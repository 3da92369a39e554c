#pragma once
// The screens of the arena: the one of the fight, the one that shows who meets, and the result. Nobody is
// steered there, so they mostly watch; WorldPVP opens and closes them.

#include "battle/hud/battle_panel.h"
#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class WorldPVP;

// Life and skill points of both fighters, who waits behind them, and the time. One can cheer as soon as the
// gauge of that is full, let the fight run faster, or give up.
class UIArenaPlayPanel : public FComponent, public ArenaPanel {
  CLASS(UIArenaPlayPanel, FComponent)

  struct sCharInfo {  // a place in a team
    Ref<Widget> slot;
    Ref<Picture> face;
    Ref<SceneObject> SelectObj, DefeatObj, SpeakObj;
    FIELDS(slot, face, SelectObj, DefeatObj, SpeakObj)
  };
  struct Gauge {
    Ref<ImageWidget> fill;
    Ref<ImageWidget> lost;  // what was just lost, follows a bit later
    FIELDS(fill, lost)
    void Set(float share) const;
  };
  struct sUITeamInfo {
    Ref<Label> LbUserName, LbHp, LbSkillName;
    Gauge HpGauge;
    std::vector<Ref<ImageWidget>> SpBubbles;  // each an equal share of what the ultimate skill costs
    std::vector<sCharInfo> CharInfos;
    FIELDS(LbUserName, LbHp, LbSkillName, HpGauge, SpBubbles, CharInfos)
  };
  sUITeamInfo PlayerTeamInfo, OpponentTeamInfo;
  Ref<Label> LbRemainTime, LbGameSpeed;
  Ref<SceneObject> AniBattleWin, AniBattleDefeat;
  Ref<Label> LbCheerBuff;
  Ref<ImageWidget> SprCheerGauge;  // what is still missing
  Ref<SceneObject> EffCheer;
  FIELDS(PlayerTeamInfo, OpponentTeamInfo, LbRemainTime, LbGameSpeed, AniBattleWin, AniBattleDefeat,
         LbCheerBuff, SprCheerGauge, EffCheer)

  void OnBtnCheer();
  void OnBtnSurrender();  // asks first
  void OnBtnGameSpeed();  // the next one
  OPERATIONS(OnBtnCheer, OnBtnSurrender, OnBtnGameSpeed)

  // --- ArenaPanel
  void InitCheer() override;
  void AddCheerUp() override;
  void UpdateTimer(float remainTime) override;
  void ShowBattleResult(bool win) override;
  void HideBattleResult() override;
  void ShowSkillName(Unit* owner, const std::string& name, int32_t skillNameType) override;
  void ShowCheerBuff(const std::string& text) override;
  void HideCheerBuff() override;
  void ShowSpeak(int32_t slot, bool show) override;

  bool IsBackButton() override { return false; }
  void Renewal(bool bChildren) override;
  void onFrame() override;
  void onPhysicsStep() override;

 private:
  void ShowTeam(const sUITeamInfo& info, const std::vector<Ref<Player>>& characters, int32_t current) const;
  static void ShowFighter(const sUITeamInfo& info, const Player* fighter);
  void Surrender();
  void AddCheer(float add);
  float mCurCheerGauge_ = 0;
};

// Names the two who meet; their pictures come from the cameras of the world.
class UIArenaVsPanel : public FComponent {
  CLASS(UIArenaVsPanel, FComponent)

  struct sUICharInfo {
    Ref<Label> LbName, LbLevel, LbOrder;
    FIELDS(LbName, LbLevel, LbOrder)
  };
  sUICharInfo UIPlayerInfo, UIOpponentInfo;
  FIELDS(UIPlayerInfo, UIOpponentInfo)

  bool IsBackButton() override { return false; }
  void Renewal(bool bChildren) override;
};

// Who fought for the user, and what it brought.
class UIArenaResultPopup : public FComponent {
  CLASS(UIArenaResultPopup, FComponent)

  Ref<SceneObject> kWin, kDefeat;
  std::vector<Ref<Label>> kNames;  // by slot
  Ref<Label> kGrade, kScore, kCoin, kStreak;
  FIELDS(kWin, kDefeat, kNames, kGrade, kScore, kCoin, kStreak)

  void OnBtnClose();
  OPERATIONS(OnBtnClose)

  void OnClickClose() override { OnBtnClose(); }
  void Renewal(bool bChildren) override;
};
