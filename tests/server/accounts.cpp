/*
 * Changes the accounts of the test servers by the rules of the game's tables: it takes items, gold
 * and cash, sends mails, counts the week's missions and gives new things. Payments are checked in
 * full before anything is taken, so a refusal leaves the account as it was. Gift writes each gain
 * twice, into the account and into a pack that tells the client, and new things get their unique
 * ids from the counter of the shared world. Close joins both halves: Pay first, then the gains.
 * The small Find functions return pointers into the account's vectors, which adding or erasing may
 * make invalid.
 */
#include "server/accounts.h"

#include "core/CurrentGameConfig.h"
#include "economy/badges.h"
#include "economy/days.h"
#include "economy/tickets.h"
#include "offline/dye_answers.h"
#include "rules/account_growth.h"
#include "rules/missions.h"
#include "rules/requirements.h"
#include "state/GameInfo.h"
#include "state/packet_time.h"

using economy::ThingUse;

// The type itself is the index, unchecked, so it must be one that goodsValues_ has a place for.
// The result is a reference: writing to it changes the account.
uint64_t& Goods(Account& account, eGOODSTYPE type) { return account.goodsInfo_.goodsValues_[toNumber(type)]; }

// Copies the amounts as they are at this moment, so call it after the last change that the answer
// should show.
PktInfoGoods GoodsNow(Account& account, std::initializer_list<eGOODSTYPE> types) {
  PktInfoGoods now;
  for (const eGOODSTYPE type : types) {
    PktInfoGoods::Piece& goods = now.infos_.emplace_back();
    goods.type_ = type;
    goods.value_ = Goods(account, type);
  }
  return now;
}

// Every hero raises the limit by CharOpenAddAP: with 5 heroes it is the rank's limit plus 5 times
// that. So it changes as soon as a hero is added.
int32_t MaxAP(const Account& account) {
  return GameSupport::GetMaxAPByRank(account.userInfo_.expLv_.lv_, false) +
         CurrentGameConfig().CharOpenAddAP * static_cast<int32_t>(account.charInfo_.size());
}

// Nothing refills these counts in the background; they are brought up to date here, from the time
// of the next ticket. Call it before relying on stamina or battle points.
void RecoverTickets(Account& account) {
  const ::GameConfig& config = CurrentGameConfig();
  const DateTime now = ServerTime().GetTime();
  const auto recover = [&](eGOODSTYPE kind, PktInfoTime& next, int32_t all, int32_t secondsForOne) {
    uint64_t& count = Goods(account, kind);
    // Without a time there is nothing to count from. The first ticket is then due one full
    // interval from now, and none is given for the time before.
    if (next.time_ == 0) next = ServerTime(TimeSpan::fromSeconds(secondsForOne));  // it begins now
    const economy::Tickets tickets =
        economy::Recover({static_cast<int64_t>(count), next.GetTime()}, all, secondsForOne, now);
    // Count and next time belong together: if only the count were stored, the next call would give
    // the same tickets again.
    count = static_cast<uint64_t>(tickets.count);
    next = ToPktTime(tickets.next);
  };
  recover(eGOODSTYPE::AP, account.userInfo_.ticketRemainTM_, MaxAP(account), config.APUpdateTimeSec);
  recover(eGOODSTYPE::BP, account.userInfo_.BPNextTM_, config.BPMaxCount, config.BPUpdateTimeSec);
}

// The pointer leads into the account's vector; don't keep it across AddItem or TakeItems, which
// can move or erase stacks.
PktInfoItem::Piece* FindItems(Account& account, uint64_t uid, uint32_t count) {
  PktInfoItem::Piece* stack = Find(account.items_.infos_, &PktInfoItem::Piece::itemUID_, uid);
  return stack && stack->cnt_ >= count ? stack : nullptr;
}

