#pragma once
// UIArenaPlayPanel: the screen of a match in the arena. Nobody is steered there, so it mostly watches; the
// user cheers, calls the supporter, chooses how fast the fight runs, or gives up. WorldPVP shows it for each
// fight.

#include "battle/hud/arena/ArenaSupporterButton.h"
#include "battle/hud/arena/ArenaTeamInfo.h"
#include "battle/hud/arena/CheerButton.h"
#include "core/FComponent.h"
#include "core/widgets/FTab.h"

class WorldPVP;

class UIArenaPlayPanel : public FComponent, public ArenaPanel {
  CLASS(UIArenaPlayPanel, FComponent)

  Ref<ArenaTeamInfo> PlayerTeamInfo, OpponentTeamInfo;
  Ref<CheerButton> kCheer;
  Ref<ArenaSupporterButton> kSupporter;
  Ref<Label> LbRemainTime;
  Ref<FTab> TabGameSpeed;                          // a tab for each speed
  Ref<SceneObject> SprAtkBuff, SprDefBuff;         // what the user bought for this match
  Ref<SceneObject> AniBattleWin, AniBattleDefeat;  // of one fight
  FIELDS(PlayerTeamInfo, OpponentTeamInfo, kCheer, kSupporter, LbRemainTime, TabGameSpeed, SprAtkBuff,
         SprDefBuff, AniBattleWin, AniBattleDefeat)

  void OnBtnCheer();
  void OnBtnSupporter();
  void OnBtnSurrender();  // asks first
  OPERATIONS(OnBtnCheer, OnBtnSupporter, OnBtnSurrender)

  // --- ArenaPanel
  void InitCheer() override;
  void AddCheerUp() override;
  void ShowCheerBuff(const std::string& text) override;
  void HideCheerBuff() override;
  void ShowSpeak(int32_t slot, bool show) override;
  void UpdateTimer(float remainTime) override;
  void ShowBattleResult(bool win) override;
  void HideBattleResult() override;
  void AddPlayerHp(const Player& player) override;
  void SubPlayerHp(const Player& player) override { AddPlayerHp(player); }
  void AddPlayerSp(const Player& player) override;
  void SubPlayerSp(const Player& player, float beforeSp) override;
  void DecreasePlayerSp(const Player& player, float beforeSp) override { SubPlayerSp(player, beforeSp); }
  void ShowSkillName(Unit* owner, const std::string& name, eSkillNameType type) override;
  void UpdateSupporterCoolTime(float coolTime, float maxCoolTime) override;
  void SupporterSpeak(float seconds) override;

  bool IsBackButton() override { return false; }
  void InitComponent() override;
  void Renewal(bool bChildren) override;
  void onCreated() override;
  void onShown() override;
  void onPhysicsStep() override;

 private:
  bool MayAct() const;
  ArenaTeamInfo* SideOf(const Player& player) const;  // null for one who doesn't fight now
  bool OnTabGameSpeed(int32_t nSelect, SelectEvent event);
  void Surrender();
};
