/*
 * Runs the title as one chain of coroutines under the name "sequence": first bundles and panel, a
 * notice when the settings call for it, the terms, and then a branch by the way resources are
 * loaded. TitleProgress records the step. Failures and refusals come back through OnMsg_Exit,
 * which resets it to NONE, the only state from which OnClick_Progress starts the chain again. The
 * back key and the title's sounds are handled here as well.
 */
#include "title/TitleUIManager.h"

#include "assets/AssetBundleMgr.h"
#include "core/AppMgr.h"
#include "core/FLocalizeAtlas.h"
#include "core/FSaveData.h"
#include "engine/engine.h"
#include "engine/render/screen.h"
#include "engine/store/settings.h"
#include "engine/store/settings_file.h"
#include "net/rmi/NETStatic.h"
#include "screens/MessagePopup.h"
#include "screens/UICinematicPopup.h"
#include "screens/title_hooks.h"
#include "state/analytics.h"
#include "title/title_texts.h"

REGISTER_CLASS(TitleUIManager)

// --- Start

void TitleUIManager::onCreated() {
  Super::onCreated();
  if (!s_instance) s_instance = this;
  ChooseLanguage();  // before any label asks for a text
}

// A stored choice wins. Otherwise the Japanese service sets Japanese, then the build's own
// language counts, then the device's, and English comes last. The result is stored at once, so
// later starts don't choose again.
void TitleUIManager::ChooseLanguage() {
  const std::string_view key = enumMember(SAVETYPE::LANGUAGE);
  if (settings::has(key)) return;
  const Config& build = AppMgr::Instance()->config();
  eLANGUAGE language = LanguageOfDevice().value_or(eLANGUAGE::ENG);
  if (build.m_ServiceType == Config::eServiceType::Japan)
    language = eLANGUAGE::JPN;
  else if (build.m_InitLanguage != Config::eInitLanguage::System)
    language = static_cast<eLANGUAGE>(toNumber(build.m_InitLanguage) - 1);
  settings::setInt(key, toNumber(language));
  settings::flush();
}

void TitleUIManager::onStarted() {
  Super::onStarted();
  AssetBundleMgr* bundles = AssetBundleMgr::Instance();
  AppMgr* app = AppMgr::Instance();
  // In the mode Resources the bundles were opened with the program, and nothing would open them again.
  if (app->GetResLoadType() != Config::eResLoadType::Resources) bundles->Release();
  FLocalizeAtlas::Instance()->ClearAtlas();
  const bool isAlone = settings::isUsable();  // else another game may be reading what is kept
  if (app->GetResLoadType() == Config::eResLoadType::AssetBundle_Mix && isAlone)
    bundles->FindLocalBundlesAndClearCache();
  if (app->SceneType != AppMgr::eSceneType::Title) app->SetSceneType(AppMgr::eSceneType::Title);
  screen::keepAwake(true);

  // These handlers are set before PreLoad, whose callback starts the sequence.
  AssetBundleMgr::IsUpdateSystemBundle = {this, [this] { return IsUpdateSystemBundle; }};
  ToTouchToStart = {this, &TitleUIManager::OnMsg_Exit};
  ShowDisableCreateNewUser = {this, [this] { ShowDisableCreateNewUserPopup(true); }};
  UICinematicPopup::PlayTitleClick = {this, [this] { PlaySound(0); }};
  bundles->PreLoad({this, [this] { restart("sequence", BeforehandAssetBundles()); }});
}

// With them the title can speak.
static const std::vector<std::string> kFirstBundles = {"system", "font"};

