/*
 * Fills the account once with gold and gems, then opens growth screens by name. Each opening first
 * puts the UIDs of a weapon, a card and a gem on the shared UIValue board, and then shows the
 * screen.
 */
#include "dev/GrowthGallery.h"

#include "lobby/shell/LobbyUIManager.h"
#include "offline/NetLocalSvr.h"
#include "rules/thing_growth.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGrowthGallery)
SCREEN_LAYOUT(UIGrowthGallery, {.scenes = {"GrowthGallery"}, .leftOut = {"OnClickClose"}})

void UIGrowthGallery::onFrame() {
  constexpr int64_t kGold = 1'000'000;
  constexpr int32_t kOfEach = 3;
  Super::onFrame();
  // The account may come some frames later, so this asks again each frame until a character is
  // there; the flag then keeps the gifts from being repeated.
  if (isRich_ || account().CharList.empty()) return;
  isRich_ = true;
  account().UserData->SetGoods(eGOODSTYPE::GOLD, kGold);
  for (int32_t i = 0; i < kOfEach; ++i)
    for (const auto& row : Rows().Gems) NetLocalSvr::Instance().AddGem(row.ID);
}

static void showScreen(const std::string& screen, const WeaponData& weapon, const CardData& card,
                       const GemData& gem) {
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::WeaponUID>(weapon.WeaponUID);
  board.SetValue<EParamType::CardUID>(card.CardUID);
  board.SetValue<EParamType::GemUID>(gem.GemUID);
  LobbyUIManager::Instance()->ShowUI(screen);
}

void UIGrowthGallery::OnClick_Open(const std::string& screen) {
  showScreen(screen, *account().WeaponList.back(), *account().CardList.back(), *account().GemList.back());
}

template <class Data>
static Data& grown(Data& thing) {
  thing.Level = GameSupport::GrowthOf<Data>().maxLevel(thing);
  return thing;
}

void UIGrowthGallery::OnClick_OpenGrown(const std::string& screen) {
  showScreen(screen, grown(*account().WeaponList.front()), grown(*account().CardList.front()),
             grown(*account().GemList.front()));
}
