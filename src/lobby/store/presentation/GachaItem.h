#pragma once
// GachaItem: a light that has come for a wish: its colour tells the grade, its sign the kind of thing.
// GachaItemOpen: the same light when it opens, and what was in it.

#include "engine/effect/particle_emitter.h"
#include "lobby/store/presentation/ThingOnShow.h"
#include "state/records/server.h"

// As the signs lie beside each other in their picture.
enum class eGachaParticleIcon { Supporter, Weapon, Item, Jewel };
eGachaParticleIcon IconOf(const RewardData& prize);

class GachaItem : public Component {
  CLASS(GachaItem, Component)

  struct Band {
    Ref<SceneObject> glow;
    Ref<ParticleEmitter> icon;
    FIELDS(glow, icon)
  };
  std::vector<Band> kBands;   // normal, rare, the rarest
  Ref<SceneObject> psChange;  // while it becomes a rarer one
  FIELDS(kBands, psChange)

  void Init(const RewardData& prize);
  // One that was marked looks plainer than it is until then.
  void ChangeGrade(float changeDuration);
  int32_t grade() const { return toNumber(grade_); }

 private:
  Routine Change(float changeDuration);
  void Shine(size_t band);
  size_t OwnBand() const;

  eGRADE grade_ = eGRADE::GRADE_NONE;
  bool changeGrade_ = false;
};

class GachaItemOpen : public Component {
  CLASS(GachaItemOpen, Component)

  Ref<ThingOnShow> kThing;
  Ref<ParticleEmitter> psIcon;
  FIELDS(kThing, psIcon)

  void Init(const RewardData& prize);
};
