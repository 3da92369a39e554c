#pragma once
// HeroGauge: the face, life and skill points of the character whom the user steers. It reads them itself.
//
// Skill points are a row of bubbles, each an equal share of what the ultimate skill costs. Full ones glow
// while there are enough for the weapon's skill.

#include "battle/hud/UIHPGaugeUnit.h"
#include "battle/hud/hero_part.h"

class ScreenEffect;

class UIPlayerSpBubble : public Component {
  CLASS(UIPlayerSpBubble, Component)

  Ref<ImageWidget> sprNormal;
  Ref<SceneObject> psOn;             // when it has filled
  Ref<SceneObject> psPossibleSkill;  // the weapon's skill can be used
  FIELDS(sprNormal, psOn, psPossibleSkill)

  void Fill(float amount);
  bool IsFull() const { return sprNormal && sprNormal->fill() >= 1; }
};

// A row of them shows one amount of points.
class SpBubbleRow {
 public:
  // `canUseWeapon`: there are enough for the weapon's skill. While they are all there, only that counts.
  void Show(const std::vector<Ref<UIPlayerSpBubble>>& bubbles, float points, bool canUseWeapon);

 private:
  int32_t possible_ = 0;  // bubbles that glow, all in step
};

class HeroGauge : public HeroPart {
  CLASS(HeroGauge, HeroPart)

  Ref<Picture> kFace;
  Ref<UIHPGaugeUnit> m_playerHp, kShield;
  std::vector<Ref<UIPlayerSpBubble>> playerSpBubbles;
  Ref<SceneObject> psMaxSp;
  Ref<ScreenEffect> kScreenEffect;  // tells of danger
  FIELDS(kFace, m_playerHp, kShield, playerSpBubbles, psMaxSp, kScreenEffect)

  void SetPlayer(Player* player) override;
  void onFrame() override;

 private:
  void ShowFace();
  void ShowLife();
  void ShowPoints();
  SpBubbleRow row_;
};
