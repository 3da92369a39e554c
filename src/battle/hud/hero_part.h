#pragma once
// HeroPart: a part of the screen of the fight that is about the character whom the user steers. The screen
// tells all of its parts who that is.
//
// HeroButton: one of them that is pressed. Its template is BattleButton: a light when it can be used, a cover
// and seconds while it can't.

#include "battle/player/Player.h"
#include "core/enums/voices.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class CardData;

class HeroPart : public Component {
  CLASS(HeroPart, Component)

  virtual void SetPlayer(Player* player) { player_ = player; }
  // Its supporter speaks, unless a story is told over the battle. An index of -1 takes any of its lines.
  void Say(eVOICESUPPORTER occasion, int32_t index = -1) const;

 protected:
  const CardData* Supporter() const;  // null for none
  bool MayPress(int32_t lock) const;  // the fight goes on, and nothing holds this kind of button

  Ref<Player> player_;
};

class HeroButton : public HeroPart {
  CLASS(HeroButton, HeroPart)

  Ref<SceneObject> kReady;
  Ref<Widget> kSign;
  Ref<Picture> kPicture;
  Ref<ImageWidget> kCover;
  Ref<Label> kSeconds;
  FIELDS(kReady, kSign, kPicture, kCover, kSeconds)

 protected:
  void Light(bool isReady);
  void ShowCoolTime(float left, float whole);
};

void showIcon(Picture* picture, const std::string& path);  // of the bundle "icon"; hidden when there is none
