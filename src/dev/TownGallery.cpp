#include "dev/TownGallery.h"

#include "core/AppMgr.h"
#include "offline/NetLocalSvr.h"
#include "rules/account_growth.h"

REGISTER_CLASS(UITownGallery)
SCREEN_LAYOUT(UITownGallery, {.scenes = {"TownGallery"}, .leftOut = {"OnClickClose"}})

void UITownGallery::OnClick_Built() {
  constexpr int32_t kRank = 10, kLevel = 3;
  constexpr int64_t kGold = 50'000, kRoomPoints = 40;
  GameInfo& account = *GameInfo::Instance();
  if (account.CharList.empty()) return;  // it still logs in
  int32_t next = 0;
  GameSupport::GetAccountLevelExpMinMax(kRank, account.UserData->Exp, next);
  account.UserData->Level = kRank;
  account.UserData->SetGoods(eGOODSTYPE::GOLD, kGold);
  account.UserData->SetGoods(eGOODSTYPE::ROOMPOINT, kRoomPoints);
  for (const auto& facility : account.FacilityList) facility->Level = kLevel;
  account.UserData->CardFormationID = 1;
  account.WeaponArmoryData->ArmorySlotCnt = kLevel;
  for (const auto& weapon : account.WeaponList)
    if (weapon->TableData->WpnDepotSetFlag == "2" && account.WeaponArmoryData->ArmoryWeaponUIDList.size() < 2)
      account.WeaponArmoryData->ArmoryWeaponUIDList.push_back(weapon->WeaponUID);
  for (const int32_t hero : {1, 2, 3, 4}) NetLocalSvr::Instance().AddChar(hero, -1);
  NetLocalSvr::Instance().SaveLocalData();
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Lobby, "Lobby");
}
