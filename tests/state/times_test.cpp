/*
 * A manual clock and fixed offsets make every expected time here a matter of arithmetic. Server
 * times are moved into the device's frame by taking off the server's nine hours and adding the
 * device's one, without the summer hour. The tests go from this shift, through a server time that
 * was told and kept, to times read from strings. netFlag decides whether the current time follows
 * the server or simply the device.
 */
#include "state/times.h"

#include "engine/time/clock.h"
#include "net/records/facilities.h"
#include "state/GameInfo.h"
#include "state/server_time.h"
#include "support/game_fixture.h"

class Times : public GameTest {
 protected:
  void SetUp() override {
    GameTest::SetUp();
    // The device is an hour ahead of UTC, another one in summer; the server nine.
    clock::setManual(DateTime(2030, 6, 1, 12), {TimeSpan::fromHours(1), TimeSpan::fromHours(1)});
    account().ServerData->ServerTimeGap = 9 * 3600;
  }
  void TearDown() override {
    // The manual clock isn't part of the fixture, so without this it would stay set for later
    // tests.
    clock::useDevice();
    GameTest::TearDown();
  }
};

TEST_F(Times, ofTheServerAreComparedInTheDevicesFrame) {
  // 21:00 - 9 h + 1 h = 13:00.
  EXPECT_EQ(GameSupport::GetLocalTimeByServerTime(DateTime(2030, 6, 1, 21)), DateTime(2030, 6, 1, 13));
  // An unset time stays unset and isn't shifted.
  EXPECT_TRUE(GameSupport::GetLocalTimeByServerTime({}).isNone());

  EXPECT_EQ(GameSupport::GetCurrentServerTime(), DateTime(2030, 6, 1, 14))
      << "offline, as the device shows it";
  account().netFlag = true;
  EXPECT_EQ(GameSupport::GetCurrentServerTime(), DateTime(2030, 6, 1, 13));

  EXPECT_EQ(GameSupport::GetCurrentRealServerTime(), DateTime(2030, 6, 1, 21));
  // Both ends count, and the hour is 13, not the server's 21, which would lie within 14 to 23.
  EXPECT_TRUE(GameSupport::IsNightTime(13, 13));
  EXPECT_FALSE(GameSupport::IsNightTime(14, 23));
  EXPECT_FALSE(GameSupport::IsNightTime(22, 13)) << "it can't pass midnight";
  EXPECT_EQ(GameSupport::GetMinusOneMinuteEndTime(DateTime(2030, 6, 1, 12)), DateTime(2030, 6, 1, 11, 59));

  PktInfoFacility::Piece facility;
  EXPECT_EQ(facility.GetState(), 0);
  facility.operationEndTime_.time_ = 20300601'205959'999;
  // The end is compared with the server's 21:00: a millisecond earlier gives 2, equality gives 1.
  EXPECT_EQ(facility.GetState(), 2);
  facility.operationEndTime_.time_ = 20300601'210000'000;
  EXPECT_EQ(facility.GetState(), 1);
}

TEST_F(Times, ofADeviceWhoseClockIsWrongAreTheServers) {
  PktInfoTime told;
  told.time_ = 20300601'203000'000;
  GameSupport::KeepServerTime(told);
  EXPECT_EQ(GameSupport::GetCurrentServerTime(), DateTime(2030, 6, 1, 14)) << "offline";
  account().netFlag = true;
  // The told 20:30 replaces the computed 21:00, and 20:30 - 8 h = 12:30.
  EXPECT_EQ(GameSupport::GetCurrentServerTime(), DateTime(2030, 6, 1, 12, 30));
  EXPECT_EQ(GameSupport::GetServerClock(), DateTime(2030, 6, 1, 20, 30));
  GameSupport::ForgetServerTime();
  EXPECT_EQ(GameSupport::GetServerClock(), DateTime(2030, 6, 1, 21));
}

TEST_F(Times, ofTablesAreReadAsServerTimes) {
  EXPECT_EQ(GameSupport::GetTimeWithString("2030060121"), DateTime(2030, 6, 1, 13));
  // The flag moves the result to the last second of the hour.
  EXPECT_EQ(GameSupport::GetTimeWithString("2030060121", true), DateTime(2030, 6, 1, 13, 59, 59));
  EXPECT_EQ(GameSupport::GetTimeWithString("9999123123", true), DateTime(9999, 12, 31, 15, 59, 59));
  // Empty, without an hour, month 13, letters, and blanks in place of digits.
  for (const char* bad : {"", "20300601", "2030133121", "abcdefghij", "2030 6 121"})
    EXPECT_TRUE(GameSupport::GetTimeWithString(bad).isNone()) << bad;
}
