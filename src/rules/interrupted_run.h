#pragma once
// A stage that was won, while the answer to its result got lost. Who comes back then has its run still in the
// settings, and only the account tells whether the victory was counted: it has more than before.

#include <cstdint>

namespace GameSupport {

void NoteRunSent();    // as the account is now; before the result is sent
bool WasRunCounted();  // the account has changed since then

// A match of the arena can't go on, and its fee is spent. The player is told so, once.
void NoteMatchBegun();
bool IsMatchWithoutResult();  // the last one that was noted; asking forgets it

}  // namespace GameSupport