// Looks at the first stack of this kind and doesn't add up several; that is enough since AddItem
// keeps one stack for each table id.
PktInfoItem::Piece* FindItemsOf(Account& account, int32_t tableId, int32_t count) {
  PktInfoItem::Piece* stack =
      Find(account.items_.infos_, &PktInfoItem::Piece::tableID_, static_cast<uint32_t>(tableId));
  return stack && stack->cnt_ >= static_cast<uint32_t>(count) ? stack : nullptr;
}

// Adds up what is asked of each stack. With 5 in a stack and two wishes for 3 of it, the first
// passes, but the second makes 6 and fails. A count of 0 is refused; an empty list passes.
bool HasItems(Account& account, const std::vector<PktInfoItemCnt::Piece>& wanted) {
  std::map<uint64_t, uint32_t> counts;
  return std::ranges::all_of(wanted, [&](const PktInfoItemCnt::Piece& piece) {
    const uint32_t count = counts[piece.uid_] += piece.cnt_;
    return piece.cnt_ > 0 && FindItems(account, piece.uid_, count);
  });
}

// The caller must have made sure that the stack exists and has enough, as Pay does through
// FindItemsOf. It returns what the client has to be told.
PktInfoConsumeItem::Piece TakeItems(Account& account, uint64_t uid, uint32_t count) {
  PktInfoConsumeItem::Piece used;
  used.uid_ = uid;
  used.delCnt_ = static_cast<uint16_t>(count);
  if (PktInfoItem::Piece* stack = FindItems(account, uid, count)) used.remainCnt_ = stack->cnt_ -= count;
  // An empty stack doesn't stay in the account: taking 10 of 10 leaves 0, sets the flag and erases
  // it. Taking 4 of 10 leaves the stack with 6.
  used.delFlag_ = used.remainCnt_ == 0;
  if (used.delFlag_)
    std::erase_if(account.items_.infos_, [uid](const auto& item) { return item.itemUID_ == uid; });
  return used;
}

// Goes over the materials twice, first to check them and then to take them, so that a missing last
// one doesn't cost the player the others.
bool Pay(Account& account, const GameTable::ItemReqList::Param* price, PktInfoConsumeItem& used) {
  uint64_t& gold = Goods(account, eGOODSTYPE::GOLD);
  if (!price || gold < static_cast<uint64_t>(price->Gold)) return false;
  std::vector<int32_t> ids, counts;
  GameSupport::SetMatList(*price, ids, counts);
  // Unique ids and not pointers, because TakeItems may erase a stack and so shift the ones behind
  // it.
  std::vector<uint64_t> stacks;
  for (size_t i = 0; i < ids.size(); ++i) {
    const auto* stack = FindItemsOf(account, ids[i], counts[i]);
    if (!stack) return false;
    stacks.push_back(stack->itemUID_);
  }
  for (size_t i = 0; i < stacks.size(); ++i)
    used.infos_.push_back(TakeItems(account, stacks[i], static_cast<uint32_t>(counts[i])));
  // Enough gold was there at the top of the function and nothing since has changed it, so this
  // can't go below zero.
  gold -= static_cast<uint64_t>(price->Gold);
  return true;
}

void AddMail(ServerWorld& world, Account& account, int32_t type, int32_t typeValue,
             PktInfoProductOne product) {
  PktInfoMail::Piece& mail = account.mails_.infos_.emplace_back();
  // One counter for mails, heroes and things alike, raised before use, so two of them don't share
  // an id.
  mail.mailUID_ = ++world.lastUid;
  mail.typeID_ = static_cast<uint32_t>(type);
  mail.typeValue_ = std::to_string(typeValue);
  mail.productInfo_ = product;
  // Counts from the moment of sending, so each mail has its own end.
  mail.endTime_ = ServerTime(TimeSpan::fromDays(CurrentGameConfig().DefaultDelMailDay));
  // Follows the length of the list and has to be set after the new mail is in it.
  account.mails_.maxCnt_ = static_cast<uint16_t>(account.mails_.infos_.size());
}

