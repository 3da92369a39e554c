/*
 * Fills one page with a character's name, power, level, stats and types, and lets the player make
 * it the main character. Renewal takes the character from the UICharInfoPanel above and hands over
 * to the Show methods, which use chardata_ unchecked and so may run only after its checks. A
 * change of main character goes from the button through a question and a request to OnNetCharMain,
 * which renews the page at the end. The other buttons just open popups.
 */
#include "lobby/characters/info/UICharInfoTabStatusPanel.h"

#include "assets/audio/VoiceMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/LobbyView.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/info/UICharInfoPanel.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/characters.h"
#include "rules/character_growth.h"
#include "rules/combat_stats.h"
#include "rules/texts.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharInfoTabStatusPanel)
SCREEN_LAYOUT(UICharInfoTabStatusPanel, {.values = {{"Type", "Tab"}}})

void UICharInfoTabStatusPanel::onShown() {
  // Called at each showing, so the hero takes this page's pose again after another page has
  // changed it.
  InitComponent();
  Super::onShown();
}

// Here the hero stands about, with empty hands and dressed for home.
void UICharInfoTabStatusPanel::InitComponent() {
  LobbyPlayer* hero = RenderTargetChar::Character();
  if (!hero) return;
  RenderTargetChar::Instance()->ShowAttachedObject(false);
  RenderTargetChar::Instance()->DressFor(false);
  hero->PlayAniImmediate(eAnimation::Idle01, eFaceAnimation::Idle01, 0);
}

// --- What it shows

void UICharInfoTabStatusPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Read anew at each renewal, so the page follows whatever character the panel holds by then;
  // outside such a panel it becomes null and the widgets stay as they are.
  const auto* panel = object()->getInParents<UICharInfoPanel>();
  chardata_ = panel ? panel->CharData() : nullptr;
  if (!chardata_ || !chardata_->TableData) return;
  FLocalizeString::SetLabel(kNameLabel, chardata_->TableData->Name);
  FLocalizeString::SetLabel(kCombatPowerLabel, GameSupport::GetCombatPowerString(
                                                   *chardata_, eWeaponSlot::MAIN, eContentsPosKind::NONE_));
  const UserData& user = *account().UserData;
  setActive(SprChangeMainCharDisable, chardata_->CUID == user.MainCharUID);
  // Places count from 0, and -1 means none; the pictures count from 1, so place 0 shows
  // ico_Mainchara_number1. For -1 the name would end in 0, but then the sprite is hidden.
  const int32_t place = user.GetLobbyBgCharSlotIndex(chardata_->CUID);
  setActive(SprLobbyBgCharSlot, place != -1);
  if (SprLobbyBgCharSlot) SprLobbyBgCharSlot->setSpriteName(fillIn("ico_Mainchara_number{0}", place + 1));
  ShowGrowth();
  ShowStats();
  ShowTypes();
}

void UICharInfoTabStatusPanel::ShowGrowth() {
  const int32_t level = chardata_->Level, grade = chardata_->Grade;
  FLocalizeString::SetLabel(kLevelLabel, GameSupport::GetLevelText(toNumber(eTEXTID::LEVEL_TEXT), level,
                                                                   GameSupport::GetCharMaxLevel(grade)));
  if (kGradeSpr) {
    kGradeSpr->setSpriteName(fillIn("grade_{0:D2}", grade));
    kGradeSpr->makeNaturalSize();
  }
  if (kGaugeUnit) {
    // A fraction for the gauge, times 100 for the text: 0.25 fills a quarter and reads as 25
    // percent. At the highest level of the grade a fixed text replaces the number.
    const float share = GameSupport::GetCharacterLevelExpGauge(level, grade, chardata_->Exp);
    const FLocalizeString& texts = *FLocalizeString::Instance();
    kGaugeUnit->InitGaugeUnit(share, 0);
    kGaugeUnit->SetText(GameSupport::IsMaxCharLevel(level, grade)
                            ? texts.GetText(eTEXTID::MAX_TEXT)
                            : texts.GetText(eTEXTID::PERCENT_TWO_POINTS_TEXT, share * 100));
  }
  const ::GameConfig& config = CurrentGameConfig();
  // At most one of the first two buttons is on: grade-up below CharStartAwakenGrade, awakening
  // from there on, neither at the last grade. The skill button does not ask for isLast, so it
  // stays when no further grade is left.
  const bool awakens = grade >= config.CharStartAwakenGrade, isLast = GameSupport::IsMaxGrade(grade);
  setActive(kGradeUpBtn, !awakens && !isLast);
  setActive(BtnAwaken, awakens && !isLast);
  setActive(BtnAwakenSkill, awakens && grade >= config.CharWPStartGrade);
}

