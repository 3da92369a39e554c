#pragma once
// Saving records of the account in the settings store, and reading them back.
//
//   void WeaponData::Persist(Saved& saved, int32_t n) {
//     saved("WeaponData_UID_", n, WeaponUID);
//     saved("WeaponData_TableID_", n, TableID);
//   }
//
// One list of keys serves both ways. Numbers of 64 bits are kept as their low 32, dates to the second, bools
// as "True" or "False", bytes as Base64; a value that can't be read leaves the field as it is.

#include <array>
#include <string>
#include <string_view>

#include "core/prelude.h"
#include "engine/store/settings.h"

class Saved {
 public:
  enum class Way { Save, Load };
  explicit Saved(Way way) : way_(way) {}
  bool isLoading() const { return way_ == Way::Load; }

  template <class T>
  void operator()(std::string_view key, int32_t n, T& field) {
    (*this)(format("{0}{1}", key, n), field);
  }

  template <class T>
  void operator()(const std::string& key, T& field) {
    if (!isLoading())
      save(key, field);
    else if (settings::has(key))
      load(key, field);
  }

  // The saved length of a list: nothing sensible is longer than `most`.
  static int32_t count(const std::string& key, int32_t most) {
    const int32_t saved = settings::getInt(key);
    return saved < 0 ? 0 : saved < most ? saved : most;
  }

 private:
  template <class T>
  static void save(const std::string& key, const T& field) {
    if constexpr (std::is_same_v<T, std::string>)
      settings::setText(key, field);
    else if constexpr (std::is_same_v<T, bool>)
      settings::setText(key, toText(field));
    else if constexpr (std::is_same_v<T, DateTime>)
      settings::setText(key, toText(field));
    else if constexpr (std::is_same_v<T, float>)
      settings::setFloat(key, field);
    else
      settings::setInt(key, static_cast<int32_t>(field));
  }
  template <class T>
  static void load(const std::string& key, T& field) {
    if constexpr (std::is_same_v<T, std::string>)
      field = settings::getText(key);
    else if constexpr (std::is_same_v<T, bool>)
      field = equalIgnoringCase(settings::getText(key), "true");
    else if constexpr (std::is_same_v<T, DateTime>)
      field = dateTimeFromText(settings::getText(key));
    else if constexpr (std::is_same_v<T, float>)
      field = settings::getFloat(key);
    else
      field = static_cast<T>(settings::getInt(key));
  }
  Way way_;
};
