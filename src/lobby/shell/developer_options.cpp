// The developers' buttons of the options popup. They change the account on this device, which has no server
// to ask.

#include "assets/config/game_config.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "engine/store/settings.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UILanguageSeletePopup.h"
#include "lobby/shell/UIOptionPopup.h"
#include "offline/NetLocalSvr.h"
#include "requests/NetSession.h"
#include "rules/account_growth.h"
#include "rules/character_growth.h"
#include "rules/requirements.h"
#include "screens/MessagePopup.h"

namespace {

// The account is stored before the lobby is looked up, so a change is kept even where there is no
// lobby manager to redraw the two bars.
void saveAndRenew() {
  NetLocalSvr::Instance().SaveLocalData();
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby) return;
  lobby->Renewal("TopPanel");
  lobby->Renewal("GoodsPopup");
}

// To the next level, which begins with the experience that ends the last one.
template <class Grown>
void raiseLevel(Grown& grown, int32_t curve) {
  // The row belongs to the level being left, so it must be found before Level goes up: at level 5,
  // the row for 5 gives the experience that level 6 starts with.
  const auto* last =
      GameSupport::rowAt(Rows().LevelUps, &GameTable::LevelUp::Param::Group, curve, grown.Level);
  // A curve without a row for this level leaves the level as it is, and nothing is stored.
  if (!last) return;
  ++grown.Level;
  grown.Exp = last->Exp;
  saveAndRenew();
}

// Adds the stage at the end of the list unless it is there already. It doesn't store anything, so
// that a caller can clear many stages and save once.
void clearStage(int32_t id) {
  SharedList<StageClearData>& cleared = account().StageClearList;
  const bool isCleared =
      std::any_of(cleared.begin(), cleared.end(), [id](const auto& stage) { return stage->TableID == id; });
  if (!isCleared) cleared.push_back(std::make_shared<StageClearData>(id));
}

}  // namespace

void UIOptionPopup::OnClick_UserLevelUp() {
  const auto& user = account().UserData;
  // The limit has to be tested here, because raiseLevel knows none beyond the end of its curve.
  if (user && !GameSupport::IsMaxAccountLevel(user->Level))
    raiseLevel(*user, CurrentGameConfig().AccountLevelUpGroup);
}

void UIOptionPopup::OnClick_CharLevelUp() {
  const auto character = account().GetMainChar();
  // A character's limit depends on its grade as well as its level.
  if (character && !GameSupport::IsMaxCharLevel(character->Level, character->Grade))
    raiseLevel(*character, CurrentGameConfig().CharLevelUpGroup);
}

void UIOptionPopup::OnClick_StoryClear() {
  using enum eSTAGETYPE;
  const auto& clientTable = account().GameClientTable;
  // Without the client table no story chapter counts as present. The other stage types are cleared
  // all the same.
  const auto chapters = clientTable ? static_cast<int32_t>(clientTable->Chapters.size()) : 0;
  for (const eSTAGETYPE type : {STAGE_MAIN_STORY, STAGE_DAILY, STAGE_PVP_PROLOGUE, STAGE_EVENT})
    for (const GameTable::Stage::Param& stage : Rows().Stages)
      if (stage.StageType == toNumber(type) && (type != STAGE_MAIN_STORY || stage.Chapter <= chapters))
        clearStage(stage.ID);
  saveAndRenew();
}

void UIOptionPopup::OnClick_MissionClear() {
  constexpr int32_t kFirstStage = 1, kNone = -1;
  const SharedList<StageClearData>& cleared = account().StageClearList;
  const auto* last = cleared.empty() ? nullptr : Rows().FindStage(cleared.back()->TableID);
  // Goes on from the stage added last. An empty list starts with stage 1, and a last stage that
  // has no row gives -1, as does one whose NextStage is -1, so nothing is added.
  const int32_t next = cleared.empty() ? kFirstStage : last ? last->NextStage : kNone;
  if (next != kNone) clearStage(next);
  saveAndRenew();
}

void UIOptionPopup::OnClick_AddGoods() {
  constexpr int32_t kPoints = 10'000;
  account().UserData->AddGoods(eGOODSTYPE::GOLD, 10'000'000);
  account().UserData->AddGoods(eGOODSTYPE::CASH, 10'000);
  account().UserData->AddGoods(eGOODSTYPE::ROOMPOINT, 10'000);
  for (const auto& character : account().CharList) character->PassviePoint += kPoints;
  saveAndRenew();
}

void UIOptionPopup::OnClick_TimeInit() {
  for (const auto& entry : account().CardBookList) entry->DoOnFlag(eBookStateFlag::MAX_FAVOR_LV);
  // Achievements without a row have no target to copy, and those for clearing the story keep the
  // value that they have.
  for (const auto& achievement : account().AchieveList)
    if (const auto* row = achievement->TableData; row && row->AchieveType != "AM_Adv_StoryClear")
      achievement->Value = row->AchieveValue;
}

void UIOptionPopup::OnClick_AddItem() {
  constexpr int32_t kCount = 1000;
  for (const int32_t item : CurrentGameConfig().InitItemList) NetLocalSvr::Instance().AddItem(item, kCount);
  saveAndRenew();
}

void UIOptionPopup::OnClick_Kor() { UILanguageSeletePopup::ChangeLanguage(eLANGUAGE::KOR); }
void UIOptionPopup::OnClick_Jpn() { UILanguageSeletePopup::ChangeLanguage(eLANGUAGE::JPN); }

void UIOptionPopup::OnClick_Init() {
  constexpr int32_t kForgetAll = 1214, kErase = 1034059;
  MessagePopup::Erase(kErase, kForgetAll, kErase, {this, &UIOptionPopup::OnMsg_GameInit});
}

// What is still in memory would be stored again.
void UIOptionPopup::OnMsg_GameInit() {
  settings::eraseAll();
  FSaveData::Instance()->Init();
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->InitPCKeyMapping();
  // The title comes last, after the settings, the save data and the keys have been set back.
  NetSession::Instance()->MoveLobbyToTitle();
}
