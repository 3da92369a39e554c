// Cards: on characters, and how they grow.

#include "assets/config/game_config.h"
#include "economy/things.h"
#include "offline/materials.h"
#include "rules/card_growth.h"
#include "rules/card_teams.h"
#include "rules/requirements.h"

using namespace GameSupport;

namespace {

// What the shared routines for selling, locking, levels and skills need in order to work on cards:
// their growth rules, the method that deletes them and the type of mission that goes with it.
const MaterialRules<CardData> kCards{GrowthOf<CardData>(), &NetLocalSvr::DelCard,
                                     eMISSIONTYPE::WM_Con_SptUpgrade};

bool IsOn(const CardData& card, eContentsPosKind kind) { return card.PosKind == toNumber(kind); }

}  // namespace

// Helps in a facility, or is on an errand.
static bool isAtWork(const CardData& card) {
  // A card that was put into a facility still waiting to start is free to be moved. No facility at
  // all means that only errands count.
  const auto facility = account().GetEquiCardFacilityData(card.CardUID);
  return account().IsUsingDispatch(card) || (facility && facility->Stats != toNumber(eFACILITYSTATS::WAIT));
}

void NetLocalSvr::Proc_CardCharEquip(int64_t carduid, int64_t charuid, int32_t slot, const Done& done) {
  const auto card = account().GetCardData(carduid);
  const auto character = account().GetCharData(charuid);
  // Everything is checked before anything changes, so a refusal leaves both the card and the
  // character as they were.
  if (!card || !character || slot < 0 || slot >= std::ssize(character->EquipCard) || isAtWork(*card) ||
      character->CarriesAnother(*card, slot))
    return done(1, nullptr);

  // PosValue is the uid of a character only for this kind of position; for a card on an errand it
  // is the number of the place.
  const auto before = IsOn(*card, eContentsPosKind::CHAR) ? account().GetCharData(card->PosValue) : nullptr;
  const int32_t ownSlot = character->GetEquipCardIndex(carduid);
  // Whatever lies in the wanted slot now, perhaps nothing. It has to be read before the slots are
  // written.
  const auto displaced = account().GetCardData(character->EquipCard[slot]);
  // With card A in slot 0 and B in slot 2, putting A into slot 2 moves B to slot 0 and tells B so;
  // A is written into slot 2 below. If slot 2 was empty, slot 0 becomes empty.
  if (before == character && ownSlot >= 0) {  // they change places
    character->EquipCard[ownSlot] = character->EquipCard[slot];
    if (displaced) displaced->PosSlot = ownSlot;
  } else {
    // The card comes from elsewhere, so its former wearer lets go of it, and the card that lay in
    // the slot becomes free.
    if (before) before->DelEquipCard(carduid);
    if (displaced && displaced != card) displaced->InitPos();
  }
  // The checks let through a card in a waiting facility. The facility has to forget it, or the
  // card would be in two places.
  if (const auto facility = account().GetEquiCardFacilityData(carduid)) facility->EquipCardUID = 0;
  // The position is kept twice, on the card and in the character's slots, and both have to agree.
  card->SetPos(charuid, toNumber(eContentsPosKind::CHAR), slot);
  character->EquipCard[slot] = carduid;
  Save(done);
}

void NetLocalSvr::Proc_CardCharRemove(int64_t carduid, const Done& done) {
  const auto card = account().GetCardData(carduid);
  // Cards that are at work stay where they are until they are done.
  if (!card || isAtWork(*card)) return done(1, nullptr);
  if (const auto character = account().GetCharData(card->PosValue)) character->DelEquipCard(carduid);
  card->InitPos();
  Save(done);
}

void NetLocalSvr::Proc_CardSell(const Uids& uids, const Done& done) {
  const SharedList<CardData> cards = FindAll(kCards.growth.find, uids);
  // Zero means that all of them may go. Any other number is handed on as the result, and nothing
  // is sold.
  const int32_t refusal = RefusalOfSale(cards);
  if (refusal != 0) return done(refusal, nullptr);
  Sell(cards, uids, kCards.use);
  Save(done);
}

void NetLocalSvr::Proc_CardLock(const Uids& uids, const Flags& locks, const Done& done) {
  if (!SetLocks(FindAll(kCards.growth.find, uids), locks)) return done(1, nullptr);
  Save(done);
}

void NetLocalSvr::Proc_ReqLvUpCard(int64_t carduid, bool bmatitem, const Uids& matlist,
                                   const Materials& matitemlist, const Done& done) {
  const auto card = account().GetCardData(carduid);
  const auto book = card ? account().GetCardBookData(card->TableID) : nullptr;
  // A missing card leaves the book null too, so one test covers both. Raise stands last because it
  // uses up the materials, which must not happen when the card has no room to grow.
  if (!book || IsMaxLevelCard(*card) || !Raise(kCards, *card, bmatitem, matlist, matitemlist))
    return done(1, nullptr);
  // Much material at once can carry a card past its limits, so both levels are set back to exactly
  // the highest.
  if (IsMaxSkillLevelCard(*card)) card->SkillLv = GetMaxSkillLevelCard();
  if (IsMaxLevelCard(*card)) card->Level = GetMaxLevelCard(*card);
  // The book's mark needs both, the last awakening and the highest level, and is tested after the
  // level has been settled.
  if (IsMaxWakeCard(*card) && IsMaxLevelCard(*card)) book->DoOnFlag(eBookStateFlag::MAX_WAKE_AND_LV);
  Save(done);
}

