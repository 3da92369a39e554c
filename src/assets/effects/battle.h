#pragma once
// What effects, voices and floating numbers ask of a battle. The battle's units and its world derive from
// these two classes; nothing here knows more of them.

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "core/LayerHook.h"
#include "core/enums/stages.h"
#include "core/prelude.h"

namespace engine {
class Clip;
}

class BattleUnit : public Component {
  CLASS(BattleUnit, Component)

  virtual float GetHp() const = 0;  // 0 or less: dead
  virtual bool IsActivate() const = 0;
  virtual bool IsMeshShown() const = 0;
  virtual float GetStep() const = 0;  // seconds of a physics step in the unit's own slow motion
  virtual Vec3 GetCenterPos() const = 0;
  virtual Vec3 GetColliderCenter() const = 0;
  virtual float GetColliderRadius() const = 0;
  virtual SceneObject* GetBone(std::string_view name) const = 0;  // null for none of that name
};

class BattleWorld {
 public:
  static inline HOOK(BattleWorld*(), Find);  // the one that runs; the battle sets it
  static BattleWorld* Current() { return Find(); }

  struct Character {
    int32_t tableId;
    std::vector<int32_t> cardIds;  // of the supporters it has equipped
  };
  struct EnemyCounts {
    int32_t largestGroup = 0;  // monsters that appear together
    int32_t mostAlive = 0;     // 0 or less: no limit
    int32_t envObjects = 0;
    int32_t AtOnce() const { return mostAlive >= 1 ? std::min(largestGroup, mostAlive) : largestGroup; }
  };

  // Of a game that is no fight: it has these in place of those of the table.
  struct OwnEffect {
    int32_t id;
    const char* path;
    int32_t instances;
  };

  virtual eSTAGETYPE GetStageType() const = 0;
  virtual std::span<const OwnEffect> GetOwnEffects() const { return {}; }
  bool IsArena() const { return GetStageType() == eSTAGETYPE::STAGE_PVP; }
  // Who fights: both teams of the arena, the team of the tower, else the player's character.
  virtual std::vector<Character> GetCharacters() const = 0;
  virtual std::optional<EnemyCounts> GetEnemyCounts() const = 0;  // none without enemies
  virtual bool HasEnded() const = 0;
  virtual bool IsCutScene() const = 0;  // one is playing
  virtual bool IsTest() const = 0;      // the developers' scene

  virtual void PlayCameraAnimation(Clip* clip) = 0;
  virtual void StopCameraAnimation() = 0;

  virtual SceneObject* GetPlayPanel() const = 0;         // the arena has another; null for none
  virtual void PlayScreenEffect(int32_t effectId) = 0;   // the one that goes with an effect, if any
  virtual void ShowSupporterTalking(float seconds) = 0;  // nothing while the panel is hidden
  virtual void HideSupporterTalking() = 0;

 protected:
  ~BattleWorld() = default;
};
