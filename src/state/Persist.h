#pragma once
// Saving records of the account in the settings store, and reading them back.
//
//   struct ItemData : Persistent<ItemData> {
//     void Persist(Saved& saved, int32_t n) {
//       saved("ItemData_TableID_", n, TableID);
//       if (saved.isLoading()) TableData = Rows().FindItem(TableID);
//     }
//   };
//   item.SaveData(3);  item.LoadData(3);
//
// One list of keys serves both ways. Numbers of 64 bits are kept as their low 32, dates to the second, bools
// as "True" or "False", bytes as Base64. What is missing or damaged reads as 0, none, false or empty.

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "core/prelude.h"
#include "engine/store/settings.h"
#include "state/records/shared.h"

class Saved {
 public:
  enum class Way { Save, Load };
  // What was saved last of the records of lists, by the key of their length: a digest of each field with its
  // key. With it only fields that changed are written. It is void once the store was emptied.
  using Fields = std::vector<uint64_t>;
  using Memory = std::unordered_map<std::string, std::vector<Fields>>;

  explicit Saved(Way way, Memory* memory = nullptr) : way_(way), memory_(memory) {}
  bool isLoading() const { return way_ == Way::Load; }

  template <class T>
  void operator()(std::string_view key, int32_t n, T& field) {
    if (!isSavedAlready(key, n, field)) (*this)(numbered(key, n), field);
  }
  template <class T>
  void operator()(const std::string& key, T& field) {
    if (isLoading()) field = nothing<T>();
    kept(key, field);
  }

  // An array: each entry behind the number of its record and its own, as in "GemData_RandOptID_3_0".
  template <class T, size_t N>
  void operator()(std::string_view key, int32_t n, std::array<T, N>& fields) {
    if (isSavedAlready(key, n, fields)) return;
    const std::string entry = numbered(key, n) + "_";
    for (size_t i = 0; i < N; ++i) (*this)(numbered(entry, static_cast<int32_t>(i)), fields[i]);
  }

  // The same, but a field whose key is missing keeps what it holds.
  template <class T>
  void kept(std::string_view key, int32_t n, T& field) {
    if (!isSavedAlready(key, n, field)) kept(numbered(key, n), field);
  }
  template <class T>
  void kept(const std::string& key, T& field) {
    if (!isLoading()) return save(key, field);
    if (!settings::has(key)) return;
    ++found_;
    load(key, field);
  }

  // A list: its length under a key of its own, then its entries, whose Persist gets `n` and their position.
  // What is loaded ends at the first entry that was never saved, whatever length a damaged store claims.
  template <class Record, class... Index>
  void list(const std::string& lengthKey, SharedList<Record>& records, Index... n) {
    auto length = static_cast<int32_t>(records.size());
    kept(lengthKey, length);
    if (!isLoading()) return saveAll(lengthKey, records, n...);
    records.clear();
    for (int32_t i = 0; i < length; ++i) {
      const int64_t before = found_;
      auto record = std::make_shared<Record>();
      record->Persist(*this, n..., i);
      if (found_ == before) return;
      records.push_back(std::move(record));
    }
  }

  // The saved length of a list: nothing sensible is longer than `most`.
  static int32_t count(const std::string& key, int32_t most) {
    const int32_t saved = settings::getInt(key);
    return saved < 0 ? 0 : saved < most ? saved : most;
  }

  static std::string numbered(std::string_view key, int32_t n) {
    return std::string(key) + std::to_string(n);
  }

