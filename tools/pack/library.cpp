/*
 * Keeps the items of a pack on one shelf per bundle and reads them on demand. check() goes through
 * the shelves, but reading one item may ask its Source for another, which leads back into open()
 * or buildTemplateOf() before the first is done. The state in each item makes this work: it goes
 * from New over Busy to Ready, so nothing is read twice and circles come to an end. Faults are
 * gathered while an item is read and told through fail() afterwards.
 */
#include "library.h"

#include "engine/asset/assets.h"

using namespace engine;

namespace pack {

namespace {

// What a reader asks for other assets. It remembers the bundle of the asking item, so that a bare
// name is looked up there first.
class Source final : public ContentSource {
 public:
  Source(Library& library, std::string bundle) : library_(library), bundle_(std::move(bundle)) {}
  Asset* asset(std::string_view name, std::string_view kind) override {
    Item* item = library_.find(name, kind, bundle_);
    return item ? library_.open(*item) : nullptr;
  }
  SceneObject* templateRoot(std::string_view name) override {
    Item* item = library_.find(name, TemplateAsset::kAssetKind, bundle_);
    return item ? library_.buildTemplateOf(*item) : nullptr;
  }

 private:
  Library& library_;
  std::string bundle_;
};

}  // namespace

// Roots are plain pointers that the library has to give back itself; the assets go afterwards,
// with the shelves.
Library::~Library() {
  for (auto& [name, shelf] : shelves_)
    for (const auto& item : shelf.items)
      for (SceneObject* root : item->roots) dropTemplate(root);
}

Item* Library::add(Item item) {
  Shelf& shelf = shelves_[item.bundle];
  if (!shelf.source) shelf.source = std::make_unique<Source>(*this, item.bundle);
  if (const auto twin = shelf.names.twin(item.kind, item.name)) {
    fail(item, 0, fillIn("has the same name as {0}, but for case and extension", shelf.items[*twin]->file));
    return nullptr;
  }
  // The number that names gives back is used as an index into items, so both must grow together.
  shelf.names.add(item.kind, item.name);
  return shelf.items.emplace_back(std::make_unique<Item>(std::move(item))).get();
}

Item* Library::find(std::string_view name, std::string_view kind, std::string_view bundle) {
  if (const size_t colon = name.find(':'); colon != std::string_view::npos) {
    bundle = name.substr(0, colon);
    name = name.substr(colon + 1);
  }
  // Asked for "ui:Button", this looks in "ui" and then in "update", whichever bundle asks.
  for (const std::string_view place : {bundle, std::string_view("update")}) {
    const auto shelf = shelves_.find(place);
    if (shelf == shelves_.end()) continue;
    if (const auto found = shelf->second.names.find(name, kind)) return shelf->second.items[*found].get();
  }
  return nullptr;
}

Item* Library::findAnywhere(std::string_view name, std::string_view kind) {
  for (auto& [bundle, shelf] : shelves_)
    if (Item* found = find(name, kind, bundle)) return found;
  return nullptr;
}

std::vector<std::string> Library::bundles() const {
  std::vector<std::string> names;
  for (const auto& [name, shelf] : shelves_) names.push_back(name);
  return names;
}

std::vector<Item*> Library::all(std::string_view kind) {
  std::vector<Item*> found;
  for (auto& [name, shelf] : shelves_)
    for (const auto& item : shelf.items)
      if (item->kind == kind) found.push_back(item.get());
  return found;
}

void Library::check() {
  for (auto& [name, shelf] : shelves_)
    for (const auto& item : shelf.items) item->isTree() ? build(*item) : void(open(*item));
}

Asset* Library::open(Item& item) {
  if (item.isTree() && !item.asset)  // somebody only names it; check() builds it
    item.asset = assetKinds::find(item.kind)({.name = item.name});
  if (item.isTree() || item.state == Item::State::Ready) return item.asset.get();
  // Asked for again by what it refers to itself: null ends the circle.
  if (item.state == Item::State::Busy) return nullptr;
  item.state = Item::State::Busy;
  std::vector<ContentError> errors;
  if (const assetKinds::Open open = assetKinds::find(item.kind))
    item.asset = open({item.name, *item.bytes, item.bytes, shelves_[item.bundle].source.get(), &errors});
  // Also set after a failure, so that the next one who asks gets null without a second try and the
  // fault is told once.
  item.state = Item::State::Ready;
  item.isSound = item.asset && errors.empty();
  if (item.asset) item.asset->name = withoutExtension(item.name);
  for (ContentError& error : errors) fail(item, error.line, std::move(error.what));
  if (!item.asset && errors.empty()) fail(item, 0, fillIn("is no {0} that can be read", item.kind));
  return item.asset.get();
}

SceneObject* Library::buildTemplateOf(Item& item) {
  // Then build() returns at once and roots are still empty, so the caller gets null.
  if (item.state == Item::State::Busy) fail(item, 0, "leads back to itself");
  build(item);
  return item.roots.empty() ? nullptr : item.roots.front();
}

void Library::build(Item& item) {
  if (item.state != Item::State::New) return;
  item.state = Item::State::Busy;
  ContentSource& source = *shelves_[item.bundle].source;
  std::vector<ContentError> errors;
  if (item.kind == SceneAsset::kAssetKind)
    item.roots = buildScene(item.json, source, errors);
  else if (SceneObject* root = buildTemplate(item.json, source, errors))
    item.roots = {root};
  item.state = Item::State::Ready;
  item.isSound = errors.empty();
  for (ContentError& error : errors) fail(item, error.line, std::move(error.what));
}

}  // namespace pack
