#include "dev/GrowthGallery.h"

#include "lobby/shell/LobbyUIManager.h"
#include "offline/NetLocalSvr.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGrowthGallery)
SCREEN_LAYOUT(UIGrowthGallery, {.scenes = {"GrowthGallery"}, .leftOut = {"OnClickClose"}})

static GameInfo& account() { return *GameInfo::Instance(); }

void UIGrowthGallery::onFrame() {
  constexpr int64_t kGold = 1'000'000;
  constexpr int32_t kOfEach = 3;
  Super::onFrame();
  if (isRich_ || account().CharList.empty()) return;
  isRich_ = true;
  account().UserData->SetGoods(eGOODSTYPE::GOLD, kGold);
  for (int32_t i = 0; i < kOfEach; ++i)
    for (const auto& row : Rows().Gems) NetLocalSvr::Instance().AddGem(row.ID);
}

void UIGrowthGallery::OnClick_Open(const std::string& screen) {
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::WeaponUID>(account().WeaponList.back()->WeaponUID);
  board.SetValue<EParamType::CardUID>(account().CardList.back()->CardUID);
  board.SetValue<EParamType::GemUID>(account().GemList.back()->GemUID);
  LobbyUIManager::Instance()->ShowUI(screen);
}
