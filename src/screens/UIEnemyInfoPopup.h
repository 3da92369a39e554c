#pragma once
// UIEnemyInfoPopup: who waits in a stage: in the lobby in the one that stands on the board (StageID, and
// StageType for its kind), in a battle in that one.

#include <vector>

#include "assets/tables/game_client_table.h"
#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIGameStageInfoSlot : public FSlot {
  CLASS(UIGameStageInfoSlot, FSlot)

  Ref<Sprite> kBGSpr;
  Ref<Label> kNameLabel, kDescLabel, kTypeLabel;
  Ref<Picture> kIconTex;
  FIELDS(kBGSpr, kNameLabel, kDescLabel, kTypeLabel, kIconTex)

  void UpdateSlot(const GameClientTable::HelpEnemyInfo::Param* data);
};

class UIEnemyInfoPopup : public FComponent {
  CLASS(UIEnemyInfoPopup, FComponent)

  Ref<FList> EnemyInfoListInstance;
  FIELDS((EnemyInfoListInstance, "_EnemyInfoListInstance"))

  using Enemies = std::vector<const GameClientTable::HelpEnemyInfo::Param*>;
  static constexpr int32_t kOfStage = 1, kOfFloor = 2 /*of the tower*/, kOfSecretStage = 3;
  static Enemies EnemiesOf(int32_t kind, int32_t stageId);  // of a secret stage: at the level that it has now

  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_BackBtn)

  void OnClickClose() override;
  void InitComponent() override;
  void onCreated() override;
  void onShown() override;
  void onFrame() override;

 private:
  int32_t Count() { return static_cast<int32_t>(enemyInfoList_.size()); }
  void UpdateRow(int32_t index, SceneObject* row);

  Enemies enemyInfoList_;
};
