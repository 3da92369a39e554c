/*
 * Shows how an arena match ended and, after a rise in grade, opens a second popup over it.
 * InitComponent hides all layouts and picks one by the kind of match and its result; Tell then
 * fills it and starts WaitInput, which reveals it, plays its clip and may open the league's popup.
 * PossibleToInput links the two popups: it is cleared before the second one opens and set again
 * shortly after that one closes. All results are read from the running WorldPVP and the account.
 */
#include "battle/hud/arena/UIArenaResultPopup.h"

#include "assets/audio/SoundManager.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "core/widgets/tweens.h"
#include "rules/arena_season.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaResultPopup)
REGISTER_CLASS(UIArenaGradeUpPopup)
SCREEN_LAYOUT(UIArenaResultPopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIArenaGradeUpPopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})

static void setIcon(Sprite* sprite, const WorldPVP::Grade* grade) {
  // Without a grade the icon is hidden rather than left with an old picture.
  setActive(sprite, grade);
  if (sprite && grade) sprite->setSpriteName(grade->Icon);
}

// --- The result

void UIArenaResultPopup::onShown() {
  InitComponent();
  Super::onShown();
}

static void showTeam(const UIArenaResultPopup::Pictures& pictures, const WorldPVP::Characters& team) {
  // Pictures and members are matched by place, up to the shorter list; an empty place in the team
  // hides its picture.
  for (size_t i = 0; i < std::min(pictures.size(), team.size()); ++i) setActive(pictures[i], team[i]);
}

void UIArenaResultPopup::InitComponent() {
  const WorldPVP* world = WorldPVP::Running();
  if (!world) return;
  const bool isWon = world->Result != 0;
  // All three are reset, not just the one to be used, so that nothing from an earlier result stays
  // visible.
  for (const sResultInfo* layout : {&ResultSuccess, &ResultDefeat, &ResultPromotion}) Reset(*layout);
  if (world->IsFriendPVP) {
    // Both sets get the team, though only the one that fits the result is shown below.
    for (const Pictures* pictures : {&TexFriendPVPSuccess, &TexFriendPVPLose})
      showTeam(*pictures, world->PlayerChars());
    Utility::SetActive(FriendPVPSuccess, isWon);
    return Utility::SetActive(FriendPVPLose, !isWon);
  }
  PossibleToInput = true;
  // Tested before the result: a match with a promotion state uses that layout whether it was won
  // or lost.
  if (world->PromoteState != WorldPVP::ePromoteState::None) return ShowPromotion(*world);
  isWon ? ShowSuccess(*world) : ShowDefeat(*world);
}

void UIArenaResultPopup::Reset(const sResultInfo& layout) {
  for (const Sprite* mark : layout.SprResultIcon) setActive(mark, false);
  // Uses the world unchecked, so it may only be called while a match is running; InitComponent has
  // made sure of that.
  showTeam(layout.TexRender, WorldPVP::Running()->PlayerChars());
  for (SceneObject* part :
       {layout.kLayout.get(), layout.WinObj.get(), layout.DefeatObj.get(), layout.AniNewRecord.get()})
    Utility::SetActive(part, false);
}

void UIArenaResultPopup::ShowSuccess(const WorldPVP& match) {
  constexpr int32_t kWon = 1442, kInARow = 1497;
  // Has to come after Reset, which hides this part.
  if (match.IsNewRecord) GameSupport::TweenerPlay(ResultSuccess.AniNewRecord);
  FLocalizeString::SetLabel(ResultSuccess.LbStreak, kInARow, match.StreakCount);
  Tell(ResultSuccess, kWon, match);
}

void UIArenaResultPopup::ShowDefeat(const WorldPVP& match) {
  constexpr int32_t kLost = 1477;
  Tell(ResultDefeat, kLost, match);
}

void UIArenaResultPopup::ShowPromotion(const WorldPVP& match) {
  constexpr int32_t kWon = 1478, kLost = 1479;
  const bool isWon = match.Result != 0;
  // Reset has hidden both marks, so exactly the fitting one appears.
  Utility::SetActive(isWon ? ResultPromotion.WinObj : ResultPromotion.DefeatObj, true);
  ShowSeries();
  Tell(ResultPromotion, isWon ? kWon : kLost, match);
}

// Without a server there is no series: there the score alone leads on.
static bool isInHigherLeague(const WorldPVP& match) {
  const auto *before = match.ParamBeforeGrade, *now = match.ParamCurrentGrade;
  // A missing grade counts as no rise, and so does an equal or lower one; going from 2 to 3 opens
  // the league's popup.
  return before && now && now->Grade > before->Grade;
}

void UIArenaResultPopup::Tell(const sResultInfo& layout, int32_t result, const WorldPVP& match) {
  constexpr int32_t kWon = 3000, kLost = 3001;
  // Chosen by the result and not by the layout, since the promotion layout serves victories and
  // defeats.
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, match.Result != 0 ? kWon : kLost, 1);
  FLocalizeString::SetLabel(layout.LbResult, result);
  setIcon(layout.SprGrade, match.ParamCurrentGrade);
  SetGradeAndCoin(layout, match);
  // The layout is still hidden here; WaitInput shows it once its labels are filled.
  restart("WaitInput", WaitInput(layout.kLayout, layout.AniName, isInHigherLeague(match)));
}

