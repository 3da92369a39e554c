/*
 * Joins the interfaces of the request families into one class, which adds no members of its own. A
 * single object therefore answers for them all, and OnDevice() hands it out as the base that is
 * asked for. Including this pulls in every family.
 */
#pragma once
// IOfflineServer: answers requests on the device while the network is off: all families together. Requests
// include only their own family, and reach it by OnDevice().

#include "core/platform/Service.h"
#include "requests/offline/account.h"
#include "requests/offline/arena.h"
#include "requests/offline/badges.h"
#include "requests/offline/cards.h"
#include "requests/offline/characters.h"
#include "requests/offline/facilities.h"
#include "requests/offline/gems.h"
#include "requests/offline/items.h"
#include "requests/offline/mails.h"
#include "requests/offline/missions.h"
#include "requests/offline/rooms.h"
#include "requests/offline/stages.h"
#include "requests/offline/store.h"
#include "requests/offline/weapons.h"

// A new family becomes a base here and gets its instantiation in IOfflineServer.cpp. OnDevice()
// relies on the bases being public, as it returns the instance by plain conversion.
class IOfflineServer : public Service<IOfflineServer>,
                       public IAccountOffline,
                       public ICharactersOffline,
                       public IItemsOffline,
                       public IWeaponsOffline,
                       public IGemsOffline,
                       public ICardsOffline,
                       public IBadgesOffline,
                       public IStagesOffline,
                       public IArenaOffline,
                       public IStoreOffline,
                       public IRoomsOffline,
                       public IFacilitiesOffline,
                       public IMailsOffline,
                       public IMissionsOffline {};
