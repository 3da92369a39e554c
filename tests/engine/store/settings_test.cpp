/*
 * Runs the settings store against real files in a temporary folder and checks what a later start
 * finds after a full disk, damaged bytes, a second user of the file or a sudden kill. The store is
 * a set of free functions over one open file, so each test opens it, changes values and closes or
 * reopens it before looking again. Values set are written later, by writeChanges, by closing or at
 * the end of a batch. The death tests do their writing in a child process and read the result in
 * the parent.
 */
#include "engine/store/settings.h"

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <cmath>
#include <csignal>
#include <limits>

#include "engine/store/files.h"
#include "engine/store/settings_file.h"
#include "support/full_disk.h"
#include "support/temp_folder.h"

namespace engine {
namespace {

class SettingsTest : public testing::Test {
 protected:
  // The body of a destructor runs before the members are destroyed, so the store lets go of its
  // file before the folder goes.
  ~SettingsTest() override { settings::close(); }

  // As the next start of the program finds it.
  void openAgain() {
    settings::close();
    ASSERT_TRUE(settings::open(file));
  }

  // Must stay above file, whose initial value is built from it.
  TempFolder folder;
  std::string file = folder / "own/settings.db";
};

void setHundred(int32_t value) {
  for (int32_t i = 0; i < 100; ++i) settings::setInt("key" + std::to_string(i), value);
}

void expectHundred(int32_t value) {
  for (int32_t i = 0; i < 100; ++i) EXPECT_EQ(settings::getInt("key" + std::to_string(i)), value) << i;
}

TEST_F(SettingsTest, KeepsTypedValues) {
  ASSERT_TRUE(settings::open(file));
  // The length is given because the text has a zero byte inside: a, zero, b, space and the three
  // bytes of one character make 7.
  const std::string odd("a\0b \xE2\x82\xAC", 7);
  settings::setInt("int", std::numeric_limits<int32_t>::min());
  settings::setFloat("float", 2.9f);
  settings::setFloat("whole", 3.0f);
  settings::setFloat("huge", 1e20f);
  settings::setFloat("none", std::nanf(""));
  settings::setText("text", odd);
  settings::setText("empty", "");
  settings::setText(odd, "odd key");
  settings::setInt("gone", 1);
  settings::writeChanges();
  // Erased after a write, so the value has to go from the file too and not just from the changes
  // still waiting.
  settings::erase("gone");

  // The first round reads in the session that set the values, the second after a reopening. The
  // last openAgain leaves the store open for eraseAll below.
  for (int round = 0; round < 2; ++round) {
    EXPECT_EQ(settings::getInt("int"), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(settings::getFloat("float"), 2.9f);
    // A float read as an int loses its fraction, 2.9 to 2, and stops at the limit of the type, as
    // 1e20 does in the next line.
    EXPECT_EQ(settings::getInt("float"), 2);
    EXPECT_EQ(settings::getInt("huge"), std::numeric_limits<int32_t>::max());
    EXPECT_EQ(settings::getFloat("int"), -2147483648.0f);
    // A number does not read as text, nor a text as a number further down: the caller's default
    // comes back.
    EXPECT_EQ(settings::getText("whole", "no text"), "no text");
    EXPECT_TRUE(std::isnan(settings::getFloat("none")));
    EXPECT_EQ(settings::getText("text"), odd);
    EXPECT_EQ(settings::getInt("text", 5), 5);
    EXPECT_EQ(settings::getFloat("text", 5), 5);
    EXPECT_TRUE(settings::has("empty"));
    EXPECT_EQ(settings::getText("empty", "other"), "");
    EXPECT_EQ(settings::getText(odd), "odd key");
    EXPECT_FALSE(settings::has("gone"));
    openAgain();
  }

  settings::eraseAll();
  settings::setInt("new", 1);
  openAgain();
  EXPECT_FALSE(settings::has("text"));
  EXPECT_EQ(settings::getInt("new"), 1);
}

TEST_F(SettingsTest, IsReadableByItsOwnerAlone) {
  ASSERT_TRUE(settings::open(file));
  settings::setText("account", "secret");
  settings::writeChanges();
  const auto rights = [](const std::string& path) {
    struct stat state {};
    // The mask drops the bits for the kind of file. A failed stat gives 0, which matches none of
    // the expected rights.
    return stat(path.c_str(), &state) == 0 ? state.st_mode & 0777 : 0;
  };
  EXPECT_EQ(rights(folder / "own"), 0700u);
  EXPECT_EQ(rights(file), 0600u);
  // SQLite's write-ahead log holds the values too, so it needs the same rights as the database.
  EXPECT_EQ(rights(file + "-wal"), 0600u);
}

TEST_F(SettingsTest, TakeBackWhatAFullDiskRefuses) {
  ASSERT_TRUE(settings::open(file));
  int32_t told = 0;
  bool isListening = true;
  // The handler's result says whether the failure was passed on. It counts only while isListening
  // is true, so told is the number of failures that reached someone.
  settings::setFailureHandler([&] {
    told += isListening;
    return isListening;
  });
  const std::string large(2 << 20, 'x');
  settings::setInt("gold", 1);
  {
    const FullDisk full;
    {
      const settings::Batch purchase;
      settings::setInt("gold", 0);
      settings::setInt("gold", -1);
      settings::setText("picture", large);
      settings::setInt("volume", 5);
      // The whole batch is refused because of the 2 MiB picture. Gold returns to 1, its value
      // before the batch, and not to the 0 set in between.
      EXPECT_FALSE(settings::storeBatch());
      EXPECT_EQ(settings::getInt("gold"), 1);
      EXPECT_FALSE(settings::has("picture") || settings::has("volume"));
      settings::setInt("volume", 6);
      EXPECT_TRUE(settings::storeBatch()) << "without the picture there is room";
    }
    EXPECT_EQ(told, 1);

    // Without a batch nothing is taken back: it waits for room.
    isListening = false;
    // This failure meets a handler that returns false, so it is told again at the next write,
    // which brings told to 2. The failure of "second" adds nothing, as the trouble has been told
    // by then.
    settings::setText("first", large);
    settings::writeChanges();
    isListening = true;
    settings::writeChanges();
    settings::setText("second", large);
    settings::writeChanges();
    EXPECT_EQ(told, 2);
  }
  // The disk has room again here, so the texts that were waiting can be written.
  openAgain();
  EXPECT_EQ(settings::getInt("gold"), 1);
  EXPECT_EQ(settings::getInt("volume"), 6);
  EXPECT_EQ(settings::getText("second"), large);
  settings::setFailureHandler(nullptr);
}

// Whichever page is hit, the game goes on as it was at the last checkpoint.
TEST_F(SettingsTest, ADamagedPageCostsNothingButTheLastMinutes) {
  ASSERT_TRUE(settings::open(file));
  setHundred(1);
  for (int32_t i = 0; i < 1000; ++i) settings::setInt("thing" + std::to_string(i), i);
  settings::close();
  const std::string sound = *files::read(file);
  const size_t part = 512;  // as disks lose them
  int32_t repaired = 0;
  // Each round starts from the sound bytes and blanks one part of 512, at 0, 1536, 3072 and so on.
  for (size_t place = 0; place < sound.size(); place += 3 * part) {
    std::string damaged = sound;
    damaged.replace(place, part, std::string(part, '\0'));
    ASSERT_TRUE(files::write(file, damaged));
    ASSERT_TRUE(settings::open(file));
    // The values must be right whether or not the damage was noticed, since a blanked part may
    // have held nothing that matters. That is why repairs are only counted.
    expectHundred(1);
    for (int32_t i = 0; i < 1000; ++i) ASSERT_EQ(settings::getInt("thing" + std::to_string(i)), i);
    if (settings::found() == settings::Found::Repaired) {
      ++repaired;
      // The files set aside are named .damaged, .damaged2, .damaged3, so no earlier one is
      // overwritten.
      const std::string aside = file + ".damaged" + (repaired > 1 ? std::to_string(repaired) : "");
      EXPECT_EQ(files::read(aside), damaged);
    }
    settings::close();
  }
  EXPECT_GT(repaired, 10);
}

TEST_F(SettingsTest, AnEmptiedFileIsADamagedOne) {
  file = folder / "settings.db";
  ASSERT_TRUE(files::write(file, ""));
  ASSERT_TRUE(settings::open(file));
  EXPECT_EQ(settings::found(), settings::Found::Sound) << "killed before anything was written";
  setHundred(1);
  settings::close();
  // The first round finds the copy left by the close above and gets its values back. The second
  // empties the copy as well and leaves a log, so the empty file can't pass for a new one and is
  // reported as Lost.
  for (const bool hasCopy : {true, false}) {
    ASSERT_TRUE(files::write(file, ""));
    ASSERT_TRUE(hasCopy || (files::write(file + ".copy", "") && files::write(file + "-wal", "a log")));
    ASSERT_TRUE(settings::open(file));
    EXPECT_EQ(settings::found(), hasCopy ? settings::Found::Repaired : settings::Found::Lost);
    EXPECT_EQ(settings::getInt("key1"), hasCopy ? 1 : 0);
    settings::close();
  }
}

TEST_F(SettingsTest, StartAnewWithoutASoundCopy) {
  for (int32_t round = 1; round <= 2; ++round) {
    ASSERT_TRUE(settings::open(file));
    setHundred(round);
    settings::close();
    const std::string damaged = "no database at all " + std::to_string(round);
    ASSERT_TRUE(files::write(file, damaged) && files::write(file + ".copy", "nor this"));
    ASSERT_TRUE(settings::open(file));
    EXPECT_EQ(settings::found(), settings::Found::Lost);
    EXPECT_FALSE(settings::has("key1"));
    // The number counts on over the files set aside before: .damaged2 is taken by the time the
    // second round needs a name, so it gets .damaged3.
    EXPECT_EQ(files::read(file + (round == 1 ? ".damaged" : ".damaged3")), damaged);
    // The state stays Lost until this call, then reads as Sound.
    settings::playerWasTold();
    EXPECT_EQ(settings::found(), settings::Found::Sound);
  }
}

TEST_F(SettingsTest, HasTheFileToItself) {
  ASSERT_TRUE(settings::open(file));
  settings::setInt("mine", 1);
  settings::writeChanges();
  sqlite3* other = nullptr;
  ASSERT_EQ(sqlite3_open(file.c_str(), &other), SQLITE_OK);
  const auto tell = [other](const char* sql) { return sqlite3_exec(other, sql, nullptr, nullptr, nullptr); };
  // The store keeps its lock even between writes, so another connection is turned away while it is
  // open.
  EXPECT_EQ(tell("DELETE FROM settings"), SQLITE_BUSY);

  settings::close();
  // Now the other connection holds the lock, until sqlite3_close ends its transaction. Meanwhile
  // the store fails to open, and setInt and checkpoint must do no harm.
  EXPECT_EQ(tell("PRAGMA locking_mode=EXCLUSIVE; BEGIN EXCLUSIVE"), SQLITE_OK);
  EXPECT_FALSE(settings::open(file));
  EXPECT_EQ(settings::found(), settings::Found::InUse);
  EXPECT_FALSE(settings::isUsable());
  settings::setInt("mine", 2);  // goes nowhere
  settings::checkpoint();
  sqlite3_close(other);
  openAgain();
  EXPECT_EQ(settings::getInt("mine"), 1);

  // A plain file stands where the folder would have to be, which is a different failure from a
  // file in use.
  ASSERT_TRUE(files::write(folder / "occupied", ""));
  EXPECT_FALSE(settings::open(folder / "occupied/settings.db"));
  EXPECT_EQ(settings::found(), settings::Found::Unusable);
}

using SettingsDeathTest = SettingsTest;  // by this name they run first, before other tests start threads

TEST_F(SettingsDeathTest, ABatchIsWrittenWholeOrNotAtAll) {
  const auto playAndDie = [this] {
    settings::open(file);
    setHundred(7);
    settings::setInt("before", 1);
    settings::Batch batch;
    setHundred(8);
    settings::setInt("before", 2);
    { settings::Batch inner; }
    // Neither the end of the inner batch nor flush or writeChanges may store anything while the
    // outer batch is open. SIGKILL runs no destructors, so that batch never ends and the parent
    // must find the 7s.
    settings::flush();
    settings::writeChanges();
    std::raise(SIGKILL);
  };
  EXPECT_EXIT(playAndDie(), testing::KilledBySignal(SIGKILL), "");
  openAgain();
  expectHundred(7);
  EXPECT_EQ(settings::getInt("before"), 1);
}

// The system kills a process in the middle of the write that makes a file larger than its limit: half a page
// is in the file then.
TEST_F(SettingsDeathTest, LosesNothingWhenKilledInAWrite) {
  // Shared memory, because the child's changes to ordinary variables are lost to the parent. It
  // starts at 0, so the first round is 1.
  auto* committed = static_cast<volatile int32_t*>(
      mmap(nullptr, sizeof(int32_t), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  const auto playUntilKilled = [&](rlim_t largestFile) {
    // With the default action the signal ends the process. If it were ignored, the write would
    // just fail and the loop would go on. The limit set below holds for the child alone.
    std::signal(SIGXFSZ, SIG_DFL);
    const rlimit limit{largestFile, largestFile};
    setrlimit(RLIMIT_FSIZE, &limit);
    settings::open(file);
    for (int32_t round = *committed + 1;; ++round) {
      {
        const settings::Batch batch;
        setHundred(round);
        settings::setText("diary" + std::to_string(round), std::string(3000, 'x'));
      }
      // The round is noted only after writeChanges has returned, so committed never runs ahead of
      // the file. A kill during the next round leaves it at the last round that must be found.
      settings::writeChanges();
      *committed = round;
      if (round % 8 == 0) settings::checkpoint();
    }
  };
  // Eleven limits, from 50,001 to 395,671. Each run goes on with the file the last one left and
  // must get at least one round further.
  for (rlim_t limit = 50'001; limit < 400'000; limit += 34'567) {
    const int32_t before = *committed;
    EXPECT_EXIT(playUntilKilled(limit), testing::KilledBySignal(SIGXFSZ), "");
    EXPECT_GT(*committed, before);
    openAgain();
    expectHundred(*committed);
    EXPECT_TRUE(settings::has("diary" + std::to_string(*committed)));
    settings::close();
  }
  munmap(const_cast<int32_t*>(committed), sizeof(int32_t));
}

}  // namespace
}  // namespace engine
