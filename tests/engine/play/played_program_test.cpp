// Plays scripts against the real program, which lies beside the tests.

#include <gtest/gtest.h>
#include <sys/wait.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "support/shell.h"

namespace {

namespace fs = std::filesystem;

struct Outcome {
  int exitCode;
  std::string output;
};

class PlayedProgram : public testing::Test {
 protected:
  void SetUp() override {
    // mkdtemp() writes a unique ending over the six X's in this very string, so it needs a buffer
    // that may be changed.
    std::string name = fs::temp_directory_path() / "played-XXXXXX";
    folder = mkdtemp(name.data());
  }
  void TearDown() override { fs::remove_all(folder); }

  Outcome run(const std::string& options) {
    // The link leads to the running test binary, so the program is found beside it whatever the
    // working directory is.
    const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "play";
    // Running inside the folder lets scripts name files without a path, and what they write goes
    // away in TearDown(). The options reach the shell unquoted, so they split at spaces.
    const std::string command = "cd " + engine::shellWord(folder) + " && " + engine::shellWord(program) +
                                " --headless --fast " + options + " 2>&1";
    Outcome outcome;
    FILE* stream = popen(command.c_str(), "r");
    // Reading to the end before pclose() keeps the program from blocking on a full pipe. The int
    // tells EOF from a byte of 255.
    for (int c; (c = std::fgetc(stream)) != EOF;) outcome.output += static_cast<char>(c);
    outcome.exitCode = WEXITSTATUS(pclose(stream));
    return outcome;
  }

  Outcome play(const std::string& script, const std::string& options = {}) {
    // The unnamed stream closes at the end of this statement, so the script is written out before
    // run() starts the program.
    std::ofstream(folder / "test.play") << script;
    return run("--script test.play --scene WidgetGallery " + options);
  }

  fs::path folder;
};

// The whole output of two runs is compared, so both the seed and the clock are pinned. The
// greeting shows that the typed name had arrived by the last print.
TEST_F(PlayedProgram, RepeatsItselfForTheSameScriptSeedAndClock) {
  const char* script =
      "until WidgetGallery\nscreens\nprint WidgetGallery\ntap WidgetGallery.OnClick_Row 2\n"
      "type WidgetGallery.kName Ann\ndrag -400 0 -400 200 0.5\nwait 1\nprint WidgetGallery\n";
  const Outcome first = play(script, "--seed 5 --now 2024-05-31T18:00:00");
  EXPECT_EQ(first.exitCode, 0);
  EXPECT_NE(first.output.find("text Hello, Ann!"), std::string::npos) << first.output;
  EXPECT_EQ(play(script, "--seed 5 --now 2024-05-31T18:00:00").output, first.output);
}

TEST_F(PlayedProgram, TellsWhatStoodInTheWay) {
  struct Case {
    const char* line;
    const char* problem;
  };
  const Case cases[] = {
      {"until Nowhere 2", "after 2 s Nowhere is not open; open screens: WidgetGallery"},
      {"expect Nowhere", "Nowhere is not open; open screens: WidgetGallery"},
      {"expect-not WidgetGallery", "WidgetGallery is open"},
      {"expect-text WidgetGallery.kMusicState Loud", "the text is: On"},
      {"expect-text WidgetGallery.kMissing Loud", "WidgetGallery has no field \"kMissing\""},
      {"tap WidgetGallery.OnClick_Nothing", "nothing on WidgetGallery calls that"},
      {"tap WidgetGallery/Controls/Locked", "WidgetGallery/Controls/Locked is disabled"},
      {"tap WidgetGallery/List/Window/Rows/Row", "is hidden"},
      {"tap WidgetGallery/List/Window/Rows/Row13", "lies outside the window of its list"},
      {"tap WidgetGallery/Title", "takes no touch"},
      {"key NoSuchKey", "there is no key of that name"},
      {"hold NoSuchKey 1", "there is no key of that name"},
      {"film motion.png 0 1", "a film has 1 to 64 pictures"},
      {"type WidgetGallery.kGreeting Hi", "that is no text input"},
      {"shot missing/folder.png", "the file can't be written"},
  };
  // The tried line is the second of its script, hence test.play:2. Finding that at position 0 also
  // shows that nothing was printed before it.
  for (const Case& c : cases) {
    const Outcome outcome = play(std::string("until WidgetGallery\n") + c.line + "\nscreens\n");
    EXPECT_EQ(outcome.exitCode, 1) << c.line;
    EXPECT_EQ(outcome.output.find(std::string("test.play:2: ") + c.line + ": "), 0u) << outcome.output;
    EXPECT_NE(outcome.output.find(c.problem), std::string::npos) << outcome.output;
  }
  const Outcome covered = play(
      "until WidgetGallery\ntap WidgetGallery.OnClick_Generated\nuntil GeneratedGallery\n"
      "tap WidgetGallery.OnClick_Count\n");
  EXPECT_EQ(covered.exitCode, 1);
  EXPECT_NE(covered.output.find("CountUp is covered by GeneratedGallery/"), std::string::npos)
      << covered.output;
}

// Exit code 2 answers a command line that can't be used, 1 a script that isn't there: the folder
// is new, so it holds no none.play.
TEST_F(PlayedProgram, SaysWhatIsRightForAWrongOption) {
  const Outcome unknown = run("--quick");
  EXPECT_EQ(unknown.exitCode, 2);
  EXPECT_NE(unknown.output.find("There is no option --quick."), std::string::npos);
  EXPECT_NE(unknown.output.find("--seed N"), std::string::npos);
  const Outcome misspelt = run("--config m_Netwrok=true");
  EXPECT_EQ(misspelt.exitCode, 2);
  EXPECT_NE(misspelt.output.find("m_Netwrok"), std::string::npos);
  EXPECT_EQ(run("--now yesterday").exitCode, 2);
  EXPECT_EQ(run("--script").exitCode, 2);
  EXPECT_EQ(run("--script none.play").exitCode, 1);
}

}  // namespace
