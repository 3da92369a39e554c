/*
 * Tells what finished work has brought: first the state before it, then the growth up to now.
 * InitComponent finds the facility, its kind and the character or weapon from the result; Renewal
 * shows the part for that kind and fills bars_; TellResult then raises all bars together. The
 * records hold the new values already, so the old ones are taken from the result. The restart
 * button does what Next derives from the present state: the same work again, a way to a higher
 * grade, or just closing.
 */
#include "lobby/facility/UIFacilityResultPopup.h"

#include <algorithm>

#include "assets/audio/VoiceMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/ui/anchor.h"
#include "lobby/facility/FacilityJob.h"
#include "lobby/icons.h"
#include "lobby/inventory/RenderTargetWeapon.h"
#include "lobby/result/level_notices.h"
#include "lobby/shell/screen_links.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "rules/card_growth.h"
#include "rules/character_growth.h"
#include "rules/weapon_growth.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityResultPopup)
SCREEN_LAYOUT(UIFacilityResultPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

static constexpr std::string_view kTraining = "FAC_CHAR_EXP", kStudy = "FAC_CHAR_SP",
                                  kSmithy = "FAC_WEAPON_EXP", kBrewing = "FAC_ITEM_COMBINE",
                                  kTrade = "FAC_CARD_TRADE", kOperation = "FAC_OPERATION_ROOM";

// A result has to be in the account before this popup opens, since it is dereferenced here.
static const ::FacilityResultData& result() { return *account().FacilityResultData; }

static void show(Picture* picture, const std::string& icon) {
  if (picture) picture->setTexture(GameSupport::LoadIcon(icon));
}

// --- Opened

void UIFacilityResultPopup::onCreated() {
  Super::onCreated();
  // Height and button place are noted once as they were laid out, because FitWindow and Renewal
  // change both later and reckon from these.
  if (kWindow) height_ = kWindow->height();
  if (kReStartBtn) besideOk_ = kReStartBtn->object()->position().x;
}

void UIFacilityResultPopup::onShown() {
  // This comes before the base class goes on, since what is shown depends on kind_ and the records
  // found here.
  InitComponent();
  Super::onShown();
  // Hidden until TellResult has run to its end.
  setActive(kCloseBtn, false);
  if (!_facilitydata) return;
  if (const auto helper = FacilityJob(_facilitydata).Helper())
    VoiceMgr::Instance()->PlaySupporter(eVOICESUPPORTER::FacilityComplete, helper->TableID, -1);
  if (kind_ == kTraining && _chardata) {
    const int32_t before = result().TargetBeforeLevel, after = result().TargetAfterLevel;
    GameSupport::IsCharOpenSkillSlot(*_chardata, before, after);  // the notices ask whether that was noted
    NoticeNewLevels(*_chardata, before, after);
  }
  restart("telling", TellResult());
}

void UIFacilityResultPopup::InitComponent() {
  _facilitydata = account().GetFacilityData(result().FacilityID);
  // An unknown facility leaves the kind empty, so no part matches it. The view doesn't own its
  // text, which must outlive it.
  kind_ =
      _facilitydata && _facilitydata->TableData ? _facilitydata->TableData->EffectType : std::string_view();
  // TargetUID means a character or a weapon depending on the kind. At most one of the two records
  // is set, and Next and OnClick_ReStartBtn rely on that.
  const bool isHero = kind_ == kTraining || kind_ == kStudy;
  _chardata = isHero ? account().GetCharData(result().TargetUID) : nullptr;
  _weapondata = kind_ == kSmithy ? account().GetWeaponData(result().TargetUID) : nullptr;
}

// --- What it shows, as it was before the work

void UIFacilityResultPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const bool makesItem = kind_ == kBrewing || kind_ == kOperation;
  setActive(kTitleLabel, kind_ != kTrade);
  Utility::SetActive(kChar, kind_ == kTraining);
  Utility::SetActive(kCharSkillPoint, kind_ == kStudy);
  Utility::SetActive(kWeapon, kind_ == kSmithy);
  Utility::SetActive(kItem, makesItem);
  Utility::SetActive(kGUID, kind_ == kTrade);

  // Renewal may run again, and without this the bars would be added twice. There are two at most:
  // one for the character or weapon, one for the card that helped.
  bars_.clear();
  if (kind_ == kTraining) ShowChar();
  if (kind_ == kStudy) ShowSkillPoints();
  if (kind_ == kSmithy) ShowWeapon();
  if (makesItem) ShowItem();
  ShowSupporter();
  for (ExpBar& bar : bars_) bar.ShowBefore();

  const FollowUp next = Next();
  const bool isOver = next.type == eRestartType::NONE;
  // When nothing can follow, the OK button goes and the restart button takes its part: it moves to
  // x = 0, reads OK, and a press closes the popup.
  setActive(kOkBtn, !isOver);
  if (kReStartBtn) kReStartBtn->object()->setPosition({isOver ? 0 : besideOk_, 0, 0});
  FLocalizeString::SetLabel(kReStartLabel, isOver ? toNumber(eTEXTID::OK) : next.text);
  FitWindow();
}

