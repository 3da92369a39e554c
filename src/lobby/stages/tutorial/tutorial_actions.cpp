/*
 * Does in the lobby what the player's press on a tutorial step stands for. ActInTutorial finds the
 * step's function in kActions by state and step number and returns whether the press reached
 * something. On false, UITutorialPopup waits a while and shows a step again, so these functions
 * report a missing screen and don't force it open. Templates cover the usual kinds: pressing a
 * button, going to a panel, filling a slot. Values for the board or the player's data are written
 * before the screen or request that needs them. Analytics run beside this, through funnelOf.
 */
#include "lobby/stages/tutorial/tutorial_actions.h"

#include <algorithm>

#include "lobby/characters/info/UICharInfoPanel.h"
#include "lobby/characters/pickers/UICharCardSeletePopup.h"
#include "lobby/characters/skills/UICharSkillSeletePopup.h"
#include "lobby/characters/skills/UISkillPassvieLeveUpPopup.h"
#include "lobby/inventory/growth/UILevelUpPopups.h"
#include "lobby/inventory/info/UICardInfoPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIMainPanel.h"
#include "lobby/shell/tutorial_steps.h"
#include "lobby/stages/UIStageDetailPopup.h"
#include "lobby/stages/UIStoryMainPanel.h"
#include "lobby/stages/UIStoryPanel.h"
#include "lobby/store/BuyPopup.h"
#include "lobby/store/gacha/UIGachaPanel.h"
#include "rules/character_skills.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/analytics.h"

// --- Kinds of actions

static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
// Changes the player's data at once, before a server has agreed. When no answer follows,
// WaitForAnswer restores the earlier TutorialNum.
static void setTutorial(int32_t state) { account().UserData->SetTutorial(state, 1); }

// A screen is called like its class, without the "UI" in front.
template <class Screen>
static Screen* shown() {
  Screen* screen = lobby().GetActiveUI<Screen>(Screen::staticClass().name.substr(2));
  // A screen that is already closing counts as not there, so its buttons aren't pressed any more.
  return screen && !screen->bClose() ? screen : nullptr;
}

// True means only that the button's handler was called, not that it achieved anything. Since the
// button is a template argument, a renamed handler fails to compile and can't go unnoticed in the
// table.
template <class Screen, auto button>
static bool press(const TutorialRow&) {
  Screen* screen = shown<Screen>();
  if (screen) (screen->*button)();
  return screen != nullptr;
}

// The button's request tells the server how far the tutorial is.
template <class Screen, auto button>
static bool pressAndTell(const TutorialRow& step) {
  // Set before the press, because the handler makes its request right away. The same SendPacket,
  // when it isn't 0, makes NextTutorial wait for the answer.
  setTutorial(step.SendPacket);
  return press<Screen, button>(step);
}

template <ePANELTYPE panel>
static bool go(const TutorialRow&) {
  lobby().SetPanelType(panel);
  return true;
}

// Chooses the first slot, number 0, on behalf of the player. It goes on the board before the popup
// opens, so the popup finds it there.
template <EParamType place>
static bool fill(const char* popup) {
  UIValue::Instance()->SetValue<place>(0);
  return lobby().ShowUI(popup) != nullptr;
}

// --- Heroes, their friends and skills

static bool chooseMainCharacter(const TutorialRow&) {
  GameSupport::ShowMainCharacter(toNumber(UICharInfoPanel::eCHARINFOTAB::STATUS));
  return true;
}

template <UICharInfoPanel::eCHARINFOTAB page>
static bool turnTo(const TutorialRow&) {
  const auto* panel = shown<UICharInfoPanel>();
  // Without the panel or its tabs the press counts as made in vain, and the step comes again.
  if (!panel || !panel->kMainTab) return false;
  panel->kMainTab->OnClickTab(toNumber(page));
  return true;
}

static bool chooseCard(const TutorialRow&) {
  return fill<EParamType::CharEquipCardSlot>("CharCardSeletePopup");
}

static bool showCard(const TutorialRow&) {
  const auto character = account().GetMainChar();
  if (!character) return false;
  // The first slot is the one that chooseCard has filled, so this is the card the player has just
  // equipped.
  UIValue::Instance()->SetValue<EParamType::CardUID>(character->EquipCard.front());
  return lobby().ShowUI("CardInfoPopup") != nullptr;
}

static bool chooseSkill(const TutorialRow&) {
  return fill<EParamType::CharEquipSkillSlot>("CharSkillSeletePopup");
}

