/*
 * Sends requests on cards and the collection book, and writes the answers into the account.
 * Characters and facilities share their messages: both ways of placing a card go through Place and
 * come back to RecvAckApplyPosCard, and both ways of removing one come back to
 * RecvAckApplyOutPosCard. The four kinds of growth likewise end in ApplyCardGrow. The handlers
 * pass over cards and book entries that the account doesn't hold, and call RecvProtocolData last,
 * once the account is up to date.
 */
#include "requests/cards.h"

#include "requests/ask.h"
#include "requests/offline/cards.h"
#include "requests/pieces.h"
#include "rules/growth_checks.h"

// --- Places

static PktInfoCardApplyPos Place(int64_t card, eContentsPosKind kind, int64_t owner, int32_t slot) {
  // What owner means depends on kind: a character's UID for CHAR, a table id for FACILITY. The
  // slot must fit in 8 bits.
  PktInfoCardApplyPos place;
  place.cardUID_ = static_cast<uint64_t>(card);
  place.posKind_ = kind;
  place.posValue_ = static_cast<uint64_t>(owner);
  place.slotNum_ = static_cast<uint8_t>(slot);
  place.tutoVal_ = account().TutorialStep();
  return place;
}

Request Send_ReqApplyPosCard(int64_t carduid, int64_t charuid, int32_t slot,
                             const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqApplyPosCard>(Place(carduid, eContentsPosKind::CHAR, charuid, slot), callback,
                                        &ICardsOffline::Proc_CardCharEquip, carduid, charuid, slot);
}
Request Send_ReqFacilityCardEquip(int32_t tableid, int64_t carduid, const OnReceiveCallBack& callback) {
  constexpr eContentsPosKind kKind = eContentsPosKind::FACILITY;
  // A facility is always asked for with slot 0. The packet is the same as for characters, so
  // posKind_ alone tells the two apart; the offline procedure gets the kind as a plain number.
  return Ask<Requests::ReqApplyPosCard>(Place(carduid, kKind, tableid, 0), callback,
                                        &ICardsOffline::Proc_ReqFacilityCardEquip, carduid, tableid,
                                        toNumber(kKind));
}
void RecvAckApplyPosCard(const std::shared_ptr<PktInfoCardApplyPos>& place) {
  // As oldCardChangeSlotNum_ this means that the displaced card has no place any more; other
  // values are the slot it moves to.
  constexpr uint8_t kNowhere = 5;
  if (const auto card = account().GetCardData(static_cast<int64_t>(place->cardUID_))) {
    const auto owner = static_cast<int64_t>(place->posValue_);
    const int32_t kind = toNumber(place->posKind_);
    // Example: card A moves from slot 2 to slot 0 of a character, where B is. B gets
    // oldCardChangeSlotNum_ 2 with the same owner and kind, then A gets slot 0.
    if (const auto displaced = account().GetCardData(static_cast<int64_t>(place->oldCardUID_))) {
      if (place->oldCardChangeSlotNum_ == kNowhere)
        displaced->InitPos();
      else
        displaced->SetPos(owner, kind, place->oldCardChangeSlotNum_);
    }
    card->SetPos(owner, kind, place->slotNum_);
    // Stands after both SetPos calls, so it finds the exchange complete and not two cards in one
    // slot.
    account().ApplySetCardPos();
  }
  RecvProtocolData(place);
}

Request Send_ReqApplyOutPosCard(int64_t carduid, const OnReceiveCallBack& callback) {
  // The bare UID is the whole packet. The place isn't named, so the facility request below differs
  // only in its offline procedure.
  return Ask<Requests::ReqApplyOutPosCard>(static_cast<uint64_t>(carduid), callback,
                                           &ICardsOffline::Proc_CardCharRemove, carduid);
}
Request Send_ReqFacilityCardRemove(int64_t carduid, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqApplyOutPosCard>(static_cast<uint64_t>(carduid), callback,
                                           &ICardsOffline::Proc_ReqFacilityCardRemove, carduid);
}
void RecvAckApplyOutPosCard(const std::shared_ptr<PktInfoCardApplyOutPos>& place) {
  if (const auto card = account().GetCardData(static_cast<int64_t>(place->cardUID_))) {
    card->InitPos();
    account().ApplySetCardPos();
  }
  RecvProtocolData(place);
}

// --- Sales, locks, types