void UIFacilityResultPopup::FitWindow() {
  constexpr int32_t kHelper = 108;
  if (!kWindow) return;
  // Reckoned from the noted height, so repeated calls don't shrink the window further: 600 becomes
  // 492 without a helper and stays 600 with one. ShowSupporter has to run first, as it decides
  // whether kSupporter is active.
  kWindow->setHeight(height_ - (kSupporter && kSupporter->activeSelf() ? 0 : kHelper));
  engine::Fitted::layOutBelow(*kWindow->object()->parent());
}

static std::string portraitOf(const CharData& character) {
  return fillIn("Icon/Char/MainSlot/MainSlot_{0}_{1}.png", character.TableData->Icon,
                character.EquipCostumeID);
}

// The experience reached isn't taken from the result; the caller passes it from the record.
static ExpBar::Growth growthUpTo(int32_t exp) {
  return {result().TargetBeforeLevel, result().TargetAfterLevel, result().TargetBeforeExp, exp};
}

void UIFacilityResultPopup::ShowChar() {
  if (!_chardata || !_chardata->TableData) return;
  show(kCharIconTex, portraitOf(*_chardata));
  FLocalizeString::SetLabel(kCharNameLabel, _chardata->TableData->Name);
  const int32_t grade = _chardata->Grade;
  // The functions are kept in bars_ after this method returns, so they hold a copy of the grade.
  bars_.push_back(
      {{kCharLevelLabel, kCharAddExpLabel, kCharEXPGaugeUnit, kCharLevelUp, toNumber(eTEXTID::LEVEL_TEXT)},
       growthUpTo(_chardata->Exp),
       {[grade](int32_t exp) { return GameSupport::GetCharacterExpLevel(exp, grade); },
        [grade](int32_t level, int32_t exp) {
          return GameSupport::GetCharacterLevelExpGauge(level, grade, exp);
        },
        [grade](int32_t level) { return GameSupport::IsMaxCharLevel(level, grade); }}});
}

// Study adds no bar: the points held now and the result's TargetAfterLevel are simply written into
// one text.
void UIFacilityResultPopup::ShowSkillPoints() {
  constexpr int32_t kPoints = 284;
  if (!_chardata || !_chardata->TableData) return;
  show(kSkillPointCharIconTex, portraitOf(*_chardata));
  FLocalizeString::SetLabel(kSkillPointCharNameLabel, _chardata->TableData->Name);
  FLocalizeString::SetLabel(kSkillPointLabel, kPoints, _chardata->PassviePoint, result().TargetAfterLevel);
}

void UIFacilityResultPopup::ShowWeapon() {
  if (!_weapondata || !_weapondata->TableData) return;
  show(kWeaponIconTex, "Icon/Item/" + _weapondata->TableData->Icon);
  FLocalizeString::SetLabel(kWeaponNameLabel, _weapondata->TableData->Name);
  // The functions below share this pointer, so the weapon lives as long as its bar does.
  const auto weapon = _weapondata;
  bars_.push_back({{kWeaponLevelLabel, kWeaponAddExpLabel, kWeaponEXPGaugeUnit, kWeaponLevelUp,
                    toNumber(eTEXTID::LEVEL_TEXT)},
                   growthUpTo(weapon->Exp),
                   {[weapon](int32_t exp) { return GameSupport::GetWeaponExpLevel(*weapon, exp); },
                    [weapon](int32_t level, int32_t exp) {
                      return GameSupport::GetWeaponLevelExpGauge(*weapon, level, exp);
                    },
                    [weapon](int32_t level) { return GameSupport::IsMaxLevelWeapon(*weapon, level); }}});
}

// A server names the kind of thing, the device the stack that it went to.
void UIFacilityResultPopup::ShowItem() {
  const bool isOperation = kind_ == kOperation;
  const int64_t id = isOperation ? result().ItemUID : result().TargetUID;
  // For brewing, TargetAfterLevel carries a number of things and not a level.
  const int32_t count = isOperation ? result().ItemCount : result().TargetAfterLevel;
  // The width of the argument picks the lookup: 32 bits for the kind of thing, 64 bits for the
  // unique id of a stack.
  const auto item = isOperation || account().netFlag ? account().GetItemData(static_cast<int32_t>(id))
                                                     : account().GetItemData(id);
  // Renewal has switched this part on by kind; it goes off again when the item can't be found.
  Utility::SetActive(kItem, item && item->TableData);
  if (!item || !item->TableData) return;
  if (kItemListSlot) kItemListSlot->UpdateSlot(UIItemListSlot::ePosType::Info, -1, item, count);
  FLocalizeString::SetLabel(kItemNameLabel, item->TableData->Name);
}

