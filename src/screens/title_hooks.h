#pragma once
// What the session asks of the title, which sets them while it is shown.

#include "core/LayerHook.h"

inline HOOK(void(), ToTouchToStart);
inline HOOK(void(), ShowDisableCreateNewUser);  // nobody new is let in
