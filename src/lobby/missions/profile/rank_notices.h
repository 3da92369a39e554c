#pragma once
// What a new rank of the account has opened, told by notices.

#include <cstdint>

void NoticeNewRank(int32_t rank);
