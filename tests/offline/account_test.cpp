/*
 * Exercises the server that runs inside the game and keeps the account in the settings. Tests
 * arrange tables and config, send requests with ask, whose result 0 means success, and compare
 * what store() holds afterwards. SaveLocalData writes the account and restart loads it again, so a
 * value counts as saved only if it is found after both. The setting "NetLocalSvr" marks an account
 * as existing: tests that skip the login set it themselves before a restart, and erasing it makes
 * the next login create a new account. Several tests damage, fill up or interrupt the storage to
 * see that the account stays consistent.
 */
#include <sqlite3.h>

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "engine/time/clock.h"
#include "rules/account_growth.h"
#include "support/full_disk.h"
#include "support/offline.h"

using Uids = IOfflineServer::Uids;

TEST_F(OfflineTest, FirstLoginMakesAnAccountThatStays) {
  config->InitAccountNickName = "Velsa";
  config->InitGold = 500;
  config->InitWeaponList = {3};
  config->InitItemList = {7, 8};
  // One count for two items: item 7 gets the 5, and item 8 has no entry of its own.
  config->InitItemCountList = {5};
  config->TestLevel = 2;
  addCurve(config->AccountLevelUpGroup, 1, {100, 300});
  addProduct(config->InitTutorialItemGroupID, eREWARDTYPE::GOODS, 1, 20);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Login), 0);

  const UserData& user = *store().UserData;
  EXPECT_EQ(user.NickName, "Velsa");
  EXPECT_EQ(user.UserMarkID, config->InitUserMarkID);
  EXPECT_EQ(gold(), 500);
  EXPECT_EQ(user.Level, 2);
  // An account that starts at level 2 gets the 100 experience at which the curve reaches that
  // level.
  EXPECT_EQ(user.Exp, 100);
  EXPECT_TRUE(store().CharList.empty());
  EXPECT_EQ(store().WeaponList.size(), 251u) << "one of each, and one more";
  EXPECT_EQ(store().WeaponList.front()->TableID, 3);
  // The 5 from the config come on top of the 1000 given to an account that skips the tutorial.
  EXPECT_EQ(store().GetItemData(7)->Count, 1005);
  EXPECT_EQ(store().MailTotalCount, 1);
  EXPECT_EQ(store().ServerData->GachaCategoryList.at(2)->StoreID2, 1000002);
  EXPECT_EQ(store().ServerData->StoreSaleList.size(), 21u);

  server().AddChar(4, -1);
  const int64_t character = store().CharList.at(0)->CUID;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_LobbyChars, std::vector<int64_t>{character, 0, 0}), 0);
  // This is the newest id, and its weapon is deleted before the save. A counter rebuilt from the
  // remaining weapons would hand it out again after the restart.
  const int64_t lastWeapon = store().WeaponList.back()->WeaponUID;
  server().DelWeapon(lastWeapon);
  store().UserData->SetGoods(eGOODSTYPE::CASH, 1LL << 31);  // kept as 32 bits
  server().SaveLocalData();
  restart();
  EXPECT_EQ(store().CharList.size(), 1u);
  EXPECT_EQ(store().GetMainCharUID(), character);
  EXPECT_EQ(store().WeaponList.size(), 250u);
  // 2147483648 does not fit a signed 32-bit number and comes back as -2147483648.
  EXPECT_EQ(goods(eGOODSTYPE::CASH), -(1LL << 31));
  EXPECT_GT(server().AddWeapon(1), lastWeapon) << "unique ids aren't given twice";
}

TEST_F(OfflineTest, NewPlayersFindThingsThemselves) {
  // With the tutorial on, the account holds just what the config lists: one card, and 5 of item 7
  // where the other start gave 1005.
  AppMgr::Instance()->configData->Tutorial = true;
  config->InitCardList = {4};
  config->InitItemList = {7};
  config->InitItemCountList = {5};
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Login), 0);
  EXPECT_EQ(store().CardList.size(), 1u);
  EXPECT_EQ(store().ItemList.size(), 1u);
  EXPECT_EQ(store().GetItemData(7)->Count, 5);
}

