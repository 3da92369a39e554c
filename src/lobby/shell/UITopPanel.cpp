#include "lobby/shell/UITopPanel.h"

#include "lobby/shell/LobbyUIManager.h"

REGISTER_CLASS(UITopPanel)
SCREEN_LAYOUT(UITopPanel, {.depth = 200,
                           .scenes = {"Lobby"},
                           .values = {{"Type", "Panel"}, {"kPopupGoodsType", "EXCEPT"}},
                           .clips = {{2, {}}, {3, {}}, {4, {}}, {5, {}}, {6, {}}},
                           .leftOut = {"OnClickClose"}})

static int32_t clipOf(UITopPanel::eTOPSTATE state, UITopPanel::eTOPSTATE before) {
  using enum UITopPanel::eTOPSTATE;
  switch (state) {
    case MAIN: return 2;
    case GACHA: return before == MAIN ? 3 : 4;
    case OUT: return 1;
    case FACILITY_IN: return 5;
    case FACILITY_OUT: return 6;
    default: return 3;
  }
}

void UITopPanel::SetTopStatePlay(eTOPSTATE e) {
  TopState = e;
  const int32_t clip = clipOf(e, prestate_);
  prestate_ = e;
  if (clip == 4 && IsPlayAnimtion(clip)) return RewindAnimation(clip);
  // The bar's own opening goes on.
  PlayAnimtion(clip, IsPlayAnimtion(0) ? PlayMode::KeepOthers : PlayMode::StopOthers);
}

void UITopPanel::OnClick_BackBtn() {
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->BackBtnEvent();
}
