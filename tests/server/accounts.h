#pragma once
// What the test servers do to accounts: finding things, taking them and giving new ones, by the game's
// tables.

#include "core/enums/campaigns.h"
#include "core/enums/items.h"
#include "economy/gifts.h"
#include "economy/thing_uses.h"
#include "server/GameServer.h"

template <class Piece, class Key>
Piece* Find(std::vector<Piece>& owned, Key Piece::*key, std::type_identity_t<Key> id) {
  const auto found = std::find_if(owned.begin(), owned.end(), [&](const Piece& p) { return p.*key == id; });
  return found == owned.end() ? nullptr : &*found;
}

// A new one, as ServerWorld::rank says, and what the tables have for all since their last login.
uint64_t AddAccount(ServerWorld& world, const std::string& device);
void RenewOffers(Account& account);

uint64_t& Goods(Account& account, eGOODSTYPE type);
PktInfoGoods GoodsNow(Account& account, std::initializer_list<eGOODSTYPE> types);  // as answers tell them
int32_t MaxAP(const Account& account);
void RecoverTickets(Account& account);  // stamina and battle points, by the time that has passed

// A stack that has so many; null when there is none.
PktInfoItem::Piece* FindItems(Account& account, uint64_t uid, uint32_t count);
PktInfoItem::Piece* FindItemsOf(Account& account, int32_t tableId, int32_t count);
// All of them together, since a client may name the same stack twice.
bool HasItems(Account& account, const std::vector<PktInfoItemCnt::Piece>& wanted);
PktInfoConsumeItem::Piece TakeItems(Account& account, uint64_t uid, uint32_t count);
// Materials and gold; false, and nothing is taken, when something is missing or there is no such price.
bool Pay(Account& account, const GameTable::ItemReqList::Param* price, PktInfoConsumeItem& used);

void AddMail(ServerWorld& world, Account& account, int32_t type, int32_t typeValue,
             PktInfoProductOne product);
void Send(ServerWorld& world, Account& account, const economy::Letter& letter);
// The missions of the next week, once the last one is over.
bool BeginWeek(Account& account);
// Whether the week has such a mission; those that are done stay done.
bool CountMission(Account& account, eMISSIONTYPE type, int32_t times = 1);
// The same for the missions of the faction event, as soon as the player has a faction.
bool CountFactionMission(Account& account, eMISSIONTYPE type, int32_t times = 1);
PktInfoMission::Influ FactionMissionsOfToday();  // for somebody who hasn't begun

// All passes with their missions, what is done for these, and the special pass that an offer sells.
void BeginPasses(Account& account);
bool CountPassMissions(Account& account, eMISSIONTYPE type, int32_t times = 1);
bool CanBuyPass(Account& account, int32_t storeId);
void HoldSpecialPass(Account& account, int32_t storeId);
// The events with new missions every day: some for new players, others for those who have a higher rank.
PktInfoMission::Daily DailyMissionsFromToday(uint8_t rank);
// The days on which something was counted.
PktInfoMission::Daily CountDailyMissions(Account& account, eMISSIONTYPE type, int32_t times);

// By how much the campaign that runs now changes a rule, mostly in percent; 0 for none. `subject` is the kind
// of stage or of things that the rule is about.
int32_t CampaignEffect(const ServerWorld& world, eGuerrillaCampaignType type, int32_t subject);
// How far the player is in a group of a campaign's missions, and the reward of a step, which comes by mail.
PktInfoMission::Guerrilla::Piece& CampaignProgress(Account& account, uint32_t group);
void MailReward(ServerWorld& world, Account& account, const PktInfoTblSvrGuerrillaMission::Piece& step);

// Each secret stage with a level of its enemies and the rules of its fight.
bool HasMark(const Account& account, uint32_t id);
void GiveMark(Account& account, uint32_t id);  // an icon for the profile
void BeginAchievements(Account& account);
PktInfoTIDList ForgetSharedSkills(Account& account);  // all of them, for the points that they took
// A first room to furnish, with what belongs to it.
void GiveRoom(Account& account);
void OpenRoom(Account& account);  // the first that the player owns
void GiveForRooms(Account& account, eREWARDTYPE type, int32_t id);
// The events of the tables, and their pictures.
void BeginEvents(Account& account);
PktInfoTblSvrBanner EventBanners();

// Gives things to an account, and tells the client of them. What has no row in its table isn't given.
class Gift {
 public:
  Gift(ServerWorld& world, Account& account) : world_(world), account_(account) {}

  uint64_t Add(eREWARDTYPE type, int32_t index, int32_t value);  // gives its unique id, if it has one
  uint64_t Add(const economy::Gain& gain) { return Add(gain.type, gain.index, gain.value); }
  void AddGoods(eGOODSTYPE type, int64_t value);  // below 0 to take some
  void AddPackage(int32_t group);                 // every row of the group
  void Join(int32_t membership);
  void Draw(int32_t group, int32_t times);                       // one row each time, by their weights
  void Show(const economy::Gain& drawn, bool isRaised = false);  // gives and lists it as a draw

  const PktInfoProductPack& Pack() const { return pack_; }

 private:
  template <class Piece>
  uint64_t AddOne(std::vector<Piece>& owned, std::vector<Piece>& given, uint64_t Piece::*uid, int32_t index);
  uint64_t AddChar(int32_t index);
  void AddCostume(int32_t index);
  void AddBuff(int32_t index, int32_t days);
  uint64_t AddBadge(int32_t mainOption);
  uint64_t AddItem(int32_t index, int32_t count);

  ServerWorld& world_;
  Account& account_;
  PktInfoProductPack pack_;
};

// Own heroes, each in one place; 0 leaves it empty.
bool IsTeam(Account& account, const PktInfoUserArenaTeam& team);
// What keeps a thing where it is: then it can't be sold, taken apart, traded or used up.
economy::ThingUse UseOf(const Account& account, const PktInfoWeapon::Piece& weapon);
economy::ThingUse UseOf(const Account& account, const PktInfoCard::Piece& card);
economy::ThingUse UseOf(const Account& account, const PktInfoGem::Piece& gem);
template <class Piece>
bool IsFree(const Account& account, const Piece& thing) {
  return UseOf(account, thing) == economy::ThingUse::None;
}
// Whether some of those that are owned can be used up for another one.
template <class Piece>
bool CanUseUp(const Account& account, std::vector<Piece>& owned, uint64_t Piece::*uid,
              const std::vector<uint64_t>& used, uint64_t target) {
  return economy::CanUseUp(used, target, [&](uint64_t one) {
    const Piece* thing = Find(owned, uid, one);
    return thing && IsFree(account, *thing);
  });
}

// Pays and gives; false, and nothing has happened, when something is missing.
bool Close(Account& account, const economy::Deal& deal, PktInfoConsumeItem& paid, Gift& gift);
