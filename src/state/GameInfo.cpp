/*
 * Loads the data assets into the account store and connects other layers to it. On creation it
 * reads the tables, then sets the hooks through which configuration, facility, banner, save and
 * effect code reach the store. LoadTable can run again later, since the hooks look up the current
 * data at each call.
 */
#include "state/GameInfo.h"

#include "assets/config/battle_config.h"
#include "assets/config/game_config.h"
#include "assets/effects/EffectManager.h"
#include "assets/tables/load_table.h"
#include "core/CurrentGameConfig.h"
#include "core/FSaveData.h"
#include "core/device/BannerManager.h"
#include "net/records/facilities.h"
#include "state/server_time.h"
#include "state/times.h"

REGISTER_CLASS(GameInfo)

template <class Record>
Shared<Record> NewRecord() {
  return std::make_shared<Record>();
}
GameInfo::GameInfo() = default;
GameInfo::~GameInfo() = default;

// The empty table is static, so the reference stays valid and lookups before loading simply find
// no row.
const GameTable& Rows() {
  static const GameTable none;
  const GameInfo* store = GameInfo::Instance();
  return store && store->GameTable ? *store->GameTable : none;
}

void GameInfo::onCreated() {
  Super::onCreated();
  DontDestroyOnLoad();
  GameSupport::ForgetServerTime();
  LoadTable();
  FindGameConfig = [] { return Instance() ? Instance()->GameConfig.get() : nullptr; };
  PktInfoFacility::Piece::IsOver = [](DateTime serverTime) {
    return GameSupport::GetLocalTimeByServerTime(serverTime) < GameSupport::GetCurrentServerTime();
  };
  BannerManager::SetYouTubeLink = [](const std::string& link) { Instance()->YouTubeLink = link; };
  BannerManager::AddCurrentServerData = [] {
    BannerManager::Instance()->AddServerData(*Instance()->ServerData);
  };
  FSaveData::FindStageType = [](int32_t stageId) -> std::optional<eSTAGETYPE> {
    // An unknown stage gives no value, which callers can tell from a stage type of 0.
    const auto* stage = Rows().FindStage(stageId);
    return stage ? std::optional(static_cast<eSTAGETYPE>(stage->StageType)) : std::nullopt;
  };
  EffectManager::FindClientTable = [] { return Instance() ? Instance()->GameClientTable.get() : nullptr; };
}

void GameInfo::LoadTable() {
  // The old tables are kept before their fields are overwritten; otherwise the last owner could go
  // and leave pointers to their rows dangling. The first call stores two nulls.
  replacedTables_.push_back(GameTable);
  replacedTables_.push_back(GameClientTable);
  GameConfig = LoadConfiguration<::GameConfig>("System/GameConfig.asset");
  BattleConfig = LoadConfiguration<::BattleConfig>("System/BattleConfig.asset");
  GameTable = ::LoadTable<::GameTable>("System/Table/Game.asset");
  GameClientTable = ::LoadTable<::GameClientTable>("System/Table/GameClient.asset");
}
