// A new account: what the configuration gives every player, in builds without a tutorial one of everything to
// try out, and samples of what a server would announce.

#include "assets/config/game_config.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "offline/NetLocalSvr.h"
#include "offline/samples.h"
#include "rules/account_growth.h"
#include "rules/arena_season.h"
#include "rules/requirements.h"
#include "state/times.h"

namespace {

// A level begins where the one before it ends.
int32_t ExpAtStartOf(int32_t level, int32_t curve) {
  if (level == 1) return 0;
  const auto* before =
      GameSupport::rowAt(Rows().LevelUps, &GameTable::LevelUp::Param::Group, curve, level - 1);
  return before ? before->Exp : 0;
}

template <class Record, class... Fields>
void Add(SharedList<Record>& list, Fields... fields) {
  list.push_back(std::make_shared<Record>(fields...));
}

void AddGachas(ServerData& server, DateTime now, DateTime end) {
  for (const int32_t number : {3, 2, 1}) {
    const std::string suffix = (number == 1 ? "" : std::to_string(number)) + ".png";
    const auto category = std::make_shared<GachaCategoryData>();
    category->Type = "PICKUP" + std::to_string(number);
    category->Name = 1011001 + 2 * number;
    category->Desc = category->Name + 1;
    category->UrlBtnImage = "PickupGacha_Banner" + suffix;
    category->UrlBGImage = "PickupGacha_BigBanner" + suffix;
    category->StoreID1 = 1000000 + 2 * number - 1;
    category->StoreID2 = category->StoreID1 + 1;
    category->StoreID3 = category->StoreID1 + 100;
    category->StoreID4 = category->StoreID2 + 100;
    category->StartDate = now;
    category->EndDate = end;
    server.GachaCategoryList.push_back(category);
  }
}

void AddBanners(ServerData& server, DateTime now, DateTime end) {
  constexpr std::pair<const char*, const char*> kBanners[] = {{"PickupGacha_Banner.png", "PICKUP1"},
                                                              {"PickupGacha_Banner2.png", "PICKUP2"},
                                                              {"PickupGacha_Banner3.png", "PICKUP3"},
                                                              {"RollGachaBanner2.png", "CASH"},
                                                              {"RollGachaBanner3.png", "GOLD"}};
  int32_t text = 1011003;  // the name and the description of each, one after the other
  for (const auto& [image, tab] : kBanners) {
    const auto banner = std::make_shared<BannerData>();
    banner->Name = text++;
    banner->Desc = text++;
    banner->UrlImage = image;
    banner->FunctionType = "UIPANEL";
    banner->FunctionValue1 = "GACHA";
    banner->FunctionValue2 = tab;
    banner->StartDate = now;
    banner->EndDate = end;
    server.BannerList.push_back(banner);
  }
}

void AddStore(ServerData& server) {
  refill(server.StoreSaleList, SampleSales().infos_);
  for (const auto& window : SampleFestival(GameSupport::GetServerClock()).infos_)
    server.GachaCategoryList.emplace_back(std::make_shared<GachaCategoryData>())->SetPktData(window);
}

}  // namespace

// One of everything, for those who develop. Whoever is led by the tutorial is to find it all by playing.
void NetLocalSvr::AddStock() {
  GameInfo& account = *GameInfo::Instance();
  if (account.GameClientTable)
    for (const auto& row : account.GameClientTable->Books)
      if (row.Group == toNumber(eBookGroup::Monster)) Add(account.MonsterBookList, row.ItemID, 0);

  constexpr int32_t kStock = 1000;
  for (const auto& row : Rows().Cards) AddCard(row.ID);
  for (const auto& row : Rows().Weapons) AddWeapon(row.ID);
  for (const auto& row : Rows().Items) AddItem(row.ID, kStock);
  for (const int32_t id : {111, 122, 133, 144, 211, 222, 233, 244, 311, 322, 333, 344}) AddGem(id);
}

