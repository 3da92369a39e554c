#pragma once
// UISocialLinkPopup: links the account to the social network on a PC, where a web page takes the place of the
// network's kit. There is no such page yet, so the login can't be started.

#include <memory>

#include "core/FComponent.h"

struct PktMsgType;

class UISocialLinkPopup : public FComponent {
  CLASS(UISocialLinkPopup, FComponent)

  static UISocialLinkPopup* StartLogin() { return nullptr; }

  // --- How a link ends that the popup asked for
  void OnNetAddLinkAccountAuth(int32_t result, std::shared_ptr<PktMsgType> msg);
  void TimeOutCallback();

  void OnClickClose() override;
  void onCreated() override;
};