// Only puts the letter among the mails; telling the client is left to the caller.
void Send(ServerWorld& world, Account& account, const economy::Letter& letter) {
  PktInfoProductOne product;
  product.type_ = letter.gift.type;
  product.index_ = static_cast<uint32_t>(letter.gift.index);
  product.value_ = static_cast<uint32_t>(letter.gift.value);
  AddMail(world, account, toNumber(letter.kind), letter.value, product);
}

// True when a new week has begun and the old progress is gone; false while the present one runs.
// Calling it often does no harm.
bool BeginWeek(Account& account) {
  PktInfoMission::Weekly& week = account.mission_.weekly_;
  const DateTime now = ServerTime().GetTime();
  // A reset time of 0 means that the account has never had a week. The moment of the reset itself
  // already belongs to the next one.
  if (week.comInfo_.resetTime_.time_ != 0 && now < week.comInfo_.resetTime_.GetTime()) return false;
  // Must be read before the week is cleared below, or each week would look like the first.
  const auto last = static_cast<int32_t>(week.comInfo_.tableID_);
  const int32_t next = last == 0 ? 1 : economy::NextWeek(Tables(), last);
  week = {};
  week.comInfo_.tableID_ = static_cast<uint32_t>(next);
  week.comInfo_.resetTime_ = ToPktTime(economy::EndOfWeek(CurrentGameConfig(), now));
  // condiVal_ holds what is still to be done, not what is done: it starts at the mission's count,
  // and CountMission lowers it to 0.
  if (const auto* set = Tables().FindWeeklyMissionSet(next))
    std::ranges::transform(GameSupport::GetWeeklyMissions(*set), week.condiVal_.begin(),
                           [](const auto& mission) { return static_cast<uint32_t>(mission.count); });
  return true;
}

bool CountMission(Account& account, eMISSIONTYPE type, int32_t times) {
  PktInfoMission::Weekly& week = account.mission_.weekly_;
  const auto* row = Tables().FindWeeklyMissionSet(static_cast<int32_t>(week.comInfo_.tableID_));
  if (!row) return false;
  const auto missions = GameSupport::GetWeeklyMissions(*row);
  // The place in the table's list is also the place in condiVal_, as BeginWeek filled it. The
  // first mission of the type gets the count, and the search ends.
  for (size_t i = 0; i < missions.size(); ++i) {
    if (missions[i].type != type) continue;
    uint32_t& left = week.condiVal_[i];
    // Takes off no more than is left, as an unsigned number would wrap round below 0: with 3 left
    // and 5 done, 3 are taken and 0 stays.
    left -= std::min(left, static_cast<uint32_t>(times));
    return true;
  }
  return false;
}

// --- Gifts

// What still runs goes on behind its end.
static PktInfoTime Prolonged(const PktInfoTime& end, int32_t days) {
  const DateTime now = ServerTime().GetTime();
  // Something that ends in 3 days and gets 30 more ends in 33. If it ended yesterday, or has no
  // end yet, it ends 30 days from now.
  return ToPktTime(std::max(end.time_ == 0 ? now : end.GetTime(), now).addDays(days));
}

