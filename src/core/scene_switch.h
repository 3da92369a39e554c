#pragma once
// The running switch from one scene to the next, for the screens that cover it. AppMgr::Async tells whether
// there is one.

float SceneSwitchProgress();  // 0 to 1, over all the time that it takes
