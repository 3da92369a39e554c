/*
 * Reads the project's sources, README and scene files as plain text and checks rules that no
 * compiler enforces: which layer may include which, where hooks are set and asked, and whether
 * screens shown by name exist. The table in the README gives the layers their order, and small
 * helpers walk the files and pick out names behind a mark. Because a changed spelling would make
 * the search find nothing, each test also demands a minimum number of finds. The source tree must
 * still be where it was compiled.
 */
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include <gtest/gtest.h>

namespace fs = std::filesystem;

namespace {

// Three steps up from tests/core/sources_test.cpp: to tests/core, to tests and to the root. Moving
// this file to another depth changes the count.
const fs::path kRoot = fs::path(__FILE__).parent_path().parent_path().parent_path();

// The names that follow `mark`.
std::set<std::string> namesAfter(const std::string& text, std::string_view mark) {
  // A name ends at the first character that is no letter, digit or underscore, so an include of
  // "core/AppMgr.h" gives "core". If such a character follows the mark at once, the name is empty.
  std::set<std::string> names;
  for (size_t at = text.find(mark); at != std::string::npos; at = text.find(mark, at)) {
    at += mark.size();
    const auto end = std::find_if(text.begin() + static_cast<std::ptrdiff_t>(at), text.end(), [](char c) {
      return !std::isalnum(static_cast<unsigned char>(c)) && c != '_';
    });
    names.emplace(text.begin() + static_cast<std::ptrdiff_t>(at), end);
  }
  return names;
}

// The rows of README's table of layers, from the lowest up: each folder's row, and whether the row is one
// layer.
struct Layer {
  // Rows count from 1 at the top of the table, and a smaller number is a lower layer.
  size_t row = 0;
  bool isOne = false;
};
std::map<std::string, Layer> layersOfReadme() {
  std::map<std::string, Layer> layers;
  std::ifstream readme(kRoot / "README.md");
  std::string line;
  while (std::getline(readme, line) && line != "| layer | holds |") {
  }
  // Drops the line between the table's head and its rows. If the head was not found, the stream
  // has already failed, and the map stays empty.
  std::getline(readme, line);
  for (size_t row = 1; std::getline(readme, line) && line.starts_with("|"); ++row) {
    // Looks only at the first column. The closing backtick of a folder is a mark too and yields an
    // empty name, which is skipped.
    for (const std::string& folder : namesAfter(line.substr(0, line.find('|', 1)), "`"))
      if (!folder.empty()) layers[folder] = {row, line.find("one layer") != std::string::npos};
  }
  return layers;
}

// Calls `check` with each file below a folder, as a path from there, and with its text.
template <class Check>
void forEachFile(const fs::path& folder, const std::string& ending, const Check& check) {
  for (const auto& entry : fs::recursive_directory_iterator(folder)) {
    // Compares the end of the path rather than its extension, because ".scene.json" has two dots.
    if (!entry.is_regular_file() || !entry.path().string().ends_with(ending)) continue;
    std::ifstream file(entry.path());
    check(entry.path().lexically_relative(folder), std::string(std::istreambuf_iterator<char>(file), {}));
  }
}

}  // namespace

// What a lower layer needs of a higher one it is handed as a hook.
TEST(SourcesTest, LayersIncludeOnlyThoseAboveThemInTheReadme) {
  const std::map<std::string, Layer> layers = layersOfReadme();
  ASSERT_GT(layers.size(), 10u);
  size_t includes = 0;
  for (const char* ending : {".h", ".cpp"})
    forEachFile(kRoot / "src", ending, [&](const fs::path& file, const std::string& text) {
      const std::string folder = file.begin()->string();
      if (file == folder) return;  // main.cpp knows everybody
      // Leaves only the check of this file; the walk goes on with the next one.
      ASSERT_TRUE(layers.contains(folder)) << "README.md doesn't list src/" << folder;
      const Layer own = layers.at(folder);
      for (const std::string& other : namesAfter(text, "#include \"")) {
        const auto its = layers.find(other);
        // Names that are no folder of the table, such as those of other libraries, are no concern
        // of this rule.
        if (other == folder || its == layers.end()) continue;
        ++includes;
        // A file in row 3 may include from rows 1 and 2, and from another folder of row 3 only if
        // that row is marked as one layer.
        EXPECT_TRUE(its->second.row < own.row || (its->second.row == own.row && own.isOne))
            << "src/" << file.string() << " includes a header of " << other;
      }
    });
  EXPECT_GT(includes, 1000u);
}

