// Plays the scripts of tests/play/with_server like those beside it, but with a game server. They begin at
// home, on the account of somebody who has played for a while.

#include "engine/asset/assets.h"
#include "engine/play/script_player.h"
#include "engine/ui/font.h"
#include "server/accounts.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

const std::filesystem::path kScripts = WholeProgramTest::besideTests("../../tests/play/with_server");

std::vector<std::string> names() {
  std::vector<std::string> all;
  for (const auto& file : std::filesystem::directory_iterator(kScripts)) all.push_back(file.path().stem());
  return all;
}

class PlayWithServer : public WholeProgramTest, public testing::WithParamInterface<std::string> {
 protected:
  // For the armory: weapons that belong together, and what opens its places.
  void giveWeapons() {
    constexpr int32_t kDew = 10021;
    Gift gift(server.world, *server.world.accounts.begin()->second);
    for (const int32_t weapon : {7002, 2003, 1002, 1003}) gift.Add(eREWARDTYPE::WEAPON, weapon, 1);
    gift.Add(eREWARDTYPE::ITEM, kDew, 10);
    GameInfo::Instance()->ApplyProduct(gift.Pack(), false, false);
  }
};

TEST_P(PlayWithServer, Ends) {
  server.world.rank = 25;
  ASSERT_TRUE(goHome());
  giveWeapons();
  Font::setStandard(assets::loadBuiltIn<Font>("ENG"));
  ScriptPlayer script(kScripts / (GetParam() + ".play"),
                      [](int32_t) { FAIL() << "nothing can restart here"; });
  ASSERT_TRUE(script.isSound());
  for (; !program::isQuitting(); script.step()) frames(1);
  EXPECT_EQ(program::run({}), 0);
}

INSTANTIATE_TEST_SUITE_P(, PlayWithServer, testing::ValuesIn(names()),
                         [](const auto& script) { return script.param; });

}  // namespace
