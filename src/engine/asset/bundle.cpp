/*
 * Maps a bundle file into memory, checks its head and index, and builds an asset from an entry
 * when it is first asked for. Opening looks only at the head and the index; the stored data is
 * first read by loading an asset or by isWhole. Each asset gets a view of its bytes together with
 * a shared owner of them, so the bytes can outlive the bundle. Contents also serves as the source
 * through which content finds the assets it names. The writer builds the same layout in memory
 * before it touches the disk.
 */
#include "engine/asset/bundle.h"

#include <fcntl.h>
#include <libdeflate.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstring>
#include <unordered_map>

#include "engine/asset/asset_names.h"
#include "engine/asset/assets.h"
#include "engine/base/log.h"
#include "engine/object/content.h"
#include "engine/store/files.h"
#include "engine/text/json.h"

namespace engine {

namespace {

constexpr char kMagic[8] = {'G', 'B', 'U', 'N', 'D', 'L', 'E', '1'};
constexpr uint64_t kAlignment = 16;
constexpr uint64_t kMostDeflated = 1032;  // bytes that one deflated byte can stand for

// Copied to and from the file byte for byte, so the order and width of the fields are the format:
// 8 + 3 * 8 + 2 * 4 = 40 bytes, without padding.
struct Head {
  char magic[8];
  uint64_t fileSize;
  uint64_t indexOffset;
  uint64_t indexSize;
  uint32_t indexChecksum;
  uint32_t dataChecksum;
};
static_assert(sizeof(Head) == 40);

// A null keeper means failure; an empty view alone doesn't, since an entry may have no bytes.
struct Bytes {
  std::string_view view;
  std::shared_ptr<const void> keeper;
};

uint32_t checksum(std::string_view bytes) { return libdeflate_crc32(0, bytes.data(), bytes.size()); }

// From `offset` to the end of the file; no keeper when it can't be read.
Bytes mapFile(const std::string& file, uint64_t offset) {
  const int descriptor = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
  if (descriptor < 0) return {};
  Bytes bytes;
  struct stat state {};
  // An empty file is turned away here too, as offset 0 isn't below size 0; mmap refuses a length
  // of zero.
  if (fstat(descriptor, &state) == 0 && S_ISREG(state.st_mode) &&
      offset < static_cast<uint64_t>(state.st_size)) {
    const size_t size = static_cast<size_t>(state.st_size);
    void* start = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, descriptor, 0);
    if (start != MAP_FAILED) {
      // The mapping starts at 0 because mmap takes only multiples of the page size as offset; the
      // view is cut afterwards. The keeper unmaps the whole size, and closing the descriptor
      // doesn't end the mapping.
      bytes.keeper = std::shared_ptr<const void>(
          start, [size](const void* mapped) { munmap(const_cast<void*>(mapped), size); });
      bytes.view = std::string_view(static_cast<const char*>(start), size).substr(offset);
    }
  }
  ::close(descriptor);
  return bytes;
}

// As zlib would store it. Higher levels take several times as long to save a hundredth.
std::string deflated(std::string_view bytes) {
  constexpr int kLevel = 6;
  const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> compressor(
      libdeflate_alloc_compressor(kLevel), &libdeflate_free_compressor);
  // Sized for the worst case, so that compression always has room, then cut to what was used.
  std::string packed(libdeflate_zlib_compress_bound(compressor.get(), bytes.size()), '\0');
  packed.resize(
      libdeflate_zlib_compress(compressor.get(), bytes.data(), bytes.size(), packed.data(), packed.size()));
  return packed;
}

Bytes inflated(std::string_view packed, uint64_t fullSize) {
  const std::shared_ptr<char[]> full(new char[fullSize]);  // left as it is: all of it gets written
  const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
      libdeflate_alloc_decompressor(), &libdeflate_free_decompressor);
  // Without a place for the actual size, libdeflate succeeds only when exactly fullSize bytes come
  // out. That is why the buffer needs no clearing.
  const libdeflate_result result =
      libdeflate_zlib_decompress(decompressor.get(), packed.data(), packed.size(), full.get(), fullSize,
                                 /*actual_out_nbytes_ret=*/nullptr);
  if (result != LIBDEFLATE_SUCCESS) return {};
  return {{full.get(), fullSize}, full};
}

}  // namespace

// An entry, its slot and its number in names share one index, so the three must be filled in the
// same order.
struct Bundle::Contents final : ContentSource {
  struct Slot {
    std::unique_ptr<Asset> asset;
    bool tried = false;  // a broken asset is reported once
  };

  Bytes bytes;
  uint32_t dataChecksum = 0;
  uint64_t dataEnd = 0;
  std::vector<BundleEntry> entries;
  std::vector<Slot> slots;
  AssetNames names;

