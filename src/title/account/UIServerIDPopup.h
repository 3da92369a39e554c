#pragma once
// UIServerIDPopup: the player chooses the ID and password with which the account will be found after its move
// to another edition of the game, see UIServerIDTitlePopup.

#include <memory>

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"

struct PktMsgType;

class UIServerIDPopup : public FComponent {
  CLASS(UIServerIDPopup, FComponent)

  Ref<TextInput> InputId, kPW1stInput, kPW2ndInput;
  Ref<Label> LbCount;
  FIELDS(InputId, kPW1stInput, kPW2ndInput, LbCount)

  void OnClick_Apply();
  OPERATIONS(OnClick_Apply)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  void OnMsg_Apply();
  void OnNetAckRelocateUserInofSet(int32_t result, std::shared_ptr<PktMsgType> msg);
  void OnMsg_Done();
};
