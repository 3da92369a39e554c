// Who begins: a newcomer, or somebody who has played up to a rank and has plenty to try everything with.

#include "core/CurrentGameConfig.h"
#include "core/enums/stages.h"
#include "economy/badges.h"
#include "economy/new_accounts.h"
#include "economy/stage_ends.h"
#include "rules/account_growth.h"
#include "rules/arena_teams.h"
#include "rules/character_growth.h"
#include "rules/facility_times.h"
#include "rules/requirements.h"
#include "rules/special_mode.h"
#include "server/accounts.h"
#include "state/GameInfo.h"

namespace {

// Uuids count up from here: with three accounts in the world, the next one is 1004.
constexpr uint64_t kFirstUuid = 1001;

// Sets whole lists and all goods instead of adding to them, so it has to run before any gift. Its
// uids are fixed numbers, not taken from world.lastUid; they need only differ within the account.
void BeginStocked(Account& account) {
  account.userInfo_.itemSlotCnt_ = 100;
  account.userInfo_.markID_ = 1;
  account.userInfo_.lobbyThemeID_ = 1;
  account.goodsInfo_.goodsValues_.fill(10'000);
  Goods(account, eGOODSTYPE::FRIENDPOINT) = 500;  // more than 9,999 can't be held

  PktInfoWeapon::Piece weapon;
  weapon.tableID_ = 1;
  weapon.lv_ = weapon.skillLv_ = 1;
  // 10 comes last on purpose: the loop leaves it in weapon, and the character below takes that uid
  // as the weapon it holds.
  for (const uint64_t uid : {11, 12, 10}) {
    weapon.weaponUID_ = uid;
    account.weapons_.infos_.push_back(weapon);
  }

  PktInfoChar character;
  character.cuid_ = 1;
  character.tableID_ = 1;
  character.lv_ = character.grade_ = 1;
  character.selNum_ = 1;
  character.wpns_[0].wpnUID_ = weapon.weaponUID_;
  account.charInfo_ = {character};

  PktInfoCard::Piece card;
  card.cardUID_ = 21;
  card.tableID_ = 1;
  card.lv_ = card.skillLv_ = 1;
  // The card is worn by the character: the kind says by whom, and the value is that character's
  // cuid_.
  card.posKind_ = eContentsPosKind::CHAR;
  card.posValue_ = character.cuid_;
  account.cards_.infos_ = {card};
}

// Some badges, the first one in the arena's team, and what it takes to raise them.
void GiveBadges(ServerWorld& world, Account& account) {
  constexpr int32_t kMaterials = 30, kGold = 90'000;
  const auto& rows = Tables().BadgeOpts.rows();
  if (rows.empty()) return;
  size_t roll = 0;
  // One badge for each row of options, and its lines take the rows from its own on, going round at
  // the end. With 5 rows and 3 lines, the last badge has rows 4, 0 and 1.
  for (size_t i = 0; i < rows.size(); ++i) {
    PktInfoBadge::Piece& badge = account.badges_.infos_.emplace_back();
    badge.badgeUID_ = ++world.lastUid;
    badge.posKind_ = i == 0 ? eContentsPosKind::ARENA : eContentsPosKind::NONE_;
    badge.remainLvCnt_ = static_cast<uint8_t>(CurrentGameConfig().BadgeLvCnt);
    for (size_t line = 0; line < badge.opt_.size(); ++line) {
      badge.opt_[line].optID_ = static_cast<uint32_t>(rows[(i + line) % rows.size()].OptionID);
      // Values fall from 10 to 1 over all lines of all badges and then start again at 10, so each
      // lies between 1 and 10.
      badge.opt_[line].value_ = static_cast<uint32_t>(10 - roll++ % 10);
    }
  }
  Gift gift(world, account);
  gift.AddGoods(eGOODSTYPE::GOLD, kGold);
  // The materials for the first raise, from level 0, and for a reset. The gold above comes on top
  // of the 10'000 from BeginStocked.
  for (const economy::Price& price :
       {economy::BadgeRaisePrice(Tables(), 0), economy::BadgeResetPrice(Tables())})
    gift.Add(eREWARDTYPE::ITEM, price.ItemID1, kMaterials);
}

// Two of some kinds, and what it takes to awaken them and to draw their options.
void GiveGems(ServerWorld& world, Account& account) {
  constexpr int32_t kMaterials = 20;
  constexpr size_t kKinds = 4;  // all of them would fill the bag
  Gift gift(world, account);
  // i / 2 gives each kind twice: 0, 0, 1, 1 and so on up to 3, 3. With fewer than four kinds in
  // the table the loop ends earlier, and with none it doesn't run.
  for (size_t i = 0; i < std::min(kKinds, Tables().Gems.size()) * 2; ++i)
    gift.Add(eREWARDTYPE::GEM, Tables().Gems[i / 2].ID, 1);
  if (Tables().Gems.empty()) return;
  if (const auto* price = Tables().FindItemReqList(Tables().Gems[0].OptResetReqGroup))
    gift.Add(eREWARDTYPE::ITEM, price->ItemID1, kMaterials);
}

// A mail, and something of everything.
void Welcome(ServerWorld& world, Account& account) {
  // Needs the character that BeginStocked has made, as it takes the first one without asking
  // whether there is any.
  PktInfoProductOne gold;
  gold.type_ = eREWARDTYPE::GOODS;
  gold.index_ = static_cast<uint32_t>(eGOODSTYPE::GOLD);
  gold.value_ = 500;
  AddMail(world, account, toNumber(eMailType::InitReward), 0, gold);

  // What the character wears, enough to dye it, some presents, and all that can be used.
  PktInfoChar& character = account.charInfo_.front();
  const auto* row = Tables().FindCharacter(static_cast<int32_t>(character.tableID_));
  Gift gift(world, account);
  if (row) gift.Add(eREWARDTYPE::COSTUME, row->InitCostume, 1);
  // The costume is both owned, through the gift, and worn, through this id.
  if (row) character.costumeID_ = static_cast<uint32_t>(row->InitCostume);
  gift.Add(eREWARDTYPE::ITEM, CurrentGameConfig().RandomDyeingMat, 100);
  character.preCnt_ = static_cast<uint8_t>(CurrentGameConfig().DayPresentCount);
  character.secretCnt_ = 1;
  gift.Add(eREWARDTYPE::ITEM, CurrentGameConfig().FastQuestTicketID, 5);
  // An item that meets several of these conditions is still given only once, three of it.
  for (const auto& item : Tables().Items)
    if (item.SubType == toNumber(eITEMSUBTYPE::MATERIAL_PREFERENCE_PRESENT) ||
        item.SubType == GameSupport::kChangesSpecialMode || item.SubType == GameSupport::kOpensSpecialMode ||
        item.Type == toNumber(eITEMTYPE::USE))
      gift.Add(eREWARDTYPE::ITEM, item.ID, 3);
}

// What it takes to build and improve some facilities, and to hurry there.
void GiveMaterials(Gift& gift) {
  constexpr int32_t kMaterials = 50, kHaste = 3;
  if (Tables().Facilitys.empty()) return;
  const int32_t group = Tables().Facilitys[0].LevelUpItemReq;
  // Without such a row there are no materials, but the items for haste below come all the same. An
  // id of 0 or less means that the row asks for no such item.
  if (const auto* price = GameSupport::requirementAt(group, 1))
    for (const int32_t item : {price->ItemID1, price->ItemID2})
      if (item > 0) gift.Add(eREWARDTYPE::ITEM, item, kMaterials);
  gift.Add(eREWARDTYPE::ITEM, GameSupport::GetFacilitySpeedItemTableID(), kHaste);
}

// Rooms that only a server has work for, with all their places, and something to trade.
void BuildTown(Gift& gift, Account& account) {
  constexpr int32_t kCommon = 1, kCards = 4, kExtras = 2;
  for (const auto& facility : Tables().Facilitys) {
    if (facility.EffectType != "FAC_CARD_TRADE" && facility.EffectType != "FAC_OPERATION_ROOM") continue;
    // These places go straight into the account at their highest level, without the price of
    // building them.
    PktInfoFacility::Piece& place = account.facilityes_.infos_.emplace_back();
    place.tableID_ = static_cast<uint32_t>(facility.ID);
    place.lv_ = static_cast<uint8_t>(facility.MaxLevel);
  }
  int32_t cards = 0;
  // cards++ comes last in the condition, so only cards that pass the other tests are counted, and
  // the first four of those are given.
  for (const auto& card : Tables().Cards)
    if (card.Grade == kCommon && card.Selectable == 1 && cards++ < kCards)
      gift.Add(eREWARDTYPE::CARD, card.ID, 1);
  for (const auto& addOn : Tables().FacilityTradeAddons)
    gift.Add(eREWARDTYPE::ITEM, addOn.AddItemID, kExtras);
}

// Whatever the events' boxes and trades take.
void GiveForEvents(Gift& gift) {
  constexpr int32_t kPlenty = 500;
  // An item that several events name is added once for each of them.
  for (const auto& event : Tables().EventSets)
    for (const int32_t item : {event.EventItemID1, event.EventItemID2, event.EventItemID3})
      gift.Add(eREWARDTYPE::ITEM, item, kPlenty);
}

// To a level, with the grade that it takes.
void Train(PktInfoChar& hero, int32_t level) {
  // highest[grade] is the top level within that grade. If it is 10 for grade 1 and 20 for grade 2,
  // a hero of grade 1 who is to have level 20 goes up to grade 2 and stops. The last grade in the
  // list is the limit, and a grade is never lowered.
  const std::vector<int32_t>& highest = CurrentGameConfig().CharMaxLevel;
  while (hero.grade_ + 1 < std::ssize(highest) && highest[hero.grade_] < level) ++hero.grade_;
  int32_t exp = 0, next = 0;
  // The experience is set to where the level begins, so that level and experience agree.
  GameSupport::GetCharacterLevelExpMinMax(level, exp, next);
  hero.lv_ = static_cast<uint8_t>(level);
  hero.exp_ = static_cast<uint32_t>(exp);
}

// The skill is entered in the account's list and in the hero's first slot, with the same id in
// both. Nothing looks for an earlier entry, so this is for a hero who hasn't learned it yet.
void LearnFirstSkill(Account& account, PktInfoChar& hero) {
  const auto* row = Tables().FindCharacter(static_cast<int32_t>(hero.tableID_));
  if (!row || row->InitSkillSlot1 <= 0) return;
  PktInfoCharSkill::Piece& skill = account.charSkls_.infos_.emplace_back();
  skill.tableID_ = hero.skillID_[0] = static_cast<uint32_t>(row->InitSkillSlot1);
  skill.lv_ = 1;
}

// Somebody who has played for a while, and may enter the arena.
void GrowUp(ServerWorld& world, Account& account) {
  constexpr int32_t kLevel = 20;
  constexpr int32_t kBells = 5;
  constexpr uint32_t kEndOfTutorial = 11;
  // Rank 1 keeps the plenty from BeginWithPlenty but remains at the start.
  if (world.rank <= 1) return;
  // The option allows up to 255, more than the tables may have levels for.
  const int32_t rank = std::min<int32_t>(world.rank, CurrentGameConfig().AccountMaxLevel);
  account.userInfo_.expLv_.lv_ = static_cast<uint8_t>(rank);
  int32_t exp = 0, next = 0;
  GameSupport::GetAccountLevelExpMinMax(rank, exp, next);
  account.userInfo_.expLv_.exp_ = static_cast<uint32_t>(exp);
  account.userInfo_.tutoValue_ = kEndOfTutorial;
  account.stageInfo_.arenaProc_ = 100;
  Gift gift(world, account);
  // Hero 1 is there already, from BeginStocked.
  for (const int32_t hero : {2, 3, 4}) gift.Add(eREWARDTYPE::CHAR, hero, 1);
  gift.Add(eREWARDTYPE::ITEM, GameSupport::kFriendsBell, kBells);
  GiveMaterials(gift);
  BuildTown(gift, account);
  for (const auto& stage : Tables().Stages)
    if (stage.StageType == toNumber(eSTAGETYPE::STAGE_MAIN_STORY) && stage.Chapter == 1)
      account.stageClears_.infos_.emplace_back().tableID_ = static_cast<uint32_t>(stage.ID);
  LearnFirstSkill(account, account.charInfo_.front());
  // Comes after the gifts, so that the three new heroes are trained along with the first.
  for (PktInfoChar& hero : account.charInfo_) Train(hero, kLevel);
}

// With what the game gives everybody; the first hero is chosen on the title.
void BeginAsNewcomer(ServerWorld& world, Account& account) {
  const ::GameConfig& config = CurrentGameConfig();
  PktInfoUser& user = account.userInfo_;
  user.itemSlotCnt_ = static_cast<uint16_t>(config.BaseItemSlotCount);
  user.markID_ = static_cast<uint32_t>(config.InitUserMarkID);
  user.lobbyThemeID_ = static_cast<uint32_t>(config.InitLobbyThemeID);
  account.stageInfo_.special_.tableID_ = static_cast<uint32_t>(economy::NextGame(Tables(), 0));
  // BeginAccount only works out what is due; the loops below put the gains into the account and
  // send the letters.
  const economy::NewAccount begun = economy::BeginAccount(Tables(), config);
  Gift gift(world, account);
  for (const economy::Gain& gain : begun.gains) gift.Add(gain);
  for (const economy::Letter& letter : begun.letters) Send(world, account, letter);
  OpenRoom(account);
}

// The order counts: BeginStocked overwrites goods, characters and cards, and the later steps add
// to them. GiveMark takes the mark that was set there.
void BeginWithPlenty(ServerWorld& world, Account& account) {
  BeginStocked(account);
  Welcome(world, account);
  GiveBadges(world, account);
  GiveGems(world, account);
  Gift gift(world, account);
  GiveForEvents(gift);
  GrowUp(world, account);
  GiveRoom(account);
  GiveMark(account, account.userInfo_.markID_);
}

}  // namespace

// Makes the account and its keys under one uuid and returns it. The number comes from the size of
// the map, so it is new only as long as accounts are never taken out.
uint64_t AddAccount(ServerWorld& world, const std::string& device) {
  const uint64_t uuid = kFirstUuid + world.accounts.size();
  Account& account = *(world.accounts[uuid] = std::make_shared<Account>());
  account.userInfo_.uuid_ = uuid;
  account.userInfo_.nickName_ = fillIn("Player {0}", uuid);
  account.userInfo_.expLv_.lv_ = 1;
  account.userInfo_.loginGroupID_ = static_cast<uint32_t>(CurrentGameConfig().InitLoginBonusGroupID);
  // The rank of this moment decides; accounts that exist already don't change with it.
  world.rank == 0 ? BeginAsNewcomer(world, account) : BeginWithPlenty(world, account);
  account.mission_.influ_ = FactionMissionsOfToday();
  account.mission_.daily_ = DailyMissionsFromToday(world.rank);
  // StoreAccounts expects keys for every account, so this entry mustn't be left out.
  world.keys[uuid].device = device;
  return uuid;
}

void RenewOffers(Account& account) {
  RecoverTickets(account);
  BeginWeek(account);
  BeginEvents(account);
  BeginPasses(account);
  BeginAchievements(account);
}

// Gives the first hero, once. An account that has one is refused before the gift is tried, and so
// is a hero of whom the gift adds none; otherwise a repeated request would hand out another hero.
void GameServer::ReqAddCharacter(Client& client, uint32_t hero) {
  Account& account = *client.account;
  Gift gift(world, account);
  if (!account.charInfo_.empty() || gift.Add(eREWARDTYPE::CHAR, static_cast<int32_t>(hero), 1) == 0)
    return Refuse(client, GlobalC2S::Common::ReqAddCharacter);
  PktInfoAddChar added;
  added.infos_ = gift.Pack().charInfos_;
  // The answer holds its own copy of the hero, so the number is set there and in the account.
  added.infos_[0].char_.selNum_ = account.charInfo_[0].selNum_ = 1;
  global.AckAddCharacter(client.host, added);
}
