/*
 * Connects the avatars controller to the win screen, which asks it for a progress widget and for
 * reward popups.
 */
#include "features/avatars/host/win_screen_parts.h"

namespace avatars {

namespace {
constexpr float NextPopupDelay = 0.1f;

class AvatarsWinScreenWidgetWrapper final : public game::WinScreenWidgetWrapper {
 public:
  using WinScreenWidgetWrapper::WinScreenWidgetWrapper;
  bool HasIsolatedAnimation() const override { return _instance && _instance->HasAnimation(); }
  void Animate(ui::Action onComplete) override { _instance->LaunchAnimation(std::move(onComplete)); }
};
}  // namespace

void AvatarsWinScreenWidgetProvider::AddWidgetsInternal(game::WinScreenWidgets& widgets) {
  if (_avatars.IsEnabledAndValid())
    widgets.push_back(
        std::make_shared<AvatarsWinScreenWidgetWrapper>(engine::Template("layouts/avatars/widget")));
}

bool AvatarsWinScreenPopup::TryShow() {
  _isShown = _avatars.TryShowRewardPopup();
  // One call opens one reward at most, so another attempt is requested 0.1 seconds later. With two
  // rewards waiting, the attempts return true, true and false.
  if (_isShown) _tasks.CallAfter(NextPopupDelay, [this] { ShowPopupRequest.Invoke(); });
  return _isShown;
}

void AvatarsWinScreenPopup::UpdateValues() {
  // `_isShown` holds the result of the latest TryShow, so the queue is kept after a successful
  // one.
  if (!_isShown) _avatars.ResetRewardPopups();
}

}  // namespace avatars
