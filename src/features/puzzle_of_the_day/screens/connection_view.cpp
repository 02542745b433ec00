/*
 * Switches between the spinner and the offline message, and reports back through the two callbacks
 * from Init(). Retry() starts the spinner and its timeout, and ResetLoader() ends both early.
 * Init() must come before the first click or timeout, because calling an empty std::function
 * throws.
 */
#include "features/puzzle_of_the_day/screens/connection_view.h"

#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace puzzle_of_the_day {
namespace {

constexpr float LoaderSeconds = 5;

}  // namespace

void ConnectionView::Describe(engine::Fields& fields) {
  fields("noInternet", _noInternetObject);
  fields("loader", _loader);
  fields("retry", _retryButton);
  fields("hiddenOffline", _hiddenOffline);
  fields("shownWhileRetrying", _shownWhileRetrying);
}

void ConnectionView::Init(std::function<void()> onRetry, std::function<void()> onComplete) {
  _onRetry = std::move(onRetry);
  _onComplete = std::move(onComplete);
}

void ConnectionView::Subscribe() {
  _clicks.Add(_retryButton, [this] {
    // Start the spinner first, because `_onRetry` may stop it immediately.
    Retry();
    _onRetry();
  });
}

void ConnectionView::SetActive(bool isOffline) {
  _noInternetObject->SetActive(isOffline);
  // Hides one of the two lists and shows neither.
  for (const auto& content : isOffline ? _hiddenOffline : _shownWhileRetrying) content->SetActive(false);
}

void ConnectionView::Retry() {
  _loader->SetActive(true);
  _noInternetObject->SetActive(false);
  for (const auto& content : _shownWhileRetrying) content->SetActive(true);
  _isLoaderShown = true;
  // Without this, an earlier timeout could end the new spinner too soon. A second Retry() at
  // second 4 moves the end from second 5 to second 9.
  _loaderTimeout.Kill();
  const auto onTimeout = [this] {
    // Clear the flag before the callback, because the main menu widget ignores an offline state
    // while LoaderActive() is true. The spinner node stays visible until the callback leads to
    // ResetLoader().
    _isLoaderShown = false;
    _onComplete();
  };
  _loaderTimeout = After(LoaderSeconds, onTimeout);
}

void ConnectionView::ResetLoader() {
  _isLoaderShown = false;
  _loader->SetActive(false);
  _loaderTimeout.Kill();
}

}  // namespace puzzle_of_the_day
