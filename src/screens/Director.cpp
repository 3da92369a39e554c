#include "screens/Director.h"

REGISTER_CLASS(Director)

void Director::Begun(bool isAwaited) {
  isEnd = isPause = false;
  if (isAwaited) s_playing = this;
}

void Director::Release() {
  if (s_playing == this) s_playing = nullptr;
}

// Each of them may play it again, set others or end it, so all are taken before the first call.
void Director::Ended(bool isSkipped) {
  Release();
  isEnd = true;
  const WithParam onEnd = onEnd_;
  const Callback<void()> calls[] = {onEnd2_, onEnd3_, std::exchange(onHeld_, {}),
                                    isSkipped ? onSkipped_ : Callback<void()>()};
  onEnd.call();
  for (const Callback<void()>& call : calls) call();
}
