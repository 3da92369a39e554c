#pragma once
// Takes an account over to this device: the server names the account that an outside service or a transfer
// code leads to, the device keeps its id, and the game starts with it. Both popups of the title do it.

#include <string>

#include "core/FComponent.h"
#include "core/enums/account.h"
#include "requests/Request.h"

namespace take_over {

// The player waits. `timedOut` comes when there is no answer in time; a later one starts nothing then.
void Ask(eAccountType kind, const std::string& linkid, const std::string& password,
         const OnReceiveCallBack& answered, const Callback<void()>& timedOut);

void End(FComponent& popup);           // the wait is over, the popup closes
void StartGame();                      // with the account that the device has now
void TellNoAnswer(FComponent& popup);  // closes it, too
void PlayClick();                      // the title's sound of buttons; nothing in the lobby

}  // namespace take_over
