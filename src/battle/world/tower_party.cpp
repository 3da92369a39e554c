// The party of the tower: one fights at a time, and badges make them stronger.

#include "assets/config/battle_config.h"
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
#include "battle/world/party_bonuses.h"
#include "core/util/layers.h"
#include "rules/collection_bonuses.h"
#include "state/GameInfo.h"

// --- Who comes along

Player* WorldStage::MakeAlly(size_t slot) {
  const auto ally = account().ListAllyPlayerData[slot];
  // A slot with neither character stays empty. When both are there, one's own goes first and the
  // friend's is ignored.
  if (!ally || (!ally->MyCharData && !ally->FriendCharData)) return nullptr;
  const auto ofFriend = ally->MyCharData ? nullptr : ally->FriendCharData;
  ::Player* player =
      GameSupport::CreatePlayer(ofFriend ? ofFriend->CharData : ally->MyCharData, ofFriend != nullptr, false);
  if (!player) return nullptr;
  // Must be set before the friend's stats, which are worked out with this index.
  player->CharIndexInTower = static_cast<int32_t>(slot);
  if (ofFriend) {
    player->FriendCharData = ofFriend;
    player->SetAction(false, ofFriend->CardList);
    player->SetStatsForPVPOpponent(*ofFriend, player->CharIndexInTower,
                                   GameSupport::GetTotalCardFormationEffectValue() / 100,
                                   GameSupport::GetTotalWeaponDepotEffectValue() / 100);
    // CreatePlayer leaves a friend undressed, so the costume is put on here with both weapons, and
    // the bones are fetched after it.
    if (player->costumeUnit)
      player->costumeUnit->SetCostume(ofFriend->CharData.get(), ofFriend->MainWeaponData.get(),
                                      ofFriend->SubWeaponData.get());
    player->GetBones();
  }
  AddPartyOptions(*player);
  return player;
}

bool WorldStage::InitPlayersInTower() {
  // Two lists come out of this. ListTempPlayerInTower keeps a gap for each empty slot, as badges
  // go by slot, and ListPlayer closes the gaps, as the order of fighting does. Slots A, none, B
  // give [A, null, B] and [A, B], and mCurrentPlayerIndex_ counts in the second.
  ListTempPlayerInTower.clear();
  for (size_t slot = 0; slot < account().ListAllyPlayerData.size(); ++slot)
    ListTempPlayerInTower.emplace_back(MakeAlly(slot));
  AddBadgeStats(ListTempPlayerInTower, GameSupport::GetEquipTowerBadgeList());
  ListPlayer = ListTempPlayerInTower;
  std::erase_if(ListPlayer, [](const ::Player* player) { return !player; });
  mCurrentPlayerIndex_ = 0;
  // Nobody could be made: Player and the camera are left as they were, and the caller learns it
  // from the result.
  if (ListPlayer.empty()) return false;

  Player = ListPlayer.front();
  Player->ReInitPlayerUI(Player->curHp, Player->curSp);
  for (const eLayer layer : {eLayer::Enemy, eLayer::EnemyGate})
    Utility::SetPhysicsLayerCollision(eLayer::Player, layer);
  if (InGameCamera) InGameCamera->SetPlayer(Player);
  for (::Player* player : ListPlayer) {
    PlacePlayer(*player);
    // Everyone is switched off, the first fighter too. Only those who wait also have their weapons
    // hidden.
    player->object()->setActive(false);
    if (player != Player) player->ShowWeapon(false);
  }
  if (InGameCamera) InGameCamera->SetInitialDefaultMode();
  return true;
}

// --- Who falls gives way to the next

void WorldStage::EndGame(eEventType eventType) {
  const bool fallsInTower = TowerStageData && eventType == eEventType::EVENT_GAME_PLAYER_DEAD;
  // The index moves on only when a player falls in the tower, as other ends stop at the first
  // condition. With three players the first two falls make it 1 and 2 and bring in the next one,
  // and the third makes it 3 and ends the game.
  if (!fallsInTower || ++mCurrentPlayerIndex_ >= ListPlayer.size()) return Super::EndGame(eventType);
  ProcessingEnd = false;
  ChangePlayer();
  if (EnemyMgr) EnemyMgr->AllEnemyRetarget();
}

void WorldStage::ChangePlayer() {
  // EndGame has already moved the index on, so the fallen one is just before it. Calling this with
  // an index of 0, or one past the list, would read outside it.
  const Ref<::Player> old = ListPlayer[mCurrentPlayerIndex_ - 1];
  HUDResMgr::Instance()->HideAllDamageText(old);
  old->DeactivateAllPlayerMinion();
  old->Deactivate();
  old->OnEndGame();

  Player = ListPlayer[mCurrentPlayerIndex_];
  Player->AddInputController();
  Player->Activate();
  // The newcomer appears where the other fell, on the ground and facing the same way, but in its
  // own scale.
  Player->SetInitialPosition(old->posOnGround, old->object()->worldRotation(), Player->scale);
  // Life is the newcomer's own, while curSp is carried over from the one who fell.
  Player->ReInitPlayerUI(Player->curHp, old->curSp);
  Player->ShowMesh(true);
  Player->OnGameStart();
  Player->OnMissionStart();
  ShowScreen("GamePlayPanel", false);  // it went with the one who fell
  if (UIPlay) {
    UIPlay->ClearSkillNames();
    UIPlay->SetWidgetsAlpha(1, false);
  }
  // The arrows are handed over so that the newcomer is led to the same enemies, area and objects
  // without their being set again.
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
  // Holds until the delayed call releases it, after the time given in the battle's settings.
  InvinciblePlayer = true;
  callLater(&WorldStage::ReleaseInvinciblePlayer, battleConfig().ChangePlayerInvincibleTime);
}

// --- Badges

void WorldStage::SetBadgeStats(::Player* player) {
  // As long as the party's list, with this player alone in its own slot, so options tied to a slot
  // still reach the right one and nobody else is raised again. A player who isn't in the party
  // leaves the list empty of characters, and nothing happens.
  std::vector<Ref<::Player>> alone(ListTempPlayerInTower.size());
  for (size_t slot = 0; slot < alone.size(); ++slot)
    if (ListTempPlayerInTower[slot] == player) alone[slot] = player;
  AddBadgeStats(alone, GameSupport::GetEquipTowerBadgeList());
}
