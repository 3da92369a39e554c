#pragma once
// Numbers of the texts that the account screens share.

#include <cstdint>

namespace account_texts {

constexpr int32_t kServiceNames = 300;  // with an eAccountType added: what players call that service
constexpr int32_t kTransferCode = 904;
constexpr int32_t kPassword = 905;
constexpr int32_t kNoSignIn = 3090;  // {0}: the service
constexpr int32_t kWrongPassword = 3092;
constexpr int32_t kWrongCharacter = 3094;
constexpr int32_t kLinked = 3095;  // {0}: the service
constexpr int32_t kNeedsServer = 1032017;
constexpr int32_t kNoAnswer = 110050;

}  // namespace account_texts
