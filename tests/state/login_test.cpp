/*
 * Logs in with a filled answer from the server and checks what the account then holds, and what
 * becomes of records that were handed out earlier. SetUp ties the parts of the answer together:
 * cards lie with a character and a facility, a passive belongs to a character, missions belong to
 * a pass. login() applies the answer as it stands, so a test changes it and calls login() again to
 * play a later one. Screens may hold records across such a login, a sale or a new set of tables,
 * and what they read must stay the same.
 */
#include "engine/asset/assets.h"
#include "engine/asset/bundle.h"
#include "engine/store/settings.h"
#include "requests/answers.h"
#include "support/account.h"
#include "support/stored_table.h"

namespace {

using Ids = std::vector<int32_t>;

// The digits are date, time and milliseconds in a row: 20300601'040000'000 is 1 June 2030, 04:00.
PktInfoTime serverTime(uint64_t digits) {
  PktInfoTime time;
  time.time_ = digits;
  return time;
}

// The rows that records stand for, by their first column.
template <class Record>
void noteRows(std::string& text, const SharedList<Record>& records) {
  for (const auto& record : records) {
    // Decided for each record type when compiling: where the row has no ID, the line is dropped
    // instead of failing to build. A record without a row counts as 0.
    if constexpr (requires { record->TableData->ID; })
      text += fillIn("{0} ", record->TableData ? record->TableData->ID : 0);
    if constexpr (requires { record->TableData->Icon; })
      text += record->TableData ? record->TableData->Icon : "";
  }
  // Closes each list, so that an entry can't move to a neighbouring list without changing the
  // text.
  text += "/ ";
}

}  // namespace

class Login : public AccountTest {
 protected:
  void SetUp() override {
    AccountTest::SetUp();
    answer = filledAccount();
    answer.userInfo_.lastLoginBonusTM_ = serverTime(20300601'040000'000);

    first = &answer.charInfo_[0];
    second = &answer.charInfo_[1];
    // 0 means not chosen, and places count from 1. The second character therefore takes the first
    // place in the lobby and is the main character.
    first->selNum_ = 0;
    second->selNum_ = 1;
    // A passive names only its table row. Its owner is found through that row's CharacterID, which
    // is why the row has to be set here.
    row(table->CharacterSkillPassives, static_cast<int32_t>(answer.charSkls_.infos_[0].tableID_))
        .CharacterID = static_cast<int32_t>(second->tableID_);  // the other one belongs to nobody

    place(answer.cards_.infos_[0], eContentsPosKind::CHAR, first->cuid_, 2);
    place(answer.cards_.infos_[1], eContentsPosKind::FACILITY, 5, 0);

    // Pass 1 has the missions 7 and 9, but the answer reports only 9. Mission 7 must still appear,
    // with the value 0.
    answer.pass_.infos_[0].tid_ = 1;
    row(table->PassMissions, 7).PassID = row(table->PassMissions, 9).PassID = 1;
    answer.mission_.pass_.infos_[0] = {};
    answer.mission_.pass_.infos_[0].missionID_ = 9;
    answer.mission_.pass_.infos_[0].value_ = 30;

    // Each bit is a theme, counted from 1 across 64-bit words: bit 0 of the first word is theme 1,
    // bit 0 of the second is theme 65.
    answer.lobbyTheme_.flags_ = {1, 0};
    // Gives every reported step a row with the same group and order, so that goals can be matched
    // with the table.
    for (const auto& goal : answer.achieves_.infos_) {
      auto& step = row(table->Achieves, goal.nowStep_);
      step.GroupID = static_cast<int32_t>(goal.groupID_);
      step.GroupOrder = goal.nowStep_;
    }
  }

  static void place(PktInfoCard::Piece& card, eContentsPosKind kind, uint64_t owner, uint8_t slot) {
    card.posKind_ = kind;
    card.posValue_ = owner;
    card.posSlotNum_ = slot;
  }

  void login() {
    store().SetPktInitData();
    store().ApplyLogin(serverInformation(), answer);
  }

  PktInfoDetailUser answer;
  // Both point into the answer, so a change through them is part of the next login.
  PktInfoChar* first = nullptr;
  PktInfoChar* second = nullptr;
};

