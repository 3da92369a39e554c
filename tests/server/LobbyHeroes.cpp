// What the lobby server does with heroes: their stars, weapons, cards and skills.

#include "core/CurrentGameConfig.h"
#include "rules/character_growth.h"
#include "rules/requirements.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "server/facilities.h"

// The result points into the account's own list, so a change through it changes the hero that is
// kept. It is null when the account has no hero with this uid.
static PktInfoChar* FindHero(Account& account, uint64_t uid) {
  return Find(account.charInfo_, &PktInfoChar::cuid_, uid);
}

// Raises a hero by one star. The price is looked up by the grade before the raise: going from 2 to
// 3 pays the requirement at 2.
void LobbyServer::ReqGradeUpChar(Client& client, uint64_t uid) {
  Account& account = *client.account;
  const ::GameConfig& config = CurrentGameConfig();
  PktInfoChar* hero = FindHero(account, uid);
  const auto* row = hero ? Tables().FindCharacter(static_cast<int32_t>(hero->tableID_)) : nullptr;
  PktInfoCharGradeUp grown;
  // Pay stands last because it takes things from the account: a missing hero or the highest grade
  // has to refuse before anything is spent.
  if (!row || GameSupport::IsMaxGrade(hero->grade_) ||
      !Pay(account, GameSupport::requirementAt(row->WakeReqGroup, hero->grade_), grown.retItemGoods_.items_))
    return Refuse(client, GlobalC2S::Common::ReqGradeUpChar);
  grown.cuid_ = uid;
  grown.resultGrade_ = ++hero->grade_;
  // The grade is already raised here, so the step that reaches CharWPStartGrade earns points too.
  // With a start of 5, going from 4 to 5 gives CharAwakeGetWP, and going from 3 to 4 gives
  // nothing.
  if (hero->grade_ >= config.CharWPStartGrade)
    Goods(account, eGOODSTYPE::AWAKEPOINT) += static_cast<uint64_t>(config.CharAwakeGetWP);
  // Read after the payment and the points, so that the client gets the balances as they are now.
  grown.retItemGoods_.goods_ = GoodsNow(account, {eGOODSTYPE::GOLD, eGOODSTYPE::AWAKEPOINT});
  global.AckGradeUpChar(client.host, grown);
}

// --- Weapons: the second one may be missing

void LobbyServer::ReqEquipWeaponChar(Client& client, const std::shared_ptr<PktInfoCharEquipWeapon>& wanted) {
  using Weapon = PktInfoWeapon::Piece;
  PktInfoChar* hero = FindHero(*client.account, wanted->skinColor_.cuid_);
  // A weapon suits when the account owns it and its row names this hero's character. The check
  // reads the hero, so it may run only once the hero is known to exist.
  const auto suits = [&](uint64_t uid) {
    const Weapon* weapon = Find(client.account->weapons_.infos_, &Weapon::weaponUID_, uid);
    const auto* row = weapon ? Tables().FindWeapon(static_cast<int32_t>(weapon->tableID_)) : nullptr;
    return row && row->CharacterID == static_cast<int32_t>(hero->tableID_);
  };
  const auto& [main, second] = wanted->wpns_;
  // The order matters: the test for a missing hero guards suits. Equal uids are refused, which
  // also covers a request where both are 0. A second uid of 0 alone means an empty hand and skips
  // the check.
  if (!hero || main.wpnUID_ == second.wpnUID_ || !suits(main.wpnUID_) ||
      (second.wpnUID_ != 0 && !suits(second.wpnUID_)))
    return Refuse(client, GlobalC2S::Common::ReqEquipWeaponChar);
  // Weapons and looks change together, and only after every check, so a refusal leaves the hero as
  // it was.
  hero->wpns_ = wanted->wpns_;
  hero->skinStateFlag_ = wanted->skinColor_.skinStateFlag_;
  hero->costumeClr_ = wanted->skinColor_.costumeClr_;
  global.AckEquipWeaponChar(client.host, *wanted);
}

