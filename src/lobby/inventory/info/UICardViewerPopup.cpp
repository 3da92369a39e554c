/*
 * Shows one card picture over the other screens and lets the player turn, zoom and drag it.
 * CardViewer::ShowCardPopup() finds the popup and InitCardViewer() fills, resets and opens it.
 * After that onFrame() turns the input's pinch and drag into scale and position, while
 * OnClick_RefeshBtn() switches type_. That type decides both where the buttons lie and which way a
 * drag moves the picture.
 */
#include "lobby/inventory/info/UICardViewerPopup.h"

#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "engine/ui/tween.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"

REGISTER_CLASS(UICardViewerPopup)
SCREEN_LAYOUT(UICardViewerPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

UICardViewerPopup* CardViewer::ShowCardPopup(int32_t tableid, bool wakeup) {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  auto* popup = lobby ? lobby->GetUI<UICardViewerPopup>("CardViewerPopup") : nullptr;
  // The popup is returned even when the table has no such card and InitCardViewer() has opened
  // nothing.
  if (popup) popup->InitCardViewer(tableid, wakeup);
  return popup;
}

void UICardViewerPopup::InitCardViewer(int32_t tableid, bool wakeup) {
  const auto* card = Rows().FindCard(tableid);
  if (!card || !kCardTex) return;
  kCardTex->setTexture(GameSupport::GetCardPicture(*card, wakeup));
  // Asked after the new texture is set, so the size belongs to this card and not the one before.
  const Vec2 size = kCardTex->naturalSize();
  kCardTex->setSize(toInt(size.x), toInt(size.y));
  // The popup is used again for each card, so a turn left from last time is undone at once with a
  // tween of 0 seconds. scale_ must go back to 1 along with the transform, or the next pinch would
  // start from the old zoom.
  Tween::start(*kCardTex->object(), TweenProperty::Rotation, 0, {});
  Utility::InitTransform(kCardTex->object());
  scale_ = 1;
  SetViewerType(eViewerType::Horizontal);
  SetUIActive(true, true);
  if (const LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->StandOnTop(*this);
}

void UICardViewerPopup::SetViewerType(eViewerType type) {
  type_ = type;
  const bool isUpright = type == eViewerType::Vertical;
  setActive(kRefeshHorSpr, !isUpright);
  setActive(kRefeshVerSpr, isUpright);
  const auto place = [](const Button* button, SceneObject* root) {
    if (!button || !root) return;
    button->object()->setParent(root);
    // Comes after setParent(), so the button takes its place from the new root instead of keeping
    // the old one.
    Utility::InitTransform(button->object());
  };
  place(kBackBtn, isUpright ? kVerBackRoot : kHorBackRoot);
  place(kRefeshBtn, isUpright ? kVerRefeshRoot : kHorRefeshRoot);
}

void UICardViewerPopup::OnClick_RefeshBtn() {
  constexpr float kSeconds = 0.4f;
  // This is the type being changed to: from Horizontal it is true, and the picture turns to 90
  // degrees; from Vertical it goes back to 0.
  const bool isUpright = type_ == eViewerType::Horizontal;
  SetViewerType(isUpright ? eViewerType::Vertical : eViewerType::Horizontal);
  if (kCardTex)
    Tween::start(*kCardTex->object(), TweenProperty::Rotation, kSeconds, {0, 0, isUpright ? 90.0f : 0, 0});
}

void UICardViewerPopup::onFrame() {
  constexpr float kPinch = 0.1f, kSmallest = 0.5f, kLargest = 2;
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput.get();
  // Covers MoveCardTex() as well, which uses the input and the picture without checks.
  if (!input || !kCardTex) return;
  // Changes of 0.1 or less in a frame are taken as no pinch. The result stays between 0.5 and 2:
  // at 1.9 a step of 0.3 ends at 2, not 2.2.
  if (std::abs(input->Delta) > kPinch) {
    scale_ = clamp(scale_ + input->Delta * BaseCustomInput::kUsualFrame, kSmallest, kLargest);
    kCardTex->object()->setScale({scale_, scale_, 1});
  }
  MoveCardTex();
}

// An upright picture moves across the fingers.
void UICardViewerPopup::MoveCardTex() {
  constexpr float kRoom = 0.25f;  // of the screen, to each side
  const AppMgr& app = *AppMgr::Instance();
  Vec3 drag = app.CustomInput->MultiTouchDeltaPos;
  if (drag == Vec3()) return;
  // A drag of (10, 0) becomes (0, 10) when the picture is upright.
  if (type_ == eViewerType::Vertical) std::swap(drag.x, drag.y);
  const float width = static_cast<float>(app.DeviceWidth) * kRoom;
  const float height = static_cast<float>(app.DeviceHeight) * kRoom;
  Vec3 place =
      kCardTex->object()->position() + drag * (app.CustomInput->Sensitivity * BaseCustomInput::kUsualFrame);
  // The limit holds for the picture's position at every zoom: on a screen 1080 wide it moves at
  // most 270 to either side.
  place.x = clamp(place.x, -width, width);
  place.y = clamp(place.y, -height, height);
  kCardTex->object()->setPosition(place);
}