// The first one that can be learned: heroes know one from the start.
static bool selectSkill(const TutorialRow&) {
  auto* skills = shown<UICharSkillSeletePopup>();
  const auto character = account().GetMainChar();
  if (!skills || !character) return false;
  // A cell qualifies if its skill has a row, isn't learned yet, and SkillCost yields something for
  // it. Cells without a skill are passed over.
  const auto isNew = [&](const Ref<UISkillSeleteListSlot>& cell) {
    const auto* skill = cell ? Rows().FindCharacterSkillPassive(cell->SkillID()) : nullptr;
    return skill && !GameSupport::LearnedSkill(*character, skill->ID) &&
           GameSupport::SkillCost(*character, *skill);
  };
  const auto cell = std::ranges::find_if(skills->kSkillSlotList, isNew);
  // If no cell qualifies, the selection stays as it is and the step goes on all the same.
  if (cell != skills->kSkillSlotList.end()) skills->SetSeleteSkill((*cell)->SkillID(), *cell);
  return true;
}

// --- Stages

template <size_t place>
static bool chooseStage(const TutorialRow&) {
  // Places count from 0, so chooseStage<1> takes the second stage in the list and chooseStage<2>
  // the third. A shorter list or an empty entry gives false.
  const auto* story = shown<UIStoryPanel>();
  UIStoryUnit* stage =
      story && place < story->kStoryUnitList.size() ? story->kStoryUnitList[place].get() : nullptr;
  if (stage) stage->OnClick_Slot();
  return stage != nullptr;
}

template <eTutorialState state>
static bool startStage(const TutorialRow& step) {
  // The state comes from the template and not from the row: joining the second stage stores
  // TUTORIAL_STATE_Stage2Clear. It is written before the start button sends its request.
  setTutorial(toNumber(state));
  return press<UIStageDetailPopup, &UIStageDetailPopup::OnClick_StartBtn>(step);
}

// --- The way back, the first wish and the end

static bool goHome(const TutorialRow&) {
  lobby().HomeBtnEvent();
  return true;
}

static bool goBack(const TutorialRow&) {
  // Always counts as pressed, since there is no screen to look for first.
  lobby().BackBtnEvent(true);
  return true;
}

static bool goToWishes(const TutorialRow& step) {
  // The tab has to be on the board before the panel opens.
  UIValue::Instance()->SetValue<EParamType::GachaTab>("CASH");
  return go<ePANELTYPE::GACHA>(step);
}

// Touches no screen. It only notes in the player's data that the tutorial is over.
static bool end(const TutorialRow&) {
  setTutorial(toNumber(eTutorialState::TUTORIAL_STATE_EndTutorial));
  return true;
}

// --- All of them

using enum eTutorialState;
using enum UICharInfoPanel::eCHARINFOTAB;

// A plain function pointer is enough, because whatever varies is a template argument or comes with
// the row; so the whole table can be constexpr.
struct Action {
  eTutorialState state;
  int32_t step;
  bool (*act)(const TutorialRow& step);
};

