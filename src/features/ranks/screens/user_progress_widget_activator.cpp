#include "features/ranks/screens/user_progress_widget_activator.h"

#include "core/services/project_context.h"
#include "features/ranks/screens/user_progress_widget.h"

namespace ranks {

// Returns true even if there is no rank to show yet. This keeps the node active, so that the rank can appear
// as soon as ranks have been introduced to the player.
bool UserProgressWidgetActivator::TryActivate() {
  if (_isActivated) return true;
  _isActivated = true;
  auto& manager = core::ProjectContext::Get<UserProgressManager>();
  const auto createWidget = [this, &manager] {
    _onboardingSubscription.Dispose();
    UserProgressWidget::Create(node(), manager, UserProgressWidgetPlacement::MainScreen);
  };
  if (manager.Type() != UserProgressType::None)
    createWidget();
  else
    _onboardingSubscription =
        manager.OnboardingCompleted.Subscribe(base::CatchExceptions(WhileAlive(createWidget)));
  return true;
}

}  // namespace ranks
