// What the lobby server does while a new player is led around: how far the tutorial is, and what it has the
// player do for the first time.

#include "rules/requirements.h"
#include "server/TestServer.h"
#include "server/accounts.h"

void LobbyServer::ReqSetTutorialVal(Client& client, uint32_t progress) {
  client.account->userInfo_.tutoValue_ = progress;
  global.AckSetTutorialVal(client.host, progress);
}

void LobbyServer::ReqSetTutorialFlag(Client& client, uint64_t seen) {
  client.account->userInfo_.tutoFlag_ = seen;
  global.AckSetTutorialFlag(client.host, seen);
}

// A card that was in the place goes to where the other one comes from.
void LobbyServer::ReqApplyPosCard(Client& client, const std::shared_ptr<PktInfoCardApplyPos>& wanted) {
  constexpr uint8_t kNowhere = 5;
  using Card = PktInfoCard::Piece;
  std::vector<Card>& cards = client.account->cards_.infos_;
  Card* card = Find(cards, &Card::cardUID_, wanted->cardUID_);
  if (!card) return Refuse(client, ProductC2S::Common::ReqApplyPosCard);
  const auto isAt = [&](const Card& other) {
    return other.posKind_ == wanted->posKind_ && other.posValue_ == wanted->posValue_;
  };
  PktInfoCardApplyPos place = *wanted;
  place.oldCardChangeSlotNum_ = isAt(*card) ? card->posSlotNum_ : kNowhere;
  for (Card& other : cards) {
    if (&other == card || !isAt(other) || other.posSlotNum_ != wanted->slotNum_) continue;
    place.oldCardUID_ = other.cardUID_;
    if (isAt(*card))
      other.posSlotNum_ = card->posSlotNum_;
    else
      other.posKind_ = eContentsPosKind::NONE_;
  }
  card->posKind_ = wanted->posKind_;
  card->posValue_ = wanted->posValue_;
  card->posSlotNum_ = wanted->slotNum_;
  product.AckApplyPosCard(client.host, place);
}

void LobbyServer::ReqLvUpSkill(Client& client, const std::shared_ptr<PktInfoSkillLvUpReq>& wanted) {
  using Skill = PktInfoCharSkill::Piece;
  Account& account = *client.account;
  std::vector<Skill>& learned = account.charSkls_.infos_;
  PktInfoChar* character = Find(account.charInfo_, &PktInfoChar::cuid_, wanted->cuid_);
  const auto* row = Tables().FindCharacterSkillPassive(static_cast<int32_t>(wanted->skillTID_));
  Skill* skill = Find(learned, &Skill::tableID_, wanted->skillTID_);
  const auto* price = row ? GameSupport::requirementAt(row->ItemReqListID, skill ? skill->lv_ : 0) : nullptr;
  uint64_t& gold = Goods(account, eGOODSTYPE::GOLD);
  if (!character || !price || character->passivePT_ < static_cast<uint32_t>(price->GoodsValue) ||
      gold < static_cast<uint64_t>(price->Gold))
    return Refuse(client, GlobalC2S::Common::ReqLvUpSkill);
  if (!skill) {
    skill = &learned.emplace_back();
    skill->tableID_ = wanted->skillTID_;
  }
  PktInfoSkillLvUp answer;
  answer.cuid_ = wanted->cuid_;
  answer.tutoVal_ = wanted->tutoVal_;
  answer.skillTID_ = wanted->skillTID_;
  answer.resultLv_ = ++skill->lv_;
  answer.userGold_ = gold -= static_cast<uint64_t>(price->Gold);
  answer.skillPT_ = character->passivePT_ -= static_cast<uint32_t>(price->GoodsValue);
  global.AckLvUpSkill(client.host, answer);
}
