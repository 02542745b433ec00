// The banners of all live events on the menu's strip, each in a place of its own, the newest first. While the
// menu is away it hears of nothing; it catches up when the menu is shown again.
#pragma once

#include "engine/motion/tween.h"
#include "engine/scene/layout.h"
#include "features/events/screens/event_banner.h"
#include "menu/banners/banner_adapter.h"

namespace engine {
class OpacityGroup;
}

namespace events {

class EventBannerHolder final : public menu::BannerBase, public IBannerHolder {
 public:
  void Describe(engine::Fields& fields) override;  // group

  engine::Node& ContentParent() const override { return node(); }
  void DoAnimationShow(bool isFirstShow, Action onDone) override;
  void DoAnimationHide(Action onDone) override;  // for good: it is not shown again
  void DoDestroy() override;
  void SetTakesInput(bool takesInput);

  std::uint32_t EventType = 0;
  base::Signal<> BannerDestroyed;

 private:
  base::Ref<engine::OpacityGroup> _group;
  engine::Tween _fade;
  bool _isLeaving = false;
};

class EventsBannersAdapter final : public engine::Component, public menu::IBannerAdapter {
 public:
  void Describe(engine::Fields& fields) override;  // holder (its layout)

  void Initialize(const menu::BannerContext& context) override;
  bool Initialized() const override { return true; }
  bool Shown() const override { return false; }  // it is no place itself
  void InitHide() override;
  void Show() override;
  void Hide() override;
  void Subscribe() override { SetSubscribed(true); }
  void Unsubscribe() override { SetSubscribed(false); }
  menu::BannerBase* GetTargetBanner() override;

  std::vector<EventBannerHolder*> GetAllBanners() const;

 private:
  struct Banner {
    const EventInstance* event;  // kept by its view
    base::Ref<EventBannerBase> view;
  };
  base::Ref<EventBannerBase> Find(const EventInstance& event) const;
  void ShowBanner(EventInstance& event);
  base::Ref<EventBannerBase> MakeBanner(EventInstance& event);
  EventBannerHolder& MakeHolder(const EventInstance& event);
  void HideBanner(const EventInstance& event);
  void SetSubscribed(bool isSubscribed);

  engine::Template _holderTemplate;
  menu::BannerData _data;
  base::Ref<engine::Node> _container;
  std::vector<Banner> _banners;                        // without those that fade out
  std::vector<base::Ref<EventBannerHolder>> _holders;  // as they were made
  bool _isShown = false;
  bool _isSubscribed = false;
  base::Scope _requests;
};

}  // namespace events
