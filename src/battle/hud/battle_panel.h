#pragma once
// What units tell the screens of a battle. They may be missing, as in the lobby.

#include <memory>
#include <string>
#include <vector>

#include "core/enums/battle_events.h"
#include "core/prelude.h"

struct BattleControls;
class CardData;
class Player;
class Unit;
class WeaponData;

// Whose skill a name belongs to.
ENUM(eSkillNameType, int32_t, Character = 0, Weapon = 1, Supporter = 2)

// An icon of an effect. Whoever shows it counts its seconds and hides it when they have passed.
struct sActiveIconInfo {
  float duration = 0;
  float checkDuration = 0;  // others
  bool isShown = true;
};

// What a screen shows of a character; it reads the numbers itself. The fight's own screen does, and in the
// arena another one.
class PlayerPanel {
 public:
  virtual void InitPlayerHp(const Player&) {}  // anew, without showing how it changed
  virtual void AddPlayerHp(const Player&) {}
  virtual void SubPlayerHp(const Player&) {}  // also its shield
  virtual void InitPlayerSp(const Player&) {}
  virtual void AddPlayerSp(const Player&) {}
  virtual void SubPlayerSp(const Player&, float /*beforeSp*/) {}
  virtual void DecreasePlayerSp(const Player&, float /*beforeSp*/) {}  // something drains it

 protected:
  ~PlayerPanel() = default;
};

// The screen of the fight.
class BattlePanel : public PlayerPanel {
 public:
  // --- The character that the user steers
  virtual void SetPlayer(Player*, const CardData* /*supporter*/) {}
  virtual const BattleControls* Controls() const { return nullptr; }  // for the one who steers it
  virtual void ChangeWeapon(const WeaponData* /*putAway*/) {}
  virtual void ShowWpnSkillBtn(bool /*hasWeaponSkill*/, bool /*active*/) {}
  virtual void UpdateCombo(int32_t /*combo*/, bool /*ignoreTime*/) {}
  virtual void InitSupporterCoolTime(bool /*stop*/) {}
  virtual void DecreaseSupporterCoolTimeInRealTime(float /*seconds*/) {}
  virtual void ShowGold(int32_t /*count*/) {}
  // While its ultimate skill has transformed it; meanwhile it neither dashes nor uses a weapon's skill.
  virtual void ShowUSkillCoolTime(bool /*show*/) {}
  virtual void UpdateUSkillCoolTime(float /*passed*/, float /*whole*/) {}

  // --- The boss that is being fought
  virtual void UpdateTargetHp(Unit* target, const std::string& name, float curHp, float hp) = 0;
  virtual void UpdateTargetShield(float curShield, float maxShield) = 0;
  virtual void ActiveTargetGauge(bool active, Unit* target) = 0;
  virtual Unit* CurrentActiveTarget() const { return nullptr; }
  virtual std::shared_ptr<sActiveIconInfo> AddTargetIcon(eBuffIconType /*type*/, float /*duration*/,
                                                         bool /*flash*/) {
    return nullptr;
  }

  // --- The stage
  virtual void UpdateTime(float /*seconds*/, bool /*withMilliseconds*/, bool /*isTimeLimit*/) {}
  virtual void UpdateMonsterCount(int32_t /*count*/, int32_t /*goal*/) {}
  virtual void ActiveNPCGauge(bool /*active*/, Unit* /*defended*/) {}
  virtual void UpdateNPCGauge(float /*curHp*/, float /*hp*/) {}
  virtual void ShowNotice(const std::string& /*text*/, float /*seconds*/) {}  // 0 seconds: until the next one
  virtual void ShowNoticePictures(const std::vector<std::string>& /*sprites*/, bool /*ofSupporter*/) {}
  virtual void HideNotice() {}
  virtual void ShowBossWarning(float /*seconds*/) {}
  virtual float ShowUI(int32_t /*aniIndex*/) { return 0; }  // gives the seconds that it takes to come in
  virtual void ContinueSupporterCoolTime(float /*seconds*/) {}
  virtual float GetSupporterCoolTime() const { return 0; }

  // --- Names of skills as they are used
  virtual void ShowSkillName(Unit* owner, const std::vector<std::string>& names, eSkillNameType type) = 0;
  virtual void ClearSkillNames() {}  // those that wait to be shown
  virtual void UpdateWeaponReferenceBattleOption(int32_t stackCount) = 0;
  virtual void ShowFail() = 0;
  virtual void SetWidgetsAlpha(float /*alpha*/, bool /*includeSkillEff*/) {}
  virtual void PlayScreenEffect(int32_t /*effectId*/) {}  // that goes with an effect of the battle
  virtual void ShowSupporterTalking(float /*seconds*/) {}
  virtual void HideSupporterTalking() {}
  virtual void ShowDashFlash(bool /*show*/) {}  // a press of the dash button strikes now
  virtual SceneObject* object() const = 0;

 protected:
  ~BattlePanel() = default;
};

// The arena's.
class ArenaPanel : public PlayerPanel {
 public:
  virtual void InitCheer() {}
  virtual void UpdateTimer(float /*remainTime*/) {}
  virtual void ShowBattleResult(bool /*win*/) {}  // of one fight
  virtual void HideBattleResult() {}
  virtual void ShowCheerBuff(const std::string& /*text*/) {}
  virtual void ShowSpeak(int32_t /*slot*/, bool /*show*/) {}               // of the team that waits
  float AddCheerRate = 0, AddCheerRegenRate = 0, AddCheerValueUpRate = 0;  // shares that badges add
  virtual void ShowSkillName(Unit* /*owner*/, const std::string& /*name*/, eSkillNameType /*type*/) {}
  virtual void AddCheerUp() {}
  virtual void HideCheerBuff() {}
  virtual void SupporterSpeak(float /*seconds*/) {}
  virtual void UpdateSupporterCoolTime(float /*coolTime*/, float /*maxCoolTime*/) {}

 protected:
  ~ArenaPanel() = default;
};

// Over a unit: its life, and the icons of what acts on it.
class UIHpBar : public Component {
  CLASS(UIHpBar, Component)
  virtual void Init(Unit* parent) = 0;
  virtual void Show(bool show) = 0;
  virtual void SubHp(float subHp) = 0;
  virtual void AddHp(float addHp) = 0;
  virtual void UpdateShield(float /*curShield*/, float /*maxShield*/) {}
};

// Over a boss, so that one finds it.
class UIBoss : public Component {
  CLASS(UIBoss, Component)
  virtual void Init(Unit* parent) = 0;
  virtual void Show(bool show) = 0;
};

class UI3DBuffDebuffIcon : public Component {
  CLASS(UI3DBuffDebuffIcon, Component)
  virtual void Init(Unit* parent) = 0;
  virtual void End() = 0;
  virtual void Show(bool show) = 0;
  // Null for effects without end, and while the same icon is shown for longer.
  virtual std::shared_ptr<sActiveIconInfo> Add(eBuffIconType type, float duration, bool flash) = 0;
  virtual void HideActiveIcon(sActiveIconInfo& icon) = 0;
};
