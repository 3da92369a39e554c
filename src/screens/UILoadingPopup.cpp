/*
 * Covers the change between scenes with a picture, a tip and a gauge. On showing it silences the
 * music, then reads the kind of change from the UIValue board and, on the way to a stage, the
 * stage as well. These choose the picture and loadingtipgroup_, from which SetTextTooltip draws a
 * tip, so the group has to be settled first. From then on onFrame follows the switch and closes
 * the popup when none is running.
 */
#include "screens/UILoadingPopup.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/device/BannerManager.h"
#include "core/enums/stages.h"
#include "core/input/BaseCustomInput.h"
#include "core/scene_switch.h"
#include "engine/math/random.h"
#include "screens/UIValue.h"
#include "screens/backgrounds.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UILoadingPopup)
SCREEN_LAYOUT(UILoadingPopup, {.depth = 960,
                               .scenes = {"Title", "Lobby"},
                               .values = {{"Type", "Loading"}, {"kPopupGoodsType", "EXCEPT"}}})

static constexpr const char* kLobbyPicture = "BG/LobbyBackground.png";

// --- Showing

void UILoadingPopup::onShown() {
  Super::onShown();
  if (SoundManager* sounds = SoundManager::Instance()) {
    sounds->StopBgm();
    sounds->StopAmbienceSnd();
  }
  if (kGaugeSpr) kGaugeSpr->setFill(0);
  // Switched on again each time, since a special stage hides it.
  if (kLoadingToolTipObj) kLoadingToolTipObj->setActive(true);
  // An empty texture also serves as a mark: if it is still empty after ShowStage, no picture was
  // found and the general one is used.
  if (kBGTex) kBGTex->setTexture(nullptr);

  using enum eLoadingType;
  UIValue& board = *UIValue::Instance();
  const int32_t type = board.GetValue<EParamType::LoadingType>().value_or(toNumber(NONE));
  // Relies on the order of eLoadingType: kinds from StageToLobby to LobbyToTraining are their own
  // tip group, the rest use group 1. ShowStage may replace this with the group of the stage or
  // floor.
  loadingtipgroup_ = type >= toNumber(StageToLobby) && type <= toNumber(LobbyToTraining) ? type : 1;
  if (type == toNumber(LobbyToStage)) ShowStage(board.GetValue<EParamType::LoadingStage>().value_or(0));
  if (kBGTex && !kBGTex->texture()) {
    const auto& pictures = CurrentGameConfig().LoadingPopupBGList;
    // With three pictures in the list, kinds 0 to 2 take theirs, and -1 or 3 gets the lobby's
    // picture.
    const bool isListed = type >= 0 && type < std::ssize(pictures);
    ShowPicture(isListed ? pictures[static_cast<size_t>(type)] : kLobbyPicture);
  }

  // Emptied first, because SetTextTooltip leaves the labels alone when it finds no tip.
  FLocalizeString::SetLabel(kNameLabel, "");
  FLocalizeString::SetLabel(kDescLabel, "");
  SetTextTooltip();
}

void UILoadingPopup::ShowFloor(int32_t floor) {
  const auto* row = Rows().FindArenaTower(floor);
  if (!row) return;
  loadingtipgroup_ = row->LoadingTip;
  ShowPicture(row->BGImg);
}

void UILoadingPopup::ShowStage(int32_t stageId) {
  // In the tower the id is that of a floor and has to be looked up in another table.
  if (account().IsTowerStage) return ShowFloor(stageId);
  const auto* stage = Rows().FindStage(stageId);
  if (!stage) return;
  loadingtipgroup_ = stage->LoadingTip;
  switch (static_cast<eSTAGETYPE>(stage->StageType)) {
    case eSTAGETYPE::STAGE_MAIN_STORY:
    case eSTAGETYPE::STAGE_TIMEATTACK: {
      const auto& client = account().GameClientTable;
      const auto* chapter = client ? client->FindChapter(stage->Chapter) : nullptr;
      // Only here does the stage's difficulty go along to tint the background. Without a chapter
      // the texture stays empty and onShown falls back to the general picture.
      if (chapter) ShowPicture(chapter->Bg, stage->Difficulty);
      return;
    }
    case eSTAGETYPE::STAGE_EVENT:
    case eSTAGETYPE::STAGE_EVENT_BONUS: return ShowEvent(stage->TypeValue);
    // Hides the object of the tip, then shows the stage's own picture like the default case.
    case eSTAGETYPE::STAGE_SPECIAL:
      if (kLoadingToolTipObj) kLoadingToolTipObj->setActive(false);
      [[fallthrough]];
    default: ShowPicture(stage->Icon);
  }
}

void UILoadingPopup::ShowEvent(int32_t eventId) {
  // Returning here leaves the texture empty too, so the general picture steps in.
  const auto banner = FindEventBackground(eventId);
  if (!banner || !kBGTex) return;
  const std::string& url = banner->UrlImage;
  // With netFlag set the picture comes through the BannerManager by its address, otherwise from
  // the bundle under the same name. It is kept in a member so that onHidden can destroy it.
  eventPicture_ = account().netFlag
                      ? BannerManager::Instance()->LoadTextureWithFileURL(url, true, banner->Localizes[0])
                      : ResourceMgr::LoadFromAssetBundle<Texture>("temp", "Temp/" + url);
  kBGTex->setTexture(eventPicture_);
  SetBGColor(1);
}

void UILoadingPopup::ShowPicture(const std::string& path, int32_t difficulty) {
  if (kBGTex) kBGTex->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>("story", path));
  SetBGColor(difficulty);
}

void UILoadingPopup::SetBGColor(int32_t difficulty) { TintBackground(kBGTex, difficulty); }

void UILoadingPopup::onHidden() {
  // Only the picture of an event is destroyed here; those from ShowPicture are left alone.
  if (eventPicture_) destroy(eventPicture_);
  Super::onHidden();
}

// --- The tip

void UILoadingPopup::SetTextTooltip() {
  const auto& client = account().GameClientTable;
  if (!client) return;
  const auto tips =
      client->FindAllLoadingTip([this](const auto& tip) { return tip.GroupID == loadingtipgroup_; });
  // Has to come before the draw, as an empty list has no valid index.
  if (tips.empty()) return;
  const auto& tip = *tips[static_cast<size_t>(random::below(0, static_cast<int32_t>(tips.size())))];
  FLocalizeString::SetLabel(kNameLabel, tip.Name);
  FLocalizeString::SetLabel(kDescLabel, tip.Desc);
}

// --- The switch

void UILoadingPopup::onFrame() {
  Super::onFrame();
  const AppMgr& app = *AppMgr::Instance();
  // The Select button draws again from the same group, so the same tip can come twice.
  if (app.CustomInput && app.CustomInput->GetButtonDown(BaseCustomInput::eKeyKind::Select)) SetTextTooltip();
  if (app.Async()) {
    if (kGaugeSpr) kGaugeSpr->setFill(SceneSwitchProgress());
  } else if (!bClose()) {
    SetUIActive(false, true);
  }
}
