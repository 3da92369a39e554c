#include "engine/store/settings.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <optional>
#include <unordered_map>
#include <variant>

#include "engine/base/log.h"
#include "engine/math/math.h"
#include "engine/store/files.h"
#include "engine/store/settings_file.h"

namespace engine::settings {

namespace fs = std::filesystem;

namespace {

// The lock belongs to the process that opened the file: another one has its own values in memory and would
// write them over these. Checkpoints wait for the disk, so only a log that has grown to 64 MB starts one by
// itself.
constexpr char kSetUp[] =
    "PRAGMA locking_mode=EXCLUSIVE;"
    "PRAGMA journal_mode=WAL;"
    "PRAGMA synchronous=NORMAL;"
    "PRAGMA wal_autocheckpoint=16384;"
    "CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, value) WITHOUT ROWID;";
constexpr int kLockPatience = 500;  // milliseconds; the program may just have been closed
constexpr int kPlainResult = 0xff;  // SQLite's results tell more in their other bits

using Value = std::variant<int32_t, float, std::string>;

struct KeyHash {
  using is_transparent = void;
  size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
};
template <class T>
using ByKey = std::unordered_map<std::string, T, KeyHash, std::equal_to<>>;
using Changes = ByKey<std::optional<Value>>;  // none: the key was erased

struct Closer {
  void operator()(sqlite3* database) const { sqlite3_close(database); }
  void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, Closer>;

ByKey<Value> values;
Changes changes;       // what the file doesn't have yet
Changes batchChanges;  // the same of the open batch; they join the others when it ends
Changes beforeBatch;   // what those keys held when it began
int32_t openBatches = 0;
bool writeWanted = false;
bool writeFailed = false;
bool copyIsOld = false;
std::string databaseFile;
std::unique_ptr<sqlite3, Closer> database;
Found howFound = Found::Sound;
bool playerMustHear = false;  // that something wasn't written
std::function<bool()> tellFailure;

void put(const std::string& key, const std::optional<Value>& value) {
  if (value)
    values.insert_or_assign(key, *value);
  else
    values.erase(key);
}

void change(std::string_view key, const std::optional<Value>& value) {
  const auto found = values.find(key);
  const bool isNew = found == values.end();
  if (isNew ? !value : value && *value == found->second) return;
  const std::string name(key);
  if (database) {
    (openBatches > 0 ? batchChanges : changes).insert_or_assign(name, value);
    if (openBatches > 0) beforeBatch.try_emplace(name, isNew ? std::nullopt : std::optional(found->second));
    writeWanted = true;
  }
  put(name, value);
}

// --- The file

int execute(const char* sql) { return sqlite3_exec(database.get(), sql, nullptr, nullptr, nullptr); }

Statement prepare(const char* sql) {
  sqlite3_stmt* statement = nullptr;
  sqlite3_prepare_v2(database.get(), sql, -1, &statement, nullptr);
  return Statement(statement);
}

std::string_view textColumn(sqlite3_stmt* row, int column) {
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
  return {text ? text : "", static_cast<size_t>(sqlite3_column_bytes(row, column))};
}

Value valueColumn(sqlite3_stmt* row, int column) {
  switch (sqlite3_column_type(row, column)) {
    case SQLITE_INTEGER: return sqlite3_column_int(row, column);
    case SQLITE_FLOAT: return static_cast<float>(sqlite3_column_double(row, column));
    case SQLITE_NULL: return std::nanf("");  // a file has no other way to hold it
    default: return std::string(textColumn(row, column));
  }
}

void bindText(sqlite3_stmt* statement, int place, std::string_view text) {
  sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
}
void bind(sqlite3_stmt* statement, int place, int32_t value) { sqlite3_bind_int(statement, place, value); }
void bind(sqlite3_stmt* statement, int place, float value) { sqlite3_bind_double(statement, place, value); }
void bind(sqlite3_stmt* statement, int place, const std::string& value) { bindText(statement, place, value); }

// Not every damage stands in the way of reading: it may just lose rows or mix them up.
bool isWhole() {
  const Statement check = prepare("PRAGMA integrity_check(1)");
  return check && sqlite3_step(check.get()) == SQLITE_ROW && textColumn(check.get(), 0) == "ok";
}

int readValues() {
  if (!isWhole()) return SQLITE_CORRUPT;
  const Statement rows = prepare("SELECT key, value FROM settings");
  if (!rows) return sqlite3_errcode(database.get());
  int result;
  while ((result = sqlite3_step(rows.get())) == SQLITE_ROW)
    values.emplace(textColumn(rows.get(), 0), valueColumn(rows.get(), 1));
  return result == SQLITE_DONE ? SQLITE_OK : result;
}

// A disk that can't read a part of the file tells an error of its own.
bool isDamage(int result) {
  const int plain = result & kPlainResult;
  return plain == SQLITE_CORRUPT || plain == SQLITE_NOTADB || result == SQLITE_IOERR_READ;
}

std::string copyOf(const std::string& file) { return file + ".copy"; }

bool exists(const std::string& file) {
  std::error_code ignored;
  return fs::exists(file, ignored);
}

uintmax_t sizeOf(const std::string& file) {  // 0 for none
  std::error_code error;
  const uintmax_t size = fs::file_size(file, error);
  return error ? 0 : size;
}

// SQLite takes an empty file for a new one and deletes its log. But a new one has neither a log nor a copy.
bool wasEmptied(const std::string& file) {
  return exists(file) && sizeOf(file) == 0 && sizeOf(file + "-wal") + sizeOf(copyOf(file)) > 0;
}

// SQLite gives its other files the rights of this one.
void makeFile(const std::string& file) {
  std::error_code error;
  const fs::path folder = fs::path(file).parent_path();
  if (fs::create_directories(folder, error)) fs::permissions(folder, fs::perms::owner_all, error);
  const int descriptor = ::open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (descriptor < 0) return;
  fchmod(descriptor, 0600);
  ::close(descriptor);
}

int openFile(const std::string& file) {
  if (wasEmptied(file)) return SQLITE_CORRUPT;
  makeFile(file);
  sqlite3* opened = nullptr;
  int result = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_EXRESCODE, nullptr);
  database.reset(opened);
  if (result != SQLITE_OK) return result;
  sqlite3_busy_timeout(opened, kLockPatience);
  result = execute(kSetUp);
  return result == SQLITE_OK ? readValues() : result;
}

void forget() {
  database.reset();
  databaseFile.clear();
  values.clear();
  changes.clear();
  batchChanges.clear();
  beforeBatch.clear();
  writeWanted = writeFailed = playerMustHear = copyIsOld = false;
}

// --- Damage

// The log goes first: left alone, it would be taken for that of the new file.
void putAside(const std::string& file) {
  std::string aside = file + ".damaged";
  for (int32_t n = 2; exists(aside) || exists(aside + "-wal"); ++n)
    aside = file + ".damaged" + std::to_string(n);
  std::error_code error;
  fs::rename(file + "-wal", aside + "-wal", error);
  fs::rename(file, aside, error);
  log::warn("The settings in {0} are damaged, and are now in {1}", file, aside);
}

bool restoreCopy(const std::string& file) {
  if (sizeOf(copyOf(file)) == 0) return false;
  std::error_code error;
  fs::remove(file + "-wal", error);
  fs::rename(copyOf(file), file, error);
  return !error;
}

// Row by row, so that no damage gets into it unseen.
void renewCopy() {
  const std::string beside = copyOf(databaseFile) + ".new";
  std::error_code error;
  fs::remove(beside, error);
  makeFile(beside);
  const Statement copy = prepare("VACUUM INTO ?");
  if (copy) bindText(copy.get(), 1, beside);
  const bool isGood = copy && sqlite3_step(copy.get()) == SQLITE_DONE && files::flush(beside);
  if (isGood) fs::rename(beside, copyOf(databaseFile), error);
  copyIsOld = !isGood || error;
  if (copyIsOld) fs::remove(beside, error);
}

// --- Writing

bool writeAll(const Changes& all) {
  const Statement put = prepare("INSERT OR REPLACE INTO settings (key, value) VALUES (?, ?)");
  const Statement remove = prepare("DELETE FROM settings WHERE key = ?");
  bool good = put && remove;
  for (auto change = all.begin(); good && change != all.end(); ++change) {
    const auto& [key, value] = *change;
    sqlite3_stmt* statement = value ? put.get() : remove.get();
    bindText(statement, 1, key);
    if (value) std::visit([&](const auto& v) { bind(statement, 2, v); }, *value);
    good = sqlite3_step(statement) == SQLITE_DONE;
    sqlite3_reset(statement);
  }
  return good;
}

// What waits, and then the changes of a batch, which are later.
bool writeTransaction(const Changes& ofBatch = {}) {
  const bool good = execute("BEGIN IMMEDIATE") == SQLITE_OK && writeAll(changes) && writeAll(ofBatch) &&
                    execute("COMMIT") == SQLITE_OK;
  if (good) {
    changes.clear();
    writeFailed = false;
    copyIsOld = true;
    return true;
  }
  if (!std::exchange(writeFailed, true))
    log::error("The settings can't be written: {0}", sqlite3_errmsg(database.get()));
  execute("ROLLBACK");
  return false;
}

void tellPlayer() {
  const auto tell = tellFailure;
  playerMustHear = tell && !tell();
}

}  // namespace

bool has(std::string_view key) { return values.contains(key); }

int32_t getInt(std::string_view key, int32_t fallback) {
  const auto found = values.find(key);
  if (found == values.end()) return fallback;
  if (const auto* number = std::get_if<float>(&found->second)) return toInt(*number);
  const auto* integer = std::get_if<int32_t>(&found->second);
  return integer ? *integer : fallback;
}

float getFloat(std::string_view key, float fallback) {
  const auto found = values.find(key);
  if (found == values.end()) return fallback;
  if (const auto* integer = std::get_if<int32_t>(&found->second)) return static_cast<float>(*integer);
  const auto* number = std::get_if<float>(&found->second);
  return number ? *number : fallback;
}

std::string getText(std::string_view key, std::string_view fallback) {
  const auto found = values.find(key);
  const auto* text = found == values.end() ? nullptr : std::get_if<std::string>(&found->second);
  return text ? *text : std::string(fallback);
}

void setInt(std::string_view key, int32_t value) { change(key, value); }
void setFloat(std::string_view key, float value) { change(key, value); }
void setText(std::string_view key, std::string_view value) { change(key, std::string(value)); }
void erase(std::string_view key) { change(key, std::nullopt); }

void eraseAll() {
  std::vector<std::string> keys;
  for (const auto& [key, value] : values) keys.push_back(key);
  for (const std::string& key : keys) erase(key);
}

void flush() { writeWanted = true; }

Batch::Batch() { ++openBatches; }

Batch::~Batch() {
  if (--openBatches > 0) return;
  batchChanges.merge(changes);  // where both changed a key, the batch was later
  changes = std::exchange(batchChanges, {});
  beforeBatch.clear();
  writeWanted = true;
}

bool storeBatch() {
  if (openBatches > 1 || batchChanges.empty()) return true;
  const bool isStored = writeTransaction(batchChanges);
  if (!isStored)
    for (const auto& [key, value] : beforeBatch) put(key, value);
  batchChanges.clear();
  beforeBatch.clear();
  if (!isStored) tellPlayer();
  return isStored;
}

void setFailureHandler(std::function<bool()> tell) { tellFailure = std::move(tell); }
Found found() { return howFound; }
bool isUsable() { return howFound != Found::InUse && howFound != Found::Unusable; }
void playerWasTold() { howFound = Found::Sound; }

bool open(const std::string& file) {
  close();
  howFound = Found::Sound;
  if (file.empty()) return true;
  if (!exists(file) && restoreCopy(file)) howFound = Found::Repaired;  // killed while it was repaired
  int result = openFile(file);
  while (isDamage(result)) {
    forget();
    putAside(file);
    howFound = restoreCopy(file) ? Found::Repaired : Found::Lost;
    result = openFile(file);
  }
  if (result == SQLITE_OK) {
    databaseFile = file;
    if (howFound == Found::Repaired) renewCopy();
    return true;
  }
  const bool isInUse = (result & kPlainResult) == SQLITE_BUSY;
  howFound = isInUse ? Found::InUse : Found::Unusable;
  if (isInUse)
    log::error("The settings in {0} are in use; the program seems to run already", file);
  else
    log::error("The settings in {0} can't be opened: {1}", file, sqlite3_errstr(result));
  forget();
  return false;
}

void writeChanges() {
  if (playerMustHear) tellPlayer();
  if (!std::exchange(writeWanted, false) || changes.empty()) return;
  const bool isNews = !writeFailed;
  if (!writeTransaction() && isNews) tellPlayer();
}

void checkpoint() {
  flush();
  writeChanges();
  if (!database) return;
  sqlite3_wal_checkpoint_v2(database.get(), nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
  if (copyIsOld) renewCopy();
}

void close() {
  checkpoint();
  forget();
}

}  // namespace engine::settings
