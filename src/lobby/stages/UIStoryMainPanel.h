#pragma once
// UIStoryMainPanel: the hub of all stages: the main story, daily stages, events, the special mode and time
// attack. The special mode opens once in a while; an item opens it at once.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "lobby/shell/UIButtonLock.h"
#include "requests/Request.h"

class UIStoryMainPanel : public FComponent {
  CLASS(UIStoryMainPanel, FComponent)

  Ref<UIButtonLock> kEventLock, kSpecialLock;
  Ref<SceneObject> kEventMark;                    // one can be played
  Ref<SceneObject> kSpecialMark, kSpecialClosed;  // one of them is shown
  Ref<Label> kSpecialTimeLabel;
  Ref<SceneObject> kHandUnit;
  FIELDS(kEventLock, kSpecialLock, kEventMark, kSpecialMark, kSpecialClosed, kSpecialTimeLabel, kHandUnit)

  static std::string GetStringReOpenTime(int32_t time);  // seconds

  void OnClick_MainStoryBtn();
  void OnClick_DairyBtn();
  void OnClick_EventBtn();
  void OnClick_SpecialBtn();
  void OnClick_TimeAttackBtn();
  OPERATIONS(OnClick_MainStoryBtn, OnClick_DairyBtn, OnClick_EventBtn, OnClick_SpecialBtn,
             OnClick_TimeAttackBtn)

  void Renewal(bool bChildren = false) override;
  void onShown() override;
  void onHidden() override;

 private:
  bool IsSpecialOpen() const { return m_reOpenTotalSeconds <= 1; }
  void ShowSpecial();
  void OnCheckRemainTime();
  void StopTimer();
  void AskToOpenSpecial();
  void OpenSpecial();
  void OnAckUseItemStageSpecial(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetTimeAtkRankingList(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  double m_reOpenTotalSeconds = 0;
  int32_t m_reOpenTimerID = 0;  // 0 for none
};