TEST_F(OfflineTest, TicketsComeBackByTimeAndNotByLogins) {
  ask(&NetLocalSvr::Proc_Login);
  store().UserData->SetGoods(eGOODSTYPE::AP, 0);
  store().UserData->SetGoods(eGOODSTYPE::BP, 0);
  server().SaveLocalData();
  config->AccountLevelUpGroup = 1;
  table->LevelUps.fill({{.Group = 1, .Level = 1, .Exp = 100, .Value1 = 50}});
  restart();
  // Loading the account again right away must not count as time passed.
  EXPECT_EQ(goods(eGOODSTYPE::AP), 0);
  // Two and a half intervals bring two tickets, as only whole ones count.
  engine::clock::advance(engine::TimeSpan::fromSeconds(2.5 * config->APUpdateTimeSec));
  NetLocalSvr::RecoverTickets();  // as each second does
  EXPECT_EQ(goods(eGOODSTYPE::AP), 2);
  // A day brings more than fits, so both goods stop at their maximum. This time the recovery
  // happens while loading.
  engine::clock::advance(engine::TimeSpan::fromDays(1));
  restart();
  EXPECT_EQ(goods(eGOODSTYPE::AP), GameSupport::GetMaxAP(true));
  EXPECT_EQ(goods(eGOODSTYPE::BP), config->BPMaxCount);
}

// What stands in the settings' file.
static std::map<std::string, std::string> storedIn(const std::string& file) {
  std::map<std::string, std::string> values;
  sqlite3* database = nullptr;
  EXPECT_EQ(sqlite3_open(file.c_str(), &database), SQLITE_OK);
  // The callback captures nothing, because sqlite3_exec takes a plain function pointer; the map
  // travels through the void pointer instead. Returning 0 asks for the next row, and a NULL value
  // is noted as empty text.
  const auto note = [](void* all, int, char** row, char**) {
    (*static_cast<std::map<std::string, std::string>*>(all))[row[0]] = row[1] ? row[1] : "";
    return 0;
  };
  EXPECT_EQ(sqlite3_exec(database, "SELECT key, value FROM settings", note, &values, nullptr), SQLITE_OK);
  sqlite3_close(database);
  return values;
}

TEST_F(OfflineTest, AnAccountWithEverythingIsTheSameAfterARestart) {
  const std::string file = folder / "account";
  // The settings are closed before the file is read, so that everything written has arrived there,
  // and opened again because the test goes on using them.
  const auto saved = [&] {
    server().SaveLocalData();
    settings::close();
    const auto values = storedIn(file);
    EXPECT_TRUE(settings::open(file));
    return values;
  };
  settings::close();
  ASSERT_TRUE(settings::open(file));
  ask(&NetLocalSvr::Proc_Login);
  store().SetPktInitData();
  // The filled account replaces the one from the login, so that nearly every kind of record has
  // something to save.
  store().ApplyLogin(serverInformation(), filledAccount());
  // What follows trims the tables to what the account already has. Otherwise the login in restart
  // would add passes, missions or achievements, and these would look like faults in saving.
  auto passes = table->PassSets.rows();  // a login brings those that the account lacks
  std::erase_if(passes, [&](const auto& row) {
    return !firstOf(store().UserData->PassSetDataList, &PassSetData::PassID, row.PassID);
  });
  table->PassSets.fill(std::move(passes));
  table->PassMissions.fill({});
  table->Achieves.fill({});
  auto events = table->EventSets.rows();
  std::erase_if(events, [&](const auto& row) {
    // Rows are kept only for events the account knows, and those of the EXCHANGE kind go as well.
    return !store().GetEventSetData(row.EventID) || row.EventType == toNumber(eEventRewardKind::EXCHANGE);
  });
  table->EventSets.fill(std::move(events));
  NetLocalSvr::RecoverTickets();
  auto before = saved();
  // A login begins a week and renews the offers, and an event's box is as large as the
  // table says.
  for (const char* key :
       {"WeeklyMisstionData_fWeeklyMissionResetDate", "EventSetData_ItemCount_0", "EventSetData_ItemCount_1",
        "ServerData_BannerCount", "ServerData_GachaCategoryCount", "ServerData_StoreSaleCount",
        "ServerData_GuerrillaMissionCount", "CampaignList_Count"})
    EXPECT_EQ(before.erase(key), 1u);
  // Guards against comparing next to nothing, which would pass as well.
  EXPECT_GT(before.size(), 1000u);

  // Emptied in memory, so whatever is found after the restart must have come from the settings.
  store().SetPktInitData();
  *store().UserData = {};
  restart();
  const auto after = saved();
  std::string changed;
  // The differences are gathered into one text, so a failure lists all of them at once. Only keys
  // from before are looked up; keys that appear later are not counted as changes.
  for (const auto& [key, value] : before)
    if (!after.contains(key) || after.at(key) != value)
      changed += key + ": " + value + " -> " + (after.contains(key) ? after.at(key) : "none") + "\n";
  EXPECT_EQ(changed, "");
}

