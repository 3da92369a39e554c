#include "packer.h"

#include <filesystem>
#include <map>
#include <sstream>

#include "class_stamp.h"
#include "engine/asset/assets.h"
#include "engine/asset/bundle.h"
#include "engine/store/files.h"
#include "engine/ui/ui_screen.h"
#include "library.h"
#include "patch_folder.h"
#include "rules.h"
#include "screen_maker.h"
#include "sources.h"
#include "stock.h"

using namespace engine;
namespace fs = std::filesystem;

namespace pack {

namespace {

// What would change if the file did.
std::string stampOf(const std::string& path) {
  std::error_code error;
  const auto size = fs::file_size(path, error);
  const auto time = fs::last_write_time(path, error).time_since_epoch().count();
  return error ? fillIn("0 missing {0}\n", path) : fillIn("{0} {1} {2}\n", size, time, path);
}

// Remembers the files that went into the last packing and came out of it.
class Memory {
 public:
  explicit Memory(const Job& job) : output_(job.output + "/"), file_(output_ + ".packed") {
    for (const CodeStamp* code = kCodeStamps; !code->name.empty(); ++code)
      content_ += fillIn("{0} {1}\n", code->name, code->sum);
    content_ += fillIn("classes {0}\n", checksum(describeClasses()));
    for (const std::string& file : contentFiles(job.content)) content_ += stampOf(job.content + "/" + file);

    old_ = readFile(file_);
    const size_t start = old_.find(kOthers);
    std::istringstream lines(start == std::string::npos ? "" : old_.substr(start + kOthers.size()));
    std::string sum, size, time, path;
    while (lines >> sum >> size >> time && std::getline(lines >> std::ws, path)) others_[path] = sum;
  }

  // The stamps of the content as it is now and of the other files of last time tell the same as then.
  bool isUpToDate() const { return !old_.empty() && old_ == text(others_); }
  // The bundle was written of things with this checksum, and nobody has touched it since.
  bool has(const std::string& bundle, const std::string& sum) const {
    const auto other = others_.find(bundle);
    return other != others_.end() && other->second == sum && old_.find(lineOf(*other)) != std::string::npos;
  }
  std::vector<std::string> bundles() const {  // the files that were written
    std::vector<std::string> files;
    for (const auto& [file, sum] : others_)
      if (file.starts_with(output_)) files.push_back(file);
    return files;
  }

  using Others =
      std::map<std::string, std::string>;  // files besides the content, bundles with their checksum
  void write(const Others& others) const { files::write(file_, text(others)); }

 private:
  static constexpr std::string_view kOthers = "others\n";

  static std::string lineOf(const Others::value_type& other) {
    return other.second + " " + stampOf(other.first);
  }
  std::string text(const Others& others) const {
    std::string text = content_ + std::string(kOthers);
    for (const auto& other : others) text += lineOf(other);
    return text;
  }

  const std::string output_;
  const std::string file_;
  std::string content_;  // as it is before anything is read, behind the code that decides what is accepted
  std::string old_;
  Others others_;  // of last time
};

// Tables, meshes and texts shrink well; pictures, sounds and fonts don't, and are read in place.
bool isWorthDeflating(const Item& item) {
  return item.isTree() || item.kind == "clip" || item.kind == "table" || item.kind == "mesh" ||
         item.name.ends_with(".json");
}

std::string checksumOf(const std::vector<std::unique_ptr<Item>>& items) {
  std::string all;
  for (const auto& item : items)
    all += fillIn("{0} {1} {2}\n", item->kind, item->name,
                  checksum(item->isTree() ? item->json.dump() : *item->bytes));
  return checksum(all);
}

bool writeBundle(const std::vector<std::unique_ptr<Item>>& items, const std::string& file, bool& changed) {
  BundleWriter writer;
  for (const auto& item : items)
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

  std::vector<std::string> used;  // files besides the content
  Library library(problems);
  Stock stock(job.stock.empty() ? job.output + "/.stock" : job.stock);
  readSources({job.content, job.fonts, stock}, library, problems, used);
  makeScreens(job.screens, library);
  library.check();
  checkRules(library);
  tidy(problems);
  if (!problems.empty()) return outcome;

  std::error_code error;
  std::vector<std::string> packages;  // of the patch server: all but what comes with the program
  Memory::Others others;
  for (const std::string& file : used) others[file] = "-";
  fs::create_directories(job.output, error);
  for (const std::string& bundle : library.bundles()) {
    const std::string file = job.output + "/" + bundle;
    const std::string sum = checksumOf(library.items(bundle));
    bool changed = false;
    if (!memory.has(file, sum) && !writeBundle(library.items(bundle), file, changed))
      problems.push_back({file, 0, "can't be written"});
    if (changed) outcome.written.push_back(bundle);
    others[file] = sum;
    if (bundle != "builtin") packages.push_back(bundle);
  }
  const Item* build = library.find("Config", FileAsset::kAssetKind, "builtin");
  if (!writePatchFolder(job.output, packages, build ? build->json["m_version"].text() : "") ||
      !writeAnnouncedPictures(job.output, library.items("temp")))
    problems.push_back({job.output + "/patch", 0, "can't be written"});
  for (const std::string& file : memory.bundles())
    if (!others.contains(file)) fs::remove(file, error);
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
