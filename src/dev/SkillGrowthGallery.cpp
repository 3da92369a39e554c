/*
 * Stocks the local account once, then opens lobby screens for the last weapon, card and gem in it.
 * The UIDs reach a screen through UIValue, so they are written before ShowUI. For enchanting, a
 * routine takes the server's part: it waits, changes the account on success and hands the popup a
 * result packet.
 */
#include "dev/SkillGrowthGallery.h"

#include "lobby/shell/LobbyUIManager.h"
#include "offline/NetLocalSvr.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UISkillGrowthGallery)
SCREEN_LAYOUT(UISkillGrowthGallery, {.scenes = {"SkillGrowthGallery"}, .leftOut = {"OnClickClose"}})

void UISkillGrowthGallery::onFrame() {
  constexpr int64_t kGold = 1'000'000;
  constexpr int32_t kOfEach = 4, kFirstItem = 10000, kLastItem = 10099;
  Super::onFrame();
  // Asked each frame until a character is there; isRich_ then keeps the gifts from being given
  // again.
  if (isRich_ || account().CharList.empty()) return;
  isRich_ = true;
  account().UserData->SetGoods(eGOODSTYPE::GOLD, kGold);
  NetLocalSvr& server = NetLocalSvr::Instance();
  for (int32_t i = 0; i < kOfEach; ++i) {
    server.AddWeapon(1002);
    server.AddCard(3);
    // Both bounds are exclusive, so IDs 10001 to 10098 are given, in each of the four rounds.
    for (const auto& item : Rows().Items)
      if (item.ID > kFirstItem && item.ID < kLastItem) server.AddItem(item.ID, 3);
  }
  account().WeaponList.back()->Wake = account().CardList.back()->Wake = account().GemList.back()->Wake = 2;
  account().GemList.back()->RandOptID = {1, 2, -1, -1, -1};
  account().GemList.back()->RandOptValue = {3, 5, -1, -1, -1};
}

void UISkillGrowthGallery::OnClick_Open(const std::string& screen) {
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::WeaponUID>(account().WeaponList.back()->WeaponUID);
  board.SetValue<EParamType::CardUID>(account().CardList.back()->CardUID);
  board.SetValue<EParamType::GemUID>(account().GemList.back()->GemUID);
  LobbyUIManager::Instance()->ShowUI(screen);
}

void UISkillGrowthGallery::OnClick_Enchant(const std::string& screen) {
  // Any other name is treated as a card popup.
  const bool isWeapon = screen == "WeaponEnchantPopup";
  WeaponData& weapon = *account().WeaponList.back();
  UIValue::Instance()->SetValue<EParamType::EnchantUID>(isWeapon ? weapon.WeaponUID
                                                                 : account().CardList.back()->CardUID);
  LobbyUIManager::Instance()->ShowUI(screen);
  auto* popup = LobbyUIManager::Instance()->GetUI<EnchantPopup>(screen);
  // The level is worked out now, not after the wait: a weapon at 3 is answered with 4. A card is
  // answered with a failure and level 0.
  start(isWeapon ? Answer<PktInfoWeaponGrow>(popup, eGrowState::SUCC_NOR, weapon.EnchantLv + 1)
                 : Answer<PktInfoCardGrow>(popup, eGrowState::FAIL, 0));
}

// Grown is the packet the popup expects, and needs the fields growState_ and retEnc_. The success
// branch writes to the last weapon, so a card may only be answered with FAIL as long as that
// stands.
template <class Grown>
Routine UISkillGrowthGallery::Answer(EnchantPopup* popup, eGrowState state, int32_t level) {
  co_await seconds(2);
  // Raised before the popup is told, so that the account already holds the new level when the
  // answer arrives.
  if (state != eGrowState::FAIL) account().WeaponList.back()->EnchantLv = level;
  const auto grown = std::make_shared<Grown>();
  grown->growState_ = state;
  grown->retEnc_ = static_cast<uint8_t>(level);
  popup->OnNetAckEnchant(0, grown);
}