TEST_F(OfflineTest, ADamagedAccountLoadsWhatIsSound) {
  ask(&NetLocalSvr::Proc_Login);
  // The count claims far more than is stored. Loading must end with the 250 weapons that exist and
  // must not reserve room for two billion; for costumes nothing is stored, so the list stays
  // empty.
  settings::setInt("WeaponList_Count", 2'000'000'000);
  settings::setInt("CostumeList_Count", 2'000'000'000);
  // A negative count is read as none.
  settings::setInt("GemList_Count", -5);
  settings::erase("TestItemUID");
  restart();
  EXPECT_EQ(store().WeaponList.size(), 250u);
  EXPECT_TRUE(store().CostumeList.empty());
  EXPECT_TRUE(store().GemList.empty());
  // With the stored counter gone, the next unique id given is 200000.
  EXPECT_EQ(server().AddCard(1), 200000);
}

TEST_F(OfflineTest, ThingsAreAddedOnce) {
  row(table->RoomThemes, 2).InitFunc = 9;
  EXPECT_EQ(server().AddRoomTheme(2), 1);
  EXPECT_EQ(server().AddRoomTheme(2), -1);
  // The theme brings its function 9 along, and the refused second try must not add it again.
  EXPECT_EQ(store().RoomFuncList, std::vector<int32_t>{9});
  EXPECT_EQ(server().AddCostume(5), 5);
  // An owned costume answers with its id as before, unlike a room theme, which answers -1.
  EXPECT_EQ(server().AddCostume(5), 5);
  EXPECT_EQ(store().CostumeList.size(), 1u);
  // Items of one kind are stacked: both calls return the same record, and 2 and 4 make 6,
  // whichever is evaluated first.
  EXPECT_EQ(server().AddItem(3, 2), server().AddItem(3, 4));
  EXPECT_EQ(store().GetItemIDCount(3), 6);
  for (const int64_t unknown : {server().AddWeapon(999), server().AddGem(999), server().AddItem(999, 1),
                                server().AddCostume(999), server().NewChar(999)})
    EXPECT_EQ(unknown, -1);
}

TEST_F(OfflineTest, ACharacterIsLentWithAllItNeeds) {
  row(table->Characters, 4).InitWeapon = 11;
  row(table->Characters, 4).InitCostume = 12;
  // Character 6 starts with the same kinds of weapon and costume as the lent one. Taking the loan
  // back must not take what belongs to 6.
  row(table->Characters, 6).InitWeapon = 11;
  row(table->Characters, 6).InitCostume = 12;
  row(table->Characters, 4).InitAddStageID = 3;
  row(table->Stages, 3);
  server().AddChar(4, NetLocalSvr::TemporaryCharUID(4));
  server().AddChar(6, -1);
  server().RemoveChar(NetLocalSvr::TemporaryCharUID(4));
  // Lent a second time, now that 6 owns its things, to try both orders of adding.
  server().AddChar(4, NetLocalSvr::TemporaryCharUID(4));
  server().RemoveChar(NetLocalSvr::TemporaryCharUID(4));
  ASSERT_EQ(store().CharList.size(), 1u);
  EXPECT_EQ(store().CharList[0]->TableID, 6);
  // The weapon left is that of character 6; both loans took theirs with them, and the entry for
  // stage 3 went too.
  EXPECT_EQ(store().WeaponList.size(), 1u);
  EXPECT_TRUE(store().StageClearList.empty());

  server().AddChar(4, NetLocalSvr::TemporaryCharUID(4));
  // There was no login in this test, so the mark is set by hand to make restart load the saved
  // data.
  settings::setInt("NetLocalSvr", 1);
  server().SaveLocalData();  // and killed in the training room
  restart();
  // The save happened during a loan, so loading has to drop the lent character and keep 6.
  EXPECT_EQ(store().CharList.size(), 1u);
}

TEST_F(OfflineTest, ProfileAndCharacters) {
  const auto character = addChar(1, 4);
  store().UserMarkList = {3};
  store().CostumeList = {5, 6};
  row(table->Costumes, 5).CharacterID = 4;
  addWeapon(21, 21);
  addWeapon(22, 22);
  row(table->Weapons, 21).CharacterID = 4;
  config->CharMaxLevel = {0, 10, 20};

  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUserSetMark, 3), 0);
  // The mark is not in the account's list.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUserSetMark, 4), 2);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_LobbyChars, std::vector<int64_t>{2, 0, 0}), 2);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_CharCostumeEquip, 1, 5, 2, 3), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_CharCostumeEquip, 1, 6, 0, 0), 1) << "somebody else's";
  EXPECT_EQ(character->CostumeColor, 2);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_WeaponCharEquip, 1, 21, 0, 7, 8), 0);
  // Weapon 22 is owned but not meant for this character, while 23 below is not owned at all; the
  // codes 3 and 2 tell these apart.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_WeaponCharEquip, 1, 21, 22, 0, 0), 3);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_WeaponCharEquip, 1, 23, 0, 0, 0), 2);
  // The two refused requests must have left the earlier choice in place.
  EXPECT_EQ(character->EquipWeaponUID, 21);
  // No second weapon was chosen, so the skin 8 that came with the request is not kept.
  EXPECT_EQ(character->EquipWeapon2SkinTID, 0);
}