// Sorts by type, and the type decides what `index` and `value` mean: `value` is a number of goods
// or items and the days of a buff, while other kinds ignore it. Gives 0 for what has no unique id,
// and also when nothing was given.
uint64_t Gift::Add(eREWARDTYPE type, int32_t index, int32_t value) {
  switch (type) {
    case eREWARDTYPE::GOODS: AddGoods(eGOODSTYPE{static_cast<uint8_t>(index)}, value); return 0;
    case eREWARDTYPE::ITEM: return Tables().FindItem(index) ? AddItem(index, value) : 0;
    case eREWARDTYPE::COSTUME: AddCostume(index); return 0;
    case eREWARDTYPE::CHAR: return AddChar(index);
    case eREWARDTYPE::USERMARK:
      GiveMark(account_, static_cast<uint32_t>(index));
      pack_.marks_.tids_.tids_.push_back(static_cast<uint32_t>(index));
      return 0;
    case eREWARDTYPE::ROOMTHEME:
    case eREWARDTYPE::ROOMFUNC:
    case eREWARDTYPE::ROOMACTION:
    // GiveForRooms gets the account and not the pack, so these things aren't listed in the pack
    // here.
    case eREWARDTYPE::ROOMFIGURE: GiveForRooms(account_, type, index); return 0;
    case eREWARDTYPE::BUFF: AddBuff(index, value); return 0;
    // Here `index` is the main option of the badge and not a row of its own.
    case eREWARDTYPE::BADGE: return AddBadge(index);
    case eREWARDTYPE::GEM:
      if (!Tables().FindGem(index)) return 0;
      return AddOne(account_.gems_.infos_, pack_.gems_.infos_, &PktInfoGem::Piece::gemUID_, index);
    case eREWARDTYPE::WEAPON: {
      if (!Tables().FindWeapon(index)) return 0;
      PktInfoWeaponBook::Piece entry;
      entry.tableID_ = static_cast<uint32_t>(index);
      // The book has one entry for each kind of weapon: the first sword of a kind adds it, a
      // second one adds just the weapon. The pack gets the entry only when it is new.
      if (!Find(account_.weaponBooks_.infos_, &PktInfoWeaponBook::Piece::tableID_, entry.tableID_))
        for (PktInfoWeaponBook* book : {&account_.weaponBooks_, &pack_.weaponBooks_})
          book->infos_.push_back(entry);
      return AddOne(account_.weapons_.infos_, pack_.weapons_.infos_, &PktInfoWeapon::Piece::weaponUID_,
                    index);
    }
    case eREWARDTYPE::CARD: {
      if (!Tables().FindCard(index)) return 0;
      PktInfoCardBook::Piece entry;
      entry.tableID_ = static_cast<uint32_t>(index);
      if (!Find(account_.cardBooks_.infos_, &PktInfoCardBook::Piece::tableID_, entry.tableID_))
        for (PktInfoCardBook* book : {&account_.cardBooks_, &pack_.cardBooks_}) book->infos_.push_back(entry);
      return AddOne(account_.cards_.infos_, pack_.cards_.infos_, &PktInfoCard::Piece::cardUID_, index);
    }
    default: return 0;
  }
}

// The pointer to member is there because each kind of thing has another name for its unique id.
// The caller has checked that the table has such a row.
template <class Piece>
uint64_t Gift::AddOne(std::vector<Piece>& owned, std::vector<Piece>& given, uint64_t Piece::*uid,
                      int32_t index) {
  Piece piece;
  piece.*uid = ++world_.lastUid;
  piece.tableID_ = static_cast<uint32_t>(index);
  piece.lv_ = 1;
  // Compiled only for kinds that have a skill level; the others have no such field.
  if constexpr (requires { piece.skillLv_; }) piece.skillLv_ = 1;
  // Two separate copies: a later change to the owned one doesn't show in the pack.
  owned.push_back(piece);
  given.push_back(piece);
  return piece.*uid;
}