void UIFacilityResultPopup::ShowSupporter() {
  const auto card = FacilityJob(_facilitydata).Helper();
  const auto book = card && card->TableData ? account().GetCardBookData(card->TableID) : nullptr;
  // A helper without an entry in the card book is treated like no helper: the part is hidden and
  // no bar is added.
  Utility::SetActive(kSupporter, book != nullptr);
  Utility::SetActive(kSupporterLevelUp, false);
  if (!book) return;
  show(kSupporterTexIcon, fillIn("Icon/Item/{0}.png", card->TableData->Icon));
  const int32_t id = card->TableID;
  // This bar has no label for the experience gained and no test for a highest level, so those
  // places stay empty.
  bars_.push_back(
      {{kSupporterFavorLv, nullptr, kSupporterFavorGauge, kSupporterLevelUp},
       {result().CardBeforeLevel, book->FavorLevel, result().CardBeforeExp, book->FavorExp},
       {[id](int32_t exp) { return GameSupport::GetCardFavorLevel(id, exp); },
        [id](int32_t level, int32_t exp) { return GameSupport::GetCardFavorLevelExpGauge(id, level, exp); },
        {}}});
}

// --- How it came to that

Routine UIFacilityResultPopup::TellResult() {
  const float length = CurrentGameConfig().ResultGaugeDuration;
  for (float told = 0; told < 1;) {
    co_await nextPhysicsStep();
    // told runs from 0 to 1. With a duration of 2 and a step of 0.02 it grows by 0.01 a step, so a
    // bar that gained 500 stands near 250 after 50 steps. A duration of 0 ends the loop on the
    // first step and avoids the division.
    told = length > 0 ? std::min(told + time::kPhysicsStep / length, 1.f) : 1;
    for (ExpBar& bar : bars_) bar.ShowGained(toInt(lerp(0, static_cast<float>(bar.growth().gained()), told)));
  }
  for (ExpBar& bar : bars_) bar.ShowAfter();
  setActive(kCloseBtn, true);

  // The experience must have changed, so a weapon that gained nothing doesn't set off the effect
  // again.
  const bool isFullyGrown = _weapondata && _weapondata->Exp != result().TargetBeforeExp &&
                            GameSupport::IsWeaponOpenTerms_Effect(*_weapondata);
  if (!isFullyGrown) co_return;
  UIValue::Instance()->SetValue<EParamType::SelectRewardType>(eREWARDTYPE::WEAPON);
  UIValue::Instance()->SetValue<EParamType::WeaponUID>(_weapondata->WeaponUID);
  DirectorUIManager::Instance()->PlayMaxLevel();
  if (auto* stage = RenderTargetWeapon::Instance()) stage->ShowWeaponEffect(true);
}

// --- What comes next

UIFacilityResultPopup::FollowUp UIFacilityResultPopup::Next() const {
  using enum eRestartType;
  constexpr int32_t kAgain = 1693, kGrade = 1694, kAwaken = 1695, kWake = 1696;
  // Study is offered again without a look at level or grade.
  if (kind_ == kStudy) return {ReStart, kAgain};
  if (_weapondata) {
    // A weapon below its highest level can go on training; at that level it is woken further,
    // until that too is at its end.
    if (!GameSupport::IsMaxLevelWeapon(*_weapondata)) return {ReStart, kAgain};
    return GameSupport::IsMaxWakeWeapon(*_weapondata) ? FollowUp() : FollowUp{GradeUp, kWake};
  }
  // Brewing, trade and the operation room have neither record and end here with nothing to follow.
  if (!_chardata) return {};
  const int32_t grade = _chardata->Grade;
  if (!GameSupport::IsMaxCharLevel(_chardata->Level, grade)) return {ReStart, kAgain};
  // With a CharStartAwakenGrade of 5, a character at the highest level of grade 4 is sent to the
  // grade-up, one of grade 5 to awakening, unless 5 is the highest grade.
  if (grade < CurrentGameConfig().CharStartAwakenGrade) return {GradeUp, kGrade};
  return GameSupport::IsMaxGrade(grade) ? FollowUp() : FollowUp{AwakenGradeUp, kAwaken};
}

void UIFacilityResultPopup::OnClick_ReStartBtn() {
  // Derived anew at the press, so it follows the records as they are now.
  const eRestartType next = Next().type;
  const FacilityJob job(_facilitydata);
  // Handed to the job as its callback; the returns below therefore skip the direct close at the
  // end.
  const FacilityJob::After close{this, &UIFacilityResultPopup::OnClickClose};
  if (next == eRestartType::ReStart && _chardata) return job.Start(_chardata->CUID, 1, {}, close);
  if (next == eRestartType::ReStart && _weapondata) return job.StartItemJob(_weapondata->WeaponUID, 1, close);
  if (next == eRestartType::GradeUp || next == eRestartType::AwakenGradeUp) {
    UIValue& board = *UIValue::Instance();
    // Next gives these two types only when a weapon or a character is set, so without a weapon
    // there is a character.
    if (_weapondata) {
      board.SetValue<EParamType::WeaponUID>(_weapondata->WeaponUID);
      GameSupport::MoveUI("UIPANEL", "ITEM", "0", "WeaponGradeUpPopup");
    } else {
      board.SetValue<EParamType::CharSelUID>(_chardata->CUID);
      board.SetValue<EParamType::CharSelTableID>(_chardata->TableID);
      GameSupport::MoveUI("UIPANEL", "CHARINFO", "CharGradeUpPopup", "");
    }
  }
  // Reached after a move to another screen, when nothing can follow, or when a restart has no
  // record to work on.
  OnClickClose();
}
