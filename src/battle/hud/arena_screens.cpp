/*
 * Fills the three arena screens from the WorldPVP that is running: the fight, the two who meet,
 * and the result. In the fight, Renewal writes names and faces, while onFrame reads life, skill
 * points and speed anew, so no one has to report a change of these. The cheer gauge is the one
 * number the play panel keeps itself; it grows in physics steps and through AddCheerUp, and
 * OnBtnCheer spends it. The buttons only pass a wish on to the world, and do nothing while the
 * current world isn't an arena.
 */
#include "battle/hud/arena_screens.h"

#include "assets/ResourceMgr.h"
#include "assets/config/battle_config.h"
#include "assets/config/game_config.h"
#include "battle/player/Player.h"
#include "battle/world/WorldPVP.h"
#include "core/FLocalizeString.h"
#include "core/widgets/tweens.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaPlayPanel)
REGISTER_CLASS(UIArenaVsPanel)
REGISTER_CLASS(UIArenaResultPopup)
SCREEN_LAYOUT(UIArenaPlayPanel, {.scenes = {"Stage"}, .values = {{"Type", "Fixed"}}})
SCREEN_LAYOUT(UIArenaVsPanel, {.scenes = {"Stage"}, .values = {{"Type", "Panel"}}})
SCREEN_LAYOUT(UIArenaResultPopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})

static WorldPVP* arena() { return dynamic_cast<WorldPVP*>(World::Instance()); }
// Dereferences without a test, so BattleConfig has to be loaded by then; onFrame tests it before
// ShowFighter gets here.
static const BattleConfig& config() { return *GameInfo::Instance()->BattleConfig; }

// A generic lambda, so that one name takes whatever SetLabel accepts; here both strings and
// int32_t numbers go through it.
static constexpr auto setLabel = [](Label* label, const auto&... text) {
  FLocalizeString::SetLabel(label, text...);
};
static void show(SceneObject* object, bool isShown) {
  if (object) object->setActive(isShown);
}

// --- The fight

void UIArenaPlayPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const WorldPVP* world = arena();
  if (!world) return;
  // Takes away what an earlier fight may have left on the panel before the teams are drawn.
  HideBattleResult();
  HideCheerBuff();
  setLabel(PlayerTeamInfo.LbUserName, GameInfo::Instance()->UserData->NickName);
  setLabel(OpponentTeamInfo.LbUserName, GameInfo::Instance()->MatchTeam->UserNickName);
  ShowTeam(PlayerTeamInfo, world->PlayerChars(), world->CurPlayerCharIndex());
  ShowTeam(OpponentTeamInfo, world->OpponentChars(), world->CurOpponentCharIndex());
}

// Pairs places with characters by index and stops at the end of the shorter list; places beyond it
// are left as they are. With current = 1 and lives of 0, 80 and 100, place 0 is small and marked
// as defeated, place 1 is selected at full size, and place 2 is small without a mark.
void UIArenaPlayPanel::ShowTeam(const sUITeamInfo& info, const std::vector<Ref<Player>>& characters,
                                int32_t current) const {
  if (info.LbSkillName) info.LbSkillName->object()->setActive(false);
  for (size_t i = 0; i < std::min(info.CharInfos.size(), characters.size()); ++i) {
    const sCharInfo& place = info.CharInfos[i];
    const Player* one = characters[i];
    // A null character hides its place, and the rest of the place isn't touched.
    setActive(place.slot, one);
    if (!one) continue;
    const bool isFighting = static_cast<int32_t>(i) == current;
    if (place.face)
      place.face->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>(
          "icon", "Icon/Set/Set_Chara_" + (one->data ? one->data->Icon : "")));
    show(place.SelectObj, isFighting);
    // The one who fights isn't marked as defeated here, even with no life left; the mark is for
    // those at the side.
    show(place.DefeatObj, !isFighting && one->curHp <= 0);
    show(place.SpeakObj, false);
    const float size = isFighting ? 1 : 0.8f;
    if (place.slot) place.slot->object()->setScale({size, size, 1});
  }
}

void UIArenaPlayPanel::onFrame() {
  const WorldPVP* world = arena();
  if (!world || !GameInfo::Instance()->BattleConfig) return;
  ShowFighter(PlayerTeamInfo, world->GetCurrentPlayerTeamCharOrNull());
  ShowFighter(OpponentTeamInfo, world->GetCurrentOpponentTeamCharOrNull());
  if (LbGameSpeed) LbGameSpeed->setText(format("x{0}", world->GameSpeed));
}

// Meant to be called each frame, since the trailing bar moves by the time of one frame. If life
// drops from 1 to 0.6, fill jumps there at once and lost needs 0.8 seconds to catch up. When life
// rises above lost, the maximum lifts lost along with fill.
void UIArenaPlayPanel::Gauge::Set(float share) const {
  constexpr float kFall = 0.5f;  // of the whole in a second
  if (!fill) return;
  fill->setFill(share);
  if (lost) lost->setFill(std::max(fill->fill(), lost->fill() - kFall * time::delta()));
}