// With a weapon, clothes and the first skills, which belong to the same gift.
uint64_t Gift::AddChar(int32_t index) {
  const auto* row = Tables().FindCharacter(index);
  const auto tableId = static_cast<uint32_t>(index);
  // A hero can be owned once. For a second one nothing is given, neither weapon nor clothes, and 0
  // tells the caller.
  if (!row || Find(account_.charInfo_, &PktInfoChar::tableID_, tableId)) return 0;
  // A gift of its own, whose pack collects weapon and costume. They are told as parts of the new
  // hero; with the outer gift they would land in its general lists.
  Gift outfit(world_, account_);
  PktInfoChar character;
  character.cuid_ = ++world_.lastUid;
  character.tableID_ = tableId;
  character.lv_ = character.grade_ = 1;
  character.passivePT_ = static_cast<uint32_t>(CurrentGameConfig().InitCharPassviePoint);
  character.preCnt_ = static_cast<uint8_t>(CurrentGameConfig().DayPresentCount);
  character.secretCnt_ = static_cast<uint8_t>(CurrentGameConfig().SecretQuestEntranceCount);
  // Add returns the unique id of the new weapon, which puts it into the hero's first hand at once.
  // From then on UseOf reports it as carried.
  character.wpns_[0].wpnUID_ = outfit.Add(eREWARDTYPE::WEAPON, row->InitWeapon, 1);
  outfit.Add(eREWARDTYPE::COSTUME, row->InitCostume, 1);
  character.costumeID_ = static_cast<uint32_t>(row->InitCostume);

  PktInfoAddChar::Piece& added = pack_.charInfos_.emplace_back();
  const int32_t skills[] = {row->InitSkillSlot1, row->InitSkillSlot2, row->InitSkillSlot3,
                            row->InitSkillSlot4};
  for (size_t slot = 0; slot < std::size(skills); ++slot) {
    // An empty slot stays empty and the later ones don't move up: with skills 11, 0 and 12 the
    // hero has 11 in slot 0 and 12 in slot 2.
    if (skills[slot] <= 0) continue;
    character.skillID_[slot] = static_cast<uint32_t>(skills[slot]);
    PktInfoCharSkill::Piece skill;
    skill.tableID_ = character.skillID_[slot];
    skill.lv_ = 1;
    for (PktInfoCharSkill* known : {&account_.charSkls_, &added.charSkills_}) known->infos_.push_back(skill);
  }
  // Copied once all fields are set, so the client gets the hero with weapon, costume and skills.
  added.char_ = character;
  added.weapons_ = outfit.pack_.weapons_;
  added.weaponBooks_ = outfit.pack_.weaponBooks_;
  added.costumes_ = outfit.pack_.costumes_;
  account_.charInfo_.push_back(character);
  return character.cuid_;
}

// Makes a new badge each time, even for the same main option, with options that are drawn anew.
uint64_t Gift::AddBadge(int32_t mainOption) {
  PktInfoBadge::Piece badge;
  badge.badgeUID_ = ++world_.lastUid;
  badge.remainLvCnt_ = static_cast<uint8_t>(CurrentGameConfig().BadgeLvCnt);
  const economy::BadgeOptions options = economy::DrawBadge(Tables(), mainOption);
  for (size_t i = 0; i < options.size(); ++i) {
    badge.opt_[i].optID_ = static_cast<uint32_t>(options[i].id);
    badge.opt_[i].value_ = static_cast<uint32_t>(options[i].value);
  }
  for (PktInfoBadge* badges : {&account_.badges_, &pack_.badges_}) badges->infos_.push_back(badge);
  return badge.badgeUID_;
}

void Gift::AddCostume(int32_t index) {
  const auto* row = Tables().FindCostume(index);
  PktInfoCostume::Piece costume;
  costume.tableID_ = static_cast<uint32_t>(index);
  // Costumes are owned once; for a second one, or one without a row, account and pack stay as they
  // are.
  if (!row || Find(account_.costumes_.infos_, &PktInfoCostume::Piece::tableID_, costume.tableID_)) return;
  // A new costume wears the base colours of its row, which the table has as text.
  costume.part1_ = TellDye(economy::DyeFromText(row->BaseColor1));
  costume.part2_ = TellDye(economy::DyeFromText(row->BaseColor2));
  costume.part3_ = TellDye(economy::DyeFromText(row->BaseColor3));
  for (PktInfoCostume* costumes : {&account_.costumes_, &pack_.costumes_})
    costumes->infos_.push_back(costume);
}

