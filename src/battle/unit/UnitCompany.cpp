#include "battle/unit/UnitCompany.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(UnitCompany)
void UnitCompany::CreateClone(int32_t count) {}
void UnitCompany::CreateClone(int32_t count, const CharData* charData, const WeaponData* mainWeaponData,
                              const WeaponData* subWeaponData) {}
void UnitCompany::CreateMonsterClone(int32_t count) {}
void UnitCompany::InitClone(Unit* owner, const std::string& folder) {}
auto UnitCompany::GetClone(int32_t index) const -> Unit* { return {}; }
auto UnitCompany::GetActiveClone() const -> Unit* { return {}; }
auto UnitCompany::GetDeactivateClone(int32_t startIndex) -> Unit* { return {}; }
auto UnitCompany::GetDeactivateCloneIndex(int32_t startIndex) -> int32_t { return {}; }
auto UnitCompany::GetActivateCloneCount() const -> int32_t { return {}; }
void UnitCompany::ShowClone(int32_t index, const Vec3& pos, const Quat& rot) {}
void UnitCompany::HideClone(int32_t index) {}
void UnitCompany::HideAllClone() {}
auto UnitCompany::PlayCloneAni(int32_t index, eAnimation ani, bool immediate) -> float { return {}; }
auto UnitCompany::PlayAllCloneAni(eAnimation ani) -> float { return {}; }
void UnitCompany::SetCloneAttackPowerRate(int32_t index, float rate) {}
void UnitCompany::SetCloneShader(int32_t index, Look* shader) {}
void UnitCompany::ChangeCloneWeapon(int32_t index, int64_t weaponUID) {}
void UnitCompany::ChangeCloneWeaponByWeaponIndex(int32_t index, int32_t weaponIndex,
                                                 const std::string& changeWeaponName) {}
void UnitCompany::AddAIToClone(int32_t index, const std::string& aiFileName) {}
void UnitCompany::DeactivateClone() {}
void UnitCompany::AddCloneDefaultAction() {}
void UnitCompany::AddAI(const std::string& aiFileName) {}
void UnitCompany::CheckCloneAI() {}
