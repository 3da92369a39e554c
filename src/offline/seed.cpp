// A new account: what the configuration gives every player, in builds without a tutorial one of everything to
// try out, and samples of what a server would announce.

#include "assets/config/game_config.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "economy/new_accounts.h"
#include "economy/stage_ends.h"
#include "offline/NetLocalSvr.h"
#include "offline/samples.h"
#include "rules/account_growth.h"
#include "rules/arena_season.h"
#include "rules/requirements.h"
#include "state/times.h"

namespace {

// A level begins where the one before it ends.
int32_t ExpAtStartOf(int32_t level, int32_t curve) {
  // Level 1 begins at 0 without a look at the table, for no row stands before it. Level 5 begins
  // at the Exp of the row for level 4 in the same group.
  if (level == 1) return 0;
  const auto* before =
      GameSupport::rowAt(Rows().LevelUps, &GameTable::LevelUp::Param::Group, curve, level - 1);
  // A level whose predecessor has no row starts at 0 instead of failing.
  return before ? before->Exp : 0;
}

template <class Record, class... Fields>
void Add(SharedList<Record>& list, Fields... fields) {
  list.push_back(std::make_shared<Record>(fields...));
}

void AddGachas(ServerData& server, DateTime now, DateTime end) {
  // Counting down puts PICKUP3 first in the list. The first banner has no number in its file name:
  // PickupGacha_Banner.png, then PickupGacha_Banner2.png and PickupGacha_Banner3.png.
  for (const int32_t number : {3, 2, 1}) {
    const std::string suffix = (number == 1 ? "" : std::to_string(number)) + ".png";
    const auto category = std::make_shared<GachaCategoryData>();
    category->Type = "PICKUP" + std::to_string(number);
    // Name and description are neighbouring text ids, so each category moves on by two: 1011003
    // and 1011004 for number 1, 1011007 and 1011008 for number 3.
    category->Name = 1011001 + 2 * number;
    category->Desc = category->Name + 1;
    category->UrlBtnImage = "PickupGacha_Banner" + suffix;
    category->UrlBGImage = "PickupGacha_BigBanner" + suffix;
    // Number 1 gets the store ids 1000001, 1000002, 1000101 and 1000102, number 2 gets 1000003,
    // 1000004, 1000103 and 1000104. Steps of two keep the pairs apart.
    category->StoreID1 = 1000000 + 2 * number - 1;
    category->StoreID2 = category->StoreID1 + 1;
    category->StoreID3 = category->StoreID1 + 100;
    category->StoreID4 = category->StoreID2 + 100;
    category->StartDate = now;
    category->EndDate = end;
    server.GachaCategoryList.push_back(category);
  }
}

void AddStore(ServerData& server) {
  refill(server.StoreSaleList, SampleSales().infos_);
  // The festival's windows are appended behind the categories of AddGachas, so the list has to be
  // cleared before both and not in between.
  for (const auto& window : SampleFestival(GameSupport::GetServerClock()).infos_)
    server.GachaCategoryList.emplace_back(std::make_shared<GachaCategoryData>())->SetPktData(window);
}

}  // namespace

// One of everything, for those who develop. Whoever is led by the tutorial is to find it all by playing.
void NetLocalSvr::AddStock() {
  // Without the client's table the monster book just gets no entries.
  if (account().GameClientTable)
    for (const auto& row : account().GameClientTable->Books)
      if (row.Group == toNumber(eBookGroup::Monster)) Add(account().MonsterBookList, row.ItemID, 0);

  constexpr int32_t kStock = 1000;
  for (const auto& row : Rows().Cards) AddCard(row.ID);
  for (const auto& row : Rows().Weapons) AddWeapon(row.ID);
  // AddItem adds to a stack that is there already, so items that came with the new account end up
  // with more than 1000.
  for (const auto& row : Rows().Items) AddItem(row.ID, kStock);
  for (const int32_t id : {111, 122, 133, 144, 211, 222, 233, 244, 311, 322, 333, 344}) AddGem(id);
}