// --- Cards, which facilities have places for, too

// Heroes take cards from each other and from facilities that rest; a facility takes those that nobody has.
static bool MayCome(Account& account, const PktInfoCard::Piece& card, const PktInfoCardApplyPos& place) {
  // Places are numbered from 0, so a hero has 0, 1 and 2.
  constexpr uint8_t kHeroPlaces = 3;
  // Of the same kind, in another place of the hero
  const auto isAnother = [&](const PktInfoCard::Piece& other) {
    // The card in the wanted place itself doesn't count, since it is about to leave, and neither
    // does the card that moves. So a card may replace one of its own kind, but not join it.
    return other.posKind_ == place.posKind_ && other.posValue_ == place.posValue_ &&
           other.posSlotNum_ != place.slotNum_ && other.cardUID_ != card.cardUID_ &&
           other.tableID_ == card.tableID_;
  };
  // A card may come straight from another hero, as its present holder isn't looked at here; only
  // work holds it back.
  if (place.posKind_ == eContentsPosKind::CHAR)
    return Find(account.charInfo_, &PktInfoChar::cuid_, place.posValue_) && place.slotNum_ < kHeroPlaces &&
           !IsAtWork(account, card) && std::ranges::none_of(account.cards_.infos_, isAnother);
  const auto* facility = Find(account.facilityes_.infos_, &PktInfoFacility::Piece::tableID_, place.posValue_);
  // A facility has the single place 0. It must be built (level above 0) and at rest, which an end
  // time of 0 tells. The card must be free, so one that a hero wears has to be taken off first.
  return place.posKind_ == eContentsPosKind::FACILITY && facility && facility->lv_ > 0 &&
         place.slotNum_ == 0 && facility->operationEndTime_.time_ == 0 &&
         card.posKind_ == eContentsPosKind::NONE_;
}

// A card that was in the place goes to where the other one comes from.
void LobbyServer::ReqApplyPosCard(Client& client, const std::shared_ptr<PktInfoCardApplyPos>& wanted) {
  // Told to the client as the old place when the card comes from elsewhere. It lies outside the
  // places 0 to 2, so it can't be taken for a real one.
  constexpr uint8_t kNowhere = 5;
  using Card = PktInfoCard::Piece;
  std::vector<Card>& cards = client.account->cards_.infos_;
  Card* card = Find(cards, &Card::cardUID_, wanted->cardUID_);
  if (!card || !MayCome(*client.account, *card, *wanted))
    return Refuse(client, ProductC2S::Common::ReqApplyPosCard);
  // Compares the holder only, not the place within it: true for each card of the same hero or
  // facility.
  const auto isAt = [&](const Card& other) {
    return other.posKind_ == wanted->posKind_ && other.posValue_ == wanted->posValue_;
  };
  // The answer repeats the request and adds what the client can't know: the place that the card
  // left and the card that it pushed out.
  PktInfoCardApplyPos place = *wanted;
  // Must be read before the card moves, since its old place is overwritten below.
  place.oldCardChangeSlotNum_ = isAt(*card) ? card->posSlotNum_ : kNowhere;
  for (Card& other : cards) {
    // The moving card is skipped, so putting it where it already is pushes nothing out.
    if (&other == card || !isAt(other) || other.posSlotNum_ != wanted->slotNum_) continue;
    place.oldCardUID_ = other.cardUID_;
    // Within one holder the two cards swap: moving a card from place 0 to place 2 sends the card
    // of place 2 to place 0. When the card comes from outside, the other one becomes free instead
    // and doesn't go to the former holder.
    if (isAt(*card)) {
      other.posSlotNum_ = card->posSlotNum_;
    } else {
      other.posKind_ = eContentsPosKind::NONE_;
      other.posValue_ = other.posSlotNum_ = 0;
    }
  }
  // The card moves only after the loop, because isAt(*card) there has to see where it came from.
  card->posKind_ = wanted->posKind_;
  card->posValue_ = wanted->posValue_;
  card->posSlotNum_ = wanted->slotNum_;
  product.AckApplyPosCard(client.host, place);
}

