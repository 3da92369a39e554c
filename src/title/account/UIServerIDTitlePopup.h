#pragma once
// UIServerIDTitlePopup: on the title of the edition that an account moves to, finds it by the ID and password
// that the player chose in UIServerIDPopup, and starts the game with it.

#include <memory>

#include "core/FComponent.h"
#include "engine/ui/text_input.h"

struct PktMsgType;

class UIServerIDTitlePopup : public FComponent {
  CLASS(UIServerIDTitlePopup, FComponent)

  Ref<TextInput> InputId, kPW1stInput;
  FIELDS(InputId, kPW1stInput)

  void OnClick_Apply();
  OPERATIONS(OnClick_Apply)

  void InitComponent() override;
  void onShown() override;

 private:
  void OnNetAckRelocateUserComplate(int32_t result, std::shared_ptr<PktMsgType> msg);
};
