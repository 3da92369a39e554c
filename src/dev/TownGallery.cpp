/*
 * Prepares the account for the lobby: rank, goods, facilities, armory and four heroes, then saves
 * it and loads the scene. Both buttons take the same path through Begin and differ only in the
 * level, 3 or 0.
 */
#include "dev/TownGallery.h"

#include "core/AppMgr.h"
#include "offline/NetLocalSvr.h"
#include "rules/account_growth.h"

REGISTER_CLASS(UITownGallery)
SCREEN_LAYOUT(UITownGallery, {.scenes = {"TownGallery"}, .leftOut = {"OnClickClose"}})

static constexpr int32_t kLevel = 3;

void UITownGallery::OnClick_Built() { Begin(kLevel); }
void UITownGallery::OnClick_Empty() { Begin(0); }

void UITownGallery::Begin(int32_t level) {
  constexpr int32_t kRank = 10;
  constexpr int64_t kGold = 50'000, kRoomPoints = 40, kCoins = 500;
  if (account().CharList.empty()) return;  // it still logs in
  // An account of this rank is left as it is, so the button pressed first decides what is built.
  if (account().UserData->Level >= kRank)  // after a restart
    return AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Lobby, "Lobby");
  int32_t next = 0;
  GameSupport::GetAccountLevelExpMinMax(kRank, account().UserData->Exp, next);
  account().UserData->Level = kRank;
  account().UserData->SetGoods(eGOODSTYPE::GOLD, kGold);
  account().UserData->SetGoods(eGOODSTYPE::ROOMPOINT, kRoomPoints);
  account().UserData->SetGoods(eGOODSTYPE::BATTLECOIN, kCoins);
  // A facility that ends at level 1 gets 1 where the others get 3.
  for (const auto& facility : account().FacilityList)
    facility->Level = std::min(level, facility->TableData->MaxLevel);
  account().UserData->CardFormationID = 1;
  account().WeaponArmoryData->ArmorySlotCnt = level;
  // Two weapons at most are hung up, and none at level 0, where there are no slots.
  for (const auto& weapon : account().WeaponList)
    if (weapon->TableData->WpnDepotSetFlag == "2" &&
        account().WeaponArmoryData->ArmoryWeaponUIDList.size() < 2 && level > 0)
      account().WeaponArmoryData->ArmoryWeaponUIDList.push_back(weapon->WeaponUID);
  for (const int32_t hero : {1, 2, 3, 4}) NetLocalSvr::Instance().AddChar(hero, -1);
  // Saved after all changes and before the scene is left.
  NetLocalSvr::Instance().SaveLocalData();
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Lobby, "Lobby");
}
