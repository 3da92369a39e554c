/*
 * Keeps a server's accounts in one binary file and puts them back into a world. StoreAccounts and
 * LoadAccounts go through the same values in the same order, led by a number for the layout of the
 * records, so any change to one of them has to be made in the other. Nothing in the file names or
 * marks a value; a reader that gets out of step would take one field for another.
 */
#include "server/kept_accounts.h"

#include "engine/store/files.h"
#include "net/records/PN_MarshalerEx.h"

namespace {

// One walk over all that is kept writes or reads it.
struct Writer {
  Message& message;
  bool operator()(const auto&... values) const { return (PN_MarshalerEx::Write(message, values), ...), true; }
};
struct Reader {
  Message& message;
  bool operator()(auto&... values) const { return (PN_MarshalerEx::Read(message, values) && ...); }
};

// Both directions share this list, so the fields of the keys can't get into a different order.
// Keys is deduced as const when writing.
template <class Way, class Keys>
bool WalkKeys(const Way& way, Keys& keys) {
  return way(keys.device, keys.isLoggedIn, keys.session, keys.links);
}

// Records have no names in the file, so their lengths tell whether they are still the same.
uint64_t LayoutOfRecords() {
  // Default records are written only to be measured. The keys and the order in StoreAccounts don't
  // count here, so kVersion has to rise when those change, or when a record changes but keeps its
  // length.
  Message empty;
  Writer{empty}(Account(), PktInfoStageGameStartReq(), PktInfoCommunity(), PktInfoUserCostumeColor::Piece());
  constexpr uint64_t kVersion = 1;
  return kVersion << 32 | empty.size();
}

template <class Value>
void WriteMap(Message& message, const std::map<uint64_t, Value>& map) {
  message.write(static_cast<uint64_t>(map.size()));
  for (const auto& [uuid, value] : map) Writer{message}(uuid, value);
}
template <class Value>
bool ReadMap(Message& message, std::map<uint64_t, Value>& map) {
  uint64_t count = 0;
  if (!message.read(count)) return false;
  // map[uuid] makes the entry before its value is read. A failure leaves it half filled, in a map
  // that LoadAccounts then drops.
  for (uint64_t uuid = 0; count > 0; --count)
    if (!message.read(uuid) || !PN_MarshalerEx::Read(message, map[uuid])) return false;
  return true;
}

}  // namespace

bool StoreAccounts(const std::filesystem::path& file, const ServerWorld& world) {
  Message message;
  const Writer write{message};
  write(LayoutOfRecords(), world.lastUid, static_cast<uint64_t>(world.accounts.size()));
  for (const auto& [uuid, account] : world.accounts) {
    write(uuid, *account);
    // at() throws for an account without keys; AddAccount makes both together.
    WalkKeys(write, world.keys.at(uuid));
  }
  WriteMap(message, world.stages);
  WriteMap(message, world.floors);
  WriteMap(message, world.communities);
  WriteMap(message, world.dyes);
  write(world.settledSeason);
  const auto bytes = message.bytes();
  return message.isSendable() &&
         files::write(file, {reinterpret_cast<const char*>(bytes.data()), bytes.size()},
                      files::Readers::Owner);
}

std::filesystem::path PutAccountsAside(const std::filesystem::path& file) {
  std::filesystem::path aside = file;
  std::error_code error;
  // The first round tests the file itself, so names begin with .old1; if that is taken, .old2
  // follows.
  for (int32_t n = 1; std::filesystem::exists(aside, error); ++n)
    aside = fillIn("{0}.old{1}", file.string(), n);
  std::filesystem::rename(file, aside, error);
  return error ? std::filesystem::path() : aside;
}

bool LoadAccounts(const std::filesystem::path& file, ServerWorld& world) {
  const auto bytes = files::read(file);
  if (!bytes) return false;
  Message message({bytes->begin(), bytes->end()});
  const Reader read{message};
  uint64_t layout = 0, count = 0;
  // Everything is read into this one first, so that a failure halfway leaves the caller's world as
  // it was.
  ServerWorld kept;
  if (!read(layout, kept.lastUid, count) || layout != LayoutOfRecords()) return false;
  for (uint64_t uuid = 0; count > 0; --count) {
    const auto account = std::make_shared<Account>();
    if (!read(uuid, *account) || !WalkKeys(read, kept.keys[uuid])) return false;
    kept.accounts[uuid] = account;
  }
  if (!ReadMap(message, kept.stages) || !ReadMap(message, kept.floors) ||
      !ReadMap(message, kept.communities) || !ReadMap(message, kept.dyes))
    return false;
  // Older files end here.
  if (message.left() > 0 && !read(kept.settledSeason)) return false;
  // Nothing can fail from here on. Members not listed, such as rank and troubles, keep what the
  // options gave them.
  world.accounts = std::move(kept.accounts);
  world.keys = std::move(kept.keys);
  world.stages = std::move(kept.stages);
  world.floors = std::move(kept.floors);
  world.communities = std::move(kept.communities);
  world.dyes = std::move(kept.dyes);
  world.settledSeason = kept.settledSeason;
  world.lastUid = kept.lastUid;
  return true;
}
