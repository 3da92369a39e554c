#pragma once
// What lies in a level and does a small thing by itself.

#include "battle/scenery/Barricade.h"
#include "core/prelude.h"
#include "engine/audio/audio_source.h"
#include "engine/model/renderer.h"
#include "engine/physics/collider.h"
#include "engine/ui/clip_player.h"

// Sounds while the player is in its trigger, and fades out behind.
class EnvSndTrigger : public Component {
  CLASS(EnvSndTrigger, Component)
  Ref<AudioClip> clip;
  FIELDS(clip)

  void onCreated() override;
  void onTriggerBegin(Collider& other) override;
  void onTriggerEnd(Collider& other) override;

 private:
  Routine FadeOut();
  Ref<AudioSource> m_audioSrc_;
};

// Changes the scenery once, when the player comes: the lamps of a place light up. First plays its clip, then
// materials change and effects come or go.
class EnvironmentOnTrigger : public Component {
  CLASS(EnvironmentOnTrigger, Component)

  struct sChangeMaterialObject {
    Ref<Renderer> Mesh;
    engine::Color Color{1, 1, 1, 1};
    float Emission = 0;
    FIELDS(Mesh, Color, Emission)
  };
  Ref<ClipPlayer> Ani;
  Ref<Clip> AniClip;
  std::vector<sChangeMaterialObject> ChangeMtrlObjects;
  std::vector<Ref<SceneObject>> Effects;
  bool On = true;  // they come
  FIELDS(Ani, AniClip, ChangeMtrlObjects, Effects, On)

  void onCreated() override;
  void onTriggerBegin(Collider& other) override;

 private:
  void OnTrigger();
};

// A column of blocks that rises for ever: the uppermost one goes on at the bottom.
class LoopBlock : public Component {
  CLASS(LoopBlock, Component)
  std::vector<Ref<SceneObject>> blocks;  // the uppermost one first
  float blockInterval = 10;
  float reassemblyDistance = 15;  // that they rise before one is moved
  float speed = 10;               // metres a second
  FIELDS(blocks, blockInterval, reassemblyDistance, speed)

  void onFrame() override;

 private:
  float checkDistance_ = 0;
};

// Knows how far it moved along the ground in the last physics step.
class Obstacle : public Component {
  CLASS(Obstacle, Component)
  Vec3 deltaPos;
  void onStarted() override { m_beforePos_ = object()->worldPosition(); }
  void onPhysicsStep() override;

 private:
  Vec3 m_beforePos_;
};
