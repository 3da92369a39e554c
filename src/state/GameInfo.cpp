#include "state/GameInfo.h"

#include "assets/effects/EffectManager.h"
#include "assets/tables/load_table.h"
#include "core/CurrentGameConfig.h"
#include "net/records/facilities.h"
#include "rules/times.h"

REGISTER_CLASS(GameInfo)

namespace {

template <class Config>
std::shared_ptr<const Config> loadConfig(std::string_view path) {
  const auto* file = assets::load<FileAsset>("system", path);
  if (!file) return nullptr;
  PlainReader reader;
  auto config = std::make_shared<Config>();
  readFields(Json::parse(file->bytes()), *config, reader);
  for (const ContentError& error : reader.errors) log::error("{0}:{1}: {2}", path, error.line, error.what);
  return config;
}

}  // namespace

void GameInfo::onCreated() {
  DontDestroyOnLoad();
  LoadTable();
  FindGameConfig = [] { return Instance() ? Instance()->GameConfig.get() : nullptr; };
  PktInfoFacility::Piece::IsOver = [](DateTime serverTime) {
    return GameSupport::GetLocalTimeByServerTime(serverTime) < GameSupport::GetCurrentServerTime();
  };
  EffectManager::FindClientTable = [] { return Instance() ? Instance()->GameClientTable.get() : nullptr; };
}

void GameInfo::LoadTable() {
  replacedTables_.push_back(GameTable);
  replacedTables_.push_back(GameClientTable);
  GameConfig = loadConfig<::GameConfig>("System/GameConfig.asset");
  BattleConfig = loadConfig<::BattleConfig>("System/BattleConfig.asset");
  GameTable = ::LoadTable<::GameTable>("System/Table/Game.asset");
  GameClientTable = ::LoadTable<::GameClientTable>("System/Table/GameClient.asset");
}
