#pragma once
// What tab bars and toggles share: they ask the screen that owns them before a selection changes, and keep
// the old one when it answers false.

#include "core/prelude.h"

// Why it changes. Enable: the widget was shown and sends what is selected once more.
ENUM(SelectEvent, int32_t, Enable = 0, Click = 1, Code = 2)

using OnEventTabSelect = Callback<bool(int32_t nSelect, SelectEvent type)>;