void NetLocalSvr::Regist() {
  GameInfo& account = *GameInfo::Instance();
  const ::GameConfig& config = CurrentGameConfig();
  const DateTime now = GameSupport::GetCurrentServerTime();

  UserData& user = *account.UserData;
  constexpr int32_t kNewPlayersName = 1003011;
  user.NickName = config.InitAccountNickName.empty() ? FLocalizeString::Instance()->GetText(kNewPlayersName)
                                                     : config.InitAccountNickName;
  user.Level = 1;
  user.Exp = 0;
  user.SetGoods(eGOODSTYPE::GOLD, config.InitGold);
  user.SetGoods(eGOODSTYPE::CASH, config.InitCash);
  user.SetGoods(eGOODSTYPE::SUPPORTERPOINT, config.InitSupporterPoint);
  user.SetGoods(eGOODSTYPE::ROOMPOINT, config.InitRoomPoint);
  user.SetGoods(eGOODSTYPE::AP, GameSupport::GetMaxAP(true));
  user.SetGoods(eGOODSTYPE::BP, config.BPMaxCount);
  user.APRemainTime = user.BPRemainTime = now;
  user.ItemSlotCnt = config.BaseItemSlotCount;
  user.UserMarkID = config.InitUserMarkID;

  BeginFacilities();

  AddRoomTheme(config.InitRoomID);
  if (!account.RoomThemaList.empty()) Add(account.RoomThemeSlotList, 0, account.RoomThemaList.front());
  user.RoomThemeSlot = 0;

  BeginAchievements();
  BeginEvents();

  for (const int32_t id : config.InitWeaponList) AddWeapon(id);
  for (const int32_t id : config.InitGemList) AddGem(id);
  for (const int32_t id : config.InitCardList) AddCard(id);
  const size_t stacks = std::min(config.InitItemList.size(), config.InitItemCountList.size());
  for (size_t i = 0; i < stacks; ++i)
    if (config.InitItemCountList[i] != 0) AddItem(config.InitItemList[i], config.InitItemCountList[i]);
  for (const int32_t id : config.InitCostumeList) AddCostume(id);
  for (const int32_t id : config.InitFigureList) AddRoomFigure(id);
  for (const int32_t id : config.InitUserMarkList) AddUserMark(id);

  user.Level = config.TestLevel;
  user.Exp = ExpAtStartOf(config.TestLevel, config.AccountLevelUpGroup);
  for (const Shared<CharData>& character : account.CharList) {
    character->Level = config.TestCharLevel;
    character->Exp = ExpAtStartOf(config.TestCharLevel, config.CharLevelUpGroup);
  }

  if (!AppMgr::Instance()->config().Tutorial) AddStock();

  for (const auto& row : Rows().Randoms)
    if (row.GroupID == config.InitTutorialItemGroupID)
      AddMail(eMailType::InitReward, "aaaa", row.ProductType, row.ProductIndex, row.ProductValue);

  user.LoginBonusGroupID = 1;
  user.LoginBonusGroupCnt = 0;
  user.LoginBonusRecentDate = now.addDays(-1);

  SetWeekMissions(1);

  account.ServerData->Version = 1;
  RenewOffers(now);
}

// Those that the account doesn't know yet
void NetLocalSvr::BeginFacilities() {
  const DateTime now = GameSupport::GetCurrentServerTime();
  for (const auto& row : Rows().Facilitys)
    if (!account().GetFacilityData(row.ID)) Add(account().FacilityList, row.ID, 0, now, 1);
}

// They are there for a week and come again with the next one.
void NetLocalSvr::RenewOffers(DateTime now) {
  ServerData& server = *account().ServerData;
  const DateTime end = GameSupport::GetCuttentWeekEndTime();
  server.GachaCategoryList.clear();
  server.BannerList.clear();
  server.GuerrillaMissionList.clear();
  AddGachas(server, now.date(), end);
  AddBanners(server, now.date(), end);
  AddStore(server);
  server.SetPktSecretQuestData(SampleSecretQuests(Rows()));
}
