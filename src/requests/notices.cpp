// What the server says of itself: errors, new versions, its closing times, new tables. A refused request gets
// no answer but an error, which ends it.

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "engine/engine.h"
#include "requests/NetSession.h"
#include "requests/answers.h"

namespace {

// What the player's confirmation leads to. NewAccount alone is put as a yes or no question; the
// others have a single OK.
enum class Answer { None, ToTitle, Quit, SessionEnd, NewAccount };
enum class Shown {
  Text,        // one text
  Numbered,    // the text of the error's number, and the number
  NumberOnly,  // the same with the error's name in place of a text
};

// What an error shows; the first row that holds its number counts.
struct ErrorRow {
  // Both ends belong to the range, so a row for one error has the same number twice.
  uint64_t first, last;
  eTEXTID title;
  Shown shown;
  // A text of 0 stands for the error number itself, used as the id of the text.
  int32_t text;  // of Shown::Text; added to the number when it is kRelocation
  Answer answer = Answer::None;
  // Takes effect only on the title screen; elsewhere the message is all that happens.
  bool resetsTitle = false;
};
constexpr int32_t kRelocation = 300'000;
constexpr eTEXTID kNotice = eTEXTID::TITLE_NOTICE;
constexpr eTEXTID kError = eTEXTID::SERVERERROR;
// The order matters, since narrow rows must stand before the wide ones that contain them. 100008
// lies within 100000 to 100101 and would lose its question about a new account if it came later.
// The last row takes every number, so a search cannot fail.
constexpr ErrorRow kErrors[] = {
    {1002, 1002, kNotice, Shown::Text, 3142, Answer::None, true},
    {1004, 1008, kError, Shown::Text, kRelocation},
    {1009, 1009, kNotice, Shown::Text, 6022},
    {100008, 100008, kNotice, Shown::Text, 3097, Answer::NewAccount},
    {100000, 100101, kNotice, Shown::Numbered, 0},
    {110014, 110015, kError, Shown::Text, 0, Answer::SessionEnd},
    {110043, 110043, kError, Shown::Numbered, 0},
    {110045, 110047, kError, Shown::Numbered, 0},
    {110050, 110050, kNotice, Shown::Text, 110050, Answer::ToTitle},
    {111402, 111404, kError, Shown::Numbered, 0},
    {200006, 200006, kNotice, Shown::Text, 3031, Answer::ToTitle},
    {200056, 200056, kNotice, Shown::Text, 3152, Answer::Quit},
    {200064, 200064, kError, Shown::Numbered, 0},
    {200089, 200089, kError, Shown::Numbered, 0, Answer::Quit},
    {100102, 299998, kError, Shown::Numbered, 0, Answer::None, true},
    {0, UINT64_MAX, kError, Shown::NumberOnly, 0, Answer::None, true},
};

template <class... Args>
std::string Text(int32_t id, const Args&... args) {
  return FLocalizeString::Instance()->GetText(id, args...);
}

bool IsOn(AppMgr::eSceneType scene) { return AppMgr::Instance()->SceneType == scene; }
bool IsOnTitle() { return IsOn(AppMgr::eSceneType::Title); }

std::string TextOf(const ErrorRow& row, uint64_t errNum) {
  // Text ids are 32-bit, so a larger error number is capped instead of wrapping to a negative id.
  // The line shown to the player still prints the full number.
  const auto number = static_cast<int32_t>(std::min<uint64_t>(errNum, INT32_MAX));
  if (row.shown == Shown::Text)
    return Text(row.text == kRelocation ? number + kRelocation : row.text ? row.text : number);
  std::string text = row.shown == Shown::Numbered ? Text(number) : "";
  // Reached by NumberOnly, and also by a Numbered error whose text turns out to be empty.
  if (text.empty()) text = enumName(static_cast<eQornErrNum>(errNum));
  return text + "\n" + std::to_string(errNum);
}

// On the title screen there is no scene to leave, so the title is reset instead. The choice is
// made when the message is built, not when OK is pressed.
Callback<void()> WayToTitle() {
  NetSession* session = NetSession::Instance();
  return IsOnTitle() ? Callback<void()>(session, &NetSession::OnMsg_TitleReset)
                     : Callback<void()>(session, &NetSession::OnMsg_ToTitle);
}

void ShowError(const ErrorRow& row, uint64_t errNum) {
  NetSession* session = NetSession::Instance();
  Screens::Message message{.title = row.title, .text = TextOf(row, errNum)};
  switch (row.answer) {
    case Answer::None: break;
    case Answer::ToTitle: message.onOK = {session, &NetSession::OnMsg_ToTitle}; break;
    case Answer::Quit: message.onOK = [] { program::quit(); }; break;
    case Answer::SessionEnd:
      if (!IsOnTitle()) message.text += "\n" + Text(3098);
      message.onOK = WayToTitle();
      break;
    case Answer::NewAccount:
      // Where new users are disabled, a popup of its own replaces the question. Both ways return
      // here, so ShowOK below is not reached as well.
      if (AppMgr::Instance()->DisableCreateNewUser)
        return Screens::Instance().ShowDisableCreateNewUserPopup();
      message.onOK = {session, &NetSession::OnMsg_NewAccountYes};
      return Screens::Instance().ShowYN(message, {session, &NetSession::OnMsg_TitleReset});
  }
  Screens::Instance().ShowOK(message);
}

// No answer will follow a refusal, so the wait display, the time-out and the pending requests are
// all ended here.
void EndRefused() {
  Screens::Instance().HideWait();
  NetSession::Instance()->StopTimeOut();
  NetSession::Instance()->EndRequests(RequestState::Refused);
}

}  // namespace

