#include "features/events/screens/event_banner.h"

#include "features/events/screens/event_bound.h"

namespace events {

void EventBannerBase::Configure(IBannerHolder& holder, std::shared_ptr<EventInstance> event) {
  _holder = holder;
  _event = std::move(event);
  BindToEvent(holder.ContentParent(), *_event);
  OnConfigure();
}

void EventBannerBase::Show(Action onDone) {
  _holder->DoAnimationShow(true, std::move(onDone));
}

void EventBannerBase::Hide(Action onDone) {
  _holder->DoAnimationHide(std::move(onDone));
}

void EventBannerBase::Subscribe() {
  if (_isSubscribed) return;
  _isSubscribed = true;
  OnSubscribe();
}

void EventBannerBase::Unsubscribe() {
  if (!_isSubscribed) return;
  _isSubscribed = false;
  OnUnsubscribe();
}

}  // namespace events
