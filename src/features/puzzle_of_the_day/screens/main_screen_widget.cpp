/*
 * Keeps the main menu widget in step with the model: offline, still to be played, or passed today.
 * The activator creates the widget once the feature is available, and Activate() connects it to
 * the retry button, the server time, connection responses and a regular timer. All of these lead
 * to UpdateView(), which changes the content and sends a signal only if the state is new.
 */
#include "features/puzzle_of_the_day/screens/main_screen_widget.h"

#include "engine/scene/fields.h"
#include "features/puzzle_of_the_day/rules/analytics.h"

namespace puzzle_of_the_day {

using core::ProjectContext;

namespace {

constexpr float UpdateIntervalSeconds = 5;

}  // namespace

void SudokuOfTheDayMainScreenWidget::Describe(engine::Fields& fields) {
  fields("play", _playContent);
  fields("passed", _passedContent);
  fields("connection", _connectionView);
  fields("button", _buttons);
}

void SudokuOfTheDayMainScreenWidget::Activate() {
  auto& connection = ProjectContext::Get<SudokuOfTheDayConnectionController>();
  const auto onRetry = [&connection] { connection.TryConnect(); };
  const auto onTimeout = [this] { UpdateView(); };
  _connectionView->Init(onRetry, onTimeout);
  _connectionView->Subscribe();
  for (const auto& button : _buttons) _clicks.Add(button, [this] { OnClick(); });
  Listen(ProjectContext::Get<SudokuOfTheDayTimeManager>().Inited, [this] { UpdateView(); });
  Listen(connection.OnConnectionResponse, [this](bool) { UpdateView(); });
  // Treat the device as offline until the server has responded. UpdateView() then shows the content.
  constexpr bool isOffline = true;
  // The order matters: SetActive() shows the offline message, and Retry() then replaces it with
  // the spinner.
  _connectionView->SetActive(isOffline);
  _connectionView->Retry();
  _tasks.emplace(engine()).Start(UpdateRegularly());
}

void SudokuOfTheDayMainScreenWidget::OnDestroy() {
  // The endless routine uses this widget, so it must not outlive it.
  _tasks.reset();
}

engine::Routine SudokuOfTheDayMainScreenWidget::UpdateRegularly() {
  while (true) {
    // Notices changes that no listener above reports, such as a different result of PassedToday().
    UpdateView();
    co_await engine::Seconds(UpdateIntervalSeconds);
  }
}

SudokuOfTheDayMainScreenWidget::State SudokuOfTheDayMainScreenWidget::GetWidgetState() const {
  // Checked first, so an offline device gets this state even if today's puzzle has been passed.
  if (!Model().IsInternetAvailable()) return State::NoInternet;
  return Model().PassedToday() ? State::Passed : State::NotPassed;
}

void SudokuOfTheDayMainScreenWidget::UpdateView() {
  const State state = GetWidgetState();
  const bool isOffline = state == State::NoInternet;
  // While the spinner runs, offline only means that there is no answer yet. The timeout clears
  // LoaderActive() and calls this method again, which then shows the message.
  if (isOffline && _connectionView->LoaderActive()) return;
  _connectionView->ResetLoader();
  _connectionView->SetActive(isOffline);
  const bool hasStateChanged = state != _prevPassedState;
  // Remember the offline state too. After going from NotPassed to NoInternet and back, the content
  // is set again and the signal is sent a second time.
  _prevPassedState = state;
  if (!hasStateChanged || isOffline) return;
  _playContent->SetActive(state == State::NotPassed);
  _passedContent->SetActive(state == State::Passed);
  Signals().SudokuOfTheDayWidgetUpdated.Invoke(state);
}

void SudokuOfTheDayMainScreenWidget::OnClick() {
  const bool isServerTimeKnown = Model().TryGetUtcNow().has_value();
  // Retry() makes LoaderActive() true, so without a server time the click only shows the spinner.
  // Clicks while it is already running are ignored as well.
  if (!isServerTimeKnown) _connectionView->Retry();
  if (!_connectionView->LoaderActive()) Signals().SudokuOfTheDayWidgetClicked.Invoke();
}

// --- activator

void SudokuOfTheDayMainScreenWidgetActivator::Describe(engine::Fields& fields) {
  fields("widget", _template);
}

// Can be called repeatedly. It returns false until the feature is available, and once the widget
// exists, further calls neither create another one nor send the event again.
bool SudokuOfTheDayMainScreenWidgetActivator::TryActivate() {
  if (_widget) return true;
  if (!ProjectContext::Get<SudokuOfTheDayModel>().IsAvailable()) return false;
  _widget = &_template.Make<SudokuOfTheDayMainScreenWidget>(node());
  _widget->Activate();
  ProjectContext::Get<SudokuOfTheDayAnalytics>().SendShowWidget();
  return true;
}

}  // namespace puzzle_of_the_day
