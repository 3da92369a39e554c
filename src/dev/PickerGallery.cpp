/*
 * Prepares an account with all heroes, a team and a team of opponents, and shows both in arena
 * slots. The work begins in onFrame once a character exists, and the slots are filled again
 * whenever the account's team differs from the one last shown. The buttons put a purpose and its
 * values on the UIValue board and then open a lobby popup that is named there.
 */
#include "dev/PickerGallery.h"

#include "lobby/shell/LobbyUIManager.h"
#include "requests/offline/characters.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIPickerGallery)
SCREEN_LAYOUT(UIPickerGallery, {.scenes = {"PickerGallery"}, .leftOut = {"OnClickClose"}})

void UIPickerGallery::GatherHeroes() {
  constexpr int32_t kTries = 3;
  // Only heroes that the account lacks are added, so none is there twice.
  for (const auto& row : Rows().Characters)
    if (!account().GetCharDataByTableID(row.ID)) OnDevice<ICharactersOffline>().AddChar(row.ID, -1);
  int32_t number = 0;
  for (const auto& character : account().CharList) {
    // Levels are spread from 1 to 40: the first heroes get 1, 8 and 15, and the seventh gets 1 +
    // 42 % 40 = 3.
    character->Level = 1 + number * 7 % 40;
    // The second hero alone has no tries left, so that case can be seen, too. The number is
    // compared before it is raised.
    character->SecretQuestCount = number++ == 1 ? 0 : kTries;
  }
  Meet(account().CharList);
  account().TeamcharList = {account().CharList.front()->CUID, account().CharList.back()->CUID, 0};
}

// The opponents carry what the account has; a match with a friend shows gems, too.
void UIPickerGallery::Meet(const SharedList<CharData>& heroes) {
  constexpr int32_t kRank = 1234;
  // Counts round the list when it is short, and gives null for an empty one.
  const auto thing = [](const auto& list, size_t i) {
    return list.empty() ? nullptr : list[i % list.size()];
  };
  account().MatchTeam = std::make_shared<TeamData>();
  account().MatchTeam->Rank = kRank;
  // Beginning at 1 shifts the opponents by one hero against the list; with two heroes the places
  // get the second, the first and the second.
  for (size_t i = 1; i <= 3; ++i) {
    auto& member = *account().MatchTeam->charlist.emplace_back(std::make_shared<TeamCharData>());
    member.CharData = heroes[i % heroes.size()];
    member.MainWeaponData = account().GetWeaponData(member.CharData->EquipWeaponUID);
    member.SubWeaponData = thing(account().WeaponList, i);
    member.CardList = {thing(account().CardList, 0), thing(account().CardList, i), nullptr};
    member.MainGemList = {thing(account().GemList, 0), nullptr, nullptr, nullptr};
  }
  UIValue::Instance()->SetValue<EParamType::IsFriendPVP>(true);
}

void UIPickerGallery::onFrame() {
  Super::onFrame();
  if (account().CharList.empty()) return;
  // GatherHeroes sets the account's team but not team_, so the next comparison differs and the
  // slots are filled in the same frame.
  if (team_.empty()) GatherHeroes();
  if (team_ != account().TeamcharList) Renewal();
}

void UIPickerGallery::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Without this copy onFrame would call Renewal in every frame.
  team_ = account().TeamcharList;
  for (size_t i = 0; i < team_.size() && i < kTeam.size() && i < kOpponents.size(); ++i) {
    const auto place = static_cast<int32_t>(i);
    const auto& opponent = account().MatchTeam->charlist[i]->CharData;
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
