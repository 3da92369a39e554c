// What the player watches while the title downloads. The movies and the download run side by side: the ends
// of both look at how far the other one has come, and the later one leads on.

#include "assets/ResourceMgr.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "core/platform/Analytics.h"
#include "screens/UICinematicPopup.h"
#include "title/TitleUIManager.h"

static constexpr const char* kVideo = "Title_Global/Title_director/intro_movie";
static constexpr const char* kSynopsis = "Title_Global/Title_director/prf_drt_synopsis";
static constexpr int32_t kMusic = 5;  // of the title's sounds; silent while a movie plays

// --- The video

void UITitlePanel::InitPV() {
  mVideoPlayer = VideoPlayer::open(kVideo);
  // The picture belongs to the player and is shared with the texture object, which is why Destroy
  // takes it off again.
  if (mVideoPlayer && TexPV) TexPV->setTexture(mVideoPlayer->picture());
  ShowPV(false);
}

void UITitlePanel::ShowPV(bool shown) {
  setActive(SprBgPV, shown);
  setActive(BtnSkipPV, shown);
}

void UITitlePanel::PlayPV(const Callback<void()>& onEndCallback) {
  // Without a video the sequence goes on at once, as if it had been watched.
  if (!mVideoPlayer) return onEndCallback();
  if (TitleUIManager* title = TitleUIManager::Instance()) title->StopSoundAll();
  ShowPV(true);
  mVideoPlayer->volume = FSaveData::Instance()->GetBGVolume();
  mVideoPlayer->play();
  // StopPV needs both the callback and the flag, so they are set before the routine that ends in
  // it starts.
  mOnEndPVCallback = onEndCallback;
  isPVPlaying_ = true;
  restart("video", CheckPV());
}

// Measures the video by adding up frame times, without asking the player whether it is done. A
// video of 60 seconds is logged in the first frame at or after 30 seconds, and once only; skipping
// it earlier logs nothing. A length of 0 goes straight to StopPV.
Routine UITitlePanel::CheckPV() {
  const float length = mVideoPlayer->length();
  bool isCounted = false;
  for (float played = 0; played < length; played += time::delta()) {
    if (!isCounted && played >= length / 2) {
      isCounted = true;
      Analytics::Instance().LogEvent("Wathcing PV");  // the service knows it by this spelling
    }
    co_await nextFrame();
  }
  StopPV();
}

void UITitlePanel::SkipPV() {
  // Stopped first, so the routine can't reach the end of the video a second time.
  stop("video");
  StopPV();
}

void UITitlePanel::StopPV() {
  // Both the routine and the skip button's path come here; the flag lets one of them through and
  // makes a call without a running video harmless.
  if (!std::exchange(isPVPlaying_, false)) return;
  mVideoPlayer->stop();
  ShowPV(false);
  TitleUIManager* title = TitleUIManager::Instance();
  if (!title) return;
  // While bundles still load, the callback leads on, in PlayMovies to the synopsis. Once the
  // download is over the synopsis is left out, so the player gets to the prompt sooner.
  if (title->TitleProgress == TITLEPROGRESS::LOADASSETBUNDLES)
    mOnEndPVCallback();
  else
    title->OnEndSynopsis();
}

void UITitlePanel::Destroy() {
  stop("video");
  // Cleared without calling StopPV, so the end callback doesn't run for a title that is going
  // away.
  isPVPlaying_ = false;
  if (TexPV) TexPV->setTexture(nullptr);
  mVideoPlayer = nullptr;
}

void UITitlePanel::SetOthersShown(bool shown) {
  for (const Ref<SceneObject>& object : HideObjectsWithoutLoadingBar)
    if (object) object->setActive(shown);
}

// --- The synopsis

Routine TitleUIManager::LoadSynopsis() {
  // The director is kept once loaded, so a second attempt at the download reuses it. If the asset
  // is missing it stays null and PlaySynopsis passes straight to the end.
  if (DirectorSynopsis) co_return;
  auto* original = ResourceMgr::LoadResourceFromCache<TemplateAsset>(kSynopsis);
  DirectorSynopsis = original ? ResourceMgr::Instantiate<Director>(original->root()) : nullptr;
  if (!DirectorSynopsis) co_return;
  DirectorSynopsis->object()->setActive(false);
  co_await nextFrame();
}

void TitleUIManager::PlaySynopsis() {
  StopSoundAll();
  if (!DirectorSynopsis) return OnEndSynopsis();
  if (titlepanel_) titlepanel_->HideWithoutLoadingBar();
  DirectorSynopsis->SetCallbackOnEnd2({this, &TitleUIManager::OnEndSynopsis});
  DirectorSynopsis->Play();
}

// The common end of the video and the synopsis. It brings back the music, the hidden objects and
// the cursor, then chooses what comes next from MovieState and the progress of the download.
void TitleUIManager::OnEndSynopsis() {
  PlaySound(kMusic, true);
  if (titlepanel_) titlepanel_->ShowHideObjects();
  if (IsActiveUI("CinematicPopup")) HideUI("CinematicPopup", false);
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(true);
  // StopMovies sets None before it stops anything, so None here means the movie was broken off and
  // neither tips nor prompt should follow.
  const bool wasStopped = std::exchange(MovieState, eMovieState::None) == eMovieState::None;
  // A movie that ends during the download gives way to the tips; one that ends after it, with
  // progress at WAIT, goes on to the touch prompt below.
  if (!wasStopped && TitleProgress == TITLEPROGRESS::LOADASSETBUNDLES) {
    ShowUI("LoadTipPopup", true);
    return;
  }
  HideLoadingBar();
  if (!wasStopped) ShowTouchToStart();
}

// --- Both

void TitleUIManager::PlayMovies() {
  // Set before playing starts: with neither video nor synopsis, OnEndSynopsis runs within the
  // calls below and already reads it.
  MovieState = IsPVPlay ? eMovieState::PV : eMovieState::Synopsis;
  if (IsPVPlay)
    titlepanel_->PlayPV({this, &TitleUIManager::PlaySynopsis});
  else
    PlaySynopsis();
  auto* overlay = GetUI<UICinematicPopup>("CinematicPopup");
  if (overlay && DirectorSynopsis) overlay->ShowSkipButton(DirectorSynopsis);
}

void TitleUIManager::StopMovies() {
  if (std::exchange(MovieState, eMovieState::None) == eMovieState::None) return;
  if (titlepanel_) titlepanel_->SkipPV();
  // Comes after SkipPV because skipping the video during the download can start the synopsis
  // through its callback.
  if (DirectorSynopsis && DirectorSynopsis == Director::CurrentPlaying()) DirectorSynopsis->ForceQuit();
}

void TitleUIManager::HideTips() {
  if (IsActiveUI("LoadTipPopup")) HideUI("LoadTipPopup", false);
}

void TitleUIManager::OnBtnPlayPVOnly() {
  HideTips();
  MovieState = eMovieState::PVOnly;
  // Ends in OnEndSynopsis, not PlaySynopsis, so the synopsis doesn't follow a video that was asked
  // for alone.
  if (titlepanel_) titlepanel_->PlayPV({this, &TitleUIManager::OnEndSynopsis});
}

void TitleUIManager::OnBtnPlaySynopsisOnly() {
  HideTips();
  MovieState = eMovieState::SynopsisOnly;
  PlaySynopsis();
}
