#include "battle/world/World.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(World)
void World::AddPlayerSummons(Unit* unit) {}
void World::RemovePlayerSummons(Unit* unit) {}
void World::RemoveHitTarget(Unit* target) {}
auto World::IsAllPlayersDead() const -> bool { return {}; }
void World::Pause(bool pause, bool withTimeScale, Unit* exceptUnit, bool withoutUIPlayWidgetAlpha) {}
void World::SetGameSpeed(float gameSpeed) {}
void World::SetSlowTime(float timeScale, float duration) {}
void World::RestoreTimeScale() {}
void World::OnEvent(BaseEvent& evt) {}
auto World::GetCharacters() const -> std::vector<Character> { return {}; }
auto World::GetEnemyCounts() const -> std::optional<EnemyCounts> { return {}; }
auto World::IsCutScene() const -> bool { return {}; }
void World::PlayCameraAnimation(Clip* clip) {}
void World::StopCameraAnimation() {}
auto World::GetPlayPanel() const -> SceneObject* { return {}; }
void World::PlayScreenEffect(int32_t effectId) {}
void World::ShowSupporterTalking(float seconds) {}
void World::HideSupporterTalking() {}
void World::onCreated() { s_running = this; }
void World::onDestroyed() {
  if (s_running == this) s_running = nullptr;
}
