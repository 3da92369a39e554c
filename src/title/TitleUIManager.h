#pragma once
// TitleUIManager: the scene "Title", with which the program begins and to which it returns after a logout.
//
// It leads from the terms over the server's information files and the patch to "touch to start", and from
// there into the lobby. Whatever fails tells the player so in one message, whose answer is OnMsg_Exit(): back
// to "touch to continue", which does all of it again. The panel only shows and forwards taps; how far the
// sequence has come stands in TitleProgress.

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "assets/FPatchSaveData.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "engine/audio/audio_source.h"
#include "engine/text/json.h"
#include "engine/web/web.h"
#include "screens/Director.h"
#include "title/UITitlePanel.h"
#include "title/title_texts.h"

struct PktMsgType;

ENUM(TITLEPROGRESS, int32_t, NONE = 0, TERMSOFUSE = 1, RESLOADTYPE = 2, VERSIONCHECK = 3, SERVERCHECK = 4,
     PATCH = 5, LOADASSETBUNDLES = 6, WAIT = 7)
ENUM(eMovieState, int32_t, None = 0, PV = 1, Synopsis = 2, PVOnly = 3, SynopsisOnly = 4)

class TitleUIManager : public FManager {
  CLASS(TitleUIManager, FManager)

  std::vector<Ref<AudioClip>> kAudioClipList;  // 0: buttons; 1 to 3: voices of the tips; 4 to 6: the opening
  FIELDS(kAudioClipList)

  static TitleUIManager* Instance() { return s_instance; }  // null outside the title

  // --- Where it stands
  TITLEPROGRESS TitleProgress = TITLEPROGRESS::NONE;
  eMovieState MovieState = eMovieState::None;
  bool bloadingscene = false;  // a login is under way: no second one, and no back key
  bool IsUpdate = false;       // there is something to download
  bool IsUpdateSystemBundle = false;
  int32_t MaxBundleCount = 0;  // of the running load, with those that are done
  int32_t NowBundleCount = 0;

  // --- The sequence
  Routine NextTermsofUse(bool bstart);
  void ShowTouchToStart();
  void OnClick_Progress();  // "touch to continue"
  void OnClick_Start();     // "touch to start"; also when an account was restored
  void OnMsg_Exit();
  void ShowDisableCreateNewUserPopup(bool isConnect);

  // --- Restored accounts log in at once
  void OnNetGetUserInfoFromAccountLink(int32_t result, std::shared_ptr<PktMsgType> msg);
  void OnSteamNetGetUserInfoFromAccountLink(int32_t result, std::shared_ptr<PktMsgType> msg);

  // --- What the server's information file said. Texts and switches that others read stand in AppMgr.
  std::string strUpdateAOS, strUpdateiOS, strUpdateSteam;              // store pages of this game
  std::string strServerRelocateUpdateAOS, strServerRelocateUpdateiOS;  // and of the one accounts move to
  bool bGoGlobalStore = false;
  bool IsPVPlay = false;
  void ReadServerInfo(const Json& json);
  std::string GetClientVersionMessage(const Json& json) const;
  std::string GetMaintenanceText(const Json& json) const;
  static bool IsNocheckdid(const Json& json);

  // --- The patch
  std::string GetPatchRootPath() const;
  void DeleteLocalPatchData() { FPatchSaveData::DeletePatchData(); }
  static std::string GetSize(int64_t inSize, int32_t pi);  // bytes, with `pi` decimals: "1.5MB"

  // --- Movies beside a download: a video, then the synopsis, then the tips. While one plays, MovieState says
  // so, and the end of that movie shows the prompt when the download has ended before. What isn't there is
  // skipped.
  Ref<Director> DirectorSynopsis;  // from the first download on
  bool HasPV() const { return IsPVPlay && titlepanel_ && titlepanel_->HasPV(); }
  bool HasSynopsis() const { return DirectorSynopsis; }
  void PlaySynopsis();
  void OnEndSynopsis();
  void OnBtnPlayPVOnly();  // once more, from the tips
  void OnBtnPlaySynopsisOnly();

  // --- The title's own sounds, by their place in kAudioClipList; others are silent
  void PlaySound(int32_t i, bool loop = false);
  void StopSound(int32_t i);
  void StopSoundAll();
  void FadeSounds(float part) const;  // 0 to 1, of the volume that the player has chosen

  static bool IsConnected();  // to a game server
  UITitlePanel* Panel() const { return titlepanel_; }
  void HideLoadingBar();
  void OnEscape() override;
  void onCreated() override;
  void onStarted() override;

 private:
  using Answer = std::shared_ptr<PktMsgType>;
  static inline Ref<TitleUIManager> s_instance;

  static void ChooseLanguage();
  Routine BeforehandAssetBundles();
  Routine NextScene();
  void TellAboutSettings();  // what was wrong with them at the program's start
  void ShowFailure(const std::string& detail = {}, int32_t text = title_texts::kNoConnection);
  void ShowLoginFailure(int32_t result);

  static WebRequestPtr GetList(const std::string& address);
  Routine VersionInfoCheck();
  Routine ServerInfoCheck();
  void OnMsg_OpenAppStore();

  Routine Update_Patch();
  void Compare(bool isStored);
  void AskForDownload();
  void OnMsg_Update();
  void OnMsg_UpdateCancel();
  Routine LoadAssetBundles();
  void ReloadTables();

  Routine LoadSynopsis();
  void PlayMovies();
  void StopMovies();
  void HideTips();

  void OnNetLogin(int32_t result, Answer msg);
  void OnNetLogin_SERVER_RELOCATE();
  void OnNetStageStart(int32_t result, Answer msg);
  void OnNetTitleToLobby(int32_t result, Answer msg);
  void StartTutorialStage(int32_t stageId);
  void EnterLobby();
  void AskForOtherStore(int32_t text, const Callback<void()>& onNo);
  void OnMsg_OtherStore();
  void OnMsg_StayHere();
  static void LeaveAccount();

  Ref<UITitlePanel> titlepanel_;
  std::vector<Ref<AudioSource>> audiosourcelist_;  // made on first use
  FPatchSaveData LocalPatchData;                   // what this device has
  FPatchSaveData ServerPatchData;
  std::vector<FPatchSaveData::PackageSaveData> bundleList_;  // to be opened, in this order
};
