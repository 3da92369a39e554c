/*
 * Checks numbers, texts and records as bytes, and lists of records in the serialized stream and
 * its base64 form. Readers move a shared position forward; when the bytes run out they return an
 * empty value and set it to kPastEnd, where it stays. The serialization tests go from a round trip
 * to a stream written by hand and then to damaged ones.
 */
#include "core/util/binary.h"

#include <gtest/gtest.h>

#include "core/util/TransSerialize.h"
#include "engine/text/text.h"

namespace {

using namespace Utility;

TEST(UtilityBinary, NumbersAndTextsOneBehindTheOther) {
  ByteArray bytes(9);
  // 258 is 1 * 256 + 2, and the lowest byte comes first: 2, 1, 0, 0.
  EXPECT_EQ(BytesCopy(258, bytes, 0), 4);
  EXPECT_EQ(BytesCopy(int8_t{-2}, bytes, 4), 1);
  // This is the length that ReadString expects in front of the two letters.
  EXPECT_EQ(BytesCopy(uint16_t{2}, bytes, 5), 2);
  bytes[7] = 'H', bytes[8] = 'i';
  EXPECT_EQ((ByteArray(bytes.begin(), bytes.begin() + 4)), (ByteArray{2, 1, 0, 0}));
  // Eight bytes from index 2 would need ten, and there are nine. Nothing is written, as the reads
  // below still find the earlier values.
  EXPECT_EQ(BytesCopy(int64_t{1}, bytes, 2), 0);  // no room

  size_t at = 0;
  EXPECT_EQ(ToInt32(bytes, at), 258);
  EXPECT_EQ(ToSByte(bytes, at), -2);
  EXPECT_EQ(ReadString(bytes, at, Encoding::Utf8), "Hi");
  EXPECT_EQ(at, 9u);
  EXPECT_EQ(ToByte(bytes, at), 0);
  EXPECT_EQ(at, kPastEnd);
  EXPECT_EQ(ToByte(bytes, at), 0);
  EXPECT_EQ(at, kPastEnd);

  at = 0;
  EXPECT_EQ(ToString(bytes, at, -1), "");
  EXPECT_EQ(at, kPastEnd);
  at = 0;
  // The length counts bytes, not characters.
  EXPECT_EQ(ReadString(ByteArray{4, 0, 'A', 0, 'B', 0}, at, Encoding::Utf16), "AB");
}

struct Mixed {
  bool on = false;
  float size = 0;
  int16_t angle = 0;
  FIELDS(on, size, angle)
};

TEST(UtilityBinary, PlainRecordsHaveTheirNaturalLayout) {
  const ByteArray bytes = StructureToPtr(Mixed{true, 1.0f, -2});
  // Three bytes of padding bring the float to offset 4, and two more behind the angle fill the
  // record up to 12.
  EXPECT_EQ(bytes, (ByteArray{1, 0, 0, 0, 0, 0, 0x80, 0x3F, 0xFE, 0xFF, 0, 0}));

  ByteArray two(bytes);
  two.insert(two.end(), bytes.begin(), bytes.end());
  size_t at = 0;
  // Called only to move the position past the first record.
  BlockCopy<Mixed>(two, at);
  EXPECT_EQ(at, bytes.size());
  two[12] = 7;  // any byte but 0 is true
  const auto second = PtrToStructure<Mixed>(BlockCopy<Mixed>(two, at));
  ASSERT_TRUE(second);
  EXPECT_TRUE(second->on);
  EXPECT_EQ(second->size, 1.0f);
  EXPECT_EQ(second->angle, -2);
  EXPECT_FALSE(PtrToStructure<Mixed>(BlockCopy<Mixed>(two, at)));
}

struct Figure {
  static constexpr std::string_view kStoredName = "Room+Figure";
  int32_t id = 0;
  int32_t action = 0;
  ByteArray pose;
  FIELDS(id, action, pose)
  friend bool operator==(const Figure&, const Figure&) = default;
};

TEST(Serialization, ListsComeBack) {
  // 300 bytes are more than a length of one byte could tell.
  for (const auto& list :
       {std::vector<Figure>{}, std::vector<Figure>{{1, 0, ByteArray(300, 7)}, {2, -5, {}}, {3, 1, {9}}}}) {
    const auto read = TransSerialize::Deserialize<Figure>(TransSerialize::ObjectToStringSerialize(list));
    ASSERT_TRUE(read);
    EXPECT_EQ(*read, list);
  }
  // No text at all is an empty list, not an error.
  EXPECT_EQ(TransSerialize::Deserialize<Figure>(""), std::vector<Figure>());
}

template <size_t N>
std::string raw(const char (&text)[N]) {  // zeros included
  // N includes the literal's closing zero. The length is passed because a plain conversion would
  // stop at the first zero inside.
  return std::string(text, N - 1);
}

// As another writer of the format does it: room for more than there is, and a record without bytes.
TEST(Serialization, ReadsOtherStreamsOfTheFormat) {
  const std::string stream =
      raw("\0\1\0\0\0\xff\xff\xff\xff\1\0\0\0\0\0\0\0") + raw("\x0c\2\0\0\0\3lib") +
      raw("\4\1\0\0\0\6List`1\3\0\0\0\6_items\5_size\x08_version\4\0\0\10Figure[]\2\0\0\0\x08\x08") +
      raw("\x09\3\0\0\0\1\0\0\0\5\0\0\0") +
      raw("\7\3\0\0\0\0\1\0\0\0\4\0\0\0\4\6Figure\2\0\0\0\x09\4\0\0\0\x0d\3") +
      raw("\5\4\0\0\0\6Figure\3\0\0\0\2id\6action\4pose\0\0\7\x08\x08\2\2\0\0\0") +
      raw("\x2a\0\0\0\7\0\0\0\x0a\x0b");
  EXPECT_EQ(TransSerialize::DeserializeBytes<Figure>(stream), (std::vector<Figure>{{42, 7, {}}}));
}

// Shares the stored name but wants a field that the stream lacks, so reading it must fail.
struct Other : Figure {
  int32_t more = 0;
  FIELDS(id, action, pose, more)
};

TEST(Serialization, DamageIsAnError) {
  const std::string sound =
      TransSerialize::ObjectToByteArraySerialize(std::vector<Figure>{{1, 2, {3, 4}}, {5, 6, {7}}});
  for (size_t length = 1; length < sound.size(); ++length)
    EXPECT_FALSE(TransSerialize::DeserializeBytes<Figure>(sound.substr(0, length))) << length;
  for (size_t i = 0; i < sound.size(); ++i)
    for (const char byte : {'\0', '\x7f', '\xff'}) {
      std::string damaged = sound;
      damaged[i] = byte;
      const auto read = TransSerialize::DeserializeBytes<Figure>(damaged);
      // A changed byte may still leave a readable stream, or be the same as before, so success is
      // allowed but never more than the two records written.
      EXPECT_LE(read ? read->size() : 0, 2u);
    }
  EXPECT_FALSE(TransSerialize::Deserialize<Figure>("no base64!"));
  EXPECT_FALSE(TransSerialize::DeserializeBytes<Other>(sound));
}

}  // namespace