// The pack tells two things: the stack as it is now, once for each kind, and every single gain. If
// 5 are owned and 2, then 3 are added, the stack is listed with 10, and the gains as 2 (making 7)
// and 3 (making 10).
uint64_t Gift::AddItem(int32_t index, int32_t count) {
  const auto tableId = static_cast<uint32_t>(index);
  PktInfoItem::Piece* stack = Find(account_.items_.infos_, &PktInfoItem::Piece::tableID_, tableId);
  if (!stack) {
    stack = &account_.items_.infos_.emplace_back();
    stack->itemUID_ = ++world_.lastUid;
    stack->tableID_ = tableId;
  }
  stack->cnt_ += static_cast<uint32_t>(count);
  // Replaces the earlier state of the same stack, so that the client doesn't see two counts for
  // one id.
  if (PktInfoItem::Piece* told = Find(pack_.items_.infos_, &PktInfoItem::Piece::tableID_, tableId))
    *told = *stack;
  else
    pack_.items_.infos_.push_back(*stack);
  PktInfoAddItem::Piece& added = pack_.addItemInfos_.infos_.emplace_back();
  added.tid_ = tableId;
  added.addCnt_ = static_cast<uint32_t>(count);
  added.retCnt_ = stack->cnt_;
  return stack->itemUID_;
}

void Gift::AddGoods(eGOODSTYPE type, int64_t value) {
  if (value == 0) return;
  // A negative value works because unsigned addition wraps round: 100 plus -30 gives 70. There is
  // no check here, so whoever takes goods must know that enough are there, as Close does.
  const uint64_t now = Goods(account_, type) += static_cast<uint64_t>(value);
  // Only gains are shown as a present; what is taken appears just in the new balance below.
  if (value > 0) {
    PktInfoProductPack::Goods& shown = pack_.goodsInfos_.emplace_back();
    shown.type_ = type;
    shown.value_ = static_cast<int32_t>(value);
  }
  // One balance for each type, always the latest, however often the gift changes it.
  PktInfoGoods::Piece* told = Find(pack_.retGoods_.infos_, &PktInfoGoods::Piece::type_, type);
  if (!told) told = &pack_.retGoods_.infos_.emplace_back();
  told->type_ = type;
  told->value_ = now;
}

void Gift::AddBuff(int32_t index, int32_t days) {
  using Buff = PktInfoEffect::Buff;
  if (!Tables().FindBuff(index)) return;
  const auto id = static_cast<uint32_t>(index);
  // The same buff isn't held twice: a second one makes the running one longer.
  Buff* running = Find(account_.effs_.bufs_, &Buff::tableID_, id);
  if (!running) running = &account_.effs_.bufs_.emplace_back();
  running->tableID_ = id;
  running->endTM_ = Prolonged(running->endTM_, days);
  pack_.effs_.bufs_.push_back(*running);
}

// It begins with gifts.
void Gift::Join(int32_t membership) {
  using Fee = PktInfoMonthlyFee::Piece;
  // Without a row there is neither a membership nor its gifts.
  const auto* row = Tables().FindMonthlyFee(membership);
  if (!row) return;
  const auto id = static_cast<uint32_t>(membership);
  Fee* running = Find(account_.monFees_.infos_, &Fee::tableID_, id);
  if (!running) running = &account_.monFees_.infos_.emplace_back();
  running->tableID_ = id;
  running->endTM_ = Prolonged(running->endTM_, CurrentGameConfig().MonthlyFeeTotalDay);
  pack_.monFees_.infos_.push_back(*running);
  // Given each time somebody joins, also when a running membership is just prolonged.
  AddPackage(row->RewardID);
}

// Gives the rows without listing them as draws; Draw goes through Show, which does both.
void Gift::AddPackage(int32_t group) {
  for (const economy::Gain& gain : economy::AllOf(Tables(), group)) Add(gain);
}

void Gift::Draw(int32_t group, int32_t times) {
  for (const economy::Gain& gain : economy::Draw(Tables(), group, times)) Show(gain);
}

void Gift::Show(const economy::Gain& drawn, bool isRaised) {
  PktInfoProductPack::Lottery& shown = pack_.lotteryInfos_.emplace_back();
  shown.rwdTP_ = drawn.type;
  shown.idx_ = static_cast<uint32_t>(drawn.index);
  shown.value_ = static_cast<uint16_t>(drawn.value);
  if (isRaised) shown.dropTP_ = toNumber(PktInfoProductPack::Lottery::TYPE::GRADE_UP);
  const uint64_t uid = Add(drawn);
  // Add puts nothing into lotteryInfos_, so the last entry is still the one made above. For things
  // without a unique id this is 0.
  pack_.lotteryInfos_.back().uid_ = uid;
}

