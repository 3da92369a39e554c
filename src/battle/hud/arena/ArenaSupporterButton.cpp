/*
 * Keeps the arena's supporter button in step with the fighter it belongs to and passes presses on
 * to that fighter. SetPlayer decides whether there is anything to show and sets up the toggle and
 * the cooldown; later cooldown and speech updates come in from outside. The choice to call
 * automatically lives in the account, so it outlasts a change of fighter.
 */
#include "battle/hud/arena/ArenaSupporterButton.h"

#include "battle/buffs/options/option_sources.h"
#include "battle/player/arena_supporter.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ArenaSupporterButton)

void ArenaSupporterButton::onCreated() {
  Super::onCreated();
  if (ToggleAutoSupporter) ToggleAutoSupporter->EventCallBack = {this, &ArenaSupporterButton::OnToggleAuto};
}

void ArenaSupporterButton::SetPlayer(Player* player) {
  Super::SetPlayer(player);
  const CardData* card =
      player && player->boSupporter && player->boSupporter->HasActiveSkill() ? Supporter() : nullptr;
  const auto* row = card ? card->TableData : nullptr;
  HideSupporterSpeak();
  // Place 0 stands for on, so the saved flag is turned round here and OnToggleAuto turns it back.
  if (ToggleAutoSupporter)  // first: once it is shown, it tells what it has
    ToggleAutoSupporter->SetToggle(account().PVPAutoSupporter ? 0 : 1, SelectEvent::Enable);
  Utility::SetActive(SupporterObj, row);
  if (!row) return;
  showIcon(TexSupporter, "Icon/Item/" + row->Icon);
  // A row implies a player, since the card is only looked up for one, so no further null check is
  // needed.
  UpdateSupporterCoolTime(player->CurSupporterCoolTime, static_cast<float>(row->CoolTime));
}

void ArenaSupporterButton::Call() const {
  if (player_) CallSupporterInArena(*player_);
}

void ArenaSupporterButton::UpdateSupporterCoolTime(float coolTime, float maxCoolTime) const {
  const bool waits = coolTime > 0;
  setActive(SprCoolTime, waits);
  // 5 of 20 seconds left fills a quarter; a maximum of 0 gives an empty picture instead of a
  // division by zero.
  if (SprCoolTime) SprCoolTime->setFill(waits && maxCoolTime > 0 ? coolTime / maxCoolTime : 0);
  FLocalizeString::SetLabel(LbCoolTime, waits ? fillIn("{0:0}", coolTime) : "");
}

void ArenaSupporterButton::SupporterSpeak(float duration) {
  Utility::SetActive(SprSupporterSpeak, true);
  // Drops the hide still pending from an earlier speech, which would cut this one short: 3 seconds
  // asked for at 0 and again at 2 end at 5, not at 3.
  cancelLater(&ArenaSupporterButton::HideSupporterSpeak);
  callLater(&ArenaSupporterButton::HideSupporterSpeak, duration);
}
void ArenaSupporterButton::HideSupporterSpeak() { Utility::SetActive(SprSupporterSpeak, false); }

bool ArenaSupporterButton::OnToggleAuto(int32_t select, SelectEvent) {
  account().PVPAutoSupporter = select == 0;
  Utility::SetActive(SprAutoSupporter, select == 0);
  return true;
}
