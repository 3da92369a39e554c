#pragma once
// Library: every asset of every bundle that is being packed, found and opened as the program will do it. So
// what is accepted here is what the program reads.

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/asset_names.h"
#include "engine/object/content.h"
#include "engine/text/json.h"
#include "problems.h"

namespace pack {

struct Item {
  std::string bundle;
  std::string kind;
  std::string name;                          // as the bundle lists it
  std::string file;                          // where it comes from, as people call it
  std::shared_ptr<const std::string> bytes;  // none for scenes and templates, which are stored from `json`
  engine::Json json;
  bool isGenerated = false;  // so that its lines mean nothing to anybody

  // --- Found out by the check
  enum class State { New, Busy, Ready } state = State::New;
  bool isSound = false;  // could be read or built without any fault
  std::unique_ptr<engine::Asset> asset;
  std::vector<engine::SceneObject*> roots;  // of a scene or template

  bool isTree() const { return !bytes; }
};

class Library {
 public:
  explicit Library(Problems& problems) : problems_(problems) {}
  ~Library();
  Library(const Library&) = delete;

  Item* add(Item item);  // null, with a problem told, when its name is taken
  // "bundle:Name", or "Name" in the given bundle; null when there is none.
  Item* find(std::string_view name, std::string_view kind, std::string_view bundle);
  Item* findAnywhere(std::string_view name, std::string_view kind);
  std::vector<std::string> bundles() const;
  bool hasBundle(std::string_view name) const { return shelves_.contains(name); }
  const std::vector<std::unique_ptr<Item>>& items(const std::string& bundle) {
    return shelves_[bundle].items;
  }
  std::vector<Item*> all(std::string_view kind);

  // Opens every asset and builds every scene and template, and tells all that is wrong with them.
  void check();
  engine::Asset* open(Item& item);                   // null when it can't be read
  engine::SceneObject* buildTemplateOf(Item& item);  // null when there is nothing to build
  void fail(const Item& item, int32_t line, std::string what) {
    problems_.push_back({item.file, item.isGenerated ? 0 : line, std::move(what)});
  }

 private:
  struct Shelf {
    engine::AssetNames names;
    std::vector<std::unique_ptr<Item>> items;
    std::unique_ptr<engine::ContentSource> source;
  };
  void build(Item& item);

  Problems& problems_;
  std::map<std::string, Shelf, std::less<>> shelves_;
};

}  // namespace pack
