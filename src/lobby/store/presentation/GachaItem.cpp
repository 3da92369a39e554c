#include "lobby/store/presentation/GachaItem.h"

#include "assets/audio/SoundManager.h"
#include "core/util/scene_objects.h"
#include "engine/math/random.h"
#include "state/GameInfo.h"

REGISTER_CLASS(GachaItem)
REGISTER_CLASS(GachaItemOpen)

using enum eREWARDTYPE;

eGachaParticleIcon IconOf(const RewardData& prize) {
  using enum eGachaParticleIcon;
  switch (static_cast<eREWARDTYPE>(prize.Type)) {
    case WEAPON: return Weapon;
    case GEM: return Jewel;
    case ITEM: return Item;
    default: return Supporter;
  }
}

static bool isThing(const RewardData& prize) {
  const auto type = static_cast<eREWARDTYPE>(prize.Type);
  return type == WEAPON || type == GEM || type == CARD || type == ITEM;
}

static void showIcon(ParticleEmitter* sign, const RewardData& prize) {
  if (sign) sign->frame = static_cast<int32_t>(IconOf(prize));
}

// --- A light

void GachaItem::Init(const RewardData& prize) {
  changeGrade_ = prize.ChangeGrade;
  if (isThing(prize)) grade_ = prize.eGrade;
  for (const Band& band : kBands) showIcon(band.icon, prize);
  Utility::SetActive(psChange, false);
  const size_t band = OwnBand();
  Shine(changeGrade_ && band > 0 ? static_cast<size_t>(random::below(0, static_cast<int32_t>(band))) : band);
}

size_t GachaItem::OwnBand() const {
  return grade_ == eGRADE::GRADE_UR ? 2 : grade_ == eGRADE::GRADE_SR ? 1 : 0;
}

void GachaItem::Shine(size_t band) {
  for (size_t i = 0; i < kBands.size(); ++i) Utility::SetActive(kBands[i].glow, i == band);
}

void GachaItem::ChangeGrade(float changeDuration) {
  if (changeGrade_) restart("change", Change(changeDuration));
}

Routine GachaItem::Change(float changeDuration) {
  constexpr int32_t kCracks = 102, kShines = 103;
  constexpr auto kEffect = SoundManager::eSoundType::FX;
  SoundManager& sounds = *SoundManager::Instance();
  Utility::SetActive(psChange, true);
  sounds.PlayDelayedSnd(kEffect, 2.05f, kCracks, 1);
  co_await seconds(changeDuration * 0.8f);
  sounds.PlaySnd(kEffect, kShines, 1);
  Shine(OwnBand());
}

// --- It opens

void GachaItemOpen::Init(const RewardData& prize) {
  showIcon(psIcon, prize);
  if (!kThing) return;
  switch (static_cast<eREWARDTYPE>(prize.Type)) {
    case WEAPON:
      if (const auto* row = Rows().FindWeapon(prize.Index)) kThing->ShowWeapon(*row, false);
      return;
    case CARD:
      if (const auto* row = Rows().FindCard(prize.Index)) kThing->ShowCard(*row, false);
      return;
    case GEM:
      if (const auto* row = Rows().FindGem(prize.Index)) kThing->ShowItem(row->Icon);
      return;
    case ITEM:
      if (const auto* row = Rows().FindItem(prize.Index)) kThing->ShowItem(row->Icon);
      return;
    default: return;
  }
}
