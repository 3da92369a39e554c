/*
 * Shows the options for graphics, sound, camera, notifications, keys and screen, and saves them on
 * closing. The tables kGauges, kSwitches and kTabs tie each widget to its field in FSaveData, so
 * InitComponent fills the widgets and OnClickClose reads them back by the same rows. Some controls
 * act at once: gauges change the volume, and camera directions and full screen go straight to the
 * settings. SelectEvent tells a tap from a value set by code, which keeps filling the popup from
 * acting like the player. A new window size is tried first and stored only once confirmed.
 */
#include "lobby/shell/UIOptionPopup.h"

#include "assets/audio/SoundManager.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "core/util/scene_objects.h"
#include "engine/render/screen.h"
#include "engine/store/settings.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/key_setup.h"
#include "screens/MessageTimerPopup.h"
#include "state/LocalPushNotificationManager.h"

REGISTER_CLASS(UIOptionPopup)
SCREEN_LAYOUT(UIOptionPopup, {.depth = 400, .scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using eSceneType = AppMgr::eSceneType;

namespace {

constexpr const char* kGraphic = "FSaveData_Graphic";
constexpr const char *kFullScreen = "Screen.fullScreen", *kWidth = "Screen.width", *kHeight = "Screen.height";
constexpr const char *kUpDown = "Camera.UpDownToggle", *kRightLeft = "Camera.RightLeftToggle";

// Each is called by its place, from 1.
enum GaugeKind { kMaster = 1, kMusic, kEffects, kVoices, kMouseCamera, kTouchCamera };
// One gauge: the widget, the text number of its caption, and the option it is filled from and
// saved to.
struct Gauge {
  Ref<UIGaugeBtnUnit> UIOptionPopup::*unit;
  int32_t text;
  int32_t FSaveData::*option;
};
// The order must match GaugeKind, because Renewal hands each gauge its place as its kind and
// OnClickGauge switches on it. The third row, for example, is the effects gauge and arrives as
// kEffects, 3.
constexpr Gauge kGauges[] = {
    {&UIOptionPopup::kSoundMasterUnit, 1187, &FSaveData::SoundMaster},
    {&UIOptionPopup::kSoundBGMUnit, 1188, &FSaveData::SoundBG},
    {&UIOptionPopup::kSoundSEUnit, 1189, &FSaveData::SoundSE},
    {&UIOptionPopup::kSoundVoiceUnit, 1190, &FSaveData::SoundVoice},
    {&UIOptionPopup::kPCCameraSenseUnit, 1172, &FSaveData::Sensitivity},
    {&UIOptionPopup::GaugeBtnCameraSensitivity, 1780, &FSaveData::CameraSensitivity},
};

struct Switch {
  Ref<FToggle> UIOptionPopup::*toggle;
  bool FSaveData::*option;
};
constexpr Switch kSwitches[] = {
    {&UIOptionPopup::kAutoTargetingToggle, &FSaveData::AutoTargeting},
    {&UIOptionPopup::ToggleAutoTurnCamera, &FSaveData::TurnCameraToTarget},
    {&UIOptionPopup::kPushAllToggle, &FSaveData::bPushAll},
    {&UIOptionPopup::kPushEventToggle, &FSaveData::bPushEvent},
    {&UIOptionPopup::kPushAPToggle, &FSaveData::bPushAP},
    {&UIOptionPopup::kPushNightToggle, &FSaveData::bPushNigth},
};

// Graphic and Frame each have two tabs, one for phones and one for PCs. The layout lets
// OnClickClose read only the tab in use; otherwise the unseen one would overwrite the player's
// choice.
struct Tabs {
  Ref<FTab> UIOptionPopup::*tab;
  int32_t FSaveData::*option;
  enum { Both, Phone, PC } layout;  // where its selection counts
};
constexpr Tabs kTabs[] = {
    {&UIOptionPopup::kMobileGraphicTab, &FSaveData::Graphic, Tabs::Phone},
    {&UIOptionPopup::kMobileFrameTab, &FSaveData::Frame, Tabs::Phone},
    {&UIOptionPopup::kPCGraphicTab, &FSaveData::Graphic, Tabs::PC},
    {&UIOptionPopup::kPCFrameTab, &FSaveData::Frame, Tabs::PC},
    {&UIOptionPopup::kVLTextTab, &FSaveData::VLText, Tabs::Both},
    {&UIOptionPopup::kVLAutoTab, &FSaveData::VLAuto, Tabs::Both},
};

// Compares by width first and then by height, the order the binary search in InitPCOptions relies
// on.
struct ScreenSize {
  int32_t width;
  int32_t height;
  std::string text() const { return fillIn("{0}x{1}", width, height); }
  auto operator<=>(const ScreenSize&) const = default;
};
// Must stay in ascending order: windowSize keeps the last size that fits, and InitPCOptions
// searches the list by halves.
constexpr ScreenSize kScreenSizes[] = {{800, 450},   {1024, 576},  {1200, 675},  {1280, 720},
                                       {1600, 900},  {1920, 1080}, {2048, 1152}, {2560, 1440},
                                       {3440, 1935}, {3840, 2160}, {4096, 2340}};

bool isSizeStored() { return settings::has(kWidth) && settings::has(kHeight); }
// Each side that was never stored falls back to that of the current screen.
ScreenSize storedSize() {
  return {settings::getInt(kWidth, screen::width()), settings::getInt(kHeight, screen::height())};
}

ScreenSize displaySize() {
  const Vec2 display = screen::displaySize();
  return {toInt(display.x), toInt(display.y)};
}

// The largest window that leaves room for the desktop around it.
ScreenSize windowSize() {
  // Both sides must be strictly smaller than the display. On 1920x1080 the loop passes 1600x900,
  // refuses 1920x1080 and all above it, and returns 1600x900. If nothing fits, 800x450 remains.
  const ScreenSize display = displaySize();
  ScreenSize best = kScreenSizes[0];
  for (const ScreenSize& size : kScreenSizes)
    if (size.width < display.width && size.height < display.height) best = size;
  return best;
}

bool isPC() { return AppMgr::Instance()->config().m_ServiceType == Config::eServiceType::Steam; }
// A player who has never chosen gets full screen.
bool isFullScreen() { return settings::getInt(kFullScreen, 1) == 1; }

// Takes the mode from the stored setting, so a change of kFullScreen must be stored before this is
// called. The anchors are refreshed afterwards because the screen they refer to has changed.
void setScreen(const ScreenSize& size) {
  screen::setResolution(size.width, size.height,
                        isFullScreen() ? screen::Mode::Borderless : screen::Mode::Windowed);
  Utility::RefreshUIAnchor();
}
void storeSize(const ScreenSize& size) {
  settings::setInt(kWidth, size.width);
  settings::setInt(kHeight, size.height);
}

bool isBattlePaused() {
  return AppMgr::Instance()->IsInGameScene() && World::Instance() && World::Instance()->IsPause;
}
BaseCustomInput* customInput() { return AppMgr::Instance()->CustomInput; }

bool isOn(const FToggle* toggle) {
  return toggle && toggle->kSelect == toNumber(UIOptionPopup::eToggleType::ON);
}
void turn(FToggle* toggle, bool on) {
  // A toggle already in the wanted state is left alone. The push toggles set one another from
  // their callbacks, and this keeps them from answering each other needlessly.
  if (toggle && isOn(toggle) != on) toggle->SetToggle(on ? 0 : 1, SelectEvent::Code);
}

float valueOf(const UIGaugeBtnUnit* gauge) { return gauge ? static_cast<float>(gauge->Value) : 0; }

}  // namespace

void UIOptionPopup::sShowPadSettingInfo::Show(bool show) const {
  Utility::SetActive(Img, show);
  setActive(LbName, show);
}

const UIOptionPopup::sMainTabItem& UIOptionPopup::CurrentTabItem() const {
  return isPC() ? MainTab_PC : MainTab_Mobile;
}

// --- Opening

void UIOptionPopup::onCreated() {
  // Extra arguments after the method are bound into the callback, which is how one method serves
  // several widgets. Widgets absent from the layout are skipped.
  const auto ask = [this](const Ref<FTab>& tab, auto... callback) {
    if (tab) tab->EventCallBack = {this, callback...};
  };
  ask(MainTab_Mobile.Tab, &UIOptionPopup::OnMainTabSelect);
  ask(MainTab_PC.Tab, &UIOptionPopup::OnMainTabSelect);
  for (const Tabs& tabs : kTabs) ask(this->*tabs.tab, &UIOptionPopup::OnNumberTabSelect, tabs.option);
  // Must follow the loop above, which also gives this tab the plain OnNumberTabSelect; the later
  // assignment wins and adds the sample text.
  ask(kVLTextTab, &UIOptionPopup::OnVLTextTabSelect);

  const auto askToggle = [this](const Ref<FToggle>& toggle, auto... callback) {
    if (toggle) toggle->EventCallBack = {this, callback...};
  };
  askToggle(kPCFullScreenToggle, &UIOptionPopup::OnPCFullScreenToggleSelect);
  askToggle(kPCCameraUpDownToggle, &UIOptionPopup::OnCameraToggleSelect, true);
  askToggle(kPCCameraRightLeftToggle, &UIOptionPopup::OnCameraToggleSelect, false);
  askToggle(kPushAllToggle, &UIOptionPopup::OnPushAllToggleSelect);
  for (const Ref<FToggle>& toggle : {kPushEventToggle, kPushAPToggle, kPushNightToggle})
    askToggle(toggle, &UIOptionPopup::OnPushToggleSelect);

  for (const Gauge& gauge : kGauges)
    if (UIGaugeBtnUnit* unit = this->*gauge.unit) unit->EventCallBack = {this, &UIOptionPopup::OnClickGauge};
  UIKeySetupListSlot::FillList(FListKeySetup);
  Super::onCreated();
}

void UIOptionPopup::onShown() {
  InitComponent();
  Super::onShown();
  // Added only after InitComponent has filled the list, and removed again in onHidden, so showing
  // the popup repeatedly does not pile up listeners.
  if (kPCResolutionPopupList)
    kPCResolutionPopupList->changed.add(this, &UIOptionPopup::OnSetPCScreenResolution);
}

void UIOptionPopup::onHidden() {
  // While the program is quitting, the objects used below may already be gone.
  if (AppMgr::IsQuit()) return;
  Super::onHidden();
  if (kPCResolutionPopupList)
    kPCResolutionPopupList->changed.remove({this, &UIOptionPopup::OnSetPCScreenResolution});
}

void UIOptionPopup::InitComponent() {
  constexpr float kTurnHeightPC = -74, kTurnHeightPhone = 27;
  FSaveData& options = *FSaveData::Instance();
  for (const Ref<SceneObject>& part : kPCList) Utility::SetActive(part, isPC());
  for (const Ref<SceneObject>& part : kMobileList) Utility::SetActive(part, !isPC());
  const AppMgr& app = *AppMgr::Instance();
  Utility::SetActive(kTestObj, AppMgr::Instance()->IsInLobby() && app.DebugInfo && !app.config().m_Network);

  // Has to come before the tabs are set. OnNumberTabSelect writes a tapped level into FSaveData at
  // once, so the field may hold a choice that was never saved.
  options.Graphic = settings::has(kGraphic) ? settings::getInt(kGraphic) : 2;  // a tried one was never kept
  for (const Tabs& tabs : kTabs)
    if (FTab* tab = this->*tabs.tab) tab->SetTab(options.*tabs.option, SelectEvent::Code);
  for (const Switch& entry : kSwitches)
    if (FToggle* toggle = this->*entry.toggle)
      toggle->SetToggle(toNumber(options.*entry.option ? eToggleType::ON : eToggleType::OFF),
                        SelectEvent::Code);
  // Only the values are set here; captions and kinds follow in Renewal.
  for (const Gauge& gauge : kGauges)
    if (UIGaugeBtnUnit* unit = this->*gauge.unit) unit->SetValue(options.*gauge.option);
  if (isPC()) InitPCOptions();
  if (ToggleAutoTurnCamera) {
    SceneObject& place = *ToggleAutoTurnCamera->object();
    place.setPosition({place.position().x, isPC() ? kTurnHeightPC : kTurnHeightPhone, place.position().z});
  }
  Utility::SetActive(VLTextDimmed, isBattlePaused());

  if (FListKeySetup) FListKeySetup->UpdateList();
  // All pages are hidden first, then a step of 0 shows the current one. The index is not reset, so
  // the page last looked at comes back.
  for (const sShowPadSettingInfo& page : ShowPadSettingInfos) page.Show(false);
  TurnPadPage(0);
}

void UIOptionPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Counts from 1 to match GaugeKind. A missing gauge still takes up its number, so those after it
  // keep theirs.
  for (int32_t kind = 1; const Gauge& gauge : kGauges) {
    if (UIGaugeBtnUnit* unit = this->*gauge.unit)
      unit->InitUIGaugeBtnUnit(FLocalizeString::Instance()->GetText(gauge.text), toText(unit->Value),
                               unit->Value, kind, true);
    ++kind;
  }
  if (FListKeySetup) FListKeySetup->RefreshNotMove();
}

void UIOptionPopup::InitPCOptions() {
  // Sent as Code, which OnPCFullScreenToggleSelect ignores, so opening the popup does not touch
  // the screen.
  if (kPCFullScreenToggle)
    kPCFullScreenToggle->SetToggle(settings::getInt(kFullScreen, 1), SelectEvent::Code);
  ShowScreenCovers();
  // Sent as Click on purpose: OnCameraToggleSelect acts only on clicks, and this way the stored
  // direction also reaches the input object. Writing the same value back to the settings changes
  // nothing.
  if (kPCCameraUpDownToggle)
    kPCCameraUpDownToggle->SetToggle(settings::getInt(kUpDown, 1), SelectEvent::Click);
  if (kPCCameraRightLeftToggle)
    kPCCameraRightLeftToggle->SetToggle(settings::getInt(kRightLeft, 1), SelectEvent::Click);

  if (!kPCResolutionPopupList) return;
  kPCResolutionPopupList->clear();
  std::vector<ScreenSize> sizes(std::begin(kScreenSizes), std::end(kScreenSizes));
  // Finds where the display's own size belongs and adds it if it is missing. A 1366x768 display
  // goes between 1280x720 and 1600x900, while 1920x1080 is already there. For a display larger
  // than every entry the search returns the end, which is tested first because it must not be
  // read.
  const auto place = std::lower_bound(sizes.begin(), sizes.end(), displaySize());
  if (place == sizes.end() || *place != displaySize()) sizes.insert(place, displaySize());
  for (const ScreenSize& size : sizes) kPCResolutionPopupList->addItem(size.text(), size);
  const ScreenSize shown = isSizeStored() ? storedSize() : sizes.back();
  // Without notice to listeners, since OnClick_InitSet runs this while the popup is open and
  // OnSetPCScreenResolution would otherwise take it for a choice.
  kPCResolutionPopupList->set(shown.text(), /*notify=*/false);
}

// --- Closing

void UIOptionPopup::OnClickClose() {
  FSaveData& options = *FSaveData::Instance();
  // The widgets are read into FSaveData before anything else, because the saving and the volume,
  // quality and sensitivity calls below work from its fields.
  for (const Tabs& tabs : kTabs)
    if (const FTab* tab = this->*tabs.tab; tab && tabs.layout != (isPC() ? Tabs::Phone : Tabs::PC))
      options.*tabs.option = tab->kSelectTab;
  for (const Gauge& gauge : kGauges)
    if (const UIGaugeBtnUnit* unit = this->*gauge.unit) options.*gauge.option = unit->Value;
  for (const Switch& entry : kSwitches)
    if (const FToggle* toggle = this->*entry.toggle) options.*entry.option = isOn(toggle);
  // One toggle governs both options.
  options.AutoTargetingSkill = options.AutoTargeting;

  LocalPushNotificationManager& pushes = *LocalPushNotificationManager::Instance();
  // With the main switch off, all three kinds of subscription are withdrawn.
  if (options.bPushAll) {
    pushes.SetFCMSubscribe();
  } else {
    pushes.UnSubscribeLanguage();
    pushes.UnSubscribeNightPush();
    pushes.UnSubscribeGlobalPush();
  }
  options.SaveLocalData();
  AppMgr::Instance()->SetQualityLevel();
  // Levels from 2 upwards give the lobby characters a shadow; outside the lobby there is no view
  // to tell.
  if (AppMgr::Instance()->IsInLobby()) LobbyView::Instance().ShowLobbyPlayerShadow(options.Graphic > 1);

  SoundManager& sounds = *SoundManager::Instance();
  sounds.SetBgmVolme(options.GetBGVolume());
  sounds.SetFxVolume(options.GetSEVolume());
  sounds.SetVoiceVolume(options.GetVoiceVolume());
  if (customInput()) customInput()->SetSensitivity(options.GetSensitivity());
  SetUIActive(false, AppMgr::Instance()->IsInLobby());
}

// Restores the defaults and shows them. The camera directions live in the settings under keys of
// their own, so they are reset separately, 1 being the direction that is not inverted. Saving
// comes before InitComponent, which reads the graphic level back from the settings. Renewal then
// redraws the gauges with their new values.
void UIOptionPopup::OnClick_InitSet() {
  FSaveData::Instance()->Init();
  FSaveData::Instance()->SaveLocalData();
  settings::setInt(kUpDown, 1);
  settings::setInt(kRightLeft, 1);
  OnBtnResetKeySettings();
  InitComponent();
  Renewal(true);
}

// --- Controls that changed

bool UIOptionPopup::OnMainTabSelect(int32_t nSelect, SelectEvent type) {
  // An Enable event leaves the visible page alone.
  if (type == SelectEvent::Enable) return true;
  // Shows the page whose place equals the selected tab and hides the others.
  for (int32_t i = 0; const Ref<SceneObject>& page : CurrentTabItem().Pages)
    Utility::SetActive(page, i++ == nSelect);
  return true;
}

bool UIOptionPopup::OnNumberTabSelect(int32_t nSelect, SelectEvent type, int32_t FSaveData::*option) {
  // Only a tap writes the option; a selection made by code came from the option itself.
  if (type == SelectEvent::Click) FSaveData::Instance()->*option = nSelect;
  return true;
}

bool UIOptionPopup::OnVLTextTabSelect(int32_t nSelect, SelectEvent type) {
  constexpr int32_t kSample = 1367, kAtOnce = 3;
  constexpr float kSecondsALetter[] = {0.15f, 0.05f, 0.01f};
  // Filling the popup must not start the sample.
  if (type == SelectEvent::Code) return true;
  FSaveData::Instance()->VLText = nSelect;
  if (!kVLTestLabel || nSelect < 0 || nSelect > kAtOnce) return true;
  // Choices 0 to 2 type the sample letter by letter, and 3 shows it whole. Choice 1 takes 0.05
  // seconds a letter, so 40 letters would need 2 seconds. The speed is set before SetText starts
  // the typing.
  if (nSelect < kAtOnce) kVLTestLabel->kCharSpeed = kSecondsALetter[nSelect];
  kVLTestLabel->SetText(FLocalizeString::Instance()->GetText(kSample), nSelect < kAtOnce);
  return true;
}

bool UIOptionPopup::OnCameraToggleSelect(int32_t nSelect, SelectEvent type, bool isUpDown) {
  if (type != SelectEvent::Click) return true;
  if (customInput())
    (isUpDown ? customInput()->InverseCameraYAxis : customInput()->InverseCameraXAxis) = nSelect == 0;
  settings::setInt(isUpDown ? kUpDown : kRightLeft, nSelect);
  return true;
}

// "All" is on as long as any of the others is.
bool UIOptionPopup::OnPushAllToggleSelect(int32_t nSelect, SelectEvent type) {
  const bool isOn = nSelect == toNumber(eToggleType::ON);
  // When "all" is switched on by code, a single toggle caused it through OnPushToggleSelect. Going
  // on would switch on the event and AP toggles too, which the player did not ask for.
  if (isOn && type != SelectEvent::Click) return true;
  turn(kPushEventToggle, isOn);
  turn(kPushAPToggle, isOn);
  // Night notifications are switched off along with the rest but never on; the player has to
  // choose them separately.
  if (!isOn) turn(kPushNightToggle, false);
  return true;
}

bool UIOptionPopup::OnPushToggleSelect(int32_t nSelect, SelectEvent type) {
  // Any single toggle going on pulls "all" on with it. Going off matters only for a tap that
  // leaves all three off: with just events on, tapping events off also clears "all". An off set by
  // code comes from "all" itself or from filling the popup and needs no answer.
  if (nSelect == toNumber(eToggleType::ON))
    turn(kPushAllToggle, true);
  else if (type == SelectEvent::Click && !isOn(kPushEventToggle) && !isOn(kPushAPToggle) &&
           !isOn(kPushNightToggle))
    turn(kPushAllToggle, false);
  return true;
}

void UIOptionPopup::OnClickGauge(int32_t type) {
  constexpr int32_t kEffectSample = 25, kVoiceSample = 26;
  SoundManager& sounds = *SoundManager::Instance();
  const auto volume = [this](const UIGaugeBtnUnit* gauge) {
    // Both gauges are multiplied and divided by 100, so master 8 and music 5 give 0.4. A missing
    // gauge counts as 0 and therefore mutes.
    return valueOf(kSoundMasterUnit) * valueOf(gauge) / 100;
  };
  switch (type) {
    case kMaster:
    // Master shares this case, as it scales the music as well.
    case kMusic: sounds.SetBgmVolme(volume(kSoundBGMUnit)); break;
    case kEffects:
      // The volume is set before the sample plays, so the player hears the new level.
      sounds.SetFxVolume(volume(kSoundSEUnit));
      sounds.PlaySnd(SoundManager::eSoundType::FX, kEffectSample, 1);
      break;
    case kVoices: sounds.SetVoiceVolume(volume(kSoundVoiceUnit)); return sounds.PlayVoice(kVoiceSample, 1);
    case kMouseCamera:
      // Maps the gauge linearly: 0 gives 1, 5 gives 8 and 10 gives 15. It takes effect at once,
      // while the option itself is written on closing.
      if (customInput()) customInput()->SetSensitivity(1 + 14 * valueOf(kPCCameraSenseUnit) / 10);
      return;
    case kTouchCamera: FSaveData::Instance()->CameraSensitivity = GaugeBtnCameraSensitivity->Value; return;
    default: return;
  }
  // Reached by master, music and effects, since the other kinds have returned above. Music alone
  // does not affect this volume, so it is left out.
  if (type != kMusic) sounds.SetSeVolumeChange(volume(kSoundSEUnit));
}

// --- The window of a PC

void UIOptionPopup::ShowScreenCovers() {
  // During a paused battle the covers lie over the size list and the full screen toggle; outside
  // it they are taken away.
  Utility::SetActive(kPCResolutionPopupDimmed, isBattlePaused());
  Utility::SetActive(PCFullScreenToggleDimmed, isBattlePaused());
}

bool UIOptionPopup::OnPCFullScreenToggleSelect(int32_t nSelect, SelectEvent type) {
  if (type != SelectEvent::Click) return true;
  // The order matters: isFullScreen reads the setting just stored, and RestoreScreenResolution
  // reads the size stored next. On a 1920x1080 display, full screen stores 1920x1080 and a window
  // stores 1600x900.
  settings::setInt(kFullScreen, nSelect);
  storeSize(isFullScreen() ? displaySize() : windowSize());
  RestoreScreenResolution();
  return true;
}

void UIOptionPopup::OnSetPCScreenResolution() {
  constexpr int32_t kKeepIt = 3196;
  constexpr float kSecondsToAnswer = 10;
  const UIMessageTimerPopup* question = MessageTimerPopup::GetMessagePopup();
  // Gives null if the chosen item does not carry a ScreenSize, in which case nothing changes.
  const auto* size = std::any_cast<ScreenSize>(&kPCResolutionPopupList->data());
  if (!size || AppMgr::Instance()->IsInGameScene()) return;
  // While an earlier question is still open, a further choice is not applied.
  if (question && question->object()->activeSelf()) return;

  // The size is applied but not yet stored. Agreeing stores it; the other callback goes back to
  // the stored size, which is still the old one. The lambda keeps its own copy, since the list may
  // hold another item by the time of the answer.
  setScreen(*size);
  MessageTimerPopup::YN(eTEXTID::TITLE_NOTICE, kKeepIt, {this, [chosen = *size] { storeSize(chosen); }},
                        {this, &UIOptionPopup::RestoreScreenResolution}, kSecondsToAnswer);
}

void UIOptionPopup::RestoreScreenResolution() {
  setScreen(storedSize());
  // The list must follow without notifying, or putting the old size back would count as a new
  // choice and ask again.
  if (kPCResolutionPopupList) kPCResolutionPopupList->set(storedSize().text(), /*notify=*/false);
}

// --- Keys and game pads

void UIOptionPopup::RefreshKeySetting() { UIKeySetupListSlot::SaveKeySettings(FListKeySetup); }

void UIOptionPopup::OnBtnResetKeySettings() {
  // The input object gets its default keys first; RefreshKeySetting then saves the key settings
  // through the list.
  if (customInput()) customInput()->InitPCKeyMapping();
  RefreshKeySetting();
}

void UIOptionPopup::OnBtnShowGamePadSet() {
  Utility::SetActive(KeySettings, false);
  Utility::SetActive(GamePadSet, true);
}
void UIOptionPopup::OnBtnShowKeySettings() {
  Utility::SetActive(GamePadSet, false);
  Utility::SetActive(KeySettings, true);
}

// Behind either end it turns back.
void UIOptionPopup::TurnPadPage(int32_t step) {
  const auto count = static_cast<int32_t>(ShowPadSettingInfos.size());
  // Also covers an empty list, where even index 0 is out of range.
  if (mCurShowPadSettingIndex >= count) return;
  const int32_t wanted = mCurShowPadSettingIndex + step;
  const bool isThere = wanted >= 0 && wanted < count;
  ShowPadSettingInfos[mCurShowPadSettingIndex].Show(false);
  // With three pages, a step of 1 from page 2 would reach 3, which does not exist, so it goes to 1
  // instead; a step of -1 from page 0 likewise leads to 1. With a single page the turned step
  // would give -1, and the clamp holds it at 0.
  mCurShowPadSettingIndex = std::clamp(isThere ? wanted : mCurShowPadSettingIndex - step, 0, count - 1);
  ShowPadSettingInfos[mCurShowPadSettingIndex].Show(true);
}
