#pragma once
// UICardDispatchPanel: the quay from which cards leave on missions, with a row for each place.
//
// Places are named by their numbers, from 1. Cards that were chosen and not sent stay at home when the player
// leaves.

#include "core/FComponent.h"
#include "core/enums/voices.h"
#include "core/widgets/FList.h"
#include "requests/Request.h"
#include "state/records/places.h"

class UICardDispatchPanel : public FComponent {
  CLASS(UICardDispatchPanel, FComponent)

  Ref<FList> listSlot;
  FIELDS((listSlot, "_listSlot"))

  // --- What the player agreed to
  void Open(int32_t place);
  void ChangeMission(int32_t place);
  void Send(const Dispatch& dispatch);
  void Fetch(int32_t place, int32_t mission);  // home, with what they went for if the time was enough

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  using Answer = std::shared_ptr<PktMsgType>;
  bool Take(int32_t result);
  void OnNetAckDispatchOpen(int32_t result, Answer answer, int32_t place);
  void OnNetAckDispatchChange(int32_t result, Answer answer, int32_t place);
  void OnNetAckDispatchOper(int32_t result, Answer answer);
  void OnNetAckDispatchOperConfirm(int32_t result, Answer answer, int32_t mission);
  Routine PlayVoice(std::vector<uint64_t> carduids, eVOICESUPPORTER kind, float delay);

  void UpdateItemListSlot(int32_t index, SceneObject* row);
  int32_t Count();
};
