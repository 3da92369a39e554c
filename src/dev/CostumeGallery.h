#pragma once
// The place to dress heroes as players do: costumes, their colours, dye, hair and what can be taken off, at
// home and with a weapon in battle. Whoever is tapped is chosen and answers; the buttons change that one
// alone.

#include "battle/player/costume/CostumeUnit.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_screen.h"
#include "lobby/characters/LobbyPlayer.h"

class UICostumeGallery : public UIScreen {
  CLASS(UICostumeGallery, UIScreen)

  struct Place {
    Ref<SceneObject> place;
    int32_t character = 0;  // table id
    FIELDS(place, character)
  };
  std::vector<Place> kPlaces;
  Ref<Label> kState;  // of the chosen one
  FIELDS(kPlaces, kState)

  void OnClick_Next();  // the next hero
  void OnClick_Costume();
  void OnClick_Color();  // the costume's colours, then two dyes
  void OnClick_Hair();
  void OnClick_Accessories();
  void OnClick_Battle();  // as the battle has it, and back
  void OnClick_Turn();    // all of them, by a quarter
  void OnClick_Greet();
  void OnClick_Speak();
  OPERATIONS(OnClick_Next, OnClick_Costume, OnClick_Color, OnClick_Hair, OnClick_Accessories, OnClick_Battle,
             OnClick_Turn, OnClick_Greet, OnClick_Speak)

  void onStarted() override;
  void onFrame() override;

 private:
  struct Hero {
    Shared<CharData> data;
    WeaponData weapon;
    Ref<Unit> unit;
    bool fights = false;
    bool poses = false;  // in its new dress
  };
  Hero& Chosen() { return heroes_[chosen_]; }
  LobbyPlayer* AtHome() { return dynamic_cast<LobbyPlayer*>(Chosen().unit.get()); }
  void Tap(size_t index);
  void Make(size_t index);
  Unit* MakeFighter(Hero& hero) const;
  void Change(eCostumeStateFlag flag);
  void Dress();  // again, after its record was changed

  std::vector<Hero> heroes_;
  size_t chosen_ = 0;
};
