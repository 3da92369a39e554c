/*
 * Fixes the exact bytes that Message writes and how it behaves when reading fails. Values are
 * written and compared with bytes spelled out here, then read back, often from the same Message,
 * since its reading position is separate from its end. A read that fails must clear its target and
 * leave the position where it was, so many targets start with a value that would betray an
 * untouched one.
 */
#include "engine/kit/message.h"

#include <gtest/gtest.h>

#include <limits>

namespace engine {
namespace {

using Bytes = std::vector<uint8_t>;

Bytes written(const auto& value) {
  Message message;
  message.write(value);
  return {message.bytes().begin(), message.bytes().end()};
}

TEST(MessageTest, CompactNumbers) {
  // Each byte holds seven bits, lowest first, and 0x80 says that more follow. In the last byte
  // 0x40 marks a negative number, kept as its complement. So 64 needs a second byte, because its
  // own top bit would look like the sign, and -65 is stored as 64: 0xC0, then 0x40.
  const struct {
    int64_t number;
    Bytes bytes;
  } kCases[] = {
      {0, {0x00}},
      {10, {0x0A}},
      {63, {0x3F}},
      {64, {0xC0, 0x00}},
      {100, {0xE4, 0x00}},
      {128, {0x80, 0x01}},
      {200, {0xC8, 0x01}},
      {1000, {0xE8, 0x07}},
      {-1, {0x40}},
      {-65, {0xC0, 0x40}},
      {8191, {0xFF, 0x3F}},
      {8192, {0x80, 0xC0, 0x00}},
      {INT64_MAX, {0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0x00}},
      {INT64_MIN, {0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0x40}},
  };
  for (const auto& c : kCases) {
    Message message;
    message.writeCompact(c.number);
    EXPECT_EQ(Bytes(message.bytes().begin(), message.bytes().end()), c.bytes) << c.number;
    int64_t number;
    EXPECT_TRUE(message.readCompact(number));
    EXPECT_EQ(number, c.number);
    EXPECT_EQ(message.left(), 0u);
  }

  // Empty, never ended, too long, and cut off after nine bytes. The last one ends properly, but
  // its tenth byte starts at bit 63, so a 2 there lies beyond 64 bits.
  const Bytes kBroken[] = {{}, {0x80}, Bytes(11, 0x80), Bytes(9, 0xFF), [] {
                             Bytes tooLarge(9, 0x80);
                             tooLarge.push_back(0x02);
                             return tooLarge;
                           }()};
  for (const Bytes& bytes : kBroken) {
    Message message(bytes);
    int64_t number = 7;
    EXPECT_FALSE(message.readCompact(number)) << bytes.size();
    EXPECT_EQ(number, 0);
    EXPECT_EQ(message.position(), 0u);
  }
}

TEST(MessageTest, Texts) {
  EXPECT_EQ(written(std::string_view()), Bytes{0x00});
  // The length counts bytes, not characters: two characters of two bytes make 4. "hello" therefore
  // takes 1 + 10 = 11.
  EXPECT_EQ(written(std::string_view("A\u00e9")), (Bytes{0x04, 'A', 0, 0xE9, 0}));
  EXPECT_EQ(written(std::string_view("hello")).size(), 11u);

  // The last character lies beyond 16 bits and needs a pair of units in UTF-16.
  const std::string text = "Velsa \u30d9\u30eb\u30b5 \U0001F600";
  for (const bool simple : {false, true}) {
    Message message;
    message.setSimpleMode(simple);
    message.write(text);
    EXPECT_EQ(message.bytes()[1], simple ? 0 : 'V');
    std::string back = "old";
    EXPECT_TRUE(message.read(back));
    EXPECT_EQ(back, text);
  }

  // Odd, negative, longer than what arrived, over the limit.
  Message overLimit;
  // All the promised bytes are there, so the size alone must be the reason for the refusal.
  overLimit.writeCompact(Message::kTextLimit + 2);
  overLimit.writeBytes(Bytes(Message::kTextLimit + 2));
  // 0x41 has the sign bit set and means -2. The five bytes FE FF FF FF 07 promise 2,147,483,646
  // bytes, and none follow.
  for (Message message : {Message({0x03, 'A', 0, 'B', 0}), Message({0x41, 'A', 0}),
                          Message({0x06, 'A', 0, 'B'}), Message({0xFE, 0xFF, 0xFF, 0xFF, 0x07}), overLimit}) {
    std::string back = "old";
    EXPECT_FALSE(message.read(back));
    EXPECT_EQ(back, "");
    EXPECT_EQ(message.position(), 0u);
  }

  Message message;
  message.write(std::string(Message::kTextLimit, 'x'));
  EXPECT_TRUE(message.isSendable());
  message.write(std::string(Message::kTextLimit + 1, 'x'));
  EXPECT_FALSE(message.isSendable());
}

TEST(MessageTest, AFailedReadLeavesThePositionAndGivesZero) {
  // 0x31, 0x75 is 0x7531, or 30001, lowest byte first. The two bytes left are too few for an
  // int32_t or a Guid, yet the failed tries must leave them for the bool and the int8_t.
  Message message({0x31, 0x75, 0x02, 0xFF});
  uint16_t id;
  EXPECT_TRUE(message.read(id));
  EXPECT_EQ(id, 30001);
  int32_t number = 5;
  EXPECT_FALSE(message.read(number));
  EXPECT_EQ(number, 0);
  Guid guid{{1}};
  EXPECT_FALSE(message.read(guid));
  EXPECT_EQ(guid, Guid());
  EXPECT_EQ(message.position(), 2u);

  bool flag = false;
  EXPECT_TRUE(message.read(flag));
  EXPECT_TRUE(flag);  // any byte but 0
  int8_t small;
  EXPECT_TRUE(message.read(small));
  EXPECT_EQ(small, -1);
  EXPECT_FALSE(message.read(flag));
  EXPECT_FALSE(flag);
}

TEST(MessageTest, GuidAsText) {
  // The first three groups are stored lowest byte first, so 33 22 11 00 reads 00112233; the last
  // eight bytes keep their order.
  const Guid guid{
      {0x33, 0x22, 0x11, 0x00, 0x55, 0x44, 0x77, 0x66, 0x88, 0x99, 0xAA, 0xBB, 0xCC, 0xDD, 0xEE, 0xFF}};
  EXPECT_EQ(toText(guid), "00112233-4455-6677-8899-aabbccddeeff");
}

}  // namespace
}  // namespace engine
