// Somebody plays for ten days, on the test server and without a network: his account ends the same.

#include <map>

#include "core/enums/stages.h"
#include "engine/asset/assets.h"
#include "engine/asset/bundle.h"
#include "engine/math/random.h"
#include "engine/time/clock.h"
#include "offline/samples.h"
#include "requests/NetSession.h"
#include "requests/account.h"
#include "requests/cards.h"
#include "requests/characters.h"
#include "requests/facilities.h"
#include "requests/gems.h"
#include "requests/items.h"
#include "requests/mails.h"
#include "requests/missions.h"
#include "requests/stages.h"
#include "requests/store.h"
#include "requests/weapons.h"
#include "rules/missions.h"
#include "rules/passes.h"
#include "rules/progress_checks.h"
#include "support/server_fixture.h"

namespace {

constexpr int32_t kVelsa = 1, kMirenne = 2, kEndOfTutorial = 11;

// The same ten days are played twice, with the server and offline. After a request the whole state
// is written into course as text, and the two courses are compared entry by entry. Both runs must
// ask the same things in the same order, so a choice made during play may depend only on the
// tables and on state that comes out alike on both sides.
class TenDays : public ServerTest {
 protected:
  void fillTables() override {
    server.world.rank = 0;
    server.world.announced.sale_ = SampleSales();
    // The content lies next to the test binary, so the working directory doesn't matter.
    // /proc/self/exe ties this to Linux.
    const auto content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
    assets::open("system", Bundle::open(content / "system"));
    store().LoadTable();
  }

  std::string told() override;
  void logIn();
  void play();
  void playADay(int32_t day);