Request Send_ReqSellCardList(const Requests::Uids& uidlist, const OnReceiveCallBack& callback) {
  const auto sale = Requests::Pieces<PktInfoCardSell>(&PktInfoCardSell::Piece::cardUID_, uidlist);
  return Ask<Requests::ReqSellCard>(sale, callback, &ICardsOffline::Proc_CardSell, uidlist);
}
void RecvAckSellCard(const std::shared_ptr<PktInfoCardSell>& sale) {
  account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(sale->userGold_));
  account().UserData->SetGoods(eGOODSTYPE::SUPPORTERPOINT, static_cast<int64_t>(sale->userSP_));
  // The sold cards have to leave the list before the red dots are checked, or the check would
  // still find them.
  removeEach(account().CardList, &CardData::CardUID, sale->infos_, &PktInfoCardSell::Piece::cardUID_);
  GameSupport::CheckAllRedDotCard();
  RecvProtocolData(sale);
}

Request Send_ReqSetLockCardList(const Requests::Uids& carduidlist, const Requests::Flags& locklist,
                                const OnReceiveCallBack& callback) {
  const auto locks =
      Requests::Locks<PktInfoCardLock>(&PktInfoCardLock::Piece::cardUID_, carduidlist, locklist);
  return Ask<Requests::ReqSetLockCard>(locks, callback, &ICardsOffline::Proc_CardLock, carduidlist, locklist);
}
// Pieces are independent: a card that isn't held is passed over without stopping the others.
void RecvAckSetLockCard(const std::shared_ptr<PktInfoCardLock>& locks) {
  for (const PktInfoCardLock::Piece& lock : locks->infos_)
    if (const auto card = account().GetCardData(static_cast<int64_t>(lock.cardUID_))) card->Lock = lock.lock_;
  RecvProtocolData(locks);
}

Request Send_ReqChangeCardType(int64_t cardUid, int32_t type, int32_t goodsType,
                               const OnReceiveCallBack& callback) {
  PktInfoCardTypeChangeReq change;
  change.cardUID_ = static_cast<uint64_t>(cardUid);
  change.type_ = static_cast<uint8_t>(type);
  change.goodsTP_ = static_cast<eGOODSTYPE>(goodsType);
  // The offline procedure gets the converted goods type from the packet, so both ways work with
  // the same value.
  return AskConnectedOrDevice<Requests::ReqChangeTypeCard>(
      change, callback, &ICardsOffline::Proc_ReqChangeTypeCard, cardUid, type, change.goodsTP_);
}
void RecvAckChangeTypeCard(const std::shared_ptr<PktInfoCardTypeChangeAck>& change) {
  // The goods are applied before the card is looked up and don't depend on its being found.
  account().UserData->SetPktData(change->goods_);
  if (const auto card = account().GetCardData(static_cast<int64_t>(change->cardUID_)))
    card->Type = change->type_;
  RecvProtocolData(change);
}

// --- Growth

Request Send_ReqLvUpCard(int64_t carduid, bool bmatitem, const Requests::Uids& matlist,
                         const Requests::Materials& matitemlist, const OnReceiveCallBack& callback) {
  // Cards and items used as material both go into the packet. bmatitem isn't part of it and
  // reaches only the offline procedure.
  PktInfoProductComGrowReq growth = Requests::Growth(carduid, matlist, matitemlist);
  growth.tutoVal_ = account().TutorialStep();
  return Ask<Requests::ReqLvUpCard>(growth, callback, &ICardsOffline::Proc_ReqLvUpCard, carduid, bmatitem,
                                    matlist, matitemlist);
}
Request Send_ReqWakeCard(int64_t carduid, const OnReceiveCallBack& callback) {
  // Names the target and no materials; what was used up comes back in the answer's maters_ and
  // materItems_.
  return Ask<Requests::ReqWakeCard>(Requests::Growth(carduid), callback, &ICardsOffline::Proc_ReqWakeCard,
                                    carduid);
}
Request Send_ReqEnchantCard(int64_t TargetUID, const OnReceiveCallBack& callback) {
  return AskConnectedOrDevice<Requests::ReqEnchantCard>(Requests::Growth(TargetUID), callback,
                                                        &ICardsOffline::Proc_ReqEnchantCard, TargetUID);
}
Request Send_ReqSkillLvUpCard(int64_t carduid, int32_t mattype, int64_t matuid,
                              const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqSkillLvUpCard>(Requests::SkillGrowth(carduid, mattype, matuid), callback,
                                         &ICardsOffline::Proc_ReqSkillLvUpCard, carduid, mattype, matuid);
}