TEST_F(Login, fillsTheWholeAccount) {
  // A mark from an earlier session, saved before the login, which has to find its way to the
  // card's New flag.
  settings::setInt("NCardList_Count", 1);
  settings::setText("NCardList_CardUID_0", std::to_string(answer.cards_.infos_[1].cardUID_));
  login();
  const GameInfo& account = store();

  // The filled answer has two of everything listed here. A list that is forgotten or filled twice
  // shows up by its position.
  const size_t sizes[] = {account.CharList.size(),
                          account.WeaponList.size(),
                          account.GemList.size(),
                          account.CardList.size(),
                          account.ItemList.size(),
                          account.BadgeList.size(),
                          account.WeaponBookList.size(),
                          account.CardBookList.size(),
                          account.MonsterBookList.size(),
                          account.StageClearList.size(),
                          account.CostumeList.size(),
                          account.DyeingDataList.size(),
                          account.StoreList.size(),
                          account.AchieveList.size(),
                          account.EventSetDataList.size(),
                          account.RoomThemeSlotList.size(),
                          account.GllaMissionList.size(),
                          account.RoomThemeFigureSlotList.size(),
                          account.Dispatches.size(),
                          account.TimeAttackClearList.size(),
                          account.DailyMissionData->Infos.size()};
  for (size_t i = 0; i < std::size(sizes); ++i) EXPECT_EQ(sizes[i], 2u) << "list " << i;
  EXPECT_EQ(account.FacilityList.size(), table->Facilitys.size()) << "also those that aren't built";

  // What hangs on something else found it.
  const auto uid = [](const PktInfoChar* character) { return static_cast<int64_t>(character->cuid_); };
  const auto cardUid = [&](int i) { return static_cast<int64_t>(answer.cards_.infos_[i].cardUID_); };
  EXPECT_EQ(account.UserData->ArrLobbyBgCharUid, (std::vector<int64_t>{uid(second), 0, 0}));
  EXPECT_EQ(account.UserData->MainCharUID, uid(second));
  EXPECT_TRUE(account.GetCharData(uid(first))->PassvieList.empty());
  ASSERT_EQ(account.GetCharData(uid(second))->PassvieList.size(), 1u);
  // The slot number of the card is its index: slot 2 is the last of three.
  EXPECT_EQ(account.GetCharData(uid(first))->EquipCard, (std::array<int64_t, 3>{0, 0, cardUid(0)}));
  EXPECT_EQ(account.GetFacilityData(5)->EquipCardUID, cardUid(1));
  EXPECT_TRUE(account.GetCardData(cardUid(1))->New);
  ASSERT_EQ(account.PassMissionData.size(), 2u);
  // The missions come in the order 7, 9.
  EXPECT_EQ(account.PassMissionData[0]->PassMissionValue, 0);
  EXPECT_EQ(account.PassMissionData[1]->PassMissionValue, 30);

  EXPECT_EQ(account.UserLobbyThemeList, Ids{1});
  EXPECT_EQ(account.MailTotalCount, answer.mails_.maxCnt_);
  EXPECT_EQ(account.UserData->GetGoods(eGOODSTYPE::GOLD),
            static_cast<int64_t>(answer.goodsInfo_.goodsValues_[0]));
  EXPECT_EQ(account.ServerData->LoginTime, DateTime(2030, 6, 1, 21));
  // The midnight that follows the bonus of 1 June, 04:00, set in SetUp.
  EXPECT_EQ(account.ServerData->DayRemainTime, DateTime(2030, 6, 2)) << "of this account's last bonus";
  EXPECT_EQ(settings::getText("User_AccountUUID"), std::to_string(answer.userInfo_.uuid_));
}

TEST_F(Login, againReplacesTheAccountAndLeavesWhatScreensHold) {
  login();
  const Shared<WeaponData> held = store().WeaponList[0];
  const int64_t uid = held->WeaponUID;
  // Neither of these two is expected to change with a login, unlike the lists checked around them.
  store().MailList.push_back(std::make_shared<MailData>());
  store().UserMarkList = {4};

  answer.lobbyTheme_.flags_ = {0b11, 1};
  login();
  EXPECT_EQ(store().WeaponList.size(), 2u);
  // Compares pointers: the weapon has a new record, while the old one lives on through held.
  EXPECT_NE(store().WeaponList[0], held);
  EXPECT_EQ(held->WeaponUID, uid);
  EXPECT_EQ(store().UserLobbyThemeList, (Ids{1, 2, 65}));
  // Still two and not four, so the second login doesn't add to the first.
  EXPECT_EQ(store().UserData->PassSetDataList.size(), 2u);
  EXPECT_EQ(store().MailList.size(), 1u) << "screens ask for a fresh list";
  EXPECT_EQ(store().UserMarkList, Ids{4});

  // Another account has neither passes nor themes of the first.
  ++answer.userInfo_.uuid_;
  answer.pass_.infos_.clear();
  answer.lobbyTheme_.flags_ = {0b100, 0};
  login();
  EXPECT_TRUE(store().UserData->PassSetDataList.empty());
  EXPECT_TRUE(store().PassMissionData.empty());
  EXPECT_EQ(store().UserLobbyThemeList, Ids{3});
}

