#pragma once
// The accounts of a server in a file, so that they outlive it. What only a running server knows isn't kept:
// who is on the way between servers, and passwords for taking an account over, which would lie there in the
// clear.

#include <filesystem>

#include "server/GameServer.h"

// False, and the world is as before, for a file that isn't there, or of another version of the records.
bool LoadAccounts(const std::filesystem::path& file, ServerWorld& world);
bool StoreAccounts(const std::filesystem::path& file, const ServerWorld& world);