  // Says what is wrong; empty when all is well.
  std::string read(bool isWholeFile) {
    const std::string_view all = bytes.view;
    Head head;
    if (all.size() < sizeof head) return "too short for a bundle";
    std::memcpy(&head, all.data(), sizeof head);
    if (std::memcmp(head.magic, kMagic, sizeof kMagic) != 0) return "no bundle";
    // The offsets below are checked against fileSize, so fileSize itself has to be checked against
    // the real bytes first.
    if (head.fileSize > all.size()) return "the end is missing";
    if (isWholeFile && head.fileSize < all.size()) return "something follows the end";
    // The index must reach exactly to the end: with fileSize 1000 and indexOffset 800, only
    // indexSize 200 passes. The subtraction can't wrap, as a larger indexOffset has been refused
    // before it.
    if (head.indexOffset < sizeof head || head.indexOffset > head.fileSize ||
        head.indexSize != head.fileSize - head.indexOffset)
      return "the index lies outside";
    const std::string_view index = all.substr(head.indexOffset, head.indexSize);
    if (checksum(index) != head.indexChecksum) return "the index is damaged";
    // Only remembered here; comparing it would read the whole file on every opening.
    dataChecksum = head.dataChecksum;
    dataEnd = head.indexOffset;
    return readIndex(Json::parse(index));
  }

  std::string readIndex(const Json& index) {
    for (const Json& item : index["assets"].items()) {
      // A negative number in the JSON becomes a huge unsigned one and then fails the range check.
      BundleEntry entry{
          item["kind"].string(), item["name"].string(), static_cast<uint64_t>(item["offset"].int64()),
          static_cast<uint64_t>(item["size"].int64()), static_cast<uint64_t>(item["fullSize"].int64())};
      // Compared by subtraction because offset + size could wrap round. With dataEnd 800 and
      // offset 640, a size of up to 160 passes.
      const bool inside =
          entry.offset >= sizeof(Head) && entry.offset <= dataEnd && entry.size <= dataEnd - entry.offset;
      // Bounds what inflated allocates on the word of the index: 900 stored bytes that claim
      // 1000000 are refused, as 1000000 / 1032 = 968 is more than 900.
      if (!inside || entry.fullSize < entry.size || entry.fullSize / kMostDeflated > entry.size)
        return fillIn("\"{0}\" lies outside", entry.name);
      entries.push_back(std::move(entry));
    }
    // Not resized after this, since load keeps a reference to a slot while the asset opens, and
    // opening may load others.
    slots.resize(entries.size());
    for (const BundleEntry& entry : entries) names.add(entry.kind, entry.name);
    return {};
  }

  Asset* load(size_t i) {
    Slot& slot = slots[i];
    if (slot.tried) return slot.asset.get();
    // Set before opening, so an asset whose opening leads back to itself gets null instead of
    // recursing without end.
    slot.tried = true;
    const BundleEntry& entry = entries[i];
    const assetKinds::Open open = assetKinds::find(entry.kind);
    const Bytes data = stored(entry);
    if (open && data.keeper) slot.asset = open({entry.name, data.view, data.keeper, this});
    if (!slot.asset)
      log::warn("The {0} \"{1}\" can't be read", entry.kind, entry.name);
    else
      slot.asset->name = withoutExtension(entry.name);
    return slot.asset.get();
  }

  Bytes stored(const BundleEntry& entry) const {
    const std::string_view view = bytes.view.substr(entry.offset, entry.size);
    // Equal sizes are the only mark of plain storage. Plain bytes share the mapping's keeper;
    // inflated ones have memory of their own.
    return entry.fullSize == entry.size ? Bytes{view, bytes.keeper} : inflated(view, entry.fullSize);
  }

  // --- ContentSource
  Asset* asset(std::string_view name, std::string_view kind) override {
    // "ui:Door" asks the bundle "ui" for "Door"; a name without a colon tries the update first,
    // then this bundle.
    const size_t colon = name.find(':');
    if (colon != std::string_view::npos)
      return assets::load(name.substr(0, colon), name.substr(colon + 1), kind);
    if (Asset* newer = assets::loadUpdate(name, kind)) return newer;
    const std::optional<size_t> found = names.find(name, kind);
    return found ? load(*found) : nullptr;
  }

  SceneObject* templateRoot(std::string_view name) override {
    auto* found = static_cast<TemplateAsset*>(asset(name, TemplateAsset::kAssetKind));
    return found ? found->root() : nullptr;
  }
};

std::unique_ptr<Bundle> Bundle::open(const std::string& file, uint64_t offset, std::string* error) {
  auto contents = std::make_unique<Contents>();
  contents->bytes = mapFile(file, offset);
  const std::string wrong =
      contents->bytes.keeper ? contents->read(/*isWholeFile=*/offset == 0) : "can't be read";
  if (error) *error = wrong;
  return wrong.empty() ? std::unique_ptr<Bundle>(new Bundle(std::move(contents))) : nullptr;
}