void UICharInfoTabStatusPanel::ShowStats() {
  const CharData& hero = *chardata_;
  constexpr eWeaponSlot kMain = eWeaponSlot::MAIN;
  const std::pair<int32_t, int32_t> stats[] = {// alone, and with all it carries
                                               {hero.GetCharHP(), GameSupport::GetTotalHP(hero, kMain)},
                                               {hero.GetCharATK(), GameSupport::GetTotalATK(hero, kMain)},
                                               {hero.GetCharDEF(), GameSupport::GetTotalDEF(hero, kMain)},
                                               {hero.GetCharCRI(), GameSupport::GetTotalCRI(hero, kMain)}};
  // Line i shows pair i under the text i places after STAT_LIFE, so the pairs, the widgets and
  // those texts must keep the same order.
  for (size_t i = 0; i < std::min(std::size(stats), kStatusUnitList.size()); ++i) {
    UIStatusUnit* line = kStatusUnitList[i];
    if (!line) continue;
    const auto& [own, total] = stats[i];
    line->InitStatusUnit(toNumber(eTEXTID::STAT_LIFE) + static_cast<int32_t>(i), total);
    // With 1000 of its own and 1250 in total, the line adds "1,000 + 250".
    if (total != own) line->SetAddText(fillIn("{0:#,##0} + {1:#,##0}", own, total - own));
  }
}

void UICharInfoTabStatusPanel::ShowTypes() {
  const GameTable::Character::Param& row = *chardata_->TableData;
  // Each number serves twice, as the end of a sprite name and as an offset from the first text of
  // its group.
  if (SprAttrType) SprAttrType->setSpriteName(fillIn("SupporterType_{0}", row.Type));
  FLocalizeString::SetLabel(LbAttrType, toNumber(eTEXTID::CARDTYPE) + row.Type);
  if (SprUnitType) SprUnitType->setSpriteName(fillIn("TribeType_{0}", row.MonType));
  FLocalizeString::SetLabel(LbUnitType, toNumber(eTEXTID::MON_TYPE_TEXT_START) + row.MonType);
}

// --- Buttons

void UICharInfoTabStatusPanel::OnClick_GradeUpBtn() {
  LobbyUIManager::Instance()->ShowUI("CharGradeUpPopup");
}
void UICharInfoTabStatusPanel::OnBtnAwakenSkill() {
  LobbyUIManager::Instance()->ShowUI("CharAwakenSkillPopup");
}

void UICharInfoTabStatusPanel::OnClick_MainCharBtn() {
  constexpr int32_t kAlready = 3023, kQuestion = 3021;
  if (!chardata_) return;
  // Checked before the question, so that no request goes out for the one who is the main character
  // already.
  if (chardata_->CUID == account().GetMainCharUID()) return MessageToastPopup::Show(kAlready);
  MessagePopup::CYN(eTEXTID::TITLE_NOTICE, kQuestion, eTEXTID::OK, eTEXTID::CANCEL,
                    {this, &UICharInfoTabStatusPanel::OnMsg_MainChar});
}

void UICharInfoTabStatusPanel::OnMsg_MainChar() {
  Send_ReqChangeMainChar(chardata_->CUID, {this, &UICharInfoTabStatusPanel::OnNetCharMain});
}

void UICharInfoTabStatusPanel::OnNetCharMain(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kDone = 3022;
  if (result != 0) return;
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  lobby.Renewal("TopPanel");
  lobby.Renewal("GoodsPopup");
  LobbyView::Instance().ChangeMainChar();
  MessageToastPopup::Show(kDone);
  VoiceMgr::Instance()->PlayChar(eVOICECHAR::MainChar, chardata_->TableID, -1);
  Renewal();
}