void NetLocalSvr::Proc_ReqWakeCard(int64_t carduid, const Done& done) {
  const auto card = account().GetCardData(carduid);
  if (!card || !card->TableData || !IsMaxLevelCard(*card) || IsMaxWakeCard(*card)) return done(1, nullptr);
  // The price is looked up by the stage the card has now, so the first awakening of a card at
  // stage 0 takes the row for 0. It must be read before Awaken.
  const auto* price = requirementAt(card->TableData->WakeReqGroup, card->Wake);
  if (!CanPay(price)) return done(1, nullptr);
  Pay(*price);
  Awaken(*card);
  // Comes after Awaken, so that the book is given the stage as it is now and not the one that was
  // paid from.
  NoteAwakening(account().GetCardBookData(card->TableID).get(), card->Wake);
  Save(done);
}

void NetLocalSvr::Proc_ReqEnchantCard(int64_t carduid, const Done& done) {
  // An unknown uid arrives in Enchant as a null pointer. Its result is the record that goes out
  // with the save.
  SaveWith(Enchant<PktInfoCardGrow>(account().GetCardData(carduid).get(), carduid), done);
}

void NetLocalSvr::Proc_ReqChangeTypeCard(int64_t carduid, int32_t type, eGOODSTYPE price, const Done& done) {
  const auto card = account().GetCardData(carduid);
  // Without the card or its row there is no deal, and the request ends in the same refusal as a
  // change that the rules do not offer.
  const auto deal = card && card->TableData ? economy::ChangeType(CurrentGameConfig(), *card->TableData,
                                                                  GetCardType(*card), type, price)
                                            : std::nullopt;
  // Close wants a list for rewards, which a change of type has no use for.
  Rewards nothing;
  // The deal is closed before the type is set, so a price that cannot be paid leaves the card as
  // it was.
  if (!deal || !Close(*deal, nothing)) return done(1, nullptr);
  card->Type = type;
  const auto changed = std::make_shared<PktInfoCardTypeChangeAck>();
  changed->cardUID_ = static_cast<uint64_t>(carduid);
  changed->type_ = static_cast<uint8_t>(type);
  SaveWith(changed, done);
}

void NetLocalSvr::Proc_ReqSkillLvUpCard(int64_t carduid, int32_t mattype, int64_t matuid, const Done& done) {
  const auto card = account().GetCardData(carduid);
  // RaiseSkill is reached only by a card with levels left, so no material goes into a finished
  // one.
  if (!card || IsMaxSkillLevelCard(*card) ||
      !RaiseSkill(kCards, *card, mattype, matuid, CurrentGameConfig().CardMaxSkillLevel))
    return done(1, nullptr);
  Save(done);
}

void NetLocalSvr::Proc_ReqFavorLvRewardCard(int32_t tableid, const std::vector<uint8_t>& flags,
                                            const Done& done) {
  const auto book = account().GetCardBookData(tableid);
  const auto* row = Rows().FindCard(tableid);
  if (!book || !row || flags.empty()) return done(1, nullptr);
  // Kept because the flags are set one by one below, while the request succeeds or fails as a
  // whole.
  const int32_t before = book->StateFlag;
  std::vector<int32_t> presents;
  for (const uint8_t flag : flags) {
    // The flags of the levels follow one another: FAVOR_RWD_GET_1 gives level 1, the next number
    // level 2.
    const int32_t level = flag - toNumber(eBookStateFlag::FAVOR_RWD_GET_1) + 1;
    const auto* favour = rowAt(Rows().LevelUps, &GameTable::LevelUp::Param::Group, row->FavorGroup, level);
    const auto taken = static_cast<eBookStateFlag>(flag);
    // Since flags are set while the loop runs, a level named twice in one request fails at its
    // second turn, just as one taken long ago does.
    if (!favour || level < 1 || book->FavorLevel < level || book->IsOnFlag(taken)) {
      // With favour at level 3 and levels 1 and 5 asked for, level 1 is marked and 5 fails. The
      // mark is then taken back, and nothing has been granted yet.
      book->StateFlag = before;
      return done(1, nullptr);
    }
    book->DoOnFlag(taken);
    presents.push_back(favour->Value1);
  }
  // Presents are drawn only after all flags have passed. The list is emptied first, so that it
  // holds just what this request brought.
  account().RewardList.clear();
  for (const int32_t present : presents) GrantAll(economy::Draw(Rows(), present, 1), account().RewardList);
  Save(done);
}

// --- Teams

void NetLocalSvr::Proc_ReqUserSetMainCardFormation(int32_t team, const Done& done) {
  const auto* row = Rows().FindCardFormation(team);
  // Team 0 means none and needs no check; any other has to be known and complete.
  if (team != 0 && (!row || !StateOfTeam(*row).IsComplete())) return done(1, nullptr);
  account().UserData->CardFormationID = team;
  Save(done);
}

void NetLocalSvr::Proc_ReqUserCardFormationFavi(const Ids& teams, const Done& done) {
  const auto isKnown = [](int32_t team) { return Rows().FindCardFormation(team) != nullptr; };
  // The new list replaces the old one as a whole. An empty one passes both tests and so removes
  // all favourites.
  if (std::ssize(teams) > CurrentGameConfig().CardFormationFavoritesCount ||
      !std::ranges::all_of(teams, isKnown))
    return done(1, nullptr);
  account().CardFormationFavorList = teams;
  Save(done);
}
