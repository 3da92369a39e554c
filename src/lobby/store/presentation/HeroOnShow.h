#pragma once
// HeroOnShow: whom a scene about a hero shows, so that one scene serves all. HeroActs: a step of it; while a
// track of the timeline shows it, the hero does what the step says, each in a way of their own.

#include "lobby/characters/LobbyPlayer.h"

class HeroOnShow : public Component {
  CLASS(HeroOnShow, Component)

  void Init(int32_t tableid);  // dressed and armed as in the account, if the player has this hero
  LobbyPlayer* Hero() const { return hero_; }

 private:
  Ref<LobbyPlayer> hero_;
};

class HeroActs : public Component {
  CLASS(HeroActs, Component)

  Ref<HeroOnShow> kHero;
  eAnimation Animation = eAnimation::Idle01;
  bool kWithWeapon = false;
  FIELDS(kHero, Animation, kWithWeapon)

  void onShown() override;
};
