// What the widget and the leaderboard show while they are not online: a spinner for five seconds, then a
// message with a button that tries again.
#pragma once

#include <functional>
#include <vector>

#include "engine/motion/tween.h"
#include "engine/scene/component.h"
#include "ui/controls/clicks.h"
#include "ui/controls/vard_button.h"

namespace puzzle_of_the_day {

class ConnectionView final : public engine::Component {
 public:
  // noInternet, loader, retry, and the lists hiddenOffline and shownWhileRetrying
  void Describe(engine::Fields& fields) override;

  // `onComplete`: the loader has run out.
  void Init(std::function<void()> onRetry, std::function<void()> onComplete);
  void Subscribe();
  void Unsubscribe() { _clicks.Clear(); }

  void SetActive(bool isOffline);
  void Retry();        // starts the loader anew
  void ResetLoader();  // without `onComplete`
  bool LoaderActive() const { return _loaderActive; }

 private:
  base::Ref<engine::Node> _noInternetObject;
  base::Ref<engine::Node> _loader;
  base::Ref<ui::VardButton> _retryButton;
  std::vector<base::Ref<engine::Node>> _contentToDisable;
  std::vector<base::Ref<engine::Node>> _contentToEnable;
  std::function<void()> _onRetry;
  std::function<void()> _onComplete;
  engine::Tween _loading;
  bool _loaderActive = false;
  ui::Clicks _clicks;
};

}  // namespace puzzle_of_the_day
