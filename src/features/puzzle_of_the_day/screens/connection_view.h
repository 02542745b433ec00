// Shown while the device is offline: a spinner for five seconds, then a message with a retry button.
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
  // Fields: noInternet, loader, retry, and the node lists hiddenOffline and shownWhileRetrying.
  void Describe(engine::Fields& fields) override;

  // `onComplete` is called when the spinner has been shown for its full time.
  void Init(std::function<void()> onRetry, std::function<void()> onComplete);
  void Subscribe();
  void Unsubscribe() { _clicks.Clear(); }

  void SetActive(bool isOffline);
  void Retry();        // shows the spinner again
  void ResetLoader();  // hides the spinner without calling `onComplete`
  bool LoaderActive() const { return _isLoaderShown; }

 private:
  base::Ref<engine::Node> _noInternetObject;
  base::Ref<engine::Node> _loader;
  base::Ref<ui::VardButton> _retryButton;
  std::vector<base::Ref<engine::Node>> _contentToDisable;
  std::vector<base::Ref<engine::Node>> _contentToEnable;
  std::function<void()> _onRetry;
  std::function<void()> _onComplete;
  engine::Tween _loaderTimeout;
  bool _isLoaderShown = false;
  ui::Clicks _clicks;
};

}  // namespace puzzle_of_the_day
