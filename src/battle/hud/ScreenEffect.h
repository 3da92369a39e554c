#pragma once
// ScreenEffect: what comes over the screen of a fight: red edges when the hero is in danger, the warning of a
// boss, the picture of the supporter who is called, notices, and the names of weapons' skills.
//
// All of it is hidden whenever the screen of the fight is shown anew.

#include "core/prelude.h"
#include "engine/ui/clip_player.h"
#include "engine/ui/grid.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

// On something that goes with an effect of the battle, such as a light at the edges for one that heals. Its
// tweens and particles play.
class ConnectCommonEffect : public Component {
  CLASS(ConnectCommonEffect, Component)
  int32_t CommonEffectId = 0;  // row of the effect
  FIELDS(CommonEffectId)
};

class ScreenEffect : public Component {
  CLASS(ScreenEffect, Component)

  Ref<SceneObject> kDamage, dangerHp, kBossWarning;
  Ref<Widget> kHUD;
  Ref<Label> kHUDLabel;
  Ref<Grid> HUDGrid;  // of what is seen beside the text
  std::vector<Ref<Sprite>> kHUDSprs;
  Ref<Picture> HUDTexSupporter;
  Ref<ClipPlayer> AniWpnSkill;      // with a label; clip 0 brings it, clip 1 takes it away
  Ref<ClipPlayer> kSupporterSkill;  // clips and lights by the card's grade: low, 3 and 4
  Ref<Picture> kSupporterTex;
  std::vector<Ref<SceneObject>> kSuppoterEffectList;
  FIELDS(kDamage, dangerHp, kBossWarning, kHUD, kHUDLabel, HUDGrid, kHUDSprs, HUDTexSupporter, AniWpnSkill,
         kSupporterSkill, kSupporterTex, kSuppoterEffectList)

  void HideAll();

  bool IsDanger() const { return dangerHp && dangerHp->activeSelf(); }
  void ShowDanger(bool show);
  void ShowDamage();

  void ShowHUD(const std::string& text, float hideTime);  // 0 seconds: until it is hidden
  void ShowHUDPictures(const std::vector<std::string>& sprites, Texture* supporter);  // beside the text
  void HideHUD();

  void ShowBossWarning(float autoHideDelay);
  void HideBossWarning();
  bool IsBossWarning() const { return kBossWarning && kBossWarning->activeSelf(); }

  float ShowSupporterSkill(int32_t grade, Texture* picture);  // gives the seconds that it takes
  void ShowWpnSkillName(const std::string& name);
  void PlayConnectCommonEffect(int32_t commonEffectId);

  void onShown() override { HideAll(); }

 private:
  Routine FadeHUD(float hideTime);
  void HideSupporterSkill() { setActive(kSupporterSkill, false); }
  void TakeWpnSkillName();
};
