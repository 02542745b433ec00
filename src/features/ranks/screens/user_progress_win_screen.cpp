#include "features/ranks/screens/user_progress_win_screen.h"

#include "core/services/project_context.h"

namespace ranks {

// After a daily challenge, all types of ranks are shown as a widget, otherwise only Rank2.
void UserProgressWidgetProvider::AddWidgetsInternal(game::WinScreenWidgets& widgets) {
  const bool isDaily = Level().FirstLevelType() == base::GameType::DailyChallenge;
  const bool isShown = isDaily ? _type != UserProgressType::None : _type == UserProgressType::Rank2;
  if (isShown)
    widgets.push_back(std::make_shared<game::DefaultWinScreenWidgetWrapper>(UserProgressWidget::Layout()));
}

void UserProgressCelebration::Show() {
  _widget = UserProgressWidget::Create(node(), core::ProjectContext::Get<UserProgressManager>(),
                                       UserProgressWidgetPlacement::WinScreenContent);
}

}  // namespace ranks
