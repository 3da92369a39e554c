/*
 * Checks that accounts written by StoreAccounts come back through LoadAccounts in another
 * ServerWorld, and that a file cut short is refused and can be put aside.
 */
#include "server/kept_accounts.h"

#include <gtest/gtest.h>

#include "engine/store/files.h"
#include "support/temp_folder.h"

TEST(KeptAccounts, OutliveTheServer) {
  const TempFolder folder;
  const std::filesystem::path file = std::filesystem::path(folder.path) / "accounts";
  ServerWorld first;
  const auto account = first.accounts[1001] = std::make_shared<Account>();
  account->userInfo_.nickName_ = "Wanda";
  account->weapons_.infos_.resize(3);
  first.keys[1001].device = "hers";
  first.keys[1001].password = "secret1";
  first.stages[1001].stageTID_ = 7;
  first.lastUid = 1234;
  ASSERT_TRUE(StoreAccounts(file, first));
  // The password must not stand in the file as two-byte characters. The length 11, six letters and
  // five zeros between them, is given because find would otherwise stop at the first zero.
  EXPECT_EQ(files::read(file)->find("s\0e\0c\0r\0e\0t", 0, 11), std::string::npos);

  ServerWorld second;
  ASSERT_TRUE(LoadAccounts(file, second));
  EXPECT_EQ(second.accounts.at(1001)->userInfo_.nickName_, "Wanda");
  EXPECT_EQ(second.accounts.at(1001)->weapons_.infos_.size(), 3u);
  EXPECT_EQ(second.keys.at(1001).device, "hers");
  EXPECT_EQ(second.stages.at(1001).stageTID_, 7u) << "it is still paid";
  EXPECT_EQ(second.lastUid, 1234u);

  const std::string bytes = *files::read(file);
  // Nothing, a mere beginning, and all but the last byte: a refused file must leave the world
  // without accounts.
  for (const size_t length : {size_t{0}, size_t{9}, bytes.size() - 1}) {
    ASSERT_TRUE(files::write(file, bytes.substr(0, length)));
    ServerWorld third;
    EXPECT_FALSE(LoadAccounts(file, third)) << length;
    EXPECT_TRUE(third.accounts.empty());
    const auto aside = PutAccountsAside(file);  // each under a name of its own
    EXPECT_FALSE(std::filesystem::exists(file));
    EXPECT_EQ(files::read(aside)->size(), length);
  }
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.path), {}), 3);
}