Routine TitleUIManager::BeforehandAssetBundles() {
  AppMgr* app = AppMgr::Instance();
  if (app->GetResLoadType() == Config::eResLoadType::AssetBundle_Mix) {
    AssetBundleMgr* bundles = AssetBundleMgr::Instance();
    co_await bundles->LoadLocalAssetBundleFromFileAsync(kFirstBundles);
    // Font and texts must be ready before the panel is initialised and shows its labels.
    app->GetConfigFontLoad();
    FLocalizeString::Instance()->InitLocalize(FLocalizeString::Language());
    bundles->RemoveAssetBundle("system");  // the patch may bring a newer one
  }
  titlepanel_ = GetUI<UITitlePanel>("TitlePanel");
  // The sequence ends here without a panel, which is why NextTermsofUse may use it unchecked.
  if (!titlepanel_) {
    log::error("The title has no TitlePanel");
    co_return;
  }
  titlepanel_->Init();
  titlepanel_->SetUIActive(true, true);
  titlepanel_->ShowVersionWithCopyrightLabel();
  if (settings::found() == settings::Found::Sound)
    co_await NextTermsofUse(true);
  else
    TellAboutSettings();
}

// Without a place for them the game ends here, because it would lose whatever the player does.
void TitleUIManager::TellAboutSettings() {
  using settings::Found;
  // The texts from kRepaired on stand in the same order as the values of Found from Repaired on:
  // the value after Repaired takes the text after kRepaired. A new value needs its text at the
  // matching place.
  const int32_t text = title_texts::kRepaired + toNumber(settings::found()) - toNumber(Found::Repaired);
  const auto onOK = [this] {
    if (!settings::isUsable()) return program::quit();
    settings::playerWasTold();
    restart("sequence", NextTermsofUse(true));
  };
  MessagePopup::OK(title_texts::kNotice, FLocalizeString::Instance()->GetText(text, program::dataFolder()),
                   title_texts::kOK, {this, onOK});
}

// --- The sequence

Routine TitleUIManager::NextTermsofUse(bool bstart) {
  TitleProgress = TITLEPROGRESS::TERMSOFUSE;
  // Only the first run waits, for half of the panel's opening animation; on a repeat the panel is
  // already open.
  if (bstart) co_await seconds(titlepanel_->GetOpenAniTime() / 2);
  if (settings::has(enumMember(SAVETYPE::TERMSOFUSE))) {
    co_await NextScene();
  } else {
    GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::RUN);
    // The coroutine ends with the popup open. Its buttons lead on, through OnMsg_Exit.
    ShowUI("LawPopup", true);
  }
}

Routine TitleUIManager::NextScene() {
  using enum Config::eResLoadType;
  TitleProgress = TITLEPROGRESS::RESLOADTYPE;
  AppMgr* app = AppMgr::Instance();
  const Config::eResLoadType type = app->GetResLoadType();
  if (type == Folder || type == Resources) {
    ShowTouchToStart();
  } else if (type == AssetBundle_Local) {
    const std::string_view key = enumMember(SAVETYPE::VERSION);
    // Local bundles all get version 1 below, so that number can't tell old from new; a changed
    // program version empties the cache instead. It is stored after the clearing, so an
    // interrupted clearing is done again.
    if (settings::getText(key) != app->config().m_version) bundleCache::clearAll();
    settings::setText(key, app->config().m_version);
    // The sequence can run more than once, and the names would pile up.
    bundleList_.clear();
    for (int32_t i = 0; i < app->GetAssetBundleCount(); ++i)
      bundleList_.push_back({.mName = app->GetAssetBundleName(i), .mVersion = 1});
    app->Nocheckdid = true;
    co_await LoadAssetBundles();
  } else {
    co_await VersionInfoCheck();
  }
}

void TitleUIManager::ShowTouchToStart() {
  TitleProgress = TITLEPROGRESS::WAIT;
  if (titlepanel_) titlepanel_->ShowTouchToStart();
}

void TitleUIManager::OnClick_Progress() {
  // Once the sequence has set its first step, further taps do nothing.
  if (TitleProgress != TITLEPROGRESS::NONE || !titlepanel_) return;
  titlepanel_->HideTouchToStartProgress();
  restart("sequence", NextTermsofUse(false));
}