void UIArenaPlayPanel::ShowFighter(const sUITeamInfo& info, const Player* fighter) {
  // Guards the division below; without a fighter the widgets keep what they showed last.
  if (!fighter || fighter->maxHp <= 0) return;
  const float life = fighter->curHp / fighter->maxHp;
  constexpr Color kWell{0.47f, 0.88f, 0.66f, 1}, kDanger{1, 0.35f, 0.43f, 1};
  info.HpGauge.Set(life);
  if (info.HpGauge.fill) info.HpGauge.fill->setColor(life <= config().DangerHpRatio ? kDanger : kWell);
  // Rounded up, so that a fighter with 0.3 life left reads 1 and not 0.
  if (info.LbHp) info.LbHp->setText(format("{0:0}", std::ceil(fighter->curHp)));
  // The points that one bubble stands for; the maximum with 1 avoids a division by zero when there
  // are no bubbles. If the skill costs 90 and there are three bubbles, each holds 30, and 45
  // points give them 1.5, 0.5 and -0.5: full, half and empty.
  const float perPoint = config().USUseSP / static_cast<float>(std::max<size_t>(info.SpBubbles.size(), 1));
  for (size_t i = 0; i < info.SpBubbles.size(); ++i)
    if (info.SpBubbles[i]) info.SpBubbles[i]->setFill(fighter->curSp / perPoint - static_cast<float>(i));
}

void UIArenaPlayPanel::UpdateTimer(float remainTime) {
  // Whole seconds are split into minutes and seconds: 125 gives 02:05.
  const int32_t whole = toInt(remainTime);
  if (LbRemainTime) LbRemainTime->setText(format("{0:00}:{1:00}", whole / 60, whole % 60));
}

// Doesn't hide the other outcome; that is left to HideBattleResult, which Renewal calls too.
void UIArenaPlayPanel::ShowBattleResult(bool win) {
  HideCheerBuff();
  show(win ? AniBattleWin : AniBattleDefeat, true);
}
void UIArenaPlayPanel::HideBattleResult() {
  show(AniBattleWin, false);
  show(AniBattleDefeat, false);
}

void UIArenaPlayPanel::ShowSkillName(Unit* owner, const std::string& name, int32_t) {
  const auto* player = dynamic_cast<const Player*>(owner);
  // The side is chosen by the character's own OpponentPlayer flag. Owners that aren't a Player get
  // no label, and an empty name leaves the label as it was.
  Label* label = !player                  ? nullptr
                 : player->OpponentPlayer ? OpponentTeamInfo.LbSkillName.get()
                                          : PlayerTeamInfo.LbSkillName.get();
  if (!label || name.empty()) return;
  label->setText(name);
  GameSupport::TweenerPlay(label->object());
}

void UIArenaPlayPanel::ShowCheerBuff(const std::string& text) {
  setActive(LbCheerBuff, true);
  if (LbCheerBuff) LbCheerBuff->setText(text);
  // Drops the hiding that an earlier buff has pending, so that each text gets its full time. With
  // texts at 0 and 3 seconds, the second one stays until 7 instead of vanishing at 4.
  cancelLater(&UIArenaPlayPanel::HideCheerBuff);
  callLater(&UIArenaPlayPanel::HideCheerBuff, 4);
}
void UIArenaPlayPanel::HideCheerBuff() { setActive(LbCheerBuff, false); }

void UIArenaPlayPanel::ShowSpeak(int32_t slot, bool isShown) {
  const auto& places = PlayerTeamInfo.CharInfos;
  // A slot outside the team is ignored; the check for negative numbers has to come before the cast
  // to size_t.
  if (slot >= 0 && slot < std::ssize(places)) show(places[static_cast<size_t>(slot)].SpeakObj, isShown);
}

// --- Cheers

void UIArenaPlayPanel::InitCheer() {
  // Emptied first, so that the initial amount replaces the old gauge instead of being added to it.
  mCurCheerGauge_ = 0;
  AddCheer(config().CheerInitGauge);
}
// The rate is a share on top: an amount of 10 with a rate of 0.2 adds 12.
void UIArenaPlayPanel::AddCheerUp() { AddCheer(config().CheerAddGauge * (1 + AddCheerRate)); }

// Every change of the gauge goes through here, which keeps it between 0 and CheerMaxGauge and the
// picture in step with it. The sprite covers the missing part, so 30 of 100 gives a fill of 0.7.
void UIArenaPlayPanel::AddCheer(float add) {
  const float whole = config().CheerMaxGauge;
  mCurCheerGauge_ = clamp(mCurCheerGauge_ + add, 0, whole);
  if (SprCheerGauge) SprCheerGauge->setFill(1 - mCurCheerGauge_ / whole);
  show(EffCheer, mCurCheerGauge_ >= whole);
}