TEST_F(OfflineTest, SkillsAreLearnedRaisedAndChosen) {
  const auto character = addChar(1, 4);
  auto& skill = row(table->CharacterSkillPassives, 7);
  skill.CharacterID = 4;
  skill.MaxLevel = 1;
  skill.ItemReqListID = 30;
  // One step costs 100 gold and 2 points. From 5 points 3 remain, and the gold falls by 100 to
  // 9,900; the refused tries before and after cost nothing.
  auto& price = require(30, 0, -1, 0);
  price.Gold = 100;
  price.GoodsValue = 2;
  price.LimitLevel = 1;
  config->CharSkillSlotLimitLevel = {1, 1, 5, 1};
  EXPECT_EQ(ask(&NetLocalSvr::Proc_CharSkillPassiveLevelUp, 1, 7), 1) << "no points";
  character->PassviePoint = 5;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_CharSkillPassiveLevelUp, 1, 7), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_CharSkillPassiveLevelUp, 1, 7), 1) << "at its highest level";
  EXPECT_EQ(character->PassviePoint, 3);
  EXPECT_EQ(gold(), 9'900);

  EXPECT_EQ(ask(&NetLocalSvr::Proc_CharSkillEquip, 1, 0, 7), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_CharSkillEquip, 1, 1, 7), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_CharSkillEquip, 1, 2, 7), 1) << "the slot opens at level 5";
  EXPECT_EQ(ask(&NetLocalSvr::Proc_CharSkillEquip, 1, 3, 7), 1) << "the last slot takes others";
  // Equipping the skill in slot 1 took it out of slot 0, since a skill can stand in one slot only.
  EXPECT_EQ(character->EquipSkill, (std::array<int32_t, 4>{0, 7, 0, 0}));
  EXPECT_EQ(ask(&NetLocalSvr::Proc_CharSkillRemove, 1, 3), 1);
  // Five entries for four slots are refused as a whole.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_CharSkillUpdate, 1, std::vector<int32_t>(5)), 1);
}

