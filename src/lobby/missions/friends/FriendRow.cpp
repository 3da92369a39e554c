/*
 * Fills the picture and labels that friend rows share, and keeps the user for the row's buttons.
 */
#include "lobby/missions/friends/FriendRow.h"

#include "core/FLocalizeString.h"
#include "lobby/icons.h"
#include "rules/friends.h"

REGISTER_CLASS(FriendRow)

void FriendRow::ShowFace(const Shared<FriendUserData>& data, std::string_view idFormat) {
  user_ = data;
  if (kUserTex) kUserTex->setTexture(GameSupport::GetUserMarkIconTexture(data->UserMark));
  FLocalizeString::SetLabel(kRankLabel, eTEXTID::RANK_TXT_NOW_LV, data->Rank);
  FLocalizeString::SetLabel(kNameLabel, data->NickName);
  // With UUID 42, kIdAndTime writes "ID 42" above the time, while kTimeAlone skips the number.
  FLocalizeString::SetLabel(kIDLabel, idFormat, data->UUID,
                            GameSupport::GetFriendLastConnectTimeString(data->LastConnectTime));
}
