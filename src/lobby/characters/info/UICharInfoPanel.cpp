/*
 * Runs the character's page: puts the model on the stage, switches between the pages of the tabs
 * and keeps the notice marks up to date. InitComponent finds the character through UIValue and
 * selects a tab; the selection comes back through OnTabMainSelect to SetCharInfoTab, which sets
 * tab_ and shows that page. Showing the panel also settles two open matters in turn: it empties
 * the last skill slot if need be, then takes up an unfinished dyeing, whose request waits for the
 * first. Renewal reaches the page of tab_ as well.
 */
#include "lobby/characters/info/UICharInfoPanel.h"

#include <algorithm>

#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/costume/UICharInfoTabCostumePanel.h"
#include "lobby/characters/costume/UICostumeDyePopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "requests/characters.h"
#include "rules/character_growth.h"
#include "rules/combat_stats.h"
#include "rules/growth_checks.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharInfoPanel)
SCREEN_LAYOUT(UICharInfoPanel, {.scenes = {"Lobby"}})

using enum UICharInfoPanel::eCHARINFOTAB;

void UICharInfoPanel::onCreated() {
  Super::onCreated();
  if (kMainTab) kMainTab->EventCallBack = {this, &UICharInfoPanel::OnTabMainSelect};
}

void UICharInfoPanel::onShown() {
  InitComponent();
  Super::onShown();
}

void UICharInfoPanel::onHidden() {
  Super::onHidden();
  // FirstTab heeds a wished tab only while tab_ is NONE, so it is reset here for the next showing.
  tab_ = NONE;
  if (auto* stage = RenderTargetChar::Instance()) stage->DestroyRenderTarget();
}

// --- Who

void UICharInfoPanel::InitComponent() {
  const auto uid = UIValue::Instance()->GetValue<EParamType::CharSelUID>();
  chardata_ = uid ? account().GetCharData(*uid) : nullptr;
  // SetCharInfoTab returns early for a page that is already active, without setting tab_. So all
  // pages go first, even when there is no character to show.
  for (FComponent* page : kTabList)
    if (page) page->SetUIActive(false, false);
  const eCHARINFOTAB first = FirstTab();
  if (!chardata_) return;
  if (auto* stage = RenderTargetChar::Instance()) {
    stage->object()->setActive(true);
    stage->InitRenderTargetChar(chardata_->TableID, chardata_->CUID);
  }
  // Selected as Code, not Click: a click makes OnTabMainSelect drop CharCostumeID, which must
  // outlast the opening of the panel.
  if (kMainTab) kMainTab->SetTab(toNumber(first), SelectEvent::Code);
  ResumeDyeing(EmptyLastSkillSlot());
}

UICharInfoPanel::eCHARINFOTAB UICharInfoPanel::FirstTab() {
  const auto wished = UIValue::Instance()->GetValue<EParamType::CharInfoTab>(true);
  // A wish counts only on a fresh opening and from 0 up to just below COUNT; a wish of -1 or
  // COUNT, or a second InitComponent while a tab is open, leads to STATUS.
  return wished && tab_ == NONE && *wished >= 0 && *wished < toNumber(COUNT) ? eCHARINFOTAB(*wished) : STATUS;
}

// A skill that may not be there any more would go into battles.
Request UICharInfoPanel::EmptyLastSkillSlot() {
  // Nothing to empty gives a Request with nothing behind it, so those who wait go straight on.
  // chardata_ must be set; both callers see to that.
  if (!GameSupport::GetCharLastSkillSlotCheck(*chardata_)) return {};
  return Send_ReqApplySkillInChar(chardata_->CUID, GameSupport::WithoutLastSkill(*chardata_),
                                  {this, &UICharInfoPanel::OnNetCharSkillRelease});
}

void UICharInfoPanel::CharSkillCheck() {
  // If a request has just gone out, the page isn't shown from here; its answer goes to
  // OnNetCharSkillRelease.
  if (!chardata_ || EmptyLastSkillSlot().IsPending()) return;
  if (auto* page = PageOf<FComponent>(tab_)) page->SetUIActive(true, true);
}

// --- Dyes

static const GameTable::Costume::Param* unfinishedCostume() {
  return Rows().FindCostume(static_cast<int32_t>(account().UserData->DyeingCostumeId));
}

// One request at a time: the dye's waits for the one before it.
void UICharInfoPanel::ResumeDyeing(Request before) {
  const auto* costume = unfinishedCostume();
  auto* page = PageOf<UICharInfoTabCostumePanel>(COSTUME);
  // The account keeps one unfinished dyeing, not one for each character, so it is taken up only on
  // the page of the character the costume belongs to.
  if (!costume || costume->CharacterID != chardata_->TableID || !page) return;
  // Replaces the tab that InitComponent has just selected.
  if (kMainTab) kMainTab->SetTab(toNumber(COSTUME), SelectEvent::Code);
  page->SetSeleteCostumeID(costume->ID, false);
  restart("dye", AskForColors(before));
}