// Looked up by state and step together, so the order of the rows is only for the reader. Numbers
// left out, such as 8 and 10 of TUTORIAL_STATE_CardEquip, are steps that do nothing in the lobby.
// A row added here needs the same StateID and Step as its row in the table Tutorial, or it is
// never reached.
static constexpr Action kActions[] = {
    {TUTORIAL_STATE_CardEquip, 6, go<ePANELTYPE::CHARMAIN>},
    {TUTORIAL_STATE_CardEquip, 7, chooseMainCharacter},
    {TUTORIAL_STATE_CardEquip, 9, turnTo<SUPPORTER>},
    {TUTORIAL_STATE_CardEquip, 11, chooseCard},
    {TUTORIAL_STATE_CardEquip, 12,
     pressAndTell<UICharCardSeletePopup, &UICharCardSeletePopup::OnClick_ChangeBtn>},

    {TUTORIAL_STATE_CardLevelUp, 2, showCard},
    {TUTORIAL_STATE_CardLevelUp, 3, press<UICardInfoPopup, &UICardInfoPopup::OnClick_LevelUpBtn>},
    {TUTORIAL_STATE_CardLevelUp, 5, press<UICardLevelUpPopup, &UICardLevelUpPopup::OnClick_AutoMatBtn>},
    {TUTORIAL_STATE_CardLevelUp, 6,
     pressAndTell<UICardLevelUpPopup, &UICardLevelUpPopup::OnClick_LevelUpBtn>},
    {TUTORIAL_STATE_CardLevelUp, 8, goHome},

    {TUTORIAL_STATE_Stage2Join, 1, go<ePANELTYPE::STORYMAIN>},
    {TUTORIAL_STATE_Stage2Join, 2, press<UIStoryMainPanel, &UIStoryMainPanel::OnClick_MainStoryBtn>},
    {TUTORIAL_STATE_Stage2Join, 3, chooseStage<1>},
    {TUTORIAL_STATE_Stage2Join, 4, startStage<TUTORIAL_STATE_Stage2Clear>},

    {TUTORIAL_STATE_SkillSpt, 3, go<ePANELTYPE::CHARMAIN>},
    {TUTORIAL_STATE_SkillSpt, 4, chooseMainCharacter},
    {TUTORIAL_STATE_SkillSpt, 5, turnTo<SKILL>},
    {TUTORIAL_STATE_SkillSpt, 7, chooseSkill},
    {TUTORIAL_STATE_SkillSpt, 9, selectSkill},
    {TUTORIAL_STATE_SkillSpt, 10, press<UICharSkillSeletePopup, &UICharSkillSeletePopup::OnClick_SkillGet>},
    {TUTORIAL_STATE_SkillSpt, 11,
     pressAndTell<UISkillPassvieLeveUpPopup, &UISkillPassvieLeveUpPopup::OnClick_UpgradeBtn>},

    {TUTORIAL_STATE_SkillEquip, 1,
     pressAndTell<UICharSkillSeletePopup, &UICharSkillSeletePopup::OnClick_EquipBtn>},
    {TUTORIAL_STATE_SkillEquip, 3, goHome},

    {TUTORIAL_STATE_Stage3Join, 1, go<ePANELTYPE::STORYMAIN>},
    {TUTORIAL_STATE_Stage3Join, 2, press<UIStoryMainPanel, &UIStoryMainPanel::OnClick_MainStoryBtn>},
    {TUTORIAL_STATE_Stage3Join, 3, chooseStage<2>},
    {TUTORIAL_STATE_Stage3Join, 4, startStage<TUTORIAL_STATE_Stage3Clear>},

    {TUTORIAL_STATE_Gacha, 4, goToWishes},
    {TUTORIAL_STATE_Gacha, 7, press<UIGachaPanel, &UIGachaPanel::OnClick_GachaBtnUnit_00>},
    {TUTORIAL_STATE_Gacha, 8, pressAndTell<UIBuyPopup, &UIBuyPopup::OnClick_BuyBtn>},
    {TUTORIAL_STATE_Gacha, 10, goBack},

    {TUTORIAL_STATE_Mail, 2, press<UIMainPanel, &UIMainPanel::OnClick_MailBox>},
    {TUTORIAL_STATE_Mail, 4, end}};

// The two events of one state: one for going through its steps, the other for skipping it.
struct Funnel {
  eTutorialState state;
  eAnalyticsLogType seen, skipped;
};

// Null for states that aren't counted, and both callers then send nothing.
static const Funnel* funnelOf(eTutorialState state) {
  using enum eAnalyticsLogType;
  // Static, because the caller gets a pointer into this array.
  static constexpr Funnel kFunnels[] = {
      {TUTORIAL_STATE_CardEquip, _1_1_Tutorial_Card_Equip, _1_1_Tutorial_Card_Equip_Skip},
      {TUTORIAL_STATE_CardLevelUp, _1_1_Tutorial_Card_LevelUp, _1_1_Tutorial_Card_LevelUp_Skip},
      {TUTORIAL_STATE_Stage2Join, _1_1_Tutorial_1_2_Join, _1_1_Tutorial_1_2_Join_Skip},
      {TUTORIAL_STATE_SkillSpt, _1_2_Tutorial_Char_Skill_Leam, _1_2_Tutorial_Char_Skill_Leam_Skip},
      {TUTORIAL_STATE_SkillEquip, _1_2_Tutorial_Char_Skill_Equip, _1_2_Tutorial_Char_Skill_Equip_Skip},
      {TUTORIAL_STATE_Stage3Join, _1_2_Tutorial_1_3_Join, _1_2_Tutorial_1_3_Join_Skip},
      {TUTORIAL_STATE_Gacha, _1_3_Tutorial_Gacha, _1_3_Tutorial_Gacha_Skip},
      {TUTORIAL_STATE_Mail, _1_3_Tutorial_Mail, _1_3_Tutorial_Mail_Skip}};
  const auto* found = std::ranges::find(kFunnels, state, &Funnel::state);
  return found == std::end(kFunnels) ? nullptr : found;
}

bool ActInTutorial(const TutorialRow& step) {
  const auto state = static_cast<eTutorialState>(step.StateID);
  // Sent with every press, also for a step without an action or one that is shown again.
  if (const Funnel* funnel = funnelOf(state)) GameSupport::SendAnalyticsLogEvent(funnel->seen);
  const auto* action = std::ranges::find_if(
      kActions, [&](const Action& each) { return each.state == state && each.step == step.Step; });
  // A step without an action counts as pressed. If it gave false, UITutorialPopup would wait and
  // repeat it, and the player could never read on.
  return action == std::end(kActions) || action->act(step);
}

void LogSkippedTutorial(eTutorialState state) {
  if (const Funnel* funnel = funnelOf(state)) GameSupport::SendAnalyticsLogEvent(funnel->skipped);
}
