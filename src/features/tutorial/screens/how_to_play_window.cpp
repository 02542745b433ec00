/*
 * Connects the list of tutorials to the window manager and to analytics. Open stores the model,
 * OnShow decides whether the math puzzle row is visible, and OnSubscribe routes the signals of the
 * list: a chosen row opens a tutorial above this window, while done and back close windows.
 */
#include "features/tutorial/screens/how_to_play_window.h"

#include "base/runtime.h"
#include "base/terms/window_ids.h"
#include "base/text.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/analytics/settings_analytics.h"
#include "ui/transitions/page_transitions.h"
#include "ui/windows/windows_manager.h"

namespace tutorial {

using base::WindowsId;
using platform::ScreensAnalytics;

void HowToPlayWindowView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("content", _howToPlayContent);
}

std::string HowToPlayWindowController::ScreenId() const {
  return std::string(WindowsId::HowToPlay);
}

void HowToPlayWindowController::Open(menu::HowToPlayWindowModel model) {
  _model = std::move(model);
  View().Content().ShowDoneButton(_model.ShowDoneButton);
}

void HowToPlayWindowController::OnShow(bool playAnimation, ui::Action onComplete) {
  // Set before the base class shows the window, so the row doesn't appear or vanish during the
  // animation.
  View().Content().ShowMathPuzzleTutorial(IsMathPuzzleOffered());
  AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
  platform::SettingsAnalytics::SendHowToPlayOpen();
}

void HowToPlayWindowController::OnSubscribe() {
  HowToPlayContent& content = View().Content();
  _subscriptions.Listen(content.OnBaseWindowAction,
                        [this](HowToPlayBaseActionType type) { BaseWindowActionHandler(type); });
  _subscriptions.Listen(content.OnSelectTutorial, [this](base::TutorialType type) {
    // The callback is read from the model at the time of the tap and copied, so the model keeps it
    // for the next tutorial the player opens.
    OpenTutorial(Manager(), type, WindowsId::HowToPlay, _model.SendAnalyticsEvent);
  });
  content.OnSubscribe();
}

void HowToPlayWindowController::BaseWindowActionHandler(HowToPlayBaseActionType type) {
  if (type == HowToPlayBaseActionType::OnBackButtonClicked) return OnBackButton();
  if (type == HowToPlayBaseActionType::OnDoneButtonClicked) return OnDoneButton();
  // Reached by Undefined, for example, which logs "Unhandled action 0" and leaves the window open.
  base::LogError("HowToPlayWindowController", base::Format("Unhandled action {0}", static_cast<int>(type)));
}

void HowToPlayWindowController::OnDoneButton() {
  // The count includes this window, so the options window must be directly below it.
  Manager().Back(2, ui::MakePageTransition(Manager(), ui::PageChange::CloseAllPages));
}

void HowToPlayWindowController::OnBackButton() {
  ScreensAnalytics::SendScreenAction(WindowsId::HowToPlay, "back");
  // The first id is the screen that becomes visible, the second the one being left.
  ScreensAnalytics::SendScreen(WindowsId::OptionsWindow, WindowsId::HowToPlay);
  Manager().Back(ui::MakePageTransition(Manager(), ui::PageChange::GoBack));
}

}  // namespace tutorial
