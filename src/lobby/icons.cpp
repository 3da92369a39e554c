#include "lobby/icons.h"

#include "assets/ResourceMgr.h"
#include "state/GameInfo.h"

namespace GameSupport {

Texture* GetUserMarkIconTexture(int32_t markTID) {
  const auto* mark = Rows().FindUserMark(markTID);
  return mark ? ResourceMgr::LoadFromAssetBundle<Texture>("icon", "Icon/User/" + mark->Icon + ".png")
              : nullptr;
}

Texture* GetUserMarkIconTexture() {
  return GetUserMarkIconTexture(GameInfo::Instance()->UserData->UserMarkID);
}

}  // namespace GameSupport
