#include "core/FLocalizeString.h"

#include "core/AppMgr.h"
#include "core/FLocalizeText.h"
#include "engine/asset/assets.h"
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

// A stored setting may name a language that there isn't.
static std::string columnOf(eLANGUAGE language) {
  const std::string_view name = enumMember(language);
  return format("Text_{0}", name.empty() ? enumMember(eLANGUAGE::ENG) : name);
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

void FLocalizeString::InitLocalize(eLANGUAGE e) {
  StringDic.clear();
  eLanguage = e;
  const auto* table = assets::load<FileAsset>("system", "System/Table/String.asset");
  if (!table) return;
  const Json rows = Json::parse(table->bytes())["Strings"];
  const std::string column = columnOf(e);
  StringDic.reserve(rows.size());
  for (const Json& row : rows.items()) StringDic.emplace(row["ID"].int32(), row[column].string());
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