  // One after the other, with the same luck on both sides. Only one waits at a time.
  void ask(const std::string& what, const std::function<Request()>& request) {
    constexpr int32_t kFrames = 20;
    // The number of the request is its seed. One request more or less in one of the runs would
    // shift the luck of all that follow.
    const auto luck = static_cast<uint64_t>(++asked_);
    random::seed(luck);
    request();
    for (int32_t i = 0; i < kFrames && store().netFlag; ++i) {
      frame();
      // The frame may have drawn random numbers, so the seed is set again just before the server
      // works out its answer. Offline this loop is skipped, and the seed set before request()
      // serves.
      random::seed(luck);
      server.Step();
    }
    course.push_back(what + ": " + told());
    // Frees the waiting place, so a request that got no answer doesn't block the next one.
    NetSession::Instance()->ClearProtocolData();
  }
  void playStage(int32_t stage, int32_t hero, bool mission3 = true) {
    const int64_t uid = heroOf(hero);
    bool hasBegun = false;
    const auto begun = OnReceiveCallBack::unowned(
        [&](int32_t result, std::shared_ptr<PktMsgType>) { hasBegun = result == 0; });
    ask(fillIn("{0} begins", stage), [&] { return Send_ReqStageStart(stage, uid, 0, false, false, begun); });
    course.pop_back();  // how many tries are left behind a secret door is told at the end
    course.push_back(fillIn("{0} begins: {1}", stage, hasBegun));
    // A stage that was refused is not ended. The refusal is already in the course, so both runs
    // have to agree on it.
    if (hasBegun)
      ask(fillIn("{0} ends", stage),
          [=] { return Send_ReqStageEnd(stage, uid, 60'000, 7, 2, true, true, mission3, nullptr); });
  }
  // Gives 0 for a hero that isn't owned. The request is made all the same, which keeps the entries
  // and seeds of both runs in step.
  int64_t heroOf(int32_t tableId) {
    const auto hero = store().GetCharDataByTableID(tableId);
    return hero ? hero->CUID : 0;
  }

  std::vector<std::string> course;

 private:
  int32_t asked_ = 0;
};

// The texts are sorted, so the order of a list doesn't count in the comparison, and empty ones are
// dropped: "b", "" and "a" become "| a b ". An empty list gives "| ".
template <class Record>
std::string Each(const SharedList<Record>& list, const std::function<std::string(const Record&)>& tell) {
  std::vector<std::string> all;
  for (const Shared<Record>& record : list) all.push_back(tell(*record));
  std::ranges::sort(all);
  std::string text = "|";
  for (const std::string& one : all)
    if (!one.empty()) text += " " + one;
  return text + " ";
}

// Things are told by their table ids and not by their uids, so the two sides may number them
// differently. A value that isn't written here can differ without the test noticing; a new kind of
// progress has to be added to be compared.
std::string TenDays::told() {
  const GameInfo& s = store();
  const UserData& user = *s.UserData;
  std::string text;
  for (const int64_t goods : user.Goods) text += fillIn("{0} ", goods);
  text += fillIn("rank {0}/{1} days {2} {3} {4} {5} prologue {6} slots {7} ", user.Level, user.Exp,
                 user.LoginBonusGroupCnt, user.LoginTotalCount, user.LoginContinuityCount,
                 user.NextPlaySpecialModeTableID, user.ArenaPrologueValue, user.ItemSlotCnt);
  // Hero 1 at level 3 with 40 experience, grade 2, 1 point, favor 0/0, 5 presents, 2 secret quests
  // and skill 111 at level 1 reads "1:3/40*2+1f0/0p5t2,111:1". Skills keep the order of their
  // list, so that order has to be the same on both sides.
  text += "heroes" + Each<CharData>(s.CharList, [](const CharData& hero) {
            std::string skills;
            for (const auto& skill : hero.PassvieList)
              skills += fillIn(",{0}:{1}", skill->SkillID, skill->SkillLevel);
            return fillIn("{0}:{1}/{2}*{3}+{4}f{5}/{6}p{7}t{8}{9}", hero.TableID, hero.Level, hero.Exp,
                          hero.Grade, hero.PassviePoint, hero.FavorLevel, hero.FavorExp, hero.FavorPreCnt,
                          hero.SecretQuestCount, skills);
          });
  const auto thing = [](const auto& one) {
    return fillIn("{0}:{1}/{2}w{3}", one.TableID, one.Level, one.Exp, one.Wake);
  };
  text += "weapons" + Each<WeaponData>(s.WeaponList, thing) + "cards" + Each<CardData>(s.CardList, thing) +
          "gems" + Each<GemData>(s.GemList, thing);
  text += "items" + Each<ItemData>(s.ItemList, [](const ItemData& item) {
            return fillIn("{0}x{1}", item.TableID, item.Count);
          });
  text += "fond" + Each<CardBookData>(s.CardBookList, [](const CardBookData& book) {
            return fillIn("{0}:{1}/{2}", book.TableID, book.FavorLevel, book.FavorExp);
          });
  // A time attack gives an empty text, which Each() drops. Rooms at level 0 and goals at
  // GroupOrder 1 are left out below in the same way, so having such an entry reads the same as not
  // having it.
  text += "stages" + Each<StageClearData>(s.StageClearList, [](const StageClearData& clear) {
            const bool isTimed = clear.TableData->StageType == toNumber(eSTAGETYPE::STAGE_TIMEATTACK);
            return isTimed ? "" : fillIn("{0}:{1}", clear.TableID, clear.GetClearCount());
          });
  text += "rooms" + Each<FacilityData>(s.FacilityList, [](const FacilityData& room) {
            return room.Level == 0 ? "" : fillIn("{0}:{1}", room.TableID, room.Level);
          });
  text += "week";
  for (const uint32_t left : s.WeekMissionData->fMissionRemainCntSlot) text += fillIn(" {0}", left);
  text += fillIn(" {0} set {1} pass", s.WeekMissionData->fMissionRewardFlag,
                 s.WeekMissionData->fWeekMissionSetID);
  text += Each<PassMissionData>(s.PassMissionData, [](const PassMissionData& mission) {
    return fillIn("{0}:{1}/{2}", mission.PassMissionID, mission.PassMissionValue, mission.PassMissionState);
  });
  text += "goals" + Each<AchieveData>(s.AchieveList, [](const AchieveData& goal) {
            return goal.GroupOrder == 1 ? "" : fillIn("{0}:{1}", goal.GroupID, goal.GroupOrder);
          });
  for (const auto& pass : user.PassSetDataList) text += fillIn("{0} ", pass->Pass_NormalReward);
  text += fillIn("costumes {0} mails {1}", s.CostumeList.size(), s.MailTotalCount);
  return text;
}

void TenDays::playADay(int32_t day) {
  GameInfo& s = store();
  const auto item = [&s](int32_t id) { return s.GetItemData(id); };
  ask("arrives", [] { return Send_ReqReflashLoginBonus(nullptr); });
  ask("looks for mail", [] { return Send_ReqMailList(0, 20, nullptr); });
  // The list was filled by the request before. It is read only when this one is made, after that
  // answer has arrived.
  ask("takes it", [&s] {
    std::vector<uint64_t> mails;
    for (const auto& mail : s.MailList) mails.push_back(mail->MailUID);
    return Send_ReqMailTakeProductList(mails, nullptr);
  });

  // Days 1 to 4 play stages 1 to 4, and later days stay at 4. The third mission succeeds on even
  // days: day 3 plays stage 3 without it, day 6 plays stage 4 with it.
  playStage(std::min(day, 4), kVelsa, day % 2 == 0);
  playStage(1, kVelsa);
  for (const auto type : {eSTAGETYPE::STAGE_DAILY, eSTAGETYPE::STAGE_TIMEATTACK, eSTAGETYPE::STAGE_SPECIAL,
                          eSTAGETYPE::STAGE_SECRET, eSTAGETYPE::STAGE_PVP_PROLOGUE})
    if (const auto* stage =
            Rows().FindStage([type](const auto& row) { return row.StageType == toNumber(type); }))
      playStage(stage->ID, kVelsa);

  constexpr int32_t kFirstFriend = 1102, kWhetstone = 1401, kTraining = 1;
  ask("meets a friend", [] { return Send_ReqStorePurchase(kFirstFriend, false, 1, nullptr); });
  ask("buys", [] { return Send_ReqStorePurchase(kWhetstone, false, 1, nullptr); });
  const auto* wish = Rows().FindStore([](const auto& offer) {
    return offer.ProductType == toNumber(eREWARDTYPE::GACHA) &&
           offer.PurchaseType == toNumber(eREWARDTYPE::GOODS) &&
           offer.PurchaseIndex == toNumber(eGOODSTYPE::GOLD);
  });
  if (wish) ask("wishes", [wish] { return Send_ReqStorePurchase(wish->ID, false, 1, nullptr); });

  // Uses one piece of the stack. Without a stack nothing is asked and no seed is used up, so both
  // runs must own the item on the same days.
  const auto hone = [&](int32_t itemId, const std::function<Request(const Requests::Materials&)>& grow) {
    const auto stack = item(itemId);
    if (!stack) return;
    ask("hones", [&] { return grow({std::make_shared<MatItemData>(stack, 1)}); });
  };
  // front() needs a weapon to be there, and the same one on both sides. told() sorts its lists, so
  // a different order would show only later, as growth of another weapon.
  hone(10001, [&s](const auto& items) {
    return Send_ReqLvUpWeapon(s.WeaponList.front()->WeaponUID, true, {}, items, nullptr);
  });
  hone(10002, [&s](const auto& items) {
    return Send_ReqLvUpCard(s.CardList.front()->CardUID, true, {}, items, nullptr);
  });
  if (s.GemList.size() > 1)
    ask("cuts a gem",
        [&s] { return Send_ReqLvUpGem(s.GemList[0]->GemUID, {s.GemList[1]->GemUID}, nullptr); });
  for (const int32_t skill : {111, 112})
    ask("learns", [&] { return Send_ReqLvUpSkill(heroOf(kVelsa), skill, nullptr); });
  // Looked up again, because honing may have used the last piece.
  if (const auto stack = item(10001))
    ask("sells", [&] { return Send_ReqSellItemList(stack->ItemUID, 1, nullptr); });

  ask("builds", [] { return Send_ReqFacilityUpgrade(kTraining, nullptr); });
  ask("trains", [this] { return Send_ReqFacilityOperation(kTraining, heroOf(kMirenne), 1, {}, nullptr); });
  // The training needs time to pass before it can be completed. With the 16.1 hours in play() a
  // day takes 24.1 hours, so the next one begins six minutes later by the clock.
  clock::advance(TimeSpan::fromHours(8));
  ask("has trained", [] { return Send_ReqFacilityComplete(kTraining, 0, 0, nullptr); });

  ask("is thanked for the week",
      [] { return Send_ReqRewardWeekMission(GameSupport::GetPossibleWeeklyRewards(), nullptr); });
  // Goes through a copy, because the answer arrives inside the loop and may change the list in the
  // store. The missions below are handled in the same way.
  for (const auto& goal : SharedList<AchieveData>(s.AchieveList))
    if (GameSupport::IsAchievementComplete(*goal))
      ask(fillIn("has reached {0}", goal->GroupID),
          [&] { return Send_ReqRewardTakeAchieve({goal->GroupID}, nullptr); });
  for (const auto& mission : SharedList<PassMissionData>(s.PassMissionData))
    if (GameSupport::CanTakePassMission(*mission))
      ask(fillIn("has done {0}", mission->PassMissionID),
          [&] { return Send_ReqRewardPassMission({mission->PassMissionID}, nullptr); });
  for (const auto pass : {ePassSystemType::Gold, ePassSystemType::Rank, ePassSystemType::Story}) {
    // The step asked for is at most 99, so a value of 120 asks for 99. A pass is asked for even
    // when nothing has been reached, and both sides have to treat that alike.
    const int32_t reached = GameSupport::GetPassValue(pass);
    ask(fillIn("takes pass {0}", pass),
        [&] { return Send_ReqRewardPass(toNumber(pass), std::min(reached, 99), 0, nullptr); });
  }
}

void TenDays::logIn() {
  const auto done = OnReceiveCallBack::unowned([](int32_t, std::shared_ptr<PktMsgType>) {});
  NetSession::Instance()->SvrConnect_Login(true, done);
  if (store().netFlag) ServerTest::play(1);
}

void TenDays::play() {
  // The seeds begin at 1 again, so the second run has the same luck as the first.
  asked_ = 0;
  logIn();
  course = {"begins: " + told()};
  // Offline there is no lobby server to move to, so the test sets the scene itself before the
  // second run.
  if (store().netFlag) {
    store().CharSelete = true;
    NetSession::Instance()->SvrConnect_TitleToLobby(nullptr);
    ServerTest::play(1);
  }
  ask("chooses", [] { return Send_ReqAddCharacter(kVelsa, nullptr); });
  store().CharSelete = false;
  ask("knows it all", [] { return Send_ReqSetTutorialVal(kEndOfTutorial, 0, nullptr); });
  for (int32_t day = 1; day <= 10; ++day) {
    course.push_back(fillIn("--- day {0}", day));
    logIn();
    playADay(day);
    clock::advance(TimeSpan::fromHours(16.1));  // what comes again after a day is there
  }
}

TEST_F(TenDays, EndTheSameEverywhere) {
  play();
  const std::vector<std::string> onServer = std::exchange(course, {});
  // The second run begins anew without a server: RulesTest::SetUp() is called and not that of
  // ServerTest, and the tables are then loaded again. gtest calls TearDown() once more after the
  // test, so it runs twice.
  ServerTest::TearDown();
  RulesTest::SetUp();
  fillTables();
  NetSession::Instance()->DoInitGame(false);
  goOffline();
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Lobby;
  play();
  // The loop reads both courses by the same index, so their lengths have to agree first. It stops
  // at the first difference, since later entries would mostly repeat it, and names the entry
  // before it.
  ASSERT_EQ(onServer.size(), course.size());
  for (size_t i = 0; i < course.size(); ++i)
    ASSERT_EQ(onServer[i], course[i]) << "after " << (i > 0 ? course[i - 1] : "nothing");
}

}  // namespace
