#include "core/FLocalizeString.h"

#include "assets/tables/load_table.h"
#include "core/AppMgr.h"
#include "core/FLocalizeText.h"
#include "core/StringTable.h"
#include "engine/device/device.h"
#include "engine/store/settings.h"

static eLANGUAGE deviceLanguage() {
  switch (device::language()) {
    case SystemLanguage::Chinese:
    case SystemLanguage::ChineseTraditional: return eLANGUAGE::CHT;
    case SystemLanguage::ChineseSimplified: return eLANGUAGE::CHS;
    case SystemLanguage::English: return eLANGUAGE::ENG;
    case SystemLanguage::Korean: return eLANGUAGE::KOR;
    case SystemLanguage::Spanish: return eLANGUAGE::ESP;
    case SystemLanguage::Japanese: return eLANGUAGE::JPN;
    case SystemLanguage::Other: break;
  }
  return FLocalizeString::IsJapanService() ? eLANGUAGE::JPN : eLANGUAGE::ENG;
}

static const std::string& textIn(eLANGUAGE language, const sheets::String::Param& row) {
  switch (language) {
    case eLANGUAGE::KOR: return row.Text_KOR;
    case eLANGUAGE::JPN: return row.Text_JPN;
    case eLANGUAGE::ENG: return row.Text_ENG;
    case eLANGUAGE::CHS: return row.Text_CHS;
    case eLANGUAGE::CHT: return row.Text_CHT;
    case eLANGUAGE::ESP: return row.Text_ESP;
  }
  return row.Text_ENG;  // a stored setting may name a language that there isn't
}

bool FLocalizeString::IsJapanService() {
  const AppMgr* app = AppMgr::Instance();
  return app && app->configData && app->configData->m_ServiceType == Config::eServiceType::Japan;
}

void FLocalizeString::onInstance() {
  const std::string_view key = enumMember(SAVETYPE::LANGUAGE);
  if (!settings::has(key)) settings::setInt(key, toNumber(deviceLanguage()));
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
  eLanguage = e;
  const auto table = loadTexts();
  if (!table) return;
  StringDic.reserve(table->Strings.size());
  for (const sheets::String::Param& row : table->Strings) StringDic.emplace(row.ID, textIn(e, row));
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
  if (FLocalizeText* localized = label->get<FLocalizeText>())
    localized->SetLabel(text);
  else
    label->setText(std::string(text));
}
