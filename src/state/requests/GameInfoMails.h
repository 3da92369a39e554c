#pragma once
// Requests on mails.

#include "state/requests/GameInfoFacilities.h"

class GameInfoMails : public GameInfoFacilities {
 public:
};