TEST_F(OfflineTest, AwakenedSkillsStayUntilTheyAreTakenBack) {
  settings::setInt("NetLocalSvr", 1);
  config->AwakeSkillClearCash = 40;
  row(table->AwakeSkills, 7).ItemReqListID = 30;
  row(table->AwakeSkills, 7).MaxLevel = 1;
  auto& price = require(30, 0, -1, 0);
  price.Gold = 100;
  price.GoodsValue = 2;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqResetUserSkill), 1) << "there is nothing to take back";
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqLvUpUserSkill, 7), 1) << "no points";
  store().UserData->SetGoods(eGOODSTYPE::AWAKEPOINT, 3);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqLvUpUserSkill, 7), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqLvUpUserSkill, 7), 1) << "at its highest level";
  // Loads the skill and the remaining point from the settings, so the reset below works on what
  // was saved.
  restart();
  ASSERT_EQ(store().UserData->ListAwakenSkillData.size(), 1u);
  EXPECT_EQ(store().UserData->ListAwakenSkillData[0]->Level, 1);
  // One of the 3 points is left after paying 2.
  EXPECT_EQ(goods(eGOODSTYPE::AWAKEPOINT), 1);

  // One short of the price: refused with 2. With exactly 40 it succeeds, uses up the cash and
  // returns the 2 points, which makes 3 again.
  store().UserData->SetGoods(eGOODSTYPE::CASH, 39);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqResetUserSkill), 2);
  store().UserData->SetGoods(eGOODSTYPE::CASH, 40);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqResetUserSkill), 0);
  EXPECT_EQ(goods(eGOODSTYPE::CASH), 0);
  EXPECT_EQ(goods(eGOODSTYPE::AWAKEPOINT), 3);
  EXPECT_FALSE(store().UserData->HasAwakenSkill());
}

// Only what changed is written, so whatever changes must be seen: fields take each other's place when a
// character learns something, and records when one of them goes.
TEST_F(OfflineTest, EveryChangeIsSaved) {
  settings::setInt("NetLocalSvr", 1);
  const auto character = addChar(1, 4);
  // Loads record 0 into a fresh object after saving and compares it with the one in memory, so a
  // change that was overlooked while saving shows at once.
  const auto saved = [&] {
    server().SaveLocalData();
    const CharData expected = *character;
    CharData loaded;
    loaded.LoadData(0);
    EXPECT_EQ(loaded.PassvieList.size(), expected.PassvieList.size());
    EXPECT_EQ(loaded.EquipSkill, expected.EquipSkill);
    EXPECT_EQ(loaded.EquipCard, expected.EquipCard);
    EXPECT_EQ(loaded.PassviePoint, expected.PassviePoint);
  };
  saved();
  server().AddSkill(*character, 7, 1);
  character->EquipCard = {5, 0, 6};
  saved();
  // The list is taken out and later put back with the same records. What was removed from the
  // settings in between must be written again, although the records themselves have not changed.
  const auto skills = std::exchange(character->PassvieList, {});
  character->EquipCard = {};
  saved();
  character->PassvieList = skills;
  character->EquipCard = {5, 0, 6};
  saved();

  for (const int32_t id : {21, 22, 23}) server().AddWeapon(id);
  server().SaveLocalData();
  // Removing the first weapon moves the others up by one place, so their stored places have to be
  // rewritten as well.
  server().DelWeapon(store().WeaponList[0]->WeaponUID);
  server().SaveLocalData();
  server().AddWeapon(23);
  server().SaveLocalData();
  restart();
  std::vector<int32_t> weapons;
  for (const auto& weapon : store().WeaponList) weapons.push_back(weapon->TableID);
  EXPECT_EQ(weapons, (std::vector<int32_t>{22, 23, 23}));

  // Nothing has changed in memory since the last save, but the settings are empty now. The save
  // must notice that and write everything anew.
  settings::eraseAll();
  server().SaveLocalData();
  settings::setInt("NetLocalSvr", 1);
  restart();
  EXPECT_EQ(store().WeaponList.size(), 3u) << "the settings were emptied in between";
}

