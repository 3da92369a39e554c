#pragma once
// ArenaSkillName: the name of the skill that a fighter uses, on a ribbon at its side of the arena's screen.
// Its colour tells whose skill it is. A new name takes the place of the one before.

#include "battle/hud/battle_panel.h"
#include "engine/ui/clip_player.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class ArenaSkillName : public Component {
  CLASS(ArenaSkillName, Component)

  Ref<ClipPlayer> AniSkillName;  // clip 0 brings the ribbon, clip 1 takes it away
  Ref<Widget> SprSkillName;
  Ref<Label> LbSkillName, LbCharSkillName;  // the first one beside a picture
  Ref<Picture> TexSupporter, TexWeapon;
  Ref<SceneObject> IconSupporterObj, IconWeaponObj;
  FIELDS(AniSkillName, SprSkillName, LbSkillName, LbCharSkillName, TexSupporter, TexWeapon, IconSupporterObj,
         IconWeaponObj)

  void SetFighter(const Player& fighter);  // whose supporter and weapon it can show
  void Show(const std::string& name, eSkillNameType type);
  void Hide();

 private:
  Routine HideSkillName();
};
