#include "lobby/store/presentation/HeroOnShow.h"

#include "battle/player/costume/CostumeUnit.h"
#include "core/util/scene_objects.h"
#include "state/GameInfo.h"

REGISTER_CLASS(HeroOnShow)
REGISTER_CLASS(HeroActs)

void HeroOnShow::Init(int32_t tableid) {
  const auto owned = account().GetCharDataByTableID(tableid);
  hero_ = GameSupport::CreateLobbyPlayer(tableid, owned.get());
  if (!hero_) return;
  hero_->object()->setParent(object(), false);
  Utility::InitTransform(hero_->object());
  hero_->Init(eAnimation::None);
  CostumeUnit* dress = hero_->costumeUnit;
  const auto* row = Rows().FindCharacter(tableid);
  if (!dress || !row) return;
  owned ? dress->SetWeaponAttach(*owned, false)
        : dress->SetWeaponAttachTableData(row->InitWeapon, false, false);
}

void HeroActs::onShown() {
  LobbyPlayer* hero = kHero ? kHero->Hero() : nullptr;
  if (!hero) return;
  if (hero->costumeUnit) hero->costumeUnit->ShowAttachedObject(kWithWeapon);
  hero->PlayAniImmediate(Animation, eFaceAnimation::Idle01, 0);
}
