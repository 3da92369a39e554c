// Heroes on the game server: what they grow by, carry and learn, and what only a server has for them.

#include "requests/NetSession.h"
#include "requests/arena.h"
#include "requests/cards.h"
#include "requests/characters.h"
#include "requests/items.h"
#include "requests/missions.h"
#include "support/server_fixture.h"

namespace {

class HeroesOfTheServer : public ServerTest {
 protected:
  // Numbers from different tables: kTicket is an item, kResting and kWorking are facilities,
  // kLearned and kNew are skills. The account has no facility 3, so kTicket also serves below as a
  // facility that is not there.
  static constexpr int32_t kTicket = 3, kResting = 4, kWorking = 5, kLearned = 9, kNew = 10;

  void fillTables() override {
    // Reaching grade 2 brings 2 points, which is why the grade-up case ends with 52 of them
    // instead of 50.
    config->CharWPStartGrade = config->CharAwakeGetWP = 2;
    config->AwakeSkillClearCash = 40;
    config->AddItemSlotCount = config->AddItemSlotGold = 5;
    config->SecretResetTicketID = kTicket;
    row(table->Characters, 1).WakeReqGroup = 90;
    // The step from grade 1 takes two tickets and 20 gold: 3 and 50 become 1 and 30.
    require(90, 1, kTicket, 2).Gold = 20;
    row(table->Weapons, 1).CharacterID = 1;
    row(table->Weapons, 2).CharacterID = 2;
    for (const int32_t skill : {kLearned, kNew}) {
      row(table->AwakeSkills, skill).ItemReqListID = 91;
      row(table->AwakeSkills, skill).MaxLevel = 1;
    }
    // A lesson needs no item, hence the -1, but 10 gold and 3 points. As a skill has just one
    // level here, kLearned cannot be learned again.
    auto& lesson = require(91, 0, -1, 0);
    lesson.Gold = 10;
    lesson.GoodsValue = 3;
  }

  // A hero with a weapon and a card, two more weapons, the last one somebody else's, two cards that help, and
  // one that is free.
  static Account account() {
    Account account;
    account.userInfo_.uuid_ = kUuid;
    account.userInfo_.itemSlotCnt_ = 100;
    // The same 50 of each currency, so that the expected texts show at a glance what was spent or
    // gained.
    account.goodsInfo_.goodsValues_.fill(50);
    PktInfoChar& hero = account.charInfo_.emplace_back();
    hero.cuid_ = 21;
    hero.tableID_ = hero.lv_ = hero.grade_ = 1;
    hero.wpns_[0].wpnUID_ = 11;
    // Where cards 31, 32 and 33 are, in this order: with the hero, in the idle facility and in the
    // busy one.
    const std::pair<eContentsPosKind, uint32_t> places[] = {{eContentsPosKind::CHAR, 21},
                                                            {eContentsPosKind::FACILITY, kResting},
                                                            {eContentsPosKind::FACILITY, kWorking}};
    for (const uint64_t i : {1, 2, 3}) {
      PktInfoWeapon::Piece& weapon = account.weapons_.infos_.emplace_back();
      weapon.weaponUID_ = 10 + i;
      // 11 and 12 belong to character 1 and 13 to character 2, so hero 21 may not carry 13.
      weapon.tableID_ = i < 3 ? 1 : 2;
      PktInfoCard::Piece& card = account.cards_.infos_.emplace_back();
      card.cardUID_ = 30 + i;
      card.tableID_ = 1;
      std::tie(card.posKind_, card.posValue_) = places[i - 1];
    }
    PktInfoCard::Piece& free = account.cards_.infos_.emplace_back();
    free.cardUID_ = 34;
    free.tableID_ = 1;
    for (const uint32_t id : {kResting, kWorking}) {
      PktInfoFacility::Piece& facility = account.facilityes_.infos_.emplace_back();
      facility.tableID_ = id;
      facility.lv_ = 1;
      // An end that is an hour ahead keeps this facility at work for the whole test, which holds
      // card 33 there.
      if (id == kWorking) facility.operationEndTime_ = ServerTime(TimeSpan::fromHours(1));
    }
    PktInfoItem::Piece& tickets = account.items_.infos_.emplace_back();
    tickets.itemUID_ = 51;
    tickets.tableID_ = kTicket;
    tickets.cnt_ = 3;
    PktInfoUserSkill::Piece& skill = account.userSkls_.infos_.emplace_back();
    skill.tableID_ = kLearned;
    skill.lv_ = 1;
    return account;
  }