void TitleUIManager::OnMsg_Exit() {
  PlaySound(0);
  // Must be NONE before the prompt appears, or the tap on it would be ignored.
  TitleProgress = TITLEPROGRESS::NONE;
  StopMovies();
  HideTips();  // they may follow a movie that ended
  bloadingscene = false;
  if (!titlepanel_) return;
  titlepanel_->HideLoadingBar();
  titlepanel_->ShowTouchToStartProgress();
}

void TitleUIManager::ShowFailure(const std::string& detail, int32_t text) {
  std::string message = FLocalizeString::Instance()->GetText(text);
  if (!detail.empty()) message += "\n" + detail;
  MessagePopup::OK(title_texts::kNotice, message, title_texts::kOK, {this, &TitleUIManager::OnMsg_Exit});
}

void TitleUIManager::HideLoadingBar() {
  if (titlepanel_) titlepanel_->HideLoadingBar();
}

bool TitleUIManager::IsConnected() {
  return NETStatic::Mgr() && NETStatic::Mgr()->IsConnectingAboutActiveSvr();
}

// --- The back key

void TitleUIManager::OnEscape() {
  // During a login or a wait the key does nothing, not even ask about quitting.
  if (bloadingscene || IsActiveUI("WaitPopup") || IsActiveUI("LoadingPopup")) return;
  FComponent* top = nullptr;
  for (const Ref<FComponent>& screen : shownScreens()) {
    if (!screen || screen->Type != FComponent::TYPE::Popup || screen->object()->name == "GoodsPopup")
      continue;
    // Finds the popup with the greatest depth; of equals, the first one stays.
    if (!top || screen->GetPanelDepth() > top->GetPanelDepth()) top = screen;
  }
  FComponent* message = GetActiveUI("MessagePopup");
  // With no popup open the key asks whether to quit. An open message is closed before the topmost
  // popup, which itself closes only when its animation is over and it allows the back key.
  if (!top)
    MessagePopup::CYN(eTEXTID::TITLE_NOTICE, eTEXTID::ASK_QUIT, eTEXTID::YES, eTEXTID::NO,
                      [] { program::quit(); });
  else if (message)
    message->OnClickClose();
  else if (!top->IsPlayAnimtion() && top->IsBackButton())
    top->OnClickClose();
}

// --- Sounds

void TitleUIManager::PlaySound(int32_t i, bool loop) {
  // A negative index turns into a huge one, so the one comparison rejects both ends.
  const auto place = static_cast<size_t>(i);
  if (place >= kAudioClipList.size()) return;
  // Resized before the reference is taken, since resizing may move the elements. Each sound has
  // its own source, so different sounds can overlap while the same one starts over.
  audiosourcelist_.resize(kAudioClipList.size());
  Ref<AudioSource>& source = audiosourcelist_[place];
  if (!source) source = object()->add<AudioSource>();
  source->setClip(kAudioClipList[place]);
  // Read at each start, which also undoes an earlier fade.
  source->volume = FSaveData::Instance()->GetBGVolume();
  source->loop = loop;
  source->mute = false;
  source->priority = 0;
  source->play();
}

void TitleUIManager::StopSound(int32_t i) {
  const auto place = static_cast<size_t>(i);
  // The list is empty until the first sound is played.
  if (place < audiosourcelist_.size() && audiosourcelist_[place]) audiosourcelist_[place]->stop();
}

void TitleUIManager::FadeSounds(float part) const {
  // Reckoned from the player's volume, not the current one: 0.5 given twice is still half.
  for (const Ref<AudioSource>& source : audiosourcelist_)
    if (source) source->volume = FSaveData::Instance()->GetBGVolume() * part;
}

void TitleUIManager::StopSoundAll() {
  for (const Ref<AudioSource>& source : audiosourcelist_)
    if (source) source->stop();
}
