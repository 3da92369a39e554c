/*
 * Writes a stage's counts into labels and shows what is being defended. Time, gold and the fallen
 * are pushed in by callers, while the defended unit's life and the number fleeing are read anew on
 * every frame.
 */
#include "battle/hud/stage_board.h"

#include "battle/scenery/OtherObject.h"
#include "battle/world/BattleAreaManager.h"
#include "battle/world/World.h"

REGISTER_CLASS(StageBoard)

void StageBoard::UpdateTime(float left, bool withMilliseconds, bool isTimeLimit) {
  if (!lbTime) return;
  constexpr int32_t kHurry = 45;
  constexpr Color kWhite{1, 1, 1, 1}, kYellow{0.98f, 0.76f, 0.07f, 1}, kRed{1, 0.35f, 0.43f, 1};
  // The addend makes up for floats that fall just short of a hundredth. 75.25 becomes 7525 and
  // reads 01:15.25.
  const int32_t hundredths = toInt(left * 100 + 0.001f), whole = hundredths / 100;
  const std::string clock = fillIn("{0:00}:{1:00}", whole / 60 % 60, whole % 60);
  lbTime->setText(withMilliseconds ? fillIn("{0}.{1:00}", clock, hundredths % 100) : clock);
  const bool hurries = isTimeLimit && whole <= kHurry;
  lbTime->setColor(hurries ? kRed : isTimeLimit ? kYellow : kWhite);
  // The exchange is reached only when it hurries, so the flag isn't used up early and the voice
  // comes once.
  if (hurries && !std::exchange(hasHurried_, true)) Say(eVOICESUPPORTER::TimeLimit);
}

void StageBoard::ShowGold(int32_t count) {
  if (LbGold) LbGold->setText(fillIn("{0:#,##0}", count));
}

void StageBoard::UpdateMonsterCount(int32_t count, int32_t goal) {
  setActive(LbDieMobCount, true);
  if (LbDieMobCount) LbDieMobCount->setText(fillIn("{0}/{1}", count, goal));
}

void StageBoard::ShowDefended(Unit* defended) {
  defended_ = defended;
  setActive(kDefended, defended);
  const auto* other = dynamic_cast<const OtherObject*>(defended);
  if (TexDefenceObj && other && other->Portrait) TexDefenceObj->setTexture(other->Portrait);
  // For a PassPortal the count of the fleeing takes the place of the gauge.
  const bool isWayOut = dynamic_cast<const PassPortal*>(defended);
  setActive(DefenceObjHp, !isWayOut);
  setActive(kFleeingLabel, isWayOut);
}

void StageBoard::onFrame() {
  if (defended_ && DefenceObjHp) DefenceObjHp->Follow(defended_->curHp, defended_->maxHp);
  const World* world = World::Instance();
  const auto* level = world ? dynamic_cast<const BattleAreaManager*>(world->EnemyMgr.get()) : nullptr;
  // Counted only while the label is seen.
  if (level && kFleeingLabel && kFleeingLabel->isShown())
    kFleeingLabel->setText(fillIn("× {0}", level->CountFleeing()));
}
