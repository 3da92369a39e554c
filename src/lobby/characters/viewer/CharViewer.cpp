/*
 * Opens the one viewer popup for a character, a weapon or a costume. Each way in finds the popup
 * through the current FManager, calls SetVorhal, starts the matching view and returns the popup,
 * or null if nothing was opened.
 */
#include "lobby/characters/viewer/CharViewer.h"

#include <algorithm>

#include "core/FManager.h"
#include "engine/ui/tween.h"
#include "lobby/characters/viewer/UICharViewerPopup.h"

static UICharViewerPopup* viewer() {
  const FManager* manager = FManager::Current();
  return manager ? manager->GetUI<UICharViewerPopup>("CharViewerPopup") : nullptr;
}

// Back to the screen that had lent it.
static bool isOnItsWay(const SceneObject* picture) {
  // Only an enabled tween of the position counts; a missing picture is never on its way.
  return picture && std::ranges::any_of(picture->getAll<Tween>(), [](const Tween* tween) {
           return tween->property == TweenProperty::Position && tween->enabled();
         });
}

UICharViewerPopup* CharViewer::ShowCharPopup(const std::string& prevUI, SceneObject* originTexObj,
                                             SceneObject* originTexParent) {
  UICharViewerPopup* popup = viewer();
  // A picture still moving is refused, so that it isn't borrowed again halfway.
  if (!popup || isOnItsWay(originTexObj)) return nullptr;
  popup->SetVorhal(prevUI == "BookCharInfoPopup" || prevUI == "CharInfoPanel");
  popup->InitViewer(prevUI, originTexObj, originTexParent);
  return popup;
}

UICharViewerPopup* CharViewer::ShowWeaponViewPopup(const std::string& prevUI, SceneObject* originTexObj,
                                                   SceneObject* originTexParent) {
  UICharViewerPopup* popup = viewer();
  if (!popup) return nullptr;
  // The popup is shared, so the value from an earlier ShowCharPopup would otherwise remain.
  popup->SetVorhal(false);
  popup->InitWeaponViewer(prevUI, originTexObj, originTexParent);
  return popup;
}

UICharViewerPopup* CharViewer::CreateCharPopup(const RewardData& costume) {
  UICharViewerPopup* popup = viewer();
  if (!popup) return nullptr;
  popup->SetVorhal(false);
  popup->CreateCharViewer(costume);
  return popup;
}
