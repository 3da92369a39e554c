#include "dev/PickerGallery.h"

#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/IOfflineServer.h"

REGISTER_CLASS(UIPickerGallery)
SCREEN_LAYOUT(UIPickerGallery, {.scenes = {"PickerGallery"}, .leftOut = {"OnClickClose"}})

static GameInfo& account() { return *GameInfo::Instance(); }

void UIPickerGallery::GatherHeroes() {
  constexpr int32_t kTries = 3;
  for (const auto& row : Rows().Characters)
    if (!account().GetCharDataByTableID(row.ID)) IOfflineServer::Instance().AddChar(row.ID, -1);
  int32_t number = 0;
  for (const auto& character : account().CharList) {
    character->Level = 1 + number * 7 % 40;
    character->SecretQuestCount = number++ == 1 ? 0 : kTries;
  }
  account().TeamcharList = {account().CharList.front()->CUID, account().CharList.back()->CUID, 0};
}

void UIPickerGallery::onFrame() {
  Super::onFrame();
  if (account().CharList.empty()) return;
  if (team_.empty()) GatherHeroes();
  if (team_ != account().TeamcharList) Renewal();
}

void UIPickerGallery::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  team_ = account().TeamcharList;
  for (size_t i = 0; i < team_.size() && i < kTeam.size() && i < kOpponents.size(); ++i) {
    const auto place = static_cast<int32_t>(i);
    const auto& opponent = account().CharList[(i + 1) % account().CharList.size()];
    kTeam[i]->UpdateArenaTeamSlot(place, account().GetCharData(team_[i]), true, false);
    kTeam[i]->SetSynastry(opponent->TableID);
    kOpponents[i]->UpdateArenaEnemyDetial(place, opponent);
  }
}

void UIPickerGallery::Choose(eCharSelectFlag purpose) {
  constexpr int32_t kTrainingRoom = 4, kGrade = 3, kStage = 1, kSecretStage = 1101;
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::CharSeletePopupType>(toNumber(purpose));
  board.SetValue<EParamType::FacilityID>(kTrainingRoom);
  board.SetValue<EParamType::GradeUpValue>(kGrade);
  board.SetValue<EParamType::StageID>(purpose == eCharSelectFlag::SECRET_QUEST ? kSecretStage : kStage);
  LobbyUIManager::Instance()->ShowUI("CharSeletePopup");
}

void UIPickerGallery::OnClick_Lobby() { LobbyUIManager::Instance()->ShowUI("MainCharSetPopup"); }
void UIPickerGallery::OnClick_Chart() { LobbyUIManager::Instance()->ShowUI("CharTypeChartPopup"); }