void UIArenaPlayPanel::onPhysicsStep() {
  const float toFill = config().CheerRegenGauge * (1 + AddCheerRegenRate);  // seconds
  AddCheer(config().CheerMaxGauge / toFill * time::kPhysicsStep * time::scale());
}

void UIArenaPlayPanel::OnBtnCheer() {
  WorldPVP* world = arena();
  if (!world || !world->IsFighting() || world->IsAnyPlayerDead) return;
  // StartCheer is asked only with a full gauge, and the gauge starts over only if it agrees; a
  // refused cheer costs nothing.
  if (mCurCheerGauge_ >= config().CheerMaxGauge && world->StartCheer()) InitCheer();
}

// --- Buttons

// Who is about to win with an ultimate skill, or to lose by one, stays.
void UIArenaPlayPanel::OnBtnSurrender() {
  const WorldPVP* world = arena();
  if (!world || !world->IsFighting()) return;
  for (const Player* fighter :
       {world->GetCurrentPlayerTeamCharOrNull(), world->GetCurrentOpponentTeamCharOrNull()})
    if (fighter && fighter->curSp >= config().USMaxSP) return;
  constexpr int32_t kOk = 1, kMatch = 3174, kFriendlyMatch = 3222;
  MessagePopup::OKCANCEL(kOk, world->IsFriendPVP ? kFriendlyMatch : kMatch,
                         {this, &UIArenaPlayPanel::Surrender});
}
// Runs when the question is answered, so it looks the arena up again instead of relying on the
// world seen when the button was pressed.
void UIArenaPlayPanel::Surrender() {
  if (WorldPVP* world = arena()) world->Surrender();
}

void UIArenaPlayPanel::OnBtnGameSpeed() {
  WorldPVP* world = arena();
  const auto count = static_cast<int32_t>(config().ArenaGameSpeed.size());
  // The modulo leads from the last speed back to the first: with three speeds, type 2 gives (2 +
  // 1) % 3 = 0. An empty list is ruled out before, as it would mean a division by zero.
  if (world && world->IsFighting() && count > 0)
    world->ChangeGameSpeed((GameInfo::Instance()->PVPGameSpeedType + 1) % count);
}

// --- Who meets

void UIArenaVsPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const WorldPVP* world = arena();
  if (!world) return;
  // Used for both sides, which differ only in their labels, fighter and index.
  const auto tell = [](const sUICharInfo& info, const Player* fighter, int32_t order) {
    if (!fighter || !fighter->charData) return;
    constexpr int32_t kFirst = 1482;
    const std::vector<int32_t>& most = GameInfo::Instance()->GameConfig->CharMaxLevel;
    const auto grade = static_cast<size_t>(std::max(0, fighter->charData->Grade));
    setLabel(info.LbName, fighter->tableName);
    // The highest level is looked up by grade. A grade beyond the list shows the level alone: with
    // three entries, grade 2 may give "Lv.5/40", while grade 3 gives "Lv.5".
    if (info.LbLevel)
      info.LbLevel->setText(grade < most.size() ? format("Lv.{0}/{1}", fighter->charData->Level, most[grade])
                                                : format("Lv.{0}", fighter->charData->Level));
    // Texts for the order lie in a row from kFirst on, so index 2 takes 1484.
    setLabel(info.LbOrder, kFirst + order);
  };
  tell(UIPlayerInfo, world->GetCurrentPlayerTeamCharOrNull(), world->CurPlayerCharIndex());
  tell(UIOpponentInfo, world->GetCurrentOpponentTeamCharOrNull(), world->CurOpponentCharIndex());
}

// --- The result

void UIArenaResultPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const WorldPVP* world = arena();
  if (!world) return;
  // A negative Result shows neither of the two.
  show(kWin, world->Result > 0);
  show(kDefeat, world->Result == 0);
  for (size_t i = 0; i < std::min(kNames.size(), world->PlayerChars().size()); ++i)
    setLabel(kNames[i], world->PlayerChars()[i] ? world->PlayerChars()[i]->tableName : "");
  // Negative numbers bring their own sign, so only gains get one added: 12 gives "+12", 0 gives
  // "0" and -8 gives "-8".
  const auto gain = [](int64_t value) { return format(value > 0 ? "+{0}" : "{0}", value); };
  const auto* grade = world->ParamCurrentGrade;
  if (kGrade && grade) setLabel(kGrade, grade->Name);
  setLabel(kScore, gain(world->AddGrade));
  setLabel(kCoin, gain(world->AddCoin));
  // Only the length of the streak is shown; -3 and 3 both read 3.
  setLabel(kStreak, toText(std::abs(world->StreakCount)));
}

void UIArenaResultPopup::OnBtnClose() {
  if (WorldPVP* world = arena()) world->ToLobby();
}
