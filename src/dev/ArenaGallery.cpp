#include "dev/ArenaGallery.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "offline/NetLocalSvr.h"

REGISTER_CLASS(UIArenaGallery)
SCREEN_LAYOUT(UIArenaGallery, {.scenes = {"ArenaGallery"}, .leftOut = {"OnClickClose"}})

static GameInfo& account() { return *GameInfo::Instance(); }

static void enter(int32_t prologue) {
  constexpr int32_t kLevel = 20;
  constexpr int64_t kGold = 50'000;
  if (account().CharList.empty()) return;  // it still logs in
  for (const int32_t hero : {1, 2, 3, 4}) NetLocalSvr::Instance().AddChar(hero, -1);
  for (const auto& character : account().CharList) character->Level = kLevel;
  account().UserData->Level = CurrentGameConfig().ArenaOpenRank;
  account().UserData->ArenaPrologueValue = prologue;
  account().UserData->SetGoods(eGOODSTYPE::GOLD, kGold);
  NetLocalSvr::Instance().SaveLocalData();
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Lobby, "Lobby");
}

void UIArenaGallery::OnClick_Beginner() { enter(0); }
void UIArenaGallery::OnClick_Season() { enter(100); }

void UIArenaGallery::OnClick_Promotion() {
  account().UserBattleData->Now_PromotionRemainCnt = 1;
  account().UserBattleData->Now_PromotionWinCnt = 1;
  enter(100);
}
