#pragma once
// Numbers of the title's texts. They come with the program, so they can be shown before anything is there.

#include <cstdint>

namespace title_texts {

constexpr int32_t kUpdateClient = 800;  // with the kind of a maintenance added: that maintenance
constexpr int32_t kTermsTitle = 909;
constexpr int32_t kAgree = 910;
constexpr int32_t kNotice = 911;
constexpr int32_t kNoConnection = 912;
constexpr int32_t kOK = 913;
constexpr int32_t kDownload = 914;
constexpr int32_t kLater = 915;
constexpr int32_t kAskDownload = 916;  // {0}: the size
constexpr int32_t kNeedsData = 917;
constexpr int32_t kAskRepatch = 918;
constexpr int32_t kDownloaded = 921;
constexpr int32_t kDownloading = 922;  // {0} of {1}
constexpr int32_t kLoading = 923;      // {0} of {1}
constexpr int32_t kEntering = 924;
constexpr int32_t kRepatch = 928;
constexpr int32_t kAccountMoved = 929;
constexpr int32_t kNoRoom = 951;
constexpr int32_t kRepaired = 952;  // those of what else settings::Found tells follow; {0}: the folder
constexpr int32_t kHeroes = 960;    // name, two credits, a line and a text; those of the next one 10 further
constexpr int32_t kAskOtherStore = 6007;
constexpr int32_t kOpenStore = 6008;
constexpr int32_t kNoNewAccounts = 6020;

}  // namespace title_texts
