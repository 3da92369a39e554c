#pragma once
// Effects of the interface that screens show beside their widgets.

#include <string_view>

#include "core/prelude.h"

namespace GameSupport {

// A copy below `parent`, at its place and still hidden; null where there is no such effect. It begins anew
// each time it is shown.
SceneObject* CreateUIEffect(std::string_view name, SceneObject* parent);

void ShowAnew(SceneObject* effect);  // also while it still plays

}  // namespace GameSupport
