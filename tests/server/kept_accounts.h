#pragma once
// The accounts of a server in a file, so that they outlive it. What only a running server knows isn't kept:
// who is on the way between servers, and passwords for taking an account over, which would lie there in the
// clear.

#include <filesystem>

#include "server/GameServer.h"

// False, and the world is as before, for a file that isn't there, or of another version of the records.
bool LoadAccounts(const std::filesystem::path& file, ServerWorld& world);
// Renames a file that can't be loaded, so that nothing is written over it, and gives its new name; empty when
// that can't be done.
std::filesystem::path PutAccountsAside(const std::filesystem::path& file);
bool StoreAccounts(const std::filesystem::path& file, const ServerWorld& world);
