// Base class for a live event's banner in the menu. EventsBannersAdapter creates the banner from
// EventInstance::BannerView(), and places it in a holder that fades in and out.
//
//   class RaceBanner final : public events::EventBanner<RaceEvent> {
//     void Show(Action onDone) override { Event().OnBannerShown(); EventBanner::Show(std::move(onDone)); }
//     void OnSubscribe() override {
//       _clickSubscription = _button->Subscribe([this] { Event().OpenEventScreen("banner"); });
//     }
//     void OnUnsubscribe() override { _clickSubscription = {}; }
//   };
#pragma once

#include <memory>

#include "engine/scene/component.h"
#include "ui/windows/window.h"

namespace events {

class EventInstance;
using ui::Action;

class IBannerHolder {
 public:
  virtual ~IBannerHolder() = default;
  virtual engine::Node& ContentParent() const = 0;
  virtual void DoAnimationShow(bool isFirstShow, Action onDone) = 0;
  virtual void DoAnimationHide(Action onDone) = 0;
  virtual void DoDestroy() = 0;
};

class EventBannerBase : public engine::Component {
 public:
  void Configure(IBannerHolder& holder, std::shared_ptr<EventInstance> event);
  IBannerHolder* Holder() const { return _holder.Get(); }

  // Called each time the menu is shown, and when the event requests it.
  virtual void Show(Action onDone);
  // Called if the event removes its banner while the menu is shown. Not called when the player leaves the
  // menu. Must call `onDone`, which destroys the banner.
  virtual void Hide(Action onDone);
  // Called when the menu starts and stops accepting input. Only a subscribed banner reacts to taps.
  void Subscribe();
  void Unsubscribe();
  bool IsSubscribed() const { return _isSubscribed; }

 protected:
  virtual void OnConfigure() {}  // called once, before the first Show()
  virtual void OnSubscribe() = 0;
  virtual void OnUnsubscribe() = 0;
  EventInstance& Instance() const { return *_event; }

 private:
  base::Ref<IBannerHolder> _holder;
  std::shared_ptr<EventInstance> _event;
  bool _isSubscribed = false;
};

template <class T>
class EventBanner : public EventBannerBase {
 protected:
  T& Event() const { return static_cast<T&>(Instance()); }
};

}  // namespace events