// Frees a card from whatever holds it, unless it is at work. A card that is already free gets the
// same answer, and nothing changes for it.
void LobbyServer::ReqApplyOutPosCard(Client& client, uint64_t uid) {
  Account& account = *client.account;
  PktInfoCard::Piece* card = Find(account.cards_.infos_, &PktInfoCard::Piece::cardUID_, uid);
  if (!card || IsAtWork(account, *card)) return Refuse(client, ProductC2S::Common::ReqApplyOutPosCard);
  card->posKind_ = eContentsPosKind::NONE_;
  card->posValue_ = card->posSlotNum_ = 0;
  PktInfoCardApplyOutPos place;
  place.cardUID_ = uid;
  product.AckApplyOutPosCard(client.host, place);
}

// --- Skills

void LobbyServer::ReqApplySkillInChar(Client& client, const std::shared_ptr<PktInfoCharSlotSkill>& skills) {
  PktInfoChar* character = Find(client.account->charInfo_, &PktInfoChar::cuid_, skills->cuid_);
  if (!character) return Refuse(client, GlobalC2S::Common::ReqApplySkillInChar);
  // Order counts: the first skill sent goes to the hero's first place, and so on. What was in
  // those places is overwritten.
  std::ranges::copy(skills->skilTIDs_, character->skillID_.begin());
  global.AckApplySkillInChar(client.host, *skills);
}

// Learns a skill or raises it by one level. Skill points come from the hero, gold from the
// account, and the learned skill is kept in the account's list.
void LobbyServer::ReqLvUpSkill(Client& client, const std::shared_ptr<PktInfoSkillLvUpReq>& wanted) {
  using Skill = PktInfoCharSkill::Piece;
  Account& account = *client.account;
  std::vector<Skill>& learned = account.charSkls_.infos_;
  PktInfoChar* character = Find(account.charInfo_, &PktInfoChar::cuid_, wanted->cuid_);
  const auto* row = Tables().FindCharacterSkillPassive(static_cast<int32_t>(wanted->skillTID_));
  Skill* skill = Find(learned, &Skill::tableID_, wanted->skillTID_);
  // Prices are counted from the present level, and a skill not yet learned counts as 0. Learning
  // pays the price at 0, and going from 2 to 3 pays the one at 2.
  const auto* price = row ? GameSupport::requirementAt(row->ItemReqListID, skill ? skill->lv_ : 0) : nullptr;
  uint64_t& gold = Goods(account, eGOODSTYPE::GOLD);
  // Both balances are unsigned, so they are compared before the subtraction; otherwise a shortage
  // would wrap round to a huge number.
  if (!character || !price || character->passivePT_ < static_cast<uint32_t>(price->GoodsValue) ||
      gold < static_cast<uint64_t>(price->Gold))
    return Refuse(client, GlobalC2S::Common::ReqLvUpSkill);
  // Added only after the checks, so that a refused request leaves no skill of level 0 in the list.
  if (!skill) {
    skill = &learned.emplace_back();
    skill->tableID_ = wanted->skillTID_;
  }
  PktInfoSkillLvUp answer;
  answer.cuid_ = wanted->cuid_;
  answer.tutoVal_ = wanted->tutoVal_;
  answer.skillTID_ = wanted->skillTID_;
  answer.resultLv_ = ++skill->lv_;
  // The subtraction runs first and its result is then stored in the answer, so the client gets
  // what is left, not the price. The points below work the same way.
  answer.userGold_ = gold -= static_cast<uint64_t>(price->Gold);
  answer.skillPT_ = character->passivePT_ -= static_cast<uint32_t>(price->GoodsValue);
  global.AckLvUpSkill(client.host, answer);
}