TEST_F(OfflineTest, WhatAFullDiskRefusesHasNotHappened) {
  ASSERT_TRUE(settings::open(folder / "account.db"));
  ask(&NetLocalSvr::Proc_Login);
  server().AddChar(4, -1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUserSetName, "Velsa"), 0);
  const size_t weapons = store().WeaponList.size();
  // Keeps hold of the object itself, because undoing a refused save has to restore this very
  // record and not merely put another in the list.
  const Shared<CharData> shown = store().CharList.front();  // on some page
  const int32_t grade = shown->Grade;
  {
    // Saves fail for as long as this object lives, that is, to the end of the block.
    const FullDisk full;
    settings::setText("filler", std::string(2 << 20, 'x'));
    // The weapon and the grade are changed without a save of their own. When the request cannot
    // store the new name, both must be undone with it.
    server().AddWeapon(1);
    ++shown->Grade;
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqUserSetName, "Mirenne"), NetLocalSvr::kNotStored);
    EXPECT_EQ(shown->Grade, grade);
    EXPECT_EQ(store().UserData->NickName, "Velsa");
    EXPECT_EQ(store().WeaponList.size(), weapons);
    EXPECT_EQ(store().CharList.size(), 1u);
    restart();
    EXPECT_EQ(store().UserData->NickName, "Velsa") << "who only looks around can do so";

    // Without the mark the login has to create an account, which cannot be stored either, so it is
    // refused where the restart above was not.
    settings::erase("NetLocalSvr");
    EXPECT_EQ(ask(&NetLocalSvr::Proc_Login), NetLocalSvr::kNotStored) << "a new account";
  }
  // The disk has room again; closing and opening the file must be enough for a login to succeed.
  settings::close();
  ASSERT_TRUE(settings::open(folder / "account.db"));
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Login), 0);
}

TEST_F(OfflineTest, BeginsAnewWhenItWasErased) {
  ask(&NetLocalSvr::Proc_Login);
  server().AddChar(5, -1);
  server().SaveLocalData();
  settings::eraseAll();
  ask(&NetLocalSvr::Proc_Login);
  EXPECT_TRUE(store().CharList.empty());
  // The numbers are those of a fresh account: lists left over from before would have made them
  // larger.
  EXPECT_EQ(store().WeaponList.size(), 250u);
  EXPECT_EQ(store().ServerData->BannerList.size(), 5u);
}

