#pragma once
// The names under which records stand in the settings of players. They may never change.

#include <gtest/gtest.h>

#include <string>
#include <string_view>
#include <vector>

#include "engine/store/settings.h"
#include "engine/text/text.h"

// "#" in a key is the record's number. The keys hold 1, 2, 3 and so on when the record is loaded, and have to
// hold them again when it is saved.
template <class Record>
void expectKeys(const std::vector<std::string_view>& keys) {
  const auto numbered = [](std::string_view key, std::string_view n) {
    return engine::replaceAll(key, "#", n);
  };
  int32_t value = 0;
  for (const std::string_view key : keys) engine::settings::setInt(numbered(key, "12"), ++value);
  Record record;
  record.LoadData(12);
  record.SaveData(34);
  value = 0;
  for (const std::string_view key : keys)
    EXPECT_EQ(engine::settings::getInt(numbered(key, "34")), ++value) << key;
}