  // Grade and weapons; cards in a place; shared skills; gold, points, crystals, tickets and room
  std::string told() override {
    const CharData& hero = *store().CharList[0];
    std::string text = fillIn("{0} {1} {2} |", hero.Grade, hero.EquipWeaponUID, hero.EquipWeapon2UID);
    // Only cards that have a place are named, so the free card 34 appears just when a case puts it
    // somewhere.
    for (const auto& card : store().CardList)
      if (card->PosValue != 0) text += fillIn(" {0}", card->CardUID);
    text += " |";
    for (const auto& skill : store().UserData->ListAwakenSkillData) text += fillIn(" {0}", skill->TableId);
    text += " |";
    for (const eGOODSTYPE type : {eGOODSTYPE::GOLD, eGOODSTYPE::AWAKEPOINT, eGOODSTYPE::CASH})
      text += fillIn(" {0}", store().UserData->GetGoods(type));
    return text + fillIn(" {0} {1}", store().GetItemIDCount(kTicket), store().UserData->ItemSlotCnt);
  }
};

TEST_F(HeroesOfTheServer, GrowCarryAndLearnTheSameEverywhere) {
  GameInfo& s = store();
  const auto equip = [&s](int64_t main, int64_t second) {
    return [&s, main, second] { return Send_ReqEquipWeaponChar(21, 0, 0, main, second, 0, 0, nullptr); };
  };
  // Each case gets a new account(), so none builds on the one before. Hero 22 does not exist, 13
  // is another character's weapon, a second weapon needs a main one, and 11 cannot be both. Card
  // 32 may leave its idle facility, 33 may not leave the busy one. The reset takes 40 crystals and
  // returns the 3 points of the learned skill, but not the gold of the lesson.
  for (const Played& played : std::vector<Played>{
           {[&] { return Send_ReqGradeUpChar(21, nullptr); }, kAnswered,
            "2 11 0 | 31 32 33 | 9 | 30 52 50 1 100"},
           {[&] { return Send_ReqGradeUpChar(22, nullptr); }, kRefused, nullptr},
           {equip(12, 11), kAnswered, "1 12 11 | 31 32 33 | 9 | 50 50 50 3 100"},
           {equip(12, 13), kRefused, nullptr},
           {equip(0, 12), kRefused, nullptr},
           {equip(11, 11), kRefused, nullptr},
           {[&] { return Send_ReqApplyOutPosCard(31, nullptr); }, kAnswered,
            "1 11 0 | 32 33 | 9 | 50 50 50 3 100"},
           {[&] { return Send_ReqFacilityCardRemove(32, nullptr); }, kAnswered,
            "1 11 0 | 31 33 | 9 | 50 50 50 3 100"},
           {[&] { return Send_ReqFacilityCardRemove(33, nullptr); }, kRefused, nullptr},
           {[&] { return Send_ReqLvUpUserSkill(kNew, nullptr); }, kAnswered,
            "1 11 0 | 31 32 33 | 9 10 | 40 47 50 3 100"},
           {[&] { return Send_ReqLvUpUserSkill(kLearned, nullptr); }, kRefused, nullptr},
           {[&] { return Send_ReqResetUserSkill(nullptr); }, kAnswered,
            "1 11 0 | 31 32 33 | | 50 53 10 3 100"},
           {[&] { return Send_ReqAddItemSlot(1, nullptr); }, kAnswered,
            "1 11 0 | 31 32 33 | 9 | 45 50 50 3 105"},
       })
    expectSameEverywhere(account(), played);
}

TEST_F(HeroesOfTheServer, TakeNoCardFromItsWorkNorTwoOfAKind) {
  const auto carry = [](int64_t card, int64_t hero, int32_t slot) {
    return [=] { return Send_ReqApplyPosCard(card, hero, slot, nullptr); };
  };
  const auto help = [](int32_t facility, int64_t card) {
    return [=] { return Send_ReqFacilityCardEquip(facility, card, nullptr); };
  };
  // Card 31 has slot 0, and whatever is put there pushes it out. So 34, which is of the same kind,
  // is refused for slot 1, where both would be carried, but accepted for slot 0. Card 31 itself
  // may move to slot 1. In the idle facility 34 replaces 32, while 31 is not taken away from the
  // hero for it, the busy facility accepts no change, and facility 3 is not there.
  for (const Played& played :
       std::vector<Played>{{carry(32, 21, 0), kAnswered, "1 11 0 | 32 33 | 9 | 50 50 50 3 100"},
                           {carry(33, 21, 0), kRefused, nullptr},  // helps
                           {carry(34, 22, 0), kRefused, nullptr},  // nobody
                           {carry(34, 21, 3), kRefused, nullptr},  // nowhere
                           {carry(34, 21, 1), kRefused, nullptr},  // there is one like it
                           {carry(34, 21, 0), kAnswered, "1 11 0 | 32 33 34 | 9 | 50 50 50 3 100"},
                           {carry(31, 21, 1), kAnswered, "1 11 0 | 31 32 33 | 9 | 50 50 50 3 100"},
                           {help(kResting, 34), kAnswered, "1 11 0 | 31 33 34 | 9 | 50 50 50 3 100"},
                           {help(kResting, 31), kRefused, nullptr},
                           {help(kWorking, 34), kRefused, nullptr},
                           {help(kTicket, 34), kRefused, nullptr}})
    expectSameEverywhere(account(), played);

  // The free card, fourth in the list, is sent away. From there it can be neither carried nor put
  // to help, and the request that takes a card off a hero does not bring it back either.
  Account away = account();
  away.cards_.infos_[3].posKind_ = eContentsPosKind::DISPATCH;
  away.cards_.infos_[3].posValue_ = 1;
  expectSameEverywhere(away, {carry(34, 21, 0), kRefused, nullptr});
  expectSameEverywhere(away, {help(kResting, 34), kRefused, nullptr});
  expectSameEverywhere(away, {[] { return Send_ReqApplyOutPosCard(34, nullptr); }, kRefused, nullptr});
}

TEST_F(HeroesOfTheServer, GetTheirTriesAtSecretStagesBackForTickets) {
  onServer() = account();
  takeFromServer();
  // Three tickets pay for three rounds. The fourth finds none left and must change nothing.
  for (int32_t left : {2, 1, 0, 0}) {
    store().CharList[0]->SecretQuestCount = 0;
    // Read before the request, because afterwards the last paid round and the unpaid one both show
    // 0 tickets.
    const bool isPaid = store().GetItemIDCount(kTicket) > 0;
    Send_ReqResetSecretCntChar({21}, nullptr);
    play(0.1f);
    EXPECT_EQ(store().GetItemIDCount(kTicket), left);
    EXPECT_EQ(store().CharList[0]->SecretQuestCount, isPaid ? 1 : 0);
  }
}

TEST_F(HeroesOfTheServer, GetPresentsThatAreThere) {
  constexpr int32_t kPresent = 6;
  row(table->Items, kPresent).SubType = toNumber(eITEMSUBTYPE::MATERIAL_PREFERENCE_PRESENT);
  row(table->Items, kPresent).Value = 10;
  row(table->Characters, 1).PreferenceLevelGroup = 92;
  addCurve(92, 0, {500, -1});
  onServer() = account();
  onServer().charInfo_[0].preCnt_ = 5;
  auto& stack = onServer().items_.infos_.emplace_back();
  stack.itemUID_ = 52;
  stack.tableID_ = kPresent;
  stack.cnt_ = 3;
  takeFromServer();
  const auto give = [&](const std::vector<int32_t>& counts) {
    SharedList<ItemData> presents;
    // Each count becomes an entry of its own, and they all name stack 52, so one request can ask
    // for the same stack twice.
    for (const int32_t count : counts)
      presents.emplace_back(std::make_shared<ItemData>(52, kPresent))->Count = count;
    const Request request = Send_ReqGivePresentChar(21, presents, nullptr);
    play(0.1f);
    return request.State();
  };
  // The stack holds 3. Two entries of 2 fit one by one but not together, an entry of 0 spoils the
  // valid 3 beside it, and 4 is too many by itself.
  for (const std::vector<int32_t>& tooMany : std::vector<std::vector<int32_t>>{{2, 2}, {3, 0}, {4}})
    EXPECT_EQ(give(tooMany), kRefused);
  EXPECT_EQ(onServer().items_.infos_.back().cnt_, 3u);
  // Giving all 3 works only if the refused requests took nothing. At 10 for each present the hero
  // gains 30.
  EXPECT_EQ(give({2, 1}), kAnswered);
  EXPECT_EQ(store().GetItemIDCount(kPresent), 0);
  EXPECT_EQ(onServer().charInfo_[0].friExp_, 30u);
}

// A client that says what it likes
TEST_F(HeroesOfTheServer, AreInOnePlaceAndOwned) {
  onServer() = account();
  // The second hero is a copy of the first with a uid of its own, so a team can have two different
  // members.
  onServer().charInfo_.push_back(onServer().charInfo_[0]);
  onServer().charInfo_[1].cuid_ = 22;
  takeFromServer();
  const auto isTaken = [this](const auto& ask, const std::vector<int64_t>& team) {
    const Request request = ask(team, 0, nullptr);
    play(0.1f);
    return request.State() == kAnswered;
  };
  // The list holds function pointers, so both requests must have the same signature. An empty
  // place, written 0, is allowed between heroes; the same hero twice, or a uid that the account
  // does not have, is not.
  for (const auto& ask : {Send_ReqSetArenaTeam, Send_ReqSetArenaTowerTeam}) {
    EXPECT_TRUE(isTaken(ask, {22, 0, 21}));
    EXPECT_FALSE(isTaken(ask, {21, 21, 0}));
    EXPECT_FALSE(isTaken(ask, {21, 99, 0}));
  }
}

TEST_F(HeroesOfTheServer, BeginWithTheOneThatThePlayerChooses) {
  // Without heroes, logging in must leave the list empty, so that the choice below is really the
  // first.
  onServer().charInfo_.clear();
  NetSession::Instance()->SvrConnect_Login(true, nullptr);
  play(1);
  ASSERT_TRUE(store().CharList.empty());
  // Hero 2 is added; when 3 is asked for, the account has one already and must stay as it is.
  for (const int32_t hero : {2, 3}) {
    Send_ReqAddCharacter(hero, nullptr);
    play(0.1f);
    ASSERT_EQ(store().CharList.size(), 1U) << "there is one to begin with";
  }
  EXPECT_EQ(store().CharList[0]->TableID, 2);
  EXPECT_EQ(store().GetMainCharUID(), store().CharList[0]->CUID);
}

TEST_F(HeroesOfTheServer, FindGiftsOfCampaignsInTheirMailOnce) {
  PktInfoLoginCommon common;
  common.verNum_ = 1;
  PktInfoTblSvrGuerrillaMission::Piece& gift = common.reflash_.mission_.infos_.emplace_back();
  const std::string_view kind = "GM_MailReward";
  gift.Type.str_.assign(kind.begin(), kind.end());
  // From yesterday to tomorrow, so the campaign is running whenever the test is.
  gift.StartDate = ServerTime(TimeSpan::fromDays(-1));
  gift.EndDate = ServerTime(TimeSpan::fromDays(1));
  gift.Count = gift.GroupID = gift.GroupOrder = 1;
  // Server and client have to know of the same campaign: the server gets it here, the client with
  // the login data on the next line.
  server.world.announced = common.reflash_;
  store().ApplyLogin(common, onServer());
  const size_t mails = onServer().mails_.infos_.size();
  // The first visit brings the mail. The second is answered too but adds none, so the count is the
  // same after both.
  for (int32_t visit = 0; visit < 2; ++visit) {
    const Request request = Send_ReqUpdateGllaMission([](int32_t, std::shared_ptr<PktMsgType>) {});
    play(0.1f);
    EXPECT_EQ(request.State(), kAnswered);
    EXPECT_EQ(onServer().mails_.infos_.size(), mails + 1);
  }
}

}  // namespace
