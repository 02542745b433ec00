// An event's banner on the menu's strip. The framework makes it from the event's BannerView, stretched over a
// place that fades in and out.
//
//   class RaceBanner final : public events::EventBanner<RaceEvent> {
//     void Show(Action onDone) override { Event().OnBannerShown(); EventBanner::Show(std::move(onDone)); }
//     void OnSubscribe() override {
//       _tap = _button->Subscribe([this] { Event().OpenEventScreen("banner"); });
//     }
//     void OnUnsubscribe() override { _tap = {}; }
//   };
#pragma once

#include <memory>

#include "engine/scene/component.h"
#include "features/events/terms.h"

namespace events {

class EventInstance;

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

  // With every showing of the menu, and whenever its event asks for it again.
  virtual void Show(Action onDone);
  // For good; it is destroyed afterwards. Not called for a banner whose event ended while the menu was away.
  virtual void Hide(Action onDone);
  // While the menu takes input.
  void Subscribe();
  void Unsubscribe();
  bool IsSubscribed() const { return _isSubscribed; }

 protected:
  virtual void OnConfigure() {}  // once, before the first Show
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