// With heroes 7 and 8 owned, {7, 8, 0} passes and {7, 7, 0} fails, since 7 stands in two places. A
// team of zeros passes too, so whoever needs a fighter must check that separately.
bool IsTeam(Account& account, const PktInfoUserArenaTeam& team) {
  return std::ranges::all_of(team.CUIDs_, [&](uint64_t uid) {
    return uid == 0 ||
           (Find(account.charInfo_, &PktInfoChar::cuid_, uid) && std::ranges::count(team.CUIDs_, uid) == 1);
  });
}

// Returns the first reason in a fixed order: lock, hero, facility, depot. A locked weapon that a
// hero carries is reported as locked.
ThingUse UseOf(const Account& account, const PktInfoWeapon::Piece& weapon) {
  const uint64_t uid = weapon.weaponUID_;
  const auto carries = [uid](const PktInfoChar& hero) {
    return std::ranges::any_of(hero.wpns_, [uid](const auto& carried) { return carried.wpnUID_ == uid; });
  };
  const auto trains = [uid](const PktInfoFacility::Piece& place) {
    const auto* row = Tables().FindFacility(static_cast<int32_t>(place.tableID_));
    // operationValue_ is compared only where the facility trains weapons, for elsewhere the number
    // needn't be the id of a weapon.
    return row && row->EffectType == "FAC_WEAPON_EXP" && place.operationValue_ == uid;
  };
  if (weapon.lock_) return ThingUse::Locked;
  if (std::ranges::any_of(account.charInfo_, carries)) return ThingUse::Hero;
  if (std::ranges::any_of(account.facilityes_.infos_, trains)) return ThingUse::Facility;
  const bool hangs =
      std::ranges::any_of(account.wnpDepot_.infos_, [uid](const auto& hook) { return hook.wnpUID_ == uid; });
  return hangs ? ThingUse::Depot : ThingUse::None;
}

// A card knows its own place, so the account isn't needed. The parameter is there so that IsFree
// can call all three overloads alike.
ThingUse UseOf(const Account&, const PktInfoCard::Piece& card) {
  if (card.lock_) return ThingUse::Locked;
  switch (card.posKind_) {
    case eContentsPosKind::CHAR: return ThingUse::Hero;
    case eContentsPosKind::FACILITY: return ThingUse::Facility;
    case eContentsPosKind::DISPATCH: return ThingUse::Dispatch;
    default: return ThingUse::None;
  }
}

// A gem doesn't know its weapon, so the slots of all weapons are searched.
ThingUse UseOf(const Account& account, const PktInfoGem::Piece& gem) {
  const auto holds = [&gem](const PktInfoWeapon::Piece& weapon) {
    return std::ranges::any_of(weapon.slot_, [&](const auto& slot) { return slot.gemUID_ == gem.gemUID_; });
  };
  if (gem.lock_) return ThingUse::Locked;
  return std::ranges::any_of(account.weapons_.infos_, holds) ? ThingUse::Weapon : ThingUse::None;
}

bool Close(Account& account, const economy::Deal& deal, PktInfoConsumeItem& paid, Gift& gift) {
  // Cash is checked first because Pay takes things as soon as it succeeds. The other way round, a
  // player short of cash would lose gold and materials.
  if (Goods(account, eGOODSTYPE::CASH) < static_cast<uint64_t>(deal.cash) || !Pay(account, &deal.price, paid))
    return false;
  // Goes through the gift so that the pack has the new balance of cash; a price of 0 adds nothing
  // to it. The gold that Pay took isn't in the pack, and `paid` lists only the materials.
  gift.AddGoods(eGOODSTYPE::CASH, -deal.cash);
  for (const economy::Gain& gain : deal.gains) gift.Add(gain.type, gain.index, gain.value);
  return true;
}
