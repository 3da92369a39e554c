/*
 * Reads the player's life, shield and skill points in every frame and passes them to gauges,
 * bubbles and the danger effect. SetPlayer sets the life at once and picks the face; from then on
 * the gauge follows by itself. Effects that start on a change compare the state before and after
 * an update, so the order of reading and writing matters here.
 */
#include "battle/hud/hero_gauge.h"

#include "assets/config/battle_config.h"
#include "battle/hud/ScreenEffect.h"
#include "battle/player/costume/CostumeUnit.h"
#include "core/widgets/tweens.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIPlayerSpBubble)
REGISTER_CLASS(HeroGauge)

void UIPlayerSpBubble::Fill(float amount) {
  if (!sprNormal) return;
  // Read before the new fill is set, so psOn plays when the bubble becomes full and not again
  // while it stays so.
  const bool wasFull = IsFull();
  sprNormal->setFill(amount);
  if (IsFull() && !wasFull) GameSupport::TweenerPlay(psOn);
  if (!IsFull() && psOn) psOn->setActive(false);
}

void SpBubbleRow::Show(const std::vector<Ref<UIPlayerSpBubble>>& bubbles, float points, bool canUseWeapon) {
  const float most = battleConfig().USUseSP;
  const float perBubble = most / static_cast<float>(std::max<size_t>(bubbles.size(), 1));
  // If the ultimate costs 300 and there are three bubbles, 250 points at 100 each let 2 glow. At
  // 300 or more it is 0, and the glow ends.
  const int32_t possible = canUseWeapon && points < most ? toInt(points / perBubble) : 0;
  // When the number changes, all glows are stopped and started together; otherwise they are left
  // running, as a restart in every frame would hold them at their beginning.
  const bool changes = std::exchange(possible_, possible) != possible;
  for (size_t i = 0; i < bubbles.size(); ++i) {
    UIPlayerSpBubble* bubble = bubbles[i];
    if (!bubble) continue;
    // 250 points at 100 each give 2.5, 1.5 and 0.5: two full bubbles and a half one.
    bubble->Fill(points / perBubble - static_cast<float>(i));
    if (!changes || !bubble->psPossibleSkill) continue;
    bubble->psPossibleSkill->setActive(false);
    if (static_cast<int32_t>(i) < possible) GameSupport::TweenerPlay(bubble->psPossibleSkill);
  }
}

void HeroGauge::SetPlayer(Player* player) {
  Super::SetPlayer(player);
  if (!player) return;
  // Rounded up, so a last 0.4 of life reads as 1 and not as 0.
  if (m_playerHp) m_playerHp->Set(toInt(std::ceil(player->curHp)), toInt(std::ceil(player->maxHp)));
  ShowFace();
}

// First costumes have no picture of their own: it is that of the hero.
void HeroGauge::ShowFace() {
  if (!kFace || !player_->data) return;
  const std::string plain = "Icon/Set/Set_Chara_" + player_->data->Icon;
  const CostumeUnit* dress = player_->costumeUnit;
  showIcon(kFace, dress && dress->Param ? fillIn("{0}_{1}", plain, dress->Param->ID) : plain);
  // showIcon leaves no texture when the costume's picture isn't found, which is the sign to take
  // the plain one.
  if (!kFace->texture()) showIcon(kFace, plain);
}

void HeroGauge::onFrame() {
  if (!player_) return;
  ShowLife();
  ShowPoints();
}

void HeroGauge::ShowLife() {
  const Player& player = *player_;
  if (kShield) {
    kShield->SetActive(player.maxShield > 0);
    kShield->Follow(player.curShield, player.maxShield);
  }
  if (!m_playerHp) return;
  // Taken before Follow moves the gauge; a lower number afterwards means a hit.
  const int32_t before = m_playerHp->Now();
  m_playerHp->Follow(player.curHp, player.maxHp);
  const bool isDanger = player.curHp <= player.maxHp * battleConfig().DangerHpRatio;
  constexpr Color kWell{0.47f, 0.88f, 0.66f, 1}, kWeak{1, 0.35f, 0.43f, 1};
  if (m_playerHp->kGaugeSpr) m_playerHp->kGaugeSpr->setColor(isDanger ? kWeak : kWell);
  if (!kScreenEffect) return;
  const bool isHurt = isDanger && m_playerHp->Now() < before;
  // Asked before ShowDanger below, so the supporter speaks for the hit that brings danger, not for
  // those that follow.
  if (isHurt && !kScreenEffect->IsDanger()) Say(eVOICESUPPORTER::Crisis);
  kScreenEffect->ShowDanger(isDanger);
  if (isHurt) kScreenEffect->ShowDamage();
}

void HeroGauge::ShowPoints() {
  if (psMaxSp) psMaxSp->setActive(player_->curSp >= battleConfig().USUseSP);
  row_.Show(playerSpBubbles, player_->curSp,
            player_->HasWeaponActiveSkill() && player_->IsActiveWeaponSkill());
}
