/*
 * Lists the enemies of one stage from the client's table. On showing, InitComponent takes the kind
 * and the stage, collects the matching rows into enemyInfoList_ and tells the list to update. The
 * list then calls back: Count says how many rows there are, and UpdateRow fills one slot from the
 * row at its index. The pointers lead into the table, which the popup doesn't own.
 */
#include "screens/UIEnemyInfoPopup.h"

#include "assets/ResourceMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "engine/input/input.h"
#include "screens/UIValue.h"
#include "screens/common_screens.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGameStageInfoSlot)
REGISTER_CLASS(UIEnemyInfoPopup)
SCREEN_LAYOUT(UIEnemyInfoPopup, {.depth = 460,
                                 .scenes = {"Lobby", "Stage"},
                                 .values = {{"Type", "Popup"}},
                                 .rows = {{"_EnemyInfoListInstance", "UIGameStageInfoSlot"}}})

static bool isInLobby() { return common_screens::IsOneOf({AppMgr::eSceneType::Lobby}); }

// --- Who they are

// Each level of a secret stage has enemies of its own.
static int32_t atItsLevel(int32_t stageId) {
  // The table's key for a secret stage joins both numbers: group 12 at level 3 becomes 3 + 12 *
  // 100 = 1203. A stage without an option keeps its plain id.
  for (const auto& option : account().ServerData->SecretQuestOptionList)
    if (option->GroupId == stageId) return option->LevelId + option->GroupId * 100;
  return stageId;
}

UIEnemyInfoPopup::Enemies UIEnemyInfoPopup::EnemiesOf(int32_t kind, int32_t stageId) {
  const auto& client = account().GameClientTable;
  if (!client) return {};
  const int32_t place = kind == kOfSecretStage ? atItsLevel(stageId) : stageId;
  return client->FindAllHelpEnemyInfo(
      [=](const auto& enemy) { return enemy.StageType == kind && enemy.StageID == place; });
}

void UIGameStageInfoSlot::UpdateSlot(const GameClientTable::HelpEnemyInfo::Param* data) {
  if (!data) return;
  const auto& colors = CurrentGameConfig().MonsterGradeColor;
  // A grade outside the configured colours falls back to a default Color instead of reading past
  // the end: with four colours, grades 0 to 3 are valid.
  const bool hasColor = data->Grade >= 0 && data->Grade < std::ssize(colors);
  const Color color = hasColor ? colors[static_cast<size_t>(data->Grade)] : Color();
  if (kBGSpr) kBGSpr->setColor(color);
  if (kNameLabel) kNameLabel->setColor(color);
  FLocalizeString::SetLabel(kNameLabel, data->Name);
  FLocalizeString::SetLabel(kDescLabel, data->Desc);
  // The texts for the types stand in a row, so type 2 is the start id plus 2. A new type needs its
  // text at the matching place.
  FLocalizeString::SetLabel(kTypeLabel, toNumber(eTEXTID::MON_TYPE_TEXT_START) + data->MonType);
  if (kIconTex)
    kIconTex->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>("icon", fillIn("Icon/{0}", data->Icon)));
}

// --- The popup

void UIEnemyInfoPopup::onCreated() {
  Super::onCreated();
  if (!EnemyInfoListInstance) return;
  // Both have to be set before the first UpdateList, which InitComponent calls on showing.
  EnemyInfoListInstance->EventUpdate = {this, &UIEnemyInfoPopup::UpdateRow};
  EnemyInfoListInstance->EventGetItemCount = {this, &UIEnemyInfoPopup::Count};
}

void UIEnemyInfoPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIEnemyInfoPopup::InitComponent() {
  UIValue& board = *UIValue::Instance();
  // Without a kind on the board it counts as an ordinary stage. The kind comes from the board in a
  // battle too; only the stage id has another source there.
  const int32_t kind = board.GetValue<EParamType::StageType>(true).value_or(kOfStage);
  const int32_t stage =
      isInLobby() ? board.GetValue<EParamType::StageID>().value_or(-1) : account().SelecteStageTableId;
  enemyInfoList_ = EnemiesOf(kind, stage);
  if (EnemyInfoListInstance) EnemyInfoListInstance->UpdateList();
}

void UIEnemyInfoPopup::UpdateRow(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIGameStageInfoSlot>();
  // The index is checked against the present list, so a row that is asked for outside of it keeps
  // its content.
  if (slot && index >= 0 && index < Count()) slot->UpdateSlot(enemyInfoList_[static_cast<size_t>(index)]);
}

// What lies below it isn't meant.
void UIEnemyInfoPopup::onFrame() {
  Super::onFrame();
  // While bClose() holds, the key is neither acted on nor used up.
  if (!input::keyDown(key::kEscape) || bClose()) return;
  input::useUp(key::kEscape);
  OnClickClose();
}

void UIEnemyInfoPopup::OnClickClose() { SetUIActive(false, isInLobby()); }