// The request is taken by value because the routine goes on after ResumeDyeing has returned; a
// reference to its parameter would dangle.
Routine UICharInfoPanel::AskForColors(Request before) {
  while (before.IsPending()) co_await nextFrame();
  Send_ReqUserCostumeColor(account().UserData->DyeingCostumeId,
                           {this, &UICharInfoPanel::OnNetDyeingInfoResult});
}

void UICharInfoPanel::OnNetDyeingInfoResult(int32_t result, std::shared_ptr<PktMsgType> pktmsg) {
  const auto colors = std::dynamic_pointer_cast<PktInfoUserCostumeColor>(pktmsg);
  // Looked up again, since the account may have changed between request and answer. A popup that
  // is already open is left alone, so a late answer doesn't replace the colours in it.
  const auto* costume = unfinishedCostume();
  auto* popup = LobbyUIManager::Instance()->GetUI<UICostumeDyePopup>("CostumeDyePopup");
  if (result != 0 || !colors || !costume || !popup || popup->object()->activeSelf()) return;
  popup->SetRandomColor(*colors);
  popup->DyeingContinue();
  popup->SetCostume(costume);
  popup->SetUIActive(true, true);
}

void UICharInfoPanel::CostumeRestore(bool bRestore) {
  auto* page = PageOf<UICharInfoTabCostumePanel>(COSTUME);
  if (!page || !chardata_) return;
  // True selects the costume the character wears; false leaves it to the page's own Restore.
  bRestore ? page->SetSeleteCostumeID(chardata_->EquipCostumeID, false) : page->Restore();
}

// --- Pages

bool UICharInfoPanel::OnTabMainSelect(int32_t nSelect, SelectEvent type) {
  // Enable is only approved and changes no page; the switch comes with the other events.
  if (type == SelectEvent::Enable) return true;
  if (type == SelectEvent::Click) UIValue::Instance()->RemoveValue(EParamType::CharCostumeID);
  SetCharInfoTab(static_cast<eCHARINFOTAB>(nSelect));
  return true;
}

void UICharInfoPanel::SetCharInfoTab(eCHARINFOTAB etab) {
  auto* next = PageOf<FComponent>(etab);
  if (next && next->object()->activeSelf()) return;
  tab_ = etab;
  const auto* stage = RenderTargetChar::Instance();
  // The model faces the way it did at first on each new page, however it was turned on the last
  // one.
  if (const Unit* model = stage ? stage->Model() : nullptr) model->object()->setRotation({});
  for (FComponent* page : kTabList)
    if (page && page->object()->activeSelf()) page->SetUIActive(false, true);
  if (next) next->SetUIActive(true, true);
}

// --- What it shows

void UICharInfoPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!chardata_) return;
  ShowNotices();
  // Only the page of tab_ is renewed; the others are hidden.
  if (auto* page = PageOf<FComponent>(tab_)) page->Renewal(bChildren);
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->Renewal("TopPanel");
  FLocalizeString::SetLabel(kCombatPowerLabel, GameSupport::GetCombatPowerString(
                                                   *chardata_, eWeaponSlot::MAIN, eContentsPosKind::NONE_));
  if (auto* notices = NotificationManager::Instance())
    notices->CheckNotification(NotificationManager::eTYPE::ITEM_TAB_FAVOR);
}

void UICharInfoPanel::ShowNotices() {
  const ::CharData& character = *chardata_;
  const auto weapon = account().GetWeaponData(character.EquipWeaponUID);
  // One equipped card with something to do is enough for the mark; a uid that finds no card counts
  // as nothing to do.
  const bool hasCardWork = std::ranges::any_of(character.EquipCard, [&](int64_t uid) {
    const auto card = account().GetCardData(uid);
    return card && GameSupport::CheckCardData(*card);
  });
  // Matched to kNoticeList by index, so the order must stay that of the list: grade, weapon,
  // skills, cards. Marks beyond these four are switched off: with six in the list, 4 and 5 stay
  // dark, and the test of i keeps them from reading past the array.
  const bool notices[] = {
      GameSupport::IsCharGradeUp(character, true), weapon && GameSupport::CheckWeaponData(*weapon),
      GameSupport::IsCharPassiveSkillUp(character, true) || GameSupport::IsCharOpenSkillSlot(character) ||
          GameSupport::IsCharSkillUp(character, true),
      hasCardWork};
  for (size_t i = 0; i < kNoticeList.size(); ++i)
    setActive(kNoticeList[i], i < std::size(notices) && notices[i]);
}
