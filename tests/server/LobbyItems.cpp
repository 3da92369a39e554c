// What the lobby server does with the bag, and with an item that is used: each kind has an answer of its own.

#include "core/CurrentGameConfig.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

using ItemRow = GameTable::Item::Param;

// The answer carries the new total, not the amount that was added.
void Fill(Account& account, eGOODSTYPE ticket, int64_t added, PktInfoUseItemGoodsAck& answer) {
  answer.type_ = ticket;
  answer.userVal_ = Goods(account, ticket) += static_cast<uint64_t>(added);
}

void Open(Gift& gift, const ItemRow& item, int32_t count, int32_t choice) {
  // A random item leaves the whole count to the draw; the other kinds are handed out one by one
  // below.
  if (item.SubType == toNumber(eITEMSUBTYPE::USE_RANDOM_ITEM)) return gift.Draw(item.Value, count);
  // For an item with a choice, Value names a group and the choice picks the row in it. One lookup
  // is enough, since the choice holds for the whole count.
  const auto* chosen =
      Tables().FindRandom([&](const auto& row) { return row.GroupID == item.Value && row.Value == choice; });
  for (int32_t i = 0; i < count; ++i)
    if (item.SubType == toNumber(eITEMSUBTYPE::USE_PACKAGE_ITEM))
      gift.AddPackage(item.Value);
    else if (chosen)
      gift.Add(eREWARDTYPE{static_cast<uint8_t>(chosen->ProductType)}, chosen->ProductIndex,
               chosen->ProductValue);
}

// More room in the bag; false when it can't have so much.
bool Widen(Account& account, int32_t times, PktInfoAddSlot& answer) {
  // Reckoned in 32 bits and compared with the limit before it is narrowed to 16. With 100 slots
  // and 10 for each time, 3 times makes 130; if the limit is 120, nothing changes.
  const int32_t slots = account.userInfo_.itemSlotCnt_ + times * CurrentGameConfig().AddItemSlotCount;
  if (slots > CurrentGameConfig().MaxItemSlotCount) return false;
  answer.nowSlotCnt_ = account.userInfo_.itemSlotCnt_ = static_cast<uint16_t>(slots);
  return true;
}

}  // namespace

void LobbyServer::ReqAddItemSlot(Client& client, uint16_t times) {
  Account& account = *client.account;
  uint64_t& gold = Goods(account, eGOODSTYPE::GOLD);
  // Multiplied in 64 bits, so that many times a high price doesn't overflow.
  const uint64_t price = uint64_t{times} * static_cast<uint64_t>(CurrentGameConfig().AddItemSlotGold);
  PktInfoAddSlot answer;
  // Gold is compared first because Widen already changes the bag when it succeeds. The price is
  // then taken below, when nothing can refuse any more.
  if (gold < price || !Widen(account, times, answer))
    return Refuse(client, ProductC2S::Common::ReqAddItemSlot);
  gold -= price;
  answer.comsume_.goods_ = GoodsNow(account, {eGOODSTYPE::GOLD});
  product.AckAddItemSlot(client.host, answer);
}

void LobbyServer::ReqUseItem(Client& client, const std::shared_ptr<PktInfoUseItemReq>& use) {
  using enum eITEMSUBTYPE;
  // This gets the first look at the request; when it returns true, nothing below runs.
  if (UseForSpecialMode(client, *use)) return;
  Account& account = *client.account;
  const int32_t count = use->item_.cnt_;
  const PktInfoItem::Piece* stack = FindItems(account, use->item_.uid_, use->item_.cnt_);
  const auto* row = stack ? Tables().FindItem(static_cast<int32_t>(stack->tableID_)) : nullptr;
  const auto refuse = [&] { Refuse(client, ProductC2S::Common::ReqUseItem); };
  // The stack has to be found, the count be at least 1 and the item be of the kind that can be
  // used. Row is null when the stack is.
  if (!row || count < 1 || row->Type != toNumber(eITEMTYPE::USE)) return refuse();
  // Takes the used items and notes them in the answer. Each case calls it after its last chance to
  // refuse, so a refused use costs nothing.
  const auto take = [&](PktInfoConsumeItem& taken) {
    taken.infos_ = {TakeItems(account, use->item_.uid_, use->item_.cnt_)};
  };

  switch (static_cast<eITEMSUBTYPE>(row->SubType)) {
    case USE_AP_CHARGE:
    case USE_BP_CHARGE: {
      PktInfoUseItemGoodsAck answer;
      // One AP item is worth the account's full MaxAP, while a BP item is worth the row's Value.
      // With a MaxAP of 120, two AP items add 240.
      const bool isAP = row->SubType == toNumber(USE_AP_CHARGE);
      Fill(account, isAP ? eGOODSTYPE::AP : eGOODSTYPE::BP,
           int64_t{count} * (isAP ? MaxAP(account) : row->Value), answer);
      take(answer.useItem_);
      product.AckUseItemGoods(client.host, answer);
      return;
    }
    case USE_SELECT_ITEM:
    case USE_RANDOM_ITEM:
    case USE_PACKAGE_ITEM: {
      PktInfoUseItemProductAck answer;
      // Collects everything that the items give, so that one answer can list it all.
      Gift gift(world, account);
      Open(gift, *row, count, static_cast<int32_t>(use->value1_));
      answer.products_ = gift.Pack();
      take(answer.useItem_);
      product.AckUseItemProduct(client.host, answer);
      return;
    }
    case USE_PROMOTION_ITEM: {
      PktInfoUseItemCodeAck answer;
      answer.code_ = "LAMP-1001-GLOW";
      take(answer.useItem_);
      product.AckUseItemCode(client.host, answer);
      return;
    }
    case USE_ADDITEMSLOT: {
      PktInfoAddSlot answer;
      // The whole count is applied at once: if all of it doesn't fit under the limit, none is
      // used.
      if (!Widen(account, count, answer)) return refuse();
      take(answer.comsume_.items_);
      product.AckAddItemSlot(client.host, answer);
      return;
    }
    case USE_CHARACTER_GRADE_UP: {
      PktInfoChar* hero = Find(account.charInfo_, &PktInfoChar::cuid_, use->value1_);
      // Value is the grade that the item leads to, so a hero who already has it, or a higher one,
      // is refused and can't lose stars.
      if (!hero || hero->grade_ >= row->Value) return refuse();
      PktInfoCharGradeExpLv answer;
      answer.gradeUp_.cuid_ = hero->cuid_;
      answer.gradeUp_.resultGrade_ = hero->grade_ = static_cast<uint8_t>(row->Value);
      // Experience and level stay as they are; they are sent because the answer has fields for
      // them.
      answer.expLv_.exp_ = hero->exp_;
      answer.expLv_.lv_ = hero->lv_;
      take(answer.gradeUp_.retItemGoods_.items_);
      global.AckSetGradeLvChar(client.host, answer);
      return;
    }
    case USE_RESET_ALL_AWAKEN_Skill: {
      // Refused before the item is taken when there is nothing to forget.
      if (account.userSkls_.infos_.empty()) return refuse();
      PktInfoUserSklReset answer;
      answer.tids_ = ForgetSharedSkills(account);
      // Only awakening points are listed, since here the item is the price and no crystals are
      // spent.
      answer.consume_.goods_ = GoodsNow(account, {eGOODSTYPE::AWAKEPOINT});
      take(answer.consume_.items_);
      global.AckResetUserSkill(client.host, answer);
      return;
    }
    default: return refuse();
  }
}
