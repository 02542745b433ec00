// The event's banner: a countdown and a button, which is disabled once the event is won.
#pragma once

#include "engine/controls/button.h"
#include "ui/texts/countdown_text.h"
#include "ui/windows/window.h"

namespace seasons {

class LiveOpsEvent;

class LiveOpsBannerView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, timer; optional labels: play, done

  void Subscribe(ui::Action onBannerClick, ui::Action onTimerFinished);
  void Unsubscribe();
  void ShowBanner(const LiveOpsEvent& event);
  void HideBanner() { _timer->Stop(); }

 private:
  base::Ref<engine::Button> _button;
  base::Ref<ui::Countdown> _timer;
  base::Ref<engine::Node> _play;
  base::Ref<engine::Node> _done;
  base::Subscription _onClick;
  ui::Action _onTimerFinished;
};

}  // namespace seasons
