// The croco quest's banner in the menu. It looks different while the player waits for the next try.
#pragma once

#include "features/croco/quest_event.h"
#include "features/croco/screens/quest_timer.h"
#include "features/events/screens/event_banner.h"
#include "ui/controls/clicks.h"

namespace croco {

// One of the banner's two tiles.
class CrocoQuestEventBannerState final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, timer

  base::Ref<ui::VardButton> Button;
  base::Ref<CrocoQuestTimer> Timer;
};

class CrocoQuestEventBanner final : public events::EventBanner<CrocoQuestEvent> {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: activeTile, pauseTile, bannerType
  void Show(Action onDone) override;
  void Hide(Action onDone) override;
  void OnDestroy() override { _shownSubscriptions.Clear(); }

 private:
  void OnConfigure() override { SetState(); }
  void OnSubscribe() override;
  void OnUnsubscribe() override { _clicks.Clear(); }
  bool SetState();  // returns true if the tile has changed
  void ReplaceTile();
  void ReportShown();
  void OnClick();

  engine::Template _activeTileLayout;
  engine::Template _pauseTileLayout;
  std::string _bannerType;
  base::Ref<CrocoQuestEventBannerState> _currentState;
  bool _isPaused = false;
  ui::Clicks _clicks;
  base::Scope _shownSubscriptions;
};

}  // namespace croco
