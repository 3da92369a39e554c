/*
 * Loads the texts of one language into a dictionary and hands them out by number. On creation the
 * stored language is read, or chosen and stored at the first start, and InitLocalize then fills
 * the dictionary from the string table. Since only one language is held at a time, a change means
 * loading again.
 */
#include "core/FLocalizeString.h"

#include "assets/tables/load_table.h"
#include "core/AppMgr.h"
#include "core/FLocalizeText.h"
#include "core/StringTable.h"
#include "engine/asset/assets.h"
#include "engine/store/settings.h"
#include "engine/text/number_marks.h"
#include "engine/ui/font.h"

static const std::string& textIn(eLANGUAGE language, const sheets::String::Param& row) {
  using Row = sheets::String::Param;
#define COLUMN(member, ...) &Row::Text_##member,
  // The columns stand in the order of LANGUAGES and are picked by the number of the language, so
  // both must agree.
  constexpr std::string Row::*kColumns[] = {LANGUAGES(COLUMN)};
#undef COLUMN
  return row.*kColumns[toNumber(language)];
}

bool FLocalizeString::IsJapanService() {
  const AppMgr* app = AppMgr::Instance();
  return app && app->configData && app->configData->m_ServiceType == Config::eServiceType::Japan;
}

void FLocalizeString::onInstance() {
  const std::string_view key = enumMember(SAVETYPE::LANGUAGE);
  // Only without a stored choice does the device decide; if it names no language, the kind of
  // service does.
  if (!settings::has(key))
    settings::setInt(
        key, toNumber(LanguageOfDevice().value_or(IsJapanService() ? eLANGUAGE::JPN : eLANGUAGE::ENG)));
  InitLocalize(static_cast<eLANGUAGE>(settings::getInt(key)));
}

// The title has to speak before any bundle is there: its texts come with the program.
static std::shared_ptr<const StringTable> loadTexts() {
  if (auto table = LoadTable<StringTable>("System/Table/String.asset")) return table;
  const auto* own = ResourceMgr::LoadResourceFromCache<TableAsset>("System/String");
  return own ? ReadTable<StringTable>(*own) : nullptr;
}

void FLocalizeString::InitLocalize(eLANGUAGE e) {
  StringDic.clear();
  // This must be set before the rows are read, because textIn picks the column by it.
  eLanguage = LanguageOf(e).id;
  setNumberMarks(eLanguage == eLANGUAGE::ESP ? ".," : ",.");
  // For labels that no localisation looks after: one screen has one typeface.
  if (auto* font = assets::loadBuiltIn<Font>(enumMember(eLanguage))) Font::setStandard(font);
  const auto table = loadTexts();
  // Without a table the dictionary stays empty, and GetText gives empty texts.
  if (!table) return;
  StringDic.reserve(table->Strings.size());
  // When an ID occurs twice, emplace keeps the first row.
  for (const sheets::String::Param& row : table->Strings) StringDic.emplace(row.ID, textIn(eLanguage, row));
}

void FLocalizeString::SaveLanguage() {
  settings::setInt(enumMember(SAVETYPE::LANGUAGE), toNumber(eLanguage));
}

std::string FLocalizeString::GetText(int32_t id) const {
  const auto found = StringDic.find(id);
  return found == StringDic.end() ? std::string() : found->second;
}

void FLocalizeString::SetLabel(Label* label, std::string_view text) {
  if (!label) return;
  // The component beside the label goes first, because it also sets font and size; a bare label
  // gets only the text.
  if (FLocalizeText* localized = label->get<FLocalizeText>())
    localized->SetLabel(text);
  else
    label->setText(std::string(text));
}
