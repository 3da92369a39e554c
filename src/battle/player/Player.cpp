#include "battle/player/Player.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(Player)

void Player::Init(int32_t id, eCharacterType type, const std::string& face) { Super::Init(id, type, face); }
void Player::SetData(int32_t id) { Super::SetData(id); }
void Player::SetCharData(const Shared<CharData>& data) {}
void Player::AddDirector() {}
void Player::InitAfterEnemyMgrInit() {}
void Player::ActionSystemLoadAfterEnemyMgrInit() {}
void Player::GetBones() { Super::GetBones(); }
void Player::ReInitPlayerUI(float newHp, float newSp) {}
void Player::Activate() { Super::Activate(); }
void Player::Deactivate() { Super::Deactivate(); }
void Player::Reborn() { Super::Reborn(); }
void Player::Resurrection() {}
void Player::OnGameStart() { Super::OnGameStart(); }
void Player::OnMissionStart() { Super::OnMissionStart(); }
void Player::SetOpponentPlayer(const std::string& aiFileName) {}
void Player::InitSupporterCoolTimeDecRate() {}
void Player::OnAfterCreateInPVP() {}
void Player::OnAfterPVPBattle() {}
void Player::OnPVPSurrender() {}
void Player::EnableDefaultFace() {}
void Player::EnableBoneFace() {}
bool Player::ShowMesh(bool show, bool isLock) { return Super::ShowMesh(show, isLock); }
bool Player::PlayDirector(const std::string& key, Callback<void()> onEnd2, Callback<void()> onEnd3,
                          Callback<void()> onLoopOnce) {
  return Super::PlayDirector(key, std::move(onEnd2), std::move(onEnd3), std::move(onLoopOnce));
}
bool Player::HoldPlayDirector(const std::string& key, Callback<void()> onEnd2, Callback<void()> onEnd3,
                              Callback<void()> onHeld) {
  return Super::HoldPlayDirector(key, std::move(onEnd2), std::move(onEnd3), std::move(onHeld));
}
