#pragma once
// StageRunPopup: base of the popups that offer a run of a stage. They say what it costs, and who waits there.
// Where all missions are done a run may count for several, or be a fast quest: nobody fights, and it takes
// tickets of its own.

#include <string>

#include "assets/tables/game_table.h"
#include "core/FComponent.h"
#include "core/enums/stages.h"
#include "core/widgets/FToggle.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "requests/Request.h"
#include "state/records/characters.h"

class StageRunPopup : public FComponent {
  CLASS(StageRunPopup, FComponent)

  Ref<Sprite> kTicketIconSpr, kMultipleTicketIconSpr;
  Ref<Label> kTicketLabel;  // what it costs
  Ref<SceneObject> kTicketPopupCount;
  Ref<Label> kMultipleLabel, kMultipleRewardLabel;
  Ref<Button> kTicketPlusBtn, kTicketMinusBtn;
  Ref<SceneObject> kMultibleGC;  // the multiple of a campaign
  Ref<FToggle> kMultiGCToggle;   // 0: chosen
  Ref<Label> kSubjugationLabel;  // tickets for fast quests
  Ref<Label> kSubjugationAPTicketLabel;
  Ref<Button> kEnemyInfoBtn;
  FIELDS(kTicketIconSpr, kMultipleTicketIconSpr, kTicketLabel, kTicketPopupCount, kMultipleLabel,
         kMultipleRewardLabel, kTicketPlusBtn, kTicketMinusBtn, kMultibleGC, kMultiGCToggle,
         kSubjugationLabel, kSubjugationAPTicketLabel, kEnemyInfoBtn)

  // By its place in GameConfig.MultipleList; a wrong one changes nothing.
  void SetMultipleIndex(int32_t multipleIndex, bool multiGCFlag);

  void OnClick_PlusBtn() { ChangeMultiple(1); }
  void OnClick_MinusBtn() { ChangeMultiple(-1); }
  void OnClick_EnemyInfoBtn();
  OPERATIONS(OnClick_PlusBtn, OnClick_MinusBtn, OnClick_EnemyInfoBtn)

  void onCreated() override;

 protected:
  using Stage = GameTable::Stage::Param;

  void BeginRuns(const Stage& stage);  // one at a time
  void ShowCost();
  void ShowEnemyInfoBtn() const;

  int32_t MultipleIndex() const { return multipleIndex_; }
  bool IsCampaignMultiple() const { return isCampaignMultiple_; }
  int32_t Runs() const;
  int32_t Cost() const { return cost_; }  // as it was shown last
  std::string CostText() const { return kTicketLabel ? kTicketLabel->text() : ""; }
  bool HasFastQuestTickets() const;  // if not, the player can buy some

  // Sends the character there. When it can't begin, the player is told why.
  void Start(const Shared<CharData>& character, const OnReceiveCallBack& answered) const;

  bool Is(eSTAGETYPE type) const { return stage_->StageType == toNumber(type); }
  const Stage* stage_ = nullptr;

 private:
  bool OnMultibleGCToggleSelect(int32_t nSelect, SelectEvent type);
  void ChangeMultiple(int32_t step);
  void ShowRuns(bool hasCampaign) const;

  int32_t multipleIndex_ = 0;
  bool isCampaignMultiple_ = false;
  int32_t cost_ = 0;
};
