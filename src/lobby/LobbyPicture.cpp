/*
 * Shows the main character in a lobby that is a single picture. A nested LobbyView takes the calls
 * that screens make and passes them to the component. ShowMainChar picks the texture and then lets
 * DecideCharacter settle whether it is visible; calls that change only what is open go straight to
 * DecideCharacter. There the lock in isLockedAway_ outranks the open panel and popups until it is
 * lifted.
 */
#include "lobby/LobbyPicture.h"

#include "assets/ResourceMgr.h"
#include "lobby/shell/LobbyUIManager.h"
#include "state/GameInfo.h"

REGISTER_CLASS(LobbyPicture)

class LobbyPicture::View : public LobbyView {
 public:
  explicit View(LobbyPicture* picture) : picture_(picture) {}

  void InitLobby() override {
    if (picture_) picture_->ShowMainChar();
  }
  void ChangeMainChar() override { InitLobby(); }
  void SetShowLobbyPlayer() override {
    if (picture_) picture_->DecideCharacter();
  }
  void EnableCamera(bool enable) override {
    if (Panel* panel = picture_ ? picture_->get<Panel>() : nullptr) panel->setEnabled(enable);
  }
  bool IsLobbyPlayerShown() override {
    return picture_ && picture_->kCharacter && picture_->kCharacter->object()->active();
  }
  void ShowBgChar(bool show, bool lockShow) override {
    if (!picture_) return;
    // The lock matters to later calls of DecideCharacter; the next line applies show at once. A
    // call with lockShow false lifts an earlier lock.
    picture_->isLockedAway_ = lockShow;
    setActive(picture_->kCharacter, show);
  }
  void MoveToLobby() override {
    // Cleared first, as DecideCharacter would otherwise still hide the picture.
    if (picture_) picture_->isLockedAway_ = false;
    SetShowLobbyPlayer();
  }

 private:
  Ref<LobbyPicture> picture_;
};

void LobbyPicture::onCreated() { LobbyView::Use(std::make_unique<View>(this)); }

// In a festive costume, where there is a picture of it.
static Texture* pictureOf(const CharData& character) {
  const std::string plain = "Full_" + character.TableData->Icon;
  // With Icon "A" and costume 3, "Full_A_3" is tried first, then "Full_A".
  auto* festive =
      ResourceMgr::LoadFromAssetBundle<Texture>("icon", format("{0}_{1}", plain, character.EquipCostumeID));
  return festive ? festive : ResourceMgr::LoadFromAssetBundle<Texture>("icon", plain);
}

void LobbyPicture::ShowMainChar() {
  const auto character = GameInfo::Instance()->GetMainChar();
  if (kCharacter) kCharacter->setTexture(character && character->TableData ? pictureOf(*character) : nullptr);
  DecideCharacter();
}

// It stands on the home panel, and behind the two popups that leave room for it.
void LobbyPicture::DecideCharacter() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby) return;
  const auto& popups = lobby->ActivePopupList();
  // The last popup in the list decides; an empty list or a null last entry counts as room.
  const std::string top = popups.empty() || !popups.back() ? "" : popups.back()->object()->name;
  const bool leavesRoom = top.empty() || top == "MenuPopup" || top == "MailBoxPopup";
  setActive(kCharacter, !isLockedAway_ && lobby->PanelType == ePANELTYPE::MAIN && leavesRoom);
}