 private:
  template <class T>
  static T nothing() {
    if constexpr (std::is_same_v<T, Block>)
      return std::make_shared<const std::vector<uint8_t>>();
    else
      return T{};
  }
  template <class Record, class... Index>
  void saveAll(const std::string& lengthKey, SharedList<Record>& records, Index... n) {
    if (!memory_) {  // also the list of a record whose fields are remembered
      for (size_t i = 0; i < records.size(); ++i) records[i]->Persist(*this, n..., static_cast<int32_t>(i));
      return;
    }
    std::vector<Fields>& known = (*memory_)[lengthKey];
    known.resize(records.size());
    for (size_t i = 0; i < records.size(); ++i) {
      Saved record(Way::Save);
      record.fields_ = &known[i];
      records[i]->Persist(record, n..., static_cast<int32_t>(i));
      known[i].resize(record.at_);  // what is beyond may be saved otherwise next time
    }
  }

  template <class T>
  bool isSavedAlready(std::string_view key, int32_t n, const T& field) {
    if (!fields_) return false;
    const uint64_t now =
        mixed(mixed(std::hash<std::string_view>()(key), static_cast<uint64_t>(n)), digest(field));
    if (at_ == fields_->size()) fields_->push_back(0);
    return std::exchange((*fields_)[at_++], now) == now;
  }
  template <class T>
  static uint64_t digest(const T& field) {
    if constexpr (std::is_same_v<T, Block>)
      return field ? std::hash<std::string_view>()(
                         {reinterpret_cast<const char*>(field->data()), field->size()})
                   : 0;
    else if constexpr (std::is_same_v<T, DateTime>)
      return static_cast<uint64_t>(field.ticks());
    else
      return std::hash<T>()(field);
  }
  template <class T, size_t N>
  static uint64_t digest(const std::array<T, N>& fields) {
    uint64_t all = 0;
    for (const T& field : fields) all = mixed(all, digest(field));
    return all;
  }
  static uint64_t mixed(uint64_t digest, uint64_t value) {
    digest = (digest ^ value) * 0x9E3779B97F4A7C15u;
    return digest ^ digest >> 32;
  }

  template <class T>
  static void save(const std::string& key, const T& field) {
    if constexpr (std::is_same_v<T, std::string>)
      settings::setText(key, field);
    else if constexpr (std::is_same_v<T, bool>)
      settings::setText(key, field ? "True" : "False");
    else if constexpr (std::is_same_v<T, DateTime>)
      settings::setText(key, toText(field));
    else if constexpr (std::is_same_v<T, Block>)
      settings::setText(key, field ? base64Encode(std::string(field->begin(), field->end())) : "");
    else if constexpr (std::is_same_v<T, float>)
      settings::setFloat(key, field);
    else
      settings::setInt(key, static_cast<int32_t>(field));
  }
  template <class T>
  static void load(const std::string& key, T& field) {
    if constexpr (std::is_same_v<T, std::string>) {
      field = settings::getText(key);
    } else if constexpr (std::is_same_v<T, bool>) {
      field = equalIgnoringCase(settings::getText(key), "true");
    } else if constexpr (std::is_same_v<T, DateTime>) {
      field = dateTimeFromText(settings::getText(key));
    } else if constexpr (std::is_same_v<T, Block>) {
      const std::string bytes = base64Decode(settings::getText(key)).value_or("");
      field = std::make_shared<std::vector<uint8_t>>(bytes.begin(), bytes.end());
    } else if constexpr (std::is_same_v<T, float>) {
      field = settings::getFloat(key);
    } else {
      field = static_cast<T>(settings::getInt(key));
    }
  }

  Way way_;
  Memory* memory_;
  Fields* fields_ = nullptr;  // of the record that is being saved
  size_t at_ = 0;             // its next one
  int64_t found_ = 0;         // keys that existed
};

// Gives a record with Persist() its SaveData and LoadData. Most take the record's position in its list.
template <class Record>
class Persistent {
 public:
  template <class... Index>
  void SaveData(Index... n) {
    Saved saved(Saved::Way::Save);
    static_cast<Record*>(this)->Persist(saved, n...);
  }
  template <class... Index>
  void LoadData(Index... n) {
    Saved saved(Saved::Way::Load);
    static_cast<Record*>(this)->Persist(saved, n...);
  }
};
