// What the lobby server keeps of rooms that players furnish, of their visitors, and of the lobby's themes.

#include "core/CurrentGameConfig.h"
#include "server/TestServer.h"
#include "server/accounts.h"

using Theme = PktInfoRoomThemeSlot::Piece;
using namespace LobbyC2S;

// The result points into the account's own list, so writing through it changes the account. Null
// means that there is no such slot.
static Theme* FindRoom(Account& account, uint32_t slot) {
  return Find(account.roomPackage_.themeSlot_.infos_, &Theme::slotNum_, slot);
}

// The figures of all rooms share one list; themeSlotNum_ tells which room each stands in. The
// result is a copy.
static PktInfoRoomThemeSlotDetail Describe(const Account& account, const Theme& room) {
  PktInfoRoomThemeSlotDetail detail;
  detail.themeSlot_ = room;
  for (const auto& figure : account.roomPackage_.figureSlot_.infos_)
    if (figure.themeSlotNum_ == room.slotNum_) detail.figureSlot_.infos_.push_back(figure);
  return detail;
}

// Gives a thing once: the pair of type and id decides whether it is owned already. A theme also
// needs a row in the tables, or nothing is given.
void GiveForRooms(Account& account, eREWARDTYPE type, int32_t id) {
  auto& owned = account.roomPackage_.purchase_.infos_;
  const auto* theme = type == eREWARDTYPE::ROOMTHEME ? Tables().FindRoomTheme(id) : nullptr;
  const bool isOwned = std::ranges::any_of(owned, [&](const auto& thing) {
    return thing.type_ == type && thing.tableID_ == static_cast<uint32_t>(id);
  });
  if (isOwned || (type == eREWARDTYPE::ROOMTHEME && !theme)) return;
  owned.emplace_back().type_ = type;
  owned.back().tableID_ = static_cast<uint32_t>(id);
  // A theme brings its first function along. The recursion goes one level deep, since theme is
  // null for any type but ROOMTHEME.
  if (theme) GiveForRooms(account, eREWARDTYPE::ROOMFUNC, theme->InitFunc);
}

// Opens a slot for the first theme among the purchases, passing over figures and functions.
// Without a theme no slot appears. The slot number keeps its default.
void OpenRoom(Account& account) {
  for (const auto& thing : account.roomPackage_.purchase_.infos_) {
    if (thing.type_ != eREWARDTYPE::ROOMTHEME) continue;
    account.roomPackage_.themeSlot_.infos_.emplace_back().tableID_ = thing.tableID_;
    return;
  }
}

// OpenRoom has to come last, because it picks its theme from what was given before.
void GiveRoom(Account& account) {
  const GameConfig& config = CurrentGameConfig();
  GiveForRooms(account, eREWARDTYPE::ROOMTHEME, config.InitRoomID);
  for (const int32_t figure : config.InitFigureList) GiveForRooms(account, eREWARDTYPE::ROOMFIGURE, figure);
  OpenRoom(account);
}

// The main room must be an existing slot; otherwise the old choice stays.
void LobbyServer::ReqSetMainRoomTheme(Client& client, uint8_t slot) {
  if (!FindRoom(*client.account, slot)) return Refuse(client, Common::ReqSetMainRoomTheme);
  client.account->userInfo_.roomSlotNum_ = slot;
  lobby.AckSetMainRoomTheme(client.host, slot);
}

void LobbyServer::ReqRoomThemeSlotDetailInfo(Client& client, uint8_t slot) {
  const Theme* room = FindRoom(*client.account, slot);
  if (!room) return Refuse(client, Common::ReqRoomThemeSlotDetailInfo);
  lobby.AckRoomThemeSlotDetailInfo(client.host, Describe(*client.account, *room));
}

// Replaces a room and its figures as a whole. The slot must exist, the theme must have a row, and
// the figures may not outnumber that theme's MaxChar; all this is tested before the first change.
void LobbyServer::ReqRoomThemeSlotSave(Client& client,
                                       const std::shared_ptr<PktInfoRoomThemeSlotDetail>& saved) {
  Theme* room = FindRoom(*client.account, saved->themeSlot_.slotNum_);
  const auto* theme = Tables().FindRoomTheme(static_cast<int32_t>(saved->themeSlot_.tableID_));
  if (!room || !theme || std::ssize(saved->figureSlot_.infos_) > theme->MaxChar)
    return Refuse(client, Common::ReqRoomThemeSlotSave);
  auto& figures = client.account->roomPackage_.figureSlot_.infos_;
  // The old figures of this room go first, or they would stand beside the new ones. Those of other
  // rooms remain.
  std::erase_if(figures, [&](const auto& figure) { return figure.themeSlotNum_ == room->slotNum_; });
  figures.insert(figures.end(), saved->figureSlot_.infos_.begin(), saved->figureSlot_.infos_.end());
  *room = saved->themeSlot_;
  lobby.AckRoomThemeSlotSave(client.host);
}

// Everybody's room can be visited. Neighbours have only put one figure into theirs.
void LobbyServer::ReqFriendRoomInfoGet(Client& client,
                                       const std::shared_ptr<PktInfoCommuRoomInfoGet>& wanted) {
  // A player's stored account wins over a neighbour's. A uuid that is neither leaves the temporary
  // account without a room, so FindRoom returns null and the request is refused.
  const auto player = world.accounts.find(wanted->tgtUuid_);
  Account neighbour;
  if (IsNeighbour(wanted->tgtUuid_)) {
    GiveRoom(neighbour);
    const auto& figures = CurrentGameConfig().InitFigureList;
    if (!figures.empty())
      neighbour.roomPackage_.figureSlot_.infos_.emplace_back().tableID_ = static_cast<uint32_t>(figures[0]);
  }
  Account& host = player == world.accounts.end() ? neighbour : *player->second;
  const Theme* room = FindRoom(host, wanted->roomSlotNum_);
  if (!room) return Refuse(client, Common::ReqFriendRoomInfoGet);
  lobby.AckFriendRoomInfoGet(client.host, Describe(host, *room));
}

// The theme needs a row in the tables; an unknown id is refused and the old theme stays.
void LobbyServer::ReqUserSetLobbyTheme(Client& client, uint32_t theme) {
  if (!Tables().FindLobbyTheme(static_cast<int32_t>(theme)))
    return Refuse(client, Common::ReqUserSetLobbyTheme);
  client.account->userInfo_.lobbyThemeID_ = theme;
  lobby.AckUserSetLobbyTheme(client.host, theme);
}