// Shared by the four growth answers below. Book, materials and gold are applied only if the target
// card is held, but the answer is passed on either way.
static void ApplyCardGrow(const std::shared_ptr<PktInfoCardGrow>& grown) {
  if (const auto card = account().GetCardData(static_cast<int64_t>(grown->comGrow_.targetUID_))) {
    Requests::ApplyGrowth(*card, *grown);
    // These answers don't tell the favour.
    for (const PktInfoCardBook::Piece& state : grown->bookStates_.infos_)
      if (const auto entry = account().GetCardBookData(static_cast<int32_t>(state.tableID_)))
        entry->StateFlag = static_cast<int32_t>(state.stateFlag_);
    account().ApplyPktInfoMaterCard(grown->comGrow_.maters_);
    account().ApplyPktInfoMaterItem(grown->comGrow_.materItems_);
    account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(grown->comGrow_.userGold_));
    // Comes last because the card, the materials and the gold have all just changed.
    GameSupport::CheckAllRedDotCard();
  }
  RecvProtocolData(grown);
}

// The BIND macro calls Recv followed by the message's name, so each of these answers needs its own
// function although the work is the same.
void RecvAckLvUpCard(const std::shared_ptr<PktInfoCardGrow>& grown) { ApplyCardGrow(grown); }
void RecvAckWakeCard(const std::shared_ptr<PktInfoCardGrow>& grown) { ApplyCardGrow(grown); }
void RecvAckEnchantCard(const std::shared_ptr<PktInfoCardGrow>& grown) { ApplyCardGrow(grown); }
void RecvAckSkillLvUpCard(const std::shared_ptr<PktInfoCardGrow>& grown) { ApplyCardGrow(grown); }

// --- The collection book

Request Send_ReqFavorLvRewardCard(int32_t tableid, int32_t /*level*/, const std::vector<uint8_t>& favorList,
                                  const OnReceiveCallBack& callback) {
  PktInfoBookOnStateReq reward;
  reward.tid_ = static_cast<uint32_t>(tableid);
  // The chosen favour rewards travel as a list of indexes, so one request can ask for several. The
  // level parameter isn't used.
  reward.idxs_.idxs_.vals_ = favorList;
  return Ask<Requests::ReqFavorLvRewardCard>(reward, callback, &ICardsOffline::Proc_ReqFavorLvRewardCard,
                                             tableid, favorList);
}
void RecvAckFavorLvRewardCard(const std::shared_ptr<PktInfoBookStateReward>& reward) {
  account().ApplyProduct(reward->products_, false, false);
  // The flag arrives complete, with the rewards just taken already in it, so it is stored as it
  // is.
  if (const auto entry = account().GetCardBookData(static_cast<int32_t>(reward->bookState_.tid_)))
    entry->StateFlag = static_cast<int32_t>(reward->bookState_.stateFlag_);
  RecvProtocolData(reward);
}

Request Send_ReqBookNewConfirm(int32_t type, int32_t tableid, const OnReceiveCallBack& callback) {
  PktInfoBookNewConfirm entry;
  entry.bookTID_ = static_cast<uint32_t>(tableid);
  // type is the number of an eBookGroup. It comes back in the answer, where it decides which book
  // the table id belongs to.
  entry.bookGroup_ = static_cast<eBookGroup>(type);
  return Ask<Requests::ReqBookNewConfirm>(entry, callback, &ICardsOffline::Proc_ReqBookNewConfirm, type,
                                          tableid);
}
void RecvAckBookNewConfirm(const std::shared_ptr<PktInfoBookNewConfirm>& entry) {
  const auto id = static_cast<int32_t>(entry->bookTID_);
  // A generic lambda, because the three books have different entry types that share just the
  // StateFlag member. A null entry is left alone.
  const auto set = [&entry](const Shared<auto>& held) {
    if (held) held->StateFlag = static_cast<int32_t>(entry->retStateFlag_);
  };
  switch (entry->bookGroup_) {
    case eBookGroup::Weapon: set(account().GetWeaponBookData(id)); break;
    case eBookGroup::Supporter: set(account().GetCardBookData(id)); break;
    case eBookGroup::Monster: set(account().GetMonsterBookData(id)); break;
    // Other groups change nothing here, yet the answer is still passed on below.
    default: break;
  }
  RecvProtocolData(entry);
}