std::unique_ptr<Bundle> Bundle::openBytes(std::string bytes, std::string* error) {
  const auto keeper = std::make_shared<const std::string>(std::move(bytes));
  auto contents = std::make_unique<Contents>();
  // The view is taken after the string has reached its final place: moving a short string would
  // move its characters too.
  contents->bytes = {*keeper, keeper};
  const std::string wrong = contents->read(/*isWholeFile=*/true);
  if (error) *error = wrong;
  return wrong.empty() ? std::unique_ptr<Bundle>(new Bundle(std::move(contents))) : nullptr;
}

Bundle::Bundle(std::unique_ptr<Contents> contents) : contents_(std::move(contents)) {}
Bundle::~Bundle() = default;

// Sums what lies between head and index, padding included, as the writer does. It changes nothing,
// and bundle_cache.cpp runs it on another thread.
bool Bundle::isWhole() const {
  const std::string_view data = contents_->bytes.view.substr(0, contents_->dataEnd).substr(sizeof(Head));
  return checksum(data) == contents_->dataChecksum;
}

Asset* Bundle::load(std::string_view path, std::string_view kind) {
  const std::optional<size_t> found = contents_->names.find(path, kind);
  return found ? contents_->load(*found) : nullptr;
}

// Builds what wasn't built yet, in the order of the index, and leaves out what can't be read.
std::vector<Asset*> Bundle::loadAll(std::string_view kind) {
  std::vector<Asset*> all;
  for (size_t i = 0; i < contents_->entries.size(); ++i)
    if (kind.empty() || contents_->entries[i].kind == kind)
      if (Asset* asset = contents_->load(i)) all.push_back(asset);
  return all;
}

const std::vector<BundleEntry>& Bundle::entries() const { return contents_->entries; }

// The assets themselves stay in their slots, so pointers that load gave out remain valid.
void Bundle::releaseMemory() {
  for (const Contents::Slot& slot : contents_->slots)
    if (slot.asset) slot.asset->releaseMemory();
}

void BundleWriter::add(std::string kind, std::string name, std::string bytes, bool deflate) {
  Item item{{std::move(kind), std::move(name), 0, bytes.size(), bytes.size()}, std::move(bytes)};
  if (deflate) {
    std::string packed = deflated(item.bytes);
    // Strictly smaller, because a deflated entry of equal size would be read back as plain.
    if (packed.size() < item.bytes.size()) {
      item.entry.size = packed.size();
      item.bytes = std::move(packed);
    }
  }
  items_.push_back(std::move(item));
}

std::string BundleWriter::bytes() const {
  std::string all(sizeof(Head), '\0');
  // The keys are views into items_, which doesn't change during this call.
  std::unordered_map<std::string_view, uint64_t> places;
  Json assets = Json::array();
  for (const Item& item : items_) {
    // Stored bytes are compared, so the same content added once plain and once deflated is kept
    // twice.
    auto [place, isNew] = places.emplace(item.bytes, 0);
    if (isNew) {
      // Rounds up to a multiple of 16: after the 40 bytes of the head the first entry starts at
      // 48, and after an end at 148 the next starts at 160.
      all.resize((all.size() + kAlignment - 1) / kAlignment * kAlignment);
      place->second = all.size();
      all += item.bytes;
    }
    assets.add(Json::object()
                   .set("kind", item.entry.kind)
                   .set("name", item.entry.name)
                   .set("offset", static_cast<int64_t>(place->second))
                   .set("size", static_cast<int64_t>(item.entry.size))
                   .set("fullSize", static_cast<int64_t>(item.entry.fullSize)));
  }
  const std::string index = Json::object().set("assets", std::move(assets)).dump();

  Head head{};
  std::memcpy(head.magic, kMagic, sizeof kMagic);
  head.fileSize = all.size() + index.size();
  head.indexOffset = all.size();
  head.indexSize = index.size();
  head.indexChecksum = checksum(index);
  head.dataChecksum = checksum(std::string_view(all).substr(sizeof head));
  // Comes last, as the head holds sizes and checksums known only now; its room was left at the
  // start.
  std::memcpy(all.data(), &head, sizeof head);
  return all + index;
}

bool BundleWriter::write(const std::string& file, bool* changed) const {
  const std::string all = bytes();
  const Bytes old = mapFile(file, 0);
  // A file that is missing or empty has no keeper and counts as new. `changed` tells of a
  // difference, even if the writing then fails.
  const bool isNew = !old.keeper || old.view != all;
  if (changed) *changed = isNew;
  return !isNew || files::write(file, all);
}

}  // namespace engine
