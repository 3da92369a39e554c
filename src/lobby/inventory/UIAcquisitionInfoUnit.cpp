#include "lobby/inventory/UIAcquisitionInfoUnit.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/screen_links.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIAcquisitionInfoUnit)

void UIAcquisitionInfoUnit::UpdateSlot(int32_t acquisitionid) {
  places_ = GameInfo::Instance()->GameClientTable->FindAllAcquisition(
      [=](const auto& row) { return row.GroupID == acquisitionid; });
  for (size_t i = 0; i < kBtnList.size(); ++i) {
    setActive(kBtnList[i], i < places_.size());
    if (i < std::min(places_.size(), kLabelList.size()))
      FLocalizeString::SetLabel(kLabelList[i], places_[i]->Desc);
  }
}

void UIAcquisitionInfoUnit::OnClick_AcquisitionBtn(int32_t i) {
  constexpr int32_t kNotNow = 3128;
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby || i < 0 || i >= std::ssize(places_)) return;
  if (lobby->IsActiveUI("GachaResultPopup")) return MessageToastPopup::Show(kNotNow);
  const bool leavesStory = lobby->IsActiveUI("StageDetailPopup") && lobby->IsActiveUI("StoryPanel");
  const ePANELTYPE before = lobby->PanelType;
  if (leavesStory) lobby->HideUI("StoryPanel");
  const auto& place = *places_[static_cast<size_t>(i)];
  lobby->HideAll(FComponent::TYPE::Popup, false);
  GameSupport::MoveUI(place.Type, place.Value1, place.Value2, place.Value3);
  // The player may not go there yet, or is there already.
  if (leavesStory && lobby->PanelType == before) lobby->ShowUI("StoryPanel");
}
