/*
 * Shows the shared list of tutorials inside a tab, without a window controller of its own. The
 * model carries the action for a chosen row, so OnInit must store it before OnSubscribe connects
 * it to the list.
 */
#include "features/tutorial/screens/me_how_to_play_window_content.h"

#include "base/terms/window_ids.h"
#include "core/device/screen_utils.h"
#include "core/services/project_context.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/windows/windows_manager.h"

namespace tutorial {

using base::WindowsId;
using platform::ScreensAnalytics;

namespace {
// Reports that the player has returned to the "How to play" list. On tablets, also reports the "Me" tab,
// because it is visible beside the list.
void ReportReturnToTutorialList(const std::string& closedWindowId) {
  // Both reports name the closed tutorial as the previous screen, so a tablet sends two events and
  // a phone one.
  ScreensAnalytics::SendScreen(WindowsId::HowToPlay, closedWindowId);
  if (core::ScreenUtils::IsTablet()) ScreensAnalytics::SendScreen(WindowsId::MeWindow, closedWindowId);
}
}  // namespace

MeHowToPlayWindowModel MakeMeHowToPlayModel() {
  MeHowToPlayWindowModel model;
  model.ShowDoneButton = false;
  model.SelectTutorial = [](base::TutorialType type) {
    OpenTutorial(core::ProjectContext::Get<ui::WindowsManager>(), type, WindowsId::MeWindow,
                 ReportReturnToTutorialList);
  };
  return model;
}

void MeHowToPlayWindowContent::OnInit(const std::any& data) {
  // The cast needs exactly this type. Data that holds the base HowToPlayWindowModel, or nothing,
  // makes it throw std::bad_any_cast.
  _model = std::any_cast<MeHowToPlayWindowModel>(data);
  _content->ShowMathPuzzleTutorial(IsMathPuzzleOffered());
}

void MeHowToPlayWindowContent::OnSubscribe() {
  // A repeated call would add second listeners, and one tap would then open the tutorial twice.
  if (_subscriptions.HasSubscriptions()) return;
  _content->OnSubscribe();
  _subscriptions.Listen(_content->OnSelectTutorial, _model.SelectTutorial);
}

void MeHowToPlayWindowContent::OnUnsubscribe() {
  _content->OnUnsubscribe();
  _subscriptions.Clear();
}

void MeHowToPlayWindowContent::ShowLogic() {
  node().SetActive(true);
  ScreensAnalytics::SendScreen(WindowsId::HowToPlay, WindowsId::MeWindow);
}

}  // namespace tutorial
