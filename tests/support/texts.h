/*
 * Packs the given texts into a String table, opens it from memory as the bundle "system" and
 * starts the localization in English; the destructor releases the texts before it closes the
 * bundle.
 */
#pragma once
// Texts of the game for as long as this lives, in English: {{5, "{0} of {1}"}}.

#include <utility>
#include <vector>

#include "core/FLocalizeString.h"
#include "core/StringTable.h"
#include "engine/asset/assets.h"
#include "support/stored_table.h"

class OpenTexts {
 public:
  explicit OpenTexts(const std::vector<std::pair<int32_t, const char*>>& texts) {
    std::string rows;
    for (const auto& [id, text] : texts)
      rows += (rows.empty() ? "" : ", ") + fillIn(R"({"ID": {0}, "Text_ENG": "{1}"})", id, text);
    BundleWriter writer;
    writer.add("table", "String", storedTable<StringTable>(R"({"Strings": [)" + rows + "]}"), false);
    assets::open("system", Bundle::openBytes(writer.bytes()));
    FLocalizeString::Instance()->InitLocalize(eLANGUAGE::ENG);
  }
  ~OpenTexts() {
    FLocalizeString::Release();
    assets::close("system");
  }
  // A copy's destructor would end the texts while the other object still stands for them.
  OpenTexts(const OpenTexts&) = delete;
};
