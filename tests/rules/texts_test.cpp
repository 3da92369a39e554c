#include "rules/texts.h"

#include "support/game_fixture.h"
#include "support/texts.h"

using namespace GameSupport;

class CheckedTexts : public GameTest {};

TEST_F(CheckedTexts, ofPlayersAreChecked) {
  for (const char* special : {"a b", "a#b", "it's", "a\\b", "a\tb", "a\u3000b", "\""})
    EXPECT_TRUE(CheckSpecialText(special)) << special;
  for (const char* plain : {"", "abc_123", "\u540d\u524d", "a-b.c"})
    EXPECT_FALSE(CheckSpecialText(plain)) << plain;
  // Allowed are 6 to 14 plain letters and digits; the samples sit on both limits and one step
  // beyond them.
  for (const char* good : {"abc123", "ABCdef12345678"}) EXPECT_TRUE(CheckRegularExpressions(good)) << good;
  for (const char* bad : {"abc12", "abc_123", "abc123\n", "abcdefgh1234567", "\u00e9bc123"})
    EXPECT_FALSE(CheckRegularExpressions(bad)) << bad;
}

TEST_F(CheckedTexts, ofLevelsShowWhatRises) {
  configure(kMounted);
  const OpenTexts texts({{211, "Lv{0}"}, {214, "/{0}"}, {224, "<{0}>"}, {226, "now:{0}"}, {227, "max:{0}"}});
  EXPECT_EQ(GetLevelText(211, 5, 50), "now:Lv5max:/50");
  // A maximum of -1 drops the second half.
  EXPECT_EQ(GetLevelText(211, 5, -1), "now:Lv5");
  EXPECT_EQ(GetLevelText(211, 5, 50, true, true), "<Lv5></50>");
}

TEST_F(CheckedTexts, ofCostsTellWhatIsMissing) {
  configure(kMounted);
  const OpenTexts texts({{224, "<{0}>"}, {225, "!{0}"}, {236, "{0}/{1}"}});
  EXPECT_EQ(OwnedOfNeeded(2, 3), "!2/3");
  // What is owned is cut to what is needed, so 1012 of 1 reads 1/1.
  EXPECT_EQ(OwnedOfNeeded(1012, 1), "<1/1>");
}
