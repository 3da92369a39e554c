/*
 * Brings up the screen that a step is about and lays the tutorial's popup over it. The popup gets
 * its state and step through UIValue, so showOverlay sets both before it shows anything. The steps
 * of the tutorial and the guides to features share this overlay and differ by their state numbers.
 */
#include "lobby/shell/tutorial_steps.h"

#include "core/AppMgr.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/stages/tutorial/UITutorialPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

namespace GameSupport {

static constexpr const char* kOverlay = "TutorialPopup";

static void showOverlay(int32_t state) {
  UIValue::Instance()->SetValue<EParamType::TutorialState>(state);
  UIValue::Instance()->SetValue<EParamType::TutorialStep>(1);
  if (FManager* manager = FManager::Current()) manager->ShowUI(kOverlay, false);
}

// Without a main character the earlier selection stays on the board and the panel opens all the
// same. A lobby must exist; ShowTutorial makes sure of that before it calls.
void ShowMainCharacter(int32_t page) {
  if (const Shared<CharData> character = account().GetMainChar()) {
    UIValue::Instance()->SetValue<EParamType::CharSelUID>(character->CUID);
    UIValue::Instance()->SetValue<EParamType::CharSelTableID>(character->TableID);
  }
  UIValue::Instance()->SetValue<EParamType::CharInfoTab>(page);
  LobbyUIManager::Instance()->SetPanelType(ePANELTYPE::CHARINFO);
}

void ShowTutorial() {
  constexpr int32_t kSkillTab = 2, kSupporterTab = 3;
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby) return;
  const eTutorialState state = GetTutorialState();
  // Has to come first: hiding popups later would also take away the one that the skill step opens.
  lobby->HideAll(FComponent::TYPE::Popup, false);
  if (state == eTutorialState::TUTORIAL_STATE_SkillEquip) {
    ShowMainCharacter(kSkillTab);
    UIValue::Instance()->SetValue<EParamType::CharEquipSkillSlot>(0);
    lobby->ShowUI("CharSkillSeletePopup", true);
  } else if (state == eTutorialState::TUTORIAL_STATE_CardLevelUp) {
    ShowMainCharacter(kSupporterTab);
  } else {
    lobby->SetPanelType(ePANELTYPE::MAIN);
  }
  showOverlay(toNumber(state));
}

void TutorialNext() {
  if (UITutorialPopup* overlay = UITutorialPopup::Open()) overlay->Next();
}

bool ShowTutorialFlag(eTutorialFlag etf) {
  constexpr int32_t kFirstGuide = 1000;  // their states stand behind those of the tutorial
  const bool isOff = !AppMgr::Instance()->config().Tutorial;
  // Nothing here marks the guide as seen, so it opens again on later calls until the flag is set.
  if (isOff || account().UserData->IsOnTutorialFlag(toNumber(etf))) return false;
  // A flag numbered 3 becomes state 1003.
  showOverlay(kFirstGuide + toNumber(etf));
  return true;
}

}  // namespace GameSupport
