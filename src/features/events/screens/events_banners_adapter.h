// Shows the banners of all live events in the menu, the newest event first.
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
  void Describe(engine::Fields& fields) override;  // Fields: group

  engine::Node& ContentParent() const override { return node(); }
  void DoAnimationShow(bool isFirstShow, Action onDone) override;
  void DoAnimationHide(Action onDone) override;  // afterwards, the banner can't be shown again
  void DoDestroy() override;
  void SetAcceptsInput(bool acceptsInput);

  std::uint32_t EventType = 0;
  base::Signal<> BannerDestroyed;

 private:
  base::Ref<engine::OpacityGroup> _group;
  engine::Tween _fade;
  bool _isFadingOut = false;
};

class EventsBannersAdapter final : public engine::Component, public menu::IBannerAdapter {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: holder (the layout of an EventBannerHolder)

  void Initialize(const menu::BannerContext& context) override;
  bool Initialized() const override { return true; }
  bool Shown() const override { return false; }  // this object isn't a banner itself
  void InitHide() override;
  void Show() override;
  void Hide() override;
  void Subscribe() override { SetMenuAcceptsTaps(true); }
  void Unsubscribe() override { SetMenuAcceptsTaps(false); }
  menu::BannerBase* GetTargetBanner() override;

  std::vector<EventBannerHolder*> GetAllBanners() const;

 private:
  struct Banner {
    const EventInstance* event;  // kept alive by `view`
    base::Ref<EventBannerBase> view;
  };
  void DestroyOutdatedBanners();
  base::Ref<EventBannerBase> Find(const EventInstance& event) const;
  void ShowBanner(EventInstance& event);
  base::Ref<EventBannerBase> CreateBanner(EventInstance& event);
  EventBannerHolder& CreateHolder(const EventInstance& event);
  void UpdateFocusPriorities();
  void HideBanner(const EventInstance& event);
  void SetMenuAcceptsTaps(bool acceptsTaps);

  engine::Template _holderTemplate;
  menu::BannerData _data;
  base::Ref<engine::Node> _container;
  std::vector<Banner> _banners;                        // excludes banners that are fading out
  std::vector<base::Ref<EventBannerHolder>> _holders;  // in the order of their creation
  bool _isShown = false;
  bool _menuAcceptsTaps = false;
  base::Scope _requestSubscriptions;
};

}  // namespace events
