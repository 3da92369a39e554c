#pragma once
// ArenaTeamInfo: one side of the arena's screen: whose team it is, who fights, waits or has fallen, and the
// life and skill points of its fighter. Those are told, not read in each frame.

#include "battle/hud/UIHPGaugeUnit.h"
#include "battle/hud/arena/ArenaSkillName.h"
#include "battle/hud/hero_gauge.h"
#include "screens/characters/CharacterFace.h"

class ArenaTeamInfo : public Component {
  CLASS(ArenaTeamInfo, Component)

  struct sCharInfo {            // a place in the team
    Ref<SceneObject> PlaceObj;  // hidden when nobody stands there
    Ref<CharacterFace> UserCharSlot;
    Ref<Label> LbNumber;
    Ref<SceneObject> BgObj, SpeakObj, DefeatObj, SelectObj;
    FIELDS(PlaceObj, UserCharSlot, LbNumber, BgObj, SpeakObj, DefeatObj, SelectObj)

    void Show(const Player* one, bool isFighting, float edge) const;  // null for nobody
    void ShowSpeak(bool isShown) const;
  };

  Ref<Label> LbUserRank, LbUserName;
  Ref<UIHPGaugeUnit> HpGaugeUnit;
  Ref<Label> LbHp;
  Ref<SceneObject> SprHpDanger;
  std::vector<Ref<UIPlayerSpBubble>> SpBubbles;
  Ref<SceneObject> EffMaxSp;  // the ultimate skill can be used
  Ref<ArenaSkillName> kSkillName;
  std::vector<sCharInfo> CharInfos;
  FIELDS(LbUserRank, LbUserName, HpGaugeUnit, LbHp, SprHpDanger, SpBubbles, EffMaxSp, kSkillName, CharInfos)

  void SetOwner(int32_t level, const std::string& name) const;
  // `edge`: where the screen ends on its side, -1 or 1. Whoever waits leans there.
  void SetTeam(const std::vector<Ref<Player>>& members, int32_t fighting, float edge);

  void ShowHp(const Player& fighter) const;
  void ShowSp(const Player& fighter) { ShowPoints(fighter, fighter.curSp); }
  void ShowSpentSp(const Player& fighter);

 private:
  void ShowPoints(const Player& fighter, float points);
  SpBubbleRow row_;
};
