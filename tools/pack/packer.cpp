#include "packer.h"

#include <filesystem>
#include <sstream>

#include "engine/asset/assets.h"
#include "engine/asset/bundle.h"
#include "engine/store/files.h"
#include "engine/ui/ui_screen.h"
#include "library.h"
#include "patch_folder.h"
#include "rules.h"
#include "screen_maker.h"
#include "sources.h"

using namespace engine;
namespace fs = std::filesystem;

namespace pack {

namespace {

// What would change if the file did.
std::string stampOf(const std::string& path) {
  std::error_code error;
  const auto size = fs::file_size(path, error);
  const auto time = fs::last_write_time(path, error).time_since_epoch().count();
  return error ? format("0 missing {0}\n", path) : format("{0} {1} {2}\n", size, time, path);
}

// Remembers the files that went into the last packing and came out of it.
class Memory {
 public:
  explicit Memory(const Job& job) : output_(job.output + "/"), file_(output_ + ".packed") {
    for (const std::string& file : contentFiles(job.content)) content_ += stampOf(job.content + "/" + file);
  }

  // The stamps of the content as it is now and of the other files of last time tell the same as then.
  bool isUpToDate() const {
    const std::string old = readFile(file_);
    return !old.empty() && old == stamps(others(old));
  }
  std::vector<std::string> bundles() const {  // the files that were written
    std::vector<std::string> files = others(readFile(file_));
    std::erase_if(files, [this](const std::string& file) { return !file.starts_with(output_); });
    return files;
  }
  void write(std::vector<std::string> others) const {
    others.push_back(fs::read_symlink("/proc/self/exe"));  // its classes decide what is accepted
    files::write(file_, stamps(others));
  }

 private:
  static constexpr std::string_view kOthers = "others\n";

  std::string stamps(const std::vector<std::string>& others) const {
    std::string text = content_ + std::string(kOthers);
    for (const std::string& file : others) text += stampOf(file);
    return text;
  }
  static std::vector<std::string> others(const std::string& text) {
    std::vector<std::string> files;
    const size_t start = text.find(kOthers);
    std::istringstream lines(start == std::string::npos ? "" : text.substr(start + kOthers.size()));
    for (std::string size, time, path; lines >> size >> time && std::getline(lines >> std::ws, path);)
      files.push_back(path);
    return files;
  }

  const std::string output_;
  const std::string file_;
  std::string content_;  // as it is before anything is read
};

// Tables, meshes and texts shrink well; pictures, sounds and fonts don't, and are read in place.
bool isWorthDeflating(const Item& item) {
  return item.isTree() || item.kind == "clip" || item.kind == "table" || item.kind == "mesh" ||
         item.name.ends_with(".json");
}

bool writeBundle(Library& library, const std::string& bundle, const std::string& file, bool& changed) {
  BundleWriter writer;
  for (const auto& item : library.items(bundle))
    writer.add(item->kind, item->name, item->isTree() ? item->json.dump() : *item->bytes,
               isWorthDeflating(*item));
  return writer.write(file, &changed);
}

void tidy(Problems& problems) {
  std::sort(problems.begin(), problems.end());
  problems.erase(std::unique(problems.begin(), problems.end()), problems.end());
}

}  // namespace

Outcome pack(const Job& job) {
  Outcome outcome;
  Problems& problems = outcome.problems;
  const Memory memory(job);
  if (memory.isUpToDate()) return outcome;

  std::vector<std::string> others;  // files besides the content
  Library library(problems);
  Stock stock(job.output + "/.stock");
  readSources({job.content, job.fonts, stock}, library, problems, others);
  makeScreens(job.screens, library);
  library.check();
  checkRules(library);
  tidy(problems);
  if (!problems.empty()) return outcome;

  std::error_code error;
  std::vector<std::string> packages;  // of the patch server: all but what comes with the program
  fs::create_directories(job.output, error);
  for (const std::string& bundle : library.bundles()) {
    const std::string file = job.output + "/" + bundle;
    bool changed = false;
    if (!writeBundle(library, bundle, file, changed)) problems.push_back({file, 0, "can't be written"});
    if (changed) outcome.written.push_back(bundle);
    others.push_back(file);
    if (bundle != "builtin") packages.push_back(bundle);
  }
  const Item* build = library.find("Config", FileAsset::kAssetKind, "builtin");
  if (!writePatchFolder(job.output, packages, build ? build->json["m_version"].text() : ""))
    problems.push_back({job.output + "/patch", 0, "can't be written"});
  for (const std::string& file : memory.bundles())
    if (std::find(others.begin(), others.end(), file) == others.end()) fs::remove(file, error);
  if (!problems.empty()) return outcome;
  stock.tidy();
  memory.write(others);
  return outcome;
}

std::vector<const ClassInfo*> allScreens() {
  std::vector<const ClassInfo*> screens = ClassInfo::all();
  const ClassInfo& base = UIScreen::staticClass();
  std::erase_if(screens, [&base](const ClassInfo* type) {
    return !type->create || !type->isA(base) || !type->name.starts_with("UI") || type == &base;
  });
  return screens;
}

}  // namespace pack
