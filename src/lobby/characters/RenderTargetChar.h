#pragma once
// RenderTargetChar: the small stage whose picture screens show: one character, or one figure of the
// collection book, in front of a camera of its own. It lies in the scene, hidden until a screen switches its
// object on; scenes without such screens have none.
//
//   if (auto* stage = RenderTargetChar::Instance()) {
//     stage->object()->setActive(true);
//     stage->InitRenderTargetChar(hero->TableID, hero->CUID);
//   }
//
// Each InitRenderTarget builds the model anew. Whatever a screen does to model and camera stays until then.

#include "battle/player/costume/CostumeBody.h"
#include "battle/unit/FigureUnit.h"
#include "core/Singleton.h"
#include "engine/model/light.h"
#include "engine/render/camera.h"
#include "lobby/characters/LobbyPlayer.h"

class RenderTargetChar : public FMonoSingleton<RenderTargetChar> {
  CLASS(RenderTargetChar, FMonoSingleton<RenderTargetChar>)
  static constexpr bool kMadeOnDemand = false;

  Ref<Light> kRenderTargetDirectionalLight;
  Ref<Camera> kRenderTargetCharCamera;
  FIELDS(kRenderTargetDirectionalLight, kRenderTargetCharCamera)

  // --- Who stands there
  void InitRenderTargetChar(int32_t tableid, int64_t uid);  // of the account, or in its first costume
  void InitRenderTargetChar(int32_t tableid, int64_t uid, int32_t costumeId,
                            bool isBook);                                             // not owned: in that
  void InitRenderTargetChar(int32_t tableid, int64_t uid, const CharData* charData);  // somebody else's
  void TryOn(const CharData& record);  // one of the account in other clothes: a changed copy of its record
  void InitRenderTargetFigure(int32_t tableid);  // of BookMonster; one that stands there already stays
  void DestroyRenderTarget();

  // --- What the character wears
  void SetCostumeBody(int32_t costumeid, int32_t costumecolor, int32_t costumestateflag,
                      const DyeingData* dyeingData);
  void SetCostumeWeapon(const CharData* chardata, bool bweaponshow);  // the weapon it has equipped
  void SetWeaponAttachTableData(int32_t weapontableid, bool isFullyGrown, bool bweaponshow);
  void ShowAttachedObject(bool bweaponshow);
  // The camera stands back, so that so many times as much is seen above the ground; 1 as at first.
  void StandBack(float times);
  float WayBack() const { return wayBack_; }
  float WayBackForAll() const;  // far enough for the weapon, too
  void DressFor(bool battle);   // shows what the costume has for battles alone, or for home alone

  static LobbyPlayer* Character();                          // on the scene's stage; null without one
  int32_t RenderPlayerTableID() const { return tableid_; }  // -1: nobody
  int64_t RenderPlayerUID() const { return uid_; }
  LobbyPlayer* RenderPlayer() const { return player_; }
  FigureUnit* Figure() const { return figure_; }
  Unit* AddedWeapon() const { return addedWeapon_; }
  Unit* Model() const { return player_ ? static_cast<Unit*>(player_.get()) : figure_.get(); }

 private:
  void Build(int32_t tableid, int64_t uid, LobbyPlayer* player);
  void Stand();
  void Clear();
  void OnStage();  // what was hung on the model comes on other layers
  void Rearm();
  void AddWeapon(const GameTable::Weapon::Param* row, bool show);

  float wayBack_ = 1;
  int32_t tableid_ = -1;
  int64_t uid_ = -1;
  int32_t addedWeaponId_ = -1;  // of the weapon's row
  Ref<LobbyPlayer> player_;
  CharData tried_;  // the model remembers of whose record it was made
  Ref<FigureUnit> figure_;
  Ref<Unit> addedWeapon_;  // some weapons bring one that flies beside the hero
};