// The order matters: things are granted first, then levels are set for whoever is there by then,
// and offers come last.
void NetLocalSvr::Regist() {
  const ::GameConfig& config = CurrentGameConfig();
  const DateTime now = GameSupport::GetCurrentServerTime();

  UserData& user = *account().UserData;
  constexpr int32_t kNewPlayersName = 1003011;
  user.NickName = config.InitAccountNickName.empty() ? FLocalizeString::Instance()->GetText(kNewPlayersName)
                                                     : config.InitAccountNickName;
  user.Level = 1;
  user.Exp = 0;
  user.Goods = {};
  user.APRemainTime = user.BPRemainTime = now;
  user.ItemSlotCnt = config.BaseItemSlotCount;
  user.UserMarkID = config.InitUserMarkID;

  // Nothing has been played yet, so 0 goes where OpenNextGame passes the stage just played.
  user.NextPlaySpecialModeTableID = economy::NextGame(Rows(), 0);

  BeginFacilities();
  BeginAchievements();
  BeginEvents();

  // BeginAccount only tells what is due; Grant and Send book it. This has to come before the loop
  // over CharList, which raises just the characters that exist by then.
  const economy::NewAccount begun = economy::BeginAccount(Rows(), config);
  for (const economy::Gain& gain : begun.gains) Grant(toNumber(gain.type), gain.index, gain.value);
  for (const economy::Letter& letter : begun.letters) Send(letter);
  // The first slot takes the first theme owned, so the gains must have been granted. Without a
  // theme no slot is made.
  if (!account().RoomThemaList.empty()) Add(account().RoomThemeSlotList, 0, account().RoomThemaList.front());
  user.RoomThemeSlot = 0;

  user.Level = config.TestLevel;
  // Level and experience are set together, because AddUserExp works the level out from Exp: a
  // level without its experience would be lost with the next gain.
  user.Exp = ExpAtStartOf(config.TestLevel, config.AccountLevelUpGroup);
  for (const Shared<CharData>& character : account().CharList) {
    character->Level = config.TestCharLevel;
    character->Exp = ExpAtStartOf(config.TestCharLevel, config.CharLevelUpGroup);
  }

  if (!AppMgr::Instance()->config().Tutorial) AddStock();

  user.LoginBonusGroupID = config.InitLoginBonusGroupID;
  user.LoginBonusGroupCnt = 0;
  // With yesterday as the last date and a count of 0, the account shows no bonus taken today.
  user.LoginBonusRecentDate = now.addDays(-1);

  SetWeekMissions(1);

  account().ServerData->Version = 1;
  RenewOffers(now);
}

// Those that the account doesn't know yet
void NetLocalSvr::BeginFacilities() {
  const DateTime now = GameSupport::GetCurrentServerTime();
  // Only facilities without a record are added, so those already there keep theirs when this runs
  // again.
  for (const auto& row : Rows().Facilitys)
    if (!account().GetFacilityData(row.ID)) Add(account().FacilityList, row.ID, 0, now, 1);
}

// They are there for a week and come again with the next one.
void NetLocalSvr::RenewOffers(DateTime now) {
  ServerData& server = *account().ServerData;
  const DateTime end = GameSupport::GetCuttentWeekEndTime();
  // AddGachas and AddStore both append to this list; without clearing it every renewal would
  // double the offers.
  server.GachaCategoryList.clear();
  AddGachas(server, now.date(), end);
  // If the local time is nine hours ahead of the server clock, a banner that starts at midnight is
  // recorded as 15:00 of the day before. Both ends are shifted alike, so its duration stays the
  // same.
  const TimeSpan zone = now - GameSupport::GetServerClock();  // that the records don't know
  refill(server.BannerList, SampleBanners(now.date() - zone, end - zone).infos_);
  OfferWishGifts(now.date(), end);
  AddStore(server);
  server.SetPktSecretQuestData(SampleSecretQuests(Rows()));
}