TEST_F(Login, leavesScreensTheRecordsThatWereSoldReplacedAndPatched) {
  // The names are too long for the buffer inside a std::string and lie on the heap. Reading a row
  // that was already freed would therefore hardly give the same text again.
  for (int32_t id = 1; id <= 250; ++id)
    row(table->Weapons, id).Icon = "An icon with a name of some length, " + toText(id);
  login();
  const GameInfo& account = store();
  // The tuple copies the lists and with them the shared pointers, so changes to the account's
  // lists don't reach it.
  const auto held =
      std::tuple(account.CharList, account.WeaponList, account.GemList, account.CardList, account.ItemList,
                 account.FacilityList, account.StageClearList, account.AchieveList, account.StoreList,
                 account.EventSetDataList, account.Dispatches, account.TimeAttackClearList,
                 account.RoomThemeSlotList, account.RoomThemeFigureSlotList, account.PassMissionData,
                 account.GllaMissionList, account.CharList.back()->PassvieList);
  // Walks through the records anew at each call, so it shows what a screen would read at that
  // moment.
  const auto read = [&held] {
    std::string text;
    std::apply([&text](const auto&... lists) { (noteRows(text, lists), ...); }, held);
    return text;
  };
  const std::string before = read();
  const Shared<WeaponData> weapon = account.WeaponList[0];

  PktInfoWeaponSell sale;
  sale.infos_.resize(1);
  sale.infos_[0].weaponUID_ = static_cast<uint64_t>(weapon->WeaponUID);
  RecvAckSellWeapon(std::make_shared<PktInfoWeaponSell>(sale));
  EXPECT_FALSE(account.GetWeaponData(weapon->WeaponUID));
  EXPECT_EQ(read(), before);

  login();
  // The answer still lists the sold weapon, so it returns, but as another record.
  EXPECT_NE(account.GetWeaponData(weapon->WeaponUID), weapon);
  EXPECT_EQ(read(), before);

  BundleWriter patch;
  // A table with a single weapon, opened over the built-in one. It takes effect only with
  // LoadTable.
  patch.add("table", "Game", storedTable<::GameTable>(R"({"Weapons": [{"ID": 1, "Icon": "New"}]})"), true);
  assets::open("system", Bundle::openBytes(patch.bytes()));
  // Gives up the fixture's own hold on the tables, so that it can't be what keeps the old rows
  // alive. From here on the rows are read through Rows().
  table.reset();
  store().LoadTable();
  // Makes sure that the new table is in use; otherwise the next check would prove nothing.
  EXPECT_EQ(Rows().FindWeapon(1)->Icon, "New");
  EXPECT_EQ(read(), before);
  login();
  EXPECT_EQ(read(), before);
  // An open bundle would also serve the tests that follow.
  assets::close("system");
}

TEST_F(Login, ignoresNumbersWithoutAPlace) {
  // The lobby has three places and a character three card slots, 0 to 2. 200 and 3 fit neither, so
  // they are dropped and the arrays keep their size.
  answer.charInfo_[0].selNum_ = 200;
  place(answer.cards_.infos_[0], eContentsPosKind::CHAR, first->cuid_, 3);
  login();
  EXPECT_EQ(store().UserData->ArrLobbyBgCharUid.size(), 3u);
  EXPECT_EQ(store().CharList[0]->EquipCard, (std::array<int64_t, 3>{}));

  const int warnings = log::warningCount();
  // Places the same cards again. The wrong slot must not be reported a second time.
  store().ApplySetCardPos();
  EXPECT_EQ(log::warningCount(), warnings) << "said once";
}