void RecvNotiCommonErr(uint64_t errNum) {
  constexpr auto kNoSession = toNumber(eQornErrNum::SVR_USER_RELOGIN_ERR_NOT_FIND_INFO);
  // These questions about the session must be asked before EndRefused, which ends the very
  // requests that IsPending looks for.
  const bool isReconnecting = NetSession::Instance()->EndReconnect();
  const bool isOnWayToLobby = NetSession::Instance()->IsPending("Send_ReqLogin") ||
                              NetSession::Instance()->IsPending("Send_TitleToLobby");
  EndRefused();
  // An error while reconnecting skips the table: whatever its number, the only way on is the
  // title. Just the text differs, with one of its own for a session that was not found.
  if (isReconnecting) {
    Screens::Instance().ShowOK({.title = kNotice,
                                .text = Text(errNum == kNoSession ? static_cast<int32_t>(kNoSession) : 3031),
                                .onOK = {NetSession::Instance(), &NetSession::OnMsg_ToTitle}});
    return;
  }

  const ErrorRow& row = *std::find_if(std::begin(kErrors), std::end(kErrors), [&](const ErrorRow& r) {
    return errNum >= r.first && errNum <= r.last;
  });
  // A few errors also need something put right in the account or on a screen. This is done before
  // the message is shown and does not change what the table says.
  switch (static_cast<eQornErrNum>(errNum)) {
    case eQornErrNum::SVR_DB_FUNC_ERR_NOT_ADD_OVER_RELOCATE_RESERVATION:
      Screens::Instance().Close("ServerIDPopup");
      break;
    case eQornErrNum::SVR_USER_LOGIN_ERR_NOT_INPUT_KEEP_ON_ID:
    case eQornErrNum::SVR_USER_LOGIN_ERR_NOT_INPUT_KEEP_ON_ACCOUNT_ID:
    case eQornErrNum::SVR_USER_LOGIN_ERR_INVALID_KEEP_ON_KIND:
    case eQornErrNum::SVR_USER_LOGIN_ERR_NOT_FIND_UUID_IN_KEEP_ON:
      account().UsedAccountTypeInGetLink = eAccountType::DEFAULT;
      break;
    case eQornErrNum::COM_ERR_NOT_FIND_CONDITION_ABOUT_TARGET:
      if (IsOn(AppMgr::eSceneType::Lobby)) Screens::Instance().Renewal("FriendPopup");
      break;
    default: break;
  }
  ShowError(row, errNum);
  // A way that has ended there begins anew: nobody else would ask the player to touch the screen.
  const bool isOver = isOnWayToLobby && row.answer == Answer::None;
  // An error such as 1004 has no reset of its own. During a login it still resets the title, but
  // with no login pending it only shows its message. Rows with another answer are left out of
  // isOver because their button already leads on.
  if ((row.resetsTitle || isOver) && IsOnTitle()) NetSession::Instance()->OnMsg_TitleReset();
}

void RecvNotiCheckVersionErr(const std::shared_ptr<PktInfoVersion>& server) {
  const Config& build = AppMgr::Instance()->config();
  // The same four numbers fill either text, this build's version first and then the server's.
  Screens::Instance().ShowOK({.title = kError,
                              .text = Text(IsOnTitle() ? 3104 : 3103, build.m_serverversionmain,
                                           build.m_serverversionsub, server->verMain_, server->verSub_),
                              .onOK = WayToTitle()});
}

void RecvNotiEmbargoWordErr(const std::shared_ptr<PktInfoStr>& word) {
  // The refused request is ended before the message, which then names the word that was not
  // accepted.
  EndRefused();
  Screens::Instance().ShowOK({.title = kError, .text = Text(3147, word->str_)});
}

void RecvNotiCloseServTime(uint32_t leftTime_Sec) {
  constexpr uint32_t kMinute = 60, kHour = 3600;
  // On the title screen the notice is dropped, even when no time is left.
  if (IsOnTitle()) return;
  if (leftTime_Sec == 0) {
    Screens::Instance().ShowOK({.title = kNotice, .text = Text(3151), .onOK = [] { program::quit(); }});
    return;
  }
  // The largest unit that fits is used and the rest is cut off: 5400 seconds show as 1 hour, 3599
  // as 59 minutes and 45 as 45 seconds.
  const std::string text = leftTime_Sec >= kHour     ? Text(3110, leftTime_Sec / kHour)
                           : leftTime_Sec >= kMinute ? Text(3111, leftTime_Sec / kMinute)
                                                     : Text(3112, leftTime_Sec);
  Screens::Instance().ShowNotify(text, CurrentGameConfig().MessageNotifyDuration);
}

void RecvNotiSvrReloadTableInfo(const std::shared_ptr<PktInfoUserReflash>& tables) {
  account().SetPktInfoUserReflashData(*tables);
}
