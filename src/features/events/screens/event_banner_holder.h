// The place of one live event's banner in the menu. It fades in and out together with the banner.
#pragma once

#include "engine/motion/tween.h"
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

}  // namespace events
