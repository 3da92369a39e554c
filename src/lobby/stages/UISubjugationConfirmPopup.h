#pragma once
// UISubjugationConfirmPopup: asks before a fast quest. A yes starts the stage and ends it at once, with all
// that can be won, and shows the result. Who opens it has checked that everything is there.

#include <string>

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "requests/Request.h"
#include "state/records/characters.h"

class UISubjugationConfirmPopup : public FComponent {
  CLASS(UISubjugationConfirmPopup, FComponent)

  Ref<Label> kAPLabel, kTicketLabel;
  FIELDS(kAPLabel, kTicketLabel)

  // Before it is shown; the second form keeps character and stage. The cost is a text as the opener shows it.
  void SetValue(const Shared<CharData>& charData, int32_t stageId, int32_t multipleIndex,
                const std::string& apText, bool multiGCFlag);
  void SetValue(int32_t multipleIndex, const std::string& apText, bool multiGCFlag);

  void OnClick_YesBtn();
  void OnClick_NoBtn() { OnClickClose(); }
  OPERATIONS(OnClick_YesBtn, OnClick_NoBtn)

  void Renewal(bool bChildren = false) override;

 private:
  void OnNetFastQuestTicketStart(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetGameResult(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  Shared<CharData> charData_;
  const GameTable::Stage::Param* stage_ = nullptr;
  int32_t multipleIndex_ = 0;
  bool multiGCFlag_ = false;
};
