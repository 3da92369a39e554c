/*
 * Draws one side of the arena: the owner, the places of the team, and the gauges of whoever
 * fights. SetTeam is the full refresh, which fills the places and then the gauges of the fighting
 * member; between refreshes ShowHp, ShowSp and ShowSpentSp bring single values up to date. They
 * don't check whom they are given, so the caller must pass this side's fighter.
 */
#include "battle/hud/arena/ArenaTeamInfo.h"

#include "assets/config/battle_config.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ArenaTeamInfo)

// --- Who is in the team

void ArenaTeamInfo::sCharInfo::Show(const Player* one, bool isFighting, float edge) const {
  constexpr float kLean = 14;
  constexpr Color kGrey{0.356f, 0.356f, 0.356f, 1}, kWhite;
  const float size = isFighting ? 0.7f : 0.5f;
  Utility::SetActive(PlaceObj, one);
  if (!one) return;
  if (UserCharSlot) {
    UserCharSlot->UpdateSlot(one->charData, false);
    UserCharSlot->object()->setScale({size, size, 1});
  }
  if (LbNumber) LbNumber->setColor(isFighting ? kWhite : kGrey);
  // The fighter stands at 0, the others are shifted towards their edge of the screen: -14 for an
  // edge of -1, 14 for 1.
  if (BgObj) BgObj->setPosition({isFighting ? 0 : kLean * edge, 0, 0});
  Utility::SetActive(SelectObj, isFighting);
  Utility::SetActive(DefeatObj, one->curHp <= 0);
  ShowSpeak(false);
}

void ArenaTeamInfo::sCharInfo::ShowSpeak(bool isShown) const { Utility::SetActive(SpeakObj, isShown); }

void ArenaTeamInfo::SetOwner(int32_t level, const std::string& name) const {
  FLocalizeString::SetLabel(LbUserRank, toText(level));
  FLocalizeString::SetLabel(LbUserName, name);
}

void ArenaTeamInfo::SetTeam(const std::vector<Ref<Player>>& members, int32_t fighting, float edge) {
  // Runs over the places, not the members: places without a member are hidden, and members beyond
  // the last place aren't shown. If `fighting` matches no member, the gauges keep their former
  // values.
  for (int32_t i = 0; i < std::ssize(CharInfos); ++i) {
    const Player* one = i < std::ssize(members) ? members[static_cast<size_t>(i)].get() : nullptr;
    CharInfos[static_cast<size_t>(i)].Show(one, one && i == fighting, edge);
    if (!one || i != fighting) continue;
    // Set is used only here, where the fighter may be a new one; ShowHp moves the gauge with
    // Follow.
    if (HpGaugeUnit) HpGaugeUnit->Set(toInt(one->curHp), toInt(one->maxHp));
    ShowHp(*one);
    ShowSp(*one);
    if (kSkillName) kSkillName->SetFighter(*one);
  }
  if (kSkillName) kSkillName->Hide();
}

// --- Its fighter

void ArenaTeamInfo::ShowHp(const Player& fighter) const {
  const int32_t now = toInt(fighter.curHp), most = toInt(fighter.maxHp);
  // Compares the exact values, not the whole numbers of the label, and includes the limit: with a
  // ratio of 0.3, 300 of 1000 is already danger.
  const bool isDanger = fighter.curHp <= fighter.maxHp * battleConfig().DangerHpRatio;
  FLocalizeString::SetLabel(LbHp, fillIn("{0}/{1}", now, most));
  Utility::SetActive(SprHpDanger, isDanger);
  if (!HpGaugeUnit) return;
  HpGaugeUnit->Follow(static_cast<float>(now), static_cast<float>(most));
  if (auto* bar = dynamic_cast<Sprite*>(HpGaugeUnit->kGaugeSpr.get()))
    bar->setSpriteName(isDanger ? "gauge_hp_1" : "gauge_hp");
}

// While what is left is still enough for the ultimate skill, the bubbles stay dark until more comes in.
void ArenaTeamInfo::ShowSpentSp(const Player& fighter) {
  ShowPoints(fighter, fighter.curSp >= battleConfig().USUseSP ? 0 : fighter.curSp);
}

// `points` only drives the bubbles, while the effect reads the real curSp. With USUseSP at 100 and
// 120 points left, ShowSpentSp therefore passes 0 and darkens the bubbles, but the effect stays
// on.
void ArenaTeamInfo::ShowPoints(const Player& fighter, float points) {
  const float cost = fighter.GetWeaponUseSp();
  // Without the check for a cost above 0, a weapon that costs nothing would count as affordable
  // even at 0 points.
  row_.Show(SpBubbles, points, cost > 0 && points >= cost);
  Utility::SetActive(EffMaxSp, fighter.curSp >= battleConfig().USUseSP);
}
