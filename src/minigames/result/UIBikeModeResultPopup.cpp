/*
 * Shows the outcome of a game and counts up what was paid. The static entry points open the popup
 * and hand it the result; Begin then sets up the parts for a win or a loss, with hearts or with a
 * score. Only a win starts a routine, which plays the hearts or counts the score first and ends in
 * ShowPrize for gold, crystals and things. After a loss the prize is not looked at.
 */
#include "minigames/result/UIBikeModeResultPopup.h"

#include "assets/ResourceMgr.h"
#include "battle/hud/GameUIManager.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/numbers.h"
#include "core/util/scene_objects.h"
#include "state/GameInfo.h"

// The layout names five heart places and four prize places, but the code below goes by the sizes
// of the lists.
REGISTER_CLASS(UIBikeModeResultPopup)
SCREEN_LAYOUT(UIBikeModeResultPopup, {.scenes = {"StageRace", "event_school_room"},
                                      .values = {{"Type", "Popup"}},
                                      .counts = {{"kPlayerHpAnims", 5}, {"kThings", 4}}})

static UIBikeModeResultPopup* open() {
  FManager* screens = FManager::Current();
  // Null when there is no screen manager or when what it shows is of another class; the callers
  // then do nothing.
  return screens ? dynamic_cast<UIBikeModeResultPopup*>(screens->ShowUI("BikeModeResultPopup")) : nullptr;
}

void BikeModeResultPopup::Show(bool result, int32_t lifeCnt, const GamePrize& prize) {
  if (auto* popup = open()) popup->InitBikeResultPopup(result, lifeCnt, prize);
}
void BikeModeResultPopup::ScoreResultShot(bool result, int32_t score, const GamePrize& prize) {
  if (auto* popup = open()) popup->InitScoreResultPopup(result, score, prize);
}

// --- Its forms

void UIBikeModeResultPopup::Begin(bool result, bool withScore) {
  constexpr int32_t kLostClip = 1;
  Utility::SetActive(kSuccess, result);
  Utility::SetActive(kFailed, !result);
  Utility::SetActive(kScoreObj, withScore);
  Utility::SetActive(kPlayerHpObjRoot, !withScore);
  // Crystals and things stay hidden until ShowPrize has something to put there, so a loss never
  // shows them.
  Utility::SetActive(kGetCashObj, false);
  for (const UIGoodsUnit* place : kThings) setActive(place, false);
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(true);
  if (!result) PlayAnimtion(kLostClip);
}

void UIBikeModeResultPopup::InitBikeResultPopup(bool result, int32_t lifeCnt, const GamePrize& prize) {
  Begin(result, /*withScore=*/false);
  if (result) restart("count", PlaySuccessAni(lifeCnt, prize));
}

void UIBikeModeResultPopup::InitScoreResultPopup(bool result, int32_t score, const GamePrize& prize) {
  Begin(result, /*withScore=*/true);
  if (result) restart("count", PlayThrowSuccessAni(score, prize));
}

// --- Counting

void UIBikeModeResultPopup::ShowGold(float count) {
  FLocalizeString::SetLabel(kGoldLabel, "x{0:#,##0}", toInt(count));
}
void UIBikeModeResultPopup::ShowScore(float count) {
  FLocalizeString::SetLabel(kScoreLabel, "{0:#,##0}", toInt(count));
}

Routine UIBikeModeResultPopup::Count(void (UIBikeModeResultPopup::*show)(float), int32_t to) {
  // Both counters take a float so that one routine can drive either; they turn it back into a
  // whole number for the label.
  return Utility::UpdateCoroutineValue({this, show}, 0, static_cast<float>(to), 0.5f);
}

// The prize is taken by value because the routine goes on over many frames, when the caller's own
// may be gone.
Routine UIBikeModeResultPopup::PlaySuccessAni(int32_t lifeCnt, GamePrize prize) {
  ShowGold(0);
  PlayAnimtion(0);
  const auto heart = [](const ClipPlayer* place) { return place ? place->object()->childAt(0) : nullptr; };
  for (const ClipPlayer* place : kPlayerHpAnims) Utility::SetActive(heart(place), false);
  co_await seconds(_hpAniStartTime);
  // Negative lives become 0 before the cast, which would otherwise make them a huge number; 7
  // lives with five places give 5 hearts.
  const size_t hearts = std::min(static_cast<size_t>(std::max(lifeCnt, 0)), kPlayerHpAnims.size());
  for (size_t i = 0; i < hearts; ++i) {
    if (ClipPlayer* place = kPlayerHpAnims[i]) {
      // A place without that clip gives a negative index and plays its first clip instead.
      place->play(static_cast<size_t>(std::max(place->indexOf("BikeModeReward_HP"), 0)));
      Utility::SetActive(heart(place), true);
    }
    // The wait also runs for an empty place, so the timing depends on the lives alone: with three,
    // gold starts counting after 2.3 + 3 * 0.5 = 3.8 seconds.
    co_await seconds(0.5f);
  }
  co_await ShowPrize(std::move(prize));
}

Routine UIBikeModeResultPopup::PlayThrowSuccessAni(int32_t score, GamePrize prize) {
  ShowGold(0);
  ShowScore(0);
  PlayAnimtion(0);
  co_await Count(&UIBikeModeResultPopup::ShowScore, score);
  co_await ShowPrize(std::move(prize));
}

// --- What was paid

static std::string iconOf(const RewardData& thing) {
  const auto of = [](const auto* row) { return row ? row->Icon : std::string(); };
  // An index means something only together with its type, since each type here has a table of its
  // own. A missing row or another type gives no icon name.
  switch (static_cast<eREWARDTYPE>(thing.Type)) {
    case eREWARDTYPE::ITEM: return of(Rows().FindItem(thing.Index));
    case eREWARDTYPE::GEM: return of(Rows().FindGem(thing.Index));
    case eREWARDTYPE::WEAPON: return of(Rows().FindWeapon(thing.Index));
    case eREWARDTYPE::CARD: return of(Rows().FindCard(thing.Index));
    default: return {};
  }
}

Routine UIBikeModeResultPopup::ShowPrize(GamePrize prize) {
  co_await Count(&UIBikeModeResultPopup::ShowGold, prize.gold);
  co_await seconds(0.4f);
  FLocalizeString::SetLabel(kCashLabel, "x{0}", prize.crystals);
  Utility::SetActive(kGetCashObj, prize.crystals > 0);
  // Places and things are paired by index: with four places and six things the last two aren't
  // shown, and the thing that falls on an empty place is skipped, not moved to the next.
  for (size_t i = 0; i < std::min(kThings.size(), prize.things.size()); ++i) {
    if (!kThings[i]) continue;
    const RewardData& thing = *prize.things[i];
    setActive(kThings[i], true);
    kThings[i]->InitGoodsUnitTexture(
        ResourceMgr::LoadFromAssetBundle<Texture>("icon", "Icon/Item/" + iconOf(thing)), thing.Value,
        {1, 1, 1, 1});
  }
}

void UIBikeModeResultPopup::OnClick_ExitBtn() {
  // Without a world the click does nothing and the popup stays as it is.
  if (World* world = World::Instance()) world->ToLobby();
}