// Everything else is a call.
TEST(SourcesTest, HooksAreAskedInOtherLayersThanTheOneThatSetsThem) {
  const std::map<std::string, Layer> layers = layersOfReadme();
  std::map<std::string, std::string> code;  // by layer, without the hooks themselves
  std::set<std::string> hooks;
  for (const char* ending : {".h", ".cpp"})
    forEachFile(kRoot / "src", ending, [&](const fs::path& file, std::string text) {
      constexpr std::string_view kHook = "inline HOOK(", kEnd = ");";
      const std::string folder = file.begin()->string();
      if (!layers.contains(folder) || folder == "dev") return;
      for (size_t at = text.find(kHook); at != std::string::npos; at = text.find(kHook, at)) {
        // The hook's name is the last word before the closing bracket.
        const size_t end = text.find(kEnd, at), name = text.find_last_of(" \n", end) + 1;
        hooks.insert(text.substr(name, end - name));
        // The declaration is taken out so that it doesn't count as a use of the hook.
        text.erase(at, end - at);
      }
      // Folders that form one layer share an entry, so a hook between two of them counts as
      // staying within its layer.
      code[layers.at(folder).isOne ? "the common one" : folder] += text;
    });
  EXPECT_GT(hooks.size(), 20u);

  const auto isInName = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
  for (const std::string& hook : hooks) {
    std::set<std::string> setIn, askedIn;
    for (const auto& [layer, text] : code)
      for (size_t at = text.find(hook); at != std::string::npos; at = text.find(hook, at + 1)) {
        const size_t end = at + hook.size();
        // Skips longer names that merely contain this one. Of the rest, a name followed by " = "
        // is being set, and any other use counts as asking.
        if (isInName(text[at - 1]) || isInName(text[end])) continue;
        (text.compare(end, 3, " = ") == 0 ? setIn : askedIn).insert(layer);
      }
    // Passes if at least one layer asks without setting. Set in "ui" and asked in "ui" fails,
    // while asked in "core" and "ui" passes. A hook that is set but asked nowhere fails as well.
    EXPECT_TRUE(setIn.empty() || !std::ranges::includes(setIn, askedIn))
        << hook << " is asked only where it is set: call instead";
  }
}

// A screen is the class UI... of its name, or has that name in a scene.
TEST(SourcesTest, ScreensThatAreShownExist) {
  std::set<std::string> known;
  std::map<std::string, std::string> shown;  // with the file that shows it
  forEachFile(kRoot / "content", ".scene.json", [&](const fs::path&, const std::string& text) {
    known.merge(namesAfter(text, "\"name\": \""));
  });
  for (const char* ending : {".h", ".cpp"})
    forEachFile(kRoot / "src", ending, [&](const fs::path& file, const std::string& text) {
      // Keeps what follows the UI prefix, as screens are shown without it.
      known.merge(namesAfter(text, "CLASS(UI"));
      // Only names written as literals are found; one put together at run time escapes this test.
      for (const char* call : {"ShowUI(\"", "GetUI(\"", "HideUI(\"", "GetActiveUI(\""})
        for (const std::string& name : namesAfter(text, call)) shown.emplace(name, file.string());
    });
  EXPECT_GT(shown.size(), 50u);
  for (const auto& [name, file] : shown)
    EXPECT_TRUE(known.contains(name)) << file << " shows " << name << ", which there isn't";
}
