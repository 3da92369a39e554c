/*
 * Turns the one offline server into the family a request asks for, in the only place that has to
 * know the whole class.
 */
#include "requests/IOfflineServer.h"

template <class Family>
Family& OnDevice() {
  return IOfflineServer::Instance();
}

// The template's body is visible only here, so a family that requests use needs its line below, or
// the program doesn't link.
template IAccountOffline& OnDevice<IAccountOffline>();
template ICharactersOffline& OnDevice<ICharactersOffline>();
template IItemsOffline& OnDevice<IItemsOffline>();
template IWeaponsOffline& OnDevice<IWeaponsOffline>();
template IGemsOffline& OnDevice<IGemsOffline>();
template ICardsOffline& OnDevice<ICardsOffline>();
template IBadgesOffline& OnDevice<IBadgesOffline>();
template IStagesOffline& OnDevice<IStagesOffline>();
template IArenaOffline& OnDevice<IArenaOffline>();
template IStoreOffline& OnDevice<IStoreOffline>();
template IRoomsOffline& OnDevice<IRoomsOffline>();
template IFacilitiesOffline& OnDevice<IFacilitiesOffline>();
template IMailsOffline& OnDevice<IMailsOffline>();
template IMissionsOffline& OnDevice<IMissionsOffline>();
