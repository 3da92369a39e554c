#pragma once
// UIFigureRoomPanel: furnishes a room. The player chooses its theme and its mood, and who stands in it;
// whoever is tapped there is posed next.
//
// All that is changed here belongs to the open room alone, until the player leaves it and wants to keep it.

#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "lobby/room/RoomScreen.h"
#include "net/records/PktMsgType.h"

class UIFigureRoomPanel : public RoomScreen {
  CLASS(UIFigureRoomPanel, RoomScreen)

  Ref<FTab> tabBasic;                     // the place, figures, weapons
  Ref<FTab> tabEnv, tabFigure;            // themes and effects; heroes and monsters
  Ref<FTab> tabEquipment;                 // whose weapons, by the heroes' numbers
  Ref<FList> listEnvSlot, listIconSlot;   // what these have
  Ref<Label> kNoneLabel;                  // the player knows no monster yet
  std::vector<Ref<Widget>> kMenuCards;    // behind the first three tabs, as high as what they list
  Ref<FList> listSetting;                 // who stands in the room
  Ref<Label> lbSettingCount;              // how many, and how many may
  Ref<Sprite> sprMenuOpen, sprMenuClose;  // the menu's button: what a press does
  Ref<Button> btnOpenSaveLoad;
  FIELDS(tabBasic, tabEnv, tabFigure, tabEquipment, listEnvSlot, listIconSlot, kNoneLabel, kMenuCards,
         listSetting, lbSettingCount, sprMenuOpen, sprMenuClose, btnOpenSaveLoad)

  void OnBtnHideUI() override;
  void OnBtnShowUI() override;
  void OnBtnFreeLook();
  void OnBtnAlbum();
  void OnBtnMenu();
  void OnBtnOpenSaveLoad();
  void OnBtnBackToLobby();  // asks what becomes of the room
  OPERATIONS(OnBtnFreeLook, OnBtnAlbum, OnBtnMenu, OnBtnOpenSaveLoad, OnBtnBackToLobby)

  // --- For its rows
  void Switch(RoomThemeFuncData& effect, bool on);
  void Place(int32_t figure, bool placement);
  void SelectFigureMoveToEditMode(const FigureRoomScene::FigureInfo& figure);
  void OnThemeBought(int32_t theme);

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onFrame() override;

 protected:
  void GoBack(bool isHome) override;

 private:
  // --- Its menus. One of them is open at a time.
  bool OnTabBaisc(int32_t select, SelectEvent type);
  bool OnTabEnv(int32_t select, SelectEvent type);
  bool OnTabFigure(int32_t select, SelectEvent type);
  bool OnTabEquipment(int32_t select, SelectEvent type);
  bool ShowFigures(eContentsPosKind kind, int32_t hero);
  bool IsMenuOpen() const;
  void CloseLists();
  void FitCard(size_t menu, const FList* list, int32_t rows, int32_t rowHeight) const;
  void ShowMenu(bool open);

  void GetLists();
  int32_t EnvCount();
  int32_t FigureCount() { return static_cast<int32_t>(figures_.size()); }
  int32_t PlacedCount() { return static_cast<int32_t>(placed_.size()); }
  void UpdateEnv(int32_t index, SceneObject* row);
  void UpdateFigure(int32_t index, SceneObject* row);
  void UpdatePlaced(int32_t index, SceneObject* row);

  void OnSaveAndBackToLooby();
  void OnBackToLobby();
  void onNetRoomThemeSlotSave(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  bool showsEffects_ = false;                        // or themes
  eContentsPosKind kind_ = eContentsPosKind::NONE_;  // of the figures that are listed
  int32_t hero_ = 0;                                 // whose weapons they are
  bool isMenuOn_ = false;
  std::vector<const GameTable::RoomTheme::Param*> themes_;
  std::vector<const GameTable::RoomFigure::Param*> figures_;
  std::vector<FigureRoomScene::FigureInfo> placed_;
};
