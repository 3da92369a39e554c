/*
 * Ends a request once through the course its handles share, and tells a listener of failure even
 * if it comes late.
 */
#include "requests/Request.h"

bool Request::Course::End(RequestState how) {
  if (state != RequestState::Pending) return false;
  state = how;
  if (how != RequestState::Answered) onFailed(how);
  return true;
}

const Request& Request::OnFailed(const FailedCallBack& callback) const {
  if (IsPending())
    course_->onFailed = callback;
  else if (State() != RequestState::Answered)
    callback(State());
  return *this;
}