// Name, gold and weapons change in the same save, so no file may hold one without the others.
TEST_F(OfflineTest, IsWholeAfterAKillInTheMiddleOfASave) {
  const std::string file = folder / "account.db";
  ASSERT_TRUE(settings::open(file));
  ask(&NetLocalSvr::Proc_Login);
  // Closed before the fork, as an SQLite connection must not be carried into a child process. The
  // child opens the file for itself.
  settings::close();
  int progress[2];
  ASSERT_EQ(pipe(progress), 0);
  const pid_t child = fork();
  if (child == 0) {
    settings::open(file);
    server().LoadLocalData();
    // Round after round the child gives gold, name and the experience of each weapon the same
    // number, so any mixture of two rounds can be recognised.
    for (int32_t i = 1;; ++i) {
      setGold(i);
      for (const auto& weapon : store().WeaponList) weapon->Exp = i;
      ask(&NetLocalSvr::Proc_ReqUserSetName, std::to_string(i));
      settings::writeChanges();
      // The byte goes out only once the round is written. If the pipe is gone, _exit ends the
      // child without running the cleanup it inherited from the test program.
      if (write(progress[1], "", 1) != 1) _exit(1);
    }
  }
  char saved;
  // Twenty bytes mean twenty finished rounds, so the gold found later is at least 20. The child
  // goes on meanwhile, and the kill strikes at some point of a later round.
  for (int i = 0; i < 20; ++i) ASSERT_EQ(read(progress[0], &saved, 1), 1);
  kill(child, SIGKILL);
  // Waits for the child's end before the file is opened again, so that the two never use it at
  // once.
  waitpid(child, nullptr, 0);
  close(progress[0]);
  close(progress[1]);

  ASSERT_TRUE(settings::open(file));
  server().LoadLocalData();
  EXPECT_GE(gold(), 20);
  // Whichever round was the last to be stored, all three kinds of value must come from it.
  EXPECT_EQ(store().UserData->NickName, std::to_string(gold()));
  for (const auto& weapon : store().WeaponList) EXPECT_EQ(weapon->Exp, gold());
}

TEST_F(OfflineTest, WhatTheTablesDontKnowIsKeptForThoseThatDo) {
  ask(&NetLocalSvr::Proc_Login);
  server().AddChar(4, -1);
  server().AddChar(5, -1);
  const int64_t main = store().CharList.at(0)->CUID, other = store().CharList.at(1)->CUID;
  ask(&NetLocalSvr::Proc_LobbyChars, Uids{main, 0, 0});
  store().CharList[0]->FavorLevel = 3;
  const int64_t card = server().AddCard(6);
  server().AddItem(7, 5);
  server().SaveLocalData();
  const size_t weapons = store().WeaponList.size();

  // Removes one row from a table and returns all the rows as they were, so that the table can be
  // filled with them again below.
  const auto forget = [](auto& sheet, int32_t id) {
    const auto all = sheet.rows();
    auto others = all;
    std::erase_if(others, [id](const auto& row) { return row.ID == id; });
    sheet.fill(std::move(others));
    return all;
  };
  const auto characters = forget(table->Characters, 4);
  const auto cards = forget(table->Cards, 6);
  const auto items = forget(table->Items, 7);
  restart();
  EXPECT_EQ(store().CharList.size(), 1u);
  // The chosen main character cannot be shown without its row, so the other one takes its place.
  EXPECT_EQ(store().GetMainCharUID(), other);
  EXPECT_FALSE(store().GetCardData(card));
  EXPECT_FALSE(store().GetItemData(7));
  // A change and a save while the rows are missing: this is the moment at which records that were
  // not loaded could be lost or overwritten.
  server().AddItem(8, 1);
  server().SaveLocalData();

  table->Characters.fill(characters);
  table->Cards.fill(cards);
  table->Items.fill(items);
  restart();
  ASSERT_TRUE(store().GetCharData(main));
  EXPECT_EQ(store().GetCharData(main)->FavorLevel, 3);
  // The other character was stored and loaded on its own in between, and must not have picked up
  // the favor level of the returning one.
  EXPECT_EQ(store().GetCharData(other)->FavorLevel, 0);
  EXPECT_TRUE(store().GetCardData(card));
  ASSERT_TRUE(store().GetItemData(7));
  // At least 5, because the login may have given some of this item too.
  EXPECT_GE(store().GetItemData(7)->Count, 5);
  EXPECT_EQ(store().WeaponList.size(), weapons);
}
