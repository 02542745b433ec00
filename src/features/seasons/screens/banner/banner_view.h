// The face of the banner, which comes with the event's banner pack: a countdown and a button while the event
// runs, "completed" when it is won, and a button that is switched off when its time is up.
#pragma once

#include "engine/controls/button.h"
#include "ui/texts/countdown_text.h"
#include "ui/windows/window.h"

namespace seasons {

class LiveOpsEvent;

class LiveOpsBannerView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // button, timer; play and done (captions; may be left out)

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
