#pragma once
// What a server answers about dyes: the one inside the program and the test server.

#include "economy/dyes.h"
#include "net/records/user.h"

PktInfoColor TellDye(const economy::Dye& dye);
PktInfoUserCostumeColor TellDyes(const economy::Dyes& dyes);  // those that can be chosen from
