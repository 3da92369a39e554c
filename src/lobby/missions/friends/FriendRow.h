#pragma once
// FriendRow: a row that shows somebody: icon, rank, name, number, and how long ago they were here.

#include <string_view>

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/teams.h"

class FriendRow : public FSlot {
  CLASS(FriendRow, FSlot)

  Ref<Picture> kUserTex;
  Ref<Label> kRankLabel, kNameLabel, kIDLabel;
  FIELDS(kUserTex, kRankLabel, kNameLabel, kIDLabel)

 protected:
  static constexpr std::string_view kTimeAlone = "{1}", kIdAndTime = "ID {0}\n{1}";
  void ShowFace(const Shared<FriendUserData>& data, std::string_view idFormat);

  Shared<FriendUserData> user_;
};
