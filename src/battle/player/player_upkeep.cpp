#include "battle/player/Player.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

void PlayerLife::SetDie() { Super::SetDie(); }
void PlayerLife::Pause() { Super::Pause(); }
void PlayerLife::Resume() { Super::Resume(); }
void PlayerLife::OnEndGame() { Super::OnEndGame(); }
void PlayerLife::EndGame(bool win) {}
void PlayerLife::MissionFail() {}
void PlayerLife::StartSupporterCoolTime() {}
void PlayerLife::InitSupporterCoolTime(bool stop) {}
void PlayerLife::StartUpdateSupporterCoolTime() {}
void PlayerLife::GetItem(class DropItem* item) {}
void PlayerLife::CheckFallenOut() {}
void PlayerSkills::AddBuffDebuffDuration(eBuffDebuffType buffType, int32_t count, float add) {}

void Player::OnEndAction() { Super::OnEndAction(); }
void Player::onPhysicsStep() { Super::onPhysicsStep(); }
void Player::onLateFrame() { Super::onLateFrame(); }
void Player::onContactBegin(const Contact& contact) { Super::onContactBegin(contact); }