// --- Skills that all heroes share

void LobbyServer::ReqLvUpUserSkill(Client& client, const std::shared_ptr<PktInfoUserSklLvUpReq>& wanted) {
  using Skill = PktInfoUserSkill::Piece;
  Account& account = *client.account;
  std::vector<Skill>& learned = account.userSkls_.infos_;
  const auto* row = Tables().FindAwakeSkill(static_cast<int32_t>(wanted->tid_));
  Skill* skill = Find(learned, &Skill::tableID_, wanted->tid_);
  const int32_t level = skill ? skill->lv_ : 0;
  // No price means no raise: an unknown skill and one at MaxLevel both end up null and are
  // refused. With a MaxLevel of 5, level 4 is the last that can be raised.
  const auto* price =
      row && level < row->MaxLevel ? GameSupport::requirementAt(row->ItemReqListID, level) : nullptr;
  uint64_t& points = Goods(account, eGOODSTYPE::AWAKEPOINT);
  PktInfoUserSklLvUpAck raised;
  // Awakening points are compared before Pay is called, because Pay takes the rest of the price
  // and a refusal after it would cost the player materials.
  if (!price || points < static_cast<uint64_t>(price->GoodsValue) || !Pay(account, price, raised.maters_))
    return Refuse(client, GlobalC2S::Common::ReqLvUpUserSkill);
  points -= static_cast<uint64_t>(price->GoodsValue);
  if (!skill) {
    skill = &learned.emplace_back();
    skill->tableID_ = wanted->tid_;
  }
  raised.tid_ = wanted->tid_;
  raised.resultLv_ = ++skill->lv_;
  // Comes after both Pay and the points, so it shows the balances left by the whole price.
  raised.goods_ = GoodsNow(account, {eGOODSTYPE::GOLD, eGOODSTYPE::AWAKEPOINT});
  global.AckLvUpUserSkill(client.host, raised);
}

// Empties the list of shared skills and gives back their awakening points, but no gold or
// materials. It charges nothing: the callers take crystals or an item for it, and check beforehand
// that there is something to forget.
PktInfoTIDList ForgetSharedSkills(Account& account) {
  PktInfoTIDList forgotten;
  uint64_t& points = Goods(account, eGOODSTYPE::AWAKEPOINT);
  for (const auto& skill : account.userSkls_.infos_) {
    forgotten.tids_.push_back(skill.tableID_);
    const auto* row = Tables().FindAwakeSkill(static_cast<int32_t>(skill.tableID_));
    // Adds up the same prices that ReqLvUpUserSkill took. A skill at level 3 gives back the points
    // of levels 0, 1 and 2. Without a row nothing is returned, though the skill is still
    // forgotten.
    for (int32_t level = 0; row && level < skill.lv_; ++level)
      if (const auto* price = GameSupport::requirementAt(row->ItemReqListID, level))
        points += static_cast<uint64_t>(price->GoodsValue);
  }
  // Cleared only after the loop, which reads the levels from this list.
  account.userSkls_ = {};
  return forgotten;
}

void LobbyServer::ReqResetUserSkill(Client& client) {
  Account& account = *client.account;
  uint64_t& crystals = Goods(account, eGOODSTYPE::CASH);
  const auto price = static_cast<uint64_t>(CurrentGameConfig().AwakeSkillClearCash);
  // With no skills learned the request is refused, so crystals aren't spent for nothing.
  if (account.userSkls_.infos_.empty() || crystals < price)
    return Refuse(client, GlobalC2S::Common::ReqResetUserSkill);
  crystals -= price;
  PktInfoUserSklReset answer;
  answer.tids_ = ForgetSharedSkills(account);
  // Built after the price is taken and the points are returned, as it reports both balances.
  answer.consume_.goods_ = GoodsNow(account, {eGOODSTYPE::CASH, eGOODSTYPE::AWAKEPOINT});
  global.AckResetUserSkill(client.host, answer);
}
