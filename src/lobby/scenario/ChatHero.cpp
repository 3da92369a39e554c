/*
 * Puts a listener before the camera for the length of a chat and lets the story play its body,
 * face and mouth. Enter takes the stage's player if there is one and else makes a figure below
 * `home`; both end up in unit_, through which the rest works. Leave must follow Enter, or the
 * player's face stays locked and the camera in its close-up.
 */
#include "lobby/scenario/ChatHero.h"

#include "assets/ResourceMgr.h"
#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/lips.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "lobby/scenario/UIStoryCharUnit.h"

void ChatHero::Enter(SceneObject* home) {
  const World* world = World::Instance();
  player_ = world ? world->Player.get() : nullptr;
  unit_ = player_ ? player_.get() : MakeFigure(home);
  if (player_) StepForward(*player_);
  if (unit_) Listen();
}

// --- In a stage

void ChatHero::StepForward(Player& player) {
  constexpr float kCloseUp = 30;  // degrees
  number_ = player.tableId;
  player.EnableBoneFace();
  player.LockChangeFace = true;
  if (player.actionSystem) player.actionSystem->CancelCurrentAction();
  player.object()->setWorldPosition(player.posOnGround);
  player.SetGroundedRigidBody();
  if (player.costumeUnit) player.costumeUnit->ChangeAllWeaponName(player.ChangeWeaponName);
  if (player.aniEvent) player.aniEvent->Rebind();
  InGameCamera* camera = BattleCamera();
  if (!camera) return;
  // Remembered before SetFocusMode takes the camera over; Leave puts it back.
  followed_ = camera->Mode;
  camera->ExcludCullingMask(toNumber(eLayer::PlayerClone));
  camera->SetFocusMode(player.object(), kCloseUp, player.CommunicationCameraPos,
                       player.CommunicationCameraRot);
  camera->SetPlayerLightPositionAndRotation({}, {13, 15, 16}, /*local=*/true);
}

// The animation comes first, while unit_ is still set. The player lives on and gets face and
// camera back; a figure is destroyed, because Enter made it.
void ChatHero::Leave() {
  Play(eAnimation::AttackIdle01);
  if (player_) {
    player_->LockChangeFace = false;
    player_->EnableDefaultFace();
    if (InGameCamera* camera = BattleCamera()) {
      camera->RestoreCullingMask();
      camera->SetPlayerLightPositionAndRotation({}, {}, /*local=*/true);
      camera->SetDefaultMode();
      // Must come after SetDefaultMode, so that the remembered mode has the last word.
      camera->Mode = followed_;  // some places are seen from the side
    }
  } else if (unit_) {
    destroy(unit_->object());
  }
  player_ = nullptr;
  unit_ = nullptr;
}

// --- At home

Unit* ChatHero::MakeFigure(SceneObject* home) {
  constexpr int32_t kFirstHero = 1, kItsFigure = 101001;
  // Set before the figure is made, so that the speaker has a number even when nobody can be shown.
  number_ = kFirstHero;
  FigureUnit* figure = home ? GameSupport::CreateFigure(kItsFigure) : nullptr;
  if (!figure) return nullptr;
  // It moves as the hero does in a stage, so that a chat can be told here and there.
  figure->object()->name = "Velsa_G";
  StoryCharUnit::PutOnScreen(*figure, home);
  figure->aniEvent->Init(figure, "Character", "");
  figure->aniEvent->LoadEvent(ResourceMgr::LoadFromAssetBundle<FileAsset>("unit", "Velsa_G.bytes"),
                              ResourceMgr::LoadFromAssetBundle<FileAsset>("unit", "Velsa_G_snd.bytes"));
  figure->PlayFaceAni(eFaceAnimation::Idle01, 0);
  return figure;
}

// --- What it does

void ChatHero::Listen() {
  constexpr float kFade = 0.15f;
  AniEvent* body = unit_->aniEvent;
  if (!body) return;
  // The length of the first animation tells when the second one begins.
  const float begins = body->PlayAni(eAnimation::Communication_Start, true, kFade, 0, 0);
  body->PlayAni(eAnimation::Communication_Idle, true, kFade, begins, 0);
  unit_->PlayFaceAni(eFaceAnimation::MouthIdle, 1);
}

float ChatHero::Play(eAnimation animation) { return unit_ ? unit_->PlayAni(animation) : 0; }

void ChatHero::Play(const std::string& body, const std::string& face) {
  if (!unit_) return;
  // An unknown body name leaves the body alone; an unknown face name goes on as None.
  if (const auto animation = enumValue<eAnimation>(body)) unit_->PlayAni(*animation);
  unit_->PlayFaceAni(enumValue(face, eFaceAnimation::None), 0);
}

void ChatHero::MoveMouth(float loudness) {
  if (unit_ && unit_->aniEvent) lips::Move(unit_->aniEvent->aniFace(), loudness);
}
