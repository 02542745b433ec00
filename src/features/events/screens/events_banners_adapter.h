// Shows the banners of all live events in the menu, the newest event first.
#pragma once

#include "engine/scene/layout.h"
#include "features/events/screens/event_banner_holder.h"

namespace events {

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
    const EventInstance* event = nullptr;  // kept alive by `view`
    base::Ref<EventBannerHolder> holder;
    base::Ref<EventBannerBase> view;  // null while the banner is fading out
  };
  void DestroyOutdatedBanners();
  Banner Find(const EventInstance& event) const;  // `view` is null if there is no banner
  void ShowBanner(EventInstance& event);
  Banner CreateBanner(EventInstance& event);
  EventBannerHolder& CreateHolder(const EventInstance& event);
  void UpdateFocusPriorities();
  void HideBanner(const EventInstance& event);
  void SetMenuAcceptsTaps(bool acceptsTaps);

  engine::Template _holderTemplate;
  menu::BannerData _data;
  base::Ref<engine::Node> _container;
  std::vector<Banner> _banners;  // in the order of their creation
  bool _isShown = false;
  bool _menuAcceptsTaps = false;
  base::Scope _requestSubscriptions;
};

}  // namespace events
