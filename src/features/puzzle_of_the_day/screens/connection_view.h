// Shows a spinner for up to five seconds while the game tries to connect, and a message with a retry button
// while the device is offline.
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

  void SetActive(bool isOffline);  // shows or hides the message
  void Retry();                    // shows the spinner again
  void ResetLoader();              // hides the spinner without calling `onComplete`
  bool LoaderActive() const { return _isLoaderShown; }

 private:
  base::Ref<engine::Node> _offlineMessage;
  base::Ref<engine::Node> _loader;
  base::Ref<ui::VardButton> _retryButton;
  std::vector<base::Ref<engine::Node>> _hiddenOffline;
  std::vector<base::Ref<engine::Node>> _shownWhileRetrying;
  std::function<void()> _onRetry;
  std::function<void()> _onComplete;
  engine::Tween _loaderTimeout;
  bool _isLoaderShown = false;
  ui::Clicks _clicks;
};

}  // namespace puzzle_of_the_day
