#pragma once
// UIFigureRoomSaveLoadPanel: the rooms that the player keeps on this device. Selecting a slot raises a bar
// with what can be done with it.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/room/RoomScreen.h"

class UIFigureRoomSaveListSlot : public FSlot {
  CLASS(UIFigureRoomSaveListSlot, FSlot)

  Ref<Label> lbName, lbSavedDay;
  Ref<Sprite> sprSel;
  Ref<Picture> texSavedPicture;
  FIELDS(lbName, lbSavedDay, sprSel, texSavedPicture)

  int32_t index = 0;

  void UpdateFigureRoomSlot(int32_t slot);  // with the picture and the day of what is kept there
  void Select(bool isSelected) { setActive(sprSel, isSelected); }
  void OnBtnClick();
  OPERATIONS(OnBtnClick)

  void onHidden() override;

 private:
  void ShowPicture(Texture* picture);
};

class UIFigureRoomSaveLoadPanel : public RoomScreen {
  CLASS(UIFigureRoomSaveLoadPanel, RoomScreen)

  std::vector<Ref<UIFigureRoomSaveListSlot>> m_arrSavedSlot;
  Ref<SceneObject> goSaveBtn, goLoadBtn, goDeleteBtn;
  FIELDS(m_arrSavedSlot, goSaveBtn, goLoadBtn, goDeleteBtn)

  void SelectSlot(UIFigureRoomSaveListSlot& slot);  // or none, when it is selected
  void ResetBottomUI();
  void OnBtnSave();
  void OnBtnLoad();
  void OnBtnClearSlot();
  void OnBtnCancel() { RaiseBar(false); }
  void OnBtnBack();
  OPERATIONS(ResetBottomUI, OnBtnSave, OnBtnLoad, OnBtnClearSlot, OnBtnCancel, OnBtnBack)

  void Renewal(bool bChildren = false) override;
  void onHidden() override;

 protected:
  void GoBack(bool isHome) override;

 private:
  void Ask(int32_t question, void (UIFigureRoomSaveLoadPanel::*answer)());
  void SaveRoom();
  void LoadRoom();
  void ClearRoomSlot();
  void RaiseBar(bool isRaised);

  Ref<UIFigureRoomSaveListSlot> m_curSlot;
  bool m_isBottomUI = false;
};
