#pragma once
// OfflineFamily: what the device answers to the requests of one family, while the network is off. Each family
// has its own header here, so that a new operation concerns nobody else.
//
// Each operation gets what its request was called with, and last a callback that it calls before it returns:
// with 0 when it is done, else with its own reason for the refusal. One that doesn't call it refuses, as
// those of the families do. The queue of requests is empty by the time the asking screen hears the answer.

#include "requests/Request.h"

class OfflineFamily {
 public:
  using Done = OnReceiveCallBack;
  using Uids = Requests::Uids;
  using Flags = Requests::Flags;
  using Ids = Requests::Ids;
  using Materials = Requests::Materials;

  // A reason that each operation may have: the disk didn't take the change, so there is none. The player was
  // told.
  static constexpr int32_t kNotStored = 9;

  virtual ~OfflineFamily() = default;
};

// The family's part of the IOfflineServer that is in use.
template <class Family>
Family& OnDevice();
