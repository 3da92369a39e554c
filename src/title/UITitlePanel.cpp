/*
 * Drives the title's widgets: the prompts, the loading bar with its text, the logo and the hidden
 * id label. While the bar is visible, each frame pulls its numbers from the scene switch or from
 * TitleUIManager and AssetBundleMgr, so showing the bar is enough to start it and hiding it stops
 * it. Taps on the prompts go on to TitleUIManager, while the account screens, the repair of the
 * patch data and the hidden taps are handled here. InitComponent runs again whenever the panel is
 * shown and puts the brands, characters and hidden taps back to their start.
 */
#include "title/UITitlePanel.h"

#include <array>

#include "assets/AssetBundleMgr.h"
#include "assets/audio/SoundManager.h"
#include "core/AppMgr.h"
#include "core/platform/Platforms.h"
#include "core/scene_switch.h"
#include "core/util/scene_objects.h"
#include "engine/store/settings.h"
#include "requests/NetSession.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"
#include "title/TitleUIManager.h"
#include "title/title_texts.h"

REGISTER_CLASS(UITitlePanel)
SCREEN_LAYOUT(UITitlePanel,
              {.scenes = {"Title"}, .values = {{"Type", "Panel"}, {"kPopupGoodsType", "EXCEPT"}}})

static eLANGUAGE storedLanguage() {
  return static_cast<eLANGUAGE>(settings::getInt(enumMember(SAVETYPE::LANGUAGE)));
}

// --- Showing

void UITitlePanel::onCreated() {
  Super::onCreated();
  InitPV();
}

void UITitlePanel::Init() {
  ShowPrompt(false, false, false);
  setActive(kAccountConnectBtn, false);
  SetRePatchButtons(false);
  Utility::SetActive(kLoading, false);
  Utility::SetActive(kServerRelocateObj, false);
  HideLoadingBar();
  if (kLoadingBarSpr) kLoadingBarSpr->setFill(0);
}

void UITitlePanel::onShown() {
  InitComponent();
  Super::onShown();
}

void UITitlePanel::InitComponent() {
  Utility::SetActive(DisableOnClearCache, false);
  FLocalizeString::SetLabel(kLoadingLabel, "");
  const bool isJapan = FLocalizeString::IsJapanService();
  Utility::SetActive(BIJapan, isJapan);
  Utility::SetActive(BIGlobal, !isJapan);
  const bool isAos = AppMgr::Instance()->ResPlatform == AppMgr::eResPlatform::aos;
  // Both lists are hidden before one is shown, so a character that stands in both still ends up
  // visible.
  for (const auto* list : {&ListCharAOS, &ListCharIOS})
    for (SceneObject* character : *list) Utility::SetActive(character, false);
  for (SceneObject* character : isAos ? ListCharAOS : ListCharIOS) Utility::SetActive(character, true);
  setActive(lbUID, false);
  // A wrong tap blocks the hidden taps for good, so this reset is what gives the player another
  // try when the panel is shown again.
  hiddenTaps_ = 0;
  mbRightCommand = true;
}

// Debug builds add the date version to the label. The logo follows the stored language, unlike the
// brands in InitComponent, which follow the service: a Japanese logo can stand beside the global
// brand.
void UITitlePanel::ShowVersionWithCopyrightLabel() {
  const Config& build = AppMgr::Instance()->config();
  FLocalizeString::SetLabel(kVerLabel, build.m_debugBuild
                                           ? fillIn("ver {0} / {1}", build.m_version, build.m_dateVersion)
                                           : "ver " + build.m_version);
  setActive(kVerLabel, true);
  setActive(kCopyrightLabel, true);
  if (Logo) Logo->setTexture(storedLanguage() == eLANGUAGE::JPN ? TexLogoJpn : TexLogo);
}

void UITitlePanel::ShowPrompt(bool background, bool start, bool progress) {
  setActive(kTouchtoStartBGSpr, background);
  setActive(kBtnStart, start);
  setActive(kBtnProgress, progress);
}

void UITitlePanel::SetRePatchButtons(bool shown) {
  setActive(kRePatchBtn, shown);
  setActive(BtnRePatch, shown);
}

void UITitlePanel::ShowTouchToStart() {
  ShowPrompt(true, true, false);
  SetRePatchButtons(true);
  setActive(kAccountConnectBtn, true);
  Utility::SetActive(kLoading, false);
  Utility::SetActive(kServerRelocateObj, false);
}

void UITitlePanel::HideTouchToStart() {
  ShowPrompt(false, false, false);
  SetRePatchButtons(false);
  setActive(kAccountConnectBtn, false);
  Utility::SetActive(kLoading, false);
  Utility::SetActive(kServerRelocateObj, false);
}

void UITitlePanel::ShowTouchToStartProgress() {
  ShowPrompt(true, false, true);
  Utility::SetActive(kLoading, false);
}

// Leaves the account and repair buttons as they are, unlike HideTouchToStart, which takes them
// away too.
void UITitlePanel::HideTouchToStartProgress() {
  ShowPrompt(false, false, false);
  Utility::SetActive(kLoading, false);
}

void UITitlePanel::ShowLoading() { Utility::SetActive(kLoading, true); }

void UITitlePanel::ShowLoadingBar() {
  setActive(kLoadingBarBGSpr, true);
  Utility::SetActive(kLoading, false);
}

