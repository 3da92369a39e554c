// The party of the tower: one fights at a time, and badges make them stronger.

#include "assets/config/battle_config.h"
#include "assets/config/game_config.h"
#include "assets/effects/EffectManager.h"
#include "assets/effects/HUDResMgr.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/WorldStage.h"
#include "battle/world/factory.h"
#include "core/util/layers.h"
#include "engine/text/enum_names.h"
#include "rules/arena_power.h"
#include "rules/collection_bonuses.h"
#include "state/GameInfo.h"

// What a badge's option raises; the last part of its row's EffectType.
ENUM(eBadgeOptType, int32_t, None = 0, StartCharUp = 9, MidCharUp = 10, LastCharUp = 11, CharHPUp = 12,
     CharATKUp = 13, CharDEFUp = 14, CharCRIUp = 15)

// --- Who comes along

Player* WorldStage::MakeAlly(size_t slot) {
  const auto ally = GameInfo::Instance()->ListAllyPlayerData[slot];
  if (!ally || (!ally->MyCharData && !ally->FriendCharData)) return nullptr;
  const auto ofFriend = ally->MyCharData ? nullptr : ally->FriendCharData;
  ::Player* player =
      GameSupport::CreatePlayer(ofFriend ? ofFriend->CharData : ally->MyCharData, ofFriend != nullptr, false);
  if (!player) return nullptr;
  player->CharIndexInTower = static_cast<int32_t>(slot);
  if (ofFriend) {
    player->FriendCharData = ofFriend;
    player->SetAction(false, ofFriend->CardList);
    player->SetStatsForPVPOpponent(*ofFriend, player->CharIndexInTower,
                                   GameSupport::GetTotalCardFormationEffectValue() / 100,
                                   GameSupport::GetTotalWeaponDepotEffectValue() / 100);
    if (player->costumeUnit)
      player->costumeUnit->SetCostume(ofFriend->CharData.get(), ofFriend->MainWeaponData.get(),
                                      ofFriend->SubWeaponData.get());
    player->GetBones();
  }
  AddPartyOptions(*player);
  return player;
}

bool WorldStage::InitPlayersInTower() {
  ListTempPlayerInTower.clear();
  for (size_t slot = 0; slot < GameInfo::Instance()->ListAllyPlayerData.size(); ++slot)
    ListTempPlayerInTower.emplace_back(MakeAlly(slot));
  SetBadgeStats(ListTempPlayerInTower, GameSupport::GetEquipTowerBadgeList());
  ListPlayer = ListTempPlayerInTower;
  std::erase_if(ListPlayer, [](const ::Player* player) { return !player; });
  mCurrentPlayerIndex_ = 0;
  if (ListPlayer.empty()) return false;

  Player = ListPlayer.front();
  Player->ReInitPlayerUI(Player->curHp, Player->curSp);
  for (const eLayer layer : {eLayer::Enemy, eLayer::EnemyGate})
    Utility::SetPhysicsLayerCollision(eLayer::Player, layer);
  if (InGameCamera) InGameCamera->SetPlayer(Player);
  for (::Player* player : ListPlayer) {
    PlacePlayer(*player);
    player->object()->setActive(false);
    if (player != Player) player->ShowWeapon(false);
  }
  if (InGameCamera) InGameCamera->SetInitialDefaultMode();
  return true;
}

// --- Who falls gives way to the next

void WorldStage::EndGame(eEventType eventType) {
  const bool fallsInTower = TowerStageData && eventType == eEventType::EVENT_GAME_PLAYER_DEAD;
  if (!fallsInTower || ++mCurrentPlayerIndex_ >= ListPlayer.size()) return Super::EndGame(eventType);
  ProcessingEnd = false;
  ChangePlayer();
  if (EnemyMgr) EnemyMgr->AllEnemyRetarget();
}