// Two of a kind decide a series: defeats behind them weren't fought.
void UIArenaResultPopup::ShowSeries() const {
  constexpr int32_t kDecides = 2;
  const std::vector<eArenaGradeUpFlag> matches = GameSupport::IsArenaGradeUpWinLoseFlags();
  int32_t won = 0, lost = 0;
  for (size_t i = 0; i < std::min(matches.size(), ResultPromotion.SprResultIcon.size()); ++i) {
    Sprite* mark = ResultPromotion.SprResultIcon[i];
    const bool isWon = matches[i] == eArenaGradeUpFlag::WIN;
    // The counts are those before this match, so the deciding defeat itself is still marked. WIN,
    // WIN, LOSE hides the third mark, because two victories had already decided; LOSE, WIN, LOSE
    // shows all three.
    const bool isLost = matches[i] == eArenaGradeUpFlag::LOSE && won < kDecides && lost < kDecides;
    won += isWon;
    lost += isLost;
    setActive(mark, isWon || isLost);
    if (mark) mark->setSpriteName(isWon ? "Arena_Slot_01" : "Arena_Slot_02");
  }
}

static void setChange(Label* label, int64_t change, std::string_view number) {
  if (change == 0) return FLocalizeString::SetLabel(label, eTEXTID::WHITE_TEXT_COLOR, "+0");
  // Only gains need a sign added, as a negative number brings its own: 1200 becomes a green
  // "+1,200", -35 a red "-35".
  FLocalizeString::SetLabel(label, change > 0 ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::RED_TEXT_COLOR,
                            (change > 0 ? "+" : "") + fillIn(number, change));
}

void UIArenaResultPopup::SetGradeAndCoin(const sResultInfo& layout, const WorldPVP& match) {
  const GameInfo& user = account();
  // A layout without a score label skips the change and the buff mark as well; the coins below are
  // set regardless.
  if (layout.LbGrade) {
    FLocalizeString::SetLabel(layout.LbGrade, "{0:#,##0}", user.UserBattleData->Now_Score);
    setChange(layout.LbGradeAdd, match.AddGrade, "{0:#,##0}");
    Utility::SetActive(layout.SprScoreBuff, user.ArenaATK_Buff_Flag || user.ArenaDEF_Buff_Flag);
  }
  FLocalizeString::SetLabel(layout.LbCoin, "{0:#,##0}", user.UserData->GetGoods(eGOODSTYPE::BATTLECOIN));
  setChange(layout.LbCoinAdd, match.AddCoin, "{0}");
  Utility::SetActive(layout.SprCoinBuff, user.ArenaGold_Buff_Flag);
}

// The layout and the clip's name are taken by value, so the routine owns them across its waits.
Routine UIArenaResultPopup::WaitInput(Ref<SceneObject> layout, std::string clip, bool showPromotionPopup) {
  co_await nextFrame();  // until then the popup itself comes in
  Utility::SetActive(layout, true);
  // Waits for as long as the clip lasts, so the league's popup can't cover it; without an
  // animation or a matching clip it goes on at once.
  if (const int32_t index = UIAni() ? UIAni()->indexOf(clip) : -1; index >= 0)
    co_await seconds(PlayAnimtion(index));
  if (!showPromotionPopup || !manager()) co_return;
  // Cleared first, so that the back button can't close the result underneath the new popup.
  PossibleToInput = false;
  manager()->ShowUI("ArenaGradeUpPopup");
}

void UIArenaResultPopup::OnBtnClose() {
  if (WorldPVP* world = WorldPVP::Running()) world->ToLobby();
}

// --- A higher league

void UIArenaGradeUpPopup::Renewal(bool bChildren) {
  constexpr int32_t kReached = 3167;
  Super::Renewal(bChildren);
  const WorldPVP* world = WorldPVP::Running();
  if (!world) return;
  setIcon(SprBeforeGrade, world->ParamBeforeGrade);
  setIcon(SprCurrentGrade, world->ParamCurrentGrade);
  const auto* grade = world->ParamCurrentGrade;
  // Without a current grade the sentence is shown with an empty name.
  FLocalizeString::SetLabel(LbDesc, kReached, grade ? TextOf(grade->Name) : "");
}

void UIArenaGradeUpPopup::onFrame() {
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  // Once closing has begun the key is ignored, so OnClickClose and its delayed call don't run
  // twice from here.
  if (!bClose() && input && input->GetButtonDown(BaseCustomInput::eKeyKind::Select)) OnClickClose();
}

void UIArenaGradeUpPopup::OnClickClose() {
  Super::OnClickClose();
  // For this tenth of a second the result popup still refuses the back button, so it isn't closed
  // together with this one.
  callLater(&UIArenaGradeUpPopup::SendToResultPanel, 0.1f);
}

void UIArenaGradeUpPopup::SendToResultPanel() {
  // The result popup may be gone by now; then there is nothing to hand input back to.
  if (auto* result = manager() ? manager()->GetUI<UIArenaResultPopup>("ArenaResultPopup") : nullptr)
    result->PossibleToInput = true;
}