// With its background inactive, onFrame no longer calls ShowProgress. The fill and the text keep
// their last values; Init sets the fill to 0 and InitComponent empties the text.
void UITitlePanel::HideLoadingBar() {
  setActive(kLoadingBarBGSpr, false);
  Utility::SetActive(kLoading, false);
}

// --- Progress

void UITitlePanel::onFrame() {
  Super::onFrame();
  if (kLoadingBarBGSpr && kLoadingBarBGSpr->object()->activeSelf()) ShowProgress();
}

void UITitlePanel::ShowProgress() {
  const TitleUIManager* title = TitleUIManager::Instance();
  const AssetBundleMgr* bundles = AssetBundleMgr::Instance();
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // A running scene switch comes before the bundle counts. The sounds fade against the bar: at a
  // progress of 0.25 FadeSounds gets 0.75.
  if (AppMgr::Instance()->Async()) {
    if (title) title->FadeSounds(1 - SceneSwitchProgress());
    return SetLoading(SceneSwitchProgress(), texts.GetText(title_texts::kEntering));
  }
  if (!title || !bundles || bundles->LoadStatus == AssetBundleMgr::eLoadStatus::None) return;

  const int32_t now = title->NowBundleCount;
  const int32_t all = title->MaxBundleCount;
  // With nothing to load, 0 of 0 counts as done, which keeps the division below away from a total
  // of zero.
  const bool isDone = now >= all;
  // The bundle in progress counts as a fraction: with 3 of 10 finished and the next one half
  // loaded, the fill is (3 + 0.5) / 10 = 0.35.
  const float fill =
      isDone ? 1 : (static_cast<float>(now) + bundles->GetProgress()) / static_cast<float>(all);
  const int32_t text = !title->IsUpdate ? title_texts::kLoading
                       : isDone         ? title_texts::kDownloaded
                                        : title_texts::kDownloading;
  // The text names the bundle being worked on, so 3 finished of 10 reads as 4 of 10. The min keeps
  // it at 10 of 10 once all are finished.
  SetLoading(fill, texts.GetText(text, std::min(now + 1, all), all));
}

void UITitlePanel::SetLoading(float fill, const std::string& text) {
  if (kLoadingBarSpr) kLoadingBarSpr->setFill(fill);
  FLocalizeString::SetLabel(kLoadingLabel, text);
}

// --- Taps

void UITitlePanel::OnClick_Progress() {
  TitleUIManager* title = TitleUIManager::Instance();
  if (!title) return;
  title->PlaySound(0);
  title->OnClick_Progress();
}

void UITitlePanel::OnClick_StartBtn() {
  if (TitleUIManager* title = TitleUIManager::Instance()) title->OnClick_Start();
}

void UITitlePanel::OnClick_AccountConnectBtn() {
  if (TitleUIManager* title = TitleUIManager::Instance()) title->PlaySound(0);
  ShowConnected("AccountConnectPopup");
}

void UITitlePanel::OnClick_ServerRelocate() { ShowConnected("ServerIDTitlePopup"); }

// These screens talk to the login server.
void UITitlePanel::ShowConnected(const char* screen) {
  const OnReceiveCallBack showIt(this, [this, screen](int32_t result, std::shared_ptr<PktMsgType>) {
    if (result == 0 && manager()) manager()->ShowUI(screen, true);
  });
  if (TitleUIManager::IsConnected()) return showIt(0, nullptr);
  NetSession::Instance()->DoInitGame(AppMgr::Instance()->config().m_Network);
  NetSession::Instance()->SvrConnect_Login(false, showIt);
}

void UITitlePanel::OnClick_RePatchBtn() {
  MessagePopup::OKCANCEL(title_texts::kRepatch, title_texts::kAskRepatch,
                         {this, &UITitlePanel::StartRePatch});
}

// Runs once the player has agreed. The cover goes up first, then the patch data are deleted, and
// sounds, bundles, the bundle cache and the video are let go before the title scene loads again.
// Keep the load last: what is released here belongs to the scene that is being left.
void UITitlePanel::StartRePatch() {
  Utility::SetActive(DisableOnClearCache, true);
  if (TitleUIManager* title = TitleUIManager::Instance()) title->DeleteLocalPatchData();
  SoundManager::Instance()->Release();
  AssetBundleMgr::Instance()->Release();
  bundleCache::clearAll();
  Destroy();
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Title, "Title");
}

// The index from the animation is ignored, so every event starts the same three sounds.
void UITitlePanel::OnAniEvent_Sound(int32_t) {
  TitleUIManager* title = TitleUIManager::Instance();
  if (!title) return;
  title->PlaySound(4);
  title->PlaySound(5, true);
  title->PlaySound(6);
}

void UITitlePanel::OnHiddenTap(int32_t area) {
  constexpr std::array<int32_t, 7> kTaps = {1, 1, 2, 1, 2, 2, 1};
  // Once the whole sequence is in, the count equals the size of the array. Stopping here keeps the
  // next line from reading past its end.
  if (!mbRightCommand || hiddenTaps_ == kTaps.size()) return;
  mbRightCommand = kTaps[hiddenTaps_] == area;
  // The order of the tests matters: a wrong tap ends here before the count goes up, and a right
  // one is counted even if the sequence isn't complete. Only the last right tap gets past this
  // line to fill and show the label.
  if (!mbRightCommand || ++hiddenTaps_ < kTaps.size() || !lbUID) return;
  const Platforms::IBase* platform = Platforms::IBase::Inst();
  FLocalizeString::SetLabel(lbUID, platform ? platform->GetDeviceUniqueID() : "");
  setActive(lbUID, true);
}
