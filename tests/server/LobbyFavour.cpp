// What the lobby server does with presents for characters.

#include "rules/favour.h"
#include "server/TestServer.h"
#include "server/accounts.h"

using namespace GameSupport;

// One of a stack that is there
static ItemData Present(Account& account, const PktInfoItemCnt::Piece& given) {
  ItemData item;
  // The result of the search is used without a check, so callers have to make sure that the stack
  // exists.
  item.SetPktData(*FindItems(account, given.uid_, 1));
  return item;
}

void LobbyServer::ReqGivePresentChar(Client& client,
                                     const std::shared_ptr<PktInfoGivePresentCharReq>& presents) {
  Account& account = *client.account;
  PktInfoChar* character = Find(account.charInfo_, &PktInfoChar::cuid_, presents->cuid_);
  const auto* row = character ? Tables().FindCharacter(static_cast<int32_t>(character->tableID_)) : nullptr;
  const std::vector<PktInfoItemCnt::Piece>& all = presents->maters_.infos_;
  // HasItems has to come first: Present may only look at stacks that are there, and && stops
  // before it otherwise.
  const bool areGifts = HasItems(account, all) && std::ranges::all_of(all, [&](const auto& given) {
                          return IsGift(Present(account, given));
                        });
  uint32_t count = 0;
  for (const PktInfoItemCnt::Piece& given : all) count += given.cnt_;
  // The number of presents over all stacks counts against preCnt_, not the number of stacks: 2 of
  // one and 3 of another need 5. No presents at all are refused, too.
  if (!row || !areGifts || count == 0 || count > character->preCnt_ ||
      FavourCurve(row->PreferenceLevelGroup).IsTop(character->friLv_))
    return Refuse(client, GlobalC2S::Common::ReqGivePresentChar);

  PktInfoGivePresentCharAck answer;
  const GiftTaste taste = GiftTaste::Of(*row);
  for (const PktInfoItemCnt::Piece& given : all) {
    // The value is worked out before TakeItems, since Present needs the stack, which may be used
    // up afterwards. Three presents worth 40 each add 120.
    character->friExp_ += static_cast<uint32_t>(taste.ValueOf(Present(account, given))) * given.cnt_;
    answer.maters_.infos_.push_back(TakeItems(account, given.uid_, given.cnt_));
  }
  const FavourCurve curve(row->PreferenceLevelGroup);
  const int32_t reached = curve.LevelAt(character->friLv_, static_cast<int32_t>(character->friExp_));
  Gift gift(world, account);
  // Each level passed gives its own reward: from 2 to 5, those of 3, 4 and 5. The old friLv_ is
  // needed here, so it is only replaced after the loop.
  for (int32_t level = character->friLv_ + 1; level <= reached; ++level)
    if (const auto* reward = Tables().Randoms.find(curve.At(level)->Value1))
      gift.Add(eREWARDTYPE{static_cast<uint8_t>(reward->ProductType)}, reward->ProductIndex,
               reward->ProductValue);
  character->friLv_ = static_cast<uint8_t>(reached);
  // Can't go below 0, because a count above preCnt_ was refused.
  character->preCnt_ = static_cast<uint8_t>(character->preCnt_ - count);

  answer.products_ = gift.Pack();
  answer.cuid_ = character->cuid_;
  answer.expLv_.exp_ = character->friExp_;
  answer.expLv_.lv_ = character->friLv_;
  answer.preCnt_ = character->preCnt_;
  global.AckGivePresentChar(client.host, answer);
}
