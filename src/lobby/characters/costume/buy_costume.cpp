#include "lobby/characters/costume/buy_costume.h"

#include "assets/audio/VoiceMgr.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "rules/costumes.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

namespace {

using Costume = GameTable::Costume::Param;

void tellBought(const Costume& costume) {
  constexpr int32_t kBought = 3049;
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  for (const char* screen : {"TopPanel", "GoodsPopup", "CharInfoPanel"}) lobby.Renewal(screen);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  MessageToastPopup::Show(texts.GetText(kBought, texts.GetText(costume.Name)));
  VoiceMgr::Instance()->PlayChar(eVOICECHAR::CostumeBuy, costume.CharacterID, -1);
}

// The price may have changed while the player thought about it.
void pay(Component& screen, const Costume& costume, const Callback<void()>& onBought) {
  constexpr int32_t kNotSold = 3009;
  const auto price = GameSupport::GetCostumePrice(costume);
  if (!price) return MessageToastPopup::Show(kNotSold);
  const bool costsGoods = price->goods != eGOODSTYPE::NONE && price->goods != eGOODSTYPE::GOODS;
  if (costsGoods && !GameSupport::IsCheckGoods(price->goods, price->value)) return;
  const OnReceiveCallBack done(&screen, [&costume, onBought](int32_t result, std::shared_ptr<PktMsgType>) {
    if (result != 0) return;
    tellBought(costume);
    onBought();
  });
  GameInfo::Instance()->Send_ReqStorePurchase(costume.StoreID, false, 1, done);
}

}  // namespace

void BuyCostume(Component& screen, const Costume& costume, Callback<void()> onBought) {
  constexpr int32_t kQuestion = 1044120, kBuy = 1044121;
  const auto price = GameSupport::GetCostumePrice(costume);
  if (!price) return;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  MessagePopup::CYN(eTEXTID::TITLE_NOTICE, texts.GetText(kQuestion, texts.GetText(costume.Name)), kBuy,
                    eTEXTID::CANCEL, price->goods, price->value,
                    {&screen, [&screen, &costume, onBought] { pay(screen, costume, onBought); }});
}