void WorldStage::ChangePlayer() {
  const Ref<::Player> old = ListPlayer[mCurrentPlayerIndex_ - 1];
  HUDResMgr::Instance()->HideAllDamageText(old);
  old->DeactivateAllPlayerMinion();
  old->Deactivate();
  old->OnEndGame();

  Player = ListPlayer[mCurrentPlayerIndex_];
  Player->AddInputController();
  Player->Activate();
  Player->SetInitialPosition(old->posOnGround, old->object()->worldRotation(), Player->scale);
  Player->ReInitPlayerUI(Player->curHp, old->curSp);
  Player->ShowMesh(true);
  Player->OnGameStart();
  Player->OnMissionStart();
  if (UIPlay) {
    UIPlay->ClearSkillNames();
    UIPlay->SetWidgetsAlpha(1, false);
  }
  Player->CopyEnemyNavigators(*old);
  Player->CopyNextBattleAreaNavigator(*old);
  Player->CopyOtherObjectNavigator(*old);
  Player->ChangeInputController(old);
  if (InGameCamera) InGameCamera->SetPlayer(Player);

  constexpr int32_t kArrival = 10006;
  EffectManager::Instance()->Play(Player, kArrival, EffectManager::eType::Common, 0, false, false);
  ActionEvent throwBack;
  throwBack.eventType = eEventType::EVENT_ACTION_HIT_KNOCKBACK_ATTACK;
  throwBack.eventSubject = eEventSubject::ActiveEnemies;
  throwBack.sender = Player;
  EventMgr::Instance()->SendEvent(throwBack);
  InvinciblePlayer = true;
  callLater(&WorldStage::ReleaseInvinciblePlayer,
            GameInfo::Instance()->BattleConfig->ChangePlayerInvincibleTime);
}

// --- Badges

void WorldStage::SetBadgeStats(::Player* player) {
  std::vector<Ref<::Player>> alone(ListTempPlayerInTower.size());
  for (size_t slot = 0; slot < alone.size(); ++slot)
    if (ListTempPlayerInTower[slot] == player) alone[slot] = player;
  SetBadgeStats(alone, GameSupport::GetEquipTowerBadgeList());
}

void WorldStage::SetBadgeStats(const std::vector<Ref<::Player>>& players,
                               const SharedList<BadgeData>& badges) const {
  if (badges.empty()) return;
  struct Before {
    float life = 0, attack = 0, defence = 0, critical = 0;
  };
  std::vector<Before> before;  // several options add up, but none raises another
  for (const ::Player* one : players)
    before.push_back(one ? Before{one->maxHp, one->attackPower, one->defenceRate, one->criticalRate}
                         : Before{});

  const GameInfo& account = *GameInfo::Instance();
  const int32_t mainOption = badges.front() ? badges.front()->OptID[0] : 0;
  const auto mainCount =
      static_cast<size_t>(mainOption > 0 ? GameSupport::GetMainOptEquipCnt(badges, mainOption) : 0);
  const std::vector<float>& setRates = account.GameConfig->BadgeSetAddRate;

  const auto raise = [&](eBadgeOptType kind, float rate) {
    for (size_t slot = 0; slot < players.size(); ++slot) {
      ::Player* player = players[slot];
      if (!player) continue;
      using enum eBadgeOptType;
      const bool isItsTurn = toNumber(kind) - toNumber(StartCharUp) == static_cast<int32_t>(slot);
      if (kind == CharHPUp || isItsTurn) player->AddMaxHp(before[slot].life, rate);
      if (kind == CharATKUp || isItsTurn) player->AddAttackPower(before[slot].attack, rate);
      if (kind == CharDEFUp) player->AddDefenceRate(before[slot].defence, rate);
      if (kind == CharCRIUp) player->AddCriticalRate(before[slot].critical, rate);
    }
  };
  for (const auto& badge : badges) {
    if (!badge) continue;
    for (size_t i = 0; i < badge->OptID.size(); ++i) {
      const auto* row = badge->OptID[i] >= 1 ? account.GameTable->FindBadgeOpt(badge->OptID[i]) : nullptr;
      if (!row) continue;
      float rate = static_cast<float>(row->IncEffectValue * (badge->OptVal[i] + badge->Level)) / 1000;
      if (badge->OptID[i] == mainOption && mainCount < setRates.size()) rate += rate * setRates[mainCount];
      const size_t underscore = row->EffectType.find('_');
      const std::string name = underscore == std::string::npos ? "" : row->EffectType.substr(underscore + 1);
      raise(enumValue(name, eBadgeOptType::None), rate);
    }
  }
}
