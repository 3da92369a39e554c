// A server may send any number. What is worked out from it ends at the limits of its type.

#include <functional>

#include "requests/answers.h"
#include "support/requests_fixture.h"
#include "support/texts.h"

namespace {

class LargeNumbers : public RequestsTest {
 protected:
  // Applies the pack and returns the value of the first reward it left in the store. at() throws
  // if there is none, so a pack without a reward can't pass by accident.
  int64_t firstReward(const PktInfoProductPack& pack) {
    store().ApplyProduct(pack, false, true);
    return store().RewardList.at(0)->Value;
  }
};

TEST_F(LargeNumbers, EndAtTheLimits) {
  using enum eGOODSTYPE;
  ::UserData& user = *store().UserData;
  struct Case {
    const char* what;
    int64_t limit;
    std::function<int64_t()> result;
  };
  // The functions run only in the loop below, one after another on the same account, so each sets
  // its own starting value first. That value lies so close to a limit that one more step would
  // overflow, which is undefined for signed numbers.
  const std::vector<Case> cases = {
      {"goods that are added", INT64_MAX,
       [&] {
         user.SetGoods(GOLD, INT64_MAX);
         user.AddGoods(GOLD, 1);
         return user.GetGoods(GOLD);
       }},
      {"goods that are taken", INT64_MIN,
       [&] {
         user.SetGoods(CASH, INT64_MIN);
         user.SubGoods(CASH, 1);
         return user.GetGoods(CASH);
       }},
      {"bought crystals", INT64_MAX,
       [&] {
         user.HardCash = INT64_MAX;
         // Taking away -1 is adding 1, so the upper limit has to hold for subtraction too.
         user.SubGoods(CASH, -1);
         return user.HardCash;
       }},
      {"goods that a reward brings twice", INT32_MAX,
       [&] {
         PktInfoProductPack pack;
         // Both entries are gold and end up in one reward: 2 x 2147483647 would need 4294967294.
         pack.goodsInfos_.resize(2);
         for (PktInfoProductPack::Goods& goods : pack.goodsInfos_) {
           goods.type_ = GOLD;
           goods.value_ = INT32_MAX;
         }
         return firstReward(pack);
       }},
      {"a stack that grows", INT32_MAX,
       [&] {
         // The reward is the growth of the stack. From -1 to 2147483647 it is 2147483648, one more
         // than fits.
         hold(40, -1);
         PktInfoProductPack pack;
         PktInfoItem::Piece& stack = pack.items_.infos_.emplace_back();
         stack.itemUID_ = static_cast<uint64_t>(store().ItemList[0]->ItemUID);
         stack.tableID_ = 40;
         stack.cnt_ = INT32_MAX;
         return firstReward(pack);
       }},
      {"the server's clock", INT32_MAX,
       [&] {
         PktInfoLoginCommon common = serverInformation();
         // The lowest int32_t has no positive counterpart: 2147483648 is one past INT32_MAX.
         common.gmTimeGap_ = INT32_MIN;
         store().SetPktLoginCommonInfo(common);
         return int64_t{store().ServerData->ServerTimeGap};
       }},
      {"the id of a lent character", INT64_MAX,
       [&] {
         TeamCharData lent;
         lent.CharData = std::make_shared<CharData>();
         lent.CharData->Init(0, 7);
         lent.CreateCUID(INT64_MAX);
         return lent.CharData->CUID;
       }},
      {"points of friends", INT64_MAX,
       [&] {
         // The text is reduced to its number, so that it can be read back from what the screen was
         // given.
         const OpenTexts texts({{3185, "{0}"}});
         user.SetGoods(FRIENDPOINT, -1);
         PktInfoFriendPointTakeAck taken;
         taken.userFriPoint_ = INT64_MAX;
         // Drops what earlier cases opened, since the number is taken from a fixed place in the
         // record.
         screens.clear();
         answer(RecvAckFriendPointTake, taken);
         return parseInt64(split(screens, U' ').at(1)).value_or(0);
       }},
      {"skill points of a facility", INT32_MAX,
       [&] {
         addChar(21, 3)->PassviePoint = -1;
         row(table->Facilitys, 5).EffectType = "FAC_CHAR_SP";
         const auto facility = std::make_shared<FacilityData>(5, 1, DateTime(), 1);
         // The answer reaches the character only through the facility, which must be in use and
         // have 21 chosen.
         facility->Selete = 21;
         facility->Stats = toNumber(eFACILITYSTATS::USE);
         store().FacilityList = {facility};
         PktInfoFacilityOperConfirmAck end;
         end.facilityTID_ = 5;
         end.operEndFlag_ = true;
         end.retValue1_ = INT32_MAX;
         answer(RecvAckFacilityOperationConfirm, end);
         return int64_t{store().FacilityResultData->TargetAfterLevel};
       }},
  };
  for (const Case& c : cases) EXPECT_EQ(c.result(), c.limit) << c.what;
}

}  // namespace
