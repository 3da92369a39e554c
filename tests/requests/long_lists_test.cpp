// A message may hold lists of tens of thousands of entries, and a rich account as many things. What either
// costs grows in proportion to its length.

#include "core/enums/campaigns.h"
#include "net/rmi/NETStatic.h"
#include "requests/bind_answers.h"
#include "support/growth.h"
#include "support/message_kinds.h"
#include "support/requests_fixture.h"

namespace {

// Accounts and messages are filled from the same description, so both grow with the same count.
Filling entries(size_t count) { return {.listLength = count, .hasUnknownIds = true}; }

class LongLists : public RequestsTest {
 protected:
  void SetUp() override {
    RequestsTest::SetUp();
    // Answers of both servers are bound, because receive offers a message to the login protocol as
    // well as the lobby's.
    BindAnswers(NetSession::Instance(), eServerType::LOGIN);
    BindAnswers(NetSession::Instance(), eServerType::LOBBY);
  }

  // An account that holds as many things of each kind. Most messages leave it as it is.
  void own(size_t count) {
    // Judged by weapons and characters alone: the account is loaded again when either list has
    // another length than asked for.
    if (store().WeaponList.size() == count && store().CharList.size() == count) return;
    PktInfoDetailUser& account = accounts_[count];
    // A filled account is kept for each count. The map makes an empty one at first use, which a
    // uuid_ of 0 gives away.
    if (account.userInfo_.uuid_ == 0) account = filledAccount(entries(count));
    store().DeleteNewCard();
    store().DeleteNewWeapon();
    store().DeleteNewGem();
    store().DeleteNewItem();
    store().DeleteNewIcon();
    store().DeleteNewBadge();
    store().SetPktInitData();
    store().ApplyLogin({}, account);
  }

  static void receive(const Message& message) {
    ReceivedMessage received{.message = message, .sender = kServerHost};
    // The chain stops at the first protocol that takes the message. The outcome is dropped, so a
    // message that none of them takes passes quietly.
    NETStatic::PktGbl().Recv().processReceived(received, nullptr) ||
        NETStatic::PktLgn().Recv().processReceived(received, nullptr) ||
        NETStatic::PktLby().Recv().processReceived(received, nullptr) ||
        NETStatic::PktProd().Recv().processReceived(received, nullptr);
  }

  template <class Make, class Use>
  bool growsInProportion(Make make, Use use) {
    // The leading :: is needed: without it the member would hide the free function of the same
    // name. The account and the message are made before the clock is read, so only use is
    // measured.
    return ::growsInProportion([&](size_t count) {
      own(count);
      const auto made = make(count);
      const double before = secondsOfWork();
      use(made);
      return secondsOfWork() - before;
    });
  }

 private:
  std::map<size_t, PktInfoDetailUser> accounts_;
};

// Takes so long that the messages are shared out.
constexpr size_t kParts = 4;
// The parameter is the part of the messages that a test instance takes.
class LongMessages : public LongLists, public testing::WithParamInterface<size_t> {};

TEST_P(LongMessages, TakeTimeInProportion) {
  // Part 1 takes the messages 1, 5, 9 and so on, so the four parts together meet each message
  // once.
  for (size_t i = GetParam(); i < std::size(kMessagesToProgram); i += kParts) {
    const MessageKind& kind = kMessagesToProgram[i];
    // What one more entry adds in bytes. Zero means that the message has no list to grow, so there
    // is nothing to measure.
    const size_t entrySize = kind.filled(entries(3)).bytes().size() - kind.filled(entries(2)).bytes().size();
    const bool hasRewards = entrySize > 400;  // more lists than one: see below
    if (entrySize == 0 || hasRewards) continue;
    EXPECT_TRUE(growsInProportion([&](size_t count) { return kind.filled(entries(count)); }, receive))
        << kind.name;
  }
}
// Range leaves out its end, which gives the parts 0 to 3.
INSTANTIATE_TEST_SUITE_P(Parts, LongMessages, testing::Range<size_t>(0, kParts));

TEST_F(LongLists, InRewardsTakeTimeInProportion) {
  using Pack = PktInfoProductPack;
  // Gives a maker of packs in which a single list is filled, so that a failure points to that
  // list.
  const auto reward = [](auto Pack::*list) {
    return [list](size_t count) {
      Pack all, one;
      for (const RecordKind& kind : recordKinds())
        if (kind.name == "PktInfoProductPack") kind.fill(all, entries(count));
      one.*list = std::move(all.*list);
      return one;
    };
  };
  const auto take = [this](const Pack& pack) { store().ApplyProduct(pack, false, true); };
  EXPECT_TRUE(growsInProportion(reward(&Pack::charInfos_), take));
  EXPECT_TRUE(growsInProportion(reward(&Pack::cards_), take));
  EXPECT_TRUE(growsInProportion(reward(&Pack::weapons_), take));
  EXPECT_TRUE(growsInProportion(reward(&Pack::gems_), take));
  EXPECT_TRUE(growsInProportion(reward(&Pack::items_), take));
  EXPECT_TRUE(growsInProportion(reward(&Pack::badges_), take));
  EXPECT_TRUE(growsInProportion(reward(&Pack::effs_), take));
  EXPECT_TRUE(growsInProportion(reward(&Pack::monFees_), take));
  EXPECT_TRUE(growsInProportion(reward(&Pack::pass_), take));
  EXPECT_TRUE(growsInProportion(reward(&Pack::unexpectedPackage_), take));
}

TEST_F(LongLists, OfExchangesTakeTimeInProportion) {
  // Exchanges may have several records under one event, told apart by their step.
  row(table->EventSets, 1).EventType = toNumber(eEventRewardKind::EXCHANGE);
  const auto make = [](size_t count) {
    PktInfoEventReward steps;
    steps.infos_.resize(count);
    for (auto& step : steps.infos_) step.tableID_ = step.step_ = 1;
    return steps;
  };
  // Takes the steps by value because it changes them, while the message handed in is const. The
  // store is given step 1 and then asked to update step 2, so the update does not meet the steps
  // it was first given.
  EXPECT_TRUE(growsInProportion(make, [this](PktInfoEventReward steps) {
    store().SetPktEventSetDataList(steps);
    for (auto& step : steps.infos_) step.step_ = 2;
    store().UpdatePktEventSetDataList(steps);
  }));
}

}  // namespace
